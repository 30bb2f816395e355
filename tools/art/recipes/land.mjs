// Land seen from above: ground with light and texture, rivers, roads, and what stands on it.

import { darker, lighter } from '../lib/palette.mjs';
import { element, ellipse, filter, linear, path, radial, rect } from '../lib/svg.mjs';
import { mottled } from '../lib/surface.mjs';
import { rock, tree } from './buildings-parts.mjs';
import { along, chance, ink, strands } from './heroes-brush.mjs';
import { clouds, noise, pixels, ridges } from './land-pixels.mjs';

const rgb = (colour) => [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16));
const clamp = (value, low = 0, high = 1) => Math.min(high, Math.max(low, value));
const step = (from, to, value) => {
    const t = clamp((value - from) / (to - from));
    return t * t * (3 - 2 * t);
};

/** How far each spot is from a smooth line through points, as a function of (x, y). */
export function near(points, w, h, cell = 5) {
    const line = along(points, 8);
    const [columns, rows] = [Math.ceil(w / cell) + 2, Math.ceil(h / cell) + 2];
    const field = new Float32Array(columns * rows);
    for (let r = 0; r < rows; r++)
        for (let c = 0; c < columns; c++) {
            const [x, y] = [c * cell, r * cell];
            let best = 1e9;
            for (let i = 1; i < line.length; i++) {
                const [ax, ay] = line[i - 1],
                    bx = line[i][0] - ax,
                    by = line[i][1] - ay;
                const t = clamp(((x - ax) * bx + (y - ay) * by) / (bx * bx + by * by || 1));
                const dx = ax + bx * t - x,
                    dy = ay + by * t - y,
                    d = dx * dx + dy * dy;
                if (d < best) best = d;
            }
            field[r * columns + c] = Math.sqrt(best);
        }
    return (x, y) => {
        const c = clamp(x / cell, 0, columns - 2),
            r = clamp(y / cell, 0, rows - 2),
            ic = Math.floor(c),
            ir = Math.floor(r),
            fc = c - ic,
            fr = r - ir;
        const i = ir * columns + ic;
        const top = field[i] + (field[i + 1] - field[i]) * fc,
            low = field[i + columns] + (field[i + columns + 1] - field[i + columns]) * fc;
        return top + (low - top) * fr;
    };
}

/** How level the land is round `places`, from 0 to 1, without an edge where it begins or where two of them meet. */
export const levelled = (places, width, height) => (x, y) =>
    1 - places.reduce((rough, [a, b]) => rough * step(0.1, 1, Math.hypot((x - a) / width, (y - b) / height)), 1);

/** How light the flagstones are at a spot; they lie like the walls of the houses. */
export function paving(x, y, size = 8) {
    const [a, b] = [(x / 0.9 + y / 0.46) / 2 / size, (y / 0.46 - x / 0.9) / 2 / size];
    const row = Math.floor(b),
        along = a / 1.7 + (row % 2 ? 0.5 : 0);
    const joint = Math.min(b - row, (along - Math.floor(along)) * 1.7);
    return (joint < 0.14 ? 0.82 : 1) + (noise(Math.floor(along) * 7.31, row * 5.17, 5) - 0.5) * 0.2;
}

/**
 * Ground of w x h pixels. `colours`: low, mid, high and rock; `patches` adds a second tint in spots. `waters` and `roads`:
 * { points, width }, roads may be `paved`. Gives { image, wet, trodden }: the last two tell how far a spot is from water and roads.
 */
export function ground({
    w,
    h,
    seed = 1,
    colours,
    patches,
    hills = 1,
    size = 150,
    waters = [],
    roads = [],
    water = ['#3f86a8', '#1f4f74'],
    sand = '#d8c48c',
    dirt = '#c2a06a',
    calm,
}) {
    const flows = waters.map(({ points, width }) => ({ far: near(points, w, h), width }));
    const ways = roads.map(({ points, width, colour, paved }) => ({
        far: near(points, w, h),
        width,
        paved,
        colour: rgb(colour ?? dirt),
    }));
    const wet = (x, y) => {
        let d = 1e9;
        for (const f of flows) d = Math.min(d, f.far(x, y) - f.width / 2);
        return d;
    };
    const joins = (way, x, y) => ways.some((other) => other !== way && other.far(x, y) < other.width / 2 - 5); // no rim there
    const trodden = (x, y) => ways.reduce((d, way) => Math.min(d, way.far(x, y) - way.width / 2), 1e9);
    const [low, mid, high, stone] = colours.map(rgb);
    const patch = patches && rgb(patches),
        [shallow, deep] = water.map(rgb),
        beach = rgb(sand);
    const top = new Float32Array(w * h),
        shore = new Float32Array(w * h);
    for (let y = 0; y < h; y++)
        for (let x = 0; x < w; x++) {
            const rough = ridges(x / size, y / (size * 0.8), seed, 3, 0.25), // sharp ones would look like seams
                soft = clouds((x / size) * 1.1, (y / size) * 1.4, seed + 9, 4);
            const bank = wet(x, y),
                d = bank + (clouds(x / 34, y / 34, seed + 3, 3) - 0.5) * 11; // finer bays look like stitches
            let value = (rough * 0.2 + soft * 0.9) * (0.55 + 0.45 * step(-10, 90, bank));
            if (calm) value *= 1 - 0.7 * calm(x, y);
            shore[y * w + x] = d;
            top[y * w + x] = value;
        }
    const data = Buffer.alloc(w * h * 4);
    for (let y = 0; y < h; y++)
        for (let x = 0; x < w; x++) {
            const i = y * w + x,
                value = top[i];
            const [x2, y2] = [Math.min(w - 1, x + 2), Math.min(h - 1, y + 2)];
            const slope = (value - top[y * w + x2]) * 17 + (value - top[y2 * w + x]) * 22; // above 0 it faces away from the light in the upper left
            const grain = noise(x / 2.3, y / 1.9, seed + 5) - 0.5,
                tuft = noise(x / 6, y / 4.5, seed + 6) - 0.5;
            const d = shore[i];
            let r, g, b;
            if (d < 0) {
                const k = clamp(-d / 34),
                    wave = noise(x / 16 + noise(x / 40, y / 20, 4) * 2, y / 4.5, seed + 7) - 0.5;
                const shine = wave > 0.24 ? (wave - 0.24) * 190 : wave * 14;
                [r, g, b] = [0, 1, 2].map((c) => shallow[c] + (deep[c] - shallow[c]) * k + shine);
                if (d > -3.4) {
                    const foam = 0.75 * (1 + d / 3.4);
                    r += (238 - r) * foam;
                    g += (240 - g) * foam;
                    b += (226 - b) * foam;
                }
            } else {
                const level = clamp((value - 0.32) * 1.7);
                const [from, to, share] = level < 0.5 ? [low, mid, level * 2] : [mid, high, level * 2 - 1];
                [r, g, b] = [0, 1, 2].map((c) => from[c] + (to[c] - from[c]) * share);
                if (patch) {
                    const k = step(0.52, 0.66, clouds(x / 120, y / 90, seed + 21, 3)) * 0.75;
                    r += (patch[0] - r) * k;
                    g += (patch[1] - g) * k;
                    b += (patch[2] - b) * k;
                }
                const bare = step(0.5, 1.5, Math.abs(slope) * hills);
                r += (stone[0] - r) * bare * 0.7;
                g += (stone[1] - g) * bare * 0.7;
                b += (stone[2] - b) * bare * 0.7;
                for (const way of ways) {
                    if (way.paved) {
                        const e = way.far(x, y) - way.width / 2 + tuft * 5;
                        const k = 1 - step(-1.5, 1.5, e);
                        const tone = e > -5 && !joins(way, x, y) ? 0.72 + 0.2 * tuft : paving(x, y);
                        r += (way.colour[0] * tone - r) * k;
                        g += (way.colour[1] * tone - g) * k;
                        b += (way.colour[2] * tone - b) * k;
                        continue;
                    }
                    const e =
                        way.far(x, y) - way.width / 2 + (clouds(x / 40, y / 40, seed + 13, 3) - 0.5) * way.width * 0.6 + tuft * 2;
                    const k = 1 - step(-3, 4, e);
                    if (k > 0) {
                        r += (way.colour[0] - r) * k * 0.88;
                        g += (way.colour[1] - g) * k * 0.88;
                        b += (way.colour[2] - b) * k * 0.88;
                    } else if (e < 9 && !joins(way, x, y)) {
                        const rim = (1 - (e - 4) / 5) * 0.16;
                        r *= 1 - rim;
                        g *= 1 - rim;
                        b *= 1 - rim;
                    }
                }
                if (d < 11) {
                    const k = (1 - d / 11) ** 0.7;
                    r += (beach[0] - r) * k;
                    g += (beach[1] - g) * k;
                    b += (beach[2] - b) * k;
                }
                const light = 1 - clamp(slope * hills, -0.5, 0.6) * 0.7 + grain * 0.1 + tuft * 0.12;
                r *= light;
                g *= light;
                b *= light;
            }
            data[i * 4] = clamp(r, 0, 255);
            data[i * 4 + 1] = clamp(g, 0, 255);
            data[i * 4 + 2] = clamp(b, 0, 255);
            data[i * 4 + 3] = 255;
        }
    return { image: pixels(0, 0, w, h, data), wet, trodden };
}

/** A mountain in ink and colour whose foot, at (x, y), fades into the land. */
export function mountain(x, y, w, h, { colour = '#7f8f78', snow = 0, seed = 1, mist = true, sharp = 1 } = {}) {
    const random = chance(Math.round(x * 3 + y * 17) + seed);
    const tip = [x + random(-0.08, 0.08) * w, y - h];
    const side = (way) => {
        const points = [tip];
        const count = 5;
        for (let i = 1; i <= count; i++) {
            const t = i / count;
            points.push([
                tip[0] + (x + (way * w) / 2 - tip[0]) * t ** (0.92 / sharp) + random(-0.035, 0.035) * w,
                y - h * (1 - t) ** (1.15 * sharp) + (i < count ? random(-0.05, 0.03) * h : 0),
            ]);
        }
        return points;
    };
    const [left, right] = [side(-1), side(1)];
    const ridge = Array.from({ length: 6 }, (_, i) => {
        const t = i / 5;
        return [
            tip[0] + (t * 0.16 + (i % 2 ? 0.055 : -0.03) * (i > 0)) * w * 0.8,
            y - h * (1 - t) + (i ? random(-0.02, 0.02) * h : 0),
        ];
    });
    const d = (points) => points.map(([a, b], i) => `${i ? 'L' : 'M'}${a.toFixed(1)} ${b.toFixed(1)}`).join('');
    const fade = (c, strength = 1) =>
        linear([
            [0, c, strength],
            [0.62, c, strength],
            [1, c, mist ? 0 : strength],
        ]);
    const marks = [];
    for (const [edge, way] of [
        [left, -1],
        [right, 1],
    ])
        for (let i = 0; i < 7; i++) {
            const t = random(0.08, 0.62),
                k = random(0.2, 0.85),
                e = edge[Math.min(4, Math.floor(t * 5))],
                c = ridge[Math.min(4, Math.floor(t * 5))];
            const [sx, sy] = [c[0] + (e[0] - c[0]) * k, c[1] + (e[1] - c[1]) * k];
            marks.push([
                [
                    [sx, sy],
                    [sx + way * w * 0.03, sy + h * 0.08],
                    [sx + way * w * random(0.04, 0.08), sy + h * random(0.14, 0.26)],
                ],
                Math.max(1, w * 0.016),
            ]);
        }
    const cap = snow && [...left.slice(0, 3).reverse(), ...right.slice(0, 3)];
    return [
        path(`${d([...[...left].reverse(), ...right.slice(1)])}Z`, { fill: fade(colour) }),
        path(`${d([...left].reverse())}${d([...ridge]).replace('M', 'L')}Z`, { fill: fade(lighter(colour, 0.3), 0.85) }),
        path(`${d(right)}${d([...ridge].reverse()).replace('M', 'L')}Z`, { fill: fade(darker(colour, 0.42), 0.8) }),
        strands(marks, { fill: darker(colour, 0.65), opacity: 0.55 }),
        cap &&
            path(
                `${d(cap)}${d([
                    [tip[0] + w * 0.12, y - h * (1 - snow * 0.5)],
                    [tip[0] + w * 0.04, y - h * (1 - snow)],
                    [tip[0] - w * 0.04, y - h * (1 - snow * 0.55)],
                    [tip[0] - w * 0.1, y - h * (1 - snow * 0.85)],
                ]).replace('M', 'L')}Z`,
                { fill: linear(['#ffffff', '#dbe8f0'], 0) },
            ),
        path(d([...[...left].reverse(), ...right.slice(1)]), {
            fill: 'none',
            stroke: linear([
                [0, ink, 0.9],
                [0.6, ink, 0.6],
                [1, ink, 0],
            ]),
            strokeWidth: Math.max(1, w * 0.014),
            strokeLinejoin: 'round',
        }),
    ];
}

/** Spots for trees and rocks: `count` tries at random, kept where `fits(x, y)`. */
export function scatter(w, h, count, fits, seed = 1) {
    const random = chance(seed * 31 + 7);
    const spots = [];
    for (let i = 0; i < count; i++) {
        const [x, y] = [random(0, w), random(0, h)];
        if (fits(x, y) && !spots.some(([a, b]) => Math.hypot(a - x, (b - y) * 1.6) < 15)) spots.push([x, y, random()]);
    }
    return spots;
}

/** Things that stand on the land, each as [y, shapes]: the nearer hide the farther. */
export const standing = (things) =>
    things
        .filter(Boolean)
        .sort((a, b) => a[0] - b[0])
        .map(([, shapes]) => shapes);

/** A bank of mist, soft and uneven. */
export const haze = (x, y, w, h, { colour = '#f3efe2', opacity = 0.7, seed = 1 } = {}) => [
    ellipse(x, y, w / 2, h / 2, {
        fill: radial([
            [0, colour, opacity],
            [0.5, colour, opacity * 0.7],
            [1, colour, 0],
        ]),
    }),
    ellipse(x + w * (seed % 2 ? 0.2 : -0.2), y + h * 0.12, w * 0.3, h * 0.3, {
        fill: radial([
            [0, colour, opacity * 0.8],
            [1, colour, 0],
        ]),
    }),
];

/** Rich colours and deep shadows, as after rain. */
export const clear = () =>
    filter(
        [
            element('feColorMatrix', { in: 'SourceGraphic', type: 'saturate', values: 1.25, result: 'rich' }),
            element(
                'feComponentTransfer',
                { in: 'rich' },
                ['feFuncR', 'feFuncG', 'feFuncB'].map((name) => element(name, { type: 'gamma', amplitude: 1.1, exponent: 1.25 })),
            ),
        ],
        0,
    );

/** Sun on the land, and the shadows of a few clouds. */
export function cloudShadows(w, h, seed) {
    const random = chance(seed * 5 + 2);
    const spot = (x, y, a, b, colour, opacity) =>
        ellipse(x, y, a, b, {
            fill: radial([
                [0, colour, opacity],
                [0.6, colour, opacity * 0.7],
                [1, colour, 0],
            ]),
        });
    return [0, 1, 2, 3].map((i) => [
        spot(random(0.1, 0.9) * w, ((i + random(0.2, 0.8)) / 4) * h, w * 0.27, h * 0.07, '#fff0b0', 0.2),
        spot(random(0, 1) * w, ((i + random(0, 1)) / 4) * h, random(130, 230), random(34, 58), '#101c2c', 0.26),
    ]);
}

/** A colour over everything and darker rims, to set the hour and the weather. */
export const mood = (w, h, { wash, amount = 0.2, rim = 0.4, cloudy }) => [
    wash && rect(0, 0, w, h, { fill: wash, opacity: amount }),
    cloudy && mottled((l) => rect(0, 0, w, h, l), cloudy, { size: 260, seed: 3, opacity: 0.4 }),
    rect(0, 0, w, h, {
        fill: radial(
            [
                [0, '#150c08', 0],
                [0.62, '#150c08', 0],
                [1, '#150c08', rim],
            ],
            { r: 0.78 },
        ),
    }),
];

export const grow = (spots, size, look) =>
    spots.map(([x, y, k]) => [y, tree(x, y, size * (0.8 + k * 0.4), typeof look === 'function' ? look(x, y, k) : look)]);
export const strew = (spots, size, look) =>
    spots.map(([x, y, k]) => [y, rock(x, y, size * (0.7 + k * 0.7), size * (0.5 + k * 0.6), look)]);
export { clamp, rgb, step };
