// People from head to foot. One body serves as portrait, half-length and full body; only the framing differs.

import { render } from '../lib/files.mjs';
import { darker, gold, lighter, mix, qualities } from '../lib/palette.mjs';
import { rays } from '../lib/ornament.mjs';
import { mottled } from '../lib/surface.mjs';
import { ellipse, group, linear, path, picture, placed, radial, rect } from '../lib/svg.mjs';
import { held, weapon } from './equipment-weapons.mjs';
import { bearingOf, buildOf, skeleton } from './heroes-body.mjs';
import { ink } from './heroes-brush.mjs';
import { dressed } from './heroes-dress.mjs';
import { mouthOf } from './heads/mouth.mjs';
import { head } from './heroes-heads.mjs';
import { pixels } from './land-pixels.mjs';
import { paintSolid, slant } from './solid-light.mjs';

const edge = { stroke: ink, strokeWidth: 1.6, strokeLinejoin: 'round' };

// Heads are larger than life, since people are known by their faces. They sit low between the shoulders, those of men lower: on a
// neck of a natural length such a head would look as if it stood on a stick.
const headSize = 1.2,
    sunkOf = ({ woman }) => (woman ? 11 : 17),
    liftOf = (look) => 52 * (headSize - 1) - sunkOf(look); // how far the head's middle is above that of the skeleton

// Heads and arms are drawings that stand among the surfaces of the body; so far they reach.
const headBox = [-150, -230, 150, 270].map((reach) => reach * headSize),
    armsBox = [-420, -480, 420, 480];
const hilted = ['sword', 'sabre', 'whip'];

// Red feathers: pale ones look like the fingers of a raised hand.
const quiver = () => [
    [-8, 0, 8].map((x, i) => [
        rect(x - 1.5, -112, 3, 44, { fill: '#d8c08a' }),
        path(`M${x} ${-128 - 4 * (i % 2)}l-7 11v20l7 -7l7 7v-20z`, { fill: i % 2 ? '#d9473a' : '#b8322a', stroke: ink, strokeWidth: 0.9 }),
    ]),
    rect(-15, -80, 30, 120, { rx: 6, fill: linear([lighter('#4a3a6a', 0.2), '#4a3a6a', darker('#4a3a6a', 0.4)], 0), ...edge }),
    [-82, 24].map((y) => rect(-16, y, 32, 12, { rx: 4, fill: linear([gold.bright, gold.light, gold.dark], 0), ...edge })),
];

// Points up, its notch at (0, 0).
const arrow = (long) => [
    rect(-1.8, -long, 3.6, long, { fill: '#d8c08a', stroke: ink, strokeWidth: 0.8 }),
    path(`M0 ${-long - 18}L7 ${-long}H-7Z`, { fill: '#c8d0d8', ...edge }),
    path('M0 -2l-7 8v-18l7 -8l7 8v18z', { fill: '#e8e2d2', stroke: ink, strokeWidth: 0.9 }),
];

const sheathed = (look) => [
    weapon('sword', { ...look, long: 150 }),
    rect(-9, -176, 18, 162, { rx: 7, fill: linear(['#7a3424', '#4a1c16', '#1e0c0a'], 0), ...edge }),
    [-176, -100, -30].map((y) => rect(-10, y, 20, 16, { rx: 4, fill: linear([gold.bright, gold.light, gold.dark], 0), ...edge })),
];

const seenAt = ([x, y, z]) => [x, y + z * slant];
const leanOf = ([ax, ay], [bx, by]) => (Math.atan2(bx - ax, ay - by) * 180) / Math.PI; // of what points from a to b
const grip = (side, turn) => (side.grip = [Math.sin((turn * Math.PI) / 180), -Math.cos((turn * Math.PI) / 180), 0]);

/** What somebody has in his hands and on his back, as cards. Tells his hands what they grip. */
function gear(body, look) {
    const { sides, armed } = body,
        arms = { hilt: '#5b2a1c', ...look.weaponLook };
    const [main, free] = [sides[armed], sides[1 - armed]];
    const card = (z, at, turn, drawing, more) => ({ z, at, turn, drawing, box: armsBox, ...more });
    const onBack = (kind, { d }) => {
        const isShort = hilted.includes(kind);
        return card(-70, [d * 10, 170], d * 32, () => weapon(kind, { ...arms, long: isShort ? 190 : 300, back: 240 }));
    };
    const atHip = (side) => {
        grip(side, side.d * 60);
        return card(side.hand[2] - 4, seenAt(side.hand), side.d * 148, () => placed(0, -16, sheathed(arms)), { slope: -0.5 });
    };
    const isSheathed = hilted.includes(look.weapon) && sides.some(({ rests }) => rests === 'hilt');
    const isInHand = body.stance.weapon !== undefined;
    return [
        look.weapon && (isInHand ? inHand(body, look, arms, card) : !isSheathed && onBack(look.weapon, main)),
        look.second &&
            (body.stance.second === undefined ? onBack(look.second, free) : inOtherHand(body, look.second, arms, card)),
        sides.filter(({ rests }) => rests === 'hilt').map(atHip),
        look.onBack && card(-58, [free.d * 34, 122], free.d * 24, quiver),
        held[look.item] && shown(look.item, main, free, card),
    ]
        .flat(Infinity)
        .filter(Boolean);
}

function inHand({ sides, armed, stance, build }, { weapon: kind }, arms, card) {
    const [main, free] = [sides[armed], sides[1 - armed]],
        [at, rest] = [main, free].map(({ hand }) => seenAt(hand));
    const turn = stance.both ? leanOf(at, rest) : stance.weapon,
        ground = build.long + main.hand[2] * slant - at[1];
    grip(main, turn);
    if (stance.both || stance.point) grip(free, turn);
    const flip = main.d > 0;
    if (kind === 'bow' && stance.loose) return card(main.hand[2], at, turn, () => weapon(kind, { ...arms, long: 310 }), { flip });
    if (kind === 'bow') {
        // the string goes to the other hand, as the bow sees it
        const way = ((leanOf(at, rest) - turn) * Math.PI) / 180,
            far = Math.hypot(rest[0] - at[0], rest[1] - at[1]);
        const pulled = [-main.d * Math.sin(way) * far, -Math.cos(way) * far];
        return [
            card(main.hand[2], at, turn, () => weapon(kind, { ...arms, long: 310, pulled }), { flip }),
            card(main.hand[2] + 3, rest, leanOf(rest, at), () => arrow(far + 18)),
        ];
    }
    const isShort = hilted.includes(kind);
    const long = stance.point ? ground - 26 : Math.max(isShort ? 225 : (stance.long ?? 300), arms.long ?? 0),
        back = stance.down ? ground : (stance.back ?? 200);
    const drawing = () => placed(0, isShort ? -14 : 0, weapon(kind, { ...arms, long, back }));
    return card(main.hand[2], at, turn, drawing, { flip, slope: stance.slope ?? (stance.down ? 0.16 : 0) });
}

function inOtherHand({ sides, armed, stance }, kind, arms, card) {
    const { hand, d } = sides[1 - armed];
    grip(sides[1 - armed], stance.second);
    const drawing = () => placed(0, hilted.includes(kind) ? -14 : 0, weapon(kind, { ...arms, long: 230, back: 190 }));
    return card(hand[2], seenAt(hand), stance.second, drawing, { flip: d > 0 });
}

// Something held before the chest; an instrument lies in both hands.
function shown(item, main, free, card) {
    grip(free, 0);
    const [at, rest] = [main, free].map(({ hand }) => seenAt(hand));
    const flip = free.d < 0;
    if (item !== 'zither') return card(free.hand[2] - 1, rest, free.d * (item === 'scroll' ? -58 : 6), held[item], { flip });
    grip(main, 0);
    return card(74, [(at[0] + rest[0]) / 2, (at[1] + rest[1]) / 2], 0, held[item], { flip });
}

/** The figure seen through a window of w x h, its head at (x, y). */
export function framed(wish, w, h, x, y, scale, turn = 0) {
    const look = { ...wish, ...bearingOf(wish) };
    const body = skeleton(look),
        inHands = gear(body, look);
    const nod = { at: [0, 52 + sunkOf(look)], turn: body.stance.nod ?? 0, box: headBox };
    const ofHead = (part) => () => placed(2, -52 * headSize, head(look)[part], { scale: headSize });
    const cards = [
        ...inHands,
        { z: -30, drawing: ofHead('behind'), shade: 0, ...nod },
        { z: 84, drawing: ofHead('front'), ...nod },
    ];
    // only the part of the window that he fills
    const [left, top] = [Math.max(0, Math.floor(x - 320 * scale)), Math.max(0, Math.floor(y - 300 * scale))];
    const view = {
        width: Math.min(w, Math.ceil(x + 320 * scale)) - left,
        height: Math.min(h, Math.ceil(y + 760 * scale)) - top,
        x: x - left,
        y: y + liftOf(look) * scale - top,
        scale,
        seed: look.seed,
    };
    return pixels(left, top, view.width, view.height, paintSolid(dressed(body, look), cards, { ...view, turn }));
}

const rankOf = ({ ground, stars = 3 }) => ({ bright: ground?.light, ...(ground ?? qualities[[1, 1, 1, 2, 4, 5][stars]]) });

// Bright behind the head and dark in the corners, so that the face comes forward.
const rankLight = (w, h, { seed = 1, stars }, rank) => [
    rect(0, 0, w, h, {
        fill: radial([mix(rank.light, '#fff0c8', 0.25), mix(rank.mid, '#4d3a2c', 0.25), mix(rank.deep, '#140a08', 0.2)], {
            cx: 0.5,
            cy: 0.36,
            r: 0.8,
        }),
    }),
    rays(w * 0.5, h * 0.42, h * 0.95, { count: 14, colour: rank.bright, opacity: stars === 5 ? 0.34 : 0.1 }),
    mottled((l) => rect(0, 0, w, h, l), '#fff4d8', { size: 42, seed, opacity: 0.22 }),
    rect(0, 0, w, h, {
        fill: radial(
            [
                [0, '#0c0605', 0],
                [0.6, '#0c0605', 0.08],
                [1, '#0c0605', 0.82],
            ],
            { cx: 0.5, cy: 0.4, r: 0.8 },
        ),
    }),
];

// Metal in the colour of his rank, lit from above, with the shadow that it casts on the picture.
const rankFrame = (w, h, rank) => {
    const ring = (inset, width, stroke, opacity = 1) =>
        rect(inset + width / 2, inset + width / 2, w - 2 * inset - width, h - 2 * inset - width, {
            fill: 'none',
            stroke,
            strokeWidth: width,
            opacity,
        });
    return [
        rect(0, h * 0.66, w, h * 0.34, { fill: linear([[0, '#0c0605', 0], [1, '#0c0605', 0.38]]) }),
        ring(4.5, 2.5, '#000000', 0.32),
        ring(0, 5, '#120a08'),
        ring(1, 3.2, linear([rank.bright, rank.light, rank.mid, rank.dark, rank.mid])),
        ring(1, 0.8, '#ffffff', 0.35),
    ];
};

/** A portrait of 96 x 96 on a `ground` in the colour of the hero's rank; `away` looks to the other side. */
export function portrait(look) {
    const rank = rankOf(look);
    const s = look.size ?? 96;
    const tall =
        {
            pheasant: 8,
            feathers: 9,
            helmet: 7,
            laced: 8,
            gauze: 6,
            turban: 2,
            winged: 7,
            mian: 5,
            silk: 5,
            official: 5,
            beast: 3,
            loops: 7,
            straw: 2,
            coronet: 6,
            lady: 3,
            bun: 3,
            ponytail: 5,
        }[look.hat] ?? 0;
    // only the tip of a plume would be seen
    const near = { ...look, near: true, plume: look.hat === 'gauze' ? look.plume : undefined };
    const nod = [-5, 4, -3, 6, 2, -6, 5][(look.seed ?? 1) % 7]; // nobody sits for a passport here
    const scale = (0.6 - tall * 0.0072) * (look.height > 1.05 ? 1.14 : 1); // a giant fills his frame
    // Who has a long head and a beard below it says himself where he sits, and how near.
    const [x, y, size] = look.sits ?? [46, 45 + tall * 0.9, scale];
    const seen = framed(near, s, s, (x * s) / 96, (y * s) / 96, (size * s) / 96, nod);
    const who = look.away ? group(seen, { transform: `translate(${s} 0) scale(-1 1)` }) : seen;
    return picture(s, s, [rankLight(s, s, look, rank), who, rankFrame(s, s, rank)]);
}

/** The same ground without anybody: a card on which the game puts the half-length. */
export function heroCard({ stars, w = 156, h = 170 }) {
    const rank = rankOf({ stars });
    return picture(w, h, [rankLight(w, h, { stars }, rank), rankFrame(w, h, rank)]);
}

// Below their portraits people show how they stand.
const standing = ({ stands, ...look }) => ({ ...look, ...stands });

/** From the head to the belt, cut straight below. */
export function halfLength(wish) {
    const look = standing(wish);
    const [x, size] = look.bust ?? [170, 1]; // his arms end inside the picture, and his face stays where it moves
    const scale = (1.02 * size) / Math.max(1, (look.big ?? 1) - 0.06);
    return picture(336, 470, framed(look, 336, 470, x, 158, scale));
}

/** From head to foot, for the hero's own page. */
export function fullBody(wish) {
    const look = standing(wish);
    const scale = 0.458;
    const who = framed(look, 270, 400, 134, 380 - (buildOf(look).long + liftOf(look)) * scale, scale);
    return picture(270, 400, [
        ellipse(134, 382, 84, 12, {
            fill: radial([
                [0, '#000', 0.5],
                [0.7, '#000', 0.3],
                [1, '#000', 0],
            ]),
        }),
        who,
    ]);
}

// What is dyed in the colour of a piece's rank: the same things in blue, as the game expects it, and in another colour.
const dyes = ['#1d4fd0', '#d0301d'];
const wearing = {
    armour: (dye) => ({ armourColour: dye, isArmoured: true, beasts: true }),
    cloak: (dye) => ({ cloak: dye, isCloakWide: true }),
};

/**
 * A piece that a hero has put on, as a layer over his full body: itself, and the shadow that it throws on him. It is whatever changes
 * when he wears it, or with its dye.
 */
export function worn({ piece, ...look }) {
    const [before, blue, red] = [{}, ...dyes.map(wearing[piece])].map((more) => render(fullBody({ ...look, ...more })));
    const { data, width, height } = blue;
    const differs = (a, b, at, by = 1) => [0, 1, 2].reduce((sum, k) => sum + Math.abs(a[at + k] * by - b[at + k]), 0);
    for (let at = 0; at < data.length; at += 4) {
        if (differs(red.data, data, at) > 12) continue;
        const [was, is] = [before.data, data].map((all) => all[at] + all[at + 1] + all[at + 2] + 1);
        if (before.data[at + 3] === data[at + 3] && differs(before.data, data, at, is / was) < 30) {
            data.fill(0, at, at + 3);
            data[at + 3] *= Math.max(0, 1 - is / was);
        } else data[at + 2] = Math.min(data[at + 2], 1.1 * Math.max(data[at], data[at + 1])); // his own blue isn't dyed
    }
    return picture(width, height, pixels(0, 0, width, height, data));
}

/** The same people in any frame: w x h with the head at (x, y). */
export const person = ({ w, h, x, y, scale, ...look }) =>
    picture(w, h, framed(look, w, h, x, y, scale));

/** Of the second drawing, what isn't as in the first one: a layer that turns the one into the other. */
export function change(before, after, [left, top, width, height]) {
    const data = Buffer.alloc(width * height * 4);
    for (let y = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
            const from = ((y + top) * before.width + x + left) * 4,
                at = (y * width + x) * 4;
            const by = Math.max(...[0, 1, 2].map((k) => Math.abs(after.data[from + k] - before.data[from + k])));
            after.data.copy(data, at, from, from + 3);
            data[at + 3] = Math.min(after.data[from + 3], 30 * by);
        }
    }
    return pixels(0, 0, width, height, data);
}

/** The closed lids of a full body. */
export function lids(look) {
    const [still, blinking] = [{}, { blinks: true }].map((more) => render(fullBody({ ...look, ...more })));
    return picture(still.width, still.height, change(still, blinking, [0, 0, still.width, still.height]));
}

// An open mouth stays as it is, since his beard hangs from it.
const withMouth = (look, mouth) => (mouthOf(look).open ? {} : { mouth });
const moods = [
    (look) => ({ brow: look.woman ? 'wing' : 'fierce', eyes: 'glare', ...withMouth(look, 'frown') }),
    (look) => ({ brow: 'arched', eyes: 'smiling', ...withMouth(look, 'smile') }),
    (look) => ({ brow: 'worried', eyes: 'weary', ...withMouth(look, 'frown') }),
];

/**
 * What changes in the face of a half-length, side by side: his lids as they close, his mouth as he speaks, and how he looks when he is
 * angry, amused or sad.
 */
export function moves(look) {
    const size = 160,
        face = [88, 78, size, size];
    const draw = look.w ? person : halfLength;
    const changes = [{ blinks: true }, { speaks: true }, ...moods.map((mood) => mood(look))];
    const [still, ...moved] = [{}, ...changes].map((more) => render(draw({ ...look, ...more })));
    const layers = moved.map((drawn, n) => group(change(still, drawn, face), { transform: `translate(${n * size} 0)` }));
    return picture(moved.length * size, size, layers);
}
