// What lies beside a campaign's road where no army stands and no great place is: farms, copses, ponds, rocks and shrines.

import { darker, lighter, mix } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path } from '../../lib/svg.mjs';
import { plain, rock, thatch, tree } from '../buildings-parts.mjs';
import { between, chance } from '../heroes-brush.mjs';
import { scatter } from '../land.mjs';
import { blaze, cottage, field, folk, foreign, pavilion, reeds, smoke, war } from './sights.mjs';

/** Half the room that each needs. */
export const room = [74, 44];

/** Places that are `wide` enough for one where `free(x, y)`, and others that are only `flat`: armies may stand there. */
export function roomBeside(w, h, map, land, free, bare) {
    const [far, deep] = room;
    const isWide = (x, y) => [-1, -0.5, 0, 0.5, 1].every((a) => [-1, 0, 0.9].every((b) => free(x + a * far, y + b * deep)));
    const isLevel = (x, y) =>
        land.trodden(x, y) > 5 &&
        land.wet(x, y) > 16 &&
        land.slope(x, y) < 0.3 &&
        Math.abs((land.lift(x, y) ?? 0) - y) < 14 &&
        !bare.some(([left, top, wide, tall]) => x > left && x < left + wide && y > top && y < top + tall);
    const isFlat = (x, y) => [-1, -0.5, 0, 0.5, 1].every((a) => [-1, 0, 1].every((b) => isLevel(x + a * 70, y + b * 32)));
    const apart = (spots, least) =>
        spots.reduce((chosen, [x, y]) => (chosen.some(([a, b]) => Math.hypot(a - x, (b - y) * 1.5) < least) ? chosen : [...chosen, [x, y]]), []);
    const wide = apart(scatter(w, h, 5000, isWide, map + 50), 170);
    const isOutside = (x, y) => !wide.some(([a, b]) => Math.hypot(a - x, b - y) < 120);
    return { wide, flat: apart(scatter(w, h, 5000, (x, y) => isFlat(x, y) && isOutside(x, y), map + 60), 150) };
}

const trees = (x, y, places, kinds) =>
    places
        .sort((a, b) => a[1] - b[1])
        .map(([a, b, size], i) => tree(x + a, y + b, size, kinds[(i + Math.round(x)) % kinds.length]));

const trampled = { soil: '#6e5236', grain: ['#a08a54', '#5e4a30'], tall: 5 };

const sights = {
    farm: (x, y, { kinds, foe, random }) => {
        const side = random() > 0.5 ? 1 : -1;
        const at = (a, b) => [x + side * a, y + b];
        const corners = [at(-66, -16), at(6, -22), at(12, 30), at(-74, 34)];
        const [roofX, roofY] = at(42, -14);
        return [
            trees(x, y, [[side * 62, -18, 38]], kinds),
            field(side > 0 ? corners : [corners[1], corners[0], corners[3], corners[2]], war(trampled, {})),
            cottage(...at(40, 6), 42, random() > 0.5 ? thatch : plain, { burnt: true }),
            blaze([[roofX, roofY, 12]]),
            foreign(...at(-26, 14), 54, foe),
            war('', [smoke(...at(48, -26), 62, { colour: '#f4eee4', opacity: 0.5, hearth: true }), folk([at(-40, 12), at(-8, 24), at(62, 16)])]),
        ];
    },
    copse: (x, y, { kinds, random }) =>
        trees(
            x,
            y,
            Array.from({ length: 11 }, (_, i) => [Math.cos(i * 2.4) * 17 * Math.sqrt(i), Math.sin(i * 2.4) * 9.5 * Math.sqrt(i) + 8, random(34, 50)]),
            kinds,
        ),
    pond: (x, y, { kinds, foe, water = '#5fa3b4' }) => [
        ellipse(x, y + 2, 62, 25, { fill: '#d6c391', stroke: darker('#d6c391', 0.5), strokeWidth: 1.4 }),
        ellipse(x, y + 3, 57, 21, { fill: linear([lighter(water, 0.3), water]) }),
        [[-20, -4, 18], [14, 6, 24], [-6, 12, 14]].map(([a, b, w]) => ellipse(x + a, y + b, w, 1.3, { fill: '#eef8f6', opacity: 0.6 })),
        trees(x, y, [[-56, -10, 44], [50, -14, 40]], kinds),
        reeds([[x - 50, y + 20, 34], [x + 22, y + 22, 26]]),
        foreign(x + 4, y + 32, 50, foe),
        war('', folk([[x - 8, y + 32], [x + 64, y + 14]])),
    ],
    rocks: (x, y, { kinds, stone }) => [
        rock(x - 26, y - 4, 56, 52, { colour: stone }),
        trees(x, y, [[10, -12, 50], [-58, 6, 34]], kinds),
        rock(x + 24, y + 8, 44, 34, { colour: stone }),
        rock(x - 10, y + 18, 24, 16, { colour: stone }),
    ],
    shrine: (x, y, { kinds, foe }) => [
        trees(x, y, [[-46, -8, 46], [46, -10, 42]], kinds),
        pavilion(x, y + 14, 52, plain, { tiers: 1, h: 22, rise: 22 }),
        blaze([[x - 14, y - 12, 11], [x + 18, y - 18, 9]]),
        trees(x, y, [[-56, 18, 30], [54, 20, 30]], kinds),
        foreign(x - 34, y + 26, 54, foe),
        war('', folk([[x - 24, y + 28], [x + 4, y + 32], [x + 30, y + 26]])),
    ],
};

/** The sights called `names` in turn, each on one of the places, as [y, shapes]. `look`: kinds of trees, water, stone, the foe's colour. */
export const country = (places, names, look) =>
    places.map(([x, y], i) => [y + 14, sights[names[i % names.length]](x, y, { ...look, random: chance(Math.round(x * 3 + y)) })]);

/**
 * Flat land between the bends of a road, over which armies may stand: parcels with their furrows, or meadows in flower. In the war
 * nobody tills them, and arrows lie where the flowers were. Those who come home work where it `isSeen(x, y)`.
 */
export function meadows(places, ground, isFarmed, isSeen) {
    const soils = war(['#7a5a3c', '#5e4630', '#84684a', '#6c5238'], ['#e8bc48', '#5c8c38', '#9c6c3c', '#c4d060']).map((crop) => mix(ground, crop, 0.5));
    return places.map(([x, y], i) => {
        const random = chance(Math.round(x * 5 + y));
        const workers = war('', folk([[x - 34, y - 4], [x + 20, y + 20], [x + 44, y - 8]].filter(([a, b]) => isSeen(a, b)).slice(0, 2)));
        if (!isFarmed || i % 3 === 2) return war(arrows(x, y, random), [flowers(x, y, random, ['#fbf6e0', '#f4d04c', '#e88aa4'][Math.floor(random(0, 2.99))]), workers]);
        const lean = random(-9, 9);
        const ditch = [[x - 57 + lean, y], [x + 54 + lean, y + lean * 0.6]]; // it waters all four
        const channel = `M${ditch.map((point) => point.join(' ')).join('L')}`;
        const parcels = [0, 1, 2, 3].map((k) => {
            const [column, row] = [k % 2, k > 1 ? 1 : 0];
            const [a, b] = [x - 56 + column * 57 + row * lean, y - 25 + row * 26 + column * lean * 0.3];
            const corners = [[a, b], [a + 53, b + lean * 0.3], [a + 53 + lean, b + 23 + lean * 0.3], [a + lean, b + 23]];
            const soil = soils[(k + i) % soils.length];
            const rows = [0.2, 0.4, 0.6, 0.8].map((t) => [between(corners[0], corners[3], t), between(corners[1], corners[2], t)]);
            return [
                path(`M${corners.map((point) => point.join(' ')).join('L')}Z`, { fill: soil, stroke: darker(soil, 0.45), strokeWidth: 1.4, strokeLinejoin: 'round', opacity: 0.7 }),
                path(rows.map(([from, to]) => `M${from.join(' ')}L${to.join(' ')}`).join(''), { stroke: darker(soil, 0.35), strokeWidth: 1.6, opacity: 0.5 }),
            ];
        });
        const water = war('#a08a64', '#6fa3a8');
        return [parcels, path(channel, { stroke: '#4a3a20', strokeWidth: 4, opacity: 0.5 }), path(channel, { stroke: water, strokeWidth: 2.2, opacity: 0.9 }), workers];
    });
}
const flowers = (x, y, random, colour) =>
    Array.from({ length: 26 }, (_, i) => {
        const [a, b] = [x + Math.cos(i * 2.4) * 11 * Math.sqrt(i), y + Math.sin(i * 2.4) * 5 * Math.sqrt(i)];
        return circle(a, b, random(1.7, 2.9), { fill: colour, stroke: '#4a3a20', strokeWidth: 0.5 });
    });
const arrows = (x, y, random) =>
    Array.from({ length: 11 }, (_, i) => {
        const [a, b, lean] = [x + Math.cos(i * 2.4) * 13 * Math.sqrt(i), y + Math.sin(i * 2.4) * 6 * Math.sqrt(i), random(3, 7)];
        const shaft = `M${a} ${b}l${lean} -10`;
        return [
            ellipse(a, b, 4, 1.6, { fill: '#1a120c', opacity: 0.35 }),
            path(shaft, { stroke: '#2a1a10', strokeWidth: 2.6, strokeLinecap: 'round' }),
            path(shaft, { stroke: '#b08a58', strokeWidth: 1.2, strokeLinecap: 'round' }),
            path(`M${a + lean * 0.7} ${b - 7}l${lean * 0.3} -4`, { stroke: i % 2 ? '#c8402c' : '#f4ecd8', strokeWidth: 2.8, strokeLinecap: 'round' }),
        ];
    });
