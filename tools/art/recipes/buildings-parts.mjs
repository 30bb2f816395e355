// A building kit: walls, curved roofs, towers, tents, trees and rocks, seen from above at an angle.
//
// The ground has two axes: `a` runs to the lower right, `b` to the lower left; heights go up. A wall that faces `b` looks to the left
// and is in the light, one that faces `a` looks to the right and lies in shade.

import { darker, gold, lighter, mix } from '../lib/palette.mjs';
import { circle, element, ellipse, filter, group, line, linear, path, radial } from '../lib/svg.mjs';
import { chance, ink, ribbon, smooth, strands, stroke } from './heroes-brush.mjs';

export const at = (a, b, h = 0) => [(a - b) * 0.9, (a + b) * 0.46 - h * 0.95];
const n = (value) => value.toFixed(1);
const poly = (points) => `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}Z`;
const open = (points) => `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}`;
const edge = { stroke: ink, strokeWidth: 0.9, strokeLinejoin: 'round' };

// The sun is warm; where it doesn't come, things take the colour of the sky. Neither takes a colour's strength away.
const inLight = (colour, by) =>
    '#' +
    [1.12, 1, 0.76]
        .map((tint, k) => parseInt(colour.slice(1 + 2 * k, 3 + 2 * k), 16) * (1 + by * tint))
        .map((value) => Math.round(Math.min(255, value)).toString(16).padStart(2, '0'))
        .join('');
export const sunny = (colour, by) => inLight(colour, by);
export const shady = (colour, by) => inLight(colour, -by);

/** The look of the three kingdoms' houses, and a few more. */
export const styles = [
    {
        roof: '#3f6ea8',
        ridge: '#c2d2e2',
        wall: '#d9d2c2',
        wood: '#5c3b2a',
        pillar: '#3c4f70',
        stone: '#a6a196',
        trim: gold.mid,
        flag: '#3a6fc0',
    },
    {
        roof: '#3c8f56',
        ridge: '#cfe0a4',
        wall: '#e6d6ae',
        wood: '#7a4e2a',
        pillar: '#8a4a24',
        stone: '#a39a80',
        trim: gold.mid,
        flag: '#3c9a50',
    },
    {
        roof: '#bd4730',
        ridge: '#f2c98a',
        wall: '#f4ece0',
        wood: '#6a2c1e',
        pillar: '#a32a1e',
        stone: '#b0a598',
        trim: gold.light,
        flag: '#c83d2b',
    },
];
export const plain = {
    roof: '#6d6258',
    ridge: '#b8aa94',
    wall: '#d6c7a6',
    wood: '#5a3d28',
    pillar: '#5a3424',
    stone: '#9a9284',
    trim: '#a88a54',
    flag: '#d8a82c',
};
export const royal = {
    roof: '#d9a02c',
    ridge: '#fff0b0',
    wall: '#f0e2c4',
    wood: '#7a241a',
    pillar: '#b02a1e',
    stone: '#d4ccbc',
    trim: gold.light,
    flag: '#e8b93c',
};
export const thatch = {
    roof: '#c49a52',
    ridge: '#8a6228',
    wall: '#b98f58',
    wood: '#6a4626',
    pillar: '#6a4626',
    stone: '#8f8468',
    trim: '#8a6228',
    flag: '#d0602a',
};

let isNight = false;
const shining = '#ff00ff'; // no other thing has this colour

/** What shines by night in the things that `draw` draws, and nothing else of them. What stands before a light hides it. */
export function lightsOf(draw) {
    isNight = true;
    const things = draw();
    isNight = false;
    const kept = '2.2 -4.4 2.2 0 -1.7'; // red and blue without green
    return group(things, {
        filter: filter(
            [
                element('feColorMatrix', { in: 'SourceGraphic', values: `0 0 0 0 1 0 0 0 0 0.82 0 0 0 0 0.42 ${kept}`, result: 'panes' }),
                element('feGaussianBlur', { in: 'panes', stdDeviation: 4, result: 'soft' }),
                element('feColorMatrix', { in: 'soft', values: '0 0 0 0 1 0 0 0 0 0.58 0 0 0 0 0.18 0 0 0 2.4 0', result: 'glow' }),
                element('feMerge', {}, ['glow', 'panes'].map((of) => element('feMergeNode', { in: of }))),
            ],
            0.1,
        ),
    });
}
/** Light that falls on the ground. */
export const pool = (x, y, wide, strength = 0.5) =>
    ellipse(x, y, wide, wide / 2, {
        fill: radial([
            [0, '#ffb45a', strength],
            [0.5, '#ff9a3a', strength * 0.42],
            [1, '#ff8a2a', 0],
        ]),
    });
/** The colour of something that shines by night, if it is on. */
export const lit = (colour, isOn = true) => (isNight ? (isOn ? shining : '#000000') : colour);

/** A point on a wall: `side` 'b' or 'a', u along it from left to right, v up. */
const wallPoint = ({ a, b, w, d, z = 0 }, side, u, v) =>
    side === 'b' ? at(a + w * u, b + d, z + v) : at(a + w, b + d * (1 - u), z + v);
const panel = (box, side, u0, u1, v0, v1) =>
    poly([
        wallPoint(box, side, u0, v0),
        wallPoint(box, side, u1, v0),
        wallPoint(box, side, u1, v1),
        wallPoint(box, side, u0, v1),
    ]);

/** A block; `colour` of its lit wall. */
export function block(box, colour, { top = sunny(colour, 0.26), courses = 0, outline = edge } = {}) {
    const { a, b, w, d, h, z = 0 } = box;
    const lines = (side) =>
        Array.from({ length: Math.max(0, Math.floor(h / courses)) }, (_, i) =>
            open([wallPoint(box, side, 0, (i + 1) * courses), wallPoint(box, side, 1, (i + 1) * courses)]),
        ).join('') +
        Array.from({ length: Math.max(0, Math.floor(h / courses)) }, (_, i) => {
            const many = Math.max(1, Math.round((side === 'b' ? w : d) / (courses * 2.4)));
            return Array.from({ length: many }, (_, k) =>
                open([
                    wallPoint(box, side, (k + (i % 2) / 2) / many, i * courses),
                    wallPoint(box, side, (k + (i % 2) / 2) / many, Math.min(h, (i + 1) * courses)),
                ]),
            ).join('');
        }).join('');
    return [
        path(panel(box, 'b', 0, 1, 0, h), { fill: linear([sunny(colour, 0.24), sunny(colour, 0.04)]), ...outline }),
        path(panel(box, 'a', 0, 1, 0, h), { fill: linear([shady(colour, 0.36), shady(colour, 0.5)]), ...outline }),
        courses > 0 && [
            path(lines('b'), { fill: 'none', stroke: darker(colour, 0.45), strokeWidth: 0.6, opacity: 0.7 }),
            path(lines('a'), { fill: 'none', stroke: darker(colour, 0.65), strokeWidth: 0.6, opacity: 0.7 }),
        ],
        path(poly([at(a, b, z + h), at(a + w, b, z + h), at(a + w, b + d, z + h), at(a, b + d, z + h)]), {
            fill: top,
            ...outline,
        }),
    ];
}

/**
 * A roof with hollow slopes and raised corners over a box, from height z; `rise` to the ridge. `upper` is the box that grows out of its
 * middle, if it is the lower roof of a tower; else it ends in a ridge (or a point, for a square one).
 */
export function roof(
    { a, b, w, d },
    z,
    rise,
    style,
    { over = 6, lift = 4, upper, ribs = 3.2, gable = 0.32, finial = true } = {},
) {
    const [A0, A1, B0, B1] = [a - over, a + w + over, b - over, b + d + over];
    const wide = w >= d;
    const short = Math.min(w, d) / 2 + over;
    const inset = short * (1 - gable) + over * 0;
    const I = upper
        ? [upper.a, upper.a + upper.w, upper.b, upper.b + upper.d]
        : wide
          ? [A0 + inset, Math.max(A0 + inset, A1 - inset), (B0 + B1) / 2, (B0 + B1) / 2]
          : [(A0 + A1) / 2, (A0 + A1) / 2, B0 + inset, Math.max(B0 + inset, B1 - inset)];
    const slope = (E0, E1, R0, R1) => {
        const S = (u, t) => {
            const p = [0, 1].map((k) => (R0[k] + (R1[k] - R0[k]) * u) * (1 - t) + (E0[k] + (E1[k] - E0[k]) * u) * t);
            return at(...p, z + rise * (1 - t) ** 1.45 + lift * Math.abs(2 * u - 1) ** 5 * t ** 3);
        };
        const steps = [0, 0.2, 0.4, 0.6, 0.8, 1],
            across = Array.from({ length: 13 }, (_, i) => i / 12);
        const long = Math.hypot(E1[0] - E0[0], E1[1] - E0[1]);
        const count = Math.max(3, Math.round(long / ribs));
        return {
            outline: [
                ...steps.map((t) => S(0, t)),
                ...across.map((u) => S(u, 1)),
                ...[...steps].reverse().map((t) => S(1, t)),
                ...[...across].reverse().map((u) => S(u, 0)),
            ],
            ribs: Array.from({ length: count - 1 }, (_, i) => open(steps.map((t) => S((i + 1) / count, t)))).join(''),
            rows: [0.35, 0.62, 0.85].map((t) => open(across.map((u) => S(u, t)))).join(''),
            eave: across.map((u) => S(u, 1)),
            hip: steps.map((t) => S(0, t)),
            hip2: steps.map((t) => S(1, t)),
            ridge: [S(0, 0), S(1, 0)],
        };
    };
    const [a0, a1, b0, b1] = I;
    const back = [slope([A0, B0], [A1, B0], [a0, b0], [a1, b0]), slope([A0, B0], [A0, B1], [a0, b0], [a0, b1])];
    const left = slope([A0, B1], [A1, B1], [a0, b1], [a1, b1]),
        right = slope([A1, B1], [A1, B0], [a1, b1], [a1, b0]);
    const tiles = (s, [high, middle, low], shine) => [
        path(poly(s.outline), { fill: linear([high, middle, low]), ...edge }),
        path(s.ribs, { fill: 'none', stroke: shady(low, 0.5), strokeWidth: 0.8, opacity: 0.7 }),
        path(s.ribs, {
            fill: 'none',
            stroke: sunny(high, 0.4),
            strokeWidth: 0.7,
            opacity: shine,
            transform: 'translate(-0.9 -0.3)',
        }),
        path(s.rows, { fill: 'none', stroke: shady(low, 0.5), strokeWidth: 0.5, opacity: 0.4 }),
        path(open(s.eave), { fill: 'none', stroke: ink, strokeWidth: 2.6, strokeLinecap: 'round' }),
        path(open(s.eave), { fill: 'none', stroke: style.ridge, strokeWidth: 1.3, strokeLinecap: 'round' }),
    ];
    const bar = (points, width = 2) => [
        path(open(points), { fill: 'none', stroke: ink, strokeWidth: width + 1.4, strokeLinecap: 'round' }),
        path(open(points), { fill: 'none', stroke: style.ridge, strokeWidth: width, strokeLinecap: 'round' }),
    ];
    const ends = [at(a0, b0, z + rise), at(a1, b1, z + rise)];
    return [
        back.map((s) => path(poly(s.outline), { fill: darker(style.roof, 0.35), ...edge })),
        tiles(left, [sunny(style.roof, 0.25), sunny(style.roof, 0.08), shady(style.roof, 0.06)], 0.7),
        tiles(right, [shady(style.roof, 0.22), shady(style.roof, 0.38), shady(style.roof, 0.5)], 0.2),
        bar(left.hip),
        bar(right.hip2),
        bar(left.hip2, 2.3),
        !upper && [
            bar(ends, 3),
            finial &&
                ends.map(([x, y], i) =>
                    i && ends[0][0] === ends[1][0]
                        ? ''
                        : [
                              path(
                                  `M${n(x - 2.6)} ${n(y)}C${n(x - 3)} ${n(y - 5)} ${n(x)} ${n(y - 8)} ${n(x + (i ? 3 : -3))} ${n(y - 7)}C${n(x + (i ? 1 : -1))} ${n(y - 5)} ${n(x + 3)} ${n(y - 3)} ${n(x + 2.6)} ${n(y)}Z`,
                                  { fill: style.ridge, ...edge },
                              ),
                          ],
                ),
        ],
    ];
}

/** Walls with pillars, doors and windows under a roof. `doors` and `windows` count on the lit side, `side` on the other. */
export function walls(box, style, { pillars = 4, side = 3, door = true, lattice = true, sideDoor = false, glow = false } = {}) {
    const { h } = box;
    const pane = glow ? '#ffcf6a' : '#efdcae';
    const fields = (face, count, doorAt) =>
        Array.from({ length: count }, (_, i) => {
            const [u0, u1] = [(i + 0.16) / count, (i + 0.84) / count];
            const shade = face === 'a' ? 0.3 : 0;
            if (i === doorAt)
                return [
                    path(panel(box, face, u0, u1, 0, h * 0.78), { fill: lit(darker('#5a2418', shade)), ...edge }),
                    path(open([wallPoint(box, face, (u0 + u1) / 2, 0), wallPoint(box, face, (u0 + u1) / 2, h * 0.78)]), {
                        stroke: ink,
                        strokeWidth: 0.7,
                    }),
                    path(panel(box, face, u0 + (u1 - u0) * 0.12, u0 + (u1 - u0) * 0.42, h * 0.4, h * 0.7), {
                        fill: style.trim,
                        opacity: 0.7,
                    }),
                    path(panel(box, face, u0 + (u1 - u0) * 0.58, u0 + (u1 - u0) * 0.88, h * 0.4, h * 0.7), {
                        fill: style.trim,
                        opacity: 0.7,
                    }),
                ];
            return (
                lattice && [
                    path(panel(box, face, u0, u1, h * 0.28, h * 0.76), {
                        fill: lit(darker(pane, shade), (i * 5 + Math.round(box.a * 3 + box.z * 7)) % 4),
                        stroke: darker(style.wood, 0.3),
                        strokeWidth: 1.1,
                    }),
                    path(
                        [0.33, 0.66]
                            .map((t) =>
                                open([
                                    wallPoint(box, face, u0 + (u1 - u0) * t, h * 0.28),
                                    wallPoint(box, face, u0 + (u1 - u0) * t, h * 0.76),
                                ]),
                            )
                            .join('') + open([wallPoint(box, face, u0, h * 0.52), wallPoint(box, face, u1, h * 0.52)]),
                        { fill: 'none', stroke: style.wood, strokeWidth: 0.7 },
                    ),
                ]
            );
        });
    const posts = (face, count) =>
        Array.from({ length: count + 1 }, (_, i) => {
            const u = i / count;
            return [
                path(open([wallPoint(box, face, u, 0), wallPoint(box, face, u, h)]), { stroke: ink, strokeWidth: 3.6 }),
                path(open([wallPoint(box, face, u, 0), wallPoint(box, face, u, h)]), {
                    stroke: face === 'a' ? darker(style.pillar, 0.25) : lighter(style.pillar, 0.1),
                    strokeWidth: 2.3,
                }),
            ];
        });
    return [
        block(box, style.wall),
        fields('b', pillars, door ? Math.floor(pillars / 2) : -1),
        fields('a', side, sideDoor ? Math.floor(side / 2) : -1),
        [
            ['b', 1],
            ['a', 0.7],
        ].map(([face, k]) => path(panel(box, face, 0, 1, h * 0.84, h), { fill: mix(style.pillar, '#000000', 1 - k), ...edge })),
        posts('a', side),
        posts('b', pillars),
        // the shadow of the eaves
        !isNight && [0.4, 0.62].map((from) => ['a', 'b'].map((face) => path(panel(box, face, 0, 1, h * from, h), { fill: '#14122a', opacity: 0.26 }))),
    ];
}

/** The edge of ground or water that lies flat, a little round at its sides. */
export const patch = (a, b, w, d, back = 3) =>
    smooth([
        at(a, b),
        at(a + w * 0.5, b - back),
        at(a + w, b),
        at(a + w + 3, b + d * 0.5),
        at(a + w, b + d),
        at(a + w * 0.5, b + d + 3),
        at(a, b + d),
        at(a - 3, b + d * 0.5),
    ]);

/** Soft ground under a building. */
export const yard = (a, b, w, d, colour = '#b9a27c', opacity = 0.9) =>
    path(patch(a, b, w, d), {
        fill: radial(
            [
                [0, colour, opacity],
                [0.7, colour, opacity * 0.9],
                [1, colour, 0],
            ],
            { r: 0.55 },
        ),
    });

/** A cool shadow on the ground, so `long` to the right: what is low throws a short one, and none may reach its picture's edge. */
export const shade = (a, b, w, d, opacity = 0.3, long = Math.min(28, 0.6 * Math.min(w, d) + 6)) =>
    [long, long - 5].map((far) => {
        const [right, back, front] = [a + w + far, b - 4 - far * 0.3, b + d * 0.86 - far * 0.3];
        return path(
            poly([at(a + 4, b - 4), at(a + w, b - 4), at(right, back), at(right, front), at(a + w + 4, b + d + 8), at(a + 8, b + d + 8)]),
            { fill: '#1c2038', opacity: opacity * 0.62 },
        );
    });

/** A hall: a stone base, walls, a curved roof; `tiers` more storeys above. `eaves` shape the uppermost roof. */
export function hall(
    { a, b, w, d, base = 5, h = 18, rise = 17 },
    style,
    { tiers = 0, over = 7, stairs = true, step = 0.22, upper = 0.66, eaves = {}, ...look } = {},
) {
    const [pad, list] = [6, []];
    const foot = { a: a - pad, b: b - pad, w: w + 2 * pad, d: d + 2 * pad, h: base };
    if (base) list.push(block(foot, style.stone, { courses: 3.4 }));
    if (base && stairs) {
        const u = [a + w * 0.38, a + w * 0.62];
        for (let i = 3; i >= 0; i--)
            list.push(
                block(
                    { a: u[0], b: b + d + pad, w: u[1] - u[0], d: (4 - i) * 2.4, h: (base * (i + 0.5)) / 4 },
                    lighter(style.stone, 0.18),
                    { outline: { stroke: ink, strokeWidth: 0.5 } },
                ),
            );
    }
    let box = { a, b, w, d, h, z: base },
        z = base + h;
    list.push(walls(box, style, look));
    for (let tier = 0; tier < tiers; tier++) {
        const [cut, cutD] = [box.w * step, box.d * step];
        const next = {
            a: box.a + cut / 2,
            b: box.b + cutD / 2,
            w: box.w - cut,
            d: box.d - cutD,
            h: h * upper,
            z: z + rise * 0.42,
        };
        list.push(roof(box, z - 1, rise * 0.5, style, { over, upper: next }));
        list.push(walls(next, style, { ...look, door: false }));
        [box, z] = [next, next.z + next.h];
    }
    list.push(roof(box, z - 1, rise, style, { over, ...eaves }));
    return list;
}

/** A plain wall along `a` or `b` with battlements. */
export function rampart(a, b, long, side, style, { h = 16, thick = 7, gate } = {}) {
    const box = side === 'a' ? { a, b, w: long, d: thick, h } : { a, b, w: thick, d: long, h };
    const teeth = Math.max(2, Math.floor(long / 6));
    return [
        block(box, style.stone, { courses: 4 }),
        Array.from({ length: teeth }, (_, i) =>
            block(
                side === 'a'
                    ? { a: a + (i + 0.2) * (long / teeth), b: b + thick - 2, w: (long / teeth) * 0.6, d: 2, h: 3.6, z: h }
                    : { a: a + thick - 2, b: b + (i + 0.2) * (long / teeth), w: 2, d: (long / teeth) * 0.6, h: 3.6, z: h },
                lighter(style.stone, 0.08),
                { outline: { stroke: ink, strokeWidth: 0.5 } },
            ),
        ),
        gate && [
            path(panel(box, side === 'a' ? 'b' : 'a', gate - 6 / long, gate + 6 / long, 0, h * 0.72), {
                fill: '#2a1610',
                ...edge,
            }),
        ],
    ];
}

/** A square tower with a small roofed chamber. */
export const tower = (a, b, size, h, style, { rise = 10, gate, ...look } = {}) => {
    const box = { a, b, w: size, d: size, h };
    return [
        block(box, style.stone, { courses: 4.4 }),
        gate && path(panel(box, 'b', 0.32, 0.68, 0, h * 0.5), { fill: '#2a1610', ...edge }),
        walls({ a: a + 1, b: b + 1, w: size - 2, d: size - 2, h: 8, z: h }, style, { pillars: 2, side: 2, door: false, ...look }),
        roof({ a, b, w: size, d: size }, h + 7, rise, style, { over: 4, lift: 3 }),
    ];
};

export function flag(a, b, z, h, colour, { sign, wide = 13 } = {}) {
    const [x, y] = at(a, b, z);
    return [
        line(x, y, x, y - h, { stroke: ink, strokeWidth: 2.2 }),
        line(x, y, x, y - h, { stroke: '#a8733a', strokeWidth: 1.1 }),
        circle(x, y - h, 1.5, { fill: gold.light, stroke: ink, strokeWidth: 0.5 }),
        path(
            `M${n(x + 0.6)} ${n(y - h + 1)}C${n(x + wide * 0.35)} ${n(y - h - 2)} ${n(x + wide * 0.6)} ${n(y - h + 4)} ${n(x + wide)} ${n(y - h + 1)}C${n(x + wide - 2)} ${n(y - h + 5)} ${n(x + wide)} ${n(y - h + 8)} ${n(x + wide - 1)} ${n(y - h + 11)}C${n(x + wide * 0.6)} ${n(y - h + 13)} ${n(x + wide * 0.35)} ${n(y - h + 8)} ${n(x + 0.6)} ${n(y - h + 11)}Z`,
            { fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.3)], 0), ...edge },
        ),
        sign,
    ];
}

export function tent(a, b, size, colour, { trim = '#f0dca8' } = {}) {
    const [x, y] = at(a, b);
    const s = size;
    return [
        ellipse(x + s * 0.2, y + s * 0.12, s * 1.1, s * 0.4, { fill: '#1a120c', opacity: 0.3 }),
        path(
            `M${n(x - s)} ${n(y)}C${n(x - s * 0.5)} ${n(y - s * 0.55)} ${n(x - s * 0.2)} ${n(y - s * 0.9)} ${n(x)} ${n(y - s * 1.3)}C${n(x + s * 0.2)} ${n(y - s * 0.9)} ${n(x + s * 0.5)} ${n(y - s * 0.55)} ${n(x + s)} ${n(y)}C${n(x + s * 0.5)} ${n(y + s * 0.36)} ${n(x - s * 0.5)} ${n(y + s * 0.36)} ${n(x - s)} ${n(y)}Z`,
            { fill: linear([sunny(colour, 0.45), colour, shady(colour, 0.5)], 0), ...edge },
        ),
        path(
            `M${n(x)} ${n(y - s * 1.25)}L${n(x - s * 0.52)} ${n(y + s * 0.23)}M${n(x)} ${n(y - s * 1.25)}L${n(x + s * 0.55)} ${n(y + s * 0.22)}`,
            { stroke: darker(colour, 0.5), strokeWidth: 0.9, fill: 'none' },
        ),
        path(
            `M${n(x - s * 0.02)} ${n(y - s * 0.75)}L${n(x - s * 0.24)} ${n(y + s * 0.27)}L${n(x + s * 0.2)} ${n(y + s * 0.27)}Z`,
            { fill: '#24150f', ...edge },
        ),
        path(
            `M${n(x - s)} ${n(y)}C${n(x - s * 0.5)} ${n(y + s * 0.36)} ${n(x + s * 0.5)} ${n(y + s * 0.36)} ${n(x + s)} ${n(y)}`,
            { fill: 'none', stroke: trim, strokeWidth: 1.4 },
        ),
        circle(x, y - s * 1.3, 1.6, { fill: gold.light, ...edge }),
    ];
}

// ---- what grows and lies about ------------------------------------------------------------------------------------

const leaves = {
    green: '#5c8a3c',
    dark: '#3a6a3c',
    autumn: '#cf7a2c',
    gold: '#d9a83a',
    peach: '#f0a0b4',
    snow: '#dfe8ea',
    jungle: '#3f8a4a',
    grey: '#7d8a78',
    blue: '#4a6a8a',
    red: '#b8402c',
};

/** A tree that stands on (x, y) of the screen, `size` high; kinds: round, pine, willow, bamboo, palm, bare. */
export function tree(x, y, size, { kind = 'round', leaf = 'green', seed = 1 } = {}) {
    const random = chance(Math.round(x * 13 + y * 7) + seed);
    const colour = mix(leaves[leaf], random() > 0.5 ? '#2a3a20' : '#d8c070', random(0, 0.16));
    const s = size;
    const ground = [
        ellipse(x + s * 0.32, y + s * 0.05, s * 0.4, s * 0.12, { fill: '#14163a', opacity: 0.24 }),
        ellipse(x + s * 0.14, y + s * 0.01, s * 0.24, s * 0.08, { fill: '#14163a', opacity: 0.3 }),
    ];
    const trunk = (top, width = 0.08) =>
        path(
            `M${n(x - s * width)} ${n(y)}C${n(x - s * width * 0.4)} ${n(y - s * top * 0.5)} ${n(x)} ${n(y - s * top * 0.8)} ${n(x - s * 0.02)} ${n(y - s * top)}H${n(x + s * 0.03)}C${n(x + s * 0.02)} ${n(y - s * top * 0.5)} ${n(x + s * width * 0.5)} ${n(y - s * top * 0.2)} ${n(x + s * width)} ${n(y)}Z`,
            { fill: '#5a3d28', ...edge },
        );
    const crown = (blobs) => {
        const d = (grow, dx = 0, dy = 0) =>
            blobs
                .map(([px, py, r]) => {
                    const R = r * grow * s,
                        X = x + px * s + dx * s,
                        Y = y + py * s + dy * s;
                    return `M${n(X - R)} ${n(Y)}a${n(R)} ${n(R * 0.9)} 0 1 0 ${n(2 * R)} 0a${n(R)} ${n(R * 0.9)} 0 1 0 ${n(-2 * R)} 0Z`;
                })
                .join('');
        return [
            path(d(1), { fill: shady(colour, 0.5), stroke: ink, strokeWidth: 1.4 }),
            path(d(0.97), { fill: shady(colour, 0.34) }),
            path(d(0.8, -0.02, -0.035), { fill: colour }),
            path(d(0.52, -0.055, -0.085), { fill: sunny(colour, 0.2) }),
            path(d(0.24, -0.08, -0.12), { fill: sunny(colour, 0.42), opacity: 0.8 }),
        ];
    };
    switch (kind) {
        case 'pine':
            return [
                ground,
                trunk(0.5, 0.05),
                [0, 1, 2, 3].map((i) => {
                    const w = (0.33 - i * 0.07) * s,
                        top = y - s * (0.44 + i * 0.19),
                        low = y - s * (0.14 + i * 0.185);
                    return [
                        path(
                            `M${n(x)} ${n(top - s * 0.05)}C${n(x + w * 0.35)} ${n(top + (low - top) * 0.6)} ${n(x + w * 0.7)} ${n(low)} ${n(x + w)} ${n(low + s * 0.02)}C${n(x + w * 0.4)} ${n(low + s * 0.07)} ${n(x - w * 0.4)} ${n(low + s * 0.07)} ${n(x - w)} ${n(low + s * 0.02)}C${n(x - w * 0.7)} ${n(low)} ${n(x - w * 0.35)} ${n(top + (low - top) * 0.6)} ${n(x)} ${n(top - s * 0.05)}Z`,
                            {
                                fill: linear([sunny(colour, 0.42), colour, shady(colour, 0.55)], 10),
                                stroke: ink,
                                strokeWidth: 0.8,
                            },
                        ),
                    ];
                }),
            ];
        case 'willow':
            return [
                ground,
                trunk(0.6),
                crown([
                    [0, -0.68, 0.26],
                    [-0.18, -0.58, 0.2],
                    [0.18, -0.58, 0.2],
                ]),
                strands(
                    Array.from({ length: 22 }, (_, i) => {
                        const px = x + (i / 21 - 0.5) * s * 0.86;
                        const py = y - s * (0.62 - Math.abs(i / 21 - 0.5) * 0.3);
                        return [
                            [
                                [px, py],
                                [px + random(-2, 2), py + s * 0.2],
                                [px + random(-3, 3), py + s * random(0.3, 0.46)],
                            ],
                            s * 0.035,
                        ];
                    }),
                    { fill: i2(colour) },
                ),
            ];
        case 'bamboo':
            return [
                ground,
                Array.from({ length: 6 }, (_, i) => {
                    const px = x + (i - 2.5) * s * 0.09,
                        lean = (i - 2.5) * s * 0.04,
                        top = s * random(0.8, 1.05);
                    return [
                        path(
                            ribbon(
                                [
                                    [px, y],
                                    [px + lean * 0.4, y - top * 0.5],
                                    [px + lean, y - top],
                                ],
                                [s * 0.035, s * 0.032, s * 0.02],
                            ),
                            { fill: lighter(colour, 0.25), stroke: ink, strokeWidth: 0.5 },
                        ),
                        strands(
                            Array.from({ length: 10 }, (_, k) => {
                                const t = 0.4 + k * 0.062;
                                const [qx, qy] = [px + lean * t, y - top * t];
                                const way = k % 2 ? 1 : -1;
                                return [
                                    [
                                        [qx, qy],
                                        [qx + way * s * 0.09, qy - s * 0.01],
                                        [qx + way * s * 0.15, qy + s * 0.06],
                                    ],
                                    s * 0.035,
                                ];
                            }),
                            { fill: k2(colour, i) },
                        ),
                    ];
                }),
            ];
        case 'palm':
            return [
                ground,
                path(
                    ribbon(
                        [
                            [x, y],
                            [x + s * 0.06, y - s * 0.4],
                            [x + s * 0.02, y - s * 0.78],
                        ],
                        [s * 0.09, s * 0.06, s * 0.05],
                    ),
                    { fill: '#7a5634', ...edge },
                ),
                Array.from({ length: 9 }, (_, i) => {
                    const g = (i / 8) * Math.PI;
                    const [tx, ty] = [x + s * 0.02, y - s * 0.78];
                    return stroke(
                        [
                            [tx, ty],
                            [tx + Math.cos(g) * s * 0.26, ty - Math.sin(g) * s * 0.22 - s * 0.06],
                            [tx + Math.cos(g) * s * 0.46, ty - Math.sin(g) * s * 0.16 + s * 0.12],
                        ],
                        s * 0.11,
                        { colour: i % 2 ? darker(colour, 0.25) : lighter(colour, 0.12) },
                    );
                }),
            ];
        case 'bare':
            return [
                ground,
                strands(
                    [
                        [
                            [
                                [x, y],
                                [x + s * 0.02, y - s * 0.4],
                                [x - s * 0.05, y - s * 0.9],
                            ],
                            s * 0.1,
                        ],
                        [
                            [
                                [x, y - s * 0.4],
                                [x + s * 0.2, y - s * 0.6],
                                [x + s * 0.28, y - s * 0.85],
                            ],
                            s * 0.05,
                        ],
                        [
                            [
                                [x, y - s * 0.5],
                                [x - s * 0.2, y - s * 0.66],
                                [x - s * 0.3, y - s * 0.8],
                            ],
                            s * 0.05,
                        ],
                        [
                            [
                                [x + s * 0.14, y - s * 0.55],
                                [x + s * 0.16, y - s * 0.75],
                                [x + s * 0.12, y - s * 0.95],
                            ],
                            s * 0.035,
                        ],
                    ],
                    { fill: '#4a3628' },
                ),
            ];
        default:
            return [
                ground,
                trunk(0.5),
                crown([
                    [0, -0.7, 0.25],
                    [-0.2, -0.54, 0.21],
                    [0.2, -0.55, 0.21],
                    [0.02, -0.48, 0.24],
                ]),
            ];
    }
}
const i2 = (colour) => lighter(colour, 0.12),
    k2 = (colour, i) => (i % 2 ? darker(colour, 0.15) : lighter(colour, 0.1));

/** A rock or crag on (x, y). */
export function rock(x, y, w, h, { colour = '#8c857a', seed = 1, snow = false, moss } = {}) {
    const random = chance(Math.round(x * 5 + y * 11) + seed);
    const tips = [0.12, 0.3, 0.52, 0.74, 0.9].map((t) => [
        x - w / 2 + t * w,
        y - h * (0.45 + random(0, 0.2) + 0.5 * (1 - Math.abs(t - 0.48) * 2)),
    ]);
    const feet = [x - w / 2, x + w / 2];
    return [
        ellipse(x + w * 0.1, y, w * 0.56, w * 0.12, { fill: '#1a120c', opacity: 0.28 }),
        path(poly([[feet[0], y], ...tips, [feet[1], y - h * 0.08], [x + w * 0.3, y + h * 0.08], [x - w * 0.2, y + h * 0.09]]), {
            fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.4)], 20),
            stroke: ink,
            strokeWidth: 1.1,
            strokeLinejoin: 'round',
        }),
        path(
            poly([tips[2], tips[3], tips[4], [feet[1], y - h * 0.08], [x + w * 0.3, y + h * 0.08], [x + w * 0.06, y - h * 0.1]]),
            { fill: darker(colour, 0.5), opacity: 0.62 },
        ),
        strands(
            [
                [[tips[0], [tips[0][0] + w * 0.04, y - h * 0.3], [tips[0][0] - w * 0.02, y - h * 0.06]], w * 0.03],
                [[tips[1], [tips[1][0] + w * 0.05, y - h * 0.4], [tips[1][0] + w * 0.02, y - h * 0.1]], w * 0.035],
                [[tips[3], [tips[3][0] + w * 0.03, y - h * 0.4], [tips[3][0] + w * 0.06, y - h * 0.12]], w * 0.03],
            ],
            { fill: ink, opacity: 0.55 },
        ),
        (snow || moss) &&
            path(
                smooth([
                    tips[0],
                    tips[1],
                    tips[2],
                    tips[3],
                    [tips[3][0] - w * 0.05, tips[3][1] + h * 0.16],
                    [tips[2][0] + w * 0.02, tips[2][1] + h * 0.22],
                    [tips[1][0] + w * 0.06, tips[1][1] + h * 0.14],
                    [tips[0][0] + w * 0.05, tips[0][1] + h * 0.16],
                ]),
                { fill: snow ? '#f6fafb' : moss, opacity: snow ? 0.95 : 0.7 },
            ),
    ];
}

/** Fire with smoke that blows to the right. */
export const fire = (x, y, s, { smoke = true } = {}) => [
    smoke &&
        [0, 1, 2, 3, 4].map((i) =>
            ellipse(x + s * (0.12 + i * i * 0.07), y - s * (0.9 + i * 0.5), s * (0.24 + i * 0.13), s * (0.22 + i * 0.09), {
                fill: radial([
                    [0, '#2c2420', 0.55 - i * 0.08],
                    [1, '#4a4038', 0],
                ]),
            }),
        ),
    circle(x, y - s * 0.3, s * 1.3, {
        fill: radial([
            [0, '#ffb84a', 0.6],
            [1, '#ff7a1c', 0],
        ]),
    }),
    path(
        `M${n(x - s * 0.42)} ${n(y)}C${n(x - s * 0.7)} ${n(y - s * 0.5)} ${n(x - s * 0.3)} ${n(y - s * 0.6)} ${n(x - s * 0.26)} ${n(y - s)}C${n(x)} ${n(y - s * 0.86)} ${n(x - s * 0.04)} ${n(y - s * 0.7)} ${n(x + s * 0.1)} ${n(y - s * 1.3)}C${n(x + s * 0.5)} ${n(y - s * 0.8)} ${n(x + s * 0.66)} ${n(y - s * 0.4)} ${n(x + s * 0.42)} ${n(y)}Z`,
        { fill: isNight ? shining : linear(['#d8341a', '#f8842a', '#ffd24a', '#fff6c0']) },
    ),
];

/** Round granary, jar or kiln. */
export function drum(a, b, r, h, wall, top, { rise = r * 0.9, z = 0 } = {}) {
    const [x, y] = at(a, b, z);
    return [
        ellipse(x + r * 0.3, y + r * 0.1, r * 1.2, r * 0.6, { fill: '#1a120c', opacity: 0.3 }),
        path(`M${n(x - r)} ${n(y)}V${n(y - h)}H${n(x + r)}V${n(y)}A${n(r)} ${n(r * 0.5)} 0 0 1 ${n(x - r)} ${n(y)}Z`, {
            fill: linear([sunny(wall, 0.4), sunny(wall, 0.1), shady(wall, 0.5)], 0),
            ...edge,
        }),
        [0.3, 0.62].map((t) =>
            path(`M${n(x - r)} ${n(y - h * t)}A${n(r)} ${n(r * 0.5)} 0 0 0 ${n(x + r)} ${n(y - h * t)}`, {
                fill: 'none',
                stroke: darker(wall, 0.5),
                strokeWidth: 1,
            }),
        ),
        path(
            `M${n(x - r * 1.28)} ${n(y - h + r * 0.12)}C${n(x - r * 0.7)} ${n(y - h - rise * 0.5)} ${n(x - r * 0.3)} ${n(y - h - rise * 0.9)} ${n(x)} ${n(y - h - rise * 1.25)}C${n(x + r * 0.3)} ${n(y - h - rise * 0.9)} ${n(x + r * 0.7)} ${n(y - h - rise * 0.5)} ${n(x + r * 1.28)} ${n(y - h + r * 0.12)}A${n(r * 1.28)} ${n(r * 0.56)} 0 0 1 ${n(x - r * 1.28)} ${n(y - h + r * 0.12)}Z`,
            { fill: linear([sunny(top, 0.45), top, shady(top, 0.55)], 0), ...edge },
        ),
        strands(
            Array.from({ length: 9 }, (_, i) => {
                const t = i / 4 - 1;
                return [
                    [
                        [x, y - h - rise * 1.2],
                        [x + t * r * 0.6, y - h - rise * 0.5],
                        [x + t * r * 1.2, y - h + r * (0.12 + 0.5 * Math.sqrt(1 - Math.min(1, t * t)))],
                    ],
                    1.1,
                ];
            }),
            { fill: darker(top, 0.55), opacity: 0.7 },
        ),
    ];
}

export { edge, panel, poly };
