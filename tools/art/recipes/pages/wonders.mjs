// Sights of the later maps: roads on a wall of rock, great bridges and falls, riders and beasts, lanterns, stars and burning fleets.

import { darker, gold, lighter } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path, placed, radial, rect } from '../../lib/svg.mjs';
import { edge, fire } from '../buildings-parts.mjs';
import { add, groundShadow, horse, polearm, seen, solid } from '../figures.mjs';
import { person } from '../figures-people.mjs';
import { between, chance, ink, ribbon, smooth, strands } from '../heroes-brush.mjs';
import { scatter } from '../land.mjs';
import { elephant } from '../soldiers-engines.mjs';
import { smoke, war, warship } from './sights.mjs';

const n = (value) => value.toFixed(1);
const open = (points) => `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}`;
const shut = (points) => `${open(points)}Z`;
const glow = (x, y, r, colour, opacity = 0.6) =>
    circle(x, y, r, { fill: radial([[0, colour, opacity], [0.45, colour, opacity * 0.45], [1, colour, 0]]) });

// ---- roads and bridges --------------------------------------------------------------------------------------------

/** A road of planks on beams that stick in a wall of rock, along points. */
export function gallery(points, { colour = '#b98a54', wide = 13 } = {}) {
    const dark = darker(colour, 0.45);
    const up = ([x, y], by) => [x, y - by];
    const pieces = points.slice(1).map((q, i) => [points[i], q]);
    const beam = (d, width, tone) => [
        path(d, { fill: 'none', stroke: ink, strokeWidth: width + 1.8, strokeLinecap: 'round' }),
        path(d, { fill: 'none', stroke: tone, strokeWidth: width, strokeLinecap: 'round' }),
    ];
    return pieces.map(([p, q]) => {
        const far = Math.hypot(q[0] - p[0], q[1] - p[1]);
        const [posts, boards] = [Math.max(2, Math.round(far / 38)), Math.round(far / 6.5)];
        const along = (count, from = 0) => Array.from({ length: count }, (_, i) => between(p, q, (i + from) / count));
        return [
            path(shut([p, q, up(q, -30), up(p, -30)]), { fill: linear([[0, '#120c0a', 0.5], [1, '#120c0a', 0]]) }),
            along(posts, 0.5).map(([x, y]) => [beam(`M${n(x + 7)} ${n(y + 27)}L${n(x)} ${n(y + 2)}`, 3, dark), beam(`M${n(x - 2)} ${n(y - 3)}V${n(y + 5)}`, 4, dark)]),
            path(shut([p, q, up(q, wide), up(p, wide)]), { fill: linear([darker(colour, 0.12), lighter(colour, 0.18)]), ...edge, strokeWidth: 1.3 }),
            path(along(boards, 0.5).map((spot) => open([spot, up(spot, wide)])).join(''), { stroke: darker(colour, 0.45), strokeWidth: 0.9, opacity: 0.8 }),
            path(shut([p, q, up(q, -4), up(p, -4)]), { fill: dark, ...edge }),
            along(posts * 2, 0.5).map(([x, y]) => beam(`M${n(x)} ${n(y)}V${n(y - 12)}`, 2, colour)),
            beam(open([up(p, 10), up(q, 10)]), 1.9, lighter(colour, 0.15)),
        ];
    });
}

/**
 * A long bridge of stone from x0 to x1, seen from its side, on arches; between the shares of `gap` it has fallen. `who`
 * stands on it, behind its front rail.
 */
export function archBridge(x0, x1, y, { arches = 5, rise = 34, high = 44, colour = '#b4ada0', gap, who } = {}) {
    const w = x1 - x0,
        top = (t) => y - high - Math.sin(Math.PI * t) * rise,
        at = (t, by = 0) => [x0 + w * t, top(t) - by];
    const pier = 0.2 / arches;
    const part = (from, to, seed) => {
        const random = chance(seed);
        const steps = Array.from({ length: 25 }, (_, i) => from + ((to - from) * i) / 24);
        const end = (t, torn) => (torn ? Array.from({ length: 5 }, (_, i) => [x0 + w * t + random(-9, 9), top(t) + ((y + 12 - top(t)) * (i + 0.5)) / 5]) : []);
        const holes = Array.from({ length: arches }, (_, i) => [(i + pier * arches * 0.5) / arches, (i + 1 - pier * arches * 0.5) / arches])
            .filter(([a, b]) => a >= from - 0.01 && b <= to + 0.01)
            .map(([a, b]) => {
                const r = ((b - a) * w) / 2,
                    crown = Math.max(top((a + b) / 2) + 13, y - r * 1.15);
                return `M${n(x0 + w * a)} ${n(y + 14)}V${n(crown + r * 0.8)}Q${n(x0 + w * a)} ${n(crown)} ${n(x0 + (w * (a + b)) / 2)} ${n(crown)}T${n(x0 + w * b)} ${n(crown + r * 0.8)}V${n(y + 14)}`;
            });
        const side = shut([...steps.map((t) => at(t)), ...end(to, to < 1), [x0 + w * to, y + 14], [x0 + w * from, y + 14], ...end(from, from > 0).reverse()]);
        const posts = Math.max(3, Math.round(((to - from) * w) / 19));
        const rail = (by) => steps.map((t) => at(t, by));
        return [
            path(shut([...rail(14), ...steps.map((t) => at(t)).reverse()]), { fill: linear([lighter(colour, 0.34), lighter(colour, 0.14)]), ...edge }), // the way itself
            Array.from({ length: posts + 1 }, (_, i) => at(from + ((to - from) * i) / posts, 14)).map(([x, b]) => rect(x - 1.8, b - 8, 3.6, 9, { fill: darker(colour, 0.1), stroke: ink, strokeWidth: 0.7 })),
            who,
            path(side, { fill: linear([lighter(colour, 0.16), darker(colour, 0.3)]), ...edge, strokeWidth: 1.6 }),
            path(
                [9, 18, 27, 36].map((down, r) => open(steps.map((t) => [x0 + w * t, Math.min(y + 12, top(t) + down)])) + steps.filter((_, i) => (i + r) % 2).map((t) => `M${n(x0 + w * t)} ${n(top(t) + down)}v-9`).join('')).join(''),
                { fill: 'none', stroke: darker(colour, 0.45), strokeWidth: 0.8, opacity: 0.55 },
            ),
            holes.map((d) => [
                path(d, { fill: linear(['#0c1420', '#22384c']), stroke: lighter(colour, 0.3), strokeWidth: 5.5 }),
                path(d, { fill: 'none', stroke: ink, strokeWidth: 1 }),
            ]),
            path(open(steps.map((t) => at(t))), { fill: 'none', stroke: ink, strokeWidth: 5 }),
            path(open(steps.map((t) => at(t))), { fill: 'none', stroke: lighter(colour, 0.34), strokeWidth: 3 }),
            Array.from({ length: posts + 1 }, (_, i) => at(from + ((to - from) * i) / posts)).map(([x, b]) => [
                rect(x - 2.6, b - 13, 5.2, 14, { fill: linear([lighter(colour, 0.4), darker(colour, 0.1)], 0), ...edge }),
                circle(x, b - 14.5, 2.7, { fill: lighter(colour, 0.45), ...edge }),
            ]),
            path(open(rail(8)), { fill: 'none', stroke: ink, strokeWidth: 4 }),
            path(open(rail(8)), { fill: 'none', stroke: lighter(colour, 0.28), strokeWidth: 2.4 }),
        ];
    };
    return [
        ellipse((x0 + x1) / 2, y + 16, w * 0.52, 13, { fill: '#08121c', opacity: 0.4 }),
        gap ? [part(0, gap[0], 3), part(gap[1], 1, 8)] : part(0, 1, 1),
    ];
}

/** Water that falls from (x, y), `h` deep, `w` wide. */
export function waterfall(x, y, w, h, { colour = '#7fc0cc', seed = 1 } = {}) {
    const random = chance(seed + Math.round(x)),
        spray = Math.round(w / 9) + 2;
    const sheet = smooth([[x - w * 0.42, y - 5], [x, y - 9], [x + w * 0.42, y - 5], [x + w * 0.47, y + h * 0.3], [x + w * 0.55, y + h], [x, y + h + 7], [x - w * 0.55, y + h], [x - w * 0.46, y + h * 0.3]]);
    const threads = (count, width) =>
        Array.from({ length: count }, () => {
            const k = random(-0.46, 0.46),
                from = random(0, 0.5),
                to = from + random(0.3, 0.5);
            return [[[x + k * w, y + h * from], [x + k * w * 1.06, y + (h * (from + to)) / 2], [x + k * w * 1.14, y + h * Math.min(1, to)]], width];
        });
    return [
        path(sheet, { fill: linear([lighter(colour, 0.62), lighter(colour, 0.1), lighter(colour, 0.5)]), stroke: darker(colour, 0.55), strokeWidth: 1.4 }),
        strands(threads(Math.round(w / 3), 3.4), { fill: darker(colour, 0.22), opacity: 0.7 }),
        strands(threads(Math.round(w / 2.4), 3), { fill: '#ffffff', opacity: 0.85 }),
        Array.from({ length: spray + 1 }, (_, i) => {
            const r = random(8, 15);
            return circle(x + (i / spray - 0.5) * w * 1.26, y + h + random(-2, 6), r, { fill: radial([[0, '#ffffff', 0.95], [0.6, '#f2fbfc', 0.7], [1, '#ffffff', 0]]) });
        }),
        ellipse(x, y + h - 4, w * 0.9, h * 0.2, { fill: radial([[0, '#ffffff', 0.5], [1, '#ffffff', 0]]) }),
    ];
}

/** Where the wall of a gorge begins and ends at x on the picture, looked for from y downwards. */
export function wallAt(land, x, y, gorge) {
    let top = y;
    while (land.wet(x, top) > 22) top++;
    let foot = top;
    while (land.wet(x, foot) > 0) foot++;
    return [top, foot + gorge];
}

// ---- riders, herds and beasts -------------------------------------------------------------------------------------

const gallops = [
    { feet: [[16, 10], [20, 16], [-14, 4], [-20, 8]], rise: 6, neck: -6, tail: 12 },
    { feet: [[-6, 12], [4, 14], [8, 6], [14, 2]], rise: -5, neck: -10, tail: 10 },
    { feet: [[14, 4], [6, 10], [-8, 12], [-16, 2]], rise: 2, neck: 2, tail: 14 },
];

/** Horses that run over the land without a rider: spots [x, y, size]. */
export const herd = (spots, coats, { heading = 170 } = {}) =>
    [...spots]
        .sort((a, b) => a[1] - b[1])
        .map(([x, y, scale], i) => {
            const coat = coats[(i * 3 + Math.round(x)) % coats.length];
            const parts = horse({ coat, mane: darker(coat, 0.62), trim: coat }, { ...gallops[i % 3], drop: 0 }).parts.slice(0, -4); // without cloth and saddle
            return [groundShadow(x, y, 44 * scale), dust(x + 34 * scale, y, 34 * scale, '#f0e2bc'), seen(parts, { x, y, scale, heading: heading + (i % 3) * 5 - 5, tilt: 18, line: 0.9 })];
        });

/** A rider with his long weapon on (x, y). */
export function rider(x, y, scale, { heading = 180, coat = {}, look = {}, ride = {}, pose = {}, arm = {}, shadow = true } = {}) {
    const animal = horse({ coat: '#3c3436', mane: '#120e10', cloth: '#7a2a22', ...coat }, ride);
    const seat = animal.saddle;
    const man = person(
        { tunic: '#33343c', armour: '#5a626a', shoulders: '#5a626a', hat: 'helmet', hatColour: '#5a626a', cloak: '#2c3a5c', bulk: 1.25, ...look },
        { lean: 4, handR: [8, -10, 15], handL: [15, -12, -6], weapon: [1, 0.5, 0], cloak: 8, ...pose, hip: seat, footR: add(seat, [3, -29, 15]), footL: add(seat, [5, -29, -15]) },
    );
    return [
        shadow && groundShadow(x, y, 46 * scale),
        seen([animal.parts, man.parts, polearm(man.handR, pose.weapon ?? [1, 0.5, 0], { back: 34, ahead: 62, tassel: '#e04a30', lift: 16, thick: 2.6, ...arm })], { x, y, scale, heading, tilt: 12, line: 1.1 }),
    ];
}

/** An elephant with a tower full of archers on its back; in water of a colour if it is `wading`. */
export const warElephant = (x, y, scale, { flip, frame = 0, wading } = {}) => {
    const beast = elephant('march', frame, '#b23a2c').parts.filter((_, i) => i !== 5); // its driver has no head of his own
    return [
        groundShadow(x, y, 62 * scale),
        placed(x, y, seen(beast, { x: 0, y: 0, scale, heading: 12, tilt: 12, line: 1.1 }), { flip }),
        wading && [
            ellipse(x, y + 3 * scale, 60 * scale, 17 * scale, { fill: radial([[0, wading, 1], [0.7, wading, 0.95], [1, wading, 0]]) }),
            [30, 52].map((r, i) => path(`M${n(x - r * scale)} ${n(y - 9 * scale)}Q${n(x)} ${n(y + (i ? 12 : -1) * scale)} ${n(x + r * scale)} ${n(y - 9 * scale)}`, { fill: 'none', stroke: '#f2faf8', strokeWidth: 2, opacity: 0.8 - i * 0.35 })),
        ],
    ];
};

/** People on foot with loads and spears, one behind the other: places [x, y], from the first to the last. */
export const porters = (places, scale, { heading = 0, tunics = ['#8a6a48', '#6a7a5a', '#a05a3c'] } = {}) =>
    places.map(([x, y], i) => {
        const step = i % 2 ? 7 : -7;
        const man = person(
            { tunic: tunics[i % tunics.length], hat: i % 3 ? 'straw' : 'scarf', hatColour: i % 3 ? '#d8b868' : '#a8402c', trousers: '#4a4034' },
            { lean: 8, footR: [step, 2, 6], footL: [-step, 4, -6], handR: [10, -10, 12], handL: [8, -14, -12] },
        );
        const load = i % 3 ? solid([[-13, 62, 0, 9], [-14, 50, 0, 9]], '#c89a5c', { lift: 2 }) : polearm(man.handR, [0.1, 1, 0], { back: 30, ahead: 48 });
        return seen([man.parts, load], { x, y, scale, heading, tilt: 12, line: 0.9 });
    });

/** An ox of wood that carries grain; it goes by itself, they say. */
export const woodenOx = (x, y, scale = 1) =>
    placed(
        x,
        y,
        [
            ellipse(4, 1, 32, 6, { fill: '#1a120c', opacity: 0.32 }),
            [-17, -9, 11, 19].map((leg, i) => path(`M${leg - 2.6} -18L${leg - 2.6 + (i % 2 ? 3 : -3)} 0H${leg + 3 + (i % 2 ? 3 : -3)}L${leg + 2.6} -18Z`, { fill: i % 2 ? '#8a5a30' : '#6a4222', ...edge })),
            rect(-25, -36, 50, 20, { rx: 3, fill: linear(['#d8a464', '#9a6434']), ...edge }),
            path('M-25 -29H25M-25 -23H25M-10 -36V-16M9 -36V-16', { stroke: '#6a4222', strokeWidth: 1 }),
            [-14, 0, 14].map((a) => ellipse(a, -40, 9, 7, { fill: linear(['#f0dcae', '#b08a54']), ...edge })),
            path('M-24 -34L-38 -40L-44 -30L-40 -24L-25 -24Z', { fill: linear(['#d8a464', '#8a5a30']), ...edge }),
            path('M-36 -40C-38 -48 -34 -50 -30 -50M-32 -38C-30 -46 -26 -47 -22 -46', { fill: 'none', stroke: '#f0e4c8', strokeWidth: 2.6, strokeLinecap: 'round' }),
            circle(-37, -33, 1.6, { fill: ink }),
        ],
        { scale },
    );

/** The emperor's carriage, on its way to the right: red lacquer under a golden roof, and four horses before it. */
export const stateCoach = (x, y, scale = 1) => {
    const wheel = (a) => [
        circle(a, -15, 16, { fill: 'none', stroke: ink, strokeWidth: 6.4 }),
        circle(a, -15, 16, { fill: 'none', stroke: gold.mid, strokeWidth: 3.6 }),
        path([0, 45, 90, 135].map((turn) => {
            const [dx, dy] = [16 * Math.cos((turn * Math.PI) / 180), 16 * Math.sin((turn * Math.PI) / 180)];
            return `M${n(a - dx)} ${n(-15 - dy)}L${n(a + dx)} ${n(-15 + dy)}`;
        }).join(''), { stroke: '#8a2a1c', strokeWidth: 2.4 }),
        circle(a, -15, 4, { fill: gold.light, ...edge }),
    ];
    const horses = [[104, -10, 0.62], [150, -12, 0.62], [112, 2, 0.66], [160, 0, 0.66]].map(([a, b, size], i) => {
        const { parts } = horse({ coat: i % 2 ? '#f4f0e8' : '#e2dccf', mane: '#b8b0a2', cloth: '#c8342a', trim: gold.mid }, { ...gallops[i % 3] });
        return seen(parts, { x: x + a * scale, y: y + b * scale, scale: size * scale, heading: 4, tilt: 12, line: 1 });
    });
    return [
        groundShadow(x, y, 60 * scale),
        groundShadow(x + 130 * scale, y, 60 * scale),
        horses.slice(0, 2),
        placed(x, y, [
            path('M40 -24L150 -34', { stroke: ink, strokeWidth: 5 }),
            path('M40 -24L150 -34', { stroke: gold.mid, strokeWidth: 2.6 }),
            rect(-46, -34, 92, 12, { rx: 2, fill: linear([gold.light, gold.dark]), ...edge }),
            rect(-38, -76, 76, 44, { fill: linear(['#d23a2c', '#7a1a14']), ...edge }),
            [-22, 22].map((a) => path(`M${a - 12} -72H${a + 12}V-44Q${a} -38 ${a - 12} -44Z`, { fill: linear(['#ffe7a0', '#d99a34']), ...edge })),
            [-38, 0, 38].map((a) => rect(a - 2, -78, 4, 46, { fill: gold.mid, stroke: ink, strokeWidth: 0.8 })),
            path('M-62 -72Q-40 -78 -30 -96Q0 -108 30 -96Q40 -78 62 -72Q30 -80 0 -80T-62 -72Z', { fill: linear([gold.bright, gold.mid, gold.dark]), ...edge }),
            path('M-28 -96Q0 -107 28 -96Q16 -101 0 -101T-28 -96Z', { fill: '#ffffff' }),
            circle(0, -107, 5, { fill: '#d8342a', ...edge }),
            [-58, 58].map((a) => path(`M${a} -72v13`, { stroke: '#c8342a', strokeWidth: 3.4 })),
            [-26, 26].map(wheel),
        ], { scale }),
        horses.slice(2),
    ];
};

/** A hole in the ice, and somebody who sits at it with his line. */
export const iceFisher = (x, y, scale = 1, coat = '#8a5a3c') =>
    placed(x, y, [
        ellipse(24, 1, 15, 5.4, { fill: '#2f6480', stroke: '#f4fafc', strokeWidth: 2.4 }),
        path('M-12 0C-13 -16 -8 -26 0 -27C8 -26 11 -14 11 0Z', { fill: linear([lighter(coat, 0.25), darker(coat, 0.3)]), ...edge }),
        path('M4 -18L12 -16L20 -30', { fill: 'none', stroke: ink, strokeWidth: 1.8 }),
        path('M20 -30L24 0', { stroke: '#4a4038', strokeWidth: 0.9 }),
        circle(1, -31, 6, { fill: '#e8bd92', ...edge }),
        path('M-13 -31Q1 -48 15 -31Q1 -36 -13 -31Z', { fill: linear(['#f0dca0', '#b08a4a']), ...edge }),
        rect(-27, -9, 13, 9, { rx: 1.5, fill: '#a8713e', ...edge }),
        path('M-25 -9q5 -7 9 0', { fill: '#c8d8e0', ...edge }),
    ], { scale });

/** A lion of snow, as those at the gates are of stone. */
export const snowLion = (x, y, scale = 1) =>
    placed(x, y, [
        ellipse(4, 1, 28, 6, { fill: '#3a5468', opacity: 0.4 }),
        path('M-22 0C-26 -20 -18 -32 -8 -36L14 -34C22 -24 20 -12 22 0Z', { fill: linear(['#ffffff', '#b8cfdd']), ...edge }),
        path('M-14 0V-14M-2 0V-12M10 0V-14', { stroke: '#8aa8ba', strokeWidth: 1.6 }),
        [[-15, -44], [-12, -56], [0, -62], [13, -57], [17, -45], [11, -34], [-10, -34]].map(([a, b]) => circle(a, b, 8, { fill: '#eef5f8', stroke: '#6a8698', strokeWidth: 1.1 })),
        circle(1, -46, 14, { fill: radial(['#ffffff', '#d3e2ea']), ...edge }),
        [-5, 7].map((a) => circle(a, -49, 2.2, { fill: ink })),
        path('M-3 -43h8l-4 4z', { fill: '#e0742c', ...edge }),
        path('M-7 -37Q1 -32 9 -37', { fill: 'none', stroke: ink, strokeWidth: 1.8 }),
    ], { scale });

/** A cloud of dust on the ground. */
export const dust = (x, y, r, colour = '#d8c49a') =>
    [[0, 0, 1], [0.9, -0.25, 0.8], [1.7, -0.1, 0.6], [0.5, -0.6, 0.7]].map(([a, b, k]) =>
        ellipse(x + a * r, y + b * r * 0.6 - r * 0.2, r * k, r * k * 0.62, { fill: radial([[0, colour, 0.75], [0.6, colour, 0.45], [1, colour, 0]]) }),
    );

/** A white crane in the air. */
export const crane = (x, y, scale = 1, flip) =>
    placed(
        x,
        y,
        [
            path('M4 2C-14 -4 -26 -22 -52 -30C-46 -20 -40 -15 -34 -12C-40 -12 -46 -10 -50 -7C-34 -6 -18 6 2 8Z', { fill: '#ffffff', ...edge }),
            path('M-52 -30C-46 -20 -40 -15 -34 -12C-40 -12 -46 -10 -50 -7L-42 -6C-36 -9 -30 -10 -26 -9C-34 -15 -42 -22 -46 -27Z', { fill: '#2a2426' }),
            path('M6 0C8 -18 20 -30 40 -42C38 -32 35 -27 31 -23C36 -25 41 -25 45 -24C32 -17 24 -4 12 6Z', { fill: '#f2f5f6', ...edge }),
            path('M40 -42C38 -32 35 -27 31 -23C36 -25 41 -25 45 -24L38 -20C34 -20 30 -19 27 -17C33 -24 36 -32 37 -40Z', { fill: '#2a2426' }),
            path('M-6 5C4 -3 14 -2 22 2C30 5 36 0 44 -3L46 -1C38 6 30 11 20 9C10 14 0 12 -6 5Z', { fill: '#ffffff', ...edge }),
            path('M44 -3L56 -3L46 0Z', { fill: '#c8a040', ...edge }),
            circle(44, -3.4, 2, { fill: '#d8342a' }),
            path('M-6 5L-34 12M-6 8L-32 17', { stroke: '#3a3234', strokeWidth: 1.6, strokeLinecap: 'round' }),
        ],
        { scale, flip },
    );

/** Undergrowth all over a land, but for its roads: leaves a little darker and lighter than the ground. */
export function ferns(land, count, [dark, light], seed = 1) {
    const leaves = [[], []];
    scatter(960, 1280, count, (x, y) => land.wet(x, y) > 26 && land.trodden(x, y) > 9 && land.slope(x, y) < 0.5 && land.lift(x, y) !== undefined, seed).forEach(([x, y, k], i) => {
        const [foot, size] = [land.lift(x, y), 11 + k * 11];
        for (let way = -3; way <= 3; way++) {
            const turn = (way / 3) * 1.25;
            const [a, b] = [Math.sin(turn) * size, Math.cos(turn) * size * 0.8];
            leaves[(i + way) & 1].push([[[x, foot], [x + a * 0.6, foot - b * 0.95], [x + a * 1.15, foot - b * 0.62]], 4.2]);
        }
    });
    return [strands(leaves[0], { fill: dark, opacity: 0.6 }), strands(leaves[1], { fill: light, opacity: 0.6 })];
}

// ---- fire and light -----------------------------------------------------------------------------------------------

/** A warship in flames, with their light on the water. */
export const fireship = (x, y, scale = 1, look = {}) =>
    war(
        [
            ellipse(x, y + 16 * scale, 130 * scale, 34 * scale, { fill: radial([[0, '#ff9a3a', 0.75], [0.5, '#f0602a', 0.35], [1, '#f0602a', 0]]) }),
            smoke(x + 14 * scale, y - 80 * scale, 130 * scale, { colour: '#1c1418', opacity: 0.55, drift: 0.8 }),
            glow(x, y - 50 * scale, 120 * scale, '#ff8a3a', 0.5),
            warship(x, y, scale, { hull: '#5a2a1c', sail: '#c8643a', trim: '#e8a030', ...look }),
            [[-46, -14, 26], [-16, -34, 36], [22, -30, 40], [50, -12, 26], [4, -92, 26]].map(([a, b, size]) => fire(x + (look.flip ? -a : a) * scale, y + b * scale, size * scale, { smoke: false })),
        ],
        warship(x, y, scale, { trim: '#3f74a0', ...look }),
    );

/** A paper lantern that floats in the air, or on water. */
export const lantern = (x, y, s = 1, { afloat } = {}) => [
    glow(x, y - 8 * s, 30 * s, '#ffb45a', 0.75),
    afloat && ellipse(x, y + 6 * s, 18 * s, 3.4 * s, { fill: '#ffd08a', opacity: 0.6 }),
    path(smooth([[x - 7 * s, y - 19 * s], [x + 7 * s, y - 19 * s], [x + 8.5 * s, y - 6 * s], [x + 5 * s, y], [x - 5 * s, y], [x - 8.5 * s, y - 6 * s]]), { fill: linear(['#ffe9a8', '#ffb04a', '#e8602a']), stroke: '#7a2810', strokeWidth: 1 }),
    afloat && path(`M${n(x - 11 * s)} ${n(y)}H${n(x + 11 * s)}L${n(x + 7 * s)} ${n(y + 5 * s)}H${n(x - 7 * s)}Z`, { fill: '#c8506a', ...edge }),
];

/** A star that falls from `from` to `to`. */
export function fallingStar([x0, y0], [x, y], size = 1) {
    const trail = (width, colour, opacity, start = 0) => {
        const [a, b] = between([x0, y0], [x, y], start);
        return path(ribbon([[a, b], [a + (x - a) * 0.5 + 8, b + (y - b) * 0.5 - 8], [x, y]], [0, width * 0.5, width]), { fill: colour, opacity });
    };
    const rays = Array.from({ length: 8 }, (_, i) => {
        const [turn, far] = [(i * Math.PI) / 4 + 0.2, (i % 2 ? 20 : 42) * size];
        const [c, s] = [Math.cos(turn), Math.sin(turn)];
        return `M${n(x + c * far)} ${n(y + s * far)}L${n(x - s * 6 * size)} ${n(y + c * 6 * size)}L${n(x + s * 6 * size)} ${n(y - c * 6 * size)}Z`;
    }).join('');
    return [
        trail(64 * size, '#ff9a4a', 0.2),
        trail(38 * size, '#ffc86a', 0.4, 0.12),
        trail(18 * size, '#fff2c0', 0.85, 0.3),
        glow(x, y, 120 * size, '#ffd88a', 0.85),
        path(rays, { fill: '#fffbe6' }),
        circle(x, y, 13 * size, { fill: radial(['#ffffff', '#fff6c8', '#ffd86a']) }),
    ];
}

/** An altar of round steps with seven lamps in the order of the Plough. */
export function starAltar(x, y, w) {
    const steps = [[1, 0], [0.8, 13], [0.6, 26]];
    const lamps = [[-0.42, 0.04], [-0.28, -0.06], [-0.14, -0.03], [-0.01, 0.02], [0.04, 0.13], [0.26, 0.14], [0.28, 0.01]];
    const stone = '#c2b79c';
    return [
        ellipse(x + 12, y + 4, w * 0.54, w * 0.2, { fill: '#1a120c', opacity: 0.32 }),
        steps.map(([k, up]) => {
            const [rx, ry] = [(w / 2) * k, w * 0.17 * k];
            return [
                path(`M${n(x - rx)} ${n(y - up - 13)}V${n(y - up)}A${n(rx)} ${n(ry)} 0 0 0 ${n(x + rx)} ${n(y - up)}V${n(y - up - 13)}Z`, { fill: linear([lighter(stone, 0.1), darker(stone, 0.35)], 0), ...edge, strokeWidth: 1.4 }),
                path(Array.from({ length: 15 }, (_, i) => {
                    const t = ((i + 1) / 16) * Math.PI;
                    return `M${n(x - Math.cos(t) * rx)} ${n(y - up + Math.sin(t) * ry)}v-13`;
                }).join(''), { stroke: darker(stone, 0.45), strokeWidth: 0.9, opacity: 0.6 }),
                ellipse(x, y - up - 13, rx, ry, { fill: linear([lighter(stone, 0.4), lighter(stone, 0.12)]), ...edge, strokeWidth: 1.4 }),
            ];
        }),
        ellipse(x, y - 39, w * 0.27, w * 0.09, { fill: '#2c3c6c', stroke: gold.mid, strokeWidth: 2 }),
        path(open(lamps.map(([a, b]) => [x + a * w * 0.62, y - 40 + b * w * 0.5])), { fill: 'none', stroke: '#ffe9a8', strokeWidth: 1.6, opacity: 0.8 }),
        lamps.map(([a, b]) => {
            const [lx, ly] = [x + a * w * 0.62, y - 40 + b * w * 0.5];
            return [
                glow(lx, ly - 22, 30, '#ffc86a', 0.9),
                path(`M${n(lx)} ${n(ly)}V${n(ly - 15)}`, { stroke: ink, strokeWidth: 4 }),
                path(`M${n(lx)} ${n(ly)}V${n(ly - 15)}`, { stroke: gold.mid, strokeWidth: 2 }),
                path(`M${n(lx - 7)} ${n(ly - 18)}H${n(lx + 7)}L${n(lx + 4)} ${n(ly - 12)}H${n(lx - 4)}Z`, { fill: gold.light, ...edge }),
                fire(lx, ly - 17, 10, { smoke: false }),
            ];
        }),
    ];
}

/** Ice that hangs from an edge along points. */
export function icicles(points, long = 20, seed = 1) {
    const random = chance(seed);
    const list = [];
    points.slice(1).forEach((q, i) => {
        const p = points[i],
            count = Math.round(Math.hypot(q[0] - p[0], q[1] - p[1]) / 8);
        for (let k = 0; k < count; k++) {
            const [x, y] = between(p, q, (k + random(0.2, 0.8)) / count);
            list.push(`M${n(x - 4)} ${n(y - 2)}L${n(x + random(-1, 1))} ${n(y + long * random(0.35, 1))}L${n(x + 4)} ${n(y - 2)}Z`);
        }
        list.push(shut([[p[0], p[1] - 5], [q[0], q[1] - 5], [q[0], q[1] + 3], [p[0], p[1] + 3]]));
    });
    return path(list.join(''), { fill: linear(['#ffffff', '#c8e6f4', '#8fc0dc']), stroke: '#6a9cbc', strokeWidth: 0.8 });
}

/** Somebody in a wide robe who plays the zither on (x, y). */
export const zither = (x, y, scale = 1, colour = '#f2ead8') =>
    placed(
        x,
        y,
        [
            path('M-15 0C-13 -18 -7 -27 0 -28C7 -27 13 -18 15 0Z', { fill: linear([lighter(colour, 0.3), darker(colour, 0.18)], 0), ...edge }),
            path('M-3 -27L0 -14L3 -27Z', { fill: '#3a5a8c', ...edge }),
            circle(0, -33, 6, { fill: '#eac8a0', ...edge }),
            path('M-6.5 -34C-6 -44 6 -44 6.5 -34C3 -37 -3 -37 -6.5 -34Z', { fill: '#1c1614', ...edge }),
            path('M-3 -29Q0 -20 3 -29Z', { fill: '#1c1614' }),
            path('M-24 -7H24L21 -1H-21Z', { fill: linear(['#a8582c', '#5a2814']), ...edge }),
            path('M-22 -5.4H22M-22 -3.6H22', { stroke: '#f4dca0', strokeWidth: 0.7 }),
            path('M-10 -12L-7 -6M10 -12L6 -6', { stroke: '#eac8a0', strokeWidth: 3.4, strokeLinecap: 'round' }),
            path('M-18 -1V6M18 -1V6', { stroke: '#5a2814', strokeWidth: 3 }),
        ],
        { scale },
    );

export { glow };
