// The castle's head-up display and function bar.

import { bronze, gold, jade, kingdoms, lacquer, qualities, silver, sky, wood } from '../lib/palette.mjs';
import { round, states } from '../recipes/buttons.mjs';
import { labelled } from '../recipes/controls.mjs';
import { rewardIcon } from '../recipes/equipment-wares.mjs';
import { chatBar, edgePiece, screenWall, season, targetPanel } from '../recipes/hub.mjs';
import { idleCat, insignia, medal, pennant, tablet } from '../recipes/plates.mjs';
import { ingotPicture } from '../recipes/treasure.mjs';

const [, blue, green, , red, purple] = qualities;

// Buttons of the function bar, named by what they open.
const functions = [
    ['btn_troop_', ['n', 'n2'], 'Heroes', 'helmet', red],
    ['btn_strong_', ['n', 'n2'], 'Gear', 'armour', blue],
    ['btn_recruit_', ['a', 'b'], 'Tavern', 'jug', wood],
    ['btn_item_', ['a', 'b'], 'Shop', 'stall', green],
    ['btn_quest_', ['n', 'n2'], 'Quests', 'scroll', wood],
    ['btn_qunyh_', ['n', 'n2'], 'Arena', 'swords', purple],
    ['btn_activity_', ['a', 'b'], 'Wars', 'axe', red],
    ['btn_corps_', ['n', 'n2'], 'Legion', 'flag', blue],
    ['btn_setting_', ['a', 'b'], 'Settings', 'cog', wood],
].flatMap(([name, [normal, down], caption, holds, disc]) =>
    states(name, { normal: `${normal}.webp`, down: `${down}.webp` }, labelled, { caption, holds, disc, quality: 92 }));

const small = (name, endings, look, face) => states(name, endings, round, { d: 36, symbolSize: 0.6, ...look, face });
const event = { w: 78, h: 72 };

export const pictures = [
    ['lang_top_left.webp', edgePiece, { w: 800, h: 74, bar: 54, swell: 82 }],
    ['lang_top_right.webp', edgePiece, { w: 700, h: 74, bar: 54, swell: 84, side: 'right' }],
    ['lang_bottom_left.webp', edgePiece, { w: 256, h: 54, bar: 0, swell: 232, bottom: true }],
    ['lang_bottom_right.png', edgePiece, { w: 184, h: 66, bar: 0, swell: 160, side: 'right', bottom: true }],
    ['lang_top_center.webp', edgePiece, { w: 960, h: 64, bar: 46, swell: 220 }],
    ['beside.webp', screenWall, { w: 480, h: 96, quality: 88 }],
    ['k_top_right.png', edgePiece, { w: 190, h: 74, bar: 46, swell: 80, side: 'right' }],
    ...kingdoms.map((colours, n) => [`king_${n}.png`, tablet, { size: 60, symbol: ['tiger-head', 'dragon-head', 'lion'][n], colours }]),
    ...kingdoms.map((colours, n) => [`flag_${n}.png`, pennant, { symbol: ['tiger-head', 'dragon-head', 'lion'][n], colours }]),
    ...kingdoms.map((colours, n) => [`flag_large_${n}.png`, pennant, { symbol: ['tiger-head', 'dragon-head', 'lion'][n], colours, scale: 4 }]),
    ...[gold, silver, bronze].map((metal, n) => [`medal_${n + 1}.png`, medal, { place: n + 1, metal }]),
    ['nobody.png', idleCat, {}],
    ['done.png', insignia, { symbol: 'mark-tick', metal: jade }],
    // a legion's offices, from its leader down, and its arts
    ...[['crown', gold], ['crown', silver], ['laurel-crown', gold], ['laurel-crown', silver], ['rank-3', bronze], ['rank-2', bronze], ['rank-1', bronze]]
        .map(([symbol, metal], n) => [`office_${n}.png`, insignia, { symbol, metal }]),
    ...[['hall', red], ['levy', wood], ['sheaf', green], ['pick', sky], ['building', wood], ['soldier', red], ['flag', blue], ['shield', blue], ['herbs', green], ['scroll', purple]]
        .map(([holds, colours], n) => [`art_${n}.png`, tablet, { size: 44, holds, colours }]),
    // with some of those, on the chests of quests
    ...[['tavern', 'jug', wood], ['office', 'wreath', red], ['refine', 'swirl', green], ['gold', 'gold', wood], ['trade', 'stall', green], ['people', 'heart', purple], ['chest', 'chest', wood]]
        .map(([name, holds, colours]) => [`sign_${name}.png`, tablet, { size: 44, holds, colours }]),
    ...['chun', 'xia', 'qiu', 'dong'].map((file, n) => [`${file}.webp`, season, { name: ['spring', 'summer', 'autumn', 'winter'][n], size: 32, quality: 95 }]),

    // beside the values of the player bar, two rows of 24 pixels
    ['tip_gold.png', ingotPicture, { w: 36, h: 30 }],
    ['tip_silver.png', ingotPicture, { w: 36, h: 30, metal: silver }],
    ...['food', 'soldiers', 'prestige', 'merit', 'orders'].map((of) => [`tip_${of}.png`, rewardIcon, { of, w: 36, h: 30 }]),

    ...functions,
    ...states('btn_world_', { normal: 'n.webp', down: 'n2.webp' }, labelled, { w: 88, h: 90, size: 17, holds: 'map', caption: 'World', disc: sky }),
    ...states('btn_campaign_', { normal: 'n.webp', down: 'n2.webp' }, labelled, { w: 88, h: 90, size: 17, holds: 'spears', caption: 'Campaign', disc: lacquer }),
    ...states('liaotian_bar_', { normal: 'n.webp', down: 't.webp' }, chatBar, { caption: 'Chat' }),
    ['liaotian.webp', labelled, { w: 80, h: 78, holds: 'bubble', caption: 'Chat', disc: jade }],

    ...states('shop_', { normal: 'n.png', down: 't.png' }, labelled, { ...event, holds: 'treasure', caption: 'VIP', disc: purple }),
    // a VIP button for operators' builds, and its look while a gift waits
    ...states('vip_recharge', { normal: '.webp', down: '2.webp' }, labelled, { ...event, holds: 'treasure', caption: 'VIP', disc: purple }),
    ['vipNormal.webp', labelled, { ...event, holds: 'gift', caption: 'VIP', disc: red }],
    ['active_icon_1.png', labelled, { ...event, holds: 'popper', caption: 'Events', disc: red }],
    ['community_icon.png', labelled, { ...event, w: 88, holds: 'talk', caption: 'Forum', disc: jade }],
    ['card_icon.png', labelled, { ...event, holds: 'calendar', caption: 'Card', disc: blue }],
    ['login_reward_Icon.png', labelled, { ...event, holds: 'gift', caption: 'Daily', disc: green }],
    ['cj_enhance-A.webp', labelled, { w: 66, h: 64, holds: 'reels', caption: 'Lottery', disc: purple }],
    ['margetBg.png', targetPanel, {}],

    ...small('playerinfo_email_normal', { normal: '.png', down: '_hd.png' }, { holds: 'letter' }, 'blue'),
    ...small('notice_', { normal: 'normal.png', down: 'down.png' }, { holds: 'herald' }, 'red'),
    ...small('btn_buff_', { normal: 'a.png', down: 'b.png' }, { holds: 'swirl' }, 'green'),
    ...small('Tips-', { normal: 'A.png', down: 'B.png' }, { symbol: 'mark-question', symbolSize: 0.56 }, 'brown'),

    // the cooldown panel
    ...Object.entries({ build: 'building', levy: 'levy', train: 'soldier', upgrade: 'arm', better: 'hammering', appoint: 'camel', war: 'swords' })
        .map(([name, holds]) => [`warn_${name}.png`, tablet, { size: 46, holds, colours: { deep: '#20120a', dark: '#43281a', mid: '#7a5231' } }]),
];
