// Pictures within pictures: pixels painted by a function, and drawings that reach beyond the canvas. And the noise that land is made of.

import { render } from '../lib/files.mjs';
import { pngAddress } from '../lib/png.mjs';
import { element, picture } from '../lib/svg.mjs';

/** Pixels (RGBA, as a Buffer) as a picture at (x, y). */
export function pixels(x, y, width, height, data, look = {}) {
    return element('image', { x, y, width, height, href: pngAddress(data, width, height), ...look });
}

/** Colours (three numbers a pixel) of twice the width and height, as a smooth picture of w x h. */
export function halved(data, w, h) {
    const wide = 2 * w,
        picture = Buffer.alloc(w * h * 4, 255);
    for (let y = 0; y < h; y++)
        for (let x = 0; x < w; x++)
            for (let k = 0; k < 3; k++) {
                const at = (y * 2 * wide + x * 2) * 3 + k;
                const mean = (data[at] + data[at + 3] + data[at + wide * 3] + data[at + wide * 3 + 3]) / 4;
                picture[(y * w + x) * 4 + k] = Math.min(255, Math.max(0, mean));
            }
    return pixels(0, 0, w, h, picture);
}

/**
 * Part of a larger drawing, drawn on a canvas of its own: the renderer fails on filters that lie wholly off the canvas.
 * Make it before the first shape of the picture that shows it. Gives a function that puts it at a place. `finish` may
 * still change the pixels of the whole drawing.
 */
export function cutting(left, top, width, height, margin, content, finish = () => {}) {
    const { data, width: wide, height: high } = render(
        picture(width + margin.left + margin.right, height + margin.top + margin.bottom, content),
    );
    finish(data, wide, high);
    const cut = Buffer.alloc(width * height * 4);
    for (let y = 0; y < height; y++)
        data.copy(
            cut,
            y * width * 4,
            ((y + margin.top) * wide + margin.left) * 4,
            ((y + margin.top) * wide + margin.left + width) * 4,
        );
    return pixels(left, top, width, height, cut);
}

/** A quick blur: the mean of a window, three times over. */
export function softened(source, width, height, reach) {
    const r = Math.max(1, Math.round(reach));
    let from = source,
        to = new Float32Array(source.length);
    const pass = (lines, length, step, next) => {
        for (let l = 0; l < lines; l++) {
            const start = l * next;
            let sum = 0;
            for (let i = -r; i < length; i++) {
                if (i + r < length) sum += from[start + (i + r) * step];
                if (i - r - 1 >= 0) sum -= from[start + (i - r - 1) * step];
                if (i >= 0) to[start + i * step] = sum / (2 * r + 1);
            }
        }
        [from, to] = [to, from === source ? new Float32Array(source.length) : from];
    };
    for (let k = 0; k < 3; k++) {
        pass(height, width, 1, width);
        pass(width, height, width, 1);
    }
    return from;
}

// ---- noise --------------------------------------------------------------------------------------------------------

const table = new Float32Array(65536);
for (let i = 0, n = 12345; i < table.length; i++) {
    n = Math.imul(n ^ (n >>> 15), 2246822519) + 374761393;
    n ^= n >>> 13;
    table[i] = (n >>> 0) / 4294967296;
}
const lattice = (x, y, seed) =>
    table[(Math.imul(x, 73) + Math.imul(y, 12653) + Math.imul(seed, 4759) + Math.imul(x & 255, y & 255)) & 65535];

/** Smooth noise from 0 to 1. */
export function noise(x, y, seed = 0) {
    const ix = Math.floor(x),
        iy = Math.floor(y);
    let fx = x - ix,
        fy = y - iy;
    fx *= fx * fx * (fx * (fx * 6 - 15) + 10);
    fy *= fy * fy * (fy * (fy * 6 - 15) + 10);
    const a = lattice(ix, iy, seed),
        b = lattice(ix + 1, iy, seed),
        c = lattice(ix, iy + 1, seed),
        d = lattice(ix + 1, iy + 1, seed);
    return a + (b - a) * fx + (c + (d - c) * fx - a - (b - a) * fx) * fy;
}

/** Noise with finer noise on it, about 0 to 1. */
export function clouds(x, y, seed = 0, octaves = 4) {
    let sum = 0,
        weight = 0.5,
        total = 0;
    [x, y] = [x * 0.8 + y * 0.6, y * 0.8 - x * 0.6]; // off the axes of the picture
    for (let i = 0; i < octaves; i++) {
        sum += noise(x, y, seed + i) * weight;
        total += weight;
        weight *= 0.5;
        [x, y] = [x * 1.9 + y * 0.5 + 3.1, y * 1.9 - x * 0.5 + 1.7];
    }
    return sum / total;
}

/** Noise with ridges, about 0 to 1, high on the ridges. They are sharp, unless `worn`. */
export function ridges(x, y, seed = 0, octaves = 5, worn = 0) {
    let sum = 0,
        weight = 0.5,
        total = 0,
        last = 1;
    [x, y] = [x * 0.86 - y * 0.5, y * 0.86 + x * 0.5];
    for (let i = 0; i < octaves; i++) {
        const one = (1 - Math.hypot(2 * noise(x, y, seed + i) - 1, worn)) ** 2;
        sum += one * weight * last;
        total += weight;
        last = Math.min(1, one * 1.6);
        weight *= 0.5;
        [x, y] = [x * 1.85 + y * 0.6 + 5.3, y * 1.85 - x * 0.6 + 2.9];
    }
    return sum / total;
}
