// War: flags, marks of armies, duel bars, grades of a battle.

import { bronze, darker, gold, grey, iron, lacquer } from '../lib/palette.mjs';
import { flourish } from '../lib/ornament.mjs';
import { icon } from '../lib/icons.mjs';
import { bronzed, gilded, metalled } from '../lib/surface.mjs';
import {
    blur,
    circle,
    ellipse,
    glow,
    group,
    line,
    linear,
    mirrored,
    path,
    picture,
    placed,
    polygon,
    radial,
    rect,
    relief,
    shadow,
} from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';

/** A flag on its pole, with a kingdom's sign; without a sign it is left for the game to write on. */
export function flag({ w = 42, h = 50, colours, sign }) {
    const cloth = `M${w * 0.16} ${h * 0.1}C${w * 0.4} ${h * 0.02} ${w * 0.6} ${h * 0.18} ${w * 0.97} ${h * 0.08}L${w * 0.86} ${h * 0.35}L${w * 0.97} ${h * 0.62}C${w * 0.62} ${h * 0.72} ${w * 0.4} ${h * 0.56} ${w * 0.16} ${h * 0.64}Z`;
    return picture(w, h, [
        line(w * 0.13, h * 0.06, w * 0.13, h * 0.98, { stroke: '#120905', strokeWidth: w * 0.11, strokeLinecap: 'round' }),
        line(w * 0.13, h * 0.06, w * 0.13, h * 0.98, { stroke: bronze.light, strokeWidth: w * 0.05, strokeLinecap: 'round' }),
        path(cloth, {
            fill: linear([colours.mid, colours.dark], 20),
            stroke: '#120905',
            strokeWidth: Math.max(1, w / 34),
            strokeLinejoin: 'round',
        }),
        path(cloth, {
            fill: linear(
                [
                    [0, '#fff', 0],
                    [0.3, '#fff', 0.22],
                    [0.5, '#000', 0.18],
                    [0.75, '#fff', 0.14],
                    [1, '#000', 0.1],
                ],
                0,
            ),
        }),
        sign &&
            text(sign, w * 0.54, h * 0.37, h * 0.42, { face: 'brush', fill: '#fff6dc', outline: colours.deep, outlineWidth: 1 }),
    ]);
}

/** A wide banner between two poles, for a title that the game writes on it. */
export const banner = ({ w = 124, h = 44, colours }) =>
    picture(w, h, [
        mirrored(w / 2, [
            line(6, 1, 6, h - 1, { stroke: '#120905', strokeWidth: 5 }),
            line(6, 2, 6, h - 2, { stroke: bronze.light, strokeWidth: 2 }),
        ]),
        path(`M8 5C${w * 0.3} 10 ${w * 0.7} 10 ${w - 8} 5V${h - 10}C${w * 0.7} ${h - 4} ${w * 0.3} ${h - 4} 8 ${h - 10}Z`, {
            fill: linear([colours.mid, colours.dark]),
            stroke: '#120905',
            strokeWidth: 1.5,
        }),
        path(`M11 9C${w * 0.3} 14 ${w * 0.7} 14 ${w - 11} 9V${h - 13}C${w * 0.7} ${h - 7} ${w * 0.3} ${h - 7} 11 ${h - 13}Z`, {
            fill: 'none',
            stroke: gold.light,
            strokeWidth: 1,
        }),
    ]);

/** An army on the campaign map: a shield with a helmet; greyed while it can't be reached. */
export function army({ size = 76, symbol, colours, reachable = true, crown = false }) {
    const s = size / 100;
    const look = reachable ? colours : grey(colours);
    const metal = reachable ? gold : iron;
    const shape = (inset, drawn) =>
        path(
            `M50 ${6 + inset}C64 ${14 + inset * 0.6} 78 ${16 + inset} ${88 - inset} ${16 + inset}C${90 - inset} 56 76 80 50 ${92 - inset}C24 80 ${10 + inset} 56 ${12 + inset} ${16 + inset}C22 ${16 + inset} 36 ${14 + inset * 0.6} 50 ${6 + inset}Z`,
            drawn,
        );
    return picture(
        size,
        size,
        group(
            [
                ellipse(50, 93, 26, 5, { fill: '#000', opacity: 0.45, filter: blur(2) }),
                shape(0, { fill: '#0d0705' }),
                shape(1.5, { fill: metalled(metal), filter: relief({ size: 1.6, height: 3 }) }),
                shape(8, { fill: '#0d0705' }),
                shape(9.5, { fill: radial([look.mid, look.dark, look.deep], { cy: 0.35, r: 0.7 }) }),
                icon(symbol, 50, 47, 50, {
                    fill: linear([metal.bright, metal.light, metal.mid]),
                    raised: { size: 1.4, height: 2.6 },
                    drop: true,
                }),
                crown &&
                    icon('crown', 50, 12, 26, { fill: linear([metal.bright, metal.mid]), outline: '#0d0705', outlineWidth: 2 }),
            ],
            { transform: `scale(${s})` },
        ),
    );
}

/** A word with its ornament: titles of results and windows. */
export function title({
    w,
    h,
    words,
    size = h * 0.5,
    fit = w - 24,
    colours = gold,
    glowing = true,
    back = true,
    line: drawn = true,
}) {
    return picture(w, h, [
        back &&
            ellipse(w / 2, h / 2, w * 0.48, h * 0.4, {
                fill: radial([
                    [0, '#0d0604', 0.75],
                    [0.6, '#0d0604', 0.45],
                    [1, '#0d0604', 0],
                ]),
            }),
        drawn && flourish(w / 2, h - size * 0.16, w * 0.24, { scale: Math.min(1.2, w / 330), colour: colours.light }),
        group(
            text(words, w / 2, h * 0.46, size, {
                fill: linear([colours.bright, colours.bright, colours.light]),
                outline: '#1d0a04',
                outlineWidth: size / 14,
                fit,
                raised: { size: 0.8, height: 1.2, shine: 0.3 },
            }),
            { filter: glowing ? glow(colours.mid, size / 9, 0.8) : undefined },
        ),
    ]);
}

/** The grade of a battle on a brush stroke. */
export function grade({ w = 330, h = 112, words, won }) {
    const colours =
        won === null
            ? { bright: '#f4efe0', light: '#d9cfb4', mid: '#9d8f70' }
            : won
              ? gold
              : { bright: '#f3f6f8', light: '#b9c6d0', mid: '#73838f' };
    const stroke = won === null ? '#4b4233' : won ? '#a02414' : '#2c3b49';
    return picture(w, h, [
        path(
            `M10 ${h * 0.62}C${w * 0.2} ${h * 0.2} ${w * 0.6} ${h * 0.14} ${w - 12} ${h * 0.3}C${w - 40} ${h * 0.42} ${w - 26} ${h * 0.5} ${w - 8} ${h * 0.56}C${w * 0.7} ${h * 0.8} ${w * 0.4} ${h * 0.86} 26 ${h * 0.88}C${w * 0.12} ${h * 0.76} 30 ${h * 0.68} 10 ${h * 0.62}Z`,
            { fill: linear([stroke, darker(stroke, 0.45)]), filter: shadow({ dy: 3, blur: 3 }) },
        ),
        path(`M40 ${h * 0.6}C${w * 0.3} ${h * 0.34} ${w * 0.6} ${h * 0.28} ${w - 50} ${h * 0.36}`, {
            fill: 'none',
            stroke: '#fff',
            strokeWidth: 2,
            opacity: 0.18,
        }),
        text(words, w / 2, h * 0.54, 42, {
            fill: linear([colours.bright, colours.light, colours.mid]),
            outline: '#160905',
            outlineWidth: 3,
            fit: w - 56,
            raised: { size: 1.2, height: 2.2, shine: 0.4 },
            drop: { dy: 2, blur: 2 },
        }),
    ]);
}

/** A bar of a duel: its trough with an ornament at the outer end. */
export function duelTrough({ w = 276, h = 38, side = 'left' }) {
    const shape = (i) => [
        [i, i],
        [w - 16 - i, i],
        [w - i * 1.4, h / 2],
        [w - 16 - i, h - i],
        [i, h - i],
    ];
    const content = [
        polygon(shape(0), { fill: '#0a0503' }),
        polygon(shape(1), { fill: bronzed(), filter: relief({ size: 1, height: 2, shine: 0.5 }) }),
        polygon(shape(5), { fill: '#0a0503' }),
        polygon(shape(6), { fill: linear(['#100805', '#35231a']) }),
    ];
    return picture(w, h, side === 'left' ? content : group(content, { transform: `translate(${w} 0) scale(-1 1)` }));
}

/** What fills it; cut off by the game as blood is lost. */
export function duelBar({ w = 262, h = 24, colours, side = 'left' }) {
    const content = [
        polygon(
            [
                [0, 0],
                [w - 12, 0],
                [w, h / 2],
                [w - 12, h],
                [0, h],
            ],
            { fill: linear([colours.light, colours.mid, colours.dark]) },
        ),
        rect(0, 2, w - 14, h * 0.3, { fill: '#fff', opacity: 0.3 }),
    ];
    return picture(w, h, side === 'left' ? content : group(content, { transform: `translate(${w} 0) scale(-1 1)` }));
}

/** The emblem over a duel. */
export const duelEmblem = ({ w = 230, h = 96 }) =>
    picture(w, h, [
        mirrored(
            w / 2,
            icon('spiked-dragon-head', w * 0.79, h * 0.42, h * 0.72, {
                fill: linear([bronze.light, bronze.dark]),
                outline: '#0d0705',
                raised: true,
                flip: false,
            }),
        ),
        circle(w / 2, h / 2, h * 0.48, { fill: '#0d0705' }),
        circle(w / 2, h / 2, h * 0.46, { fill: gilded(), filter: relief({ size: 1.8, height: 3.4 }) }),
        circle(w / 2, h / 2, h * 0.37, {
            fill: radial([lacquer.bright, lacquer.red, lacquer.dark], { cy: 0.3, r: 0.8 }),
            stroke: '#0d0705',
            strokeWidth: 2,
        }),
        icon('crossed-swords', w / 2, h / 2, h * 0.58, {
            fill: linear([gold.bright, gold.mid]),
            raised: { size: 1.2, height: 2.4 },
            drop: true,
        }),
    ]);

/** A round token of the mine fight with a sign; glowing while its mode is on. */
export function token({ size = 100, symbol, caption, colours, lit = false }) {
    const r = size / 2;
    return picture(
        size,
        size,
        group(
            [
                circle(r, r, r - 4, { fill: '#0a0503' }),
                circle(r, r, r - 5, { fill: lit ? gilded() : bronzed(), filter: relief({ size: 1.6, height: 3 }) }),
                circle(r, r, r - 12, { fill: '#0a0503' }),
                circle(r, r, r - 13, {
                    fill: radial([lit ? colours.light : colours.mid, colours.dark, colours.deep], { cy: 0.35, r: 0.75 }),
                }),
                icon(symbol, r, r - 5, size * 0.5, {
                    fill: linear([gold.bright, gold.light]),
                    raised: { size: 1, height: 2 },
                    drop: true,
                }),
                text(caption, r, size - 18, size * 0.17, { fill: '#fff3cf', outline: '#160905', outlineWidth: 2 }),
            ],
            { filter: lit ? glow(gold.light, 2.5, 1.1) : undefined },
        ),
    );
}

/** A mark that lies on the map: a symbol with a thick dark outline. */
export const mapMark = ({ w, h = w, symbol, size = Math.min(w, h) * 0.8, colours = gold, caption }) =>
    picture(w, h, [
        symbol &&
            icon(symbol, caption ? size / 2 + 2 : w / 2, h / 2, size, {
                fill: linear([colours.bright, colours.light, colours.mid]),
                outline: '#160905',
                outlineWidth: 2,
            }),
        caption &&
            text(caption, symbol ? (w + size) / 2 : w / 2, h / 2, h * 0.7, {
                fill: linear([colours.bright, colours.mid]),
                outline: '#160905',
                outlineWidth: 2,
                fit: w - (symbol ? size : 0) - 4,
            }),
    ]);

/**
 * What lies round an army on the campaign map: its tents, or, once it is `beaten`, a flag that can be dyed on a `plot`. Its mark hides
 * the middle of it.
 */
export function post({ beaten = false, plot = 'sown', w = 124, h = 74 }) {
    const outline = { stroke: '#2a160c', strokeLinejoin: 'round' };
    const tent = (x, y, size) => [
        path(`M${x} ${y - size}L${x + size * 0.8} ${y}H${x - size * 0.8}Z`, {
            fill: linear(['#f4dcae', '#d4a468', '#a8743c'], 30),
            ...outline,
            strokeWidth: 1.6,
        }),
        path(`M${x} ${y - size}L${x + size * 0.2} ${y}H${x - size * 0.16}Z`, { fill: '#4a2414' }),
        line(x, y - size, x, y - size - 12, { stroke: '#2a160c', strokeWidth: 2 }),
        path(`M${x} ${y - size - 12}l13 4l-13 4z`, { fill: '#c8372a', ...outline, strokeWidth: 1 }),
    ];
    const [far, near] = [h - 22, h - 5];
    const soil = (fill, stroke = outline.stroke) =>
        path(`M14 ${far}H${w - 12}L${w - 2} ${near}H4Z`, { fill, ...outline, stroke, strokeWidth: 1.4 });
    const rows = (draw) => [0.2, 0.5, 0.8].map((t) => draw(far + (near - far) * t, 15 - 8 * t, w - 13 + 8 * t));
    const sheaf = (x, y, size) => [
        ellipse(x + 2, y, size * 0.6, size * 0.16, { fill: '#1c120e', opacity: 0.35 }),
        placed(
            x,
            y,
            path('M-8 0Q-3 -9 -9 -18L-5 -21L0 -19L5 -21L9 -18Q3 -9 8 0Z', {
                fill: linear(['#ffe694', '#e0a83a', '#a8742c'], 20),
                ...outline,
                strokeWidth: 1.6,
            }),
            { scale: size / 20 },
        ),
        line(x - size * 0.22, y - size * 0.48, x + size * 0.22, y - size * 0.48, { stroke: '#8a4a1c', strokeWidth: 2.2 }),
    ];
    const snow = () => [
        soil(linear(['#ffffff', '#dbe6ee']), '#8496a8'),
        rows((y, left, right) => line(left, y, right, y, { stroke: '#b4c4d2', strokeWidth: 1.4, strokeDasharray: '11 6' })),
        ellipse(w - 21, near - 3, 20, 4, { fill: '#4c6480', opacity: 0.4 }),
    ];
    const cap = { fill: '#ffffff', stroke: '#8496a8', strokeWidth: 1 };
    const plots = {
        sown: () => [
            soil('#8a6238'),
            rows((y, left, right) => {
                const sprouts = Array.from(
                    { length: 15 },
                    (_, i) => `M${left + ((right - left) * (i + 0.5)) / 15} ${y + 1}l-1.6 -4m1.6 4l2 -4.4`,
                );
                return [
                    line(left, y + 1.6, right, y + 1.6, { stroke: '#5c3e22', strokeWidth: 1.6 }),
                    path(sprouts.join(''), { stroke: '#7fae3c', strokeWidth: 1.7, strokeLinecap: 'round' }),
                ];
            }),
        ],
        // stubble, and sheaves at its ends
        reaped: () => [
            soil('#dcb860'),
            rows((y, left, right) => line(left, y, right, y, { stroke: '#a87c34', strokeWidth: 2, strokeDasharray: '2 3' })),
            sheaf(35, near - 5, 17),
            sheaf(w - 32, far + 6, 18),
            sheaf(w - 17, near - 3, 21),
        ],
        // deep snow, and what people need in winter: wood, or hay
        wood: () => [
            snow(),
            [
                [-12, 0],
                [0, 0],
                [12, 0],
                [-6, 9],
                [6, 9],
                [0, 18],
            ].map(([x, up]) => [
                circle(w - 23 + x, near - 8 - up, 6, { fill: linear(['#e8bc80', '#b47c44']), ...outline, strokeWidth: 1.5 }),
                circle(w - 23 + x, near - 8 - up, 2.4, { fill: 'none', stroke: '#8a5a30', strokeWidth: 1 }),
            ]),
            path(
                `M${w - 33} ${near - 24}Q${w - 31} ${near - 34} ${w - 23} ${near - 34}T${w - 13} ${near - 24}L${w - 19} ${near - 28}H${w - 27}Z`,
                cap,
            ),
        ],
        hay: () => [
            snow(),
            placed(w - 23, near - 2, [
                path('M-15 0Q-19 -14 -10 -23Q0 -31 10 -23Q19 -14 15 0Q0 4 -15 0Z', {
                    fill: linear(['#ecc468', '#b8863a'], 20),
                    ...outline,
                    strokeWidth: 1.5,
                }),
                path('M-9 -3L-10 -11M-2 -2V-12M5 -3L6 -13M11 -5L11 -11', { stroke: '#8a5a24', strokeWidth: 1.4 }),
                path('M-14 -16Q-13 -27 0 -31Q13 -27 14 -16Q9 -12 6 -17Q1 -12 -4 -17Q-9 -12 -14 -16Z', cap),
            ]),
        ],
    };
    const flag = [
        line(12, far + 8, 12, 5, { stroke: '#2a160c', strokeWidth: 4, strokeLinecap: 'round' }),
        line(12, far + 8, 12, 5, { stroke: '#b8834a', strokeWidth: 2 }),
        path('M13 7C20 3 25 12 34 7L32 18L34 29C26 33 20 24 13 29Z', {
            fill: linear(['#4a7cf0', '#2a5cd8', '#1a3c98'], 0),
            ...outline,
            strokeWidth: 1.4,
        }),
        circle(12, 4, 2.6, { fill: gold.light, ...outline, strokeWidth: 0.8 }),
    ];
    return picture(w, h, [
        ellipse(w / 2, h - 14, w * 0.48, 13, {
            fill: radial([
                [0, '#3c2814', 0.5],
                [0.7, '#3c2814', 0.3],
                [1, '#1c120e', 0],
            ]),
        }),
        beaten ? [plots[plot](), flag] : [tent(32, h - 16, 36), tent(w - 33, h - 18, 38)],
    ]);
}
