// The skin of a face in the round: carved (relief.mjs), turned to the side, lit from the upper left, with what lies in its colour.

import { mix } from '../../lib/palette.mjs';
import { placed } from '../../lib/svg.mjs';
import { ink } from '../heroes-brush.mjs';
import { pixels, softened } from '../land-pixels.mjs';
import { eased, lay } from '../solid-light.mjs';
import { cross, dot, unit } from '../solid.mjs';
import { moleAt, noseOf, profile } from './relief.mjs';

const [left, top, wide, high] = [-52, -58, 96, 130]; // the canvas, in units
const sun = unit([-0.62, -0.6, 0.62]);

const channels = (colour) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16));
const spot = (x, y, rx, ry, colour, strength) => ({ x, y, rx, ry, colour: channels(colour), strength });
const twice = (x, ...more) => [spot(-x, ...more), spot(x, ...more)];

function spots(who) {
    const { look, woman, chin, random, skin: { dark } } = who;
    const { end, wings } = noseOf(look),
        has = (mark) => look.marks?.includes(mark);
    return [
        twice(21, 15, 9, 6, '#e8655a', woman ? 0.42 : 0.26),
        spot(0, end, 8, 6, '#d8503c', woman ? 0.12 : 0.16),
        has('red nose') && [spot(0, end, wings + 3, 7, '#d04a34', 0.5), twice(19, 16, 8, 5, '#d04a38', 0.4)],
        twice(14, 9, 9, 3.6, mix(dark, '#6a3a5a', 0.4), (woman ? 0.1 : 0.2) + (has('tired') ? 0.4 : 0)),
        has('freckles') &&
            Array.from({ length: 34 }, (_, i) =>
                spot((i % 2 ? 1 : -1) * random(3, 27), random(7, 21), 1.1, 1, '#a0522c', random(0.5, 0.9)),
            ),
        has('age') &&
            Array.from({ length: 9 }, () =>
                spot(random(-29, 29), random(-38, 16), random(1.4, 3), random(1.2, 2.4), '#8a5a3c', 0.26),
            ),
        has('mole') && spot(...moleAt, 1.4, 1.4, '#3a1c14', 0.95),
        look.cleft && spot(0, chin - 5, 1, 3, dark, 0.4),
    ]
        .flat(Infinity)
        .filter(Boolean);
}

// Where a beard is shaved, or grows: along the jaw, on the chin and over the upper lip.
function beardAt(x, y) {
    const side = Math.min(30, Math.abs(x)),
        line = 39 - 9 * eased(6, 18, side) - 24 * (Math.max(0, side - 14) / 20) ** 1.6;
    return Math.max(eased(-2, 3, y - line), 0.8 * eased(24, 28, y) * eased(33, 29, y) * eased(17, 6, side));
}

// How much of the skin beards hide, and how far below the line of `beardAt` they begin.
const beards = { stubble: [0.3, 2], short: [0.6, 11], full: [0.6, 10], wild: [0.7, 9], long: [0.6, 10] };

// How near a head without a face is, half as wide as `half` at that height, seen at that angle.
const nearness = (half, y, angle) =>
    (Math.abs(angle) > Math.PI / 2 ? -10 : 34) *
    Math.abs(Math.cos(angle)) ** 0.82 *
    (1 - (Math.max(0, -y - 8) / 66) ** 2) *
    (0.72 + 0.28 * Math.sqrt(Math.min(1, half / 14)));

// The head as rings from the crown to the chin, each from ear to ear.
function surface(who) {
    const { look, ahead, turn, relief, broad, beardColour } = who;
    const rings = profile(who),
        marks = spots(who);
    const hair = channels(look.beard === 'stubble' ? mix(beardColour, '#66605c', 0.45) : beardColour),
        [thick, lower] = beards[look.beard] ?? [0, 0];
    const [nu, nv] = [150, rings.length - 1],
        count = (nu + 1) * (nv + 1);
    const points = new Float32Array(count * 3),
        tints = new Float32Array(count * 4);
    rings.forEach(([half, y], j) => {
        for (let i = 0; i <= nu; i++) {
            const u = (2 * i) / nu - 1,
                angle = (0.6 * u + 0.4 * u ** 3) * 1.75; // closer together at the nose
            const side = Math.sin(angle),
                x = half * side * (side > 0 ? 1 - 0.08 * side : 1);
            const z = nearness(half, y, angle) + relief(x, y) * Math.max(0, Math.cos(angle));
            const at = j * (nu + 1) + i;
            points.set([x * ahead + z * turn - 6, y, z * ahead - x * turn], at * 3);
            const tint = [...hair, thick * beardAt(x / broad, y - lower)];
            for (const { x: cx, y: cy, rx, ry, colour, strength } of marks) {
                const share = strength * Math.exp(-(((x - cx) / rx) ** 2) - ((y - cy) / ry) ** 2);
                if (share < 0.01) continue;
                for (let k = 0; k < 3; k++) tint[k] += (colour[k] - tint[k]) * (share / (share + tint[3] * (1 - share)));
                tint[3] += (1 - tint[3]) * share;
            }
            tints.set(tint, at * 4);
        }
    });
    return { points, tints, normals: normalsOf(points, nu, nv), nu, nv };
}

function normalsOf(points, nu, nv) {
    const normals = new Float32Array(points.length);
    const at = (i, j) => {
        const from = (Math.min(nv, Math.max(0, j)) * (nu + 1) + Math.min(nu, Math.max(0, i))) * 3;
        return [points[from], points[from + 1], points[from + 2]];
    };
    const minus = (a, b) => a.map((value, k) => value - b[k]);
    for (let j = 0; j <= nv; j++)
        for (let i = 0; i <= nu; i++)
            normals.set(
                unit(cross(minus(at(i + 1, j), at(i - 1, j)), minus(at(i, j + 1), at(i, j - 1)))),
                (j * (nu + 1) + i) * 3,
            );
    return normals;
}

// How much of the sun reaches each pixel past what stands out beside it.
function reached(depth, width, height, fine) {
    const seen = new Float32Array(width * height).fill(1);
    for (let y = 0; y < height; y++)
        for (let x = 0; x < width; x++) {
            const at = y * width + x;
            if (depth[at] < -1e8) continue;
            for (let far = 2; far < 16; far += 1.2) {
                const [px, py] = [Math.round(x + sun[0] * far * fine), Math.round(y + sun[1] * far * fine)];
                if (px < 0 || py < 0) break;
                const over = depth[py * width + px] - depth[at] - sun[2] * far;
                seen[at] = Math.min(seen[at], 1 - Math.min(1, Math.max(0, over / 1.6)));
            }
        }
    return softened(seen, width, height, 1);
}

/** The face without eyes, brows and lips. */
export function skin(who) {
    const fine = who.look.far ? 1 : 3, // pixels a unit
        [width, height] = [wide * fine, high * fine];
    const one = surface(who),
        { points, normals, tints } = one;
    const depth = new Float32Array(width * height).fill(-1e9),
        facing = new Float32Array(width * height * 3),
        tint = new Float32Array(width * height * 4);
    lay(one, width, height, (x, y) => [(x - left) * fine, (y - top) * fine], (a, b, c, at, wa, wb, wc) => {
        const mean = (list, size, k) => list[a * size + k] * wa + list[b * size + k] * wb + list[c * size + k] * wc;
        const z = mean(points, 3, 2);
        if (z <= depth[at]) return;
        depth[at] = z;
        for (let k = 0; k < 3; k++) facing[at * 3 + k] = mean(normals, 3, k);
        for (let k = 0; k < 4; k++) tint[at * 4 + k] = mean(tints, 4, k);
    });
    const data = painted(who, { fine, width, height, depth, facing, tint });
    return placed(left, top, pixels(0, 0, width, height, data), { scale: 1 / fine });
}

function painted({ woman, skin: { light, mid, dark } }, { fine, width, height, depth, facing, tint }) {
    const data = Buffer.alloc(width * height * 4);
    const body = Float32Array.from(depth, (z) => (z < -1e8 ? 0 : 1)),
        near = Float32Array.from(depth, (z) => (z < -1e8 ? 0 : z));
    const mass = softened(body, width, height, 4 * fine),
        around = softened(near, width, height, 4 * fine);
    const rim = softened(body, width, height, 1);
    const sunny = reached(depth, width, height, fine);
    const shadow = mix(mix(mid, dark, woman ? 0.1 : 0.3), '#c0442c', 0.16);
    const plain = mix(light, mid, woman ? 0.15 : 0.35);
    const tones = [mix(dark, ink, 0.2), shadow, plain, mix(light, '#fffaf0', 0.35)].map(channels);
    const line = channels(mix(dark, ink, 0.6));
    for (let at = 0; at < width * height; at++) {
        if (!body[at]) continue;
        const n = unit([facing[at * 3], facing[at * 3 + 1], facing[at * 3 + 2]]);
        const hollow = Math.min(1, Math.max(0, (around[at] / mass[at] - depth[at]) / 7));
        const key = Math.max(0, dot(n, sun)) * (0.25 + 0.75 * sunny[at]);
        const day = 0.92 + 2.45 * key - 1.3 * hollow,
            soft = day + (woman ? 0.5 : 0);
        const tone = eased(0.1, 0.6, soft) + eased(1.6, 1.85, soft) + eased(2.75, 2.95, day);
        const low = Math.min(2, Math.floor(tone)),
            share = tone - low;
        // ink where the face ends, and where it lies behind its own nose
        let edge = 1.9 - 2 * rim[at];
        for (const step of [fine, -fine, fine * width, -fine * width]) {
            const behind = depth[at] - (depth[at + step] ?? -1e9);
            if (behind < 1e8) edge = Math.max(edge, Math.min(0.8, (behind - 7) / 5));
        }
        edge = Math.min(1, Math.max(0, edge));
        for (let k = 0; k < 3; k++) {
            let colour = tones[low][k] + (tones[low + 1][k] - tones[low][k]) * share;
            const stained = tint[at * 4 + k] * (0.5 + 0.5 * Math.min(1, tone / 2));
            colour += (stained - colour) * tint[at * 4 + 3];
            data[at * 4 + k] = Math.min(255, colour + (line[k] - colour) * edge);
        }
        data[at * 4 + 3] = 255 * Math.min(1, Math.max(0, 3.4 * rim[at] - 1.5));
    }
    return data;
}
