// Battles, campaigns, sieges and the mine fight: what lies over their maps and fields.

import { iron, jade, kingdoms, qualities, undyed } from '../lib/palette.mjs';
import { button } from '../recipes/buttons.mjs';
import { filling, mark, trough } from '../recipes/controls.mjs';
import { sign } from '../recipes/frames.mjs';
import { tablet } from '../recipes/plates.mjs';
import { army, banner, duelBar, duelEmblem, duelTrough, flag, grade, mapMark, post, title, token } from '../recipes/war.mjs';

const [wei, shu, wu] = kingdoms;
const slate = ['#3c3844', '#1c1922'];
const [, blue, green, yellow, red, purple] = qualities;

const tokens = [['zheng', 'Call up', 'meeple-army', green], ['xi', 'Raid', 'fire-axe', red], ['chi', 'March', 'horse-head', blue], ['rao', 'Harass', 'drum', purple]];
const armies = [['a', 'b', 'spiked-dragon-head', purple, true], ['c', 'd', 'round-helmet', blue, false], ['current', 'e', 'winged-helmet', red, true]];

export const pictures = [
    // flags
    ['wei_flag.png', flag, { colours: wei, sign: wei.sign }],
    ['shu_flag.png', flag, { colours: shu, sign: shu.sign }],
    ['wu_flag.png', flag, { colours: wu, sign: wu.sign }],
    ['seige_city_flag.png', flag, { colours: undyed, w: 46, h: 54 }], // the game dyes it
    ['kflag.png', banner, { colours: red }],
    // on the mine map the two names stand for each other's kingdom
    ['minefight_wei_flag.png', flag, { colours: wei, w: 24, h: 36 }],
    ['minefight_wu_flag.png', flag, { colours: shu, w: 24, h: 36 }],
    ['minefight_shu_flag.png', flag, { colours: wu, w: 24, h: 36 }],

    // armies on the campaign map, reachable and not
    ...armies.flatMap(([near, far, symbol, colours, crown]) => [
        [`wrag_${near}.png`, army, { symbol, colours, crown }],
        [`wrag_${far}.png`, army, { symbol, colours, crown, reachable: false }],
    ]),

    ['post_stands.png', post, {}],
    ['post_beaten.png', post, { beaten: true }],
    ['post_beaten_reaped.png', post, { beaten: true, plot: 'reaped' }],
    ['post_beaten_wood.png', post, { beaten: true, plot: 'wood' }],
    ['post_beaten_hay.png', post, { beaten: true, plot: 'hay' }],

    // duels and troops
    ['duel_logo.png', duelEmblem, {}],
    ['duel_bout.png', sign, { w: 150, h: 42 }],
    ['duel_general_left_bg.png', sign, { w: 272, h: 32, face: slate }],
    ['duel_general_right_bg.png', sign, { w: 272, h: 32, face: slate }],
    ['blood_left_bg.png', duelTrough, {}],
    ['blood_right_bg.png', duelTrough, { side: 'right' }],
    ['blood_left.png', duelBar, { colours: undyed }],
    ['blood_right.png', duelBar, { colours: undyed, side: 'right' }],
    ['barBg.png', trough, { w: 54, h: 9 }],
    ['soldierBar.png', filling, { w: 50, h: 5, colours: green, radius: 2 }],
    ['mormalBar.png', filling, { w: 50, h: 5, colours: yellow, radius: 2 }],
    ['battle_sys_text_av.webp', title, { w: 440, h: 64, words: 'The Attackers Win', quality: 93 }],
    ['battle_sys_text_dv.webp', title, { w: 440, h: 64, words: 'The Defenders Win', colours: jade, quality: 93 }],

    // grades
    ...Object.entries({ wansheng: 'Complete Victory', dasheng: 'Great Victory', shengli: 'Victory', xiaosheng: 'Minor Victory', xiansheng: 'Narrow Victory' })
        .map(([name, words]) => [`${name}.png`, grade, { words, won: true }]),
    ['pingju.png', grade, { words: 'Draw', won: null }],
    ...Object.entries({ xibai: 'Narrow Defeat', xiaobai: 'Hard-Fought Defeat', zhanbai: 'Defeat', kuibai: 'Heavy Defeat', wanbai: 'Crushing Defeat' })
        .map(([name, words]) => [`${name}.png`, grade, { words, won: false }]),

    ['great_name.png', grade, { words: '', won: true, w: 560, h: 124 }], // behind the name of a great foe who is beaten

    // sieges, kingdom war, throne
    ['seige_attack.png', tablet, { size: 46, symbol: 'crossed-swords', colours: red }],
    ['seige_defend.png', tablet, { size: 46, symbol: 'checked-shield', colours: blue }],
    ['seige_lian.png', tablet, { size: 46, symbol: 'laurels', colours: yellow }],
    ['seige_at_icon.png', mark, { w: 32, symbol: 'crossed-swords', colours: red }],
    ['seige_df_icon.png', mark, { w: 32, symbol: 'checked-shield', colours: blue }],
    ['seige_sl_icon.png', mark, { w: 32, symbol: 'laurels', colours: yellow }],
    ['kingcompetition_fight.png', mark, { w: 84, symbol: 'crossed-swords' }],
    ['kingcompetition_pk.png', title, { w: 130, h: 96, words: 'VS', size: 66, colours: red, line: false }],
    ['kindomfight_title.png', army, { size: 190, symbol: 'crown', colours: red }],
    ['isecsoftime.png', tablet, { size: 44, symbol: 'sun', colours: red }],
    ['isnescoftime.png', tablet, { size: 44, symbol: 'night-sky', colours: iron }],

    // mine fight
    ...tokens.flatMap(([name, caption, symbol, colours]) => [
        [`btn_minefight_${name}_normal.png`, token, { caption, symbol, colours }],
        [`btn_minefight_${name}_down.png`, token, { caption, symbol, colours, lit: true }],
    ]),
    ['btn_minefight_blue_normal.png', button, { w: 170, h: 70, caption: 'Scout', symbol: 'spyglass', face: 'blue', size: 22 }],
    ['btn_minefight_red_normal.png', button, { w: 170, h: 70, caption: 'Mine', symbol: 'mining', face: 'red', size: 22 }],
    ['minefight_buff_tcdk.png', tablet, { size: 60, symbol: 'meeple-group', colours: green }],
    ['minefight_buff_bsyz.png', tablet, { size: 60, symbol: 'broken-shield', colours: yellow }],
    ['minefight_buff_pfcz.png', tablet, { size: 60, symbol: 'burning-embers', colours: red }],
    ...kingdoms.map((colours, n) => [`minefight_player_0${n}.png`, mapMark, { w: 56, h: 46, symbol: 'cavalry', colours }]),
    ['minefight_double.png', mapMark, { w: 48, h: 30, caption: 'x2' }],
    ['minefight_move.png', mapMark, { w: 40, symbol: 'horseshoe', colours: jade }],
    ['minefight_raid.png', mapMark, { w: 46, h: 40, symbol: 'crossed-swords', colours: red }],
];
