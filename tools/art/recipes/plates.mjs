// A symbol on a plate: function buttons, categories, currencies and other small pictures.

import { bronze, darker, gold, grey } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { metalled } from '../lib/surface.mjs';
import { hollow, linear, picture, radial, rect, relief } from '../lib/svg.mjs';

/** A square plate in a metal rim with a raised symbol; `colours` is a family of the palette (dark, mid, light). */
export function tablet({ size = 96, symbol, colours, metal = bronze, symbolColours = gold, share = 0.66, state = 'normal' }) {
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
        icon(symbol, s / 2, s / 2, s * share, {
            fill: linear([symbolColours.bright, symbolColours.light, symbolColours.mid]),
            raised: { size: 1.2, height: 2.5 },
            drop: { dy: 2, blur: 2, opacity: 0.8 },
        }),
    ]);
}
