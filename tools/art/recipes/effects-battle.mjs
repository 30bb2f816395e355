// What flashes over the battlefield: skills and their flights, signs of a troop's state, blows, healing, charging up.
//
// Every recipe draws one frame, `t` being its place in the animation. A skill's picture stands with its middle on the
// ground of the cell, so what it does happens `CHEST` above that.

import { gold, jade } from '../lib/palette.mjs';
import { ellipse, group, line, linear, path, picture, placed, polygon, radial, star } from '../lib/svg.mjs';
import { chance, clouds, field, flame, halo, mist, noise, ramps, step } from './effects-pixels.mjs';
import { add, cord, seen, solid, sword } from './figures.mjs';

const CHEST = 66;
const TURN = 2 * Math.PI;
const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));
const rise = (t, from = 0, to = 1) => step(from, to, t);
const fade = (t, from = 0.6) => 1 - step(from, 1, t);

// ---- building stones ----------------------------------------------------------------------------------------------

/** A ball of fire, dust or light that bursts; gone at t = 1. */
export function burst(x, y, radius, t, { ramp = ramps.fire, seed = 1, rough = 1.3, flat = 1 } = {}) {
    const size = radius * (0.35 + 0.65 * Math.sqrt(t));
    const r = radius * 1.15;
    return field(
        x - r,
        y - r * flat,
        r * 2,
        r * 2 * flat,
        (px, py) => {
            const [dx, dy] = [px - r, (py - r * flat) / flat];
            const far = Math.hypot(dx, dy) / size;
            const cloud = clouds(dx / (radius * 0.42) + 16, dy / (radius * 0.42) + 16 + t * 1.2, { period: 32, seed });
            return (1 - far * far) * (1.25 - t * 0.8) + (cloud - 0.5) * rough * Math.min(1, far * 1.5 + t) - t * t * 0.75;
        },
        ramp,
    );
}

/** Sparks that fly out of a point and fall. */
export const sparks = (
    x,
    y,
    reach,
    t,
    { count = 14, colour = '#ffe9a0', seed = 1, from = 0, to = TURN, fall = 0.5, width = 2.4 } = {},
) =>
    range(count, (i) => {
        const angle = from + (to - from) * ((i + chance(i, seed) * 0.8) / count);
        const speed = reach * (0.5 + 0.5 * chance(i + 50, seed));
        const at = (time) => [
            x + Math.cos(angle) * speed * time ** 0.6,
            y + Math.sin(angle) * speed * time ** 0.6 + fall * reach * time * time,
        ];
        const [a, b] = [at(Math.max(0, t - 0.16)), at(t)];
        return (
            t > 0 &&
            t < 1 &&
            line(a[0], a[1], b[0], b[1], {
                stroke: colour,
                strokeWidth: width * (1 - t * 0.7),
                strokeLinecap: 'round',
                opacity: fade(t, 0.5),
            })
        );
    });

/** A ring of light that widens and tears; `flat` lays it on the ground, `narrow` shows it from the side. */
export function shock(x, y, radius, t, { ramp = ramps.gold, flat = 1, narrow = 1, thick = 0.07, strength = 0.8 } = {}) {
    const size = radius * (0.25 + 0.75 * Math.sqrt(t));
    const r = radius * 1.15;
    return field(
        x - r * narrow,
        y - r * flat,
        2 * r * narrow,
        2 * r * flat,
        (px, py) => {
            const [dx, dy] = [px / narrow - r, py / flat - r];
            const off = (Math.hypot(dx, dy) - size) / (radius * thick);
            const torn = noise((Math.atan2(dy, dx) / TURN + 0.5) * 12, t * 3, { period: 12, seed: 3 });
            return strength * Math.max(0, 1 - Math.abs(off < 0 ? off / 1.5 : off)) * (0.35 + torn) * fade(t, 0.3);
        },
        ramp,
    );
}

/**
 * The light a blade leaves: a crescent on a circle round (x, y), from angle `from` to `to` (radians). `head` is how far along
 * the blade is, `tail` how much of the arc still glows behind it.
 */
export function crescent(x, y, radius, { from, to, head, tail = 0.7, thick = 0.3, ramp = ramps.white, flat = 1, strength = 1 }) {
    const r = radius * 1.08;
    return field(
        x - r,
        y - r,
        2 * r,
        2 * r,
        (px, py) => {
            const [dx, dy] = [px - r, (py - r) / flat];
            let along = (Math.atan2(dy, dx) - from) / (to - from);
            const lap = TURN / Math.abs(to - from);
            along -= Math.floor(along / lap) * lap;
            if (along > 1 || along > head) return 0;
            const light = 1 - (head - along) / tail; // 0 at the tail's end, 1 at the blade
            if (light <= 0) return 0;
            const ends = head < 1 ? light : along;
            const wide = thick * radius * (head < 1 ? 2 * ends ** 0.9 * (1 - ends) ** 0.55 : Math.sin(Math.PI * ends) ** 0.8);
            const depth = radius - Math.hypot(dx, dy);
            if (depth < -1.5 || depth > wide) return 0;
            return strength * (0.25 + 0.75 * light) * Math.min(1, (depth + 1.5) / 2.5) * (1 - depth / wide) ** 0.8;
        },
        ramp,
    );
}

// A jagged way between two points.
const jagged = (a, b, seed, wild, steps = 12) =>
    range(steps + 1, (i) => {
        const share = i / steps,
            off = i === 0 || i === steps ? 0 : (chance(i, seed) - 0.5) * 2 * wild;
        return [a[0] + (b[0] - a[0]) * share + off, a[1] + (b[1] - a[1]) * share + (chance(i + 90, seed) - 0.5) * wild * 0.4];
    });

/** Lightning between two points, with branches. */
export function bolt(a, b, { seed = 1, wild = 16, width = 5, strength = 1, ramp = ramps.ice, branches = 2 } = {}) {
    const main = jagged(a, b, seed, wild);
    const ways = [
        [main, 1],
        ...range(branches, (i) => {
            const root = main[4 + i * 3];
            return [
                jagged(
                    root,
                    [root[0] + (i % 2 ? -1 : 1) * (30 + 26 * chance(i, seed + 5)), root[1] + 50],
                    seed + 20 + i,
                    wild * 0.6,
                    6,
                ),
                0.5,
            ];
        }),
    ];
    const margin = 40;
    const xs = ways.flatMap(([way]) => way.map((p) => p[0])),
        ys = ways.flatMap(([way]) => way.map((p) => p[1]));
    const [left, top, right, bottom] = [
        Math.min(...xs) - margin,
        Math.min(...ys) - 4,
        Math.max(...xs) + margin,
        Math.max(...ys) + 12,
    ];
    return field(
        left,
        top,
        right - left,
        bottom - top,
        (px, py) => {
            const [x, y] = [px + left, py + top];
            let heat = 0;
            for (const [way, power] of ways)
                for (let i = 1; i < way.length; i++) {
                    const [p, q] = [way[i - 1], way[i]];
                    const [ux, uy] = [q[0] - p[0], q[1] - p[1]];
                    const share = Math.min(1, Math.max(0, ((x - p[0]) * ux + (y - p[1]) * uy) / (ux * ux + uy * uy)));
                    const far = Math.hypot(x - p[0] - ux * share, y - p[1] - uy * share);
                    heat = Math.max(
                        heat,
                        power * (1.15 / (1 + (far / (width * power * 0.55)) ** 2) + 0.22 * Math.max(0, 1 - far / 36)),
                    );
                }
            return heat * strength;
        },
        ramp,
    );
}

const shine = (x, y, size, t, colour = '#fff') =>
    star(x, y, size * Math.sin(Math.PI * Math.min(1, t)), { points: 4, inner: 0.13, turn: 20 }, { fill: colour });

const rock = (x, y, size, turn, seed = 1) => {
    const corners = range(8, (i) => {
        const a = (i / 8) * TURN,
            r = size * (0.8 + 0.35 * chance(i, seed));
        return [Math.cos(a) * r, Math.sin(a) * r * 0.85];
    });
    return placed(
        x,
        y,
        [
            polygon(corners, { fill: '#4d463e', stroke: '#1f1a16', strokeWidth: 2.4, strokeLinejoin: 'round' }),
            polygon(
                corners.map(([a, b]) => [a * 0.78 - size * 0.1, b * 0.74 - size * 0.14]),
                { fill: '#8b8174' },
            ),
            polygon(
                corners.slice(3, 7).map(([a, b]) => [a * 0.6 - size * 0.06, b * 0.6 - size * 0.1]),
                { fill: '#b8ad9c' },
            ),
        ],
        { turn },
    );
};

export const dart = (x, y, length, angle, { glow = 0.6, colour = '#e2c98f' } = {}) =>
    placed(
        x,
        y,
        [
            glow &&
                line(-length * 2.1, 0, -length * 0.6, 0, {
                    stroke: '#fff',
                    strokeWidth: 2.6,
                    strokeLinecap: 'round',
                    opacity: glow * 0.6,
                }),
            line(-length, 0, 0, 0, { stroke: '#2a1b10', strokeWidth: 4, strokeLinecap: 'round' }),
            line(-length, 0, 0, 0, { stroke: colour, strokeWidth: 2 }),
            polygon(
                [
                    [-3, -4],
                    [9, 0],
                    [-3, 4],
                ],
                { fill: '#dfe6ea', stroke: '#2a1b10', strokeWidth: 1.2 },
            ),
            polygon(
                [
                    [-length - 3, -4],
                    [-length + 9, -1],
                    [-length + 9, 1],
                    [-length - 3, 4],
                    [-length + 2, 0],
                ],
                { fill: '#e0492f', stroke: '#2a1b10', strokeWidth: 1 },
            ),
        ],
        { turn: (angle * 180) / Math.PI },
    );

const ground = { width: 290, height: 420, x: 145, y: 210 }; // most skills: room above the cell
const skill = (content, canvas = ground) => picture(canvas.width, canvas.height, content);

// ---- skills at the target -----------------------------------------------------------------------------------------

/** Rocks that have come down and burst. */
export function rocksBurst({ t }) {
    const { x, y } = ground,
        low = y - 26;
    return skill([
        burst(x, low - 8, 96, Math.min(0.98, t + 0.06), { ramp: ramps.dust, flat: 0.72, seed: 4 }),
        range(11, (i) => {
            const angle = -Math.PI * (0.06 + 0.88 * (i / 10)),
                speed = 34 + 96 * chance(i, 8);
            return rock(
                x + Math.cos(angle) * speed * t ** 0.7,
                low + Math.sin(angle) * speed * t ** 0.6 * 1.2 + 95 * t * t,
                (9 + 10 * chance(i, 3)) * (1 - t * 0.3),
                i * 40 + t * 300,
                i,
            );
        }),
        t < 0.3 && halo(x, low - 4, 74, ramps.warm, { strength: 1.3 - t * 4 }),
        sparks(x, low, 110, t, { colour: '#ffdf9a', from: -Math.PI, to: 0 }),
    ]);
}

/** One bright cut of a sword. */
export function cut({ t }) {
    const { x } = ground,
        y = ground.y - CHEST;
    return skill([
        crescent(x - 78, y + 26, 112, {
            from: -1.9,
            to: 1.15,
            head: Math.min(0.999, 0.3 + t * 1.3),
            tail: 0.85,
            thick: 0.4,
            ramp: ramps.gold,
            strength: 1.25 * fade(t, 0.62),
        }),
        crescent(x - 78, y + 26, 110, {
            from: -1.9,
            to: 1.15,
            head: Math.min(0.999, 0.3 + t * 1.3),
            tail: 0.6,
            thick: 0.16,
            ramp: ramps.white,
            strength: 1.3 * fade(t, 0.55),
        }),
        t > 0.25 && [
            halo(x + 12, y + 4, 52, ramps.warm, { strength: 1.3 * fade(t, 0.3) }),
            sparks(x + 14, y + 6, 92, (t - 0.25) / 0.8, { from: -1.3, to: 1.6, count: 16 }),
            shine(x + 14, y + 4, 54, (t - 0.25) * 1.5),
        ],
    ]);
}

/** A spear of light that goes through. */
export function thrust({ t }) {
    const { x } = ground,
        y = ground.y - CHEST;
    const tip = 10 + 262 * Math.min(1, 0.42 + t * 1.5);
    return skill([
        field(
            0,
            y - 34,
            290,
            68,
            (px, py) => {
                const back = (tip - px) / 240;
                if (back < 0 || back > 1) return 0;
                const wide = 24 * Math.min(1, back * 5) * (1 - back) + 1;
                return (
                    Math.max(0, 1 - Math.abs(py - 34) / wide) ** 1.2 *
                        (1.25 - back * 0.9) *
                        fade(t, 0.45) *
                        Math.min(1, px / 24) +
                    (noise(px / 26 - t * 9 + 40, py / 5, { period: 64 }) > 0.72 && Math.abs(py - 34) < wide * 1.2
                        ? 0.2 * fade(t, 0.4)
                        : 0)
                );
            },
            ramps.ice,
        ),
        t > 0.12 &&
            [0.7, 1, 0.62].map((s, i) =>
                shock(x - 26 + i * 36, y, 72 * s, Math.min(1, t * 1.05), { ramp: ramps.ice, narrow: 0.34 }),
            ),
        t < 0.75 &&
            placed(tip, y, [
                polygon(
                    [
                        [-32, -7],
                        [2, 0],
                        [-32, 7],
                        [-24, 0],
                    ],
                    { fill: '#ffffff', opacity: 0.95 },
                ),
            ]),
        sparks(x + 18, y, 100, t * 1.05 - 0.15, { colour: '#d6f1ff', from: -0.9, to: 0.9, count: 15, fall: 0.15 }),
    ]);
}

/** A whirlwind full of dust and blades. */
export function whirlwind({ t }) {
    const { x, y } = ground;
    const strong = Math.min(1, t * 5 + 0.35) * fade(t, 0.78);
    const wide = (up) => 17 + 58 * up ** 1.25;
    const sway = (up) => Math.sin(up * 3 + t * TURN) * 9 * up;
    const blade = (i, front) => {
        const up = 0.2 + 0.7 * ((i * 0.37) % 1),
            turn = t * TURN * 1.5 + i * 2.1;
        if (Math.sin(turn) > 0 !== front) return false;
        return placed(
            x + sway(up) + Math.cos(turn) * (wide(up) + 7),
            y - up * 172 + Math.sin(turn) * 9,
            [
                polygon(
                    [
                        [-21, -3.6],
                        [12, -3.6],
                        [24, 0],
                        [12, 3.6],
                        [-21, 3.6],
                    ],
                    { fill: '#e8eef2', stroke: '#2b3238', strokeWidth: 1.6 },
                ),
                line(-21, 0, -30, 0, { stroke: '#7a4526', strokeWidth: 5 }),
            ],
            { turn: (turn * 180) / Math.PI + 70, opacity: strong },
        );
    };
    return skill([
        range(6, (i) => blade(i, false)),
        field(
            0,
            0,
            290,
            230,
            (px, py) => {
                const up = (y - py) / 185;
                if (up < -0.03 || up > 1.08) return 0;
                const across = (px - x - sway(up)) / wide(Math.max(0, up));
                if (Math.abs(across) > 1.2) return 0;
                const round = Math.asin(Math.max(-1, Math.min(1, across))) / Math.PI;
                const band = clouds(round * 2 - t * 4 + 16, up * 13 + round * 2, { period: 4, seed: 3 });
                const edge = Math.min(1, (1.15 - Math.abs(across)) * 2.4) * Math.min(1, (1.08 - up) * 3.2);
                return strong * edge * (0.16 + Math.abs(across) ** 3 * 0.26 + Math.max(0, band - 0.36) * 2.1);
            },
            ramps.dust,
        ),
        burst(x, y - 4, 66, 0.32 + 0.12 * Math.sin(t * TURN), { ramp: ramps.dust, flat: 0.36, seed: 6 }),
        range(6, (i) => blade(i, true)),
    ]);
}

/** A wave that rises, breaks and runs out. */
export function surge({ t }) {
    const { x, y } = ground;
    const crest = -60 + 200 * t,
        tall = 128 * Math.sin(Math.PI * Math.min(1, t * 0.95 + 0.12)) ** 0.8;
    const foam = (i) => {
        const far = chance(i, 5),
            lift = chance(i, 9);
        return [x - 125 + crest + 30 + far * 74 - 20, y - tall * (0.55 + lift * 0.62) + far * 38 * t];
    };
    return skill([
        field(
            0,
            0,
            290,
            250,
            (px, py) => {
                const dx = px - (x - 125 + crest + 52),
                    ripple = clouds(px / 34 - t * 3 + 12, py / 22, { period: 32, seed: 2 });
                const lean = ((y - py) / Math.max(20, tall)) ** 2 * 42; // the top runs ahead
                const d = dx - lean;
                const back = d < 0 ? Math.exp(-((d / 78) ** 2)) : Math.exp(-((d / 24) ** 2));
                const top = y - tall * back - 6 * Math.sin(px / 15 + t * 9) * fade(t, 0.8);
                const depth = py - top;
                if (depth < 0 || py > y + 12 + 6 * Math.sin(px / 22)) return 0;
                const edge = Math.max(0, 1 - depth / 11);
                return (
                    (0.3 + edge * 0.62 + (ripple - 0.5) * 0.8 + (d > -8 && d < 26 ? 0.12 : 0)) *
                    Math.min(1, px / 26) *
                    Math.min(1, (290 - px) / 26) *
                    fade(t, 0.72)
                );
            },
            ramps.water,
        ),
        range(26, (i) => {
            const [fx, fy] = foam(i);
            return ellipse(fx, fy, 2.2 + 4.4 * chance(i, 2), 2 + 4 * chance(i, 2), {
                fill: '#f2fbff',
                opacity: (0.5 + 0.5 * chance(i, 4)) * fade(t, 0.6),
            });
        }),
        burst(x + 10, y - 4, 92, Math.min(0.95, t), {
            ramp: [
                [0, '#9fdcf6', 0],
                [0.4, '#c9edfb', 0.55],
                [1, '#ffffff', 0.95],
            ],
            flat: 0.3,
            seed: 9,
        }),
    ]);
}

/** A crescent of light that cuts what it meets. */
export function moonCut({ t }) {
    const { x } = ground,
        y = ground.y - CHEST;
    return skill([
        crescent(x - 70, y, 108 + t * 30, {
            from: -1.25,
            to: 1.25,
            head: 1,
            tail: 3,
            thick: 0.42,
            ramp: ramps.ice,
            strength: 1.3 * fade(t, 0.2),
        }),
        crescent(x + 18, y + 6, 84, {
            from: -2.9,
            to: 1.2,
            head: Math.min(0.999, 0.35 + t * 1.3),
            tail: 0.8,
            thick: 0.26,
            ramp: ramps.ice,
            strength: 1.2 * fade(t, 0.6),
        }),
        sparks(x + 14, y, 100, t, { colour: '#d9f3ff', count: 18, fall: 0.2 }),
        shine(x + 14, y, 62, t * 1.4 + 0.12),
    ]);
}

/** Thunderbolts, one after the other. The picture stands higher: the strike lies below its middle. */
export function thunder({ t, frame }) {
    const canvas = { width: 250, height: 400 },
        x = 125,
        y = 241;
    const strikes = [
        [0, 0, 1],
        [1, -46, 2],
        [2, 40, 3],
        [4, 12, 4],
        [5, -30, 5],
        [6, 52, 6],
        [8, -4, 7],
        [9, 22, 8],
    ];
    const dark = Math.sin(Math.PI * Math.min(1, t * 1.02 + 0.03)) ** 0.5;
    return skill(
        [
            field(
                0,
                0,
                250,
                104,
                (px, py) =>
                    (clouds(px / 46 + t * 2 + 5, py / 26, { period: 16, seed: 7 }) * 1.5 - 0.32 - ((py - 52) / 44) ** 2) *
                    Math.max(0, 1 - ((px - 125) / 122) ** 4) *
                    dark,
                [
                    [0, '#20283c', 0],
                    [0.25, '#2a344d', 0.75],
                    [0.6, '#56678c', 0.95],
                    [1, '#b7cdf2', 1],
                ],
            ),
            strikes
                .filter(([at]) => frame >= at && frame < at + 2.5)
                .map(([at, dx, seed]) => {
                    const age = frame - at;
                    return [
                        bolt([x + dx * 0.7 + 16, 52], [x + dx, y], {
                            seed: seed * 7 + (age ? 1 : 0),
                            width: 6 - age * 1.8,
                            strength: [1.15, 0.75, 0.4][age],
                            branches: 2 - Math.min(1, age),
                        }),
                        halo(x + dx, y - 4, 46, ramps.ice, { strength: [1, 0.5, 0.25][age], power: 1.6 }),
                        sparks(x + dx, y, 60, 0.2 + age * 0.3, { colour: '#cfeaff', from: -Math.PI, to: 0, count: 9, seed }),
                    ];
                }),
            frame > 0 && frame < 11 && burst(x, y, 74, 0.35 + 0.3 * t, { ramp: ramps.smoke, flat: 0.3, seed: 2 }),
        ],
        canvas,
    );
}

/** Flames that burst out where the bird of fire comes down. */
export function fireBurst({ t }) {
    const { x, y } = ground;
    return skill([
        halo(x, y - CHEST, 120, ramps.warm, { strength: 0.9 * fade(t, 0.3) }),
        shock(x, y - 8, 112, Math.min(1, t + 0.05), { ramp: ramps.fire, flat: 0.32, thick: 0.15, strength: 1.2 }),
        t > 0.1 &&
            range(5, (i) =>
                flame(
                    x + (i - 2) * 34,
                    y + 6 - Math.abs(i - 2) * 5,
                    40,
                    (74 + 46 * (1 - Math.abs(i - 2) / 3)) * Math.sin(Math.PI * Math.min(1, t * 1.02 + 0.12)),
                    (t * 2 + i * 0.21) % 1,
                    { seed: i },
                ),
            ),
        burst(x, y - CHEST, 92, Math.min(0.97, t + 0.03), { seed: 5 }),
        sparks(x, y - CHEST, 130, t, { count: 22, colour: '#ffd25a', fall: -0.1 }),
    ]);
}

/** The mark of the thrown axe: a hard blow and sparks. */
export function axeHit({ t }) {
    const { x } = ground,
        y = ground.y - CHEST;
    return skill([
        range(9, (i) => {
            const a = (i / 9) * TURN + 0.3,
                r0 = 20 + t * 62,
                r1 = r0 + 52 * fade(t, 0.2);
            return polygon(
                [
                    [x + Math.cos(a - 0.07) * r0, y + Math.sin(a - 0.07) * r0],
                    [x + Math.cos(a) * r1, y + Math.sin(a) * r1],
                    [x + Math.cos(a + 0.07) * r0, y + Math.sin(a + 0.07) * r0],
                ],
                { fill: '#ffe9b0', opacity: fade(t, 0.3) },
            );
        }),
        burst(x, y, 64, Math.min(0.97, t + 0.05), { ramp: ramps.gold, seed: 3 }),
        shock(x, y, 92, Math.min(1, t + 0.05), { ramp: ramps.fire, strength: 0.55 }),
        sparks(x, y, 120, t, { count: 20, seed: 4 }),
        t < 0.5 && placed(x - 14, y - 10, axe(), { turn: 30, scale: 0.9, opacity: fade(t * 2, 0.4) }),
    ]);
}

const axe = () => [
    line(-38, 26, 20, -14, { stroke: '#23150c', strokeWidth: 10, strokeLinecap: 'round' }),
    line(-38, 26, 20, -14, { stroke: '#9a6435', strokeWidth: 6, strokeLinecap: 'round' }),
    path('M4 -18C10 -34 30 -42 42 -34C44 -18 44 0 32 14C26 4 18 -4 10 -6Z', {
        fill: linear(['#f4f8fa', '#a9b5bc', '#5f6b73'], 40),
        stroke: '#1d2226',
        strokeWidth: 2.4,
        strokeLinejoin: 'round',
    }),
    path('M42 -34C44 -18 44 0 32 14', { fill: 'none', stroke: '#fff', strokeWidth: 2.5 }),
];

/** Arrows hail down and stick in the ground. */
export function arrowHail({ t }) {
    const { x, y } = ground;
    return skill([
        ellipse(x, y - 2, 92, 22, {
            fill: radial([
                [0, '#000', 0.35],
                [1, '#000', 0],
            ]),
            opacity: Math.min(1, t * 3) * fade(t, 0.75),
        }),
        range(20, (i) => {
            const start = (i / 20) * 0.55,
                at = (t + 0.12 - start) / 0.24;
            if (at <= 0) return false;
            const [gx, gy] = [x - 88 + 176 * ((i * 0.618) % 1), y - 16 + 32 * chance(i, 3)];
            const left = Math.max(0, 1 - at);
            return group(
                [
                    left > 0
                        ? dart(gx - left * 74, gy - left * 190, 42, 1.2, { glow: 1 })
                        : [
                              dart(gx, gy, 40, 1.2 + Math.sin(at * 9) * 0.05 * fade(Math.min(1, at / 3), 0), { glow: 0 }),
                              at < 1.9 && [
                                  halo(gx, gy, 17, ramps.dust, { strength: 0.9 * (1.9 - at), power: 1 }),
                                  sparks(gx, gy, 26, at - 1 + 0.15, { count: 5, from: -2.8, to: -0.3, colour: '#f1dcae' }),
                              ],
                          ],
                ],
                { opacity: Math.min(1, at * 2.2) * fade(t, 0.85) },
            );
        }),
    ]);
}

/** A sign that is hardly ever seen: a drum's beat or a cry as rings of sound. */
export const cry = ({ ramp = ramps.gold }) =>
    skill([0.25, 0.55, 0.9].map((t) => shock(ground.x, ground.y - CHEST, 92, t * 0.7, { ramp })));

// ---- the dragon ---------------------------------------------------------------------------------------------------

// A long body along a way of points [x, y, z], thick in the middle, with a back fin; `head` looks along the last step.
function dragonBody(way, { colour = '#2f9a58', belly = '#c9dd8a', thick = 13, jaw = 0.3 } = {}) {
    const size = (share) => thick * Math.min(1, 0.22 + share * 2.1) * (1 - 0.25 * step(0.75, 1, share));
    const parts = way.slice(1).map((point, i) => {
        const share = i / way.length,
            r = size(share);
        const along = point.map((v, k) => v - way[i][k]);
        const up = [-along[1], along[0], 0].map((v) => v / (Math.hypot(along[0], along[1]) || 1));
        return [
            solid(
                [
                    [...way[i], r],
                    [...point, size((i + 1) / way.length)],
                ],
                colour,
                { lift: i * 0.01, pattern: 'scales', edgeColour: '#0a3a20' },
            ),
            i % 2 === 0 &&
                share > 0.08 &&
                solid(
                    [
                        [
                            ...add(
                                point,
                                up.map((v) => v * r * 0.9),
                            ),
                            r * 0.3,
                        ],
                        [
                            ...add(
                                add(
                                    point,
                                    up.map((v) => v * r * 1.75),
                                ),
                                along.map((v) => -v * 0.5),
                            ),
                            0.5,
                        ],
                    ],
                    '#f0a83a',
                    { lift: 1 + i * 0.01 },
                ),
        ];
    });
    const end = way.at(-1),
        before = way.at(-3);
    const f = [end[0] - before[0], end[1] - before[1]].map((v, _, all) => v / Math.hypot(...all));
    const at = (forward, high, z = 0) =>
        add(end, [f[0] * forward - f[1] * high * Math.sign(f[0] || 1), f[1] * forward + f[0] * high * Math.sign(f[0] || 1), z]);
    const L = 30;
    const head = [
        [6, -6].map((z) => [
            cord([at(-2, 9, z), at(-16, 17, z), at(-27, 17, z * 1.4)], 3.6, '#f1dfa8', { lift: L - 1 }),
            cord([at(-12, 15, z), at(-17, 24, z)], 2.6, '#f1dfa8', { lift: L - 1 }),
        ]),
        range(6, (i) =>
            solid(
                [
                    [...at(-4, 5 - i * 3), 6],
                    [...at(-26 + Math.abs(i - 2) * 3, 10 - i * 6), 1],
                ],
                i % 2 ? '#f0a83a' : '#d9742a',
                { lift: L - 3 + i * 0.1 },
            ),
        ),
        solid(
            [
                [...at(0, 2), thick * 0.95],
                [...at(14, 3), thick * 0.62],
            ],
            colour,
            { lift: L },
        ),
        solid(
            [
                [...at(14, 3), thick * 0.6],
                [...at(30, 4), thick * 0.46],
            ],
            colour,
            { lift: L + 0.3 },
        ),
        solid(
            [
                [...at(4, -7 - jaw * 6), thick * 0.5],
                [...at(24, -9 - jaw * 20), thick * 0.26],
            ],
            belly,
            { lift: L - 0.5 },
        ),
        solid(
            [
                [...at(6, -3), 4],
                [...at(24, -3 - jaw * 8), 3],
            ],
            '#7a1512',
            { lift: L - 0.2, flat: true },
        ),
        [14, 20, 26].map((far) =>
            solid(
                [
                    [...at(far, -2), 1.5],
                    [...at(far, -7), 0.4],
                ],
                '#ffffff',
                { lift: L + 0.4, flat: true },
            ),
        ),
        solid([[...at(7, 9, 5), 3.4]], '#fff3a0', { lift: L + 2 }),
        solid([[...at(8, 9, 6), 1.5]], '#2a0d08', { lift: L + 3, flat: true, bare: true }),
        solid([[...at(31, 9), 2.6]], colour, { lift: L + 1 }),
        [1, -1].map((s) => cord([at(30, 6), at(42, 12 * s + 6), at(36, 22 * s + 8)], 1.8, '#f0d87a', { lift: L + 1 })),
    ];
    return [parts, head];
}

/** The green dragon winds itself round the target and bites. */
export function dragon({ t }) {
    const canvas = { width: 290, height: 380 },
        x = 145,
        y = 194;
    const grown = rise(t, -0.12, 0.5),
        bite = step(0.5, 0.72, t) - step(0.82, 1, t) * 0.5;
    const way = range(34, (i) => {
        const share = i / 33,
            turn = share * 10.2 - 2.4 + t * 3.2,
            up = share * 118 * grown + 6;
        const loose = share > 0.82 ? (share - 0.82) / 0.18 : 0;
        return [
            Math.cos(turn) * (56 - share * 12) + loose * (24 + bite * 8),
            up + loose * (34 - bite * 62),
            Math.sin(turn) * 42 + loose * 30,
        ];
    }).slice(0, Math.max(8, Math.round(34 * Math.min(1, grown * 1.15))));
    return skill(
        [
            halo(x, y - 52, 125, mist('#5fe08a'), { strength: 0.5 * fade(t, 0.7), power: 1.5 }),
            group(seen(dragonBody(way, { jaw: 1 - bite * 0.8 }), { x, y, scale: 1, heading: 0, tilt: 18, line: 1.5 }), {
                opacity: Math.min(1, t * 6 + 0.4) * fade(t, 0.82),
            }),
            t > 0.6 && [
                halo(x + 12, y - 46, 74, mist('#d8ffc8', 0.95), { strength: 1.5 * fade(t, 0.6) }),
                shock(x, y - 8, 118, (t - 0.6) * 2.4, { ramp: ramps.jade, flat: 0.3 }),
                sparks(x + 12, y - 46, 110, (t - 0.6) * 2.3, { colour: '#d6ffb8', count: 18 }),
            ],
        ],
        canvas,
    );
}

/** The dragon's shadow that rises over its master. */
export function dragonShadow({ t }) {
    const lift = rise(t, -0.3, 0.7);
    const way = range(34, (i) => {
        const share = i / 33;
        return [
            -78 + share * 122 + Math.sin(share * 9 + t * 3) * 6,
            26 + Math.sin(share * 8.5 - t * 3) * 30 * (1 - share * 0.4) + share * 56 * lift,
            Math.cos(share * 8) * 10,
        ];
    });
    return picture(220, 190, [
        halo(110, 100, 92, mist('#5fe08a'), { strength: 0.6 * fade(t, 0.6), power: 1.4 }),
        group(
            seen(dragonBody(way, { colour: '#1c6a4a', belly: '#3f9a78', thick: 11, jaw: t }), {
                x: 104,
                y: 158,
                heading: 0,
                tilt: 10,
                line: 1.4,
            }),
            { opacity: 0.78 * Math.min(1, t * 4 + 0.3) * fade(t, 0.66) },
        ),
    ]);
}

// ---- flights ------------------------------------------------------------------------------------------------------

/** Rocks that fall from the upper left onto the target. */
export function rocksFall({ t }) {
    const [w, h] = [430, 400],
        [x, y] = [w / 2, h / 2]; // the target lies 162 right of and 137 below the middle
    return picture(
        w,
        h,
        range(9, (i) => {
            const start = i * 0.07,
                at = (t + 0.06 - start) / 0.5;
            if (at <= 0 || at > 1.02) return false;
            const [gx, gy] = [x + 162 - 56 + 112 * ((i * 0.618) % 1), y + 137 - 20 + 30 * chance(i, 3)];
            const [dx, dy] = [(1 - at) * -190, -(1 - at * at) * 280],
                size = 15 + 11 * chance(i, 6);
            const drawn = [
                range(4, (k) =>
                    ellipse(gx + dx - k * 8, gy + dy - 10 - k * 13, size * (0.8 - k * 0.14), size * (0.8 - k * 0.14), {
                        fill: '#d9c49a',
                        opacity: 0.3 - k * 0.06,
                    }),
                ),
                rock(gx + dx, gy + dy, size, t * 400 + i * 50, i),
            ];
            return group(drawn, { opacity: Math.min(1, at * 5) });
        }),
    );
}

/** The crescent in flight. */
export const moonFlight = ({ t }) =>
    picture(220, 300, [
        field(
            0,
            44,
            168,
            80,
            (px, py) =>
                Math.max(0, 1 - Math.abs(py - 40) / (4 + 30 * (px / 168))) *
                (px / 168) *
                0.42 *
                (0.5 + 0.9 * noise(px / 24 - t * 8 + 16, py / 7, { period: 16 })),
            ramps.ice,
        ),
        crescent(104, 84, 70 + Math.sin(t * TURN) * 2, {
            from: -1.3,
            to: 1.3,
            head: 1,
            tail: 4,
            thick: 0.5,
            ramp: ramps.ice,
            strength: 1.35,
        }),
        range(5, (i) => shine(150 - ((t + i / 5) % 1) * 130, 60 + 50 * chance(i, 2), 9, (t + i / 5) % 1)),
    ]);

/** A bird of fire on its way. */
export function fireBird({ t }) {
    const [w, h] = [240, 380],
        x = 138,
        y = 124,
        beat = Math.sin(t * TURN);
    const limb = [];
    const bone = (a, b, ra, rb, hot = 1) => limb.push([a, b, ra, rb, hot]);
    bone([x - 24, y + 2], [x + 20, y - 2], 9, 10);
    bone([x + 20, y - 2], [x + 44, y - 17], 7, 4.5);
    bone([x + 44, y - 17], [x + 60, y - 14], 6, 1);
    bone([x + 43, y - 22], [x + 30, y - 34], 3, 1); // crest
    for (const side of [0.6, 1]) {
        // A wing: feathers hang close together from a bent front edge.
        const lift = beat * 26 + 30 * side,
            elbow = [x + 6 - 6 / side, y - 12 - lift * 0.75],
            tip = [x - 30 - 14 / side, y - 16 - lift * 1.35];
        for (let i = 0; i < 11; i++) {
            const share = i / 10;
            const from =
                share < 0.5
                    ? [x + 14 + (elbow[0] - x - 14) * share * 2, y - 3 + (elbow[1] - y + 3) * share * 2]
                    : [elbow[0] + (tip[0] - elbow[0]) * (share * 2 - 1), elbow[1] + (tip[1] - elbow[1]) * (share * 2 - 1)];
            const long = 26 + 20 * Math.sin(share * 2.6);
            bone(
                from,
                [from[0] - long * (0.72 + 0.3 * share), from[1] + long * (0.62 - share * 0.55 - beat * 0.12)],
                5.5,
                2,
                0.62 + 0.38 * side - share * 0.06,
            );
        }
    }
    range(3, (i) => {
        const s = (i - 1) * 9;
        bone([x - 22, y + 2], [x - 60, y + 8 + s + beat * 4], 5, 3.5);
        bone([x - 60, y + 8 + s + beat * 4], [x - 112, y + 10 + s * 2.2 - beat * 7], 3.5, 1);
    });
    return picture(w, h, [
        halo(x, y, 62, ramps.warm, { strength: 0.6 }),
        field(
            0,
            0,
            w,
            180,
            (px, py) => {
                const wild = clouds(px / 15 + t * 6 + 18, py / 12, { period: 6, seed: 4 });
                const [qx, qy] = [px + (wild - 0.5) * 9, py + (wild - 0.5) * 8];
                let heat = 0;
                for (const [[ax, ay], [bx, by], ra, rb, hot] of limb) {
                    const [ux, uy] = [bx - ax, by - ay];
                    const share = Math.min(1, Math.max(0, ((qx - ax) * ux + (qy - ay) * uy) / (ux * ux + uy * uy)));
                    const far = Math.hypot(qx - ax - ux * share, qy - ay - uy * share) / (ra + (rb - ra) * share + 4);
                    heat = Math.max(heat, hot * (1.12 - far * 0.86));
                }
                return heat * (0.82 + wild * 0.4) * Math.min(1, px / 40 + 0.35);
            },
            ramps.fire,
        ),
        ellipse(x + 48, y - 18, 2.2, 2.2, { fill: '#5a1006' }),
        range(7, (i) => {
            const at = (t + i / 7) % 1;
            return halo(x - 30 - at * 80, y - 10 + (chance(i, 3) - 0.5) * 66, 4.5, ramps.fire, {
                strength: 1.3 * (1 - at),
                power: 1,
            });
        }),
    ]);
}

/** The axe on its way, turning too fast to see. */
export const axeFlight = () =>
    picture(150, 200, [
        crescent(78, 48, 46, { from: -0.6, to: 3.4, head: 1, tail: 1.3, thick: 0.42, strength: 0.7 }),
        crescent(78, 48, 46, { from: 2.54, to: 6.54, head: 1, tail: 1.3, thick: 0.42, strength: 0.55 }),
        range(4, (i) =>
            line(2 + i * 4, 24 + i * 16, 30 - (i % 2) * 8, 24 + i * 16, {
                stroke: '#fff',
                strokeWidth: 2.4,
                strokeLinecap: 'round',
                opacity: 0.5,
            }),
        ),
        placed(76, 52, axe(), { turn: 18 }),
    ]);

/** A flight of arrows. */
export const arrowFlight = ({ t }) =>
    picture(
        210,
        220,
        range(8, (i) =>
            dart(
                190 - (i % 3) * 34 - 26 * chance(i, 2) + Math.sin(t * TURN + i) * 4,
                14 + i * 11 + Math.cos(t * TURN + i * 2) * 2,
                46,
                0.05 * (i - 4),
                { glow: 1.2 },
            ),
        ),
    );

// ---- a troop's state ----------------------------------------------------------------------------------------------

// These pictures stand on the cell as well, and are drawn smaller: the figure is 20 right of and about 77 above the middle.
const troop = { width: 200, height: 290, x: 100, foot: 145, chest: 145 - 56 }; // of these signs, who stands on the middle

/** Chaos: stars and swirls circle over the head. */
export function dizzy({ t }) {
    const [x, y] = [troop.x, 100 - 48]; // hangs higher than the others
    const orbit = (i, front) => {
        const a = t * TURN + (i / 5) * TURN;
        return (
            Math.sin(a) >= 0 === front &&
            star(
                x + Math.cos(a) * 42,
                y + Math.sin(a) * 13,
                10 + Math.sin(a) * 2.5,
                { turn: t * 144 + i * 20 },
                { fill: '#ffd94a', stroke: '#8a4a08', strokeWidth: 1.8, strokeLinejoin: 'round' },
            )
        );
    };
    return picture(troop.width, 200, [
        range(5, (i) => orbit(i, false)),
        crescent(x, y, 34, {
            from: t * TURN,
            to: t * TURN + 5.4,
            head: 1,
            tail: 1.1,
            thick: 0.3,
            flat: 0.32,
            ramp: ramps.violet,
            strength: 0.95,
        }),
        crescent(x, y, 20, {
            from: t * TURN + 3,
            to: t * TURN + 8,
            head: 1,
            tail: 1.1,
            thick: 0.4,
            flat: 0.32,
            ramp: ramps.violet,
            strength: 0.9,
        }),
        range(5, (i) => orbit(i, true)),
    ]);
}

/** Full morale: golden light rises round the troop. */
export function morale({ t }) {
    const { x, foot } = troop;
    return picture(troop.width, troop.height, [
        field(
            x - 62,
            0,
            124,
            foot + 14,
            (px, py) => {
                const up = (foot - py) / foot,
                    across = (px - 62) / (50 + 8 * up);
                if (Math.abs(across) > 1) return 0;
                const rays = clouds(px / 9 + 8, py / 46 + t * 4, { period: 4, seed: 5 });
                return (
                    (up < 0 ? Math.max(0, 1 + up * 9) : (1 - up) ** 1.1) *
                    (0.24 + across ** 2 * 0.5) *
                    (0.25 + rays * 1.35) *
                    Math.min(1, (1 - Math.abs(across)) * 1.8) ** 1.5 // without an edge
                );
            },
            ramps.gold,
        ),
        range(2, (i) => {
            const at = (t + i / 2) % 1;
            return shock(x, foot, 58, at, { flat: 0.3, thick: 0.14, strength: 0.9 });
        }),
        range(9, (i) => {
            const at = (t + chance(i, 6)) % 1;
            return star(
                x - 46 + 92 * ((i * 0.618) % 1),
                foot - at * 96,
                6.5 * Math.sin(Math.PI * at),
                { points: 4, inner: 0.2 },
                { fill: '#fff6cf' },
            );
        }),
    ]);
}

/** Dense order: a shell of bronze plates round the troop. */
export function plates({ t }) {
    const { x, chest } = troop;
    return picture(
        troop.width,
        troop.height,
        [0, 1, 2]
            .map((row) =>
                range(8, (i) => {
                    const a = (i / 8) * TURN + (row % 2 ? -1 : 1) * (t / 8) * TURN + row * 0.4,
                        near = Math.sin(a);
                    if (near < -0.25) return false;
                    const wide = 50 - Math.abs(row - 1) * 4,
                        gleam = Math.max(0, Math.cos(a + 0.9 - t * TURN));
                    return {
                        near,
                        drawn: placed(x + Math.cos(a) * wide, chest - 34 + row * 33 + near * 11, [
                            path('M-11 -14H11V8L0 17L-11 8Z', {
                                fill: linear([gold.bright, '#d59a45', '#7d4c17'], 60),
                                stroke: '#4a2a0c',
                                strokeWidth: 2,
                                transform: `scale(${(0.35 + 0.65 * Math.max(0, near)).toFixed(2)} 1)`,
                                opacity: 0.5 + 0.38 * near,
                            }),
                            gleam > 0.75 &&
                                star(0, -3, 11 * (gleam - 0.75) * 4, { points: 4, inner: 0.14 }, { fill: '#fff', opacity: 0.9 }),
                        ]),
                    };
                }),
            )
            .flat()
            .filter(Boolean)
            .sort((a, b) => a.near - b.near)
            .map((plate) => plate.drawn),
    );
}

/** On guard: three great shields of golden light stand before the troop, and a gleam runs over them. */
export function ward({ t }) {
    const pulse = 0.5 + 0.5 * Math.sin(t * TURN);
    const outline = 'M-15 -25Q0 -37 15 -25V17Q8 27 0 30Q-8 27 -15 17Z';
    const shield = (aside, down, size, turn) => {
        const gleam = 1 - Math.abs(((t + 0.5 - aside / 200) % 1) - 0.5) * 5;
        return placed(
            troop.x + aside,
            troop.foot - 24 + down,
            [
                path(outline, {
                    fill: linear([[0, '#fff6cc', 0.66], [0.45, '#f0b040', 0.4], [1, '#b8640c', 0.6]], 70),
                    stroke: '#7a3e08',
                    strokeWidth: 4.4,
                }),
                path(outline, { fill: 'none', stroke: linear(['#fff8d8', '#ffd060', '#f0a028'], 70), strokeWidth: 2.6 }),
                star(0, -3, 10 + 1.5 * pulse, { points: 8, inner: 0.46 }, { fill: '#fff4c0', opacity: 0.6 + 0.35 * pulse }),
                gleam > 0 && path('M-13 4L13 -18V-8L-13 14Z', { fill: '#fff', opacity: 0.55 * gleam }),
            ],
            { scale: size, turn },
        );
    };
    return picture(troop.width, troop.height, [shield(-33, -3, 0.92, -5), shield(33, -3, 0.92, 5), shield(0, 4, 1.12, 0)]);
}

// ---- blows, healing, charging up ----------------------------------------------------------------------------------

/** The flash of a blow; the troop stands above the picture's middle. */
export function blow({ t }) {
    const [x, y] = [90, 52];
    return picture(180, 184, [
        t < 0.75 &&
            range(8, (i) => {
                const a = (i / 8) * TURN + 0.35,
                    r0 = 8 + t * 44,
                    r1 = r0 + (i % 2 ? 24 : 40) * fade(t, 0.25);
                return polygon(
                    [
                        [x + Math.cos(a - 0.13) * r0, y + Math.sin(a - 0.13) * r0],
                        [x + Math.cos(a) * r1, y + Math.sin(a) * r1],
                        [x + Math.cos(a + 0.13) * r0, y + Math.sin(a + 0.13) * r0],
                    ],
                    { fill: i % 2 ? '#ffb53a' : '#fff3c4', opacity: fade(t, 0.35) },
                );
            }),
        burst(x, y, 42, Math.min(0.97, t + 0.04), { ramp: ramps.gold, seed: 2 }),
        crescent(x - 20, y + 16, 60, {
            from: -1.6,
            to: 0.8,
            head: 0.4 + t * 1.2,
            tail: 0.6,
            thick: 0.24,
            strength: 1.2 * fade(t, 0.55),
        }),
        sparks(x, y, 70, t, { count: 12, colour: '#ffd25a' }),
    ]);
}

/** Dust that feet raise; the ground lies at the picture's lower edge. */
export const dust = ({ t }) =>
    picture(150, 76, [
        burst(75, 52, 34, 0.12 + t * 0.8, { ramp: ramps.dust, seed: 5, flat: 0.62 }),
        burst(42 - t * 14, 58, 22, 0.2 + t * 0.75, { ramp: ramps.dust, seed: 8, flat: 0.6 }),
        burst(108 + t * 14, 58, 22, 0.2 + t * 0.75, { ramp: ramps.dust, seed: 11, flat: 0.6 }),
    ]);

/** A blow that a shield has stopped: its rim lights up, and sparks fly back. */
export const parry = ({ t }) =>
    picture(130, 150, [
        shock(48, 75, 58, 0.25 + t * 0.7, { ramp: ramps.ice, narrow: 0.42, thick: 0.16, strength: 1.5 }),
        t < 0.7 && star(62, 70, 46 * (1 - t), { points: 4, inner: 0.12 }, { fill: '#fff', opacity: fade(t, 0.3) }),
        sparks(60, 72, 62, t + 0.05, { count: 11, colour: '#fff2b8', from: -1.3, to: 1.3, seed: 4 }),
    ]);

/** Green light, leaves and crosses that rise: healing. */
export function healing({ t }) {
    const [x, foot] = [75, 128];
    return picture(150, 150, [
        field(
            x - 52,
            4,
            104,
            136,
            (px, py) => {
                const up = (124 - py) / 124,
                    across = Math.abs(px - 52) / 48;
                return (
                    Math.max(0, 1 - across) ** 0.7 *
                    Math.max(0, 1 - Math.abs(up - t * 0.8) * 1.7) *
                    0.7 *
                    (0.5 + clouds(px / 8, py / 40 + t * 3 + 8, { period: 16 })) *
                    fade(t, 0.6) *
                    Math.min(1, (1 - Math.abs(up * 2 - 1)) * 5 + 0.2)
                );
            },
            ramps.jade,
        ),
        shock(x, foot, 60, Math.min(1, t + 0.08), { ramp: ramps.jade, flat: 0.3 }),
        range(7, (i) => {
            const at = t * 1.35 - i * 0.07;
            if (at <= 0 || at >= 1) return false;
            const size = 6 + 4 * chance(i, 3),
                s = size * Math.sin(Math.PI * at) ** 0.5;
            return placed(
                x - 40 + 80 * ((i * 0.618) % 1),
                foot - 8 - at * 108,
                path(
                    `M${-s * 0.32} ${-s}H${s * 0.32}V${-s * 0.32}H${s}V${s * 0.32}H${s * 0.32}V${s}H${-s * 0.32}V${s * 0.32}H${-s}V${-s * 0.32}H${-s * 0.32}Z`,
                    { fill: linear([jade.bright, '#5fe08a']), stroke: '#0f5a30', strokeWidth: 1.4 },
                ),
            );
        }),
        range(10, (i) => {
            const at = t * 1.2 + chance(i, 9) * 0.5;
            return (
                at < 1 &&
                star(
                    x - 48 + 96 * chance(i, 4),
                    foot - at * 116,
                    5 * Math.sin(Math.PI * at),
                    { points: 4, inner: 0.2 },
                    { fill: '#eaffd8' },
                )
            );
        }),
    ]);
}

/** Charging up: a seal glows on the ground and light is drawn in. */
export function chargeUp({ t }) {
    const [x, y] = [95, 72];
    const points = range(6, (i) => {
        const a = (i / 6) * TURN + (t * TURN) / 6;
        return [x + Math.cos(a) * 56, y + Math.sin(a) * 19];
    });
    return picture(190, 144, [
        field(
            0,
            0,
            190,
            110,
            (px, py) => {
                const up = (y - py) / 70,
                    across = Math.abs(px - x) / 66;
                return up < 0 || across > 1
                    ? 0
                    : (1 - up) ** 1.6 *
                          across ** 3 *
                          (0.3 + clouds(px / 7, py / 26 + t * 4, { period: 4, seed: 2 })) *
                          Math.min(1, (1 - across) * 7);
            },
            ramps.gold,
        ),
        field(
            x - 78,
            y - 27,
            156,
            54,
            (px, py) => {
                const far = Math.hypot((px - 78) / 74, (py - 27) / 25);
                return (
                    Math.max(0, 1 - Math.abs(far - 0.9) * 9) +
                    Math.max(0, 1 - Math.abs(far - 0.68) * 14) * 0.7 +
                    Math.max(0, 1 - far) * 0.32 * (1 + 0.3 * Math.sin(t * TURN))
                );
            },
            ramps.gold,
        ),
        [0, 1].map((k) =>
            polygon(
                [0, 2, 4].map((i) => points[i + k]),
                { fill: 'none', stroke: '#fff0b0', strokeWidth: 1.8, opacity: 0.85 },
            ),
        ),
        range(10, (i) => {
            const at = (t + i / 10) % 1,
                a = i * 2.4;
            return line(
                x + Math.cos(a) * 88 * (1 - at),
                y - 22 + Math.sin(a) * 44 * (1 - at),
                x + Math.cos(a) * 88 * (1 - at) * 0.8,
                y - 22 + Math.sin(a) * 44 * (1 - at) * 0.8,
                { stroke: '#ffe48a', strokeWidth: 2.6 * at, strokeLinecap: 'round', opacity: at * fade(at, 0.8) },
            );
        }),
    ]);
}
