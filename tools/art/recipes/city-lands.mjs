// The land round a city, on which its lords' castles stand: plains, a shore, snow, yellow earth, mountains or the south. And its
// farms and silver mines.

import { darker, lighter } from '../lib/palette.mjs';
import { group, line, path, picture } from '../lib/svg.mjs';
import { strands } from './heroes-brush.mjs';
import { thing } from './land-maps.mjs';
import { noise } from './land-pixels.mjs';
import { relief } from './land-relief.mjs';
import { clear, cloudShadows, grow, mood, scatter, standing, strew } from './land.mjs';

// Lanes between the places, which lie in slanting rows: `a` counts them to the lower right, `b` to the lower left.
const lane = ([x, y, wide, right, left], [from, to], bends) => ({
    points: [0, 0.2, 0.4, 0.6, 0.8, 1].map((t, i) => {
        const [a, b] = [0, 1].map((k) => from[k] + (to[k] - from[k]) * t + bends[i % 3]);
        return [x + wide * (a - b), y + right * a + left * b];
    }),
    width: 14,
});
const toCastles = [
    [[-3.4, 0.5], [4, 0.5]],
    [[0.5, -3.2], [0.5, 4.4]],
    [[-3, 2.5], [3.4, 2.5]],
    [[1.5, -3], [1.5, 0.5]],
];

/** Rails on their sleepers. */
const rails = ({ points }) => {
    const steps = points.slice(1).flatMap(([x, y], i) => {
        const [a, b] = points[i];
        const count = Math.round(Math.hypot(x - a, y - b) / 7);
        return Array.from({ length: count }, (_, k) => [a + ((x - a) * k) / count, b + ((y - b) * k) / count]);
    });
    const side = (by) => `M${points.map(([x, y]) => `${x} ${y + by}`).join('L')}`;
    return [
        steps.map(([x, y]) => line(x - 2, y - 5, x + 2, y + 5, { stroke: '#4a3220', strokeWidth: 2.6 })),
        path(side(-3) + side(3), { fill: 'none', stroke: '#2a2622', strokeWidth: 2.4 }),
        path(side(-3.6) + side(2.4), { fill: 'none', stroke: '#b4bcc4', strokeWidth: 1 }),
    ];
};

/**
 * `spots` are the places; `first` is one of them, with the way to its neighbours: across, and down to the right and to the left.
 * `land` is what `relief` makes of it, `trees` { kinds, count, size, open }; `sights` stand on it as in land-maps.mjs. Where there are
 * mines, the lanes are `railed`.
 */
export function cityLand({
    w = 960,
    h = 640,
    spots,
    first = [602, 319, 110, 56, 55],
    lanes = toCastles,
    railed,
    land,
    trees,
    sights = [],
    sky = {},
    seed = 1,
}) {
    const roads = lanes.map((ends) => lane(first, ends, railed ? [0, 0, 0] : [0, 0.07, -0.06]));
    const base = relief({ w, h, seed, roads, keep: spots.map(([x, y]) => [x - 70, y - 56, 140, 96]), ...land });
    const free = (x, y) =>
        base.lift(x, y) !== undefined &&
        base.wet(x, y) > 12 &&
        base.trodden(x, y) > 9 &&
        base.slope(x, y) < 0.9 &&
        !spots.some(([a, b]) => Math.abs(x - a) / 104 + Math.abs(y - b + 4) / 62 < 1);
    const lifted = (places) => places.map(([x, y, k]) => [x, base.lift(x, y), k]);
    const tufts = lifted(
        scatter(
            w,
            h,
            520,
            (x, y) => base.wet(x, y) > 14 && base.trodden(x, y) > 5 && base.slope(x, y) < 0.5 && base.lift(x, y) !== undefined,
            seed + 5,
        ),
    );
    const blades = (from, colour) =>
        strands(
            tufts
                .filter((_, i) => i % 2 === from)
                .flatMap(([x, y, k]) =>
                    [-1, 0, 1].map((way) => [
                        [
                            [x + way * 2, y],
                            [x + way * 3, y - 3 - k * 2],
                            [x + way * 5, y - 4 - k * 4],
                        ],
                        1.7,
                    ]),
                ),
            { fill: colour, opacity: 0.7 },
        );
    const kindOf = (x, y, k) =>
        trees.kinds[Math.floor(noise(x / 90, y / 90, seed) * 0.999 * trees.kinds.length + k * 0.4) % trees.kinds.length];
    const scene = [
        base.image,
        blades(0, darker(land.colours[0], 0.3)),
        blades(1, lighter(land.colours[0], 0.2)),
        railed && roads.map(rails),
        standing([
            ...strew(lifted(scatter(w, h, 46, free, seed + 6)), 17, { colour: land.colours[3] }),
            ...grow(
                lifted(
                    scatter(
                        w,
                        h,
                        trees.count,
                        (x, y) => free(x, y) && noise(x / 80, y / 64, seed + 40) > (trees.open ?? 0.4),
                        seed + 1,
                    ),
                ),
                trees.size ?? 34,
                kindOf,
            ),
            ...sights.map(thing),
        ]),
    ];
    return picture(w, h, [group(scene, { filter: clear() }), cloudShadows(w, h, seed), mood(w, h, { rim: 0.3, ...sky })]);
}
