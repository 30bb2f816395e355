// Small controls: boxes to tick, sliders, tabs, bars, arrows, badges.

import { faces } from './buttons.mjs';
import { bronze, darker, gold, grey, jade, lacquer, silk } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { rays } from '../lib/ornament.mjs';
import { bronzed, gilded, metalled } from '../lib/surface.mjs';
import { chamfered, circle, glow, hollow, linear, path, picture, placed, radial, rect, relief, star } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';
import { thing } from './things.mjs';

/** A box or, with `round`, a ring to tick; `marked` draws the tick or the dot. */
export function check({ size = 40, round = false, marked = false, symbol = 'mark-tick' }) {
    const s = size,
        m = s / 2;
    const shape = (inset, look) =>
        round ? circle(m, m, m - inset, look) : chamfered(inset, inset, s - 2 * inset, s - 2 * inset, 5, look);
    return picture(s, s, [
        shape(1, { fill: '#0a0503' }),
        shape(2, { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.4 }) }),
        shape(5, { fill: '#0a0503' }),
        shape(5.5, { fill: linear([silk.night, silk.mid]), filter: hollow() }),
        marked &&
            (round
                ? circle(m, m, s * 0.2, {
                      fill: radial([gold.bright, gold.light, gold.dark], { cx: 0.4, cy: 0.35, r: 0.7 }),
                      filter: glow(gold.light, 1.5, 1),
                  })
                : icon(symbol, m + 1, m - 1, s * 0.74, {
                      fill: linear([jade.bright, jade.light, jade.mid]),
                      outline: '#08140e',
                      outlineWidth: 1.2,
                  })),
    ]);
}

/** The same box as nine-slice, for options with a caption behind it. */
export function option({ w = 40, h = 40, chosen = false, off = false }) {
    const face = off ? Object.values(grey({ a: '#6b5040', b: '#463428', c: '#2b1f18' })) : faces.dark;
    return picture(
        w,
        h,
        [
            chamfered(0, 0, w, h, 7, { fill: '#0a0503' }),
            chamfered(1, 1, w - 2, h - 2, 6.5, {
                fill: chosen ? gilded() : bronzed(),
                filter: relief({ size: 1, height: 2, shine: 0.4 }),
            }),
            chamfered(4, 4, w - 8, h - 8, 4.5, { fill: '#0a0503' }),
            chamfered(5, 5, w - 10, h - 10, 4, { fill: linear(face) }),
            rect(8, 6, w - 16, h * 0.3, {
                fill: linear([
                    [0, '#fff', chosen ? 0.25 : 0.1],
                    [1, '#fff', 0],
                ]),
            }),
            chosen && icon('mark-tick', w / 2 + 1, h / 2 - 1, h * 0.66, { fill: linear([jade.bright, jade.light, jade.mid]), outline: '#08140e', outlineWidth: 1.4 }),
        ],
        { stretch: [14, 14, 14, 14] },
    );
}

/** The tab of a window. */
export function tab({ w = 132, h = 48, chosen = false }) {
    const shape = (inset, look) =>
        path(
            `M${inset} ${h}V${12 + inset * 0.4}L${12 + inset * 0.4} ${inset}H${w - 12 - inset * 0.4}L${w - inset} ${12 + inset * 0.4}V${h}Z`,
            look,
        );
    const [light, mid, deep] = chosen ? faces.red : faces.dark;
    return picture(w, h, [
        shape(0, { fill: '#0a0503' }),
        shape(1, { fill: chosen ? gilded() : bronzed(), filter: relief({ size: 1, height: 2, shine: 0.4 }) }),
        shape(4, { fill: '#0a0503' }),
        shape(5, { fill: linear(chosen ? [light, mid, mid] : [mid, deep, deep]) }),
        shape(6, {
            fill: linear([
                [0, '#fff', chosen ? 0.28 : 0.12],
                [0.45, '#fff', 0],
            ]),
        }),
        !chosen && rect(0, h - 3, w, 3, { fill: '#0a0503', opacity: 0.6 }),
    ]);
}

/** The trough of a bar. */
export function trough({ w, h, rim = bronze, fill = [silk.night, silk.dark] }) {
    const r = Math.min(h / 2, 9);
    const edge = Math.min(2, h / 8);
    return picture(w, h, [
        rect(0, 0, w, h, { rx: r, fill: '#080402' }),
        rect(0.7, 0.7, w - 1.4, h - 1.4, { rx: r, fill: metalled(rim) }),
        rect(0.7 + edge, 0.7 + edge, w - 1.4 - 2 * edge, h - 1.4 - 2 * edge, {
            rx: r - edge,
            fill: linear(fill),
            filter: h > 12 ? hollow({ dy: 2, blur: 2 }) : undefined,
        }),
    ]);
}

/** What fills a trough: `colours` is a family of the palette. */
export function filling({ w, h, colours = gold, radius = Math.min(h / 2, 6) }) {
    return picture(w, h, [
        rect(0, 0, w, h, { rx: radius, fill: linear([colours.light, colours.mid, colours.dark]) }),
        rect(radius * 0.5, h * 0.1, w - radius, h * 0.32, { rx: h * 0.15, fill: '#fff', opacity: 0.35 }),
        rect(0.5, 0.5, w - 1, h - 1, { rx: radius, fill: 'none', stroke: colours.deep, strokeOpacity: 0.6 }),
    ]);
}

/** The knob of a slider. */
export const knob = ({ size = 40 }) => {
    const r = size / 2;
    return picture(size, size, [
        circle(r, r, r - 0.5, { fill: '#0a0503' }),
        circle(r, r, r - 1.5, { fill: bronzed(), filter: relief({ size: 1.6, height: 3, shine: 0.6 }) }),
        circle(r, r, r * 0.55, {
            fill: radial([lacquer.bright, lacquer.red, lacquer.dark], { cx: 0.4, cy: 0.3, r: 0.75 }),
            stroke: '#0a0503',
            strokeWidth: 1.2,
        }),
        circle(r * 0.85, r * 0.8, r * 0.16, { fill: '#fff', opacity: 0.5 }),
    ]);
};

/** A symbol without a plate: arrows, stars, marks. `colours` is a family of the palette. */
export const mark = ({
    w = 28,
    h = w,
    symbol,
    size = Math.min(w, h) - 4,
    colours = gold,
    turn = 0,
    flip = false,
    outline = '#1a0d05',
    outlineWidth = 1.5,
    raised = true,
}) =>
    picture(
        w,
        h,
        icon(symbol, w / 2, h / 2, size, {
            fill: linear([colours.bright, colours.light, colours.mid]),
            outline,
            outlineWidth,
            turn,
            flip,
            raised: raised && { size: 0.9, height: 1.8, shine: 0.4 },
        }),
    );

/** A symbol for the smallest sizes: bright, even, with a thin dark edge. */
export const sign = ({ w = 30, h = w, symbol, colour, size = Math.min(w, h) - 2 }) =>
    picture(w, h, icon(symbol, w / 2, h / 2, size, { fill: colour, outline: '#160905', outlineWidth: 1 }));

/** A five-pointed star; without `lit` only its place. */
export function gradeStar({ size = 40, lit = true, colours = gold }) {
    const m = size / 2;
    const shape = (r, look) => star(m, m + size * 0.03, r, { inner: 0.45 }, look);
    return picture(
        size,
        size,
        lit
            ? [
                  shape(m - 0.5, { fill: '#2a1203', stroke: '#2a1203', strokeWidth: 1, strokeLinejoin: 'round' }),
                  shape(m - 2, {
                      fill: linear([colours.bright, colours.light, colours.mid, colours.dark]),
                      filter: relief({ size: size / 22, height: 3, shine: 0.5 }),
                  }),
              ]
            : [
                  shape(m - 1, { fill: '#000', opacity: 0.45 }),
                  shape(m - 1.5, {
                      fill: 'none',
                      stroke: bronze.mid,
                      strokeWidth: Math.max(1, size / 20),
                      strokeLinejoin: 'round',
                  }),
              ],
    );
}

/** The red disc that carries a count, or a word; the one for gains is golden. */
export function badge({ size = 26, words, colours = ['#ff6a4a', '#d9281a', '#8f120b'] }) {
    const r = size / 2;
    return picture(size, size, [
        circle(r, r, r - 0.3, { fill: '#2a0603' }),
        circle(r, r, r - 1.2, { fill: '#ffe9c4' }),
        circle(r, r, r - 2.6, { fill: radial(colours, { cx: 0.4, cy: 0.3, r: 0.75 }) }),
        words && text(words, r, r, size * 0.62, { fill: '#fff' }),
    ]);
}

/** A dot under pages that can be turned. */
export const dot = ({ size = 20, lit = false }) => {
    const r = size / 2;
    return picture(size, size, [
        circle(r, r, r - 1, { fill: '#0a0503', opacity: 0.8 }),
        circle(r, r, r - 2.5, {
            fill: lit ? radial([gold.bright, gold.light, gold.dark], { cx: 0.4, cy: 0.35, r: 0.7 }) : bronze.dark,
        }),
    ]);
};

/** An arrow on a small upright plate, at the edge of what it slides. */
export function pull({ w = 36, h = 84, symbol = 'mark-chevron', flip = false, turn = 0, state = 'normal', side = 'right' }) {
    const [light, mid, deep] = faces.brown.map((colour) => (state === 'down' ? darker(colour, 0.35) : colour));
    const shape = (inset, look) =>
        path(
            `M${-8} ${inset}H${w - 10 - inset}L${w - inset} ${10 + inset * 0.5}V${h - 10 - inset * 0.5}L${w - 10 - inset} ${h - inset}H${-8}Z`,
            look,
        );
    const plate = [
        shape(0, { fill: '#0a0503' }),
        shape(1, { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.4 }) }),
        shape(4, { fill: '#0a0503' }),
        shape(5, { fill: linear([light, mid, deep]) }),
    ];
    return picture(w, h, [
        side === 'right' ? plate : placed(w, 0, plate, { flip: true }),
        icon(symbol, w / 2 + (side === 'right' ? -3 : 3), h / 2, w * 0.6, {
            fill: linear([gold.bright, gold.mid]),
            outline: '#1a0d05',
            flip,
            turn,
        }),
    ]);
}

/** A picture of one thing and a word under it, as the head-up display uses. */
export function labelled({ w = 84, h = 72, holds, caption, state = 'normal', disc = lacquer, size = 16 }) {
    const down = state === 'down';
    const r = h * 0.39,
        cx = w / 2,
        cy = r + 2;
    const dim = (colour) => (down ? darker(colour, 0.3) : colour);
    return picture(w, h, [
        circle(cx, cy, r, { fill: '#0a0503' }),
        circle(cx, cy, r - 1, { fill: bronzed(), filter: relief({ size: 1.2, height: 2.4, shine: 0.5 }) }),
        circle(cx, cy, r - 4, { fill: '#0a0503' }),
        circle(cx, cy, r - 5, {
            fill: radial([dim(disc.mid), dim(disc.dark), dim(disc.deep)], { cy: 0.35, r: 0.7 }),
            filter: hollow(),
        }),
        thing(holds, cx, cy, r * 1.3, { light: down ? 0.7 : 1 }),
        text(caption, cx, h - size * 0.55 - 2, size, {
            fill: down ? '#e8cf98' : '#fff3cf',
            outline: '#1c0b06',
            outlineWidth: 2,
            fit: w - 4,
        }),
    ]);
}

/** Rays of light that turn behind what has been won. */
export const glory = ({ size }) => {
    const m = size / 2;
    return picture(size, size, [
        circle(m, m, m, {
            fill: radial([
                [0, gold.light, 0.5],
                [0.5, gold.mid, 0.16],
                [1, gold.mid, 0],
            ]),
        }),
        rays(m, m, m, { count: 14, colour: gold.light, width: 0.42, opacity: 0.34 }),
    ]);
};

/** One of the ten parts of a ring, its uppermost, in white: the game colours it. */
export function ringTenth({ outer = 52, inner = 39, degrees = 31 }) {
    const w = 34,
        h = 18;
    const [m, cy] = [w / 2, outer + 2];
    const at = (r, side) => {
        const turn = (side * degrees * Math.PI) / 360;
        return `${(m + r * Math.sin(turn)).toFixed(2)} ${(cy - r * Math.cos(turn)).toFixed(2)}`;
    };
    const shape =
        `M${at(outer, -1)}A${outer} ${outer} 0 0 1 ${at(outer, 1)}` +
        `L${at(inner, 1)}A${inner} ${inner} 0 0 0 ${at(inner, -1)}Z`;
    return picture(w, h, [
        path(shape, { fill: '#000', stroke: '#000', strokeWidth: 2.5, strokeLinejoin: 'round', opacity: 0.7 }),
        path(shape, { fill: linear(['#fff', '#e4e4e4', '#b4b4b4']) }),
    ]);
}

/** Somebody very small, in white: the game colours him, too. */
export function smallMan({ w = 16, h = 26 }) {
    const m = w / 2;
    const body = `M${m - 5.5} ${h - 2}V14q0 -4 4 -4h3q4 0 4 4V${h - 2}Z`;
    const dark = { fill: '#000', stroke: '#000', strokeWidth: 2.5, strokeLinejoin: 'round', opacity: 0.7 };
    const light = { fill: linear(['#fff', '#d8d8d8']) };
    return picture(w, h, [dark, light].map((look) => [circle(m, 5.5, 3.7, look), path(body, look)]));
}
