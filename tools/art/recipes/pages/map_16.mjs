// The wizard's peak: isles that float in the clouds, steps of jade from one to the next, and his palace behind the golden gate.

import { ellipse, linear, path, placed, rect } from '../../lib/svg.mjs';
import { royal, tree } from '../buildings-parts.mjs';
import { archway } from '../buildings.mjs';
import { between, ink } from '../heroes-brush.mjs';
import { floating } from '../land-isles.mjs';
import { haze } from '../land.mjs';
import { folk, pavilion, war } from './sights.mjs';
import { crane, glow, waterfall } from './wonders.mjs';

/** Steps that hang in the air between two places. */
const steps = (from, to) => {
    const count = Math.max(2, Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / 19));
    return [
        Math.max(from[1], to[1]),
        Array.from({ length: count }, (_, i) => between(from, to, (i + 0.5) / count)).map(([x, y]) => [
            ellipse(x, y + 4, 26, 10, { fill: '#ffffff', opacity: 0.55 }),
            path(`M${x - 17} ${y - 4}H${x + 17}V${y + 1}L${x + 12} ${y + 5}H${x - 12}L${x - 17} ${y + 1}Z`, { fill: linear(['#8fd0b0', '#3a8a74']), stroke: ink, strokeWidth: 1 }),
            rect(x - 17, y - 6, 34, 5, { rx: 2, fill: '#d2f5dd', stroke: ink, strokeWidth: 1 }),
        ]),
    ];
};
/** Under the wizard's spell they are bare. */
const peach = (spots) => [...spots].sort((a, b) => a[1] - b[1]).map(([x, y, s]) => tree(x, y, s, war({ kind: 'bare' }, { leaf: 'peach' })));
/** Two isles beside each other, from one end of a row of camps to the other. */
const row = ([y, ...ends]) => ends.map(([from, to], i) => ({ x: (from + to) / 2, y: y - 6, wide: to - from + 114, deep: 158, under: 78 + ((y + i * 31) % 5) * 9 }));
const rows = [
    [1130, [80, 404], [556, 880]],
    [905, [80, 512], [664, 880]],
    [680, [80, 296], [448, 880]],
];

export default {
    land: {
        from: floating,
        colours: ['#8cc07c', '#a4d08c', '#c0dca0', '#a89aa8'],
        patches: '#f0c8d0',
        dirt: '#f2e6c4',
        sky: ['#8cb4dc', '#d4e0f2', '#fffdf8'],
        crossing: steps,
        rocks: 14,
        isles: [
            ...rows.flatMap(row),
            { x: 186, y: 449, wide: 330, deep: 150, under: 84 },
            { x: 774, y: 449, wide: 330, deep: 150, under: 84 },
            { x: 480, y: 452, wide: 270, deep: 118, under: 110 },
            { x: 480, y: 318, wide: 220, deep: 90, under: 84 },
            { x: 480, y: 206, wide: 250, deep: 84, under: 80 },
            { x: 150, y: 262, wide: 210, deep: 78, under: 74 },
            { x: 812, y: 262, wide: 210, deep: 78, under: 74 },
        ],
    },
    trees: { kinds: [{ kind: 'bare' }, { kind: 'bare' }, { kind: 'pine', leaf: 'dark' }], count: 500, size: 40 },
    bare: [[340, 100, 280, 420]],
    sights: () => [
        [240, [
            glow(480, 130, 190, '#fff0b0', 0.9),
            pavilion(480, 216, 170, royal, { tiers: 3, h: 27, rise: 27, glow: true }),
            peach([[386, 222, 46], [574, 222, 46]]),
            waterfall(424, 240, 26, 74, { seed: 2 }),
        ]],
        [340, [pavilion(530, 330, 84, royal, { tiers: 1, h: 22, rise: 22, glow: true }), peach([[410, 330, 44], [440, 346, 38]]), waterfall(560, 358, 24, 92, { seed: 5 })]],
        [480, [placed(480, 484, archway(), { scale: 1.15 }), peach([[372, 470, 46], [590, 470, 46]])]],
        [300, [
            ellipse(150, 266, 66, 20, { fill: linear(['#5f9cc8', '#bfe4f2']), stroke: '#f4fbfd', strokeWidth: 3 }), // the mirror lake
            ellipse(134, 262, 26, 5, { fill: '#ffffff', opacity: 0.6 }),
            peach([[70, 262, 46], [228, 268, 42], [196, 242, 36]]),
            pavilion(812, 268, 96, royal, { tiers: 2, h: 22, rise: 22, glow: true }),
            peach([[736, 272, 44], [888, 270, 46]]),
        ]],
        // Peach trees along the far rims, behind whoever camps there.
        ...rows.map(([y, ...ends], i) => [y - 70, peach(ends.flatMap(([from, to]) => [0.12, 0.3, 0.62, 0.86].filter((_, k) => (k + i) % 4).map((t, k) => [from + (to - from) * t, y - 70 + (k % 2) * 3, 38 + ((k * 7 + i) % 4) * 4])))]),
        ...[[270, 150, 1.1], [350, 250, 0.7], [640, 130, 0.9], [680, 350, 0.8], [300, 340, 0.7], [480, 780, 0.8], [500, 1010, 0.9]].map(([x, y, s], i) => [y + 20, crane(x, y, s, i % 2 === 1)]),
        ...[[240, 1270, 560], [720, 1268, 560], [480, 1010, 260], [60, 780, 260], [900, 560, 260]].map(([x, y, w]) => [y, haze(x, y, w, 70, { colour: '#ffffff', opacity: 0.8 })]),
        // His thunder hangs over them, until people can gather the peaches.
        ...rows.flatMap(([y, ...ends]) => ends.map(([from, to], i) => [y - 60, war(haze((from + to) / 2, y - 104, (to - from) * 0.9 + 60, 62, { colour: '#4a4262', opacity: 0.75, seed: i + 1 }), folk([[from + 30, y - 62], [(from + to) / 2, y - 60], [to - 26, y - 62]]))])),
    ],
    sky: { wash: '#ffd8b0', amount: 0.1, rim: 0.26 },
};
