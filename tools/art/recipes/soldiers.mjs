// The soldiers of the battlefield: sixteen kinds and some famous captains that strike, are struck and wait, all looking to the right. They have no heads:
// each troop's soldier wears that of its hero, which the game sets on his neck.
//
// A kind is a function from a move ('strike', 'struck', 'wait', 'march') and a frame to { parts, blade }. Poses stand at the frame
// numbers where they are reached; what lies between is worked out. `blade` is the edge that leaves a trail in the air.

import { clip, element, filter, group, picture, placed, rect } from '../lib/svg.mjs';
import {
    add,
    area,
    bow,
    cord,
    groundShadow,
    horse,
    polearm,
    seen,
    shield,
    solid,
    sword,
    times,
    tween,
    viewFrom,
} from './figures.mjs';
import { person } from './figures-people.mjs';
import { head } from './heroes-heads.mjs';
import { pixels } from './land-pixels.mjs';
import { outlined } from './solid-light.mjs';
import { catapult, drummer, elephant } from './soldiers-engines.mjs';
import { arrowInFlight, blue, breath, bronzeGold, fan, iron, ivory, leather, navy, pale } from './soldiers-things.mjs';

// All frames share this canvas. The ground lies below its middle, where the charge-up glows; the bars hang over the head.
const canvas = { width: 340, height: 310, x: 160, ground: 235 };

/** How many frames the strike of each kind has; sa_<kind>.json in the tables counts on them. */
export const strikes = {
    1: 6,
    2: 6,
    3: 7,
    4: 7,
    5: 6,
    6: 7,
    7: 6,
    8: 6,
    9: 6,
    10: 7,
    11: 6,
    12: 8,
    13: 6,
    14: 7,
    15: 6,
    16: 6,
    17: 7,
    18: 7,
    19: 6,
    20: 6,
    21: 6,
    22: 6,
};


// A struck soldier is thrown back and catches himself.
const recoil = (rest, frame, more) => ({
    ...rest,
    ...(frame === 0
        ? {
              hip: add(rest.hip, [-9, -4, 0]),
              lean: -17,
              nod: -14,
              turn: -14,
              footL: add(rest.footL, [2, 3, 0]),
              footR: add(rest.footR, [-10, 0, 0]),
          }
        : { hip: add(rest.hip, [-6, -3, 0]), lean: -6, nod: 8, footR: add(rest.footR, [-8, 0, 0]) }),
    ...more?.[frame],
});

// Four moments of a run; whoever wears a robe takes shorter steps.
const strides = [
    { footL: [21, 4, -6], footR: [-17, 9, 7], rise: 0, swing: -6 },
    { footL: [5, 2, -6], footR: [-2, 15, 7], rise: 3, swing: -2 },
    { footL: [-16, 9, -6], footR: [20, 4, 7], rise: 0, swing: 6 },
    { footL: [-3, 15, -6], footR: [6, 2, 7], rise: 3, swing: 2 },
];
function running(rest, frame, isRobed) {
    const { footL, footR, rise, swing } = strides[frame];
    const step = ([x, y, z]) => (isRobed ? [x * 0.5, 2 + (y - 2) * 0.5, z] : [x, y, z]);
    return {
        ...rest,
        hip: add(rest.hip, [4, rise, 0]),
        lean: rest.lean + 12,
        turn: rest.turn + swing,
        footL: step(footL),
        footR: step(footR),
        handR: add(rest.handR, [swing * 0.6, 2, 0]),
        handL: add(rest.handL, [-swing * 0.6, 2, 0]),
        flutter: 8,
    };
}

// The pose of a soldier on foot at any moment of a move.
function poseOf(move, frame, { look, rest, strike, struck }) {
    if (move === 'strike')
        return tween(
            strike.map(([at, pose]) => [at, { ...rest, ...pose }]),
            frame,
        );
    if (move === 'struck') return recoil(rest, frame, struck);
    if (move === 'march') return running(rest, frame, look.robe);
    const b = breath(frame);
    return {
        ...rest,
        hip: add(rest.hip, [0, b * 0.8 - 0.8, 0]),
        lean: rest.lean + b * 0.8,
        handR: add(rest.handR, [0, b * 1.2, 0]),
        handL: add(rest.handL, [0, b, 0]),
        flutter: -b * 3,
    };
}

const guard = {
    hip: [0, 37, 0],
    lean: 6,
    sway: 0,
    turn: 8,
    nod: 0,
    face: 0,
    footR: [-12, 2, 7],
    footL: [11, 2, -6],
    handR: [8, -10, 14],
    handL: [17, -4, -8],
    weapon: [0.7, 1, 0.1],
    flutter: 0,
};

const footmen = {
    1: {
        // swordsman with a round shield
        look: {
            tunic: blue,
            armour: iron,
            shoulders: iron,
            bracers: iron,
            trousers: navy,
            sash: navy,
            buckle: true,
            tassets: blue,
            greaves: iron,
            collar: blue,
            bulk: 1.18,
        },
        rest: guard,
        strike: [
            [0, { lean: 2 }],
            [1, { hip: [-6, 37, 0], lean: -10, turn: -30, handR: [-14, 17, 14], weapon: [-0.9, 0.8, 0.2], handL: [18, -2, -8] }],
            [
                2,
                {
                    hip: [4, 36, 0],
                    lean: 6,
                    turn: 4,
                    handR: [8, 22, 12],
                    weapon: [0.5, 1, 0.1],
                    handL: [10, -6, -12],
                    footL: [20, 4, -6],
                },
            ],
            [
                3,
                {
                    hip: [15, 33, 0],
                    lean: 24,
                    turn: 32,
                    handR: [25, -6, 8],
                    weapon: [1, -0.25, 0.1],
                    handL: [-4, -10, -14],
                    footL: [31, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [
                4,
                {
                    hip: [13, 33, 0],
                    lean: 20,
                    turn: 38,
                    handR: [14, -20, 4],
                    weapon: [0.75, -0.9, 0.2],
                    handL: [-2, -8, -14],
                    footL: [29, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [5, { hip: [3, 36, 0], lean: 10, turn: 14, handR: [12, -14, 12], weapon: [1, 0.3, 0.1], footL: [16, 2, -6] }],
        ],
        hold: (man, pose) => ({
            parts: [
                sword(man.handR, pose.weapon, { long: 40, broad: 2.6 }),
                shield(add(man.handL, [2, 0, 0]), [1, 0.05, 0.35], { colour: blue, size: 15, lift: 4 }),
            ],
            blade: [man.handR, pose.weapon, 14, 40],
        }),
    },
    2: {
        // spearman
        look: {
            tunic: blue,
            armour: bronzeGold,
            shoulders: leather,
            trousers: '#4c4330',
            bracers: leather,
            sash: '#3f3524',
            weave: 'scales',
            buckle: true,
            tassets: blue,
            greaves: leather,
            collar: blue,
            bulk: 1.16,
        },
        rest: { ...guard, handR: [-2, -8, 13], handL: [16, -4, 4], weapon: [1, 0.34, 0], liftL: 9 },
        strike: [
            [0, {}],
            [
                1,
                {
                    hip: [-7, 36, 0],
                    lean: -5,
                    turn: -32,
                    handR: [-17, -4, 13],
                    handL: [4, -2, 6],
                    weapon: [1, 0.12, 0],
                    footL: [6, 4, -6],
                },
            ],
            [
                2,
                {
                    hip: [5, 35, 0],
                    lean: 12,
                    turn: 0,
                    handR: [4, -4, 12],
                    handL: [21, -2, 4],
                    weapon: [1, 0.04, 0],
                    footL: [22, 3, -6],
                },
            ],
            [
                3,
                {
                    hip: [18, 31, 0],
                    lean: 27,
                    turn: 36,
                    handR: [24, 0, 6],
                    handL: [22, -2, 0],
                    weapon: [1, -0.02, 0],
                    footL: [36, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [
                4,
                {
                    hip: [16, 32, 0],
                    lean: 24,
                    turn: 30,
                    handR: [20, -2, 8],
                    handL: [22, -2, 1],
                    weapon: [1, 0.03, 0],
                    footL: [34, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [5, { hip: [4, 35, 0], lean: 10, turn: 4, handR: [2, -8, 12], weapon: [1, 0.2, 0], footL: [18, 2, -6] }],
        ],
        hold: (man, pose, { thrust }) => ({
            parts: [
                polearm(man.handR, pose.weapon, { back: 34, ahead: 54, tassel: pale, ...pose.arm }),
                thrust &&
                    [-5, 0, 5].map((off, i) =>
                        cord(
                            [
                                add(man.handR, [10 + i * 5, off + 2, 2]),
                                add(man.handR, [62 - Math.abs(off) * 2, off * 0.6 + 1, 2]),
                            ],
                            1.6,
                            '#ffffff',
                            { bare: true, opacity: 0.65, lift: 14 },
                        ),
                    ),
            ],
        }),
        thrust: [3],
    },
    4: {
        // archer
        look: {
            tunic: blue,
            armour: '#7d5230',
            trousers: '#5a4a38',
            bracers: leather,
            sash: navy,
            weave: 'scales',
            buckle: true,
            collar: blue,
            tassets: blue,
            bulk: 1.1,
        },
        rest: { ...guard, lean: 0, turn: -35, handR: [4, -12, 13], handL: [18, -10, -4], pull: 0, aim: [1, -0.5, 0], liftL: 9 },
        strike: [
            [0, {}],
            [1, { turn: -45, handR: [14, 2, 6], handL: [22, 3, -2], aim: [1, 0, 0], pull: 0.15 }],
            [2, { turn: -62, lean: -3, handR: [3, 5, 8], handL: [25, 5, 0], aim: [1, 0.08, 0], pull: 0.7 }],
            [3, { turn: -76, lean: -6, hip: [-2, 36, 0], handR: [-7, 6, 8], handL: [26, 6, 2], aim: [1, 0.1, 0], pull: 1 }],
            [4, { turn: -78, lean: -4, hip: [0, 36, 0], handR: [-17, 8, 10], handL: [27, 6, 2], aim: [1, 0.1, 0], pull: 0 }],
            [5, { turn: -66, lean: 0, handR: [-12, 2, 13], handL: [26, 4, 0], aim: [1, 0.02, 0], pull: 0 }],
            [6, { turn: -45, handR: [0, -10, 13], handL: [20, -6, -2], aim: [1, -0.3, 0], pull: 0 }],
        ],
        hold: (man, pose, { frame, move }) => {
            const flying = move === 'strike' && frame >= 4 && frame < 6 && (frame - 4) * 46 + 12;
            return {
                parts: [
                    bow(man.handL, man.handR, {
                        aim: pose.aim,
                        pull: pose.pull,
                        arrow: move === 'strike' && frame > 0 && frame < 4,
                    }),
                    solid(
                        [
                            [...man.at(26, -6, -9), 3.6],
                            [...man.at(4, 4, -10), 3],
                        ],
                        '#6b3d20',
                        { lift: 2 },
                    ),
                    [0, 1, 2].map((i) =>
                        cord(
                            [man.at(26, -6 + i * 1.5, -9 - i), man.at(36, -9 + i * 2, -10 - i * 1.5)],
                            1.6,
                            ['#e8ddc4', '#d24a35', '#e8ddc4'][i],
                            { lift: 1.5 },
                        ),
                    ),
                    flying !== false && flying && arrowInFlight(add(man.handL, [flying, flying * 0.08, 0])),
                ],
            };
        },
    },
    5: {
        // guard behind a tower shield
        look: {
            tunic: blue,
            armour: '#7b8590',
            shoulders: bronzeGold,
            bracers: bronzeGold,
            trousers: '#3b3a40',
            sash: '#3a2c20',
            buckle: true,
            tassets: blue,
            greaves: bronzeGold,
            collar: blue,
            bulk: 1.3,
            weave: 'scales',
        },
        rest: { ...guard, hip: [0, 35, 0], lean: 9, handR: [-2, -12, 16], handL: [19, -9, 2], weapon: [1, 0.45, 0.1], liftL: 8 },
        strike: [
            [0, {}],
            [1, { hip: [-5, 33, 0], lean: 2, turn: -18, handR: [-15, -2, 15], weapon: [1, 0.35, 0.1], handL: [15, -7, 2] }],
            [
                2,
                {
                    hip: [14, 32, 0],
                    lean: 20,
                    turn: -10,
                    handR: [-10, 0, 15],
                    weapon: [1, 0.3, 0],
                    handL: [24, -2, 4],
                    footL: [26, 3, -6],
                },
            ],
            [
                3,
                {
                    hip: [15, 32, 0],
                    lean: 18,
                    turn: 30,
                    handR: [26, 8, 12],
                    weapon: [1, 0.02, 0],
                    handL: [13, -12, 0],
                    footL: [29, 2, -6],
                    footR: [-10, 2, 7],
                },
            ],
            [
                4,
                {
                    hip: [13, 33, 0],
                    lean: 16,
                    turn: 26,
                    handR: [24, 5, 12],
                    weapon: [1, -0.08, 0],
                    handL: [15, -12, 0],
                    footL: [28, 2, -6],
                    footR: [-10, 2, 7],
                },
            ],
            [5, { hip: [4, 34, 0], lean: 12, turn: 6, handR: [4, -8, 15], footL: [16, 2, -6] }],
        ],
        hold: (man, pose) => ({
            parts: [
                shield(add(man.handL, [4, -1, 2]), [1, 0, 0.75], { kind: 'tower', size: pose.wall ?? 18, colour: blue, lift: 9 }),
                sword(man.handR, pose.weapon, { long: 30, broad: 2.8, lift: 16 }),
            ],
            blade: [man.handR, pose.weapon, 10, 30],
        }),
    },
    7: {
        // strategist with a feather fan
        look: {
            tunic: blue,
            robe: 1.85,
            sleeves: blue,
            wideSleeves: true,
            sash: navy,
            trim: navy,
            panel: ivory,
            trousers: '#cfcab8',
            cloak: navy,
            bulk: 1.15,
        },
        rest: {
            ...guard,
            hip: [0, 40, 0],
            lean: 0,
            footR: [-4, 2, 6],
            footL: [5, 2, -6],
            handR: [14, -6, 9],
            handL: [6, -14, -12],
            weapon: [0.35, 1, 0.2],
        },
        strike: [
            [0, {}],
            [1, { lean: -4, turn: -18, handR: [-4, 8, 16], weapon: [-0.6, 1, 0.3], handL: [10, -6, -12] }],
            [2, { lean: -6, turn: -8, handR: [6, 25, 10], weapon: [0, 1, 0.2], handL: [14, 6, -12] }],
            [
                3,
                {
                    lean: 8,
                    turn: 26,
                    hip: [4, 39, 0],
                    handR: [26, 12, 8],
                    weapon: [1, 0.55, 0],
                    handL: [22, 4, -10],
                    footL: [12, 2, -6],
                },
            ],
            [
                4,
                {
                    lean: 10,
                    turn: 28,
                    hip: [5, 39, 0],
                    handR: [26, 4, 8],
                    weapon: [1, 0.1, 0],
                    handL: [22, 0, -10],
                    footL: [12, 2, -6],
                },
            ],
            [5, { lean: 3, turn: 8, handR: [18, -4, 9], weapon: [0.6, 1, 0.2] }],
        ],
        hold: (man, pose, { frame, move }) => ({
            parts: [
                fan(man.handR, pose.weapon),
                move === 'strike' &&
                    frame > 1 &&
                    frame < 5 &&
                    spell(add(man.handR, [12 + (frame - 2) * 14, 4, 0]), frame, '#9fe0ff'),
            ],
            blade: [man.handR, pose.weapon, 8, 24],
        }),
    },
    8: {
        // physician or minister with a staff and a gourd
        look: {
            tunic: '#4a78d2',
            robe: 1.85,
            sleeves: '#4a78d2',
            wideSleeves: true,
            sash: navy,
            trim: navy,
            panel: '#e2d6bd',
            trousers: '#9a8c74',
            bulk: 1.15,
        },
        rest: {
            ...guard,
            hip: [0, 40, 0],
            lean: 2,
            footR: [-4, 2, 6],
            footL: [5, 2, -6],
            handR: [17, -6, 10],
            handL: [8, -12, -12],
            weapon: [0.04, 1, 0],
        },
        strike: [
            [0, {}],
            [1, { lean: -3, turn: -12, handR: [12, 4, 12], handL: [12, -2, -12], weapon: [-0.1, 1, 0] }],
            [2, { lean: -5, turn: -6, hip: [0, 41, 0], handR: [14, 15, 11], handL: [18, 12, -12], weapon: [-0.05, 1, 0] }],
            [3, { lean: 5, turn: 14, hip: [3, 40, 0], handR: [22, 12, 9], handL: [24, 8, -10], weapon: [0.32, 1, 0] }],
            [4, { lean: 6, turn: 14, hip: [3, 40, 0], handR: [22, 6, 9], handL: [24, 3, -10], weapon: [0.26, 1, 0] }],
            [5, { lean: 3, turn: 4, handR: [18, -2, 10], handL: [14, -8, -12], weapon: [0.1, 1, 0] }],
        ],
        hold: (man, pose, { frame, move }) => ({
            parts: [
                polearm(man.handR, pose.weapon, { back: 42, ahead: 40, tip: 'none', thick: 2.4, lift: 14 }),
                gourd(add(man.handR, times(pose.weapon, 34))),
                move === 'strike' && frame > 1 && frame < 5 && spell(add(man.handL, [12, 4, 0]), frame, '#b8ffb0'),
            ],
        }),
    },
    11: {
        // bare-armed axeman
        look: {
            tunic: blue,
            armour: '#7a4a26',
            sleeves: '#d59a6a',
            skin: '#d59a6a',
            trousers: '#3f342b',
            bracers: '#4a2c18',
            sash: blue,
            buckle: true,
            tassets: blue,
            greaves: '#8a7458',
            collar: '#8a7458',
            bulk: 1.34,
            weave: 'scales',
        },
        rest: { ...guard, handR: [-1, -10, 14], handL: [13, -2, 8], weapon: [0.75, 0.9, 0], liftL: 9 },
        strike: [
            [0, {}],
            [
                1,
                {
                    hip: [-5, 35, 0],
                    lean: -10,
                    turn: -36,
                    handR: [-18, 8, 12],
                    handL: [-6, 16, 4],
                    weapon: [-0.8, 1, 0],
                    footL: [8, 5, -6],
                },
            ],
            [
                2,
                {
                    hip: [5, 38, 0],
                    lean: -2,
                    turn: -6,
                    handR: [0, 24, 8],
                    handL: [8, 26, 0],
                    weapon: [0.1, 1, 0],
                    footL: [20, 7, -6],
                },
            ],
            [
                3,
                {
                    hip: [15, 30, 0],
                    lean: 32,
                    turn: 28,
                    handR: [20, -4, 8],
                    handL: [25, -8, 0],
                    weapon: [1, -0.35, 0],
                    footL: [31, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [
                4,
                {
                    hip: [13, 30, 0],
                    lean: 30,
                    turn: 28,
                    handR: [14, -16, 8],
                    handL: [20, -22, 0],
                    weapon: [0.8, -0.85, 0],
                    footL: [30, 2, -6],
                    footR: [-14, 2, 7],
                },
            ],
            [
                5,
                {
                    hip: [4, 35, 0],
                    lean: 12,
                    turn: 8,
                    handR: [4, -14, 12],
                    handL: [16, -6, 6],
                    weapon: [1, 0.5, 0],
                    footL: [16, 2, -6],
                },
            ],
        ],
        hold: (man, pose) => ({
            parts: polearm(man.handR, pose.weapon, { back: 14, ahead: 40, tip: 'greatAxe', thick: 2.8, lift: 12 }),
            blade: [man.handR, pose.weapon, 22, 52],
        }),
    },
    13: {
        // lady with ribbons of silk
        look: {
            tunic: '#e9dfd6',
            robe: 1.75,
            sleeves: '#f6f0e8',
            wideSleeves: true,
            woman: true,
            sash: blue,
            trousers: pale,
            boots: '#6d5a66',
            skin: '#f8d5bf',
            trim: blue,
            panel: pale,
            bulk: 1.1,
        },
        rest: {
            ...guard,
            hip: [0, 40, 0],
            lean: 0,
            footR: [-3, 2, 5],
            footL: [4, 2, -5],
            handR: [12, -8, 12],
            handL: [8, -10, -13],
            whirl: 0,
        },
        strike: [
            [0, {}],
            [1, { lean: -6, turn: -40, handR: [-14, 12, 16], handL: [20, 6, -10], footL: [8, 8, -5], whirl: 0.3 }],
            [
                2,
                { hip: [2, 43, 0], lean: -8, turn: 20, handR: [6, 26, 10], handL: [-6, 24, -12], footL: [6, 14, -5], whirl: 0.9 },
            ],
            [3, { hip: [5, 42, 0], lean: 6, turn: 50, handR: [24, 12, 6], handL: [-18, 10, -12], footL: [12, 5, -5], whirl: 1 }],
            [4, { hip: [5, 40, 0], lean: 8, turn: 30, handR: [25, 2, 8], handL: [-14, 0, -14], footL: [13, 2, -5], whirl: 0.7 }],
            [5, { lean: 3, turn: 6, handR: [16, -6, 12], handL: [2, -8, -14], whirl: 0.3 }],
        ],
        hold: (man, pose, { frame, move }) => ({
            parts: [
                ribbon(man.handR, frame, 1, pose.whirl, '#d9c7e2', 14),
                ribbon(man.handL, frame + 2, -1, pose.whirl, '#f0d9a0', -6),
                move === 'strike' && frame > 1 && frame < 5 && spell(add(man.handR, [14, 4, 0]), frame, '#ffe9a8'),
            ],
        }),
    },
};

// ---- who commands an element --------------------------------------------------------------------------------------

// They move like a strategist, but hold what they work with high enough to be known by it from afar.
const wielder = (look, hold) => ({
    ...footmen[7],
    look: { ...footmen[7].look, ...look },
    rest: { ...footmen[7].rest, handR: [22, -2, 11], weapon: [0.3, 1, 0] },
    hold: (man, pose, { frame, move }) => ({ parts: hold(man, pose, move === 'strike' && frame > 1 && frame < 5, frame) }),
});

const alongOf = (hand, way) => {
    const w = times(way, 1 / Math.hypot(...way));
    return (far, out = 0) => add(hand, [w[0] * far + w[1] * out, w[1] * far - w[0] * out, w[2] * far]);
};

// A rod with a bolt of lightning.
footmen[20] = wielder(
    { cloak: '#4d4446', panel: '#f2d060', sash: '#5c4a2a', trim: '#f2d060' },
    (man, pose, casts, frame) => {
        const at = alongOf(man.handR, pose.weapon);
        const bolt = [at(16, 1), at(27, -6), at(29, 4), at(46, -3)];
        return [
            cord([at(-18), at(17)], 2.6, '#6a3f1c', { lift: 14 }),
            cord(bolt, 5.4, '#e8962c', { lift: 15 }),
            cord(bolt, 2.8, '#fff3a0', { lift: 16, bare: true }),
            casts && spell(add(man.handR, [12 + (frame - 2) * 14, 10, 0]), frame, '#fff07a'),
        ];
    },
);

// A torch that burns.
footmen[21] = wielder(
    { cloak: '#7a3420', panel: '#f0a040', sash: '#8a2c18', trim: '#f0a040' },
    (man, pose, casts, frame) => {
        const at = alongOf(man.handR, pose.weapon);
        const lick = [3, -2, -4, 2][frame % 4];
        const [x, y, z] = at(21);
        const flame = (wide, high, colour, lift) =>
            solid([[x, y + 1, z, wide], [x + lick * 0.4, y + high * 0.45, z, wide * 0.8], [x + lick, y + high, z, 0.5]], colour, {
                lift,
                flat: true,
                bare: lift > 15,
            });
        return [
            cord([at(-14), at(18)], 3.2, '#6a3f1c', { lift: 13 }),
            solid([[...at(14), 3], [...at(20), 4.2]], '#4a3a32', { lift: 14 }),
            flame(7.5, 27, '#f0641c', 15),
            flame(5, 18, '#ffb52e', 16),
            flame(2.6, 9, '#fff4b0', 17),
            casts && spell(add(man.handR, [12 + (frame - 2) * 14, 4, 0]), frame, '#ff9a3c'),
        ];
    },
);

// A boatman's oar, from which the water flows; what is drawn in blue would be dyed.
footmen[22] = wielder(
    { robe: 1.3, cloak: '#b08a4a', panel: '#d8f0e6', sash: '#3c7a6c', trim: '#d8f0e6', boots: '#d59a6a' },
    (man, pose, casts, frame) => {
        const at = alongOf(man.handR, pose.weapon);
        const drop = (far, out, r) => solid([[...at(far, out), r]], '#8ff0e2', { lift: 17, flat: true });
        // It rises round the blade and breaks.
        const wave = Array.from({ length: 11 }, (_, i) => {
            const angle = 3.5 - i * 0.44 + (frame % 2) * 0.1,
                far = 15 - i * 0.75;
            return at(40 + Math.sin(angle) * far, 3 - Math.cos(angle) * far);
        });
        return [
            cord([at(-42), at(24)], 2.8, '#9a6a38', { lift: 14 }),
            solid([[...at(24), 2.4], [...at(32), 6], [...at(47), 5.4]], '#c89252', { lift: 15 }),
            cord(wave, 5, '#4fc8b8', { lift: 16 }),
            cord(wave.slice(4), 8, '#4fc8b8', { lift: 16.1 }),
            cord(wave.slice(0, 9), 4.6, '#4fc8b8', { lift: 16.2, bare: true }),
            cord(wave.slice(0, 7), 2.2, '#f0fffc', { lift: 18, bare: true }),
            drop(14, 9 + (frame % 2) * 2, 1.8),
            casts && spell(add(man.handR, [12 + (frame - 2) * 14, 4, 0]), frame, '#8ff0e2'),
        ];
    },
);

// ---- things in the air --------------------------------------------------------------------------------------------

const gourd = ([x, y, z]) => [
    cord(
        [
            [x, y, z],
            [x + 5, y - 5, z + 2],
        ],
        1,
        '#c8372a',
        { lift: 15 },
    ),
    solid([[x + 5, y - 8, z + 2, 3]], '#d99a3c', { lift: 16 }),
    solid([[x + 5, y - 14, z + 2, 4.8]], '#d99a3c', { lift: 17 }),
];

const spell = (at, frame, colour) =>
    Array.from({ length: 7 }, (_, i) => {
        const angle = i * 0.9 + frame * 1.3;
        const spot = add(at, [Math.cos(angle) * (7 + i), Math.sin(angle) * (7 + i), 0]);
        return [
            solid([[...spot, 3.6 - i * 0.25]], colour, { bare: true, flat: true, opacity: 0.35, lift: 30 }),
            solid([[...spot, 1.6]], '#ffffff', { bare: true, flat: true, lift: 31 }),
        ];
    });

const ribbon = (hand, frame, side, whirl, colour, lift) =>
    cord(
        Array.from({ length: 16 }, (_, i) => {
            const far = i / 15;
            const wave = Math.sin(far * 8 - frame * 1.57) * 6 * far;
            const round = far * 4.2 * side;
            return add(hand, [
                far * (-24 * side) * (1 - whirl) + Math.sin(round) * 30 * whirl,
                far * -22 * (1 - whirl) + (1 - Math.cos(round)) * -14 * whirl + wave,
                0,
            ]);
        }),
        3.4,
        colour,
        { lift },
    );

// What the blade has passed since the last frame, brighter towards where it is now.
function trail(kind, frame) {
    const edgeAt = (at) => {
        const pose = poseOf('strike', at, kind);
        const [hand, way, near, far] = kind.hold(person(kind.look, pose), pose, { frame: at, move: 'strike' }).blade;
        const along = times(way, 1 / Math.hypot(...way));
        return [add(hand, times(along, near)), add(hand, times(along, far))];
    };
    const steps = Array.from({ length: 13 }, (_, i) => edgeAt(frame - 0.95 + (i / 12) * 0.95));
    return Array.from({ length: 12 }, (_, from) => {
        const rest = steps.slice(from);
        return area([...rest.map(([near]) => near), ...rest.map(([, far]) => far).reverse()], '#ffffff', {
            opacity: 0.08,
            lift: 15,
        });
    });
}

// Common men have larger arms than their captain, and hold them up while they wait: by these one knows a troop from afar.
const armsOf = (own, move) => ({ ...own?.arms, ...(move === 'wait' && own?.waiting) });

function footman(kind) {
    return (move, frame, own) => {
        const pose = { ...poseOf(move, frame, kind), ...armsOf(own, move) };
        const man = person({ ...kind.look, ...own }, pose);
        const held = kind.hold(man, pose, { frame, move, thrust: move === 'strike' && kind.thrust?.includes(frame) });
        const swings = move === 'strike' && held.blade && (frame === 2 || frame === 3 || frame === 4);
        return { parts: [man.parts, held.parts, swings && trail(kind, frame)], man, wide: 26, shift: pose.hip[0] };
    };
}

// ---- riders -------------------------------------------------------------------------------------------------------

const still = (frame) => ({
    feet: [
        [0, 0],
        [0, 0],
        [0, 0],
        [0, 0],
    ],
    neck: breath(frame) * 3,
    tail: breath(frame + 1) * 2,
    rise: 0,
    drop: 0,
});

// Of the fore feet, then of the hind ones.
export const gallop = [
    [
        [17, 9],
        [22, 5],
        [-16, 8],
        [-20, 4],
    ],
    [
        [5, 0],
        [12, 3],
        [-8, 14],
        [-13, 11],
    ],
    [
        [-8, 9],
        [-3, 13],
        [13, 7],
        [8, 9],
    ],
    [
        [3, 15],
        [9, 17],
        [0, 0],
        [5, 0],
    ],
].map((feet, i) => ({ feet, neck: [8, -8, -2, 8][i], tail: 14, rise: [2, -5, 0, 8][i], drop: 0 }));

function rider({ coat, look, mounted, strike, hold, gait }) {
    return (move, frame, own) => {
        const ride =
            move === 'wait'
                ? still(frame)
                : move === 'march'
                  ? gallop[frame]
                  : move === 'struck'
                    ? {
                          ...still(0),
                          rise: [16, 7][frame],
                          neck: [-8, 4][frame],
                          feet: [
                              [10, 12],
                              [4, 18],
                              [-4, 0],
                              [4, 0],
                          ].map(([x, y]) => [x * (1 - frame * 0.5), y * (1 - frame * 0.6)]),
                      }
                    : { ...still(0), ...tween(gait, frame) };
        const animal = horse(coat, ride);
        const pose = {
            ...mounted,
            ...(move === 'strike'
                ? tween(
                      strike.map(([at, p]) => [at, { ...mounted, ...p }]),
                      frame,
                  )
                : move === 'struck'
                  ? { lean: [-20, -8][frame], nod: [-14, 4][frame], handL: [2, 2, -16] }
                  : { lean: mounted.lean + breath(frame), handR: add(mounted.handR, [0, breath(frame), 0]) }),
            ...armsOf(own, move),
        };
        const seat = animal.saddle;
        const man = person(
            { ...look, ...own },
            { ...pose, hip: seat, footR: add(seat, [3, -29, 15]), footL: add(seat, [5, -29, -15]) },
        );
        // The far leg lies behind the horse.
        return { parts: [animal.parts, man.parts, hold(man, pose, { frame, move })], man, wide: 44, shift: 0 };
    };
}

const charge = [
    [0, {}],
    [
        1,
        {
            rise: 16,
            neck: 8,
            feet: [
                [10, 14],
                [6, 20],
                [-3, 0],
                [3, 0],
            ],
            tail: -4,
        },
    ],
    [
        2,
        {
            rise: 8,
            neck: 0,
            feet: [
                [20, 10],
                [16, 14],
                [-8, 2],
                [-2, 0],
            ],
            tail: 6,
        },
    ],
    [
        3,
        {
            rise: -5,
            neck: -12,
            feet: [
                [16, 0],
                [24, 3],
                [-14, 0],
                [-8, 5],
            ],
            tail: 10,
        },
    ],
    [
        4,
        {
            rise: -4,
            neck: -8,
            feet: [
                [6, 0],
                [14, 0],
                [-4, 4],
                [4, 6],
            ],
            tail: 6,
        },
    ],
    [
        5,
        {
            rise: 0,
            neck: -3,
            feet: [
                [2, 0],
                [6, 2],
                [0, 0],
                [6, 2],
            ],
            tail: 3,
        },
    ],
    [6, {}],
];
const settle = [
    [0, {}],
    [1, { neck: 4 }],
    [
        3,
        {
            neck: 7,
            rise: 3,
            feet: [
                [3, 3],
                [0, 0],
                [0, 0],
                [0, 0],
            ],
        },
    ],
    [4, { neck: -4, rise: -2 }],
    [6, {}],
];

const lancer = {
    // armoured lancer
    coat: { coat: '#5a382a', mane: '#17100d', cloth: blue, armour: '#8d979e' },
    look: {
        tunic: navy,
        armour: '#a4adb3',
        shoulders: '#a4adb3',
        bracers: '#8d979e',
        trousers: '#3c3a40',
        boots: '#6f7a82',
        cloak: blue,
        bulk: 1.15,
    },
    mounted: { lean: 4, turn: 0, nod: 0, handR: [4, -12, 15], handL: [15, -12, -6], weapon: [1, 0.62, 0], cloak: 4 },
    gait: charge,
    strike: [
        [0, {}],
        [1, { lean: -6, turn: -20, handR: [-14, -4, 15], weapon: [1, 0.22, 0], cloak: 6 }],
        [2, { lean: 10, handR: [2, -6, 15], weapon: [1, 0.04, 0], cloak: 12 }],
        [3, { lean: 24, turn: 24, handR: [22, -7, 12], weapon: [1, -0.08, 0], cloak: 20 }],
        [4, { lean: 20, turn: 20, handR: [18, -8, 13], weapon: [1, -0.05, 0], cloak: 16 }],
        [5, { lean: 10, handR: [8, -10, 15], weapon: [1, 0.3, 0], cloak: 9 }],
        [6, {}],
    ],
    hold: (man, pose, { frame, move }) => [
        polearm(man.handR, pose.weapon, { back: 32, ahead: 56, tassel: pale, lift: 16, thick: 2.4, ...pose.arm }),
        move === 'strike' &&
            (frame === 3 || frame === 2) &&
            [-6, 0, 6].map((off) =>
                cord([add(man.handR, [6, off, 0]), add(man.handR, [66 - Math.abs(off) * 2, off * 0.6 - 3, 0])], 1.8, '#ffffff', {
                    bare: true,
                    opacity: 0.55,
                    lift: 24,
                }),
            ),
    ],
};

// Famous captains have their own arms, horses and cloth, and keep their colours on either side.
const captain = (kind, { look, arm, coat }) => ({
    ...kind,
    coat: { ...kind.coat, ...coat },
    look: { ...kind.look, ...look },
    [kind.mounted ? 'mounted' : 'rest']: { ...(kind.mounted ?? kind.rest), arm },
});
const plate = (colour) => ({ armour: colour, shoulders: colour, bracers: colour, boots: colour });
const glaive = { tip: 'glaive', thick: 2.8, back: 30 };
const staffOfThunder = (man, pose, { frame, move }) => ({
    parts: [
        polearm(man.handR, pose.weapon, { back: 42, ahead: 46, tip: 'none', thick: 3, lift: 14, wood: '#6a3f1c' }),
        solid([[...add(man.handR, times(pose.weapon, 48)), 6]], '#ffe45c', { lift: 16 }),
        spell(add(man.handR, [pose.weapon[0] * 48, 50, 0]), move === 'strike' ? frame : 0, '#fff07a'),
        move === 'strike' && frame > 1 && frame < 5 && spell(add(man.handL, [14, 6, 0]), frame, '#fff07a'),
    ],
});
const famous = {
    // Lu Bu on Red Hare
    14: rider(
        captain(lancer, {
            coat: { coat: '#b8301c', mane: '#2a0c08', cloth: '#c8962c', armour: '#d8a83c' },
            look: { ...plate('#d8a43a'), tunic: '#7a1c20', trousers: '#4a1416', cloak: '#a8181c', bulk: 1.35 },
            arm: { tip: 'halberd', thick: 3, tassel: '#e0281c', ahead: 60, big: 1.7 },
        }),
    ),
    // Hua Xiong in leopard fur, with a blade as long as a man
    15: footman({
        ...captain(footmen[11], {
            look: {
                tunic: '#5a2c20',
                armour: '#4a4440',
                shoulders: '#dba848',
                bracers: '#dba848',
                trousers: '#2e2622',
                sash: '#8a2418',
                tassets: '#dba848',
                greaves: '#4a4440',
                collar: '#dba848',
                sleeves: '#5a2c20',
                bulk: 1.62,
                cloak: '#dba848',
            },
        }),
        hold: (man, pose) => ({
            parts: polearm(man.handR, pose.weapon, { ...glaive, back: 20, ahead: 40, lift: 12, big: 1.25 }),
            blade: [man.handR, pose.weapon, 24, 66],
        }),
    }),
    // Zhang Jiao, whose staff calls the thunder
    16: footman({
        ...captain(footmen[8], {
            look: {
                tunic: '#e8b424',
                sleeves: '#f0c23a',
                sash: '#8a4a14',
                trim: '#8a4a14',
                panel: '#fff0b8',
                trousers: '#a8741c',
                cloak: '#c8881c',
                bulk: 1.3,
            },
        }),
        hold: staffOfThunder,
    }),
    // White riders: Zhao Yun, Ma Chao
    17: rider(
        captain(lancer, {
            coat: { coat: '#f4efe6', mane: '#d4cec2', cloth: '#e6ebee', armour: '#c8d2d8' },
            look: { ...plate('#dce4e8'), tunic: '#e8ecee', trousers: '#98a4ac', cloak: '#f6f2ea', bulk: 1.25 },
            arm: { tassel: '#e8402c', ahead: 62, big: 1.3 },
        }),
    ),
    // Guan Yu
    18: rider(
        captain(lancer, {
            coat: { coat: '#9a3c20', mane: '#1c0e0a', cloth: '#2f7a3c', armour: '#b89038' },
            look: { ...plate('#c29a3c'), tunic: '#2f7a3c', trousers: '#24502c', cloak: '#2a8040', bulk: 1.35 },
            arm: { ...glaive, ahead: 52, big: 1.35, tassel: '#e0281c' },
        }),
    ),
    // Zhang Fei
    19: footman(
        captain(footmen[2], {
            look: {
                tunic: '#2a2426',
                armour: '#3c3a40',
                shoulders: '#55525a',
                bracers: '#55525a',
                trousers: '#241e20',
                sash: '#a8281c',
                tassets: '#3c3a40',
                greaves: '#55525a',
                collar: '#a8281c',
                cloak: '#8e2418',
                bulk: 1.6,
            },
            arm: { thick: 3, ahead: 60, big: 1.5, tassel: '#e0281c' },
        }),
    ),
};

const kinds = {
    ...Object.fromEntries(Object.entries(footmen).map(([id, kind]) => [id, footman(kind)])),
    3: rider(lancer),
    6: rider({
        // archer on a horse
        coat: { coat: '#e6e0d4', mane: '#fbf7ee', cloth: blue, trim: '#d9b15a' }, // white riders' own
        look: {
            tunic: blue,
            armour: '#7b5330',
            trousers: '#5a4a38',
            bracers: leather,
            sash: navy,
            weave: 'scales',
            bulk: 1.1,
        },
        mounted: { lean: 2, turn: -30, nod: 0, handR: [2, -12, 14], handL: [18, -8, -2], aim: [1, -0.35, 0], pull: 0, liftL: 12 },
        gait: settle,
        strike: [
            [0, {}],
            [1, { turn: -45, handR: [14, 2, 6], handL: [23, 3, 0], aim: [1, 0, 0], pull: 0.15 }],
            [2, { turn: -62, lean: -4, handR: [2, 5, 8], handL: [25, 5, 0], aim: [1, 0.08, 0], pull: 0.7 }],
            [3, { turn: -76, lean: -7, handR: [-8, 6, 8], handL: [26, 6, 2], aim: [1, 0.1, 0], pull: 1 }],
            [4, { turn: -78, lean: -3, handR: [-17, 8, 10], handL: [27, 6, 2], aim: [1, 0.1, 0], pull: 0 }],
            [5, { turn: -60, handR: [-10, 2, 13], handL: [25, 3, 0], aim: [1, 0, 0], pull: 0 }],
            [6, {}],
        ],
        hold: (man, pose, { frame, move }) => [
            bow(man.handL, man.handR, {
                aim: pose.aim,
                pull: pose.pull,
                size: 24,
                lift: 14,
                arrow: move === 'strike' && frame > 0 && frame < 4,
            }),
            solid(
                [
                    [...man.at(2, 11, -4), 3.4],
                    [...man.at(-14, 13, 2), 2.8],
                ],
                '#6b3d20',
                { lift: 18 },
            ),
            move === 'strike' &&
                (frame === 4 || frame === 5) &&
                arrowInFlight(add(man.handL, [(frame - 4) * 46 + 12, (frame - 4) * 5 + 1, 0])),
        ],
    }),
    9: drummer,
    10: (move, frame) => elephant(move, frame),
    12: catapult,
    ...famous,
};

// ---- what an army wears besides its colour ------------------------------------------------------------------------

const wolf = '#cdbfa8',
    tanned = '#c98a5a';
const bare = { weave: null, shoulders: undefined, tassets: undefined, greaves: undefined };

/** The captain has its dress; his men have it, too, and what is on their heads. Over robes one only sees the collar. */
export const garbs = {
    turban: {
        dress: {
            ...bare,
            armour: '#8a6a44',
            sleeves: '#b3946a',
            bracers: '#d09a6c',
            trousers: '#75603f',
            boots: '#d09a6c',
            collar: blue,
            sash: blue,
        },
        men: { hat: 'turban', hatColour: blue },
    },
    furs: {
        dress: {
            ...bare,
            armour: '#4e3b2e',
            shoulders: wolf,
            collar: wolf,
            bracers: '#54402f',
            greaves: wolf,
            boots: '#3e2a1c',
            sash: wolf,
        },
        men: { hat: 'fur', hatColour: '#5a4434', beard: 3 },
    },
    hood: {
        dress: { cloak: blue, shoulders: blue, collar: blue, bracers: '#6d5f52', greaves: '#6d5f52', sash: '#6d5f52' },
        men: { hat: 'hood', hatColour: blue },
    },
    straw: {
        dress: {
            ...bare,
            skin: tanned,
            armour: '#7a4a26',
            sleeves: tanned,
            bracers: tanned,
            boots: tanned,
            collar: undefined,
            sash: '#c8402c',
        },
        men: { hat: 'straw', hatColour: '#e6c26c', armour: tanned },
    },
    pheasant: {
        dress: { shoulders: '#c8962c', collar: '#b8301c', sash: '#b8301c', greaves: '#5b5f6a', bracers: '#5b5f6a' },
        men: { hat: 'pheasant', hatColour: '#5b5f6a', plume: '#d8622a' },
    },
};

function wearing(look, garb, kind) {
    if (!garb) return look;
    const { dress, men } = garbs[garb];
    const { hat, hatColour, plume, beard } = men;
    const isRobed = footmen[kind]?.look.robe;
    const worn = isRobed ? { collar: dress.collar } : dress;
    return { ...look, ...worn, ...(!look.headless && (isRobed ? { hat, hatColour, plume, beard } : men)) };
}

// ---- a hero and his men -------------------------------------------------------------------------------------------

const hero = { headless: true };
const trooper = { hat: 'helmet', hatColour: '#8f9aa2', plume: blue },
    levy = { hat: 'scarf', hatColour: blue },
    pupil = { hat: 'cap', hatColour: navy };

const upright = { weapon: [0.24, 1, 0] };
const pike = { ...trooper, arms: { arm: { ahead: 84, big: 1.3, tassel: pale } }, waiting: upright },
    lance = { ...trooper, arms: { arm: { ahead: 72, big: 1.3, tassel: blue } }, waiting: upright },
    pavise = { ...trooper, arms: { wall: 25 } },
    brute = { ...levy, bulk: 1.6 };

// His men are drawn by themselves, and sa_<kind>.json in the tables says where they stand. Who is enthroned on a beast has men on
// foot; of the crew of a machine one only sees who falls.
const company = (look, size, kind) => ({ look, size, kind });
const men = {
    1: company(trooper, 0.74),
    2: company(pike, 0.72),
    3: company(lance, 0.66),
    4: company(levy, 0.72),
    5: company(pavise, 0.74),
    6: company(levy, 0.66),
    7: company(pupil, 0.7),
    8: company(pupil, 0.7),
    9: company(levy, 0.7),
    10: company(pike, 0.66, 2),
    11: company(brute, 0.76),
    12: company(levy, 0.67, 4),
    13: company({ hat: 'flowers', hatColour: '#e8a0b0' }, 0.7),
    // Famous captains lead men of their arm.
    14: company(wearing(lance, 'pheasant'), 0.66, 3),
    15: company(trooper, 0.74, 1),
    16: company({ ...wearing(levy, 'turban'), hatColour: '#f0b81e' }, 0.74, 1),
    17: company(lance, 0.66, 3),
    18: company(lance, 0.66, 3),
    19: company(pike, 0.72, 2),
    20: company({ ...pupil, hatColour: '#4d4446' }, 0.7),
    21: company({ hat: 'scarf', hatColour: '#e8642c' }, 0.7),
    22: company({ hat: 'straw', hatColour: '#e6c26c' }, 0.7),
};

// No two neighbours look alike: every second man of a troop is older, taller, and wears something else on his head.
const comrades = {
    helmet: { hat: 'scarf', hatColour: blue, plume: undefined },
    scarf: { hat: 'straw', hatColour: '#d9bb74' },
    straw: { hat: 'scarf', hatColour: '#3c7a6c' },
    cap: { hat: 'bun', hair: '#c9c2b4' },
    flowers: { hat: 'bun', beard: undefined },
};
const comradeOf = (look) => ({ ...look, beard: 4, skin: '#c68d5e', ...comrades[look.hat] });
const taller = 1.07;

// Where there is no room for their long arms.
const dressOf = (kind) => ({ ...men[kind].look, arms: undefined, waiting: undefined });

const sizes = { 10: 1.36 };

const viewOf = (kind) => ({ x: canvas.x, y: canvas.ground, scale: sizes[kind] ?? 1.43, heading: 24 });

// Who falls turns about his feet, which slip forwards, and up when he is broad; a machine only tilts.
function falling(kind, move, frame, view, wide) {
    if (move !== 'fallen') return view;
    const { x, y, scale } = view;
    const far = (kind === 12 ? [0.2, 0.4] : [0.5, 1])[frame];
    return { ...view, x: x + 28 * far * scale, y: y - (wide - 26) * far * scale, turn: -78 * far };
}

const moment = (kind, move, frame) => (move === 'fallen' ? ['struck', 0] : [move, Math.min(frame, strikes[kind] - 1)]);

// They are small and many: in strong light and colours one tells them from the ground, and each from his neighbour.
const sunshine = () =>
    filter(
        [
            element('feColorMatrix', { in: 'SourceGraphic', type: 'saturate', values: 1.3, result: 'rich' }),
            element(
                'feComponentTransfer',
                { in: 'rich' },
                ['feFuncR', 'feFuncG', 'feFuncB'].map((name) => element(name, { type: 'gamma', amplitude: 1.2, exponent: 1.04 })),
            ),
        ],
        0.1,
    );

function figure(kind, move, frame, view, look) {
    const { parts, wide, shift } = kinds[kind](...moment(kind, move, frame), look);
    return [
        groundShadow(view.x + shift * view.scale, view.y - 1, wide * view.scale, { opacity: 0.6 }),
        group(seen(parts, { ...falling(kind, move, frame, view, wide), painted: true }), { filter: sunshine() }),
    ];
}

/**
 * One frame of a soldier: `kind` 1 to 13, `move` 'strike', 'struck', 'fallen', 'wait' or 'march'. He gets his hero's head in the
 * game. Without a `garb` he wears what all do.
 */
export const soldier = ({ kind, move, frame, garb }) =>
    picture(canvas.width, canvas.height, figure(kind, move, frame, viewOf(kind), wearing(hero, garb, kind)));

/** The same of one of his men, or of their comrades, who stands in his place. */
export function man({ kind, move, frame, garb, isComrade }) {
    const { look: common, size: usual, kind: own = kind } = men[kind];
    const [look, size] = isComrade ? [comradeOf(common), taller * usual] : [common, usual];
    const arm = move === 'fallen' && (own === 3 || own === 6) ? 1 : own; // thrown off his horse, which runs away
    const view = viewOf(arm);
    const worn = wearing(look, garb, arm);
    return picture(canvas.width, canvas.height, figure(arm, move, frame, { ...view, scale: view.scale * size }, worn));
}

/** One of them who stays where he fell. */
export const fallenMan = ({ kind }) =>
    picture(104, 52, figure(kind, 'fallen', 1, { ...viewOf(kind), x: 56, y: 34, scale: 0.76 }, men[kind].look));

// A frame with a single dot says where his neck is; another one, `high` above it, which way the head points.
function neck({ kind, move, frame, high = 0 }) {
    const { man, wide } = kinds[kind](...moment(kind, move, frame), hero);
    const view = falling(kind, move, frame, viewOf(kind), wide);
    const [x, y] = viewFrom(view)(add(man.at(29), times(man.headUp, high)));
    return picture(canvas.width, canvas.height, rect(Math.round(x), Math.round(y), 1, 1, { fill: '#000' }));
}

// A hero's head for the battlefield; its neck stands at (52, 78).
const farHead = (look) => {
    const { behind, front } = head({ ...look, far: true });
    const short = clip(rect(-200, -200, 400, 262)); // hair down to the shoulders
    const who = placed(52, 62, [group(behind, { clipPath: short }), front], { scale: 0.4 });
    return outlined(who, 104, 128, 1);
};
export const heroHead = (look) => picture(104, 128, pixels(0, 0, 104, 128, farHead(look)));

/** The same head side by side as he strikes and as he is struck, so that one sees it from afar. */
export function heroHeadMoves(look) {
    const strikes = { brow: look.woman ? 'wing' : 'raging', eyes: 'glare', mouth: 'roar' },
        isStruck = { brow: look.woman ? 'worried' : 'pained', blinks: true, mouth: 'wince' };
    const heads = [strikes, isStruck].map((mood, n) => pixels(104 * n, 0, 104, 128, farHead({ ...look, ...mood })));
    return picture(208, 128, heads);
}

/**
 * All frames of the sheet of a kind: strike, struck and after that two of the fall, wait and after that four of the march. Those of
 * his men begin with an "m", those of their comrades with an "n".
 */
export const soldierSheet = (kind) =>
    [
        ['a', 'strike', strikes[kind]],
        ['d', 'struck', 2],
        ['d', 'fallen', 2, 2],
        ['w', 'wait', 4],
        ['w', 'march', 4, 4],
    ].flatMap(([letter, move, count, first = 0]) =>
        Array.from({ length: count }, (_, frame) => {
            const name = `${letter}${kind}_${first + frame}`;
            const look = { kind, move, frame };
            return [
                [`s${name}.png`, soldier, look],
                [`s${name}_neck`, neck, look],
                [`s${name}_crown`, neck, { ...look, high: 30 }],
                [`m${name}.png`, man, look],
                [`n${name}.png`, man, { ...look, isComrade: true }],
            ];
        }).flat(),
    );

// What famous captains wear on their heads where nobody sees their faces.
const famousHats = {
    14: { hat: 'helmet', hatColour: '#d8a43a', plume: '#e0281c' },
    15: { hat: 'scarf', hatColour: '#dba848', beard: 'full' },
    16: { hat: 'scarf', hatColour: '#f0b81e', beard: 'full' },
    17: { hat: 'helmet', hatColour: '#dce4e8', plume: '#ffffff' },
    18: { hat: 'scarf', hatColour: '#2f7a3c', beard: 'full' },
    19: { hat: 'scarf', hatColour: '#2a2426', beard: 'full' },
};

/**
 * Who stands on the campaign's road: a man of `kind` who looks to the left, or a rebel with his scarf. Famous captains are larger.
 */
export function sentry({ kind, rebel = false }) {
    const hat = famousHats[kind];
    const [w, h] = hat ? [168, 148] : [104, 92],
        view = {
            ...viewOf(kind),
            x: w / 2,
            y: h - 8,
            scale: { 3: 0.62, 6: 0.62, 10: 0.5, 12: 0.6 }[kind] ?? (hat ? 0.98 : 0.78),
        };
    const look = kind === 10 ? undefined : rebel ? levy : (hat ?? dressOf(kind)); // a beast wears none
    return picture(w, h, placed(w, 0, figure(kind, 'wait', 0, view, look), { flip: true }));
}

/** A man of `kind` at his exercises, for other pictures; his feet are on (x, y). */
export const drilling = (kind, frame, x, y, scale) =>
    figure(kind, 'strike', frame, { ...viewOf(kind), x, y, scale }, dressOf(kind));

/** Recruits on parade, in the lord's own blue. */
export const muster = ({ w = 230, h = 132 }) =>
    picture(
        w,
        h,
        [
            [4, 196, 104, 0.92],
            [2, 128, 100, 0.92],
            [1, 60, 104, 0.92],
            [5, 160, 124, 1.04],
            [1, 92, 124, 1.04],
        ].map(([kind, x, y, scale], i) => figure(kind, 'wait', i % 4, { ...viewOf(kind), x, y, scale }, dressOf(kind))),
    );

/**
 * A troop that waits, its men round the soldier who will wear his hero's head; `men` says where they stand, as in battle. All look to
 * the right.
 */
function troop({ kind, men: places }) {
    const ranks = Array.from({ length: places.length / 2 }, (_, i) => [...places.slice(2 * i, 2 * i + 2), i % 2]).sort(
        (a, b) => b[1] - a[1],
    );
    const { look, size, kind: arm = kind } = men[kind];
    const view = viewOf(arm);
    const rank = (isBefore) =>
        ranks
            .filter(([, y]) => y < 0 === isBefore)
            .map(([x, y, isComrade], i) => {
                const scale = view.scale * size * (isComrade ? taller : 1);
                const worn = isComrade ? comradeOf(look) : look;
                return figure(arm, 'wait', i % 4, { ...view, x: view.x + x, y: view.y - y, scale }, worn);
            });
    return picture(canvas.width, canvas.height, [rank(false), figure(kind, 'wait', 0, viewOf(kind), hero), rank(true)]);
}

/** All kinds of troops as they stand before a battle, and where the hero's neck is; `men` by kind. */
export const troops = (men) =>
    Object.keys(strikes).flatMap((kind) => [
        [`troop_${kind}.png`, troop, { kind, men: men[kind] }],
        [`troop_${kind}_neck`, neck, { kind, move: 'wait', frame: 0 }],
    ]);
