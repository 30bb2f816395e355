// Around a battle: the curtains into and out of it, stars of its grade, names of skills, flags and the small armies.

import { bronze, gold, iron, kingdoms, lacquer, mix } from '../lib/palette.mjs';
import { metalled } from '../lib/surface.mjs';
import { circle, ellipse, group, line, linear, path, picture, placed, polygon, radial, rect, star } from '../lib/svg.mjs';
import { text, textWidth } from '../lib/text.mjs';
import { gradeStar } from './controls.mjs';
import { shock, sparks } from './effects-battle.mjs';
import { chance, clouds, field, finished, halo, mist, step } from './effects-pixels.mjs';
import { cord, groundShadow, moved, polearm, seen, solid } from './figures.mjs';
import { person } from './figures-people.mjs';

const TURN = 2 * Math.PI;
const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));

// ---- curtains -----------------------------------------------------------------------------------------------------

const hall = { width: 700, height: 440, x: 350, y: 220 };

// A war sword, its point to the right, the middle of its blade at the origin.
const blade = (turn, x, y, { flip = false } = {}) =>
    placed(
        x,
        y,
        [
            path('M-150 -9H120C142 -9 162 -4 176 0C162 8 140 13 118 13H-150Z', {
                fill: '#0d0f12',
                stroke: '#0d0f12',
                strokeWidth: 5,
                strokeLinejoin: 'round',
            }),
            path('M-150 -9H120C142 -9 162 -4 176 0L-150 1Z', { fill: linear([iron.bright, '#b9c5cc'], 90) }),
            path('M-150 1L176 0C162 8 140 13 118 13H-150Z', { fill: linear(['#8796a0', '#4a565f'], 90) }),
            line(-142, -5, 122, -5, { stroke: '#fff', strokeWidth: 2, opacity: 0.8 }),
            path('M-150 -25C-141 -12 -141 16 -150 29L-163 25C-156 12 -156 -8 -163 -21Z', {
                fill: metalled(gold, 90),
                stroke: '#2a1206',
                strokeWidth: 3,
            }),
            rect(-222, -7, 62, 17, { rx: 5, fill: lacquer.red, stroke: '#1c0805', strokeWidth: 3 }),
            range(5, (i) => line(-216 + i * 12, -6, -210 + i * 12, 9, { stroke: gold.light, strokeWidth: 3 })),
            circle(-228, 1, 11, {
                fill: radial([gold.bright, gold.mid, gold.dark], { cx: 0.4, cy: 0.3 }),
                stroke: '#2a1206',
                strokeWidth: 3,
            }),
        ],
        { turn, flip },
    );

const seal = (scale, light = 0) =>
    placed(
        hall.x,
        hall.y,
        [
            circle(0, 0, 84, { fill: '#0e0504' }),
            circle(0, 0, 80, { fill: metalled(gold, 60) }),
            circle(0, 0, 68, { fill: '#0e0504' }),
            circle(0, 0, 65, {
                fill: radial([mix('#d8402a', '#ffd766', light * 0.6), lacquer.red, lacquer.deep], { cy: 0.4, r: 0.7 }),
            }),
            range(16, (i) => circle(Math.cos((i / 16) * TURN) * 74, Math.sin((i / 16) * TURN) * 74, 2.6, { fill: '#3a1a06' })),
            text('战', 0, 0, 92, {
                face: 'brush',
                fill: linear(['#fffbe2', gold.light, gold.mid]),
                outline: '#2a0a05',
                outlineWidth: 4,
            }),
        ],
        { scale },
    );

/** Two swords fly in and cross, and the seal of war falls on them. */
export function curtainIn({ t }) {
    const come = step(0, 0.42, t),
        strike = (t - 0.36) / 0.5,
        land = step(0.46, 0.7, t);
    const out = (1 - come) * 120; // they appear in the dark, near enough to stay within the picture
    return picture(hall.width, hall.height, [
        come < 1 &&
            [-1, 1].map((s) =>
                range(3, (i) =>
                    line(
                        hall.x + s * (120 + out * 0.8),
                        hall.y - 66 - out * 0.3 + i * 14,
                        hall.x + s * (215 + out),
                        hall.y - 122 - out * 0.45 + i * 14,
                        { stroke: '#ffe9b0', strokeWidth: 3, strokeLinecap: 'round', opacity: 0.5 * come * (1 - come) * 4 },
                    ),
                ),
            ),
        group(
            [
                blade(34, hall.x - out, hall.y - out * 0.67),
                placed(hall.x + out, hall.y - out * 0.67, blade(34, 0, 0), { flip: true }),
            ],
            { opacity: Math.min(1, 0.1 + come * 1.3) },
        ),
        strike > 0 &&
            strike < 1 && [
                halo(hall.x, hall.y, 170, mist('#ffdc7a', 0.95), { strength: 1.3 * (1 - strike) }),
                shock(hall.x, hall.y, 165, strike, { thick: 0.06 }),
                sparks(hall.x, hall.y, 200, strike, { count: 30, width: 4 }),
            ],
        land > 0 && group(seal(2.1 - 1.1 * land, 1 - land), { opacity: Math.min(1, land * 1.6) }),
        t > 0.72 && halo(hall.x, hall.y, 120, mist('#ffe9a0', 0.9), { strength: 0.9 * (1 - step(0.72, 0.92, t)) }),
    ]);
}

/** The seal breaks and the swords fly apart; frame 0 is still, as the last of the way in. */
export function curtainOut({ frame }) {
    const t = Math.min(1, frame / 10),
        part = step(0.12, 1, t),
        left = 1 - step(0.3, 0.9, t),
        out = part * 130;
    return picture(
        hall.width,
        hall.height,
        t >= 1
            ? rect(hall.x, hall.y, 1, 1, { fill: '#000', opacity: 0.01 })
            : [
                  group(
                      [
                          blade(34 + part * 14, hall.x - out, hall.y - out * 0.5),
                          placed(hall.x + out, hall.y - out * 0.5, blade(34 + part * 14, 0, 0), { flip: true }),
                      ],
                      { opacity: left },
                  ),
                  t < 0.35
                      ? seal(1 + t * 0.5, t * 2.6)
                      : [
                            halo(hall.x, hall.y, 150, mist('#ffe9a0', 0.95), { strength: 1.5 * left }),
                            range(14, (i) => {
                                const a = (i / 14) * TURN,
                                    far = 60 + part * 170 * (0.6 + 0.5 * chance(i, 2));
                                return placed(
                                    hall.x + Math.cos(a) * far,
                                    hall.y + Math.sin(a) * far * 0.8,
                                    polygon(
                                        [
                                            [-13, -9],
                                            [12, -12],
                                            [15, 8],
                                            [-8, 13],
                                        ],
                                        { fill: i % 3 ? lacquer.red : gold.mid, stroke: '#1c0805', strokeWidth: 2 },
                                    ),
                                    { turn: i * 47 + part * 220, scale: 1 - part * 0.5, opacity: left },
                                );
                            }),
                        ],
                  t > 0.3 && sparks(hall.x, hall.y, 200, t - 0.2, { count: 24, width: 3.5, seed: 5 }),
              ],
    );
}

// ---- what is written over a battle --------------------------------------------------------------------------------

/** A star of the grade that flies in, turns and lights up; the last frame is the star at rest. */
export function flyingStar({ frame, count = 10 }) {
    const t = frame / (count - 1),
        near = step(0, 0.65, t),
        scale = 2.3 - 1.3 * near,
        lit = finished(gradeStar({ size: 50 * 2 }));
    const flash = Math.max(0, 1 - Math.abs(t - 0.66) * 5);
    return picture(130, 130, [
        halo(65, 65, 62, mist(gold.light, 0.95), { strength: 0.9 * (1 - near * 0.6) * (t < 1 ? 1 : 0) + flash * 0.8 }),
        placed(65, 65, lit(0, 0, 0.5), { scale, turn: (1 - near) * -150, opacity: 0.35 + 0.65 * near }),
        flash > 0 && star(65, 65, 64 * flash, { points: 4, inner: 0.1 }, { fill: '#fff' }),
    ]);
}

/** A word over a troop: dodged, blocked and so on. */
export const outcome = ({ words, colours }) => {
    const width = Math.ceil(textWidth(words, 38)) + 20;
    return picture(
        width,
        54,
        text(words, width / 2, 27, 38, {
            fill: linear([colours.bright, colours.light, colours.mid]),
            outline: colours.deep,
            outlineWidth: 3.5,
            raised: true,
            drop: true,
        }),
    );
};

/** The name of a skill in brush letters on a stroke of ink. */
export function skillName({ words }) {
    const size = 60,
        width = Math.ceil(textWidth(words, size, { face: 'brush' })) + 90,
        height = 104;
    const ink = [...words].reduce((sum, letter) => sum + letter.charCodeAt(0), 0);
    return picture(width, height, [
        field(
            0,
            0,
            width,
            height,
            (px, py) => {
                const along = px / width,
                    middle = height * 0.53 + Math.sin(along * 4 + ink) * 5,
                    half = Math.max(0.01, 33 * Math.min(1, along * 11 - 0.05, (1 - along) * 5 - 0.05));
                const hairs = clouds(px / 90 + ink, py / 3.4, { period: 256, seed: 3 }),
                    edge = 1 - Math.abs(py - middle) / half;
                return edge <= 0
                    ? 0
                    : Math.min(1, edge * 4) *
                          Math.min(1, 0.35 + hairs * 1.1 + (1 - along) * 0.5 - Math.max(0, along - 0.72) * 2.6);
            },
            [
                [0, '#1a0604', 0],
                [0.3, '#2a0a06', 0.45],
                [1, '#4a120a', 0.92],
            ],
        ),
        text(words, width / 2 - 4, height * 0.5, size, {
            face: 'brush',
            fill: linear(['#fffbe2', gold.light, '#ff9a3a']),
            outline: '#2a0804',
            outlineWidth: 3,
            drop: { dy: 2, blur: 2, opacity: 0.9 },
        }),
    ]);
}

/** The small flag of a troop; the game writes the first letter of its hero on it. */
export const troopFlag = ({ pointed }) =>
    picture(44, 40, [
        line(5, 2, 5, 39, { stroke: '#160b06', strokeWidth: 5, strokeLinecap: 'round' }),
        line(5, 2, 5, 39, { stroke: bronze.light, strokeWidth: 2.4, strokeLinecap: 'round' }),
        path(pointed ? 'M7 3H31L43 17.5L31 32H7Z' : 'M7 4C16 1 26 7 42 3L38 17L42 31C26 35 16 28 7 32Z', {
            fill: linear([kingdoms[0].mid, kingdoms[0].dark], 30),
            stroke: '#160b06',
            strokeWidth: 1.6,
            strokeLinejoin: 'round',
        }),
        path(pointed ? 'M7 3H31L33.5 6H7Z' : 'M7 4C16 1 26 7 42 3L41.2 6C26 10 16 4.5 7 7.5Z', { fill: gold.light }),
        path(pointed ? 'M7 32H31L33.5 29H7Z' : 'M7 32C16 28 26 35 42 31L41 28C26 31.5 16 25 7 28.5Z', { fill: gold.mid }),
    ]);

/** A flag in the wind over a castle; `phase` moves the waves. */
export function wavingFlag({ phase, colours, scale = 1 }) {
    const at = (share) => Math.sin(share * 5.2 - phase * Math.PI) * 3.4 * share;
    const top = range(9, (i) => [10 + i * 4, 6 + at(i / 8)]),
        low = range(9, (i) => [10 + i * 4 + (i === 8 ? -4 : 0), 31 + at(i / 8 + 0.06)]).reverse();
    const flag = [
        line(7, 4, 7, 50, { stroke: '#160b06', strokeWidth: 5.4, strokeLinecap: 'round' }),
        line(7, 4, 7, 50, { stroke: bronze.light, strokeWidth: 2.6, strokeLinecap: 'round' }),
        polygon([...top, ...low], {
            fill: linear([colours.mid, colours.dark], 20),
            stroke: '#160b06',
            strokeWidth: 1.8,
            strokeLinejoin: 'round',
        }),
        range(3, (i) => {
            const share = (i + 0.35 + phase * 0.5) / 3;
            return (
                share < 0.95 &&
                line(10 + share * 32, 8 + at(share), 10 + share * 32, 31 + at(share), {
                    stroke: i % 2 ? '#000' : '#fff',
                    strokeWidth: 5,
                    opacity: 0.13,
                })
            );
        }),
        path(`M${top.map(([x, y]) => `${x} ${(y + 1.6).toFixed(1)}`).join('L')}`, {
            fill: 'none',
            stroke: gold.light,
            strokeWidth: 2,
        }),
        circle(7, 4, 3, { fill: gold.light, stroke: '#160b06', strokeWidth: 1 }),
    ];
    return picture(46 * scale, 52 * scale, placed(0, 0, flag, { scale }));
}

/** Four pictures, one under the other: arrows of light rise when an army is spurred on. */
export const spurred = () =>
    picture(
        33,
        244,
        range(4, (row) =>
            [0, 1, 2].map((i) => {
                const up = (row / 4 + i / 3) % 1,
                    y = row * 61 + 50 - up * 40;
                return polygon(
                    [
                        [16.5, y - 9],
                        [29, y + 3],
                        [22, y + 3],
                        [16.5, y - 2],
                        [11, y + 3],
                        [4, y + 3],
                    ],
                    {
                        fill: linear(['#eaffb0', '#8fe04a']),
                        stroke: '#1f4a0a',
                        strokeWidth: 1.6,
                        strokeLinejoin: 'round',
                        opacity: Math.sin(Math.PI * Math.min(1, up + 0.12)),
                    },
                );
            }),
        ),
    );

// ---- the small armies ---------------------------------------------------------------------------------------------

const sides = [
    { tunic: '#3a6fc0', plume: '#8db9ee', heading: -42 }, // the game dyes both
    { tunic: '#3a6fc0', plume: '#8db9ee', heading: 138 },
];
const ready = {
    hip: [0, 38, 0],
    lean: 5,
    footR: [-9, 2, 7],
    footL: [9, 2, -6],
    handR: [8, -8, 14],
    handL: [12, -8, -10],
    weapon: [0.5, 1, 0],
};

/** An army that waits for its turn: three soldiers under a banner. */
export function waitingArmy({ side }) {
    const { tunic, plume, heading } = sides[side];
    const one = (x, z) => {
        const man = person({ tunic, armour: '#98a2a9', hat: 'helmet', hatColour: '#a8b2b8', plume, trousers: '#3b3a44' }, ready);
        return moved([man.parts, polearm(man.handR, [0, 1, 0], { back: 28, ahead: 46 })], [x, 0, z]);
    };
    return picture(56, 56, [
        groundShadow(28, 46, 22),
        seen(
            [
                one(16, -20),
                one(16, 20),
                one(-20, 0),
                cord(
                    [
                        [-26, 0, -4],
                        [-26, 118, -4],
                    ],
                    3,
                    '#8a5c33',
                    { lift: -6 },
                ),
                solid(
                    [
                        [-25, 116, -4, 1],
                        [-25, 88, -4, 1],
                        [4, 112, -4, 1],
                        [2, 92, -4, 1],
                    ],
                    tunic,
                    { lift: -5 },
                ),
            ],
            { x: 28, y: 46, scale: 0.31, heading, tilt: 28, line: 0.8 },
        ),
    ]);
}

/** What a troop throws on the ground. Each man's own is part of his picture. */
export const troopShadow = ({ w = 156, h = 46 }) =>
    picture(w, h, ellipse(w / 2, h / 2, w / 2, h / 2, { fill: radial([[0, '#120f26', 0.62], [0.55, '#120f26', 0.44], [1, '#120f26', 0]]) }));
