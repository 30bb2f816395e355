// Full-screen grounds of windows, and the larger pictures that belong to one window only.

import { board, rails } from './frames.mjs';
import { thing } from './land-maps.mjs';
import { heap } from './treasure.mjs';
import { bronze, gold, lacquer, mix, silk, wood as brown } from '../lib/palette.mjs';
import { cloud, corners, fret, nail, rays } from '../lib/ornament.mjs';
import { icon } from '../lib/icons.mjs';
import { bronzed, gilded, metalled, paper } from '../lib/surface.mjs';
import {
    blur,
    chamfered,
    circle,
    element,
    ellipse,
    filter,
    group,
    hollow,
    line,
    linear,
    mirrored,
    path,
    picture,
    placed,
    radial,
    rect,
    relief,
    star,
    tile,
} from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';

/** All that is light turns into one colour, all that is dark vanishes: a painting in gold on lacquer. */
const inOneColour = (colour) => {
    const [r, g, b] = [1, 3, 5].map((i) => parseInt(colour.slice(i, i + 2), 16) / 255);
    const values = `0 0 0 0 ${r} 0 0 0 0 ${g} 0 0 0 0 ${b} 0.4 0.7 0.2 0 -0.2`;
    return filter([
        element('feColorMatrix', { type: 'matrix', values }),
        element('feComposite', { in2: 'SourceAlpha', operator: 'in' }),
    ]);
};

/** Mountains over the mist, a temple, and a boat on its way there: what fills a window below a few lines. */
const landscape = (w, h, colour, opacity) =>
    group(
        [
            ['mountain', 0.3, 1, 0.5, { seed: 4 }],
            ['mountain', 0.56, 1, 0.55, { seed: 6 }],
            ['mountain', 0.22, 1, 0.9, { seed: 8 }],
            ['mountain', 0.09, 1, 1.35, { seed: 3 }],
            ['mountain', 0.64, 1, 0.95, { seed: 5 }],
            ['mountain', 0.93, 1, 1.6, { seed: 2 }],
            ['mountain', 0.81, 1, 1.15, { seed: 9 }],
            ['grove', 0.14, 0.98, 1.1, { kind: 'pine' }],
            ['grove', 0.62, 0.98, 0.9, { kind: 'pine' }],
            ['pagoda', 0.72, 0.98, 1.2],
            ['grove', 0.8, 0.99, 1.1, { kind: 'pine' }],
            ['ship', 0.42, 0.97, 0.8],
            ['crane', 0.47, 0.62, 0.8],
        ].map(([name, x, y, scale, look]) => thing([name, x * w, y * h, scale, look])[1]),
        { filter: inOneColour(colour), opacity },
    );

/** What large windows show where nothing else stands: moonlight from above, dark corners, and mountains under a moon. */
export const scenery = ({ w = 940, h = 566, low = 260 }) => {
    const glow = (x, y, a, b, colour, opacity) =>
        ellipse(x, y, a, b, {
            fill: radial([
                [0, colour, opacity],
                [0.5, colour, opacity * 0.5],
                [1, colour, 0],
            ]),
        });
    const far = [
        [0.2, 0.8, 2.1, 4],
        [0.52, 0.86, 1.7, 7],
        [0.8, 0.8, 2.4, 5],
    ];
    return picture(w, h, [
        glow(w * 0.5, 0, w * 0.62, h * 0.62, '#6f9db5', 0.3),
        glow(w * 0.5, h, w * 0.7, h * 0.4, '#c8713a', 0.16),
        circle(w * 0.69, h * 0.47, 40, { fill: '#f0b868', opacity: 0.1 }),
        glow(w * 0.69, h * 0.47, 120, 120, '#f0b868', 0.14),
        group(
            far.map(([x, y, scale, seed]) => thing(['mountain', x * w, h * (0.2 + y * 0.8), scale, { seed }])[1]),
            { filter: inOneColour(bronze.mid), opacity: 0.16 },
        ),
        glow(w * 0.3, h * 0.86, w * 0.4, 44, '#e8a868', 0.16),
        glow(w * 0.78, h * 0.9, w * 0.36, 40, '#e8a868', 0.16),
        placed(0, h - low, landscape(w, low, bronze.light, 0.3)),
        rect(0, 0, w, h, {
            fill: radial(
                [
                    [0, silk.night, 0],
                    [0.6, silk.night, 0.04],
                    [1, silk.night, 0.6],
                ],
                { r: 0.74 },
            ),
        }),
    ]);
};

const vignette = (w, h, strength = 0.75) =>
    rect(0, 0, w, h, {
        fill: radial(
            [
                [0, '#000', 0],
                [0.55, '#000', 0],
                [1, '#000', strength],
            ],
            { r: 0.75 },
        ),
    });

const lattice = (size, colour) =>
    tile(
        size,
        size,
        path(`M0 0H${size}V${size}H0ZM${size * 0.25} 0V${size * 0.75}H${size}M0 ${size * 0.25}H${size * 0.75}V${size}`, {
            fill: 'none',
            stroke: colour,
            strokeWidth: 2.5,
        }),
    );

/** A paper lantern that hangs from (x, 0). */
const lantern = (x, drop, size, colours = ['#ffdf9a', '#e8502c', '#7d160d']) => [
    line(x, 0, x, drop, { stroke: '#120905', strokeWidth: 2 }),
    circle(x, drop + size * 0.5, size * 1.1, {
        fill: radial([
            [0, colours[0], 0.5],
            [1, colours[1], 0],
        ]),
    }),
    rect(x - size * 0.2, drop - 2, size * 0.4, 7, { fill: bronze.mid }),
    ellipse(x, drop + size * 0.48, size * 0.52, size * 0.44, { fill: radial(colours, { cy: 0.55, r: 0.6 }) }),
    [-0.3, 0, 0.3].map((dx) =>
        ellipse(x, drop + size * 0.48, Math.abs(dx) * size, size * 0.44, {
            fill: 'none',
            stroke: colours[2],
            strokeWidth: 1,
            opacity: 0.5,
        }),
    ),
    rect(x - size * 0.2, drop + size * 0.88, size * 0.4, 5, { fill: bronze.mid }),
    line(x, drop + size * 0.95, x, drop + size * 1.35, { stroke: gold.mid, strokeWidth: 3, strokeDasharray: '2 1.5' }),
];

/** A paper window behind its lattice, brightest in the middle. */
const screenWindow = (x, y, w, h, cell, light, strength) => [
    rect(x, y, w, h, {
        fill: radial(
            [
                [0, mix(light, '#ffffff', 0.25), strength],
                [1, light, strength * 0.25],
            ],
            { r: 0.65 },
        ),
    }),
    rect(x, y, w, h, { fill: lattice(cell, '#1c0d07'), opacity: 0.5 }),
    rect(x, y, w, h, { fill: 'none', stroke: '#1c0d07', strokeWidth: 7 }),
    rect(x - 2, y - 2, w + 4, h + 4, { fill: 'none', stroke: bronze.dark, strokeWidth: 2 }),
];

/** A palace hall: pillars, paper windows, a beam with lanterns and a polished floor. */
export function hall({
    w = 960,
    h = 640,
    wall = ['#6a3a22', '#3a1d11', '#170b06'],
    pillar = lacquer,
    floor = 0.82,
    emblem,
    lanterns = true,
    light = '#ffcf87',
    pillars = [0.055, 0.2],
}) {
    const ground = h * floor;
    const post = (x, width) => [
        rect(x - width / 2, 40, width, ground - 40, {
            fill: linear(
                [
                    [0, pillar.deep],
                    [0.25, pillar.red ?? pillar.mid],
                    [0.42, pillar.bright ?? pillar.light],
                    [0.6, pillar.red ?? pillar.mid],
                    [1, pillar.deep],
                ],
                0,
            ),
            opacity: 0.95,
        }),
        [58, ground - 44].map((y) => [
            rect(x - width / 2 - 3, y, width + 6, 26, { fill: metalled(bronze, 0) }),
            fret(x - width / 2, y + 7, width, 11, { colour: bronze.deep, weight: 1.6 }),
        ]),
        rect(x - width / 2 - 7, ground - 16, width + 14, 20, { rx: 4, fill: linear(['#8a8378', '#3b362f']) }),
    ];
    return picture(w, h, [
        rect(0, 0, w, h, { fill: radial(wall, { cy: 0.42, r: 0.7 }) }),
        // paper windows with the evening behind them
        mirrored(w / 2, screenWindow(w * 0.075, 70, w * 0.1, ground - 110, 24, light, 0.14)),
        screenWindow(w * 0.26, 70, w * 0.48, ground - 110, 34, light, 0.32),
        emblem && icon(emblem, w / 2, h * 0.42, h * 0.46, { fill: '#1c0d07', opacity: 0.3 }),
        ellipse(w / 2, h * 0.4, w * 0.34, h * 0.4, {
            fill: radial([
                [0, light, 0.3],
                [1, light, 0],
            ]),
        }),
        rect(0, ground - 40, w, 40, { fill: linear([mix(wall[1], '#7a4424', 0.35), wall[2]]) }),
        rect(0, ground - 42, w, 4, { fill: bronzed(), opacity: 0.7 }),
        rect(0, ground, w, h - ground, { fill: linear(['#4d2a18', '#1c0e08']) }),
        Array.from({ length: 25 }, (_, i) =>
            line(w / 2 + (i - 12) * w * 0.05, ground, w / 2 + (i - 12) * w * 0.125, h, {
                stroke: '#0d0603',
                strokeWidth: 1.6,
                strokeOpacity: 0.6,
            }),
        ),
        [0.12, 0.34, 0.66].map((part) =>
            line(0, ground + (h - ground) * part, w, ground + (h - ground) * part, {
                stroke: '#0d0603',
                strokeWidth: 1.6,
                strokeOpacity: 0.6,
            }),
        ),
        rect(w * 0.2, ground, w * 0.6, h - ground, {
            fill: radial(
                [
                    [0, light, 0.22],
                    [1, light, 0],
                ],
                { cy: 0, r: 0.6 },
            ),
        }),
        // the polished floor gives back pillars and windows
        pillars.map((x, i) =>
            mirrored(
                w / 2,
                rect(w * x - (i ? 15 : 23), ground, i ? 30 : 46, (h - ground) * 0.8, {
                    fill: linear([
                        [0, pillar.red ?? pillar.mid, 0.45],
                        [1, pillar.red ?? pillar.mid, 0],
                    ]),
                }),
            ),
        ),
        path(`M${w * 0.3} ${ground}H${w * 0.7}L${w * 0.8} ${h}H${w * 0.2}Z`, {
            fill: linear([
                [0, light, 0.2],
                [1, light, 0.01],
            ]),
            filter: blur(9),
        }),
        pillars.map((x, i) => mirrored(w / 2, post(w * x, i ? 30 : 46))),
        // dust in the light that falls in from above
        [0.3, 0.44, 0.6].map((x, i) =>
            path(`M${w * x} 48h${46 + i * 12}L${w * (x + 0.2) + 70} ${ground + 30}h${-110 - i * 20}Z`, {
                fill: linear([
                    [0, light, 0.15],
                    [1, light, 0],
                ]),
                filter: blur(7),
            }),
        ),
        rect(0, 0, w, 48, { fill: linear([brown.mid, brown.dark, brown.deep]) }),
        fret(0, 17, w, 17, { weight: 2, opacity: 0.55 }),
        rect(0, 44, w, 7, { fill: bronzed() }),
        lanterns && mirrored(w / 2, [lantern(w * 0.128, 66, 56), lantern(w * 0.31, 54, 38)]),
        vignette(w, h, 0.62),
    ]);
}

/** Brocade with clouds in a gilded frame. */
export function brocade({ w = 960, h = 640, colours = ['#7c2418', '#4b120d', '#1f0705'], thread = gold.light, frame = true }) {
    const cell = tile(150, 96, [
        cloud(46, 30, { scale: 0.62, colour: thread, weight: 3 }),
        cloud(121, 78, { scale: 0.62, flip: true, colour: thread, weight: 3 }),
    ]);
    return picture(w, h, [
        rect(0, 0, w, h, { fill: radial(colours, { r: 0.72 }) }),
        rect(0, 0, w, h, { fill: cell, opacity: 0.13 }),
        vignette(w, h, 0.45),
        frame && [
            rails(0, 0, w, h, 14, { fill: '#120704' }),
            rails(2, 2, w - 4, h - 4, 10, { fill: gold.mid, filter: relief({ size: 2, height: 3.5, shine: 0.5 }) }),
            rails(20, 20, w - 40, h - 40, 1.5, { fill: gold.mid, opacity: 0.7 }),
            group(corners(2, 2, w - 4, h - 4, 76, { fill: gilded() }), { filter: relief({ size: 1.5, height: 3, shine: 0.55 }) }),
        ],
    ]);
}

/** A leaf of a thread-bound book: paper as dark as silk in golden lines, on which light text is read from edge to edge. */
export function bookLeaf({ w = 960, h = 640 }) {
    const spine = 26;
    const stitch = (y) => [
        line(5, y, spine, y, { stroke: '#e6d3a0', strokeWidth: 3, strokeLinecap: 'round' }),
        circle(spine, y, 3, { fill: '#0a0503' }),
    ];
    return picture(w, h, [
        rect(0, 0, w, h, { fill: linear([lacquer.mid, lacquer.deep]) }),
        rails(1, 1, w - 2, h - 2, 3, { fill: bronze.mid }),
        [6, 3, 0].map((shift) =>
            rect(spine + 4, 9, w - spine - 18 + shift, h - 24 + shift, {
                fill: mix('#d9c492', '#7a6438', shift / 8),
                stroke: '#3a2d17',
                strokeWidth: 0.7,
            }),
        ),
        rect(spine + 4, 9, w - spine - 20, h - 26, { fill: radial([silk.dark, silk.deep, silk.night], { r: 0.75 }) }),
        rails(spine + 10, 15, w - spine - 32, h - 38, 1.6, { fill: gold.mid, opacity: 0.75 }),
        rails(spine + 15, 20, w - spine - 42, h - 48, 0.7, { fill: gold.mid, opacity: 0.6 }),
        placed(spine + 16, h - 274, landscape(w - spine - 44, 246, gold.light, 0.16)),
        mirrored((w + spine - 12) / 2, cloud(98, 62, { scale: 0.8, colour: gold.light, opacity: 0.2 })),
        line(spine, 5, spine, h - 5, { stroke: '#e6d3a0', strokeWidth: 2 }),
        [0.08, 0.36, 0.64, 0.92].map((part) => stitch(h * part)),
    ]);
}

/** A letter: paper with a landscape in ink below the words. */
export function letterSheet({ w = 470, h = 320 }) {
    const sheet = (look) => rect(2, 2, w - 4, h - 5, { rx: 3, ...look });
    return picture(w, h, [
        rect(0, 1, w, h - 1, { rx: 4, fill: '#000', opacity: 0.55 }),
        paper(sheet, { seed: 11 }),
        placed(14, h - 144, landscape(w - 28, 130, '#4a3418', 0.26)),
        rails(10, 10, w - 20, h - 21, 1.6, { fill: lacquer.mid, opacity: 0.6 }),
        rails(14, 14, w - 28, h - 29, 0.8, { fill: lacquer.mid, opacity: 0.4 }),
    ]);
}

/** The card that brings gold every day: red, with clouds and heaps of what it brings. */
export function goldCard({ w = 474, h = 344 }) {
    const look = { colour: gold.light, opacity: 0.14 };
    return board({
        w,
        h,
        corner: 46,
        inner: [lacquer.red, lacquer.mid, lacquer.dark],
        painted: [
            [0.14, 0.28, 0.42].map((y, row) =>
                mirrored(w / 2, cloud(w * (row % 2 ? 0.3 : 0.12), h * (y + 0.12), { scale: 0.62, ...look })),
            ),
            mirrored(w / 2, heap(88, h - 44, 46, 3)),
        ],
    });
}

/** A black curtain with a round hole, through which light falls: clear up to the radius `r`, and dark from `glow` on. */
export const hole = ({ w = 960, h = 640, r = 34, glow = 150 }) => {
    const x = w / 2;
    const y = h / 2;
    return picture(w, h, [
        path(`M0 0H${w}V${h}H0ZM${x - glow} ${y}a${glow} ${glow} 0 1 0 ${2 * glow} 0a${glow} ${glow} 0 1 0 ${-2 * glow} 0Z`, {
            fill: '#000',
            fillRule: 'evenodd',
        }),
        circle(x, y, glow + 0.5, {
            fill: radial(
                [0, 0.1, 0.2, 0.35, 0.55, 0.75, 1].map((far) => [
                    (r + far * (glow - r)) / glow,
                    '#000',
                    1 - (1 - far) ** 3,
                ]),
            ),
        }),
    ]);
};

/** The wheel of the busy overlay. */
export function wheel({ size = 100, spokes = 12 }) {
    const r = size / 2;
    return picture(size, size, [
        circle(r, r, r - 2, { fill: '#0d0705', opacity: 0.55 }),
        Array.from({ length: spokes }, (_, i) =>
            placed(
                r,
                r,
                rect(-3.5, -r + 7, 7, r * 0.36, { rx: 3.5, fill: gold.light, opacity: 0.12 + (0.88 * i) / (spokes - 1) }),
                { turn: (i * 360) / spokes },
            ),
        ),
        circle(r, r, r * 0.36, { fill: bronzed(), filter: relief({ size: 1.2, height: 2.4 }) }),
        icon('yin-yang', r, r, r * 0.6, { fill: '#1d0d06' }),
    ]);
}

/** A kingdom's emblem, or its closed back. */
export function emblem({ size = 220, colours, symbol, name }) {
    const r = size / 2;
    return picture(size, size, [
        star(r, r, r - 1, { points: 16, inner: 0.92 }, { fill: '#0d0705' }),
        star(
            r,
            r,
            r - 3,
            { points: 16, inner: 0.92 },
            { fill: gilded(), filter: relief({ size: 2.4, height: 4.5, shine: 0.55 }) },
        ),
        circle(r, r, r * 0.8, { fill: '#0d0705' }),
        circle(r, r, r * 0.78, {
            fill: radial([colours.mid, colours.dark, colours.deep], { cy: 0.35, r: 0.75 }),
            filter: hollow({ blur: 6 }),
        }),
        circle(r, r, r * 0.71, { fill: 'none', stroke: gold.mid, strokeWidth: 1.6 }),
        icon(symbol, r, r * (name ? 0.9 : 1), size * (name ? 0.46 : 0.52), {
            fill: linear([gold.bright, gold.light, gold.mid]),
            raised: { size: 1.8, height: 3.6 },
            drop: { dy: 3, blur: 3 },
        }),
        name && text(name, r, r * 1.5, size * 0.13, { fill: gold.bright, outline: '#160905', outlineWidth: 2.4 }),
    ]);
}

/** One row of a reward list: a lacquered strip with its state at the right end. */
export function rewardRow({ w = 680, h = 96, claimed = false }) {
    const fill = claimed ? ['#3a352f', '#24201c'] : [silk.light, silk.dark];
    return picture(w, h, [
        chamfered(0, 0, w, h, 7, { fill: '#0a0503' }),
        chamfered(1, 1, w - 2, h - 2, 6.5, {
            fill: claimed ? linear(['#7b746a', '#4a453e']) : bronzed(),
            filter: relief({ size: 1, height: 2, shine: 0.4 }),
        }),
        chamfered(4, 4, w - 8, h - 8, 5, { fill: linear(fill) }),
        cloud(w * 0.6, h * 0.55, { scale: h / 90, colour: claimed ? '#8f877b' : bronze.light, opacity: 0.16 }),
        claimed &&
            placed(
                w - 84,
                h / 2,
                [
                    rect(-62, -20, 124, 40, { rx: 5, fill: 'none', stroke: '#d9553c', strokeWidth: 3 }),
                    text('Received', 0, 0, 23, { fill: '#e8674c' }),
                ],
                { turn: -8, opacity: 0.9 },
            ),
    ]);
}

/** "Day n" on a small banner. */
export const dayBanner = ({ day, w = 84, h = 84 }) =>
    picture(w, h, [
        path(`M4 2H${w - 4}V${h - 18}L${w / 2} ${h - 2}L4 ${h - 18}Z`, { fill: '#0a0503' }),
        path(`M6 4H${w - 6}V${h - 19}L${w / 2} ${h - 5}L6 ${h - 19}Z`, {
            fill: linear([lacquer.bright, lacquer.red, lacquer.dark]),
            stroke: gold.light,
            strokeWidth: 1.6,
        }),
        text('Day', w / 2, 19, 17, { fill: gold.bright, outline: '#2a0c06' }),
        text(String(day), w / 2, 46, 36, { fill: linear([gold.bright, gold.light]), outline: '#2a0c06', outlineWidth: 2 }),
    ]);

/** A red seal stamped at a slant. */
export const stamp = ({ w = 124, h = 84, words }) =>
    picture(
        w,
        h,
        placed(
            w / 2,
            h / 2,
            [
                rect(-w * 0.43, -h * 0.26, w * 0.86, h * 0.52, {
                    rx: 6,
                    fill: '#2a0805',
                    fillOpacity: 0.5,
                    stroke: '#f0543a',
                    strokeWidth: 4,
                }),
                text(words, 0, 0, 24, { fill: '#ff7a5c', fit: w * 0.76 }),
            ],
            { turn: -14 },
        ),
    );

/** A panel with a title, a line below, and what `body` draws between them. */
export function offer({ w, h, words, below, symbol, body, titleSize = 40 }) {
    return picture(w, h, [
        chamfered(0, 0, w, h, 16, { fill: '#0a0503' }),
        chamfered(1.5, 1.5, w - 3, h - 3, 15, { fill: gilded(), filter: relief({ size: 1.8, height: 3.4, shine: 0.5 }) }),
        chamfered(8, 8, w - 16, h - 16, 11, { fill: '#0a0503' }),
        chamfered(9.5, 9.5, w - 19, h - 19, 10, { fill: radial(['#8e2f1d', '#551710', '#260906'], { cy: 0.3, r: 0.8 }) }),
        rays(w / 2, h * 0.42, Math.min(w, h) * 0.62, { colour: gold.light, opacity: 0.16 }),
        mirrored(w / 2, cloud(w * 0.12, h - 44, { scale: 0.9, colour: gold.light, opacity: 0.28 })),
        symbol && icon(symbol, w / 2, h * 0.5, h * 0.42, { fill: linear([gold.bright, gold.mid]), raised: true, opacity: 0.9 }),
        words &&
            text(words, w / 2, 22 + titleSize * 0.7, titleSize, {
                fill: linear([gold.bright, gold.light, gold.mid]),
                outline: '#1f0805',
                outlineWidth: 3,
                fit: w - 60,
                drop: true,
            }),
        below && text(below, w / 2, h - 34, 20, { fill: '#ffe9c4', outline: '#1f0805', outlineWidth: 2, fit: w - 60 }),
        body?.(),
    ]);
}

// ---- VIP ----------------------------------------------------------------------------------------------------------

/** The number of a VIP level, richer with each level. */
export function vipLevel({ level, w = 250, h = 64 }) {
    const share = level / 10;
    const colours = level === 0 ? { bright: '#ffffff', light: '#d8d8d4', mid: '#8d8a84' } : gold;
    return picture(w, h, [
        ellipse(w / 2, h / 2, w * 0.5, h * 0.46, {
            fill: radial([
                [0, mix('#ffd766', '#ff5b2c', share), 0.25 + share * 0.4],
                [1, '#ff8a2c', 0],
            ]),
        }),
        mirrored(
            w / 2,
            icon('feathered-wing', w * 0.86, h / 2, h * (0.6 + share * 0.35), {
                fill: linear([colours.light, colours.mid]),
                outline: '#1f0a04',
                flip: true,
                opacity: 0.5 + share * 0.5,
            }),
        ),
        text(`VIP ${level}`, w / 2, h / 2, h * 0.66, {
            fill: linear([colours.bright, colours.light, colours.mid]),
            outline: '#1f0a04',
            outlineWidth: 3,
            raised: { size: 1, height: 2, shine: 0.4 },
            drop: true,
        }),
    ]);
}

/** Eleven marks over the VIP bar. */
export const ticks = ({ w = 772, h = 26, count = 11 }) =>
    picture(
        w,
        h,
        Array.from({ length: count }, (_, i) => {
            const x = Math.min(w - 2, Math.max(2, (i * w) / (count - 1)));
            return [rect(x - 2, 1, 4, h - 2, { fill: '#0a0503' }), rect(x - 1, 2, 2, h - 4, { fill: gold.light })];
        }),
    );

/** A large reward for a VIP page. */
export const reward = ({ size = 124, draw, colours }) =>
    picture(size, size, [
        circle(size / 2, size / 2, size / 2 - 1, { fill: '#0a0503' }),
        circle(size / 2, size / 2, size / 2 - 2.5, { fill: gilded(), filter: relief({ size: 1.8, height: 3.2, shine: 0.5 }) }),
        circle(size / 2, size / 2, size / 2 - 9, {
            fill: radial([colours.mid, colours.dark, colours.deep], { r: 0.6 }),
            stroke: '#0a0503',
            strokeWidth: 2,
        }),
        draw(size),
    ]);

// ---- the lottery --------------------------------------------------------------------------------------------------

/** The body of the slot machine. */
export const machine = ({ w = 470, h = 330 }) =>
    picture(w, h, [
        path(
            `M30 ${h * 0.2}C${w * 0.25} -${h * 0.06} ${w * 0.75} -${h * 0.06} ${w - 30} ${h * 0.2}L${w - 6} ${h - 30}V${h}H6V${h - 30}Z`,
            { fill: '#0a0503' },
        ),
        path(
            `M34 ${h * 0.215}C${w * 0.25} -${h * 0.04} ${w * 0.75} -${h * 0.04} ${w - 34} ${h * 0.215}L${w - 11} ${h - 30}V${h - 5}H11V${h - 30}Z`,
            { fill: gilded(), filter: relief({ size: 3, height: 5, shine: 0.5 }) },
        ),
        path(`M46 ${h * 0.25}C${w * 0.28} ${h * 0.01} ${w * 0.72} ${h * 0.01} ${w - 46} ${h * 0.25}L${w - 26} ${h - 34}H26Z`, {
            fill: radial([lacquer.bright, lacquer.red, lacquer.dark], { cy: 0.3, r: 0.8 }),
        }),
        fret(30, h - 25, w - 60, 13, { colour: lacquer.dark, weight: 2 }),
        mirrored(w / 2, cloud(w * 0.2, h * 0.22, { scale: 0.8, colour: gold.light, opacity: 0.8 })),
    ]);

/** The frame round the reels, with three clear openings 118 apart. */
export function reelFrame({ w = 386, h = 160 }) {
    const [opening, tall, top] = [104, 116, 22];
    const lefts = [0, 1, 2].map((i) => w / 2 + (i - 1) * 118 - opening / 2);
    const holes = lefts.map((x) => `M${x} ${top}v${tall}h${opening}v${-tall}Z`).join('');
    const body = (inset, look) =>
        path(`M${inset} ${inset}H${w - inset}V${h - inset}H${inset}Z${holes}`, { fillRule: 'evenodd', ...look });
    return picture(w, h, [
        body(0, { fill: '#0a0503' }),
        group(body(1.5, { fill: gilded() }), { filter: relief({ size: 2.4, height: 4, shine: 0.5 }) }),
        lefts.map((x) => [
            rect(x, top, opening, 26, {
                fill: linear([
                    [0, '#000', 0.6],
                    [1, '#000', 0],
                ]),
            }),
            rect(x, top + tall - 26, opening, 26, {
                fill: linear([
                    [0, '#000', 0],
                    [1, '#000', 0.6],
                ]),
            }),
        ]),
        [14, h - 11].map((y) =>
            Array.from({ length: 13 }, (_, i) => nail(20 + (i * (w - 40)) / 12, y - 3, 3.4, ['#fff', '#ff9a5c', '#a02414'])),
        ),
    ]);
}

/** A lamp over a reel, dark or lit. */
export const lamp = ({ w = 64, h = 56, lit = false }) =>
    picture(w, h, [
        lit &&
            circle(w / 2, h * 0.46, h * 0.46, {
                fill: radial([
                    [0, '#fff6c0', 0.95],
                    [0.5, '#ffb43c', 0.5],
                    [1, '#ff7a1c', 0],
                ]),
            }),
        path(`M${w / 2 - 15} ${h * 0.74}C${w / 2 - 19} ${h * 0.1} ${w / 2 + 19} ${h * 0.1} ${w / 2 + 15} ${h * 0.74}Z`, {
            fill: lit
                ? radial(['#fff', '#ffe27a', '#ff9a2c'], { cy: 0.4 })
                : radial(['#7d4a3a', '#4a1d14', '#210a06'], { cy: 0.35 }),
            stroke: '#0a0503',
            strokeWidth: 1.5,
        }),
        rect(w / 2 - 20, h * 0.72, 40, 12, { rx: 3, fill: gilded(), stroke: '#0a0503', strokeWidth: 1.5 }),
    ]);

export const leverTrack = ({ w = 54, h = 116 }) =>
    picture(w, h, [
        rect(w / 2 - 12, 2, 24, h - 4, { rx: 12, fill: '#0a0503' }),
        rect(w / 2 - 11, 3, 22, h - 6, { rx: 11, fill: gilded(), filter: relief({ size: 1.4, height: 2.6 }) }),
        rect(w / 2 - 5, 10, 10, h - 20, { rx: 5, fill: linear(['#0d0604', '#3a1d14'], 0) }),
    ]);

export const leverKnob = ({ size = 50 }) =>
    picture(size, size, [
        circle(size / 2, size / 2, size / 2 - 1, { fill: '#1d0503' }),
        circle(size / 2, size / 2, size / 2 - 2.5, {
            fill: radial(['#ffb59a', '#e2412a', '#8a150c', '#5a0b06'], { cx: 0.36, cy: 0.3, r: 0.8 }),
        }),
        ellipse(size * 0.38, size * 0.3, size * 0.13, size * 0.09, { fill: '#fff', opacity: 0.75 }),
    ]);
