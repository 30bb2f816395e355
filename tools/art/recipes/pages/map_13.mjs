// A vision of the Red Cliffs: at night the chained fleet burns below the rocks, and their name stands out in its light.

import { placed } from '../../lib/svg.mjs';
import { text } from '../../lib/text.mjs';
import { crossing } from '../bridges.mjs';
import { tents, war } from './sights.mjs';
import { fireship, gallery, glow, lantern, wallAt, zither } from './wonders.mjs';

const gorge = 176;

export default {
    land: {
        rocks: 14,
        colours: ['#56404c', '#644a52', '#74565a', '#b8452f'],
        patches: '#6a3c44',
        dirt: '#b08c80',
        water: ['#b0503c', '#20264c'],
        sand: '#8a5a54',
        crossing: () => [0, ''],
        waters: [{ points: [[-120, 400], [200, 560], [480, 700], [760, 900], [1080, 1110]], width: 330, gorge }],
    },
    beside: ['rocks', 'copse', 'shrine'],
    trees: { kinds: [{ kind: 'pine', leaf: 'blue' }, { kind: 'bare' }], count: 420 },
    sights: (land) => {
        const [top] = wallAt(land, 430, 400, gorge);
        return [
            [500, [
                ...[[200, 520], [420, 640], [640, 790]].map(([x, y]) => war(glow(x, y, 190, '#ff7a3a', 0.5))),
                placed(430, top + 100, [['赤', -52, -32], ['壁', 52, 32]].map(([sign, x, y]) => text(sign, x, y, 108, { face: 'brush', fill: '#ffe9c0', outline: '#4a140c', outlineWidth: 3 }))),
                gallery([[890, 776], [800, 836], [872, 930]], { colour: '#a8744a' }),
            ]],
            ...[[46, 566, 0.76], [176, 634, 0.86], [92, 672, 0.8], [336, 712, 0.98], [238, 756, 0.9], [494, 800, 1.04], [396, 842, 0.94], [650, 896, 1.08]].map(([x, y, s], i) => [y, fireship(x, y, s, { flip: i % 2 === 1 })]),
            [1060, crossing([880, 960], [690, 1054], 'boats', 32)[1]],
            [950, [lantern(402, 936, 0.8), zither(444, 954, 1.3, '#c8483a'), lantern(486, 940, 0.8)]],
            [1160, tents([[600, 1150], [680, 1130, 1.1], [760, 1170], [840, 1200, 1.1], [660, 1210], [560, 1220, 1.1]], '#b0402c', 24)],
            ...[[120, 420, 0.9], [420, 250, 0.8], [700, 520, 0.9], [560, 560, 1], [880, 620, 0.8], [430, 1160, 1], [250, 1200, 1.1], [80, 1180, 0.9], [900, 1120, 0.9]].map(([x, y, s]) => [y + 100, lantern(x, y, s)]),
        ];
    },
    sky: { wash: '#2a1238', amount: 0.1, rim: 0.55 },
};
