// What hats, helmets and hair have in common: bands, domes, jewels, pins, flowers and loose ends of cloth.

import { darker, lighter } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path, radial } from '../../lib/svg.mjs';
import { smooth, stroke } from '../heroes-brush.mjs';
import { inked, shine, volume } from './sitter.mjs';

export const woven = (cloth, light, dark, angle = 30) => linear([lighter(cloth, light), cloth, darker(cloth, dark)], angle);

/** Half a hoop round the brow at height y; r its width, sag how far it hangs in front. */
export const hoop = ({ at }, y, r, sag = 6) =>
    Array.from({ length: 9 }, (_, i) => {
        const a = ((-90 + i * 22.5) * Math.PI) / 180;
        return at(r * Math.sin(a), y + sag * Math.cos(a) - sag * 0.35, r * 0.92 * Math.cos(a) + 2);
    });

/** Between two hoops. */
export const band = (who, y0, y1, r0, r1, fill, sag = 6, filter) =>
    path(
        `${smooth(hoop(who, y0, r0, sag), false)}L${smooth(hoop(who, y1, r1, sag).reverse(), false).slice(1)}Z`,
        inked(fill, 1.3, filter),
    );

export function dome(who, y, r, height, fill) {
    const brim = hoop(who, y, r),
        [x, top] = [who.x0, y - height];
    return path(
        `${smooth(brim, false)}C${x + r * 1.02} ${y - height * 0.62} ${x + r * 0.55} ${top} ${x} ${top}C${x - r * 0.55} ${top} ${x - r * 1.08} ${y - height * 0.6} ${brim[0][0]} ${brim[0][1]}Z`,
        inked(fill, 1.4, volume(6, 4, 0.5)),
    );
}

/** A smooth band along points, as wide at each of them as `widths` says. */
export function streamer(points, widths) {
    const sides = [[], []];
    points.forEach(([x, y], i) => {
        const [a, b] = [points[Math.max(0, i - 1)], points[Math.min(points.length - 1, i + 1)]];
        const far = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
        const [nx, ny] = [-(b[1] - a[1]) / far, (b[0] - a[0]) / far];
        sides[0].push([x + (nx * widths[i]) / 2, y + (ny * widths[i]) / 2]);
        sides[1].unshift([x - (nx * widths[i]) / 2, y - (ny * widths[i]) / 2]);
    });
    return smooth([...sides[0], ...sides[1]]);
}

/** The ends of a cloth that is tied behind the head. */
export const tie = ({ x0, cloth }) => [
    path(streamer([[x0 - 30, -42], [x0 - 52, -30], [x0 - 60, -2], [x0 - 72, 22]], [5, 8, 9, 3]), inked(cloth, 1)),
    path(streamer([[x0 - 30, -42], [x0 - 46, -22], [x0 - 50, 14], [x0 - 58, 40]], [5, 7, 8, 3]), inked(darker(cloth, 0.2), 1)),
];

export const gem = ({ metal }, x, y, r, colour = '#d6322c') => [
    circle(x, y, r + 1.6, inked(shine(metal), 1)),
    circle(x, y, r, { fill: radial([lighter(colour, 0.7), colour, darker(colour, 0.5)], { cx: 0.35, cy: 0.3, r: 0.8 }) }),
];

export const coronet = (who) => [
    path(
        `M${who.x0 - 13} -58L${who.x0 - 17} -76L${who.x0 - 8} -70L${who.x0} -84L${who.x0 + 8} -70L${who.x0 + 17} -76L${who.x0 + 13} -58Z`,
        inked(shine(who.metal), 1.3, volume(1.5, 3, 0.8)),
    ),
    stroke([[who.x0 - 26, -65], [who.x0 + 26, -67]], 3, { colour: who.metal.light, ends: 0.6 }),
    gem(who, who.x0, -67, 3),
];

export const flower = (x, y, r, colour) => [
    [0, 72, 144, 216, 288].map((degrees) => {
        const a = (degrees * Math.PI) / 180;
        return ellipse(x + Math.cos(a) * r * 0.6, y + Math.sin(a) * r * 0.6, r * 0.55, r * 0.55, {
            fill: radial([lighter(colour, 0.5), colour]),
            stroke: darker(colour, 0.5),
            strokeWidth: 0.7,
        });
    }),
    circle(x, y, r * 0.25, { fill: '#ffe28a' }),
];

/** A hairpin that sticks out to the side d, with beads that hang from it. */
export const pin = ({ x0, metal }, d, y, long = 16) => [
    stroke([[x0 + d * 8, y], [x0 + d * 38, y - 10]], 2.6, { colour: metal.light, ends: 0.7 }),
    circle(x0 + d * 39, y - 10, 3.4, { fill: metal.bright, stroke: metal.dark, strokeWidth: 1 }),
    [0, 1, 2].map((i) => circle(x0 + d * 39, y - 3 + i * (long / 3), 1.8, { fill: i === 2 ? '#d6322c' : metal.light })),
];
