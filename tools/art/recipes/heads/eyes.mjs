// Eyes and brows. `d` is the side: 1 or -1.

import { lighter, mix } from '../../lib/palette.mjs';
import { blur, circle, clip, group, linear, path, radial } from '../../lib/svg.mjs';
import { along, ink, strands, stroke } from '../heroes-brush.mjs';
import { inked } from './sitter.mjs';

// How high the inner corner, the upper lid, the outer corner and the lower lid are; how large the eye and its iris are, how heavy
// the upper lid hangs, and how puffed it is below.
const lids = {
    calm: [4, 0, 1.5, 6.2, 1.12, 3.4, 1, 0],
    sharp: [5.8, 1, -1.6, 5.2, 1.14, 3.2, 1, 0],
    glare: [7.2, 2, -1.6, 6.6, 1.24, 2.5, 1.2, 0.6],
    round: [4, -4.4, 2.5, 9.4, 1.16, 2.9, 0.6, 0],
    small: [4, -0.6, 3.4, 6.4, 0.84, 3.2, 1, 0.5],
    narrow: [4.2, 2.4, 1.4, 5, 1.2, 3.2, 1.6, 0],
    kind: [3.6, 0, 4.6, 5.8, 1.12, 3.5, 1.3, 0.5],
    merry: [5.6, -0.6, 5.4, 3.6, 1.2, 3.3, 1, 1],
    smiling: [5.6, -0.6, 5.4, 3.6, 1.2, 3.3, 1, 1], // as merry ones, without the lines
    weary: [3, 2.2, 5.8, 7.6, 1.2, 3.3, 2.6, 1.6],
    hooded: [4.2, 2.8, 2.8, 7, 1.2, 3.2, 3, 0.8],
    sad: [2.4, 0, 5.4, 6.8, 1.14, 3.6, 1.2, 0.4],
    lady: [5, -2.2, 0.6, 7.2, 1.12, 4.2, 0.8, 0],
    doe: [4, -4, 2.8, 8.6, 1.12, 4.7, 0.6, 0],
    fox: [6.6, 0, -2.6, 5.6, 1.16, 3.7, 1, 0],
    dreamy: [4.4, 1.6, 3, 7.6, 1.14, 4.2, 2.2, 0],
};
// How high a brow begins, its middle and its end, and how thick it is.
const brows = {
    calm: [-5.5, -10, -8, 3.4],
    fierce: [-0.5, -10, -14, 5.8],
    raging: [2.5, -9, -18, 7.6],
    pained: [-17, -12, -3, 5],
    stern: [-2.5, -7, -9.5, 4.6],
    thick: [-4.5, -10.5, -8.5, 6.4],
    flat: [-6, -7.5, -6.5, 4.8],
    thin: [-5.5, -10.5, -8.5, 1.9],
    arched: [-5, -15, -8.5, 2.8],
    worried: [-12, -10.5, -4, 3.4],
    raised: [-9.5, -16, -11, 3.4],
    lady: [-7, -12, -8.5, 1.9],
    wing: [-4, -11, -14, 2.2],
    bushy: [-4, -10, -2, 7.6],
};
const oneOf = (kinds, kind, woman) => kinds[kind ?? (woman ? 'lady' : 'calm')];

const patch = (d, { at, shape }) => [
    path(
        shape([[d * 5, -6], [d * 15, -9], [d * 26, -5], [d * 25, 8], [d * 15, 12], [d * 7, 9]]),
        inked(linear(['#4a4340', '#14100f']), 1.2),
    ),
    stroke([at(d * 24, -4), at(d * 34, -16, 4)], 2.6, { ends: 1 }),
    stroke([at(d * 7, -5), at(-d * 12, -22), at(-d * 30, -34, 8)], 2.6, { ends: 1 }),
];

function eyeball(d, { look: { eyes, iris = '#2b1a12', gaze = [0.8, 0] }, woman, at, shape, pen }) {
    const [inner, top, outer, low, , wide] = oneOf(lids, eyes, woman);
    const open = shape([[d * 8, inner], [d * 12, top + 0.8], [d * 17, top], [d * 22.5, outer], [d * 17, low], [d * 12, low]]);
    const [x, y] = at(d * 15.4 + gaze[0], (top + low) / 2 - 0.2 + gaze[1]);
    return [
        path(open, { fill: '#f7efe2' }),
        group(
            [
                circle(x, y, wide, { fill: radial([mix(iris, '#000000', 0.6), iris, mix(iris, '#000000', 0.35)]) }),
                circle(x - 1.2, y - 1.3, 1.25, { fill: '#fff' }),
                circle(x + 1.2, y + 1.4, 0.6, { fill: '#fff', opacity: 0.55 }),
                pen([[d * 7, inner], [d * 13, top + 0.4], [d * 18, top + 0.4], [d * 24.5, outer]], 4.6, {
                    colour: '#3a2430',
                    opacity: 0.42,
                    ends: 0.6,
                }),
            ],
            { clipPath: clip(path(open)) },
        ),
    ];
}

function eyelids(d, { look, woman, age, pen, skin: { light, mid, dark } }) {
    const [inner, top, outer, low, , , heavy, puffed] = oneOf(lids, look.eyes, woman);
    const old = Math.max(puffed, age > 1.5 ? 0.6 : 0),
        fold = top - 1.4 - heavy * 1.3;
    return [
        // the lid itself, and the fold above it
        pen(
            [[d * 7.5, inner - 1], [d * 12, top - heavy * 0.7], [d * 17, top - heavy * 0.8], [d * 23.6, outer - 1.2]],
            1.6 + heavy * 1.5,
            { colour: mix(light, mid, woman ? 0.3 : 0.55), ends: 0.3 },
        ),
        pen(
            [[d * 8, inner - 2 - heavy * 0.4], [d * 13, fold], [d * 18, fold - 0.4], [d * 24.4, outer - 2]],
            1.3,
            { colour: mix(dark, ink, 0.3), opacity: 0.8 },
        ),
        pen(
            [
                [d * 7, inner + 0.6], [d * 12, top + 0.4], [d * 17, top - 0.5],
                [d * (woman ? 24.3 : 23), outer - (woman ? 1.8 : 0)],
            ],
            woman ? 2.9 : 2.6,
            { press: 0.62 },
        ),
        pen([[d * 9, low - 0.6], [d * 15, low + 0.4], [d * 22, outer + 1]], 0.9, { opacity: 0.65 }),
        old > 0 && [
            pen([[d * 8.5, low + 2], [d * 15, low + 3.4 + old], [d * 21.5, low + 1]], 1.2 + old, {
                colour: mix(light, mid, 0.35),
                opacity: 0.8,
            }),
            pen([[d * 8.5, low + 3], [d * 14.5, low + 4.8 + old * 1.3], [d * 21.5, low + 2.4]], 1.2, {
                colour: dark,
                opacity: 0.85,
            }),
        ],
        look.eyes === 'merry' && // crow's feet
            [-1, 1.4, 4].map((y) => pen([[d * 24, 2.5 + y * 0.5], [d * 27.5, 1 + y * 1.5]], 1.1, { colour: dark })),
    ];
}

const closed = (d, { look, woman, shape, pen, skin: { light, mid } }) => {
    const [inner, top, outer, low] = oneOf(lids, look.eyes, woman);
    return [
        path(shape([[d * 7, inner], [d * 12, top - 1], [d * 17, top - 1], [d * 24, outer], [d * 17, low], [d * 12, low]]), {
            fill: mix(light, mid, 0.6),
            opacity: 0.7,
        }),
        pen([[d * 7, inner + 0.6], [d * 12, low - 0.4], [d * 17, low], [d * 24.3, outer + 0.8]], 2.4, { press: 0.6 }),
    ];
};

export function eye(d, who) {
    const [x, y] = who.at(d * 15, 3),
        large = oneOf(lids, who.look.eyes, who.woman)[4] * (who.look.near ? 1.22 : 1.14); // to be met on small pictures
    return group(who.look.patch === d ? patch(d, who) : who.look.blinks ? closed(d, who) : [eyeball(d, who), eyelids(d, who)], {
        transform: `translate(${x + d * who.apart} ${y}) scale(${large}) translate(${-x} ${-y})`,
    });
}

/** Colour round the eyes that runs out towards the temples. */
export function liner({ look, woman, shape }) {
    const [inner, top, outer, low] = oneOf(lids, look.eyes, woman);
    return [1, -1].map((d) =>
        path(
            shape([
                [d * 7, inner + 1], [d * 14, top - 4], [d * 24, outer - 7], [d * 34, outer - 17, 12], [d * 29, outer - 1, 16],
                [d * 22, outer + 4], [d * 14, low],
            ]),
            { fill: linear([lighter(look.liner, 0.15), look.liner]), opacity: 0.85, filter: blur(0.7) },
        ),
    );
}

export function eyebrow(d, { look, apart, woman, age, hair, beardColour, turned, pen }) {
    const [begin, middle, end, thick] = oneOf(brows, look.brow, woman);
    const colour = look.browColour ?? (age > 2 ? beardColour : hair);
    const lifted = look.doubt === d ? 4 : 0; // one brow higher: he doesn't believe a word
    const line = [
        [5.5, begin - lifted * 0.4], [14, middle - lifted * 1.2], [21, (middle + end) / 2 + 0.6 - lifted * 1.2],
        [27, end - lifted * 0.4],
    ].map(([x, y]) => [d * (x + apart), y]);
    const hairs = along(line, 4)
        .slice(0, -3)
        .map(([x, y]) => [turned([[x, y + thick * 0.3], [x + d * 2.6, y - thick * 0.62]]), 1.1]);
    return [pen(line, thick, { colour, press: 0.32 }), thick > 3 && !woman && strands(hairs, { fill: lighter(colour, 0.14) })];
}
