// Icons from the game-icons set (https://game-icons.net, CC BY 3.0), by their names there.

import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { group, placed, relief, shadow } from './svg.mjs';

const { icons, width: side } = JSON.parse(
    readFileSync(fileURLToPath(import.meta.resolve('@iconify-json/game-icons/icons.json')), 'utf8'),
);

// Plain marks that the set lacks, in the same box.
const mark = (d) => ({ body: `<path fill="currentColor" d="${d}"/>` });
Object.assign(icons, {
    'mark-cross': mark('M96 168l72-72 88 88 88-88 72 72-88 88 88 88-72 72-88-88-88 88-72-72 88-88z'),
    'mark-plus': mark('M204 64h104v140h140v104H308v140H204V308H64V204h140z'),
    'mark-minus': mark('M64 204h384v104H64z'),
    'mark-tick': mark('M52 268l76-72 84 92L396 76l68 60-248 296z'),
    'mark-back': mark('M232 60L40 216l192 156v-92c92-8 152 32 188 148 60-180-36-284-188-276z'),
    'mark-chevron': mark('M164 44l212 212-212 212-76-76 136-136L88 120z'),
    'mark-chevrons': mark('M84 60l196 196L84 452l-68-68 128-128L16 128zM300 60l196 196-196 196-68-68 128-128-128-128z'),
    'mark-triangle': mark('M120 60l300 196-300 196z'),
    'mark-question': mark(
        'M140 176c0-76 52-124 122-124 72 0 120 42 120 108 0 52-28 80-62 104-26 18-30 28-30 60h-76c0-58 12-80 50-108 26-20 38-32 38-54 0-26-16-42-42-42-28 0-44 20-44 56zM252 364a46 46 0 1 1 0 92 46 46 0 0 1 0-92z',
    ),
    'mark-arrow': mark('M40 196h232V76l200 180-200 180V316H40z'),
});

/**
 * An icon centred on (x, y). `fill` is any paint; `outline` a colour drawn round it, `outlineWidth` in pixels;
 * `raised` gives it volume (true, or the settings of `relief`); `drop` a shadow (true, or the settings of `shadow`).
 */
export function icon(
    name,
    x,
    y,
    size,
    { fill = '#fff', outline, outlineWidth = 2, raised = false, drop = false, turn = 0, flip = false, opacity } = {},
) {
    const drawing = icons[name];
    if (!drawing) throw new Error(`there is no icon "${name}"; names: https://game-icons.net`);
    const body = drawing.body.replaceAll('currentColor', fill);
    const scale = size / side;
    const centred = (content) =>
        placed(x, y, placed((-side / 2) * scale, (-side / 2) * scale, content, { scale }), { turn, flip });
    const edge =
        outline &&
        centred(
            group(drawing.body.replaceAll('currentColor', outline), {
                stroke: outline,
                strokeWidth: (outlineWidth * 2) / scale,
                strokeLinejoin: 'round',
            }),
        );
    const face = group(centred(body), { filter: raised ? relief(raised === true ? {} : raised) : undefined });
    return group([edge, face], { filter: drop ? shadow(drop === true ? {} : drop) : undefined, opacity });
}
