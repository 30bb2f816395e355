// The pass of Hulao: one gate between two walls of rock, and behind it the capital in flames.

import { plain, royal } from '../buildings-parts.mjs';
import { stroke } from '../heroes-brush.mjs';
import { banner, blaze, cottage, court, gatehouse, glare, pavilion, smoke, tents, turret, wall, war } from './sights.mjs';
import { rider } from './wonders.mjs';

const rock = '#b48a5e';
const keep = { ...plain, roof: '#4e5560', ridge: '#c2a468', pillar: '#8e2a1e', wall: '#d8c4a0', stone: '#9c9488' };
const city = { ...royal, stone: '#b8a68a' };

const homes = { ...plain, roof: '#7a7064', ridge: '#bcae94' };

/** Two long feathers that nod behind a helmet. */
const plumes = (x, y) => [[26, -44, 62, -40], [34, -30, 70, -16]].map(([a, b, c, d]) => [stroke([[x, y], [x + a, y + b], [x + c, y + d]], 6, { press: 0.6 }), stroke([[x, y], [x + a, y + b], [x + c, y + d]], 3.6, { colour: '#e08a2c', press: 0.6 })]);

export default {
    land: {
        colours: ['#86a04a', '#a2ae54', '#c6b470', rock],
        patches: '#d0a45c',
        hills: [
            { kind: 'cliff', points: [[-20, 590], [170, 560], [310, 590]], wide: 250, high: 190, rock, top: '#8fa64c' },
            { kind: 'cliff', points: [[980, 590], [800, 570], [652, 590]], wide: 250, high: 200, rock, top: '#8fa64c' },
        ],
    },
    sky: { rim: 0.4 },
    dusk: '#f2d4c2',
    lights: () => [glare(480, 1160, 640, 280, 0.4), ...[[430, 1080, 60], [560, 1090, 80], [300, 1140, 46], [700, 1110, 66], [150, 1140, 44], [800, 1160, 54]].map(([x, y, r]) => glare(x, y, r, r * 1.1, 0.5))],
    trees: { kinds: [{ kind: 'pine', leaf: 'dark' }, {}, { kind: 'bare' }], count: 500 },
    beside: ['rocks', 'copse', 'farm'],
    bare: [[40, 268, 340, 90], [60, 1050, 840, 230], [340, 560, 280, 120]],
    sights: () => [
        // Each lord of the alliance has his own colour.
        [340, [
            [[70, 318, '#3f74c0'], [130, 300, '#c83d2b'], [196, 322, '#3c9a50'], [256, 300, '#e0a82c'], [316, 320, '#7a5aa0'], [100, 346, '#3f9aa0'], [226, 348, '#d07a3a']].map(([x, y, colour]) => tents([[x, y]], colour, 21)),
            [[44, 330, '#3f74c0'], [166, 318, '#c83d2b'], [288, 328, '#e0a82c'], [352, 336, '#3c9a50']].map(([x, y, colour]) => banner(x, y, 62, colour)),
        ]],
        [640, [
            wall([[372, 634], [590, 634]], keep, { h: 52 }),
            gatehouse(480, 642, 214, keep, { h: 104, arch: 50 }),
            banner(350, 650, 104, '#5a2a6a'),
            banner(600, 650, 104, '#5a2a6a'),
        ]],
        // The man who waits behind the gate.
        [742, war([rider(618, 742, 0.95, { coat: { coat: '#b83a24', mane: '#2a1210', cloth: '#3a1a40' }, look: { tunic: '#5a2a6a', armour: '#c89a3c', shoulders: '#c89a3c', hat: 'helmet', hatColour: '#c89a3c', plume: '#d8342a', cloak: '#a8281c' }, pose: { weapon: [1, 0.9, 0] }, arm: { ahead: 74, thick: 3 } }), plumes(616, 630)])],
        [1240, [
            court([[90, 1150], [300, 1112], [660, 1112], [870, 1150], [890, 1200], [770, 1246], [190, 1246], [70, 1200]], '#b39a74'),
            wall([[90, 1150], [300, 1112], [660, 1112], [870, 1150]], city, { h: 22 }),
            gatehouse(300, 1124, 96, city, { h: 34, tiers: 1, arch: 24 }),
            pavilion(510, 1180, 210, city, { tiers: 2, h: 26, rise: 24 }),
            pavilion(330, 1200, 96, city, { tiers: 1, h: 20 }),
            pavilion(706, 1190, 96, city, { tiers: 2, h: 18, rise: 16 }),
            pavilion(180, 1206, 70, city, { tiers: 1, h: 18 }),
            pavilion(790, 1210, 76, city, { tiers: 1, h: 18 }),
            [[150, 1176, 52], [240, 1222, 60], [330, 1236, 56], [620, 1236, 56], [716, 1226, 60], [620, 1160, 52], [826, 1176, 50]].map(([x, y, w], i) => cottage(x, y, w, homes, { burnt: i % 2 === 0 })),
            [[250, 250], [480, 330], [690, 280]].map(([x, tall]) => smoke(x, 1120, tall * 0.8, { opacity: 0.7 })),
            blaze([[430, 1110, 38], [560, 1126, 52], [300, 1160, 30], [700, 1140, 42], [150, 1156, 26], [800, 1186, 34], [240, 1200, 26], [620, 1214, 26]])[0],
            wall([[70, 1200], [190, 1246], [400, 1262]], city, { h: 36, broken: 0.2 }),
            wall([[560, 1262], [770, 1246], [890, 1200]], city, { h: 36, broken: 0.2 }),
            turret(70, 1208, 40, 50, city),
            turret(890, 1208, 40, 50, city),
            gatehouse(480, 1268, 170, city, { h: 56, tiers: 1, arch: 36 }),
        ]],
    ],
};
