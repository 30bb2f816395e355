// The buildings of the three kingdoms' towns and the places on the maps, put together from the kit in buildings-parts.mjs.

import { icon } from '../lib/icons.mjs';
import { darker, gold, lighter, mix, silver } from '../lib/palette.mjs';
import { lacquer } from '../lib/surface.mjs';
import { circle, ellipse, line, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import {
    at,
    block,
    drum,
    edge,
    fire,
    flag,
    hall,
    lightsOf,
    lit,
    panel,
    patch,
    plain,
    poly,
    pool,
    rampart,
    rock,
    roof,
    royal,
    shade,
    styles,
    tent,
    thatch,
    tower,
    tree,
    yard,
} from './buildings-parts.mjs';
import { chance, ink, smooth, strands } from './heroes-brush.mjs';
import { guardsman } from './town.mjs';

const tall = (kingdom) =>
    [
        { kind: 'pine', leaf: 'dark' },
        { kind: 'bamboo', leaf: 'green' },
        { kind: 'willow', leaf: 'green' },
    ][kingdom] ?? {};
const plant = (a, b, size, look) => tree(...at(a, b), size, look);
const stone = (a, b, w, h, look) => rock(...at(a, b), w, h, look);
const sign = (a, b, z, name, size, fill = gold.bright) =>
    icon(name, ...at(a, b, z), size, { fill, outline: ink, outlineWidth: 1 });
const crate = (a, b, s, colour = '#a8743c') => block({ a, b, w: s, d: s, h: s }, colour);
const sack = (a, b, s = 7) => {
    const [x, y] = at(a, b);
    return [
        ellipse(x, y - s * 0.45, s * 0.62, s * 0.6, {
            fill: radial(['#f0dcae', '#c9a468', '#7d5c30'], { cx: 0.35, cy: 0.3 }),
            ...edge,
        }),
        ellipse(x, y - s * 1.02, s * 0.2, s * 0.14, { fill: '#a8281e', ...edge }),
    ];
};
const rack = (a, b) => {
    const [x, y] = at(a, b),
        [u, v] = at(a + 18, b);
    return [
        [0, 0.25, 0.5, 0.75, 1].map((t) => {
            const [p, q] = [x + (u - x) * t, y + (v - y) * t];
            return [
                line(p, q, p + 2, q - 20, { stroke: ink, strokeWidth: 2 }),
                line(p, q, p + 2, q - 20, { stroke: '#9a6a3a', strokeWidth: 1 }),
                path(`M${p + 2} ${q - 27}l2 5l-2 3l-2 -3z`, { fill: silver.light, stroke: ink, strokeWidth: 0.6 }),
            ];
        }),
        [9, 2].map((h) => line(x, y - h, u, v - h, { stroke: ink, strokeWidth: 2.6 })),
        [9, 2].map((h) => line(x, y - h, u, v - h, { stroke: '#7a4a26', strokeWidth: 1.4 })),
    ];
};
const target = (a, b) => {
    const [x, y] = at(a, b);
    return [
        line(x - 4, y, x, y - 12, { stroke: '#5a3a20', strokeWidth: 1.6 }),
        line(x + 4, y, x, y - 12, { stroke: '#5a3a20', strokeWidth: 1.6 }),
        [
            [7, '#f4e6c4'],
            [5, '#c8372a'],
            [3, '#f4e6c4'],
            [1.4, '#c8372a'],
        ].map(([r, c]) => ellipse(x, y - 13, r * 0.8, r, { fill: c, stroke: ink, strokeWidth: 0.5 })),
    ];
};
const fence = (a, b, long, side = 'a', colour = '#8a5a30') => {
    const many = Math.round(long / 4);
    return Array.from({ length: many + 1 }, (_, i) => {
        const [x, y] = side === 'a' ? at(a + i * 4, b) : at(a, b + i * 4);
        return path(`M${x - 1.4} ${y}V${y - 9}L${x} ${y - 12}L${x + 1.4} ${y - 9}V${y}Z`, {
            fill: linear([lighter(colour, 0.25), darker(colour, 0.25)], 0),
            stroke: ink,
            strokeWidth: 0.6,
        });
    });
};
const lanterns = (a, b, z) => {
    const [x, y] = at(a, b, z);
    return [
        circle(x, y, 5, {
            fill: radial([
                [0, '#ffb84a', 0.6],
                [1, '#ff7a1c', 0],
            ]),
        }),
        ellipse(x, y, 2.2, 2.6, { fill: lit('#e0402a'), stroke: ink, strokeWidth: 0.6 }),
    ];
};
const wheel = (x, y, r) => [
    Array.from({ length: 8 }, (_, i) =>
        placed(
            x,
            y,
            [
                line(0, 0, 0, -r, { stroke: ink, strokeWidth: 2.4 }),
                line(0, 0, 0, -r, { stroke: '#9a6a3a', strokeWidth: 1.4 }),
                rect(-2.6, -r - 2, 5.2, 4, { fill: '#b98448', stroke: ink, strokeWidth: 0.7 }),
            ],
            { turn: i * 45 },
        ),
    ),
    circle(x, y, r * 0.75, { fill: 'none', stroke: ink, strokeWidth: 2.6 }),
    circle(x, y, r * 0.75, { fill: 'none', stroke: '#b98448', strokeWidth: 1.4 }),
    circle(x, y, 2, { fill: '#5a3a20', stroke: ink, strokeWidth: 0.6 }),
];

// What a house has gained when it has come so far: `n` is 0 for the first of its looks, 4 for the last.
const grownStyle = (s, n) =>
    n === 0
        ? {
              ...s,
              roof: mix(s.roof, '#8a7a5c', 0.22),
              ridge: mix(s.ridge, '#8a6a44', 0.5),
              wall: mix(s.wall, '#c2a06c', 0.45),
              stone: mix(s.stone, '#a08a64', 0.5),
              trim: '#9a7a4a',
          }
        : {
              ...s,
              roof: mix(s.roof, lighter(s.roof, 0.3), [0, 0, 0.2, 0.35, 0.5][n]),
              ridge: n > 2 ? mix(s.ridge, '#ffd76a', n > 3 ? 0.9 : 0.5) : s.ridge,
              pillar: n > 2 ? mix(s.pillar, '#b02a1e', 0.55) : s.pillar,
              stone: lighter(s.stone, [0, 0, 0.1, 0.22, 0.32][n]),
              trim: n > 1 ? gold.light : s.trim,
          };
const guard = (a, b, k, t = 0.1) => placed(...at(a, b), guardsman({ kingdom: k, t }), { scale: 0.62 });
const bowl = (a, b) => {
    const [x, y] = at(a, b);
    return [
        path(`M${x - 4} ${y}L${x} ${y - 11}L${x + 4} ${y}`, { fill: 'none', stroke: ink, strokeWidth: 2 }),
        path(`M${x - 6} ${y - 14}H${x + 6}L${x + 3} ${y - 8}H${x - 3}Z`, { fill: linear([gold.light, gold.dark]), ...edge }),
        fire(x, y - 13, 6.5, { smoke: false }),
    ];
};
/** A long banner that hangs from a pole. */
const banner = (a, b, h, colour) => {
    const [x, y] = at(a, b);
    return [
        line(x, y, x, y - h, { stroke: ink, strokeWidth: 2.4 }),
        line(x, y, x, y - h, { stroke: '#b07a3c', strokeWidth: 1.2 }),
        circle(x, y - h, 1.8, { fill: gold.bright, stroke: ink, strokeWidth: 0.5 }),
        path(`M${x + 1} ${y - h + 2}H${x + 9}V${y - h + 22}L${x + 5} ${y - h + 26}L${x + 1} ${y - h + 22}Z`, {
            fill: linear([lighter(colour, 0.25), darker(colour, 0.2)], 0),
            ...edge,
        }),
        path(`M${x + 1.6} ${y - h + 5}H${x + 8.4}M${x + 1.6} ${y - h + 20}H${x + 8.4}`, { stroke: gold.light, strokeWidth: 1.1 }),
        circle(x + 5, y - h + 12.5, 2.3, { fill: gold.light }),
    ];
};
const chimney = (a, b, h, flames) => [
    block({ a, b, w: 10, d: 10, h }, '#8a6a58', { courses: 4 }),
    fire(...at(a + 5, b + 5, h), flames),
];
/** A lantern on a post. */
const lamp = (a, b, h = 15) => {
    const [x, y] = at(a, b);
    return [
        line(x, y, x, y - h - 3, { stroke: ink, strokeWidth: 2 }),
        line(x, y - h - 3, x + 5, y - h - 3, { stroke: ink, strokeWidth: 1.6 }),
        placed(5, 0, lanterns(a, b, h)),
    ];
};

const townscape = {
    // barracks
    1: (s, k, n) => [
        yard(-42, -34, 84, 74),
        n > 2 && tower(-46, -42, 13, n > 3 ? 30 : 24, s),
        n > 3 && tower(34, -42, 13, 30, s),
        n > 1 && rampart(-33, -41, 67, 'a', s, { h: 12, thick: 5 }),
        n > 0 && shade(-34, -30, 62, 26),
        n > 0
            ? hall({ a: -32, b: -29, w: 62, d: 26, base: [0, 4, 5, 7, 8][n], h: 16, rise: 14 }, s, {
                  pillars: 5,
                  tiers: n > 2 ? 1 : 0,
                  step: 0.3,
                  glow: n > 2,
              })
            : hall(
                  { a: -30, b: -30, w: 38, d: 22, base: 1, h: 12, rise: 13 },
                  { ...thatch, pillar: s.pillar },
                  { pillars: 3, side: 2 },
              ),
        n === 0 && tent(26, -20, 13, mix(s.flag, '#d8c090', 0.5)),
        n > 0 && (n > 1 ? banner(-38, 2, 42, s.flag) : flag(-38, -4, 0, 40, s.flag)),
        rack(-16, 18),
        target(16, 18),
        n > 0 && target(28, 10),
        tent(-28, 26, n > 1 ? 14 : 12, n > 0 ? s.flag : '#c8b080'),
        n > 0 && (n > 1 ? banner(38, -6, 42, s.flag) : flag(34, -10, 0, 36, s.flag)),
        k === 1 && n < 2 && fence(2, 36, 28),
        n < 3 && plant(44, -20, 24, tall(k)),
        n > 2 && [guard(-10, 36, k), guard(14, 32, k, 0.6)],
        n > 3 && [bowl(-2, 44), bowl(34, 26)],
    ],
    // treasury
    2: (s, k, n) => [
        yard(-40, -36, 80, 72),
        shade(-28, -28, 56, 44, 0.3, 21),
        block({ a: -34, b: -34, w: 68, d: 56, h: 5 + n }, s.stone, { courses: 3.4 }),
        block({ a: -26, b: -26, w: 52, d: 40, h: 24, z: 5 + n }, s.stone, { courses: 5 }),
        path(panel({ a: -26, b: -26, w: 52, d: 40, z: 5 + n }, 'b', 0.32, 0.68, 0, 19), {
            fill: linear(n ? [gold.light, gold.dark] : ['#a8743c', '#5c3a1c']),
            ...edge,
        }),
        path(panel({ a: -26, b: -26, w: 52, d: 40, z: 5 + n }, 'b', 0.5, 0.51, 0, 19), { fill: ink }),
        n > 2
            ? hall({ a: -20, b: -20, w: 40, d: 28, base: 0, h: 9, rise: 14 }, s, { pillars: 3, side: 2, stairs: false }).map(
                  (part) => placed(0, -(28 + n) * 0.95, part),
              )
            : roof({ a: -26, b: -26, w: 52, d: 40 }, 28 + n, 17, s, { over: 7 }),
        sign(0, 14, 27, 'crown-coin', 15),
        crate(-30, 32, 9),
        n > 0 && crate(-18, 34, 8, '#c48a2c'),
        n > 1 && [lamp(-38, 18), lamp(26, 30)],
        n > 2 && [guard(-4, 36, k), guard(16, 34, k, 0.6)],
        n > 3 && [bowl(-22, 44), bowl(38, 16)],
        plant(40, -26, 24, tall(k)),
    ],
    // armoury with its forge
    3: (s, k, n) => [
        yard(-42, -34, 84, 74),
        n > 1 && rampart(-38, -40, 76, 'a', s, { h: 11, thick: 5 }),
        shade(-26, -30, 54, 36, 0.3, 21),
        chimney(-6, -42, [36, 46, 50, 58, 62][n], n > 1 ? 7 : 5),
        n > 1 && chimney(16, -38, [0, 0, 43, 50, 54][n], 6),
        n > 0
            ? hall({ a: -30, b: -30, w: 54, d: 34, base: 2 + n, h: 17, rise: 15 }, s, {
                  pillars: 4,
                  door: false,
                  tiers: n > 2 ? 1 : 0,
                  step: 0.34,
                  glow: n > 1,
              })
            : hall({ a: -28, b: -26, w: 42, d: 28, base: 1, h: 13, rise: 14 }, s, {
                  pillars: 3,
                  side: 2,
                  door: false,
                  stairs: false,
              }),
        drum(-22, 22, 11, 12, '#7a6a60', '#5a4a42'),
        fire(...at(-16, 30, 2), 8, { smoke: false }),
        n > 0 && rack(14, 20),
        sign(-4, 30, 4, 'anvil', 18, silver.light),
        crate(34, 4, 8),
        n > 2 && [banner(-40, 8, 42, s.flag), guard(30, 24, k), crate(42, -2, 8, '#c48a2c')],
        n > 3 && [banner(6, 40, 42, s.flag), bowl(40, 16)],
        n < 2 && plant(-40, 4, 20, tall(k)),
    ],
    // folk houses
    4: (s, k, n) => [
        yard(-44, -38, 90, 78),
        plant(-34, -34, 32, tall(k)),
        n > 0 &&
            hall(
                { a: -8, b: -42, w: 32, d: 24, base: 2, h: 12, rise: 12 },
                { ...s, roof: mix(s.roof, '#8a6a48', n > 2 ? 0 : 0.3) },
                { pillars: 3, side: 2, stairs: false, over: 5, tiers: n > 2 ? 1 : 0 },
            ),
        hall(
            { a: -42, b: -4, w: 30, d: 24, base: 2, h: 12, rise: 12 },
            { ...s, roof: mix(s.roof, '#a88a58', n > 2 ? 0 : 0.4) },
            { pillars: 3, side: 2, stairs: false, over: 5, tiers: n > 3 ? 1 : 0 },
        ),
        hall({ a: 4, b: 2, w: 34, d: 24, base: 2, h: 13, rise: 13 }, s, {
            pillars: 3,
            side: 2,
            stairs: false,
            over: 5,
            tiers: n > 1 ? 1 : 0,
            glow: n > 1,
        }),
        plant(42, -22, 26, n > 1 ? { leaf: 'peach' } : {}),
        sack(-6, 36, 6),
        lanterns(6, 30, 12),
        n > 1 && [lamp(-14, 30), lamp(40, 20)],
        n < 3 && fence(-30, 38, 24),
    ],
    // granary
    5: (s, k, n) => [
        yard(-42, -34, 84, 74, '#c9b07c'),
        n > 1 && rampart(-38, -42, 76, 'a', s, { h: 10, thick: 5 }),
        n > 2 && drum(2, -36, 16, 34 + n, s.wall, s.roof),
        drum(-20, -26, 19, [18, 26, 30, 32, 34][n], s.wall, s.roof),
        n > 0 && drum(24, -18, 18, [0, 24, 27, 30, 32][n], s.wall, s.roof),
        drum(-8, 12, 19, [19, 25, 26, 27, 28][n], mix(s.wall, '#c49a52', 0.3), s.roof),
        n > 2 && drum(30, 8, 14, 20, mix(s.wall, '#c49a52', 0.3), s.roof),
        sign(-2, 20, 14, 'wheat', 18),
        sack(24, 24, 9),
        n > 0 && [sack(34, 18, 9), sack(30, 28, 9)],
        sack(-34, 28, 8),
        n > 1 && [sack(-40, 20, 8), sack(-28, 34, 8), lamp(8, 38)],
        n > 2 && [banner(-42, 4, 42, s.flag), guard(14, 38, k)],
        n > 3 && [banner(44, -12, 42, s.flag), crate(-14, 40, 8, '#c48a2c'), bowl(40, 24)],
        n < 3 && plant(46, -20, 22, tall(k)),
    ],
    // counting house
    6: (s, k, n) => [
        yard(-40, -36, 80, 72),
        shade(-26, -28, 48, 40),
        hall({ a: -26, b: -28, w: 48, d: 40, base: 3 + n, h: 16, rise: 15 }, s, {
            tiers: [0, 1, 1, 2, 2][n],
            pillars: 3,
            glow: n > 0,
            step: 0.3,
        }),
        sign(2, 22, 16, 'two-coins', 15),
        n > 0 && [lanterns(-26, 18, 18), lanterns(20, 18, 18)],
        n > 1 && [lamp(-34, 22), lamp(30, 20)],
        n > 2 && [guard(-14, 36, k), guard(18, 32, k, 0.6)],
        n > 3 && [bowl(-30, 38), bowl(36, 10)],
        crate(-34, 30, 7),
        plant(38, -28, 26, tall(k)),
    ],
    // academy
    7: (s, k, n) => [
        yard(-46, -40, 92, 80, '#a9a87c'),
        plant(-38, -34, 34, { kind: 'pine', leaf: 'dark' }),
        n > 1 &&
            hall({ a: 22, b: -44, w: 20, d: 18, base: 2, h: 11, rise: 11 }, s, {
                pillars: 2,
                side: 2,
                stairs: false,
                over: 4,
                tiers: n > 2 ? 1 : 0,
            }),
        shade(-24, -26, 46, 46),
        n > 0
            ? hall({ a: -24, b: -26, w: 46, d: 46, base: 6 + n, h: 14, rise: 17 }, s, {
                  tiers: [0, 1, 1, 2, 3][n],
                  pillars: 3,
                  side: 3,
                  step: [0, 0.34, 0.34, 0.26, 0.22][n],
                  glow: n > 1,
              })
            : hall({ a: -22, b: -22, w: 42, d: 36, base: 3, h: 13, rise: 16 }, s, { pillars: 3, side: 3 }),
        n > 0 && (n > 1 ? banner(-34, 24, 42, s.flag) : flag(-30, 26, 0, 30, s.flag, { wide: 9 })),
        plant(38, -14, 28, { leaf: 'peach' }),
        n > 1 && [lamp(-14, 38), lamp(40, 16)],
        n > 2 && [plant(-42, 6, 24, { leaf: 'peach' }), guard(31, 33, k)],
        n > 3 && [bowl(-24, 42), bowl(42, 12)],
        sign(3, 36, 4, 'scroll-unfurled', 15, '#f6e6bc'),
    ],
    // workshop
    8: (s, k, n) => [
        yard(-44, -36, 88, 76),
        n > 1 &&
            hall({ a: 16, b: -46, w: 24, d: 16, base: 1, h: 11, rise: 11 }, s, { pillars: 2, side: 2, stairs: false, over: 4 }),
        shade(-30, -32, 54, 32),
        hall({ a: -30, b: -32, w: n ? 54 : 42, d: n ? 32 : 26, base: 2 + n, h: n ? 16 : 12, rise: 14 }, s, {
            pillars: n ? 4 : 3,
            tiers: n > 2 ? 1 : 0,
            step: 0.32,
            glow: n > 1,
        }),
        block({ a: 24, b: -16, w: 22, d: 12, h: 2 }, '#5a9ac0'),
        wheel(...at(34, -2, 14), [12, 15, 16, 18, 19][n]),
        [0, 1, 2].slice(0, n ? 3 : 1).map((i) => {
            const [x, y] = at(-30 + i * 13, 24);
            return [
                line(x, y, x, y - 20, { stroke: '#6a4626', strokeWidth: 1.8 }),
                path(`M${x} ${y - 19}l12 6v13l-12 -6z`, {
                    fill: linear([['#e0526a', '#3a8fc0', '#e6b23a'][i], darker(['#e0526a', '#3a8fc0', '#e6b23a'][i], 0.3)]),
                    ...edge,
                }),
            ];
        }),
        drum(12, 26, 7, 8, '#b0785a', '#7a4a34'),
        n > 1 && [crate(22, 26, 8), lamp(-40, 14)],
        n > 2 && [banner(-6, 40, 42, s.flag), crate(32, 20, 8, '#c48a2c')],
        n > 3 && [banner(42, 8, 42, s.flag), guard(26, 34, k), bowl(-34, 36)],
        n < 2 && plant(-42, 0, 20, tall(k)),
    ],
    // farm land
    25: (s, k) => [
        path(poly([at(-48, -40), at(48, -40), at(48, 44), at(-48, 44)]), { fill: '#7d9a3e', ...edge }),
        fields(-46, -38, 92, 80, ['#d9b43a', '#8fb843', '#b4c24c', '#6aa040'], 3, k + 2),
        hall(
            { a: 16, b: -36, w: 24, d: 18, base: 1, h: 10, rise: 11 },
            { ...thatch, pillar: s.pillar },
            { pillars: 2, side: 2, stairs: false, over: 4 },
        ),
        plant(-36, -30, 26, tall(k)),
        plant(46, 10, 18),
        sack(10, -18, 6),
        [
            [-30, 20],
            [-8, 28],
            [16, 22],
        ].map(([a, b]) => sign(a, b, 5, 'wheat', 11, '#f0d060')),
    ],
    // silver mine
    26: (s, k) => [
        yard(-44, -34, 88, 74, '#a89a84'),
        stone(-10, -24, 84, 54, {
            colour: ['#8f949a', '#8c8a74', '#a08674'][k] ?? '#8f949a',
            moss: ['', '#5c8a4c', '#6a8a4c'][k],
            snow: k === 0,
        }),
        stone(-38, 2, 34, 26, { colour: '#8c8a84' }),
        mineGate(0, 14, s),
        [
            [-26, 30],
            [26, 14],
            [36, 24],
        ].map(([a, b]) => ore(a, b)),
        cart(10, 38),
        plant(46, -10, 22, tall(k)),
    ],
    // main hall
    27: (s, k, n) => [
        yard(-62, -50, 126, 108),
        shade(-40, -38, 84, 62, 0.35),
        n > 0 && tower(-58, -52, 15, [0, 22, 26, 30, 36][n], s),
        n > 0 && tower(46, -52, 15, [0, 22, 26, 30, 36][n], s),
        n > 0 ? rampart(-44, -48, 92, 'a', s, { h: [0, 12, 14, 17, 20][n] }) : fence(-52, -46, 104, 'a'),
        block({ a: -50, b: -40, w: 98, d: 78, h: [3, 6, 8, 9, 10][n] }, s.stone, { courses: 4 }),
        n > 2 && [
            placed(
                0,
                -8,
                hall({ a: -49, b: 0, w: 13, d: 28, base: 0, h: 13, rise: 11 }, s, { pillars: 1, side: 2, over: 4, glow: true }),
            ),
        ],
        placed(
            0,
            -[2.8, 5.7, 7.6, 8.5, 9.5][n],
            n > 0
                ? hall({ a: -36, b: -32, w: 74, d: 50, base: [0, 5, 7, 8, 9][n], h: 18, rise: 20 }, s, {
                      tiers: [0, 0, 1, 2, 2][n],
                      pillars: 5,
                      side: 4,
                      over: 9,
                      step: [0, 0, 0.26, 0.22, 0.17][n],
                      upper: 0.6,
                      glow: n > 2,
                  })
                : hall({ a: -30, b: -28, w: 60, d: 40, base: 4, h: 16, rise: 18 }, s, { pillars: 3, side: 3, over: 8 }),
        ),
        [0, 1, 2, 3].map((i) =>
            block(
                { a: -9, b: 38 + i * 3, w: 20, d: 3, h: [3, 6, 7, 8, 9][n] * (1 - i * 0.27) },
                i % 2 || n < 4 ? lighter(s.stone, 0.2) : '#b8301e',
                {
                    outline: { stroke: ink, strokeWidth: 0.5 },
                },
            ),
        ),
        n > 1 ? banner(-46, 36, 50, s.flag) : flag(-44, 34, 4, 38, s.flag, { wide: 15 }),
        n > 0 && (n > 1 ? banner(44, 36, 50, s.flag) : flag(42, 34, 8, 38, s.flag, { wide: 15 })),
        n < 3 && plant(-62, 22, 28, tall(k)),
        plant(62, 6, 28, n > 2 ? { leaf: 'peach' } : tall(k)),
        n > 1 && [lamp(-18, 46, 17), lamp(22, 46, 17)],
        n > 2 && [guard(-30, 50, k), guard(34, 48, k, 0.6)],
        n > 3 && [bowl(-58, 30), bowl(58, 28), banner(-26, 44, 50, '#c8372a'), banner(24, 42, 50, '#c8372a')],
    ],
};

function fields(a, b, w, d, colours, rows, seed) {
    const random = chance(seed);
    return Array.from({ length: rows * rows }, (_, i) => {
        const [r, c] = [Math.floor(i / rows), i % rows],
            [fa, fb] = [a + (c * w) / rows + 1.5, b + (r * d) / rows + 1.5],
            [fw, fd] = [w / rows - 3, d / rows - 3];
        const colour = colours[Math.floor(random(0, colours.length - 0.01))];
        const lines = Array.from({ length: Math.floor(fw / 3.6) }, (_, k) => {
            const [p, q] = [at(fa + (k + 0.5) * 3.6, fb + 1), at(fa + (k + 0.5) * 3.6, fb + fd - 1)];
            return `M${p[0].toFixed(1)} ${p[1].toFixed(1)}L${q[0].toFixed(1)} ${q[1].toFixed(1)}`;
        }).join('');
        return [
            path(poly([at(fa, fb), at(fa + fw, fb), at(fa + fw, fb + fd), at(fa, fb + fd)]), {
                fill: linear([lighter(colour, 0.15), darker(colour, 0.12)]),
                stroke: '#5a4a20',
                strokeWidth: 0.9,
            }),
            path(lines, { stroke: darker(colour, 0.4), strokeWidth: 1.3, fill: 'none', strokeDasharray: '2.4 1.2' }),
            path(lines, {
                stroke: lighter(colour, 0.4),
                strokeWidth: 0.7,
                fill: 'none',
                transform: 'translate(-0.6 -0.9)',
                strokeDasharray: '2.4 1.2',
            }),
        ];
    });
}
const ore = (a, b, s = 1) => {
    const [x, y] = at(a, b);
    return [
        [0, 0, 6],
        [7, 2, 5],
        [3, -4, 5],
    ].map(([dx, dy, r]) =>
        path(
            `M${x + (dx - r) * s} ${y + dy * s}l${r * 0.5 * s} ${-r * s}l${r * s} ${r * 0.1 * s}l${r * 0.5 * s} ${r * 0.9 * s}z`,
            { fill: linear(['#ffffff', '#c3d2dc', '#71828f'], 20), ...edge },
        ),
    );
};
function cart(a, b) {
    const [x, y] = at(a, b);
    return [
        path(`M${x - 13} ${y - 15}H${x + 13}L${x + 9} ${y - 4}H${x - 9}Z`, { fill: linear(['#a8743c', '#5c3a1c']), ...edge }),
        [-8, 0, 7].map((d) =>
            circle(x + d, y - 16, 4.6, { fill: radial(['#ffffff', '#b8c6d0', '#6a7a86'], { cx: 0.35, cy: 0.3 }), ...edge }),
        ),
        [-7, 7].map((d) => [
            circle(x + d, y - 2, 4, { fill: '#5a3a20', ...edge }),
            circle(x + d, y - 2, 1.2, { fill: gold.light }),
        ]),
    ];
}
function mineGate(a, b, s) {
    const [x, y] = at(a, b);
    return [
        path(`M${x - 17} ${y}V${y - 24}L${x - 11} ${y - 32}H${x + 11}L${x + 17} ${y - 24}V${y}Z`, {
            fill: radial(['#0c0706', '#2a1a12'], { r: 0.7 }),
            ...edge,
        }),
        [-1, 1].map((d) =>
            rect(x + d * 17 - 3, y - 28, 6, 29, { fill: linear([lighter(s.pillar, 0.3), darker(s.pillar, 0.3)], 0), ...edge }),
        ),
        rect(x - 24, y - 34, 48, 7, { rx: 1.5, fill: linear([lighter(s.pillar, 0.35), darker(s.pillar, 0.2)]), ...edge }),
        [-1, 1].map((side) =>
            placed(
                x,
                y - 30.5,
                [
                    line(0, 8, 0, -12, { stroke: ink, strokeWidth: 3.4, strokeLinecap: 'round' }),
                    line(0, 8, 0, -12, { stroke: '#c8924c', strokeWidth: 1.9, strokeLinecap: 'round' }),
                    path('M-9 -7Q0 -17 9 -7Q0 -12 -9 -7Z', { fill: linear([silver.bright, silver.mid]), ...edge }),
                ],
                { turn: side * 42 },
            ),
        ),
    ];
}

/**
 * A building of a town: `id` is the number of its picture, 1 to 8, 25 to 27, and `look` says how far it has come, from 0 to 4.
 * What it gains in height it gains above: its place stays where it was over the lower edge. `lights` draws only what shines by
 * night.
 */
export function building({ id, kingdom, look = 1, w = id === 27 ? 232 : 188, more = 0, small = 1, lights = false }) {
    const [high, place, scale] = id === 27 ? [170, 102, 1.04] : [126, 73, id > 8 ? 0.98 : 1.02 + look * 0.025];
    const draw = () => townscape[id](grownStyle(styles[kingdom], look), kingdom, look);
    const [front, wide] = id === 27 ? [46, 78] : [30, 54];
    const content = lights ? [pool(...at(2, front), wide, 0.45), lightsOf(draw)] : draw();
    return picture(
        Math.round(w * small),
        Math.round((high + more) * small),
        placed((w / 2) * small, (place + more) * small, content, { scale: scale * small }),
    );
}

/** The lacquered name plate over a building. */
export const namePlate = ({ name }) =>
    picture(104, 24, [
        path('M8 1H96L103 12L96 23H8L1 12Z', { fill: '#0d0705' }),
        lacquer((l) => path('M9 2.5H95L101 12L95 21.5H9L3 12Z', { ...l, stroke: gold.mid, strokeWidth: 1.4 })),
        text(name, 52, 12, 14, { fill: '#ffe9b4', outline: '#1c0c08', outlineWidth: 1.4, fit: 84 }),
    ]);

/** The tab below it, for the building's level. */
export const levelTab = () =>
    picture(68, 24, [
        path('M2 0H66L60 21L54 23H14L8 21Z', { fill: '#0d0705' }),
        path('M5 0H63L58 19L53 21.4H15L10 19Z', { fill: linear(['#1d0e09', '#3a1d13']), stroke: gold.dark, strokeWidth: 1.2 }),
    ]);

// ---- places on the maps -------------------------------------------------------------------------------------------

const cityOf = (s, k) => [
    yard(-40, -36, 80, 74, '#b5a276'),
    shade(-28, -28, 60, 60, 0.3, 14),
    tower(-32, -32, 11, 13, s, { rise: 8 }),
    rampart(-21, -30, 42, 'a', s, { h: 11, thick: 6 }),
    rampart(-30, -21, 42, 'b', s, { h: 11, thick: 6 }),
    hall({ a: -14, b: -16, w: 30, d: 24, base: 2, h: 11, rise: 11 }, s, {
        tiers: 1,
        pillars: 3,
        side: 2,
        stairs: false,
        over: 5,
        step: 0.3,
    }),
    hall({ a: -20, b: 10, w: 16, d: 10, base: 0, h: 6, rise: 7 }, s, { pillars: 2, side: 1, over: 3 }),
    tower(21, -32, 11, 13, s, { rise: 8 }),
    tower(-32, 21, 11, 13, s, { rise: 8 }),
    rampart(23, -21, 42, 'b', s, { h: 11, thick: 6 }),
    rampart(-21, 23, 42, 'a', s, { h: 11, thick: 6, gate: 0.5 }),
    tower(21, 21, 11, 13, s, { rise: 8 }),
    k >= 0 && flag(0, -4, 40, 16, s.flag, { wide: 10 }),
];
const city = (kingdom) => cityOf(kingdom < 0 ? plain : styles[kingdom], kingdom);

// What has grown before the walls of a great city: houses under trees, beside the road to the gate.
const suburb = (s) => [
    [[-31, 34, 12], [-13, 40, 11], [36, -30, 12], [42, -12, 11]].map(([a, b, w]) =>
        hall({ a, b, w, d: 10, base: 0, h: 6, rise: 7 }, s, { pillars: 2, side: 1, over: 3, stairs: false, finial: false }),
    ),
    [[-50, -2, 16], [-33, 19, 16], [50, -2, 17], [30, 20, 16], [64, -6, 13], [-64, -5, 14]].map(([x, y, size], i) =>
        tree(x, y, size, i % 3 ? {} : { leaf: 'peach' }),
    ),
];

/** A city of the world map; kingdom -1 is free, `closed` dims it. `rank` 1 is a great city, 2 a capital with gilded roofs. */
export const town = ({ kingdom = -1, closed, rank = 0 }) => {
    if (rank) {
        const style = rank > 1 ? { ...styles[kingdom], ridge: royal.ridge, trim: royal.trim } : styles[kingdom];
        const [w, h, scale] = rank > 1 ? [168, 128, 1.12] : [144, 108, 0.94];
        return picture(w, h, placed(w / 2, h * 0.6, [cityOf(style, kingdom), suburb(style)], { scale }));
    }
    return picture(110, 92, [
        placed(55, 54, city(kingdom), { scale: 0.84, opacity: closed ? 0.85 : 1 }),
        closed && icon('padlock', 55, 52, 34, { fill: '#e8dcc0', outline: ink, outlineWidth: 2 }),
    ]);
};

const sites = {
    // the throne city
    throne: () => [
        yard(-62, -52, 124, 106, '#cdb684'),
        shade(-46, -42, 96, 90, 0.3),
        tower(-52, -50, 14, 20, royal),
        rampart(-38, -46, 78, 'a', royal, { h: 15 }),
        rampart(-48, -36, 76, 'b', royal, { h: 15 }),
        hall({ a: -26, b: -28, w: 54, d: 42, base: 8, h: 15, rise: 17 }, royal, {
            tiers: 1,
            pillars: 4,
            side: 3,
            over: 7,
            step: 0.28,
        }),
        tower(40, -50, 14, 20, royal),
        tower(-52, 40, 14, 20, royal),
        rampart(43, -36, 76, 'b', royal, { h: 15 }),
        rampart(-38, 43, 78, 'a', royal, { h: 15, gate: 0.5 }),
        tower(40, 40, 14, 20, royal),
    ],
    mine: () => [
        yard(-48, -36, 96, 80, '#a89a84'),
        stone(-10, -26, 84, 50, { colour: '#8f949a', moss: '#74905c' }),
        stone(36, -22, 40, 34, { colour: '#84878a' }),
        mineGate(0, 16, plain),
        ore(-30, 30, 1.1),
        ore(30, 12, 1.1),
        cart(16, 38),
        flag(-36, 6, 0, 34, '#e8b93c'),
    ],
    // the ten cities under siege
    1: () => [
        yard(-46, -42, 92, 88, '#9c8a6a'),
        cityOf({ ...plain, roof: '#5c4a40', stone: '#8a7f72' }, -1),
        fire(...at(0, 30, 4), 14),
        fire(...at(-14, -6, 22), 9),
    ],
    2: () => [
        water(-38, 0, 84, 42),
        yard(-44, -44, 92, 54, '#a9a47c'),
        tower(-38, -38, 14, 18, plain),
        rampart(-24, -34, 48, 'a', plain, { h: 13 }),
        hall({ a: -18, b: -24, w: 36, d: 22, base: 2, h: 11, rise: 11 }, plain, { pillars: 3, side: 2, stairs: false }),
        tower(26, -38, 14, 18, plain),
        pier(-18, 8, 22),
        pier(14, 8, 26),
        ship(-22, 30, 0.5),
        ship(36, 22, 0.46),
    ],
    3: () => [
        water(-43, -40, 86, 84),
        yard(-36, -34, 76, 74, '#a9a47c'),
        placed(0, -2, cityOf(plain, -1), { scale: 0.84 }),
        block({ a: -5, b: 30, w: 10, d: 14, h: 2 }, '#9a6a3a'),
    ],
    4: () => [
        yard(-50, -42, 100, 86, '#b39a68'),
        rampart(-36, -36, 72, 'a', { ...plain, stone: '#b08a58' }, { h: 12 }),
        rampart(-40, -32, 70, 'b', { ...plain, stone: '#b08a58' }, { h: 12 }),
        scaffold(-30, -30),
        tent(-8, -6, 12, '#d8b070'),
        tent(14, -14, 11, '#d8b070'),
        drum(2, 16, 9, 10, '#c9a468', '#a87a3c'),
        sack(20, 12, 8),
        scaffold(28, -30),
        rampart(33, -26, 62, 'b', { ...plain, stone: '#b08a58' }, { h: 12 }),
        rampart(-34, 32, 66, 'a', { ...plain, stone: '#b08a58' }, { h: 12, gate: 0.5 }),
        scaffold(28, 28),
    ],
    5: () => [
        water(-38, 0, 84, 44),
        yard(-44, -44, 92, 48, '#a9a47c'),
        tower(-36, -40, 16, 22, plain),
        hall({ a: -14, b: -34, w: 32, d: 22, base: 2, h: 12, rise: 12 }, plain, { pillars: 3, side: 2, stairs: false }),
        tower(24, -40, 16, 22, plain),
        Array.from({ length: 6 }, (_, i) => block({ a: -6, b: 4 + i * 7, w: 14, d: 5, h: 3 }, '#a8743c')),
        ship(-24, 28, 0.46),
        ship(34, 24, 0.46),
    ],
    6: () => [
        water(-40, -28, 84, 74),
        yard(-44, -46, 92, 34, '#a9a47c'),
        hall({ a: -30, b: -42, w: 34, d: 20, base: 2, h: 11, rise: 11 }, plain, { pillars: 3, side: 2, stairs: false }),
        tower(16, -44, 14, 18, plain),
        ship(-24, 16, 0.5),
        ship(6, 16, 0.56),
        ship(34, 8, 0.5),
        path(`M${at(-24, 16).join(' ')}Q${at(-8, 26).join(' ')} ${at(6, 16).join(' ')}T${at(34, 8).join(' ')}`, {
            fill: 'none',
            stroke: '#2a2624',
            strokeWidth: 2,
            strokeDasharray: '4 2',
        }),
    ],
    7: () => [
        yard(-50, -42, 100, 88, '#8fa05c'),
        peak(-26, -30, 26, 50),
        peak(20, -36, 30, 56),
        peak(40, -14, 22, 42),
        placed(0, 4, cityOf(plain, -1), { scale: 0.74 }),
        peak(-36, 14, 22, 40),
        plant(38, 24, 20, { leaf: 'green' }),
        plant(-10, 44, 18, {}),
    ],
    8: () => [
        yard(-46, -36, 92, 76, '#a89268'),
        stone(-32, 4, 50, 60, { colour: '#a0886a' }),
        stone(32, -30, 54, 64, { colour: '#a0886a' }),
        block({ a: -18, b: -8, w: 38, d: 18, h: 26 }, plain.stone, { courses: 4.6 }),
        path(panel({ a: -18, b: -8, w: 38, d: 18 }, 'b', 0.34, 0.66, 0, 17), { fill: '#24150f', ...edge }),
        placed(
            0,
            -24.7,
            hall({ a: -14, b: -5, w: 30, d: 12, base: 0, h: 9, rise: 11 }, plain, { pillars: 3, side: 1, tiers: 1 }),
        ),
    ],
    9: () => [
        yard(-46, -38, 92, 78, '#8f9a64'),
        stone(-34, 0, 46, 56, { colour: '#7f8a84', moss: '#5c8a4c' }),
        stone(28, -36, 52, 62, { colour: '#7f8a84', moss: '#5c8a4c' }),
        path(smooth([at(-14, -40), at(0, -10), at(-8, 14), at(10, 50), at(26, 50), at(14, 12), at(14, -12), at(2, -40)]), {
            fill: linear(['#d4ecf2', '#5aa0c0']),
            ...edge,
        }),
        block({ a: -20, b: -4, w: 46, d: 12, h: 22 }, plain.stone, { courses: 4.6 }),
        path(panel({ a: -20, b: -4, w: 46, d: 12 }, 'b', 0.36, 0.64, 0, 16), { fill: '#2a5a74', ...edge }),
        placed(0, -21, hall({ a: -14, b: -3, w: 32, d: 10, base: 0, h: 8, rise: 10 }, plain, { pillars: 3, side: 1 })),
    ],
    10: () => [
        yard(-48, -40, 98, 84, '#7f9a4c'),
        plant(-40, -28, 32, { kind: 'palm', leaf: 'jungle' }),
        fence(-34, -32, 68, 'a', '#c4a24c'),
        fence(-36, -30, 64, 'b', '#c4a24c'),
        hall({ a: -16, b: -20, w: 34, d: 26, base: 5, h: 11, rise: 18 }, thatch, { pillars: 3, side: 2, tiers: 0 }),
        scaffold(26, -30, '#c4a24c'),
        fence(36, -30, 64, 'b', '#c4a24c'),
        fence(-34, 34, 28, 'a', '#c4a24c'),
        fence(10, 34, 26, 'a', '#c4a24c'),
        sign(-8, 36, 13, 'elephant-head', 19, '#f4ead0'),
        sign(14, 34, 13, 'elephant-head', 19, '#f4ead0'),
        plant(46, 10, 30, { kind: 'palm', leaf: 'jungle' }),
    ],
};
function water(a, b, w, d) {
    return [
        path(patch(a, b, w, d, 2), { fill: linear(['#4f93b4', '#2a6488']), stroke: '#d8e4d0', strokeWidth: 1.4 }),
        strands(
            Array.from({ length: 14 }, (_, i) => {
                const [x, y] = at(a + ((i * 37) % w), b + ((i * 23) % d));
                return [
                    [
                        [x - 6, y],
                        [x, y - 1.4],
                        [x + 6, y],
                    ],
                    1.4,
                ];
            }),
            { fill: '#cfe8ee', opacity: 0.7 },
        ),
    ];
}
const pier = (a, b, long) =>
    Array.from({ length: Math.floor(long / 6) }, (_, i) => block({ a, b: b + i * 6, w: 9, d: 5.4, h: 3 }, '#a8743c'));
function ship(a, b, s) {
    const [x, y] = at(a, b);
    return placed(
        x,
        y,
        [
            path('M-34 -10C-30 4 -22 9 -12 9H14C26 9 33 2 38 -14C28 -8 -20 -6 -34 -10Z', {
                fill: linear(['#a8703a', '#5a3218']),
                ...edge,
            }),
            rect(-14, -22, 24, 13, { fill: '#d8b070', ...edge }),
            path('M-20 -21C-12 -30 8 -30 16 -21Z', { fill: '#8a3a26', ...edge }),
            line(4, -20, 4, -58, { stroke: ink, strokeWidth: 2.4 }),
            path('M5 -56C26 -50 28 -34 22 -24H5Z', { fill: linear(['#f6ead0', '#c8a878'], 0), ...edge }),
            [-46, -38, -30].map((v) => line(5, v, 24, v + 2, { stroke: '#8a6a44', strokeWidth: 1 })),
        ],
        { scale: s },
    );
}
/** A wooden watchtower: four legs, a floor with a parapet, and a roof that stands on its posts. */
function scaffold(a, b, colour = '#9a6a3a') {
    const [floor, eaves] = [25, 38];
    const beam = (from, to, width = 1.9) => {
        const d = `M${at(...from).join(' ')}L${at(...to).join(' ')}`;
        return [
            path(d, { stroke: ink, strokeWidth: width + 1.3, strokeLinecap: 'round' }),
            path(d, { stroke: colour, strokeWidth: width, strokeLinecap: 'round' }),
        ];
    };
    const corners = [
        [-1, -1],
        [-1, 1],
        [1, -1],
        [1, 1],
    ]; // the nearest last
    const leg = ([i, k]) => beam([i * 7.5, k * 7.5, 0], [i * 5, k * 5, floor], 2.2);
    const post = ([i, k]) => beam([i * 5, k * 5, floor], [i * 5, k * 5, eaves], 1.6);
    const wall = { a: -6, b: -6, w: 12, d: 12, h: 5.5, z: floor };
    return placed(...at(a, b), [
        ellipse(6, 1, 17, 6, { fill: '#1a120c', opacity: 0.28 }),
        corners.slice(0, 1).map(leg),
        [
            [
                [-7, 7],
                [5, 5],
            ],
            [
                [7, 7],
                [-5, 5],
            ],
            [
                [7, -7],
                [5, 5],
            ],
            [
                [7, 7],
                [5, -5],
            ],
        ].map(([low, high]) => beam([...low, 3], [...high, floor - 4], 1.1)),
        corners.slice(1).map(leg),
        post(corners[0]),
        block(wall, colour, { courses: 2.6, top: darker(colour, 0.55) }),
        corners.slice(1).map(post),
        roof({ a: -5, b: -5, w: 10, d: 10 }, eaves - 1, 10, thatch, { over: 4, lift: 1, ribs: 2.4, finial: false }),
    ]);
}
/** A gate of honour: four posts on stone drums, painted beams, and a roof over each of its three ways. */
function archway({ post = '#b8301e', tiles = '#d9a02c', name = '#1d4a6a' } = {}) {
    const cover = (x, y, half, rise) => {
        const [many, studs] = [Math.round(half / 2.6), Math.round(half / 5)];
        const ribs = Array.from({ length: many }, (_, i) => {
            const t = ((i + 1) / (many + 1)) * 2 - 1;
            return `M${x + t * half * 0.66} ${y - rise}Q${x + t * half * 0.76} ${y - rise * 0.35} ${x + t * half} ${y + 1 - Math.abs(t) ** 4 * 5}`;
        }).join('');
        return [
            rect(x - half * 0.78, y - 1, half * 1.56, 5, { fill: linear(['#3a7a8c', '#1d4a5c']), ...edge }),
            Array.from({ length: studs }, (_, i) =>
                rect(x - half * 0.74 + (i * half * 1.48) / studs, y, 2.6, 4, { fill: gold.light }),
            ),
            path(
                `M${x - half - 5} ${y - 7}Q${x - half * 0.8} ${y - rise * 0.4} ${x - half * 0.68} ${y - rise}H${x + half * 0.68}Q${x + half * 0.8} ${y - rise * 0.4} ${x + half + 5} ${y - 7}Q${x + half * 0.7} ${y + 2} ${x} ${y + 2}T${x - half - 5} ${y - 7}Z`,
                { fill: linear([lighter(tiles, 0.35), tiles, darker(tiles, 0.35)]), ...edge },
            ),
            path(ribs, { fill: 'none', stroke: darker(tiles, 0.5), strokeWidth: 0.8 }),
            path(
                `M${x - half * 0.72} ${y - rise - 5}Q${x - half * 0.7} ${y - rise} ${x - half * 0.55} ${y - rise}H${x + half * 0.55}Q${x + half * 0.7} ${y - rise} ${x + half * 0.72} ${y - rise - 5}`,
                {
                    fill: 'none',
                    stroke: ink,
                    strokeWidth: 4.4,
                    strokeLinecap: 'round',
                },
            ),
            path(
                `M${x - half * 0.72} ${y - rise - 5}Q${x - half * 0.7} ${y - rise} ${x - half * 0.55} ${y - rise}H${x + half * 0.55}Q${x + half * 0.7} ${y - rise} ${x + half * 0.72} ${y - rise - 5}`,
                {
                    fill: 'none',
                    stroke: lighter(tiles, 0.5),
                    strokeWidth: 2.6,
                    strokeLinecap: 'round',
                },
            ),
        ];
    };
    const beam = (x, y, w, h, colour) => [
        rect(x, y, w, h, { fill: linear([lighter(colour, 0.25), darker(colour, 0.25)]), ...edge }),
        rect(x + 3, y + h / 2 - 0.8, w - 6, 1.6, { fill: gold.light }),
    ];
    return [
        ellipse(8, 1, 84, 9, { fill: '#1a120c', opacity: 0.26 }),
        [
            [-66, 52],
            [-27, 72],
            [27, 72],
            [66, 52],
        ].map(([x, tall]) => [
            rect(x - 4, -tall, 8, tall, { fill: linear([lighter(post, 0.35), post, darker(post, 0.45)], 0), ...edge }),
            rect(x - 8, -12, 16, 13, { rx: 3, fill: linear(['#e4ddcc', '#a59c8a', '#6f675a'], 0), ...edge }),
        ]),
        [-1, 1].map((side) => [
            beam(side > 0 ? 31 : -64, -44, 33, 7, '#2c6a58'),
            beam(side > 0 ? 31 : -64, -53, 33, 6, post),
            cover(side * 48, -56, 25, 15),
        ]),
        beam(-27, -60, 54, 7, '#2c6a58'),
        beam(-27, -79, 54, 6, post),
        rect(-15, -74, 30, 15, { fill: name, stroke: gold.bright, strokeWidth: 1.8 }),
        [-8, 0, 8].map((x) => rect(x - 2, -70, 4, 7, { fill: gold.bright, rx: 1 })),
        cover(0, -82, 38, 21),
    ];
}
function peak(a, b, w, h) {
    const [x, y] = at(a, b);
    return [
        path(
            `M${x - w / 2} ${y}C${x - w * 0.42} ${y - h * 0.7} ${x - w * 0.2} ${y - h} ${x} ${y - h}C${x + w * 0.24} ${y - h} ${x + w * 0.42} ${y - h * 0.6} ${x + w / 2} ${y}Q${x} ${y + w * 0.16} ${x - w / 2} ${y}Z`,
            { fill: linear(['#8fb86a', '#5c8a52', '#34584a'], 30), stroke: ink, strokeWidth: 1.1 },
        ),
        strands(
            [
                [
                    [
                        [x - w * 0.2, y - h * 0.7],
                        [x - w * 0.26, y - h * 0.4],
                        [x - w * 0.3, y - h * 0.1],
                    ],
                    2,
                ],
                [
                    [
                        [x + w * 0.1, y - h * 0.8],
                        [x + w * 0.16, y - h * 0.45],
                        [x + w * 0.18, y - h * 0.1],
                    ],
                    2.4,
                ],
            ],
            { fill: '#1f3a30', opacity: 0.6 },
        ),
    ];
}

/** A special place of the world map in a picture of w x h. */
export const site = ({ of, w = 150, h = 124, scale = 0.94 }) => picture(w, h, placed(w / 2, h * 0.58, sites[of](), { scale }));

// What waits inside the fence of a place where a house will stand.
const begun = [
    () => [
        // a frame without a roof
        beams(
            [
                [
                    [-14, -11, 0],
                    [-14, -11, 26],
                ],
                [
                    [12, -11, 0],
                    [12, -11, 26],
                ],
                [
                    [-14, -11, 26],
                    [12, -11, 26],
                ],
                [
                    [-14, -11, 26],
                    [-14, 11, 26],
                ],
            ],
            2.6,
        ),
        beams(
            [
                [
                    [-14, 11, 0],
                    [-14, 11, 26],
                ],
                [
                    [12, 11, 0],
                    [12, 11, 26],
                ],
                [
                    [12, -11, 26],
                    [12, 11, 26],
                ],
                [
                    [-14, 11, 26],
                    [12, 11, 26],
                ],
                [
                    [-14, 11, 10],
                    [-2, 11, 26],
                ],
            ],
            2.6,
        ),
        logs(18, -4, 3),
    ],
    () => [
        // stones for its foundation, and pegs with a line
        [0, 1, 2].map((i) => block({ a: -18 + i * 12, b: -12, w: 11, d: 8, h: 5 }, '#a39a8a')),
        [0, 1].map((i) => block({ a: -18, b: -3 + i * 9, w: 9, d: 8, h: 5 }, '#968d7e')),
        beams(
            [
                [
                    [2, 2, 0],
                    [2, 2, 9],
                ],
                [
                    [20, 2, 0],
                    [20, 2, 9],
                ],
                [
                    [20, 16, 0],
                    [20, 16, 9],
                ],
                [
                    [2, 2, 7],
                    [20, 2, 7],
                ],
                [
                    [20, 2, 7],
                    [20, 16, 7],
                ],
            ],
            1.2,
        ),
        logs(-4, 15, 2),
        sack(10, 10),
        sack(15, 12),
    ],
];
function beams(ends, width) {
    const d = ends.map(([from, to]) => `M${at(...from).join(' ')}L${at(...to).join(' ')}`).join('');
    return [
        path(d, { stroke: ink, strokeWidth: width + 1.4, strokeLinecap: 'round', fill: 'none' }),
        path(d, { stroke: '#b98448', strokeWidth: width, strokeLinecap: 'round', fill: 'none' }),
    ];
}
const logs = (a, b, rows) =>
    Array.from({ length: rows }, (_, row) =>
        Array.from({ length: rows - row }, (_, i) =>
            beams(
                [
                    [
                        [a + i * 5 + row * 2.5, b, 2 + row * 4],
                        [a + i * 5 + row * 2.5, b + 16, 2 + row * 4],
                    ],
                ],
                4,
            ),
        ),
    );

/** A fenced place where a house will stand. */
export function groundwork({ look, w = 132, h = 92 }) {
    const [a, b] = [36, 30];
    return picture(
        w,
        h,
        placed(w / 2, h * 0.56, [
            yard(-a, -b, 2 * a, 2 * b, '#c2a878', 0.5),
            fence(-a, -b, 2 * a),
            fence(-a, -b, 2 * b, 'b'),
            begun[look](),
            fence(a, -b, 2 * b, 'b'),
            fence(-a, b, 24),
            fence(a - 24, b, 24), // between them is the gate
        ]),
    );
}

/** One side of the scaffold round a new house: poles, boards and a brace. */
export function halfScaffold({ w = 76, h = 112 }) {
    const pole = (x1, y1, x2, y2, width = 5) => [
        line(x1, y1, x2, y2, { stroke: '#2a160a', strokeWidth: width + 3, strokeLinecap: 'round' }),
        line(x1, y1, x2, y2, { stroke: '#b98a4c', strokeWidth: width, strokeLinecap: 'round' }),
    ];
    return picture(w, h, [
        pole(12, h - 8, w - 14, 14, 3),
        [12, w / 2, w - 12].map((x) => pole(x, h - 6, x, 7)),
        [0.28, 0.54, 0.8].map((y) => pole(6, h * y, w - 6, h * y - 5)),
    ]);
}

/** A ring on the ground round a city, in a colour. */
export const ring = ({ colour, w = 150, h = 88 }) =>
    picture(w, h, [
        ellipse(w / 2, h / 2, w / 2 - 4, h / 2 - 4, {
            fill: radial([
                [0, colour, 0],
                [0.7, colour, 0.12],
                [1, colour, 0.5],
            ]),
        }),
        ellipse(w / 2, h / 2, w / 2 - 5, h / 2 - 5, { fill: 'none', stroke: darker(colour, 0.5), strokeWidth: 5 }),
        ellipse(w / 2, h / 2, w / 2 - 5, h / 2 - 5, { fill: 'none', stroke: lighter(colour, 0.25), strokeWidth: 2.6 }),
        ellipse(w / 2, h / 2, w / 2 - 13, h / 2 - 11, {
            fill: 'none',
            stroke: lighter(colour, 0.5),
            strokeWidth: 1.4,
            strokeDasharray: '10 6',
        }),
    ]);

/** The sign of a protected castle. */
export const protectedSign = () =>
    picture(112, 100, [
        ellipse(56, 84, 50, 13, {
            fill: radial([
                [0, '#ffe48a', 0.5],
                [1, '#ffe48a', 0],
            ]),
        }),
        path('M8 82C8 20 34 4 56 4C78 4 104 20 104 82C84 96 28 96 8 82Z', {
            fill: radial([
                [0, '#bfeaff', 0.05],
                [0.7, '#8fd0ff', 0.2],
                [1, '#e8f8ff', 0.6],
            ]),
            stroke: '#e6f6ff',
            strokeWidth: 1.6,
        }),
        icon('shield', 56, 28, 32, {
            fill: linear([gold.bright, gold.light, gold.mid]),
            outline: ink,
            outlineWidth: 1.6,
            drop: true,
        }),
    ]);

export { archway, banner, cart, cityOf, fence, fields, grownStyle, guard, lamp, mineGate, ore, sack, scaffold, ship, sites, wheel };
