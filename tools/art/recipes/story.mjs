// Scenes: battlefields, the pictures of the story and the tutorial, the kingdoms, events and merchants.

import { render } from '../lib/files.mjs';
import { icon } from '../lib/icons.mjs';
import { rays } from '../lib/ornament.mjs';
import { darker, gold, iron, kingdoms, lighter, mix, silver } from '../lib/palette.mjs';
import { gilded, paper, wood } from '../lib/surface.mjs';
import { circle, clip, ellipse, group, line, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { fire, styles } from './buildings-parts.mjs';
import { chance, ink, round, smooth, strands, stroke } from './heroes-brush.mjs';
import { change, framed } from './heroes.mjs';
import { steed } from './equipment.mjs';
import { haze, mood } from './land.mjs';
import { thing, weather } from './land-maps.mjs';
import { vista } from './land-vista.mjs';

const edge = { stroke: ink, strokeWidth: 1.6, strokeLinejoin: 'round' };

/** The dark towards the edges of a battlefield: it leads the eye to those who fight. */
export const edges = ({ w = 480, h = 320 }) =>
    picture(
        w,
        h,
        rect(0, 0, w, h, {
            fill: radial(
                [
                    [0, '#0a0610', 0],
                    [0.56, '#0a0610', 0],
                    [1, '#0a0610', 0.66],
                ],
                { r: 0.74 },
            ),
        }),
    );

/** People in a scene, each as [look, x of the head, y of the head, scale]. They are drawn before anything else of the picture. */
export const cast = (people, w, h) =>
    (people ?? []).map(([look, x, y, scale]) => {
        const one = framed(look, w, h, look.flipped ? w - x : x, y, scale);
        return look.flipped ? group(one, { transform: `translate(${w} 0) scale(-1 1)` }) : one;
    });

/** A silk curtain, darker towards its edges. */
export function silk({ w = 960, h = 640, folds = 15, colours = ['#7a1c14', '#4a0f0c', '#1e0606'] }) {
    const wide = w / folds;
    const fold = (i) => {
        const x = i * wide, sway = 10 * Math.sin(i * 2.1), hem = h + 20;
        const shape = `M${x} 0C${x + sway} ${h * 0.4} ${x - sway} ${h * 0.7} ${x} ${hem}Q${x + wide / 2} ${hem + 14} ${x + wide + 1} ${hem}C${x + wide - sway} ${h * 0.7} ${x + wide + sway} ${h * 0.4} ${x + wide + 1} 0Z`;
        return path(shape, { fill: linear([[0, colours[2]], [0.3, colours[0]], [0.55, colours[1]], [1, colours[2]]], 0) });
    };
    return picture(w, h, [
        rect(0, 0, w, h, { fill: colours[2] }),
        Array.from({ length: folds }, (_, i) => fold(i)),
        rect(0, 0, w, h, { fill: radial([[0, '#ff9a4a', 0.22], [0.35, '#000', 0], [0.7, '#000', 0.35], [1, '#000', 0.85]], { r: 0.72 }) }),
    ]);
}

/** A tall war banner whose pole stands on (x, y). */
export function banner(x, y, h, colours, sign, { wide = h * 0.3, way = 1 } = {}) {
    const top = y - h;
    const cloth = `M${x + way * 4} ${top + h * 0.05}C${x + way * wide * 0.4} ${top + h * 0.02} ${x + way * wide * 0.7} ${top + h * 0.1} ${x + way * wide} ${top + h * 0.05}C${x + way * wide * 0.92} ${top + h * 0.25} ${x + way * wide * 1.08} ${top + h * 0.42} ${x + way * wide * 0.96} ${top + h * 0.62}L${x + way * wide * 0.72} ${top + h * 0.56}L${x + way * wide * 0.5} ${top + h * 0.65}L${x + way * wide * 0.28} ${top + h * 0.57}L${x + way * 4} ${top + h * 0.63}Z`;
    return [
        rect(x - h * 0.011, top - 8, h * 0.022, h + 8, { fill: linear(['#b98448', '#5a3218'], 0), ...edge }),
        path(`M${x} ${top - h * 0.1}l${h * 0.02} ${h * 0.055}l${-h * 0.02} ${h * 0.04}l${-h * 0.02} ${-h * 0.04}z`, {
            fill: linear([iron.bright, iron.mid], 0),
            ...edge,
        }),
        path(cloth, {
            fill: linear(
                [
                    [0, colours.light],
                    [0.25, colours.mid],
                    [0.5, colours.dark],
                    [0.72, colours.mid],
                    [1, colours.dark],
                ],
                8,
            ),
            ...edge,
            filter: round(Math.max(2, h * 0.012)),
        }),
        path(cloth, {
            fill: 'none',
            stroke: gold.light,
            strokeWidth: Math.max(1.4, h * 0.008),
            strokeDasharray: `${h * 0.02} ${h * 0.012}`,
        }),
        sign && [
            circle(x + way * wide * 0.52, top + h * 0.31, wide * 0.33, {
                fill: colours.bright,
                opacity: 0.92,
                stroke: colours.deep,
                strokeWidth: 2,
            }),
            text(sign, x + way * wide * 0.52, top + h * 0.31, wide * 0.46, { face: 'brush', fill: colours.deep }),
        ],
    ];
}

const sunlit = (colour) => mix(colour, '#ffe2a8', 0.42);

/** Ranks of soldiers with spears, from x to the right, or to the left if `wide` is negative. Each rank begins `lean` further on. */
export function host(x, y, wide, { size = 26, colour = '#2a2420', rows = 2, flag, seed = 1, lean = 0 } = {}) {
    const random = chance(seed);
    const steel = mix(colour, '#aab4bc', 0.5);
    // Whoever stands farther away is paler.
    const man = (px, py, s, far) => {
        const cloth = mix(colour, '#d8b890', far * 0.3),
            at = (dx, dy) => `${(px + dx * s).toFixed(1)} ${(py + dy * s).toFixed(1)}`;
        return [
            ellipse(px + s * 0.12, py, s * 0.3, s * 0.08, { fill: '#14122a', opacity: 0.35 }),
            path(`M${at(0.19, 0)}L${at(0.21, -1.5)}`, { stroke: mix('#5a3a22', cloth, 0.3), strokeWidth: Math.max(0.9, s * 0.045) }),
            path(`M${at(0.21, -1.74)}L${at(0.26, -1.5)}H${(px + s * 0.16).toFixed(1)}Z`, { fill: silver.bright }),
            path(`M${at(-0.17, 0)}C${at(-0.25, -0.42)} ${at(-0.18, -0.62)} ${at(0, -0.66)}C${at(0.18, -0.62)} ${at(0.25, -0.42)} ${at(0.17, 0)}Z`, {
                fill: linear([sunlit(cloth), cloth, darker(cloth, 0.45)], 0),
                stroke: ink,
                strokeWidth: s * 0.022,
            }),
            path(`M${at(-0.2, -0.46)}C${at(-0.16, -0.6)} ${at(0.16, -0.6)} ${at(0.2, -0.46)}L${at(0.17, -0.38)}C${at(0.1, -0.46)} ${at(-0.1, -0.46)} ${at(-0.17, -0.38)}Z`, { fill: steel }),
            circle(px, py - s * 0.74, s * 0.12, { fill: '#b07c54' }),
            path(`M${at(-0.16, -0.7)}C${at(-0.17, -0.92)} ${at(-0.06, -0.97)} ${at(0, -1.02)}C${at(0.06, -0.97)} ${at(0.17, -0.92)} ${at(0.16, -0.7)}C${at(0.06, -0.78)} ${at(-0.06, -0.78)} ${at(-0.16, -0.7)}Z`, {
                fill: linear([sunlit(steel), steel, darker(steel, 0.5)], 0),
                stroke: ink,
                strokeWidth: s * 0.022,
            }),
            flag && circle(px, py - s * 1.03, s * 0.05, { fill: flag }),
        ];
    };
    const banner = (px, py, s) => [
        line(px, py, px, py - s * 2.5, { stroke: ink, strokeWidth: s * 0.07 }),
        path(`M${px} ${py - s * 2.5}q${s * 0.3} ${-s * 0.12} ${s * 0.66} 0v${s * 0.52}q${-s * 0.32} ${-s * 0.12} ${-s * 0.66} 0z`, {
            fill: linear([sunlit(flag), flag, darker(flag, 0.35)], 0),
            stroke: ink,
            strokeWidth: s * 0.03,
        }),
    ];
    return Array.from({ length: rows }, (_, r) => {
        const s = size * (1 + r * 0.1);
        return Array.from({ length: Math.floor(Math.abs(wide) / (s * 0.5)) }, (_, i) => {
            const px = x + Math.sign(wide) * (r * lean + (i + (r % 2) / 2) * s * 0.5) + random(-1, 1),
                py = y + r * size * 0.42 + random(-0.6, 0.6);
            return [flag && (i + 4 * r) % 9 === 3 && r % 2 === 0 && banner(px, py, s), man(px, py, s, 1 - (r + 1) / rows)];
        });
    });
}

/** Scrub where a field begins: without it walls and hills would end in a ruled line. */
function verge(w, y, colour) {
    const random = chance(11);
    const look = { fill: linear([lighter(colour, 0.42), lighter(colour, 0.12), colour]) };
    const bush = (x, at, size) => [
        ellipse(x + size * 0.3, at + 1, size * 1.7, size * 0.4, { fill: darker(colour, 0.4), opacity: 0.3 }),
        [
            [-0.9, 0.55],
            [0.8, 0.5],
            [0, 0.8],
        ].map(([aside, r]) => ellipse(x + aside * size, at - r * size * 0.5, r * size, r * size * 0.66, look)),
    ];
    const patches = Array.from({ length: 22 }, () => random(0, w));
    return patches
        .flatMap((x) => Array.from({ length: 7 }, () => [x + random(-46, 46), y + random(0, 1) ** 2 * 15, random(3, 8)]))
        .sort((one, other) => one[1] - other[1])
        .map((one) => bush(...one));
}

/** Where armies meet the grass is worn off, in patches, and hooves and boots have left their marks. */
function trodden(x, y, a, b, earth, strong, random) {
    const somewhere = (far) => {
        const [turn, off] = [random(0, 2 * Math.PI), random(0, 1) ** 0.6 * far];
        return [x + Math.cos(turn) * off * a, y + Math.sin(turn) * off * b];
    };
    const soil = mix(earth, '#8a6438', 0.45);
    const worn = (opacity, far) => ({ fill: radial([[0, soil, opacity * strong], [far, soil, opacity * 0.8 * strong], [1, soil, 0]]) });
    return [
        ellipse(x, y, a, b, worn(0.3, 0.4)),
        Array.from({ length: 60 }, () => {
            const size = random(24, 76);
            return ellipse(...somewhere(1), size, size * random(0.16, 0.26), worn(0.3, 0.75));
        }),
        Array.from({ length: 130 }, () => {
            const [px, py] = somewhere(0.95),
                size = 1.4 + (3 * (py - y + b)) / (2 * b);
            return ellipse(px, py, size, size * 0.4, { fill: darker(earth, 0.62), opacity: 0.3 * strong });
        }),
    ];
}

/**
 * What gives a battlefield depth: mist at its far end, sun on its middle, where the armies meet, shadows of clouds round
 * it, and tall grass close to the eye, in the lower corners.
 */
function depth(w, h, { sun = '#fff0b4', shade = '#16202e', blades = '#24361c', mist = '#f6efdc', strong = 1, earth, seed }) {
    const drift = chance(seed * 13 + 5); // no two fields lie under the same clouds
    const spot = (x, y, a, b, colour, opacity) =>
        ellipse(x, y, a, b, {
            fill: radial([
                [0, colour, opacity * strong],
                [0.55, colour, opacity * 0.7 * strong],
                [1, colour, 0],
            ]),
        });
    const random = chance(7);
    const tuft = (x, size) =>
        strands(
            Array.from({ length: 26 }, () => {
                const [from, lean, tall] = [x + random(-70, 70), random(-26, 26), random(0.45, 1) * size];
                return [
                    [
                        [from, h + 8],
                        [from + lean * 0.3, h - tall * 0.6],
                        [from + lean, h - tall],
                    ],
                    random(5, 9),
                ];
            }),
            { fill: linear([lighter(blades, 0.16), blades, darker(blades, 0.3)]) },
        );
    return [
        haze(w * 0.5, 200, w * 1.3, 74, { colour: mist, opacity: 0.5 * strong }),
        spot(w * 0.5, h * 0.58, w * 0.46, h * 0.27, sun, 0.34),
        trodden(w * 0.5, h * 0.66, w * 0.34, h * 0.2, earth, strong, drift),
        spot(w * drift(-0.02, 0.2), h * drift(0.42, 0.6), w * drift(0.18, 0.32), h * drift(0.06, 0.11), shade, 0.34),
        spot(w * drift(0.8, 1), h * drift(0.55, 0.78), w * drift(0.2, 0.34), h * drift(0.08, 0.14), shade, 0.36),
        spot(w * drift(0.2, 0.7), h * 0.97, w * 0.42, h * 0.12, shade, 0.42),
        spot(w * drift(0.3, 0.75), h * 0.36, w * 0.2, h * 0.035, shade, 0.26),
        blades &&
            [
                [0.03, 92],
                [0.17, 46],
                [0.97, 96],
                [0.84, 44],
            ].map(([x, size]) => tuft(w * x, size)),
    ];
}

/** Any outdoor scene: a vista, things that stand in it, people in front. `beams`: how bright the sun's rays are. */
export function scene({
    w = 960,
    h = 640,
    land,
    beams,
    things = [],
    people,
    banners = [],
    hosts = [],
    after = [],
    weather: falling,
    sky = { rim: 0.4 },
    light,
    frame,
}) {
    const cut = cast(people, w, h);
    const drawn = things.map((one) => thing(one)[1]);
    if (light) {
        const { blades = '#24361c', scrub = blades } = light;
        const walls = things.findLastIndex(([what]) => what === 'cityWall') + 1; // it grows before them
        drawn.splice(walls, 0, verge(w, walls ? things.find(([what]) => what === 'turf')[2] : land.field.y, scrub));
    }
    return picture(w, h, [
        vista({ w, h, ...land }),
        beams &&
            group(rays(land.sun.x, land.sun.y, 560, { count: 26, colour: land.sun.colour, opacity: beams }), {
                clipPath: clip(rect(0, 0, w, land.field.y)),
            }),
        drawn,
        hosts.map(([x, y, wide, look]) => host(x, y, wide, look)),
        banners.map(([x, y, size, k, way]) => banner(x, y, size, kingdoms[k] ?? k, kingdoms[k]?.sign ?? k.sign, { way })),
        after,
        light && depth(w, h, { ...light, earth: land.field.patch, seed: land.seed }),
        mood(w, h, sky),
        falling && weather(w, h, falling),
        cut,
        frame && [
            rect(2, 2, w - 4, h - 4, { rx: 6, fill: 'none', stroke: ink, strokeWidth: 7 }),
            rect(3, 3, w - 6, h - 6, { rx: 5, fill: 'none', stroke: gold.mid, strokeWidth: 3 }),
            rect(3, 3, w - 6, h - 6, { rx: 5, fill: 'none', stroke: gold.bright, strokeWidth: 1, opacity: 0.7 }),
        ],
    ]);
}

/** What an army has pitched or planted beside a battlefield. The game dyes it. */
export const besideField = ({ w, h, things }) => picture(w, h, things.map((one) => thing(one)[1]));

/** What the victors plant on the field, in a lord's own blue; the game dyes it and writes on it. */
export const standard = ({ w = 136, h = 300 }) => picture(w, h, banner(18, h - 4, 262, kingdoms[0], undefined, { wide: 104 }));

/** A bank of fog or dust. */
export function bank({ w = 420, h = 150 }) {
    const random = chance(5);
    const puff = (x, y, size, opacity) =>
        ellipse(x, y, size, size * 0.42, { fill: radial([[0, '#fff', opacity], [0.5, '#fff', opacity * 0.6], [1, '#fff', 0]]) });
    return picture(w, h, [
        puff(w / 2, h / 2, w * 0.49, 0.5),
        Array.from({ length: 16 }, () => puff(random(0.24, 0.76) * w, random(0.34, 0.66) * h, random(50, 96), random(0.14, 0.34))),
    ]);
}

/** The middle of a battlefield, for a screen where armies are lined up: its edges fade away into the wall behind it. */
export function lineup({ w = 700, h = 470, left = 130, top = 116, ...look }) {
    const { svg } = scene(look);
    const soft = (id, x1, y1, from, to) =>
        `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${1 - x1}" y2="${1 - y1}">` +
        `<stop offset="${from}" stop-color="#000"/><stop offset="${to}" stop-color="#fff"/></linearGradient>`;
    // Each edge has a mask of its own: where two meet, both of them fade.
    const edges = [
        ['fadeLeft', 0, 0.5, 0, 0.07],
        ['fadeRight', 1, 0.5, 0, 0.05],
        ['fadeTop', 0.5, 0, 0.02, 0.26],
        ['fadeBottom', 0.5, 1, 0, 0.05],
    ];
    const masks = edges.map(
        ([id, ...fade]) =>
            soft(`${id}Paint`, ...fade) +
            `<mask id="${id}" maskUnits="userSpaceOnUse" x="${left}" y="${top}" width="${w}" height="${h}">` +
            `<rect x="${left}" y="${top}" width="${w}" height="${h}" fill="url(#${id}Paint)"/></mask>`,
    );
    const drawing = svg
        .replace(
            /^<svg[^>]*>/,
            `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="${left} ${top} ${w} ${h}">` +
                `<defs>${masks.join('')}</defs>${edges.map(([id]) => `<g mask="url(#${id})">`).join('')}`,
        )
        .replace(/<\/svg>$/, `${'</g>'.repeat(edges.length)}</svg>`);
    return { width: w, height: h, svg: drawing };
}

/** The game's name, over the start screen. */
export function gameName({ w, h, words, size }) {
    return picture(
        w,
        h,
        text(words, w / 2, h / 2, size, {
            fill: linear([gold.bright, gold.light, gold.mid]),
            outline: '#2a0f08',
            outlineWidth: 5,
            raised: { size: 1.6, height: 3 },
            drop: { dy: 4, blur: 4, opacity: 0.8 },
        }),
    );
}

// ---- rooms --------------------------------------------------------------------------------------------------------

export const pillar = (x, w, h, dragon = true) => [
    rect(x - w / 2, -4, w, h, { fill: linear(['#7a1a10', '#d24a30', '#a82a1a', '#4a0e08'], 0), ...edge }),
    rect(x - w * 0.66, h - 30, w * 1.32, 30, { rx: 4, fill: linear(['#d8d0c0', '#8a8478']), ...edge }),
    rect(x - w / 2, 46, w, 16, { fill: linear([gold.light, gold.dark]), ...edge }),
    dragon && [0.3, 0.56].map((t) => icon('sea-dragon', x, h * t, w * 0.9, { fill: gold.light, opacity: 0.8 })),
];
const floor = (w, h, y) => [
    rect(0, y, w, h - y, { fill: linear(['#6a3a28', '#2a140e']) }),
    Array.from({ length: 15 }, (_, i) =>
        line(w / 2 + (i - 7) * 36, y, w / 2 + (i - 7) * 190, h, { stroke: '#140806', strokeWidth: 2, opacity: 0.6 }),
    ),
    [0.06, 0.17, 0.34, 0.6].map((t) =>
        line(0, y + (h - y) * t, w, y + (h - y) * t, { stroke: '#140806', strokeWidth: 2, opacity: 0.6 }),
    ),
    rect(0, y, w, h - y, {
        fill: radial(
            [
                [0, '#ffb45a', 0.35],
                [1, '#ffb45a', 0],
            ],
            { cy: 0.1, r: 0.6 },
        ),
    }),
];
const throne = (x, y, s, emblem = true) =>
    placed(
        x,
        y,
        [
            path('M-74 0V-96C-82 -150 -50 -196 0 -206C50 -196 82 -150 74 -96V0Z', { fill: gilded(), ...edge, filter: round(5) }),
            path('M-56 -8V-92C-62 -138 -38 -172 0 -180C38 -172 62 -138 56 -92V-8Z', {
                fill: linear(['#b32a1c', '#5c100a']),
                ...edge,
            }),
            emblem && icon('sea-dragon', 0, -112, 100, { fill: gold.light, outline: '#4a0c08', outlineWidth: 1 }),
            icon('sun', 0, -204, 44, { fill: gold.bright, outline: ink, outlineWidth: 2 }),
            rect(-84, -58, 22, 60, { rx: 5, fill: gilded(), ...edge, filter: round(3) }),
            rect(62, -58, 22, 60, { rx: 5, fill: gilded(), ...edge, filter: round(3) }),
            rect(-84, -10, 168, 26, { rx: 4, fill: linear(['#c8372a', '#6a140c']), ...edge }),
            rect(-90, 14, 180, 12, { fill: gilded(), ...edge }),
        ],
        { scale: s },
    );

/** The throne hall of Han at dusk. */
const lantern = (x, y, size) => [
    circle(x, y, size * 3.2, {
        fill: radial([
            [0, '#ffb04a', 0.4],
            [1, '#ff8a2a', 0],
        ]),
    }),
    line(x, y - size * 5, x, y - size, { stroke: ink, strokeWidth: 3 }),
    ellipse(x, y, size, size * 1.1, { fill: radial(['#ffe08a', '#f0702a', '#9a2414']), ...edge }),
    [-1, 1].map((d) => rect(x - size * 0.45, y + d * size * 1.08 - 3, size * 0.9, 6, { fill: gold.mid, ...edge })),
];

/** A lantern on its cord, which hangs from the upper edge. */
export const hanging = ({ w = 150, h = 190 }) => picture(w, h, lantern(w / 2, h - 75, 23));

/** The provinces, as they are seen from the emperor's hall: rebels under yellow flags, and smoke. */
export function provinces({ w = 960, h = 640 }) {
    const outside = {
        w,
        h: 330,
        seed: 8,
        sky: ['#3a2248', '#b2482c', '#ffb04a'],
        sun: { x: 720, y: 214, size: 26, colour: '#ffe08a' },
        cloud: '#4a2a34',
        cover: 0.62,
        ridge: [
            { y: 300, tall: 90, size: 190, colour: '#5a3038' },
            { y: 330, tall: 60, size: 130, colour: '#3a2028' },
        ],
    };
    const rebels = (x, i) =>
        placed(x, 326, [
            line(0, 0, 0, -88 - (i % 3) * 16, { stroke: ink, strokeWidth: 3 }),
            path(`M0 ${-86 - (i % 3) * 16}q22 -8 44 2v26q-22 -8 -44 -2z`, { fill: '#e8b82a', stroke: ink, strokeWidth: 1.2 }),
        ]);
    return picture(w, h, [
        vista(outside),
        [70, 130, 260, 330, 640, 690, 800, 870].map(rebels),
        rect(0, 326, w, h, { fill: '#24100a' }),
    ]);
}

/** The emperor's hall. Its windows are holes. */
export function throneHall({ w = 960, h = 640, people }) {
    const cut = cast(people, w, h);
    const windows = [40, 222, 590, 772];
    const shape = windows.map((x) => `M${x} 96h148v226h-148z`).join('');
    return picture(w, h, [
        path(`M0 0H${w}V${h}H0Z${shape}`, { fill: linear(['#3a1c12', '#24100a']), fillRule: 'evenodd' }),
        path(shape, { fill: 'none', stroke: '#1a0a06', strokeWidth: 12 }),
        path(shape, { fill: 'none', stroke: '#8a4a24', strokeWidth: 6 }),
        windows.map((x) => [
            line(x + 74, 96, x + 74, 322, { stroke: '#2a120a', strokeWidth: 5 }),
            line(x, 150, x + 148, 150, { stroke: '#2a120a', strokeWidth: 5 }),
        ]),
        rect(0, 0, w, 92, { fill: linear(['#1a0a06', '#4a2014']) }),
        rect(0, 62, w, 26, { fill: linear(['#2f6a58', '#163a30']), ...edge }),
        Array.from({ length: 24 }, (_, i) => circle(20 + i * 40, 75, 7, { fill: gold.mid, ...edge })),
        floor(w, h, 372),
        rect(0, 322, w, 52, { fill: linear(['#5a2a1a', '#2a120a']), ...edge }),
        [0, 1, 2].map((i) =>
            rect(w / 2 - 200 - i * 36, 366 + i * 22, 400 + i * 72, 24, { fill: linear(['#c8bca4', '#7a7060']), ...edge }),
        ),
        throne(w / 2, 366, 1.22),
        path(`M${w / 2 - 70} 388H${w / 2 + 70}L${w / 2 + 180} ${h}H${w / 2 - 180}Z`, {
            fill: linear(['#a8241a', '#5c0e0a']),
            stroke: gold.mid,
            strokeWidth: 4,
        }),
        // what the fires outside throw on the floor
        windows.map((left) => {
            const x = left + 74,
                lean = (x - w / 2) * 0.5;
            return path(`M${x - 60} 374H${x + 60}L${x + lean + 120} ${h}H${x + lean - 100}Z`, {
                fill: linear([
                    [0, '#ffb04a', 0.34],
                    [1, '#ff8a2a', 0],
                ]),
            });
        }),
        [206, 754].map((x) => pillar(x, 46, 430)),
        cut,
    ]);
}

/** People who stand before everything else, and between what else stands there. */
export function troupe({ w = 960, h = 640, people, pillars = [] }) {
    const cut = cast(people, w, h);
    return picture(w, h, [cut, pillars.map((x) => pillar(x, 74, 600))]);
}

/** Their lids, closed. */
export function closedLids({ people, ...look }) {
    const [still, blinking] = [{}, { blinks: true }].map((more) =>
        render(troupe({ ...look, people: people.map(([who, ...at]) => [{ ...who, ...more }, ...at]) })),
    );
    return picture(still.width, still.height, change(still, blinking, [0, 0, still.width, still.height]));
}

export const parchmentMap = (x, y, w, h) => [
    path(
        smooth([
            [x - w / 2, y - h * 0.4],
            [x - w * 0.2, y - h / 2],
            [x + w * 0.2, y - h * 0.46],
            [x + w / 2, y - h * 0.42],
            [x + w * 0.56, y + h * 0.3],
            [x + w * 0.16, y + h * 0.5],
            [x + w * 0.02, y + h * 0.36],
            [x - w * 0.14, y + h * 0.52],
            [x - w * 0.56, y + h * 0.36],
        ]),
        { fill: linear(['#f3e2b4', '#d2b274']), ...edge },
    ),
    stroke(
        [
            [x - w * 0.44, y - h * 0.1],
            [x - w * 0.1, y + h * 0.1],
            [x + w * 0.1, y - h * 0.08],
            [x + w * 0.46, y + h * 0.06],
        ],
        9,
        { colour: '#4a86a8' },
    ),
    [
        [-0.3, -0.2],
        [0.1, -0.26],
        [0.32, -0.18],
        [-0.22, 0.2],
        [0.3, 0.24],
    ].map(([a, b], i) =>
        path(`M${x + a * w - 14} ${y + b * h + 8}l14 -20l14 20z`, {
            fill: '#a08a5c',
            stroke: ink,
            strokeWidth: 1.2,
            opacity: i % 2 ? 0.7 : 1,
        }),
    ),
    [
        [-0.12, -0.12, '#3a6fc0'],
        [0.2, 0.12, '#c83d2b'],
        [-0.36, 0.1, '#3c9a50'],
    ].map(([a, b, c]) => [
        line(x + a * w, y + b * h, x + a * w, y + b * h - 30, { stroke: ink, strokeWidth: 2.4 }),
        path(`M${x + a * w} ${y + b * h - 30}l22 7l-22 7z`, { fill: c, ...edge }),
    ]),
];

/** The inside of a tent. */
export function tent({ w = 960, h = 640 }) {
    return picture(w, h, [
        rect(0, 0, w, h, { fill: linear(['#5a3a24', '#2a170e']) }),
        Array.from({ length: 13 }, (_, i) =>
            path(`M${w / 2} -60L${(i - 0.5) * 80 - 30} ${h}H${(i + 0.5) * 80 - 30}Z`, {
                fill: i % 2 ? '#8a5a34' : '#734828',
                opacity: 0.65,
            }),
        ),
        mood(w, h, { rim: 0.5 }),
    ]);
}

/** A map on a table, from the side where nobody stands. */
export function mapTable({ w = 960, h = 260 }) {
    const candle = ([x, y]) => [
        rect(x - 5, y - 44, 10, 40, { fill: linear(['#fff6dc', '#d8c49c']), ...edge }),
        line(x, y - 44, x, y - 51, { stroke: ink, strokeWidth: 2 }),
        ellipse(x, y - 3, 20, 7, { fill: gold.mid, ...edge }),
    ];
    return picture(w, h, [
        ellipse(w / 2, 132, 470, 120, { fill: '#140a06' }),
        wood((l) => ellipse(w / 2, 120, 462, 112, l), { colours: ['#9a6234', '#5a3218'] }),
        ellipse(w / 2, 120, 462, 112, { fill: 'none', stroke: '#2a140a', strokeWidth: 6 }),
        parchmentMap(w / 2, 112, 480, 130),
        [
            [170, 128],
            [800, 124],
        ].map(candle),
    ]);
}

/** An arm that reaches in from the lower right; the hand at its end lets go of what stands on (40, 52). */
export function reachingArm({ w = 460, h = 220, sleeve = '#a8342a', cuff = gold.mid }) {
    const skin = ['#f2c8a0', '#d89c70', '#a86c48'];
    const finger = (way, width, colour = skin[0]) => [[ink, width + 2.6], [colour, width]].map(([stroke, strokeWidth]) => path(way, { fill: 'none', stroke, strokeWidth, strokeLinecap: 'round', strokeLinejoin: 'round' }));
    return picture(w, h, [
        path(`M112 62C190 70 300 96 ${w + 10} 128V${h + 10}H330C250 172 170 132 98 104Z`, { fill: linear([lighter(sleeve, 0.2), sleeve, darker(sleeve, 0.5)]), ...edge, filter: round(7) }),
        [[150, 76, 150, 124], [210, 88, 204, 146], [280, 104, 268, 172]].map(([a, b, c, d]) => path(`M${a} ${b}Q${a + 16} ${(b + d) / 2} ${c} ${d}`, { fill: 'none', stroke: darker(sleeve, 0.5), strokeWidth: 3, opacity: 0.45 })),
        path('M112 60L126 64C116 80 110 94 110 110L96 104C98 86 102 72 112 60Z', { fill: linear([lighter(cuff, 0.3), cuff, darker(cuff, 0.3)]), ...edge }),
        finger('M76 88Q60 88 50 68', 9, skin[1]),
        path('M108 66C94 58 78 54 66 58C56 62 56 78 64 88C74 98 90 102 100 100C100 88 102 76 108 66Z', { fill: linear(skin), ...edge, filter: round(5) }),
        finger('M80 64Q62 50 45 56', 10),
        finger('M78 75Q64 62 54 70', 9.5),
        finger('M80 86Q68 75 60 81', 9),
    ]);
}

/** A little flag as on the map of the table. Its foot stands on the lower edge. */
export const littleFlag = ({ w = 34, h = 44, colour = '#f0b81e' }) =>
    picture(w, h, [
        line(4, 4, 4, h - 1, { stroke: ink, strokeWidth: 3 }),
        path('M5 4L31 12L5 21Z', { fill: linear([lighter(colour, 0.3), colour]), stroke: ink, strokeWidth: 1.4 }),
    ]);

/** A curtain beside a window, gathered at its left edge. */
export const windowCurtain = ({ w = 74, h = 290 }) =>
    picture(w, h, [
        [0, 1, 2, 3].map((i) => {
            const [x, out] = [i * 15, 10 + i * 5];
            return path(`M${x} 0C${x + 3} ${h * 0.4} ${x - 4} ${h * 0.7} ${x + i * 2} ${h - 8}Q${x + 10} ${h + 2} ${x + out + 8} ${h - 10}C${x + 16} ${h * 0.7} ${x + 22} ${h * 0.4} ${x + 17} 0Z`, {
                fill: linear([[0, '#5a140e'], [0.4, '#c23a26'], [0.7, '#8a2014'], [1, '#4a0f0c']], 0),
                stroke: ink,
                strokeWidth: 1,
            });
        }),
        path(`M0 ${h - 20}Q${w / 2} ${h - 8} ${w - 6} ${h - 22}`, { fill: 'none', stroke: gold.mid, strokeWidth: 4 }),
    ]);

export const jar = (x, y, size, sign = true) =>
    placed(
        x,
        y,
        [
            path('M-17 -78C-34 -70 -44 -46 -40 -24C-37 -8 -26 0 -14 0H14C26 0 37 -8 40 -24C44 -46 34 -70 17 -78Z', {
                fill: linear(['#a8703c', '#6a3c20', '#2a140c'], 20),
                ...edge,
                filter: round(6),
            }),
            path('M-20 -92C-8 -98 8 -98 20 -92L24 -74C8 -68 -8 -68 -24 -74Z', { fill: linear(['#c8402c', '#6a140c']), ...edge }),
            sign && path('M0 -58L20 -38L0 -18L-20 -38Z', { fill: '#b8301f', stroke: gold.mid, strokeWidth: 2 }),
        ],
        { scale: size },
    );

/** A screen of paper in a lattice, with a light behind it: whoever stands before it is seen at once. */
export function paperScreen(x, y, wide, tall) {
    const [columns, rows] = [Math.round(wide / 30), Math.round(tall / 34)];
    const bars = [
        ...Array.from({ length: columns - 1 }, (_, i) => `M${x + ((i + 1) * wide) / columns} ${y}v${tall}`),
        ...Array.from({ length: rows - 1 }, (_, i) => `M${x} ${y + ((i + 1) * tall) / rows}h${wide}`),
    ].join('');
    return [
        ellipse(x + wide / 2, y + tall / 2, wide * 0.9, tall * 0.95, { fill: radial([[0, '#ffb45a', 0.45], [0.4, '#ffb45a', 0.18], [1, '#ffb45a', 0]]) }),
        rect(x, y, wide, tall, { fill: radial(['#ffe0a0', '#e8a458', '#a05c2c'], { r: 0.72 }) }),
        path(bars, { fill: 'none', stroke: '#4a2414', strokeWidth: 3 }),
        rect(x, y, wide, tall, { fill: 'none', stroke: '#3a1a10', strokeWidth: 9 }),
        rect(x - 3, y - 3, wide + 6, tall + 6, { fill: 'none', stroke: '#8a5430', strokeWidth: 2 }),
    ];
}

/** The inn where heroes wait for a lord: regulars at their table, jars on the shelves, the moon in the window. */
export function tavern({ w = 940, h = 566, people }) {
    const cut = cast(people, w, h);
    const table = 470;
    const lamp = (x, y, size) => [
        circle(x, y, size * 5, {
            fill: radial([
                [0, '#ffb04a', 0.5],
                [0.4, '#ff962a', 0.2],
                [1, '#ff8a2a', 0],
            ]),
        }),
        line(x, 0, x, y - size, { stroke: ink, strokeWidth: 3 }),
        ellipse(x, y, size, size * 1.1, { fill: radial(['#ffe9a0', '#f0762a', '#9a2414']), ...edge }),
        [-1, 1].map((d) => rect(x - size * 0.5, y + d * size * 1.05 - 3, size, 6, { fill: gold.mid, ...edge })),
    ];
    const cup = (x, y) => [
        path(`M${x - 13} ${y - 14}H${x + 13}L${x + 8} ${y}H${x - 8}Z`, { fill: linear(['#e8dcc4', '#8a7a60'], 0), ...edge }),
        ellipse(x, y - 14, 13, 4, { fill: '#7a3a1c', ...edge }),
    ];
    return picture(w, h, [
        rect(0, 0, w, h, { fill: linear(['#4a2818', '#3a1d12', '#1c0e0a']) }),
        Array.from({ length: 16 }, (_, i) => line(i * 62, 0, i * 62, h, { stroke: '#1a0c08', strokeWidth: 3, opacity: 0.5 })),
        [216, 746].map((x) => paperScreen(x, 262, 180, 214)),
        // the window
        circle(560, 238, 96, { fill: linear(['#14203c', '#3a4a70', '#7a6a78']) }),
        circle(592, 206, 24, { fill: '#fff0c8' }),
        circle(592, 206, 50, {
            fill: radial([
                [0, '#fff0c8', 0.4],
                [1, '#fff0c8', 0],
            ]),
        }),
        group(path('M440 300L500 236L540 270L590 226L640 278L690 250V360H440Z', { fill: '#1c2640' }), {
            clipPath: clip(circle(560, 238, 96)),
        }),
        [-48, 0, 48].map((d) => {
            const half = Math.sqrt(96 ** 2 - d * d),
                bar = { stroke: '#2a140c', strokeWidth: 5 };
            return [line(560 + d, 238 - half, 560 + d, 238 + half, bar), line(560 - half, 238 + d, 560 + half, 238 + d, bar)];
        }),
        circle(560, 238, 99, { fill: 'none', stroke: '#7a4424', strokeWidth: 12 }),
        circle(560, 238, 106, { fill: 'none', stroke: '#1a0c08', strokeWidth: 3 }),
        // shelves on both sides
        [
            [226, 200, 4],
            [714, 200, 4],
        ].map(([x, y, count], row) => [
            Array.from({ length: count }, (_, i) =>
                jar(x + 30 + i * 52, y, 0.6 + ((i * 7 + row * 3) % 4) * 0.07, (i + row) % 3 !== 1),
            ),
            rect(x - 8, y, 212, 11, { fill: linear(['#8a5430', '#3c2012']), ...edge }),
        ]),
        lamp(440, 96, 19),
        lamp(690, 84, 23),
        lamp(880, 110, 18),
        cut,
        rect(0, table, w, h - table, { fill: '#1a0c08' }),
        wood((l) => rect(-6, table - 6, w + 12, 44, l), { colours: ['#a86c3c', '#6a3c20'] }),
        rect(-6, table - 6, w + 12, 5, { fill: '#e0a868', opacity: 0.55 }),
        rect(0, table + 38, w, h - table - 38, { fill: linear(['#3c2012', '#140806']) }),
        jar(350, table + 14, 0.78),
        jar(908, table + 16, 0.9),
        [cup(290, table + 14), cup(438, table + 20), cup(560, table + 12), cup(660, table + 20), cup(880, table + 22)],
        ellipse(500, table + 16, 34, 8, { fill: linear(['#e8dcc4', '#8a7a60']), ...edge }),
        [-16, -2, 13].map((d) => circle(500 + d, table + 8, 9, { fill: radial(['#fff4dc', '#d8b888']), ...edge })),
        mood(w, h, { wash: '#7a3414', amount: 0.16, rim: 0.66 }),
        rect(0, 0, w, h, { fill: '#180a06', opacity: 0.24 }), // texts stand on it
    ]);
}

const arch = 'M250 640V250C250 90 710 90 710 250V640';

/** The wall round a city gate from inside. The gate is a hole. */
export function gateWall({ w = 960, h = 640 }) {
    const random = chance(4);
    const stones = Array.from({ length: 15 }, (_, r) =>
        Array.from({ length: 14 }, (_, c) =>
            rect(c * 76 - (r % 2) * 38, r * 44, 74, 42, {
                rx: 4,
                fill: mix('#6a625a', '#3a342e', random(0, 1)),
                stroke: '#1a1410',
                strokeWidth: 2,
            }),
        ),
    );
    const shade = linear([
        [0, '#1a1018', 0.5],
        [1, '#0c0606', 0.15],
    ]);
    return picture(w, h, [
        group([stones, rect(0, 0, w, h, { fill: shade })], { clipPath: clip(path(`M0 0V${h}H250V250C250 90 710 90 710 250V${h}H${w}V0Z`)) }),
        path(arch, { fill: 'none', stroke: '#1a1410', strokeWidth: 20 }),
        path(arch, { fill: 'none', stroke: '#8a7e70', strokeWidth: 11 }),
    ]);
}

/** The left leaf of that gate. */
export function gateLeaf({ w = 230, h = 520 }) {
    return picture(
        w,
        h,
        placed(-250, -120, [
            path('M250 640V250C250 160 380 122 480 126V640Z', { fill: linear(['#7a4a28', '#5a3218', '#3a1e10'], 0), ...edge }),
            Array.from({ length: 4 }, (_, i) => line(420 - i * 46, 140, 420 - i * 46, 640, { stroke: '#1a0c06', strokeWidth: 3 })),
            [240, 340, 450, 570].map((y) => [
                rect(250, y, 228, 18, { fill: linear([iron.light, iron.dark]), ...edge }),
                Array.from({ length: 6 }, (_, i) =>
                    circle(452 - i * 36, y + 9, 6, { fill: radial([gold.bright, gold.mid, gold.dark], { cx: 0.35, cy: 0.3 }), ...edge }),
                ),
            ]),
            circle(434, 404, 24, { fill: 'none', stroke: ink, strokeWidth: 12 }),
            circle(434, 404, 24, { fill: 'none', stroke: gold.light, strokeWidth: 7 }),
        ]),
    );
}

/** A banner by itself, its pole at the left edge. */
export const standing = ({ k, w = 190, h = 620 }) => picture(w, h, banner(12, h, 560, kingdoms[k], kingdoms[k].sign));

/** The throne, on which the game shows the king's portrait. */
export function emptyThrone({ w = 300, h = 350 }) {
    return picture(w, h, [
        circle(w / 2, 130, 150, {
            fill: radial([
                [0, '#ffe08a', 0.55],
                [1, '#ffb040', 0],
            ]),
        }),
        throne(w / 2, 318, 1.42, false),
        [-1, 1].map((d) => rect(w / 2 + d * 104 - 15, 236, 30, 88, { rx: 6, fill: gilded(), ...edge, filter: round(3) })),
        rect(14, 318, w - 28, 26, { rx: 3, fill: gilded(), ...edge, filter: round(3) }),
    ]);
}

/** One of the three kingdoms: its lord, who stands before his land and banner. */
export function kingdom({ k, look, w = 260, h = 350 }) {
    const cut = cast([[look, w * 0.54, h * 0.37, 0.66]], w, h);
    return picture(w, h, [
        cut,
        rect(0, h - 120, w, 120, {
            fill: linear([
                [0, kingdoms[k].deep, 0],
                [0.7, kingdoms[k].deep, 0.85],
                [1, kingdoms[k].deep, 1],
            ]),
        }),
        text(kingdoms[k].name, w / 2, h - 32, 36, {
            fill: linear([gold.bright, gold.light, gold.mid]),
            outline: kingdoms[k].deep,
            outlineWidth: 4,
            raised: true,
        }),
        rect(2.5, 2.5, w - 5, h - 5, { fill: 'none', stroke: ink, strokeWidth: 7 }),
        rect(4, 4, w - 8, h - 8, { fill: 'none', stroke: gold.mid, strokeWidth: 3.4 }),
        rect(9, 9, w - 18, h - 18, { fill: 'none', stroke: kingdoms[k].light, strokeWidth: 1.2, opacity: 0.8 }),
    ]);
}

// ---- painted scrolls of the tutorial --------------------------------------------------------------------------------

const scroll = (w, h, content) =>
    picture(w, h, [
        rect(26, 24, w - 52, h - 42, { fill: '#000', opacity: 0.4 }),
        paper((l) => rect(28, 20, w - 56, h - 40, l)),
        rect(40, 32, w - 80, h - 64, { fill: 'none', stroke: '#7a3a1c', strokeWidth: 2.4 }),
        rect(45, 37, w - 90, h - 74, { fill: 'none', stroke: '#b98a44', strokeWidth: 1 }),
        group(content, { clipPath: clip(rect(46, 38, w - 92, h - 76)) }),
        [16, w - 16].map((x) => [
            rect(x - 13, 8, 26, h - 16, { rx: 8, fill: linear(['#c85a3a', '#8a2414', '#3c0c06'], 0), ...edge, filter: round(3) }),
            [4, h - 16].map((y) => rect(x - 8, y - 2, 16, 14, { rx: 4, fill: gilded(), ...edge })),
        ]),
    ]);
const unit = (x, y, k, symbol) => [
    ellipse(x, y + 19, 26, 8, { fill: '#000', opacity: 0.25 }),
    rect(x - 23, y - 23, 46, 42, {
        rx: 6,
        fill: linear([kingdoms[k].light, kingdoms[k].mid, kingdoms[k].dark]),
        ...edge,
        filter: round(3),
    }),
    icon(symbol, x, y - 2, 34, { fill: '#fff6dc', outline: kingdoms[k].deep, outlineWidth: 1 }),
];
const lessons = {
    ranks: () => [
        [0, 1, 2].map((row) =>
            [0, 1, 2].map((c) => [
                unit(106 + c * 70, 96 + row * 82, 0, ['catapult', 'bowman', 'swordman'][c]),
                unit(396 + c * 70, 96 + row * 82, 2, ['swordman', 'bowman', 'catapult'][c]),
            ]),
        ),
        [96, 178, 260].map((y) => [
            path(`M276 ${y - 7}H340V${y - 16}L368 ${y - 2}L340 ${y + 12}V${y + 3}H276Z`, {
                fill: linear(['#f0703a', '#a8241a']),
                ...edge,
            }),
        ]),
    ],
    yields: () => [
        thing(['fields', 190, 240, 2.1])[1],
        thing(['hut', 280, 170, 1.5])[1],
        thing(['flag', 120, 150, 1.6, { colour: kingdoms[1].mid }])[1],
        line(320, 50, 320, 310, { stroke: '#7a3a1c', strokeWidth: 2, strokeDasharray: '10 7' }),
        thing(['range', 460, 190, 1.35, { snow: 0.3, colour: '#8c8c88' }])[1],
        icon('mining', 450, 220, 66, { fill: linear([silver.bright, silver.mid]), outline: ink, outlineWidth: 2 }),
        icon('gold-nuggets', 540, 260, 52, { fill: linear([silver.bright, silver.mid]), outline: ink, outlineWidth: 2 }),
        thing(['flag', 540, 180, 1.6, { colour: kingdoms[2].mid }])[1],
    ],
    siege: () => [
        rect(46, 38, 548, 284, { fill: linear(['#f6d9a0', '#d8b070', '#a88a50']) }),
        thing(['cityWall', 320, 170, 1.25, { style: styles[0], long: 640 }])[1],
        fire(180, 130, 24),
        fire(470, 128, 20),
        host(50, 262, 560, { size: 34, rows: 3, colour: '#6a2a1c' }),
        [90, 190, 300, 410, 520].map((x, i) => banner(x, 300, 150, kingdoms[2], i === 2 ? '吴' : null, { wide: 46 })),
    ],
    lands: () => [
        path(
            smooth([
                [46, 40],
                [330, 38],
                [594, 40],
                [600, 170],
                [420, 190],
                [330, 150],
                [200, 160],
                [40, 130],
            ]),
            { fill: kingdoms[0].light, opacity: 0.7 },
        ),
        path(
            smooth([
                [40, 130],
                [200, 160],
                [330, 150],
                [300, 330],
                [40, 330],
            ]),
            { fill: kingdoms[1].light, opacity: 0.75 },
        ),
        path(
            smooth([
                [330, 150],
                [420, 190],
                [600, 170],
                [600, 330],
                [300, 330],
            ]),
            { fill: kingdoms[2].light, opacity: 0.75 },
        ),
        stroke(
            [
                [50, 190],
                [180, 220],
                [320, 190],
                [460, 230],
                [596, 200],
            ],
            11,
            { colour: '#3f86a8' },
        ),
        [
            ['range', 110, 290, 0.9],
            ['range', 210, 110, 0.7],
            ['town', 440, 130, 0.9, { style: styles[0] }],
            ['town', 220, 290, 0.9, { style: styles[1] }],
            ['town', 500, 300, 0.9, { style: styles[2] }],
        ].map((one) => thing(one)[1]),
        banner(330, 170, 125, kingdoms[0], '魏', { wide: 50 }),
        banner(120, 262, 125, kingdoms[1], '蜀', { wide: 50 }),
        banner(400, 300, 125, kingdoms[2], '吴', { wide: 50 }),
    ],
};
export const lesson = ({ of, w = 640, h = 360 }) => scroll(w, h, lessons[of]());

// ---- merchants ----------------------------------------------------------------------------------------------------

/** A merchant with his horse or his cloaks. */
export function merchant({ look, horse, cloak, w = 190, h = 240 }) {
    const [who] = cast([[look, horse ? 66 : 92, 78, 0.5]], w, h);
    return picture(w, h, [
        ellipse(w / 2, h - 14, 92, 14, {
            fill: radial([
                [0, '#000', 0.45],
                [1, '#000', 0],
            ]),
        }),
        cloak && [
            wood((l) => rect(8, 66, 174, 8, { rx: 3, ...l })),
            [14, 176].map((x) => wood((l) => rect(x - 3, 60, 7, 168, { rx: 2, ...l }), { upright: true })),
            cloak.map((colour, i) =>
                path(
                    smooth([
                        [[18, 112, 142][i], 72],
                        [[48, 130, 176][i], 72],
                        [[52, 136, 180][i], 160],
                        [[46, 130, 174][i], 196],
                        [[16, 108, 138][i], 200],
                        [[12, 106, 134][i], 150],
                    ]),
                    { fill: linear([lighter(colour, 0.35), colour, darker(colour, 0.45)], 20), ...edge, filter: round(4) },
                ),
            ),
        ],
        who,
        horse && placed(92, 92, steed(horse), { scale: 1.32 }),
    ]);
}
