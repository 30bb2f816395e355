// Brush and ink: smooth outlines, strokes that swell and taper, seeded chance. What portraits, gear and landscapes draw with.

import { element, filter, path } from '../lib/svg.mjs';

export const ink = '#1c1210';

/** Chance that is the same on every run. */
export function chance(seed = 1) {
    let state = (seed * 2654435761) >>> 0 || 1;
    return (from = 0, to = 1) => {
        state ^= state << 13;
        state >>>= 0;
        state ^= state >>> 17;
        state ^= state << 5;
        state >>>= 0;
        return from + (state / 4294967296) * (to - from);
    };
}

const n = (value) => value.toFixed(1);

/** A smooth line through points [x, y], closed or open, as path data. */
export function smooth(points, closed = true) {
    const count = points.length;
    const at = (i) => (closed ? points[(i + count) % count] : points[Math.max(0, Math.min(count - 1, i))]);
    let d = `M${n(points[0][0])} ${n(points[0][1])}`;
    for (let i = 0; i < (closed ? count : count - 1); i++) {
        const [a, b, c, e] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
        d += `C${n(b[0] + (c[0] - a[0]) / 6)} ${n(b[1] + (c[1] - a[1]) / 6)} ${n(c[0] - (e[0] - b[0]) / 6)} ${n(c[1] - (e[1] - b[1]) / 6)} ${n(c[0])} ${n(c[1])}`;
    }
    return closed ? `${d}Z` : d;
}

/** Points along a smooth line, `steps` for each piece. */
export function along(points, steps = 6) {
    const at = (i) => points[Math.max(0, Math.min(points.length - 1, i))];
    const result = [];
    for (let i = 0; i < points.length - 1; i++) {
        const [a, b, c, e] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
        for (let s = 0; s < steps; s++) {
            const t = s / steps;
            result.push(
                [0, 1].map(
                    (k) =>
                        0.5 *
                        (2 * b[k] +
                            (c[k] - a[k]) * t +
                            (2 * a[k] - 5 * b[k] + 4 * c[k] - e[k]) * t * t +
                            (3 * b[k] - a[k] - 3 * c[k] + e[k]) * t ** 3),
                ),
            );
        }
    }
    return [...result, at(points.length - 1)];
}

const widthAt = (widths, t) => {
    if (typeof widths === 'function') return widths(t);
    const place = t * (widths.length - 1);
    const i = Math.min(widths.length - 2, Math.floor(place));
    return widths[i] + (widths[i + 1] - widths[i]) * (place - i);
};

/** The outline of a band along points whose width follows `widths`: a list of widths or a function of 0..1. */
export function ribbon(points, widths, steps = 6) {
    const line = along(points, steps);
    const sides = [[], []];
    line.forEach(([x, y], i) => {
        const [a, b] = [line[Math.max(0, i - 1)], line[Math.min(line.length - 1, i + 1)]];
        const far = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
        const half = widthAt(widths, i / (line.length - 1)) / 2;
        sides[0].push(`${n(x - ((b[1] - a[1]) / far) * half)} ${n(y + ((b[0] - a[0]) / far) * half)}`);
        sides[1].unshift(`${n(x + ((b[1] - a[1]) / far) * half)} ${n(y - ((b[0] - a[0]) / far) * half)}`);
    });
    return `M${[...sides[0], ...sides[1]].join('L')}Z`;
}

/** An ink stroke: thin, full, thin. `press` says where it is widest. */
export const stroke = (points, width, { colour = ink, opacity, press = 0.4, steps = 5, ends = 0.12 } = {}) =>
    path(
        ribbon(points, (t) => width * (ends + (1 - ends) * Math.sin(Math.PI * t ** (Math.log(0.5) / Math.log(press)))), steps),
        { fill: colour, opacity },
    );

/** Many strokes in one path, for hair, fur and grass: a list of [points, width]. */
export const strands = (list, look) =>
    path(
        list
            .map(([points, width]) => ribbon(points, (t) => width * (0.15 + 0.85 * Math.sin(Math.PI * (0.15 + t * 0.85))), 4))
            .join(''),
        look,
    );

/** Spots between a and b. */
export const between = (a, b, t) => a.map((value, i) => value + (b[i] - value) * t);

/**
 * Gives a flat shape a soft roundness: light from the upper left, shade on the other side. Looks alike at every scale. The larger `hard`
 * is, the shorter are the edges of light and shade.
 */
export const round = (size, { shade = 0.55, light = 0.4, glint = '#fff4dc', dark = '#1a0d0a', hard } = {}) =>
    filter(
        [
            element('feGaussianBlur', { in: 'SourceAlpha', stdDeviation: size, result: 'soft' }),
            hard &&
                element(
                    'feComponentTransfer',
                    { in: 'soft', result: 'soft' },
                    element('feFuncA', { type: 'linear', slope: hard, intercept: (1 - hard) / 2 }),
                ),
            element('feOffset', { in: 'soft', dx: -size * 0.8, dy: -size * 0.9, result: 'up' }),
            element('feOffset', { in: 'soft', dx: size * 0.7, dy: size * 0.8, result: 'down' }),
            element('feFlood', { floodColor: dark, floodOpacity: shade }),
            element('feComposite', { in2: 'SourceAlpha', operator: 'in' }),
            element('feComposite', { in2: 'up', operator: 'out', result: 'shade' }),
            element('feFlood', { floodColor: glint, floodOpacity: light }),
            element('feComposite', { in2: 'SourceAlpha', operator: 'in' }),
            element('feComposite', { in2: 'down', operator: 'out', result: 'light' }),
            element(
                'feMerge',
                {},
                ['SourceGraphic', 'shade', 'light'].map((name) => element('feMergeNode', { in: name })),
            ),
        ],
        0.1,
    );
