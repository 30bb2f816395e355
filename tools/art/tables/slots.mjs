// What surrounds heroes and equipment.

import { gold, jade, qualities, silk, wood } from '../lib/palette.mjs';
import { button, round, states } from '../recipes/buttons.mjs';
import { sign } from '../recipes/controls.mjs';
import { tablet } from '../recipes/plates.mjs';
import { brackets, equipmentPanel, slot, tag, tabs } from '../recipes/slots.mjs';
import { ribbon } from '../recipes/frames.mjs';

const [white, blue, green, yellow, red, purple] = qualities;

export const pictures = [
    ['bg.png', slot, {}],
    ['equip_none_bg.png', slot, { w: 95, hint: 'breastplate' }],
    ['equip_none_bg1.png', slot, { w: 95, hint: 'mark-plus' }],
    ['appoint_equip_bg.png', slot, { w: 166, h: 232, hint: 'horse-head' }],
    ['appoint_equip_bg1.png', slot, { w: 166, h: 232, hint: 'worn-cloak' }],
    ['grid.png', slot, { w: 74, fill: [silk.mid, silk.dark], cornerSize: 16 }],
    ['formation_grid.png', slot, { w: 17, rim: 2, cornerSize: 0, fill: ['#170e08', '#0c0704'] }],
    ['formation_grid_2.png', slot, { w: 17, rim: 2, cornerSize: 0, fill: [gold.light, gold.dark] }],
    ['kindomfight_singlebattle_left.png', slot, { w: 74, hint: 'round-helmet', cornerSize: 16, fill: [blue.dark, blue.deep] }],
    ['kindomfight_singlebattle_right.png', slot, { w: 74, hint: 'round-helmet', cornerSize: 16, fill: [red.dark, red.deep] }],

    // marks of what is chosen
    ['1select_role.png', brackets, { w: 112 }],
    ['select_role.png', brackets, { w: 110, colour: jade.light }],
    ['select_greens.png', brackets, { w: 106, colour: '#7cf08a' }],
    ['select_equip1.png', brackets, { w: 78 }],
    ['appoint_select.png', brackets, { w: 200, h: 250, length: 40 }],

    // behind a hero and the six pieces round him
    ['bg_equip.png', equipmentPanel, {}],

    // kinds of heroes
    ...tabs('physical_btn', 'Might', 'arm', { w: 136, h: 122 }),
    ...tabs('skil_btn', 'Skill', 'spark', { w: 136, h: 122 }),
    ...tabs('spell_btn', 'Strategy', 'fan', { w: 136, h: 122 }),
    ...tabs('support_btn', 'Support', 'drum', { w: 136, h: 122 }),
    // what a hero is good at: leadership, courage, intelligence
    ...[['flying-flag', '#8bdb6b'], ['fist', '#ff8068'], ['open-book', '#8fc9ff']].map(([symbol, colour], n) =>
        [`hero_attribute_${n}.png`, sign, { w: 26, symbol, colour }]),
    ['physical_icon.png', tablet, { size: 50, holds: 'arm', colours: red }],
    ['skill_icon.png', tablet, { size: 50, holds: 'spark', colours: green }],
    ['spell_icon.png', tablet, { size: 50, holds: 'fan', colours: purple }],
    ['support_icon.png', tablet, { size: 50, holds: 'drum', colours: blue }],

    // kinds of sciences and goods
    ...tabs('science_combat', 'Combat', 'axe', { w: 122 }),
    ...tabs('science_formation', 'Formation', 'arrows', { w: 122 }),
    ...tabs('science_support', 'Support', 'cogs', { w: 122 }),
    ...tabs('combat_btn', 'Battle', 'swords'),
    ...tabs('equip_btn', 'Equipment', 'armour'),
    ...tabs('resource_btn', 'Resources', 'sheaf'),
    ...tabs('chest_btn', 'Chests', 'chest'),

    // strengthening, refining, inheriting, merchants
    ...states('better_usegold_', { normal: 'normal.png', down: 'down.png', off: 'gray.png' }, round, { d: 100, holds: 'gold', face: 'green', symbolSize: 0.6 }),
    ...states('wash_', { normal: 'a.png', down: 'b.png' }, round, { d: 70, holds: 'drop', face: 'blue', symbolSize: 0.56 }),
    ['star_back.png', ribbon, { w: 100, h: 30 }],
    ['inherit_tag_has_inherit.png', tag, { caption: 'Passed on', colours: wood }],
    ['inherit_tag_be_inherit.png', tag, { caption: 'Inherited', colours: green }],
    ['click_call.png', button, { w: 128, h: 50, caption: 'Send for', face: 'green', size: 18 }],
];
