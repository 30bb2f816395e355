// What people wear and how they bear their arms: cloth, plates, and what tells an archer from a spearman.

import { darker, gold, lighter } from '../lib/palette.mjs';
import { circle, linear, path, placed, radial, rect, tile } from '../lib/svg.mjs';
import { icon } from '../lib/icons.mjs';
import { ink, ribbon, round, smooth } from './heroes-brush.mjs';

export const cloth = (colour, angle = 30) => linear([lighter(colour, 0.25), colour, darker(colour, 0.38)], angle);
export const shine = (m, angle = 40) => linear([m.bright, m.light, m.mid, m.dark], angle);
export const edge = { stroke: ink, strokeWidth: 1.7, strokeLinejoin: 'round' };

export const weaves = {
    plates: (m) =>
        tile(15, 17, [
            rect(0.8, 0.8, 13.4, 16, { rx: 2.4, fill: linear([m.light, m.mid, m.dark]), stroke: ink, strokeWidth: 1.2 }),
            rect(6.2, 10, 2.6, 4.4, { fill: m.bright, opacity: 0.8 }),
        ]),
    scales: (m) =>
        tile(18, 16, [
            rect(0, 0, 18, 16, { fill: m.dark }),
            [
                [0, -8],
                [18, -8],
                [9, 0],
                [-9, 0],
                [27, 0],
                [0, 8],
                [18, 8],
            ].map(([x, y]) =>
                path(
                    `M${x - 9} ${y}C${x - 9} ${y + 9} ${x - 4} ${y + 12} ${x} ${y + 13}C${x + 4} ${y + 12} ${x + 9} ${y + 9} ${x + 9} ${y}Z`,
                    { fill: linear([m.mid, m.light, m.dark]), stroke: ink, strokeWidth: 1.1 },
                ),
            ),
        ]),
    mail: (m) =>
        tile(10, 10, [
            rect(0, 0, 10, 10, { fill: m.dark }),
            circle(5, 5, 3.6, { fill: 'none', stroke: m.light, strokeWidth: 1.5 }),
            circle(0, 0, 3.6, { fill: 'none', stroke: m.mid, strokeWidth: 1.5 }),
            circle(10, 10, 3.6, { fill: 'none', stroke: m.mid, strokeWidth: 1.5 }),
            circle(10, 0, 3.6, { fill: 'none', stroke: m.mid, strokeWidth: 1.5 }),
            circle(0, 10, 3.6, { fill: 'none', stroke: m.mid, strokeWidth: 1.5 }),
        ]),
    clouds: (colour) =>
        tile(46, 40, [
            placed(12, 14, path('M-8 4C-12 -4 -2 -8 1 -3C5 -9 14 -3 9 3', { fill: 'none', stroke: colour, strokeWidth: 1.8 })),
            placed(35, 34, path('M-8 4C-12 -4 -2 -8 1 -3C5 -9 14 -3 9 3', { fill: 'none', stroke: colour, strokeWidth: 1.8 })),
        ]),
};
export const metalOf = (colour) => ({
    bright: lighter(colour, 0.6),
    light: lighter(colour, 0.28),
    mid: colour,
    dark: darker(colour, 0.45),
    deep: darker(colour, 0.7),
});

// How somebody holds his weapon, W being half his shoulders: the hand that has it and its elbow, the other hand and its elbow, and how
// the weapon leans. Both hands are on a spear `across` the chest.
export const stances = {
    archer: (W) => ({ grip: [-W - 48, 126], elbowA: [-W - 22, 180], rest: [22, 172], elbowB: [W + 22, 184], turn: 6 }),
    across: (W) => ({
        grip: [-30, 116],
        elbowA: [-W - 30, 170],
        rest: [40, 248],
        elbowB: [W + 34, 190],
        turn: -28,
        long: 240,
        back: 230,
    }),
    shouldered: (W) => ({ grip: [-W - 16, 152], elbowA: [-W - 30, 200], turn: -15, long: 190, back: 90 }),
    drawn: (W) => ({ grip: [-W - 36, 200], elbowA: [-W - 30, 156], turn: -9 }),
};

// What is worn over the plates, and in place of the two mirrors.
export const cuts = {
    strap: ({ waist }) => [
        path(
            ribbon(
                [
                    [48, 70],
                    [8, 132],
                    [-waist - 2, 202],
                ],
                [17, 17, 17],
            ),
            { fill: cloth('#6a3a22'), ...edge, filter: round(3) },
        ),
        [0.12, 0.3, 0.48, 0.66, 0.84].map((t) =>
            circle(48 - t * (50 + waist), 70 + t * 130, 3.4, { fill: shine(gold), ...edge }),
        ),
    ],
    disc: ({ metal }) => [
        [-1, 1].map((d) =>
            path(
                ribbon(
                    [
                        [d * 46, 92],
                        [d * 14, 146],
                    ],
                    [13, 13],
                ),
                { fill: cloth('#5a2c1c'), ...edge },
            ),
        ),
        circle(1, 156, 31, { fill: shine(gold), ...edge }),
        circle(1, 156, 25, {
            fill: radial([metal.bright, metal.light, metal.mid, metal.dark], { cx: 0.35, cy: 0.3, r: 0.8 }),
            ...edge,
        }),
        icon('lion', 1, 156, 36, { fill: metal.dark }),
    ],
    robe: ({ W, waist, hips, colour, trim }) => {
        const chest = smooth([
            [4, 76],
            [32, 60],
            [W - 6, 74],
            [W + 4, 112],
            [W - 6, 160],
            [waist + 7, 214],
            [-waist * 0.3, 214],
            [-12, 150],
        ]);
        const skirt = smooth([
            [-waist * 0.2, 226],
            [waist + 8, 226],
            [hips + 30, 320],
            [hips + 42, 424],
            [20, 432],
            [-6, 330],
        ]);
        return [chest, skirt]
            .map((shape) => [
                path(shape, { fill: cloth(colour, 30), ...edge, filter: round(11, { shade: 0.5, light: 0.22 }) }),
                path(shape, { fill: weaves.clouds(trim), opacity: 0.5 }),
            ])
            .concat(
                path(
                    ribbon(
                        [
                            [4, 76],
                            [-12, 150],
                            [-waist * 0.3, 214],
                        ],
                        [12, 12, 12],
                    ),
                    { fill: cloth(trim), ...edge },
                ),
                path(
                    ribbon(
                        [
                            [-waist * 0.2, 228],
                            [-6, 330],
                            [20, 432],
                        ],
                        [10, 10, 10],
                    ),
                    { fill: cloth(trim), ...edge },
                ),
            );
    },
};

export const arrow = () => [
    rect(-1.8, -70, 3.6, 128, { fill: '#d8c08a', stroke: ink, strokeWidth: 0.8 }),
    path('M0 -86L7 -68H-7Z', { fill: '#c8d0d8', ...edge }),
    path('M0 60l-7 8v-18l7 -8l7 8v18z', { fill: '#e8e2d2', stroke: ink, strokeWidth: 0.9 }),
];
