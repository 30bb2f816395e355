// How people are built and how they stand: a skeleton of joints. The middle of the head is at (0, 0, 0).
//
// Stances are set for who rests on the leg at the right of the picture and has his weapon at its left; `mirrored` swaps the sides.

import { add, cross, dot, unit } from './solid.mjs';

/**
 * Half widths and radii by sex, strength (`big`), belly (`fat`), age and face.
 * `long` is the way from the head's middle to the soles.
 */
export function buildOf({ woman, dress, big = 1, fat = 0, gaunt, age = 1, jaw = 1, long = 0, height = 1 + long * 0.009 - fat * 0.028 }) {
    const stout = Math.max(0, fat);
    if (woman)
        return {
            shoulder: 52,
            chest: 47,
            bust: 1,
            waist: 35 + stout * 5,
            belly: 29 + stout * 6,
            hip: 54,
            arm: 15.5,
            wrist: 9.5,
            thigh: 31,
            calf: 20,
            neck: 15.5,
            foot: 0.84,
            long: 604 * height,
        };
    const strong = big * (gaunt ? 0.9 : 1) * (jaw < 0.95 ? 0.94 : 1); // a narrow face is a slender man's
    return {
        shoulder: 76 * (0.5 + strong * 0.5),
        chest: 66 * strong,
        bust: 0,
        waist: (dress === 'robe' ? 61 : 51) * strong + stout * 14, // a robe falls straight
        belly: 37 * strong + stout * 18,
        hip: 55 * (0.4 + strong * 0.6) + stout * 8,
        arm: 23 * strong,
        wrist: 13 * (0.5 + strong * 0.5),
        thigh: 36 * strong,
        calf: 25 * strong,
        neck: 22 * Math.sqrt(big),
        foot: 1.04,
        long: (626 - Math.max(0, age - 2) * 34) * height * (0.8 + 0.2 * big),
    };
}

// Hips and chest: how far aside (x), how tilted (roll: the right side lower) and where they look (yaw: to the right), in degrees.
// Feet: [how far aside, how far ahead, where the toes point, how high on a stone or drum]. Hands: where they are and where the elbow
// points. The side at the left of the picture comes first. `weapon` is how it leans; `down`: it stands on the ground, a blade
// on its `point`; `both` hands hold it; `slope` brings its lower end nearer; a `loose` bow isn't drawn.
const free = { hand: 'free', elbow: [1, 0.15, -0.5] }; // as `rests` says
const behind = { hand: 'behind', elbow: [1, 0.1, -0.7] };
// prettier-ignore
const stances = {
    // a long weapon planted beside him
    guard: {
        hips: { x: 13, roll: -6, yaw: 12 }, chest: { x: 2, roll: 6, yaw: 20 }, feet: [[-64, 44, -34], [22, -8, 26]],
        hands: [{ at: [-122, 172, 50], elbow: [-0.8, 1, -0.2] }, free],
        weapon: -2, long: 268, down: true, nod: 2,
    },
    // both hands on the pommel of a sword that stands before him
    pommel: {
        hips: { x: 6, roll: -3, yaw: -4 }, chest: { roll: 3, yaw: -6 }, feet: [[-66, 20, -32], [60, 6, 30]],
        hands: [{ at: [-12, 262, 96], elbow: [-1, 0.2, 0] }, { at: [10, 256, 92], elbow: [1, 0.2, 0] }],
        weapon: 180, down: true, point: true,
    },
    // axes, maces and glaives lie on the shoulder
    shoulder: {
        hips: { x: 14, roll: -7, yaw: -14 }, chest: { x: 3, roll: 8, yaw: -22 }, feet: [[-76, 50, -40], [24, -10, 22]],
        hands: [{ at: [-52, 190, 78], elbow: [-1, 0.8, -0.2] }, free],
        weapon: -21, long: 264, back: 130, nod: -3,
    },
    // a blade in the lowered hand, one step ahead
    drawn: {
        hips: { x: -8, roll: 5, yaw: 22 }, chest: { x: -2, roll: -6, yaw: 30 }, feet: [[-30, -14, -30], [78, 56, 24]],
        hands: [{ at: [-128, 264, 52], elbow: [-1, 0, -0.4] }, { at: [58, 236, 52], elbow: [1, 0.2, -0.3] }],
        weapon: 208, nod: 3,
    },
    // a spear in both hands, ready
    across: {
        hips: { x: -10, roll: 6, yaw: 26 }, chest: { x: -3, roll: -7, yaw: 34 }, feet: [[-62, -18, -44], [72, 60, 26]],
        hands: [{ at: [-72, 260, 66], elbow: [-1, 0.1, -0.5] }, { at: [56, 152, 92], elbow: [0.9, 1, 0] }],
        weapon: 0, both: true, long: 290, back: 170, nod: 3,
    },
    // an arrow on the half-drawn string
    archer: {
        hips: { x: 10, roll: -4, yaw: -24 }, chest: { x: 2, roll: 7, yaw: -38 }, feet: [[-78, 40, -62], [40, -14, 20]],
        hands: [{ at: [-140, 176, 84], elbow: [-0.5, 1, 0] }, { at: [22, 126, 70], elbow: [1, -0.25, 0] }],
        weapon: -7,
    },
    // a blade held up beside the head
    raised: {
        hips: { x: 12, roll: -7, yaw: -8 }, chest: { x: 3, roll: 9, yaw: -16 }, feet: [[-80, 46, -38], [26, -10, 20]],
        hands: [{ at: [-120, 100, 62], elbow: [-0.9, 1, 0] }, free],
        weapon: -8, nod: -2,
    },
    // a weapon in each hand
    twin: {
        hips: { x: 4, roll: -3, yaw: 6 }, chest: { roll: 4, yaw: 8 }, feet: [[-84, 40, -36], [66, -4, 34]],
        hands: [{ at: [-130, 226, 56], elbow: [-1, 0, -0.3] }, { at: [126, 206, 56], elbow: [1, 0, -0.3] }],
        weapon: -7, second: 3,
    },
    // something shown before the chest, the other arm hanging
    showing: {
        hips: { x: 11, roll: -5, yaw: 8 }, chest: { x: 1, roll: 5, yaw: 14 }, feet: [[-44, 34, -26], [24, -4, 20]],
        hands: [{ at: [-84, 292, 30], elbow: [-1, 0, -0.5] }, { at: [52, 168, 92], elbow: [1, 0.7, 0] }],
        nod: 3,
    },
    // reading or thinking: one hand at the belt, what he holds rather high
    musing: {
        hips: { x: -12, roll: 6, yaw: -10 }, chest: { x: -2, roll: -5, yaw: -12 }, feet: [[-22, -4, -24], [44, 36, 30]],
        hands: [{ at: [-30, 222, 76], elbow: [-1, 0.3, 0] }, { at: [62, 142, 88], elbow: [0.8, 1, 0] }],
        nod: -4,
    },
    // a weapon in one hand, something to show in the other
    bearer: {
        hips: { x: 12, roll: -5, yaw: 10 }, chest: { x: 1, roll: 6, yaw: 14 }, feet: [[-56, 40, -32], [24, -6, 24]],
        hands: [{ at: [-128, 190, 50], elbow: [-0.7, 1, -0.1] }, { at: [50, 170, 92], elbow: [1, 0.7, 0] }],
        weapon: -4, down: true, nod: 2,
    },
    // hands behind the back
    calm: {
        hips: { x: 10, roll: -5, yaw: 16 }, chest: { x: 1, roll: 5, yaw: 20 }, feet: [[-52, 34, -34], [24, -4, 22]],
        hands: [behind, behind],
        nod: 2,
    },
    // one hand behind the back, what he shows in the other
    courtly: {
        hips: { x: 10, roll: -5, yaw: -14 }, chest: { x: 1, roll: 6, yaw: -20 }, feet: [[-54, 34, -36], [22, -4, 20]],
        hands: [behind, { at: [40, 186, 94], elbow: [1, 0.6, 0] }],
        nod: -2,
    },
    // an instrument held before the body
    playing: {
        hips: { x: -10, roll: 5, yaw: 10 }, chest: { roll: -4, yaw: 8 }, feet: [[-24, -4, -24], [40, 34, 24]],
        hands: [{ at: [-62, 212, 84], elbow: [-1, 0.4, 0] }, { at: [52, 196, 90], elbow: [1, 0.4, 0] }],
        nod: 4,
    },
    // leaning on a staff
    leaning: {
        hips: { x: 16, roll: -5, yaw: -8 }, chest: { x: -4, roll: 7, yaw: -14 }, feet: [[-34, 26, -28], [38, -4, 26]],
        hands: [{ at: [-92, 178, 84], elbow: [-0.9, 1, 0] }, { at: [36, 214, 84], elbow: [1, 0.5, 0] }],
        weapon: -4, down: true, nod: -5,
    },

    // ---- heroes, of whom more is seen than the head: one sees on which leg they stand ----

    // his weight on a planted pole, one leg crossed before the other
    propped: {
        hips: { x: 40, roll: -9, yaw: -16 }, chest: { x: 4, roll: 10, yaw: -24 }, feet: [[92, 46, 30], [48, -14, 16]],
        hands: [{ at: [-112, 96, 56], elbow: [-0.7, 1, 0] }, free],
        weapon: 2, long: 246, down: true, nod: -8,
    },
    // one foot on a stone or a drum, the arm on its knee
    perched: {
        hips: { x: -20, roll: -3, yaw: 18 }, chest: { x: 2, roll: 7, yaw: 22, lean: 10 }, feet: [[-56, -6, -34], [84, 80, 24, 96]],
        hands: [{ at: [-126, 164, 50], elbow: [-0.8, 1, -0.2] }, { at: [62, 268, 116], elbow: [1, 0.1, -0.2] }],
        weapon: -3, long: 268, down: true, nod: 4,
    },
    // the same with a blade that lies on his shoulder
    resting: {
        hips: { x: -20, roll: -3, yaw: 18 }, chest: { x: 2, roll: 7, yaw: 22, lean: 10 }, feet: [[-56, -6, -34], [84, 80, 24, 96]],
        hands: [{ at: [-36, 184, 92], elbow: [-1, 0.8, -0.2] }, { at: [62, 268, 116], elbow: [1, 0.1, -0.2] }],
        weapon: -30, long: 270, back: 90, slope: 0.8, nod: -4,
    },
    // arms crossed, legs apart
    folded: {
        hips: { x: 16, roll: -6, yaw: 10 }, chest: { x: 0, roll: 5, yaw: 12 }, feet: [[-104, 40, -38], [46, -8, 28]],
        hands: [{ at: [44, 172, 96], elbow: [-1, 0.9, 0.1] }, { at: [-46, 158, 74], elbow: [1, 0.9, 0.1] }],
        nod: -5,
    },
    // a weapon over the shoulder, the hip pushed out
    easy: {
        hips: { x: 34, roll: -10, yaw: -14 }, chest: { x: 0, roll: 11, yaw: -20 }, feet: [[-96, 56, -46], [34, -12, 18]],
        hands: [{ at: [-30, 186, 92], elbow: [-1, 0.8, -0.2] }, free],
        weapon: -29, long: 270, back: 90, slope: 0.8, nod: -7,
    },
    // a wide step ahead, the weapon held low in both hands
    charging: {
        hips: { x: 14, roll: 7, yaw: 30 }, chest: { x: 6, roll: -8, yaw: 38, lean: 14 }, feet: [[-112, -40, -58], [96, 74, 30]],
        hands: [{ at: [-104, 250, 56], elbow: [-1, 0.1, -0.5] }, { at: [50, 176, 100], elbow: [0.9, 1, 0] }],
        weapon: 0, both: true, long: 270, back: 120, nod: 6,
    },
    // walking, the blade lowered behind him
    striding: {
        hips: { x: -24, roll: 8, yaw: 24 }, chest: { x: 2, roll: -8, yaw: -12 }, feet: [[-74, -60, -30], [78, 108, 24]],
        hands: [{ at: [-132, 254, 10], elbow: [-1, 0, -0.5] }, { at: [74, 214, 84], elbow: [1, 0.2, -0.3] }],
        weapon: 203, nod: 4,
    },
    // a planted weapon at arm's length, the other hand in his beard
    proud: {
        hips: { x: 26, roll: -8, yaw: 18 }, chest: { x: 2, roll: 8, yaw: 24 }, feet: [[-92, 50, -44], [36, -8, 24]],
        hands: [{ at: [-134, 150, 46], elbow: [-0.6, 1, -0.2] }, { at: [26, 112, 116], elbow: [1, 1, 0.1] }],
        weapon: -5, long: 256, down: true, nod: 6,
    },
    // one hand beside his beard, in the other what he thinks about
    pondering: {
        hips: { x: 10, roll: -3, yaw: -14 }, chest: { x: 0, roll: 4, yaw: -20 }, feet: [[-60, 46, -36], [36, -4, 20]],
        hands: [{ at: [-31, 113, 70], elbow: [-1, 0.9, 0] }, { at: [62, 200, 92], elbow: [1, 0.5, 0] }],
        nod: 7,
    },
    // the same with a hand on the hilt
    scheming: {
        hips: { x: 28, roll: -8, yaw: 12 }, chest: { x: 0, roll: 9, yaw: 18 }, feet: [[-94, 50, -42], [36, -8, 24]],
        hands: [{ at: [-2, 112, 116], elbow: [-1, 1, 0.1] }, { hand: 'hilt', elbow: [1, 0.15, -0.5] }],
        nod: 7,
    },
    // about to draw
    watchful: {
        hips: { x: -16, roll: 7, yaw: 20 }, chest: { x: 0, roll: -6, yaw: 30 }, feet: [[-64, -16, -40], [88, 62, 30]],
        hands: [{ at: [46, 200, 84], elbow: [-1, 0.5, 0] }, { hand: 'hilt', elbow: [1, 0.15, -0.5] }],
        nod: 5,
    },
    // both hands on the pommel, his weight on one leg
    planted: {
        hips: { x: 26, roll: -8, yaw: -10 }, chest: { x: -2, roll: 8, yaw: -14 }, feet: [[-104, 34, -44], [44, -4, 26]],
        hands: [{ at: [-12, 262, 96], elbow: [-1, 0.2, 0] }, { at: [10, 256, 92], elbow: [1, 0.2, 0] }],
        weapon: 180, down: true, point: true, nod: 6,
    },
    // a weapon in each hand, the legs apart
    braced: {
        hips: { x: 16, roll: -6, yaw: 10 }, chest: { x: 0, roll: 8, yaw: 14 }, feet: [[-118, 44, -44], [74, -10, 38]],
        hands: [{ at: [-126, 236, 60], elbow: [-1, 0, -0.3] }, { at: [92, 178, 76], elbow: [1, 0.3, -0.2] }],
        weapon: -7, second: 8, nod: 4,
    },
    // an arrow on the string, the legs apart
    aiming: {
        hips: { x: 16, roll: -6, yaw: -30 }, chest: { x: 2, roll: 8, yaw: -44 }, feet: [[-114, 50, -66], [60, -20, 24]],
        hands: [{ at: [-142, 152, 84], elbow: [-0.5, 1, 0] }, { at: [26, 112, 72], elbow: [1, -0.25, 0] }],
        weapon: -14, nod: -4,
    },
    // fist in hand, as one greets a guest
    saluting: {
        hips: { x: -22, roll: 7, yaw: 8 }, chest: { x: 0, roll: -6, yaw: 12 }, feet: [[-38, -8, -26], [74, 44, 36]],
        hands: [{ at: [-8, 152, 126], elbow: [-1, 0.5, 0] }, { at: [14, 148, 118], elbow: [1, 0.5, 0] }],
        nod: 6,
    },
    // what he holds before his chest, the other hand behind his back
    strolling: {
        hips: { x: 12, roll: -4, yaw: -16 }, chest: { x: 0, roll: 4, yaw: -24 }, feet: [[-80, 62, -40], [36, -8, 20]],
        hands: [behind, { at: [34, 156, 106], elbow: [1, 0.7, 0] }],
        nod: -5,
    },
    // what she holds hides her chin
    coy: {
        hips: { x: -28, roll: 9, yaw: 14 }, chest: { x: 0, roll: -9, yaw: 20 }, feet: [[-34, -6, -20], [62, 48, 30]],
        hands: [{ at: [-100, 280, 40], elbow: [-1, 0, -0.5] }, { at: [40, 132, 112], elbow: [1, 0.8, 0] }],
        nod: 8,
    },
    // he looks into what he holds up
    reading: {
        hips: { x: -11, roll: 4, yaw: 12 }, chest: { x: 0, roll: -4, yaw: 18 }, feet: [[-36, -8, -22], [78, 48, 36]],
        hands: [free, { at: [66, 124, 104], elbow: [1, 0.8, 0] }],
        nod: 8,
    },
    // a staff planted far from him, the other hand raised to heaven
    preaching: {
        hips: { x: -10, roll: 3, yaw: 14 }, chest: { x: 0, roll: -5, yaw: 20 }, feet: [[-44, -8, -26], [64, 58, 28]],
        hands: [{ at: [-134, 140, 52], elbow: [-0.6, 1, -0.1] }, { hand: 'open', at: [124, 8, 26], elbow: [1, 1, 0] }],
        weapon: -5, down: true, nod: -7,
    },
    // a light held up, in the other hand what it shines on
    lighting: {
        hips: { x: 28, roll: -8, yaw: 14 }, chest: { x: 0, roll: 9, yaw: 20 }, feet: [[-92, 54, -42], [36, -10, 24]],
        hands: [{ at: [-130, 92, 60], elbow: [-0.8, 1, 0] }, { at: [62, 186, 96], elbow: [1, 0.6, 0] }],
        weapon: -12, nod: -6,
    },
    // both hands together in the sleeves
    sleeved: {
        hips: { x: -8, roll: 3, yaw: 10 }, chest: { x: 0, roll: -3, yaw: 16 }, feet: [[-30, -4, -24], [48, 40, 30]],
        hands: [{ at: [6, 192, 78], elbow: [-1, 0.3, 0.9] }, { at: [-4, 188, 74], elbow: [1, 0.3, 0.9] }],
        nod: -5,
    },
    // an arrow is taken from the quiver, the bow hangs in the other hand
    reaching: {
        hips: { x: 28, roll: -8, yaw: -18 }, chest: { x: 0, roll: -8, yaw: -26 }, feet: [[-98, 52, -50], [34, -12, 18]],
        hands: [{ at: [-136, 236, 60], elbow: [-1, 0.1, -0.3] }, { at: [92, 36, -34], elbow: [1, -0.5, 0.2] }],
        weapon: 14, loose: true, nod: -5,
    },
    // the bow hangs in his hand, and he looks where the arrow went
    lowered: {
        hips: { x: -30, roll: 9, yaw: 14 }, chest: { x: 0, roll: -9, yaw: 24 }, feet: [[-42, -12, -22], [88, 52, 44]],
        hands: [{ at: [-120, 276, 50], elbow: [-1, 0, -0.4] }, free],
        weapon: 20, loose: true, nod: 6,
    },
    // what she holds is raised beside the head, the other sleeve flies
    dancing: {
        hips: { x: 30, roll: -11, yaw: -20 }, chest: { x: -2, roll: 12, yaw: -26 }, feet: [[-70, 60, -40], [30, -6, 16]],
        hands: [{ at: [-138, 214, 64], elbow: [-0.6, 1, -0.2] }, { at: [116, 44, 62], elbow: [1, 0.6, 0] }],
        nod: -9,
    },
    // something held out to whoever stands before him
    offering: {
        hips: { x: -9, roll: 3, yaw: 20 }, chest: { x: 2, roll: -4, yaw: 26, lean: 6 }, feet: [[-40, -10, -30], [54, 56, 22]],
        hands: [behind, { at: [112, 152, 92], elbow: [0.7, 1, 0] }],
        nod: 5,
    },
};

// What suits a weapon or a thing in one's hands. Who has the same differs by his number.
const suits = {
    sword: ['pommel', 'drawn', 'raised', 'calm'],
    sabre: ['drawn', 'shoulder', 'raised'],
    whip: ['drawn'],
    torch: ['raised'],
    bow: ['archer'],
    spear: ['guard', 'across'],
    glaive: ['guard', 'shoulder'],
    axe: ['shoulder'],
    mace: ['shoulder'],
    staff: ['leaning'],
    pole: ['guard', 'across', 'shoulder'],
    item: ['showing', 'courtly', 'musing'],
    none: ['calm'],
};
const cuts = { bow: 'strap', axe: 'strap', mace: 'strap', spear: 'disc', sabre: 'disc', sword: 'robe', glaive: 'robe' };
const rests = { armed: ['belt', 'hilt', 'hanging', 'hip', 'hilt'], unarmed: ['hip', 'hanging'] };

function suiting({ weapon, second, item }) {
    if (item === 'zither') return ['playing'];
    if (item) return weapon ? ['bearer'] : suits.item;
    if (weapon && second === weapon) return ['twin'];
    return suits[weapon ?? 'none'] ?? suits.pole;
}

/** What a look leaves open: the stance, the side of the weapon, what a free hand does, and how the armour is cut. */
export function bearingOf(look) {
    const { weapon, woman, dress, seed = 1 } = look;
    const one = (list, by = 1) => list[(seed * by) % list.length];
    const stance = look.stance ?? one(suiting(look));
    return {
        stance,
        mirrored: look.mirrored ?? (seed % 3 === 0 && stance !== 'drawn'), // beside them, at the right, there may be words
        rests: look.rests ?? one(woman || dress === 'bare' ? rests.unarmed : rests.armed, 3),
        cut: look.cut ?? (woman ? 'strap' : cuts[weapon]),
    };
}

// Two bones from a to b: where the joint between them lies, and the end if b is too far.
function bent(a, b, first, second, towards) {
    const way = add(b, a, -1),
        whole = Math.hypot(...way),
        far = Math.min(whole, (first + second) * 0.995),
        line = unit(way);
    const end = add(a, line, far);
    const along = (first ** 2 - second ** 2 + far ** 2) / (2 * far);
    const aside = unit(add(towards, line, -dot(towards, line)));
    return { joint: add(add(a, line, along), aside, Math.sqrt(Math.max(0, first ** 2 - along ** 2))), end };
}

// The axes of a part that is turned by `yaw` and tilted by `roll`: across, down, ahead.
function axes({ roll = 0, yaw = 0, lean = 0 }) {
    const [r, y, l] = [roll, yaw, lean].map((degrees) => (degrees * Math.PI) / 180);
    const ahead = unit([Math.sin(y), Math.sin(l), Math.cos(y)]);
    const flat = [Math.cos(y) * Math.cos(r), Math.sin(r), -Math.sin(y) * Math.cos(r)];
    const across = unit(add(flat, ahead, -dot(flat, ahead)));
    return { across, ahead, down: unit(cross(ahead, across)) };
}

// The other way round. Hands without a place are said for the right side.
const otherHand = ({ hand, at, elbow: [x, ...rest] }) => ({ hand, at: at && [-at[0], at[1], at[2]], elbow: [-x, ...rest] });
const inPlace = (hand, side) => (hand.at || side ? hand : otherHand(hand));
function mirror(stance) {
    const other = ({ x = 0, roll = 0, yaw = 0, lean }) => ({ x: -x, roll: -roll, yaw: -yaw, lean });
    const opposite = (value) => value && -value;
    return {
        ...stance,
        hips: other(stance.hips),
        chest: other(stance.chest),
        feet: stance.feet.map(([x, far, toes, up]) => [-x, far, -toes, up]).reverse(),
        hands: stance.hands.map(inPlace).map(otherHand).reverse(),
        weapon: opposite(stance.weapon),
        second: opposite(stance.second),
        nod: opposite(stance.nod),
    };
}

/** A place beside a part of the body: so far across, down and ahead of it. */
export const on = ({ at, across, down, ahead }, x, y, z) => add(add(add(at, across, x), down, y), ahead, z);

// Where hands rest that hold nothing; d is -1 for the left side of the picture.
const resting = {
    hip: (hips, d, b) => on(hips, d * (b.waist + 12), -38, 12),
    belt: (hips, d, b) => on(hips, d * b.waist * 0.62, -34, b.belly + 16),
    hilt: (hips, d, b) => on(hips, d * (b.waist + 16), -28, 40),
    hanging: (hips, d, b) => on(hips, d * (b.hip + 34), 44, 22),
    behind: (hips, d, b) => on(hips, d * 16, -22, -b.belly - 16),
};

function armJoints({ build, chest, hips }, d, { at, elbow, hand }, free) {
    const rests = hand === 'free' ? free : hand;
    const shoulder = on(chest, d * build.shoulder, 12, -4);
    const reach = 0.5 + (build.shoulder / 72) * 0.5;
    const aim = at ? [at[0] * reach, at[1], at[2] + (build.belly - 37) * 0.7] : resting[rests](hips, d, build);
    const { joint, end } = bent(shoulder, aim, 96, 98, elbow);
    const fold = unit(cross(add(joint, shoulder, -1), add(end, joint, -1)));
    return { shoulder, elbow: joint, hand: end, rests, fold: fold[2] < 0 ? fold.map((value) => -value) : fold };
}

function legJoints({ build, hips }, d, [aside, far, toes, up = 0], isFree, woman) {
    const hip = on(hips, d * build.hip * 0.5, 18, 0),
        ankle = [aside * (woman ? 0.8 : 1), build.long - 28 - up, far];
    const ahead = [Math.sin((toes * Math.PI) / 180), 0, Math.cos((toes * Math.PI) / 180)];
    // the leg that bears him is almost straight
    const bone = Math.max(build.long * (isFree ? 0.27 : 0.254), Math.hypot(...add(ankle, hip, -1)) * 0.502);
    const knee = bent(hip, ankle, bone, bone, add(ahead, [d * (isFree ? 0.6 : 0.2), 0, 0])).joint;
    return { hip, knee, ankle, toes: ahead, up };
}

/**
 * The joints of somebody. `sides` are the left one of the picture and the right one, `armed` is the number of that with the weapon.
 * `fold` is the axis about which an elbow bends.
 */
export function skeleton(look) {
    const { woman, age = 1 } = look;
    const plain = stances[look.stance],
        stance = look.mirrored ? mirror(plain) : { ...plain, hands: plain.hands.map(inPlace) };
    const build = buildOf(look),
        bow = Math.max(0, age - 2) * 9; // old people stoop
    const chest = { at: [stance.chest.x ?? 0, 92, -bow * 0.5], ...axes({ ...stance.chest, lean: bow + (stance.chest.lean ?? 0) }) },
        hips = { at: [stance.hips.x * (woman ? 1 : 0.75), build.long * 0.425, -bow], ...axes(stance.hips) };
    const body = { build, chest, hips };
    const sides = [-1, 1].map((d, i) => ({
        d,
        ...armJoints(body, d, stance.hands[i], look.rests),
        ...legJoints(body, d, stance.feet[i], d * stance.hips.roll > 0, woman),
    }));
    return { ...body, sides, stance, armed: look.mirrored ? 1 : 0 };
}
