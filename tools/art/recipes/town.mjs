// The people of the towns: small scenes that loop where they stand, and patrols and carts that walk in a direction.
// The three towns share their scenes; what tells them apart is the colour of the kingdom and the things they use.

import { kingdoms } from '../lib/palette.mjs';
import { ellipse, path, picture, placed, radial } from '../lib/svg.mjs';
import { flame, halo, ramps } from './effects-pixels.mjs';
import { add, cord, disc, groundShadow, moved, polearm, seen, solid, sword, tween } from './figures.mjs';
import { person } from './figures-people.mjs';
import { ink } from './heroes-brush.mjs';

const size = 0.5,
    tilt = 28;
const canvas = 150,
    fit = 0.75; // people that fit the town's buildings
const wave = (t, phase = 0) => Math.sin((t + phase) * 2 * Math.PI);

// What people wear, by kingdom.
const folk = (k, i = 0) => ({
    tunic: [k.mid, '#a98a5c', k.dark, '#8c6a4a'][i % 4],
    trousers: '#4d4034',
    hat: ['bun', 'scarf', 'straw', 'cap'][i % 4],
    hatColour: ['#8a7a5a', k.dark, '#dcbf7a', k.dark][i % 4],
    sash: k.dark,
});
const warrior = (k) => ({
    tunic: k.mid,
    armour: '#8b959b',
    shoulders: '#8b959b',
    hat: 'helmet',
    hatColour: '#9aa4aa',
    plume: k.light,
    trousers: '#3d3a40',
    sash: k.dark,
});

const walking = (t, reach) => {
    const foot = (phase) => {
        const at = (t + phase) % 1;
        return at < 0.5
            ? [reach - at * 4 * reach, 2]
            : [-reach + (at - 0.5) * 4 * reach, 2 + 8 * Math.sin((at - 0.5) * 2 * Math.PI)];
    };
    const [right, left] = [foot(0), foot(0.5)];
    return {
        hip: [0, 38.5 + Math.abs(wave(t * 1, 0.12)) * 1.6, 0],
        lean: 5,
        footR: [...right, 5.5],
        footL: [...left, -5.5],
        turn: -wave(t, 0.25) * 10,
        handR: [-wave(t, 0.25) * 12, -20, 13],
        handL: [wave(t, 0.25) * 12, -20, -13],
    };
};

/** A recipe of the map: the figure stands on the middle of its picture, or `by` pixels to the right of it and below. */
export const onMap =
    (draw, by = [0, 0], scale = fit) =>
    (parameters) =>
        picture(canvas, canvas, placed(canvas / 2 + by[0], canvas / 2 + by[1], draw(parameters), { scale }));

const scene = ({ heading = 35, shadows = [[0, 0, 16]], parts, under = [], over = [] }) => [
    shadows.map(([x, y, wide]) => groundShadow(x, y, wide)),
    under,
    seen(parts, { x: 0, y: 0, scale: size, heading, tilt, line: 0.9 }),
    over,
];

/** Smoke over a roof, where somebody cooks. Each puff is where the one before it was when the pictures begin anew. */
export function hearth({ t }) {
    const puffs = 10;
    return picture(
        120,
        190,
        Array.from({ length: puffs }, (_, i) => {
            const age = (i + t) / puffs,
                size = 6 + age * 15;
            return ellipse(60 + age ** 1.6 * 30 + Math.sin(age * 7) * 3, 104 - age * 100, size, size * 0.82, {
                fill: radial([
                    [0, '#fbf8f2', 0.8 * Math.min(1, age * 9) * (1 - age) ** 0.8],
                    [0.6, '#ece7e0', 0.6 * Math.min(1, age * 9) * (1 - age) ** 0.8],
                    [1, '#d0cac4', 0],
                ]),
            });
        }),
    );
}

/** Three cranes on their way to the right, with their shadows far below. */
export function cranes({ t }) {
    const crane = (x, y, s, phase) => {
        const beat = Math.sin((t + phase) * 2 * Math.PI);
        const wing = (way, colour) =>
            path(
                `M-4 0Q${-6 + way * 2} ${-9 * beat - 3} ${-13 + way * 3} ${-15 * beat - way * 2}L${-4 + way * 3} ${-13 * beat - way * 2}Q4 ${-6 * beat} 6 0Z`,
                { fill: colour, stroke: ink, strokeWidth: 0.7 },
            );
        return [
            ellipse(x + 8, y + 56, 9 * s, 2.4 * s, { fill: '#1a120c', opacity: 0.16 }),
            placed(
                x,
                y,
                [
                    wing(1, '#dcdcd4'),
                    path('M-20 2L-7 -1.5L8 -2L20 -4L21.5 -3L9 2.4L-6 3Z', { fill: '#fbfaf4', stroke: ink, strokeWidth: 0.7 }),
                    path('M-20 2L-30 4', { stroke: ink, strokeWidth: 1.2 }),
                    path('M20 -4L27 -3L21 -2.4Z', { fill: '#3a3a3a' }),
                    ellipse(19.6, -4, 1.7, 1.2, { fill: '#d8342a' }),
                    wing(-1, '#fbfaf4'),
                ],
                { scale: s },
            ),
        ];
    };
    return [crane(30, -30, 1.2, 0), crane(-32, -10, 1.1, 0.3), crane(-26, -56, 1, 0.62)];
}

// ---- walkers ------------------------------------------------------------------------------------------------------

/** Two soldiers on patrol, one behind the other. */
export function patrol({ kingdom, heading, reach, t }) {
    const k = kingdoms[kingdom];
    const places = [
        [21, 7],
        [-23, -8],
    ];
    const parts = places.map(([x, z], i) => {
        const man = person({ ...warrior(k), robe: 0.4 }, { ...walking((t + i * 0.4) % 1, reach), handR: [7, -8, 17] });
        const halberd = polearm(man.handR, [0.08, 1, 0], { back: 30, ahead: 52, tassel: k.light, tip: 'halberd' });
        return moved([man.parts, halberd], [x, 0, z]);
    });
    const [sin, cos] = [Math.sin((heading * Math.PI) / 180), Math.cos((heading * Math.PI) / 180)];
    const shadows = places.map(([x, z]) => [(x * cos - z * sin) * size, (x * sin + z * cos) * size * 0.47, 12]);
    return scene({ heading, parts, shadows });
}

/** Those who travel a road in peace: a mother with her child, or a porter with two baskets on his pole. */
export function wayfarers({ who, heading, reach, t }) {
    const k = kingdoms[1];
    if (who === 'porter') {
        const man = person(
            { ...folk(k, 3), hat: 'straw', hatColour: '#ecd48a', tunic: '#5f8cb8' },
            { ...walking(t, reach), handR: [12, -2, 12] },
        );
        const sway = wave(t * 2) * 1.6;
        const basket = (x) => [
            cord(
                [
                    [x, 62, 10],
                    [x + sway, 38, 10],
                ],
                1.4,
                '#7a5634',
                { lift: 4 },
            ),
            disc([x + sway, 30, 10], [0, 1, 0], 9, '#c9a05c', { thick: 13, lift: 3 }),
            disc([x + sway, 38, 10], [0, 1, 0], 7.4, ['#8fb843', '#e08a3c'][x > 0 ? 1 : 0], { thick: 3, lift: 5 }),
        ];
        return scene({
            heading,
            parts: [
                man.parts,
                cord(
                    [
                        [-34, 62, 10],
                        [34, 62, 10],
                    ],
                    3,
                    '#b98450',
                    { lift: 12 },
                ),
                basket(-32),
                basket(32),
            ],
            shadows: [[0, 0, 17]],
        });
    }
    const mother = person(
        { ...folk(k, 1), woman: true, tunic: '#b8607c', robe: 0.8, hat: 'bun' },
        { ...walking(t, reach), handL: [8, -16, -13] },
    );
    const child = person({ ...folk(k, 2), tunic: '#e0b050', hat: 'bun' }, walking((t * 1 + 0.3) % 1, reach));
    return [
        scene({ heading, parts: mother.parts, shadows: [[0, 0, 13]] }),
        placed(Math.cos((heading * Math.PI) / 180) * -14 - 3, 7, scene({ heading, parts: child.parts, shadows: [[0, 0, 13]] }), {
            scale: 0.66,
        }),
    ];
}

/** A man who pushes a wheelbarrow loaded with sacks. */
export function barrow({ kingdom, heading, reach, t }) {
    const k = kingdoms[kingdom];
    const walk = walking(t, reach);
    const man = person(
        { ...folk(k, 0), hat: 'straw', hatColour: '#dcbf7a' },
        {
            ...walk,
            hip: add(walk.hip, [-26, -1, 0]),
            footR: add(walk.footR, [-26, 0, 0]),
            footL: add(walk.footL, [-26, 0, 0]),
            lean: 16,
            turn: 0,
            handR: [17, -20, 13],
            handL: [17, -20, -13],
            liftL: 6,
        },
    );
    const jolt = Math.abs(wave(t * 2)) * 0.8;
    const turn = t * Math.PI;
    const wheel = [
        disc([24, 13, 0], [0, 0, 1], 12, '#5f3d20', { thick: 1.8, lift: -2 }),
        [0, 1, 2, 3].map((i) =>
            cord(
                [
                    [24 - Math.cos(turn / 2 + i * 0.785) * 10, 13 + Math.sin(turn / 2 + i * 0.785) * 10, 3],
                    [24 + Math.cos(turn / 2 + i * 0.785) * 10, 13 - Math.sin(turn / 2 + i * 0.785) * 10, 3],
                ],
                1.4,
                '#c39a63',
                { lift: 0, bare: true },
            ),
        ),
    ];
    const bed = [
        cord(
            [
                [-8, 25, 13],
                [36, 20 + jolt, 9],
            ],
            3,
            '#8a5c33',
            { lift: 6 },
        ),
        cord(
            [
                [-8, 25, -13],
                [36, 20 + jolt, -9],
            ],
            3,
            '#8a5c33',
            { lift: -6 },
        ),
        solid(
            [
                [2, 25 + jolt, 11, 2.4],
                [33, 25 + jolt, 11, 2.4],
                [2, 25 + jolt, -11, 2.4],
                [33, 25 + jolt, -11, 2.4],
            ],
            '#a5713f',
            { lift: 3, pattern: 'planks' },
        ),
        [
            [8, 35, 6],
            [8, 35, -7],
            [24, 35, 6],
            [24, 35, -6],
            [16, 46, 0],
        ].map(([x, y, z], i) =>
            solid(
                [
                    [x, y + jolt, z, 7],
                    [x + 4, y + jolt, z, 6.5],
                ],
                ['#d9c08a', '#c9ab70', '#e3cf9a', k.light, '#d2b67c'][i],
                { lift: 8 + y * 0.2 },
            ),
        ),
    ];
    return scene({ heading, parts: [man.parts, wheel, bed], shadows: [[0, 0, 24]] });
}

// ---- those who stay -----------------------------------------------------------------------------------------------

export function guardsman({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const man = person(
        { ...warrior(k), cloak: k.dark },
        {
            hip: [0, 39.5 + wave(t) * 0.5, 0],
            lean: 0,
            face: wave(t) * 32,
            handR: [7, -6 + wave(t) * 0.7, 19],
            handL: [2, -19, -14],
            flutter: wave(t, 0.3) * 3,
            cloak: 3 + wave(t, 0.2) * 2,
        },
    );
    return scene({
        heading: 60,
        parts: [man.parts, polearm(man.handR, [0.02, 1, 0], { back: 56, ahead: 52, tip: 'halberd', tassel: k.light })],
        shadows: [[0, 0, 12]],
    });
}

/** A farmer with his hoe on a strip of earth; the long form straightens up and wipes his brow in between. */
export function farmer({ kingdom, t, long = false }) {
    const k = kingdoms[kingdom];
    const strokes = long ? 3 : 1;
    const resting = long && t > 0.72;
    const beat = resting ? 0 : long ? ((t / 0.72) * strokes) % 1 : t;
    const low = { hip: [-1, 35, 0], lean: 34, handR: [20, -14, 6], handL: [12, -9, -4], weapon: [1, -0.9, 0] };
    const work = tween(
        [
            [0, low],
            [0.15, low],
            [0.5, { hip: [0, 39, 0], lean: 2, handR: [12, 15, 8], handL: [4, 6, 0], weapon: [0.5, 1, 0] }],
            [0.62, { hip: [0, 39, 0], lean: 4, handR: [12, 16, 8], handL: [4, 7, 0], weapon: [0.4, 1, 0] }],
            [0.85, low],
            [1, low],
        ],
        beat,
    );
    const ease = {
        hip: [0, 39, 0],
        lean: -3,
        nod: -4,
        handR: [8, -12, 13],
        handL: [8, 13 + wave(t * 6) * 1.5, -3],
        weapon: [0.12, 1, 0],
    };
    const pose = {
        ...(resting
            ? tween(
                  [
                      [0.72, low],
                      [0.78, ease],
                      [0.94, ease],
                      [1, low],
                  ],
                  t,
              )
            : work),
        footR: [-9, 2, 7],
        footL: [8, 2, -6],
        liftL: 9,
    };
    const man = person({ ...folk(k, 0), hat: 'straw', hatColour: '#dcbf7a', tunic: k.mid }, pose);
    const clods = beat > 0.82 || beat < 0.16;
    const earth = [
        solid(
            [
                [22, 0, -20, 2.6],
                [46, 0, -20, 2.6],
                [22, 0, 20, 2.6],
                [46, 0, 20, 2.6],
            ],
            '#6a4a2c',
            { lift: -40, flat: true, bare: true },
        ),
        [-14, -4, 6, 16].map((z) =>
            cord(
                [
                    [21, 2, z],
                    [47, 2, z],
                ],
                2.4,
                '#8a6440',
                { lift: -30, bare: true },
            ),
        ),
        [
            [26, -9],
            [40, 1],
            [33, 11],
            [44, -9],
            [27, 2],
        ].map(([x, z]) =>
            cord(
                [
                    [x, 2, z],
                    [x - 1, 8, z],
                    [x + 2, 11, z],
                ],
                1.7,
                '#6fb04a',
                { lift: -10 },
            ),
        ),
        clods &&
            !resting &&
            [0, 1, 2].map((i) =>
                solid([[34 + i * 4, 6 + ((i * 7) % 5) + (beat < 0.2 ? beat * 40 : 0), i * 4 - 4, 1.6]], '#8a6440', { lift: 10 }),
            ),
    ];
    return scene({
        heading: 25,
        parts: [earth, man.parts, polearm(man.handR, pose.weapon, { back: 26, ahead: 26, tip: 'hoe', lift: 12 })],
    });
}

const goods = {
    0: ['#e8b24a', '#d2693c', '#f0d88a'],
    1: ['#b8d06a', '#e8b24a', '#d94f3a'],
    2: ['#ef8f4a', '#f4d7a0', '#c94a3a'],
};

/** A hawker who cries his wares over a tray on a stand; steam rises from the buns. */
export function hawker({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const cry = Math.max(0, wave(t)),
        look = wave(t, 0.3);
    const man = person(
        { ...folk(k, 1), tunic: k.light, trim: k.dark, hat: 'cap', hatColour: k.dark, beard: kingdom === 2 ? 0 : 2 },
        {
            hip: [-14, 39 + cry * 1.2, 0],
            footR: [-18, 2, 6],
            footL: [-8, 2, -6],
            lean: 4 + look * 2,
            nod: -cry * 10,
            face: look * 24,
            handR: [12 + cry * 3, -10 + cry * 33, 14 + cry * 4],
            handL: [16, -10 + wave(t * 2) * 2, -10],
            liftL: 8,
        },
    );
    const stand = [
        [8, 12],
        [8, -14],
        [30, 12],
        [30, -14],
    ].map(([x, z]) =>
        cord(
            [
                [x, 1, z],
                [x, 26, z],
            ],
            2.6,
            '#6a4426',
            { lift: z > 0 ? 2 : -4 },
        ),
    );
    const tray = solid(
        [
            [5, 27, 14, 2.2],
            [33, 27, 14, 2.2],
            [5, 27, -16, 2.2],
            [33, 27, -16, 2.2],
        ],
        '#a5713f',
        { lift: 4, pattern: 'planks' },
    );
    const wares = [
        [10, 8],
        [18, 8],
        [27, 8],
        [10, -1],
        [18, -1],
        [27, -1],
        [10, -10],
        [18, -10],
        [27, -10],
    ].map(([x, z], i) => solid([[x, 32, z, 3.9]], goods[kingdom][i % 3], { lift: 9 }));
    const steam = [0, 1, 2].map((i) => {
        const up = (t + i / 3) % 1;
        return solid([[16 + i * 5 + wave(up + i * 0.3) * 2, 38 + up * 26, -2, 2 + up * 3.4]], '#ffffff', {
            bare: true,
            flat: true,
            opacity: 0.45 * (1 - up) * Math.min(1, up * 5),
            lift: 30,
        });
    });
    const sign = [
        cord(
            [
                [35, 0, -17],
                [35, 72, -17],
            ],
            2.2,
            '#6a4426',
            { lift: -6 },
        ),
        solid(
            [
                [35, 70, -16, 1],
                [35, 48, -16, 1],
                [54, 66 + wave(t) * 2, -16, 1],
                [52, 48 + wave(t, 0.15) * 2, -16, 1],
            ],
            k.mid,
            { lift: -5 },
        ),
    ];
    return scene({ heading: 30, parts: [man.parts, stand, tray, wares, steam, sign], shadows: [[4, 1, 26]] });
}

/** A shopkeeper behind his counter under an awning. */
export function shopkeeper({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const greet = Math.max(0, wave(t, 0.1));
    const man = person(
        { ...folk(k, 2), tunic: '#efe4c8', trim: k.mid, hat: 'cap', hatColour: k.mid, beard: 2, bulk: 1.15 },
        { hip: [0, 40, 0], face: wave(t) * 18, lean: 4, handR: [10, -6 + greet * 24, 15 + greet * 4], handL: [14, -12, -9] },
    );
    const counter = [
        solid(
            [
                [-30, 3, 9, 2.4],
                [30, 3, 9, 2.4],
                [-30, 24, 9, 2.4],
                [30, 24, 9, 2.4],
            ],
            '#8a5c33',
            { lift: 14, pattern: 'planks' },
        ),
        solid(
            [
                [-32, 27, -3, 2],
                [32, 27, -3, 2],
                [-32, 27, 12, 2],
                [32, 27, 12, 2],
            ],
            '#b98450',
            { lift: 16 },
        ),
    ];
    const rolls = ['#c83d2b', '#e8b24a', k.mid, '#efe4c8'].map((colour, i) =>
        solid(
            [
                [-25 + i * 7, 33, 0, 3.3],
                [-25 + i * 7, 33, 9, 3.3],
            ],
            colour,
            { lift: 20 },
        ),
    );
    const jars = [14, 24].map((x) => [
        solid(
            [
                [x, 32, 4, 4],
                [x, 37, 4, 4.4],
            ],
            '#5d7f8c',
            { lift: 20 },
        ),
        solid([[x, 42, 4, 2.6]], '#c83d2b', { lift: 21 }),
    ]);
    const posts = [
        [-33, 11],
        [33, 11],
        [-33, -26],
        [33, -26],
    ].map(([x, z]) =>
        cord(
            [
                [x, 0, z],
                [x, z > 0 ? 92 : 106, z],
            ],
            2.8,
            '#6a4426',
            { lift: z > 0 ? 18 : -10 },
        ),
    );
    const awning = Array.from({ length: 6 }, (_, i) => {
        const x = -37 + i * 12.4,
            sag = wave(t, i * 0.15) * 0.7;
        return solid(
            [
                [x, 111, -24, 1],
                [x + 11.6, 111, -24, 1],
                [x, 98 + sag, 14, 1.4],
                [x + 11.6, 98 + sag, 14, 1.4],
            ],
            i % 2 ? '#efe4c8' : k.mid,
            { lift: 40 },
        );
    });
    return scene({
        heading: 0,
        parts: [moved(man.parts, [2, 0, -15], 90), counter, rolls, jars, posts, awning],
        shadows: [[0, -2, 32]],
    });
}

/** Two neighbours in talk. */
export function neighbours({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const say = Math.max(0, wave(t)),
        answer = Math.max(0, -wave(t));
    const one = person(
        { ...folk(k, 0), beard: 3 },
        { hip: [0, 39.5, 0], lean: 2 + say * 4, nod: say * 5, handR: [12 + say * 6, -10 + say * 13, 12], handL: [6, -18, -13] },
    );
    const other = person(
        {
            tunic: '#d98a9a',
            robe: 1.7,
            woman: true,
            hat: 'flowers',
            hatColour: '#ffd766',
            sash: '#a3425a',
            trousers: '#d98a9a',
            skin: '#f0c39c',
        },
        {
            hip: [0, 39, 0],
            lean: 2 + answer * 3,
            nod: answer * 7 - 2,
            handR: [10, -14 + answer * 4, 10],
            handL: [12 + answer * 4, -10 + answer * 15, -12],
        },
    );
    return scene({
        heading: 20,
        parts: [moved(one.parts, [-18, 0, 0]), moved(other.parts, [19, 0, 0], 180)],
        shadows: [
            [-9, 0, 12],
            [9, 3, 12],
        ],
    });
}

/** Soldiers off duty who practise with the sword. */
export function sparring({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const fighter = (phase) => {
        const at = (t + phase) % 1;
        const ready = {
            hip: [0, 37, 0],
            lean: 6,
            turn: 8,
            handR: [14, -2, 12],
            handL: [4, -10, -14],
            weapon: [0.6, 1, 0],
            footR: [-11, 2, 7],
            footL: [10, 2, -6],
        };
        const pose = tween(
            [
                [0, ready],
                [0.2, { ...ready, hip: [-3, 38, 0], lean: -6, turn: -28, handR: [-8, 17, 14], weapon: [-0.7, 1, 0] }],
                [
                    0.38,
                    { ...ready, hip: [8, 34, 0], lean: 20, turn: 28, handR: [24, 4, 8], weapon: [1, 0.2, 0], footL: [20, 2, -6] },
                ],
                [0.55, ready],
                [0.75, { ...ready, hip: [-4, 36, 0], lean: -5, handR: [14, 8, 10], weapon: [0.2, 1, 0.3] }],
                [0.9, { ...ready, hip: [-4, 36, 0], lean: -3, handR: [15, 7, 10], weapon: [0.3, 1, 0.3] }],
                [1, ready],
            ],
            at,
        );
        const man = person(
            {
                tunic: phase ? k.mid : k.light,
                armour: '#7b5330',
                hat: 'scarf',
                hatColour: phase ? k.light : k.dark,
                trousers: '#4d4034',
                sash: k.dark,
                weave: 'scales',
            },
            pose,
        );
        return [man.parts, sword(man.handR, pose.weapon, { long: 33 })];
    };
    const clash = (t > 0.33 && t < 0.46) || (t > 0.83 && t < 0.96);
    return scene({
        heading: 12,
        parts: [moved(fighter(0), [-27, 0, 0]), moved(fighter(0.5), [27, 0, 0], 180)],
        shadows: [
            [-13, 0, 13],
            [13, 2, 13],
        ],
        over: clash && halo(3, -38, 9, ramps.gold, { strength: 1.2 }),
    });
}

/** A speaker on a platform with listeners. */
export function speaker({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const rise = wave(t),
        other = wave(t, 0.5);
    const man = person(
        {
            tunic: k.mid,
            robe: 1.8,
            wideSleeves: true,
            hat: 'cap',
            hatColour: '#2b211b',
            beard: 5,
            trim: k.light,
            sash: k.light,
            trousers: k.mid,
        },
        {
            hip: [0, 39.5, 0],
            lean: 2 + rise * 3,
            face: wave(t, 0.2) * 25,
            handR: [14, 2 + rise * 16, 15],
            handL: [12, -4 + other * 12, -15],
        },
    );
    const platform = [
        solid(
            [
                [-20, 4, 16, 3],
                [20, 4, 16, 3],
                [-20, 4, -16, 3],
                [20, 4, -16, 3],
                [-20, 12, 16, 3],
                [20, 12, 16, 3],
                [-20, 12, -16, 3],
                [20, 12, -16, 3],
            ],
            '#8a5c33',
            { lift: -30, pattern: 'planks' },
        ),
    ];
    const crowd = [
        [62, 22, 0],
        [78, -8, 1],
        [52, -34, 3],
        [36, 44, 2],
    ].map(([x, z, i]) =>
        moved(
            person(
                { ...folk(k, i), beard: i % 2 ? 2 : 0 },
                {
                    hip: [0, 39 + Math.max(0, wave(t, i * 0.3)) * 1.5, 0],
                    nod: -6,
                    face: wave(t, i * 0.27) * 8,
                    handR: i === 1 ? [8, 2 + Math.max(0, rise) * 12, 12] : [4, -19, 13],
                },
            ).parts,
            [x, 0, z],
            180 - ((Math.atan2(z, x) * -180) / Math.PI) * 1,
            0.92,
        ),
    );
    return scene({
        heading: 18,
        parts: [platform, moved(man.parts, [0, 15, 0]), crowd].map((part) => moved([part], [-26, 0, 0])),
        shadows: [
            [-13, -2, 18],
            [20, 5, 26],
        ],
    });
}

// ---- work ---------------------------------------------------------------------------------------------------------

/** A mason who splits blocks with a long hammer. */
export function mason({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const low = { hip: [2, 35, 0], lean: 30, handR: [20, -12, 6], handL: [13, -13, -3], weapon: [1, -0.35, 0] };
    const high = { hip: [-2, 39, 0], lean: -10, handR: [-2, 22, 9], handL: [-6, 16, 0], weapon: [-0.6, 0.9, 0] };
    const pose = {
        ...tween(
            [
                [0, low],
                [0.12, low],
                [0.5, high],
                [0.68, high],
                [0.9, low],
                [1, low],
            ],
            t,
        ),
        footR: [-10, 2, 7],
        footL: [9, 2, -6],
        liftL: 9,
    };
    const man = person(
        {
            tunic: k.mid,
            sleeves: '#d59a6a',
            skin: '#d59a6a',
            hat: 'scarf',
            hatColour: k.light,
            trousers: '#4d4034',
            bulk: 1.1,
            sash: k.dark,
        },
        pose,
    );
    const w = pose.weapon,
        head = add(man.handR, [w[0] * 26, w[1] * 26, 0]);
    const block = (x, y, z, a, colour) =>
        solid(
            [
                [-1, -1],
                [1, -1],
                [1, 1],
                [-1, 1],
            ].flatMap(([i, j]) => [
                [x + i * a, y + a * 0.7, z + j * a, 1.4],
                [x + i * a, y - a * 0.7, z + j * a, 1.4],
            ]),
            colour,
            { lift: -4, pattern: 'bricks' },
        );
    const chips =
        (t > 0.86 || t < 0.2) &&
        [0, 1, 2, 3, 4].map((i) => {
            const far = t > 0.86 ? (t - 0.86) * 3 : (t + 0.14) * 3;
            return solid(
                [[42 + Math.cos(i * 1.3) * 24 * far, 24 + Math.sin(i * 1.1 + 0.4) * 20 * far, Math.sin(i * 2) * 14 * far, 1.8]],
                '#d7d2c8',
                { lift: 20 },
            );
        });
    return scene({
        heading: 25,
        parts: [
            man.parts,
            polearm(man.handR, w, { back: 16, ahead: 24, tip: 'none', lift: 14 }),
            solid(
                [
                    [...add(head, [-w[1] * 6, w[0] * 6, 0]), 3.4],
                    [...add(head, [w[1] * 6, -w[0] * 6, 0]), 3.4],
                ],
                '#6f7a82',
                { lift: 15 },
            ),
            block(44, 9, 0, 10, '#a9a397'),
            block(58, 7, -20, 8, '#938d82'),
            block(20, 7, -30, 8, '#b5afa3'),
            chips,
        ],
        shadows: [
            [0, 0, 13],
            [20, 6, 15],
        ],
    });
}

/** Two carriers who lift a block on a pole and set it down. */
export function carriers({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const up = (1 - Math.cos(t * 2 * Math.PI)) / 2;
    const swing = wave(t * 2) * 1.5 * up;
    const one = (i) =>
        person(
            {
                tunic: i ? k.mid : '#a98a5c',
                sleeves: '#d59a6a',
                skin: '#d59a6a',
                hat: i ? 'scarf' : 'straw',
                hatColour: i ? k.light : '#dcbf7a',
                trousers: '#4d4034',
                sash: k.dark,
            },
            {
                hip: [0, 31 + up * 8, 0],
                lean: 16 - up * 12,
                footR: [-7, 2, 7],
                footL: [8, 2, -6],
                handR: [11, 2, 8],
                handL: [10, -4 - up * 10, -13],
            },
        );
    const [back, front] = [one(0), one(1)];
    const pole = 62 + up * 8;
    const stone = 11 + up * 10;
    return scene({
        heading: 30,
        parts: [
            moved(back.parts, [-36, 0, -6]),
            moved(front.parts, [34, 0, -6]),
            cord(
                [
                    [-50, pole, 4],
                    [50, pole, 4],
                ],
                3,
                '#b98450',
                { lift: 16 },
            ),
            cord(
                [
                    [0, pole, 4],
                    [swing - 9, stone + 8, 4],
                ],
                1.4,
                '#e3cf9a',
                { lift: 15 },
            ),
            cord(
                [
                    [0, pole, 4],
                    [swing + 9, stone + 8, 4],
                ],
                1.4,
                '#e3cf9a',
                { lift: 15 },
            ),
            solid(
                [
                    [-11, -8],
                    [11, -8],
                    [11, 8],
                    [-11, 8],
                ].flatMap(([x, z]) => [
                    [x + swing, stone + 7, z + 4, 1.6],
                    [x + swing, stone - 7, z + 4, 1.6],
                ]),
                '#a9a397',
                { lift: 12, pattern: 'bricks' },
            ),
        ],
        shadows: [
            [-16, -9, 12],
            [0, 0, 13],
            [15, 8, 12],
        ],
    });
}

/** A smith at his anvil before the forge. */
export function smith({ kingdom, t }) {
    const k = kingdoms[kingdom];
    const pose = tween(
        [
            [0, { lean: 24, handR: [25, -8, 8] }],
            [0.15, { lean: 18, handR: [20, -6, 9] }],
            [0.5, { lean: -2, handR: [2, 20, 13] }],
            [0.7, { lean: 0, handR: [4, 21, 13] }],
            [0.9, { lean: 24, handR: [25, -8, 8] }],
            [1, {}],
        ],
        t,
    );
    const man = person(
        {
            tunic: '#7a4a26',
            sleeves: '#d59a6a',
            skin: '#d59a6a',
            hat: 'scarf',
            hatColour: k.mid,
            beard: 4,
            trousers: '#3d3028',
            bulk: 1.2,
            sash: k.mid,
        },
        { hip: [0, 38, 0], footR: [-8, 2, 7], footL: [7, 2, -6], handL: [20, -15, -6], ...pose },
    );
    const hammer = [
        cord([man.handR, add(man.handR, [12, 3, 0])], 2, '#8a5c33', { lift: 14 }),
        solid(
            [
                [...add(man.handR, [13, -2, 0]), 3],
                [...add(man.handR, [13, 7, 0]), 3],
            ],
            '#6f7a82',
            { lift: 15 },
        ),
    ];
    const anvil = [
        solid(
            [
                [40, 4, 0, 6],
                [40, 14, 0, 5],
            ],
            '#5f3d20',
            { lift: 0 },
        ),
        solid(
            [
                [31, 23, 0, 3.4],
                [51, 23, 0, 3.8],
            ],
            '#59636b',
            { lift: 3 },
        ),
        cord(
            [
                [26, 28, -5],
                [47, 28, 2],
            ],
            2.4,
            '#ff8a2a',
            { lift: 9 },
        ),
    ];
    const hearth = [
        solid(
            [
                [-10, 3, -42, 4],
                [28, 3, -42, 4],
                [-10, 24, -42, 4],
                [28, 24, -42, 4],
                [-10, 3, -58, 4],
                [28, 24, -58, 4],
            ],
            '#7d7168',
            { lift: -30, pattern: 'bricks' },
        ),
        solid(
            [
                [0, 26, -46, 3],
                [18, 26, -46, 3],
            ],
            '#2a1512',
            { lift: -24 },
        ),
    ];
    const struck = t > 0.86 || t < 0.14;
    const far = t > 0.86 ? (t - 0.86) * 3.5 : (t + 0.14) * 3.5;
    const sparks =
        struck &&
        Array.from({ length: 9 }, (_, i) => {
            const a = i * 0.42 - 0.1;
            return solid(
                [[40 + Math.cos(a) * 26 * far, 28 + Math.sin(a) * 26 * far - far * far * 10, 0, 1.5 - far * 0.7]],
                i % 2 ? '#ffe27a' : '#ffb03a',
                { bare: true, flat: true, lift: 30 },
            );
        });
    const x = (9 * Math.cos(0.52) + 46 * Math.sin(0.52)) * size,
        y = ((9 * Math.sin(0.52) - 46 * Math.cos(0.52)) * 0.47 - 26 * 0.88) * size;
    return scene({
        heading: 30,
        shadows: [[2, 0, 28]],
        under: [
            seen([hearth], { x: 0, y: 0, scale: size, heading: 30, tilt, line: 0.9 }),
            halo(x, y - 8, 28, ramps.warm, { strength: 0.5, power: 1.5 }),
            flame(x, y + 1, 20, 27 + wave(t * 2) * 2, t),
        ],
        parts: [man.parts, hammer, anvil, sparks],
    });
}

// ---- lights -------------------------------------------------------------------------------------------------------

/** A bronze fire bowl on three legs. */
export function brazier({ kingdom, t }) {
    const parts = [
        [-10, 8],
        [10, 8],
        [0, -12],
    ].map(([x, z]) =>
        cord(
            [
                [x * 1.2, 0, z * 1.2],
                [x * 0.7, 24, z * 0.7],
            ],
            3,
            '#7a5626',
            { lift: z > 0 ? 1 : -3 },
        ),
    );
    const bowl = [
        solid([[0, 25, 0, 5], ...disc([0, 37, 0], [0, 1, 0], 17, '#a87a35').balls.map((b) => [b[0], b[1], b[2], 1])], '#b9853c', {
            lift: 4,
        }),
        disc([0, 37.5, 0], [0, 1, 0], 14.5, '#3a1510', { thick: 0.8, lift: 6, bare: true }),
    ];
    return [
        halo(0, -36, 37, ramps.warm, { strength: 0.5 + wave(t * 3) * 0.04, power: 1.5 }),
        groundShadow(0, 0, 13),
        seen([parts, bowl], { x: 0, y: 0, scale: size * 1.2, tilt, line: 0.9 }),
        flame(0, -21, 17, 25 + wave(t * 2, kingdom * 0.2) * 2, t, { rush: 2 }),
        Array.from({ length: 5 }, (_, i) => {
            const up = (t * 2 + i / 5) % 1;
            return halo(Math.sin(i * 2.4 + up * 4) * 6, -30 - up * 30, 1.2, ramps.fire, {
                strength: 1.6 * (1 - up),
                power: 0.8,
            });
        }),
    ];
}

/** Lanterns on a post, swinging a little: one, or a pair as at a gate. */
export function lanterns({ kingdom, t, count = 1 }) {
    const k = kingdoms[kingdom];
    const colour = kingdom === 1 ? '#e8552c' : '#f0402c';
    const sides = count === 2 ? [-1, 1] : [1];
    const post = [
        cord(
            [
                [0, 0, 0],
                [0, 92, 0],
            ],
            4,
            '#6a4426',
        ),
        cord(
            count === 2
                ? [
                      [-26, 86, 0],
                      [26, 86, 0],
                  ]
                : [
                      [-4, 86, 0],
                      [22, 86, 0],
                  ],
            3,
            '#6a4426',
            { lift: 1 },
        ),
        solid([[0, 94, 0, 3.4]], '#d9b15a', { lift: 2 }),
        solid(
            [
                [-6, 1, 0, 3],
                [6, 1, 0, 3],
            ],
            '#7d7168',
            { lift: -1 },
        ),
    ];
    const lamps = sides.map((s, i) => {
        const swing = wave(t, i * 0.3) * 0.12,
            x = 19 * s,
            at = (far) => [x + Math.sin(swing) * far, 84 - Math.cos(swing) * far, 0];
        return {
            spot: at(16),
            parts: [
                cord([at(0), at(8)], 1, '#2a1a12'),
                solid([[...at(8), 4]], '#d9b15a', { lift: 3 }),
                solid(
                    [
                        [...add(at(16), [-3.5, 0, 0]), 8],
                        [...add(at(16), [3.5, 0, 0]), 8],
                    ],
                    colour,
                    { lift: 4, pattern: 'stripes' },
                ),
                solid([[...at(24), 4]], '#d9b15a', { lift: 3 }),
                cord([at(25), at(36)], 1.6, k.light, { lift: 3 }),
            ],
        };
    });
    const scale = size * 1.1;
    const light = 0.42 + wave(t * 2) * 0.05 + wave(t * 3, 0.2) * 0.03;
    const glowAt = ({ spot }) =>
        halo(spot[0] * scale, -spot[1] * scale * 0.88, 25, ramps.warm, { strength: light * 1.3, power: 1.6 });
    return [
        groundShadow(0, 0, 8),
        lamps.map(glowAt),
        seen([post, lamps.map((lamp) => lamp.parts)], { x: 0, y: 0, scale, heading: 0, tilt, line: 0.9 }),
        lamps.map(({ spot }) => halo(spot[0] * scale, -spot[1] * scale * 0.88, 7, ramps.warm, { strength: light * 2, power: 1 })),
    ];
}
