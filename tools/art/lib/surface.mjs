// What things are made of. A material covers a shape: `wood((look) => rect(0, 0, 100, 40, look))`.
// The shape is a function of its look, because a material lays it down more than once.

import { bronze, gold, iron, lacquer as red, parchment, wood as brown } from './palette.mjs';
import { element, filter, linear, radial } from './svg.mjs';

// Irregular marks in one colour, cut to the shape: the noise decides how strongly a spot is covered.
const marks = (frequency, colour, { octaves = 3, seed = 1, from = -0.6, strength = 2.2 } = {}) => {
    const [r, g, b] = [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16) / 255);
    return filter(
        [
            element('feTurbulence', { type: 'fractalNoise', baseFrequency: frequency, numOctaves: octaves, seed }),
            element('feColorMatrix', { values: `0 0 0 0 ${r} 0 0 0 0 ${g} 0 0 0 0 ${b} ${strength} 0 0 0 ${from}` }),
            element('feComposite', { in2: 'SourceAlpha', operator: 'in' }),
        ],
        0,
    );
};

/** Wood with its grain from left to right, or `upright`. */
export const wood = (shape, { colours = [brown.mid, brown.dark], upright = false, seed = 1, grain = 0.7 } = {}) => [
    shape({ fill: linear(colours) }),
    shape({
        fill: '#000',
        opacity: grain,
        filter: marks(upright ? '0.22 0.008' : '0.008 0.22', '#120803', { seed, from: -0.75, strength: 2 }),
    }),
    shape({
        fill: '#000',
        opacity: grain * 0.35,
        filter: marks(upright ? '0.5 0.02' : '0.02 0.5', '#d9a060', { seed: seed + 7, from: -1, strength: 2 }),
    }),
];

/** Lacquer: deep colour, smooth, with a soft light from above. */
export const lacquer = (shape, { colours = [red.mid, red.dark, red.deep], gleam = 0.14 } = {}) => [
    shape({ fill: linear(colours) }),
    gleam &&
        shape({
            fill: linear([
                [0, '#fff', gleam],
                [0.45, '#fff', gleam * 0.25],
                [0.5, '#fff', 0],
            ]),
        }),
];

/** Parchment with fibres, stains and darker edges. */
export const paper = (shape, { colours = [parchment.bright, parchment.light, parchment.mid], seed = 3, age = 1 } = {}) => [
    shape({ fill: radial(colours, { r: 0.75 }) }),
    shape({ fill: '#000', opacity: 0.35 * age, filter: marks('0.012 0.018', '#8a6230', { seed, from: -0.85, strength: 2 }) }),
    shape({
        fill: '#000',
        opacity: 0.22 * age,
        filter: marks('0.35 0.5', '#5b3d18', { seed: seed + 1, octaves: 2, from: -0.9, strength: 2 }),
    }),
];

/** Rough stone or plaster. */
export const stone = (shape, { colours = [iron.light, iron.mid], seed = 5, rough = 0.6 } = {}) => [
    shape({ fill: linear(colours) }),
    shape({ fill: '#000', opacity: rough, filter: marks('0.05 0.06', '#14120f', { seed, from: -0.8, strength: 1.9 }) }),
    shape({
        fill: '#000',
        opacity: rough * 0.5,
        filter: marks('0.3 0.3', '#ffffff', { seed: seed + 1, from: -1.1, strength: 2 }),
    }),
];

/** Clouds, smoke or any soft unevenness in one colour. */
export const mottled = (shape, colour, { size = 80, seed = 1, strength = 1.8, from = -0.7, opacity = 0.5 } = {}) =>
    shape({
        fill: '#000',
        opacity,
        filter: marks(`${(1 / size).toFixed(4)} ${(1.4 / size).toFixed(4)}`, colour, { seed, from, strength, octaves: 4 }),
    });

// Metals as paints: bands of light and dark as on polished metal.
const metal =
    (m) =>
    (angle = 90) =>
        linear(
            [
                [0, m.bright],
                [0.18, m.light],
                [0.45, m.mid],
                [0.55, m.dark],
                [0.8, m.mid],
                [1, m.light],
            ],
            angle,
        );

export const bronzed = metal(bronze);
export const gilded = metal(gold);
export const ironed = metal(iron);
export const metalled = (family, angle = 90) => metal(family)(angle);
