// The body of a person as surfaces: trunk, arms, hands and legs, with the sleeves and boots that take their shape from them.

import { on } from './heroes-body.mjs';
import { bordered, fabric, golden, leather } from './heroes-stuff.mjs';
import { add, ball, limb, over, skin, times, tube, unit } from './solid.mjs';

export const between = (a, b, t) => add(times(a, 1 - t), b, t);
export const bell = (x, at, wide) => Math.exp(-(((x - at) / wide) ** 2));
export const front = (u) => Math.cos(u * 2 * Math.PI); // 1 at the right of the picture, -1 at its left
export const ahead = (u) => Math.sin(u * 2 * Math.PI); // 1 in front, -1 at the back
const along = (from, to, ...shares) => shares.map((t) => between(from, to, t));

// Cloth that creases where a limb bends: at v, more on one side.
const creased = (v0, wide, deep) => (u, v) => deep * bell(v, v0, wide) * (Math.abs(Math.sin(v * 46 + front(u) * 1.7)) - 0.4);

/** From the neck (v 0) to the seat (v 1), through chest and hips however they are turned. */
export function torso({ build: b, chest, hips }) {
    const ring = (t, y, wide, deep, forward = 0) => {
        const axis = (name) => unit(between(chest[name], hips[name], t));
        const [x, , z] = add(between(chest.at, hips.at, t), axis('ahead'), forward);
        return { at: [x, y, z], wide: times(axis('across'), wide), deep: times(axis('ahead'), deep) };
    };
    const hip = hips.at[1];
    const rings = [
        ring(0, 54, b.neck + 4, b.neck + 3, -3),
        ring(0, 68, b.neck + 12, b.neck + 7, -3),
        ring(0, 84, b.shoulder * 0.93, 32),
        ring(0.1, 116, b.chest + 3, 41, 2),
        ring(0.35, 158, b.chest * 0.92, 38, 3),
        ring(0.7, hip - 46, b.waist, b.belly, (b.belly - 34) * 0.4),
        ring(1, hip, b.hip, b.belly + 3, (b.belly - 34) * 0.3),
        ring(1, hip + 40, b.hip * 0.94, b.belly),
    ];
    return tube(rings, (u, v) => {
        const a = Math.max(0, ahead(u)),
            side = Math.abs(front(u));
        return b.bust
            ? a * 17 * bell(side, 0.48, 0.3) * bell(v, 0.45, 0.09)
            : a * 7 * bell(side, 0.42, 0.32) * bell(v, 0.42, 0.08);
    });
}

/** The trunk of who wears nothing above the belt. */
export const muscles = (trunk) =>
    over(trunk, (u, v) => {
        const side = Math.abs(front(u));
        const breast = 9 * bell(side, 0.42, 0.3) * bell(v, 0.4, 0.075);
        const belly = v > 0.5 && v < 0.75 ? 2.6 * bell(side, 0.2, 0.13) * Math.abs(Math.sin((v - 0.5) * 8 * Math.PI)) : 0;
        return Math.max(0, ahead(u)) * (breast + belly - 3 * bell(side, 0, 0.05) * bell(v, 0.5, 0.2));
    });

// Old wounds on the chest, as [from, to] in shares of its width and height.
// prettier-ignore
const wounds = [
    [[-0.62, 0.3], [-0.1, 0.5]],
    [[0.2, 0.36], [0.6, 0.6]],
    [[-0.4, 0.56], [0.16, 0.62]],
];
export const scarred = (flesh) => (pixel, u, v, x, y) => {
    flesh(pixel, u, v, x, y);
    if (ahead(u) < 0) return;
    for (const [[ax, ay], [bx, by]] of wounds) {
        const t = Math.min(1, Math.max(0, (front(u) - ax) / (bx - ax)));
        if (Math.abs(v - ay - (by - ay) * t) > 0.013 * Math.sin(Math.PI * t)) continue;
        [pixel.r, pixel.g, pixel.b] = [163, 66, 50];
        pixel.height = -1.5;
    }
};

// An arm begins beside the neck and goes over the shoulder.
const collarbone = ({ chest, build: b }, { d, shoulder }) => [
    on(chest, d * b.shoulder * 0.3, -10, -5),
    on(chest, d * b.shoulder * 0.72, -2, -5),
    add(shoulder, [-d * 2, 0, 0]),
];

/** An arm down to the wrist, bare or in a sleeve. */
export function arm(body, side, hasSleeve) {
    const b = body.build,
        { shoulder, elbow, hand } = side;
    const wrist = add(hand, unit(add(hand, elbow, -1)), -9),
        cover = hasSleeve ? 3.5 : 0;
    const points = [...collarbone(body, side), ...along(shoulder, elbow, 0.35, 0.7), elbow, ...along(elbow, wrist, 0.3, 0.65, 1)];
    const radii = [0.5, 0.92, 1.16, 1.08, 0.92, 0.84, 0.9, 0.72].map((r) => r * b.arm + cover);
    const muscle = (u, v) => bell(v, 0.4, 0.07) * 2.4;
    return limb(points, [...radii, b.wrist + cover * 0.6], hasSleeve ? creased(0.6, 0.13, 3.8) : muscle);
}

/** A wide sleeve: it falls from the forearm, and wider towards the hand. */
export function wideSleeve(body, side) {
    const r = body.build.arm,
        { shoulder, elbow, hand, d } = side;
    const end = side.grip || side.rests === 'open' ? 0.96 : 1.14; // an idle hand hides in it
    const points = [...collarbone(body, side), ...along(shoulder, elbow, 0.5, 1), ...along(elbow, hand, 0.3, 0.6, end)];
    const radii = [0.6, 1, 1.26, 1.3, 1.4, 1.5, 1.6, 1.7].map((share) => share * r + 3);
    const crease = (u, v) => 2.2 * Math.sin(v * 19 + Math.sin(u * 6.3) * 2.4) * bell(v, 0.52, 0.16);
    const sleeve = limb(points, radii, crease);
    const level = 1 - Math.abs(unit(add(hand, elbow, -1))[1]); // a hanging arm has its sleeve close to it
    return (u, v) => {
        const [x, y, z] = sleeve(u, v);
        const place = Math.min(v, 1) * (points.length - 1),
            i = Math.min(points.length - 2, Math.floor(place));
        const below = Math.max(0, (y - between(points[i], points[i + 1], place - i)[1]) / (r * 1.5));
        const fall = Math.max(0, v - 0.5) / 0.5;
        const long = (24 + 96 * level) * (1 + 0.1 * Math.sin(u * 22 + v * 9));
        return [x + d * 5 * below * fall, y + below * fall ** 1.4 * long, z - 6 * below * fall];
    };
}

/** A guard round the forearm. */
export function bracer({ build: b }, { elbow, hand, fold }, paint) {
    const shape = limb(along(elbow, hand, 0.36, 0.6, 0.86), [b.arm * 0.9 + 4, b.arm * 0.74 + 4.5, b.wrist + 5], undefined, fold);
    return skin(shape, bordered(paint, golden, [0, 3, 0, 3]), { nu: 24, nv: 10 });
}

/** A hand: open where it hangs or leans on something, else closed round what it grips, be it his own belt. */
export const handOf = (side, paint) =>
    ['hip', 'hanging', 'behind', 'open'].includes(side.rests) && !side.grip
        ? openHand(side, paint)
        : fist(side.hand, side.grip ?? unit([side.d * 0.5, -1, 0]), paint);

function fist(hand, axis, paint) {
    const across = unit([axis[1], -axis[0], 0]);
    const fingers = (pixel, u, v, x, y) => {
        paint(pixel, u, v, x, y);
        pixel.height = 3 * Math.abs(Math.sin(v * Math.PI * 4));
    };
    const thumb = [add(add(hand, axis, -11), across, -4), add(add(hand, axis, -13), [across[0] * 4, across[1] * 4, 10])];
    return [
        skin(ball(hand, times(across, 15), times(axis, 16.5), [0, 0, 13]), fingers, { nu: 20, nv: 16 }),
        skin(limb(thumb, [5, 4.4]), paint, { nu: 10, nv: 6 }),
    ];
}

function openHand({ hand, elbow, d }, paint) {
    const way = unit(add(hand, elbow, -1)),
        down = unit(add(way, [0, 0.5, 0])),
        palm = add(hand, way, 2);
    const finger = (k) => {
        const from = add(palm, [k * 4.6, 0, 5 - Math.abs(k) * 1.5]);
        return limb([from, add(from, down, 15), add(add(from, down, 25), [-d * 4, 0, -2])], [4.2, 3.8, 2.6]);
    };
    return [
        skin(ball(palm, [11, 0, 0], times(way, 15), [0, 0, 8]), paint, { nu: 16, nv: 12 }),
        [-1.5, -0.5, 0.5, 1.5].map((k) => skin(finger(k), paint, { nu: 8, nv: 6 })),
    ];
}

// From the heel to the toes: how far, how high the middle, how wide, how high.
const shoe = [
    [-20, 9, 3, 4],
    [-15, 13, 13, 14],
    [0, 18, 15, 19],
    [18, 15, 17, 15],
    [38, 11, 18, 11],
    [54, 9, 12, 8],
    [62, 10, 2, 2],
];

/** A leg below the hem (`low`) of what hides its upper part. */
export function leg({ build: b }, { hip, knee, ankle, toes, d }, { bare, armed, trousers, boots, steel, edging }, low) {
    const hide = leather(boots);
    const ground = ankle[1] + 26;
    const across = [toes[2], 0, -toes[0]];
    const foot = tube(
        shoe.map(([far, up, wide, high]) => ({
            at: add(add(ankle, toes, far * b.foot), [0, 26 - up, 0]),
            wide: times(across, wide * b.foot),
            deep: [0, -high, 0],
        })),
    );
    const flat = (u, v) => {
        const [x, y, z] = foot(u, v);
        return [x, Math.min(y, ground), z];
    };
    const shoeSkin = skin(flat, hide, { nu: 20, nv: 16 });

    const points = [add(hip, [-d * 4, -20, 0]), hip, ...along(hip, knee, 0.5, 1), ...along(knee, ankle, 0.3, 0.7, 1)];
    const radii = [1, 1, 0.94, 0.76, 0.66, 0.4, 0.3].map((r, i) => r * b.thigh + (i < 5 ? (bare ? 8 : 4) : 0));
    const upper = limb(points, radii, creased(0.5, 0.16, 3.4));
    const from = Array.from({ length: 40 }, (_, i) => i / 40).find((v) => upper(0.25, v)[1] > low - 8);
    if (from === undefined) return shoeSkin;

    const shaft = limb(
        [...along(knee, ankle, 0.2, 0.42, 0.72, 0.95), add(ankle, [0, 12, 0])],
        [b.calf + 4, b.calf + 4, b.calf * 0.78 + 2, b.calf * 0.58 + 2, b.calf * 0.66 + 2],
        creased(0.85, 0.2, 2),
    );
    const greave = { u: [0.06, 0.44], v: [0.08, 0.84], nu: 14, nv: 12 };
    return [
        shoeSkin,
        skin(upper, fabric(trousers), { v: [from, 1], nu: 28, nv: 24 }),
        skin(shaft, bordered(hide, armed ? golden : edging, [0, 7, 0, 0]), { nu: 24, nv: 16 }),
        armed && skin(over(shaft, 3), bordered(steel, golden, [3, 4, 3, 3]), greave),
    ];
}
