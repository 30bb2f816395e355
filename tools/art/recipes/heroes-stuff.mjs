// What people wear is made of: cloth, plates, fur, leather, skin. Each is a function that paints a pixel of a surface (see `skin` in
// solid.mjs).

import { darker, gold, lighter, mix } from '../lib/palette.mjs';
import { picture } from '../lib/svg.mjs';
import { render } from '../lib/files.mjs';
import { clouds, noise } from './land-pixels.mjs';

const rgb = (colour) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16));
const set = (pixel, [r, g, b], share = 1) => {
    pixel.r += (r - pixel.r) * share;
    pixel.g += (g - pixel.g) * share;
    pixel.b += (b - pixel.b) * share;
};
const wave = (x) => x - Math.floor(x);

/** Cloth of one colour with its lining; `pattern` is woven into it. */
export function fabric(colour, { pattern, lining = darker(colour, 0.5), rough = 0.6 } = {}) {
    const [plain, inner, woven] = [rgb(colour), rgb(lining), pattern && rgb(pattern)];
    return (pixel, u, v, x, y) => {
        set(pixel, pixel.inside ? inner : plain);
        if (woven && !pixel.inside) set(pixel, woven, 0.42 * blossom(x, y));
        const drape = noise(x / 24 + noise(x / 50, y / 60, 21), y / 95, 22) - 0.5;
        pixel.height = rough * clouds(x / 9, y / 30, 3, 2) + 6.5 * Math.sqrt(drape ** 2 + 0.006); // long soft folds
    };
}

// Rings of petals, in rows that are set off against each other.
function blossom(x, y) {
    const row = Math.floor(y / 34),
        [dx, dy] = [(wave(x / 40 + (row % 2) / 2) - 0.5) * 40, (wave(y / 34) - 0.5) * 34];
    const far = Math.hypot(dx, dy),
        rim = 8.5 + 2.6 * Math.cos(5 * Math.atan2(dy, dx));
    return far < 2.6 || Math.abs(far - rim) < 1.5 ? 1 : 0;
}

/** Armour: `weave` is plates, scales or mail. */
export function plated(weave, metal) {
    const [light, mid, dark] = [metal.light, metal.mid, metal.dark].map(rgb);
    const of = {
        plates(x, y) {
            const row = Math.floor(y / 17),
                [a, b] = [wave(x / 12 + (row % 2) / 2), wave(y / 17)];
            const rim = Math.min(a, 1 - a) * 12;
            return [
                Math.min(1, rim / 2.2) * Math.min(1, (1 - b) * 6) * (0.55 + b * 0.45),
                Math.hypot((a - 0.5) * 12, (b - 0.3) * 17) < 1.7,
            ];
        },
        scales(x, y) {
            let best = 0;
            for (const k of [0, 1]) {
                const row = Math.floor(y / 11) - k,
                    a = (wave(x / 17 + (row & 1) / 2) - 0.5) * 17,
                    b = y - row * 11;
                const round = 1 - Math.hypot(a / 8.8, Math.max(0, b - 9) / 9.5);
                if (round > 0) best = Math.max(best, Math.min(1, round * 5) * (0.5 + b / 44) - k * 0.02 + (k ? 0.12 : 0));
            }
            return [best, false];
        },
        mail(x, y) {
            const ring = Math.hypot((wave(x / 7 + (Math.floor(y / 5) % 2) / 2) - 0.5) * 7, (wave(y / 5) - 0.5) * 6);
            return [Math.abs(ring - 2.4) < 1 ? 0.85 : 0.35, false];
        },
    }[weave];
    return (pixel, u, v, x, y) => {
        const [height, lace] = of(x, y);
        set(pixel, height > 0.5 ? mid : dark);
        set(pixel, light, Math.max(0, height - 0.62) * 0.9);
        if (height < 0.25) set(pixel, [24, 16, 16], 0.6);
        if (lace) set(pixel, [70, 34, 24], 0.75);
        pixel.height = height * 2.4;
        pixel.gloss = pixel.inside ? 0 : 0.5 * height;
    };
}

/** Smooth metal. */
export function metallic(metal, gloss = 0.8) {
    const [light, mid, dark] = [metal.light, metal.mid, metal.dark].map(rgb);
    return (pixel, u, v, x, y) => {
        set(pixel, mid);
        set(pixel, light, 0.25 + 0.3 * noise(x / 14, y / 20, 5));
        if (pixel.inside) set(pixel, dark);
        pixel.gloss = pixel.inside ? 0 : gloss;
    };
}
export const golden = metallic(gold, 0.9);

export const leather = (colour) => {
    const [mid, dark] = [rgb(colour), rgb(darker(colour, 0.45))];
    return (pixel, u, v, x, y) => {
        set(pixel, mid);
        set(pixel, dark, 0.5 * clouds(x / 12, y / 12, 8, 3));
        pixel.height = 0.8 * clouds(x / 7, y / 7, 9, 2);
        pixel.gloss = 0.16;
    };
};

export const bareSkin = ([light, mid, dark]) => {
    const [a, b] = [rgb(mix(light, mid, 0.75)), rgb(mix(mid, dark, 0.6))];
    return (pixel, u, v, x, y) => {
        set(pixel, a);
        set(pixel, b, 0.35 * clouds(x / 30, y / 30, 4, 2));
        pixel.gloss = 0.1;
        pixel.blood = 1;
    };
};

/** Fur in tufts, with spots or without. */
export const pelt = (colour, spots) => {
    const [mid, light, dark, spot] = [colour, lighter(colour, 0.35), darker(colour, 0.45), spots ?? darker(colour, 0.3)].map(rgb);
    return (pixel, u, v, x, y) => {
        const hair = noise(x / 2.6 + clouds(x / 20, y / 20, 2, 2) * 4, y / 13, 6);
        set(pixel, mid);
        set(pixel, hair > 0.5 ? light : dark, Math.abs(hair - 0.5) * 1.3);
        if (noise(x / 11, y / 11, 12) > 0.66) set(pixel, spot, spots ? 0.85 : 0.3);
        pixel.height = hair * 3.4;
    };
};

/** Bands along the edges of a piece: `edges` has the widths at its left, top, right and bottom; the piece is `wide` x `high`. */
export const bordered =
    (paint, border, [left, top, right, bottom]) =>
    (pixel, u, v, x, y) => {
        const [wide, high] = [u ? x / u : 1e9, v ? y / v : 1e9];
        const within = (left && x < left) || (right && wide - x < right) || (top && y < top) || (bottom && high - y < bottom);
        (within && !pixel.inside ? border : paint)(pixel, u, v, x, y);
        if (within) pixel.height += 1.2;
    };

/** A drawing laid on a surface, from corner to corner. */
export function printed(paint, side, drawing) {
    const { data } = render(picture(side, side, drawing));
    return (pixel, u, v, x, y) => {
        paint(pixel, u, v, x, y);
        const at = (Math.min(side - 1, Math.floor(v * side)) * side + Math.min(side - 1, Math.floor((1 - u) * side))) * 4;
        set(pixel, [data[at], data[at + 1], data[at + 2]], data[at + 3] / 255);
        pixel.height += data[at + 3] / 200;
    };
}
