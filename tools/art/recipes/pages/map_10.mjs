// The plank road to Hanzhong: it hangs on a wall of rock over the clouds, past a temple that stands on poles.

import { line } from '../../lib/svg.mjs';
import { crossing } from '../bridges.mjs';
import { styles } from '../buildings-parts.mjs';
import { haze } from '../land.mjs';
import { pavilion } from './sights.mjs';
import { crane, gallery, porters, wallAt, waterfall } from './wonders.mjs';

const gorge = 300;
const temple = { ...styles[1], roof: '#3f6a62', ridge: '#c8b878', pillar: '#a03a28', wall: '#e6d6ae' };
const poles = (x, y, w, long) => [-0.45, -0.15, 0.15, 0.45].map((k) => [5, 3].map((width, i) => line(x + k * w, y, x + k * w * 0.8, y + long, { stroke: i ? '#9a4a30' : '#1c1210', strokeWidth: width })));

export default {
    land: {
        colours: ['#7c9a72', '#8fab80', '#aabd98', '#8e9a8c'],
        patches: '#9cb084',
        water: ['#9cc8c8', '#5a98a0'],
        crossing: () => [0, ''],
        waters: [{ points: [[-80, 590], [250, 600], [520, 585], [800, 600], [1040, 590]], width: 392, gorge }],
        hills: [
            ...[[40, 1300, 240], [230, 1330, 250], [420, 1310, 230], [610, 1335, 250], [790, 1305, 240], [950, 1320, 230]].map(([x, y, wide], i) => ({ kind: 'peak', points: [[x, y]], wide, high: 200 + (i % 2) * 40 })),
            ...[[90, 118, 190], [300, 104, 170], [500, 116, 200], [720, 106, 180], [884, 100, 130]].map(([x, y, wide]) => ({ kind: 'peak', points: [[x, y]], wide, high: 130 })),
        ],
    },
    beside: ['copse', 'rocks', 'shrine', 'pond'],
    trees: { kinds: [{ kind: 'pine', leaf: 'dark' }, { kind: 'bamboo' }, { kind: 'pine', leaf: 'dark' }], count: 520 },
    sights: (land) => {
        const [top, foot] = wallAt(land, 640, 380, gorge);
        return [
            [700, [
                waterfall(650, top, 34, foot - top, { seed: 4 }),
                haze(300, 700, 700, 90, { opacity: 0.6 }),
                gallery([[60, 412], [250, 452], [520, 470], [800, 486], [900, 506]]),
                gallery([[900, 520], [700, 556], [420, 580], [180, 590], [90, 600]]),
                porters([[300, 450], [340, 453], [384, 456], [560, 468], [600, 471]], 0.42),
                porters([[640, 558], [680, 552], [720, 544]], 0.42, { heading: 180 }),
                poles(420, 566, 150, 56),
                pavilion(420, 568, 150, temple, { tiers: 2, h: 28, rise: 28 }),
                poles(262, 582, 70, 40),
                pavilion(262, 584, 76, temple, { tiers: 1, h: 22, rise: 22 }),
                gallery([[90, 614], [300, 660], [560, 690], [806, 712]]),
                crossing([822, 716], [884, 806], 'planks', 26)[1],
                porters([[380, 664], [424, 669], [466, 675], [700, 698]], 0.42),
                haze(200, 742, 620, 70, { opacity: 0.75 }),
                haze(720, 752, 560, 60, { opacity: 0.6, seed: 2 }),
                crane(560, 640, 0.8),
                crane(640, 610, 0.6),
                crane(770, 620, 0.7, true),
            ]],
            [120, [haze(240, 108, 560, 60, { opacity: 0.7 }), haze(720, 104, 560, 60, { opacity: 0.7, seed: 2 })]],
            [1400, [haze(220, 1262, 620, 90, { opacity: 0.9 }), haze(740, 1264, 620, 90, { opacity: 0.9, seed: 2 }), crane(300, 1120, 0.9), crane(400, 1096, 0.7)]],
        ];
    },
    sky: { wash: '#dfe8e0', amount: 0.1, rim: 0.3 },
};
