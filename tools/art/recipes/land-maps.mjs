// The maps: what can stand on them, and the silver-mine war.

import { darker, lighter } from '../lib/palette.mjs';
import { circle, ellipse, line, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { edge, fire, flag, hall, plain, poly, rampart, royal, shady, sunny, tent, thatch, tower, tree } from './buildings-parts.mjs';
import { cityOf, fence, fields, scaffold, ship, sites } from './buildings.mjs';
import { works } from './harvest.mjs';
import { chance, ink, strands, stroke } from './heroes-brush.mjs';
import { ground, grow, levelled, mood, mountain, scatter, standing, strew } from './land.mjs';

const bird = (x, y, s = 1) => [
    stroke(
        [
            [x - 26 * s, y - 6 * s],
            [x - 12 * s, y - 10 * s],
            [x, y],
            [x + 14 * s, y - 12 * s],
            [x + 28 * s, y - 8 * s],
        ],
        7 * s,
        { colour: '#fbfaf4' },
    ),
    stroke(
        [
            [x - 26 * s, y - 6 * s],
            [x - 18 * s, y - 8 * s],
        ],
        5 * s,
        { colour: ink },
    ),
    stroke(
        [
            [x + 20 * s, y - 10 * s],
            [x + 28 * s, y - 8 * s],
        ],
        5 * s,
        { colour: ink },
    ),
    stroke(
        [
            [x - 3 * s, y],
            [x + 10 * s, y + 2 * s],
            [x + 22 * s, y + 1 * s],
        ],
        5 * s,
        { colour: '#fbfaf4' },
    ),
    circle(x + 22 * s, y + 1 * s, 2 * s, { fill: '#d8342a' }),
];

/** A wall of rock: upright slabs of uneven height, grass on top. */
function cliff(x, y, w, h, colour, grass = '#8f9a5a') {
    const random = chance(Math.round(w * 3 + h * 7));
    const count = Math.max(5, Math.round(w / 15));
    const tops = Array.from({ length: count + 1 }, (_, i) => {
        const t = i / count;
        return [
            x + (t - 0.5) * w * 0.92,
            y - h * (0.5 + 0.5 * Math.sin(Math.PI * (0.12 + t * 0.76)) ** 0.7) + random(-0.07, 0.07) * h,
        ];
    });
    const feet = tops.map(([tx], i) => [x + (tx - x) * 1.1, y + (i % 2 ? 3 : -2) - Math.abs(i / count - 0.5) * h * 0.1]);
    const d = (points) => points.map(([a, b], i) => `${i ? 'L' : 'M'}${a.toFixed(1)} ${b.toFixed(1)}`).join('');
    const whole = `${d([...tops, ...[...feet].reverse()])}Z`;
    return [
        ellipse(x + 8, y, w * 0.58, h * 0.12, { fill: '#1a120c', opacity: 0.28 }),
        path(whole, {
            fill: linear([lighter(colour, 0.2), colour, darker(colour, 0.35)]),
            stroke: ink,
            strokeWidth: 2,
            strokeLinejoin: 'round',
        }),
        tops.slice(0, -1).map((top, i) => {
            const next = tops[i + 1],
                k = [0.34, -0.22, 0.12, -0.36, 0.02][(i + Math.round(h)) % 5] - (i / count) * 0.22;
            return path(`${d([top, next, feet[i + 1], feet[i]])}Z`, {
                fill: k > 0 ? '#fff0d4' : '#1a100c',
                opacity: Math.abs(k),
            });
        }),
        strands(
            tops.slice(1, -1).flatMap(([a, b], i) => [
                [[[a, b + 4], [a + random(-3, 3), (b + y) / 2], feet[i + 1]], 2.6],
                [
                    [
                        [a + 6, b + h * random(0.2, 0.5)],
                        [a + 8, b + h * 0.6],
                        [a + 5, b + h * 0.72],
                    ],
                    2,
                ],
            ]),
            { fill: ink, opacity: 0.55 },
        ),
        path(`${d(tops)}${d([...tops].reverse().map(([a, b], i) => [a, b + (i % 2 ? 9 : 4)])).replace('M', 'L')}Z`, {
            fill: linear([lighter(grass, 0.2), darker(grass, 0.2)]),
            stroke: ink,
            strokeWidth: 0.8,
        }),
        [0.2, 0.72].map((t) => {
            const k = tops[Math.round(t * count)];
            return tree(k[0], k[1] + 5, h * 0.26 + 8, { kind: 'pine', leaf: 'dark' });
        }),
    ];
}

// What can stand on a map; each is drawn about (0, 0), its foot, some 100 pixels wide.
const things = {
    town: ({ style = plain, k = -1 }) => placed(0, -28, cityOf(style, k)),
    hall: ({ style = plain, tiers = 0, glow }) =>
        placed(0, -26, hall({ a: -26, b: -20, w: 52, d: 34, h: 15, rise: 15 }, style, { tiers, glow })),
    pagoda: ({ style = plain, tiers = 3 }) =>
        placed(
            0,
            -14,
            hall({ a: -13, b: -13, w: 26, d: 26, base: 4, h: 13, rise: 13 }, style, {
                tiers,
                pillars: 2,
                side: 2,
                over: 6,
                step: 0.18,
                upper: 0.8,
            }),
        ),
    temple: ({ style = plain }) => [
        rockBase(0, 0, 92, 40),
        placed(
            0,
            -40,
            hall({ a: -16, b: -12, w: 30, d: 22, base: 3, h: 10, rise: 11 }, style, { pillars: 3, side: 2, stairs: false }),
        ),
    ],
    hut: ({ style = thatch }) =>
        placed(
            0,
            -12,
            hall({ a: -12, b: -10, w: 24, d: 18, base: 1, h: 10, rise: 12 }, style, {
                pillars: 2,
                side: 2,
                stairs: false,
                over: 4,
            }),
        ),
    burning: ({ style = thatch }) => [
        placed(
            0,
            -12,
            hall(
                { a: -12, b: -10, w: 24, d: 18, base: 1, h: 10, rise: 12 },
                { ...style, roof: '#5a4638' },
                { pillars: 2, side: 2, stairs: false, over: 4 },
            ),
        ),
        fire(-2, -22, 17),
        fire(15, -12, 10),
    ],
    camp: ({ colour = '#c8372a', flag: banner = colour }) => [
        tent(-20, -16, 15, colour),
        tent(16, -22, 14, colour),
        tent(-4, 8, 17, colour),
        flag(26, 4, 0, 40, banner),
        flag(-34, 10, 0, 36, banner),
        fence(-30, 26, 56),
    ],
    walls: ({ style = plain }) =>
        placed(0, -14, [
            tower(-46, -8, 13, 18, style),
            rampart(-33, -4, 72, 'a', style, { h: 16, gate: 0.5 }),
            tower(39, -8, 13, 18, style),
        ]),
    cityWall: ({ style = plain, long = 1300, gap = 163 }) => [
        rect(-long / 2, -46, long, 46, { fill: linear([sunny(style.stone, 0.16), shady(style.stone, 0.24)]), ...edge }),
        path(
            Array.from(
                { length: 6 },
                (_, r) =>
                    `M${-long / 2} ${-39 + r * 7.4}h${long}${Array.from({ length: Math.floor(long / 18) }, (__, i) => `M${-long / 2 + i * 18 + (r % 2) * 9} ${-39 + r * 7.4}v7.4`).join('')}`,
            ).join(''),
            { fill: 'none', stroke: darker(style.stone, 0.45), strokeWidth: 0.8, opacity: 0.7 },
        ),
        path(Array.from({ length: Math.floor(long / 13) }, (_, i) => `M${-long / 2 + i * 13} -46v-7h8v7z`).join(''), {
            fill: lighter(style.stone, 0.08),
            ...edge,
        }),
        Array.from({ length: Math.round(long / gap) + 1 }, (_, i) => {
            const x = -long / 2 + i * gap,
                main = i === Math.round(long / gap / 2);
            const s = main ? 1.5 : 1;
            const courses = Array.from({ length: 7 }, (_, r) => `M-23 ${-9 - r * 9}h46${[-14, 2, 16].map((p) => `M${p + (r % 2) * 6} ${-9 - r * 9}v9`).join('')}`);
            return placed(
                x,
                4,
                [
                    path('M23 -42L40 -30V-4H23Z', { fill: '#14122a', opacity: 0.3 }), // its shadow on the wall
                    rect(-23, -66, 46, 66, {
                        fill: linear([sunny(style.stone, 0.3), sunny(style.stone, 0.1), shady(style.stone, 0.34)], 0),
                        ...edge,
                    }),
                    path(courses.join(''), { fill: 'none', stroke: shady(style.stone, 0.6), strokeWidth: 0.7, opacity: 0.45 }),
                    rect(-23, -66, 46, 7, { fill: '#14122a', opacity: 0.3 }),
                    main && path('M-11 0V-22A11 12 0 0 1 11 -22V0Z', { fill: '#24150f', ...edge }),
                    rect(-19, -82, 38, 17, { fill: style.wall, ...edge }),
                    [-18, -9, 0, 9, 18].map((p) => rect(p - 1.4, -82, 2.8, 17, { fill: style.pillar })),
                    rect(-19, -82, 38, 8, { fill: '#14122a', opacity: 0.34 }),
                    path('M-36 -78C-24 -82 -18 -92 -15 -102H15C18 -92 24 -82 36 -78C20 -74 -20 -74 -36 -78Z', {
                        fill: linear([sunny(style.roof, 0.45), sunny(style.roof, 0.12), shady(style.roof, 0.45)], 20),
                        ...edge,
                    }),
                    path('M-10 -100L-17 -79M-4 -101L-6 -77M4 -101L6 -77M10 -100L17 -79', {
                        stroke: darker(style.roof, 0.5),
                        strokeWidth: 1,
                    }),
                    path('M-17 -102H17', { stroke: style.ridge, strokeWidth: 4, strokeLinecap: 'round' }),
                ],
                { scale: s },
            );
        }),
    ],
    watch: ({ colour }) => placed(0, 0, scaffold(0, 0, colour), { scale: 1.5 }),
    flag: ({ colour = '#e8b422', tall = 46 }) => [
        ellipse(0, 0, 12, 4, { fill: '#000', opacity: 0.25 }),
        flag(0, 0, 0, tall, colour, { wide: 20 }),
    ],
    flags: ({ colour = '#e8b422' }) =>
        [-26, 0, 24].map((x, i) => placed(x, i * 5 - 6, flag(0, 0, 0, 42 + i * 5, colour, { wide: 17 }))),
    ship: () => placed(0, -8, ship(0, 0, 1.1)),
    mountain: ({ w = 200, h = 150, ...look }) => mountain(0, 0, w, h, look),
    range: ({ w = 150, h = 110, ...look }) => [
        mountain(-w * 0.5, -8, w * 0.85, h * 0.8, { ...look, seed: 3 }),
        mountain(w * 0.5, -6, w * 0.9, h * 0.72, { ...look, seed: 5 }),
        mountain(0, 0, w, h, look),
    ],
    cliff: ({ w = 150, h = 76, colour = '#a8845c' }) => cliff(0, 0, w, h, colour),
    rock: ({ w = 60, h = 50, ...look }) => rockBase(0, 0, w, h, look),
    fields: ({ colours = ['#e0b43a', '#d4a02c', '#c8b048'] }) => placed(0, -24, fields(-38, -28, 78, 54, colours, 3, 4)),
    fire: ({ size = 26 }) => fire(0, 0, size),
    bridge: ({ broken, colour = '#a09a8c' }) =>
        [0, 1, 2, 3, 4, 5, 6].map((i) =>
            broken && (i === 3 || i === 4)
                ? ''
                : placed(-66 + i * 22, 0, [
                      path('M-11 -18Q0 -25 11 -18V-8Q0 -15 -11 -8Z', {
                          fill: linear([lighter(colour, 0.25), darker(colour, 0.2)]),
                          ...edge,
                      }),
                      path('M-11 -8Q0 -15 11 -8V6H5C5 -4 -5 -4 -5 6H-11Z', { fill: darker(colour, 0.3), ...edge }),
                  ]),
        ),
    boats: () => [placed(-30, -2, ship(0, 0, 0.55)), placed(34, 4, ship(0, 0, 0.5))],
    crane: () => [bird(-30, -40, 0.9), bird(26, -66, 0.7), bird(44, -22, 0.6)],
    orchard: () =>
        [-40, -16, 8, 32].flatMap((x) =>
            [0, 1].map((r) => {
                const [px, py] = [x + r * 12, r * 14 - 14];
                return [
                    tree(px, py, 32, { leaf: 'green' }),
                    [
                        [-6, -18],
                        [4, -22],
                        [7, -14],
                        [-2, -13],
                    ].map(([a, b]) => circle(px + a, py + b, 2, { fill: '#ff9a2a', stroke: '#8a3a0c', strokeWidth: 0.5 })),
                ];
            }),
        ),
    grove: ({ kind, leaf, size = 38 }) =>
        [
            [-30, -6],
            [-8, -14],
            [16, -8],
            [-18, 4],
            [6, 6],
            [30, 2],
        ].map(([x, y]) => tree(x, y, size, { kind, leaf })),
    willows: () =>
        [
            [-28, 0],
            [4, -8],
            [32, 4],
        ].map(([x, y]) => tree(x, y, 54, { kind: 'willow' })),
    palace: ({ burnt, style = royal }) => [
        placed(0, -40, [
            rampart(-54, -34, 108, 'a', style, { h: 12 }),
            hall({ a: -36, b: -22, w: 74, d: 40, base: 8, h: 16, rise: 18 }, burnt ? { ...style, roof: '#6a5a48' } : style, {
                tiers: 1,
                pillars: 5,
                side: 3,
            }),
        ]),
        burnt && [fire(-24, -60, 22), fire(22, -76, 26), fire(44, -32, 16)],
    ],
    silver: () => placed(0, -24, sites.mine()),
    ...works,
    turf: ({ seed = 1, w = 960, h = 430, leaf = '#5c7a34', stone = '#9a958a', flower, arrows = 0 }) => {
        // What grows and lies on a field, larger towards the viewer.
        const random = chance(seed);
        // In clumps, and mostly at the sides: the armies have trodden down the middle.
        const clumps = Array.from({ length: 17 }, (_, i) => {
            const near = (i + random(0.2, 0.9)) / 17,
                side = random(0, 1) ** 1.7 * 0.5;
            return [w * (i % 2 ? 1 - side : side), near ** 1.25];
        });
        const spots = Array.from({ length: 150 }, (_, i) => {
            const [x, near] = clumps[i % clumps.length];
            const spot = i % 6 ? [x + random(-1, 1) * (26 + 70 * near), near + random(-0.03, 0.03)] : [random(0, w), random() ** 1.3];
            return [spot[0], Math.min(1, Math.max(0, spot[1])), random(), random()];
        });
        return spots
            .sort((a, b) => a[1] - b[1])
            .map(([x, near, kind, turn], i) => {
                const look = { scale: (0.3 + near * 1.05) * (0.75 + turn * 0.5), opacity: 0.9 };
                const y = 14 + near * h;
                if (i % 40 < arrows)
                    return placed(
                        x,
                        y,
                        [
                            ellipse(4, 1, 12, 3, { fill: '#000', opacity: 0.25 }),
                            line(0, 0, -14, -34, { stroke: '#94703f', strokeWidth: 2.2 }),
                            path('M-14 -34L-20 -40M-12 -29L-18 -35M-14 -34L-11 -42M-12 -29L-9 -37', {
                                stroke: '#e8dcc0',
                                strokeWidth: 2,
                            }),
                        ],
                        look,
                    );
                if (kind > 0.78)
                    return placed(
                        x,
                        y,
                        [
                            ellipse(3, 3, 17, 5, { fill: '#000', opacity: 0.28 }),
                            [
                                [-6, 0, 8],
                                [6, 2, 6],
                                [turn * 20 - 10, 5, 3],
                            ].map(([a, b, r]) =>
                                ellipse(a, b - r * 0.4, r, r * 0.72, {
                                    fill: linear([lighter(stone, 0.35), stone, darker(stone, 0.45)], 60),
                                    stroke: darker(stone, 0.65),
                                    strokeWidth: 0.8,
                                }),
                            ),
                        ],
                        look,
                    );
                const blades = Array.from({ length: 9 }, (_, k) => {
                    const way = (k - 4) * 3.4 + turn * 5;
                    return [
                        [
                            [(k - 4) * 1.7, 0],
                            [(k - 4) * 2 + way * 0.3, -9 - (k % 3) * 3],
                            [way * 1.25, -15 - ((k * 5) % 4) * 3],
                        ],
                        2.6,
                    ];
                });
                return placed(
                    x,
                    y,
                    [
                        ellipse(0, 1, 13, 3.4, { fill: '#000', opacity: 0.22 }),
                        strands(blades, { fill: darker(leaf, 0.35) }),
                        strands(
                            blades.filter((_, k) => k % 2),
                            { fill: lighter(leaf, 0.22) },
                        ),
                        flower &&
                            kind < 0.2 &&
                            [-5, 4, 0].map((a, k) =>
                                circle(a, -12 - k * 4, 2.2, { fill: flower, stroke: '#5a3a1c', strokeWidth: 0.4 }),
                            ),
                    ],
                    look,
                );
            });
    },
    // Where an army has come: two ruts from the viewer into the distance, and hoofs between them.
    tracks: ({ to = [0, -440], bend = 0, wide = 46, colour = '#3c2c18' }) => {
        const at = (t, out) => {
            const far = 1 - (1 - t) ** 1.7; // steps grow shorter with the distance
            const [x, y] = [to[0] * far + bend * Math.sin(far * Math.PI), to[1] * far];
            return [x + out * wide * (1 - far * 0.93), y];
        };
        const steps = Array.from({ length: 25 }, (_, i) => i / 24);
        const rut = (out, thick) => {
            const sides = [steps.map((t) => at(t, out - thick)), steps.map((t) => at(t, out + thick)).reverse()].flat();
            return `M${sides.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}Z`;
        };
        const random = chance(Math.round(Math.abs(to[0] + bend)));
        return [
            path(rut(0, 1.5), { fill: colour, opacity: 0.1 }),
            [-1, 1].map((side) => [
                path(rut(side, 0.2), { fill: colour, opacity: 0.3 }),
                path(rut(side * 1.2, 0.05), { fill: '#fff', opacity: 0.16 }),
            ]),
            Array.from({ length: 46 }, (_, i) => {
                const t = i / 46;
                const [x, y] = at(t, random(-0.7, 0.7));
                const size = 7 * (1 - t) ** 1.7 + 0.8;
                return ellipse(x, y, size, size * 0.5, { fill: colour, opacity: 0.3 });
            }),
        ];
    },
    smoke: ({ colour = '#5c5650', tall = 150, way = 1 }) =>
        Array.from({ length: 16 }, (_, i) => {
            const t = i / 15;
            const r = 5 + t * 26;
            return ellipse(way * (t * t * 70 + Math.sin(i * 1.9) * 5), -t * tall, r * 1.15, r * 0.8, {
                fill: radial([
                    [0, colour, 0.75 * (1 - t * 0.8)],
                    [0.6, colour, 0.5 * (1 - t * 0.8)],
                    [1, colour, 0],
                ]),
            });
        }),
    // A river across the whole field, far from the viewer.
    stream: ({ colours = ['#dcecee', '#7fb4c4', '#3f7f9c'], tall = 34, bank = '#6f8a4a' }) => {
        const random = chance(9);
        const shore = (y, rough) =>
            Array.from({ length: 25 }, (_, i) => `${-500 + i * 42} ${(y + random(-rough, rough)).toFixed(1)}`).join('L');
        return [
            path(`M${shore(0, 1.2)}L520 ${tall}L${shore(tall, 3).split('L').reverse().join('L')}Z`, {
                fill: linear(colours),
                stroke: darker(bank, 0.35),
                strokeWidth: 2,
            }),
            strands(
                Array.from({ length: 60 }, () => {
                    const [x, far] = [random(-480, 480), random()];
                    const [y, long] = [4 + far * (tall - 9), 8 + far * 22];
                    return [
                        [
                            [x, y],
                            [x + long / 2, y - 1],
                            [x + long, y],
                        ],
                        0.8 + far,
                    ];
                }),
                { fill: '#f4fbfb', opacity: 0.75 },
            ),
        ];
    },
    granary: ({ burns = true }) => [placed(-26, 0, fireDrum(false)), placed(22, 4, fireDrum(burns))],
};
function rockBase(x, y, w, h, { colour = '#8f8a78' } = {}) {
    return cliff(x, y, w, h, colour);
}
const fireDrum = (lit) => [
    path('M-15 0V-24H15V0A15 7 0 0 1 -15 0Z', { fill: linear(['#e0c08a', '#8a6234'], 0), ...edge }),
    path('M-20 -22C-10 -34 -4 -40 0 -44C4 -40 10 -34 20 -22A20 8 0 0 1 -20 -22Z', {
        fill: linear(['#b08a50', '#5a3a1c'], 0),
        ...edge,
    }),
    lit && fire(0, -28, 19),
];

export const thing = ([name, x, y, scale = 1, look = {}]) => [y, placed(x, y, things[name](look), { scale })];

/** Snow or rain over a whole page. */
export function weather(w, h, kind, seed = 2) {
    const random = chance(seed);
    return kind === 'snow'
        ? Array.from({ length: 260 }, () =>
              circle(random(0, w), random(0, h), random(0.8, 2.8), { fill: '#fff', opacity: random(0.4, 0.9) }),
          )
        : path(
              Array.from({ length: 420 }, () => {
                  const [x, y] = [random(0, w), random(0, h)];
                  return `M${x.toFixed(0)} ${y.toFixed(0)}l-5 17`;
              }).join(''),
              { stroke: '#dcecf4', strokeWidth: 1.1, opacity: 0.42 },
          );
}

// ---- the silver-mine war -------------------------------------------------------------------------------------------

/** A plain on which things stand in slanting rows; `spots` are their middles from the bottom left. */
export function lattice({
    w,
    h,
    spots,
    colours,
    patches,
    pad,
    trees,
    waters = [],
    features = [],
    seed = 3,
    hills = 0.8,
    roads = [],
    sky = {},
    size = 44,
}) {
    const places = spots.map(([x, y]) => [x, h - y]);
    const calm = levelled(places, 130, 84);
    const base = ground({ w, h, seed, size: 120, colours, patches, waters, calm, hills, roads });
    const free = (x, y) =>
        base.wet(x, y) > 18 &&
        !places.some(([a, b]) => Math.abs(x - a) < 76 && y > b - 62 && y < b + 62) &&
        base.trodden(x, y) > 16;
    return picture(w, h, [
        base.image,
        places.map(([x, y]) =>
            path(
                poly([
                    [x - 104, y + 6],
                    [x, y - 44],
                    [x + 104, y + 6],
                    [x, y + 56],
                ]),
                { fill: pad, opacity: 0.5, stroke: darker(pad, 0.35), strokeWidth: 2 },
            ),
        ),
        standing([
            ...grow(scatter(w, h, trees.count, free, seed), size, (x, y, k) => trees.kinds[Math.floor(k * trees.kinds.length)]),
            ...strew(scatter(w, h, trees.rocks ?? 50, free, seed + 3), 26, { colour: colours[3] }),
            ...features.map(thing),
        ]),
        mood(w, h, sky),
    ]);
}
