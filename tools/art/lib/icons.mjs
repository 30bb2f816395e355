// Icons from the game-icons set (https://game-icons.net, CC BY 3.0), by their names there.

import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { group, placed, relief, shadow } from './svg.mjs';

const { icons, width: side } = JSON.parse(
    readFileSync(fileURLToPath(import.meta.resolve('@iconify-json/game-icons/icons.json')), 'utf8'),
);

// Plain marks that the set lacks, in the same box.
const mark = (d) => ({ body: `<path fill="currentColor" d="${d}"/>` });
const helmet =
    // point and ball, three plates of the dome, brow band, cheek pieces, each of two plates
    'M256 26L270 84A20 20 0 0 1 242 84zM196 134C132 158 104 202 100 262C126 254 152 249 178 246C176 202 182 164 196 134z' +
    'M256 112C238 112 224 116 214 122C200 158 194 200 196 244C236 240 276 240 316 244C318 200 312 158 298 122C288 116 274 112 256 112z' +
    'M316 134C380 158 408 202 412 262C386 254 360 249 334 246C336 202 330 164 316 134z' +
    'M90 282C198 252 314 252 422 282V334C372 320 328 313 290 311L256 344L222 311C184 313 140 320 90 334z' +
    'M94 352C122 344 150 338 178 335C176 362 176 388 180 412C152 416 126 416 104 412C98 394 94 374 94 352z' +
    'M112 430C136 434 160 434 184 430C190 454 202 474 220 490C172 488 132 466 112 430z' +
    'M418 352C390 344 362 338 334 335C336 362 336 388 332 412C360 416 386 416 408 412C414 394 418 374 418 352z' +
    'M400 430C376 434 352 434 328 430C322 454 310 474 292 490C340 488 380 466 400 430z';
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
    // The round helmet that soldiers wear, with cheek pieces and a plume; that of picked men has wings.
    'round-helmet': mark(
        helmet + 'M270 88C276 36 330 2 392 18C450 32 484 84 478 156C456 100 420 74 372 72C330 70 296 82 270 108z',
    ),
    'winged-helmet': mark(
        helmet +
            'M438 306C482 296 508 256 510 206C486 238 460 252 436 262zM434 250C486 222 512 150 500 50C476 108 452 150 424 180zM412 166C440 126 446 74 424 16C412 66 396 100 366 126z' +
            'M74 306C30 296 4 256 2 206C26 238 52 252 76 262zM78 250C26 222 0 150 12 50C36 108 60 150 88 180zM100 166C72 126 66 74 88 16C100 66 116 100 146 126z',
    ),
    // open in front, with a high collar and a clasp
    'worn-cloak': mark(
        'M176 52C186 92 212 118 240 128L222 158C186 146 160 118 150 82zM336 52C326 92 300 118 272 128L290 158C326 146 352 118 362 82z' +
            'M256 138A24 24 0 0 1 256 186A24 24 0 0 1 256 138z' +
            'M138 108C152 140 182 168 218 180C214 270 190 366 146 456C106 452 68 436 40 410C64 330 72 200 138 108z' +
            'M374 108C360 140 330 168 294 180C298 270 322 366 366 456C406 452 444 436 472 410C448 330 440 200 374 108z' +
            'M242 208H270C276 290 292 360 318 420C280 432 232 432 194 420C220 360 236 290 242 208z',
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
