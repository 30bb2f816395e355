// What an ordinary blow leaves for a moment on whoever is hit: by it one knows the weapon. It comes from the left.

import { line, path, picture, placed, polygon, star } from '../lib/svg.mjs';
import { burst, crescent, dart, shock, sparks } from './effects-battle.mjs';
import { chance, field, ramps, step } from './effects-pixels.mjs';

const [W, H, X, Y] = [160, 136, 80, 66]; // the canvas, and the breast of who is hit
const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));
const fade = (t, from = 0.5) => 1 - step(from, 1, t);
const blow = (...content) => picture(W, H, content);

const steel = [
    [0, '#ffb84a', 0],
    [0.25, '#ffcf78', 0.55],
    [0.55, '#fff3d0', 0.95],
    [0.8, '#ffffff', 1],
];

// A thin light between two points, thickest at `peak` of its way.
const streak = ([x1, y1], [x2, y2], wide, opacity, peak = 0.7, fill = '#fff') => {
    const [dx, dy] = [x2 - x1, y2 - y1],
        far = Math.hypot(dx, dy) || 1;
    const [nx, ny] = [(-dy / far) * wide, (dx / far) * wide];
    const [mx, my] = [x1 + dx * peak, y1 + dy * peak];
    return polygon(
        [
            [x1, y1],
            [mx + nx, my + ny],
            [x2, y2],
            [mx - nx, my - ny],
        ],
        { fill, opacity },
    );
};

const splinter = (x, y, size, turn, fill) =>
    placed(
        x,
        y,
        polygon(
            [
                [-size, -size * 0.3],
                [size, 0],
                [-size * 0.6, size * 0.45],
            ],
            { fill, stroke: '#2a1b10', strokeWidth: 1 },
        ),
        { turn },
    );

/** Two cuts of a sword that cross. */
const cut = ({ t }) => {
    const slash = (late, turn) => {
        const at = (t - late) / 0.75;
        const light = (ramp, thick, strength) =>
            crescent(-52, 0, 70, {
                from: -0.95,
                to: 0.95,
                head: Math.min(0.999, 0.6 + at * 0.9),
                tail: 0.95,
                thick,
                ramp,
                strength: strength * fade(at, 0.45),
            });
        return at >= 0 && at < 1 && placed(X + 2, Y, [light(steel, 0.2, 1.5), light(ramps.white, 0.08, 1.2)], { turn });
    };
    return blow(
        slash(0, 38),
        slash(0.22, -42),
        t > 0.1 && t < 0.7 && star(X + 14, Y, 26 * (1 - t), { points: 4, inner: 0.14 }, { fill: '#fff', opacity: fade(t, 0.3) }),
        t > 0.1 && sparks(X + 14, Y, 50, t, { count: 10, colour: '#ffe2a0', from: -1.2, to: 1.2, seed: 3 }),
    );
};

/** Spears that go in side by side. */
const thrust = ({ t }) =>
    blow(
        [
            [-17, -14, 0.1],
            [0, 0, 0],
            [16, -8, 0.2],
        ].map(([dy, dx, late]) => {
            const at = (t - late) / 0.8;
            if (at < 0 || at >= 1) return false;
            const tip = X + dx - 22 + 74 * Math.min(1, 0.35 + at * 1.6),
                tail = tip - 92 * fade(at, 0.25);
            return [
                streak([tail, Y + dy], [tip, Y + dy], 5.4 * fade(at, 0.3), 0.5, 0.86, '#ffc45e'),
                streak([tail + 12, Y + dy], [tip, Y + dy], 2.8 * fade(at, 0.3), 1, 0.88),
                at < 0.5 && star(tip - 6, Y + dy, 15 * (1 - at), { points: 4, inner: 0.16 }, { fill: '#fff', opacity: 1 - at }),
            ];
        }),
        t > 0.15 && sparks(X + 30, Y, 40, t, { count: 8, colour: '#ffe9b8', from: -0.7, to: 0.7, seed: 6 }),
    );

/** An axe that goes along a whole row, low and wide. */
const sweep = ({ t }) => {
    const edge = (look) =>
        crescent(X - 8, Y - 30, 70, { from: 2.75, to: 0.1, head: Math.min(0.999, 0.4 + t * 1.15), flat: 0.62, ...look });
    return blow(
        edge({ tail: 0.9, thick: 0.42, ramp: ramps.fire, strength: 1.15 * fade(t, 0.5) }),
        edge({ tail: 0.7, thick: 0.16, ramp: ramps.white, strength: 1.4 * fade(t, 0.45) }),
        t > 0.15 &&
            range(6, (i) => {
                const angle = -0.35 - i * 0.42,
                    far = 20 + 52 * t ** 0.7 * (0.6 + 0.6 * chance(i, 5));
                return placed(
                    0,
                    0,
                    splinter(
                        X + Math.cos(angle) * far,
                        Y + 6 + Math.sin(angle) * far + 46 * t * t,
                        6 * fade(t, 0.6),
                        i * 70 + t * 400,
                        i % 2 ? '#a8743c' : '#cfd6da',
                    ),
                );
            }),
    );
};

/** Arrows that come down and stay in what they hit. */
const hail = ({ t }) =>
    blow(
        range(7, (i) => {
            const late = 0.55 * ((i * 0.382) % 1);
            const at = Math.min(1, (t + 0.28 - late) / 0.3);
            if (at <= 0) return false;
            const [x, y] = [X - 42 + i * 14, Y + 8 + 34 * chance(i, 4)];
            const back = (1 - at) * 90;
            return placed(x - back * 0.42, y - back, dart(0, 0, 25, 1.17, { glow: at < 1 ? 0.9 : 0 }), {
                opacity: fade(t, 0.75),
                scale: 0.95,
            });
        }),
        range(3, (i) => burst(X - 34 + i * 30, Y + 44, 15, Math.min(0.95, 0.15 + t), { ramp: ramps.dust, seed: i + 2, flat: 0.6 })),
    );

/** Hooves: dust as high as a man, clods, and lances in it. */
const hooves = ({ t }) =>
    blow(
        burst(X + 2, Y + 14, 54, Math.min(0.95, 0.14 + t * 0.82), { ramp: ramps.dust, seed: 4, flat: 0.86 }),
        burst(X - 36 - t * 10, Y + 36, 30, Math.min(0.95, 0.26 + t * 0.7), { ramp: ramps.dust, seed: 9, flat: 0.6 }),
        burst(X + 40 + t * 12, Y + 34, 32, Math.min(0.95, 0.16 + t * 0.8), { ramp: ramps.dust, seed: 12, flat: 0.64 }),
        range(8, (i) => {
            const angle = -0.2 - i * 0.36,
                far = (30 + 46 * chance(i, 8)) * t ** 0.6;
            return splinter(
                X + 6 + Math.cos(angle) * far,
                Y + 26 + Math.sin(angle) * far * 1.1 + 52 * t * t,
                6.5 * fade(t, 0.7),
                i * 50 + t * 300,
                '#6b4a2a',
            );
        }),
        [-15, 2, 17].map((dy, i) =>
            streak([X - 66 + t * 60, Y + dy], [X + 14 + t * 66 - i * 8, Y + dy], 4 * fade(t, 0.35), fade(t, 0.4), 0.8),
        ),
        t < 0.5 && star(X + 12, Y + 2, 34 * (1 - t), { points: 4, inner: 0.16, turn: 12 }, { fill: '#fff', opacity: 1 - t }),
    );

/** A wall of shields that pushes. */
const push = ({ t }) =>
    blow(
        [0, 0.24].map((late) => {
            const at = t - late;
            return (
                at >= 0 &&
                shock(X - 22 + at * 50, Y + 4, 54, 0.35 + at * 0.75, {
                    ramp: steel,
                    narrow: 0.36,
                    thick: 0.2,
                    strength: 1.5 * fade(at, 0.35),
                })
            );
        }),
        [-24, -8, 8, 24].map((dy, i) =>
            line(X + 4 + t * 40, Y + dy, X + 22 + t * 54 - Math.abs(dy) * 0.3, Y + dy * 1.15, {
                stroke: '#fff6dc',
                strokeWidth: 3.4 * fade(t, 0.4),
                strokeLinecap: 'round',
                opacity: fade(t, 0.45) * (i % 2 ? 0.7 : 1),
            }),
        ),
        burst(X + 6, Y + 48, 24, Math.min(0.96, 0.2 + t * 0.8), { ramp: ramps.dust, seed: 3, flat: 0.5 }),
    );

/** The wind of a fan, with feathers in it. */
const gust = ({ t }) =>
    blow(
        field(
            0,
            0,
            W,
            H,
            (px, py) => {
                const [dx, dy] = [px - (X - 26 + t * 44), (py - Y) * 1.25];
                const far = Math.hypot(dx, dy),
                    turn = Math.atan2(dy, dx);
                const arm = Math.cos(turn * 2 - far * 0.13 + t * 9);
                return Math.max(0, arm) ** 5 * Math.max(0, 1 - Math.abs(far - 30 - t * 16) / 32) * 1.35 * fade(t, 0.45);
            },
            [
                [0, '#6fd0c0', 0],
                [0.4, '#a8ecdc', 0.7],
                [1, '#ffffff', 1],
            ],
        ),
        range(5, (i) => {
            const angle = i * 1.26 + t * 4.4,
                far = 18 + 34 * t + 6 * (i % 2);
            return placed(
                X - 14 + t * 40 + Math.cos(angle) * far,
                Y + Math.sin(angle) * far * 0.75,
                path('M-9 0Q-2 -5 8 -1Q1 4 -9 0Z', { fill: '#ffffff', stroke: '#6c8a8a', strokeWidth: 1 }),
                { turn: (angle * 180) / Math.PI + 80, opacity: fade(t, 0.6) },
            );
        }),
    );

export const blows = { cut, thrust, sweep, hail, hooves, push, gust };
