// Weapons, upright, with the hand at (0, 0): the blade points up. Used for heroes and for the pictures of equipment.

import { bronze, darker, gold, iron, jade, lighter } from '../lib/palette.mjs';
import { circle, ellipse, line, linear, path, placed, polygon, radial, rect } from '../lib/svg.mjs';
import { ink, ribbon, round, smooth, strands, stroke } from './heroes-brush.mjs';

const across = (m) => linear([m.light, m.bright, m.mid, m.dark], 0);
const edge = { stroke: ink, strokeWidth: 1.6, strokeLinejoin: 'round' };

const shaft = (top, bottom, { wood = '#7d3b22', width = 7, metal = gold } = {}) => [
    rect(-width / 2, top, width, bottom - top, {
        rx: width / 2,
        fill: linear([lighter(wood, 0.4), wood, darker(wood, 0.5)], 0),
        ...edge,
    }),
    [top + 6, bottom - 14].map((y) =>
        rect(-width / 2 - 1, y, width + 2, 9, { fill: across(metal), stroke: ink, strokeWidth: 1 }),
    ),
];

const polyline = (points, look) => path(`M${points.map((point) => point.join(' ')).join('L')}`, { fill: 'none', ...look });

/** A tassel that hangs from (x, y). */
export const tassel = (x, y, long, colour, way = 0) => [
    strands(
        Array.from({ length: 13 }, (_, i) => [
            [[x, y], [x + (i - 6) * 1.5 + way * 0.4, y + long * 0.5], [x + (i - 6) * 1.9 + way, y + long - Math.abs(i - 6)]],
            3.6,
        ]),
        { fill: darker(colour, 0.35) },
    ),
    strands(
        Array.from({ length: 9 }, (_, i) => [
            [[x, y], [x + (i - 4) * 1.8 + way * 0.4, y + long * 0.5], [x + (i - 4) * 2.3 + way, y + long - 3]],
            2,
        ]),
        { fill: lighter(colour, 0.15) },
    ),
    circle(x, y, 4, { fill: radial([gold.bright, gold.mid]), stroke: ink, strokeWidth: 1 }),
];

const leaf = (y, long, wide, m) => [
    // a spear head that ends at y
    path(
        `M0 ${y - long}C${wide * 0.6} ${y - long * 0.6} ${wide} ${y - long * 0.4} ${wide * 0.72} ${y - long * 0.16}L4 ${y}H-4L${-wide * 0.72} ${y - long * 0.16}C${-wide} ${y - long * 0.4} ${-wide * 0.6} ${y - long * 0.6} 0 ${y - long}Z`,
        { fill: across(m), ...edge },
    ),
    path(`M0 ${y - long + 5}L2.2 ${y - long * 0.2}L0 ${y}L-2.2 ${y - long * 0.2}Z`, { fill: m.dark, opacity: 0.55 }),
];
const crescent = (y, far, size, m, way = 1) =>
    path(
        `M${way * 4} ${y - 5}L${way * far} ${y - size * 0.32}C${way * (far - 3)} ${y - size * 0.8} ${way * (far + 8)} ${y - size} ${way * (far + 15)} ${y - size}C${way * (far + 28)} ${y - size * 0.4} ${way * (far + 28)} ${y + size * 0.4} ${way * (far + 15)} ${y + size}C${way * (far + 8)} ${y + size} ${way * (far - 3)} ${y + size * 0.8} ${way * far} ${y + size * 0.32}L${way * 4} ${y + 5}Z`,
        { fill: across(m), ...edge },
    );

// ---- parts of a weapon: `arm` has its measures and metals ---------------------------------------------------------

const pole = ({ up, back, metal }, more) => shaft(up + 60, back, { metal, ...more });
const hang = ({ look, up }) => look.tassel && tassel(0, up + 64, 40, look.tassel, look.way ?? 10);

const blade = ({ steel }, half, tip, length, wave) => [
    path(`M${-half} -12L${-half * 0.86} ${-length + tip}L0 ${-length}L${half * 0.86} ${-length + tip}L${half} -12Z`, {
        fill: linear([steel.light, steel.bright, steel.mid, steel.light, steel.dark], 0),
        ...edge,
    }),
    line(0, -16, 0, -length + tip, { stroke: steel.dark, strokeWidth: 1.5, opacity: 0.8 }),
    wave &&
        strands(
            [-1, 1].map((d) => [
                Array.from({ length: 12 }, (_, i) => [d * half * 0.5 + (i % 2 ? 1.6 : -1.6), -18 - i * ((length - 40) / 12)]),
                1.3,
            ]),
            { fill: steel.dark, opacity: 0.8 },
        ),
];

const grip = ({ hilt, metal }, length = 34, ring) => [
    rect(-5, -2, 10, length, { rx: 3, fill: linear([lighter(hilt, 0.35), hilt, darker(hilt, 0.5)], 0), ...edge }),
    [4, 11, 18, 25].map((y) => line(-4.6, y, 4.6, y + 4, { stroke: darker(hilt, 0.6), strokeWidth: 1.6 })),
    ring
        ? circle(0, length + 7, 8, { fill: 'none', stroke: ink, strokeWidth: 7 })
        : ellipse(0, length + 2, 9, 6.5, { fill: across(metal), ...edge }),
    ring && circle(0, length + 7, 8, { fill: 'none', stroke: metal.light, strokeWidth: 4 }),
];

const guard = ({ metal }, wide, { bright, light, mid, dark } = metal) =>
    path(
        `M${-wide} -10C${-wide * 0.6} -17 -6 -15 0 -17C6 -15 ${wide * 0.6} -17 ${wide} -10C${wide} -3 ${wide * 0.6} -5 8 0H-8C${-wide * 0.6} -5 ${-wide} -3 ${-wide} -10Z`,
        { fill: linear([bright, light, mid, dark]), ...edge, filter: round(1.4) },
    );

const weapons = {
    sword(arm) {
        const { look, long } = arm;
        return [
            blade(arm, look.broad ?? 8, 16, long, look.wave),
            guard(arm, look.guard ?? 18, look.guardMetal),
            grip(arm),
            look.jewel &&
                circle(0, -9, 4, {
                    fill: radial([lighter(look.jewel, 0.7), look.jewel, darker(look.jewel, 0.5)], { cx: 0.35, cy: 0.3 }),
                    stroke: ink,
                    strokeWidth: 0.8,
                }),
            look.ribbon && tassel(0, 36, 34, look.ribbon, 8),
        ];
    },
    sabre(arm) {
        const { look, long, steel, metal } = arm;
        return [
            path(`M-7 -10C-9 ${-long * 0.5} -8 ${-long * 0.75} ${8} ${-long}C12 ${-long * 0.72} 13 ${-long * 0.4} 8 -10Z`, {
                fill: linear([steel.light, steel.bright, steel.mid, steel.dark], 0),
                ...edge,
            }),
            path(`M3 -14C6 ${-long * 0.4} 6 ${-long * 0.7} 7 ${-long + 12}`, {
                fill: 'none',
                stroke: steel.dark,
                strokeWidth: 1.4,
            }),
            look.wave &&
                strands(
                    [0, 1, 2].map((k) => [
                        Array.from({ length: 14 }, (_, i) => [-4 + k * 2.4 + (i % 2 ? 1.5 : -1.5), -18 - i * ((long - 52) / 14)]),
                        1.2,
                    ]),
                    { fill: steel.dark, opacity: 0.85 },
                ),
            look.stars &&
                [0, 1, 2, 3, 4, 5, 6].map((i) =>
                    circle(-1 + i * 0.6, -24 - i * ((long - 54) / 6), 3.4, {
                        fill: radial(['#fff', ['#e8473a', '#ffd54d', '#49b86b', '#4e9bf0'][i % 4]]),
                        stroke: ink,
                        strokeWidth: 0.8,
                    }),
                ),
            ellipse(0, -7, 15, 5.5, { fill: across(metal), ...edge }),
            grip(arm, 32, look.ring),
            look.ribbon && tassel(0, look.ring ? 50 : 38, 34, look.ribbon, 8),
        ];
    },
    spear(arm) {
        const { up, steel } = arm;
        return [pole(arm), hang(arm), leaf(up + 62, 62, 11, steel)];
    },
    serpent(arm) {
        const { up, steel } = arm;
        return [
            pole(arm, { wood: '#3b2622' }),
            hang(arm),
            path(
                ribbon(
                    [[0, up + 66], [-7, up + 46], [7, up + 26], [-6, up + 8], [5, up - 10], [0, up - 34]],
                    [10, 15, 13, 12, 9, 1],
                ),
                { fill: across(steel), ...edge },
            ),
            stroke([[0, up + 60], [-6, up + 44], [6, up + 26], [-5, up + 8], [4, up - 8]], 2.4, { colour: steel.dark }),
        ];
    },
    trident(arm) {
        const { up, steel } = arm;
        return [
            pole(arm),
            hang(arm),
            leaf(up + 60, 66, 8, steel),
            [-1, 1].map((d) =>
                path(ribbon([[0, up + 56], [d * 18, up + 44], [d * 18, up + 12]], [7, 8, 1]), { fill: across(steel), ...edge }),
            ),
        ];
    },
    glaive(arm) {
        const { look, up, steel } = arm;
        return [
            pole(arm, { wood: '#2f5a43' }),
            hang(arm),
            path(
                `M-5 ${up + 62}L-9 ${up + 46}L-20 ${up + 38}L-11 ${up + 26}C-12 ${up - 14} -2 ${up - 42} 24 ${up - 60}C20 ${up - 42} 34 ${up - 20} 28 ${up + 8}C24 ${up + 32} 14 ${up + 44} 5 ${up + 62}Z`,
                { fill: linear([steel.mid, steel.light, steel.bright, steel.light], 0), ...edge },
            ),
            path(`M-6 ${up + 50}C-2 ${up + 20} -2 ${up - 10} 14 ${up - 36}C8 ${up - 6} 12 ${up + 20} 2 ${up + 52}Z`, {
                fill: across(look.dragon ?? jade),
                stroke: ink,
                strokeWidth: 1,
            }),
            stroke([[-2, up + 44], [4, up + 26], [-1, up + 8], [6, up - 10], [9, up - 24]], 3, { colour: gold.light }),
        ];
    },
    halberd(arm) {
        const { look, up, steel } = arm;
        return [
            pole(arm),
            hang(arm),
            leaf(up + 56, 64, 10, steel),
            crescent(up + 36, 14, 24, steel, look.side ?? -1),
            look.twin && crescent(up + 36, 14, 24, steel, 1),
        ];
    },
    ji(arm) {
        const { up, steel } = arm;
        return [
            pole(arm),
            hang(arm),
            leaf(up + 56, 56, 9, steel),
            path(`M3 ${up + 44}L-30 ${up + 48}L-6 ${up + 32}Z`, { fill: across(steel), ...edge }),
            path(`M2 ${up + 34}C16 ${up + 32} 20 ${up + 40} 24 ${up + 54}C12 ${up + 50} 8 ${up + 50} 2 ${up + 52}Z`, {
                fill: across(steel),
                ...edge,
            }),
        ];
    },
    axe(arm) {
        const { up, steel, metal } = arm;
        return [
            pole(arm),
            path(
                `M-3 ${up + 34}C-18 ${up + 30} -28 ${up + 16} -44 ${up + 12}C-54 ${up + 36} -50 ${up + 66} -38 ${up + 84}C-26 ${up + 70} -14 ${up + 62} -3 ${up + 62}Z`,
                { fill: linear([steel.bright, steel.light, steel.mid, steel.dark], 0), ...edge, filter: round(2) },
            ),
            path(`M3 ${up + 38}L22 ${up + 34}L20 ${up + 60}L3 ${up + 58}Z`, { fill: across(steel), ...edge }),
            rect(-7, up + 28, 14, 40, { rx: 3, fill: across(metal), ...edge }),
            leaf(up + 30, 30, 6, steel),
        ];
    },
    mace(arm) {
        const { up, steel, metal } = arm;
        return [
            pole(arm, { width: 8 }),
            ellipse(0, up + 38, 20, 28, {
                fill: radial([steel.bright, steel.light, steel.mid, steel.dark], { cx: 0.35, cy: 0.3, r: 0.75 }),
                ...edge,
            }),
            [-14, 0, 14].flatMap((x, k) =>
                [16, 32, 48].map((y) =>
                    polygon(
                        [[x - 3.5, up + y + (k % 2) * 5], [x, up + y - 9 + (k % 2) * 5], [x + 3.5, up + y + (k % 2) * 5]],
                        { fill: metal.light, stroke: ink, strokeWidth: 0.9 },
                    ),
                ),
            ),
        ];
    },
    staff(arm) {
        const { up } = arm;
        return [
            pole(arm, { wood: '#7a5530', width: 8 }),
            path(
                ribbon(
                    [[0, up + 66], [-4, up + 30], [18, up + 10], [16, up - 16], [-8, up - 14], [-6, up + 4]],
                    [9, 10, 9, 8, 7, 3],
                ),
                { fill: '#8a6236', ...edge, filter: round(2) },
            ),
            circle(5, up - 2, 7, { fill: radial(['#fff', '#ffe277', '#e08a1c']), stroke: ink, strokeWidth: 1 }),
            hang(arm),
        ];
    },
    bow(arm) {
        const { look, long, metal, hilt } = arm;
        return [
            path(
                ribbon(
                    [
                        [14, -long * 0.5], [2, -long * 0.42], [-16, -long * 0.2], [-4, 0], [-16, long * 0.2],
                        [2, long * 0.42], [14, long * 0.5],
                    ],
                    [4, 6, 8, 10, 8, 6, 4],
                    8,
                ),
                { fill: linear([lighter(hilt, 0.4), hilt, darker(hilt, 0.4)], 0), ...edge, filter: round(1.5) },
            ),
            polyline([[13, -long * 0.49], look.pulled ?? [13, 0], [13, long * 0.49]], { stroke: '#f5ead2', strokeWidth: 1.8 }),
            rect(-10, -15, 11, 30, { rx: 4, fill: across(metal), ...edge }),
        ];
    },
    torch(arm) {
        const { metal } = arm;
        return [
            shaft(-90, 44, { wood: '#6d4526', width: 9 }),
            path('M-14 -84C-30 -112 -14 -128 -12 -158C4 -146 2 -134 10 -150C26 -128 26 -102 12 -84Z', {
                fill: radial(['#fff6b0', '#ffc23c', '#f06a1c', '#b4240f'], { cy: 0.75, r: 0.8 }),
            }),
            path('M-10 -72H10L14 -90H-14Z', { fill: across(metal), ...edge }),
        ];
    },
    whip(arm) {
        const { long, steel } = arm;
        return [
            [-1, 1].map((d) => [
                rect(d * 9 - 4, -long, 8, long, { rx: 4, fill: across(steel), ...edge }),
                Array.from({ length: 7 }, (_, i) =>
                    rect(d * 9 - 5.5, -long + 14 + (i * (long - 20)) / 7, 11, 5, {
                        rx: 2,
                        fill: steel.mid,
                        stroke: ink,
                        strokeWidth: 0.8,
                    }),
                ),
            ]),
            grip(arm, 30),
        ];
    },
};

/** `long`: from the hand up, `back`: from the hand down. */
export function weapon(kind, look = {}) {
    const { long = 300, back = 270, metal = gold, hilt = '#6b2a1c', steel = iron } = look;
    return weapons[kind]({ look, long, up: -long, back, metal, hilt, steel });
}

/** Things held before the body, their handle at (0, 0). */
export const held = {
    fan: () => [
        Array.from({ length: 9 }, (_, i) =>
            placed(
                0,
                -14,
                [
                    path('M0 0C-13 -26 -12 -66 0 -84C12 -66 13 -26 0 0Z', {
                        fill: linear(['#ffffff', '#f1ede0', '#c5bda6'], 0),
                        stroke: '#5b5348',
                        strokeWidth: 1.2,
                    }),
                    path('M-7 -66C-4 -76 -2 -80 0 -84C2 -80 4 -76 7 -66L0 -56Z', { fill: '#3a3431', opacity: 0.85 }),
                    line(0, -6, 0, -74, { stroke: '#a79c84', strokeWidth: 1.2 }),
                ],
                { turn: -64 + i * 16 },
            ),
        ),
        ellipse(0, -16, 13, 9, { fill: linear([jade.light, jade.mid, jade.dark]), ...edge }),
        rect(-4, -12, 8, 40, { rx: 4, fill: linear(['#a8703a', '#5b3418'], 0), ...edge }),
        tassel(0, 30, 26, '#b92f22', 4),
    ],
    disc: () => [
        rect(-2.5, -10, 5, 44, { rx: 2, fill: '#7d4a24', ...edge }),
        circle(0, -46, 38, { fill: radial(['#fffaf0', '#f9e3d6', '#e0a69a']), stroke: '#8a2f28', strokeWidth: 3 }),
        strands([[[[-24, -26], [-8, -46], [14, -66]], 3], [[[-6, -46], [4, -36], [16, -34]], 2.4]], { fill: '#5b3a24' }),
        [
            [-10, -52], [4, -62], [14, -66], [8, -38], [18, -34],
        ].map(([x, y]) => circle(x, y, 4.6, { fill: radial(['#fff', '#e65a74']) })),
        tassel(0, 34, 22, '#c8372a', 3),
    ],
    scroll: () =>
        placed(
            0,
            0,
            [
                rect(-42, -14, 84, 28, { rx: 6, fill: linear(['#f8ecc8', '#e0c68c', '#a57e42']), ...edge }),
                [-1, 1].map((d) => [
                    rect(d * 42 - 6, -18, 12, 36, { rx: 5, fill: linear(['#b34a32', '#6d1f14'], 0), ...edge }),
                    rect(d * 52 - 4, -7, 8, 14, { rx: 3, fill: gold.light, ...edge }),
                ]),
                rect(-7, -15, 14, 30, { fill: linear(['#d8422f', '#8e2418']), stroke: ink, strokeWidth: 1 }),
            ],
            { turn: -24 },
        ),
    book: () =>
        placed(
            0,
            0,
            [
                path('M-30 -38L26 -42L30 34L-26 38Z', { fill: '#f3e7c9', ...edge }),
                path('M-34 -36L20 -41L25 34L-29 39Z', { fill: linear(['#4f79b0', '#27456f']), ...edge }),
                path('M-27 -24L-12 -25.5L-9 12L-24 13Z', { fill: '#f5ecd2', stroke: ink, strokeWidth: 0.8 }),
                [-26, -8, 10, 28].map((y) => line(13, y, 20, y - 0.5, { stroke: '#f3e7c9', strokeWidth: 1.6 })),
            ],
            { turn: 10 },
        ),
    cup: () => [
        path('M-17 -20H17C17 -2 10 6 4 8V18L13 22H-13L-4 18V8C-10 6 -17 -2 -17 -20Z', {
            fill: linear([bronze.bright, bronze.light, bronze.mid, bronze.dark], 20),
            ...edge,
            filter: round(2),
        }),
        ellipse(0, -20, 17, 4.5, { fill: '#7b2230', stroke: bronze.bright, strokeWidth: 1.6 }),
    ],
    gourd: () => [
        path(
            smooth([
                [0, -50], [8, -46], [9, -34], [15, -22], [11, -8], [24, 10], [18, 36], [0, 44], [-18, 36], [-24, 10],
                [-11, -8], [-15, -22], [-9, -34], [-8, -46],
            ]),
            { fill: linear(['#f0c169', '#cf8a35', '#7a431a'], 25), ...edge, filter: round(4) },
        ),
        stroke([[-12, -8], [0, -5], [12, -8]], 5, { colour: '#b92f22', ends: 0.8 }),
        rect(-5, -58, 10, 11, { rx: 3, fill: '#b4372a', ...edge }),
    ],
    zither: () =>
        placed(
            0,
            0,
            [
                path('M-120 -14C-60 -24 70 -22 124 -12L120 14C60 20 -60 22 -116 14Z', {
                    fill: linear(['#a8552c', '#6a2a17', '#33120c']),
                    ...edge,
                    filter: round(2.5),
                }),
                [-8, -4, 0, 4, 8].map((y) => line(-108, y, 112, y * 0.9, { stroke: '#f1dca8', strokeWidth: 0.9 })),
                Array.from({ length: 11 }, (_, i) => circle(-90 + i * 17, -11.5, 1.8, { fill: '#fff' })),
            ],
            { turn: -9 },
        ),
    peach: () => [
        path(
            smooth([[0, -24], [18, -20], [24, 0], [12, 18], [0, 24], [-12, 18], [-24, 0], [-18, -20]]),
            { fill: radial(['#fff0d2', '#f9b79a', '#e0566a'], { cx: 0.35, cy: 0.6, r: 0.8 }), ...edge },
        ),
        stroke([[0, -24], [5, 0], [0, 22]], 2, { colour: '#c23a52' }),
        path('M0 -22C14 -40 34 -34 38 -26C26 -16 12 -16 0 -22Z', { fill: linear(['#8cc466', '#3a7a34']), ...edge }),
    ],
    tools: () =>
        placed(
            0,
            0,
            [
                rect(-4, -30, 8, 74, { rx: 3, fill: linear(['#b57a42', '#6d3f1c'], 0), ...edge }),
                path('M-24 -48H22L26 -38L20 -28H-24Z', { fill: linear([iron.bright, iron.light, iron.dark]), ...edge }),
            ],
            { turn: 24 },
        ),
    pouch: () => [
        path(
            smooth([[-6, -16], [6, -16], [20, 8], [14, 28], [-14, 28], [-20, 8]]),
            { fill: linear(['#f0d287', '#c28a2e', '#7d4c14']), ...edge, filter: round(2.5) },
        ),
        stroke([[-10, -14], [0, -11], [10, -14]], 5, { colour: '#a8281e', ends: 0.8 }),
        tassel(0, 30, 24, '#a8281e'),
    ],
};
