// Where a town's people live and work, between its great buildings: a dozen kinds of small places, each with something of its
// own to see. A plot reaches 38 steps from its middle to each side. Roofs are duller than those of the great buildings.

import { darker, lighter, mix } from '../lib/palette.mjs';
import { circle, ellipse, line, linear, path, placed, radial, rect } from '../lib/svg.mjs';
import { at, block, drum, edge, fire, hall, lit, patch, poly, roof, shade, thatch, tree, yard } from './buildings-parts.mjs';
import { banner, fence, fields, lamp, sack, wheel } from './buildings.mjs';
import { ink } from './heroes-brush.mjs';

/** What stands on a plot, each as [a, b, shapes]: the nearer hide the farther. */
const standing = (things) =>
    things
        .filter(Boolean)
        .sort((one, other) => one[0] + one[1] - other[0] - other[1])
        .map(([, , shapes]) => shapes);
const here = (a, b, draw) => [a, b, placed(...at(a, b), draw)];

// ---- small things -------------------------------------------------------------------------------------------------

/** Somebody as small as the doors are; `hat` is a colour. */
const somebody = (a, b, coat, { hat = '#2e2520', child, straw } = {}) =>
    here(
        a,
        b,
        placed(
            0,
            0,
            [
                ellipse(1.5, 0, 4, 1.5, { fill: '#1a120c', opacity: 0.3 }),
                path('M-3 0L-2 -7.5Q0 -9 2 -7.5L3 0Z', {
                    fill: linear([lighter(coat, 0.2), darker(coat, 0.2)], 0),
                    stroke: ink,
                    strokeWidth: 0.8,
                }),
                circle(0, -9.8, 2.1, { fill: '#e8bd92', stroke: ink, strokeWidth: 0.7 }),
                straw
                    ? path('M-4.4 -10L0 -13.6L4.4 -10Z', { fill: '#e0c07a', stroke: ink, strokeWidth: 0.7 })
                    : path('M-2.2 -10Q-2 -12.8 0 -12.8T2.2 -10Q0 -11.4 -2.2 -10Z', { fill: hat, stroke: ink, strokeWidth: 0.5 }),
            ],
            { scale: child ? 0.78 : 1.05 },
        ),
    );

const post = (a, b, h, colour = '#8a5a30') => {
    const [x, y] = at(a, b);
    return [2.8, 1.5].map((strokeWidth, i) => line(x, y, x, y - h, { stroke: i ? colour : ink, strokeWidth }));
};

/** Cloth on a line along `a`; long ones are a dyer's. */
const washing = (a, b, long, colours, { high = 14, drop = 7 } = {}) => {
    const [[x, y], [u, v]] = [at(a, b), at(a + long, b)];
    const on = (t) => [x + (u - x) * t, y + (v - y) * t - high + 2.4 * (1 - (2 * t - 1) ** 2)];
    const wide = 0.84 / colours.length;
    return [
        a + long / 2,
        b,
        [
            post(a, b, high + 1),
            post(a + long, b, high + 1),
            path(`M${on(0).join(' ')}Q${on(0.5)[0]} ${on(0.5)[1] + 2} ${on(1).join(' ')}`, {
                fill: 'none',
                stroke: ink,
                strokeWidth: 0.8,
            }),
            colours.map((colour, i) => {
                const [p, q] = [on(0.08 + i * wide), on(0.08 + (i + 0.8) * wide)],
                    fall = drop - (i % 2) * drop * 0.2;
                return path(
                    `M${p.join(' ')}L${q.join(' ')}L${q[0] + 0.6} ${q[1] + fall}Q${(p[0] + q[0]) / 2} ${(p[1] + q[1]) / 2 + fall + 1.6} ${p[0] + 0.6} ${p[1] + fall}Z`,
                    {
                        fill: linear([lighter(colour, 0.2), darker(colour, 0.12)], 0),
                        stroke: ink,
                        strokeWidth: 0.7,
                    },
                );
            }),
        ],
    ];
};

/** A string of lanterns between two posts. */
const lights = (a, b, long, count = 4, high = 17) => {
    const [[x, y], [u, v]] = [at(a, b), at(a + long, b)];
    return [
        a + long / 2,
        b,
        [
            post(a, b, high, '#a8372a'),
            post(a + long, b, high, '#a8372a'),
            path(`M${x} ${y - high}Q${(x + u) / 2} ${(y + v) / 2 - high + 7} ${u} ${v - high}`, {
                fill: 'none',
                stroke: ink,
                strokeWidth: 0.8,
            }),
            Array.from({ length: count }, (_, i) => {
                const t = (i + 0.5) / count;
                return ellipse(x + (u - x) * t, y + (v - y) * t - high + 4 + 3.4 * (1 - (2 * t - 1) ** 2), 2.2, 2.7, {
                    fill: lit(i % 2 ? '#f0b03a' : '#dc442c'),
                    stroke: ink,
                    strokeWidth: 0.7,
                });
            }),
        ],
    ];
};

const jar = (x, y, s, colour) => [
    path(
        `M${x - s * 0.45} ${y - s * 1.5}h${s * 0.9}q${s * 0.75} ${s * 0.7} ${-s * 0.05} ${s * 1.5}h${-s * 0.8}q${-s * 0.8} ${-s * 0.8} ${-s * 0.05} ${-s * 1.5}Z`,
        {
            fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.35)], 0),
            stroke: ink,
            strokeWidth: 0.7,
        },
    ),
    line(x - s * 0.5, y - s * 1.5, x + s * 0.5, y - s * 1.5, { stroke: ink, strokeWidth: 1.4 }),
];
/** Jars, stacked upon one another. */
const jars = (a, b, colours = ['#b0643c', '#8fa88c', '#a87848']) => {
    const [x, y] = at(a, b);
    const stack = [
        [-7, 0],
        [0, 1],
        [7, 2],
        [-3.5, -6],
        [3.5, -5],
        [0, -11.5],
    ];
    return [
        a,
        b,
        [
            ellipse(x + 2, y + 1, 12, 3.4, { fill: '#1a120c', opacity: 0.3 }),
            stack.map(([p, q], i) => jar(x + p, y + q, 3.9, colours[i % colours.length])),
        ],
    ];
};

const cat = (x, y, colour = '#2c2622') => [
    path(
        `M${x - 3.4} ${y}Q${x - 3.6} ${y - 4.4} ${x} ${y - 4.6}L${x + 0.8} ${y - 7.6}L${x + 2} ${y - 6.4}H${x + 3.2}L${x + 4.2} ${y - 7.6}L${x + 4.4} ${y - 4.4}Q${x + 3.6} ${y - 2} ${x + 3} ${y}Z`,
        {
            fill: colour,
            stroke: ink,
            strokeWidth: 0.7,
        },
    ),
    path(`M${x - 3} ${y - 0.6}Q${x - 7.4} ${y} ${x - 6.6} ${y - 4}`, {
        fill: 'none',
        stroke: colour,
        strokeWidth: 1.5,
        strokeLinecap: 'round',
    }),
];

/** A kite over whoever holds its line. */
const kite = (a, b, colour, [dx, dy] = [34, -66]) => {
    const [x, y] = at(a, b);
    const [u, v] = [x + dx, y + dy];
    return [
        a + 60, // over all roofs
        b + 60,
        [
            path(`M${x + 2} ${y - 7}Q${x + dx * 0.7} ${y + dy * 0.3} ${u} ${v}`, {
                fill: 'none',
                stroke: '#4a3c30',
                strokeWidth: 0.6,
            }),
            path(`M${u} ${v + 7}q-4 4 -1 7t-2 7`, { fill: 'none', stroke: '#a8372a', strokeWidth: 1.2 }),
            path(`M${u} ${v - 8}L${u + 7} ${v - 1}L${u} ${v + 8}L${u - 7} ${v - 1}Z`, {
                fill: linear([lighter(colour, 0.25), colour], 0),
                stroke: ink,
                strokeWidth: 0.9,
            }),
            path(`M${u} ${v - 8}V${v + 8}M${u - 7} ${v - 1}H${u + 7}`, { stroke: ink, strokeWidth: 0.5 }),
        ],
    ];
};

const parasol = (a, b, colour) => {
    const [x, y] = at(a, b);
    return [
        a,
        b,
        [
            ellipse(x + 2, y, 8, 2.6, { fill: '#1a120c', opacity: 0.28 }),
            ellipse(x, y - 5, 5, 2.2, { fill: '#b98450', stroke: ink, strokeWidth: 0.8 }),
            line(x, y, x, y - 15, { stroke: ink, strokeWidth: 1.4 }),
            path(
                `M${x - 9} ${y - 13}Q${x - 5} ${y - 18} ${x} ${y - 19.4}Q${x + 5} ${y - 18} ${x + 9} ${y - 13}Q${x} ${y - 10} ${x - 9} ${y - 13}Z`,
                {
                    fill: linear([lighter(colour, 0.3), colour, darker(colour, 0.25)], 0),
                    stroke: ink,
                    strokeWidth: 0.9,
                },
            ),
            path(`M${x} ${y - 19}L${x - 3.4} ${y - 12}M${x} ${y - 19}L${x + 3.4} ${y - 12}`, {
                stroke: ink,
                strokeWidth: 0.5,
                opacity: 0.7,
            }),
        ],
    ];
};

const hen = (a, b, colour = '#f2e8d4') => {
    const [x, y] = at(a, b);
    return [
        a,
        b,
        [
            ellipse(x, y - 1.8, 2.7, 1.9, { fill: colour, stroke: ink, strokeWidth: 0.6 }),
            circle(x + 2.6, y - 3.6, 1.2, { fill: colour, stroke: ink, strokeWidth: 0.5 }),
            circle(x + 2.6, y - 5, 0.8, { fill: '#d8342a' }),
        ],
    ];
};
const duck = (a, b) => {
    const [x, y] = at(a, b);
    return [
        ellipse(x, y, 3.2, 1.7, { fill: '#ffffff', stroke: ink, strokeWidth: 0.6 }),
        circle(x + 2.6, y - 2.2, 1.4, { fill: '#ffffff', stroke: ink, strokeWidth: 0.5 }),
    ];
};
const lotus = (a, b) => {
    const [x, y] = at(a, b);
    return [
        ellipse(x, y, 4, 1.9, { fill: '#5a9a4c', stroke: ink, strokeWidth: 0.6 }),
        path(`M${x - 2} ${y - 1}L${x} ${y - 5}L${x + 2} ${y - 1}Z`, { fill: '#f2b0c0', stroke: ink, strokeWidth: 0.6 }),
    ];
};
const steam = (a, b, wide = 9) => {
    const [x, y] = at(a, b);
    return [0, 1, 2, 3].map((i) =>
        ellipse(x + i * 2.6 - 2, y - 5 - i * 7, wide - i, (wide - i) * 0.62, {
            fill: radial([
                [0, '#ffffff', 0.62 - i * 0.11],
                [1, '#ffffff', 0],
            ]),
        }),
    );
};

/** A footbridge in an arch along `a`. */
const footbridge = (a, b, long, colour = '#b4442e') => {
    const [[x, y], [u, v]] = [at(a, b), at(a + long, b)];
    const [mx, my] = [(x + u) / 2, (y + v) / 2];
    const arch = (lift, dy) => `M${x} ${y + dy}Q${mx} ${my - lift + dy} ${u} ${v + dy}`;
    return [
        a + long / 2,
        b + 4,
        [
            path(`${arch(16, 0)}L${u - 7} ${v + 4}Q${mx - 7} ${my - 12} ${x - 7} ${y + 4}Z`, {
                fill: linear(['#d8b078', '#a87a48'], 0),
                stroke: ink,
                strokeWidth: 0.9,
            }),
            [
                [0, -5],
                [-7, -1],
            ].map(([dx, dy]) => [
                [0.06, 0.28, 0.5, 0.72, 0.94].map((t) => {
                    const [p, q] = [
                        (1 - t) ** 2 * x + 2 * t * (1 - t) * mx + t * t * u + dx,
                        (1 - t) ** 2 * y + 2 * t * (1 - t) * (my - 16) + t * t * v + dy,
                    ];
                    return line(p, q + 5, p, q - 1, { stroke: ink, strokeWidth: 1.6 });
                }),
                placed(dx, 0, [
                    path(arch(16, dy), { fill: 'none', stroke: ink, strokeWidth: 2.6 }),
                    path(arch(16, dy), { fill: 'none', stroke: colour, strokeWidth: 1.4 }),
                ]),
            ]),
        ],
    ];
};

// ---- the places ---------------------------------------------------------------------------------------------------

/**
 * What all kinds draw with: houses in the town's own tones, walls, water and trees of the season. `n` is 0 for a village, 1 for
 * a town, 2 for a city.
 */
function builder(style, seed, n, winter) {
    const snowy = (colour, share = 0.74) => (winter ? mix(colour, '#eef3f7', share) : colour);
    const tones = [
        mix(style.roof, '#8c8070', 0.38),
        '#857a6e',
        mix(style.roof, '#b88c54', 0.66),
        mix(style.roof, '#5c6a6e', 0.5),
        '#9c8460',
    ];
    const dress = (tone) =>
        n
            ? {
                  ...style,
                  roof: snowy(tones[(tone + seed) % tones.length]),
                  ridge: winter ? '#ffffff' : mix(tones[(tone + seed) % tones.length], '#d8ccb0', 0.5),
                  wall: mix(style.wall, ['#d8c09a', '#e8dcc4', '#c8b08c'][(tone + seed) % 3], 0.5),
              }
            : {
                  ...thatch,
                  roof: snowy(mix(thatch.roof, '#8a7448', (tone % 3) * 0.22)),
                  ridge: winter ? '#ffffff' : thatch.ridge,
                  pillar: style.pillar,
              };
    const leaf = winter ? 'snow' : ['green', 'peach', 'green', 'gold'][seed % 4];
    const water = winter ? ['#dcebf2', '#a8c8d8'] : ['#9cd0d4', '#4a8ca4'];
    return {
        n,
        winter,
        seed,
        flag: style.flag,
        stone: winter ? '#d4d6d4' : lighter(style.stone, 0.12),
        tone: (i) => snowy(tones[(i + seed) % tones.length]),
        snowy,
        home: (
            a,
            b,
            w,
            d,
            { tone = 0, tiers = 0, h = 11, rise = 11, over = 4, base = n ? 2 : 1, glow = n > 1, ...look } = {},
        ) => [
            a + w / 2,
            b + d / 2,
            [
                shade(a - 2, b, w, d, 0.24),
                hall({ a, b, w, d, base, h, rise }, dress(tone), {
                    pillars: w > 26 ? 4 : 3,
                    side: 2,
                    stairs: false,
                    over,
                    tiers,
                    step: 0.26,
                    eaves: { finial: false, lift: n ? 3 : 0.5, gable: [0.32, 0.6, 0.45][tone % 3] },
                    glow,
                    ...look,
                }),
            ],
        ],
        plant: (a, b, size, look = {}) => [
            a,
            b,
            tree(...at(a, b), size, {
                leaf,
                ...look,
                ...(winter && { leaf: 'snow', kind: { willow: 'round', bamboo: 'pine' }[look.kind] ?? look.kind }),
            }),
        ],
        water: (a, b, w, d, rim = winter ? '#eef3f5' : '#cfc4a4') => [
            -99,
            0,
            [
                path(patch(a - 2, b - 2, w + 4, d + 4), { fill: rim, stroke: darker(rim, 0.35), strokeWidth: 1 }),
                path(patch(a, b, w, d), { fill: linear(water) }),
                [0.3, 0.62].map((t) => {
                    const [x, y] = at(a + w * t, b + d * (0.9 - t));
                    return ellipse(x, y, 8, 0.9, { fill: '#f4fbfb', opacity: 0.7 });
                }),
            ],
        ],
        /** A white wall with tiles on it along a side; `gate` is where a round one opens. */
        wall: (a, b, long, side = 'a', gate) => {
            const box = side === 'a' ? { a, b, w: long, d: 3 } : { a, b, w: 3, d: long };
            const cap = side === 'a' ? { a: a - 1, b: b - 1, w: long + 2, d: 5 } : { a: a - 1, b: b - 1, w: 5, d: long + 2 };
            const colour = n ? mix(style.wall, '#ffffff', 0.25) : '#b89868';
            const high = n ? 11 : 6;
            const tiles = (box, z) =>
                block({ ...box, h: 2.4, z }, snowy(tones[seed % tones.length]), { outline: { stroke: ink, strokeWidth: 0.7 } });
            const [x, y] = at(a + (gate ?? 0), b + 5, 7.6);
            return [
                side === 'a' ? a + long / 2 : a,
                side === 'a' ? b : b + long / 2,
                [
                    block({ ...box, h: high }, colour),
                    n > 0 && tiles(cap, high),
                    gate && [
                        block({ a: a + gate - 10, b: b - 1, w: 20, d: 6, h: 18 }, colour),
                        tiles({ a: a + gate - 12, b: b - 3, w: 24, d: 10 }, 18),
                        circle(x, y, 7, { fill: lighter(style.stone, 0.35), stroke: ink, strokeWidth: 0.9 }),
                        circle(x, y, 5.4, {
                            fill: linear(winter ? ['#b8ccd4', '#f0f4f6'] : ['#4f7a4a', '#8fa860', '#d8c89a']),
                            stroke: ink,
                            strokeWidth: 0.7,
                        }),
                    ],
                ],
            ];
        },
        /** Trodden earth, or flags with a kerb. */
        floor: (paved, half = 35) =>
            paved
                ? [
                      path(patch(-half + 2, -half + 2, 2 * half + 2, 2 * half + 2, 0), { fill: '#1a1c0c', opacity: 0.25 }),
                      path(patch(-half, -half, 2 * half, 2 * half, 0), {
                          fill: winter ? '#dfe3e2' : '#cdbb96',
                          stroke: winter ? '#a8a8a0' : '#94825c',
                          strokeWidth: 1,
                      }),
                  ]
                : yard(-half - 8, -half - 6, 2 * half + 14, 2 * half + 14, winter ? '#dcdcd4' : '#c4a878', 0.75),
    };
}

const kinds = {
    /** Huts round a well. */
    huts: ({ home, plant, floor, seed }) => [
        floor(false),
        standing([
            home(-26, -32, 24, 18, { tone: 1 }),
            home(10, -22, 20, 20, { tone: 0, h: 9 }),
            home(-34, 6, 19, 20, { tone: 2, h: 9 }),
            [2, 8, drum(2, 8, 6, 6, '#9a9284', '#2f6f8c', { rise: 1 })],
            washing(4, 28, 26, ['#e8e0d0', '#8ca4b8', '#d0a070']),
            plant(30, 6, 24),
            hen(-8, 24),
            hen(-2, 30, '#b87a44'),
            somebody(14, 14, ['#8a7a5a', '#5f7f94', '#a8684a'][seed % 3]),
        ]),
    ],
    /** A farm with its kitchen garden and ricks. */
    farm: ({ home, floor, plant, winter, seed }) => [
        floor(false),
        winter
            ? path(poly([at(-30, 4), at(8, 4), at(8, 32), at(-30, 32)]), { fill: '#eef3f6', stroke: '#a8a08c', strokeWidth: 1 })
            : fields(-32, 4, 40, 28, ['#8fb843', '#a8c04c', '#6aa040'], 2, seed),
        standing([
            home(-30, -30, 42, 20, { tone: 0, h: 11, rise: 13 }),
            plant(28, -30, 30),
            ...[
                [22, -8],
                [30, 4],
            ].map(([a, b]) =>
                here(a, b, [
                    ellipse(2, 0, 9, 3, { fill: '#1a120c', opacity: 0.3 }),
                    path('M-8 0C-10 -7 -6 -14 0 -17C6 -14 10 -7 8 0Q0 3 -8 0Z', {
                        fill: linear(winter ? ['#ffffff', '#d8d4c0', '#a89468'] : ['#f0d890', '#cfa44c', '#94702c'], 20),
                        ...edge,
                    }),
                ]),
            ),
            here(20, 24, [
                ellipse(1, 0, 10, 3, { fill: '#1a120c', opacity: 0.3 }),
                path('M-8 -3Q-8 -10 0 -9.4Q6 -10 8 -8L12 -9L12.4 -5L8 -4V0H6V-3H-4V0H-6Z', { fill: '#7a685c', ...edge }),
                path('M10 -9Q9 -12 12 -12.4', { fill: 'none', stroke: ink, strokeWidth: 1.2 }),
            ]),
            somebody(-12, 18, '#7a8c6a', { straw: true }),
            [0, 34, fence(-30, 34, 40)],
        ]),
    ],
    /** What dries in the sun in flat baskets before a house. */
    harvest: ({ home, floor, plant, snowy, seed }) => [
        floor(false),
        standing([
            home(-32, -32, 38, 20, { tone: 1, rise: 12 }),
            ...[0, 1, 2].flatMap((row) =>
                [0, 1, 2, 3].map((i) =>
                    here(-26 + i * 14, 2 + row * 12, [
                        ellipse(1, 1.4, 7, 3.6, { fill: '#1a120c', opacity: 0.3 }),
                        ellipse(0, 0, 6.6, 3.4, { fill: '#c09858', stroke: ink, strokeWidth: 0.8 }),
                        ellipse(0, -0.4, 5, 2.4, {
                            fill: snowy(['#c8442e', '#e6b23e', '#dc7a30', '#a8b858'][(i * 3 + row + seed) % 4], 0.5),
                        }),
                    ]),
                ),
            ),
            plant(24, -22, 32, { leaf: 'gold' }),
            somebody(32, 8, '#7a8c9a', { straw: true }),
            hen(-36, 8),
        ]),
    ],
    /** The old willow under which everybody meets. */
    willow: ({ floor, plant, stone }) => [
        floor(false, 26),
        standing([
            [-1, -1, block({ a: -11, b: -11, w: 22, d: 22, h: 4 }, stone)],
            plant(0, 0, 72, { kind: 'willow', leaf: 'green' }),
            ...[
                [-9, -42, '#c8372a'],
                [4, -36, '#e0b044'],
                [13, -45, '#c8372a'],
            ].map(([x, y, colour]) => [
                30,
                30,
                path(`M${x} ${y}q2 4 0 8t1 6`, { fill: 'none', stroke: colour, strokeWidth: 1.8 }),
            ]),
            somebody(-20, 14, '#8a7a5a', { hat: '#d8d4cc' }),
            [-8, 18, block({ a: -12, b: 14, w: 8, d: 8, h: 5 }, '#c09858')],
            somebody(0, 24, '#5f7f94', { hat: '#d8d4cc' }),
            somebody(22, 8, '#c8553c', { child: true }),
            somebody(28, 0, '#7f9c60', { child: true }),
            hen(16, 22, '#b87a44'),
        ]),
    ],
    /** A mill by its brook. */
    mill: ({ home, water, floor, plant, n }) => [
        floor(false),
        water(8, -38, 15, 76)[2],
        standing([
            home(-28, -24, 30, 26, { tone: 2, h: 16, rise: 14, base: 3, tiers: n > 1 ? 1 : 0 }),
            [12, -6, placed(...at(10, -6, 5), placed(0, 0, wheel(0, 0, 11), { scale: 0.9 }))],
            footbridge(2, 22, 26, '#8a6038'),
            plant(32, -22, 34, { kind: 'willow', leaf: 'green' }),
            [-20, 18, [sack(-24, 16, 8), sack(-16, 18, 8), sack(-20, 22, 8)]],
            somebody(-6, 18, '#b8a888'),
            plant(-36, -26, 24),
        ]),
    ],
    /** A potter's yard with his kiln. */
    pottery: ({ home, floor, plant, snowy, tone, n }) => [
        floor(false),
        standing([
            home(-30, -32, 28, 18, { tone: 1 }),
            [
                16,
                -20,
                [
                    drum(16, -20, 13, 9, '#a8705a', snowy('#8a5444', 0.3), { rise: 13 }),
                    fire(...at(19, -10, 2), 5, { smoke: false }),
                    steam(16, -20, 7).map((puff) => placed(0, -24, puff)),
                ],
            ],
            [
                -20,
                12,
                [
                    [
                        [-30, 4],
                        [-8, 4],
                        [-30, 22],
                        [-8, 22],
                    ].map(([a, b]) => post(a, b, 13)),
                    roof(
                        { a: -31, b: 3, w: 24, d: 20 },
                        13,
                        8,
                        { ...thatch, roof: snowy(n ? tone(2) : thatch.roof) },
                        { over: 3, lift: 1, finial: false },
                    ),
                ],
            ],
            jars(10, 14),
            jars(24, 8, ['#8fa88c', '#a8b8a0', '#7a948c']),
            here(2, 28, [jar(-4, 0, 5, '#b0643c'), jar(5, 1, 4, '#a87848')]),
            somebody(-4, 10, '#8c6a4a'),
            plant(34, -14, 22),
        ]),
    ],
    /** A pond with a bridge, and a house that looks on it. */
    pond: ({ home, water, floor, plant, n, winter }) => [
        floor(false),
        water(-18, -8, 38, 42)[2],
        !winter && [lotus(-11, 26), lotus(-4, 30), lotus(12, 0), duck(-8, -2), duck(12, 28)],
        standing([
            home(-22, -36, 34, 20, { tone: 0, tiers: n > 1 ? 1 : 0 }),
            footbridge(-23, 12, 47),
            plant(26, -22, 38, { kind: 'willow', leaf: 'green' }),
            plant(-36, -14, 26),
            somebody(24, 32, '#6f8ca0', { child: true }),
            somebody(-26, 34, '#8a7a5a', { straw: true }),
        ]),
    ],
    /** A shrine with a pagoda; a village has a wayside altar. */
    pagoda: ({ home, floor, plant, n }) => [
        floor(n > 0, 29),
        standing([
            n
                ? home(-13, -17, 23, 23, {
                      tone: 0,
                      tiers: n + 1,
                      h: 11,
                      rise: 12,
                      base: 5,
                      over: 6,
                      step: 0.17,
                      pillars: 2,
                      upper: 0.8,
                      eaves: {},
                  })
                : home(-10, -12, 20, 16, { tone: 1, h: 11, rise: 12, base: 4, over: 5 }),
            here(4, 22, [
                ellipse(1, 0, 6, 2, { fill: '#1a120c', opacity: 0.3 }),
                path('M-5 -8H5Q5 -2 0 -2T-5 -8Z', { fill: linear(['#c8b48c', '#6f6248'], 20), ...edge }),
                line(-3, -2, -4, 0, { stroke: ink, strokeWidth: 1.6 }),
                line(3, -2, 4, 0, { stroke: ink, strokeWidth: 1.6 }),
                steam(0, 0, 5).map((puff) => placed(0, -5, puff)),
            ]),
            plant(-28, -18, 32, { kind: 'pine', leaf: 'dark' }),
            plant(26, -20, 26, { kind: 'pine', leaf: 'dark' }),
            somebody(18, 14, '#d08a3c', { hat: '#e8bd92' }),
            n > 0 && [-16, 24, lamp(-16, 24, 10)],
            n > 0 && [24, 24, lamp(24, 22, 10)],
        ]),
    ],
    /** Houses of the crowded lanes, high and low, with a cat on the wall. */
    lanes: ({ home, floor, wall, n, seed }) => {
        const [x, y] = at(-22, 32, 14);
        return [
            floor(true),
            standing([
                home(-32, -32, 22, 20, { tone: 0, tiers: 1 }),
                home(-2, -32, 32, 17, { tone: 1, h: 10 }),
                home(-33, -4, 18, 26, { tone: 2, h: 10 }),
                home(14, -4, 18, 20, { tone: 3, tiers: n > 1 ? 1 : 0 }),
                washing(-8, 10, 20, ['#d8a088', '#e8e0d0', '#90a8b8'], { high: 13 }),
                wall(-34, 31, 26),
                [-20, 33, cat(x, y, seed % 2 ? '#2c2622' : '#d8843c')],
                somebody(10, 32, ['#a8684a', '#5f7f94'][seed % 2]),
                n > 1 && lights(6, 34, 26, 4),
            ]),
        ];
    },
    /** A rich man's court behind a wall with a round gate. */
    court: ({ home, floor, plant, wall, n }) => [
        floor(true),
        standing([
            wall(-35, -36, 70),
            wall(-36, -34, 66, 'b'),
            home(-22, -28, 44, 20, { tone: 0, h: 13, rise: 13, tiers: n > 1 ? 1 : 0 }),
            plant(-22, 12, 30, { leaf: 'peach' }),
            here(12, 12, [
                ellipse(0, 0, 9, 3.6, { fill: '#b8ad94', stroke: ink, strokeWidth: 0.8 }),
                path('M-5 0L-4 -7L0 -11L4 -6L5 0Z', { fill: linear(['#c4beb0', '#7a756a'], 20), ...edge }),
            ]),
            somebody(0, 20, '#b08aa0'),
            wall(33, -34, 66, 'b'),
            wall(-35, 32, 70, 'a', 34),
        ]),
    ],
    /** A tea house with guests on its terrace. */
    teahouse: ({ home, floor, plant, flag, n }) => [
        floor(false),
        standing([
            home(-32, -32, 36, 24, { tone: 0, tiers: n, h: 12, rise: 12, glow: true }),
            [-40, -8, block({ a: -32, b: -4, w: 62, d: 36, h: 3 }, '#b48c5c', { top: '#cfa876' })],
            [
                -40,
                -7,
                path(
                    Array.from(
                        { length: 8 },
                        (_, i) => `M${at(-32, i * 4.5 - 0.5, 3).join(' ')}L${at(30, i * 4.5 - 0.5, 3).join(' ')}`,
                    ).join(''),
                    { stroke: '#8a6238', strokeWidth: 0.6, opacity: 0.8 },
                ),
            ],
            parasol(-18, 10, '#c8553c'),
            parasol(8, 6, '#e4d4ac'),
            parasol(2, 26, '#7f9c94'),
            somebody(-10, 18, '#8a7a5a'),
            somebody(18, 12, '#6f8ca0'),
            somebody(14, 26, '#a8684a'),
            plant(26, -24, 34, { leaf: 'peach' }),
            [-36, 14, banner(-36, 10, 34, mix(flag, '#a8906c', 0.3))],
            n > 1 && lights(-6, 36, 34, 5),
        ]),
    ],
    /** A bath in the open beside its house. */
    bath: ({ home, floor, plant, stone, n }) => [
        floor(true),
        standing([
            home(-32, -34, 46, 19, { tone: 3, tiers: n > 1 ? 1 : 0 }),
            [
                -60,
                0,
                [
                    block({ a: -24, b: -6, w: 48, d: 32, h: 4 }, stone),
                    path(poly([at(-19, -1, 4), at(19, -1, 4), at(19, 21, 4), at(-19, 21, 4)]), {
                        fill: linear(['#b4e0dc', '#5aa4ac']),
                        stroke: ink,
                        strokeWidth: 0.9,
                    }),
                ],
            ],
            ...[
                [-8, 6],
                [8, 10],
                [-2, 16],
            ].map(([a, b]) =>
                here(a, b, [
                    ellipse(0, -4, 3.4, 1.2, { fill: '#eafaf8', opacity: 0.8 }),
                    circle(0, -6, 2, { fill: '#e8bd92', stroke: ink, strokeWidth: 0.7 }),
                    path('M-2.1 -6.4Q0 -9.6 2.1 -6.4Z', { fill: '#2e2520' }),
                ]),
            ),
            [70, 0, [steam(-8, 4, 13), steam(10, 10, 12), steam(-4, 18, 10)]],
            washing(-32, 33, 26, ['#f0ece0', '#c8d4d0', '#f0ece0'], { high: 12 }),
            plant(32, -24, 30, { kind: 'bamboo', leaf: 'green' }),
            somebody(30, 26, '#d8c8a8'),
        ]),
    ],
    /** Stalls round a place. */
    market: ({ home, floor, flag, n, seed }) => [
        floor(true),
        standing([
            home(-34, -34, 28, 16, { tone: 2 }),
            home(4, -34, 26, 16, { tone: 0, tiers: n > 1 ? 1 : 0 }),
            here(-24, 6, stall('#b8503c', seed)),
            here(0, 0, stall('#6f8c70', seed + 1)),
            here(24, 0, stall('#c89a44', seed + 2)),
            here(-6, 30, stall(mix(flag, '#a8906c', 0.3), seed + 3)),
            jars(-28, 28),
            [20, 26, [sack(18, 24, 7), sack(26, 24, 7), sack(22, 30, 7)]],
            somebody(-10, 14, '#8a7a5a'),
            somebody(8, 14, '#a8684a'),
            somebody(14, 18, '#6f8ca0', { child: true }),
            somebody(30, 14, '#7a8c6a', { straw: true }),
        ]),
    ],
    /** A dyer, whose cloth dries in the wind. */
    dyer: ({ home, floor, plant }) => [
        floor(false),
        standing([
            home(-34, -32, 32, 20, { tone: 1 }),
            washing(0, -14, 32, ['#4f7090', '#c8963c', '#b05a44', '#e4d8bc'], { high: 21, drop: 15 }),
            washing(-6, 8, 34, ['#b05a44', '#e4d8bc', '#5c8478', '#4f7090'], { high: 21, drop: 15 }),
            ...[
                [-30, 6, '#3f6488'],
                [-24, 20, '#b05a44'],
                [-8, 26, '#c8963c'],
            ].map(([a, b, colour]) => {
                const [x, y] = at(a, b);
                return [
                    a,
                    b,
                    [
                        ellipse(x + 2, y, 9, 3.4, { fill: '#1a120c', opacity: 0.3 }),
                        path(`M${x - 7} ${y - 8}V${y - 1}A7 3 0 0 0 ${x + 7} ${y - 1}V${y - 8}Z`, {
                            fill: linear(['#c09060', '#7a5230'], 0),
                            ...edge,
                        }),
                        ellipse(x, y - 8, 7, 3, { fill: colour, ...edge }),
                    ],
                ];
            }),
            somebody(8, 26, '#5f7f94'),
            plant(34, -26, 24),
        ]),
    ],
    /** A house with a lawn on which children fly a kite. */
    lawn: ({ home, plant, floor, winter, seed, wall }) => [
        floor(true),
        path(patch(-30, 0, 60, 30, 0), {
            fill: winter ? '#eef3f6' : '#9fb268',
            stroke: winter ? '#b8c0c4' : '#7a8c48',
            strokeWidth: 0.9,
        }),
        standing([
            home(-32, -32, 26, 22, { tone: 0, tiers: 1 }),
            home(4, -30, 26, 17, { tone: 2 }),
            plant(-24, 14, 28),
            somebody(4, 14, '#c8553c', { child: true }),
            somebody(14, 20, '#5f8ca8', { child: true }),
            kite(4, 14, ['#e0b044', '#d0604a', '#6fa0b8'][seed % 3]),
            somebody(24, 8, '#8a7a5a'),
            wall(-35, 32, 28),
        ]),
    ],
};

/** The kinds of a village, and those of a capital, where nobody farms. */
export const rustic = ['huts', 'farm', 'harvest', 'willow', 'mill', 'pottery', 'pond', 'pagoda'];
export const urban = Object.keys(kinds).filter((name) => !['huts', 'farm', 'harvest'].includes(name));

/** A kind for each of the places [x, y], so that the same ones lie as far from each other as can be. */
export function settle(places, names = Object.keys(kinds)) {
    const settled = [];
    for (const [x, y] of places) {
        const room = (name, i) =>
            Math.min(900, ...settled.filter((other) => other[2] === name).map(([a, b]) => Math.hypot(a - x, (b - y) * 1.7))) -
            ((i + names.length * 99 - settled.length) % names.length);
        const rooms = names.map(room);
        settled.push([x, y, names[rooms.indexOf(Math.max(...rooms))]]);
    }
    return settled.map(([, , name]) => name);
}

/** One of them in a kingdom's `style`. */
export const quarter = (name, style, seed, { winter, stage }) => kinds[name](builder(style, seed, stage, winter));

/** A stall under a striped awning. */
export function stall(colour, k) {
    return [
        ellipse(3, 1, 17, 6, { fill: '#1a120c', opacity: 0.28 }),
        [-11, 11].map((x) => line(x, 0, x, -21, { stroke: '#6a4426', strokeWidth: 2 })),
        rect(-12, -10, 24, 9, { fill: linear(['#b98450', '#7a4e2a']), ...edge }),
        [-8, -3, 2, 7].map((x, i) =>
            circle(x, -11.5, 2.4, { fill: ['#e8b24a', '#d2593c', '#8fb843', '#f0d88a'][(i + k) % 4], ...edge }),
        ),
        [0, 1, 2, 3, 4].map((i) =>
            path(`M${-12 + i * 4.8} -27h4.8l${(i - 1.5) * 0.9} 9h-5.6z`, {
                fill: i % 2 ? '#f4ead0' : colour,
                stroke: ink,
                strokeWidth: 0.7,
            }),
        ),
    ];
}
