// The light that falls on a whole person: flat cloth and rows of plates become one body, lit from the upper left, with
// the face in the sun and the boots in the dusk.

import { clouds } from './land-pixels.mjs';

// a quick blur: the mean of a window, three times over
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

/** Lights the pixels (RGBA) of a figure drawn at that scale, its head at (x, y), each as far as its `share` says. */
export function lightFigure(data, width, height, { x: headX, y: headY, scale, seed = 1, share }) {
    const body = new Float32Array(width * height);
    for (let i = 0; i < body.length; i++) body[i] = data[i * 4 + 3] / 255;
    const large = softened(body, width, height, 17 * scale),
        small = softened(body, width, height, 5 * scale);
    const slope = (field, at, step) => field[at + step] - field[at - step];
    for (let y = 1; y < height - 1; y++)
        for (let x = 1; x < width - 1; x++) {
            const at = y * width + x;
            if (!data[at * 4 + 3] || !share[at]) continue;
            const [u, v] = [(x - headX) / scale, (y - headY) / scale];
            const form =
                (slope(large, at, 1) * 0.8 + slope(large, at, width) * 0.5) * 17 * scale * 0.9 +
                (slope(small, at, 1) * 0.7 + slope(small, at, width) * 0.6) * 5 * scale * 0.35;
            const low = Math.min(1, Math.max(0, (v - 60) / 460)); // from the collar to the boots
            const far = Math.min(1, Math.max(0, (u + 20) / 190)); // the side away from the sun
            const face = Math.exp(-((u / 70) ** 2 + ((v + 4) / 70) ** 2));
            const brush = (clouds(u / 16 + v / 30, v / 34 - u / 50, seed, 3) - 0.5) * 0.16 * (1 - face);
            const relief = Math.max(-0.5, Math.min(0.28, form)) * (1 - face * 0.45);
            const dusk = low * 0.3 + far * (1 - face * 0.6) * 0.26;
            const light = Math.max(0.32, 1.06 + relief - dusk + brush - face * 0.01);
            // shadows turn to blue, but on a face to red; what lies in the sun becomes brighter, and never white
            const shade = Math.min(1, light),
                sun = Math.max(0, light - 1);
            const tint = [shade ** (1.2 - face * 0.7), shade, shade ** (0.75 + face * 0.45)],
                gleam = [1.1, 0.95, 0.6];
            for (let k = 0; k < 3; k++) {
                const colour = data[at * 4 + k] * tint[k];
                const lit = colour + (255 - colour) * (colour / 255) * sun * gleam[k];
                data[at * 4 + k] += (lit - data[at * 4 + k]) * share[at];
            }
        }
}
