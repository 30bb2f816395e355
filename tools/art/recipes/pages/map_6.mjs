// Ye in autumn: three towers joined by bridges in the air, above a river that somebody has dammed.

import { darker, lighter } from '../../lib/palette.mjs';
import { linear, path, rect } from '../../lib/svg.mjs';
import { edge, plain, rock, royal } from '../buildings-parts.mjs';
import { ribbon } from '../heroes-brush.mjs';
import { blaze, cottage, court, fallen, gatehouse, pavilion, turret, wall } from './sights.mjs';

const city = { ...royal, roof: '#3f6a5c', ridge: '#e8c25c', pillar: '#b02a1e', wall: '#ecdcb8', stone: '#a89c88' };

const homes = { ...plain, roof: '#7a7468', ridge: '#c4bca8', wall: '#e0cfa4' };

/** A high base of stone with a hall of `tiers` storeys. */
const terrace = (x, y, w, h, tiers) => [
    path(`M${x - w * 0.58} ${y}L${x - w / 2} ${y - h}H${x + w / 2}L${x + w * 0.58} ${y}Z`, { fill: linear([lighter(city.stone, 0.24), darker(city.stone, 0.26)], 20), ...edge, strokeWidth: 1.6 }),
    path(Array.from({ length: Math.floor(h / 9) }, (_, i) => `M${x - w * 0.56 + i * 0.8} ${y - i * 9 - 9}H${x + w * 0.56 - i * 0.8}`).join(''), { stroke: darker(city.stone, 0.4), strokeWidth: 0.9, opacity: 0.6 }),
    rect(x - w / 2 - 4, y - h - 5, w + 8, 8, { fill: lighter(city.stone, 0.3), ...edge }),
    pavilion(x, y - h - 4, w * 0.8, city, { tiers, h: 27, rise: 25, shrink: 0.82 }),
];

/** A bridge that swings from tower to tower. */
const flying = (from, to, y) => {
    const sag = (x) => y - Math.sin(((x - from) / (to - from)) * Math.PI) * 20;
    const xs = Array.from({ length: 11 }, (_, i) => from + ((to - from) * i) / 10);
    const line = (up) => `M${xs.map((x) => `${x} ${sag(x) - up}`).join('L')}`;
    return [
        path(line(0), { fill: 'none', stroke: '#1c1210', strokeWidth: 13 }),
        path(line(0), { fill: 'none', stroke: '#b0502c', strokeWidth: 10 }),
        path(line(-2), { fill: 'none', stroke: '#7a2c1c', strokeWidth: 3 }),
        path(xs.map((x) => `M${x} ${sag(x) - 4}v-14`).join(''), { stroke: '#1c1210', strokeWidth: 3.4 }),
        path(line(17), { fill: 'none', stroke: '#1c1210', strokeWidth: 4.6 }),
        path(line(17), { fill: 'none', stroke: '#e8b84a', strokeWidth: 2.4 }),
    ];
};

/** Logs, earth and stones from bank to bank. */
const dam = (from, to) => {
    const place = (t, side) => [from[0] + (to[0] - from[0]) * t + side * 15, from[1] + (to[1] - from[1]) * t];
    return [
        path(ribbon([from, to], [40, 44]), { fill: '#8a6238', ...edge, strokeWidth: 1.6 }),
        path(ribbon([place(0, 0.3), place(1, 0.3)], [20, 22]), { fill: '#c9a068', ...edge }),
        Array.from({ length: 9 }, (_, i) => {
            const [x, y] = place((i + 0.5) / 9, -1);
            return rect(x - 6, y - 20, 11, 34, { rx: 3, fill: linear(['#d0a064', '#7a5230'], 0), ...edge });
        }),
        Array.from({ length: 7 }, (_, i) => rock(...place((i + 0.6) / 7, 1.5), 18, 13, { colour: '#a39a88' })),
        path(`M${from[0] - 24} ${from[1] + 40}q-34 8 -44 26M${from[0] - 20} ${from[1] + 56}q-30 6 -40 20`, { fill: 'none', stroke: '#f2f8f6', strokeWidth: 3, strokeLinecap: 'round', opacity: 0.8 }),
    ];
};

export default {
    land: {
        colours: ['#b3913e', '#c6a24c', '#d6b868', '#8f7850'],
        patches: '#c27a3a',
        tufts: '#a87a30',
        crossing: 'stone',
        waters: [
            { points: [[-30, 640], [200, 630], [420, 650], [620, 640]], width: 34 },
            { points: [[640, 640], [760, 632], [1000, 640]], width: 108 },
        ],
    },
    beside: ['copse', 'farm', 'shrine', 'pond'],
    trees: { kinds: [{ leaf: 'autumn' }, { leaf: 'gold' }, { leaf: 'red' }], count: 620, size: 38 },
    bare: [[200, 340, 740, 260], [60, 980, 860, 300]],
    sights: (land) => [
        fallen(land, ['#c8402c', '#e08a2c', '#f0c040', '#a83424']),
        [570, [
            court([[216, 580], [240, 530], [890, 530], [914, 580]], '#d2b98a'),
            wall([[216, 560], [240, 516], [890, 516], [914, 560]], city, { h: 16 }),
            terrace(330, 560, 150, 74, 2),
            terrace(800, 560, 150, 74, 2),
            terrace(565, 566, 190, 96, 3),
            flying(396, 482, 478),
            flying(648, 734, 478),
            wall([[206, 586], [924, 586]], city, { h: 20 }),
        ]],
        [700, dam([604, 596], [606, 692])],
        [1250, [
            court([[30, 1110], [180, 1050], [780, 1050], [930, 1110], [930, 1170], [790, 1260], [170, 1260], [30, 1170]]),
            wall([[30, 1110], [180, 1050], [780, 1050], [930, 1110]], city, { h: 30 }),
            gatehouse(480, 1062, 130, city, { h: 46, tiers: 1 }),
            [[200, 1120, 70], [300, 1130, 80], [660, 1130, 80], [770, 1120, 70], [240, 1180, 80], [360, 1190, 74], [600, 1190, 74], [720, 1180, 80], [130, 1170, 64], [840, 1170, 64]].map(([x, y, w], i) => [cottage(x, y, w, i % 3 ? homes : city, { burnt: i % 3 === 1 }), i % 3 === 1 && blaze([[x + 4, y - w * 0.46, w * 0.3]])]),
            pavilion(480, 1180, 170, city, { tiers: 2, h: 26, rise: 24 }),
            wall([[30, 1170], [170, 1260], [790, 1260], [930, 1170]], city, { h: 46 }),
            gatehouse(480, 1266, 160, city, { h: 58, tiers: 2 }),
            turret(30, 1182, 46, 70, city),
            turret(930, 1182, 46, 70, city),
        ]],
    ],
    sky: { wash: '#f0b050', amount: 0.08, rim: 0.34 },
};
