// A symbol on a plate: function buttons, categories, currencies and other small pictures.

import { bronze, darker, gold, grey } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { metalled } from '../lib/surface.mjs';
import { circle, ellipse, hollow, linear, path, picture, placed, radial, rect, relief } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { thing } from './things.mjs';

/** A square plate in a metal rim that `holds` a thing, or with a raised symbol; `colours` is a family of the palette (dark, mid, light). */
export function tablet({ size = 96, holds, symbol, colours, metal = bronze, symbolColours = gold, share = 0.66, state = 'normal' }) {
    const family = state === 'off' ? grey(colours) : colours;
    const s = size;
    const dim = (colour) => (state === 'down' ? darker(colour, 0.25) : colour);
    return picture(s, s, [
        rect(0, 0, s, s, { rx: s * 0.1, fill: '#0e0805' }),
        rect(1, 1, s - 2, s - 2, {
            rx: s * 0.09,
            fill: metalled(metal, 60),
            filter: relief({ size: 1.3, height: 2.5, shine: 0.5 }),
        }),
        rect(s * 0.06, s * 0.06, s * 0.88, s * 0.88, { rx: s * 0.05, fill: '#0e0805' }),
        rect(s * 0.075, s * 0.075, s * 0.85, s * 0.85, {
            rx: s * 0.045,
            fill: radial([dim(family.mid), dim(family.dark), dim(family.deep)], { cy: 0.4, r: 0.75 }),
            filter: hollow(),
        }),
        holds && thing(holds, s / 2, s / 2, s * share),
        symbol &&
            icon(symbol, s / 2, s / 2, s * share, {
                fill: linear([symbolColours.bright, symbolColours.light, symbolColours.mid]),
                raised: { size: 1.2, height: 2.5 },
                drop: { dy: 2, blur: 2, opacity: 0.8 },
            }),
    ]);
}

/** What the first three of a ranking have in place of their number: a disc with it in a wreath. */
export function medal({ place, metal, size = 46 }) {
    const c = size / 2;
    return picture(size, size, [
        icon('laurels', c, c, size * 0.98, { fill: linear([metal.light, metal.mid, metal.dark]), outline: '#170b05', outlineWidth: 1.2 }),
        circle(c, c, size * 0.31, { fill: '#170b05' }),
        circle(c, c, size * 0.28, { fill: linear([metal.bright, metal.light, metal.mid, metal.dark], 60) }),
        circle(c, c, size * 0.21, { fill: 'none', stroke: metal.dark, strokeWidth: 1, strokeOpacity: 0.6 }),
        text(`${place}`, c, c + size * 0.005, size * 0.36, { fill: '#2a1408' }),
    ]);
}

/** A small sign of metal without a ground. */
export const insignia = ({ symbol, metal, size = 32 }) =>
    picture(size, size, [
        icon(symbol, size / 2, size / 2, size * 0.92, {
            fill: linear([metal.bright, metal.light, metal.mid]),
            outline: '#170b05',
            outlineWidth: 1.2,
        }),
    ]);

/** A kingdom's pennant. */
export function pennant({ colours, symbol, scale = 1 }) {
    const [w, h] = [36, 46];
    const cloth = `M4 5H${w - 4}V${h - 4}L${w / 2} ${h - 13}L4 ${h - 4}Z`;
    const drawing = [
        path(cloth, { fill: '#0e0603', stroke: '#0e0603', strokeWidth: 3, strokeLinejoin: 'round' }),
        path(cloth, { fill: linear([colours.light, colours.mid, colours.dark, colours.deep], 70), stroke: gold.mid, strokeWidth: 1.4 }),
        icon(symbol, w / 2, h * 0.44, w * 0.64, { fill: gold.bright, outline: colours.deep, outlineWidth: 0.8 }),
        rect(0.5, 1.5, w - 1, 5, { rx: 2.5, fill: linear([gold.bright, gold.mid, gold.dark]), stroke: '#170b05', strokeWidth: 1 }),
    ];
    return picture(w * scale, h * scale, placed(0, 0, drawing, { scale }));
}

/** What lies where a list has no rows: the cat, who has the bench for himself. */
export function idleCat({ w = 200, h = 132 }) {
    const wood = linear(['#a06a3c', '#5a3218', '#331a0c']);
    const dark = { stroke: '#170b05', strokeWidth: 2, strokeLinejoin: 'round' };
    const fur = linear(['#f0b062', '#c87a34', '#8a4a1e']);
    return picture(w, h, [
        ellipse(100, 124, 92, 7, { fill: '#000', opacity: 0.4 }),
        [34, 150].map((x) => path(`M${x} 96H${x + 16}L${x + 13} 124H${x + 3}Z`, { fill: wood, ...dark })),
        path('M70 88C64 56 96 42 126 48C158 54 168 76 158 88Z', { fill: fur, ...dark }),
        [[96, 50, 92, 66], [112, 47, 109, 64], [128, 49, 127, 65]].map(([a, b, c, d]) =>
            path(`M${a} ${b}Q${(a + c) / 2 + 4} ${(b + d) / 2} ${c} ${d}`, { fill: 'none', stroke: '#8a4a1e', strokeWidth: 4, strokeLinecap: 'round' }),
        ),
        path('M152 84C176 92 182 106 170 116C164 121 157 116 160 110', { fill: 'none', stroke: '#170b05', strokeWidth: 12, strokeLinecap: 'round' }),
        path('M152 84C176 92 182 106 170 116C164 121 157 116 160 110', { fill: 'none', stroke: '#c87a34', strokeWidth: 8, strokeLinecap: 'round' }),
        path('M50 60L46 40L62 50Q70 47 78 50L93 41L90 61C94 76 84 88 70 88C55 88 46 76 50 60Z', { fill: fur, ...dark }),
        path('M70 88C55 88 50 80 50 74Q60 78 70 76Q80 78 90 74C90 82 84 88 70 88Z', { fill: '#f6dcb0', opacity: 0.85 }),
        ['M55 66Q60 71 65 66', 'M75 66Q80 71 85 66'].map((d) => path(d, { fill: 'none', stroke: '#170b05', strokeWidth: 2.4, strokeLinecap: 'round' })),
        path('M67 73H73L70 76.5Z', { fill: '#8a2f1e' }),
        path('M84 84C90 78 104 80 104 88Z', { fill: '#f6dcb0', ...dark, strokeWidth: 1.6 }),
        rect(18, 87, 164, 13, { rx: 4, fill: wood, ...dark }),
        rect(20, 88.5, 160, 2.5, { rx: 1, fill: '#e0a868', opacity: 0.6 }),
    ]);
}
