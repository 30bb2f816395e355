// The ink round people and things in the round: a line wherever one thing ends before another, as round the houses of the town.

const brown = [44, 26, 18];

/**
 * Draws ink on pixels of which `owner` says what they show, and `depth` how near it is. `width` is that of a line; `gap` is how much
 * nearer a part must be to stand out from others of the same thing.
 */
export function drawLines(colour, { owner, depth }, w, h, width, gap = 9) {
    const ink = new Float32Array(w * h);
    const dot = (x, y, r) => {
        const far = Math.ceil(r + 0.5);
        for (let py = Math.max(0, Math.floor(y - far)); py <= Math.min(h - 1, y + far); py++)
            for (let px = Math.max(0, Math.floor(x - far)); px <= Math.min(w - 1, x + far); px++)
                ink[py * w + px] = Math.max(ink[py * w + px], Math.min(1, r + 0.5 - Math.hypot(px - x, py - y)));
    };
    // thicker below and to the right of what is nearer, where the sun doesn't come
    const between = (a, b, x, y) => {
        const step = depth[a] - depth[b],
            far = Math.abs(step);
        if (owner[a] === owner[b] && far < gap) return;
        dot(x, y, width * (step > 0 ? 0.625 : 0.425) * (far > 5 ? 1 : 0.6));
    };
    for (let y = 0; y < h; y++)
        for (let x = 0; x < w; x++) {
            const at = y * w + x;
            if (x + 1 < w) between(at, at + 1, x + 0.5, y);
            if (y + 1 < h) between(at, at + w, x, y + 0.5);
        }
    for (let at = 0; at < w * h; at++) {
        if (!ink[at]) continue;
        const had = colour[at * 4 + 3] * (1 - ink[at]),
            all = had + ink[at];
        for (let k = 0; k < 3; k++) colour[at * 4 + k] = (colour[at * 4 + k] * had + brown[k] * ink[at]) / all;
        colour[at * 4 + 3] = all;
    }
}
