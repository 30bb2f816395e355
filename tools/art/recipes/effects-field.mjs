// What skills and stratagems do to a whole battlefield: walls of fire, floods, lightning from the sky; and the marks that they
// leave on its ground.

import { ellipse, line, linear, path, picture, placed, polygon, star } from '../lib/svg.mjs';
import { bolt, sparks } from './effects-battle.mjs';
import { chance, clouds, field, flame, halo, mist, ramps, step } from './effects-pixels.mjs';

const TURN = 2 * Math.PI;
const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));

/** A fire higher than the men in it; its foot lies near the lower edge. */
export const blaze = ({ t }) =>
    picture(170, 210, [
        halo(85, 168, 84, ramps.warm, { strength: 0.7, power: 1.5 }),
        flame(54, 190, 62, 118, t, { seed: 3 }),
        flame(118, 188, 58, 104, (t + 0.4) % 1, { seed: 6 }),
        flame(86, 196, 84, 176, t, { seed: 1 }),
        range(9, (i) => {
            const at = (t + chance(i, 3)) % 1;
            return ellipse(30 + 110 * chance(i, 5) + 8 * Math.sin(at * 9 + i), 150 - at * 140, 2.6, 2.6, {
                fill: '#ffe27a',
                opacity: Math.sin(Math.PI * at),
            });
        }),
    ]);

/** A flood as high as a house that rolls to the right; its foot lies near the lower edge. */
export function flood({ t }) {
    const [w, h, foot] = [330, 230, 214];
    return picture(w, h, [
        field(
            0,
            0,
            w,
            h,
            (px, py) => {
                const up = (foot - py) / 190; // 0 on the ground, 1 at the crest
                const lean = 84 * Math.max(0, up) ** 2.4;
                const d = px - 200 - lean;
                const tall = d < 0 ? Math.exp(-((d / 125) ** 2)) : Math.exp(-((d / 26) ** 2));
                const wave = 0.045 * Math.sin(px / 17 - t * TURN) + 0.03 * Math.sin(px / 9 - 2 * t * TURN);
                const depth = (tall * 0.95 + wave - up) * 190;
                if (depth < 0 || py > foot + 8 + 4 * Math.sin(px / 20)) return 0;
                const ripple = clouds(px / 38 - t * 4 + 12, py / 19 + up * 2, { period: 4, seed: 2 });
                const hollow = d > -22 && up < 0.75 ? 0.18 * (1 - up) : 0; // it is dark under the crest
                return (
                    Math.max(0.24, 0.38 + 0.65 * Math.max(0, 1 - depth / 15) + (ripple - 0.5) * 0.85 + up * 0.12 - hollow) *
                    Math.min(1, px / 60) *
                    Math.min(1, (w - px) / 14)
                );
            },
            ramps.water,
        ),
        range(46, (i) => {
            const at = (t + chance(i, 1)) % 1,
                back = chance(i, 6);
            return ellipse(
                262 - back * 150 + at * 34,
                40 + back * back * 130 - 26 * Math.sin(Math.PI * at) + 24 * chance(i, 8),
                2 + 5 * chance(i, 2),
                2 + 4 * chance(i, 2),
                { fill: '#f4fcff', opacity: 0.9 * Math.sin(Math.PI * at) },
            );
        }),
        field(
            90,
            176,
            236,
            50,
            (px, py) =>
                (clouds(px / 22 - t * 4 + 8, py / 11, { period: 4, seed: 9 }) * 1.7 - 0.35 - ((py - 30) / 20) ** 2) *
                Math.min(1, px / 50, (236 - px) / 30),
            mist('#ffffff', 1),
        ),
    ]);
}

/** Lightning from the sky to the ground near the lower edge. */
export const skyBolt = ({ frame }) =>
    picture(190, 600, [ // with room for the glare below
        bolt([70 + frame * 25, 0], [95, 530], { seed: 11 + 6 * frame, wild: 34, width: 6, strength: 1.2, branches: 3 }),
        halo(95, 528, 60, ramps.ice, { strength: 1.2, power: 1.4 }),
        sparks(95, 530, 84, 0.3 + 0.16 * frame, { colour: '#dff2ff', from: -Math.PI, to: 0, count: 15, seed: frame }),
    ]);

/** A cloud of dust, smoke or mist; white, for the game to colour. */
export const puff = ({ seed }) =>
    picture(150, 120, [
        field(
            0,
            0,
            150,
            120,
            (px, py) => {
                const far = Math.hypot((px - 75) / 70, (py - 60) / 54);
                return (1 - far) * 1.5 + (clouds(px / 30 + 8, py / 30 + 8, { period: 32, seed }) - 0.62) * 1.5 * Math.min(1, 1.2 - far);
            },
            [
                [0, '#b8b8b8', 0],
                [0.35, '#d2d2d2', 0.5],
                [1, '#ffffff', 0.85],
            ],
        ),
    ]);

/** Sound, light or wind that runs over the ground; white, too. */
export const wave = () =>
    picture(260, 96, [
        field(
            0,
            0,
            260,
            96,
            (px, py) => {
                const far = Math.hypot((px - 130) / 126, (py - 48) / 45);
                return far > 1 ? 0 : far ** 9 * Math.min(1, (1 - far) * 14) * 2.4 + 0.35 * Math.max(0, 1 - Math.abs(far - 0.68) * 14);
            },
            ramps.white,
        ),
    ]);

/** One of many that rise or whirl: a leaf, a note of light. */
export const mote = ({ what }) =>
    picture(26, 26, [
        halo(13, 13, 12, mist(what === 'leaf' ? '#8dff9a' : '#ffffff', 0.8), { strength: 0.6 }),
        what === 'leaf'
            ? placed(13, 13, path('M-9 0Q0 -8 9 0Q0 8 -9 0Z', { fill: linear(['#d8ffb0', '#37b457']), stroke: '#135c2c', strokeWidth: 1 }), { turn: 30 })
            : star(13, 13, 11, { points: 4, inner: 0.18 }, { fill: '#ffffff' }),
    ]);

/** A shield of light, one of a wall. */
export const shieldOfLight = () =>
    picture(84, 124, [
        halo(42, 62, 42, ramps.gold, { strength: 0.55, power: 1.2 }),
        path('M12 14Q42 2 72 14V84Q60 108 42 118Q24 108 12 84Z', {
            fill: linear([[0, '#fff4c0', 0.92], [0.5, '#e8ac3c', 0.8], [1, '#a05a14', 0.75]], 70),
            stroke: '#fff8d8',
            strokeWidth: 3,
        }),
        path('M22 22Q42 14 62 22V82Q54 98 42 105Q30 98 22 82Z', { fill: 'none', stroke: '#7a4410', strokeWidth: 2, opacity: 0.7 }),
        star(42, 58, 19, { points: 8, inner: 0.45 }, { fill: '#fff6cc', stroke: '#8a5216', strokeWidth: 1.5 }),
    ]);

/** A rock on its way from a catapult, with the smoke behind it. */
export const boulder = () =>
    picture(76, 76, [
        halo(38, 38, 37, ramps.dust, { strength: 0.7 }),
        polygon(range(9, (i) => [38 + Math.cos((i / 9) * TURN) * (21 + 6 * chance(i, 2)), 38 + Math.sin((i / 9) * TURN) * (20 + 6 * chance(i, 5))]), {
            fill: linear(['#c0b5a4', '#756a5e', '#3a332c']),
            stroke: '#1f1a16',
            strokeWidth: 2.6,
            strokeLinejoin: 'round',
        }),
        polygon([[24, 32], [36, 22], [50, 28], [38, 36]], { fill: '#d8cebe', opacity: 0.8 }),
    ]);

/** An arrow that has come down from the sky and sticks in the ground. */
export const stuckArrow = ({ turn }) =>
    picture(34, 44, [
        ellipse(17, 40, 9, 2.6, { fill: '#000', opacity: 0.35 }),
        placed(
            17,
            40,
            [
                line(0, 0, 0, -32, { stroke: '#2a1b10', strokeWidth: 3.4, strokeLinecap: 'round' }),
                line(0, 0, 0, -32, { stroke: '#e2c98f', strokeWidth: 1.6 }),
                polygon([[0, -22], [-5, -27], [-5, -37], [0, -32], [5, -37], [5, -27]], { fill: '#f0ede2', stroke: '#2a1b10', strokeWidth: 1.1 }),
            ],
            { turn },
        ),
    ]);

// ---- marks on the ground ------------------------------------------------------------------------------------------

// A flat spot with a torn edge.
const spot = (width, height, ramp, { seed = 1, torn = 0.9, strength = 1 } = {}) =>
    field(
        0,
        0,
        width,
        height,
        (px, py) => {
            const far = Math.hypot((px - width / 2) / (width / 2), (py - height / 2) / (height / 2));
            return ((1 - far) * 2.2 + (clouds(px / 20 + 8, py / 9 + 8, { period: 32, seed }) - 0.55) * torn * 1.6) * strength * step(1, 0.8, far);
        },
        ramp,
    );

export const scorch = () =>
    picture(200, 84, [
        spot(200, 84, [[0, '#140c08', 0], [0.4, '#140c08', 0.55], [1, '#0c0705', 0.85]], { seed: 4 }),
        range(16, (i) => {
            const a = i * 2.4, far = 0.25 + 0.55 * chance(i, 2);
            return ellipse(100 + Math.cos(a) * 84 * far, 42 + Math.sin(a) * 30 * far, 4 * chance(i, 3) + 1.2, 1.6, {
                fill: i % 3 ? '#ff7a24' : '#ffd070',
                opacity: 0.85,
            });
        }),
    ]);

export const puddle = () =>
    picture(220, 80, [
        spot(220, 80, [[0, '#1c4a70', 0], [0.3, '#2c6c9c', 0.6], [0.7, '#5aa6d4', 0.8], [1, '#a8dcf4', 0.9]], { seed: 7, strength: 0.55 }),
        range(5, (i) =>
            line(50 + 26 * i, 28 + 7 * ((i * 2) % 5), 78 + 27 * i, 28 + 7 * ((i * 2) % 5), {
                stroke: '#f2fcff',
                strokeWidth: 2,
                strokeLinecap: 'round',
                opacity: 0.75,
            }),
        ),
    ]);

/** Where lightning went into the ground: it still glows in the cracks. */
export const cracks = () =>
    picture(190, 76, [
        spot(190, 76, [[0, '#0c0e18', 0], [0.5, '#0c0e18', 0.5], [1, '#080a12', 0.8]], { seed: 5, strength: 0.8 }),
        range(9, (i) => {
            const a = (i / 9) * TURN + 0.5 * chance(i, 4);
            const at = (far, off) => [95 + Math.cos(a + off) * 86 * far, 38 + Math.sin(a + off) * 32 * far];
            const way = [at(0.05, 0), at(0.35, 0.2), at(0.6, -0.12), at(0.95, 0.06)].map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L');
            return [
                path(`M${way}`, { fill: 'none', stroke: '#3f9bea', strokeWidth: 5, opacity: 0.5, strokeLinejoin: 'round' }),
                path(`M${way}`, { fill: 'none', stroke: '#dff2ff', strokeWidth: 1.8, strokeLinejoin: 'round' }),
            ];
        }),
    ]);

/** A hole that a rock has made, with the rock in it. */
export const crater = () =>
    picture(170, 90, [
        spot(170, 84, [[0, '#2a1c10', 0], [0.4, '#3a2818', 0.6], [1, '#1c120a', 0.9]], { seed: 8 }),
        placed(88, 40, [
            polygon(range(9, (i) => [Math.cos((i / 9) * TURN) * (25 + 8 * chance(i, 2)), Math.sin((i / 9) * TURN) * (19 + 7 * chance(i, 5))]), {
                fill: linear(['#b8ad9c', '#6a6055', '#3a332c']),
                stroke: '#1f1a16',
                strokeWidth: 2.4,
                strokeLinejoin: 'round',
            }),
            polygon([[-16, -8], [-2, -16], [12, -9], [-2, -3]], { fill: '#d0c6b6', opacity: 0.8 }),
        ]),
        range(8, (i) =>
            ellipse(22 + 126 * chance(i, 6), 56 + 22 * chance(i, 9), 4 + 4 * chance(i, 3), 3 + 2 * chance(i, 3), {
                fill: '#7d7366',
                stroke: '#1f1a16',
                strokeWidth: 1.3,
            }),
        ),
    ]);

/** Ground that many hooves have torn up. */
export const tracks = () =>
    picture(240, 64, [
        spot(240, 64, [[0, '#3a2818', 0], [1, '#2c1d10', 0.5]], { seed: 3, strength: 0.7 }),
        range(44, (i) =>
            ellipse(14 + 212 * ((i * 0.618) % 1), 10 + 44 * chance(i, 4), 5.5, 2.6, { fill: '#1c120a', opacity: 0.35 + 0.35 * chance(i, 7) }),
        ),
    ]);
