// What a face is carved like: the shape of the head, and what stands out of it or lies in it. All as seen from the front, in the
// measures of `sitter.mjs`.

import { along } from '../heroes-brush.mjs';

// The head's width, as a share of its crown's, at the cheekbones, below them, at the corners of the jaw and at the chin; how much
// longer the chin is than others, how far it stands out, and how much farther apart the eyes are.
const heads = {
    oval: [0.99, 0.94, 0.78, 0.4, 0, 0, 0],
    square: [1, 1.02, 1.02, 0.72, -0.5, 1.5, 0],
    wedge: [1, 0.8, 0.54, 0.2, 2, 0, -0.8],
    long: [0.9, 0.8, 0.7, 0.46, 8, 1, -1.4],
    round: [1.1, 1.17, 1.06, 0.6, -5, -1, 1.6],
    heart: [1.05, 0.9, 0.6, 0.26, -3, 0, 0.8],
    heavy: [1, 1.1, 1.2, 0.88, 2, 2, 0.8],
    bony: [1.1, 0.8, 0.72, 0.46, 4, 2, -0.6],
};

// How much longer it is, how far its bridge and its tip stand out, how wide the bridge, the tip and the wings are, how high a hump
// sits on the bridge, how far it is bent, and how far the tip hangs down.
const noses = {
    straight: [0, 8, 15, 3.6, 4.8, 7, 0, 0, 0],
    hooked: [3.4, 13, 22, 4, 4.8, 8, 9, 0, 4.2],
    broad: [0.6, 6, 15, 6, 9, 13, 0, 0, 0],
    snub: [-4, 2.5, 14, 3.4, 5, 7, -2, 0, -2],
    thin: [4.5, 12, 19, 2.5, 3.2, 5.2, 1, 0, 1.2],
    broken: [1, 8, 14, 4.8, 5.8, 9, 5, 5, 0],
    bulb: [2, 6, 22, 4, 9.4, 10.6, 0, 0, 1],
    eagle: [1.4, 15, 19, 3.8, 4.2, 7.8, 7, 0, 2.4],
    small: [-3, 4.4, 11, 2.6, 3.4, 5, 0, 0, -0.8],
    fine: [-0.5, 7, 13, 2.4, 3, 5, 0.8, 0, 0],
};

export function headOf({ head, woman }) {
    const [cheek, hollow, jaw, tip, long, jut, apart] = heads[head ?? (woman ? 'heart' : 'oval')];
    if (!woman) return { cheek, hollow, jaw, tip, long, jut, apart };
    return { cheek, hollow: hollow * 0.96, jaw: jaw * 0.84, tip: tip * 0.7, long: long * 0.6, jut, apart };
}
export function noseOf({ nose, woman }) {
    const [long, bridge, tip, wide, ball, wings, hump, bent, droop] = noses[nose ?? (woman ? 'small' : 'straight')];
    return { end: 20 + long, bridge, tip, wide, ball, wings, hump, bent, droop };
}

/** How low the tip of the nose hangs. */
export function tipOf(look) {
    const { end, droop } = noseOf(look);
    return end + 3 + droop;
}

/** Points [half of the width, y] from the crown to the chin. */
export function profile({ look, woman, w, fat, chin }) {
    const { cheek, hollow, jaw, tip } = headOf(look);
    const strong = (woman ? 0.88 : 1) * (look.jaw ?? 1) ** 0.3,
        end = w * tip * strong + fat;
    return along(
        [
            [0.1, -54], [w * 0.4, -52], [w * 0.74, -43.5], [w * 0.94, -29], [w, -12], [w * cheek, 8],
            [w * hollow * (0.5 + strong / 2) + fat, 23], [w * jaw * strong + fat * 1.5, 35 + (chin - 50) * 0.5],
            [(w * (jaw * 0.45 + tip * 0.55) + fat) * strong, chin - 6], [end * 0.72, chin - 1], [0.1, chin + 0.6],
        ],
        14,
    );
}

/** How much broader than others his jaw is. */
export const jawOf = (who) => profile(who).find(([, y]) => y > 38)[0] / 27;

const bump = (cx, cy, sx, sy, high) => (x, y) => high * Math.exp(-(((x - cx) / sx) ** 2) - ((y - cy) / sy) ** 2);
const pair =
    (...form) =>
    (x, y) =>
        bump(...form)(Math.abs(x), y);

/** A line in the skin, deepest in its middle; on both sides, if it lies beside the middle of the face. */
function crease(points, deep, wide = 1.1) {
    const line = along(points, 4),
        [xs, ys] = [0, 1].map((k) => line.map((point) => point[k]));
    const both = Math.min(...xs) > 0,
        far = 3 * wide;
    const [left, right, top, low] = [Math.min(...xs) - far, Math.max(...xs) + far, Math.min(...ys) - far, Math.max(...ys) + far];
    return (x, y) => {
        if (both) x = Math.abs(x);
        if (x < left || x > right || y < top || y > low) return 0;
        let near = 1e9,
            place = 0;
        for (let i = 1; i < line.length; i++) {
            const [ax, ay] = line[i - 1],
                [dx, dy] = [line[i][0] - ax, line[i][1] - ay];
            const t = Math.min(1, Math.max(0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)));
            const off = (x - ax - dx * t) ** 2 + (y - ay - dy * t) ** 2;
            if (off < near) [near, place] = [off, (i - 1 + t) / (line.length - 1)];
        }
        return -deep * Math.sin(Math.PI * (0.08 + 0.84 * place)) * Math.exp(-near / wide ** 2);
    };
}

function nose(look) {
    const { end: wingsAt, bridge, tip, wide, ball, wings, hump, bent, droop } = noseOf(look);
    const top = -7,
        end = wingsAt + droop;
    return (x, y) => {
        if (y < top - 8 || y > end + 12 || Math.abs(x) > 18) return 0;
        const t = (y - top) / (end - top);
        const out = x - bent * Math.exp(-(((t - 0.4) / 0.26) ** 2));
        const down = Math.min(1, Math.max(0, t)),
            below = y > end ? Math.exp(-(((y - end) / 2.6) ** 2)) : 1;
        const ridge = bridge * Math.sqrt(down) + (tip - bridge) * down ** 2.2 + hump * Math.exp(-(((t - 0.42) / 0.2) ** 2));
        const half = wide + (ball - wide) * down ** 2;
        return (
            ridge * below * Math.exp(-(Math.abs(out / half) ** 2.2) * 0.8) +
            bump(0, end - 0.6, ball, 3.6, 2.4)(x, y) +
            bump(wings - 1, wingsAt + 0.8, 3, 3, 5.2)(Math.abs(x), y)
        );
    };
}

export const moleAt = [-15, 27];

/** How far the face stands out at (x, y). */
export function carving(who) {
    const { look, woman, age, fat, chin, mouth, random } = who;
    const soft = woman ? 0.55 : 1,
        old = Math.max(0, age - 1.3),
        gaunt = look.gaunt || look.head === 'bony' ? 1 : 0;
    const angry = ['fierce', 'stern'].includes(look.brow),
        has = (mark) => look.marks?.includes(mark);
    const forms = [
        nose(look),
        pair(13, -8 + (angry ? 1.5 : 0), 11, 4.4, 3.4 * soft), // brows
        pair(14.5, 3, 8.5, 5.6, -4.6 * (woman ? 0.75 : 1)), // sockets
        pair(23, 13 - mouth.smile, 8, 6, (3 + gaunt * 2 + mouth.smile * 1.2) * (woman ? 0.7 : 1)), // cheekbones
        pair(21, 27, 7, 9, gaunt * -5.5 + fat * 1.6), // cheeks
        bump(0, 33, 13, 8.5, woman ? 1.8 : 3), // mouth
        bump(0, chin - 6.5, 9, 5.5, (4 + headOf(look).jut) * (woman ? 0.7 : 1)),
        bump(0, 41, 8, 2.2, -1.8), // under the lip
        look.cleft && bump(0, chin - 5, 1.3, 4, -3.2),
        look.double && crease([[-20, chin - 7], [-9, chin - 2.6], [0, chin - 1.6], [9, chin - 2.6], [20, chin - 7]], 3.4, 1.8),
        crease(
            [[noseOf(look).wings + 2, 19], [13 + mouth.smile * 0.5, 26], [mouth.half + 5, 34]],
            0.5 * soft + old * 1.3 + mouth.smile * (woman ? 0.4 : 0.8) + mouth.open * 0.08,
            1.5,
        ),
        old > 0 && [
            crease([[8, 10], [14, 12.5], [21, 10]], old * 1.1, 1.3),
            crease([[mouth.half + 1, 36], [mouth.half + 3, 41]], old, 1.2),
            [-18, -23.5, -29].map((y) => crease([[-17, y + 1], [-8, y - 1], [0, y + 0.6], [8, y - 1], [17, y + 1]], old * 0.9, 1)),
            [-1, 3, 7].map((y) => crease([[26, 2 + y * 0.5], [31, y * 1.4]], old * 1.1, 0.9)),
        ],
        (look.brow === 'worried' || look.brow === 'raised') &&
            [-17, -22].map((y) => crease([[-14, y + 1.5], [0, y - 0.5], [14, y + 1.5]], woman ? 0.4 : 1.2, 1.1)),
        angry && !woman && crease([[3, -15], [2.4, -9], [3.4, -3]], 2, 1.1),
        has('pox') && Array.from({ length: 26 }, () => bump(random(-28, 28), random(8, 40), 1.2, 1.1, -1.7)),
        has('mole') && bump(...moleAt, 1.8, 1.8, 2),
    ]
        .flat(Infinity)
        .filter(Boolean);
    return (x, y) => forms.reduce((sum, form) => sum + form(x, y), 0);
}

