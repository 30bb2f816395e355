// Small controls that many windows share.

import { bronze, jade, qualities } from '../lib/palette.mjs';
import { badge, check, dot, filling, glory, gradeStar, knob, mark, option, pull, ringTenth, smallMan, tab, trough } from '../recipes/controls.mjs';
import { round, states } from '../recipes/buttons.mjs';

const red = qualities[4];

export const pictures = [
    // choices
    ['checkbox_check_false.png', check, {}],
    ['checkbox_check_true.png', check, { marked: true }],
    ['chkbox_unselect.png', check, { round: true }],
    ['chkbox_select.png', check, { round: true, marked: true }],
    ['radio_select_f.png', check, { round: true, size: 38 }],
    ['radio_select_t.png', check, { round: true, size: 38, marked: true }],
    ['lock_back.png', check, {}],
    ['lock_true.png', check, { marked: true, symbol: 'padlock' }],
    ['ridbtn_1_f.png', option, {}],
    ['ridbtn_1_t.png', option, { chosen: true }],
    ['ridbtn_1_d.png', option, { off: true }],
    ['tab_1_u.png', tab, {}],
    ['tab_1_s.png', tab, { chosen: true }],
    ['chat_area_normal.png', tab, { w: 136, h: 50 }],
    ['chat_area_down.png', tab, { w: 136, h: 50, chosen: true }],

    // sliders and bars
    ['set_slider_b.png', trough, { w: 320, h: 16 }],
    ['set_slider_p.png', filling, { w: 320, h: 16 }],
    ['food_select.png', knob, { size: 42 }],
    ['pbar_1_b.png', trough, { w: 168, h: 24 }],
    ['pbar_1_p.png', filling, { w: 168, h: 24, colours: jade, radius: 9 }],
    ['active_progress_bg.png', trough, { w: 800, h: 30 }],
    ['active_progress.png', filling, { w: 800, h: 30, colours: bronze, radius: 9 }],

    // arrows
    ['arrow.png', mark, { w: 28, symbol: 'mark-triangle', turn: 90 }],
    ['arrow_asc.png', mark, { w: 30, symbol: 'mark-arrow', turn: -90, colours: red }],
    ['arrow_des.png', mark, { w: 30, symbol: 'mark-arrow', turn: 90, colours: jade }],
    ['arrow_up_news.png', mark, { w: 24, symbol: 'mark-arrow', turn: -90, colours: jade }],
    ['arrow_down_news.png', mark, { w: 24, symbol: 'mark-arrow', turn: 90, colours: red }],
    ['inherit_big_arrows.png', mark, { w: 40, h: 60, symbol: 'mark-arrow' }],
    ['inherit_small_arrows.png', mark, { w: 36, h: 26, symbol: 'mark-arrow' }],
    ['inherit_drop_down.png', mark, { w: 36, symbol: 'mark-triangle', turn: 90, size: 24 }],
    ['kingcompetition_arrow.png', mark, { w: 64, h: 90, symbol: 'mark-chevrons', turn: -90, size: 60 }],
    ...states('left_arrow_', { normal: 'A.png', down: 'B.png' }, pull, { w: 48, h: 108, flip: true }),
    ...states('right_arrow_', { normal: 'A.png', down: 'B.png' }, pull, { w: 48, h: 108, side: 'left' }),
    ...states('giftbag_prenormal_', { normal: 'n.png', down: 't.png' }, round, { d: 76, symbol: 'mark-chevron', turn: 180, face: 'brown' }),
    ...states('giftbag_nextnormal_', { normal: 'n.png', down: 't.png' }, round, { d: 76, symbol: 'mark-chevron', face: 'brown' }),
    ['warn_out_n.png', pull, {}],
    ['warn_out_t.png', pull, { state: 'down' }],
    ['warn_in_n.png', pull, { flip: true }],
    ['warn_out.png', pull, { w: 34, h: 64 }],
    ['warn_in.png', pull, { w: 34, h: 64, flip: true }],
    ['warn_l2r_normal.png', pull, { w: 36, h: 76, symbol: 'mark-chevrons' }],

    // stars, dots and badges
    ['image_star.png', gradeStar, { size: 38 }],
    ['equip_star.png', gradeStar, { size: 28 }],
    ['army_star_fore.png', gradeStar, { size: 28 }],
    ['recuit_hero_star.png', gradeStar, { size: 20 }],
    ['recuit_hero_star_null.png', gradeStar, { size: 20, lit: false }],
    ['wstart_a.png', gradeStar, { size: 22 }],
    ['wstart_b.png', gradeStar, { size: 22, lit: false }],
    ['duel_star_h.png', gradeStar, { size: 50, lit: false }],
    ['victory_rays.webp', glory, { size: 460, quality: 80 }], // behind the headline
    ['chance_tenth.png', ringTenth, {}], // of ten battles
    ['chance_man.png', smallMan, {}], // and of ten men
    ['page_normal.png', dot, {}],
    ['page_select.png', dot, { lit: true }],
    ['mai_num_bg.png', badge, { size: 28 }],
    ['mai_num_bg1.png', badge, { size: 28, words: '!' }],
    ['circle.png', badge, { size: 32 }],
    ['pop.png', badge, { size: 36, words: '+', colours: ['#f2c860', '#b9812a', '#6b4312'] }],
    ['warehouse_hourglass.png', mark, { w: 30, symbol: 'hourglass', colours: jade }],
];
