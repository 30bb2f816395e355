// Where whole armies meet, seen from above: they come from the lower left and the upper right, so that only the two other corners
// are free for woods and houses. What lies between them is flat enough to march on: earth, a road, low hills.

import { ellipse, group, picture, radial } from '../lib/svg.mjs';
import { darker } from '../lib/palette.mjs';
import { chance } from './heroes-brush.mjs';
import { clear, cloudShadows, ground, grow, mood, scatter, standing, strew } from './land.mjs';
import { thing } from './land-maps.mjs';

const [w, h] = [960, 640];

/** How far a spot lies within the upper left or the lower right corner, below 0 where armies march. */
const corner = (x, y) => Math.max(1 - x / 350 - y / 250, (x - 690) / 270 + (y - 400) / 240 - 1);

/** Ground that many feet or a fire have left bare, with a soft edge. */
const bare = (colour, seed, many = 16) => {
    const random = chance(seed);
    return Array.from({ length: many }, () => {
        const t = random(0.05, 0.95),
            [x, y] = [120 + t * 740 + random(-150, 150), 110 + t * 460 + random(-90, 90)];
        return ellipse(x, y, random(50, 150), random(16, 44), {
            fill: radial([
                [0, colour, 0.42],
                [0.6, colour, 0.26],
                [1, colour, 0],
            ]),
        });
    });
};

/**
 * The field of a battle between teams. `tone` is the colour of bare earth and of the `road`; `trees` stand in the corners, where
 * `things` leave room: these are [name, x, y, scale, look] as on the maps.
 */
export function fieldFromAbove({
    seed,
    colours,
    patches,
    tone,
    road,
    top = 0,
    trees,
    stones = 40,
    things = [],
    turf,
    waters = [],
    light = {},
}) {
    const base = ground({
        w,
        h,
        seed,
        size: 170,
        colours,
        patches,
        waters,
        hills: 0.72,
        roads: [{ points: road, width: 38, colour: tone }],
    });
    const free = (x, y) => corner(x, y) > 0 && y > top + 26 && base.wet(x, y) > 16 && base.trodden(x, y) > 14;
    const room = (x, y) =>
        free(x, y) && !things.some(([, a, b, s = 1]) => Math.abs(x - a) < 62 * s && y > b - 64 * s && y < b + 34 * s);
    const woods = grow(
        scatter(w, h, 2600, (x, y) => room(x, y) && corner(x, y) > trees.from, seed),
        trees.size ?? 44,
        (x, y, k) => trees.kinds[Math.floor(k * trees.kinds.length)],
    );
    const scene = [
        base.image,
        bare(darker(tone, 0.3), seed),
        thing(['turf', 0, top - 4, 0.62, { w: 1560, h: (h - top) / 0.62 - 20, ...turf }])[1],
        standing([...woods, ...strew(scatter(w, h, stones * 6, room, seed + 3), 20, { colour: colours[3] }), ...things.map(thing)]),
    ];
    return picture(w, h, [
        group(scene, { filter: clear() }),
        cloudShadows(w, h, seed),
        mood(w, h, { rim: 0.42, ...light }),
    ]);
}
