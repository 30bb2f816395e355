// Frames for portraits and equipment, side tabs with a picture, tags.

import { plate } from './buttons.mjs';
import { rails } from './frames.mjs';
import { bronze, gold, lacquer, silk, wood as brown } from '../lib/palette.mjs';
import { corners } from '../lib/ornament.mjs';
import { icon } from '../lib/icons.mjs';
import { bronzed, gilded, wood } from '../lib/surface.mjs';
import { circle, ellipse, glow, group, hollow, linear, path, picture, polygon, radial, rect, relief } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { thing } from './things.mjs';

/** A square frame with a dark ground; `hint` is a faint symbol that tells what belongs there. */
export function slot({ w = 108, h = w, hint, rim = 5, fill = [silk.dark, silk.night], cornerSize = Math.min(w, h) / 5 }) {
    return picture(w, h, [
        rect(0, 0, w, h, { rx: 3, fill: '#0a0503' }),
        rect(rim, rim, w - 2 * rim, h - 2 * rim, { fill: linear(fill), filter: hollow({ blur: 4 }) }),
        rails(1, 1, w - 2, h - 2, rim - 1, { fill: bronze.mid, filter: relief({ size: 1.2, height: 2.4, shine: 0.5 }) }),
        cornerSize > 8 &&
            group(corners(0, 0, w, h, cornerSize, { fill: bronzed(45) }), { filter: relief({ size: 0.8, height: 2 }) }),
        hint && icon(hint, w / 2, h / 2, Math.min(w, h) * 0.56, { fill: '#c99a5a', opacity: 0.22 }),
    ]);
}

/** Four bright corners round a chosen picture. */
export function brackets({ w, h = w, colour = gold.light, length = w * 0.26 }) {
    const arm = `M3 ${length}V3H${length}`;
    const all = ['', `translate(${w} 0) scale(-1 1)`, `translate(0 ${h}) scale(1 -1)`, `translate(${w} ${h}) scale(-1 -1)`].map(
        (transform) => path(arm, { transform, fill: 'none', stroke: colour, strokeWidth: 4.5, strokeLinejoin: 'miter' }),
    );
    return picture(w, h, [
        rect(3, 3, w - 6, h - 6, { fill: 'none', stroke: colour, strokeWidth: 1.5, strokeOpacity: 0.7 }),
        group(all, { filter: glow(colour, 2, 1.2) }),
    ]);
}

/** The board on which a hero stands among his six pieces of equipment. */
export function equipmentPanel({ w = 411, h = 380 }) {
    const [cx, cy] = [w / 2, h / 2];
    const outline = (inset) =>
        `M${60 + inset} ${inset}H${w - 60 - inset}L${w - inset} ${60 + inset}V${h - 60 - inset}L${w - 60 - inset} ${h - inset}H${60 + inset}L${inset} ${h - 60 - inset}V${60 + inset}Z`;
    const board = (inset, look) => path(outline(inset), look);
    return picture(w, h, [
        board(0, { fill: '#0a0503' }),
        group(board(0.5, { fill: bronzed() }), { filter: relief({ size: 1.5, height: 3, shine: 0.4 }) }),
        board(6, { fill: '#0a0503' }),
        wood((look) => board(7, look), { colours: [brown.mid, brown.dark, brown.deep], grain: 0.6 }),
        ellipse(cx, cy, 146, 176, { fill: '#0a0503' }),
        ellipse(cx, cy, 144, 174, { fill: gilded(), filter: relief({ size: 2, height: 4, shine: 0.55 }) }),
        ellipse(cx, cy, 138, 168, { fill: '#0a0503' }),
        ellipse(cx, cy, 137, 167, {
            fill: radial(['#b8763c', lacquer.mid, lacquer.dark, lacquer.deep], { cx: 0.5, cy: 0.4, r: 0.62 }),
            filter: hollow({ blur: 9 }),
        }),
        icon('dragon-spiral', cx, cy - 16, 230, { fill: gold.light, opacity: 0.16 }),
    ]);
}

/** A square side tab: a thing over its name, brighter when chosen. */
function sideTab({ w = 126, h = w, holds, caption, chosen = false, size = 17 }) {
    return picture(w, h, [
        plate(0, 0, w, h, { face: chosen ? 'red' : 'dark', cut: 12, rim: 5 }),
        thing(holds, w / 2, h * 0.41, h * 0.52, { light: chosen ? 1 : 0.85 }),
        text(caption, w / 2, h - 24, size, {
            fill: chosen ? '#fff6d6' : '#d9bd88',
            outline: '#1c0b06',
            outlineWidth: 1.5,
            fit: w - 20,
        }),
    ]);
}

export const tabs = (name, caption, holds, parameters) => [
    [`${name}_a.png`, sideTab, { holds, caption, ...parameters }],
    [`${name}_b.png`, sideTab, { holds, caption, chosen: true, ...parameters }],
];

/** A small tag with a word, pointed at its left end. */
export const tag = ({ w = 104, h = 32, caption, colours }) =>
    picture(w, h, [
        polygon(
            [
                [0, h / 2],
                [14, 0],
                [w, 0],
                [w, h],
                [14, h],
            ],
            { fill: '#0a0503' },
        ),
        polygon(
            [
                [2, h / 2],
                [15, 1.5],
                [w - 1.5, 1.5],
                [w - 1.5, h - 1.5],
                [15, h - 1.5],
            ],
            { fill: linear([colours.mid, colours.dark]), stroke: colours.light, strokeWidth: 1 },
        ),
        circle(15, h / 2, 2.6, { fill: '#0a0503' }),
        text(caption, w / 2 + 9, h / 2, 16, { fill: '#fff', outline: '#120806', fit: w - 28 }),
    ]);

/** One of the barbs that show a blow's way, to the right, in white: the game colours it. */
export function barb({ w = 20, h = 18 }) {
    const shape = `M3 ${h / 2 - 6}L${w - 4} ${h / 2}L3 ${h / 2 + 6}L7 ${h / 2}Z`;
    return picture(w, h, [
        path(shape, { fill: '#000', stroke: '#000', strokeWidth: 4, strokeLinejoin: 'round', opacity: 0.6 }),
        path(shape, { fill: '#fff' }),
    ]);
}

/** A place on the ground of a battlefield, seen from its edge: trodden earth in a chalk ring. Or light that falls on it. */
export function ground({ w = 128, h = 56, colour = '#fff4d6', strong = 0.55, glows = false }) {
    const [x, y] = [w / 2, h / 2];
    if (glows) {
        const light = radial([
            [0, '#ffffff', 0.95],
            [0.5, '#ffffff', 0.5],
            [1, '#ffffff', 0],
        ]);
        return picture(w, h, ellipse(x, y, x, y, { fill: light }));
    }
    const ring = (inset, look) => ellipse(x, y, x - inset, y - inset * 0.7, { fill: 'none', ...look });
    const earth = radial([
        [0, '#2a1a0c', 0.5],
        [0.75, '#2a1a0c', 0.36],
        [1, '#2a1a0c', 0],
    ]);
    return picture(w, h, [
        ellipse(x, y, x, y, { fill: earth }),
        ring(9, { stroke: '#1c1006', strokeWidth: 5, strokeOpacity: 0.4 * strong }),
        ring(9, { stroke: colour, strokeWidth: 2.6, strokeOpacity: strong, strokeDasharray: strong < 1 ? '11 7' : undefined }),
    ]);
}
