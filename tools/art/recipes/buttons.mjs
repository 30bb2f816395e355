// Buttons: a lacquered plate in a bronze rim, in the states "normal", "down" and "off".

import { bronze, darker, grey, iron, mix, silk } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { bronzed, ironed } from '../lib/surface.mjs';
import { chamfered, circle, hollow, linear, picture, radial, relief } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { thing } from './things.mjs';

export const faces = {
    red: ['#e2653f', '#aa351e', '#6a1c11'],
    blue: ['#5694c0', '#2a648f', '#16405f'],
    green: ['#58ac76', '#2a7049', '#134029'],
    brown: ['#8a6034', '#5a3a1d', '#33200f'],
    dark: [silk.mid, silk.dark, silk.deep],
};

/** The empty plate of a button; `h` includes the rim. */
export function plate(x, y, w, h, { face = 'red', state = 'normal', cut = 8, rim = 4 } = {}) {
    const colours = (faces[face] ?? face).map((colour) =>
        state === 'off' ? grey({ colour }).colour : state === 'down' ? darker(colour, 0.3) : colour,
    );
    const [light, mid, deep] = colours;
    const box = (inset, look) =>
        chamfered(x + inset, y + inset, w - 2 * inset, h - 2 * inset, Math.max(1, cut - inset * 0.6), look);
    return [
        box(0, { fill: '#0d0705' }),
        box(1, { fill: state === 'off' ? ironed() : bronzed(), filter: relief({ size: 1.1, height: 2.2, shine: 0.5 }) }),
        box(rim, { fill: '#0d0705' }),
        box(rim + 1, {
            fill: linear(state === 'down' ? [deep, mid, mix(mid, light, 0.3)] : [light, mid, deep]),
            filter: state === 'down' ? hollow({ dy: 3, blur: 3 }) : undefined,
        }),
        state !== 'down' &&
            chamfered(x + rim + 2.5, y + rim + 2, w - 2 * rim - 5, (h - 2 * rim) * 0.42, Math.max(1, cut - rim), {
                fill: linear([
                    [0, '#fff', 0.32],
                    [1, '#fff', 0.04],
                ]),
            }),
        box(rim + 2.5, {
            fill: 'none',
            stroke: mix(light, '#ffffff', 0.4),
            strokeWidth: 0.8,
            strokeOpacity: state === 'normal' ? 0.45 : 0.2,
        }),
    ];
}

// how a thing looks on a button
const worn = (state) => ({ light: state === 'down' ? 0.7 : 1, pale: state === 'off' });

/** A button for text; without `caption` the game writes its own text on it. */
export function button({ w = 150, h = 60, caption, holds, symbol, state = 'normal', size = 20, ...look }) {
    const sunk = state === 'down' ? 1.5 : 0;
    const ink = state === 'off' ? iron.bright : '#fff0c4';
    const pictured = holds || symbol;
    const left = pictured ? h * 0.7 : 13; // the caption's, which is large enough to be read on a phone
    const right = w - (pictured ? 12 : 13);
    return picture(w, h, [
        plate(0, 0, w, h, { state, ...look }),
        holds && thing(holds, caption ? h * 0.42 : w / 2, h / 2 + sunk, h * 0.52, worn(state)),
        symbol && icon(symbol, caption ? h * 0.42 : w / 2, h / 2 + sunk, h * (caption ? 0.47 : 0.56), { fill: ink, drop: { dy: 1.5, blur: 1 } }),
        caption &&
            text(caption, (left + right) / 2, h / 2 + sunk, size, {
                fill: ink,
                outline: '#1c0b06',
                outlineWidth: 1.2,
                fit: right - left,
            }),
    ]);
}

/** A round button with a symbol, or one that `holds` a thing. */
export function round({ d = 56, holds, symbol, face = 'red', state = 'normal', symbolSize = 0.52, turn = 0 }) {
    const r = d / 2;
    const [light, mid, deep] = faces[face].map((colour) =>
        state === 'off' ? grey({ colour }).colour : state === 'down' ? darker(colour, 0.3) : colour,
    );
    return picture(d, d, [
        circle(r, r, r - 0.5, { fill: '#0d0705' }),
        circle(r, r, r - 1.5, {
            fill: state === 'off' ? ironed() : bronzed(),
            filter: relief({ size: 1.2, height: 2.5, shine: 0.5 }),
        }),
        circle(r, r, r * 0.82, { fill: '#0d0705' }),
        circle(r, r, r * 0.82 - 1.2, {
            fill: radial([light, mid, deep], { cx: 0.5, cy: state === 'down' ? 0.75 : 0.25, r: 0.75 }),
            filter: state === 'down' ? hollow({ dy: 3 }) : undefined,
        }),
        holds && thing(holds, r, r + (state === 'down' ? 1 : 0), d * symbolSize, worn(state)),
        symbol &&
            icon(symbol, r, r + (state === 'down' ? 1 : 0), d * symbolSize, {
                fill: state === 'off' ? iron.light : linear(['#fffbe6', bronze.bright]),
                turn,
                drop: { dy: 1.5, blur: 1 },
            }),
    ]);
}

/** One row for each state of a button; `endings` gives the end of the file name of each. */
export const states = (name, endings, recipe, parameters) =>
    Object.entries(endings).map(([state, ending]) => [name + ending, recipe, { ...parameters, state }]);
