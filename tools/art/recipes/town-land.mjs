// The grounds of the three towns, in the villages and in the great cities.

import { icon } from '../lib/icons.mjs';
import { darker, lighter, mix } from '../lib/palette.mjs';
import { circle, ellipse, group, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { at, block, hall, lightsOf, poly, pool, royal, styles, tree, yard } from './buildings-parts.mjs';
import { banner, fence, fields, lamp } from './buildings.mjs';
import { along, chance, ink, smooth } from './heroes-brush.mjs';
import { clear, cloudShadows, ground, grow, haze, levelled, mood, mountain, near, scatter, standing } from './land.mjs';
import { thing } from './land-maps.mjs';
import { clouds } from './land-pixels.mjs';
import { quarter, rustic, settle, stall, urban } from './quarters.mjs';

const beast = (name, x, y, size, colour, flip) => [
    ellipse(x, y + size * 0.42, size * 0.5, size * 0.1, { fill: '#1a120c', opacity: 0.3 }),
    icon(name, x, y, size, {
        fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.4)]),
        outline: ink,
        outlineWidth: 1,
        flip,
    }),
];

/** A level place for a building, paved and with a kerb; the great one has steps before it. */
function terrace(x, y, { great, stone, earth, flags }) {
    const [a, b] = great ? [76, 66] : [52, 45];
    const rim = (by, h) => poly([at(-a - by, -b - by, h), at(a + by, -b - by, h), at(a + by, b + by, h), at(-a - by, b + by, h)]);
    if (earth) return placed(x, y, yard(-a, -b, 2 * a, 2 * b, earth, 0.8));
    const size = 11,
        joints = [
            ...Array.from({ length: Math.floor((2 * b) / size) }, (_, i) => [at(-a, -b + i * size, 4), at(a, -b + i * size, 4)]),
            ...Array.from({ length: Math.floor((2 * a) / size) }, (_, i) => [at(-a + i * size, -b, 4), at(-a + i * size, b, 4)]),
        ];
    return placed(x, y + 10, [
        path(rim(9, -2), { fill: '#1a1c0c', opacity: 0.22 }),
        block({ a: -a - 4, b: -b - 4, w: 2 * a + 8, d: 2 * b + 8, h: 4 }, stone, { top: lighter(stone, 0.28) }),
        path(rim(-2, 4), { fill: radial([flags, mix(stone, flags, 0.4)], { r: 0.42 }) }),
        path(joints.map(([p, q]) => `M${p.join(' ')}L${q.join(' ')}`).join(''), {
            fill: 'none',
            stroke: darker(stone, 0.35),
            strokeWidth: 0.8,
            opacity: 0.45,
        }),
    ]);
}

/** What a village lives on, where a quarter will stand once it is a town. */
function acre(x, y, kind, seed, { winter }) {
    const random = chance(seed * 7 + 3);
    const crops = winter ? ['#eef3f6', '#e2e9ee', '#d6dfe6'] : ['#8fb843', '#b4c24c', '#6aa040', '#d9b43a', '#c98f3c'];
    const fruit = winter ? 'snow' : ['peach', 'gold', 'green'][seed % 3];
    const layouts = {
        crops: () => fields(-36, -30, 72, 60, crops, 2 + (seed % 2), seed),
        orchard: () => [
            path(poly([at(-34, -28), at(34, -28), at(34, 28), at(-34, 28)]), {
                fill: winter ? '#e6edf0' : '#a9b765',
                opacity: 0.7,
            }),
            [-22, 0, 22].flatMap((b) => [-24, -1, 22].map((a) => tree(...at(a, b), random(21, 26), { leaf: fruit }))),
        ],
        pasture: () => [
            fence(-32, -26, 64),
            fence(-32, -26, 52, 'b'),
            [
                [-14, -8, 'sheep'],
                [10, -12, 'cow'],
                [0, 12, 'sheep'],
                [20, 8, 'sheep'],
            ].map(([a, b, name], i) =>
                beast(name, ...at(a, b), name === 'cow' ? 17 : 13, name === 'cow' ? '#a8683a' : '#f0ead8', i % 2),
            ),
            fence(32, -26, 52, 'b'),
            fence(-32, 26, 44),
        ],
    };
    return placed(x, y, layouts[kind]());
}

/** Grass and, mostly, flowers. */
const tuft = (x, y, k) =>
    placed(x, y, [
        path('M-3 0L-4.4 -4M0 0V-5M3 0L4.6 -4', { stroke: '#4f7a34', strokeWidth: 1.2 }),
        k > 0.3 &&
            [
                [-4.4, -4.2],
                [0, -5.6],
                [4.6, -4.2],
            ].map(([a, b]) =>
                circle(a, b, 1.5, {
                    fill: ['#fbf4e0', '#f0c84a', '#e89aa8'][Math.floor(k * 40) % 3],
                    stroke: ink,
                    strokeWidth: 0.4,
                }),
            ),
    ]);

// What else grows round a village, before streets and houses need the place.
const wild = [{ leaf: 'peach' }, { leaf: 'gold' }, { kind: 'willow' }];

/** Trodden ways from where people live to the next street, or to a neighbour who has one. */
function lanes(homes, streets, isFree, isStreet, colour) {
    const reached = streets.flatMap((points) => along(points, 12));
    const far = ([x, y]) => Math.min(...reached.map(([a, b]) => Math.hypot(a - x, (b - y) * 1.6)));
    const ways = [];
    for (const left = [...homes]; left.length;) {
        left.sort((one, other) => far(one) - far(other));
        const [x, y] = left.shift();
        const ends = reached.map(([a, b]) => [Math.hypot(a - x, (b - y) * 1.6), a, b]).sort((one, other) => one[0] - other[0]);
        const way = ends.slice(0, 40).find(([, a, b]) => [0.3, 0.5, 0.7].every((t) => isFree(x + (a - x) * t, y + (b - y) * t)));
        if (way && way[0] < 210) {
            const toward = [0.2, 0.4, 0.6, 0.8, 1].map((t) => [
                x + (way[1] - x) * t + (way[2] - y) * 0.6 * t * (1 - t),
                y + 16 + (way[2] - y - 16) * t,
            ]);
            const street = toward.findIndex((spot) => isStreet(...spot));
            ways.push(smooth([[x, y + 16], ...toward.slice(0, street < 0 ? 5 : street)], false));
        }
        reached.push([x, y + 16]);
    }
    return [
        [15, 0.2],
        [10, 0.35],
        [5.5, 0.4],
    ].map(([strokeWidth, opacity]) =>
        path(ways.join(''), { fill: 'none', stroke: colour, strokeWidth, strokeLinecap: 'round', opacity }),
    );
}

/**
 * The ground of a town: terraces for its buildings, streets between them, quarters, a wall behind, water at the rims.
 * `stage` is 0 for a village among its fields, 1 for a town with paved streets, 2 for a city with lanterns and markets.
 * `lights` draws only what shines by night.
 */
export function townGround({
    kingdom,
    plots,
    streets,
    river,
    colours,
    trees,
    far,
    gates,
    capital,
    winter,
    stage = 1,
    lights,
    w = 1280,
    h = 800,
}) {
    const flip = ([x, y]) => [x, h - y];
    const style = styles[kingdom];
    const snowy = (of) => ({ ...of, roof: mix(of.roof, '#eef3f7', 0.78), ridge: '#ffffff' });
    if (winter) colours = ['#c3cfd6', '#dde5e9', '#f0f4f6', '#a8b0b4'];
    const spots = plots.map(flip);
    const base = ground({
        w,
        h,
        seed: 31 + kingdom * 7,
        size: 190,
        colours,
        patches: winter ? '#e8eef0' : ['#9a9c62', '#8fae58', '#a8aa62'][kingdom],
        sand: winter ? '#eef3f5' : undefined,
        waters: [river ? { points: river, width: kingdom === 2 ? 74 : 44 } : [], capital?.water ?? []]
            .flat()
            .map(({ points, width }) => ({ points: points.map(flip), width })),
        roads: streets.map((points, i) => ({
            points: points.map(flip),
            width: (i ? 27 : 42) * (capital ? 1.25 : stage ? 1 : 0.8),
            colour: capital ? '#d4ccbc' : stage ? ['#b9b4a8', '#c4b896', '#cfbda2'][kingdom] : winter ? '#b8b0a4' : '#b89c6c',
            paved: stage > 0,
        })),
        calm: levelled(spots, 160, 100),
        hills: 0.5,
    });
    // As wide as they will be once they are paved, so that everybody stays where he lives.
    const ways = streets.map((points, i) => [near(points.map(flip), w, h), (i ? 13 : 21) * (capital ? 1.25 : 1)]);
    const free = (x, y, room = 0) =>
        base.wet(x, y) > 20 + room &&
        ways.every(([far, half]) => far(x, y) - half > 9 + room / 3) &&
        !spots.some(
            ([a, b], i) =>
                Math.abs(x - a) / (i ? 112 : 152) + Math.abs(y - b - 10) / (i ? 64 : 84) < 1 ||
                (Math.abs(x - a) < (i ? 62 : 84) && y > b - (i ? 84 : 110) && y < b + 12),
        ) &&
        y > 116;
    const corners = [
        [0, 0],
        [-66, 0],
        [66, 0],
        [0, -40],
        [0, 36],
        [-34, 18],
        [34, 18],
        [-34, -34],
        [34, -34],
    ]; // of a quarter
    const sights = gates.filter(([name]) => ['pagoda', 'temple', 'hall'].includes(name));
    const isRoom = (x, y) =>
        corners.every(([p, q]) => free(x + p, y + q)) &&
        sights.every(([, a, b]) => Math.hypot(a - x, (h - b - y - 10) * 1.5) > 104);
    const quarters = [];
    for (const [x, y] of scatter(w, h, 6000, isRoom, (capital ? 53 : 3) + kingdom)) {
        if (!quarters.some(([a, b]) => Math.abs(a - x) / 140 + Math.abs(b - y) / 76 < 1 || Math.hypot(a - x, b - y) < 66))
            quarters.push([x, y]);
    }
    const isAcre = (i) => i % 5 > [2, 3, 4][stage]; // there the other quarters are still to come
    const homes = quarters.flatMap(([x, y], i) => (isAcre(i) ? [] : [[x, y, i]])),
        acres = quarters.flatMap(([x, y], i) => (isAcre(i) ? [[x, y, i]] : []));
    const farmed = settle(acres, ['crops', 'orchard', 'pasture']);
    const kinds = stage ? settle(quarters, capital ? urban : undefined) : settle(homes, rustic);
    const lived = (x, y, room) =>
        quarters.some(([a, b]) => Math.abs(a - x) / (72 + room) + Math.abs(b - y + 8) / (48 + room) < 1);
    const woods = grow(
        scatter(
            w,
            h,
            trees.count * 2,
            (x, y) => free(x, y) && !lived(x, y, 10) && clouds(x / 95, y / 60, 40 + kingdom, 2) > 0.52,
            17 + kingdom,
        ),
        40,
        (x, y, k) => {
            const kinds = stage ? trees.kinds : [...trees.kinds, ...wild];
            // Groves of one kind each, with a stranger here and there.
            const grove = Math.min(0.999, Math.max(0, (clouds(x / 150, y / 100, 61 + kingdom, 2) - 0.28) / 0.44));
            const look = kinds[Math.floor((k > 0.88 ? (k - 0.88) / 0.12 : grove) * kinds.length)];
            return winter ? { ...look, kind: look.kind === 'bamboo' ? 'pine' : look.kind, leaf: 'snow' } : look;
        },
    );
    const meadow = winter
        ? []
        : scatter(w, h, 700, (x, y) => free(x, y) && !lived(x, y, -8) && clouds(x / 60, y / 40, 80 + kingdom, 2) > 0.56, 71);
    const wayside = streets.flatMap((points, street) =>
        along(points.map(flip), 7).flatMap(([x, y], i) => {
            const side = (i % 2 ? 1 : -1) * (street ? 22 : 31);
            return stage > 1 && i % 3 === 0 && free(x, y + side, -26) && !lived(x, y + side, 0) ? [[x, y + side, i]] : [];
        }),
    );
    const market = () =>
        wayside.map(([x, y, i]) => [
            y,
            placed(
                x,
                y,
                i % 4
                    ? placed(0, 0, lamp(0, 0, 17), { scale: 1.5 })
                    : i % 8
                      ? stall(style.flag, i)
                      : banner(0, 0, 44, style.flag),
            ),
        ]);
    const things = () =>
        standing([
            ...market(),
            ...spots.map(([x, y], i) => [
                y - 60,
                terrace(x, y, {
                    great: !i,
                    stone: style.stone,
                    earth: i > 5 ? ['#b8a066', '#a89a84'][i - 6] : !stage && (winter ? '#cfc9bc' : '#c2a878'),
                    flags: winter ? '#d8d6d0' : '#cdb892',
                }),
            ]),
            ...woods,
            ...meadow.map(([x, y, k]) => [y, tuft(x, y, k)]),
            ...acres.map(([x, y, i], nth) => [
                y + 8,
                acre(x, y, ...(capital ? ['orchard', 0] : [farmed[nth], i + kingdom]), { winter }),
            ]),
            ...homes.map(([x, y, i], home) => [
                y + 8,
                placed(x, y, quarter(kinds[stage ? i : home], style, i + kingdom, { winter, stage })),
            ]),
            ...gates
                .filter(([name]) => stage || !['cityWall', 'pagoda', 'temple'].includes(name))
                .map(([name, x, y, scale, look]) =>
                    thing([
                        name,
                        x,
                        h - y,
                        scale,
                        { style, ...look, ...(winter && { leaf: 'snow', style: snowy(look?.style ?? style) }) },
                    ]),
                ),
        ]);
    if (lights) {
        return picture(w, h, [
            homes.map(([x, y]) => pool(x - 4, y + 14, 62, 0.42)),
            wayside.map(([x, y, i]) => i % 4 > 0 && pool(x + 7, y - 4, 46)),
            lightsOf(things),
        ]);
    }
    const isOpen = (x, y) =>
        base.wet(x, y) > 6 &&
        !spots.some(([a, b], i) => Math.abs(x - a) / (i ? 100 : 136) + Math.abs(y - b - 10) / (i ? 54 : 74) < 1);
    const trodden = lanes(
        homes,
        streets.map((points) => points.map(flip)),
        isOpen,
        (x, y) => base.trodden(x, y) < 3,
        winter ? '#b8b0a4' : '#b4925c',
    );
    const scene = [base.image, trodden, far, things()];
    return picture(w, h, [
        winter ? scene : group(scene, { filter: clear() }),
        !winter && cloudShadows(w, h, kingdom + 3),
        mood(w, h, { wash: winter ? '#9db4d8' : ['#9db4d8', '#dcd08a', '#f0c08a'][kingdom], amount: 0.08, rim: 0.34 }),
    ]);
}

/** What lies behind a town, up to the sky; `capital` behind those who live in a great city. */
export function townFar(kingdom, winter, capital) {
    const range = (list, look) => list.map(([x, y, a, b]) => mountain(x, y, a, b, look));
    const [air, mist] = winter ? ['#b4c4d0', '#eef2f4'] : [['#9cc0d4', '#a4c8cc', '#b4d0d4'][kingdom], '#f2eedc'];
    const sky = [
        rect(0, 0, 1280, 110, {
            fill: linear([
                [0, air, 1],
                [0.66, mist, 1],
                [1, mist, 0],
            ]),
        }),
        range(
            [40, 190, 330, 500, 690, 830, 1010, 1130, 1270].map((x, i) => [x, 84, 230 + ((i * 53) % 90), 44 + ((i * 37) % 40)]),
            { colour: mix(air, '#6a7c88', 0.3), snow: winter && 0.5 },
        ),
    ];
    const near = [
        () =>
            range(
                [
                    [90, 96, 250, 104],
                    [300, 88, 190, 70],
                    [560, 84, 260, 84],
                    [770, 86, 150, 58],
                    [960, 88, 260, 92],
                    [1220, 96, 280, 108],
                ],
                { colour: '#8592a0', snow: winter ? 0.7 : 0.4 },
            ),
        () =>
            range(
                [
                    [60, 116, 260, 120],
                    [250, 104, 190, 84],
                    [430, 96, 220, 98],
                    [700, 92, 250, 80],
                    [880, 100, 200, 96],
                    [1040, 108, 220, 112],
                    [1260, 120, 230, 124],
                ],
                { colour: winter ? '#8a9c9c' : '#5f8a6a', sharp: 1.3, snow: winter && 0.6 },
            ),
        () =>
            range(
                [
                    [120, 92, 300, 60],
                    [420, 86, 240, 44],
                    [900, 84, 280, 50],
                    [1180, 92, 280, 62],
                ],
                { colour: winter ? '#9aa4a6' : '#8fa07a', sharp: 0.8, snow: winter && 0.6 },
            ),
    ];
    const royalHall = (x, y, scale, tiers = 1) =>
        placed(
            x,
            y,
            hall({ a: -30, b: -20, w: 60, d: 34, base: 8, h: 15, rise: 17 }, winter ? { ...royal, roof: '#f0ead8' } : royal, {
                tiers,
                pillars: 5,
            }),
            { scale },
        );
    const great = [
        // the emperor's halls
        () => [
            range(
                [
                    [150, 90, 300, 60],
                    [1120, 90, 320, 66],
                ],
                { colour: '#8592a0', snow: winter ? 0.7 : 0.3 },
            ),
            [
                [190, 84, 0.7],
                [1090, 84, 0.7],
                [390, 80, 1],
                [890, 80, 1],
                [640, 80, 1.2],
            ].map((place) => royalHall(...place)),
        ],
        // mountains as walls
        () => [
            range(
                [
                    [60, 128, 330, 160],
                    [330, 112, 260, 132],
                    [560, 100, 250, 104],
                    [800, 104, 270, 118],
                    [1010, 120, 270, 150],
                    [1270, 134, 260, 170],
                ],
                { colour: winter ? '#8a9cac' : '#5a7c94', sharp: 1.4, snow: winter ? 0.8 : 0.5 },
            ),
        ],
        // a river as wide as a sea
        () =>
            range(
                [
                    [110, 88, 260, 38],
                    [900, 86, 320, 44],
                    [1190, 88, 240, 36],
                ],
                { colour: winter ? '#a4b0b4' : '#8fa494', sharp: 0.8 },
            ),
    ];
    const isSea = capital && kingdom === 2;
    return isSea
        ? placed(0, -20, [sky, great[kingdom]()])
        : [sky, (capital ? great : near)[kingdom](), haze(640, 112, 1500, 70, { opacity: 0.5 })];
}
