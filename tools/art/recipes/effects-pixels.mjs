// Fire, light, smoke and water, painted pixel by pixel: a function gives the heat of each spot and a ramp its colour.
//
// Noise repeats after whole steps, so what flows by a whole number of steps in an animation comes back to its start.

import { render } from '../lib/files.mjs';
import { pngAddress } from '../lib/png.mjs';
import { element } from '../lib/svg.mjs';

// ---- a picture within a picture -----------------------------------------------------------------------------------

/**
 * A painted field with its upper left corner at (x, y). `heat(px, py)` gets pixels within the field and gives 0 (nothing) to 1;
 * `ramp` is a list of [heat, colour, opacity], rising.
 */
export function field(x, y, width, height, heat, ramp, { opacity } = {}) {
    const [w, h] = [Math.ceil(width), Math.ceil(height)];
    const colours = Buffer.alloc(256 * 4);
    const stops = ramp.map(([place, colour, alpha = 1]) => [
        place,
        ...[1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16)),
        alpha * 255,
    ]);
    for (let i = 0; i < 256; i++) {
        const at = i / 255;
        const next = stops.findIndex(([place]) => place > at);
        const [a, b] =
            next === 0 ? [stops[0], stops[0]] : next < 0 ? [stops.at(-1), stops.at(-1)] : [stops[next - 1], stops[next]];
        const share = b === a ? 0 : (at - a[0]) / (b[0] - a[0]);
        for (let c = 0; c < 4; c++) colours[i * 4 + c] = Math.round(a[c + 1] + (b[c + 1] - a[c + 1]) * share);
    }
    const pixels = Buffer.alloc(w * h * 4);
    for (let py = 0; py < h; py++)
        for (let px = 0; px < w; px++) {
            const value = Math.round(Math.min(1, Math.max(0, heat(px + 0.5, py + 0.5))) * 255);
            if (value) colours.copy(pixels, (py * w + px) * 4, value * 4, value * 4 + 4);
        }
    return element('image', {
        x,
        y,
        width: w,
        height: h,
        href: pngAddress(pixels, w, h),
        opacity,
    });
}

/** A finished drawing of another recipe, to be placed in a new one. Ask for it before the new drawing begins. */
export function finished(drawing) {
    const { data, width, height } = render(drawing);
    const href = pngAddress(data, width, height);
    return (x = 0, y = 0, scale = 1, look = {}) =>
        element('image', {
            x: x - (width * scale) / 2,
            y: y - (height * scale) / 2,
            width: width * scale,
            height: height * scale,
            href,
            ...look,
        });
}

// ---- noise --------------------------------------------------------------------------------------------------------

const wrap = (value, period) => ((value % period) + period) % period;

function lattice(x, y, seed) {
    let n = Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(seed + 1, 1274126177);
    n = Math.imul(n ^ (n >>> 13), 1274126177);
    return ((n ^ (n >>> 16)) >>> 0) / 4294967295;
}

/** Smooth noise from 0 to 1 that repeats after `period` steps both ways. */
export function noise(x, y, { period = 8, seed = 0 } = {}) {
    const [ix, iy] = [Math.floor(x), Math.floor(y)];
    const [fx, fy] = [x - ix, y - iy].map((f) => f * f * (3 - 2 * f));
    const at = (dx, dy) => lattice(wrap(ix + dx, period), wrap(iy + dy, period), seed);
    const top = at(0, 0) + (at(1, 0) - at(0, 0)) * fx;
    const bottom = at(0, 1) + (at(1, 1) - at(0, 1)) * fx;
    return top + (bottom - top) * fy;
}

/** Noise with finer noise on it. */
export function clouds(x, y, { period = 8, seed = 0, octaves = 3 } = {}) {
    let [sum, weight, total] = [0, 1, 0];
    for (let i = 0; i < octaves; i++) {
        sum += noise(x * 2 ** i, y * 2 ** i, { period: period * 2 ** i, seed: seed + i }) * weight;
        total += weight;
        weight *= 0.5;
    }
    return sum / total;
}

/** A number from 0 to 1 that is always the same for the same i. */
export const chance = (i, seed = 0) => lattice(i, 17 * seed + 3, seed);

export const step = (from, to, value) => {
    const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
    return share * share * (3 - 2 * share);
};

// ---- ramps --------------------------------------------------------------------------------------------------------

const glowing = (dark, mid, bright, white) => [
    [0, dark, 0],
    [0.18, dark, 0.35],
    [0.4, mid, 0.85],
    [0.62, bright, 1],
    [0.85, white, 1],
];

export const ramps = {
    fire: [
        [0, '#7a1206', 0],
        [0.12, '#a81c08', 0.5],
        [0.3, '#e2480f', 0.95],
        [0.5, '#ff9a1e', 1],
        [0.7, '#ffdc55', 1],
        [0.92, '#fffbe0', 1],
    ],
    gold: glowing('#b86a08', '#f0a41e', '#ffdc66', '#fffbe2'),
    ice: glowing('#1a56b8', '#3f9bea', '#a4dcff', '#ffffff'),
    jade: glowing('#0c7a3c', '#2fbf66', '#a6f5b4', '#ffffff'),
    blood: glowing('#8a0d0d', '#e03524', '#ff9a76', '#fff0e4'),
    violet: glowing('#5a1a9c', '#9a4be0', '#dcaaff', '#ffffff'),
    warm: [
        [0, '#ff7a1c', 0],
        [0.5, '#ff9c38', 0.42],
        [1, '#ffe09a', 0.95],
    ],
    white: [
        [0, '#ffffff', 0],
        [1, '#ffffff', 1],
    ],
    smoke: [
        [0, '#4a4038', 0],
        [0.35, '#5c5148', 0.4],
        [1, '#8d8176', 0.85],
    ],
    dust: [
        [0, '#8a6a42', 0],
        [0.3, '#a98757', 0.55],
        [0.7, '#d9bd8a', 0.9],
        [1, '#f6e7c4', 1],
    ],
    water: [
        [0, '#0f4f8c', 0],
        [0.2, '#1b6db0', 0.75],
        [0.5, '#3b9fdc', 0.95],
        [0.75, '#9fdcf6', 1],
        [0.9, '#ffffff', 1],
    ],
};

/** A ramp of one colour that only grows denser. */
export const mist = (colour, dense = 0.8) => [
    [0, colour, 0],
    [1, colour, dense],
];

// ---- what is often painted ----------------------------------------------------------------------------------------

/** A flame on the point (x, y), `wide` and `high`; `t` 0 to 1 is its loop. */
export function flame(x, y, wide, high, t, { ramp = ramps.fire, seed = 1, rush = 2 } = {}) {
    const [w, h] = [wide * 1.7, high * 1.15];
    return field(
        x - w / 2,
        y - h * 0.95,
        w,
        h,
        (px, py) => {
            const up = 1 - py / h / 0.95; // 0 at the foot, 1 at the tip
            const across = (px - w / 2) / (wide / 2);
            const wild = clouds((px / wide) * 2 + 8, (py / wide) * 1.4 + t * 4 * rush, { period: 4, seed });
            const sway = (wild - 0.5) * 1.9 * Math.max(0, up);
            const body = up < 0 ? 1.1 + up * 9 : Math.max(0, 1 - up) ** 0.7 * (1 + 0.45 * Math.sin(Math.min(1, up * 2.6) * 1.6));
            const edge = body - Math.abs(across + sway);
            return edge * 0.95 * (1.1 - up * 0.5) + (wild - 0.58) * 1.5 * Math.min(1, up * 1.8 + 0.1);
        },
        ramp,
    );
}

/** Light round a point that fades outwards. */
export const halo = (x, y, radius, ramp, { strength = 0.5, power = 2 } = {}) =>
    field(
        x - radius,
        y - radius,
        radius * 2,
        radius * 2,
        (px, py) => strength * Math.max(0, 1 - Math.hypot(px - radius, py - radius) / radius) ** power,
        ramp,
    );
