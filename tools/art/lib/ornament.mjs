// Ornaments of the old kingdoms: key fret, cloud scroll, corner pieces, nails.

import { circle, clip, group, mirrored, path, placed, radial, rect } from './svg.mjs';
import { bronze } from './palette.mjs';

/** A running key fret from (x, y) to the right, `size` high, as a stroked line. */
export function fret(x, y, width, size, { colour = bronze.bright, weight = size / 9, opacity } = {}) {
    const unit = size * 1.25;
    const count = Math.max(1, Math.round(width / unit));
    const u = width / count;
    const s = size;
    const one = `v${-s}h${u * 0.8}v${s * 0.76}h${-u * 0.48}v${-s * 0.42}h${u * 0.2}`; // a squared spiral
    const cells = Array.from(
        { length: count },
        (_, i) =>
            `M${(x + i * u + u * 0.08).toFixed(2)} ${y + s}${one}` + `M${(x + i * u + u * 0.88).toFixed(2)} ${y + s}h${u * 0.2}`,
    ).join('');
    return group(path(cells, { fill: 'none', stroke: colour, strokeWidth: weight, strokeLinecap: 'square' }), {
        opacity,
        clipPath: clip(rect(x, y - weight, width, s + 2 * weight)),
    });
}

/** An auspicious cloud: three curls on a tail, about 100 x 50 at scale 1, its middle at (x, y). */
export function cloud(x, y, { scale = 1, flip = false, colour = bronze.bright, weight = 4, fill = 'none', opacity } = {}) {
    const curls =
        'M-48 20C-30 22-12 21 4 20C30 20 48 17 46 3C44-9 28-10 25 0C23 8 33 11 35 4M27-5C28-24 4-30-4-16C-11-4 3 7 10-2C14-9 4-13 2-7M-5-14C-20-24-36-10-28 0C-22 8-11 2-15-4M-29-3C-40-2-44 8-36 12';
    return placed(
        x,
        y,
        [
            fill !== 'none' &&
                path(
                    'M-48 20C-30 22-12 21 4 20C30 20 48 17 46 3C44-7 34-9 27-5C28-24 4-30-4-16C-20-24-32-14-29-3C-40-2-46 12-48 20Z',
                    { fill },
                ),
            path(curls, { fill: 'none', stroke: colour, strokeWidth: weight, strokeLinecap: 'round', strokeLinejoin: 'round' }),
        ],
        { scale, flip, opacity },
    );
}

/** The metal corner of a frame, for the upper left; `size` is its length along the edges. */
export function corner(x, y, size, { fill, turn = 0 } = {}) {
    const s = size / 40;
    const d = 'M0 0H40L35 7H28C25 7 23 9 23 12H28V17H17V28H12V23C9 23 7 25 7 28V35L0 40Z';
    return placed(x, y, path(d, { fill }), { scale: s, turn });
}

/** The same corner piece in all four corners of a box. */
export const corners = (x, y, w, h, size, look) => [
    corner(x, y, size, look),
    corner(x + w, y, size, { ...look, turn: 90 }),
    corner(x + w, y + h, size, { ...look, turn: 180 }),
    corner(x, y + h, size, { ...look, turn: 270 }),
];

/** A round nail head. */
export const nail = (x, y, r, colours = [bronze.bright, bronze.light, bronze.dark]) => [
    circle(x, y + r * 0.25, r * 1.15, { fill: '#000', opacity: 0.45 }),
    circle(x, y, r, { fill: radial(colours, { cx: 0.38, cy: 0.32, r: 0.7 }) }),
];

/** Two curling tendrils that leave (x, y) to the left and right: the sides of titles. */
export function flourish(x, y, gap, { scale = 1, colour = bronze.bright, weight = 2.4, opacity } = {}) {
    const arm = path('M0 0C12 0 18-9 29-9C38-9 40 1 33 3C28 4 26-2 30-4M22 -6C34 5 46 2 62 0L84 0', {
        fill: 'none',
        stroke: colour,
        strokeWidth: weight,
        strokeLinecap: 'round',
    });
    return placed(x, y, mirrored(0, placed(gap / 2 / scale, 0, arm)), { scale, opacity });
}

/** Rays round a point that fade outwards, for shine and victory. */
export function rays(cx, cy, r, { count = 24, colour = '#fff', width = 0.5, opacity } = {}) {
    const step = (2 * Math.PI) / count;
    const d = Array.from({ length: count }, (_, i) => {
        const at = (angle) => `${(cx + Math.cos(angle) * r).toFixed(1)} ${(cy + Math.sin(angle) * r).toFixed(1)}`;
        return `M${cx} ${cy}L${at(i * step)}L${at((i + width) * step)}Z`;
    }).join('');
    return path(d, {
        fill: radial([
            [0, colour, 1],
            [0.4, colour, 0.8],
            [1, colour, 0],
        ]),
        opacity,
    });
}
