// Frames, panels, rows and rules of all windows.

import { bronze, gold, jade, lacquer, silk } from '../lib/palette.mjs';
import {
    alarm, bar, barEnd, board, brocade, bubble, chosenRow, frame, ground, hairline, heading, highlight, panel, ribbon, rule, shade, sign,
    smallPlate, speech, strip, veil,
} from '../recipes/frames.mjs';

const night = [silk.deep, silk.night];
const day = [silk.mid, silk.dark];
const dusk = [silk.dark, silk.deep];

export const pictures = [
    // windows
    ['sbox_form.png', frame, {}],
    ['sbox_gray.png', veil, { fill: dusk, opacity: 0.72 }],
    ['bg2.webp', ground, { quality: 97 }],
    ['window_silk.webp', brocade, { quality: 86 }],
    ['form_top_bg.png', bar, { w: 1000, right: false }],
    ['top_close_bg.png', barEnd, {}],
    ['fight_result_panel.webp', board, { w: 438, h: 350, quality: 96 }],
    ['kindom_bg.webp', board, { w: 300, h: 120, corner: 34, tint: [lacquer.red, lacquer.mid, lacquer.dark], inner: [silk.dark, silk.deep] }],

    // panels inside windows
    ['bg1.webp', panel, { w: 36, cut: 3, width: 1, fill: night, thirds: true, quality: 96 }],
    ['bg1.png', panel, { fill: dusk, studs: true }],
    ['guide_bg1.png', panel, { fill: dusk, rim: gold, studs: true, keep: 16 }],
    ['name_ribbon.png', veil, { opacity: 0.72, fill: night }], // below a town on the world's map
    ['words_shade.png', shade, {}],
    ['toast.png', panel, { cut: 8, rim: gold, width: 1.5, fill: [silk.dark, silk.night], keep: 12 }],
    ['seige_box.png', veil, { opacity: 0.94 }],
    ['minefight_operation_bg.png', panel, { w: 340, h: 266, fill: dusk, studs: true }],
    ['scale1.png', panel, { w: 40, h: 38, cut: 4, width: 1, fill: night, keep: 12 }],
    ['scale2.png', panel, { w: 56, fill: day, studs: true, keep: 18 }],
    ['choujiang_scale.webp', panel, { w: 30, cut: 3, width: 1, fill: dusk, thirds: true, quality: 96 }],
    ['kingcompetition_bg.9.png', panel, { w: 44, fill: [silk.night, silk.dark], rim: gold }],
    ['warn_bg.png', panel, { w: 60, fill: dusk, studs: true, keep: 18 }],
    ['res_page.png', panel, { w: 40, h: 36, fill: night, keep: 12 }],
    ['gift_bg.png', veil, { opacity: 0.8, edge: gold.mid }],
    ['pop_bg1.png', speech, {}],
    ['pop_bg2.png', speech, {}],
    ['red_bg.png', alarm, {}],

    // fields and boxes to choose from
    ['iap_cell_bg2.png', panel, { h: 44, w: 48, fill: [silk.deep, silk.dark], keep: 14 }],
    ['role_etname.png', panel, { w: 64, h: 52, fill: [silk.deep, silk.dark], rim: gold }],
    ['server_frame.png', veil, { opacity: 0.5, edge: bronze.light }],

    // rows of lists
    ['gride_cell_bg0.png', strip, { fill: ['#3f6478', '#2b4a5c', '#1b323f'] }],
    ['gride_cell_bg1.png', strip, { fill: ['#34556a', '#233f50', '#162a36'] }],
    ['row_own.png', strip, { fill: ['#a04630', '#74301f', '#4c1e14'], rim: gold, inlay: 0.5 }],
    ['gride_cell_bg_select.png', chosenRow, {}],
    ['list_head.png', heading, {}],
    ['list_ground.png', veil, { fill: night, opacity: 0.97, edge: '#000000' }],
    ['btn_small_n.png', smallPlate, { colours: { mid: '#4f8a5c', dark: '#2c5f3c', deep: '#1b4029' } }],
    ['btn_small_t.png', smallPlate, { colours: { mid: '#4f8a5c', dark: '#2c5f3c', deep: '#1b4029' }, down: true }],
    ['btn_name_n.png', smallPlate, { colours: { mid: silk.light, dark: silk.mid, deep: silk.dark } }],
    ['btn_name_t.png', smallPlate, { colours: { mid: silk.light, dark: silk.mid, deep: silk.dark }, down: true }],
    ['select_equip_bg.png', highlight, { colour: jade.light }],
    ['select_hero_n.png', strip, { fill: ['#3f6478', '#2b4a5c', '#1b323f'] }],
    ['green_bg.png', ribbon, { w: 900, h: 44, fill: jade.deep, edge: jade.light }],

    // chat
    ['chat_area_bg.png', panel, { w: 44, fill: dusk, width: 1, keep: 12 }],
    ['chat_input.png', panel, { w: 48, h: 48, fill: [silk.night, silk.deep], width: 1 }],
    ['chat_footback.9.png', veil, { opacity: 0.62 }],
    ['chat_face_back.png', panel, { w: 480, h: 324, fill: dusk, studs: true }],
    ['scroll_boradcast_bg.png', ribbon, { w: 620, h: 40 }],

    // rules
    ['hr_line.png', hairline, {}],
    ['vr_line.png', hairline, { upright: true }],
    ['h_line_1.png', rule, { w: 860, h: 4 }],
    ['legion_wline.png', rule, { w: 940, h: 3 }],
    ['legion_hline.png', rule, { w: 54, h: 3, upright: true }],
    ['cha_line.png', rule, { w: 700, h: 12, bead: true }],

    // signs
    ['pop_role_bg.png', sign, { w: 210, h: 42 }],
    ['local_top.png', sign, { w: 380, h: 66, hung: true }],
    ['arrow_down.png', bubble, { w: 220, h: 156, point: 'down' }],
    ['arrow_right.png', bubble, { w: 276, h: 100, point: 'right' }],
];
