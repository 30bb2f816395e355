// The places behind the castle's windows: where one levies, forges, studies... with somebody who belongs there. Texts and
// lists stand over them, so all of them are dim, and what is bright stands where a window has room.

import { icon } from '../lib/icons.mjs';
import { bronze, gold, iron, kingdoms, lacquer, silver } from '../lib/palette.mjs';
import { wood } from '../lib/surface.mjs';
import { blur, circle, clip, ellipse, group, line, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { fire, styles } from './buildings-parts.mjs';
import { chance, ink, round } from './heroes-brush.mjs';
import { mood } from './land.mjs';
import { thing } from './land-maps.mjs';
import { vista } from './land-vista.mjs';
import { drilling } from './soldiers.mjs';
import { banner, cast, host, jar, paperScreen, parchmentMap, pillar } from './story.mjs';
import { chest, coin, heap } from './treasure.mjs';

const edge = { stroke: ink, strokeWidth: 1.6, strokeLinejoin: 'round' };
const [w, h] = [940, 566]; // as large as the inside of a window

const glowing = (x, y, r, strength = 0.5, colour = '#ffa03c') =>
    circle(x, y, r, {
        fill: radial([
            [0, colour, strength],
            [0.4, colour, strength * 0.4],
            [1, colour, 0],
        ]),
    });
const lamp = (x, y, size) => [
    glowing(x, y, size * 5.4),
    line(x, 0, x, y - size, { stroke: ink, strokeWidth: 3 }),
    ellipse(x, y, size, size * 1.1, { fill: radial(['#ffe9a0', '#f0762a', '#9a2414']), ...edge }),
    [-1, 1].map((d) => rect(x - size * 0.5, y + d * size * 1.05 - 3, size, 6, { fill: gold.mid, ...edge })),
];
const planks = (colours = ['#4a2818', '#3a1d12', '#1c0e0a']) => [
    rect(0, 0, w, h, { fill: linear(colours) }),
    Array.from({ length: 16 }, (_, i) => line(i * 62, 0, i * 62, h, { stroke: '#1a0c08', strokeWidth: 3, opacity: 0.5 })),
    rect(0, 34, w, 16, { fill: linear(['#6a3c22', '#2a140c']), ...edge }),
];
const bricks = (x, y, wide, tall, colour = ['#6a4a3c', '#3a241c']) => [
    rect(x, y, wide, tall, { fill: linear(colour), ...edge }),
    Array.from({ length: Math.floor(tall / 20) }, (_, r) => [
        line(x, y + r * 20, x + wide, y + r * 20, { stroke: ink, strokeWidth: 1.6, opacity: 0.6 }),
        Array.from({ length: Math.floor(wide / 44) }, (_, c) =>
            line(x + c * 44 + (r % 2 ? 34 : 12), y + r * 20, x + c * 44 + (r % 2 ? 34 : 12), y + r * 20 + 20, {
                stroke: ink,
                strokeWidth: 1.6,
                opacity: 0.6,
            }),
        ),
    ]),
];
const board = (x, y, wide) => rect(x, y, wide, 11, { fill: linear(['#8a5430', '#3c2012']), ...edge });
/** A table over a part of the width, with its front. */
const table = (x, y, wide) => [
    rect(x + 10, y + 26, wide - 20, h - y, { fill: linear(['#4a2816', '#180a06']), ...edge }),
    wood((l) => rect(x, y - 4, wide, 32, { rx: 4, ...l }), { colours: ['#a86c3c', '#6a3c20'] }),
    rect(x, y - 4, wide, 4, { fill: '#e0a868', opacity: 0.55 }),
];
const flagstones = (y) => [
    rect(0, y, w, h - y, { fill: linear(['#54382a', '#20120c']) }),
    Array.from({ length: 13 }, (_, i) =>
        line(w / 2 + (i - 6) * 60, y, w / 2 + (i - 6) * 150, h, { stroke: ink, strokeWidth: 2, opacity: 0.45 }),
    ),
    [0.2, 0.52].map((t) => line(0, y + (h - y) * t, w, y + (h - y) * t, { stroke: ink, strokeWidth: 2, opacity: 0.45 })),
];
const scrolls = (x, y, count, seed) => {
    const random = chance(seed);
    return Array.from({ length: count }, (_, i) => {
        const r = random(8, 11),
            colour = ['#e6d1a0', '#c8b080', '#b8c4a0', '#d8a888'][Math.floor(random(0, 3.99))];
        return [
            circle(x + i * 22, y - r - (i % 3 === 1 ? 2 : 0), r, { fill: radial([colour, '#8a6a40']), ...edge }),
            circle(x + i * 22, y - r, r * 0.32, { fill: '#7a2a1a' }),
        ];
    });
};
const sack = (x, y, size, colour = '#b8935c') =>
    placed(
        x,
        y,
        [
            path('M-34 0C-46 -30 -38 -58 -20 -66H20C38 -58 46 -30 34 0Z', {
                fill: linear([colour, '#6a4a28'], 40),
                ...edge,
                filter: round(6),
            }),
            ellipse(0, -66, 21, 8, { fill: '#f2e2b0', ...edge }),
            path('M-18 -68Q0 -88 18 -68Z', { fill: '#fbf0cc', ...edge }),
        ],
        { scale: size },
    );
/** What each place shows: what stands behind its people, and what stands before them. */
const places = {
    // the counting house
    levy: () => [
        [planks(), paperScreen(560, 224, 300, 278), scrolls(540, 130, 16, 3), board(526, 130, 380), lamp(520, 120, 18), lamp(900, 110, 18)],
        [
            table(500, 496, 460),
            heap(566, 500, 42, 6, { metal: silver }),
            heap(836, 502, 44, 6, { metal: silver }),
            chest(852, 456, 90, { open: true }),
            [640, 662, 684].map((x, i) => coin(x, 494 + (i % 2) * 4, 22)),
            rect(666, 506, 120, 9, { fill: '#f2e2b4', ...edge }),
        ],
    ],
    // the state's rooms, with its pillars
    offices: () => [
        [
            rect(0, 0, w, h, { fill: linear(['#4a1a12', '#2e120c', '#1a0a08']) }),
            Array.from({ length: 12 }, (_, i) => icon('sea-dragon', 60 + i * 76, 92, 46, { fill: gold.dark, opacity: 0.5 })),
            flagstones(430),
            [22, w - 22].map((x) => pillar(x, 62, h + 60)),
        ],
        [],
    ],
    // the workshop's bench
    workshop: () => [[planks(), lamp(462, 170, 22), lamp(16, 130, 16), lamp(924, 130, 16)], [table(-10, 484, w + 20)]],
    // the granary
    food: () => [
        [
            planks(['#54351c', '#3c2412', '#1c0f08']),
            [20, 920].map((x) => rect(x - 16, 0, 32, h, { fill: linear(['#7a4c28', '#3c2012'], 0), ...edge })),
        ],
        [
            rect(0, 500, w, 70, { fill: linear(['#4a3018', '#1c1008']) }),
            [470, 548, 622, 700, 776, 850, 924].map((x, i) =>
                sack(x, 566 - (i % 2) * 8, 0.66 + (i % 3) * 0.06, i % 3 ? '#b8935c' : '#a8784c'),
            ),
        ],
    ],
    // the forge, its fire on the left
    smith: () => [
        [
            planks(['#3c2620', '#2c1a16', '#140c0a']),
            bricks(20, 60, 250, 440),
            path('M56 470V300C56 190 234 190 234 300V470Z', { fill: '#180a06', stroke: '#8a6a58', strokeWidth: 9 }),
            group(
                [
                    glowing(145, 420, 170, 1, '#ff8a2a'),
                    [96, 145, 194].map((x, i) => fire(x, 462, 42 + (i % 2) * 14, { smoke: false })),
                ],
                {
                    clipPath: clip(path('M56 470V300C56 190 234 190 234 300V470Z')),
                },
            ),
            flagstones(490),
        ],
        [
            glowing(150, 420, 380, 0.5, '#ff8a2a'),
            placed(-84, 24, [
                rect(478, 490, 104, 80, { fill: linear(['#8a5430', '#2a140c'], 0), ...edge }),
                path('M424 450H636C628 470 590 474 572 478V494H488V478C464 476 434 470 424 450Z', {
                    fill: linear([iron.light, iron.mid, iron.deep]),
                    ...edge,
                    filter: round(4),
                }),
                path('M446 444L462 436H588L600 444L588 450H462Z', {
                    fill: linear(['#fff0a0', '#ff9a2a', '#c8401a'], 0),
                    ...edge,
                }),
                glowing(480, 440, 110, 0.8, '#ffb04a'),
                Array.from({ length: 22 }, (_, i) => {
                    const random = chance(i + 5);
                    return circle(480 + random(-120, 120), 436 - random(4, 150), random(1.2, 3), { fill: '#ffd870' });
                }),
            ]),
        ],
    ],
    // stalls at night
    market: () => [
        [
            vista({
                w,
                h: 420,
                seed: 5,
                sky: ['#0c1630', '#2a2a50', '#8a5a54'],
                stars: 1,
                cover: 0.3,
                ridge: [{ y: 400, tall: 110, size: 190, colour: '#1c2034' }],
            }),
            thing(['cityWall', 470, 336, 0.9, { long: 1200 }])[1],
            rect(0, 330, w, h, { fill: linear(['#4a342c', '#1c100c']) }),
        ],
        [
            [0, 320, 640].map((x, i) => [
                [x + 14, x + 284].map((px) => rect(px, 120, 10, 400, { fill: linear(['#8a5430', '#3c2012'], 0), ...edge })),
                Array.from({ length: 8 }, (_, n) =>
                    path(`M${x + n * 38} 100H${x + n * 38 + 38}V150Q${x + n * 38 + 19} 172 ${x + n * 38} 150Z`, {
                        fill: n % 2 ? '#e8d8b0' : ['#b8301f', '#2f5fa8', '#3c8a50'][i],
                        ...edge,
                    }),
                ),
                table(x + 6, 470, 296),
                lamp(x + 150, 210, 16),
            ]),
            [60, 120, 700, 880].map((x, i) => jar(x, 472, 0.7 + (i % 2) * 0.1, i % 2 === 0)),
            [400, 470, 540].map((x) => sack(x, 470, 0.7)),
        ],
    ],
    // the scholars' study
    science: () => [
        [
            planks(),
            [120, 200, 280, 360].map((y, i) => [scrolls(30, y, 40, 11 + i), board(8, y, w - 16)]),
            [8, 312, 620, w - 18].map((x) => rect(x, 40, 12, 440, { fill: linear(['#8a5430', '#3c2012'], 0), ...edge })),
            lamp(170, 90, 18),
            lamp(770, 90, 18),
        ],
        [table(-10, 470, w + 20), parchmentMap(500, 486, 330, 46)],
    ],
    // where the lord's orders lie
    quests: () => [
        [
            rect(0, 0, w, h, { fill: linear(['#5a3a24', '#2a170e']) }),
            Array.from({ length: 13 }, (_, i) =>
                path(`M${w / 2} -60L${(i - 0.5) * 80 - 30} ${h}H${(i + 0.5) * 80 - 30}Z`, {
                    fill: i % 2 ? '#8a5a34' : '#734828',
                    opacity: 0.5,
                }),
            ),
            banner(70, 470, 400, kingdoms[1], null, { wide: 110 }),
            banner(870, 470, 400, kingdoms[2], null, { wide: 110, way: -1 }),
            lamp(250, 100, 20),
            lamp(690, 100, 20),
        ],
        [
            ellipse(w / 2, 520, 460, 92, { fill: '#140a06' }),
            wood((l) => ellipse(w / 2, 508, 452, 86, l), { colours: ['#9a6234', '#5a3218'] }),
            ellipse(w / 2, 508, 452, 86, { fill: 'none', stroke: '#2a140a', strokeWidth: 5 }),
            parchmentMap(w / 2, 502, 460, 100),
            [150, 790].map((x) => [
                rect(x - 5, 458, 10, 44, { fill: '#f6ecd2', ...edge }),
                fire(x, 458, 10, { smoke: false }),
                glowing(x, 450, 90, 0.6),
                ellipse(x, 502, 20, 7, { fill: gold.mid, ...edge }),
            ]),
        ],
    ],
    // the legion's hall, its long table laid
    legion: () => [
        [
            planks(['#5a2c1c', '#3c1c12', '#1c0c08']),
            [96, 292, 488, 684, 880].map((x, i) => banner(x - 46, 470, 420, kingdoms[i % 3], null, { wide: 92 })),
            [194, 390, 586, 782].map((x) => [
                icon('crossed-swords', x, 190, 92, { fill: linear([iron.light, iron.dark]), outline: ink, outlineWidth: 2 }),
                icon('round-shield', x, 190, 62, { fill: linear([gold.light, bronze.mid, bronze.dark]), outline: ink, outlineWidth: 2 }),
            ]),
            [2, w - 2].map((x) => pillar(x, 44, h + 60, false)),
            lamp(194, 96, 18),
            lamp(782, 96, 18),
        ],
        [
            table(-10, 476, w + 20),
            [40, 236, 300, 470, 640, 700, 890].map((x, i) => jar(x, 484, 0.46 + (i % 3) * 0.1, i % 2 === 0)),
            [110, 176, 370, 420, 540, 590, 780, 836].map((x) => [
                path(`M${x - 11} 470H${x + 11}L${x + 7} 484H${x - 7}Z`, { fill: linear([silver.light, silver.dark], 0), ...edge }),
                ellipse(x, 470, 11, 3, { fill: '#7a2418', ...edge }),
            ]),
            [138, 560, 810].map((x) => [
                rect(x - 4, 446, 8, 38, { fill: '#f6ecd2', ...edge }),
                fire(x, 446, 9, { smoke: false }),
                glowing(x, 438, 100, 0.6),
            ]),
        ],
    ],
    // where couriers bring the mail: lists cover the wall, so that all there is to see stands on the beam above
    mail: () => [
        [
            planks(['#54351c', '#3c2412', '#1c0f08']),
            [60, 196, 744, 880].map((x, i) =>
                icon('dove', x, 26, 42, { fill: linear(['#fff6e0', '#b8a890']), outline: ink, flip: i > 1 }),
            ),
            [92, 230, 640, 776].map((x, i) => scrolls(x, 50, 3 + (i % 2), 3 + i * 10)),
            board(10, 50, w - 20),
        ],
        [table(-10, 474, w + 20)],
    ],
    // the drill yard in the evening
    training: () => [
        [
            vista({
                w,
                h: 330,
                seed: 12,
                sky: ['#3c3a62', '#b86a5a', '#ffc27a'],
                cloud: '#ffd8b8',
                cover: 0.5,
                ridge: [{ y: 300, tall: 130, size: 190, colour: '#6a4a58' }],
            }),
            thing(['cityWall', 470, 300, 0.9, { long: 1200 }])[1],
            rect(0, 292, w, h, { fill: linear(['#a87c4c', '#6a4428', '#2c1a10']) }),
            [
                ['camp', 90, 330, 1.3, { colour: '#3a6fc0' }],
                ['flags', 500, 320, 1.1, { colour: '#e8b422' }],
                ['watch', 850, 330, 1.3],
            ].map((one) => thing(one)[1]),
        ],
        [
            [0, 1, 2, 3].map((i) => drilling(2, 1 + (i % 2), 70 + i * 130, 430, 0.9)),
            [0, 1, 3].map((i) => drilling(1, 2 + (i % 2), 120 + i * 130, 524, 1.15)),
        ],
    ],
    // the evening before the war: the three hosts before the walls of the old capital
    war: () => [
        [
            vista({
                w,
                h,
                seed: 61,
                sky: ['#2a2648', '#a84a3c', '#ffb866'],
                sun: { x: 470, y: 246, size: 30, colour: '#fff0b0' },
                cloud: '#ffc0a0',
                cover: 0.55,
                ridge: [
                    { y: 300, tall: 150, size: 260, colour: '#6c4a5c' },
                    { y: 306, tall: 84, size: 150, colour: '#5c3c48' },
                ],
                field: { y: 300, far: '#c08a54', near: '#4a2e1c', patch: '#8a5c38' },
            }),
            thing(['cityWall', 470, 312, 0.62, { style: styles[2], long: 700, gap: 140 }])[1],
        ],
        [
            [
                [-10, '#2c3c5c', 0],
                [330, '#2c4430', 1],
                [670, '#5c2c24', 2],
            ].map(([x, colour, k]) => host(x, 350, 280, { size: 30, rows: 4, colour, flag: kingdoms[k].mid, seed: 3 + k })),
            [
                [60, 0, 1],
                [470, 1, 1],
                [880, 2, -1],
            ].map(([x, k, way]) => banner(x, 480, 262, kingdoms[k], kingdoms[k].sign, { wide: 100, way })),
        ],
    ],
    // shelves for what the lord owns
    store: () => [
        [
            planks(),
            [190, 330].map((y, i) => [
                Array.from({ length: 8 }, (_, n) =>
                    (n + i) % 3 ? jar(70 + n * 114, y, 0.76, n % 2 === i) : chest(32 + n * 114, y - 70, 78),
                ),
                board(8, y, w - 16),
            ]),
            lamp(250, 80, 18),
            lamp(700, 80, 18),
            flagstones(470),
        ],
        [[40, 150, 690, 810].map((x, i) => chest(x, 440 + (i % 2) * 8, 110, { colours: i % 2 ? lacquer : bronze }))],
    ],
};

/** `dim` is how dark the whole lies under its texts; `veils` are darker spots [x, y, half width, half height, strength]. */
export function place({ of, people, dim = 0.12, veils = [] }) {
    const cut = cast(people, w, h);
    const [behind, before] = places[of]();
    return picture(w, h, [
        behind,
        cut,
        before,
        mood(w, h, { wash: '#7a3414', amount: 0.1, rim: 0.5 }),
        rect(0, 0, w, h, { fill: '#180a06', opacity: dim }),
        veils.map(([x, y, a, b, strength = 0.6]) =>
            ellipse(x, y, a, b, { fill: '#180a06', opacity: strength, filter: blur(46) }),
        ),
    ]);
}
