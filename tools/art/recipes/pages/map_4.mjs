// Xiapi in the flood: the river has been led into the town, and only walls and roofs stand out of the water.

import { ellipse } from '../../lib/svg.mjs';
import { plain, tree } from '../buildings-parts.mjs';
import { cottage, court, eaves, folk, gatehouse, pavilion, tents, turret, wall, war, warship } from './sights.mjs';

const town = { ...plain, roof: '#5a6470', ridge: '#c4c0b0', pillar: '#8e2a1e', wall: '#d8ccb0', stone: '#a8a498' };
const homes = { ...plain, roof: '#8a7a58', ridge: '#c8b890' };

const river = { points: [[-30, 1180], [200, 1150], [480, 1190], [760, 1150], [1000, 1180]], width: 130 };
const flood = [
    { points: [[380, 520], [480, 480], [600, 520]], width: 380 },
    { points: [[360, 690], [480, 720], [620, 690]], width: 370 },
    { points: [[-30, 430], [120, 440], [260, 500]], width: 80 },
];
/** The edge of the water round a thing that stands in it. */
const ripple = (x, y, wide, opacity = 0.5) => war(ellipse(x, y, wide, 5, { fill: '#eef2e6', opacity }));

export default {
    land: {
        colours: ['#7d9258', '#8f9f62', '#a6a874', '#7e7660'],
        patches: '#8a8a60',
        water: ['#a3a98a', '#6a8078'],
        sand: '#9a8c64',
        crossing: 'boats',
        waters: [...flood, river],
        watersInPeace: [river],
    },
    beside: ['copse', 'farm', 'pond', 'copse', 'rocks'],
    trees: { kinds: [{ kind: 'willow' }, { kind: 'willow' }, {}], count: 520 },
    bare: [[100, 1040, 820, 60], [60, 760, 160, 90], [150, 380, 620, 440]],
    sights: () => [
        [790, [
            war(ellipse(484, 660, 330, 150, { fill: '#3c4c48', opacity: 0.3 }), court([[214, 570], [320, 486], [650, 486], [756, 570], [756, 650], [650, 770], [320, 770], [214, 650]])),
            wall([[214, 560], [320, 480], [650, 480], [756, 560]], town, { h: 44 }),
            pavilion(490, 570, 180, town, { tiers: 3, h: 32, rise: 30 }),
            [[320, 560, 96], [650, 560, 96], [280, 620, 80], [386, 620, 90], [594, 620, 90], [700, 620, 80], [330, 680, 90], [640, 680, 90]].map(([x, y, w]) => war([ripple(x, y + 3, w * 0.56), eaves(x, y, w, w * 0.32, town)], cottage(x, y + 16, w * 0.76, homes))),
            wall([[214, 650], [320, 770], [650, 770], [756, 650]], town, { h: 60 }),
            turret(214, 662, 50, 84, town),
            turret(756, 662, 50, 84, town),
            gatehouse(486, 782, 200, { ...town, stone: '#e0dcd0' }, { h: 88, tiers: 2, closed: true }),
            ripple(486, 784, 130, 0.6),
        ]],
        ...[[250, 460, 60], [700, 440, 66], [196, 742, 60], [690, 840, 70], [770, 780, 60], [580, 870, 56]].map(([x, y, s]) => [y, [ripple(x, y, s * 0.4), tree(x, y, s, { kind: 'willow' })]]),
        [846, war(warship(440, 850, 0.6, { furled: true, trim: '#3f6fb0' }), folk([[430, 846], [520, 840], [560, 852]]))],
        [1090, tents([[150, 1070], [210, 1090, 1.1], [280, 1066], [640, 1070], [710, 1090, 1.1], [780, 1072]], '#4a78b8', 24)],
        [1180, warship(300, 1180, 0.9, { trim: '#3f6fb0' })],
        [1181, warship(640, 1190, 0.9, { trim: '#3f6fb0', flip: true })],
    ],
    sky: { wash: '#7f98a8', amount: 0.05, rim: 0.36 },
    dusk: '#bccbd4',
    over: 'rain',
};
