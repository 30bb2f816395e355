// People among the jointed figures: legs, clothes, arms, a head and what is on it.

import { darker, lighter } from '../lib/palette.mjs';
import { between, bend, add, cord, cross, disc, radians, solid, times, towards } from './figures.mjs';

export const standing = {
    hip: [0, 40, 0],
    lean: 2,
    sway: 0,
    turn: 0,
    nod: 0,
    face: 0,
    footR: [-3, 2, 6],
    footL: [4, 2, -6],
    handR: [5, -19, 15],
    handL: [6, -19, -15],
    weapon: [0.2, 1, 0],
};

const rod = (a, ra, b, rb, colour, more) => solid([[...a, ra], [...b, rb]], colour, more);

const dressOf = ({
    skin = '#e0a878',
    hair = '#241a17',
    tunic = '#6d5a44',
    trousers = '#4b3d31',
    boots = '#2b211b',
    sleeves = tunic,
    weave = 'plates',
    sash = '#3a2a1c',
    hat = 'bun',
    hatColour = '#8d949a',
    bulk = 1,
    ...others
}) => ({ skin, hair, tunic, trousers, boots, sleeves, weave, sash, hat, hatColour, bulk, ...others });

// The trunk in its pose; `at` finds a spot on it: so high above the hip, so far to the right and forwards.
function bodyOf(look, pose) {
    const p = { ...standing, ...pose };
    const [lean, sway, turn] = [p.lean, p.sway, p.turn].map(radians);
    const up = towards([Math.sin(lean), Math.cos(lean) * Math.cos(sway), Math.sin(sway)]);
    const side = [Math.sin(turn), 0, Math.cos(turn)];
    const at = (height, out = 0, forward = 0) =>
        add(add(add(p.hip, times(up, height)), times(side, out)), [forward * side[2], 0, -forward * side[0]]);
    return { look, p, up, side, at, chest: at(24), width: (look.woman ? 8.5 : 10.5) * look.bulk };
}

// `s` is the side: 1 his right, -1 his left.
function leg({ look: { trousers, boots, greaves, bulk }, p }, s) {
    const joint = add(p.hip, [0, -1, 5 * s]);
    const [knee, ankle] = bend(joint, s > 0 ? p.footR : p.footL, 20, 20, [1, 0.1, 0.12 * s]);
    const toe = towards([1, 0, 0.18 * s]);
    const parts = [
        rod(joint, 6 * bulk, knee, 4.8, trousers),
        rod(knee, 4.7, ankle, 3.5, boots),
        rod(ankle, 3.3, add(ankle, [toe[0] * 5.5, -0.4, toe[2] * 5.5]), 2.6, boots, { lift: 0.5 }),
        greaves && rod(between(knee, ankle, 0.12), 5, between(knee, ankle, 0.7), 4, greaves, { lift: 1 }),
        greaves && solid([[...knee, 4.6]], greaves, { lift: 2 }),
    ];
    return { joint, knee, ankle, parts };
}

// From the belt down over the legs: as far as the knees with `robe` 1, and to the ankles with 2.
function skirt({ look, p }, legs) {
    const { robe, bulk, tunic } = look,
        hem = robe || 0.62;
    const low = legs.flatMap(({ joint, knee, ankle }) => {
        if (hem <= 1) return [[...between(joint, knee, hem), 6.2 * bulk]];
        const end = between(knee, ankle, hem - 1);
        return [[...end, 6.5], [...add(end, [-3, 0, 0]), 6]];
    });
    return [
        solid([[...add(p.hip, [0, 3, 0]), 8.2 * bulk], ...low], tunic, { lift: 7, pattern: look.skirt }),
        robe && look.panel && openRobe(look, p, times(add(low[0].slice(0, 3), low[2].slice(0, 3)), 0.5)),
    ];
}

// A robe falls open a little and shows what is worn under it; a band runs along its hem.
function openRobe({ panel, sash, hemColour = sash, bulk }, { hip, flutter = 0 }, foot) {
    const reach = 6.5 * bulk;
    const hem = [-1, -0.5, 0, 0.5, 1].map((k) => add(foot, [k * reach, -5.5 - 1.5 * (1 - k * k), 8 * (1 - k * k)]));
    return [
        rod(add(hip, [reach, 1, 3]), 1.6, add(foot, [reach + 0.5, -2, 3]), 3.4, panel, { lift: 12 }),
        cord(hem, 2.2, hemColour, { lift: 13, bare: true }),
        cord([add(hip, [reach + 1, 4, 5]), add(hip, [reach + 3, -12 + flutter * 0.3, 6])], 2, sash, { lift: 14 }),
    ];
}

// Plates over the thighs, with a bright rim.
const tassets = ({ look: { tassets: colour, bulk, weave: pattern } }, legs) =>
    legs.map(({ joint, knee }, i) => {
        const s = i ? -1 : 1;
        const end = add(between(joint, knee, 0.52), [1, 0, 3 * s]);
        const rim = [-1, 0, 1].map((k) => add(end, [k * 4.6 * bulk, -4.6 * bulk + Math.abs(k) * 1.6, 2 * s]));
        return [
            rod(add(joint, [1, 3, 3 * s]), 5.4 * bulk, end, 5.8 * bulk, colour, { lift: i ? 15 : 9, pattern }),
            cord(rim, 1.6, '#c99a4a', { lift: i ? 16 : 10 }),
        ];
    });

function trunk({ look, at, width }) {
    const { armour, tunic, weave, sash, bulk, buckle, trim } = look;
    const sides = [[...at(23, width * 0.78), 5.8 * bulk], [...at(23, -width * 0.78), 5.8 * bulk]];
    const belt = [
        [...at(5, 5.6 * bulk), 2.6], [...at(5, -5.6 * bulk), 2.6], [...at(5, 0, 6 * bulk), 2.4], [...at(5, 0, -6 * bulk), 2.4],
    ];
    return [
        solid([...sides, [...at(4), 8 * bulk]], armour ?? tunic, { lift: 8, pattern: armour && weave }),
        solid(belt, sash, { lift: 9 }),
        buckle && solid([[...at(5, 0, 7.5 * bulk), 2.6]], '#d9b15a', { lift: 11, facing: [1, 0, 0], edge: 0.1 }),
        trim && rod(at(25, 3, 6), 1, at(8, -1, 8.5), 1, trim, { lift: 10, facing: [1, 0, 0], edge: 0.1 }),
    ];
}

function cloak({ look, p: { cloak: blow = 4 }, at }) {
    const [low, back] = [-8 + blow * 0.5, -9 - blow];
    const corners = [[...at(25, 7, -4), 3], [...at(25, -7, -4), 3], [...at(low, 8, back), 2.5], [...at(low, -8, back), 2.5]];
    return solid(corners, look.cloak, { lift: -2 });
}

function arm({ look, p, side, at, chest, width }, s) {
    const { skin, sleeves, bracers = sleeves, wideSleeves, shoulders, weave, bulk } = look;
    const shoulder = at(23.5, width * s);
    const [elbow, hand] = bend(shoulder, add(chest, s > 0 ? p.handR : p.handL), 14, 14, [-0.5, -0.8, 0.45 * s]);
    const lift = (s > 0 ? p.liftR : p.liftL) ?? (s > 0 ? 7 : 2);
    const [cuff, wide] = wideSleeves ? [0.8, 1.7] : [0.55, 1];
    const out = (spot) => add(spot, times(side, s * 1.5));
    const parts = [
        rod(shoulder, 5 * bulk, elbow, 4, sleeves, { lift }),
        rod(elbow, 3.8, between(elbow, hand, cuff), 3.3 * wide, bracers, { lift: lift + 0.4 }),
        rod(between(elbow, hand, 0.6), 2.8, hand, 3, skin, { lift: lift + 0.2 }),
        shoulders &&
            rod(out(shoulder), 6 * bulk, out(between(shoulder, elbow, 0.45)), 5.4, shoulders, { lift: lift + 1, pattern: weave }),
    ];
    return { hand, parts };
}

// ---- the head -----------------------------------------------------------------------------------------------------

const front = 10; // how far heads are brought forward

// Everything on a head hangs on its own axes, so that it can nod and turn; `on` finds a spot there.
function headOf({ p, up, at }) {
    const tip = radians(p.lean * 0.5 + p.nod),
        turn = radians(p.turn * 0.3 + p.face);
    const headUp = towards([Math.sin(tip), Math.cos(tip), up[2]]);
    const headSide = [Math.sin(turn), 0, Math.cos(turn)];
    const ahead = towards(cross(headUp, headSide));
    const head = add(at(31), times(headUp, 10.5));
    const on = (forward, high, out = 0) => add(add(add(head, times(ahead, forward)), times(headUp, high)), times(headSide, out));
    return { head, headUp, headSide, ahead, on };
}

function face({ beard, beardColour, skin, hair }, { head, headUp, headSide, ahead, on }) {
    const eye = (s) => {
        const spot = on(9, -1.4, 3.8 * s);
        const facing = add(times(ahead, 0.9), times(headSide, 0.35 * s));
        const [above, below] = [0.9, -0.9].map((far) => add(spot, times(headUp, far)));
        return rod(above, 1.15, below, 1.15, '#1d1311', { lift: front + 9, flat: true, bare: true, facing, edge: 0.15 });
    };
    return [
        solid([[...head, 10], [...on(2.5, -3), 7.4]], skin, { lift: front }),
        eye(1),
        eye(-1),
        beard &&
            solid([[...on(6, -6.5, 3), 2.6], [...on(6, -6.5, -3), 2.6], [...on(7.5, -8 - beard), 1.3]], beardColour ?? hair, {
                lift: front + 1.5,
                facing: ahead,
                edge: -0.3,
            }),
    ];
}

const ring = (centre, { headUp }, radius, thick) => disc(centre, headUp, radius).balls.map(([x, y, z]) => [x, y, z, thick]);

const cap = (head, colour, radius, from) =>
    solid([...ring(head.on(-0.6, from), head, radius - 1.5, 1.6), [...head.on(-0.8, from + 4.5), radius - 3.2]], colour, {
        lift: front + 3,
    });

const nape = ({ on }, colour, lowest, pattern) =>
    solid(
        [[...on(-4, 2, 6), 3.5], [...on(-4, 2, -6), 3.5], [...on(-6, lowest, 5.5), 2.4], [...on(-6, lowest, -5.5), 2.4]],
        colour,
        { lift: front - 1, pattern },
    );

const combed = ({ hair, woman }, head) => [nape(head, hair, woman ? -10 : -5), cap(head, hair, 11, 3)];

const hats = {
    helmet({ hatColour, rim = '#c99a4a', plume }, head, { flutter = 0 }) {
        const { headUp, on } = head;
        return [
            nape(head, hatColour, -9, 'plates'),
            cap(head, hatColour, 11.4, 3.6),
            disc(on(-0.4, 3.2), headUp, 10.3, rim, { thick: 1.3, lift: front + 2.6 }),
            rod(on(-0.8, 10), 2, on(-0.8, 14), 0.9, rim, { lift: front + 3.5 }),
            plume &&
                solid([[...on(-1, 14), 1.5], [...on(-5, 17), 3], [...on(-11, 12 + flutter), 1.6]], plume, { lift: front + 3 }),
        ];
    },
    // with two feathers of a pheasant, as long as an arm
    pheasant(look, head, pose) {
        const { on } = head,
            { flutter = 0 } = pose;
        const feather = (s) =>
            [0, 0.34, 0.67, 1].map((far) =>
                on(2 - 34 * far ** 1.6, 13 + 27 * far - 17 * far ** 3 + flutter * far * 0.6, s * (2.5 + 7 * far)),
            );
        return [
            hats.helmet({ ...look, plume: undefined }, head, pose),
            [1, -1].map((s) => cord(feather(s), 2.6, look.plume, { lift: front + 3 + s })),
            [1, -1].map((s) => cord(feather(s).slice(2), 3.4, '#f4e2b4', { lift: front + 3.5 + s })),
        ];
    },
    // of a beast's skin, with a thick brim and flaps over the ears
    fur({ hatColour }, head) {
        const { headUp, on } = head;
        const brim = lighter(hatColour, 0.62);
        return [
            nape(head, hatColour, -10),
            cap(head, hatColour, 12.6, 6),
            disc(on(-0.4, 4.6), headUp, 10.4, brim, { thick: 4.4, lift: front + 4 }),
            [1, -1].map((s) => rod(on(0, 1, 10 * s), 3.8, on(0.5, -7, 9.5 * s), 2.8, brim, { lift: front + 3 })),
        ];
    },
    // drawn over the brow, with a cloth before the mouth
    hood({ hatColour, veil = '#4a4650' }, head) {
        const { on } = head;
        return [
            nape(head, hatColour, -11),
            cap(head, hatColour, 13, 3.4),
            solid([[...on(-6, 9), 7], [...on(-14, 13), 1.6]], hatColour, { lift: front + 3.5 }),
            solid([[...on(-1, 2, 8), 5], [...on(-2, -7, 8), 4.5], [...on(-5, -2, 8), 5]], hatColour, { lift: front + 6 }),
            solid([[...on(6.5, -6, 4), 3.4], [...on(6.5, -6, -4), 3.4], [...on(6, -10), 2.4]], veil, { lift: front + 5 }),
        ];
    },
    // wound round the whole head, with loose ends behind
    turban({ hatColour }, head, { flutter = 0 }) {
        const { headUp, on } = head;
        const fold = darker(hatColour, 0.35);
        return [
            nape(head, hatColour, -4),
            cap(head, hatColour, 12.6, 4),
            disc(on(-0.4, 4.2), headUp, 10.4, hatColour, { thick: 3.2, lift: front + 4 }),
            cord([on(8, 3, 7), on(10, 7, 0), on(5, 11, -6)], 1.4, fold, { lift: front + 6, bare: true }),
            solid([[...on(-9, 7), 3.6], [...on(-11.5, 9), 2]], hatColour, { lift: front + 2 }),
            cord([on(-11, 5, 2), on(-17, 2 + flutter, 3), on(-24, -7, 3)], 3.4, hatColour, { lift: front + 1 }),
            cord([on(-11, 4, -2), on(-15, -2 + flutter, -3), on(-18, -12, -3)], 3, hatColour, { lift: front + 0.5 }),
        ];
    },
    straw: ({ hair, hatColour }, head) => [
        cap(head, hair, 10.4, 1),
        solid([...ring(head.on(0, 3.5), head, 16, 0.8), [...head.on(0, 12), 1.5]], hatColour, {
            lift: front + 5,
            pattern: 'stripes',
        }),
    ],
    bun: (look, head) => [
        combed(look, head),
        solid([[...head.on(-2, 11.5), 3.8]], look.hair, { lift: front + 4 }),
        cord([head.on(-2, 11, 6), head.on(-2, 11, -6)], 1, '#d9b15a', { lift: front + 5 }),
    ],
    // a band round the brow, knotted behind
    scarf(look, head, { flutter = 0 }) {
        const { hair, hatColour } = look,
            { headUp, on } = head;
        return [
            combed(look, head),
            solid([[...on(-3, 11.5), 3.4]], hair, { lift: front + 4 }),
            disc(on(-0.4, 3.6), headUp, 9.6, hatColour, { thick: 2.2, lift: front + 4 }),
            solid([...ring(on(-0.6, 5.4), head, 9, 1.2), [...on(-0.8, 8.6), 6.5]], hair, { lift: front + 4.5, bare: true }),
            cord([on(-10, 4), on(-14, 1 + flutter), on(-18, -4)], 2.2, hatColour, { lift: front + 1 }),
        ];
    },
    cap(look, head) {
        const { on } = head;
        const tall = [[...on(-1, 7, 4.5), 4.5], [...on(-1, 7, -4.5), 4.5], [...on(-2.5, 15, 3), 2.6], [...on(-2.5, 15, -3), 2.6]];
        return [combed(look, head), solid(tall, look.hatColour, { lift: front + 5 })];
    },
    flowers: (look, head) => [
        combed(look, head),
        [1, -1].map((s) => [
            solid([[...head.on(-2, 9, 7 * s), 4.2]], look.hair, { lift: front + 4 }),
            solid([[...head.on(2, 8, 7 * s), 1.9]], look.hatColour, { lift: front + 7 }),
        ]),
    ],
};

/**
 * A person in a pose: hip, feet in the figure's axes; hands from the chest; `lean` forwards, `sway` to the right, `turn` of the
 * shoulders, `nod` and `face` of the head, in degrees. Gives the parts and where hands, chest and head are.
 */
export function person(wish, pose) {
    const look = dressOf(wish),
        body = bodyOf(look, pose),
        head = headOf(body);
    const { p, up, at, chest } = body;
    const legs = [1, -1].map((s) => leg(body, s)),
        arms = [1, -1].map((s) => arm(body, s));
    const parts = [
        legs.map((one) => one.parts),
        skirt(body, legs),
        look.tassets && tassets(body, legs),
        trunk(body),
        look.cloak && cloak(body),
        arms.map((one) => one.parts),
        rod(at(26), 4, head.head, 4, look.skin, { lift: 7 }),
        look.collar && disc(at(27.5), up, 5.5 * look.bulk, look.collar, { thick: 3, lift: 10 }),
        !look.headless && [face(look, head), (hats[look.hat] ?? combed)(look, head, p)],
    ];
    const [handR, handL] = arms.map(({ hand }) => hand);
    const { head: middle, headUp, on } = head;
    return { parts: parts.flat(Infinity).filter(Boolean), handR, handL, chest, head: middle, headUp, at, on };
}
