// Great engines and beasts: the elephant with its tower, the catapult and the drum, each with its crew.

import { add, bow, cord, disc, moved, solid, sword, times, tween } from './figures.mjs';
import { person } from './figures-people.mjs';
import { arrowInFlight, blue, breath, bronzeGold, fan, iron, ivory, leather, navy } from './soldiers-things.mjs';

const brass = '#d9b15a';
const higher = (parts, by) => parts.map((part) => ({ ...part, lift: part.lift + by }));

// ---- the elephant -------------------------------------------------------------------------------------------------

const hide = '#8b8791';

// How far it lifts a leg and its trunk, and rears, in degrees.
function rearing(move, frame) {
    if (move === 'struck') return { up: [0.5, 0.2][frame], trunk: [1.1, 0.4][frame], rear: [7, 2][frame] };
    if (move !== 'strike') return { up: 0, trunk: breath(frame) * 0.16, rear: breath(frame) * (move === 'march' ? 1.5 : 0.4) };
    const moments = [[0, 0, 0], [0.4, 0.7, 4], [1, 1.3, 11], [0.6, 0.9, 5], [0, -0.5, -5], [0, -0.2, -2], [0, 0, 0]];
    return tween(moments.map(([up, trunk, rear], i) => [i, { up, trunk, rear }]), frame);
}

function elephantLeg(at, x, z, raised) {
    const top = at(x, 40, z);
    const knee = raised ? add(top, [12 * raised, -12, 0]) : [top[0], 20, z];
    const foot = raised ? add(knee, [-2, -16 + raised * 4, 0]) : [top[0] + 1, 5, z];
    const colour = z < 0 ? '#6d6973' : hide;
    return [
        solid([[...top, 11], [...knee, 8.5]], colour, { lift: z < 0 ? -6 : 2 }),
        solid([[...knee, 8.2], [...foot, 7.6]], colour, { lift: z < 0 ? -5 : 2.5 }),
        [-3.5, 0.5, 4.5].map((toe) => solid([[...add(foot, [toe + 1, -4, 5]), 1.8]], '#d8d0c0', { lift: z < 0 ? -3 : 5 })),
    ];
}

function trunk(at, curl) {
    const points = [at(45, 57)];
    for (let i = 0; i < 12; i++) {
        const far = i / 11;
        const angle = -1.45 + curl * far * 2.2 + Math.sin(far * 3) * 0.25;
        points.push(add(points.at(-1), [Math.cos(angle) * 3.9, Math.sin(angle) * 3.9, 0]));
    }
    return points
        .slice(1)
        .map((point, i) => solid([[...points[i], 6.6 - i * 0.38], [...point, 6.3 - i * 0.38]], hide, { lift: 11 + i * 0.05 }));
}

const elephantHead = (at, curl) => [
    solid([[...at(36, 66), 15], [...at(42, 58), 11]], hide, { lift: 7 }),
    trunk(at, curl),
    [7, -7].map((z) => [
        solid([[...at(47, 54, z), 2.8], [...at(58, 48, z + 1), 2.2]], '#f3ead2', { lift: z > 0 ? 15 : 2 }),
        solid([[...at(58, 48, z + 1), 2.2], [...at(69, 51, z + 1), 0.5]], '#f3ead2', { lift: z > 0 ? 15.1 : 2.1 }),
    ]),
    solid([[...at(25, 74, 13), 4], [...at(20, 52, 17), 4.5], [...at(31, 56, 16), 5], [...at(32, 72, 14), 4]], '#9b96a1', {
        lift: 14,
    }),
    solid([[...at(43, 67, 13), 1.7]], '#1a1414', { lift: 18, flat: true, bare: true }),
    solid([[...at(36, 82, 5), 2.6], [...at(36, 82, -5), 2.6], [...at(50, 68, 0), 3]], brass, { lift: 13 }),
];

const blanket = (at, cloth) => [
    solid([[...at(-18, 80, 6), 3], [...at(12, 80, 6), 3], [...at(-18, 50, 22), 3], [...at(13, 50, 22), 3]], cloth, { lift: 12 }),
    cord([at(-19, 48, 23), at(14, 48, 23)], 3, brass, { lift: 14 }),
    disc(at(-2, 63, 22), [0, 0.3, 1], 6, brass, { lift: 15 }),
];

const rail = (floor, z, lift) => [
    solid(
        [[-20, 2], [20, 2], [-22, 16], [22, 16]].map(([x, y]) => [...add(floor, [x, y, z]), 1.5]),
        '#8a5a30',
        { lift, pattern: 'planks' },
    ),
    cord([add(floor, [-23, 17, z]), add(floor, [23, 17, z])], 2.6, brass, { lift: lift + 1 }),
];

// How far the archers on the tower have drawn.
const drawing = (frame) =>
    tween([[0, 0], [2, 0.6], [3, 1], [3.9, 1], [4, 0], [6, 0]].map(([t, pull]) => [t, { pull }]), frame).pull;

function archerOnTower(floor, x, z, pull, cloth) {
    const man = person(
        { tunic: cloth, armour: iron, hat: 'helmet', hatColour: '#8f9aa2', trousers: '#3f342b' },
        {
            hip: [0, 18, 0], footR: [-4, -20, 5], footL: [4, -20, -5], turn: -55 * pull - 20, lean: 2,
            handR: [10 - pull * 17, 4, 8], handL: [24, 4, -2], liftL: 9,
        },
    );
    const drawn = bow(man.handL, man.handR, { pull, arrow: pull > 0 });
    return moved([man.parts, drawn], [floor[0] + x, floor[1] - 4, z], 0, 0.7);
}

// He has his hero's head in the game.
const driver = ({ up, rear }) =>
    person(
        {
            tunic: blue, armour: bronzeGold, shoulders: leather, collar: '#8a7458', trousers: navy, weave: 'scales', bulk: 1.2,
            headless: true,
        },
        {
            hip: [0, 8, 0], footR: [14, -8, 14], footL: [14, -8, -14], handR: [20, 6 + up * 16, 10], handL: [16, -4, -8],
            lean: 4 + rear * 0.4,
        },
    );

export function elephant(move, frame, cloth = blue) {
    const { up, trunk: curl, rear } = rearing(move, frame);
    const [s, c] = [Math.sin((rear * Math.PI) / 180), Math.cos((rear * Math.PI) / 180)];
    const at = (x, y, z = 0) => [-26 + (x + 26) * c - (y - 30) * s, 30 + (x + 26) * s + (y - 30) * c, z];
    const steps = move === 'march' ? [0.45, 0.15, 0, 0.15] : [0, 0, 0, 0];
    const floor = at(-3, 82),
        seat = at(25, 78);
    const pull = move === 'strike' ? drawing(frame) : 0;
    const man = driver({ up, rear });
    return {
        parts: [
            [
                elephantLeg(at, -22, 13, steps[frame % 4]),
                elephantLeg(at, -24, -13, steps[(frame + 2) % 4]),
                elephantLeg(at, 17, 13, steps[(frame + 2) % 4]),
                elephantLeg(at, 20, -13, up || steps[frame % 4]),
                solid([[...at(18, 56), 21], [...at(-4, 60), 23], [...at(-25, 54), 20]], hide),
                cord([at(-44, 56), at(-50, 40), at(-49, 27)], 3, hide, { lift: -3 }),
                elephantHead(at, curl),
                blanket(at, cloth),
            ],
            rail(floor, -12, 4),
            higher(archerOnTower(floor, -9, -4, pull, cloth), 10),
            higher(archerOnTower(floor, 8, 2, pull, cloth), 12),
            rail(floor, 13, 24),
            higher(moved([man.parts, sword(man.handR, [0.6, 1, 0.1], { long: 34, broad: 3, lift: 9 })], seat, 0, 0.85), 16),
            move === 'strike' &&
                frame > 3 &&
                frame < 6 && [
                    arrowInFlight(add(floor, [62 + (frame - 4) * 45, 40 - (frame - 4) * 30, 8])),
                    arrowInFlight(add(floor, [50 + (frame - 4) * 45, 32 - (frame - 4) * 30, 0])),
                ],
        ],
        man: { at: (height) => add(times(man.at(height), 0.85), seat), headUp: man.headUp },
        wide: 56,
        shift: 4,
    };
}

// ---- the catapult -------------------------------------------------------------------------------------------------

const wood = '#8a5c33',
    dark = '#5f3d20',
    metal = '#6f7a82';

// `beam` is its angle: 0 lies back with the stone, 1 has thrown it; `tug` how far the ropes are pulled.
function throwing(move, frame) {
    if (move === 'struck') return { beam: [0.14, 0.05][frame], tug: 0 };
    if (move !== 'strike') return { beam: breath(frame) * 0.012, tug: 0 };
    const moments = [[0, 0, 0], [2, -0.06, 0.25], [3, 0.25, 0.8], [4, 0.95, 1], [5, 1.05, 1], [6, 0.8, 0.7], [7, 0.25, 0.2]];
    return tween(moments.map(([t, beam, tug]) => [t, { beam, tug }]), frame);
}

const post = (shake, z, lift) => [
    cord([[-22 + shake, 8, z], [0 + shake, 78, z]], 5, wood, { lift }),
    cord([[22 + shake, 8, z], [0 + shake, 78, z]], 5, wood, { lift }),
    cord([[-12 + shake, 40, z], [12 + shake, 40, z]], 3.6, dark, { lift }),
];

const wheel = (x, z, lift) => [
    disc([x, 10, z], [0, 0, 1], 9, dark, { thick: 1.8, lift }),
    disc([x, 10, z + 2], [0, 0, 1], 6.5, wood, { thick: 0.8, lift: lift + 0.5, bare: true }),
    cord([[x - 6, 10, z + 3], [x + 6, 10, z + 3]], 1.6, dark, { lift: lift + 1, bare: true }),
    cord([[x, 4, z + 3], [x, 16, z + 3]], 1.6, dark, { lift: lift + 1, bare: true }),
    solid([[x, 10, z + 4, 2]], metal, { lift: lift + 2 }),
];

const stoneInFlight = [
    solid([[62, 118, 0, 7], [64, 119, 1, 6]], '#8d8a84', { lift: 20 }),
    [0, 1, 2].map((i) =>
        cord([[18 + i * 4, 128 - i * 6, 0], [52, 121 - i * 4, 0]], 2, '#ffffff', { bare: true, opacity: 0.4, lift: 19 }),
    ),
];

// `along` finds a spot on the beam, so far from where it turns.
function engine(shake, beam, along) {
    const stone = add(along(56), [0, -4, 0]);
    return [
        post(shake, -13, -6),
        post(shake, 13, 14),
        wheel(-24 + shake, -14, -8),
        wheel(24 + shake, -14, -8),
        wheel(-24 + shake, 16, 18),
        wheel(24 + shake, 16, 18),
        solid([[-32 + shake, 14, 13, 2.6], [32 + shake, 14, 13, 2.6]], wood, { lift: 14 }),
        solid([[-32 + shake, 14, -13, 2.6], [32 + shake, 14, -13, 2.6]], dark, { lift: -7 }),
        cord([[shake, 76, -16], [shake, 76, 16]], 6, metal, { lift: 16 }),
        solid([[...along(-26), 3.6], [...along(20), 3], [...along(56), 2]], '#a5713f', { lift: 8 }),
        [8, 14, 34].map((far) => solid([[...along(far), 3.6], [...along(far + 2), 3.6]], '#d9c08a', { lift: 9 })),
        solid([[...along(51), 3], [...along(59), 3.4]], dark, { lift: 10 }),
        beam < 0.7 && solid([[...stone, 7], [...add(stone, [2, 1, 1]), 6]], '#8d8a84', { lift: 12 }),
    ];
}

// One of two men at the ropes; the second one pulls a little later.
function puller(end, x, z, second, tug, bob) {
    const hold = Math.min(1, Math.max(0, tug - second * 0.1));
    const man = person(
        {
            tunic: second ? navy : blue, hat: second ? 'scarf' : 'straw', hatColour: second ? '#d8b24a' : '#d9bb74',
            trousers: '#4b3d31', armour: leather, weave: 'scales',
        },
        {
            hip: [0, 38 - hold * 11 + bob, 0], lean: -4 + hold * 18, turn: 0, nod: hold * 8 - 6, footR: [-5, 2, 7],
            footL: [7, 2, -6], handR: [12, 17 - hold * 30, 6], handL: [13, 21 - hold * 30, -4], liftL: 9,
        },
    );
    const [hx, hy, hz] = times(man.handL, 0.82);
    const rope = [end, [x - hx, hy, z - hz], [x - hx + 2, Math.max(6, hy - 22), z]];
    return [moved(man.parts, [x, 0, z], 180, 0.82), cord(rope, 1.2, '#e3cf9a', { lift: 20 })];
}

// Who gives the sign stands before it, with his hero's head.
const chief = (beam, lean) =>
    person(
        {
            tunic: blue, robe: 1.85, sleeves: blue, wideSleeves: true, sash: navy, trim: navy, panel: ivory, bulk: 1.15,
            headless: true,
        },
        {
            hip: [0, 40, 0], footR: [-4, 2, 6], footL: [5, 2, -6], lean, handL: [8, -14, -12],
            handR: [10 + beam * 16, -8 + Math.sin(Math.min(1, beam) * Math.PI) * 26 + beam * 12, 10],
        },
    );

export function catapult(move, frame) {
    const { beam, tug } = throwing(move, frame);
    const shake = move === 'struck' ? [-4, -2][frame] : 0;
    const angle = Math.PI * 1.13 - beam * 2.0;
    const along = (far) => add([shake, 76, 0], [Math.cos(angle) * far, Math.sin(angle) * far, 0]);
    const bob = (second) => (move === 'wait' ? breath(frame + second * 2) * 0.8 : 0);
    const spot = [-16, 0, 42];
    const man = chief(beam, move === 'struck' ? [-14, -5][frame] : beam * 8);
    return {
        parts: [
            engine(shake, beam, along),
            move === 'strike' && frame === 5 && stoneInFlight,
            puller(along(-26), 62 + shake, -6, 0, tug, bob(0)),
            puller(along(-26), 50 + shake, 16, 1, tug, bob(1)),
            moved([man.parts, fan(man.handR, [0.7, 1, 0])], spot, 0, 0.95),
        ],
        man: { at: (height) => add(times(man.at(height), 0.95), spot), headUp: man.headUp },
        wide: 62,
        shift: 10,
    };
}

// ---- the drum -----------------------------------------------------------------------------------------------------

function drumming(move, frame) {
    if (move === 'struck')
        return { r: [[-8, 20, 16], [6, 8, 14]][frame], l: [[2, 22, -14], [10, 8, -12]][frame], lean: [-18, -6][frame] };
    if (move !== 'strike') return { r: [18, 4 + breath(frame) * 2, 10], l: [18, 5 - breath(frame) * 2, -9], lean: 3 };
    const right = { up: [12, 27, 9], down: [24, -2, 8] },
        left = { up: [14, 25, -8], down: [24, 0, -6] };
    const moments = [
        [right.down, left.down, 4], [right.up, left.down, -6], [right.down, left.up, 10], [right.up, left.up, -10],
        [right.down, left.down, 14], [[18, 8, 9], [18, 8, -8], 4],
    ];
    return tween(moments.map(([r, l, lean], i) => [i, { r, l, lean }]), frame);
}

const drumstick = (hand) => [
    cord([add(hand, [-3, -2, 0]), add(hand, [13, 3, 0])], 2, '#d8b080', { lift: 24 }),
    solid([[...add(hand, [14, 3, 0]), 3]], '#f3ead2', { lift: 25 }),
];

function drum(isHit) {
    const axis = [-0.5, 0.72, 0.5],
        middle = [22, 38, 0];
    const n = times(axis, 1 / Math.hypot(...axis));
    const skin = add(middle, times(n, 13));
    const barrel = [[middle, 23], [skin, 20], [add(middle, times(n, -13)), 19]].flatMap(([at, r]) => disc(at, n, r, navy).balls);
    const sound = [24, 32].map((r, i) => {
        const ring = disc(add(skin, times(n, 8 + i * 8)), n, r).balls.map((ball) => ball.slice(0, 3));
        return cord([...ring, ring[0]], 2.2, '#ffe9a8', { bare: true, opacity: 0.7, lift: 30 });
    });
    return [
        cord([[8, 2, 14], [34, 34, 10]], 4, dark, { lift: -2 }),
        cord([[38, 2, 14], [10, 30, 14]], 4, dark, { lift: 0 }),
        cord([[38, 2, -12], [14, 30, -12]], 4, '#4a2e18', { lift: -9 }),
        solid(barrel, blue, { lift: 6 }),
        disc(skin, n, 20.5, brass, { thick: 1.6, lift: 12 }),
        disc(add(skin, times(n, 1)), n, 18, '#f3e4bf', { thick: 0.8, lift: 13, bare: true }),
        disc(add(skin, times(n, 1.4)), n, 7, blue, { thick: 0.5, lift: 13.5, bare: true }),
        disc(add(skin, times(n, 1.6)), n, 4.4, '#f3e4bf', { thick: 0.5, lift: 13.8, bare: true }),
        isHit && sound,
    ];
}

export function drummer(move, frame, own) {
    const { r, l, lean } = drumming(move, frame);
    const back = move === 'struck' ? [-8, -5][frame] : 0;
    const man = person(
        {
            tunic: blue, armour: bronzeGold, shoulders: bronzeGold, trousers: '#3a2a24', sash: navy, bulk: 1.2, weave: 'scales',
            ...own,
        },
        {
            hip: [-22 + back, 38, 0], lean, nod: 4, footR: [-30 + back, 2, 8], footL: [-14 + back, 2, -7], handR: r, handL: l,
            liftL: 9,
        },
    );
    const isHit = move === 'strike' && (frame === 2 || frame === 4);
    return { parts: [man.parts, drum(isHit), drumstick(man.handR), drumstick(man.handL)], man, wide: 44, shift: 0 };
}
