// The marker of the next army on the campaign map, with a ring that pulses round it.

import { qualities } from '../lib/palette.mjs';
import { picture } from '../lib/svg.mjs';
import { field, finished, ramps } from './effects-pixels.mjs';
import { army } from './war.mjs';

// The same marks as wrag_c, wrag_current and wrag_a.
const markers = [
    { symbol: 'round-helmet', colours: qualities[1] },
    { symbol: 'winged-helmet', colours: qualities[4], crown: true },
    { symbol: 'spiked-dragon-head', colours: qualities[5], crown: true },
];

/** `type` 0 ordinary, 1 elite, 2 commanders and legions. The canvas is the marker's own, so that they can be exchanged. */
export function marked({ type, t }) {
    const shield = finished(army(markers[type]));
    const beat = 0.5 - 0.5 * Math.cos(t * 2 * Math.PI);
    return picture(76, 76, [
        field(
            0,
            0,
            76,
            76,
            (px, py) => {
                const far = Math.hypot(px - 38, py - 38),
                    run = ((Math.atan2(py - 38, px - 38) / (2 * Math.PI)) * 3 - t * 3 + 9) % 1;
                return (
                    Math.max(0, 1 - Math.abs(far - 33) / 4) * (0.35 + 0.75 * run ** 2) +
                    Math.max(0, 1 - Math.abs(far - 29) / 9) * 0.3 * beat
                );
            },
            ramps.gold,
        ),
        shield(38, 38, 0.78 + beat * 0.05),
    ]);
}
