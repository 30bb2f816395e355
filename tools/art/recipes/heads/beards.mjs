// Beards: rows of hairs that fall from the chin, and a moustache.

import { darker, lighter } from '../../lib/palette.mjs';
import { group } from '../../lib/svg.mjs';
import { strands } from '../heroes-brush.mjs';

const shades = ({ beardColour: colour, age }) => [
    darker(colour, 0.45),
    colour,
    lighter(colour, age > 2 || colour > '#8' ? 0.35 : 0.16),
];

// Roots [x, y, length] between two places of the chin at height y; the outer ones lie higher by `drop`.
const row = (from, to, y, count, drop = 0) =>
    Array.from({ length: count }, (_, i) => {
        const t = i / (count - 1);
        return [from + (to - from) * t, y - drop * ((t - 0.5) * 2) ** 2, 1 - 0.55 * Math.abs(t - 0.5) * 2];
    });

function fall(who, roots, length, spread, thin = 2, curl = 3) {
    const { onJaw: at, broad, random } = who;
    return shades(who).map((fill, layer) => {
        const hairs = roots.map(([rootX, rootY, share], i) => {
            const reach = length * share * random(0.86, 1.06);
            const [x, y] = at(rootX + random(-1.4, 1.4), rootY);
            const way = (rootX / 20) * spread;
            const points = [
                [x, y],
                [x + way * 0.45 + random(-1, 1), y + reach * 0.4],
                [x + way + Math.sin(i * 1.9) * curl, y + reach * 0.75],
                [x + way * 0.8 + random(-2, 2), y + reach],
            ];
            return [points, thin * broad * (layer === 2 ? 0.4 : 1.25)];
        });
        return strands(hairs, { fill });
    });
}

// Moves with the corners of the mouth.
function moustache(who, length, droop, width = 3) {
    const [, colour, light] = shades(who),
        { left, right } = who.mouth,
        root = 26.6 + (who.noseEnd - 23) * 0.6;
    return [1, -1].map((d) => {
        const low = droop - (d > 0 ? right : left) * 1.1;
        return [
            who.pen(
                [
                    [d * 1.2, root + 0.4], [d * 7, root + 1.8], [d * 12, root + 4.4 + low * 0.25],
                    [d * (12 + length * 0.45), root + 4.4 + low],
                ],
                width,
                { colour, press: 0.35 },
            ),
            who.pen(
                [
                    [d * 1.5, root - 0.1], [d * 7, root + 1], [d * 12, root + 3.4 + low * 0.22],
                    [d * (11 + length * 0.4), root + 3.4 + low * 0.8],
                ],
                width * 0.3,
                { colour: light, press: 0.35 },
            ),
        ];
    });
}

const beards = {
    stubble: () => [], // lies in the colour of the skin
    thin: (who) => [moustache(who, 6, 6, 2.4), fall(who, row(-3.5, 3.5, 43, 5), 17, 1, 1.6, 1)],
    wise: (who) => [moustache(who, 8, 17, 2.6), fall(who, row(-6, 6, 44, 10), 42, 3, 1.8, 2)],
    goatee: (who) => [moustache(who, 7, 4, 3.6), fall(who, row(-8, 8, 43, 12), 20, 0, 2.4, 1)],
    curled: (who) => [moustache(who, 13, -4, 3.6), fall(who, row(-6, 6, 43, 9), 18, 0, 2.2, 1)],
    short: (who) => [fall(who, row(-25, 22, 41, 24, 14), 13, 2, 3, 0.5), moustache(who, 7, 5, 4.2)],
    full: (who) => [
        fall(who, row(-29, 26, 40, 30, 17), 24, 5, 3.2, 1),
        fall(who, row(-13, 13, 42, 16), 24, 2, 2.6, 1),
        moustache(who, 9, 7, 5),
    ],
    wild: (who) => [
        fall(who, row(-32, 29, 41, 44, 24), 36, 15, 3.4, 5),
        fall(who, row(-15, 15, 41, 20), 40, 10, 3.2, 4),
        moustache(who, 15, -1, 7),
    ],
    long: (who) => [
        fall(who, row(-29, 26, 40, 34, 19), 78, -4, 3.4, 3),
        fall(who, row(-15, 15, 42, 28), 116, 8, 3, 5),
        moustache(who, 10, 44, 4.4),
    ],
    sage: (who) => [
        fall(who, row(-20, 19, 42, 24, 8), 66, 0, 2.8, 3),
        fall(who, row(-9, 9, 43, 14), 92, 3, 3, 1),
        moustache(who, 9, 30, 3.4),
    ],
};

export const beard = (who, kind = 'none') => kind !== 'none' && group(beards[kind](who));
