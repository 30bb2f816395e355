// The campaign's pages: each a land of its own, with the road on which its armies stand. What lies on a page says its file in pages/.

import { readFileSync } from 'node:fs';
import { silhouette } from '../lib/files.mjs';
import { darker, lighter } from '../lib/palette.mjs';
import { ellipse, group, linear, path, picture, radial, rect } from '../lib/svg.mjs';
import { crossing } from './bridges.mjs';
import { along, chance, smooth, strands } from './heroes-brush.mjs';
import { weather } from './land-maps.mjs';
import { noise } from './land-pixels.mjs';
import { relief } from './land-relief.mjs';
import { clear, cloudShadows, grow, mood, scatter, standing, strew } from './land.mjs';
import { country, meadows, room, roomBeside } from './pages/country.mjs';
import { inPeace, ourBanners, war } from './pages/sights.mjs';

const [w, h] = [960, 1280];
const roads = readFileSync(new URL('../../tables/campaign_roads.txt', import.meta.url), 'utf8');

// The foes' colours, as the game dyes their men.
const [yellow, black, white] = ['#f0b81e', '#4a4252', '#f2eee2'];
const foes = [yellow, black, white, yellow, black, yellow, white, black, yellow, white, yellow, yellow, white, black, white, white, black];

/** The road of a map: all its points, and those where an army stands. */
export function roadOf(map) {
    const words = roads
        .split('\n')
        .filter((line) => line.startsWith(`${map} |`))
        .flatMap((line) => line.split('|')[1].trim().split(/\s+/));
    const point = (word) => word.replace(/[()]/g, '').split(',').map(Number);
    return { points: words.map(point), armies: words.filter((word) => word[0] !== '(').map(point) };
}

/** Where a road crosses water: the places on both banks. */
function fords(points, wet) {
    const found = [];
    let from,
        deepest = 0;
    for (const [x, y] of along(points, 24)) {
        const shore = wet(x, y);
        if (shore < 6 && x >= 0 && x <= w) {
            from ??= [x, y];
            deepest = Math.min(deepest, shore);
        } else if (from) {
            if (deepest < -8) found.push([from, [x, y]]);
            [from, deepest] = [undefined, 0];
        }
    }
    if (from && deepest < -8) found.push([from, points.at(-1)]); // to a gate that stands in the water
    return found;
}

/** What feet have worn into the land between the road and the places beside it, where no water and no slope is in their way. */
function footpaths(road, places, land) {
    const stops = [...along(road, 16)];
    return places.flatMap(([x, y], i) => {
        const far = ([a, b]) => Math.hypot(a - x, b - y);
        const [a, b] = stops.reduce((nearest, stop) => (far(stop) < far(nearest) ? stop : nearest));
        const bend = i % 2 ? 0.22 : -0.22;
        const way = Array.from({ length: 13 }, (_, k) => {
            const t = k / 12,
                out = 4 * t * (1 - t) * bend;
            return [x + (a - x) * t - (b - y) * out, y + 22 * (1 - t) + (b - y) * t + (a - x) * out];
        });
        const isEasy = way.every(([c, d]) => land.wet(c, d) > 8 && land.slope(c, d) < 0.4 && land.lift(c, d) !== undefined);
        return isEasy && far([a, b]) < 190 ? [way.map(([c, d]) => [c, land.lift(c, d)])] : [];
    });
}
const worn = (trails, soil) => {
    const lines = trails.map((way) => `M${way.map((point) => point.map((value) => value.toFixed(1)).join(' ')).join('L')}`).join('');
    const look = { fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round' };
    return [
        path(lines, { ...look, stroke: darker(soil, 0.35), strokeWidth: 9, opacity: 0.35 }),
        path(lines, { ...look, stroke: soil, strokeWidth: 6.5, opacity: 0.75 }),
        path(lines, { ...look, stroke: darker(soil, 0.3), strokeWidth: 1.2, opacity: 0.5, strokeDasharray: '9 12' }),
    ];
};

/**
 * A page. `land` goes to `relief`; `path` is the road's width and `crossing` what leads it over water. `trees`: { kinds, count, size }.
 * `sights(land)` gives what stands on it, as [y, shapes].
 * `bare`: boxes [x, y, width, height] without trees. `beside`: what lies here and there beside the road, from pages/country.mjs.
 * `dusk` is the colour of a dark hour, `lights()` gives shapes that shine into it.
 */
export const page = (look) => draw(look);

/** The same page once it has been won: in clear daylight, with trees in blossom. The game lets people walk on its road. */
export const pageInPeace = ({ land, trees = {}, sky = {}, dusk, lights, over, ...look }) =>
    inPeace(() =>
        draw({
            ...look,
            land: { ...land, ditches: [], waters: land.watersInPeace ?? land.waters },
            trees: {
                ...trees,
                kinds: trees.kinds?.map((tree) => (tree.kind === 'bare' && over !== 'snow' ? { leaf: 'peach' } : tree)),
            },
            sky: { ...sky, rim: (sky.rim ?? 0.34) * 0.7 },
            over: over === 'snow' && over,
        }),
    );

/** The banners on that page, without the page. */
export function bannersInPeace(look) {
    pageInPeace(look);
    return picture(w, h, group(ourBanners(), { filter: clear() }));
}

/** Where an army camps the grass is trodden away, and its fires have left ashes. */
function burntGround([x, y]) {
    const random = chance(Math.round(x * 7 + y));
    const spot = (turn, far) => [x + Math.cos(turn) * far * 60, y + 6 + Math.sin(turn) * far * 23];
    const bare = (size) => smooth(Array.from({ length: 14 }, (_, i) => spot((i / 14) * 2 * Math.PI, size * random(0.82, 1.1))));
    const fleck = (turn, far, size) =>
        ellipse(...spot(turn, far), size, size * 0.42, { fill: random() < 0.7 ? '#3a2a20' : '#a89c90', opacity: 0.6 });
    return [
        path(bare(1), { fill: '#7a5a34', opacity: 0.26 }),
        path(bare(0.8), { fill: '#5c4028', opacity: 0.2 }),
        Array.from({ length: 14 }, () => fleck(random(0, 2 * Math.PI), random(0.3, 1), random(1.4, 3.6))),
    ];
}

// What the last page has where.
let laidOut;

/**
 * Whose defeat brings peace to a place: cells of 16 pixels, as grey as his number on the road. What stands there turns as a whole.
 * White ones turn when the page is won: they lie far away, or are too great for one army.
 */
export function turns(look) {
    const cell = 16, [wide, high] = [w / cell, h / cell], atLast = 255;
    const reach = 250, great = 190;
    page(look);
    const { armies, places, sights } = laidOut;
    const charges = armies.map(() => 0);
    const far = (army, [x, y]) => Math.hypot(armies[army][0] - x, armies[army][1] - y);
    const nearest = (place, load = 0) => {
        const [best] = armies.map((_, army) => army).sort((a, b) => far(a, place) + load * charges[a] - far(b, place) - load * charges[b]);
        return best;
    };
    const middleOf = (i) => [((i % wide) + 0.5) * cell, (Math.floor(i / wide) + 0.5) * cell];
    const cells = Array.from({ length: wide * high }, (_, i) => {
        const army = nearest(middleOf(i));
        return far(army, middleOf(i)) < reach ? army : atLast;
    });
    // What stands partly behind something else turns with it.
    const taken = new Map();
    const turn = (covered, load = 0) => {
        const before = covered.filter((i) => taken.has(i)).map((i) => taken.get(i));
        const middle = [0, 1].map((k) => covered.reduce((sum, i) => sum + middleOf(i)[k], 0) / covered.length);
        const army = nearest(middle, load);
        const isGreat = covered.length > great || far(army, middle) > 1.5 * reach;
        if (!isGreat && !before.length) charges[army]++;
        for (const i of covered) if (!taken.has(i)) taken.set(i, before.length ? before[before.length >> 1] : isGreat ? atLast : army);
    };
    const within = ([x, y], [left, top, right, bottom]) =>
        cells.flatMap((_, i) => {
            const [a, b] = middleOf(i);
            return a > x + left && a < x + right && b > y + top && b < y + bottom ? [i] : [];
        });
    const shapes = sights().map((_, sight) => {
        const shape = silhouette(picture(w, h, sights()[sight][1]), wide); // each has paints of its own
        const isThere = (i) => [-wide - 1, -wide, -wide + 1, -1, 0, 1, wide - 1, wide, wide + 1].some((by) => shape[i + by] > 150);
        return shape.flatMap((_, i) => (isThere(i) ? [i] : []));
    });
    for (const { points, width = 40 } of look.land.ditches ?? [])
        turn(cells.flatMap((_, i) => (points.some(([x, y]) => Math.hypot(middleOf(i)[0] - x, middleOf(i)[1] - y) < width + 50) ? [i] : [])));
    for (const covered of shapes.filter(({ length }) => length).sort((a, b) => b.length - a.length)) turn(covered, 50);
    for (const place of places.wide) turn(within(place, [-88, -76, 88, 52]));
    for (const place of places.flat) turn(within(place, [-72, -62, 72, 40]));
    for (const [i, army] of taken) cells[i] = army;
    const grey = (value) => `#${value.toString(16).padStart(2, '0').repeat(3)}`;
    return picture(wide, high, cells.map((value, i) => rect(i % wide, Math.floor(i / wide), 1, 1, { fill: grey(value), 'shape-rendering': 'crispEdges' })));
}

function draw({ map, land, trees = {}, sights = () => [], bare = [], sky = {}, dusk, lights, over, beside = [] }) {
    const { points, armies } = roadOf(map);
    const keep = armies.map(([x, y]) => [x - 46, y - 68, 92, 120]); // a marker, its name and its stars
    const base = (land.from ?? relief)({
        w,
        h,
        seed: map + 1,
        keep,
        ...land,
        roads: [{ points, width: land.path ?? 26 }, ...(land.roads ?? [])],
    });
    const isSeen = (x, y) => !keep.some(([a, b, wide, tall]) => x > a - 8 && x < a + wide + 8 && y > b && y < b + tall + 24);
    const free = (x, y) => {
        const foot = base.lift(x, y); // on the picture
        return (
            foot < y + 12 && // neither hidden nor in a gorge
            base.wet(x, y) > 12 &&
            base.trodden(x, y) > 12 &&
            base.slope(x, y) < 0.9 &&
            !keep.some(([a, b, wide, tall]) => x > a - 14 && x < a + wide + 14 && foot > b - 2 && foot < b + tall + 40) &&
            !bare.some(([a, b, wide, tall]) => x > a && x < a + wide && foot > b && foot < b + tall)
        );
    };
    const lifted = (spots) => spots.map(([x, y, k]) => [x, base.lift(x, y), k]);
    const kinds = trees.kinds ?? [{ kind: 'round' }, { kind: 'pine', leaf: 'dark' }];
    const look = (x, y, k) => kinds[Math.floor(noise(x / 90, y / 90, map) * 0.999 * kinds.length + k * 0.4) % kinds.length];
    const places = beside.length ? roomBeside(w, h, map, base, free, bare) : { wide: [], flat: [] };
    laidOut = { armies, places, sights: () => sights(base).filter(Boolean) };
    const isTaken = (x, y) => places.wide.some(([a, b]) => Math.abs(a - x) < room[0] + 8 && Math.abs(b - y) < room[1] + 8);
    const grown = (x, y) => free(x, y) && !isTaken(x, y) && noise(x / 80, y / 64, map + 40) > (trees.open ?? 0.42);
    // Grass and stones stand together where the soil suits them: strewn evenly they would be a wallpaper.
    const isMeadow = (x, y) => base.wet(x, y) > 14 && base.trodden(x, y) > 5 && base.slope(x, y) < 0.5 && base.lift(x, y) !== undefined;
    const clumps = scatter(w, h, 420, (x, y) => isMeadow(x, y) && noise(x / 90, y / 70, map + 71) > 0.56, map + 70);
    const tufts = clumps.flatMap(([x, y, k], clump) =>
        Array.from({ length: 3 + Math.round(k * 7) }, (_, i) => [x + Math.cos(i * 2.4 + clump) * 7 * Math.sqrt(i), y + Math.sin(i * 2.4 + clump) * 3.4 * Math.sqrt(i), 1 - i / 10]),
    ).filter(([x, y]) => isMeadow(x, y));
    const stony = (x, y) => free(x, y) && noise(x / 70, y / 56, map + 72) > 0.64;
    const blades = (from, colour) => {
        const grass = tufts
            .filter((_, i) => i % 2 === from)
            .flatMap(([x, y, k]) => {
                const [foot, tall] = [base.lift(x, y), 5 + k * 6];
                return [-1, 0, 1].map((way) => [
                    [
                        [x + way * 1.6, foot],
                        [x + way * 2.6, foot - tall * 0.6],
                        [x + way * 5, foot - tall * (way ? 0.8 : 1.1)],
                    ],
                    2.2,
                ]);
            });
        return strands(grass, { fill: colour, opacity: 0.75 });
    };
    const trails = footpaths(points, [...places.wide, ...places.flat], base);
    const waves = lifted(scatter(w, h, 500, (x, y) => base.wet(x, y) < -14 && base.lift(x, y) !== undefined, map + 90)).map(
        ([x, y, k]) => {
            const long = 7 + k * 9;
            return [
                [
                    [x - long, y],
                    [x - long * 0.5, y - 2.4],
                    [x, y],
                    [x + long * 0.5, y - 2.4],
                    [x + long, y],
                ],
                2.2,
            ];
        },
    );
    const bridges = fords(points, base.wet).map(([from, to]) =>
        typeof land.crossing === 'function' ? land.crossing(from, to) : crossing(from, to, land.crossing),
    );
    // Both sides lie in the shadow of a fold: maps stand side by side while a finger turns them.
    const fold = 18,
        shade = [
            [0, '#160d06', 0.85],
            [0.25, '#160d06', 0.4],
            [1, '#160d06', 0],
        ];
    const scene = [
        base.image,
        waves.length > 0 && strands(waves, { fill: '#f2f8f6', opacity: 0.5 }),
        trails.length > 0 && worn(trails, land.dirt ?? '#d2a870'),
        war(armies.map(burntGround)),
        meadows(lifted(places.flat), land.colours[1], beside.includes('farm'), isSeen),
        blades(0, darker(land.tufts ?? land.colours[0], 0.3)),
        blades(1, lighter(land.tufts ?? land.colours[0], 0.2)),
        standing([
            ...bridges,
            ...strew(lifted(scatter(w, h, 3 * (land.rocks ?? 60), stony, map + 6)), 18, { colour: land.colours[3] }),
            ...grow(lifted(scatter(w, h, trees.count ?? 500, grown, map + 1)), trees.size ?? 34, look),
            ...sights(base),
            ...country(lifted(places.wide), beside, { kinds, water: land.water?.[0], stone: land.colours[3], foe: foes[map] }),
        ]),
    ];
    return picture(w, h, [
        group(scene, { filter: clear() }),
        !dusk && cloudShadows(w, h, map),
        mood(w, h, sky),
        dusk && rect(0, 0, w, h, { fill: dusk, style: 'mix-blend-mode:multiply' }),
        lights && group(lights(), { style: 'mix-blend-mode:screen' }),
        over && weather(w, h, over),
        rect(0, 0, fold, h, { fill: linear(shade, 0) }),
        rect(w - fold, 0, fold, h, { fill: linear(shade, 180) }),
    ]);
}
