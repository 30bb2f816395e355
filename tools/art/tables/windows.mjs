// Backgrounds and large pictures of windows: start, kingdom choice, VIP, shop, lottery, rewards, help.

import { gold, jade, kingdoms, lacquer, qualities, silk, silver, wood } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { linear } from '../lib/svg.mjs';
import { button, states } from '../recipes/buttons.mjs';
import { filling, mark, trough } from '../recipes/controls.mjs';
import { rewardIcon } from '../recipes/equipment-wares.mjs';
import { board, sign } from '../recipes/frames.mjs';
import { alone } from '../recipes/things.mjs';
import { chest, heap } from '../recipes/treasure.mjs';
import { title } from '../recipes/war.mjs';
import {
    bookLeaf, brocade, dayBanner, emblem, goldCard, hall, hole, lamp, letterSheet, leverKnob, leverTrack, machine, offer, reelFrame, reward, rewardRow, scenery, stamp, ticks, vipLevel, wheel,
} from '../recipes/windows.mjs';

const [white, blue, green, yellow, red, purple] = qualities;
const scene = { quality: 90 };
const inside = { ...scene, w: 940, h: 566 }; // what a window's frame holds
const symbol = (name) => (size) => icon(name, size / 2, size / 2, size * 0.6, { fill: linear([gold.bright, gold.light, gold.mid]), raised: { size: 1.4, height: 2.8 }, drop: true });

export const pictures = [
    // backgrounds
    ['bookBg.webp', bookLeaf, scene],
    ['letter_sheet.webp', letterSheet, scene],
    ['cardviewbg.png', goldCard, {}],
    ['window_scenery.webp', scenery, { quality: 85 }],
    ['arenview_bg.webp', hall, { ...inside, light: '#b08a5c', emblem: 'crossed-swords', wall: ['#54402f', '#2b1d14', '#100a06'] }],
    ['hero_background.webp', hall, { ...inside, emblem: 'double-dragon', floor: 0.74 }],
    ['appoint_back.webp', hall, { ...inside, wall: ['#5d4a2b', '#33260f', '#140d05'], emblem: 'horse-head', lanterns: false, floor: 0.7 }],
    ['vipshopview_bg.jpg', hall, { ...scene, wall: ['#8a5a1e', '#4d2c0d', '#1c0e05'], emblem: 'crown-coin', floor: 0.6 }],
    ['choujiang_bg.webp', hall, { ...scene, wall: ['#2f5a63', '#173038', '#081417'], pillar: jade, light: '#bff0e0', emblem: 'rolling-dices' }],
    ['vip_paper_bg.jpg', brocade, scene],
    ['map_bg.webp', brocade, { w: 960, h: 960, colours: ['#3c2a24', '#2a1a17', '#140b0a'], frame: false, quality: 82 }], // the campaign's maps lie on it
    ['mask.png', hole, {}],
    ['waiting.png', wheel, {}],

    // start and choice of a kingdom
    ['union_gamestart.png', title, { w: 420, h: 72, words: 'Touch to Start', size: 38 }],
    ...states('Random_', { normal: 'A.png', down: 'B.png' }, button, { w: 220, h: 64, caption: 'Let Fate Decide', symbol: 'rolling-dices', face: 'green', size: 18 }),
    ['orc.png', emblem, { colours: kingdoms[0], symbol: 'tiger-head', name: 'Wei' }],
    ['hum.png', emblem, { colours: kingdoms[1], symbol: 'dragon-head', name: 'Shu' }],
    ['ne.png', emblem, { colours: kingdoms[2], symbol: 'lion', name: 'Wu' }],
    ['pai.png', emblem, { colours: { mid: wood.mid, dark: wood.dark, deep: wood.deep }, symbol: 'yin-yang' }],

    // VIP and recharge
    ['vip__gif_bg.png', board, { w: 760, h: 184, corner: 40, tint: [lacquer.red, lacquer.mid, lacquer.dark], inner: [silk.mid, silk.deep] }],
    ...Array.from({ length: 11 }, (_, level) => [`vip_img_${level}.png`, vipLevel, { level }]),
    ['vip_none_tips.png', offer, { w: 560, h: 176, words: 'Become VIP', below: 'Your first gift bag opens at VIP 1', titleSize: 44 }],
    ['vip_progress_bg_new.png', trough, { w: 772, h: 26, rim: gold }],
    ['vip_progress_new.png', filling, { w: 772, h: 18, colours: { ...gold, light: '#ffb65c', mid: '#e2661f', dark: '#96290c' } }],
    ['vip_progress_duan.png', ticks, {}],
    ['vip_progress_current.png', mark, { w: 30, symbol: 'mark-triangle', turn: -90 }],
    ...states('btn_buy_', { normal: 'n.png', down: 't.png' }, button, { w: 176, h: 62, caption: 'Recharge', symbol: 'gold-stack', size: 20 }),
    ['btn_lab_n.png', button, { w: 176, h: 42, caption: 'See the prices', face: 'dark', size: 16 }],
    ['giftbag_gold.webp', reward, { colours: red, draw: (size) => heap(size / 2, size * 0.72, size * 0.34, 3), quality: 92 }],
    ['giftbag_silver.webp', reward, { colours: blue, draw: (size) => heap(size / 2, size * 0.72, size * 0.34, 3, { metal: silver }), quality: 92 }],
    ['giftbag_jg.webp', reward, { colours: purple, draw: symbol('medal'), quality: 92 }],
    ['giftbag_ww.webp', reward, { colours: yellow, draw: symbol('laurel-crown'), quality: 92 }],

    // rewards and offers
    ['received_0.png', rewardRow, {}],
    ['received_1.png', rewardRow, { claimed: true }],
    ['Recharge_0.png', rewardRow, { h: 108, claimed: true }],
    ['Recharge_1.png', rewardRow, { h: 108 }],
    ...Array.from({ length: 7 }, (_, i) => [`day_${i + 1}.png`, dayBanner, { day: i + 1 }]),
    ['first_pay_bg.png', board, { w: 566, h: 176, corner: 44, tint: [lacquer.red, lacquer.mid, lacquer.dark], inner: [silk.mid, silk.deep] }],
    ['receive_first_pay.png', stamp, { words: 'Received' }],
    ['youhui_bg.png', offer, { w: 520, h: 420, words: 'Founder\'s Offer', body: () => chest(160, 110, 200, { colours: purple, open: true }) }],
    ['reward_1.png', offer, { w: 560, h: 400, words: 'A Gift for the New Lord', below: 'Your chest waits in the castle', titleSize: 36, body: () => chest(180, 100, 200, { colours: red, open: true }) }],
    ['reward_box.png', title, { w: 330, h: 64, words: 'Tap to open', size: 32 }],

    // lottery
    ['DAILYLOTTERY.png', title, { w: 420, h: 78, words: 'Daily Lottery', size: 46 }],
    ['RULES.png', title, { w: 420, h: 78, words: 'Prizes', size: 46 }],
    ['choujiang_area.webp', machine, { quality: 90 }],
    ['choujiang_kuang.png', reelFrame, {}],
    ['choujiang_zhuangshi.png', sign, { w: 420, h: 60 }],
    ['choujiang_dengzuo.png', lamp, {}],
    ['choujiang_deng.png', lamp, { lit: true }],
    ['slider_bg.webp', leverTrack, { quality: 95 }],
    ['choujiang_yaogan.webp', leverKnob, { quality: 95 }],

    // signs of money, merit and mail
    ['wei.webp', rewardIcon, { of: 'prestige', w: 38, h: 38, quality: 95 }],
    ['gong.webp', rewardIcon, { of: 'merit', w: 38, h: 38, quality: 95 }],
    ['bing.webp', rewardIcon, { of: 'soldiers', w: 46, h: 42, quality: 95 }],
    ['icon_dolor.png', title, { w: 26, h: 40, words: '$', size: 38, fit: 26, colours: silver, back: false, glowing: false, line: false }],
    ['unclick.png', alone, { w: 54, h: 46, holds: 'letter', size: 42 }],
    ['read_button.png', alone, { w: 54, h: 46, holds: 'opened-letter', size: 42, light: 0.75, pale: true }],
];
