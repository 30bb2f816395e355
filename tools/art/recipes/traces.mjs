// What a battle leaves on its ground: arms of the fallen, torn banners, horses without riders; and the light that heals.

import { bronze, kingdoms, mix } from '../lib/palette.mjs';
import { ellipse, group, line, linear, path, picture, radial, rect } from '../lib/svg.mjs';
import { bow, cord, groundShadow, horse, polearm, seen, shield, sword } from './figures.mjs';
import { gallop } from './soldiers.mjs';

// The game dyes it.
const blue = '#2f62c4';

const arms = {
    sword: () => sword([0, 27, 0], [0.25, -1, 0], { long: 29, broad: 2.8 }),
    spear: () => polearm([0, 26, 0], [0.45, 1, 0], { back: 28, ahead: 14, tassel: '#7ea6ee' }),
    axe: () => polearm([0, 22, 0], [-0.4, 1, 0], { back: 22, ahead: 8, tip: 'greatAxe', thick: 2.4 }),
    bow: () => [bow([0, 4, 0], [0, 4, 0], { aim: [0.2, 0.25, 1], size: 20 }), cord([[-10, 1, 8], [14, 2, 9]], 1.4, '#d8c08a')],
    shield: () => shield([0, 5, 0], [0.15, 1, 0.5], { colour: blue, size: 13 }),
};

/** Arms that somebody has left there. */
export const leftArms = ({ what }) =>
    picture(56, 62, [
        groundShadow(28, 54, what === 'shield' || what === 'bow' ? 20 : 9, { opacity: 0.5 }),
        seen(arms[what](), { x: 28, y: 54, scale: 1, heading: 24, painted: true }),
    ]);

/** A shield that rolls away. */
export const rollingShield = () =>
    picture(34, 34, seen(shield([0, 0, 0], [0.3, 0, 1], { colour: blue, size: 13 }), { x: 17, y: 17, scale: 1, painted: true }));

/** A horse that has lost its rider. */
export const strayHorse = ({ frame }) =>
    picture(108, 86, [
        groundShadow(52, 78, 30, { opacity: 0.5 }),
        seen(horse({ coat: '#5a382a', mane: '#17100d', cloth: '#8a6a48' }, gallop[frame]).parts, {
            x: 52,
            y: 78,
            scale: 0.67,
            heading: 24,
            painted: true,
        }),
    ]);

const cloth = (colours) => ({
    fill: linear([colours.mid, mix(colours.dark, '#000000', 0.25)], 40),
    stroke: '#160b06',
    strokeWidth: 1.8,
    strokeLinejoin: 'round',
});

/** The banner of a troop that is no more, planted where it stood. */
export const lostBanner = () =>
    picture(76, 96, [
        ellipse(24, 89, 20, 5, { fill: radial([[0, '#000', 0.55], [1, '#000', 0]]) }),
        group(
            [
                line(24, 10, 24, 90, { stroke: '#160b06', strokeWidth: 6, strokeLinecap: 'round' }),
                line(24, 10, 24, 90, { stroke: bronze.mid, strokeWidth: 3, strokeLinecap: 'round' }),
                path(
                    'M26 14C38 10 48 19 66 14L60 22L67 29L55 33L62 42L48 41L50 52L40 45L33 56L26 50Z',
                    cloth(kingdoms[0]),
                ),
                path('M36 24L41 31L35 33Z', { fill: '#160b06' }),
            ],
            { transform: 'rotate(9 24 90)' },
        ),
    ]);

/** The small flag over a troop that is nearly beaten, in place of its own. */
export const tornFlag = () =>
    picture(44, 40, [
        line(5, 2, 5, 39, { stroke: '#160b06', strokeWidth: 5, strokeLinecap: 'round' }),
        line(5, 2, 5, 39, { stroke: bronze.mid, strokeWidth: 2.4, strokeLinecap: 'round' }),
        path('M7 4C16 1 24 7 37 4L31 10L39 15L29 18L36 25L25 24L27 33L17 27L12 34L7 29Z', cloth(kingdoms[0])),
    ]);

/** Light from above, on whoever is healed: it has no edges, and his face is seen in it. */
export const blessing = () =>
    picture(90, 190, [
        ellipse(45, 100, 42, 90, { fill: radial([[0, '#fff0a8', 0.34], [0.5, '#fff0a8', 0.16], [1, '#fff6c8', 0]]) }),
        ellipse(45, 180, 44, 9, { fill: radial([[0, '#f4ffd0', 0.9], [1, '#c8f08a', 0]]) }),
    ]);
