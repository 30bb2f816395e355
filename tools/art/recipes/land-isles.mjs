// Isles that float over a sea of clouds, seen from above and the south: land on top, bare rock below that ends in points.

import { clouds, halved, noise } from './land-pixels.mjs';
import { clamp, near, rgb, step } from './land.mjs';

/**
 * Isles of w x h pixels. `isles`: { x, y, wide, deep, under }: the middle of the land, its width and its depth on the picture, and how far its
 * rock hangs down. `colours`: low, mid, high ground and rock; `sky`: what is seen between the clouds, their shade, their light.
 * `roads`: { points, width }. Gives what `relief` gives; "wet" is how far a spot lies from the edge of the land.
 */
export function floating({
    w,
    h,
    seed = 1,
    isles,
    colours,
    patches,
    roads = [],
    dirt = '#e6d8b8',
    sky = ['#86b0d4', '#cfe2f0', '#ffffff'],
}) {
    const [wide, tall] = [w * 2, h * 2]; // painted twice as large, for smooth edges
    const land = (x, y) => {
        let best = -1e9,
            owner;
        for (const isle of isles) {
            const [a, b] = [x - isle.x, y - isle.y];
            const out = (Math.abs((a * 2) / isle.wide) ** 3 + Math.abs((b * 2) / isle.deep) ** 3) ** (1 / 3);
            if (out > 1.6) continue;
            const d = Math.hypot(a, b) * (1 / Math.max(0.01, out) - 1); // from the edge, along the line to the middle
            if (d > best) [best, owner] = [d, isle];
        }
        return [best + (owner ? (clouds(x / 34, y / 26, seed + 3, 3) - 0.5) * 16 : 0), owner];
    };
    const wet = (x, y) => land(x, y)[0];
    const ways = roads.map(({ points, width }) => ({ far: near(points, w, h), width }));
    const trodden = (x, y) => ways.reduce((d, way) => Math.min(d, way.far(x, y) - way.width / 2), 1e9);
    const [low, mid, crown, stone] = colours.map(rgb),
        [patch, road, blue, shade, white] = [patches, dirt, ...sky].map(rgb),
        [dark, shine] = [
            [28, 18, 16],
            [255, 250, 222],
        ];
    const data = new Float32Array(wide * tall * 3);
    const last = new Float32Array(wide).fill(-1e4),
        owners = new Array(wide);
    for (let r = 0; r < tall; r++)
        for (let c = 0; c < wide; c++) {
            const [x, y, at] = [c / 2, r / 2, (r * wide + c) * 3];
            let colour;
            const paint = (to, share, k = 1) => (colour = colour.map((value, i) => value + (to[i] * k - value) * share));
            const [inside, isle] = land(x, y);
            if (inside > 0) {
                [last[c], owners[c]] = [y, isle];
                const cover = clouds(x / 105, y / 76, seed + 31, 3);
                colour = low;
                paint(mid, step(0.36, 0.46, cover));
                paint(crown, step(0.54, 0.62, cover));
                paint(patch, step(0.57, 0.62, clouds(x / 84, y / 60, seed + 21, 3)) * 0.8);
                for (const way of ways) {
                    const from = way.far(x, y),
                        e = from - way.width / 2 + (noise(x / 13, y / 10, seed + 13) - 0.5) * way.width * 0.36;
                    if (e < 0)
                        paint(road, 0.94, Math.abs(from - way.width * 0.2) < 1.4 && noise(x / 22, y / 22, 3) > 0.42 ? 0.88 : 1);
                    else if (e < 2.6) paint(dark, 0.26);
                }
                if (inside < 5) paint(shine, 0.45);
                if (inside < 1.4) paint(dark, 0.8);
            } else {
                const under = owners[c],
                    deep = y - last[c];
                const k = under ? clamp(1 - (Math.abs(x - under.x) / (under.wide / 2)) ** 2.2) : 0;
                const most = under
                    ? under.under *
                      k ** 0.7 *
                      (0.34 + 0.5 * clouds(x / 46, under.y, seed + 8, 2) + 0.42 * noise(x / 13, under.y, seed + 9))
                    : 0;
                if (deep < most) {
                    const facet = noise(x / 15 + deep / 90, deep / 52, seed + 12),
                        crack = Math.abs(noise(x / 10 + noise(x / 30, deep / 18, 2) * 1.4, deep / 60, seed + 16) - 0.5);
                    const tone =
                        (facet > 0.6 ? 1.14 : facet < 0.38 ? 0.82 : 1) *
                        (crack < 0.024 ? 0.55 : 1) *
                        (1.12 - (0.34 * (x - under.x)) / under.wide - (0.34 * deep) / under.under);
                    colour = stone.map((value) => value * tone);
                    paint(shade, 0.5 * step(0.45, 1, deep / under.under));
                    if (deep < 2 || most - deep < 1.6) paint(dark, 0.75);
                } else {
                    // Banks of cloud, each with a bright upper edge and a shaded foot; isles throw a soft shadow on them.
                    const billow = (a, b) => clouds(a / 150 + clouds(a / 60, b / 40, seed + 60, 2) * 0.5, b / 74, seed + 50, 4);
                    const here = billow(x, y),
                        lit = here - billow(x - 5, y - 9);
                    colour = blue;
                    paint(shade, step(0.34, 0.4, here));
                    paint(white, step(0.43, 0.5, here) * 0.75);
                    paint(white, step(0.54, 0.6, here));
                    paint(shade, clamp(-lit * 9, 0, 0.7));
                    paint(blue, 0.4 * step(-12, 26, land(x - 34, y - 150)[0]), 0.86);
                }
            }
            for (let k = 0; k < 3; k++) data[at + k] = colour[k];
        }
    return { image: halved(data, w, h), wet, trodden, lift: (x, y) => (wet(x, y) > 0 ? y : undefined), slope: () => 0 };
}
