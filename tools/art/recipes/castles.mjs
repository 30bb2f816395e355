// The castles of the lords round a city: each kingdom builds in its own way, and they grow with their lord. What lies round them
// is a picture of its own, so that neighbours of one size still differ.

import { darker, lighter } from '../lib/palette.mjs';
import { linear, path, picture, placed } from '../lib/svg.mjs';
import {
    at,
    drum,
    edge,
    flag,
    hall,
    patch,
    plain,
    poly,
    rampart,
    rock,
    royal,
    shade,
    styles,
    tower,
    tree,
    yard,
} from './buildings-parts.mjs';
import { fence, fields } from './buildings.mjs';

const [w, h] = [200, 220];
const place = [104, 96]; // behind the lord's banner, which stands in the middle of the picture, and his name below it

// From a farm to a fortress: half its width, the height of its walls and of what stands in them.
const sizes = [
    { half: 23, tiers: 0 },
    { half: 27, tiers: 0, wall: 6 },
    { half: 30, tiers: 1, wall: 8, tower: 9 },
    { half: 33, tiers: 1, wall: 10, tower: 12 },
    { half: 36, tiers: 2, wall: 11, tower: 15, paved: true },
];

// What rises in the middle, `s` from 0 to 4.
const keeps = [
    // Broad halls with wings, as in the north.
    (style, s, tiers, half) => [
        s > 1 &&
            hall({ a: -half * 0.62, b: -half * 0.66, w: half * 0.34, d: half * 0.8, base: 1, h: 8, rise: 8 }, style, {
                pillars: 2,
                side: 3,
                stairs: false,
                over: 4,
            }),
        hall(
            {
                a: -half * 0.42,
                b: -half * 0.5,
                w: half * 0.95,
                d: half * 0.66,
                base: 2 + s,
                h: 9 + s,
                rise: 10 + s,
            },
            style,
            { tiers, pillars: 4, side: 2, over: 5, step: 0.3, stairs: s > 1 },
        ),
    ],
    // Slender towers among bamboo and rock.
    (style, s, tiers, half) => [
        s > 1 && rock(...at(-half * 0.5, -half * 0.36), half * 0.8, half * 0.62, { colour: '#8c9488', moss: '#7f9a5c' }),
        tree(...at(-half * 0.5, half * 0.2), 17 + s * 2, { kind: 'bamboo' }),
        hall(
            { a: -half * 0.26, b: -half * 0.34, w: half * 0.64, d: half * 0.64, base: 2 + s, h: 9, rise: 9 + s * 0.5 },
            style,
            { tiers: tiers + 1, pillars: 2, side: 2, over: 5, step: 0.18, upper: 0.84, stairs: s > 1 },
        ),
    ],
    // White houses round a pond.
    (style, s, tiers, half) => [
        hall({ a: -half * 0.6, b: -half * 0.62, w: half * 1.1, d: half * 0.4, base: 2 + s, h: 9 + s, rise: 10 + s }, style, {
            tiers,
            pillars: 5,
            side: 2,
            over: 6,
            step: 0.34,
            stairs: false,
        }),
        path(patch(-half * 0.34, half * 0.08, half * 0.5, half * 0.42), {
            fill: linear(['#8cc4d0', '#3f86a8']),
            stroke: '#e8dcc0',
            strokeWidth: 1.6,
        }),
        hall({ a: half * 0.3, b: -half * 0.02, w: half * 0.36, d: half * 0.44, base: 1, h: 8, rise: 9 + s }, style, {
            tiers: s > 2 ? 1 : 0,
            pillars: 2,
            side: 2,
            over: 5,
            stairs: false,
        }),
    ],
    // Whoever serves nobody builds simply.
    (style, s, tiers, half) =>
        hall({ a: -half * 0.5, b: -half * 0.44, w: half * 0.9, d: half * 0.64, base: 2, h: 9 + s, rise: 10 + s }, style, {
            tiers: Math.max(0, tiers - 1),
            pillars: 3,
            side: 2,
            over: 5,
            stairs: false,
        }),
];

// Where the garrison lives, before the keep.
const houses = (style, half) =>
    [-0.72, -0.2].map((a) =>
        hall(
            { a: half * a, b: half * 0.5, w: half * 0.4, d: half * 0.26, base: 0, h: 6, rise: 7 },
            { ...style, roof: darker(style.roof, 0.15) },
            { pillars: 2, side: 1, over: 3, finial: false },
        ),
    );

/** A lord's castle; kingdom 3 stands for none, `size` is 0 to 4. Some lords build as their neighbours do, `abroad`. */
export function castle({ kingdom, size, abroad }) {
    const { half, tiers, wall, tower: tall, paved } = sizes[size];
    const own = styles[kingdom] ?? plain;
    const base = abroad ? { ...own, roof: darker(own.roof, 0.22), wall: lighter(own.wall, 0.3) } : own;
    const keep = keeps[abroad ? (kingdom + 1) % 3 : kingdom];
    const style = size === 4 ? { ...base, ridge: royal.ridge, trim: royal.trim } : base;
    const post = Math.round(7 + size * 1.6);
    const corner = (a, b) => tall && tower(a * half - post / 2, b * half - post / 2, post, tall, style, { rise: 6 + size });
    const side = (a, b, along, gate) =>
        wall &&
        rampart(along === 'a' ? -half : a * half - 3, along === 'a' ? b * half - 3 : -half, half * 2, along, style, {
            h: wall,
            thick: 6,
            gate,
        });
    return picture(w, h, [
        placed(
            ...place,
            [
                yard(-half - 9, -half - 9, half * 2 + 18, half * 2 + 18, '#c4ae80'),
                shade(-half, -half, half * 2, half * 2, 0.3, 16),
                paved &&
                    path(poly([at(-half, -half), at(half, -half), at(half, half), at(-half, half)]), {
                        fill: lighter(style.stone, 0.3),
                        ...edge,
                    }),
                corner(-1, -1),
                side(0, -1, 'a'),
                side(-1, 0, 'b'),
                corner(1, -1),
                corner(-1, 1),
                keep(style, size, tiers, half),
                size > 2 && houses(style, half),
                side(1, 0, 'b'),
                side(0, 1, 'a', 0.5),
                corner(1, 1),
                !wall && [fence(-half, half, half * 2), fence(half, -half, half * 2, 'b')],
                size > 2 && [
                    flag(-half, half, tall + 14, 15, style.flag, { wide: 10 }),
                    flag(half, -half, tall + 14, 15, style.flag, { wide: 10 }),
                ],
            ],
            { scale: 0.98 },
        ),
    ]);
}

// What lies round a castle: fields, an orchard, a pond, woods with rocks, a farm. In the snow all trees are white.
const [wide, high] = [212, 116];
const trees = (places, look, winter) =>
    places.map(([x, y, size], i) => {
        const { kind, leaf } = look[i % look.length];
        return tree(x, y, size, winter ? { kind: kind === 'pine' ? 'pine' : 'bare', leaf: 'snow' } : { kind, leaf });
    });
const pine = { kind: 'pine', leaf: 'dark' };
const grounds = [
    (snow) => [
        placed(-64, -4, fields(-16, -16, 34, 30, snow ? ['#eef3f6', '#dbe4ea'] : ['#e0b43a', '#b4c24c', '#d4a02c'], 3, 2)),
        placed(60, -12, fields(-15, -14, 30, 28, snow ? ['#e4ebf0', '#f4f7f9'] : ['#8fb843', '#d9b43a', '#b4c24c'], 3, 5)),
        trees(
            [
                [-30, -36, 20],
                [28, -38, 22],
                [84, 6, 19],
            ],
            [{}],
            snow,
        ),
    ],
    (snow) =>
        trees(
            [
                [-44, -40, 22],
                [40, -42, 24],
                [-62, -20, 21],
                [58, -20, 22],
                [-80, 0, 24],
                [76, 2, 21],
                [-62, 14, 20],
            ],
            [{ leaf: 'peach' }, {}],
            snow,
        ),
    (snow) => [
        path('M-92 -2C-84 -20 -56 -24 -44 -12C-36 0 -52 14 -70 14C-86 14 -96 8 -92 -2Z', {
            fill: linear(snow ? ['#eaf4f8', '#b4d4e2'] : ['#9cd0d8', '#3f86a8']),
            stroke: snow ? '#f6fafb' : '#d8c48c',
            strokeWidth: 2.4,
        }),
        trees(
            [
                [-80, -14, 30],
                [64, -22, 28],
                [36, -40, 20],
                [80, 2, 20],
            ],
            [{ kind: 'willow' }, { kind: 'willow' }, {}, {}],
            snow,
        ),
    ],
    (snow) => [
        rock(-66, -12, 34, 30, { moss: '#7f9a5c', snow }),
        trees(
            [
                [-40, -38, 25],
                [52, -34, 30],
                [70, -16, 25],
                [-82, 4, 30],
                [84, 4, 25],
                [-56, 10, 26],
            ],
            [pine],
            snow,
        ),
    ],
    (snow) => [
        placed(-70, -8, drum(0, 0, 7, 10, '#c9a46a', snow ? '#e6edf0' : '#a8743c')),
        placed(
            70,
            -16,
            hall({ a: -9, b: -8, w: 18, d: 14, base: 1, h: 8, rise: 8 }, plain, {
                pillars: 2,
                side: 1,
                stairs: false,
                over: 3,
                finial: false,
            }),
        ),
        trees(
            [
                [-40, -38, 20],
                [44, -38, 20],
                [88, 4, 20],
                [-86, 8, 19],
            ],
            [{ leaf: 'gold' }],
            snow,
        ),
    ],
];
export const estate = ({ of, snow = false }) => picture(wide, high, placed(wide / 2, 62, grounds[of](snow)));
