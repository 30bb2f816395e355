// Round seals of the sciences, reward icons, and the wares of the workshop.

import { icon } from '../lib/icons.mjs';
import { bronze, darker, gold, jade, lighter, mix, silver } from '../lib/palette.mjs';
import { metalled } from '../lib/surface.mjs';
import { circle, ellipse, hollow, line, linear, path, picture, placed, radial, rect, relief } from '../lib/svg.mjs';
import { ink, ribbon, round, smooth, strands, stroke } from './heroes-brush.mjs';
import { thing } from './things.mjs';
import { heap } from './treasure.mjs';

const edge = { stroke: ink, strokeWidth: 1.8, strokeLinejoin: 'round' };
const gilt = () => linear([gold.bright, gold.light, gold.mid, gold.dark]);

/** A science: a round bronze seal that `holds` a thing, with an optional second sign, or `places` of a formation as [column, row] of 0..2. */
export const science = ({ holds, second, places, colours }) =>
    picture(120, 120, [
        ellipse(60, 63, 55, 55, { fill: '#000', opacity: 0.35 }),
        circle(60, 59, 55, { fill: metalled(bronze, 60), filter: relief({ size: 1.6, height: 3, shine: 0.5 }) }),
        circle(60, 59, 48, { fill: '#0e0805' }),
        circle(60, 59, 46, {
            fill: radial(
                [mix(colours.mid, '#d8c49c', 0.25), mix(colours.dark, '#2c1d14', 0.15), mix(colours.deep, '#120a08', 0.3)],
                { cx: 0.4, cy: 0.34, r: 0.75 },
            ),
            filter: hollow({ blur: 4 }),
        }),
        Array.from({ length: 24 }, (_, i) => placed(60, 59, circle(0, -51.5, 1.5, { fill: bronze.deep }), { turn: i * 15 })),
        places &&
            [0, 1, 2].flatMap((row) =>
                [0, 1, 2].map((column) => {
                    const here = places.some(([c, r]) => c === column && r === row);
                    const [x, y] = [36 + column * 24, 35 + row * 24];
                    return here
                        ? [
                              rect(x - 10, y - 10, 20, 20, { rx: 3, fill: gilt(), ...edge, filter: round(2) }),
                              icon('mounted-knight', x, y, 15, { fill: darker(colours.dark, 0.4) }),
                          ]
                        : rect(x - 9, y - 9, 18, 18, {
                              rx: 3,
                              fill: '#000',
                              opacity: 0.28,
                              stroke: colours.light,
                              strokeWidth: 1,
                          });
                }),
            ),
        holds && thing(holds, 60, 59, second ? 58 : 64),
        second && [
            circle(86, 86, 16, { fill: radial([colours.mid, colours.deep]), stroke: bronze.light, strokeWidth: 2 }),
            icon(second, 86, 86, 22, { fill: colours.bright }),
        ],
    ]);

/** A military order: the tiger's tally, which lends a general his army. */
export const tally = (x, y) =>
    placed(
        x,
        y,
        [
            rect(-17, -25, 34, 50, { rx: 4, fill: linear(['#e0503a', '#a8241a', '#5a100c'], 30), ...edge, filter: round(3) }),
            rect(-13, -21, 26, 42, { rx: 2, fill: 'none', stroke: gold.light, strokeWidth: 1.6 }),
            icon('tiger-head', 0, 0, 26, { fill: gold.bright }),
        ],
        { turn: 10 },
    );

/** What a reward is made of, without a plate, 70 x 70. */
const rewards = {
    gold: () => heap(35, 62, 34, 3),
    silver: () => heap(35, 62, 34, 3, { metal: silver }),
    food: () => [
        path(
            smooth([
                [22, 24],
                [35, 21],
                [48, 24],
                [60, 46],
                [54, 62],
                [16, 62],
                [10, 46],
            ]),
            { fill: linear(['#e6c48a', '#b98a4c', '#6d4a22'], 30), ...edge, filter: round(4) },
        ),
        stroke(
            [
                [21, 26],
                [35, 29],
                [49, 26],
            ],
            5,
            { colour: '#a8281e', ends: 0.8 },
        ),
        path('M24 22C22 12 30 14 35 8C40 14 48 12 46 22C38 25 32 25 24 22Z', { fill: linear(['#fffbe8', '#e2cf9a']), ...edge }),
        icon('wheat', 35, 45, 26, { fill: '#6a3d14' }),
    ],
    soldiers: () => thing('helmet', 35, 35, 58),
    prestige: () =>
        icon('laurel-crown', 35, 35, 62, { fill: gilt(), outline: ink, outlineWidth: 1.6, raised: { size: 1, height: 2 } }),
    orders: () => tally(35, 36),
    merit: () => [
        path(
            ribbon(
                [
                    [24, 6],
                    [30, 22],
                    [35, 34],
                ],
                [11, 11, 9],
            ),
            { fill: '#3a6fc0', ...edge },
        ),
        path(
            ribbon(
                [
                    [46, 6],
                    [40, 22],
                    [35, 34],
                ],
                [11, 11, 9],
            ),
            { fill: '#c83d2b', ...edge },
        ),
        circle(35, 45, 19, { fill: gilt(), ...edge, filter: round(3) }),
        icon('crossed-swords', 35, 45, 25, { fill: '#6a3d08' }),
    ],
    gear: () => [
        icon('shield', 33, 36, 58, {
            fill: linear(['#8cb4e0', '#3b68a8', '#1b3560']),
            outline: ink,
            outlineWidth: 1.6,
            raised: { size: 1, height: 2 },
        }),
        icon('broadsword', 38, 35, 54, { fill: linear(['#ffffff', '#c3ced6', '#c99a4a']), outline: ink, outlineWidth: 1.8 }),
    ],
};

// What the market trades in secret comes by night, and in the dark.
rewards.secret = () => [
    icon('hooded-figure', 27, 33, 62, { fill: linear(['#8a6d9c', '#4a3560', '#21162e']), outline: ink, outlineWidth: 1.6 }),
    placed(27, 25, rewards.food(), { scale: 0.6 }),
];
export const rewardIcon = ({ of, w = 70, h = w }) =>
    picture(
        w,
        h,
        placed((w - h) / 2, 0, [ellipse(35, 63, 27, 5, { fill: '#000', opacity: 0.3 }), rewards[of]()], { scale: h / 70 }),
    );

const bolt = (x, y, long, colour, turn) =>
    placed(
        x,
        y,
        [
            rect(-long / 2, -12, long, 24, {
                rx: 8,
                fill: linear([lighter(colour, 0.5), colour, darker(colour, 0.45)]),
                ...edge,
                filter: round(3),
            }),
            strands(
                [-0.3, 0, 0.3].map((t) => [
                    [
                        [-long * 0.42, t * 18],
                        [0, t * 20 - 1],
                        [long * 0.42, t * 18],
                    ],
                    1.4,
                ]),
                { fill: lighter(colour, 0.6), opacity: 0.7 },
            ),
            [-0.25, 0.05, 0.3].map((t) => icon('flower-emblem', long * t, 0, 13, { fill: gold.light, opacity: 0.9 })),
            ellipse(long / 2 - 2, 0, 7, 12, { fill: lighter(colour, 0.25), ...edge }),
            ellipse(long / 2 - 2, 0, 3, 6, { fill: '#7d4a24', stroke: ink, strokeWidth: 1 }),
        ],
        { turn },
    );
const wares = {
    silk: () => [
        path(
            smooth([
                [26, 74],
                [60, 58],
                [100, 62],
                [136, 78],
                [142, 112],
                [112, 122],
                [84, 112],
                [54, 124],
                [22, 112],
            ]),
            { fill: linear(['#f07a8c', '#c8284c', '#7c1230'], 30), ...edge, filter: round(6) },
        ),
        strands(
            [
                [
                    [
                        [40, 74],
                        [52, 92],
                        [44, 116],
                    ],
                    5,
                ],
                [
                    [
                        [74, 64],
                        [80, 88],
                        [82, 110],
                    ],
                    5,
                ],
                [
                    [
                        [108, 68],
                        [114, 92],
                        [108, 118],
                    ],
                    5,
                ],
            ],
            { fill: '#5c0c24', opacity: 0.6 },
        ),
        bolt(78, 62, 104, '#3a8fc0', -8),
        bolt(84, 38, 92, '#e0a82c', 6),
    ],
    porcelain: () => [
        [
            [38, 128, 0.62],
            [82, 128, 1],
        ].map(([x, y, k]) =>
            placed(
                x,
                y,
                [
                    path(
                        smooth([
                            [-10, -112],
                            [10, -112],
                            [9, -94],
                            [24, -80],
                            [34, -52],
                            [26, -20],
                            [15, -2],
                            [-15, -2],
                            [-26, -20],
                            [-34, -52],
                            [-24, -80],
                            [-9, -94],
                        ]),
                        { fill: linear(['#ffffff', '#eaf2f8', '#9fb4c6'], 20), ...edge, filter: round(7) },
                    ),
                    icon('dragon-spiral', 0, -50, 44, { fill: '#2a57a8' }),
                    [-88, -18].map((h) =>
                        path(`M${h < -50 ? -16 : -22} ${h}Q0 ${h + 7} ${h < -50 ? 16 : 22} ${h}`, {
                            fill: 'none',
                            stroke: '#2a57a8',
                            strokeWidth: 3,
                        }),
                    ),
                    ellipse(0, -112, 10, 3, { fill: '#3a4a5c', ...edge }),
                ],
                { scale: k },
            ),
        ),
        placed(128, 112, [
            path('M-24 -14H24C24 4 12 14 8 15H-8C-12 14 -24 4 -24 -14Z', {
                fill: linear(['#ffffff', '#dfe9f0', '#8fa6b8'], 20),
                ...edge,
                filter: round(4),
            }),
            path('M-18 0C-10 -8 -4 6 4 -2C10 -8 16 4 20 -4', { fill: 'none', stroke: '#2a57a8', strokeWidth: 2.4 }),
            ellipse(0, -14, 24, 5, { fill: '#cfdde6', ...edge }),
        ]),
    ],
    tea: () => [
        path(
            smooth([
                [34, 46],
                [86, 46],
                [98, 70],
                [92, 112],
                [74, 124],
                [46, 124],
                [28, 112],
                [22, 70],
            ]),
            { fill: linear(['#b5683c', '#7a3a1c', '#3a180c'], 30), ...edge, filter: round(7) },
        ),
        path('M94 66C118 56 120 44 130 44L134 50C122 56 122 82 96 92', { fill: linear(['#a85a34', '#5a2a14']), ...edge }),
        path('M26 62C4 56 4 104 28 102', { fill: 'none', stroke: ink, strokeWidth: 11 }),
        path('M26 62C4 56 4 104 28 102', { fill: 'none', stroke: '#8a4424', strokeWidth: 7 }),
        ellipse(60, 46, 28, 7, { fill: linear(['#b5683c', '#5a2a14']), ...edge }),
        circle(60, 36, 6, { fill: '#c98a54', ...edge }),
        icon('three-leaves', 60, 84, 36, { fill: '#d8b45a' }),
        placed(128, 112, [
            path('M-20 -14H20C20 2 10 12 6 13H-6C-10 12 -20 2 -20 -14Z', {
                fill: linear(['#e6efe2', '#a8c4a0', '#5c7c5c'], 20),
                ...edge,
                filter: round(4),
            }),
            ellipse(0, -14, 20, 5, { fill: '#8a9a3a', ...edge }),
            strands(
                [
                    [
                        [
                            [-6, -22],
                            [-10, -34],
                            [-4, -46],
                        ],
                        3,
                    ],
                    [
                        [
                            [6, -22],
                            [10, -34],
                            [3, -50],
                        ],
                        3,
                    ],
                ],
                { fill: '#fff', opacity: 0.55 },
            ),
        ]),
    ],
    rouge: () => [
        placed(58, 96, [
            ellipse(0, 20, 48, 15, { fill: '#4a1220', ...edge }),
            path('M-48 -2V20C-40 38 40 38 48 20V-2Z', {
                fill: linear(['#f0a8b8', '#c84a6a', '#7a1c38'], 10),
                ...edge,
                filter: round(4),
            }),
            ellipse(0, -2, 48, 15, { fill: gilt(), ...edge }),
            ellipse(0, -2, 42, 12, {
                fill: radial(['#ff8a9a', '#e0284a', '#9c1230'], { cx: 0.4, cy: 0.3 }),
                stroke: ink,
                strokeWidth: 1,
            }),
        ]),
        placed(
            112,
            58,
            [
                ellipse(0, 0, 40, 38, { fill: gilt(), ...edge, filter: round(4) }),
                ellipse(0, 0, 33, 31, { fill: linear(['#f4b8c4', '#c84a6a', '#8a2444'], 40), stroke: ink, strokeWidth: 1 }),
                icon('lotus-flower', 0, 0, 46, { fill: '#fff0e0' }),
            ],
            { turn: 12 },
        ),
        placed(118, 118, [
            line(-26, 4, 10, -2, { stroke: ink, strokeWidth: 7 }),
            line(-26, 4, 10, -2, { stroke: jade.mid, strokeWidth: 4 }),
            path('M8 -7C24 -10 30 -4 34 -2C28 4 18 6 9 3Z', { fill: '#e0284a', ...edge }),
        ]),
    ],
};
export const ware = ({ of }) =>
    picture(160, 142, [
        ellipse(80, 126, 68, 12, {
            fill: radial([
                [0, '#000', 0.45],
                [1, '#000', 0],
            ]),
        }),
        wares[of](),
    ]);
