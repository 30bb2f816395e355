// Treasure: ingots, coins, heaps, chests and bags. The first functions draw a thing at a place, for use in other recipes.

import { bronze, gold, lacquer } from '../lib/palette.mjs';
import { rays } from '../lib/ornament.mjs';
import { bronzed, gilded, metalled, wood } from '../lib/surface.mjs';
import { blur, circle, ellipse, group, linear, path, picture, placed, radial, rect, relief } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';

/** A boat-shaped ingot, `size` wide, its middle at (x, y). */
export function ingot(x, y, size, { metal = gold, turn = 0 } = {}) {
    const hull =
        'M2 14C10 15 18 20 23 27C34 33 66 33 77 27C82 20 90 15 98 14C95 32 87 48 76 54C60 60 40 60 24 54C13 48 5 32 2 14Z';
    return placed(
        x,
        y,
        placed(
            -50 * (size / 100),
            -32 * (size / 100),
            [
                path('M2 14C14 8 30 14 50 14C70 14 86 8 98 14C90 16 82 22 77 28H23C18 22 10 16 2 14Z', {
                    fill: metal.dark,
                    stroke: metal.deep,
                    strokeWidth: 2.5,
                }),
                ellipse(50, 22, 25, 16, {
                    fill: radial([metal.bright, metal.light, metal.mid], { cx: 0.4, cy: 0.25, r: 0.8 }),
                    stroke: metal.deep,
                    strokeWidth: 1.5,
                }),
                path(hull, { fill: metal.deep, stroke: metal.deep, strokeWidth: 3, strokeLinejoin: 'round' }),
                path(hull, {
                    fill: linear([metal.light, metal.mid, metal.dark]),
                    filter: relief({ size: 2, height: 4, shine: 0.75 }),
                }),
            ],
            { scale: size / 100 },
        ),
        { turn },
    );
}

/** A round coin with a square hole. */
export const coin = (x, y, size, { metal = gold } = {}) =>
    placed(
        x,
        y,
        [
            circle(0, 0, 50, { fill: metal.deep }),
            circle(0, 0, 47, {
                fill: linear([metal.light, metal.mid, metal.dark], 60),
                filter: relief({ size: 2.5, height: 4 }),
            }),
            circle(0, 0, 36, { fill: 'none', stroke: metal.dark, strokeWidth: 3 }),
            rect(-13, -13, 26, 26, { fill: metal.deep, stroke: metal.light, strokeWidth: 3 }),
        ],
        { scale: size / 100 },
    );

// Places of ingots in a heap, from back to front: [x, y, turn] in widths of an ingot.
const heaps = [
    [[0, 0, 0]],
    [
        [-0.42, 0, -6],
        [0.42, 0.02, 5],
    ],
    [
        [0, -0.36, 0],
        [-0.5, 0, -5],
        [0.5, 0, 6],
    ],
    [
        [-0.46, -0.38, 4],
        [0.46, -0.38, -5],
        [-0.92, 0, -6],
        [0, 0.02, 2],
        [0.92, 0, 6],
    ],
    [
        [0, -0.76, 3],
        [-0.48, -0.4, -4],
        [0.48, -0.4, 5],
        [-0.95, 0, -6],
        [0, 0, 0],
        [0.95, 0, 6],
    ],
    [
        [-0.25, -1.1, -5],
        [0.3, -1.06, 6],
        [-0.6, -0.74, 4],
        [0.02, -0.74, -2],
        [0.62, -0.72, 3],
        [-0.92, -0.38, -5],
        [-0.3, -0.38, 3],
        [0.32, -0.38, -3],
        [0.94, -0.38, 6],
        [-1.2, 0, -7],
        [-0.6, 0.02, 3],
        [0, 0.03, 0],
        [0.6, 0.02, -4],
        [1.2, 0, 7],
    ],
];

/** A heap of ingots that stands on (x, y); `level` 1 to 6. */
export const heap = (x, y, size, level, look) =>
    heaps[level - 1].map(([dx, dy, turn]) => ingot(x + dx * size, y + dy * size - size * 0.28, size, { ...look, turn }));

/**
 * A chest of `size` in width and height, from (x, y); `colours` is the family of its paint. An open one is full of gold, or
 * empty, or `lit`: then the game puts into its light what somebody gets.
 */
export function chest(x, y, size, { colours = lacquer, open = false, empty = false, lit = false } = {}) {
    const paint = [colours.mid, colours.dark];
    const plank = (shape) => wood(shape, { colours: paint, grain: 0.45 });
    const band = (d) => path(d, { fill: metalled(bronze, 60), stroke: '#120904', strokeWidth: 1.5 });
    const lock = group(
        [
            path('M41 46H59V62C59 68 41 68 41 62Z', { fill: gilded(), stroke: '#120904', strokeWidth: 1.5 }),
            circle(50, 54, 3.2, { fill: '#120904' }),
            rect(48.7, 54, 2.6, 7, { fill: '#120904' }),
        ],
        { filter: relief({ size: 0.8, height: 1.6 }) },
    );
    const body = [
        path('M9 48H91L88 88C88 90 86 91 84 91H16C14 91 12 90 12 88Z', { fill: '#120904' }),
        plank((look) => path('M11 50H89L86 87C86 88.5 85 89 84 89H16C15 89 14 88.5 14 87Z', look)),
        group([band('M20 48H30V90H22Z'), band('M80 48H70V90H78Z'), band('M8 46H92V54H8Z'), band('M12 84H88V91H13Z')], {
            filter: relief({ size: 0.9, height: 2 }),
        }),
    ];
    const lid = open
        ? [
              path('M12 46L20 14C34 4 66 4 80 14L88 46Z', { fill: '#120904' }),
              plank((look) => path('M15 44L22 16C35 7 65 7 78 16L85 44Z', look)),
              path('M22 44L27 21C38 14 62 14 73 21L78 44Z', { fill: linear(['#1a0d06', colours.deep]) }),
              !empty && ellipse(50, 44, 34, 15, { fill: gold.light, opacity: 0.85, filter: blur(5) }),
              !(empty || lit) && [
                  heap(50, 52, 27, 3),
                  coin(27, 47, 13),
                  coin(73, 47, 13),
                  coin(62, 49, 12),
                  coin(38, 49, 12),
              ],
          ]
        : [
              path('M8 50C8 24 17 12 28 12H72C83 12 92 24 92 50Z', { fill: '#120904' }),
              plank((look) => path('M10 48C10 26 18 14 28 14H72C82 14 90 26 90 48Z', look)),
              path('M14 36C16 22 22 17 29 17H71C78 17 84 22 86 36C70 31 30 31 14 36Z', { fill: '#fff', opacity: 0.14 }),
              group(
                  [
                      band('M20 48C20 28 24 13 30 13H39C33 15 30 28 30 48Z'),
                      band('M80 48C80 28 76 13 70 13H61C67 15 70 28 70 48Z'),
                  ],
                  { filter: relief({ size: 0.9, height: 2 }) },
              ),
          ];
    return placed(x, y, [ellipse(50, 91, 42, 5, { fill: '#000', opacity: 0.45, filter: blur(2) }), lid, body, !open && lock], {
        scale: size / 100,
    });
}

/** A tied bag, `size` wide and high, from (x, y). */
export const bag = (x, y, size, { colours = lacquer, sign = '福' } = {}) =>
    placed(
        x,
        y,
        [
            ellipse(50, 92, 34, 5, { fill: '#000', opacity: 0.4, filter: blur(2) }),
            path('M34 30C24 22 26 12 34 8C40 14 44 6 50 9C56 6 60 14 66 8C74 12 76 22 66 30Z', {
                fill: colours.mid,
                stroke: '#120904',
                strokeWidth: 2.5,
            }),
            path('M36 30C14 44 8 62 12 78C16 94 84 94 88 78C92 62 86 44 64 30Z', {
                fill: '#120904',
                stroke: '#120904',
                strokeWidth: 4,
            }),
            path('M36 30C14 44 8 62 12 78C16 94 84 94 88 78C92 62 86 44 64 30Z', {
                fill: radial([colours.light, colours.mid, colours.dark], { cx: 0.38, cy: 0.35, r: 0.75 }),
                filter: relief({ size: 4, height: 5, shine: 0.35 }),
            }),
            rect(30, 26, 40, 8, { rx: 4, fill: gilded(), stroke: '#120904', strokeWidth: 1.5 }),
            text(sign, 50, 63, 38, { face: 'brush', fill: gold.light, outline: gold.deep, outlineWidth: 1 }),
        ],
        { scale: size / 100 },
    );

// ---- pictures -----------------------------------------------------------------------------------------------------

export const ingotPicture = ({ w = 40, h = w * 0.75, metal = gold }) =>
    picture(w, h, ingot(w / 2, h / 2 + 0.5, w - 2, { metal }));

/** A heap of gold, growing with its level. */
export function heapPicture({ w = 158, h, level }) {
    const size = [74, 70, 66, 50, 50, 42][level - 1];
    return picture(w, h, [
        ellipse(w / 2, h - 9, w * 0.46, 8, { fill: '#000', opacity: 0.4, filter: blur(3) }),
        level > 3 && rays(w / 2, h * 0.6, w * 0.5, { colour: gold.light, opacity: 0.4 }),
        heap(w / 2, h - 8, size, level),
        level > 1 && [coin(w * 0.16, h - 12, 18), coin(w * 0.84, h - 11, 16)],
        level > 4 && [coin(w * 0.3, h - 8, 17), coin(w * 0.7, h - 7, 17)],
    ]);
}

/** A chest; `ground` puts it on a coloured square for files that can't be see-through. */
export const chestPicture = ({ size, colours, open, empty, lit, ground = false, shine = false }) =>
    picture(size, size, [
        ground && [
            rect(0, 0, size, size, { fill: '#0d0604' }),
            rect(1, 1, size - 2, size - 2, { fill: bronzed(60) }),
            rect(5, 5, size - 10, size - 10, { fill: radial([colours.mid, colours.deep, '#0d0604'], { r: 0.8 }) }),
        ],
        shine && [
            rays(size / 2, size * 0.45, size * 0.5, { colour: gold.light, opacity: 0.8, count: 16 }),
            circle(size / 2, size * 0.45, size * 0.36, {
                fill: radial([
                    [0, gold.bright, 0.9],
                    [1, gold.light, 0],
                ]),
            }),
        ],
        chest(size * (ground ? 0.08 : 0.02), size * (ground ? 0.05 : 0.02), size * (ground ? 0.84 : 0.96), { colours, open, empty, lit }),
    ]);

export const bagPicture = ({ size, ...look }) => picture(size, size, bag(size * 0.02, 0, size * 0.96, look));
