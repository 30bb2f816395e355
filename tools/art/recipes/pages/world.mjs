// The map of the world: ranges with their passes, rivers, forests and roads, and the borders of the kingdoms.

import { icon } from '../../lib/icons.mjs';
import { pngAddress } from '../../lib/png.mjs';
import { darker, gold, lighter } from '../../lib/palette.mjs';
import { circle, element, group, line, linear, path, picture, placed, rect } from '../../lib/svg.mjs';
import { crossing } from '../bridges.mjs';
import { along, chance, ink, strands } from '../heroes-brush.mjs';
import { thing } from '../land-maps.mjs';
import { clouds, noise } from '../land-pixels.mjs';
import { relief } from '../land-relief.mjs';
import { clamp, clear, grow, mood, rgb, scatter, standing, step } from '../land.mjs';

const [w, h] = [2048, 1360];

// A range is a chain of peaks, no two alike, in as many rows as it has room for.
const random = chance(21);
const range = (wide, high, points, look, rows = 1) => {
    let gone = wide; // since the last peak
    return along(points, 12).flatMap(([x, y], i, run) => {
        if (i) gone += Math.hypot(x - run[i - 1][0], y - run[i - 1][1]);
        if (gone < wide * 0.44) return [];
        gone = 0;
        return Array.from({ length: rows }, (_, row) => ({
            kind: 'peak',
            points: [[x + (row - (rows - 1) / 2) * wide * 0.7 + random(-0.12, 0.12) * wide, y + random(-0.2, 0.2) * wide]],
            wide: wide * random(0.75, 1.15),
            high: high * random(0.6, 1.15),
            ...look,
        }));
    });
};
const snowy = { rock: '#8c98a8', top: '#f6f9fa' },
    green = { rock: '#7c8c70', top: '#5c9440' },
    grey = { rock: '#94897a', top: '#8ea650' },
    yellow = { rock: '#c08c50', top: '#d4ac5c' };
const hills = [
    // the roof of the world in the west
    range(104, 92, [[60, 40], [110, 260], [80, 470], [140, 620], [70, 830]], snowy, 2),
    range(90, 74, [[260, 60], [330, 230], [300, 400], [320, 540]], snowy),
    range(84, 66, [[60, 900], [130, 980]], grey, 2),
    // the northern border
    range(70, 46, [[400, 270], [600, 190], [800, 150], [960, 60]], yellow),
    range(76, 56, [[1200, 30], [1180, 130], [1175, 240]], grey),
    range(72, 52, [[1640, 70], [1780, 60], [1960, 50]], green),
    // between the capitals
    range(76, 62, [[440, 560], [640, 552], [860, 560], [990, 610]], grey),
    range(74, 60, [[640, 752], [780, 780], [890, 820]], green),
    range(62, 44, [[1270, 812], [1380, 806], [1490, 816]], green),
    range(64, 48, [[640, 1000], [760, 1010], [860, 1000]], green),
    // the south, and its lonely green peaks
    range(78, 58, [[540, 1140], [700, 1175], [860, 1150]], green),
    range(74, 58, [[960, 1140], [1130, 1142], [1300, 1150], [1450, 1140]], green),
    range(78, 60, [[1660, 1000], [1640, 1110], [1530, 1190]], green, 2),
    ...[[300, 1170], [330, 1200], [170, 1130], [120, 1110], [545, 1290], [600, 1310], [660, 1290], [250, 1320]].map((spot) => range(50, 84, [spot], green)),
].flat();

const rivers = [
    // the Yellow River
    { width: 13, points: [[230, 590], [330, 470], [430, 390], [560, 400]] },
    { width: 18, points: [[560, 400], [640, 330], [690, 230], [860, 215], [890, 300], [880, 385], [1000, 405], [1150, 378], [1330, 390]] },
    { width: 24, points: [[1330, 390], [1510, 300], [1680, 250], [1860, 235], [2000, 225]] },
    // the Great River
    { width: 14, points: [[250, 700], [330, 850], [470, 1030], [560, 1070]] },
    { width: 22, points: [[560, 1070], [660, 960], [745, 945], [900, 940], [1100, 930], [1250, 945]] },
    { width: 30, points: [[1250, 945], [1400, 940], [1520, 820], [1660, 790], [1820, 840], [2060, 850]] },
    // what flows into it
    { width: 11, points: [[610, 610], [760, 690], [900, 665], [1010, 790], [1080, 930]] },
    { width: 10, points: [[1080, 1130], [1050, 1020], [1070, 930]] },
    { width: 10, points: [[1150, 620], [1340, 650], [1560, 620], [1760, 640], [1930, 640], [2040, 650]] },
    { width: 14, points: [[700, 1230], [960, 1210], [1120, 1200], [1290, 1310], [1320, 1400]] },
];
const lakes = [
    [[1150, 975], [1180, 985], 44],
    [[1440, 960], [1450, 990], 46],
    [[1700, 830], [1725, 840], 44],
].map(([from, to, width]) => ({ points: [from, to], width }));

const coast = (x, y) =>
    Math.max(
        x -
            (1985 - 150 * step(180, 280, y) * (1 - step(300, 480, y)) - 110 * step(800, 1110, y) - 240 * step(1120, 1300, y)) +
            Math.sin(y / 52) * 24 +
            Math.sin(y / 21) * 11 +
            (noise(x / 40, y / 40, 3) - 0.5) * 26,
        (y - (1338 - 34 * Math.sin(x / 150) + 100 * (1 - step(780, 1010, x)))) * 0.9,
    );

// Where grain grows.
const fields = [
    [1170, 560], [1330, 540], [1480, 400], [1540, 470], [1350, 200], [1480, 260], [1630, 340], [1180, 700], [1400, 690], [1720, 690],
    [1560, 700], [660, 420], [880, 520], [460, 900], [330, 1010], [1040, 860], [1320, 960], [1580, 950], [1720, 900],
];

/**
 * Whose land lies where: a thin line of each kingdom's colour along its border, by a brush that is pressed and lifted, and a wide
 * breath of it inside, as on painted maps. In half the size; how far a spot is from the cities is worked out for every eighth one.
 */
function realms(cities) {
    const cell = 8,
        [columns, rows] = [w / cell + 2, h / cell + 2];
    const colours = ['#2a5cd4', '#178a44', '#d0341e'].map(rgb);
    const bend = (x, y, seed) => (clouds(x / 150, y / 150, seed, 2) - 0.5) * 90;
    const far = [1, 2, 3].map((kingdom) => {
        const own = cities.filter(([id]) => Math.floor(id / 100) === kingdom);
        return Float32Array.from({ length: columns * rows }, (_, i) => {
            const [x, y] = [(i % columns) * cell, Math.floor(i / columns) * cell];
            // Cities side by side share one smooth border.
            const near = own.reduce((sum, [, [a, b]]) => sum + Math.exp(-Math.hypot(x + bend(x, y, 8) - a, y + bend(x, y, 18) - b) / 26), 0);
            return -26 * Math.log(near + 1e-30);
        });
    });
    const at = (field, x, y) => {
        const [c, r] = [clamp(Math.floor(x / cell), 0, columns - 2), clamp(Math.floor(y / cell), 0, rows - 2)],
            [fx, fy, i] = [x / cell - c, y / cell - r, r * columns + c];
        const row = (k) => field[k] * (1 - fx) + field[k + 1] * fx;
        return row(i) * (1 - fy) + row(i + columns) * fy;
    };
    const [wide, high] = [w / 2, h / 2],
        reach = 235;
    const data = Buffer.alloc(wide * high * 4);
    for (let r = 0; r < high; r++)
        for (let c = 0; c < wide; c++) {
            const [x, y] = [c * 2, r * 2];
            const ways = far.map((field) => at(field, x, y));
            const own = ways.indexOf(Math.min(...ways));
            const depth = (x, y) => {
                const [here, ...others] = [own, (own + 1) % 3, (own + 2) % 3].map((k) => at(far[k], x, y));
                return Math.min((Math.min(...others) - here) / 2, reach - here);
            };
            // As wide everywhere, also where the cities on both sides lie far apart.
            const steep = Math.hypot(depth(x + 5, y) - depth(x - 5, y), depth(x, y + 5) - depth(x, y - 5)) / 10;
            const border = depth(x, y) / clamp(steep, 0.25, 1);
            if (border < -2) continue;
            const i = (r * wide + c) * 4;
            const ink = 1 - step(1, 3, border); // between two neighbours
            colours[own].forEach((value, k) => (data[i + k] = value * (1 - 0.45 * ink)));
            const press = clouds(x / 34, y / 34, 27, 2),
                width = 1.5 + 5 * press;
            const line = 0.88 * step(0.36, 0.46, press) * (1 - step(width, width + 2.5, border)),
                inside = 0.05 + 0.25 * (1 - step(2, 70, border));
            data[i + 3] = 255 * step(0, 6, -coast(x, y)) * step(-2, 0, border) * Math.max(line, inside);
        }
    return element('image', { x: 0, y: 0, width: w, height: h, preserveAspectRatio: 'none', href: pngAddress(data, wide, high) });
}

/** The wall against the steppe, with its towers, as a line along points. */
function greatWall(points, lift) {
    const run = along(points, 20).map(([x, y]) => [x, (lift(x, y) ?? y) - 2]);
    const d = (up) => `M${run.map(([x, y]) => `${x.toFixed(1)} ${(y - up).toFixed(1)}`).join('L')}`;
    return [
        path(d(3), { fill: 'none', stroke: ink, strokeWidth: 10, strokeLinejoin: 'round' }),
        path(d(3), { fill: 'none', stroke: '#b8a88a', strokeWidth: 7.6, strokeLinejoin: 'round' }),
        path(d(6), { fill: 'none', stroke: '#e0d4b4', strokeWidth: 2.6, strokeDasharray: '4 3' }),
        run
            .filter((_, i) => i % 9 === 4)
            .map(([x, y]) =>
                placed(x, y, [
                    rect(-8, -19, 16, 21, { fill: '#c4b494', stroke: ink, strokeWidth: 1.4 }),
                    path('M-9 -19V-24H-5V-21H-2V-24H2V-21H5V-24H9V-19Z', { fill: '#e0d4b4', stroke: ink, strokeWidth: 1.2 }),
                    rect(-2.5, -12, 5, 7, { fill: '#3a2418' }),
                ]),
            ),
    ];
}

const camel = (x, y) =>
    icon('camel', x, y, 30, { fill: linear([lighter('#b08a5a', 0.35), darker('#b08a5a', 0.3)]), outline: ink, outlineWidth: 1 });

const compass = () => [
    circle(0, 0, 74, { fill: '#f0dfb4', opacity: 0.55 }),
    circle(0, 0, 74, { fill: 'none', stroke: '#6a4524', strokeWidth: 2.4 }),
    circle(0, 0, 66, { fill: 'none', stroke: '#6a4524', strokeWidth: 1 }),
    [45, 135, 225, 315, 0, 90, 180, 270].map((turn, i) => {
        const tip = i < 4 ? -44 : -64;
        return placed(
            0,
            0,
            [
                path(`M0 ${tip}L9 -9L0 0Z`, { fill: i === 4 ? '#b32a1c' : '#5a3a20' }),
                path(`M0 ${tip}L-9 -9L0 0Z`, { fill: i === 4 ? '#e8694a' : '#d8b070', stroke: '#5a3a20', strokeWidth: 0.8 }),
            ],
            { turn },
        );
    }),
    Array.from({ length: 36 }, (_, i) =>
        placed(0, 0, line(0, -66, 0, i % 3 ? -70 : -74, { stroke: '#6a4524', strokeWidth: 1.2 }), { turn: i * 10 }),
    ),
    circle(0, 0, 6, { fill: gold.light, stroke: ink, strokeWidth: 1.2 }),
];

/** `cities`: their places by number, and those of whatever else stands on the map; `ways`: the roads, in half pixels. All from the bottom left. */
export function world({ cities, ways }) {
    const places = Object.fromEntries(Object.entries(cities).map(([id, [x, y]]) => [id, [x, h - y]]));
    const spots = Object.values(places);
    const roads = ways.map((line) => ({
        points: line.flatMap((x, i) => (i % 2 ? [] : [[x * 2, h - line[i + 1] * 2]])),
        width: 10,
        colour: '#f4dca0',
    }));
    const base = relief({
        w,
        h,
        seed: 12,
        colours: ['#7ea24a', '#96b254', '#b4b860', '#94825e'],
        patches: '#c8b45c',
        hills,
        waters: [...rivers, ...lakes],
        roads,
        sea: coast,
        keep: spots.map(([x, y]) => [x - 52, y - 46, 104, 96]),
        water: ['#52b0c8', '#1c6c9c'],
        sand: '#e4cf94',
        snow: 60,
    });
    const free = (x, y) =>
        base.lift(x, y) !== undefined &&
        base.wet(x, y) > 10 &&
        base.trodden(x, y) > 7 &&
        base.slope(x, y) < 0.8 &&
        !(y < 130 && x > 470 && x < 780) && // the steppe
        !fields.some(([a, b]) => Math.abs(x - a) < 50 && Math.abs(y - b) < 34) &&
        !spots.some(([a, b]) => Math.abs(x - a) < 62 && y > b - 40 && y < b + 74);
    const woods = scatter(w, h, 16000, (x, y) => free(x, y) && noise(x / 120, y / 84, 44) > (y > 980 || x < 700 ? 0.5 : 0.58), 9);
    const treeAt = (x, y, k) =>
        y > 1080
            ? { kind: k > 0.5 ? 'palm' : 'round', leaf: 'jungle' }
            : y < 420
              ? { kind: 'pine', leaf: 'dark' }
              : x < 860
                ? { kind: y > 640 ? 'bamboo' : 'pine', leaf: 'dark' }
                : { kind: 'round', leaf: y > 700 ? 'jungle' : 'green' };
    const bridges = roads.flatMap(({ points }) => fords(points, base.wet)).map(([from, to]) => bridge(from, to));
    const waves = scatter(w, h, 2600, (x, y) => coast(x, y) > 26, 3).map(([x, y, k]) => [
        [
            [x - 9 - k * 6, y],
            [x - 4, y - 3],
            [x, y],
            [x + 5, y - 3],
            [x + 10 + k * 6, y],
        ],
        2,
    ]);
    const sails = [[1950, 470, 0.8], [2000, 720, 0.6], [1900, 1130, 0.9], [1760, 1270, 0.7], [1330, 925, 0.45], [1590, 800, 0.5], [1960, 290, 0.6]];
    const scene = [
        base.image,
        realms(Object.entries(places)),
        strands(waves, { fill: '#eef8f6', opacity: 0.5 }),
        standing([
            ...bridges,
            ...grow(
                woods.map(([x, y, k]) => [x, base.lift(x, y), k]),
                23,
                treeAt,
            ),
            ...[[560, 70], [640, 84], [600, 110]].map(([x, y]) => [y, camel(x, y)]),
            ...[
                ['camp', 800, 60, 0.5, { colour: '#efe4cc' }],
                ['camp', 1420, 30, 0.5, { colour: '#efe4cc' }],
            ].map(thing),
            ...fields
                .filter((spot) => base.wet(...spot) > 44)
                .map(([x, y], i) =>
                    thing([
                        'fields',
                        x,
                        y,
                        0.62,
                        { colours: i % 2 ? ['#e6c24c', '#d8b040', '#c8c05c'] : ['#a8c04c', '#d8b848', '#8fb048'] },
                    ]),
                ),
            ...sails.map(([x, y, scale]) => thing(['ship', x, y, scale])),
            [
                330,
                greatWall(
                    [[380, 330], [560, 250], [760, 235], [940, 120], [1080, 70], [1290, 40], [1500, 70], [1700, 120], [1800, 150]],
                    base.lift,
                ),
            ],
        ]),
    ];
    return picture(w, h, [
        group(scene, { filter: clear() }),
        placed(1900, 1220, compass()),
        mood(w, h, { rim: 0.26 }),
    ]);
}

/** A bridge on the map is half as large as elsewhere. */
function bridge(from, to) {
    const [foot, shapes] = crossing(...[from, to].map((spot) => spot.map((value) => value * 2)), 'stone', 24);
    return [foot / 2, placed(0, 0, shapes, { scale: 0.5 })];
}

/** Where a road crosses water: the places on both banks. */
function fords(points, wet) {
    const found = [];
    let from;
    for (const spot of along(points, 24)) {
        const isWet = wet(...spot) < 2;
        if (isWet) from ??= spot;
        else if (from) {
            if (Math.hypot(spot[0] - from[0], spot[1] - from[1]) < 70) found.push([from, spot]);
            from = undefined;
        }
    }
    return found;
}
