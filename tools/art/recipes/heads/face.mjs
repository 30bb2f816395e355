// Ears, and what is drawn on the skin of a face: nostrils, scars and paint.

import { mix } from '../../lib/palette.mjs';
import { linear, path } from '../../lib/svg.mjs';
import { between, ink } from '../heroes-brush.mjs';
import { liner } from './eyes.mjs';
import { noseOf } from './relief.mjs';

export function ear({ look, w, shape, pen, skin: { light, mid, dark } }) {
    const long = look.ears === 'long' ? 13 : 0,
        out = { large: 5, long: 2, small: -2 }[look.ears] ?? 0;
    return [
        path(
            shape([
                [-w + 1, -4, -4], [-w - 5 - out, -9 - out * 0.6, -8], [-w - 8 - out, 0, -8], [-w - 6 - out * 0.4, 12 + long, -6],
                [-w - 1, 18 + long, -4], [-w + 2, 12, -3],
            ]),
            { fill: linear([light, mid, mix(mid, dark, 0.5)]), stroke: mix(dark, ink, 0.5), strokeWidth: 1.3 },
        ),
        pen([[-w - 1, -3, -6], [-w - 5 - out, 0, -7], [-w - 3, 9, -6]], 2, { colour: dark }),
    ];
}

/** The lines beside and under the nose, which a small picture needs. */
export function nostrils({ look, woman, skinPen, skin: { dark } }) {
    const { end, wide, ball, wings, droop, bent } = noseOf(look),
        colour = mix(dark, ink, 0.6),
        tip = end + 3.8 + droop;
    const open = look.nose === 'snub' ? 1.2 : 0; // one looks into it
    return [
        // the ridge, on the side away from the sun
        skinPen([[wide + 1.6, -3], [wide + 1.2 + bent, end * 0.45], [ball + 0.6, end - 4]], woman ? 0.9 : 1.6, {
            colour,
            opacity: woman ? 0.45 : 0.8,
        }),
        [-1, 1].map((d) => [
            skinPen(
                [[d * (wings + 0.8), end - 2], [d * (wings + 1.6), end + 1.4], [d * (wings - 0.6), end + 3.4]],
                woman ? 1 : 1.7,
                { colour, opacity: woman ? 0.6 : 0.9 },
            ),
            skinPen(
                [[d * (wings - 0.8), end + 3.2], [d * wings * 0.5, end + 2.4], [d * 1.6, tip - 0.4]],
                (woman ? 1.3 : 2) + open,
                { colour },
            ),
        ]),
        !woman && skinPen([[-ball * 0.6, tip - 0.8], [0, tip + 0.4], [ball * 0.6, tip - 0.8]], 1.5, { colour, opacity: 0.85 }),
    ];
}

const scars = {
    cheek: [[[-27, 6], [-19, 16], [-13, 29]]],
    eye: [[[-21, -22], [-17, -6], [-15.5, 8], [-18, 24]]],
    brow: [[[12, -24], [16, -12], [21, -4]]],
    lip: [[[5, 25], [7, 32], [5.5, 42]]],
    claws: [[[-29, -4], [-21, 9], [-17, 26]], [[-23, -8], [-15, 8], [-11, 25]], [[-31, 6], [-26, 16], [-23, 30]]],
    cross: [[[-28, 8], [-19, 16], [-12, 26]], [[-13, 9], [-19, 17], [-26, 26]]],
};
const scarred = (kind, { skinPen }) =>
    scars[kind].map((line) => [
        skinPen(line, 3.4, { colour: '#f4b8a0', opacity: 0.7, ends: 0.4 }),
        skinPen(line, 1.9, { colour: '#97301f', ends: 0.3 }),
        line.length === 3 && // it has been sewn
            [0.64, 0.32].map((t, i) => {
                const [x, y] = between(line[i], line[i + 1], t);
                return skinPen([[x - 2.6, y + 1.2], [x + 2.6, y - 1.2]], 1, { colour: '#7c2418' });
            }),
    ]);

export function marks(who) {
    const { look, skinShape, skinPen } = who;
    return [
        look.scar && [look.scar].flat().map((kind) => scarred(kind, who)),
        look.paint &&
            [1, -1].map((d) => [
                skinPen([[d * 12, 13], [d * 24, 10]], 3, { colour: look.paint }),
                skinPen([[d * 13, 18], [d * 23, 16]], 2.4, { colour: look.paint }),
            ]),
        look.liner && liner(who),
        look.forehead && path(skinShape([[0, -25], [2.6, -20], [0, -15], [-2.6, -20]]), { fill: '#c62c2c' }),
    ];
}
