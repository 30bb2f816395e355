// What heroes wear, ride, read and use: each piece drawn on a plate in the colour of its quality.

import { icon } from '../lib/icons.mjs';
import { bronze, darker, gold, iron, lighter, mix, qualities } from '../lib/palette.mjs';
import { rays } from '../lib/ornament.mjs';
import { metalled, mottled } from '../lib/surface.mjs';
import {
    circle,
    clip,
    ellipse,
    group,
    hollow,
    line,
    linear,
    path,
    picture,
    placed,
    radial,
    rect,
    relief,
    tile,
} from '../lib/svg.mjs';
import { tassel, weapon } from './equipment-weapons.mjs';
import { chance, ink, ribbon, round, smooth, strands, stroke } from './heroes-brush.mjs';
import { pixels } from './land-pixels.mjs';
import { outlined } from './solid-light.mjs';
import { chest, ingot } from './treasure.mjs';

const edge = { stroke: ink, strokeWidth: 1.5, strokeLinejoin: 'round' };
const cloth = (colour, angle = 30) => linear([lighter(colour, 0.35), colour, darker(colour, 0.4)], angle);
export const metalFrom = (colour) => ({
    bright: lighter(colour, 0.7),
    light: lighter(colour, 0.32),
    mid: colour,
    dark: darker(colour, 0.45),
    deep: darker(colour, 0.72),
});
const shine = (m, angle = 50) => linear([m.bright, m.light, m.mid, m.dark], angle);

/** The plate of `size` that carries a thing drawn in a box of 95 x 95. */
export function plate(quality, content, { size = 95 } = {}) {
    const q = qualities[quality];
    return picture(
        size,
        size,
        placed(
            0,
            0,
            [
                rect(0, 0, 95, 95, { rx: 8, fill: '#0d0705' }),
                rect(1, 1, 93, 93, {
                    rx: 7.5,
                    fill: metalled({ ...q, bright: lighter(q.light, 0.4) }, 55),
                    filter: relief({ size: 1.1, height: 2, shine: 0.4 }),
                }),
                rect(5, 5, 85, 85, { rx: 5, fill: '#0d0705' }),
                rect(6, 6, 83, 83, {
                    rx: 4.5,
                    fill: radial([mix(q.mid, '#d8c49c', 0.25), mix(q.dark, '#2c1d14', 0.25), mix(q.deep, '#120a08', 0.45)], {
                        cx: 0.42,
                        cy: 0.38,
                        r: 0.78,
                    }),
                    filter: hollow({ blur: 3 }),
                }),
                mottled((l) => rect(6, 6, 83, 83, { rx: 4.5, ...l }), q.bright, { size: 30, seed: quality + 3, opacity: 0.3 }),
                quality > 3 &&
                    group(
                        rays(47.5, 47.5, 58, {
                            count: quality === 5 ? 16 : 10,
                            colour: q.bright,
                            opacity: quality === 5 ? 0.5 : 0.3,
                        }),
                        { clipPath: clip(rect(6, 6, 83, 83, { rx: 4.5 })) },
                    ),
                group(content, { clipPath: clip(rect(5, 5, 85, 85, { rx: 5 })) }),
                quality > 2 &&
                    [
                        [9, 9],
                        [86, 9],
                        [86, 86],
                        [9, 86],
                    ].map(([x, y]) =>
                        circle(x, y, 2.4, { fill: radial(['#fff', gold.light, gold.dark]), stroke: ink, strokeWidth: 0.7 }),
                    ),
            ],
            { scale: size / 95 },
        ),
    );
}

// ---- weapons ------------------------------------------------------------------------------------------------------

const long = ['spear', 'serpent', 'trident', 'glaive', 'halberd', 'ji', 'axe', 'mace'];
export function arm(quality, kind, look = {}) {
    const pole = long.includes(kind);
    const one = (turn, x = 47.5, y = 47.5, scale = 0.6) =>
        pole
            ? placed(x + 9, y - 9, placed(0, 52 * scale + 14, weapon(kind, { long: 90, back: 120, ...look }), { scale }), {
                  turn: 42,
              })
            : placed(x, y, placed(0, 42 * scale, weapon(kind, { long: 118, ...look }), { scale }), { turn });
    return plate(quality, look.pair ? [one(-40, 48, 49, 0.54), one(40, 47, 49, 0.54)] : one(42, 47, 48, pole ? 0.66 : 0.64));
}

/** As a hero carries it on his back: a layer behind his full body. Hilts stand out over his shoulders. */
export function slung(kind, look = {}) {
    const pole = long.includes(kind);
    const one = (way) =>
        pole
            ? placed(134, 190, weapon(kind, { ...look, long: 330, back: 260 }), { turn: -24, scale: 0.5 })
            : placed(134 + way * 44, 112, weapon(kind, { ...look, long: 230 }), { turn: 180 + way * 33, scale: 0.62 });
    return picture(270, 400, pixels(0, 0, 270, 400, outlined((look.pair ? [-1, 1] : [-1]).map(one), 270, 400)));
}

// ---- armour -------------------------------------------------------------------------------------------------------

const weaves = {
    leather: (m) =>
        tile(12, 12, [rect(0, 0, 12, 12, { fill: m.mid }), circle(6, 6, 1.7, { fill: m.bright, stroke: ink, strokeWidth: 0.5 })]),
    plates: (m) =>
        tile(7, 8.5, [rect(0.4, 0.4, 6.2, 8, { rx: 1, fill: linear([m.bright, m.mid, m.dark]), stroke: ink, strokeWidth: 0.8 })]),
    scales: (m) =>
        tile(9, 8, [
            rect(0, 0, 9, 8, { fill: m.dark }),
            [
                [0, -4],
                [9, -4],
                [4.5, 0],
                [-4.5, 0],
                [13.5, 0],
                [0, 4],
                [9, 4],
            ].map(([x, y]) =>
                path(
                    `M${x - 4.5} ${y}C${x - 4.5} ${y + 5} ${x - 2} ${y + 6} ${x} ${y + 6.6}C${x + 2} ${y + 6} ${x + 4.5} ${y + 5} ${x + 4.5} ${y}Z`,
                    { fill: linear([m.mid, m.bright, m.dark]), stroke: ink, strokeWidth: 0.7 },
                ),
            ),
        ]),
    smooth: (m) => shine(m, 40),
    shell: (m) =>
        tile(16, 14, [
            rect(0, 0, 16, 14, { fill: m.dark }),
            path('M4 0.5H12L15.5 7L12 13.5H4L0.5 7Z', { fill: radial([m.light, m.mid, m.dark]), stroke: ink, strokeWidth: 1 }),
        ]),
};
export function armour(
    quality,
    {
        colour = '#8a5a34',
        weave = 'plates',
        trim = bronze,
        symbol,
        symbolColour,
        mirrors,
        lace,
        knot,
        patch,
        dragons,
        shoulders = weave,
    } = {},
) {
    const m = metalFrom(colour);
    const body =
        'M31 20C36 25 41 28 47.5 28C54 28 59 25 64 20L74 24C73 34 72 40 70 46C69 54 70 60 71 66H24C25 60 26 54 25 46C23 40 22 34 21 24Z';
    const skirt = [-1, 0, 1].map((d) =>
        path(`M${47.5 + d * 16 - 9} 68H${47.5 + d * 16 + 9}L${47.5 + d * 19 + 10} 87H${47.5 + d * 19 - 10}Z`, {
            fill: weaves[weave === 'smooth' ? 'plates' : weave](m),
            ...edge,
            filter: round(2.5),
        }),
    );
    return plate(quality, [
        ellipse(47.5, 86, 30, 5, { fill: '#000', opacity: 0.35 }),
        skirt,
        [-1, 1].map((d) =>
            path(
                smooth([
                    [47.5 + d * 21, 19],
                    [47.5 + d * 32, 20],
                    [47.5 + d * 38, 29],
                    [47.5 + d * 38, 43],
                    [47.5 + d * 28, 44],
                    [47.5 + d * 23, 33],
                ]),
                { fill: weaves[shoulders](m), ...edge, filter: round(3) },
            ),
        ),
        path(body, { fill: weaves[weave](m), ...edge, filter: round(4.5, { shade: 0.65, light: 0.45 }) }),
        path('M31 20C36 25 41 28 47.5 28C54 28 59 25 64 20', { fill: 'none', stroke: ink, strokeWidth: 6 }),
        path('M31 20C36 25 41 28 47.5 28C54 28 59 25 64 20', { fill: 'none', stroke: trim.light, strokeWidth: 3.4 }),
        [-1, 1].map((d) => [
            path(`M${47.5 + d * 24} 45Q${47.5 + d * 33} 48 ${47.5 + d * 39} 43`, { fill: 'none', stroke: ink, strokeWidth: 4.6 }),
            path(`M${47.5 + d * 24} 45Q${47.5 + d * 33} 48 ${47.5 + d * 39} 43`, {
                fill: 'none',
                stroke: trim.light,
                strokeWidth: 2.6,
            }),
        ]),
        lace && [38, 47.5, 57].map((x) => line(x, 34, x, 62, { stroke: lace, strokeWidth: 2.6, strokeDasharray: '3 2' })),
        mirrors &&
            [-1, 1].map((d) => [
                circle(47.5 + d * 10.5, 41, 9.4, { fill: shine(gold), ...edge }),
                circle(47.5 + d * 10.5, 41, 7, {
                    fill: radial(['#ffffff', '#dfe9ee', '#8fa2ae'], { cx: 0.35, cy: 0.3, r: 0.8 }),
                    stroke: ink,
                    strokeWidth: 0.8,
                }),
            ]),
        rect(23.5, 62, 48, 8, { rx: 2, fill: linear([lighter('#5b2f1c', 0.2), '#3a1c10']), ...edge }),
        circle(47.5, 66, 6.4, { fill: shine(trim), ...edge }),
        circle(47.5, 66, 2.6, { fill: darker(trim.dark, 0.3) }),
        symbol &&
            icon(symbol, 47.5, 44, 25, {
                fill: symbolColour ?? linear([gold.bright, gold.light, gold.mid]),
                outline: ink,
                outlineWidth: 1.2,
            }),
        dragons &&
            [-1, 1].map((d) => [
                icon('dragon-spiral', 47.5 + d * 30, 32, 13, { fill: gold.bright, flip: d > 0 }),
                icon('dragon-spiral', 47.5 + d * 17, 78, 11, { fill: gold.light, flip: d > 0 }),
            ]),
        knot && [
            path(
                ribbon(
                    [
                        [30, 26],
                        [36, 44],
                        [33, 60],
                    ],
                    [5, 6, 4],
                ),
                { fill: cloth(knot), ...edge },
            ),
            path(
                ribbon(
                    [
                        [30, 26],
                        [28, 42],
                        [24, 52],
                    ],
                    [4, 5, 3],
                ),
                { fill: cloth(knot), ...edge },
            ),
        ],
        patch && [
            rect(52, 48, 12, 10, { fill: cloth(patch), ...edge }),
            [
                [53, 49],
                [61, 49],
                [53, 56],
                [61, 56],
            ].map(([x, y]) => line(x, y, x + 2.5, y + 1.5, { stroke: '#f0e0c0', strokeWidth: 1 })),
        ],
    ]);
}

// ---- horses -------------------------------------------------------------------------------------------------------

/** A horse's head and neck, looking to the left, in a box of 95 x 95. */
export function steed({
    coat = '#8a5a34',
    mane = '#2a1a12',
    harness = '#5b2a1c',
    mark,
    wreath,
    sweat,
    tears,
    scar,
    shaggy,
    flame,
    saddle,
    armour: plated,
    seed = 1,
} = {}) {
    const random = chance(seed + 11);
    const outline = smooth([
        [11, 61],
        [13, 51],
        [22, 41],
        [33, 27],
        [41, 20],
        [50, 17],
        [62, 21],
        [74, 33],
        [83, 52],
        [90, 78],
        [92, 100],
        [34, 100],
        [41, 84],
        [46, 70],
        [43, 62],
        [35, 63],
        [26, 69],
        [17, 71],
        [12, 68],
    ]);
    const crest = [
        [45, 16],
        [56, 15],
        [68, 23],
        [79, 38],
        [87, 58],
        [92, 84],
    ];
    const hair = (shade, width, reach) =>
        strands(
            Array.from({ length: 34 }, (_, i) => {
                const t = (i / 33) * (crest.length - 1.01),
                    k = Math.floor(t),
                    f = t - k;
                const x = crest[k][0] + (crest[k + 1][0] - crest[k][0]) * f,
                    y = crest[k][1] + (crest[k + 1][1] - crest[k][1]) * f;
                const l = reach * random(0.7, 1.1);
                return flame
                    ? [
                          [
                              [x - 3, y + 3],
                              [x + l * 0.5, y - l * 0.25],
                              [x + l * 1.1, y - l * 0.1 + random(-3, 3)],
                          ],
                          width,
                      ]
                    : [
                          [
                              [x, y],
                              [x - l * 0.22 + 2, y + l * 0.45],
                              [x - l * 0.12 + random(-3, 3), y + l],
                          ],
                          width,
                      ];
            }),
            { fill: shade },
        );
    return [
        path(
            smooth([
                [45, 21],
                [44, 8],
                [48, 5],
                [53, 12],
                [54, 21],
            ]),
            { fill: darker(coat, 0.35), ...edge },
        ),
        flame && hair(darker(mane, 0.5), 4.6, 24),
        flame && hair(mane, 2.6, 21),
        flame && hair(lighter(mane, 0.45), 1, 17),
        path(outline, {
            fill: linear(
                [
                    [0, lighter(coat, 0.35)],
                    [0.4, coat],
                    [1, darker(coat, 0.45)],
                ],
                40,
            ),
            ...edge,
            filter: round(5, { shade: 0.6, light: 0.4 }),
        }),
        path(
            smooth([
                [37, 24],
                [33, 9],
                [36, 5],
                [42, 10],
                [45, 21],
            ]),
            { fill: linear([lighter(coat, 0.2), darker(coat, 0.25)], 0), ...edge },
        ),
        path(
            smooth([
                [38, 21],
                [36, 11],
                [40, 14],
                [42, 21],
            ]),
            { fill: darker(coat, 0.6) },
        ),
        strands(
            [
                [
                    [
                        [50, 36],
                        [53, 50],
                        [47, 63],
                    ],
                    3,
                ],
                [
                    [
                        [44, 74],
                        [50, 88],
                        [46, 100],
                    ],
                    3,
                ],
                [
                    [
                        [26, 45],
                        [32, 50],
                        [38, 50],
                    ],
                    2,
                ],
                [
                    [
                        [66, 50],
                        [72, 70],
                        [70, 96],
                    ],
                    4,
                ],
            ],
            { fill: darker(coat, 0.6), opacity: 0.6 },
        ),
        mark === 'star' &&
            path(
                smooth([
                    [33, 31],
                    [36, 36],
                    [32, 41],
                    [29, 36],
                ]),
                { fill: '#fff' },
            ),
        mark === 'blaze' &&
            path(
                smooth([
                    [38, 25],
                    [36, 32],
                    [24, 46],
                    [15, 58],
                    [13, 54],
                    [22, 42],
                    [32, 29],
                ]),
                { fill: '#fff', opacity: 0.95 },
            ),
        mark === 'flash' &&
            path('M58 40L72 50L66 54L82 68L60 58L67 54Z', { fill: '#fffbe0', stroke: '#8a7a3a', strokeWidth: 0.8 }),
        ellipse(37.5, 37, 3.9, 3, { fill: ink }),
        circle(36.6, 36, 1.1, { fill: '#fff' }),
        stroke(
            [
                [32, 35],
                [37, 32],
                [43, 36],
            ],
            2,
        ),
        tears &&
            [0, 1, 2].map((i) =>
                path(
                    smooth([
                        [37 - i * 3, 41 + i * 4],
                        [38.6 - i * 3, 45 + i * 4],
                        [36.4 - i * 3, 46.5 + i * 4],
                        [35 - i * 3, 44 + i * 4],
                    ]),
                    { fill: '#fff' },
                ),
            ),
        sweat &&
            [
                [56, 44],
                [63, 56],
                [58, 68],
                [70, 62],
                [66, 80],
                [76, 76],
                [54, 82],
            ].map(([x, y]) =>
                path(`M${x} ${y - 4}q3.4 5 0 7q-3.4 -2 0 -7z`, { fill: '#c22418', stroke: '#6a0f0a', strokeWidth: 0.5 }),
            ),
        ellipse(15.5, 57.5, 2.2, 2.8, { fill: ink }),
        stroke(
            [
                [12, 65],
                [18, 65.5],
                [25, 62],
            ],
            1.8,
        ),
        !flame && hair(darker(mane, 0.4), 6, shaggy ? 36 : 27),
        !flame && hair(mane, 3.6, shaggy ? 34 : 25),
        !flame && hair(lighter(mane, 0.28), 1.2, 22),
        strands(
            [
                [
                    [
                        [46, 15],
                        [38, 22],
                        [35, 31],
                    ],
                    5,
                ],
                [
                    [
                        [46, 15],
                        [41, 25],
                        [40, 33],
                    ],
                    4,
                ],
                [
                    [
                        [45, 14],
                        [34, 19],
                        [31, 26],
                    ],
                    3.5,
                ],
            ],
            { fill: mane },
        ),
        [
            [
                [
                    [47, 20],
                    [46, 42],
                    [42, 61],
                ],
            ],
            [
                [
                    [22, 42],
                    [27, 55],
                    [30, 66],
                ],
            ],
            [
                [
                    [27, 55],
                    [36, 51],
                    [45, 48],
                ],
            ],
            [
                [
                    [30, 66],
                    [52, 76],
                    [84, 68],
                ],
            ],
        ].map(([p]) => [stroke(p, 4.6, { ends: 0.9 }), stroke(p, 3, { ends: 0.9, colour: harness })]),
        [
            [27, 55],
            [45.5, 47],
            [47, 24],
        ].map(([x, y]) => circle(x, y, 2.8, { fill: shine(gold), stroke: ink, strokeWidth: 0.8 })),
        plated &&
            path(
                smooth([
                    [40, 22],
                    [36, 33],
                    [22, 48],
                    [17, 50],
                    [22, 40],
                    [33, 26],
                ]),
                { fill: shine(plated), ...edge },
            ),
        saddle &&
            path(
                smooth([
                    [62, 78],
                    [88, 66],
                    [96, 100],
                    [58, 100],
                ]),
                { fill: cloth(saddle), ...edge, filter: round(3) },
            ),
        scar &&
            strands(
                [
                    [
                        [
                            [60, 46],
                            [66, 56],
                            [68, 66],
                        ],
                        2.6,
                    ],
                    [
                        [
                            [54, 56],
                            [60, 64],
                            [62, 72],
                        ],
                        2,
                    ],
                ],
                { fill: '#b0584a' },
            ),
        wreath &&
            Array.from({ length: 12 }, (_, i) => {
                const t = i / 11;
                const [x, y] = [45 + t * 40, 70 + Math.sin(t * Math.PI) * 14];
                return [
                    placed(x, y, path('M0 0C3 -5 9 -5 11 0C8 4 3 4 0 0Z', { fill: '#4f9a3c', stroke: ink, strokeWidth: 0.7 }), {
                        turn: i * 40,
                    }),
                    i % 2 ? circle(x, y, 2.6, { fill: radial(['#fff', '#e2455a']), stroke: ink, strokeWidth: 0.6 }) : '',
                ];
            }),
    ];
}
export const horse = (quality, look) => plate(quality, steed(look));

// ---- cloaks -------------------------------------------------------------------------------------------------------

export function cloak(
    quality,
    { colour = '#8a8478', lining, fur, hood, clasp = bronze, pattern, symbol, short, feathers, faded, seed = 1 } = {},
) {
    const random = chance(seed + 5);
    const low = short ? 70 : 86;
    const shape = smooth([
        [38, 17],
        [27, 24],
        [21, 40],
        [16, 62],
        [9, low],
        [26, low + 3],
        [47, low - 1],
        [68, low + 3],
        [86, low - 1],
        [79, 60],
        [73, 38],
        [67, 23],
        [57, 17],
    ]);
    const folds = [
        [30, 14],
        [38, 30],
        [57, 64],
        [65, 80],
    ].map(([x, end]) => [
        [
            [(x + 47) / 2, 26],
            [x, 50],
            [end, low],
        ],
        4.6,
    ]);
    const spots = { clouds: 'cloud-ring', flowers: 'flower-emblem', stars: 'star-formation' };
    return plate(quality, [
        path(shape, {
            fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.45)], 40),
            ...edge,
            filter: round(5, { shade: 0.6, light: 0.35 }),
        }),
        group(
            [
                pattern === 'feathers' || feathers
                    ? [0, 1, 2, 3, 4, 5].map((row) =>
                          Array.from({ length: 11 }, (_, i) => {
                              const y = 30 + row * 9.4,
                                  spread = 0.55 + row * 0.17;
                              const x = 47.5 + (i - 5 + (row % 2) / 2) * 8.4 * spread;
                              return path(
                                  `M${x - 4} ${y}C${x - 5} ${y + 9} ${x - 2} ${y + 13} ${x} ${y + 15}C${x + 2} ${y + 13} ${x + 5} ${y + 9} ${x + 4} ${y}Z`,
                                  {
                                      fill: linear([lighter(colour, 0.5), colour, darker(colour, row === 5 ? 0.7 : 0.2)]),
                                      stroke: darker(colour, 0.55),
                                      strokeWidth: 0.8,
                                  },
                              );
                          }),
                      )
                    : strands(folds, { fill: darker(colour, 0.55), opacity: 0.75 }),
                pattern &&
                    pattern !== 'feathers' &&
                    [
                        [28, 48],
                        [66, 46],
                        [22, 68],
                        [46, 62],
                        [72, 70],
                        [36, 78],
                        [58, 79],
                        [47, 40],
                    ].map(([x, y], i) =>
                        pattern === 'stars'
                            ? icon('sparkles', x, y, 11 + (i % 3) * 3, { fill: '#fff6c0' })
                            : pattern === 'flowers'
                              ? icon('flower-emblem', x, y, 14, { fill: gold.light })
                              : path(
                                    `M${x - 6} ${y + 3}C${x - 9} ${y - 4} ${x - 2} ${y - 6} ${x} ${y - 2}C${x + 3} ${y - 7} ${x + 10} ${y - 2} ${x + 6} ${y + 3}`,
                                    { fill: 'none', stroke: gold.bright, strokeWidth: 1.5 },
                                ),
                    ),
                faded &&
                    [
                        [30, 60, 9],
                        [62, 50, 8],
                        [54, 74, 9],
                    ].map(([x, y, r]) => circle(x, y, r, { fill: lighter(colour, 0.45), opacity: 0.35 })),
                symbol &&
                    icon(symbol, 47.5, 58, 40, {
                        fill: linear([gold.bright, gold.light, gold.mid]),
                        outline: darker(colour, 0.5),
                        outlineWidth: 1,
                    }),
            ],
            { clipPath: clip(path(shape)) },
        ),
        path(
            ribbon(
                [
                    [9, low],
                    [26, low + 3],
                    [47, low - 1],
                    [68, low + 3],
                    [86, low - 1],
                ],
                [3.4, 3.4, 3.4, 3.4, 3.4],
            ),
            { fill: lining ?? clasp.light, stroke: ink, strokeWidth: 0.8 },
        ),
        path(
            smooth([
                [40, 18],
                [55, 18],
                [58, 30],
                [50, 44],
                [47, 62],
                [44, 44],
                [37, 30],
            ]),
            { fill: darker(lining ?? colour, 0.62), stroke: ink, strokeWidth: 1 },
        ),
        hood &&
            path(
                smooth([
                    [47.5, 7],
                    [62, 13],
                    [66, 27],
                    [56, 33],
                    [47.5, 27],
                    [39, 33],
                    [29, 27],
                    [33, 13],
                ]),
                { fill: cloth(colour), ...edge, filter: round(3) },
            ),
        hood &&
            path(
                smooth([
                    [47.5, 13],
                    [57, 19],
                    [56, 28],
                    [47.5, 24],
                    [39, 28],
                    [38, 19],
                ]),
                { fill: '#160d0a' },
            ),
        fur && [
            strands(
                Array.from({ length: 90 }, () => {
                    const t = random(-1, 1);
                    const [x, y] = [47.5 + t * 28, 19 + t * t * 13 + random(-4, 6)];
                    return [
                        [
                            [x, y - 4],
                            [x + t * 2, y + 2],
                            [x + t * 5 + random(-2, 2), y + 10],
                        ],
                        4.4,
                    ];
                }),
                { fill: darker(fur, 0.35) },
            ),
            strands(
                Array.from({ length: 90 }, () => {
                    const t = random(-1, 1);
                    const [x, y] = [47.5 + t * 27, 18 + t * t * 13 + random(-5, 5)];
                    return [
                        [
                            [x, y - 3],
                            [x + t * 2, y + 2],
                            [x + t * 5 + random(-2, 2), y + 7],
                        ],
                        2.2,
                    ];
                }),
                { fill: lighter(fur, 0.12) },
            ),
        ],
        !fur &&
            !hood &&
            path(
                ribbon(
                    [
                        [30, 25],
                        [38, 17],
                        [47.5, 21],
                        [57, 17],
                        [65, 25],
                    ],
                    [5, 8, 7, 8, 5],
                ),
                { fill: cloth(darker(colour, 0.12)), ...edge },
            ),
        circle(47.5, fur ? 31 : 26, 5, { fill: shine(clasp), ...edge }),
        circle(47.5, fur ? 31 : 26, 2.2, { fill: quality > 2 ? '#d6322c' : clasp.dark }),
    ]);
}

// ---- books and tallies --------------------------------------------------------------------------------------------

export function book(quality, { kind = 'scroll', colour = '#3b6aa8', symbol, corners, cord, seal, stained, small } = {}) {
    const page = '#f2e4bf';
    const draw = {
        bamboo: () => [
            Array.from({ length: 11 }, (_, i) =>
                rect(17 + i * 5.6, 24 + Math.sin(i * 1.3) * 0.8, 5.2, 46, {
                    rx: 1.4,
                    fill: linear(['#ecd28c', '#c89c4e', '#8a6228'], 0),
                    stroke: ink,
                    strokeWidth: 0.8,
                }),
            ),
            [34, 58].map((y) => line(16, y, 79, y, { stroke: '#8e2f1d', strokeWidth: 2.2 })),
            Array.from({ length: 9 }, (_, i) =>
                line(25 + i * 5.6, 39, 25 + i * 5.6, 54, { stroke: ink, strokeWidth: 1.5, strokeDasharray: '2.6 1.4' }),
            ),
            circle(80, 47, 9, { fill: linear(['#ecd28c', '#8a6228'], 0), ...edge }),
            circle(80, 47, 4.4, { fill: '#6d4a1e', stroke: ink, strokeWidth: 0.8 }),
        ],
        scroll: () =>
            placed(
                47.5,
                47.5,
                [
                    rect(-31, -19, 62, 38, {
                        rx: 3,
                        fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.4)]),
                        ...edge,
                        filter: round(3),
                    }),
                    rect(-31, -8, 62, 16, { fill: linear([page, '#d9c08a']), stroke: ink, strokeWidth: 0.9 }),
                    rect(-5, -21, 10, 42, { fill: cloth(cord ?? '#b3301f', 90), ...edge }),
                    [-1, 1].map((d) => [
                        rect(d * 34 - 5, -22, 10, 44, { rx: 3, fill: shine(gold, 0), ...edge }),
                        rect(d * 42 - 4, -8, 8, 16, { rx: 3, fill: linear(['#a5512c', '#4c1c10']), ...edge }),
                    ]),
                    symbol && icon(symbol, 0, 0, 26, { fill: gold.bright, outline: ink, outlineWidth: 1.2 }),
                ],
                { turn: -28 },
            ),
        book: () =>
            placed(
                47.5,
                48,
                placed(
                    0,
                    0,
                    [
                        path('M-24 -28L25 -33L30 30L-19 35Z', { fill: darker(colour, 0.6), ...edge }),
                        path('M-25 -30L23 -35L28 27L-20 32Z', { fill: page, ...edge }),
                        [-32, -30, -28].map((y, i) =>
                            line(-23 + i, 31 - i * 2, 27, 26 - i * 2, { stroke: '#a58a58', strokeWidth: 0.7 }),
                        ),
                        path('M-29 -32L19 -37L23 23L-25 28Z', {
                            fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.35)], 50),
                            ...edge,
                            filter: round(2.5),
                        }),
                        path('M-23 -26L-10 -27.4L-7.6 6L-20.6 7.4Z', { fill: page, stroke: ink, strokeWidth: 0.9 }),
                        [0, 1, 2, 3].map((i) =>
                            path(`M${-18.6 + i * 0.5} ${-21 + i * 6.4}l5 -0.6m-5 2.6l5 -0.6`, {
                                stroke: ink,
                                strokeWidth: 1.1,
                                fill: 'none',
                            }),
                        ),
                        [0, 1, 2, 3].map((i) =>
                            line(13 + i, -33 + i * 15, 19.6 + i, -33.6 + i * 15, { stroke: page, strokeWidth: 1.5 }),
                        ),
                        corners &&
                            [
                                [-29, -32, 0],
                                [19, -37, 85],
                                [23, 23, 175],
                                [-25, 28, 265],
                            ].map(([x, y, t]) =>
                                placed(x, y, path('M0 0H12L0 12Z', { fill: shine(gold), stroke: ink, strokeWidth: 0.9 }), {
                                    turn: t,
                                }),
                            ),
                        symbol && icon(symbol, 6, 0, 26, { fill: gold.bright, outline: darker(colour, 0.6), outlineWidth: 1 }),
                        seal && rect(2, 6, 12, 12, { fill: '#c92a1e', stroke: '#ffe0b0', strokeWidth: 1.2 }),
                        stained &&
                            [
                                [6, -12, 8],
                                [-2, 14, 6],
                            ].map(([x, y, r]) => circle(x, y, r, { fill: '#3d2413', opacity: 0.45 })),
                        cord && [
                            path(
                                ribbon(
                                    [
                                        [-27, -4],
                                        [0, -6],
                                        [21, -8],
                                    ],
                                    [4, 4, 4],
                                ),
                                { fill: cord, ...edge },
                            ),
                            tassel(21, -6, 24, cord, 2),
                        ],
                    ],
                    { scale: small ? 0.82 : 1 },
                ),
            ),
        maps: () => [
            placed(
                40,
                50,
                [
                    rect(-9, -36, 18, 70, { rx: 4, fill: linear([page, '#d8bd82', '#8f7040'], 0), ...edge }),
                    ellipse(0, -36, 9, 3.6, { fill: '#b99a62', ...edge }),
                ],
                { turn: 28 },
            ),
            placed(
                56,
                50,
                [
                    rect(-9, -36, 18, 70, { rx: 4, fill: linear([page, '#d8bd82', '#8f7040'], 0), ...edge }),
                    ellipse(0, -36, 9, 3.6, { fill: '#b99a62', ...edge }),
                    rect(-10, -4, 20, 8, { fill: cloth(colour), ...edge }),
                    circle(0, 0, 8, { fill: radial([lighter(colour, 0.3), darker(colour, 0.3)]), ...edge }),
                    icon('mark-tick', 0, 0, 9, { fill: page }),
                ],
                { turn: -24 },
            ),
        ],
        tablet: () => [
            rect(24, 14, 47, 67, {
                rx: 4,
                fill: linear([lighter(colour, 0.25), colour, darker(colour, 0.45)], 40),
                ...edge,
                filter: round(3),
            }),
            rect(28, 18, 39, 59, { rx: 2, fill: 'none', stroke: gold.light, strokeWidth: 1.6 }),
            [36, 47.5, 59].map((x) =>
                [24, 34, 44, 54, 64].map((y) =>
                    path(`M${x - 3} ${y}h6m-3 -2v8m-3 -3l6 1`, { stroke: gold.bright, strokeWidth: 1.3, fill: 'none' }),
                ),
            ),
        ],
    };
    return plate(quality, draw[kind]());
}

const tigerShape = [
    [9, 37],
    [10, 29],
    [18, 23],
    [22, 16],
    [28, 22],
    [38, 26],
    [52, 25],
    [68, 22],
    [80, 27],
    [87, 38],
    [86, 50],
    [92, 58],
    [90, 62],
    [72, 62],
    [69, 54],
    [60, 52],
    [46, 53],
    [43, 58],
    [40, 62],
    [20, 62],
    [20, 57],
    [27, 54],
    [27, 49],
    [17, 49],
    [10, 45],
];
export function tally(quality, { colour = '#a86a34', cord, cushion, rim, jewels, worn, seal, box } = {}) {
    const m = metalFrom(colour);
    const shape = smooth(tigerShape);
    if (seal)
        return plate(quality, [
            ellipse(47, 82, 34, 6, { fill: '#000', opacity: 0.4 }),
            path('M18 48L74 48L80 54L80 78L22 80L16 74Z', {
                fill: linear([m.bright, m.light, m.mid, m.dark]),
                ...edge,
                filter: round(3.5),
            }),
            path('M16 74L22 80L22 56L16 48Z', { fill: shine(gold), ...edge }),
            path('M22 56H80', { stroke: m.bright, strokeWidth: 1.4 }),
            icon('double-dragon', 48, 33, 42, {
                fill: linear([m.bright, m.light, m.mid, m.dark]),
                outline: ink,
                outlineWidth: 1.2,
            }),
            icon('dragon-head', 51, 67, 17, { fill: m.dark }),
        ]);
    const beast = [
        path(
            ribbon(
                [
                    [84, 32],
                    [94, 26],
                    [95, 15],
                    [87, 12],
                    [84, 18],
                ],
                [7, 6, 5, 4, 2],
            ),
            { fill: shine(m), ...edge },
        ),
        group(path(shape, { fill: m.deep, ...edge }), { transform: 'translate(2.4 3.4)' }),
        path(shape, {
            fill: linear([m.bright, m.light, m.mid, m.dark], 70),
            ...edge,
            stroke: rim ?? ink,
            strokeWidth: rim ? 2.4 : 1.5,
            filter: round(3.6, { shade: 0.6, light: 0.55 }),
        }),
        strands(
            [
                [
                    [
                        [44, 27],
                        [47, 34],
                        [45, 42],
                    ],
                    3.4,
                ],
                [
                    [
                        [54, 26],
                        [57, 34],
                        [55, 43],
                    ],
                    3.4,
                ],
                [
                    [
                        [64, 25],
                        [67, 33],
                        [66, 42],
                    ],
                    3.4,
                ],
                [
                    [
                        [74, 27],
                        [77, 34],
                        [76, 42],
                    ],
                    3.2,
                ],
                [
                    [
                        [33, 27],
                        [35, 33],
                        [33, 39],
                    ],
                    3,
                ],
                [
                    [
                        [25, 53],
                        [31, 52],
                        [37, 55],
                    ],
                    1.8,
                ],
                [
                    [
                        [10, 42],
                        [14, 43],
                        [18, 41],
                    ],
                    1.8,
                ],
            ],
            { fill: m.deep },
        ),
        circle(18, 31, 2.5, { fill: jewels ? '#ff5a4a' : m.deep }),
        circle(10.5, 36, 1.5, { fill: m.deep }),
        stroke(
            [
                [13, 28],
                [18, 26],
                [24, 30],
            ],
            1.6,
        ),
        [40, 50, 60].map((x) => path(`M${x - 2.4} 46h5m-2.5 -2v5`, { stroke: m.bright, strokeWidth: 1.2, fill: 'none' })),
        jewels &&
            [
                [38, 35, '#4fc38a'],
                [49, 35, '#ff6a5a'],
                [60, 34, '#58a8ff'],
                [71, 34, '#ffd75a'],
            ].map(([x, y, c]) => circle(x, y, 3, { fill: radial(['#fff', c, darker(c, 0.5)]), stroke: ink, strokeWidth: 0.7 })),
        worn &&
            strands(
                [
                    [
                        [
                            [30, 30],
                            [44, 44],
                            [52, 48],
                        ],
                        1.4,
                    ],
                    [
                        [
                            [58, 28],
                            [70, 44],
                            [80, 52],
                        ],
                        1.4,
                    ],
                ],
                { fill: '#2d1a10', opacity: 0.8 },
            ),
    ];
    return plate(quality, [
        cushion &&
            path(
                smooth([
                    [12, 66],
                    [28, 61],
                    [68, 61],
                    [84, 66],
                    [86, 80],
                    [68, 85],
                    [28, 85],
                    [10, 80],
                ]),
                { fill: cloth(cushion), ...edge, filter: round(4) },
            ),
        box && [
            path('M12 56H83V84H12Z', { fill: linear([lighter(box, 0.3), box, darker(box, 0.5)]), ...edge, filter: round(3) }),
            path('M12 62H83M47 56V84', { stroke: gold.light, strokeWidth: 2.6 }),
            circle(47.5, 70, 5, { fill: shine(gold), ...edge }),
        ],
        placed(47.5, cushion || box ? 42 : 48, placed(-50 * 0.84, -38 * 0.84, beast, { scale: 0.84 })),
        cord && [
            path(
                ribbon(
                    [
                        [24, 62],
                        [18, 72],
                        [30, 80],
                        [22, 88],
                    ],
                    [3.6, 3.6, 3.6, 2],
                ),
                { fill: cord, stroke: ink, strokeWidth: 0.8 },
            ),
            tassel(30, 72, 16, cord, 3),
        ],
    ]);
}

// ---- goods --------------------------------------------------------------------------------------------------------

const flag = (colour, pole, torn) => [
    rect(22, 10, 5, 78, { rx: 2, fill: linear([lighter(pole, 0.35), pole, darker(pole, 0.4)], 0), ...edge }),
    circle(24.5, 10, 4.4, { fill: shine(gold), ...edge }),
    path(torn ?? 'M27 17C42 11 54 24 80 17C76 28 77 40 82 52C60 58 46 45 27 52Z', {
        fill: linear([lighter(colour, 0.3), colour, darker(colour, 0.35), colour, darker(colour, 0.3)], 0),
        ...edge,
        filter: round(3),
    }),
];
export const goods = {
    banner: () => [
        flag('#c8372a', '#7d4a24'),
        icon('crossed-swords', 53, 34, 26, { fill: gold.light, outline: '#5b140e', outlineWidth: 1 }),
    ],
    shields: () =>
        [-1, 1].map((d) =>
            placed(
                47.5 + d * 6,
                48,
                [
                    path('M-17 -32C-8 -37 8 -37 17 -32V26C10 35 -10 35 -17 26Z', {
                        fill: linear(['#b8703a', '#7a3d1c', '#40200f'], 20),
                        ...edge,
                        filter: round(3),
                    }),
                    path('M-13 -28C-6 -32 6 -32 13 -28V23C8 30 -8 30 -13 23Z', {
                        fill: 'none',
                        stroke: bronze.light,
                        strokeWidth: 2.4,
                    }),
                    icon('tiger-head', 0, -3, 24, { fill: bronze.bright, outline: ink, outlineWidth: 1 }),
                ],
                { turn: d * 24 },
            ),
        ),
    wine: () => [
        path(
            smooth([
                [38, 24],
                [57, 24],
                [61, 32],
                [74, 46],
                [73, 70],
                [60, 85],
                [35, 85],
                [22, 70],
                [21, 46],
                [34, 32],
            ]),
            { fill: linear(['#b5774a', '#7a4426', '#3c1d10'], 20), ...edge, filter: round(6) },
        ),
        path(
            smooth([
                [35, 16],
                [47, 12],
                [60, 16],
                [64, 28],
                [47, 32],
                [31, 28],
            ]),
            { fill: cloth('#c8372a'), ...edge, filter: round(3) },
        ),
        stroke(
            [
                [32, 30],
                [47, 34],
                [63, 30],
            ],
            4,
            { colour: gold.light, ends: 0.8 },
        ),
        placed(47.5, 59, rect(-13, -13, 26, 26, { fill: '#f2ddb0', ...edge }), { turn: 45 }),
        icon('sake-bottle', 47.5, 59, 20, { fill: '#a8281e' }),
    ],
    charm: () =>
        placed(
            47.5,
            47.5,
            [
                rect(-17, -36, 34, 72, { fill: linear(['#ffe9a0', '#ecc55a', '#c08f2c'], 60), ...edge, filter: round(2) }),
                path('M-8 -27H8M0 -30V-18M-9 -13C2 -16 8 -10 0 -6C-10 -2 -8 6 2 4C12 4 6 14 -6 13', {
                    fill: 'none',
                    stroke: '#b3211a',
                    strokeWidth: 3,
                    strokeLinecap: 'round',
                }),
                rect(-9, 18, 18, 13, { fill: 'none', stroke: '#b3211a', strokeWidth: 2.6 }),
                icon('stone-wall', 0, 24.5, 10, { fill: '#b3211a' }),
            ],
            { turn: 9 },
        ),
    oath: () => [
        stroke(
            [
                [8, 30],
                [34, 20],
                [58, 24],
                [88, 12],
            ],
            6,
            { colour: '#5a3620', ends: 0.5 },
        ),
        [
            [20, 26],
            [34, 17],
            [46, 25],
            [58, 19],
            [70, 22],
            [80, 13],
            [30, 30],
            [64, 29],
        ].map(([x, y]) =>
            [0, 72, 144, 216, 288].map((a) =>
                circle(x + Math.cos(a / 57.3) * 4, y + Math.sin(a / 57.3) * 4, 3.4, {
                    fill: radial(['#fff', '#f59ab0']),
                    stroke: '#a8485f',
                    strokeWidth: 0.5,
                }),
            ),
        ),
        [22, 47.5, 73].map((x, i) =>
            placed(x, 66 + (i === 1 ? 5 : 0), [
                path('M-12 -12H12C12 0 7 7 4 8V14L9 18H-9L-4 14V8C-7 7 -12 0 -12 -12Z', {
                    fill: shine(bronze),
                    ...edge,
                    filter: round(2),
                }),
                ellipse(0, -12, 12, 3.4, { fill: '#8a2230', stroke: bronze.bright, strokeWidth: 1.2 }),
            ]),
        ),
    ],
    truce: () => flag('#f4efe2', '#b6a04c', 'M27 17C42 11 54 24 80 17C76 28 77 40 82 52C60 58 46 45 27 52Z'),
    plough: () =>
        icon('plow', 47.5, 48, 70, {
            fill: linear(['#f0d2a0', '#b07a3c', '#6a6f76']),
            outline: ink,
            outlineWidth: 1.6,
            raised: { size: 1, height: 2 },
        }),
    lamp: () => [
        circle(47, 38, 28, {
            fill: radial([
                [0, '#ffe08a', 0.9],
                [1, '#ff9a2a', 0],
            ]),
        }),
        path('M47 44C38 36 46 28 47 16C55 26 57 36 47 44Z', { fill: radial(['#fffbd0', '#ffc23c', '#f0701c'], { cy: 0.7 }) }),
        path(
            smooth([
                [18, 50],
                [47, 46],
                [76, 50],
                [68, 64],
                [54, 69],
                [40, 69],
                [26, 64],
            ]),
            { fill: shine(bronze), ...edge, filter: round(3) },
        ),
        path('M42 68H53L56 80H68V86H27V80H39Z', { fill: shine(bronze, 20), ...edge }),
        path('M74 52C88 48 88 64 72 62', { fill: 'none', stroke: ink, strokeWidth: 6 }),
        path('M74 52C88 48 88 64 72 62', { fill: 'none', stroke: bronze.light, strokeWidth: 3.4 }),
    ],
    pump: () => [
        path('M6 74C24 68 36 80 54 74C70 69 80 78 92 73V92H6Z', { fill: linear(['#7fc0e0', '#2a6a9a']) }),
        Array.from({ length: 8 }, (_, i) =>
            placed(
                47.5,
                46,
                [
                    rect(-2, -33, 4, 33, { fill: '#a8703a', stroke: ink, strokeWidth: 0.9 }),
                    rect(-8, -39, 16, 9, { fill: linear(['#d8a060', '#7d4a24']), ...edge }),
                    rect(-5, -38, 10, 4, { fill: '#7fc0e0' }),
                ],
                { turn: i * 45 },
            ),
        ),
        circle(47.5, 46, 26, { fill: 'none', stroke: ink, strokeWidth: 6 }),
        circle(47.5, 46, 26, { fill: 'none', stroke: '#a8703a', strokeWidth: 3.6 }),
        circle(47.5, 46, 7, { fill: shine(bronze), ...edge }),
    ],
    compass: () => [
        rect(13, 16, 69, 66, { rx: 3, fill: shine(bronze, 45), ...edge, filter: round(3) }),
        circle(47.5, 49, 27, { fill: radial([bronze.bright, bronze.mid, bronze.dark]), ...edge }),
        Array.from({ length: 24 }, (_, i) =>
            placed(47.5, 49, line(0, -26, 0, i % 3 ? -23 : -19, { stroke: ink, strokeWidth: 1.2 }), { turn: i * 15 }),
        ),
        placed(
            47.5,
            49,
            [
                path(
                    smooth([
                        [0, -11],
                        [10, -6],
                        [11, 5],
                        [4, 10],
                        [3, 30],
                        [-3, 30],
                        [-4, 10],
                        [-11, 5],
                        [-10, -6],
                    ]),
                    { fill: shine(iron, 20), ...edge, filter: round(3) },
                ),
            ],
            { turn: 32 },
        ),
    ],
    plenty: () => [
        icon('wheat', 42, 38, 62, { fill: linear(['#fff0a8', '#e8b43a', '#a8701a']), outline: ink, outlineWidth: 1.4 }),
        ingot(32, 75, 34, { metal: { bright: '#ffffff', light: '#dfe8ec', mid: '#a2b2bd', dark: '#5f6f7c', deep: '#2b333b' } }),
        ingot(62, 74, 36, { metal: { bright: '#ffffff', light: '#dfe8ec', mid: '#a2b2bd', dark: '#5f6f7c', deep: '#2b333b' } }),
    ],
    chest: (colours, symbol) => [
        chest(9, 7, 77, { colours }),
        symbol && icon(symbol, 47.5, 26, 24, { fill: gold.bright, outline: ink, outlineWidth: 1.3 }),
    ],
    none: () => icon('swap-bag', 47.5, 47.5, 40, { fill: '#8f9496', opacity: 0.22 }),
};
export const good = (quality, name, ...more) => plate(quality, goods[name](...more));
