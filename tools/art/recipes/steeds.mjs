// The horses that heroes ride, at full length: they stand behind their riders and look past them to the right.
// A horse is made in its own measures, hundredths of a metre: how far ahead, how high, and how far to the side away from the viewer.

import { darker, lighter, silver } from '../lib/palette.mjs';
import { ellipse, picture, radial } from '../lib/svg.mjs';
import { bordered, fabric, golden, leather, metallic, pelt, plated } from './heroes-stuff.mjs';
import { pixels, clouds, noise } from './land-pixels.mjs';
import { add, ball, cross, over, skin, times, tube, unit } from './solid.mjs';
import { paintSolid } from './solid-light.mjs';

const size = 3.5; // of a hundredth of a metre, as people are measured

const rgb = (colour) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16));

// Short hair, with a shine on it.
function coatOf(colour, { dapples, shaggy, patches }) {
    const tones = (one) => [darker(one, 0.06), lighter(one, 0.2), darker(one, 0.4)].map(rgb);
    const [plain, other] = [tones(colour), patches && tones(patches)];
    return (pixel, u, v, x, y) => {
        const [mid, light, dark] = other && clouds(x / 90 + 3, y / 70, 7, 1) > 0.5 ? other : plain;
        const tone = clouds(x / 40, y / 40, 3, 3) - 0.5 + dapples * (noise(x / 13, y / 13, 9) - 0.5);
        const shade = tone > 0 ? light : dark;
        [pixel.r, pixel.g, pixel.b] = mid.map((value, k) => value + (shade[k] - value) * Math.min(1, Math.abs(tone) * 1.1));
        pixel.height = (shaggy ? 2.6 : 0.5) * clouds(x / 5, y / 16, 4, 2);
        pixel.gloss = shaggy ? 0.05 : 0.3;
    };
}

// Where a part of the horse looks: its body, or its head, which turns more to the side.
function facing(degrees, origin) {
    const [sin, cos] = [Math.sin((degrees * Math.PI) / 180), Math.cos((degrees * Math.PI) / 180)];
    const [ahead, aside] = [
        [sin, 0, cos],
        [cos, 0, -sin],
    ];
    const at = (far, high, side = 0) => add(add(add(origin, ahead, far * size), [0, -high * size, 0]), aside, side * size);
    // a part along joints [far, high, half width, half depth, side]: u is 0.25 along its back, 0.5 on the side that is seen
    const part = (joints, swell) => {
        const points = joints.map(([far, high, , , side]) => at(far, high, side));
        return tube(
            joints.map(([, , wide, deep], i) => {
                const way = unit(add(points[Math.min(points.length - 1, i + 1)], points[Math.max(0, i - 1)], -1));
                return { at: points[i], wide: times(aside, wide * size), deep: times(unit(cross(aside, way)), deep * size) };
            }),
            swell,
        );
    };
    return { ahead, aside, at, part };
}

const bell = (x, at, wide) => Math.exp(-(((x - at) / wide) ** 2));

const legs = {
    fore: [
        [38, 112, 9, 15],
        [43, 92, 8, 11],
        [44, 70, 5.6, 6.6],
        [45, 50, 4.6, 5.2],
        [44.5, 44, 4.2, 4.6],
        [44, 30, 3, 3.4],
        [44, 16, 3.6, 4],
        [47, 9, 3.2, 3.4],
    ],
    hind: [
        [-52, 118, 13, 20],
        [-48, 96, 11, 16],
        [-56, 74, 7, 9],
        [-67, 58, 4.6, 6.4],
        [-67, 50, 4, 5],
        [-64, 32, 3.1, 3.6],
        [-62, 17, 3.7, 4.1],
        [-59, 9, 3.3, 3.5],
    ],
};

function leg(body, kind, side, coat, { step = 0, lift = 0, socks }) {
    const joints = legs[kind].map(([far, high, wide, deep], i, { length }) => {
        const low = i / (length - 1);
        return [far + step * low, high + lift * low, wide, deep, side * (1 - 0.15 * low)];
    });
    const [far, high, , , aside] = joints.at(-1);
    const hoof = body.part([
        [far - 1, high + 1, 4, 4.2, aside],
        [far + 1, high - 4, 4.8, 5.6, aside],
        [far + 2.4, high - 9, 5.6, 7, aside],
        [far + 2.4, high - 9.2, 0.5, 0.5, aside],
    ]);
    const shaded = (pixel, u, v, x, y) => {
        coat(pixel, u, v, x, y);
        const share = socks ? (v > 0.7 ? 0.9 : 0) : 0.55 * Math.max(0, v - 0.35);
        [pixel.r, pixel.g, pixel.b] = [pixel.r, pixel.g, pixel.b].map(
            (value, k) => value + ((socks ?? [28, 20, 18])[k] - value) * share,
        );
    };
    return [skin(body.part(joints), shaded, { nu: 24, nv: 40 }), skin(hoof, leather('#3a3029'), { nu: 20, nv: 8 })];
}

// How a horse bears its head: how far ahead and up, where it looks (36 is straight ahead) and how far its nose is tucked in, in degrees.
const carriages = {
    high: { ahead: 0, up: 0, turn: 56, tuck: 0 },
    low: { ahead: 18, up: -40, turn: 62, tuck: 4 },
    arched: { ahead: -3, up: 6, turn: 60, tuck: 24 },
    turned: { ahead: 20, up: -10, turn: 26, tuck: 6 },
};

function headOf(neckEnd, { coat, maneColour, tack, mark, plated: isPlated, bears: { turn, tuck } }) {
    const head = facing(turn, neckEnd);
    const [sin, cos] = [Math.sin((tuck * Math.PI) / 180), Math.cos((tuck * Math.PI) / 180)];
    const tucked = ([far, high, ...rest]) => [far * cos + high * sin, high * cos - far * sin, ...rest];
    const skull = head.part(
        [
            [-7, 5, 5, 6],
            [-2, 5, 8, 10.5],
            [5, 0, 8.8, 13],
            [14, -9, 7.8, 11.4],
            [25, -21, 6, 8.2],
            [34, -31, 5.8, 7.4],
            [41, -39, 5.4, 6.4],
            [44, -42.5, 3, 3.2],
        ].map(tucked),
        (u, v) => 2.4 * bell(v, 0.3, 0.1) * (bell(u, 0.42, 0.05) + bell(u, 0.08, 0.05)),
    );
    const face = (pixel, u, v, x, y) => {
        coat(pixel, u, v, x, y);
        const isMarked = {
            star: bell(u, 0.25, 0.045) * bell(v, 0.36, 0.06) > 0.4,
            flash: Math.abs(u - 0.25) < 0.035 + 0.02 * Math.sin(v * 19) && v > 0.25,
            blaze: Math.abs(u - 0.25) < 0.05 && v > 0.22,
        }[mark];
        if (isMarked) [pixel.r, pixel.g, pixel.b] = [246, 242, 234];
        const muzzle = Math.max(0, Math.min(1, (v - 0.76) * 7)) * 0.62;
        [pixel.r, pixel.g, pixel.b] = [pixel.r, pixel.g, pixel.b].map((value, k) => value + ([52, 40, 40][k] - value) * muzzle);
    };
    const spot = (u, v, out, r, paint) => {
        const at = over(skull, out * size)(u, v);
        return skin(ball(at, [r * size, 0, 0], [0, r * size * 0.86, 0], [0, 0, r * size]), paint, { nu: 14, nv: 10 });
    };
    const black = metallic({ light: '#4a3a34', mid: '#160f0d', dark: '#0a0605' }, 1);
    const strap = (v, wide = 0.022) =>
        skin(over(skull, 1.6), bordered(tack, golden, [0, 1.2, 0, 1.2]), { v: [v - wide, v + wide], nu: 40, nv: 4 });
    const cheek = (u) => skin(over(skull, 1.5), tack, { u: [u - 0.018, u + 0.018], v: [0.16, 0.66], nu: 4, nv: 20 });
    const ear = (side) => {
        const root = head.at(...tucked([-3, 13]), side * 4.6);
        const rings = [
            [0, 2.6],
            [5, 3.4],
            [10, 2.5],
            [15, 0.4],
        ].map(([up, r]) => ({
            at: add(add(root, [0, -up * size, 0]), head.aside, side * up * 0.16 * size),
            wide: times(head.aside, r * size),
            deep: times(head.ahead, -r * 0.7 * size),
        }));
        return skin(tube(rings.reverse()), coat, { nu: 14, nv: 10 });
    };
    const lock = (u, v) =>
        over(skull, 4 + 2 * Math.sin(u * 25) * v)(
            0.25 + (u - 0.42) * 0.2 * (1 - 0.5 * v),
            0.1 + v * 0.3 * (0.7 + 0.4 * Math.abs(Math.sin(u * 9))),
        );
    return [
        skin(skull, face, { nu: 44, nv: 44 }),
        [-1, 1].map(ear),
        [0.43, 0.07].map((u) => spot(u, 0.37, -0.9, 2.6, black)),
        [0.4, 0.1].map((u) => spot(u, 0.92, -0.8, 1.3, black)),
        skin(lock, pelt(maneColour), { nu: 14, nv: 12 }),
        strap(0.66),
        strap(0.17),
        [0.5, 0].map(cheek),
        [0.5, 0].map((u) => spot(u, 0.66, 0.2, 1.7, golden)),
        isPlated &&
            skin(over(skull, 4), bordered(metallic(silver), golden, [4, 4, 4, 4]), {
                u: [0.13, 0.37],
                v: [0.2, 0.78],
                nu: 20,
                nv: 24,
            }),
    ];
}

/** A horse as skins, its hoofs at y `ground`. */
function horseSkins(
    {
        coat = '#8a5a34',
        mane = '#2a1a12',
        harness = '#5b2a1c',
        saddle,
        mark,
        patches,
        carriage = 'high',
        plated: isPlated,
        shaggy,
        flame,
    },
    ground,
) {
    const bears = carriages[carriage];
    const hide = coatOf(coat, { dapples: mark === 'flash' ? 1 : 0, shaggy, patches });
    const body = facing(36, [-16, ground, -120]);
    const trunk = body.part([
        [-80, 120, 3, 5],
        [-76, 121, 17, 20],
        [-62, 121, 26, 31],
        [-42, 119, 28.5, 33],
        [-15, 114, 30, 33.5],
        [12, 114, 29, 35],
        [34, 117, 26, 36],
        [50, 117, 21, 30],
        [59, 117, 14, 20],
        [63, 117, 7, 10],
        [64, 117, 0.3, 0.4],
    ]);
    const neckJoints = [
        [26, 124, 16, 34],
        [42, 139, 14.5, 29],
        [56, 156, 12, 23.5],
        [66, 172, 10, 19],
        [72, 185, 9, 15],
        [77, 192, 6, 10],
    ].map(([far, high, ...rest], i) => [far + bears.ahead * (i / 5) ** 1.4, high + bears.up * (i / 5) ** 1.4, ...rest]);
    const neck = body.part(neckJoints);
    const tack = leather(harness),
        hair = pelt(mane);
    const cloth = fabric(saddle ?? harness, { pattern: lighter(saddle ?? harness, 0.35) });
    // hair lies on the side of the neck that is seen
    const locks = (u) => 0.72 + 0.3 * Math.abs(Math.sin(u * 21)) + 0.16 * Math.sin(u * 47);
    const maneSkin = (u, v) => {
        const thick = 5 + 2 * Math.sin(u * 60 + v * 3) + 4 * Math.sin(v * Math.PI);
        return over(neck, thick)(
            0.2 + v * 0.3 * locks(u),
            Math.max(0.04, 0.1 + u * 0.89 - (flame ? -0.05 : 0.1) * v),
        );
    };
    const tail = body.part(
        [
            [-77, 138, 3, 3],
            [-85, 138, 4, 4.4],
            [-92, 122, 6, 6.6],
            [-94, 98, 7.6, 7.6],
            [-92, 74, 6.6, 6.6],
            [-90, 56, 3.6, 3.6],
            [-89, 46, 0.6, 0.6],
        ],
        (u, v) => 3 * v * Math.sin(u * 30 + v * 6),
    );
    const breast = over(trunk, 2.6);
    const band = (v, wide, out = 3) =>
        skin(over(trunk, out), bordered(tack, golden, [0, 1.5, 0, 1.5]), { v: [v - wide, v + wide], nu: 60, nv: 4 });
    // round the breast, from one side of the saddle to the other
    const girth = (u, v) => {
        const t = Math.abs(u * 2 - 1);
        return breast(0.75 + (u - 0.5) * 0.56, 0.985 - 0.33 * t ** 1.5 + (v - 0.5) * 0.03);
    };
    const tassels = [0.12, 0.24, 0.36].map((u) => {
        const at = over(trunk, 6)(0.75 + (u - 0.5) * 0.56, 0.985 - 0.33 * Math.abs(u * 2 - 1) ** 1.5);
        return skin(
            tube(
                [
                    [0, 1],
                    [2, 2.2],
                    [5, 2.6],
                    [12, 3.2],
                    [12.2, 0.3],
                ].map(([low, r]) => ({ at: add(at, [0, low * size, 0]), wide: [r * size, 0, 0], deep: [0, 0, r * size] })),
            ),
            fabric(isPlated || saddle ? '#c8372a' : lighter(harness, 0.25)),
            { nu: 14, nv: 10 },
        );
    });
    const legLook = { socks: mark === 'star' || flame ? rgb(flame ? '#ff9a3a' : '#efe9dc') : undefined };
    return [
        skin(trunk, hide, { nu: 70, nv: 60 }),
        skin(neck, hide, { nu: 44, nv: 30 }),
        leg(body, 'fore', -12, hide, { ...legLook, step: 3 }),
        leg(body, 'fore', 12, hide, { step: -9 }),
        leg(body, 'hind', -14, hide, { step: -2 }),
        leg(body, 'hind', 14, hide, { ...legLook, step: 9 }),
        headOf(body.at(74 + bears.ahead, 194 + bears.up), { coat: hide, maneColour: mane, tack, mark, plated: isPlated, bears }),
        skin(maneSkin, hair, { nu: 60, nv: 16 }),
        skin(tail, hair, { nu: 24, nv: 30 }),
        skin(over(trunk, 5), bordered(cloth, golden, [5, 5, 5, 5]), { u: [-0.1, 0.6], v: [0.34, 0.68], nu: 50, nv: 24 }),
        skin(
            over(trunk, (u, v) => 9 + 22 * (bell(v, 0.41, 0.04) + 0.8 * bell(v, 0.6, 0.03))),
            bordered(leather(darker(harness, 0.2)), golden, [3, 3, 3, 3]),
            { u: [0.08, 0.42], v: [0.39, 0.62], nu: 30, nv: 24 },
        ),
        band(0.5, 0.012, 6),
        skin(girth, bordered(tack, golden, [0, 1.5, 0, 1.5]), { nu: 50, nv: 4 }),
        tassels,
        isPlated &&
            skin(
                over(trunk, 7),
                bordered(plated('scales', { light: '#ffffff', mid: '#c3ccd4', dark: '#68747e' }), golden, [5, 5, 5, 5]),
                { u: [0.4, 1.1], v: [0.72, 0.97], nu: 40, nv: 24 },
            ),
    ]
        .flat(Infinity)
        .filter(Boolean);
}

/** As large as the heroes' full-length pictures, and a little wider. */
export function fullHorse(look) {
    const [w, h, scale] = [330, 400, 0.458];
    const ground = 606;
    const data = paintSolid(horseSkins(look, ground), [], {
        width: w,
        height: h,
        x: w / 2,
        y: 380 - 626 * scale,
        scale,
        seed: 5,
    });
    return picture(w, h, [
        ellipse(w / 2 - 12, 366, 104, 13, {
            fill: radial([
                [0, '#000', 0.5],
                [0.7, '#000', 0.3],
                [1, '#000', 0],
            ]),
        }),
        pixels(0, 0, w, h, data),
    ]);
}
