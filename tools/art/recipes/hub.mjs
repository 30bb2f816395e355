// What lies over the castle: frame pieces at the corners of the screen, function buttons, seasons.

import { bronze, lacquer, silk } from '../lib/palette.mjs';
import { cloud, fret } from '../lib/ornament.mjs';
import { icon } from '../lib/icons.mjs';
import { bronzed } from '../lib/surface.mjs';
import { chamfered, circle, group, hollow, linear, path, picture, rect, relief, tile } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { thing } from './things.mjs';

/**
 * A corner piece of the screen's frame: a lacquered bar along the edge that swells into a plate at its outer end.
 * With a `bar` of 0 there is only the plate.
 * The two pieces of a bar overlap in the middle of wide screens, so the bar itself is even from end to end.
 */
export function edgePiece({ w, h, bar, swell = h + 20, side = 'left', bottom = false }) {
    const outline = (inset) =>
        `M0 0H${w}V${bar - inset}H${swell + 24}C${swell + 8} ${bar - inset} ${swell + 6} ${h - inset} ${swell - 16} ${h - inset}H0Z`;
    const content = [
        path(outline(0), { fill: '#0a0503' }),
        path(outline(1), { fill: linear([bronze.light, bronze.mid, bronze.dark]) }),
        path(outline(4), { fill: '#0a0503' }),
        path(outline(5), { fill: linear([lacquer.mid, lacquer.dark, lacquer.deep], bottom ? 270 : 90) }),
        path(outline(5), {
            fill: linear(
                [
                    [0, '#fff', 0.12],
                    [0.5, '#fff', 0],
                ],
                bottom ? 270 : 90,
            ),
        }),
        bar && fret(swell + 30, bar - 17, w - swell - 30, 8, { weight: 1, opacity: 0.12 }),
        cloud(swell - 4, h * 0.42, { scale: h / 130, colour: bronze.light, weight: 4, opacity: 0.35 }),
    ];
    const faced = side === 'left' ? content : group(content, { transform: `translate(${w} 0) scale(-1 1)` });
    return picture(w, h, bottom ? group(faced, { transform: `translate(0 ${h}) scale(1 -1)` }) : faced);
}

/** A lattice that goes on below itself. Its gilded left edge lies at the game, the rest beside it. */
export function screenWall({ w, h, size = 48 }) {
    const [third, half] = [size / 4, size / 2];
    const bars = `M0 ${half}H${third}M${size - third} ${half}H${size}M${half} 0V${third}M${half} ${size - third}V${size}M${third} ${third}H${size - third}V${size - third}H${third}Z`;
    const dusk = [[0, '#000', 0.55], [0.06, '#000', 0], [0.5, '#000', 0.3], [1, '#000', 0.75]];
    return picture(w, h, [
        rect(0, 0, w, h, { fill: lacquer.deep }),
        rect(0, 0, w, h, { fill: tile(size, size, path(bars, { stroke: '#0a0503', strokeWidth: 5, fill: 'none' }), { x: 9, y: 1 }) }),
        rect(0, 0, w, h, { fill: tile(size, size, path(bars, { stroke: bronze.dark, strokeWidth: 2.6, fill: 'none' }), { x: 9 }) }),
        rect(0, 0, w, h, { fill: linear(dusk, 0) }),
        rect(0, 0, 8, h, { fill: '#0a0503' }),
        rect(1, 0, 5, h, { fill: linear([bronze.dark, bronze.bright, bronze.mid], 0) }),
    ]);
}

/** The chat bar at the foot of the hub: a field with a speech sign. */
export function chatBar({ w = 228, h = 44, caption, state = 'normal' }) {
    const down = state === 'down';
    return picture(w, h, [
        rect(0, 0, w, h, { rx: h / 2, fill: '#0a0503' }),
        rect(1, 1, w - 2, h - 2, { rx: h / 2 - 1, fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.4 }) }),
        rect(4, 4, w - 8, h - 8, {
            rx: h / 2 - 4,
            fill: linear(down ? [silk.night, silk.deep] : [silk.deep, silk.mid]),
            filter: hollow(),
        }),
        thing('bubble', h * 0.62, h / 2, h * 0.6, { light: down ? 0.7 : 1 }),
        text(caption, h * 1.12, h / 2, 17, { align: 'left', fill: down ? '#c9b183' : '#f2deb0', outline: '#160b05' }),
    ]);
}

const seasons = {
    spring: { sky: ['#c8e8ef', '#f7d3dd'], symbol: 'cherry', sign: '春', ink: '#7c2344' },
    summer: { sky: ['#8fd0d6', '#3d9a72'], symbol: 'lotus-flower', sign: '夏', ink: '#0f4030' },
    autumn: { sky: ['#f7dc9a', '#d9772c'], symbol: 'maple-leaf', sign: '秋', ink: '#5e2105' },
    winter: { sky: ['#f4fafc', '#8fb2cf'], symbol: 'snowflake-2', sign: '冬', ink: '#1d3a5b' },
};

/** A season's round seal. */
export function season({ name, size = 46 }) {
    const { sky, symbol, sign, ink } = seasons[name];
    const r = size / 2;
    return picture(size, size, [
        circle(r, r, r - 0.5, { fill: '#0a0503' }),
        circle(r, r, r - 1.5, { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.4 }) }),
        circle(r, r, r - 4, { fill: linear(sky) }),
        icon(symbol, r, r, size * 0.8, { fill: '#fff', opacity: 0.45 }),
        text(sign, r, r, size * 0.56, { face: 'brush', fill: ink }),
    ]);
}

/** The panel of the main target: a scroll with room for two lines; the figure at its right is a picture of its own. */
export const targetPanel = ({ w = 272, h = 92 }) =>
    picture(w, h, [
        chamfered(4, 6, w - 8, h - 12, 8, { fill: '#0a0503', opacity: 0.9 }),
        chamfered(5, 7, w - 10, h - 14, 8, { fill: bronzed(), filter: relief({ size: 1.2, height: 2.2, shine: 0.45 }) }),
        chamfered(8, 10, w - 16, h - 20, 6, { fill: linear([silk.light, silk.mid, silk.dark], 20) }),
        cloud(w - 60, h - 30, { scale: 0.7, colour: bronze.light, opacity: 0.3 }),
        rect(14, h / 2 - 2, w * 0.6, 1, {
            fill: linear(
                [
                    [0, bronze.light, 0.9],
                    [1, bronze.light, 0],
                ],
                0,
            ),
        }),
    ]);
