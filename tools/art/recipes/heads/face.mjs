// The face: skin, ears, nose and mouth, and what years and battles have drawn on it.

import { lighter, mix } from '../../lib/palette.mjs';
import { clip, group, linear, path } from '../../lib/svg.mjs';
import { ink } from '../heroes-brush.mjs';
import { liner } from './eyes.mjs';
import { soft, volume } from './sitter.mjs';

export function outline({ look, woman, fat, w, chin, shape }) {
    const jaw = (woman ? 0.82 : 1) * (look.jaw ?? 1);
    return shape([
        [-w, -22, -2], [-w - 0.5, 0, -2], [-w + 1 - fat, 20, 0], [-27 * jaw - fat * 4, 35 + fat * 2, 6],
        [-11 * jaw, chin, 24], [5 * jaw, chin + 0.6, 30], [15 * jaw + fat * 3, chin - 6 + fat * 2, 26],
        [25 * jaw + fat * 4, 30 + fat * 2, 18], [w - 3 + fat, 12, 15], [w - 5, 0, 13], [w - 3, -12, 10],
        [w - 3, -28, 4], [18, -46, 6], [-8, -50, 6], [-28, -40, 0],
    ]);
}

// On the side away from the light, in the eyes' hollows, beside the nose and under the lip.
const shadows = ({ woman, w, chin, shape, skin: { dark } }) => [
    soft(
        shape([[w + 6, -40, 10], [w - 12, -16, 14], [w - 15, 12, 22], [16, 34, 28], [6, chin + 6, 30], [w + 12, 60, 20]]),
        dark, 4, woman ? 0.4 : 0.62,
    ),
    soft(
        shape([[-w - 4, 8, 0], [-24, 18, 10], [-18, 34, 16], [-14, chin + 6, 18], [-w - 6, 50, 0]]),
        dark, 4.5, woman ? 0.22 : 0.42,
    ),
    [1, -1].map((d) => {
        const hollow = shape([[d * 7, -3], [d * 15, -7], [d * 25, -3], [d * 24, 6], [d * 15, 9], [d * 8, 7]]);
        return soft(hollow, dark, 2.2, woman ? 0.3 : 0.6);
    }),
    soft(shape([[4, -6, 36], [6, 8, 38], [9, 22, 38], [4, 25, 40], [0, 22, 44]]), dark, 1.6, woman ? 0.35 : 0.62),
    soft(shape([[-7, 39], [0, 41], [7, 39], [0, 43.5]]), dark, 1.4, 0.6),
];

const lights = ({ woman, shape, skin: { light } }) => [
    soft(shape([[-14, -34], [6, -36], [10, -22], [-12, -18]]), lighter(light, 0.55), 4, 0.75),
    soft(
        shape([[-25, 10], [-14, 11], [-14, 17], [-24, 17]]),
        woman ? '#ee8d80' : lighter(light, 0.3), 3, woman ? 0.5 : 0.55,
    ),
    soft(shape([[-2, -2, 40], [0.5, 0, 40], [1, 17, 46], [-2, 17, 46]]), '#fff6e6', 1.1, 0.75),
];

export function face(who) {
    const { look, woman, shape } = who,
        { light, mid, dark } = who.skin;
    const edge = outline(who);
    return [
        path(edge, {
            fill: linear([[0, light], [0.45, mix(light, mid, 0.55)], [1, mix(mid, dark, 0.25)]], 28),
            filter: volume(5, 3.2),
        }),
        group(
            [
                shadows(who),
                lights(who),
                look.gaunt &&
                    [1, -1].map((d) =>
                        soft(shape([[d * 30, 12], [d * 20, 17], [d * 13, 30], [d * 20, 38], [d * 27, 28]]), dark, 2.4, 0.6),
                    ),
                woman && soft(shape([[16, 11], [25, 10], [24, 17], [17, 17]]), '#ee8d80', 3, 0.5),
            ],
            { clipPath: clip(path(edge)) },
        ),
        path(edge, { fill: 'none', stroke: mix(dark, ink, 0.55), strokeWidth: 1.5 }),
    ];
}

export function ear({ look, w, shape, pen, skin: { mid, dark } }) {
    const long = look.ears ? 12 : 0;
    return [
        path(
            shape([
                [-w + 1, -4, -4], [-w - 6, -9, -8], [-w - 8, 0, -8], [-w - 6, 12 + long, -6], [-w - 1, 18 + long, -4],
                [-w + 2, 12, -3],
            ]),
            { fill: linear([mid, mix(mid, dark, 0.5)]), stroke: mix(dark, ink, 0.5), strokeWidth: 1.3 },
        ),
        pen([[-w - 1, -2, -6], [-w - 5, 1, -7], [-w - 3, 9, -6]], 1.6, { colour: dark }),
    ];
}

export function nose({ look: { nose: big = 1 }, woman, pen, skin: { dark } }) {
    return [
        pen([[6, 1, 30], [4.5, 9, 36], [5.5, 16, 39]], woman ? 0.9 : 1.5, {
            colour: mix(dark, ink, 0.35),
            opacity: woman ? 0.5 : 0.8,
        }),
        pen(
            [[-6.5 * big, 18, 36], [-7.5 * big, 21.5, 35], [-4, 23, 38], [0, 24, 43], [4, 23, 39], [7 * big, 21, 34]],
            woman ? 1.3 : 2,
            { colour: mix(dark, ink, 0.55) },
        ),
    ];
}

export function mouth({ look: { mood = 0, lips }, woman, shape, pen, skin: { mid } }) {
    const m = woman ? 7.5 : 10;
    return [
        woman || lips
            ? path(shape([[-m, 33], [-3, 30], [0, 31], [3, 30], [m, 33], [4, 37.5], [-4, 37.5]]), { fill: lips ?? '#c63f3a' })
            : path(shape([[-m + 2, 33], [0, 31], [m - 2, 33], [4, 37], [-4, 37]]), {
                  fill: mix(mid, '#a0453a', 0.55),
                  opacity: 0.85,
              }),
        pen(
            [[-m, 33 - mood * 2.4], [-4, 33 + mood * 0.5], [0, 32.6 + mood], [4, 33 + mood * 0.5], [m, 33 - mood * 2.4]],
            woman ? 1.2 : 1.9,
            { colour: '#45150f' },
        ),
        mood > 1 &&
            path(shape([[-m + 1, 32], [0, 34], [m - 1, 32], [5, 38.5], [-5, 38.5]]), {
                fill: '#fff6ea',
                stroke: '#45150f',
                strokeWidth: 1.3,
            }),
    ];
}

const wrinkles = ({ look, woman, age, pen, skin: { dark } }) => [
    age > 1.5 &&
        !woman && [
            pen([[-12, 21], [-15.5, 27], [-15, 33]], 1.5, { colour: dark }),
            pen([[12, 21], [14.5, 27], [14, 33]], 1.3, { colour: dark }),
        ],
    age > 1.8 && [-19, -24.5].map((y) => pen([[-15, y], [0, y - 1.6], [15, y]], 1.1, { colour: dark, opacity: 0.75 })),
    look.brow === 'fierce' && [
        pen([[-2.4, -4], [-2, -11]], 1.5, { colour: dark }),
        pen([[2.4, -4], [2, -11]], 1.3, { colour: dark }),
    ],
];

/** Wrinkles, scars and paint. */
export function marks(who) {
    const { look, shape, pen } = who;
    return [
        wrinkles(who),
        look.scar && [
            pen([[-24, -12], [-18, 6], [-15, 22]], 2.2, { colour: '#9c3a2c' }),
            pen([[-23, -2], [-16, -4]], 1.2, { colour: '#9c3a2c' }),
        ],
        look.paint &&
            [1, -1].map((d) => [
                pen([[d * 12, 13], [d * 24, 10]], 3, { colour: look.paint }),
                pen([[d * 13, 18], [d * 23, 16]], 2.4, { colour: look.paint }),
            ]),
        look.liner && liner(who),
        look.forehead && path(shape([[0, -25], [2.6, -20], [0, -15], [-2.6, -20]]), { fill: '#c62c2c' }),
    ];
}
