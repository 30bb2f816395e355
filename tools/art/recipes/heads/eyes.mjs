// Eyes and brows. `d` is the side: 1 or -1.

import { lighter, mix } from '../../lib/palette.mjs';
import { blur, circle, clip, group, linear, path, radial } from '../../lib/svg.mjs';
import { strands, stroke } from '../heroes-brush.mjs';
import { inked } from './sitter.mjs';

// How high the inner corner, the upper lid, the outer corner and the lower lid are.
const lids = {
    calm: [4, 0, 1.5, 6.2],
    sharp: [5, 0.8, -0.8, 5.6],
    round: [4, -3.2, 2.5, 8.2],
    narrow: [4.4, 2, 1.6, 5.4],
    kind: [3.6, 0.2, 4, 6.2],
    sad: [3, 0, 4.6, 6.4],
    lady: [5, -2.2, 0.6, 7.2],
};
// How high a brow begins, its middle and its end, and how thick it is.
const brows = {
    calm: [-5.5, -10, -8, 3.4],
    fierce: [-2, -11, -12.5, 5.6],
    thick: [-4.5, -10.5, -8.5, 6.2],
    thin: [-6.5, -10.5, -8, 2],
    worried: [-10, -10.5, -5.5, 3.2],
    raised: [-8.5, -14, -10, 3.2],
    lady: [-7, -12, -8.5, 1.9],
    bushy: [-4, -10, -3, 7],
};
const oneOf = (kinds, kind = 'calm', woman) => kinds[kind === 'calm' && woman ? 'lady' : kind];

const patch = (d, { at, shape }) => [
    path(
        shape([[d * 5, -6], [d * 15, -9], [d * 26, -5], [d * 25, 8], [d * 15, 12], [d * 7, 9]]),
        inked(linear(['#4a4340', '#14100f']), 1.2),
    ),
    stroke([at(d * 24, -4), at(d * 34, -16, 4)], 2.6, { ends: 1 }),
    stroke([at(d * 7, -5), at(-d * 12, -22), at(-d * 30, -34, 8)], 2.6, { ends: 1 }),
];

function eyeball(d, { look: { eyes, iris = '#2b1a12' }, woman, at, shape, pen }) {
    const [inner, top, outer, low] = oneOf(lids, eyes, woman);
    const open = shape([[d * 8, inner], [d * 12, top + 0.8], [d * 17, top], [d * 22.5, outer], [d * 17, low], [d * 12, low]]);
    const [x, y] = at(d * 15.4 + 0.8, (top + low) / 2 - 0.2);
    return [
        path(open, { fill: '#f7efe2' }),
        group(
            [
                circle(x, y, woman ? 4.1 : 3.3, { fill: radial([mix(iris, '#000000', 0.6), iris, mix(iris, '#000000', 0.35)]) }),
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

function eyelids(d, { look, woman, age, pen, skin: { dark } }) {
    const [inner, top, outer, low] = oneOf(lids, look.eyes, woman);
    return [
        pen(
            [[d * 7, inner + 0.6], [d * 12, top + 0.4], [d * 17, top - 0.5], [d * 24.3, outer - (woman ? 1.6 : 0)]],
            woman ? 2.9 : 2.6,
            { press: 0.62 },
        ),
        pen([[d * 9, low - 0.6], [d * 15, low + 0.4], [d * 22, outer + 1]], 0.9, { opacity: 0.65 }),
        pen([[d * 9, top - 1.6], [d * 16, top - 3.6], [d * 23.5, outer - 3]], 0.9, { colour: dark, opacity: 0.8 }),
        age > 1.5 && pen([[d * 9, low + 3.2], [d * 15, low + 4.4], [d * 21, low + 2.6]], 1, { colour: dark, opacity: 0.8 }),
    ];
}

export function eye(d, who) {
    const [x, y] = who.at(d * 15, 3); // large enough to be met on a small portrait
    const large = who.woman ? 1.12 : 1.2;
    return group(who.look.patch === d ? patch(d, who) : [eyeball(d, who), eyelids(d, who)], {
        transform: `translate(${x} ${y}) scale(${large}) translate(${-x} ${-y})`,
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

export function eyebrow(d, { look, woman, age, hair, beardColour, turned, pen }) {
    const [begin, middle, end, thick] = oneOf(brows, look.brow, woman);
    const colour = look.browColour ?? (age > 2 ? beardColour : hair);
    const lifted = look.doubt === d ? 4 : 0; // one brow higher: he doesn't believe a word
    const bristle = (_, i) => {
        const t = i / 7;
        const x = d * (7 + t * 16),
            y = begin + (middle - begin) * Math.min(1, t * 1.8) + (t > 0.55 ? (end - middle) * (t - 0.55) : 0);
        return [turned([[x, y + 1], [x + d * 3, y - thick * 0.75]]), 1];
    };
    return [
        pen(
            [
                [d * 5.5, begin - lifted * 0.4], [d * 14, middle - lifted * 1.2],
                [d * 21, (middle + end) / 2 + 0.6 - lifted * 1.2], [d * 27, end - lifted * 0.4],
            ],
            thick,
            { colour, press: 0.32 },
        ),
        thick > 3 && !lifted && strands(Array.from({ length: 8 }, bristle), { fill: lighter(colour, 0.12) }),
    ];
}
