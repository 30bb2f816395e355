// Frames, panels and strips. Most are stretched by the game, so what lies between their corners is even.

import { bronze, darker, gold, lacquer, silk, wood as brown } from '../lib/palette.mjs';
import { cloud, corners, fret, nail } from '../lib/ornament.mjs';
import { bronzed, wood } from '../lib/surface.mjs';
import {
    blur,
    chamfered,
    glow,
    group,
    hollow,
    line,
    linear,
    mirrored,
    path,
    picture,
    polygon,
    radial,
    rect,
    relief,
} from '../lib/svg.mjs';

/** A box with a hole in it: the rails of a frame, `thick` wide. */
export const rails = (x, y, w, h, thick, look) =>
    path(`M${x} ${y}h${w}v${h}h${-w}ZM${x + thick} ${y + thick}v${h - 2 * thick}h${w - 2 * thick}v${-(h - 2 * thick)}Z`, {
        fillRule: 'evenodd',
        ...look,
    });

/** Wooden rails with a bronze inlay and bronze corners; what lies in the middle shows through unless `fill` is given. */
export function frame({ size = 104, thick = 11, corner = 40, fill }) {
    const s = size;
    const inlay = thick - 5;
    return picture(
        s,
        s,
        [
            fill && rect(2, 2, s - 4, s - 4, { fill }),
            rails(thick, thick, s - 2 * thick, s - 2 * thick, 5, { fill: '#000', opacity: 0.35, filter: blur(1.6) }),
            rails(0, 0, s, s, thick, { fill: '#120905' }),
            rails(1, 1, s - 2, s - 2, thick - 2, { fill: brown.mid, filter: relief({ size: 1.8, height: 3, shine: 0.35 }) }),
            rails(inlay, inlay, s - 2 * inlay, s - 2 * inlay, 2, {
                fill: bronze.light,
                filter: relief({ size: 0.6, height: 1.5 }),
            }),
            group(corners(0, 0, s, s, corner, { fill: bronzed(45) }), {
                filter: relief({ size: 0.9, height: 2.2, shine: 0.55 }),
            }),
            [
                [8, 8],
                [s - 8, 8],
                [8, s - 8],
                [s - 8, s - 8],
            ].map(([x, y]) => nail(x, y, 3)),
        ],
        { stretch: [corner + 2, corner + 2, corner + 2, corner + 2] },
    );
}

/**
 * A plain panel: a rim of metal round an even ground. `rim` is a family of the palette or nothing, `fill` runs from top to
 * bottom, `opacity` is that of the ground, `deep` sinks it. `thirds` is for files without markers, which the game cuts in
 * thirds: they keep their corners only when the picture is small.
 */
export function panel({
    w = 48,
    h = w,
    cut = 6,
    rim = bronze,
    width = 2,
    fill = [brown.dark, brown.deep],
    opacity = 1,
    deep = true,
    studs = false,
    thirds = false,
    keep = 14,
}) {
    const box = (inset, look) => chamfered(inset, inset, w - 2 * inset, h - 2 * inset, Math.max(0.01, cut - inset * 0.6), look);
    const isWide = rim && !thirds && keep >= 14 && Math.min(w, h) >= 44;
    return picture(
        w,
        h,
        [
            box(0, { fill: '#0a0503', opacity: Math.max(opacity, 0.6) * (rim ? 1 : opacity) }),
            rim &&
                box(1, {
                    fill: linear([rim.light, rim.mid, rim.dark, rim.mid]),
                    filter: relief({ size: 0.8, height: 1.8, shine: 0.4 }),
                }),
            rim && box(1 + width, { fill: '#0a0503' }),
            group(
                box(rim ? 2 + width : 1, {
                    fill: linear(fill),
                    filter: deep ? hollow({ dy: 2, blur: 3, opacity: 0.55 }) : undefined,
                }),
                { opacity: rim ? 1 : opacity },
            ),
            // the upper edge catches the light, and a fine line is let into the lacquer, as in the rows of lists
            isWide && [
                rect(6 + width, 2.6 + width, w - 12 - 2 * width, keep - 5, { fill: linear([[0, '#ffe0ac', 0.17], [1, '#ffe0ac', 0]]) }),
                box(5 + width, { fill: 'none', stroke: rim.light, strokeWidth: 0.9, opacity: 0.32 }),
            ],
            studs &&
                [
                    [7, 7],
                    [w - 7, 7],
                    [7, h - 7],
                    [w - 7, h - 7],
                ].map(([x, y]) => nail(x, y, 2)),
        ],
        thirds ? {} : { stretch: [keep, Math.min(keep, (h - 4) / 2), keep, Math.min(keep, (h - 4) / 2)] },
    );
}

/** A see-through panel: an even ground with a fine line inside its edge. */
export function veil({
    w = 48,
    h = w,
    cut = 5,
    fill = [silk.deep, silk.night],
    opacity = 0.78,
    edge = bronze.mid,
    edgeOpacity = 0.8,
    keep = 12,
    thirds = false,
}) {
    return picture(
        w,
        h,
        [
            chamfered(0, 0, w, h, cut, { fill: linear(fill), opacity }),
            chamfered(1.5, 1.5, w - 3, h - 3, cut, { fill: 'none', stroke: edge, strokeWidth: 1, strokeOpacity: edgeOpacity }),
            chamfered(2.5, 2.5, w - 5, h - 5, cut, { fill: 'none', stroke: '#000', strokeWidth: 1, strokeOpacity: 0.4 }),
        ],
        thirds ? {} : { stretch: [keep, keep, keep, keep] },
    );
}

/** What somebody says stands on it: dark silk in a bronze rail, with the corners of the windows. */
export const speech = ({ w = 120, h = 120, corner = 40 }) =>
    picture(
        w,
        h,
        [
            rect(2, 2, w - 4, h - 4, { fill: linear([silk.dark, silk.deep, silk.night]) }),
            rails(0, 0, w, h, 5, { fill: '#0d0604' }),
            rails(1.5, 1.5, w - 3, h - 3, 4, { fill: bronze.light, filter: relief({ size: 1, height: 2 }) }),
            rails(10, 10, w - 20, h - 20, 1.2, { fill: bronze.mid, opacity: 0.7 }),
            group(corners(1, 1, w - 2, h - 2, corner, { fill: bronzed(45) }), { filter: relief({ size: 1.2, height: 2.6, shine: 0.5 }) }),
        ],
        { stretch: [46, 46, 46, 46] },
    );

/** A box whose corners step inwards, `cut` deep, as on carved doors. */
const stepped = (x, y, w, h, cut, look) =>
    path(
        `M${x + cut} ${y}H${x + w - cut}v${cut}h${cut}V${y + h - cut}h${-cut}v${cut}H${x + cut}v${-cut}h${-cut}V${y + cut}h${cut}Z`,
        look,
    );

/**
 * A strip of lacquer, the ground of a list's row: its upper edge catches the light, its lower one casts a shadow. `rim` is
 * the metal round it.
 */
export function strip({ w = 72, h = 56, cut = 4, fill, rim = bronze, inlay = 0.34, sheen = 0.2, keep = 16 }) {
    const body = (inset, look) => stepped(inset, inset, w - 2 * inset, h - 3 - 2 * inset, cut, look);
    return picture(
        w,
        h,
        [
            stepped(1, 3, w - 2, h - 3, cut, { fill: '#000', opacity: 0.5 }),
            body(0, { fill: '#120805' }),
            body(1, { fill: linear([rim.bright, rim.light, rim.mid, rim.dark, rim.mid]) }),
            body(2.4, { fill: '#0d0705' }),
            body(3, { fill: linear(fill) }),
            rect(3 + cut, 3, w - 6 - 2 * cut, 1.2, { fill: '#ffe6b0', opacity: sheen * 2 }),
            rect(3 + cut, 4, w - 6 - 2 * cut, 10, { fill: linear([[0, '#ffdca0', sheen], [1, '#ffdca0', 0]]) }),
            body(5.5, { fill: 'none', stroke: rim.light, strokeWidth: 0.9, opacity: inlay }),
        ],
        { stretch: [keep, keep, keep, keep] },
    );
}

/** The chosen row: a golden frame that shines, lit from above, with bright corners. It lies over the words. */
export function chosenRow({ w = 84, h = 60, keep = 24 }) {
    const corner = path('M3.5 20V8.5L8.5 3.5H20', { fill: 'none', stroke: gold.bright, strokeWidth: 3.4 });
    const both = mirrored(w / 2, corner);
    return picture(
        w,
        h,
        [
            chamfered(3, 3, w - 6, h - 6, 5, {
                fill: linear([[0, '#ffdf8a', 0.2], [0.45, '#ffc850', 0.04], [1, '#ff9a2a', 0.14]]),
            }),
            chamfered(3.5, 3.5, w - 7, h - 7, 5, {
                fill: 'none',
                stroke: gold.light,
                strokeWidth: 2,
                filter: glow('#ffb93c', 1.7, 1.5),
            }),
            both,
            group(both, { transform: `translate(0 ${h}) scale(1 -1)` }),
        ],
        { stretch: [keep, keep, keep, keep] },
    );
}

/** The band over a list's columns: dark, with a golden line below that fades toward the ends. */
export function heading({ w = 160, h = 40, keep = 60 }) {
    const fading = (colour, most) => linear([[0, colour, 0], [keep / w, colour, most], [1 - keep / w, colour, most], [1, colour, 0]], 0);
    return picture(
        w,
        h,
        [
            rect(0, 0, w, h - 3, { fill: fading(silk.night, 0.94) }),
            rect(0, 0, w, 1, { fill: fading(bronze.mid, 0.5) }),
            rect(0, h - 3, w, 1, { fill: fading('#000000', 0.8) }),
            rect(0, h - 2, w, 2, { fill: fading(gold.mid, 0.85) }),
        ],
        { stretch: [keep, 4, keep, 4] },
    );
}

/** A small button that grows with its words. */
export function smallPlate({ w = 44, h = 40, colours, rim = bronze, down = false, keep = 14 }) {
    const fill = [colours.mid, colours.dark, colours.deep];
    return picture(
        w,
        h,
        [
            rect(0, 1, w, h - 1, { rx: 7, fill: '#000', opacity: 0.5 }),
            rect(0, 0, w, h - 2, { rx: 7, fill: '#120805' }),
            rect(1, 1, w - 2, h - 4, { rx: 6, fill: linear([rim.bright, rim.light, rim.dark]) }),
            rect(2.5, 2.5, w - 5, h - 7, { rx: 5, fill: linear(down ? fill.reverse() : fill) }),
            !down && rect(4, 3, w - 8, (h - 7) * 0.42, { rx: 4, fill: linear([[0, '#ffffff', 0.3], [1, '#ffffff', 0.04]]) }),
        ],
        { stretch: [keep, keep, keep, keep] },
    );
}

/** A bright outline with a faint ground, laid over a chosen picture. */
export function highlight({
    w = 48,
    h = w,
    colour = gold.light,
    ground = 0.16,
    width = 2.5,
    cut = 5,
    keep = 14,
}) {
    return picture(
        w,
        h,
        [
            chamfered(3, 3, w - 6, h - 6, cut, { fill: colour, opacity: ground }),
            chamfered(3.5, 3.5, w - 7, h - 7, cut, {
                fill: 'none',
                stroke: colour,
                strokeWidth: width,
                filter: glow(colour, 1.6, 1.1),
            }),
            chamfered(3.5, 3.5, w - 7, h - 7, cut, { fill: 'none', stroke: '#fffbe6', strokeWidth: width * 0.4 }),
        ],
        { stretch: [keep, keep, keep, keep] },
    );
}

/** An even ground with darker edges, for backgrounds that the game scales up many times. */
export function ground({ size = 120, colours = [silk.mid, silk.dark, silk.deep] }) {
    return picture(size, size, rect(0, 0, size, size, { fill: radial(colours, { r: 0.72 }) }));
}

/** The ground of a window as large as most of them: silk into which clouds are woven, darker towards its edges. */
export function brocade({ w = 860, h = 508, colours = [silk.mid, silk.dark, silk.deep], thread = silk.light }) {
    const [wide, high] = [w / 10, h / 8];
    const woven = Array.from({ length: 9 }, (_, row) =>
        Array.from({ length: 11 }, (__, i) =>
            cloud((i + (row % 2) / 2) * wide, row * high, { scale: 0.42, flip: row % 2 > 0, colour: thread, weight: 4.6 }),
        ),
    );
    return picture(w, h, [
        rect(0, 0, w, h, { fill: radial(colours, { r: 0.72 }) }),
        group(woven, { opacity: 0.42 }),
        rect(0, 0, w, h, { fill: radial([[0, silk.deep, 0], [0.5, silk.deep, 0.05], [1, silk.deep, 0.6]], { r: 0.74 }) }),
    ]);
}

/** A rule with fading ends, `h` high; for `upright` ones w and h change places. */
export function rule({ w = 400, h = 4, colour = bronze.light, upright = false, bead = false }) {
    const [width, height] = upright ? [h, w] : [w, h];
    const fade = (tone, opacity) =>
        linear(
            [
                [0, tone, 0],
                [0.18, tone, opacity],
                [0.82, tone, opacity],
                [1, tone, 0],
            ],
            upright ? 90 : 0,
        );
    return picture(width, height, [
        rect(0, 0, width, height, { fill: fade('#000000', 0.55) }),
        upright
            ? rect(width * 0.25, 0, width * 0.5, height, { fill: fade(colour, 1) })
            : rect(0, height * 0.25, width, height * 0.5, { fill: fade(colour, 1) }),
        bead &&
            group(
                polygon(
                    [
                        [w / 2 - 9, h / 2],
                        [w / 2, 0],
                        [w / 2 + 9, h / 2],
                        [w / 2, h],
                    ],
                    { fill: gold.light },
                ),
            ),
    ]);
}

/** A line of even colour that the game stretches, down to two pixels wide. */
export const hairline = ({ upright = false, colour = bronze.light }) =>
    upright
        ? picture(4, 10, [rect(0, 0, 4, 10, { fill: darker(colour, 0.7) }), rect(1, 0, 2, 10, { fill: colour })], {
              stretch: [1, 3, 1, 3],
          })
        : picture(10, 4, [rect(0, 0, 10, 4, { fill: darker(colour, 0.7) }), rect(0, 1, 10, 2, { fill: colour })], {
              stretch: [3, 1, 3, 1],
          });

/** A lacquered bar with bronze edges, for the head of windows and of the screen; `ends` draws an ornament at its ends. */
export function bar({
    w,
    h = 56,
    fill = [lacquer.mid, lacquer.dark, lacquer.deep],
    left = true,
    right = true,
    pattern = true,
    upsideDown = false,
}) {
    const rail = 5;
    const end = (x, turn) =>
        group([cloud(x, h / 2 - 1, { scale: h / 90, flip: turn, colour: bronze.light, weight: 4.5 })], {
            opacity: 0.9,
            filter: relief({ size: 0.7, height: 1.6 }),
        });
    const content = [
        rect(0, 0, w, h, { fill: '#0d0604' }),
        rect(0, 1, w, h - 2, { fill: linear(fill) }),
        pattern && fret(0, h - rail - 13, w, 9, { colour: bronze.light, weight: 1.1, opacity: 0.28 }),
        rect(0, 2, w, h * 0.36, {
            fill: linear([
                [0, '#fff', 0.14],
                [1, '#fff', 0],
            ]),
        }),
        rect(0, 0, w, 3, { fill: bronzed() }),
        rect(0, h - rail, w, rail, { fill: bronzed() }),
        rect(0, h - rail - 1, w, 1, { fill: '#000', opacity: 0.7 }),
        left && end(h * 0.72, false),
        right && end(w - h * 0.72, true),
    ];
    return picture(w, h, upsideDown ? group(content, { transform: `translate(0 ${h}) scale(1 -1)` }) : content);
}

/** The right end of a window's bar, under its close button. */
export function barEnd({ w = 100, h = 56 }) {
    const slant = (inset, look) =>
        polygon(
            [
                [26 + inset, 0],
                [w, 0],
                [w, h],
                [inset, h],
            ],
            look,
        );
    return picture(w, h, [
        slant(0, { fill: '#0a0503' }),
        slant(2, { fill: bronzed(), filter: relief({ size: 1, height: 2 }) }),
        slant(7, { fill: '#0a0503' }),
        slant(9, { fill: linear([brown.light, brown.dark, brown.deep]) }),
        rect(0, h - 5, w, 5, { fill: bronzed() }),
        rect(24, 0, w - 24, 3, { fill: bronzed() }),
    ]);
}

/** A strip that fades out at its ends, behind a line of text. */
export function ribbon({ w, h, fill = '#160c07', opacity = 0.85, edge = bronze.light }) {
    const fade = (colour, strength) =>
        linear(
            [
                [0, colour, 0],
                [0.2, colour, strength],
                [0.8, colour, strength],
                [1, colour, 0],
            ],
            0,
        );
    return picture(w, h, [
        rect(0, 0, w, h, { fill: fade(fill, opacity) }),
        rect(0, 0, w, 1.5, { fill: fade(edge, 0.9) }),
        rect(0, h - 1.5, w, 1.5, { fill: fade(edge, 0.9) }),
    ]);
}

/** A wooden sign with bronze ends, for names and titles that the game writes on it. */
export function sign({ w, h, face = [lacquer.mid, lacquer.dark, lacquer.deep], hung = false }) {
    const top = hung ? 8 : 0;
    const cap = Math.min(h * 0.5, 22);
    const body = (inset, look) =>
        polygon(
            [
                [cap * 0.5 + inset, top + inset],
                [w - cap * 0.5 - inset, top + inset],
                [w - inset, top + (h - top) / 2],
                [w - cap * 0.5 - inset, h - inset],
                [cap * 0.5 + inset, h - inset],
                [inset, top + (h - top) / 2],
            ],
            look,
        );
    return picture(w, h, [
        hung && mirrored(w / 2, line(w * 0.2, 0, w * 0.2, top + 4, { stroke: bronze.light, strokeWidth: 2 })),
        body(0, { fill: '#0a0503' }),
        body(1, { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.5 }) }),
        body(4, { fill: '#0a0503' }),
        body(5, { fill: linear(face) }),
        body(5, {
            fill: linear([
                [0, '#fff', 0.16],
                [0.5, '#fff', 0],
            ]),
        }),
        mirrored(w / 2, nail(cap * 0.95, top + (h - top) / 2, 2.6)),
    ]);
}

/** A speech bubble with a point of 46 pixels, at its foot or at its right end. */
export function bubble({ w, h, point }) {
    const tip = 46;
    const [bw, bh] = point === 'down' ? [w, h - tip] : [w - tip, h];
    const arrow = (inset) =>
        point === 'down'
            ? [
                  [w / 2 - 20 + inset, bh - 3],
                  [w / 2 + 20 - inset, bh - 3],
                  [w / 2, h - 2 - inset * 1.6],
              ]
            : [
                  [bw - 3, h / 2 - 20 + inset],
                  [bw - 3, h / 2 + 20 - inset],
                  [w - 2 - inset * 1.6, h / 2],
              ];
    return picture(w, h, [
        polygon(arrow(0), { fill: bronze.mid, stroke: '#0a0503', strokeWidth: 2, strokeLinejoin: 'round' }),
        chamfered(1, 1, bw - 2, bh - 2, 8, { fill: '#0a0503' }),
        chamfered(2, 2, bw - 4, bh - 4, 7, { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.45 }) }),
        chamfered(5, 5, bw - 10, bh - 10, 5, { fill: linear([silk.dark, silk.deep]), filter: hollow({ opacity: 0.5 }) }),
        polygon(arrow(6), { fill: silk.deep }),
    ]);
}

/** Darkness behind words that stand on a picture. It has no upper edge: `soft` pixels lie between none of it and all. */
export function shade({ w = 8, soft = 42, opacity = 0.49 }) {
    const fill = linear([
        [0, '#000', 0],
        [1, '#000', opacity],
    ]);
    return picture(w, soft + 6, [rect(0, 0, w, soft, { fill }), rect(0, soft, w, 6, { fill: '#000', opacity })], {
        stretch: [2, soft, 2, 2],
    });
}

/** A red alarm light round the edge of the screen, clear in the middle. */
export function alarm({ size = 240, colour = '#ff2414' }) {
    const s = size,
        depth = 64;
    const edge = (angle) =>
        linear(
            [
                [0, colour, 0.85],
                [0.35, colour, 0.34],
                [1, colour, 0],
            ],
            angle,
        );
    return picture(
        s,
        s,
        [
            rect(0, 0, s, depth, { fill: edge(90) }),
            rect(0, s - depth, s, depth, { fill: edge(270) }),
            rect(0, 0, depth, s, { fill: edge(0) }),
            rect(s - depth, 0, depth, s, { fill: edge(180) }),
        ],
        { stretch: [depth + 4, depth + 4, depth + 4, depth + 4] },
    );
}

/** A large wooden panel with bronze work, cut in thirds by the game. */
export function board({
    w = 420,
    h = 360,
    tint = [brown.mid, brown.dark, brown.deep],
    inner = [silk.dark, silk.deep, silk.night],
    corner = 74,
    painted, // on its ground
}) {
    return picture(w, h, [
        wood((look) => rect(0, 0, w, h, look), { colours: tint, grain: 0.55 }),
        rails(0, 0, w, h, 4, { fill: '#0d0604' }),
        rails(4, 4, w - 8, h - 8, 5, { fill: bronze.light, filter: relief({ size: 1.2, height: 2.4 }) }),
        rect(22, 22, w - 44, h - 44, { fill: linear(inner), opacity: 0.88, filter: hollow({ blur: 6, dy: 3 }) }),
        painted,
        rails(21, 21, w - 42, h - 42, 2, { fill: bronze.mid }),
        group(corners(3, 3, w - 6, h - 6, corner, { fill: bronzed(45) }), {
            filter: relief({ size: 1.4, height: 3.2, shine: 0.55 }),
        }),
        [
            [15, 15],
            [w - 15, 15],
            [15, h - 15],
            [w - 15, h - 15],
        ].map(([x, y]) => nail(x, y, 5)),
    ]);
}
