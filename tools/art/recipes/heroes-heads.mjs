// Heads: faces, hair, beards and what people wear on them.
//
// A face is laid out from the front (x to its left, y down, about 100 high from crown to chin, its middle at 0, 0) with a depth
// for every spot, and then turned a little to the side: so every feature sits right however it is shaped.

import { darker, gold, lighter, mix } from '../lib/palette.mjs';
import { circle, clip, ellipse, group, linear, path, radial, blur } from '../lib/svg.mjs';
import { chance, ink, round, smooth, strands, stroke } from './heroes-brush.mjs';

const skins = {
    fair: ['#fbe3cc', '#efc3a0', '#b9785a'],
    tan: ['#f3cda4', '#dea273', '#955a3c'],
    dark: ['#cf9a6c', '#a66a43', '#5d3420'],
    red: ['#e58a66', '#c2492f', '#6b1c14'],
    pale: ['#f9eee0', '#e8cdb4', '#b08a72'],
    ruddy: ['#f5bb93', '#d9825a', '#8a432c'],
    lady: ['#fff0e2', '#f8d5bf', '#cf9380'],
};
export const skinOf = (look) => skins[look.skin ?? (look.woman ? 'lady' : 'tan')];

/** Draws a head; gives { behind, front }: what hangs behind the body, and all the rest. */
export function head(look) {
    const {
        woman,
        age = 1,
        jaw = 1,
        fat = 0,
        brow = 'calm',
        eyes = 'calm',
        mood = 0,
        beard = 'none',
        hair = '#1d1614',
        hat = 'bun',
        seed = 1,
        turn: s = 0.3, // sine of the angle
    } = look;
    const c = Math.sqrt(1 - s * s);
    const random = chance(seed * 7 + 3);
    const [light, mid, dark] = skinOf(look);
    const white = look.beardColour ?? hair;
    const depth = (x, y) => 34 * Math.sqrt(Math.max(0, 1 - (x / 42) ** 2)) * (1 - Math.max(0, -y - 20) / 70);
    const P = (x, y, z = depth(x, y)) => [x * c + z * s - 6, y];
    const F = (list) => list.map(([x, y, z]) => P(x, y, z));
    const pen = (list, width, more) => stroke(F(list), width, more);
    const volume = (size, height, shine = 0.2) => round(size, { shade: 0.14 * height, light: 0.2 + shine * 0.6 });

    // ---- the face ----
    const w = (woman ? 33 : 35) + fat * 3,
        j = (woman ? 0.82 : 1) * jaw,
        chin = (woman ? 47 : 50) + (look.long ?? 0);
    const outline = smooth(
        F([
            [-w, -22, -2],
            [-w - 0.5, 0, -2],
            [-w + 1 - fat, 20, 0],
            [-27 * j - fat * 4, 35 + fat * 2, 6],
            [-11 * j, chin, 24],
            [5 * j, chin + 0.6, 30],
            [15 * j + fat * 3, chin - 6 + fat * 2, 26],
            [25 * j + fat * 4, 30 + fat * 2, 18],
            [w - 3 + fat, 12, 15],
            [w - 5, 0, 13],
            [w - 3, -12, 10],
            [w - 3, -28, 4],
            [18, -46, 6],
            [-8, -50, 6],
            [-28, -40, 0],
        ]),
    );
    const soft = (d, colour, amount, opacity = 1) => path(d, { fill: colour, filter: blur(amount), opacity });
    const face = [
        path(outline, {
            fill: linear(
                [
                    [0, light],
                    [0.45, mix(light, mid, 0.55)],
                    [1, mix(mid, dark, 0.25)],
                ],
                28,
            ),
            filter: volume(5, 3.2),
        }),
        group(
            [
                // the side away from the light, under brow, nose, lip and cheekbone
                soft(
                    smooth(
                        F([
                            [w + 6, -40, 10],
                            [w - 12, -16, 14],
                            [w - 15, 12, 22],
                            [16, 34, 28],
                            [6, chin + 6, 30],
                            [w + 12, 60, 20],
                        ]),
                    ),
                    dark,
                    4,
                    woman ? 0.4 : 0.62,
                ),
                soft(
                    smooth(
                        F([
                            [-w - 4, 8, 0],
                            [-24, 18, 10],
                            [-18, 34, 16],
                            [-14, chin + 6, 18],
                            [-w - 6, 50, 0],
                        ]),
                    ),
                    dark,
                    4.5,
                    woman ? 0.22 : 0.42,
                ),
                [1, -1].map((d) =>
                    soft(
                        smooth(
                            F([
                                [d * 7, -3],
                                [d * 15, -7],
                                [d * 25, -3],
                                [d * 24, 6],
                                [d * 15, 9],
                                [d * 8, 7],
                            ]),
                        ),
                        dark,
                        2.2,
                        woman ? 0.3 : 0.6,
                    ),
                ),
                soft(
                    smooth(
                        F([
                            [4, -6, 36],
                            [6, 8, 38],
                            [9, 22, 38],
                            [4, 25, 40],
                            [0, 22, 44],
                        ]),
                    ),
                    dark,
                    1.6,
                    woman ? 0.35 : 0.62,
                ),
                soft(
                    smooth(
                        F([
                            [-7, 39],
                            [0, 41],
                            [7, 39],
                            [0, 43.5],
                        ]),
                    ),
                    dark,
                    1.4,
                    0.6,
                ),
                soft(
                    smooth(
                        F([
                            [-14, -34],
                            [6, -36],
                            [10, -22],
                            [-12, -18],
                        ]),
                    ),
                    lighter(light, 0.55),
                    4,
                    0.75,
                ),
                soft(
                    smooth(
                        F([
                            [-25, 10],
                            [-14, 11],
                            [-14, 17],
                            [-24, 17],
                        ]),
                    ),
                    woman ? '#ee8d80' : lighter(light, 0.3),
                    3,
                    woman ? 0.5 : 0.55,
                ),
                soft(
                    smooth(
                        F([
                            [-2, -2, 40],
                            [0.5, 0, 40],
                            [1, 17, 46],
                            [-2, 17, 46],
                        ]),
                    ),
                    '#fff6e6',
                    1.1,
                    0.75,
                ),
                look.gaunt &&
                    [1, -1].map((d) =>
                        soft(
                            smooth(
                                F([
                                    [d * 30, 12],
                                    [d * 20, 17],
                                    [d * 13, 30],
                                    [d * 20, 38],
                                    [d * 27, 28],
                                ]),
                            ),
                            dark,
                            2.4,
                            0.6,
                        ),
                    ),
                woman &&
                    soft(
                        smooth(
                            F([
                                [16, 11],
                                [25, 10],
                                [24, 17],
                                [17, 17],
                            ]),
                        ),
                        '#ee8d80',
                        3,
                        0.5,
                    ),
            ],
            { clipPath: clip(path(outline)) },
        ),
        path(outline, { fill: 'none', stroke: mix(dark, ink, 0.55), strokeWidth: 1.5 }),
    ];

    // ---- ears, nose, mouth ----
    const long = look.ears ? 12 : 0;
    const ear = [
        path(
            smooth(
                F([
                    [-w + 1, -4, -4],
                    [-w - 6, -9, -8],
                    [-w - 8, 0, -8],
                    [-w - 6, 12 + long, -6],
                    [-w - 1, 18 + long, -4],
                    [-w + 2, 12, -3],
                ]),
            ),
            { fill: linear([mid, mix(mid, dark, 0.5)]), stroke: mix(dark, ink, 0.5), strokeWidth: 1.3 },
        ),
        pen(
            [
                [-w - 1, -2, -6],
                [-w - 5, 1, -7],
                [-w - 3, 9, -6],
            ],
            1.6,
            { colour: dark },
        ),
    ];
    const big = look.nose ?? 1;
    const nose = [
        pen(
            [
                [6, 1, 30],
                [4.5, 9, 36],
                [5.5, 16, 39],
            ],
            woman ? 0.9 : 1.5,
            { colour: mix(dark, ink, 0.35), opacity: woman ? 0.5 : 0.8 },
        ),
        pen(
            [
                [-6.5 * big, 18, 36],
                [-7.5 * big, 21.5, 35],
                [-4, 23, 38],
                [0, 24, 43],
                [4, 23, 39],
                [7 * big, 21, 34],
            ],
            woman ? 1.3 : 2,
            { colour: mix(dark, ink, 0.55) },
        ),
    ];
    const m = woman ? 7.5 : 10;
    const lips = woman || look.lips;
    const mouth = [
        lips
            ? path(
                  smooth(
                      F([
                          [-m, 33],
                          [-3, 30],
                          [0, 31],
                          [3, 30],
                          [m, 33],
                          [4, 37.5],
                          [-4, 37.5],
                      ]),
                  ),
                  { fill: look.lips ?? '#c63f3a' },
              )
            : path(
                  smooth(
                      F([
                          [-m + 2, 33],
                          [0, 31],
                          [m - 2, 33],
                          [4, 37],
                          [-4, 37],
                      ]),
                  ),
                  { fill: mix(mid, '#a0453a', 0.55), opacity: 0.85 },
              ),
        pen(
            [
                [-m, 33 - mood * 2.4],
                [-4, 33 + mood * 0.5],
                [0, 32.6 + mood],
                [4, 33 + mood * 0.5],
                [m, 33 - mood * 2.4],
            ],
            woman ? 1.2 : 1.9,
            { colour: '#45150f' },
        ),
        mood > 1 &&
            path(
                smooth(
                    F([
                        [-m + 1, 32],
                        [0, 34],
                        [m - 1, 32],
                        [5, 38.5],
                        [-5, 38.5],
                    ]),
                ),
                { fill: '#fff6ea', stroke: '#45150f', strokeWidth: 1.3 },
            ),
    ];

    // ---- eyes and brows ----
    const shapes = {
        // inner corner, top, outer corner, bottom, by height; openness
        calm: [4, 0, 1.5, 6.2],
        sharp: [5, 0.8, -0.8, 5.6],
        round: [4, -3.2, 2.5, 8.2],
        narrow: [4.4, 2, 1.6, 5.4],
        kind: [3.6, 0.2, 4, 6.2],
        sad: [3, 0, 4.6, 6.4],
        lady: [5, -2.2, 0.6, 7.2],
    };
    const [inner, top, outer, low] = shapes[eyes === 'calm' && woman ? 'lady' : eyes];
    const iris = look.iris ?? '#2b1a12';
    const eye = (d) => {
        if (look.patch === d)
            return [
                path(
                    smooth(
                        F([
                            [d * 5, -6],
                            [d * 15, -9],
                            [d * 26, -5],
                            [d * 25, 8],
                            [d * 15, 12],
                            [d * 7, 9],
                        ]),
                    ),
                    { fill: linear(['#4a4340', '#14100f']), stroke: ink, strokeWidth: 1.2 },
                ),
                stroke([P(d * 24, -4), P(d * 34, -16, 4)], 2.6, { ends: 1 }),
                stroke([P(d * 7, -5), P(-d * 12, -22), P(-d * 30, -34, 8)], 2.6, { ends: 1 }),
            ];
        const [a, b] = [8, 22.5];
        const shape = smooth(
            F([
                [d * a, inner],
                [d * 12, top + 0.8],
                [d * 17, top],
                [d * b, outer],
                [d * 17, low],
                [d * 12, low],
            ]),
        );
        const r = woman ? 4.1 : 3.3;
        const [ix, iy] = P(d * 15.4 + 0.8, (top + low) / 2 - 0.2);
        return [
            path(shape, { fill: '#f7efe2' }),
            group(
                [
                    circle(ix, iy, r, { fill: radial([mix(iris, '#000000', 0.6), iris, mix(iris, '#000000', 0.35)]) }),
                    circle(ix - 1.2, iy - 1.3, 1.25, { fill: '#fff' }),
                    circle(ix + 1.2, iy + 1.4, 0.6, { fill: '#fff', opacity: 0.55 }),
                    pen(
                        [
                            [d * (a - 1), inner],
                            [d * 13, top + 0.4],
                            [d * 18, top + 0.4],
                            [d * (b + 2), outer],
                        ],
                        4.6,
                        { colour: '#3a2430', opacity: 0.42, ends: 0.6 },
                    ),
                ],
                { clipPath: clip(path(shape)) },
            ),
            pen(
                [
                    [d * (a - 1), inner + 0.6],
                    [d * 12, top + 0.4],
                    [d * 17, top - 0.5],
                    [d * (b + 1.8), outer - (woman ? 1.6 : 0)],
                ],
                woman ? 2.9 : 2.6,
                { press: 0.62 },
            ),
            pen(
                [
                    [d * (a + 1), low - 0.6],
                    [d * 15, low + 0.4],
                    [d * (b - 0.5), outer + 1],
                ],
                0.9,
                { opacity: 0.65 },
            ),
            pen(
                [
                    [d * (a + 1), top - 1.6],
                    [d * 16, top - 3.6],
                    [d * (b + 1), outer - 3],
                ],
                0.9,
                { colour: dark, opacity: 0.8 },
            ),
            age > 1.5 &&
                pen(
                    [
                        [d * 9, low + 3.2],
                        [d * 15, low + 4.4],
                        [d * 21, low + 2.6],
                    ],
                    1,
                    { colour: dark, opacity: 0.8 },
                ),
        ];
    };
    const brows = {
        calm: [-5.5, -10, -8, 3.4],
        fierce: [-2, -11, -12.5, 5.6],
        thick: [-4.5, -10.5, -8.5, 6.2],
        thin: [-6.5, -10.5, -8, 2],
        worried: [-10, -10.5, -5.5, 3.2],
        raised: [-8.5, -14, -10, 3.2],
        lady: [-7, -12, -8.5, 1.9],
        bushy: [-4, -10, -3, 7],
    };
    const [b0, b1, b2, thick] = brows[brow === 'calm' && woman ? 'lady' : brow];
    const browColour = look.browColour ?? (age > 2 ? white : hair);
    const lifted = (d) => (look.doubt === d ? 4 : 0); // one brow higher: he doesn't believe a word
    const eyebrow = (d) => [
        pen(
            [
                [d * 5.5, b0 - lifted(d) * 0.4],
                [d * 14, b1 - lifted(d) * 1.2],
                [d * 21, (b1 + b2) / 2 + 0.6 - lifted(d) * 1.2],
                [d * 27, b2 - lifted(d) * 0.4],
            ],
            thick,
            { colour: browColour, press: 0.32 },
        ),
        thick > 3 &&
            !lifted(d) &&
            strands(
                Array.from({ length: 8 }, (_, i) => {
                    const t = i / 7;
                    const [x, y] = [
                        d * (7 + t * 16),
                        b0 + (b1 - b0) * Math.min(1, t * 1.8) + (t > 0.55 ? (b2 - b1) * (t - 0.55) : 0),
                    ];
                    return [
                        F([
                            [x, y + 1],
                            [x + d * 3, y - thick * 0.75],
                        ]),
                        1,
                    ];
                }),
                { fill: lighter(browColour, 0.12) },
            ),
    ];
    const lines = [
        age > 1.5 &&
            !woman && [
                pen(
                    [
                        [-12, 21],
                        [-15.5, 27],
                        [-15, 33],
                    ],
                    1.5,
                    { colour: dark },
                ),
                pen(
                    [
                        [12, 21],
                        [14.5, 27],
                        [14, 33],
                    ],
                    1.3,
                    { colour: dark },
                ),
            ],
        age > 1.8 &&
            [-19, -24.5].map((y) =>
                pen(
                    [
                        [-15, y],
                        [0, y - 1.6],
                        [15, y],
                    ],
                    1.1,
                    { colour: dark, opacity: 0.75 },
                ),
            ),
        brow === 'fierce' && [
            pen(
                [
                    [-2.4, -4],
                    [-2, -11],
                ],
                1.5,
                { colour: dark },
            ),
            pen(
                [
                    [2.4, -4],
                    [2, -11],
                ],
                1.3,
                { colour: dark },
            ),
        ],
        look.scar && [
            pen(
                [
                    [-24, -12],
                    [-18, 6],
                    [-15, 22],
                ],
                2.2,
                { colour: '#9c3a2c' },
            ),
            pen(
                [
                    [-23, -2],
                    [-16, -4],
                ],
                1.2,
                { colour: '#9c3a2c' },
            ),
        ],
        look.paint &&
            [1, -1].map((d) => [
                pen(
                    [
                        [d * 12, 13],
                        [d * 24, 10],
                    ],
                    3,
                    { colour: look.paint },
                ),
                pen(
                    [
                        [d * 13, 18],
                        [d * 23, 16],
                    ],
                    2.4,
                    { colour: look.paint },
                ),
            ]),
        look.liner &&
            [1, -1].map((d) =>
                path(
                    smooth(
                        F([
                            [d * 7, inner + 1],
                            [d * 14, top - 4],
                            [d * 24, outer - 7],
                            [d * 34, outer - 17, 12],
                            [d * 29, outer - 1, 16],
                            [d * 22, outer + 4],
                            [d * 14, low],
                        ]),
                    ),
                    { fill: linear([lighter(look.liner, 0.15), look.liner]), opacity: 0.85, filter: blur(0.7) },
                ),
            ),
        look.forehead &&
            path(
                smooth(
                    F([
                        [0, -25],
                        [2.6, -20],
                        [0, -15],
                        [-2.6, -20],
                    ]),
                ),
                { fill: '#c62c2c' },
            ),
    ];

    // ---- beards ----
    const growth = [];
    const grow = (list, colour = white) => growth.push(strands(list, { fill: colour }));
    const shades = [darker(white, 0.45), white, lighter(white, age > 2 || white > '#8' ? 0.35 : 0.16)];
    const fall = (roots, length, spread, thin = 2, curl = 3) =>
        shades.forEach((colour, layer) =>
            grow(
                roots.flatMap(([x, y, l = 1], i) => {
                    const reach = length * l * random(0.86, 1.06);
                    const [px, py] = P(x + random(-1.4, 1.4), y);
                    const way = (x / 20) * spread;
                    return [
                        [
                            [
                                [px, py],
                                [px + way * 0.45 + random(-1, 1), py + reach * 0.4],
                                [px + way + Math.sin(i * 1.9) * curl, py + reach * 0.75],
                                [px + way * 0.8 + random(-2, 2), py + reach],
                            ],
                            thin * (layer === 2 ? 0.4 : 1.25),
                        ],
                    ];
                }),
                colour,
            ),
        );
    const row = (from, to, y, count, drop = 0) =>
        Array.from({ length: count }, (_, i) => {
            const t = i / (count - 1);
            const x = from + (to - from) * t;
            return [x, y - drop * ((t - 0.5) * 2) ** 2, 1 - 0.55 * Math.abs(t - 0.5) * 2];
        });
    const moustache = (length, droop, width = 3) =>
        [1, -1].forEach((d) =>
            growth.push(
                pen(
                    [
                        [d * 1.2, 27],
                        [d * 7, 28.4],
                        [d * 12, 31 + droop * 0.25],
                        [d * (12 + length * 0.45), 31 + droop],
                    ],
                    width,
                    { colour: white, press: 0.35 },
                ),
                pen(
                    [
                        [d * 1.5, 26.5],
                        [d * 7, 27.6],
                        [d * 12, 30 + droop * 0.22],
                        [d * (11 + length * 0.4), 30 + droop * 0.8],
                    ],
                    width * 0.3,
                    { colour: shades[2], press: 0.35 },
                ),
            ),
        );
    const kinds = {
        none: () => {},
        stubble: () =>
            growth.push(
                group(
                    soft(
                        smooth(
                            F([
                                [-30, 18, 4],
                                [-14, 27],
                                [0, 26],
                                [14, 27],
                                [27, 18, 14],
                                [18, 46],
                                [0, 54, 26],
                                [-18, 46],
                            ]),
                        ),
                        hair,
                        3,
                        0.35,
                    ),
                    { clipPath: clip(path(outline)) },
                ),
            ),
        thin: () => {
            moustache(6, 6, 2.4);
            fall(row(-3.5, 3.5, 43, 5), 17, 1, 1.6, 1);
        },
        wise: () => {
            moustache(8, 17, 2.6);
            fall(row(-6, 6, 44, 10), 42, 3, 1.8, 2);
        },
        goatee: () => {
            moustache(7, 4, 3.6);
            fall(row(-8, 8, 43, 12), 20, 0, 2.4, 1);
        },
        full: () => {
            fall(row(-29, 26, 40, 30, 17), 24, 5, 3.2, 1);
            fall(row(-13, 13, 42, 16), 24, 2, 2.6, 1);
            moustache(9, 7, 5);
        },
        wild: () => {
            fall(row(-32, 29, 41, 44, 24), 36, 15, 3.4, 5);
            fall(row(-15, 15, 41, 20), 40, 10, 3.2, 4);
            moustache(15, -1, 7);
        },
        long: () => {
            fall(row(-29, 26, 40, 34, 19), 78, -4, 3.4, 3);
            fall(row(-15, 15, 42, 28), 116, 8, 3, 5);
            moustache(10, 44, 4.4);
        },
        sage: () => {
            fall(row(-20, 19, 42, 24, 8), 66, 0, 2.8, 3);
            fall(row(-9, 9, 43, 14), 92, 4, 2.2, 4);
            moustache(9, 30, 3.4);
        },
        curled: () => {
            moustache(13, -4, 3.6);
            fall(row(-6, 6, 43, 9), 18, 0, 2.2, 1);
        },
        short: () => {
            fall(row(-25, 22, 41, 24, 14), 13, 2, 3, 0.5);
            moustache(7, 5, 4.2);
        },
    };
    kinds[beard]();

    // ---- hair ----
    const hairLine = look.bald ? -40 : woman ? -27 : -31;
    const cap = smooth(
        F([
            [-w - 1.5, 4, -5],
            [-w - 4, -18, -6],
            [-w + 1, -42, -4],
            [-14, -57, 2],
            [10, -58, 6],
            [w - 4, -44, 4],
            [w, -18, 8],
            [w - 3, -6, 11],
            [w - 5, -20, 14],
            [23, hairLine + 4],
            [8, hairLine - 3],
            [-8, hairLine - 3],
            [-25, hairLine + 3],
            [-w + 4, -16, 6],
        ]),
    );
    const comb = (count, to) =>
        strands(
            Array.from({ length: count }, (_, i) => {
                const x = -w + (2 * w - 4) * (i / (count - 1));
                const y = hairLine + 1 + (x / w) ** 4 * 26;
                return [[P(x, y), P(x * 0.85, (y + to) / 2 - 8, 16), P(x * 0.25, to, 8)], 1.5];
            }),
            { fill: lighter(hair, 0.2), opacity: 0.75 },
        );
    const temples =
        look.temples &&
        strands(
            [-1, 1].flatMap((d) =>
                Array.from({ length: 9 }, (_, i) => {
                    const x = d * (d < 0 ? w + 1 : w - 3);
                    return [[P(x, 2 - i * 2, 4), P(x * 0.98, -18 - i * 1.5, 6), P(x * (0.82 - i * 0.03), -42 - i, 8)], 2.2];
                }),
            ),
            { fill: look.temples },
        );
    const hairCap = [path(cap, { fill: hair, filter: volume(4, 3, 0.35) }), comb(17, -56), temples];
    const bun = (y = -64, r = 11) => [
        ellipse(P(0, 0, 4)[0], y, r, r * 0.95, { fill: hair, filter: volume(3, 3, 0.4) }),
        strands(
            [0, 1, 2, 3].map((i) => {
                const x = P(0, 0, 4)[0];
                return [
                    [
                        [x - r + 3, y + 5 - i * 4],
                        [x, y - 1 - i * 3],
                        [x + r - 3, y + 5 - i * 4],
                    ],
                    1.2,
                ];
            }),
            { fill: lighter(hair, 0.25) },
        ),
    ];
    const tail = (points, width) => [
        path(smooth(points), { fill: hair, filter: volume(6, 3, 0.3) }),
        strands(
            Array.from({ length: 18 }, (_, i) => {
                const x = (i / 17 - 0.5) * width * 1.35;
                const low = points[3][1];
                return [
                    [
                        [x * 0.8, -20],
                        [x * 1.1 + random(-3, 3), low * 0.4],
                        [x + random(-4, 4), low - 4],
                    ],
                    1.6,
                ];
            }),
            { fill: lighter(hair, 0.22), opacity: 0.8 },
        ),
    ];
    const loose = (length, wide = 0) =>
        tail(
            [
                [-30, -40],
                [-46 - wide, 0],
                [-50 - wide, 50],
                [-44 - wide, length],
                [-16, length + 8],
                [20, length + 6],
                [44 + wide, length - 4],
                [48 + wide, 46],
                [44 + wide, 0],
                [30, -40],
            ],
            62,
        );

    // ---- on the head ----
    const metal = look.metal ?? gold;
    const cloth = look.hatColour ?? '#6a2d22';
    const shine = (family, angle = 30) => linear([family.bright, family.light, family.mid, family.dark], angle);
    // half a hoop round the brow at height y; r its width, sag how far it hangs in front
    const hoop = (y, r, sag = 6) =>
        Array.from({ length: 9 }, (_, i) => {
            const a = ((-90 + i * 22.5) * Math.PI) / 180;
            return P(r * Math.sin(a), y + sag * Math.cos(a) - sag * 0.35, r * 0.92 * Math.cos(a) + 2);
        });
    const band = (y0, y1, r0, r1, fill, sag = 6, more = {}) =>
        path(`${smooth(hoop(y0, r0, sag), false)}L${smooth(hoop(y1, r1, sag).reverse(), false).slice(1)}Z`, {
            fill,
            stroke: ink,
            strokeWidth: 1.3,
            ...more,
        });
    const dome = (y, r, height, fill, more = {}) => {
        const base = hoop(y, r);
        const x = P(0, 0, 4)[0];
        return path(
            `${smooth(base, false)}C${x + r * 1.02} ${y - height * 0.62} ${x + r * 0.55} ${y - height} ${x} ${y - height}C${x - r * 0.55} ${y - height} ${x - r * 1.08} ${y - height * 0.6} ${base[0][0]} ${base[0][1]}Z`,
            { fill, stroke: ink, strokeWidth: 1.4, filter: volume(6, 4, 0.5), ...more },
        );
    };
    const x0 = P(0, 0, 4)[0],
        xf = P(0, -30, 36)[0];
    const gem = (x, y, r, colour = '#d6322c') => [
        circle(x, y, r + 1.6, { fill: shine(metal), stroke: ink, strokeWidth: 1 }),
        circle(x, y, r, { fill: radial([lighter(colour, 0.7), colour, darker(colour, 0.5)], { cx: 0.35, cy: 0.3, r: 0.8 }) }),
    ];
    const plume = (colour, height = 46, way = -1) => [
        path(
            ribbonLike(
                [
                    [x0, -88],
                    [x0 + way * 8, -88 - height * 0.7],
                    [x0 + way * 26, -88 - height * 0.8],
                    [x0 + way * 44, -88 - height * 0.2],
                    [x0 + way * 50, -66],
                ],
                [3, 15, 17, 12, 1],
            ),
            {
                fill: linear([lighter(colour, 0.3), colour, darker(colour, 0.4)]),
                stroke: ink,
                strokeWidth: 1,
                filter: volume(3, 3),
            },
        ),
        strands(
            Array.from({ length: 9 }, (_, i) => [
                [
                    [x0 + way * 3, -92 - i],
                    [x0 + way * (12 + i * 0.6), -90 - height * (0.5 + i * 0.05)],
                    [x0 + way * (24 + i * 2.4), -86 - height * (0.5 + i * 0.035)],
                    [x0 + way * (38 + i * 1.4), -82 + i * 2],
                ],
                1.2,
            ]),
            { fill: darker(colour, 0.45), opacity: 0.7 },
        ),
    ];
    const pheasant = [-1, 1].map((d) => {
        const line = look.near
            ? [
                  [x0 + d * 7, -70],
                  [x0 + d * 22, -88],
                  [x0 + d * 46, -86],
                  [x0 + d * 62, -58],
                  [x0 + d * 60, -18],
              ]
            : [
                  [x0 + d * 6, -78],
                  [x0 + d * 26, -118],
                  [x0 + d * 62, -138],
                  [x0 + d * 104, -124],
                  [x0 + d * 128, -84],
              ];
        const wide = look.near ? 1.7 : 1.35;
        return [
            stroke(line, 7 * wide, { colour: '#6d2a14', press: 0.5, steps: 10 }),
            stroke(line, 4 * wide, { colour: '#e8963a', press: 0.5, steps: 10 }),
            strands(
                Array.from({ length: 16 }, (_, i) => {
                    const t = (i / 16) * 3.98;
                    const k = Math.floor(t),
                        f = t - k;
                    const [a, b] = [line[k], line[k + 1]];
                    const [px, py] = [a[0] + (b[0] - a[0]) * f, a[1] + (b[1] - a[1]) * f - Math.sin(f * Math.PI) * 4];
                    return [
                        [
                            [px - d * 3, py + 3],
                            [px, py],
                            [px + d * 2, py - 4],
                        ],
                        2,
                    ];
                }),
                { fill: '#3b150c' },
            ),
        ];
    });
    const guards = (colour) =>
        [-1, 1].map((d) =>
            path(
                smooth(
                    d < 0
                        ? F([
                              [-w - 4, -16, -2],
                              [-w - 9, 4, -4],
                              [-w - 12, 34, -6],
                              [-w - 2, 40, -2],
                              [-w + 4, 14, 3],
                              [-w + 4, -14, 4],
                          ])
                        : F([
                              [w - 2, -16, 8],
                              [w + 2, 4, 4],
                              [w + 8, 32, 0],
                              [w + 2, 38, 2],
                              [w - 3, 16, 10],
                          ]),
                ),
                {
                    fill: shine(
                        { bright: lighter(colour, 0.5), light: colour, mid: darker(colour, 0.25), dark: darker(colour, 0.55) },
                        60,
                    ),
                    stroke: ink,
                    strokeWidth: 1.4,
                    filter: volume(3, 3),
                },
            ),
        );
    const beast = (fur, mane) => [
        dome(-20, w + 6, 54, linear([lighter(fur, 0.35), fur, darker(fur, 0.4)])),
        [-1, 1].map((d) => [
            path(
                smooth([
                    [x0 + d * 18, -66],
                    [x0 + d * 26, -86],
                    [x0 + d * 38, -76],
                    [x0 + d * 36, -56],
                ]),
                { fill: fur, stroke: ink, strokeWidth: 1.3 },
            ),
            path(
                smooth([
                    [x0 + d * 23, -66],
                    [x0 + d * 27, -78],
                    [x0 + d * 34, -72],
                    [x0 + d * 32, -60],
                ]),
                { fill: '#7c3524' },
            ),
        ]),
        look.dots &&
            Array.from({ length: 26 }, (_, i) => {
                const a = -1.35 + (2.7 * ((i * 5) % 13)) / 12;
                const y = -32 - Math.floor(i / 7) * 10 - (i % 2) * 3;
                const [x] = P((w + 2 - Math.floor(i / 7) * 4) * Math.sin(a), y, 30 * Math.cos(a));
                return ellipse(x, y, 2.8, 2.2, { fill: 'none', stroke: '#3a2010', strokeWidth: 1.7 });
            }),
        look.stripes &&
            strands(
                [-1, 1].flatMap((d) =>
                    [0, 1, 2].map((i) => [
                        [
                            [xf + d * (6 + i), -70 + i * 9],
                            [xf + d * (20 - i), -66 + i * 9],
                            [xf + d * (34 - i), -54 + i * 10],
                        ],
                        4.4,
                    ]),
                ),
                { fill: '#26130c' },
            ),
        strands(
            Array.from({ length: 34 }, (_, i) => {
                const a = -1.25 + 2.5 * (i / 33);
                return [
                    [
                        [x0 + Math.sin(a) * (w + 2), -24 - Math.cos(a) * 4],
                        [x0 + Math.sin(a) * (w + 10), -16],
                        [x0 + Math.sin(a) * (w + 13), -4 + random(0, 6)],
                    ],
                    3.4,
                ];
            }).filter(([p]) => Math.abs(p[0][0] - x0) > 22),
            { fill: mane },
        ),
        ellipse(xf, -41, 13, 10, { fill: lighter(fur, 0.3), stroke: ink, strokeWidth: 1.2, filter: volume(3, 3) }),
        path(
            smooth([
                [xf - 5, -47],
                [xf, -50],
                [xf + 5, -47],
                [xf, -42],
            ]),
            { fill: '#2a1512' },
        ),
        [-1, 1].map((d) => [
            ellipse(xf + d * 14, -54, 4.6, 3.4, { fill: '#ffd65e', stroke: ink, strokeWidth: 1.4 }),
            circle(xf + d * 13.5, -54, 1.6, { fill: ink }),
            stroke(
                [
                    [xf + d * 6, -56],
                    [xf + d * 14, -61],
                    [xf + d * 22, -58],
                ],
                3.4,
            ),
            path(`M${xf + d * 9} -36l${d * 5} 1l${-d * 2.5} 10z`, { fill: '#fff8e6', stroke: ink, strokeWidth: 0.8 }),
        ]),
    ];
    const coronet = [
        path(`M${x0 - 13} -58L${x0 - 17} -76L${x0 - 8} -70L${x0} -84L${x0 + 8} -70L${x0 + 17} -76L${x0 + 13} -58Z`, {
            fill: shine(metal),
            stroke: ink,
            strokeWidth: 1.3,
            filter: volume(1.5, 3, 0.8),
        }),
        stroke(
            [
                [x0 - 26, -65],
                [x0 + 26, -67],
            ],
            3,
            { colour: metal.light, ends: 0.6 },
        ),
        gem(x0, -67, 3),
    ];
    const flower = (x, y, r, colour) => [
        [0, 72, 144, 216, 288].map((a) =>
            ellipse(
                x + Math.cos((a * Math.PI) / 180) * r * 0.6,
                y + Math.sin((a * Math.PI) / 180) * r * 0.6,
                r * 0.55,
                r * 0.55,
                { fill: radial([lighter(colour, 0.5), colour]), stroke: darker(colour, 0.5), strokeWidth: 0.7 },
            ),
        ),
        circle(x, y, r * 0.25, { fill: '#ffe28a' }),
    ];
    const pin = (d, y, long = 16) => [
        stroke(
            [
                [x0 + d * 8, y],
                [x0 + d * 38, y - 10],
            ],
            2.6,
            { colour: metal.light, ends: 0.7 },
        ),
        circle(x0 + d * 39, y - 10, 3.4, { fill: metal.bright, stroke: metal.dark, strokeWidth: 1 }),
        [0, 1, 2].map((i) => circle(x0 + d * 39, y - 3 + i * (long / 3), 1.8, { fill: i === 2 ? '#d6322c' : metal.light })),
    ];
    const tie = (colour) => [
        path(
            ribbonLike(
                [
                    [x0 - 30, -42],
                    [x0 - 52, -30],
                    [x0 - 60, -2],
                    [x0 - 72, 22],
                ],
                [5, 8, 9, 3],
            ),
            { fill: colour, stroke: ink, strokeWidth: 1 },
        ),
        path(
            ribbonLike(
                [
                    [x0 - 30, -42],
                    [x0 - 46, -22],
                    [x0 - 50, 14],
                    [x0 - 58, 40],
                ],
                [5, 7, 8, 3],
            ),
            { fill: darker(colour, 0.2), stroke: ink, strokeWidth: 1 },
        ),
    ];

    // Small plates laced in rows, as soldiers' helmets are, down over the neck.
    const laced = (colour) => {
        const rows = 5;
        const row = (i) => {
            const a = (i / rows) * 1.28;
            return [-22 - Math.sin(a) * 50, (w + 6) * Math.cos(a)];
        };
        return Array.from({ length: rows }, (_, k) => rows - 1 - k).map((i) => {
            const [[y0, r0], [y1, r1]] = [row(i + 1), row(i)];
            const [high, low] = [hoop(y0, r0), hoop(y1 + 3, r1)];
            return [
                band(y0, y1 + 3, r0, r1, linear([lighter(colour, 0.45), colour, darker(colour, 0.45)], 30), 6, {
                    filter: volume(1.6, 3, 0.6),
                }),
                high.slice(1, -1).map((top, j) => stroke([top, low[j + 1]], 1.7, { opacity: 0.75, ends: 0.7 })),
            ];
        });
    };

    const hats = {
        laced: () => {
            const plate = look.metal?.mid ?? '#7d868c';
            return {
                behind: [
                    look.plume && plume(look.plume, look.tall ?? 24),
                    path(
                        smooth([
                            [-40, -24],
                            [-56, 22],
                            [-52, 50],
                            [46, 50],
                            [50, 22],
                            [34, -24],
                        ]),
                        { fill: darker(plate, 0.6), stroke: ink, strokeWidth: 1.4 },
                    ),
                ],
                over: [
                    laced(plate),
                    ellipse(x0, -73, 12, 6, {
                        fill: look.cord ?? '#8a3a24',
                        stroke: ink,
                        strokeWidth: 1.2,
                        filter: volume(2, 3),
                    }),
                    guards(plate),
                    band(-27, -17, w + 6.5, w + 7, linear([lighter(look.cord ?? '#8a3a24', 0.25), look.cord ?? '#8a3a24'])),
                ],
            };
        },
        // a cloth wound round the head, again and again
        turban: () => ({
            behind: tie(cloth),
            over: [
                dome(-20, w + 7, 50, linear([lighter(cloth, 0.3), cloth, darker(cloth, 0.4)], 40)),
                [
                    [-26, -50, 12],
                    [-14, -60, 11],
                    [-50, -22, 13],
                    [-36, -34, 14],
                    [-20, -24, 13],
                ].map(([left, right, wide], i) =>
                    path(
                        ribbonLike(
                            [
                                P(-w - 5, left, 0),
                                P(-18, (left * 2 + right) / 3 - 3, 32),
                                P(16, (left + right * 2) / 3 - 2, 32),
                                P(w + 3, right, 4),
                            ],
                            [wide * 0.7, wide, wide, wide * 0.7],
                        ),
                        {
                            fill: linear([lighter(cloth, 0.32 - i * 0.03), darker(cloth, 0.12)], 80),
                            stroke: ink,
                            strokeWidth: 1,
                            filter: volume(2, 3, 0.3),
                        },
                    ),
                ),
            ],
        }),
        // a cap of black gauze; with a plume's colour between two feathers
        gauze: () => ({
            behind:
                look.plume &&
                [-1, 1].map((d) => {
                    const line = [
                        [x0 + d * 30, -42],
                        [x0 + d * 50, -68],
                        [x0 + d * 74, -86],
                    ];
                    return [
                        stroke(line, 13, { press: 0.6, ends: 0.3 }),
                        stroke(line, 10, { colour: look.plume, press: 0.6, ends: 0.3 }),
                        stroke(line, 1.6, { colour: '#fff0d0' }),
                    ];
                }),
            over: [
                hairCap,
                path(
                    `M${x0 - 35} -34C${x0 - 38} -58 ${x0 - 30} -78 ${x0 - 16} -82C${x0 - 2} -86 ${x0 + 16} -84 ${x0 + 26} -76C${x0 + 36} -66 ${x0 + 40} -52 ${x0 + 38} -36C${x0 + 14} -28 ${x0 - 12} -27 ${x0 - 35} -34Z`,
                    {
                        fill: linear(['#4a4650', '#1c1a20', '#0c0a0e'], 30),
                        stroke: ink,
                        strokeWidth: 1.4,
                        filter: volume(5, 4, 0.4),
                    },
                ),
                band(-39, -28, w + 2, w + 3, linear([lighter(cloth, 0.3), darker(cloth, 0.2)]), 6),
                path(`M${xf - 11} -38C${xf - 12} -54 ${xf - 5} -58 ${xf} -66C${xf + 5} -58 ${xf + 12} -54 ${xf + 11} -38Z`, {
                    fill: shine(metal),
                    stroke: ink,
                    strokeWidth: 1.1,
                    filter: volume(1.5, 3, 0.8),
                }),
                gem(xf, -46, 3.2, look.jewel),
            ],
        }),
        bun: () => ({
            over: [
                hairCap,
                bun(),
                stroke(
                    [
                        [x0 - 24, -62],
                        [x0 + 24, -65],
                    ],
                    3,
                    { colour: metal.light, ends: 0.6 },
                ),
            ],
        }),
        coronet: () => ({ over: [hairCap, bun(-62, 12), coronet] }),
        loose: () => ({ behind: loose(look.mane ?? 70, look.wide ?? 0), over: [hairCap] }),
        wild: () => ({
            behind: strands(
                Array.from({ length: 60 }, (_, i) => {
                    const a = -2.1 + 4.2 * (i / 59);
                    const l = random(44, 62);
                    return [
                        [
                            [x0 + Math.sin(a) * 24, -24 - Math.cos(a) * 24],
                            [x0 + Math.sin(a) * 44, -26 - Math.cos(a) * 36],
                            [x0 + Math.sin(a) * l, -20 - Math.cos(a) * l * 0.8],
                        ],
                        9,
                    ];
                }),
                { fill: hair },
            ),
            over: [hairCap, look.band && band(-34, -26, w + 2, w + 2, cloth)],
        }),
        band: () => ({
            behind: loose(look.mane ?? 40),
            over: [
                hairCap,
                bun(-62, 10),
                band(-33, -25, w + 2.5, w + 2.5, linear([lighter(cloth, 0.2), darker(cloth, 0.2)])),
                gem(xf, -24, 3.4),
            ],
        }),
        scarf: () => ({
            behind: tie(cloth),
            over: [
                dome(-24, w + 4, 42, linear([lighter(cloth, 0.35), cloth, darker(cloth, 0.35)], 40)),
                bun(-68, 8),
                band(-32, -21, w + 4, w + 4.5, linear([lighter(cloth, 0.25), darker(cloth, 0.15)])),
                strands(
                    [-26, -12, 4, 18].map((x) => [
                        [
                            [x0 + x, -30],
                            [x0 + x * 0.8, -46],
                            [x0 + x * 0.3, -62],
                        ],
                        1.6,
                    ]),
                    { fill: darker(cloth, 0.5), opacity: 0.6 },
                ),
            ],
        }),
        helmet: () => ({
            behind: [
                look.plume && plume(look.plume, look.tall ?? 40),
                path(
                    smooth([
                        [-38, -20],
                        [-50, 30],
                        [-44, 52],
                        [40, 52],
                        [46, 26],
                        [34, -20],
                    ]),
                    { fill: darker(metal.dark, 0.35), stroke: ink, strokeWidth: 1.4 },
                ),
            ],
            over: [
                dome(-22, w + 5, 52, shine(metal, 40)),
                strands(
                    [-24, -8, 12, 26].map((x) => [
                        [
                            [x0 + x * 1.1, -26],
                            [x0 + x, -50],
                            [x0 + x * 0.25, -72],
                        ],
                        1.8,
                    ]),
                    { fill: ink, opacity: 0.45 },
                ),
                guards(metal.mid),
                band(-30, -19, w + 6, w + 6.5, shine(look.trim ?? gold, 20), 6, { filter: volume(1.5, 3, 0.8) }),
                path(`M${xf - 9} -25C${xf - 11} -38 ${xf - 3} -42 ${xf} -54C${xf + 3} -42 ${xf + 11} -38 ${xf + 9} -25Z`, {
                    fill: shine(look.trim ?? gold),
                    stroke: ink,
                    strokeWidth: 1.2,
                    filter: volume(1.5, 3, 0.8),
                }),
                gem(xf, -31, 3.2, look.jewel),
                path(`M${x0 - 6} -72C${x0 - 5} -84 ${x0 - 2} -88 ${x0} -98C${x0 + 2} -88 ${x0 + 5} -84 ${x0 + 6} -72Z`, {
                    fill: shine(look.trim ?? gold),
                    stroke: ink,
                    strokeWidth: 1.1,
                }),
            ],
        }),
        winged: () => {
            const base = hats.helmet();
            return {
                behind: base.behind,
                over: [
                    [-1, 1].map((d) =>
                        path(
                            smooth([
                                [x0 + d * 34, -28],
                                [x0 + d * 46, -58],
                                [x0 + d * 66, -84],
                                [x0 + d * 58, -56],
                                [x0 + d * 62, -50],
                                [x0 + d * 52, -38],
                                [x0 + d * 54, -32],
                                [x0 + d * 40, -20],
                            ]),
                            { fill: shine(look.trim ?? gold, 20), stroke: ink, strokeWidth: 1.3, filter: volume(2, 3, 0.6) },
                        ),
                    ),
                    base.over,
                ],
            };
        },
        beast: () => ({
            behind: look.plume && plume(look.plume, 30),
            over: beast(look.fur ?? '#d99a3c', look.maneColour ?? '#f6ead0'),
        }),
        pheasant: () => ({
            behind: [
                pheasant,
                strands(
                    Array.from({ length: 46 }, (_, i) => {
                        const t = i / 45;
                        const [x, y] = [-44 + t * 84, 62 + Math.sin(t * Math.PI) * 26 + random(-10, 14)];
                        return [
                            [
                                [x0 + x * 0.6, -44],
                                [x0 + x * 1.12, -6],
                                [x0 + x * 1.25 - 6, y * 0.6],
                                [x0 + x * 1.1 - 26 - random(0, 12), y],
                            ],
                            random(7, 12),
                        ];
                    }),
                    { fill: linear([lighter(hair, 0.14), hair, ink], 0) },
                ),
            ],
            over: [
                hairCap,
                bun(-62, 11),
                coronet,
                band(-33, -24, w + 2.5, w + 2.5, shine(metal, 10), 6, { filter: volume(1.5, 3, 0.8) }),
                gem(xf, -25, 4.2),
            ],
        }),
        official: () => ({
            over: [
                hairCap,
                path(
                    `M${x0 - 32} -36C${x0 - 36} -54 ${x0 - 30} -62 ${x0 - 22} -62L${x0 - 16} -92C${x0 - 4} -98 ${x0 + 12} -96 ${x0 + 20} -90L${x0 + 25} -60C${x0 + 34} -58 ${x0 + 38} -50 ${x0 + 36} -38C${x0 + 14} -30 ${x0 - 12} -29 ${x0 - 32} -36Z`,
                    {
                        fill: linear([lighter(cloth, 0.25), cloth, darker(cloth, 0.5)], 30),
                        stroke: ink,
                        strokeWidth: 1.4,
                        filter: volume(4, 4, 0.3),
                    },
                ),
                stroke(
                    [
                        [x0 - 22, -62],
                        [x0 + 2, -56],
                        [x0 + 25, -60],
                    ],
                    2.2,
                    { ends: 0.7 },
                ),
                path(`M${xf - 10} -62L${xf - 7} -88H${xf + 7}L${xf + 10} -62Z`, {
                    fill: shine(metal),
                    stroke: ink,
                    strokeWidth: 1,
                }),
                gem(xf, -72, 3.4, look.jewel ?? '#2f9a72'),
                band(-37, -30, w + 1.5, w + 2, shine(metal, 10), 5),
            ],
        }),
        silk: () => ({
            behind: tie(cloth),
            over: [
                hairCap,
                path(
                    `M${x0 - 34} -34C${x0 - 44} -62 ${x0 - 36} -94 ${x0 - 6} -98C${x0 + 26} -100 ${x0 + 42} -70 ${x0 + 37} -36C${x0 + 14} -28 ${x0 - 12} -27 ${x0 - 34} -34Z`,
                    {
                        fill: linear([lighter(cloth, 0.45), cloth, darker(cloth, 0.4)], 30),
                        stroke: ink,
                        strokeWidth: 1.5,
                        filter: volume(5, 4, 0.2),
                    },
                ),
                strands(
                    [-26, -15, -3, 10, 22, 32].map((x) => [
                        [
                            [x0 + x, -36],
                            [x0 + x * 1.15, -64],
                            [x0 + x * 0.6, -95],
                        ],
                        2.6,
                    ]),
                    { fill: darker(cloth, 0.55), opacity: 0.7 },
                ),
                band(-39, -29, w + 2, w + 2.5, linear([lighter(cloth, 0.3), darker(cloth, 0.3)]), 6),
                gem(xf, -30, 3.6, '#3aa27a'),
            ],
        }),
        scholar: () => ({
            behind: tie(cloth),
            over: [
                hairCap,
                path(
                    `M${x0 - 31} -38L${x0 - 26} -74C${x0 - 12} -84 ${x0 + 16} -84 ${x0 + 28} -76L${x0 + 35} -40C${x0 + 12} -32 ${x0 - 12} -31 ${x0 - 31} -38Z`,
                    {
                        fill: linear([lighter(cloth, 0.3), cloth, darker(cloth, 0.45)], 30),
                        stroke: ink,
                        strokeWidth: 1.4,
                        filter: volume(4, 4, 0.2),
                    },
                ),
                stroke(
                    [
                        [x0 - 25, -70],
                        [x0 + 2, -62],
                        [x0 + 28, -72],
                    ],
                    2,
                    { opacity: 0.7 },
                ),
                band(-40, -32, w + 1, w + 2, linear([lighter(cloth, 0.25), darker(cloth, 0.25)]), 5),
            ],
        }),
        mian: () => ({
            over: [
                hairCap,
                path(`M${x0 - 26} -38L${x0 - 24} -72H${x0 + 27}L${x0 + 30} -40C${x0 + 12} -32 ${x0 - 10} -31 ${x0 - 26} -38Z`, {
                    fill: linear(['#3d322c', '#120d0c']),
                    stroke: ink,
                    strokeWidth: 1.3,
                }),
                band(-41, -32, w + 1, w + 2, shine(metal, 10), 5, { filter: volume(1.5, 3, 0.8) }),
                gem(xf, -44, 4),
                path(`M${x0 - 50} -70L${x0 + 56} -70L${x0 + 50} -84L${x0 - 42} -84Z`, {
                    fill: linear(['#4a3b31', '#181110']),
                    stroke: metal.mid,
                    strokeWidth: 2.4,
                }),
                Array.from({ length: 9 }, (_, i) => {
                    const x = x0 - 44 + i * 12.2;
                    return [0, 1, 2, 3].map((k) =>
                        circle(x, -64 + k * 7, 1.9, {
                            fill: ['#f6f1df', '#d6322c', '#5ab991', '#ffd766'][(k + i) % 4],
                            stroke: ink,
                            strokeWidth: 0.4,
                        }),
                    );
                }),
            ],
        }),
        fur: () => ({
            behind: loose(54),
            over: [
                dome(-26, w + 4, 40, linear([lighter(cloth, 0.3), cloth, darker(cloth, 0.4)])),
                strands(
                    Array.from({ length: 60 }, () => {
                        const a = random(-1.5, 1.5);
                        const [x, y] = P((w + 5) * Math.sin(a), -32 + 5 * Math.cos(a) + random(-6, 4), (w + 4) * Math.cos(a));
                        return [
                            [
                                [x, y - 5],
                                [x + random(-3, 3), y + 2],
                                [x + random(-5, 5), y + 9],
                            ],
                            5,
                        ];
                    }),
                    { fill: look.furColour ?? '#e7d9bd' },
                ),
                strands(
                    Array.from({ length: 40 }, () => {
                        const a = random(-1.5, 1.5);
                        const [x, y] = P((w + 5) * Math.sin(a), -30 + 5 * Math.cos(a) + random(-6, 4), (w + 4) * Math.cos(a));
                        return [
                            [
                                [x, y - 4],
                                [x + random(-2, 2), y + 5],
                            ],
                            1.4,
                        ];
                    }),
                    { fill: '#6d5336', opacity: 0.8 },
                ),
            ],
        }),
        feathers: () => ({
            behind: [
                loose(60, 6),
                Array.from({ length: 9 }, (_, i) => {
                    const a = ((-60 + i * 15) * Math.PI) / 180;
                    const tip = [x0 + Math.sin(a) * 92, -30 - Math.cos(a) * 84];
                    const colour = ['#c8372a', '#f0b03c', '#2f8f78'][i % 3];
                    return [
                        stroke([[x0 + Math.sin(a) * 26, -40], tip], 17, { colour: ink, press: 0.62 }),
                        stroke([[x0 + Math.sin(a) * 26, -40], tip], 14, { colour, press: 0.62 }),
                        stroke([[x0 + Math.sin(a) * 30, -44], tip], 1.6, { colour: lighter(colour, 0.6) }),
                    ];
                }),
            ],
            over: [
                hairCap,
                band(-37, -25, w + 2.5, w + 3, shine(metal, 10), 6, { filter: volume(1.5, 3, 0.8) }),
                gem(xf, -26, 4, '#2f9a72'),
            ],
        }),
        hood: () => ({
            behind: path(
                smooth([
                    [-34, -50],
                    [-56, 0],
                    [-54, 60],
                    [54, 60],
                    [54, 0],
                    [36, -50],
                ]),
                { fill: darker(cloth, 0.6) },
            ),
            over: [
                path(
                    `${smooth([
                        [-4, -74],
                        [-38, -58],
                        [-56, -10],
                        [-60, 64],
                        [-30, 78],
                        [-38, 40],
                        [-40, 0],
                        [-30, -34],
                        [0, -50],
                        [32, -36],
                        [40, 0],
                        [38, 40],
                        [32, 78],
                        [62, 62],
                        [56, -10],
                        [38, -60],
                    ])}`,
                    {
                        fill: linear([lighter(cloth, 0.25), cloth, darker(cloth, 0.45)], 30),
                        stroke: ink,
                        strokeWidth: 1.5,
                        filter: volume(6, 5, 0.1),
                    },
                ),
                strands(
                    [
                        [
                            [-30, -52],
                            [-48, -6],
                            [-48, 50],
                        ],
                        [
                            [30, -52],
                            [48, -6],
                            [48, 48],
                        ],
                    ].map((p) => [p, 2.6]),
                    { fill: darker(cloth, 0.6), opacity: 0.7 },
                ),
            ],
        }),
        straw: () => ({
            over: [
                hairCap,
                path(
                    `M${x0 - 84} -30C${x0 - 40} -48 ${x0 - 22} -82 ${x0} -84C${x0 + 22} -82 ${x0 + 40} -48 ${x0 + 84} -30C${x0 + 40} -16 ${x0 - 40} -16 ${x0 - 84} -30Z`,
                    { fill: linear(['#f0d48c', '#cfa04e', '#8a5f2a']), stroke: ink, strokeWidth: 1.5, filter: volume(5, 4, 0.2) },
                ),
                strands(
                    Array.from({ length: 23 }, (_, i) => {
                        const t = i / 11 - 1;
                        return [
                            [
                                [x0, -82],
                                [x0 + t * 34, -50],
                                [x0 + t * 78, -27 + (1 - t * t) * 6],
                            ],
                            1.5,
                        ];
                    }),
                    { fill: '#6f4a1f', opacity: 0.7 },
                ),
                stroke(
                    [
                        [x0 - 70, -29],
                        [x0, -18],
                        [x0 + 70, -29],
                    ],
                    1.4,
                    { colour: '#6f4a1f' },
                ),
            ],
        }),
        broad: () => ({
            over: [
                hairCap,
                path(`M${x0 - 30} -38C${x0 - 30} -80 ${x0 + 30} -80 ${x0 + 34} -38Z`, {
                    fill: linear([lighter(cloth, 0.3), cloth, darker(cloth, 0.4)], 30),
                    stroke: ink,
                    strokeWidth: 1.4,
                    filter: volume(4, 4, 0.2),
                }),
                ellipse(x0 + 2, -36, 66, 10, {
                    fill: linear([lighter(cloth, 0.25), darker(cloth, 0.3)]),
                    stroke: ink,
                    strokeWidth: 1.4,
                }),
                band(-48, -40, w - 3, w, shine(metal, 10), 3),
            ],
        }),
        cap: () => ({
            over: [
                hairCap,
                dome(-28, w + 2, 38, linear([lighter(cloth, 0.3), cloth, darker(cloth, 0.4)], 30)),
                band(-36, -27, w + 2, w + 3, linear([lighter(cloth, 0.5), cloth])),
            ],
        }),
        // ladies
        lady: () => ({
            behind: loose(look.mane ?? 92),
            over: [
                hairCap,
                bun(-70, 17),
                ellipse(x0 - 20, -58, 12, 10, { fill: hair, filter: volume(3, 3, 0.4) }),
                ellipse(x0 + 21, -59, 12, 10, { fill: hair, filter: volume(3, 3, 0.4) }),
                pin(-1, -60),
                pin(1, -62),
                flower(x0 - 15, -50, 9, look.flower ?? '#e0526a'),
                gem(xf, -31, 2.4),
            ],
        }),
        loops: () => ({
            behind: loose(look.mane ?? 92),
            over: [
                [-1, 1].map((d) =>
                    path(
                        `M${x0 + d * 4} -54C${x0 + d * 6} -104 ${x0 + d * 44} -108 ${x0 + d * 40} -76C${x0 + d * 38} -60 ${x0 + d * 24} -54 ${x0 + d * 20} -52`,
                        { fill: 'none', stroke: hair, strokeWidth: 9, strokeLinecap: 'round' },
                    ),
                ),
                hairCap,
                coronet,
                pin(-1, -58, 20),
                pin(1, -60, 20),
                flower(x0 + 18, -50, 8, look.flower ?? '#f6c2d0'),
            ],
        }),
        buns: () => ({
            behind: loose(look.mane ?? 70),
            over: [
                [-1, 1].map((d) => [
                    ellipse(x0 + d * 27, -60, 14, 13, { fill: hair, filter: volume(3, 3, 0.4) }),
                    path(`M${x0 + d * 16} -50q${d * 14} 8 ${d * 26} -4`, { fill: 'none', stroke: cloth, strokeWidth: 4 }),
                ]),
                hairCap,
                flower(x0 - 26, -48, 7, look.flower ?? '#e0526a'),
            ],
        }),
        ponytail: () => ({
            behind: path(
                smooth([
                    [x0 - 6, -72],
                    [x0 - 40, -78],
                    [x0 - 66, -40],
                    [x0 - 64, 20],
                    [x0 - 78, 60],
                    [x0 - 46, 36],
                    [x0 - 40, -20],
                    [x0 - 18, -50],
                ]),
                { fill: hair, stroke: ink, strokeWidth: 1, filter: volume(5, 4, 0.4) },
            ),
            over: [
                hairCap,
                bun(-62, 10),
                coronet,
                band(-32, -26, w + 2, w + 2, linear([lighter(cloth, 0.3), darker(cloth, 0.2)])),
                gem(xf, -25, 3),
            ],
        }),
    };
    const worn = hats[look.bald ? 'bun' : hat]();
    const locks =
        woman &&
        hat !== 'hood' &&
        strands(
            [-1, 1].flatMap((d) =>
                [0, 1].map((i) => [
                    d < 0
                        ? [P(-w + 2, -20, 4), P(-w - 2, 8, 0), P(-w + 1 + i * 2, 40 + i * 8, 2)]
                        : [P(w - 4, -20, 12), P(w - 2, 6, 10), P(w - 4 - i, 34 + i * 8, 10)],
                    4,
                ]),
            ),
            { fill: hair },
        );
    const under = hat === 'hood' ? [hairCap] : [];
    return {
        behind: worn.behind ?? [],
        front: [
            ear,
            face,
            under,
            lines,
            nose,
            mouth,
            [1, -1].map((d) => {
                const [x, y] = P(d * 15, 3); // large enough to be met on a small portrait
                const large = woman ? 1.12 : 1.2;
                return group(eye(d), { transform: `translate(${x} ${y}) scale(${large}) translate(${-x} ${-y})` });
            }),
            eyebrow(1),
            eyebrow(-1),
            growth.length > 0 && group(growth),
            !look.bald && worn.over,
            locks,
        ],
    };
}

function ribbonLike(points, widths) {
    const sides = [[], []];
    points.forEach(([x, y], i) => {
        const [a, b] = [points[Math.max(0, i - 1)], points[Math.min(points.length - 1, i + 1)]];
        const far = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
        const [nx, ny] = [-(b[1] - a[1]) / far, (b[0] - a[0]) / far];
        sides[0].push([x + (nx * widths[i]) / 2, y + (ny * widths[i]) / 2]);
        sides[1].unshift([x - (nx * widths[i]) / 2, y - (ny * widths[i]) / 2]);
    });
    return smooth([...sides[0], ...sides[1]]);
}
export { ribbonLike };
