// What glitters, runs and points in the windows and over the towns. Each recipe draws one frame, told by `t`, its place in
// the loop from 0 to 1.

import { bronze, gold, iron, kingdoms, lacquer } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { rays } from '../lib/ornament.mjs';
import { bronzed } from '../lib/surface.mjs';
import { circle, ellipse, group, line, linear, path, picture, placed, polygon, radial, rect, star } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { burst, crescent, shock, sparks } from './effects-battle.mjs';
import { chance, clouds, field, finished, flame, halo, mist, ramps, step } from './effects-pixels.mjs';
import { tally } from './equipment-wares.mjs';
import { add, cord, disc, groundShadow, seen, solid } from './figures.mjs';
import { person } from './figures-people.mjs';
import { bag, chest, coin, heap } from './treasure.mjs';

/** Rows of an animation: file names by `name(number)`, with `t` running from 0 to just below 1. */
export const frames = (name, first, last, recipe, parameters) =>
    Array.from({ length: last - first + 1 }, (_, i) => [
        name(first + i),
        recipe,
        { ...parameters, t: i / (last - first + 1), frame: i },
    ]);

const TURN = 2 * Math.PI;
const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));
const wave = (t, phase = 0) => Math.sin((t + phase) * TURN);
const twinkle = (x, y, size, t, colour = '#fff') => {
    const flare = Math.sin(Math.PI * (((t % 1) + 1) % 1)) ** 2;
    return (
        flare > 0.03 && [
            star(x, y, size * flare * 1.25, { points: 4, inner: 0.1, turn: 45 }, { fill: colour, opacity: 0.4 * flare }),
            star(x, y, size * flare, { points: 4, inner: 0.13 }, { fill: colour, opacity: flare }),
        ]
    );
};

// ---- light along an edge ------------------------------------------------------------------------------------------

// Distance from a rounded box (outside positive) and the place along its edge, 0 to 1 clockwise from the upper left.
function edgeOf(dx, dy, w, h, r) {
    const [qx, qy] = [Math.abs(dx) - w / 2 + r, Math.abs(dy) - h / 2 + r];
    const off = Math.hypot(Math.max(qx, 0), Math.max(qy, 0)) + Math.min(Math.max(qx, qy), 0) - r;
    const k = Math.max(Math.abs(dx) / (w / 2), Math.abs(dy) / (h / 2)) || 1;
    const [bx, by] = [dx / k, dy / k];
    const along =
        Math.abs(dx) / w > Math.abs(dy) / h
            ? dx > 0
                ? w + by + h / 2
                : 2 * w + h + h / 2 - by
            : dy < 0
              ? bx + w / 2
              : w + h + w / 2 - bx;
    return [off, along / (2 * (w + h))];
}

/** Lights that run round a box in the middle of a picture. */
export function running({
    width,
    height,
    w,
    h,
    r = 10,
    t,
    ramp = 'gold',
    lights = 2,
    tail = 0.42,
    base = 0.28,
    thick = 3,
    laps = 1,
}) {
    const spot = ((t * laps) / lights) * TURN;
    return picture(width, height, [
        field(
            0,
            0,
            width,
            height,
            (px, py) => {
                const [off, along] = edgeOf(px - width / 2, py - height / 2, w, h, r);
                const behind = (((along * lights - t * laps) % 1) + 1) % 1; // 1 at the light's head
                const light = Math.max(0, 1 - (1 - behind) / tail) ** 1.5 * Math.min(1, (1 - behind) * 14);
                const near = Math.abs(off);
                return (
                    (base + light * 1.1) * Math.max(0, 1 - near / (thick * (0.85 + light * 0.45))) +
                    (base * 0.5 + light * 0.4) * Math.max(0, 1 - near / (thick * 3.6)) ** 2
                );
            },
            ramps[ramp],
        ),
        range(3, (i) =>
            twinkle(
                width / 2 + Math.cos(spot + i * 2.1) * w * 0.48,
                height / 2 + Math.sin(spot + i * 2.1) * h * 0.48,
                9,
                t * 2 + i / 3,
            ),
        ),
    ]);
}

/** A box whose edge burns; flames are longest on top. */
export function burning({ width, height, w, h, r = 10, t, reach = 17, ramp = 'fire', inner = 5 }) {
    return picture(
        width,
        height,
        field(
            0,
            0,
            width,
            height,
            (px, py) => {
                const [dx, dy] = [px - width / 2, py - height / 2];
                const [off, along] = edgeOf(dx, dy, w, h, r);
                if (off < -inner * 1.6) return 0;
                const up = dy < -h / 2 + 2 ? 1 : dy > h / 2 - 2 ? 0.42 : 0.66;
                const tongues =
                    clouds(along * 24, py / 13 + t * 4, { period: 4, seed: 2 }) * 0.55 +
                    clouds(px / 9, py / 12 + t * 4, { period: 4, seed: 5 }) * 0.45;
                return off < 0
                    ? Math.max(0, 1 + off / inner) * (0.5 + tongues * 0.55)
                    : (1 - off / (reach * up * (0.35 + tongues * 1.25))) * (0.55 + tongues * 0.5);
            },
            ramps[ramp],
        ),
    );
}

/** A burning plate over the picture of an event that one can join or sign up for. */
export function openNow({ t }) {
    const fire = finished(burning({ width: 300, height: 130, w: 232, h: 58, r: 12, t, reach: 22, inner: 6 }));
    return picture(300, 130, [
        rect(34, 36, 232, 58, { rx: 12, fill: linear(['#7a2213', '#3a0d07']) }),
        fire(150, 65),
        text('Open Now', 150, 64, 38, {
            fill: linear(['#fffbe2', gold.light, '#ffb03a']),
            outline: '#2a0804',
            outlineWidth: 3,
            drop: true,
        }),
    ]);
}

/** Rings round a spot on the map or a hole in the veil. The middle may lie beside the picture's. */
export function ring({ size, radius, t, ramp = 'gold', dx = 0, dy = 0 }) {
    const [x, y] = [size / 2 + dx, size / 2 + dy];
    const beat = 0.5 + 0.5 * wave(t);
    return picture(size, size, [
        field(
            0,
            0,
            size,
            size,
            (px, py) => {
                const far = Math.hypot(px - x, py - y),
                    turn = Math.atan2(py - y, px - x) / TURN;
                const line1 = Math.max(0, 1 - Math.abs(far - radius - beat * 3) / 3.2);
                const comet = (((turn * 2 - t * 2) % 1) + 2) % 1;
                const outer = Math.max(0, 1 - Math.abs(far - radius - 11 - beat * 2) / 3.4) * comet ** 2;
                return line1 * 0.75 + outer + Math.max(0, 1 - Math.abs(far - radius - 5) / 17) ** 2 * (0.2 + 0.16 * beat);
            },
            ramps[ramp],
        ),
        range(4, (i) => {
            const a = (i / 4) * TURN + TURN / 8,
                far = radius + 16 + beat * 4;
            return placed(
                x + Math.cos(a) * far,
                y + Math.sin(a) * far,
                polygon(
                    [
                        [0, -5],
                        [-9, 0],
                        [0, 5],
                        [-2.4, 0],
                    ],
                    { fill: gold.bright, stroke: gold.deep, strokeWidth: 1.4 },
                ),
                { turn: (a * 180) / Math.PI },
            );
        }),
    ]);
}

/** Small stars that flare up and fade round an icon, while a light runs about it. */
export function sparkle({ size = 90, t }) {
    const spots = [
        [0.2, 0.25],
        [0.78, 0.18],
        [0.5, 0.6],
        [0.15, 0.75],
        [0.82, 0.7],
    ];
    return picture(size, size, [
        crescent(size / 2, size / 2, size * 0.47, {
            from: t * TURN,
            to: t * TURN + 4.2,
            head: 1,
            tail: 1.2,
            thick: 0.1,
            ramp: ramps.gold,
            strength: 0.85,
        }),
        spots.map(([x, y], i) => [
            halo(x * size, y * size, size * 0.12, mist(gold.light, 0.9), {
                strength: Math.sin(Math.PI * ((t + i * 0.37) % 1)) ** 2,
            }),
            twinkle(x * size, y * size, size * 0.15, t + i * 0.37),
        ]),
    ]);
}

/** Glitter over a large box. */
export const glitter = ({ width, height, t, count = 14, size = 20 }) =>
    picture(
        width,
        height,
        range(count, (i) => {
            const x = width * (0.08 + 0.84 * ((i * 0.618) % 1)),
                y = height * (0.1 + 0.8 * chance(i, 4)),
                at = (t * 2 + i * 0.29) % 1;
            return [
                halo(x, y, size * 0.7, mist(gold.light, 0.85), { strength: Math.sin(Math.PI * at) ** 2 }),
                twinkle(x, y, size * (0.6 + 0.5 * chance(i, 7)), at),
            ];
        }),
    );

/** Light and little stars behind a bag or an icon; the middle of the light is told apart from the picture's. */
export const aura = ({ width, height, x, y, radius, t }) =>
    picture(width, height, [
        field(
            0,
            0,
            width,
            height,
            (px, py) => {
                const far = Math.hypot(px - x, py - y) / radius,
                    turn = Math.atan2(py - y, px - x) / TURN;
                const beams = 0.5 + 0.5 * Math.sin((turn * 12 - t) * TURN) * (0.5 + 0.5 * Math.sin((turn * 5 + t) * TURN));
                return Math.max(0, 1 - far) ** 0.8 * (0.3 + beams * 0.65) * Math.min(1, px / 7, (height - py) / 7);
            },
            ramps.gold,
        ),
        range(6, (i) => {
            const at = (t + i / 6) % 1,
                a = -0.4 - i * 0.42;
            return twinkle(x + Math.cos(a) * radius * (0.5 + at * 0.45), y + Math.sin(a) * radius * (0.5 + at * 0.45), 8, at);
        }),
    ]);

// ---- hands, arrows and other guides -------------------------------------------------------------------------------

const hand = (x, y, scale, turn = 0) =>
    placed(
        x,
        y,
        seen(
            [
                solid(
                    [
                        [-3, -62, 0, 15],
                        [13, -62, 0, 15],
                        [-6, -80, 0, 17],
                        [16, -80, 0, 17],
                    ],
                    '#a3322a',
                    { lift: 0 },
                ),
                solid(
                    [
                        [-4, -55, 0, 13],
                        [12, -55, 0, 13],
                    ],
                    '#e3b04a',
                    { lift: 1 },
                ),
                solid(
                    [
                        [-2, -36, 0, 11],
                        [11, -36, 0, 11],
                        [4, -50, 0, 12],
                    ],
                    '#f0c49a',
                    { lift: 2 },
                ),
                solid(
                    [
                        [-12, -44, 0, 5],
                        [-13, -31, 0, 5],
                    ],
                    '#f0c49a',
                    { lift: 3 },
                ),
                solid(
                    [
                        [0, -6, 0, 6.2],
                        [0, -34, 0, 7],
                    ],
                    '#f6cfa6',
                    { lift: 4 },
                ),
                range(3, (i) =>
                    solid(
                        [
                            [9 + i * 6.5, -29 - i * 2.5, 0, 5.6],
                            [9 + i * 5.5, -39 - i * 1.6, 0, 5.6],
                        ],
                        '#f0c49a',
                        { lift: 5 - i * 0.2 },
                    ),
                ),
                solid([[-0.5, -5.5, 0, 2.8]], '#fff0e0', { lift: 6, bare: true, flat: true }),
            ],
            { x: 0, y: 0, heading: 0, tilt: 0, line: 1.6 },
        ),
        { scale, turn },
    );

/** A finger that points up at the middle of the picture and taps it. */
export function finger({ t }) {
    const away = 15 * (0.5 + 0.5 * Math.cos(t * TURN)),
        tapped = (t + 0.5) % 1;
    return picture(170, 230, [
        shock(85, 115, 44, tapped, { thick: 0.12, strength: 1.1 }),
        shock(85, 115, 30, (tapped + 0.25) % 1, { thick: 0.12 }),
        hand(85, 117 + away, 0.95, -14),
    ]);
}

/** A hand that pulls the lever of the lottery down. */
export function pulling({ t }) {
    const down = step(0.12, 0.72, t) * 78,
        seenNow = Math.min(1, t * 9) * (1 - step(0.84, 1, t));
    return picture(130, 230, [
        range(3, (i) => {
            const at = (t * 2 + i / 3) % 1;
            return placed(
                65,
                70 + i * 26 + at * 16,
                polygon(
                    [
                        [-13, -8],
                        [0, 4],
                        [13, -8],
                        [13, 0],
                        [0, 13],
                        [-13, 0],
                    ],
                    { fill: gold.light, stroke: gold.deep, strokeWidth: 1.6 },
                ),
                { opacity: 0.85 * Math.sin(Math.PI * at) },
            );
        }),
        group([shock(65, 62 + down, 32, (t * 2) % 1, { thick: 0.14 }), hand(65, 66 + down, 0.8, -18)], { opacity: seenNow }),
    ]);
}

/** A golden arrow that points down and hops. */
export const hopping = ({ w = 40, h = 46, t, size = 1 }) => {
    const hop = (0.5 - 0.5 * Math.cos(t * TURN)) * h * 0.14,
        s = (w / 40) * size;
    const arrow = [
        [0, 0],
        [-15, -17],
        [-7, -17],
        [-7, -33],
        [7, -33],
        [7, -17],
        [15, -17],
    ];
    return picture(w, h, [
        halo(w / 2, h * 0.5, w * 0.5, mist(gold.light, 0.7), { strength: 0.45 + 0.35 * wave(t) }),
        placed(
            w / 2,
            h * 0.88 - hop,
            [
                polygon(arrow, { fill: '#3a1c05', stroke: '#3a1c05', strokeWidth: 4, strokeLinejoin: 'round' }),
                polygon(arrow, {
                    fill: linear([gold.bright, gold.light, gold.mid], 90),
                    stroke: gold.bright,
                    strokeWidth: 0.8,
                    strokeLinejoin: 'round',
                }),
                polygon(
                    [
                        [-7, -33],
                        [-2, -33],
                        [-2, -12],
                        [-15, -17],
                        [-7, -17],
                    ],
                    { fill: '#fff', opacity: 0.3 },
                ),
            ],
            { scale: s * 0.9 },
        ),
    ]);
};

/** A pearl with a light that turns in it, beside the tutor. */
export const pearl = ({ size = 44, t }) => {
    const m = size / 2;
    return picture(size, size, [
        halo(m, m, m, mist(gold.light, 0.8), { strength: 0.6 + 0.3 * wave(t) }),
        circle(m, m, m * 0.62, {
            fill: radial(['#fff8e0', '#ffd766', '#c4662a', '#5e1f10'], { cx: 0.36, cy: 0.32, r: 0.75 }),
            stroke: '#3a120a',
            strokeWidth: 1.4,
        }),
        crescent(m, m, m * 0.5, {
            from: t * TURN,
            to: t * TURN + 3.6,
            head: 1,
            tail: 1.2,
            thick: 0.42,
            ramp: ramps.white,
            strength: 0.75,
        }),
        ellipse(m * 0.8, m * 0.72, m * 0.16, m * 0.1, { fill: '#fff', opacity: 0.9 }),
        twinkle(m + Math.cos(t * TURN) * m * 0.72, m + Math.sin(t * TURN) * m * 0.72, 7, t * 2),
    ]);
};

/** The sparkle where a finger touched the screen. */
export const tapped = ({ size = 84, t }) =>
    picture(size, size, [
        halo(size / 2, size / 2, size * 0.3, mist('#fff4c8', 0.95), { strength: 1.5 * (1 - t) }),
        shock(size / 2, size / 2, size * 0.44, Math.min(0.99, t + 0.1), { thick: 0.14, strength: 1.2 }),
        range(8, (i) => {
            const a = (i / 8) * TURN + 0.2,
                far = size * (0.14 + 0.28 * Math.sqrt(t));
            return star(
                size / 2 + Math.cos(a) * far,
                size / 2 + Math.sin(a) * far,
                (i % 2 ? 5 : 8) * (1 - t * 0.7),
                { points: 4, inner: 0.2 },
                { fill: i % 2 ? '#ffe27a' : '#ffffff' },
            );
        }),
    ]);

/** The microphone of voice messages with its waves. */
export function recording({ size = 170, t }) {
    const m = size / 2;
    return picture(size, size, [
        circle(m, m, m - 2, { fill: '#0e0805', opacity: 0.82 }),
        circle(m, m, m - 5, { fill: 'none', stroke: bronze.light, strokeWidth: 3 }),
        range(3, (i) => {
            const at = (t + i / 3) % 1;
            return [1, -1].map((s) =>
                path(
                    `M${m + s * (34 + at * 30)} ${m - 12 - (12 + at * 22)}A${30 + at * 30} ${30 + at * 30} 0 0 ${s > 0 ? 1 : 0} ${m + s * (34 + at * 30)} ${m - 12 + 12 + at * 22}`,
                    { fill: 'none', stroke: gold.light, strokeWidth: 5, strokeLinecap: 'round', opacity: Math.sin(Math.PI * at) },
                ),
            );
        }),
        icon('microphone', m, m - 10, 78, { fill: linear(['#fff', gold.light, gold.mid]), outline: '#2a1206', outlineWidth: 2 }),
        range(9, (i) => {
            const tall = 4 + 15 * Math.abs(Math.sin(t * TURN + i * 1.7)) * (1 - Math.abs(i - 4) / 7);
            return rect(m - 40 + i * 9, m + 50 - tall / 2, 5, tall, { rx: 2.5, fill: i < 6 ? '#8fe07a' : gold.light });
        }),
    ]);
}

// ---- flames, flashes and building ---------------------------------------------------------------------------------

/** A fire that burns on the lower edge: two tongues, and sparks that rise from them. */
export const fire = ({ t }) =>
    picture(90, 130, [
        halo(45, 86, 44, mist('#ff9a3a', 0.8), { strength: 0.55 }),
        flame(32, 115, 34, 58, t, { rush: 2, seed: 5 }),
        flame(53, 116, 42, 96, t, { rush: 2 }),
        range(7, (i) => {
            const at = (t + i / 7) % 1;
            return halo(45 + Math.sin(i * 2.4 + at * 5) * (10 + at * 18), 84 - at * 80, 2.6, ramps.fire, {
                strength: 1.6 * (1 - at),
                power: 0.8,
            });
        }),
    ]);

/** Crossed blades flash in a ring of fire: war is on. */
export function warCall({ size = 136, t }) {
    const m = size / 2,
        meet = step(0, 0.3, t) * (1 - step(0.78, 1, t)),
        flash = Math.max(0, 1 - Math.abs(t - 0.32) * 7);
    return picture(size, size, [
        field(
            0,
            0,
            size,
            size,
            (px, py) => {
                const [dx, dy] = [px - m, py - m],
                    far = Math.hypot(dx, dy),
                    turn = Math.atan2(dy, dx) / TURN + 0.5;
                const tongues = clouds(turn * 16, far / 12 - t * 4 + 16, { period: 16, seed: 3 }),
                    off = far - 43;
                return off < 0
                    ? Math.max(0, 1 + off / 6) * (0.45 + tongues * 0.5)
                    : (1 - off / (3 + 24 * tongues ** 1.6)) * (0.5 + tongues * 0.6);
            },
            ramps.fire,
        ),
        flash > 0 && [
            halo(m, m, m * 0.9, mist('#fff0b0', 0.95), { strength: flash * 1.1 }),
            star(m, m, m * 0.75 * flash, { points: 4, inner: 0.12, turn: 20 }, { fill: '#fff' }),
        ],
        meet > 0.05 && meet < 1.01 && sparks(m, m, m * 0.9, (t - 0.3) * 1.7, { count: 12, seed: 3 }),
    ]);
}

/** The flash of a weapon made stronger. */
export const strengthened = ({ size = 280, t }) => {
    const m = size / 2;
    return picture(size, size, [
        group(rays(m, m, m * (0.6 + 0.4 * t), { count: 18, colour: '#ffe9a0', width: 0.4 }), {
            opacity: Math.sin(Math.PI * Math.min(1, t + 0.15)) * 0.9,
            transform: `rotate(${t * 30} ${m} ${m})`,
        }),
        burst(m, m, m * 0.7, Math.min(0.97, t + 0.05), { ramp: ramps.gold, seed: 6 }),
        shock(m, m, m * 0.95, Math.min(1, t + 0.05), { thick: 0.09, strength: 1.1 }),
        sparks(m, m, m * 0.95, t + 0.04, { count: 24, fall: 0.15 }),
        star(
            m,
            m,
            m * 0.8 * Math.sin(Math.PI * Math.min(1, t * 1.3 + 0.1)),
            { points: 4, inner: 0.1, turn: 45 },
            { fill: '#fff' },
        ),
    ]);
};

/** A short glare over a round button, by its strength. */
export const glare = ({ size = 100, power }) =>
    picture(size, size, [
        group(rays(size / 2, size / 2, size * 0.5, { count: 14, colour: '#fff2b8', width: 0.4 }), {
            opacity: power,
            transform: `rotate(${power * 40} ${size / 2} ${size / 2})`,
        }),
        halo(size / 2, size / 2, size * 0.5, mist('#ffe27a', 0.95), { strength: power * 1.1, power: 1.2 }),
        range(5, (i) => twinkle(size * (0.2 + 0.6 * ((i * 0.618) % 1)), size * (0.2 + 0.6 * chance(i, 3)), 16 * power, 0.5)),
    ]);

/** Golden light that rises round a building that has grown. */
export const grown = ({ t }) =>
    picture(230, 240, [
        field(
            15,
            0,
            200,
            216,
            (px, py) => {
                const up = (196 - py) / 196,
                    across = (px - 100) / 92;
                if (up < 0 || Math.abs(across) > 1) return 0;
                const beams = clouds(px / 13, py / 60 + t * 4, { period: 4, seed: 8 });
                return (
                    (1 - up) ** 1.1 *
                    (0.2 + Math.abs(across) ** 3 * 0.55) *
                    (0.35 + beams * 1.5) *
                    Math.min(1, (1 - Math.abs(across)) * 6) *
                    (0.6 + 0.4 * Math.sin(Math.PI * t))
                );
            },
            ramps.gold,
        ),
        [0, 0.5].map((phase) => shock(115, 196, 100, (t + phase) % 1, { flat: 0.34, thick: 0.08, strength: 1.1 })),
        range(13, (i) => {
            const at = (t + chance(i, 5)) % 1;
            return star(
                115 - 84 + 168 * ((i * 0.618) % 1),
                196 - at * 178,
                9 * Math.sin(Math.PI * at),
                { points: i % 3 ? 4 : 5, inner: i % 3 ? 0.18 : 0.45, turn: at * 90 },
                { fill: i % 3 ? '#fff9dc' : '#ffd94a' },
            );
        }),
    ]);

/** Hammers, dust and planks: a building is raised. */
export function building({ width = 184, height = 136, t }) {
    const done = step(0.72, 0.9, t),
        ground = height - 18;
    const mallet = (x, y, phase, flip) => {
        const swing = -60 * Math.abs(wave(t * 2, phase));
        return placed(
            x,
            y,
            placed(
                0,
                0,
                [
                    line(0, 0, 0, -34, { stroke: '#2a160a', strokeWidth: 8, strokeLinecap: 'round' }),
                    line(0, 0, 0, -34, { stroke: '#a5713f', strokeWidth: 5, strokeLinecap: 'round' }),
                    rect(-14, -46, 28, 15, {
                        rx: 3,
                        fill: linear([iron.bright, iron.mid, iron.dark]),
                        stroke: '#15181b',
                        strokeWidth: 2,
                    }),
                ],
                { turn: 58 + swing },
            ),
            { flip },
        );
    };
    return picture(width, height, [
        range(6, (i) => {
            const at = (t * 1.6 + i * 0.23) % 1;
            return burst(34 + i * 23, ground - 8, 30, at, { ramp: ramps.dust, seed: i, flat: 0.7 });
        }),
        group([mallet(width * 0.26, ground - 14, 0, false), mallet(width * 0.74, ground - 14, 0.25, true)], {
            opacity: 1 - done,
        }),
        range(3, (i) => {
            const hit = Math.abs(wave(t * 2, i * 0.125));
            return (
                hit < 0.35 &&
                sparks(width * (0.36 + i * 0.14), ground - 20, 34, 0.3 + hit, { count: 7, from: -2.8, to: -0.3, seed: i })
            );
        }),
        done > 0 && [
            halo(width / 2, height / 2, 70, mist('#ffe27a', 0.95), { strength: done * 1.2 }),
            range(7, (i) =>
                star(
                    width * (0.12 + 0.76 * ((i * 0.618) % 1)),
                    height * (0.15 + 0.6 * chance(i, 8)),
                    15 * done * (0.6 + 0.4 * chance(i, 2)),
                    { points: 4, inner: 0.15 },
                    { fill: '#fff' },
                ),
            ),
        ],
    ]);
}

/** A craftsman at his bench: 0 raises the hammer, 1 strikes; with `amount` the finished goods. */
export function workshop({ moment, amount }) {
    const [x, y] = [98, 268];
    const bench = [
        solid(
            [
                [40, 40, 22, 4],
                [106, 40, 22, 4],
                [40, 40, -22, 4],
                [106, 40, -22, 4],
            ],
            '#a5713f',
            { lift: 0, pattern: 'planks' },
        ),
        [
            [44, 20],
            [102, 20],
            [44, -20],
            [102, -20],
        ].map(([a, c]) =>
            cord(
                [
                    [a, 0, c],
                    [a, 36, c],
                ],
                6,
                '#6a4426',
                { lift: -8 },
            ),
        ),
    ];
    const cloth = (i, lift) => {
        const [row, at] = [Math.floor(i / 4), i % 4];
        return solid(
            [
                [48 + at * 15, 49 + row * 11, -8, 5.6],
                [48 + at * 15, 49 + row * 11, 13, 5.6],
            ],
            ['#c83d2b', '#3a6fc0', '#e8b24a', '#3c9a50'][(at + row) % 4],
            { lift: 12 + lift + row },
        );
    };
    const ware = amount
        ? range(Math.min(12, amount), (i) => cloth(i, 0))
        : [
              solid(
                  [
                      [64, 47, 0, 6],
                      [82, 47, 0, 6],
                  ],
                  '#e8b24a',
                  { lift: 10 },
              ),
              moment === 1 &&
                  cord(
                      [
                          [58, 53, 4],
                          [88, 53, 4],
                      ],
                      2,
                      '#fff3c4',
                      { lift: 14 },
                  ),
          ];
    const poses = [
        { lean: -6, handR: [-2, 23, 12], handL: [19, -12, -8] },
        { lean: 20, handR: [25, -9, 9], handL: [20, -14, -8] },
        { lean: -4, handR: [17, 22, 17], handL: [9, -15, -9], nod: -8 },
    ];
    const man = person(
        {
            tunic: '#8a5b33',
            sleeves: '#e0a878',
            hat: 'scarf',
            hatColour: '#c83d2b',
            beard: 3,
            trousers: '#3d3028',
            sash: '#e3b04a',
            bulk: 1.12,
        },
        { hip: [4, 39, 0], footR: [-6, 2, 8], footL: [9, 2, -7], ...poses[amount ? 2 : moment] },
    );
    const hammer = !amount && [
        cord([man.handR, add(man.handR, [15, 5, 0])], 2.6, '#a5713f', { lift: 20 }),
        solid(
            [
                [...add(man.handR, [16, -3, 0]), 4],
                [...add(man.handR, [16, 11, 0]), 4],
            ],
            '#7d878e',
            { lift: 21 },
        ),
    ];
    return picture(310, 308, [
        amount && group(rays(186, 165, 122, { count: 20, colour: '#ffe27a', width: 0.45 }), { opacity: 0.8 }),
        amount && halo(186, 165, 96, mist('#fff0b0', 0.9), { strength: 1 }),
        groundShadow(150, 268, 120, { flat: 0.22 }),
        seen([bench, ware, man.parts, hammer], { x, y, scale: 1.75, heading: 16, tilt: 16, line: 1.8 }),
        moment === 1 &&
            !amount && [
                halo(224, 172, 46, mist('#ffd25a', 0.95), { strength: 1.2 }),
                sparks(224, 176, 84, 0.42, { count: 17, from: -3, to: -0.1, width: 4 }),
            ],
        amount && range(8, (i) => twinkle(150 + 140 * ((i * 0.618) % 1), 60 + 130 * chance(i, 3), 18, 0.5)),
    ]);
}

/** A number that rises over the workshop. */
export const amount = ({ words }) =>
    picture(
        190,
        70,
        text(words, 95, 36, 56, {
            fill: linear(['#fffbe2', gold.light, gold.mid]),
            outline: '#4a1c06',
            outlineWidth: 4,
            raised: true,
            drop: true,
        }),
    );

// ---- chests and the lottery ---------------------------------------------------------------------------------------

/** A chest that shakes, springs open and pours out light. */
export function opening({ t }) {
    const open = t > 0.3,
        after = Math.max(0, (t - 0.3) / 0.7),
        shake = open ? 0 : wave(t * 12) * 5 * (t / 0.3);
    return picture(136, 136, [
        open && [
            group(rays(68, 62, 66, { count: 14, colour: '#ffe27a', width: 0.42 }), {
                opacity: 0.9 * Math.sin(Math.PI * Math.min(1, after + 0.1)),
                transform: `rotate(${after * 50} 68 62)`,
            }),
            halo(68, 62, 60, mist('#fff0b0', 0.95), { strength: 1 - after * 0.6 }),
        ],
        placed(68, 106, chest(-39, -72, 78, { colours: lacquer, open }), {
            turn: shake,
            scale: open ? 1 + 0.12 * Math.max(0, 1 - after * 4) : 1,
        }),
        open &&
            range(7, (i) => {
                const at = after * 1.3 - i * 0.05,
                    a = -Math.PI * (0.16 + 0.68 * (i / 6));
                return at > 0 && at < 1 && coin(68 + Math.cos(a) * 60 * at, 58 + Math.sin(a) * 78 * at + 74 * at * at, 13);
            }),
        open && range(6, (i) => twinkle(18 + 100 * ((i * 0.618) % 1), 14 + 60 * chance(i, 3), 11, after * 2 + i * 0.3)),
    ]);
}

/** The gift button: a bag that wiggles and glitters. */
export const gift = ({ size = 76, t }) =>
    picture(size, size, [
        halo(size / 2, size * 0.5, size * 0.5, mist(gold.light, 0.85), { strength: 0.6 + 0.25 * wave(t) }),
        placed(size / 2, size * 0.92, bag(-size * 0.42, -size * 0.84, size * 0.84), {
            turn: wave(t * 2) * 6 * (t < 0.5 ? 1 : 0.25),
            scale: 1 - 0.03 * wave(t),
        }),
        range(4, (i) => twinkle(size * [0.16, 0.84, 0.74, 0.24][i], size * [0.3, 0.22, 0.72, 0.76][i], 11, t + i * 0.25)),
    ]);

/** Stands out from the reel, coloured from the top down. */
const sign = (name, x, y, size, colours, outline) =>
    icon(name, x, y, size, { fill: linear(colours), outline, outlineWidth: 2, raised: true });

const reel = {
    gold: (m) => heap(m, m + 22, 26, 5),
    silver: (m) => heap(m, m + 22, 37, 3, { metal: iron }),
    merit: (m) => [sign('medal', m, m, 60, [gold.bright, gold.light, gold.mid], '#3a1405')],
    prestige: (m) => [sign('laurel-crown', m, m, 62, ['#eaffd0', '#8fd07a', '#3a8a46'], '#0d2a12')],
    orders: (m) => tally(m, m),
    // The last three also stand for merit, gold and prestige in reports of battles: a sword on a medal, a golden horse, a crowned dragon.
    sword: (m) => [
        circle(m, m + 2, 27, {
            fill: radial([gold.bright, gold.light, gold.mid, gold.dark], { cx: 0.38, cy: 0.3, r: 0.8 }),
            stroke: '#3a1405',
            strokeWidth: 2.5,
        }),
        circle(m, m + 2, 20, { fill: '#a8281c', stroke: gold.dark, strokeWidth: 1.5 }),
        sign('pointy-sword', m, m, 62, ['#fff', '#cdd8de', '#7c8a93'], '#15181b'),
    ],
    horse: (m) => [
        sign('horse-head', m, m - 3, 62, [gold.bright, gold.light, gold.mid, gold.dark], '#3a1405'),
        [-21, 0, 21].map((x) => coin(m + x, m + 28, 17)),
    ],
    dragon: (m) => [
        sign('dragon-head', m, m + 3, 60, ['#fff4bd', '#ffb84a', '#e0522a'], '#3a0a05'),
        icon('laurels', m, m, 78, { fill: gold.light, outline: gold.deep, outlineWidth: 1 }),
    ],
};

/** A picture of the lottery's reels, also used as the icon of a reward. */
export const reelPicture = ({ size = 86, what, colours }) =>
    picture(size, size, [
        rect(1, 1, size - 2, size - 2, { rx: 10, fill: '#0e0805' }),
        rect(2.5, 2.5, size - 5, size - 5, { rx: 9, fill: bronzed(60) }),
        rect(5.5, 5.5, size - 11, size - 11, {
            rx: 7,
            fill: radial([colours.mid, colours.dark, colours.deep], { cy: 0.42, r: 0.75 }),
        }),
        group(rays(size / 2, size / 2, size * 0.5, { count: 12, colour: '#fff' }), { opacity: 0.16 }),
        reel[what](size / 2),
    ]);

/** The whole frame of the reels celebrates. */
export function jackpot({ width = 430, height = 204, w = 388, h = 162, t }) {
    return picture(width, height, [
        field(
            0,
            0,
            width,
            height,
            (px, py) => {
                const [off, along] = edgeOf(px - width / 2, py - height / 2, w, h, 14),
                    near = Math.abs(off);
                const bulbs = Math.cos((along * 44 + t * 4) * TURN) > 0.1 ? 1 : 0.22;
                return bulbs * Math.max(0, 1 - near / 6) * 1.15 + Math.max(0, 1 - near / 20) ** 2 * 0.5;
            },
            ramps.gold,
        ),
        range(16, (i) => {
            const at = (t * 1.3 + chance(i, 4) * 0.6) % 1;
            return coin(width * (0.06 + 0.88 * ((i * 0.618) % 1)), height * (-0.05 + 1.05 * at), 15 + 8 * chance(i, 6));
        }),
        range(10, (i) => twinkle(width * (0.05 + 0.9 * chance(i, 2)), height * (0.1 + 0.8 * chance(i, 8)), 22, t * 2 + i * 0.31)),
        t < 0.4 && shock(width / 2, height / 2, 200, t * 2.4, { flat: 0.5, thick: 0.09 }),
    ]);
}

// ---- the mines and their camps ------------------------------------------------------------------------------------

// Angular rock: a skin round a few corners.
const boulder = (x, y, z, r, colour = '#8d857a') =>
    solid(
        range(9, (i) => {
            const a = (i / 9) * TURN + chance(i, x + 40) * 0.5,
                up = i % 3 === 0 ? 0.95 : i % 3 === 1 ? 0.1 : -0.75,
                wide = up > 0.9 ? 0.42 : 1;
            return [x + Math.cos(a) * r * wide, y + up * r, z + Math.sin(a) * r * 0.7 * wide, 1.6];
        }),
        colour,
        { pattern: 'cracks' },
    );

/** A silver mine; the higher its level, the more lies before it. */
export function mine({ level }) {
    const [x, y] = [68, 92];
    const hill = [
        boulder(0, 22, -26, 26, '#857c70'),
        boulder(-30, 12, -18, 18, '#938a7d'),
        boulder(32, 13, -20, 19, '#7b7368'),
        boulder(6, 44, -34, 14 + level, '#9a9184'),
        level > 2 && boulder(-18, 36, -34, 13, '#a39a8c'),
    ];
    const gate = [
        solid(
            [
                [-9, 2, 2, 3],
                [9, 2, 2, 3],
                [-9, 20, 2, 3],
                [9, 20, 2, 3],
            ],
            '#140d09',
            { lift: 14, flat: true },
        ),
        cord(
            [
                [-12, 0, 5],
                [-12, 24, 5],
            ],
            5,
            '#8a5c33',
            { lift: 18 },
        ),
        cord(
            [
                [12, 0, 5],
                [12, 24, 5],
            ],
            5,
            '#8a5c33',
            { lift: 18 },
        ),
        cord(
            [
                [-16, 25, 5],
                [16, 25, 5],
            ],
            5.5,
            '#a5713f',
            { lift: 19 },
        ),
    ];
    const tracks = [
        [-4, 4].map((a) =>
            cord(
                [
                    [a, 0.5, 6],
                    [a * 1.6 + 3, 0.5, 40],
                ],
                1.4,
                '#59636b',
                { lift: -4 },
            ),
        ),
        solid(
            [
                [-3, 9, 24, 4],
                [9, 9, 24, 4],
                [-3, 9, 34, 4],
                [9, 9, 34, 4],
            ],
            '#6f5234',
            { lift: 16, pattern: 'planks' },
        ),
        [-2, 4, 9].map((a) => solid([[a, 16, 29, 4]], '#dfe6ea', { lift: 20 })),
    ];
    const veins = range(level + 1, (i) =>
        solid(
            [
                [-34 + i * 15, 14 + (i % 3) * 9, 2 - (i % 2) * 4, 3.2],
                [-31 + i * 15, 17 + (i % 3) * 9, 2, 2],
            ],
            '#e6f0f5',
            { lift: 8 },
        ),
    );
    return picture(136, 108, [
        groundShadow(68, 88, 62, { flat: 0.26 }),
        seen([hill, veins, gate, tracks], { x, y: y - 6, scale: 1.02, heading: 0, tilt: 30 }),
        level > 1 && placed(101, 99, heap(0, 0, 18 + level, Math.min(6, level), { metal: iron })),
        level > 3 && placed(30, 101, heap(0, 0, 20, level - 2, { metal: level > 4 ? gold : iron })),
        range(level, (i) => twinkle(22 + 92 * ((i * 0.618) % 1), 26 + 50 * chance(i, 3), 9, 0.5)),
    ]);
}

/** The camp of a kingdom among the mines. */
export function camp({ kingdom }) {
    const k = kingdoms[kingdom],
        tent = (x, z, r, h) => [
            solid([...disc([x, 1, z], [0, 1, 0], r, k.mid).balls, [x, h, z, 1.5]], k.mid, { lift: z * 0.3 }),
            solid(
                [
                    [x - 3, 2, z + r, 2],
                    [x + 3, 2, z + r, 2],
                    [x, h * 0.5, z + r * 0.5, 1],
                ],
                '#1b0f0a',
                { lift: 14 + z * 0.3, flat: true },
            ),
            cord(
                [
                    [x - r * 0.72, 2, z + r * 0.66],
                    [x, h, z],
                    [x + r * 0.72, 2, z + r * 0.66],
                ],
                1.6,
                k.light,
                { lift: 12 + z * 0.3, bare: true },
            ),
            solid([[x, h + 2, z, 2.6]], gold.light, { lift: 14 }),
        ];
    const fence = range(17, (i) => {
        const a = (i / 16) * Math.PI,
            far = 52;
        return cord(
            [
                [-Math.cos(a) * far, 0, Math.sin(a) * 30 + 6],
                [-Math.cos(a) * far, 13, Math.sin(a) * 30 + 6],
            ],
            4,
            i % 2 ? '#8a5c33' : '#744a27',
            { lift: Math.abs(i - 8) < 2 ? -400 : 2 },
        );
    }).filter((post) => post.lift > -99);
    const banner = [
        cord(
            [
                [0, 0, -26],
                [0, 68, -26],
            ],
            2.6,
            '#8a5c33',
            { lift: -4 },
        ),
        solid(
            [
                [2, 66, -26, 1],
                [2, 43, -26, 1],
                [29, 63, -26, 1],
                [27, 46, -26, 1],
            ],
            k.mid,
            { lift: -3 },
        ),
    ];
    return picture(136, 108, [
        groundShadow(68, 84, 64, { flat: 0.34 }),
        seen([tent(-26, -4, 19, 34), tent(27, -2, 18, 31), tent(0, -14, 22, 46), fence, banner], {
            x: 68,
            y: 78,
            scale: 0.98,
            heading: 0,
            tilt: 32,
        }),
        text(k.sign, 82.5, 19, 17, { face: 'brush', fill: '#fff6dc' }),
    ]);
}

// ---- particles ----------------------------------------------------------------------------------------------------

export const raindrop = () =>
    picture(
        64,
        64,
        path('M32 1C32.6 24 33.6 44 33.6 56A1.6 4 0 0 1 30.4 56C30.4 44 31.4 24 32 1Z', {
            fill: linear([
                [0, '#cfe6f5', 0],
                [1, '#eaf6ff', 0.9],
            ]),
        }),
    );
export const snowflake = () =>
    picture(32, 32, [
        halo(16, 16, 15, mist('#ffffff', 0.8), { strength: 0.75, power: 1.4 }),
        range(3, (i) =>
            line(
                16 - Math.cos(i * 1.047) * 10,
                16 - Math.sin(i * 1.047) * 10,
                16 + Math.cos(i * 1.047) * 10,
                16 + Math.sin(i * 1.047) * 10,
                { stroke: '#fff', strokeWidth: 1.8, strokeLinecap: 'round', opacity: 0.9 },
            ),
        ),
    ]);
export const ember = () =>
    picture(16, 16, [halo(8, 8, 7.5, mist('#ff8a2a', 0.95), { strength: 0.9 }), circle(8, 8, 2.6, { fill: '#fff0b0' })]);
/** A lantern of paper that its own flame carries into the night. */
export const skyLantern = () =>
    picture(96, 96, [
        halo(48, 50, 47, mist('#ffb04a', 1), { strength: 1, power: 1.6 }),
        path('M34 30Q48 22 62 30L58 62Q48 66 38 62Z', {
            fill: linear(['#e0561e', '#ff9838', '#ffd070', '#fff8d0']),
            stroke: '#7a2410',
            strokeWidth: 1,
        }),
        path('M43 27Q41 44 44 63M53 27Q55 44 52 63', { fill: 'none', stroke: '#b8431c', strokeWidth: 1, opacity: 0.5 }),
        ellipse(48, 62, 9, 2.6, { fill: '#fffbe0' }),
    ]);
export const spark = () =>
    picture(32, 32, [
        halo(16, 16, 15, mist('#ffe27a', 0.95), { strength: 0.9 }),
        star(16, 16, 15, { points: 4, inner: 0.16 }, { fill: '#fffbe2' }),
    ]);
