// The land round a city, on which its lords' castles stand: plains, a shore, snow, yellow earth, mountains or the south.

import { darker, lighter } from '../lib/palette.mjs';
import { group, picture } from '../lib/svg.mjs';
import { strands } from './heroes-brush.mjs';
import { thing } from './land-maps.mjs';
import { noise } from './land-pixels.mjs';
import { relief } from './land-relief.mjs';
import { clear, cloudShadows, grow, mood, scatter, standing, strew } from './land.mjs';

const [w, h] = [960, 640];

// Lanes between the castles, which stand in slanting rows: `a` counts places to the lower right, `b` to the lower left.
const lane = (from, to) => ({
    points: [0, 0.2, 0.4, 0.6, 0.8, 1].map((t, i) => {
        const [a, b] = [0, 1].map((k) => from[k] + (to[k] - from[k]) * t + [0, 0.07, -0.06][i % 3]);
        return [602 + 110 * (a - b), 319 + 56 * a + 55 * b];
    }),
    width: 14,
});
const lanes = [
    lane([-3.4, 0.5], [4, 0.5]),
    lane([0.5, -3.2], [0.5, 4.4]),
    lane([-3, 2.5], [3.4, 2.5]),
    lane([1.5, -3], [1.5, 0.5]),
];

/**
 * `spots` are the castles' places, `land` what `relief` makes of it. `trees`: { kinds, count, size, open }; `sights` stand on it as in
 * land-maps.mjs.
 */
export function cityLand({ spots, land, trees, sights = [], sky = {}, seed = 1 }) {
    const base = relief({ w, h, seed, roads: lanes, keep: spots.map(([x, y]) => [x - 70, y - 56, 140, 96]), ...land });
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
