// What grows round the houses of a town, level by level: twelve things, the same for all houses. Each begins plainly and comes
// back four times, better each time. Where they stand, says the game: city/TownYard.h.

import { darker, gold, lighter, mix } from '../lib/palette.mjs';
import { circle, ellipse, line, linear, path, picture, placed } from '../lib/svg.mjs';
import {
    at,
    block,
    drum,
    edge,
    fire,
    hall,
    lightsOf,
    lit,
    patch,
    poly,
    pool,
    rampart,
    roof,
    shade,
    styles,
    thatch,
    tower,
    tree,
} from './buildings-parts.mjs';
import { archway, banner, fence, fields, grownStyle, guard, lamp } from './buildings.mjs';
import { ink } from './heroes-brush.mjs';
import { stall } from './quarters.mjs';

const canvas = 150;
const plant = (a, b, size, look) => tree(...at(a, b), size, look);
const ground = (half, colour = '#c0a97e') =>
    path(poly([at(-half, -half), at(half, -half), at(half, half), at(-half, half)]), {
        fill: colour,
        stroke: darker(colour, 0.4),
        strokeWidth: 0.8,
    });
const flowers = (half, colours) =>
    Array.from({ length: 14 }, (_, i) => {
        const [x, y] = at(((i * 7) % 11) * half * 0.17 - half * 0.85, ((i * 5) % 9) * half * 0.2 - half * 0.8);
        return [
            line(x, y, x, y - 4, { stroke: '#3f6a2a', strokeWidth: 1.4 }),
            circle(x, y - 5, 2.5, { fill: colours[i % colours.length], stroke: ink, strokeWidth: 0.5 }),
        ];
    });
const water = (a, b, w, d) =>
    path(patch(a, b, w, d), { fill: linear(['#8ed0dc', '#2f7f9c']), stroke: '#d8cfb8', strokeWidth: 2.6 });
const lotus = (a, b) => {
    const [x, y] = at(a, b);
    return [
        ellipse(x, y, 5, 2.4, { fill: '#4f9a4a', ...edge }),
        path(`M${x - 3} ${y - 1}L${x} ${y - 7}L${x + 3} ${y - 1}Z`, { fill: '#f5a8c4', ...edge }),
    ];
};

/** A tripod in which incense burns. */
const tripod = (size, metal) => [
    ellipse(2, 1, size * 0.8, size * 0.26, { fill: '#1a120c', opacity: 0.3 }),
    [-0.5, 0, 0.5].map((x) => line(x * size, 0, x * size * 0.8, -size * 0.6, { stroke: ink, strokeWidth: 4 })),
    [-0.5, 0, 0.5].map((x) => line(x * size, 0, x * size * 0.8, -size * 0.6, { stroke: metal[1], strokeWidth: 2.2 })),
    path(
        `M${-size * 0.75} ${-size * 1.25}H${size * 0.75}Q${size * 0.75} ${-size * 0.4} 0 ${-size * 0.4}T${-size * 0.75} ${-size * 1.25}Z`,
        { fill: linear(metal, 20), ...edge },
    ),
    [-1, 1].map((side) =>
        path(`M${side * size * 0.6} ${-size * 1.25}v${-size * 0.4}h${-side * size * 0.25}v${size * 0.4}`, {
            fill: 'none',
            stroke: metal[1],
            strokeWidth: 2,
        }),
    ),
    path(`M${-size * 0.7} ${-size * 0.98}H${size * 0.7}`, { stroke: metal[0], strokeWidth: 1.4 }),
];

// Other roofs than the house's own, so that not all look alike.
const roofed = (s, colour, share) => ({ ...s, roof: mix(s.roof, colour, share), ridge: mix(s.ridge, lighter(colour, 0.4), 0.6) });

// By their grade `n`, 0 to 4, in the style `s` of the kingdom `k`.
const things = [
    // a wing of the house
    (s, k, n) => [
        shade(-16, -13, 30, 24),
        hall(
            { a: -15, b: -12, w: [24, 27, 28, 28, 29][n], d: 22, base: [1, 2, 4, 5, 6][n], h: 12, rise: [11, 12, 12, 12, 13][n] },
            n ? roofed(s, '#a08458', 0.72) : { ...thatch, pillar: s.pillar },
            {
                pillars: 3,
                side: 2,
                over: 5,
                stairs: false,
                tiers: n > 2 ? n - 2 : 0,
                step: 0.3,
                glow: n > 1,
            },
        ),
    ],
    // the wall, west of its gate
    (s, k, n) => wall(s, n, 'a'),
    // a watch-tower
    (s, k, n) =>
        n
            ? [
                  shade(-9, -9, 18, 18),
                  tower(-8 - n, -8 - n, 15 + n, [0, 22, 30, 36, 42][n], roofed(s, '#5c666c', 0.6), { rise: 11, glow: n > 1 }),
              ]
            : [
                  [
                      [-8, -8],
                      [8, -8],
                      [-8, 8],
                      [8, 8],
                  ].map(([a, b]) => {
                      const [[x, y], [u, v]] = [at(a, b), at(a * 0.7, b * 0.7, 30)];
                      return [
                          line(x, y, u, v, { stroke: ink, strokeWidth: 3.6 }),
                          line(x, y, u, v, { stroke: '#a8733a', strokeWidth: 2.2 }),
                      ];
                  }),
                  block({ a: -8, b: -8, w: 16, d: 16, h: 5, z: 28 }, '#a8733a'),
                  roof({ a: -7, b: -7, w: 14, d: 14 }, 43, 10, thatch, { over: 4, lift: 1 }),
              ],
    // lanterns on a line
    (s, k, n) => {
        const [far, high, count] = [16 + n * 2, 26 + n * 3, n + 3];
        const hangs = (t) => 5 * (1 - (2 * t - 1) ** 2);
        return [
            [-far, far].map((x) => [
                line(x, 0, x, -high, { stroke: ink, strokeWidth: 3.2 }),
                line(x, 0, x, -high, { stroke: n > 2 ? '#c8372a' : '#a8733a', strokeWidth: 1.8 }),
            ]),
            path(`M${-far} ${-high}Q0 ${-high + 10} ${far} ${-high}`, { fill: 'none', stroke: ink, strokeWidth: 1.2 }),
            Array.from({ length: count }, (_, i) => {
                const t = (i + 0.5) / count,
                    [x, y] = [(2 * t - 1) * far, -high + hangs(t) + 5];
                return [
                    ellipse(x, y, 3.4 + n * 0.3, 4.2 + n * 0.3, {
                        fill: lit(n > 2 && i % 2 ? '#ffc23a' : '#e0402a'),
                        stroke: ink,
                        strokeWidth: 0.8,
                    }),
                    line(x, y + 4.5, x, y + 8, { stroke: gold.light, strokeWidth: 1.2 }),
                ];
            }),
        ];
    },
    // people who serve there
    (s, k, n) =>
        [
            [0, 0, 0.1],
            [17, -7, 0.6],
            [-16, 9, 0.4],
            [10, 16, 0.8],
            [27, 8, 0.2],
        ]
            .slice(0, n + 1)
            .map(([a, b, t]) => guard(a, b, k, t)),
    // the gate
    (s, k, n) =>
        n
            ? placed(
                  0,
                  0,
                  archway({ post: n > 1 ? '#b8301e' : '#8a5a30', tiles: n > 3 ? gold.light : s.roof, name: darker(s.flag, 0.4) }),
                  { scale: [0, 0.36, 0.42, 0.48, 0.54][n] },
              )
            : [
                  [-13, 13].map((x) => [
                      line(x, 0, x, -27, { stroke: ink, strokeWidth: 4.4 }),
                      line(x, 0, x, -27, { stroke: '#a8733a', strokeWidth: 2.8 }),
                  ]),
                  line(-18, -24, 18, -24, { stroke: ink, strokeWidth: 5 }),
                  line(-17, -24, 17, -24, { stroke: '#b98448', strokeWidth: 3.2 }),
              ],
    // a well, and later a pavilion
    (s, k, n) => [
        n > 1 && ground(15, lighter(s.stone, 0.1)),
        n > 2
            ? hall({ a: -11, b: -11, w: 22, d: 22, base: 3, h: 15, rise: 13 }, roofed(s, '#d09a34', 0.75), {
                  pillars: 2,
                  side: 2,
                  over: 6,
                  stairs: false,
                  tiers: n > 3 ? 1 : 0,
                  step: 0.3,
                  glow: true,
              })
            : [
                  drum(0, 0, 9 + n, 8, s.stone, '#2f6f8c', { rise: 1 }),
                  [-9, 9].map((x) => line(x, -2, x, -27, { stroke: ink, strokeWidth: 3.2 })),
                  [-9, 9].map((x) => line(x, -2, x, -27, { stroke: '#a8733a', strokeWidth: 1.8 })),
                  roof({ a: -9, b: -6, w: 18, d: 12 }, 25, 9, n ? s : thatch, { over: 4, lift: 1 }),
              ],
    ],
    // banners
    (s, k, n) => [
        n > 1 && banner(-17, -6, 44 + n * 3, n > 3 ? '#d9a02c' : s.flag),
        banner(0, 0, [34, 44, 48, 54, 60][n], s.flag),
        n > 0 && banner(15, 7, [0, 36, 44, 50, 56][n], n > 2 ? '#d9a02c' : s.flag),
    ],
    // a garden
    (s, k, n) => [
        ground(19, n > 2 ? '#cdbb94' : '#8f7a4a'),
        n < 3 ? fields(-17, -17, 34, 34, ['#6fae3c', '#8fc04c'], 2, k + n) : water(-13, -13, 27, 27),
        n > 2 && [lotus(-4, -4), lotus(6, 3), lotus(-2, 9)],
        n > 0 &&
            n < 3 &&
            flowers(
                17,
                [
                    ['#ffd24a', '#ffffff'],
                    ['#f2668a', '#ffd24a'],
                ][n - 1],
            ),
        n > 0 && plant(-17, -17, [0, 22, 28, 32, 36][n], { leaf: 'peach' }),
        n > 1 && plant(18, -16, [0, 0, 22, 28, 32][n], { leaf: n > 3 ? 'gold' : 'peach' }),
        n > 3 && plant(-17, 17, 24, { leaf: 'peach' }),
    ],
    // the wall in the east
    (s, k, n) => wall(s, n, 'b'),
    // a market
    (s, k, n) => [
        n > 1 && placed(-19, -8, stall(s.flag, 1)),
        n > 2 && placed(21, -9, stall('#d9a02c', 2)),
        n > 0
            ? placed(0, 0, stall(['', '#3f8a5a', '#c8372a', '#c8372a', '#d9a02c'][n], 3), { scale: 1.1 })
            : [
                  [-7, 0],
                  [3, -5],
                  [4, 6],
              ].map(([a, b], i) => block({ a, b, w: 9, d: 9, h: 9 + (i % 2) * 4 }, ['#b98448', '#a8743c', '#c48a2c'][i])),
        n > 0 && drum(17, 4, 5, 7, '#b0785a', '#7a4a34'),
        n > 3 && [banner(-24, 6, 42, s.flag), drum(-14, 13, 5, 8, '#e0b23a', '#8a5a1c')],
    ],
    // a tripod for incense
    (s, k, n) => [
        n > 0 && block({ a: -9 - n, b: -9 - n, w: 18 + 2 * n, d: 18 + 2 * n, h: 2 + n * 1.5 }, lighter(s.stone, 0.1)),
        placed(
            0,
            n ? -2 - n * 1.5 : 0,
            tripod(
                11 + n * 1.9,
                n > 2
                    ? [gold.bright, gold.light, gold.dark]
                    : n > 1
                      ? ['#e0b070', '#a8733a', '#5c3a1c']
                      : ['#b8c4b0', '#6f8a7a', '#34483e'],
            ),
        ),
        n > 1 && fire(0, -(10 + n * 4.4) - 8, 5 + n, { smoke: false }),
    ],
];

function wall(s, n, side) {
    const long = 46,
        place = (t) => (side === 'a' ? [t, 0] : [0, t]);
    if (!n) return fence(...place(-long / 2), long, side);
    const [a, b] = place(-long / 2);
    const stone = n > 3 ? { ...s, stone: mix(s.stone, '#f0dca8', 0.5) } : n > 1 ? s : { ...s, stone: '#b08a5c' };
    return [
        rampart(a, b, long, side, stone, { h: [0, 9, 12, 15, 18][n], thick: 5 }),
        n > 2 && [-20, 18].map((t) => placed(0, -[0, 0, 0, 13, 16][n], lamp(...place(t), 12))),
    ];
}

/** One of them; `lights` draws what shines there by night. Its place is the middle of the picture. */
export const yardThing = ({ kingdom = 0, thing, grade, lights = false }) => {
    const draw = () => things[thing](grownStyle(styles[kingdom], grade), kingdom, grade);
    return picture(
        canvas,
        canvas,
        placed(canvas / 2, canvas / 2, lights ? [(grade > 2 || thing === 3) && pool(0, 2, 26, 0.4), lightsOf(draw)] : draw(), {
            scale: 1.05,
        }),
    );
};
