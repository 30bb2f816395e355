// What the land gives: the fields and silver mines that lords take from one another, and what stands beside them.

import { darker, lighter } from '../lib/palette.mjs';
import { circle, ellipse, line, linear, path, picture, placed, radial } from '../lib/svg.mjs';
import { at, edge, fire, hall, plain, poly, rock, shade, thatch, tree, yard } from './buildings-parts.mjs';
import { cart, fence, fields, mineGate, ore, sack } from './buildings.mjs';
import { ink } from './heroes-brush.mjs';

const house = (box, style = thatch) =>
    hall({ base: 1, h: 9, rise: 10, ...box }, style, { pillars: 2, side: 2, stairs: false, over: 4, finial: false });

// ---- mines --------------------------------------------------------------------------------------------------------

/** Raw silver that shines where it breaks out of the rock. */
const lode = (x, y, s) =>
    placed(
        x,
        y,
        [
            circle(0, -7, 22, { fill: radial([[0, '#c8f0ff', 0.75], [1, '#7cc8ff', 0]]) }),
            [
                [-34, 13, 3.4],
                [36, 12, 3.2],
                [-4, 20, 4.4],
            ].map(([turn, tall, wide]) =>
                placed(
                    0,
                    0,
                    [
                        path(`M${-wide} 0V${-tall * 0.68}L0 ${-tall}L${wide} ${-tall * 0.68}V0Z`, { fill: linear(['#ffffff', '#a4dcf8', '#5a9cc8'], 20), ...edge }),
                        path(`M0 0V${-tall}L${-wide} ${-tall * 0.68}V0Z`, { fill: '#ffffff', opacity: 0.55 }),
                    ],
                    { turn },
                ),
            ),
        ],
        { scale: s },
    );

const torch = (x, y) => [
    circle(x, y - 16, 15, { fill: radial([[0, '#ffc860', 0.5], [1, '#ff9a2c', 0]]) }),
    line(x, y, x, y - 14, { stroke: ink, strokeWidth: 3.4 }),
    line(x, y, x, y - 14, { stroke: '#8a5c30', strokeWidth: 1.8 }),
    fire(x, y - 13, 6.5, { smoke: false }),
];

const lodes = [[18, -14, 0.9], [-21, -16, 0.8], [3, -32, 0.9], [-11, -42, 0.7], [25, -36, 0.7]];

/** A mine. The richer it is, the higher its mountain, and the more silver shines there. */
export const mineCell = ({ rank }) => {
    const colour = ['#8a7a66', '#87817a', '#7f8894', '#76879c'][rank - 1];
    return picture(
        150,
        112,
        placed(75, 64, [
            yard(-40, -36, 80, 72, '#a3937c'),
            rank > 1 && rock(26, -13, 40, 24 + rank * 4, { colour: darker(colour, 0.08), seed: 4 }),
            rank > 2 && rock(-30, -11, 36, 20 + rank * 5, { colour: darker(colour, 0.12), seed: 7 }),
            rock(-2, -5, 58 + rank * 6, 30 + rank * 7, { colour, seed: rank }),
            lodes.slice(0, [0, 1, 3, 5][rank - 1]).map(([x, y, s]) => lode(x, y, s * (0.6 + rank * 0.1))),
            placed(-2, 4, mineGate(0, 0, plain), { scale: 0.68 }),
            rank > 2 && [torch(-23, 7), torch(19, 7)],
            placed(-34, 4, ore(0, 0, 0.6 + rank * 0.12)),
            rank > 1 && placed(35, 4, ore(0, 0, 0.6 + rank * 0.12)),
            rank > 1 && placed(30, 13, cart(0, 0), { scale: 0.74 }),
            rank > 3 && placed(-26, 14, ore(0, 0, 1)),
        ]),
    );
};

// ---- fields -------------------------------------------------------------------------------------------------------

const rick = (x, y, s = 1) =>
    placed(
        x,
        y,
        [
            ellipse(2, 0, 12, 4, { fill: '#1a120c', opacity: 0.3 }),
            path('M-10 0C-12 -8 -8 -17 0 -21C8 -17 12 -8 10 0Q0 4 -10 0Z', { fill: linear(['#ffe48a', '#e0b040', '#9c6c24'], 20), ...edge }),
            path('M-5 -1Q-6 -10 -1 -17M1 1Q2 -8 1 -17M6 -1Q7 -9 3 -15', { fill: 'none', stroke: '#8a5c1c', strokeWidth: 0.9, opacity: 0.7 }),
        ],
        { scale: s },
    );
const crops = [
    ['#9a8a5c', '#a89464', '#8f9456'],
    ['#7fa848', '#9ab04c', '#6f9a44'],
    ['#c8bc44', '#a4b840', '#d8b43c'],
    ['#f0bc2c', '#f8d04c', '#e8ac28'],
];

/** A farm. The richer it is, the more golden its grain, and the more is stored there. */
export const farmCell = ({ rank }) =>
    picture(
        130,
        100,
        placed(65, 50, [
            shade(-31, -31, 62, 62, 0.25, 7),
            path(poly([at(-32, -32), at(32, -32), at(32, 32), at(-32, 32)]), { fill: '#6a5a34', ...edge }),
            fields(-31, -31, 62, 62, crops[rank - 1], rank > 2 ? 3 : 2, rank + 1),
            fence(-32, -32, 64),
            fence(-32, -32, 64, 'b'),
            rank > 1 && house({ a: -29, b: -30, w: 18 + rank * 2, d: 15, h: 7 + rank }, { ...thatch, roof: ['', '#c49a52', '#c0843c', '#b04a32'][rank - 1] }),
            rank > 2 && rick(...at(16, -20), 0.8),
            rank > 3 && [rick(...at(26, -10), 0.95), sack(-6, -6, 8), sack(0, -10, 8)],
            rank < 3 && tree(...at(28, -26), 20 + rank * 3),
        ]),
    );

// ---- what moves beside them ---------------------------------------------------------------------------------------

export const mineCart = () => picture(30, 26, placed(15, 22, cart(0, 0), { scale: 0.9 }));

export const millWheel = () =>
    picture(
        48,
        48,
        placed(24, 24, [
            [ink, '#a8743c'].map((stroke, i) => circle(0, 0, 16, { fill: 'none', stroke, strokeWidth: 5 - 2 * i })),
            [0, 45, 90, 135].map((turn) =>
                placed(0, 0, [ink, '#c08a4c'].map((stroke, i) => line(-20, 0, 20, 0, { stroke, strokeWidth: 4 - 2 * i })), { turn }),
            ),
            circle(0, 0, 3, { fill: '#5a3a20', ...edge }),
        ]),
    );

// ---- what stands beside them, for land-maps.mjs -------------------------------------------------------------------

const duck = (x, y) => [
    ellipse(x, y, 3.6, 2, { fill: '#ffffff', stroke: ink, strokeWidth: 0.6 }),
    circle(x + 3, y - 2.4, 1.6, { fill: '#ffffff', stroke: ink, strokeWidth: 0.6 }),
];
export const works = {
    diggings: () => [
        placed(-18, -12, house({ a: -11, b: -9, w: 24, d: 18 })),
        placed(20, 2, ore(0, 0, 1.3)),
        placed(36, -5, ore(0, 0, 0.9)),
        torch(6, 8),
    ],
    silverRock: ({ colour = '#7f8894' }) => [rock(0, 0, 52, 34, { colour, seed: 3 }), lode(-9, -9, 0.9), lode(12, -12, 0.7), ore(34, -30, 1)],
    mill: () => placed(0, -18, house({ a: -20, b: -14, w: 38, d: 26, base: 3, h: 17, rise: 16 }, { ...thatch, wall: lighter(thatch.wall, 0.4) })),
    ricks: () => [rick(-20, -6), rick(16, -10, 0.9), rick(0, 5, 1.15)],
    pond: ({ water = ['#9cd0d8', '#3f86a8'] }) => [
        ellipse(0, 0, 48, 19, { fill: '#d8c48c', stroke: '#8a7a4c', strokeWidth: 1.2 }),
        ellipse(0, 1, 43, 15, { fill: linear(water) }),
        [[-14, -5, 12], [12, 5, 16]].map(([x, y, w]) => ellipse(x, y, w, 1.2, { fill: '#f4fbfb', opacity: 0.7 })),
        [[-6, 3], [8, -4], [18, 0]].map(([x, y]) => duck(x, y)),
        [[-44, -4, 36], [44, -8, 32]].map(([x, y, size]) => tree(x, y, size, { kind: 'willow' })),
    ],
};
