// Paints shapes in the round: they hide what lies behind them, throw shadows on each other, and are darker in hollows. Drawings
// stand among them like cards.

import { render } from '../lib/files.mjs';
import { picture, placed } from '../lib/svg.mjs';
import { drawLines } from './ink-lines.mjs';
import { clouds, softened } from './land-pixels.mjs';
import { cross, dot, unit } from './solid.mjs';

/** What is nearer to the viewer stands lower in the picture: he looks down a little. */
export const slant = 0.17;

const sun = unit([-0.66, -0.56, 0.5]);
const sunAcross = unit(cross(sun, [0, 1, 0])),
    sunDown = unit(cross(sunAcross, sun));
const mirror = unit([sun[0], sun[1], sun[2] + 1]); // what faces this way gleams

// Calls `each(pixel, shares of the three corners)` for the pixels of a triangle.
function fill(width, height, ax, ay, bx, by, cx, cy, each) {
    const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
    if (!area) return;
    const x0 = Math.max(0, Math.ceil(Math.min(ax, bx, cx))),
        x1 = Math.min(width - 1, Math.floor(Math.max(ax, bx, cx)));
    const y0 = Math.max(0, Math.ceil(Math.min(ay, by, cy))),
        y1 = Math.min(height - 1, Math.floor(Math.max(ay, by, cy)));
    for (let y = y0; y <= y1; y++)
        for (let x = x0; x <= x1; x++) {
            const b = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area,
                c = ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area;
            if (b >= -1e-4 && c >= -1e-4 && b + c <= 1.0001) each(y * width + x, 1 - b - c, b, c);
        }
}

/**
 * Puts a skin on a canvas of width x height: `place` says where a point lies, `each` is as in `fill`, with the corners' numbers first.
 */
export function lay({ points, nu, nv }, width, height, place, each) {
    const count = points.length / 3,
        x = new Float32Array(count),
        y = new Float32Array(count);
    for (let i = 0; i < count; i++) [x[i], y[i]] = place(points[i * 3], points[i * 3 + 1], points[i * 3 + 2]);
    const triangle = (a, b, c) =>
        fill(width, height, x[a], y[a], x[b], y[b], x[c], y[c], (at, wa, wb, wc) => each(a, b, c, at, wa, wb, wc));
    for (let j = 0; j < nv; j++)
        for (let i = 0; i < nu; i++) {
            const a = j * (nu + 1) + i,
                c = a + nu + 1;
            triangle(a, a + 1, c);
            triangle(a + 1, c + 1, c);
        }
}

// Tells how much of the sun a point sees. The field lies across its rays; a cell is two units wide.
function sunlight(skins) {
    const size = 620,
        field = new Float32Array(size * size).fill(-1e9);
    const place = (...p) => [dot(p, sunAcross) / 2 + size / 2, (dot(p, sunDown) - 260) / 2 + size / 2];
    for (const one of skins) {
        const high = (i) => one.points[i * 3] * sun[0] + one.points[i * 3 + 1] * sun[1] + one.points[i * 3 + 2] * sun[2];
        lay(one, size, size, place, (a, b, c, at, wa, wb, wc) => {
            field[at] = Math.max(field[at], high(a) * wa + high(b) * wb + high(c) * wc);
        });
    }
    return (p) => {
        const [x, y] = place(...p).map(Math.round),
            high = dot(p, sun) + 7;
        let seen = 0;
        for (let dy = -4; dy <= 4; dy += 2)
            for (let dx = -4; dx <= 4; dx += 2) {
                const [cx, cy] = [x + dx, y + dy];
                seen += cx < 0 || cy < 0 || cx >= size || cy >= size || field[cy * size + cx] < high;
            }
        return seen / 25;
    };
}

/** From 0 to 1, slowly at both ends. */
export const eased = (from, to, value) => {
    const t = Math.min(1, Math.max(0, (value - from) / (to - from)));
    return t * t * (3 - 2 * t);
};

// What is to be seen at each pixel: which skin, how near, where on it, and where it faces.
function survey(skins, { w, h, toPixel }) {
    const field = () => new Float32Array(w * h);
    const seen = {
        owner: new Int16Array(w * h).fill(-1),
        depth: field().fill(-1e9),
        nx: field(),
        ny: field(),
        nz: field(),
        u: field(),
        v: field(),
    };
    skins.forEach((one, id) => {
        const { points: p, normals: n, nu, nv } = one;
        const row = (i) => Math.floor(i / (nu + 1));
        lay(one, w, h, toPixel, (a, b, c, at, wa, wb, wc) => {
            const mean = (list, k) => list[a * 3 + k] * wa + list[b * 3 + k] * wb + list[c * 3 + k] * wc;
            const z = mean(p, 2);
            if (z <= seen.depth[at]) return;
            seen.depth[at] = z;
            seen.owner[at] = id;
            seen.nx[at] = mean(n, 0);
            seen.ny[at] = mean(n, 1);
            seen.nz[at] = mean(n, 2);
            seen.u[at] = ((a % (nu + 1)) * wa + (b % (nu + 1)) * wb + (c % (nu + 1)) * wc) / nu;
            seen.v[at] = (row(a) * wa + row(b) * wb + row(c) * wc) / nv;
        });
    });
    return seen;
}

// The colours of the skins in plain light, as four numbers a pixel, and what else the light has to know of them.
function stuffs(skins, { owner, nx, ny, nz, u, v }) {
    const count = owner.length;
    const colour = new Float32Array(count * 4),
        rise = new Float32Array(count),
        gloss = new Float32Array(count),
        blood = new Uint8Array(count);
    const pixel = { r: 0, g: 0, b: 0, height: 0, gloss: 0, blood: 0, inside: false };
    for (let at = 0; at < count; at++) {
        if (owner[at] < 0) continue;
        const { paint, around, long } = skins[owner[at]];
        pixel.height = pixel.gloss = pixel.blood = 0;
        pixel.inside = nz[at] < ny[at] * slant;
        paint(pixel, u[at], v[at], u[at] * around, v[at] * long);
        colour.set([pixel.r, pixel.g, pixel.b, 1], at * 4);
        [rise[at], gloss[at], blood[at]] = [pixel.height, pixel.gloss, pixel.blood];
        if (pixel.inside) [nx[at], ny[at], nz[at]] = [-nx[at], -ny[at], -nz[at]];
    }
    return { colour, rise, gloss, blood };
}

// How deep each pixel lies in a hollow, 0 to 1: what is round it is nearer than it.
function hollows({ owner, depth }, { w, h, s }) {
    const body = Float32Array.from(owner, (id) => (id < 0 ? 0 : 1)),
        near = Float32Array.from(depth, (z, at) => (owner[at] < 0 ? 0 : z));
    const around = [
        [14, 34, 0.5],
        [5, 12, 0.42],
    ].map(([reach, deep, share]) => ({ z: softened(near, w, h, reach * s), mass: softened(body, w, h, reach * s), deep, share }));
    return (at) =>
        around.reduce((sum, { z, mass, deep, share }) => {
            const lower = (z[at] / Math.max(0.05, mass[at]) - depth[at]) / deep;
            return sum + share * Math.min(1, Math.max(0, lower));
        }, 0);
}

function light(skins, seen, { colour, rise, gloss, blood }, view, seed) {
    const { w, h, s, toPoint } = view,
        { owner, depth, nx, ny, nz } = seen;
    const reaches = sunlight(skins),
        hollow = hollows(seen, view);
    for (let at = 0; at < w * h; at++) {
        const id = owner[at];
        if (id < 0) continue;
        const [px, py] = [at % w, Math.floor(at / w)];
        const beside = (dx, dy) => Math.min(h - 1, Math.max(0, py + dy)) * w + Math.min(w - 1, Math.max(0, px + dx));
        const slope = (dx, dy) => {
            const [a, b] = [beside(-dx, -dy), beside(dx, dy)];
            return owner[a] === id && owner[b] === id ? ((rise[b] - rise[a]) * s) / 2 : 0;
        };
        const n = unit([nx[at] - slope(1, 0), ny[at] - slope(0, 1), Math.max(0.02, nz[at])]),
            p = toPoint(px, py, depth[at]);
        const key = Math.min(eased(-0.18, 0.85, dot(n, sun)), 0.2 + 0.8 * reaches(p));
        // three tones with a short edge, as a brush leaves it
        const brush = (clouds(p[0] / 20 + p[1] / 34, p[1] / 40 - p[0] / 60, seed, 3) - 0.5) * 0.3;
        const tone = 0.5 * eased(0.2, 0.34, key + brush) + 0.5 * eased(0.58, 0.74, key + brush);
        const day = (0.6 + 0.46 * tone) * (1 - 0.2 * eased(0.2, 0.4, hollow(at)));
        const gleam = gloss[at] * 0.7 * eased(0.35, 0.5, Math.max(0, dot(n, mirror)) ** 14 * key);
        // shadows are blue, but on skin red
        const tint = blood[at]
            ? [1.06, 0.9 + 0.1 * tone, 0.84 + 0.14 * tone]
            : [0.9 + 0.12 * tone, 0.93 + 0.07 * tone, 1.05 - 0.07 * tone];
        for (let k = 0; k < 3; k++) {
            const lit = colour[at * 4 + k] * day * tint[k];
            const bright = lit <= 200 ? lit : 200 + 55 * (1 - Math.exp((200 - lit) / 55));
            colour[at * 4 + k] = bright + (255 - bright) * gleam * [1, 0.96, 0.84][k];
        }
    }
}

// A card on a canvas of its own, as large as its box: the renderer fails on filters that lie wholly off the canvas.
function drawCard({ drawing, at: [cx, cy], turn = 0, flip, box }, { s, turn: all, toPixel }) {
    const [x, y] = toPixel(cx, cy, 0);
    const [left, top] = [Math.floor(x + box[0] * s), Math.floor(y + box[1] * s)];
    const [width, height] = [Math.ceil((box[2] - box[0]) * s), Math.ceil((box[3] - box[1]) * s)];
    const content = placed(x - left, y - top, drawing(), { turn: all + turn, scale: s, flip });
    return { data: render(picture(width, height, content)).data, left, top, width, height, middle: y };
}

// Puts a card over what lies behind it, with its shadow.
function putCard(card, id, { owner, depth }, colour, view) {
    const { w, h, s } = view,
        { shade = 0.4, slope = 0 } = card;
    const { data, left, top, width, height, middle } = drawCard(card, view);
    // hairs and the gaps between them have no line round each
    const mass = softened(Float32Array.from({ length: width * height }, (_, at) => data[at * 4 + 3] / 255), width, height, 2);
    const alphaAt = (x, y) => (x < 0 || y < 0 || x >= width || y >= height ? 0 : data[(y * width + x) * 4 + 3] / 255);
    const [dx, dy] = [Math.round(4 * s), Math.round(7 * s)];
    for (let py = Math.max(0, top); py < Math.min(h, top + height + dy); py++) {
        const z = card.z + (slope * (py - middle)) / s;
        for (let px = Math.max(0, left); px < Math.min(w, left + width + dx); px++) {
            const at = py * w + px;
            if (depth[at] > z) continue;
            const [x, y] = [px - left, py - top],
                alpha = alphaAt(x, y);
            if (shade && alpha < 1 && owner[at] >= 0 && depth[at] > z - 70) {
                const dark = 1 - shade * alphaAt(x - dx, y - dy);
                for (let k = 0; k < 3; k++) colour[at * 4 + k] *= dark;
            }
            if (x >= 0 && y >= 0 && x < width && y < height && mass[y * width + x] > 0.4) [owner[at], depth[at]] = [id, z];
            if (!alpha) continue;
            const from = (y * width + x) * 4,
                had = colour[at * 4 + 3] * (1 - alpha),
                all = had + alpha;
            for (let k = 0; k < 3; k++) colour[at * 4 + k] = (colour[at * 4 + k] * had + data[from + k] * alpha) / all;
            colour[at * 4 + 3] = all;
        }
    }
}

// From `fine` x `fine` pixels to one.
function shrunk(colour, width, height, fine) {
    const data = Buffer.alloc(width * height * 4);
    for (let to = 0; to < width * height; to++) {
        const sum = [0, 0, 0, 0];
        for (let k = 0; k < fine * fine; k++) {
            const [x, y] = [(to % width) * fine + (k % fine), Math.floor(to / width) * fine + Math.floor(k / fine)];
            const at = y * width * fine + x,
                alpha = colour[at * 4 + 3];
            for (let c = 0; c < 3; c++) sum[c] += colour[at * 4 + c] * alpha;
            sum[3] += alpha;
        }
        if (!sum[3]) continue;
        for (let c = 0; c < 3; c++) data[to * 4 + c] = Math.min(255, Math.round(sum[c] / sum[3]));
        data[to * 4 + 3] = Math.round((sum[3] / fine ** 2) * 255);
    }
    return data;
}

/**
 * Paints skins and cards through a window, the origin at (x, y), all turned by `turn` degrees. A card is { z, drawing, at, turn, flip,
 * box }: `box` says how far it reaches, `slope` brings its lower end nearer, `shade` is its shadow. A pixel is made of `fine` x `fine`,
 * `line` is how wide the ink round everything is. Gives plain pixels (RGBA).
 */
export function paintSolid(skins, cards, view) {
    const { width, height, x, y, scale, turn = 0, seed = 1, fine = scale < 0.8 ? 3 : 2, line = 1.2 + 0.7 * scale } = view,
        s = scale * fine;
    const [cos, sin] = [Math.cos((turn * Math.PI) / 180), Math.sin((turn * Math.PI) / 180)];
    const place = {
        w: width * fine,
        h: height * fine,
        s,
        turn,
        toPixel: (a, b, z) => {
            const low = b + z * slant;
            return [x * fine + (a * cos - low * sin) * s, y * fine + (a * sin + low * cos) * s];
        },
        toPoint: (px, py, z) => {
            const [a, b] = [(px - x * fine) / s, (py - y * fine) / s];
            return [a * cos + b * sin, b * cos - a * sin - z * slant, z];
        },
    };
    const shown = skins.filter((one) => !one.unseen);
    const seen = survey(shown, place),
        stuff = stuffs(shown, seen),
        { colour } = stuff;
    light(skins, seen, stuff, place, seed);
    [...cards].sort((a, b) => a.z - b.z).forEach((card, i) => putCard(card, skins.length + i, seen, colour, place));
    drawLines(colour, seen, place.w, place.h, line * fine);
    return shrunk(colour, width, height, fine);
}

/** A flat drawing with a line round it, as plain pixels. */
export const outlined = (drawing, width, height, line = 1.3) =>
    paintSolid([], [{ z: 0, at: [0, 0], box: [0, 0, width, height], drawing: () => drawing }], {
        width,
        height,
        x: 0,
        y: 0,
        scale: 1,
        fine: 3,
        line,
    });
