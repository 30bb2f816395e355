// Pictures of the things that heroes carry and players own, by their ids: [recipe, quality, look].

import { bronze, gold, jade, qualities, silver, wood } from '../lib/palette.mjs';
import { fullHorse } from '../recipes/steeds.mjs';
import { arm, armour, book, cloak, good, horse, metalFrom, slung, tally } from '../recipes/equipment.mjs';
import { chestPicture } from '../recipes/treasure.mjs';

const [white, blue, green, yellow, red, purple] = [0, 1, 2, 3, 4, 5];
const ofWood = { deep: wood.deep, dark: wood.dark, mid: wood.mid, light: wood.light, bright: wood.light };

const things = {
    1: [arm, white, 'sword', { metal: metalFrom('#7a5a3a') }],
    2: [armour, white, { colour: '#8a5a34', weave: 'leather' }],
    3: [horse, white, { coat: '#8a5a34', mane: '#4a2c18', shaggy: true }],
    4: [cloak, white, { colour: '#9a9486' }],
    5: [book, white, { kind: 'bamboo' }],
    6: [tally, white, { colour: '#a8753f' }],
    7: [arm, blue, 'sabre', { ring: true, knot: '#3b80cc' }],
    8: [armour, blue, { colour: '#7c8894' }],
    9: [horse, blue, { coat: '#c9a46a', mane: '#5a3c22', harness: '#27508a' }],
    10: [cloak, blue, { colour: '#35543c', hood: true }],
    11: [book, blue, { colour: '#3b74ba' }],
    12: [tally, blue, { colour: '#b0763a' }],
    13: [arm, green, 'sabre', { wave: true, knot: '#3ea352' }],
    14: [armour, green, { colour: '#9fb4b8', weave: 'scales', trim: gold }],
    15: [horse, green, { coat: '#e0a83c', mane: '#1c1412', carriage: 'arched' }],
    16: [cloak, green, { colour: '#6f747a', fur: '#a9aeb2' }],
    17: [book, green, { colour: '#3a9a52' }],
    18: [tally, green, { colour: '#aeb9c2' }],
    19: [arm, yellow, 'serpent', { tassel: '#c8372a' }],
    20: [armour, yellow, { colour: '#8a6a3c', mirrors: true, trim: gold }],
    21: [horse, yellow, { coat: '#3a3436', mane: '#121012', mark: 'star', harness: '#8a2a1c' }],
    22: [cloak, yellow, { colour: '#f2efe6', pattern: 'feathers', clasp: gold, lining: '#3a3431' }],
    23: [book, yellow, { kind: 'book', colour: '#d9a41f' }],
    24: [tally, yellow, { colour: '#e0a82c' }],
    25: [arm, red, 'sword', { pair: true, metal: gold, guard: 22, jewel: '#d6322c', hilt: '#8a1a15' }],
    26: [armour, red, { colour: '#b8342a', trim: gold, symbol: 'lion' }],
    27: [horse, red, { coat: '#f2efea', mane: '#b8c2ca', carriage: 'arched', harness: '#8a1a15', plated: true }],
    28: [cloak, red, { colour: '#c2342a', pattern: 'flowers', clasp: gold }],
    29: [book, red, { kind: 'book', colour: '#b42a20', seal: true }],
    30: [tally, red, { colour: '#3fa377' }],
    31: [arm, purple, 'glaive', { tassel: '#3fae6a', dragon: jade }],
    32: [armour, purple, { colour: '#7a3fb0', weave: 'smooth', shoulders: 'plates', trim: gold, symbol: 'daemon-skull' }],
    33: [horse, purple, { coat: '#b02a1c', mane: '#ff7a2a', flame: true, harness: '#e0a82c' }],
    34: [cloak, purple, { colour: '#7434a8', symbol: 'eagle-emblem', clasp: gold }],
    35: [book, purple, { kind: 'book', colour: '#7434a8', corners: true, symbol: 'crossed-swords' }],
    36: [tally, purple, { colour: '#6fc29a', seal: true }],

    1001: [armour, blue, { colour: '#a87a4c', weave: 'leather', trim: metalFrom('#3b80cc') }],
    1006: [arm, blue, 'spear', { tassel: '#3b80cc' }],
    1007: [horse, yellow, { coat: '#8a3a1c', mane: '#1c1210', carriage: 'turned', sweat: true, harness: '#d9a41f' }],
    1008: [cloak, yellow, { colour: '#5a3a24', fur: '#7a5232', clasp: gold }],
    1009: [book, yellow, { colour: '#d9a41f', symbol: 'yin-yang', cord: '#8a5a14' }],
    1010: [arm, yellow, 'sabre', { stars: true, long: 98, knot: '#d9a41f' }],
    1011: [tally, yellow, { colour: '#e6b23a', cushion: '#b8281e' }],
    1012: [armour, yellow, { colour: '#33363c', trim: gold }],
    1013: [arm, red, 'sword', { guardMetal: jade, long: 124, hilt: '#2a5a44', knot: '#3a8f6c' }],
    1014: [armour, red, { colour: '#3c5a4c', weave: 'shell', trim: bronze, shoulders: 'plates', symbol: 'turtle-shell' }],
    1015: [horse, red, { coat: '#8a9098', mane: '#e8ecf0', carriage: 'low', mark: 'flash', harness: '#8a1a15' }],
    1016: [cloak, red, { colour: '#a81c34', pattern: 'clouds', clasp: gold, lining: '#ffd766' }],
    1017: [book, red, { kind: 'book', colour: '#a8241c', cord: '#f0c040' }],
    1018: [tally, red, { colour: '#c43226', rim: '#ffd766' }],
    1019: [arm, purple, 'halberd', { tassel: '#d6322c', side: 1 }],
    1020: [armour, purple, { colour: '#6a34a0', weave: 'scales', trim: gold, symbol: 'dragon-head', dragons: true }],
    1021: [horse, purple, { coat: '#2c2a30', mane: '#100e12', carriage: 'arched', tears: true, harness: '#9449cc' }],
    1022: [cloak, purple, { colour: '#4c2a8a', pattern: 'stars', clasp: silver }],
    1023: [book, purple, { colour: '#7434a8', symbol: 'dragon-spiral', cord: '#4a1a70' }],
    1024: [tally, purple, { colour: '#a45cd8' }],

    4001: [arm, blue, 'sword', { metal: metalFrom('#6a6458'), knot: '#c8372a', steel: { bright: '#c9c6bc', light: '#a29e92', mid: '#77736a', dark: '#48443e' } }],
    4002: [arm, yellow, 'sword', { metal: gold, hilt: '#c48a1c', knot: '#4f9a3c', guard: 22 }],
    4003: [horse, blue, { coat: '#8d9296', mane: '#4a4e54', scar: true }],
    4004: [cloak, yellow, { colour: '#d9a41f', pattern: 'clouds', clasp: gold }],
    4005: [arm, green, 'sabre', { knot: '#3ea352' }],
    4006: [armour, blue, { colour: '#7a7468', knot: '#c8372a', patch: '#8a5a34' }],
    4007: [cloak, blue, { colour: '#a85a4c', faded: true }],
    4008: [book, blue, { kind: 'book', colour: '#8a6a44', stained: true, small: true }],
    4009: [tally, blue, { colour: '#b0643c', worn: true }],
    4010: [armour, green, { colour: '#7f8a90', lace: '#3ea352' }],
    4011: [horse, green, { coat: '#9a5228', mane: '#161010', carriage: 'low', saddle: '#3ea352', harness: '#1c6430' }],
    4012: [cloak, green, { colour: '#3a8a4c' }],
    4013: [book, green, { kind: 'maps', colour: '#3ea352' }],
    4014: [tally, yellow, { colour: '#7a6a58', rim: '#ffd766' }],
    4015: [horse, yellow, { coat: '#e0b04c', mane: '#f6e6b0', wreath: true }],
    4016: [armour, yellow, { colour: '#b8bec4', weave: 'smooth', shoulders: 'plates', trim: gold, symbol: 'laurels' }],
    4017: [arm, red, 'sword', { metal: silver, hilt: '#a8241c', jewel: '#ffffff', knot: '#cf3a2c', guard: 21 }],
    4018: [horse, red, { coat: '#f4f1ec', mane: '#d8d0c4', carriage: 'turned', harness: '#cf2a1c', saddle: '#cf3a2c' }],
    4019: [book, red, { kind: 'tablet', colour: '#a8241c' }],
    4020: [tally, purple, { colour: '#e6b23a', jewels: true, box: '#7434a8' }],

    5001: [good, blue, 'banner'],
    5002: [good, blue, 'shields'],
    5003: [good, green, 'wine'],
    5004: [good, green, 'charm'],
    5005: [good, yellow, 'oath'],
    5006: [good, yellow, 'truce'],
    5101: [good, blue, 'plough'],
    5102: [good, blue, 'lamp'],
    5103: [good, yellow, 'pump'],
    5104: [good, yellow, 'compass'],
    5105: [good, red, 'plenty'],
    5201: [good, white, 'chest', ofWood],
    5202: [good, blue, 'chest', bronze],
    5203: [good, green, 'chest', jade],
    5204: [good, yellow, 'chest', gold],
    5205: [good, red, 'chest', qualities[4]],
    5206: [good, purple, 'chest', qualities[5], 'dragon-spiral'],
    2999: [good, white, 'none'],       // shown until the real picture is there
};

// Plain horses have the coat that suits who rides them (`steedPicture` of Classes/ui/HeroFigure.cpp); those of higher ranks are known by
// their own.
const coats = [
    { coat: '#8a5a34', mane: '#4a2c18', saddle: '#66713c', carriage: 'low' },
    { coat: '#e9e5da', mane: '#bdb7aa', saddle: '#35587e', carriage: 'arched' },
    { coat: '#3a3436', mane: '#121012', saddle: '#8a2f24', mark: 'star', carriage: 'low' },
    { coat: '#a23a22', mane: '#2a1410', saddle: '#3f5a48', mark: 'blaze' },
    { coat: '#8e959c', mane: '#eceae4', saddle: '#6e3a50', mark: 'flash', carriage: 'turned' },
    { coat: '#cba465', mane: '#2e1e14', saddle: '#4a6672', carriage: 'turned' },
    { coat: '#ece6d8', mane: '#5a3420', saddle: '#a87a32', patches: '#7a4426', carriage: 'arched' },
];
const steeds = (id, quality, look) =>
    quality > blue
        ? [[`steed_${id}.webp`, fullHorse, look]]
        : coats.map((coat, n) => [
              `steed_${id}_${n}.webp`,
              fullHorse,
              { ...look, ...coat, saddle: look.harness ?? coat.saddle, quality: 82 },
          ]);

export const pictures = [
    ...Object.entries(things).map(([id, [recipe, ...look]]) => [`equip_${id}.png`, (all) => recipe(...all.look), { look }]),
    ...Object.entries(things)
        .filter(([, [recipe]]) => recipe === horse)
        .flatMap(([id, [, quality, look]]) => steeds(id, quality, look)),
    ...Object.entries(things)
        .filter(([, [recipe]]) => recipe === arm)
        .map(([id, [, , ...look]]) => [`slung_${id}.webp`, (all) => slung(...all.look), { look }]),
    ...Object.entries(things)
        .filter(([, [recipe, , thing]]) => recipe === good && thing === 'chest')
        .map(([id, [, , , colours]]) => [
            `chest_open_${id}.webp`,
            chestPicture,
            { size: 260, colours, open: true, lit: true, shine: true },
        ]),
];
