// What great places are built of, seen from the front and a little from above: walls, gates, halls and palisades.

import { darker, gold, lighter } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path, placed, radial, rect } from '../../lib/svg.mjs';
import { drum, edge, fire, plain, tent } from '../buildings-parts.mjs';
import { groundShadow, polearm, seen } from '../figures.mjs';
import { person } from '../figures-people.mjs';
import { between, chance, ink, strands } from '../heroes-brush.mjs';

/**
 * A land is drawn twice: in its war, and as it lies once the war has been won there. Then nothing burns, what was broken is whole,
 * and all banners are ours. They have a picture of their own: the game dyes it in the colour of the player's kingdom.
 */
let peace = false;
let raised = [];
export function inPeace(draw) {
    peace = true;
    raised = [];
    try {
        return draw();
    } finally {
        peace = false;
    }
}
/** What was left out of the last land in peace. Drawn only now: each picture has its own paints. */
export const ourBanners = () => raised.map((draw) => draw());
function ours(draw) {
    raised.push(draw);
    return '';
}
/** What only the war brings, and what is there instead of it afterwards. */
export const war = (there, afterwards) => (peace ? (afterwards ?? '') : there);
const ourColour = '#2a5cd8'; // the blue that can be dyed

const n = (value) => value.toFixed(1);
const open = (points) => `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}`;
const shut = (points) => `${open(points)}Z`;

/** A curved roof with raised corners; its eaves lie at `y`, `w` wide, the ridge `h` higher. */
export function eaves(x, y, w, h, { roof, ridge }, { snow, top = 0.56 } = {}) {
    const half = w / 2,
        t = half * top;
    const side = (k) => `C${n(x + k * half * 0.74)} ${n(y - h * 0.1)} ${n(x + k * t * 1.06)} ${n(y - h * 0.5)} ${n(x + k * t)} ${n(y - h)}`;
    const back = `C${n(x + t * 1.06)} ${n(y - h * 0.5)} ${n(x + half * 0.74)} ${n(y - h * 0.1)} ${n(x + half)} ${n(y - h * 0.2)}`;
    const shape = `M${n(x - half)} ${n(y - h * 0.2)}${side(-1)}H${n(x + t)}${back}Q${n(x + half * 0.7)} ${n(y + 1)} ${n(x + half * 0.4)} ${n(y + 2)}H${n(x - half * 0.4)}Q${n(x - half * 0.7)} ${n(y + 1)} ${n(x - half)} ${n(y - h * 0.2)}Z`;
    const count = Math.max(6, Math.round(w / 7));
    const ribs = Array.from({ length: count - 1 }, (_, i) => {
        const k = ((i + 1) / count) * 2 - 1;
        return `M${n(x + k * t)} ${n(y - h)}Q${n(x + k * t * 1.1)} ${n(y - h * 0.4)} ${n(x + k * half * 0.93)} ${n(y + 1 - Math.abs(k) ** 5 * h * 0.16)}`;
    }).join('');
    const colour = snow ? '#e6eef2' : roof;
    return [
        path(shape, { fill: linear([lighter(colour, 0.25), colour, darker(colour, 0.3)]), ...edge, strokeWidth: 1.4 }),
        path(ribs, { fill: 'none', stroke: darker(colour, snow ? 0.25 : 0.5), strokeWidth: 1, opacity: 0.8 }),
        path(`M${n(x - half)} ${n(y - h * 0.2)}Q${n(x - half * 0.7)} ${n(y + 1)} ${n(x - half * 0.4)} ${n(y + 2)}H${n(x + half * 0.4)}Q${n(x + half * 0.7)} ${n(y + 1)} ${n(x + half)} ${n(y - h * 0.2)}`, { fill: 'none', stroke: ink, strokeWidth: 4, strokeLinecap: 'round' }),
        path(`M${n(x - half)} ${n(y - h * 0.2)}Q${n(x - half * 0.7)} ${n(y + 1)} ${n(x - half * 0.4)} ${n(y + 2)}H${n(x + half * 0.4)}Q${n(x + half * 0.7)} ${n(y + 1)} ${n(x + half)} ${n(y - h * 0.2)}`, { fill: 'none', stroke: ridge, strokeWidth: 2, strokeLinecap: 'round' }),
        path(`M${n(x - t - 2)} ${n(y - h - 3)}Q${n(x - t)} ${n(y - h)} ${n(x - t + 5)} ${n(y - h)}H${n(x + t - 5)}Q${n(x + t)} ${n(y - h)} ${n(x + t + 2)} ${n(y - h - 3)}`, { fill: 'none', stroke: ink, strokeWidth: 6, strokeLinecap: 'round' }),
        path(`M${n(x - t - 2)} ${n(y - h - 3)}Q${n(x - t)} ${n(y - h)} ${n(x - t + 5)} ${n(y - h)}H${n(x + t - 5)}Q${n(x + t)} ${n(y - h)} ${n(x + t + 2)} ${n(y - h - 3)}`, { fill: 'none', stroke: snow ? '#ffffff' : ridge, strokeWidth: 3.4, strokeLinecap: 'round' }),
    ];
}

/** A storey with pillars and lattice windows on (x, y). */
export function storey(x, y, w, h, { wall, pillar, trim, wood }, { bays = Math.max(3, Math.round(w / 16)), glow, door } = {}) {
    const bay = w / bays;
    const pane = glow ? '#ffcf6a' : '#e8d4a4';
    return [
        rect(x - w / 2, y - h, w, h, { fill: linear([darker(wall, 0.35), wall]), ...edge }),
        Array.from({ length: bays }, (_, i) => {
            const left = x - w / 2 + i * bay + bay * 0.22;
            if (door && i === (bays - 1) / 2) return rect(left - bay * 0.1, y - h * 0.78, bay * 0.76, h * 0.78, { fill: '#2a140e', ...edge });
            return [
                rect(left, y - h * 0.7, bay * 0.56, h * 0.46, { fill: pane, stroke: darker(wood, 0.2), strokeWidth: 1.2 }),
                path(`M${n(left + bay * 0.28)} ${n(y - h * 0.7)}v${n(h * 0.46)}M${n(left)} ${n(y - h * 0.47)}h${n(bay * 0.56)}`, { stroke: wood, strokeWidth: 0.9 }),
            ];
        }),
        rect(x - w / 2, y - h, w, h * 0.15, { fill: darker(pillar, 0.15), ...edge }),
        rect(x - w / 2, y - h * 0.13, w, h * 0.13, { fill: trim, ...edge }),
        Array.from({ length: bays + 1 }, (_, i) => rect(x - w / 2 + i * bay - 2, y - h, 4, h, { fill: linear([lighter(pillar, 0.2), darker(pillar, 0.2)], 0), stroke: ink, strokeWidth: 0.7 })),
    ];
}

/** A hall of several storeys on (x, y): each smaller than the one below. */
export function pavilion(x, y, w, style, { tiers = 2, h = 24, rise = 20, shrink = 0.8, over = 1.32, snow, glow, door = true } = {}) {
    const list = [];
    let [wide, foot] = [w, y];
    for (let tier = 0; tier < tiers; tier++) {
        const last = tier === tiers - 1;
        list.push(storey(x, foot, wide, h, style, { glow, door: door && !tier }));
        list.push(eaves(x, foot - h + 3, wide * over, last ? rise * 1.25 : rise * 0.8, style, { snow, top: last ? 0.52 : 0.68 }));
        foot -= h + rise * 0.5;
        wide *= shrink;
    }
    return list;
}

const masonry = (p, q, h, course = 7) => {
    const far = Math.abs(q[0] - p[0]),
        rows = Math.floor(h / course);
    return Array.from({ length: rows }, (_, r) => {
        const up = (point) => [point[0], point[1] - (r + 1) * course];
        const many = Math.max(1, Math.round(far / (course * 2.6)));
        return (
            (r < rows - 1 || h - rows * course > 2 ? open([up(p), up(q)]) : '') +
            Array.from({ length: many }, (_, i) => {
                const [a, b] = between(p, q, (i + (r % 2) / 2 + 0.25) / many);
                return (i * 7 + r * 5) % 3 ? `M${n(a)} ${n(b - r * course)}v${-course}` : '';
            }).join('')
        );
    }).join('');
};

/** A wall along points from the left to the right, `h` high, with battlements. */
export function wall(points, { stone } = plain, { h = 30, thick = 9, snow, broken = 0 } = {}) {
    const random = chance(Math.round(points[0][0] + points[0][1] * 3) + 5);
    return points.slice(1).map((q, i) => {
        const p = points[i];
        const [dx, dy] = [q[0] - p[0], q[1] - p[1]];
        const colour = dy > 4 ? lighter(stone, 0.08) : dy < -4 ? darker(stone, 0.24) : stone;
        const up = ([x, y], by = h) => [x, y - by];
        const teeth = Math.max(1, Math.round(Math.hypot(dx, dy) / 11));
        return [
            path(shut([up(p), up(q), up(q, h + thick), up(p, h + thick)]), { fill: snow ? '#f3f7f8' : lighter(stone, 0.26), ...edge }),
            Math.abs(dx) > 3 && path(shut([p, q, up(q), up(p)]), { fill: linear([lighter(colour, 0.12), darker(colour, 0.22)]), ...edge, strokeWidth: 1.3 }),
            Math.abs(dx) > 3 && path(masonry(p, q, h), { fill: 'none', stroke: darker(colour, 0.42), strokeWidth: 0.8, opacity: 0.65 }),
            Array.from({ length: teeth }, (_, k) => {
                if (random() < broken && !peace) return '';
                const [a, b] = [between(p, q, (k + 0.2) / teeth), between(p, q, (k + 0.8) / teeth)];
                return [
                    path(shut([up(a, h - 1), up(b, h - 1), up(b, h + 7), up(a, h + 7)]), { fill: lighter(colour, 0.1), ...edge }),
                    snow && path(open([up(a, h + 7.5), up(b, h + 7.5)]), { stroke: '#ffffff', strokeWidth: 3, strokeLinecap: 'round' }),
                ];
            }),
        ];
    });
}

/** A tower of stone with a roofed chamber on (x, y). */
export const turret = (x, y, w, h, style, { tiers = 1, snow, glow } = {}) => [
    ellipse(x + w * 0.3, y + 1, w * 0.7, 5, { fill: '#1a120c', opacity: 0.3 }),
    path(shut([[x - w * 0.56, y], [x + w * 0.56, y], [x + w / 2, y - h], [x - w / 2, y - h]]), { fill: linear([lighter(style.stone, 0.16), darker(style.stone, 0.26)], 20), ...edge, strokeWidth: 1.3 }),
    path(masonry([x - w * 0.53, y], [x + w * 0.53, y], h), { fill: 'none', stroke: darker(style.stone, 0.42), strokeWidth: 0.8, opacity: 0.65 }),
    pavilion(x, y - h, w * 0.86, style, { tiers, h: 14, rise: 14, over: 1.5, snow, glow, door: false }),
];

/** A gate of `w` pixels: a stone base with one arch on (x, y), and a hall on it. `shut` closes its doors. */
export function gatehouse(x, y, w, style, { h = w * 0.42, tiers = 2, snow, glow, closed = false, arch = w * 0.2, hall = w * 0.66 } = {}) {
    const { stone } = style,
        a = arch / 2;
    const foot = [x - w * 0.53, x + w * 0.53],
        top = [x - w / 2, x + w / 2];
    const door = (grow = 0) => `M${n(x - a - grow)} ${n(y)}V${n(y - h * 0.42)}A${n(a + grow)} ${n(a + grow)} 0 0 1 ${n(x + a + grow)} ${n(y - h * 0.42)}V${n(y)}Z`;
    const teeth = Math.round(w / 13);
    return [
        path(shut([[foot[0], y], [foot[1], y], [top[1], y - h], [top[0], y - h]]), { fill: linear([lighter(stone, 0.2), stone, darker(stone, 0.28)]), ...edge, strokeWidth: 1.6 }),
        path(masonry([foot[0] + 3, y], [foot[1] - 3, y], h, 8), { fill: 'none', stroke: darker(stone, 0.42), strokeWidth: 0.9, opacity: 0.65 }),
        path(door(6), { fill: lighter(stone, 0.25), ...edge, strokeWidth: 1.3 }),
        path(door(), { fill: closed && !peace ? linear(['#7a2c1c', '#4a160e']) : linear(['#140a08', '#3a2416']), ...edge }),
        closed && !peace && [
            path(`M${n(x)} ${n(y)}V${n(y - h * 0.42 - a)}`, { stroke: ink, strokeWidth: 2 }),
            [-0.7, -0.35, 0.35, 0.7].flatMap((k) => [0.1, 0.22, 0.34].map((v) => circle(x + k * a, y - h * v - 2, 1.8, { fill: gold.light, stroke: ink, strokeWidth: 0.5 }))),
        ],
        rect(top[0] - 3, y - h - 4, w + 6, 7, { fill: lighter(stone, 0.22), ...edge }),
        Array.from({ length: teeth }, (_, i) => rect(top[0] + (i + 0.2) * (w / teeth), y - h - 13, (w / teeth) * 0.62, 10, { fill: lighter(stone, 0.1), ...edge })),
        pavilion(x, y - h - 3, hall, style, { tiers, h: w * 0.13, rise: w * 0.13, snow, glow, door: false }),
    ];
}

/** Pointed stakes along points, with a rail. */
export function palisade(points, { h = 20, colour = '#a8743e', gap = 7 } = {}) {
    return points.slice(1).map((q, i) => {
        const p = points[i];
        const many = Math.max(2, Math.round(Math.hypot(q[0] - p[0], (q[1] - p[1]) * 1.4) / gap));
        return [
            path(open([[p[0] + 5, p[1] + 1], [q[0] + 5, q[1] + 1]]), { stroke: '#1a120c', strokeWidth: 6, opacity: 0.25 }),
            Array.from({ length: many }, (_, k) => {
                const [x, y] = between(p, q, (k + 0.5) / many),
                    tall = h * (0.9 + ((k * 7) % 5) * 0.05);
                return path(`M${n(x - 2.8)} ${n(y)}V${n(y - tall)}L${n(x)} ${n(y - tall - 5)}L${n(x + 2.8)} ${n(y - tall)}V${n(y)}Z`, { fill: (k * 5) % 3 ? colour : lighter(colour, 0.14), stroke: ink, strokeWidth: 0.8 });
            }),
            path(open([[p[0], p[1] - h * 0.5], [q[0], q[1] - h * 0.5]]), { stroke: ink, strokeWidth: 4 }),
            path(open([[p[0], p[1] - h * 0.5], [q[0], q[1] - h * 0.5]]), { stroke: darker(colour, 0.2), strokeWidth: 2.2 }),
        ];
    });
}

const flag = (x, y, h, colour, { wide = h * 0.3, long = h * 0.5 } = {}) => [
    ellipse(x, y, 9, 3, { fill: '#1a120c', opacity: 0.3 }),
    path(`M${n(x)} ${n(y)}V${n(y - h)}`, { stroke: ink, strokeWidth: 4.4 }),
    path(`M${n(x)} ${n(y)}V${n(y - h)}`, { stroke: '#a8733a', strokeWidth: 2.4 }),
    path(`M${n(x + 1)} ${n(y - h + 3)}C${n(x + wide * 0.4)} ${n(y - h - 3)} ${n(x + wide * 0.6)} ${n(y - h + 8)} ${n(x + wide)} ${n(y - h + 3)}L${n(x + wide * 0.94)} ${n(y - h + long * 0.82)}L${n(x + wide * 0.6)} ${n(y - h + long)}C${n(x + wide * 0.4)} ${n(y - h + long * 0.9)} ${n(x + wide * 0.3)} ${n(y - h + long * 0.84)} ${n(x + 1)} ${n(y - h + long * 0.9)}Z`, {
        fill: linear([lighter(colour, 0.25), colour, darker(colour, 0.28)], 0),
        ...edge,
        strokeWidth: 1.2,
    }),
    circle(x, y - h, 3, { fill: gold.light, stroke: ink, strokeWidth: 0.8 }),
];

/** A large banner on (x, y), `h` high. */
export const banner = (x, y, h, colour, size) => (peace ? ours(() => flag(x, y, h, ourColour, size)) : flag(x, y, h, colour, size));
/** One that nobody replaces when the foe has gone. */
export const foreign = (x, y, h, colour, size) => !peace && flag(x, y, h, colour, size);

/** Smoke that rises from (x, y) and drifts to the right: in peace only that of a hearth. */
export const smoke = (x, y, tall, { colour = '#4a423c', opacity = 0.62, drift = 0.42, hearth } = {}) =>
    Array.from({ length: peace && !hearth ? 0 : 13 }, (_, i) => {
        const t = i / 12,
            r = tall * (0.06 + t * 0.17);
        return ellipse(x + drift * tall * t * t + Math.sin(i * 2.1) * r * 0.3, y - t * tall, r * 1.2, r, {
            fill: radial([
                [0, colour, opacity * (1 - t * 0.85)],
                [0.65, colour, opacity * 0.7 * (1 - t * 0.85)],
                [1, colour, 0],
            ]),
        });
    });

/** A fire with tongues of its own, its light on roof and ground, and sparks over it. */
function burning(x, y, size) {
    const random = chance(Math.round(x * 7 + y * 3));
    const tall = size * random(0.8, 1.35);
    const side = random() > 0.5 ? 1 : -1;
    const tongues = [[-side * 0.52, 0.02, 0.46], [side * 0.56, 0.08, 0.62], [0, 0.06, 1], [side * 0.3, 0.16, 0.4]];
    return [
        glare(x, y + size * 0.95, size * 1.9, size * 0.62, 0.5),
        glare(x, y - size * 0.2, size * 1.5, size * 1.1, 0.4),
        tongues.map(([out, down, part]) => fire(x + out * size, y + down * size, part * tall * random(0.85, 1.1), { smoke: false })),
        Array.from({ length: 6 }, () => circle(x + size * random(-0.9, 1.3), y - tall * random(1.1, 2.6), random(0.7, 1.5), { fill: random() > 0.5 ? '#ffd060' : '#ff8a30', opacity: 0.95 })),
    ];
}

/** Fires at places [x, y, size] with one smoke over them all. */
export const blaze = (spots) => (peace ? ['', ''] : [spots.map(([x, y, size]) => burning(x, y, size)), spots.filter((_, i) => i % 2 === 0).map(([x, y, size]) => smoke(x + 4, y - size, size * 5))]);

/** A field between four corners (upper left, upper right, lower right, lower left) with rows of ripe grain. */
export function field([a, b, c, d], { soil = '#b98a34', grain = ['#ecc654', '#c9982e'], rows = Math.round((d[1] - a[1]) / 6), tall = 11 } = {}) {
    const random = chance(Math.round(a[0] + a[1] * 2));
    const stalks = [[], []];
    for (let r = 0; r < rows; r++) {
        const [from, to] = [between(a, d, (r + 0.6) / rows), between(b, c, (r + 0.6) / rows)];
        const many = Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / 5);
        for (let i = 0; i < many; i++) {
            const [x, y] = between(from, to, (i + random(0.2, 0.8)) / many),
                lean = random(-1.5, 2.5);
            stalks[(i + r) % 2].push([[[x, y], [x + lean * 0.4, y - tall * 0.6], [x + lean, y - tall * random(0.9, 1.2)]], 3.6]);
        }
    }
    return [
        path(shut([a, b, c, d]), { fill: soil, stroke: darker(soil, 0.5), strokeWidth: 2, strokeLinejoin: 'round' }),
        strands(stalks[1], { fill: grain[1] }),
        strands(stalks[0], { fill: grain[0] }),
    ];
}

/** A house of farmers or townsmen on (x, y). */
export function cottage(x, y, w, style, { snow, burnt } = {}) {
    const black = burnt && !peace;
    return [
        ellipse(x + w * 0.16, y + 1, w * 0.64, 5, { fill: '#1a120c', opacity: 0.28 }),
        storey(x, y, w, w * 0.38, black ? { ...style, wall: '#6a5444', trim: '#3a2a20' } : style, { bays: 3, door: true }),
        eaves(x, y - w * 0.36, w * 1.34, w * 0.42, black ? { roof: '#4a3a30', ridge: '#2c2019' } : style, { snow, top: 0.6 }),
    ];
}

/** A watchtower of beams, open below. */
export function lookout(x, y, h, { colour = '#a8743e', roof = '#6d5a48', flag } = {}) {
    const w = h * 0.3;
    const beam = (points, width) => [
        path(open(points), { stroke: ink, strokeWidth: width + 1.8, strokeLinecap: 'round', fill: 'none' }),
        path(open(points), { stroke: colour, strokeWidth: width, strokeLinecap: 'round', fill: 'none' }),
    ];
    const deck = y - h * 0.62;
    return [
        ellipse(x + w * 0.3, y, w * 0.8, 5, { fill: '#1a120c', opacity: 0.3 }),
        beam([[x - w * 0.36, y - 5], [x - w * 0.3, deck]], 2.4),
        beam([[x + w * 0.36, y - 5], [x + w * 0.3, deck]], 2.4),
        beam([[x - w * 0.52, y], [x + w * 0.46, y - h * 0.3], [x - w * 0.42, deck]], 1.8),
        beam([[x + w * 0.52, y], [x - w * 0.46, y - h * 0.3], [x + w * 0.42, deck]], 1.8),
        beam([[x - w * 0.54, y], [x - w * 0.4, deck]], 3.2),
        beam([[x + w * 0.54, y], [x + w * 0.4, deck]], 3.2),
        rect(x - w * 0.56, deck - h * 0.13, w * 1.12, h * 0.15, { fill: linear([lighter(colour, 0.2), darker(colour, 0.2)]), ...edge }),
        path([-0.3, 0, 0.3].map((k) => `M${n(x + k * w)} ${n(deck - h * 0.13)}v${n(h * 0.15)}`).join(''), { stroke: darker(colour, 0.5), strokeWidth: 1 }),
        [-0.48, 0.48].map((k) => beam([[x + k * w, deck - h * 0.12], [x + k * w, deck - h * 0.27]], 2)),
        eaves(x, deck - h * 0.25, w * 1.6, h * 0.14, { roof, ridge: lighter(roof, 0.4) }, { top: 0.4 }),
        flag && banner(x, deck - h * 0.38, h * 0.3, flag, { wide: h * 0.18, long: h * 0.15 }),
    ];
}

/** A round store of grain with a cone of straw. */
export function granary(x, y, r, { fire: lit } = {}) {
    const burns = lit && !peace;
    return [placed(x, y, drum(0, 0, r, r * 1.3, '#d8b880', burns ? '#6a4a2c' : '#c49a4c')), burns && fire(x, y - r * 1.7, r * 1.2, { smoke: false })];
}

/** A row of tents from the left to the right. After the war most of them have been struck. */
export const tents = (spots, colour, size = 17) =>
    spots
        .sort((a, b) => a[1] - b[1])
        .filter((_, i) => !peace || i % 3 === 0)
        .map(([x, y, k = 1]) => (peace ? ours(() => placed(x, y, tent(0, 0, size * k, ourColour))) : placed(x, y, tent(0, 0, size * k, colour))));

/** A warship with a castle on its deck, seen from the side; some 150 pixels long at scale 1. */
export function warship(x, y, scale = 1, { sail = '#e8d9b0', hull = '#8a4a2a', trim = '#c8372a', flip, furled } = {}) {
    const deck = (left, top, wide, high) => [
        rect(left, top, wide, high, { fill: linear(['#c99a62', '#8a5a32']), ...edge }),
        Array.from({ length: Math.floor(wide / 9) }, (_, i) => rect(left + 3 + i * 9, top + high * 0.26, 4.5, high * 0.42, { fill: '#2c1810' })),
        Array.from({ length: Math.floor(wide / 9) }, (_, i) => circle(left + 5 + i * 9, top, 3.6, { fill: i % 2 ? trim : gold.mid, stroke: ink, strokeWidth: 0.8 })),
    ];
    return placed(
        x,
        y,
        [
            ellipse(0, 12, 84, 9, { fill: '#0c2030', opacity: 0.34 }),
            path('M-84 13Q-40 20 0 15T84 12', { fill: 'none', stroke: '#eef6f4', strokeWidth: 2.4, opacity: 0.7 }),
            path('M4 -40V-118', { stroke: ink, strokeWidth: 5 }),
            path('M4 -40V-118', { stroke: '#a8733a', strokeWidth: 2.8 }),
            !furled && [
                path('M-26 -112Q6 -118 40 -108Q48 -76 42 -46Q6 -40 -30 -46Q-20 -80 -26 -112Z', { fill: linear([lighter(sail, 0.3), sail, darker(sail, 0.22)], 0), ...edge, strokeWidth: 1.3 }),
                path('M-24 -99Q8 -104 43 -95M-23 -86Q8 -90 45 -82M-24 -73Q8 -77 45 -69M-27 -60Q8 -64 44 -57', { fill: 'none', stroke: darker(sail, 0.5), strokeWidth: 1.4 }),
            ],
            path('M5 -118C16 -124 22 -112 36 -117L34 -107C22 -104 16 -113 5 -108Z', { fill: trim, ...edge }),
            deck(-30, -38, 56, 15),
            deck(-44, -24, 86, 17),
            path('M-74 -20Q-70 6 -50 13H52Q72 6 82 -28L66 -10H-58Z', { fill: linear([lighter(hull, 0.2), hull, darker(hull, 0.45)]), ...edge, strokeWidth: 1.4 }),
            path('M-67 -6Q-20 0 10 -1T72 -10', { fill: 'none', stroke: trim, strokeWidth: 3 }),
            path(Array.from({ length: 9 }, (_, i) => `M${-42 + i * 11} 4l-8 13`).join(''), { stroke: '#5a3820', strokeWidth: 2, strokeLinecap: 'round' }),
            circle(66, -8, 4, { fill: '#fff', stroke: ink, strokeWidth: 1 }),
            circle(67, -8, 1.8, { fill: ink }),
        ],
        { scale, flip },
    );
}

/** Reeds along a bank: patches [x, y, width]. */
export const reeds = (patches) => {
    const blades = [[], []];
    for (const [x, y, w] of patches) {
        const random = chance(Math.round(x + y * 3));
        for (let i = 0; i < w / 3.4; i++) {
            const [a, b, tall, lean] = [x + random(0, w), y + random(-7, 7), random(13, 26), random(-3, 6)];
            blades[i % 2].push([[[a, b], [a + lean * 0.3, b - tall * 0.6], [a + lean, b - tall]], 2.6]);
        }
    }
    return [strands(blades[1], { fill: '#4f7038' }), strands(blades[0], { fill: '#b3b45c' })];
};

/** Trodden or paved ground between corners: the inside of a town, a yard. */
export const court = (points, colour = '#d2bb8c', opacity = 0.85) => path(shut(points), { fill: colour, stroke: darker(colour, 0.3), strokeWidth: 1.5, strokeLinejoin: 'round', opacity });

/** Sharpened stakes that lean over a ditch, along points. */
export const spikes = (points, lean = 6) =>
    !peace &&
    path(
        points
            .slice(1)
            .flatMap((q, i) => {
                const p = points[i],
                    many = Math.max(2, Math.round(Math.hypot(q[0] - p[0], q[1] - p[1]) / 11));
                return Array.from({ length: many }, (_, k) => {
                    const [x, y] = between(p, q, (k + 0.5) / many);
                    return `M${n(x - 2)} ${n(y)}L${n(x + lean)} ${n(y - 14)}L${n(x + 2.4)} ${n(y + 1)}Z`;
                });
            })
            .join(''),
        { fill: '#d2a062', stroke: ink, strokeWidth: 1, strokeLinejoin: 'round' },
    );

/** Stone steps that lead down from (x, from) to `to` and grow wider. */
export const stairs = (x, from, to, wide = 32) => {
    const count = Math.round((to - from) / 8.6),
        step = (to - from) / count;
    return Array.from({ length: count }, (_, i) => {
        const w = wide * (1 + i * 0.022);
        return rect(x - w / 2, from + i * step, w, step, { fill: i % 2 ? '#d6cdb6' : '#b9af98', stroke: ink, strokeWidth: 0.9 });
    });
};

/** A cart with a chest that shines, or with sacks of grain. */
export const cart = (x, y, { flip, load = 'gold' } = {}) =>
    placed(
        x,
        y,
        [
            ellipse(2, 1, 30, 5, { fill: '#1a120c', opacity: 0.3 }),
            path('M-24 -12H44', { stroke: ink, strokeWidth: 5, strokeLinecap: 'round' }),
            path('M-24 -12H44', { stroke: '#a8713e', strokeWidth: 2.6, strokeLinecap: 'round' }),
            load === 'gold'
                ? [
                      rect(-20, -32, 34, 20, { rx: 2, fill: linear(['#a8502c', '#6a2818']), ...edge }),
                      path('M-20 -32Q-17 -42 -3 -43T14 -32Z', { fill: linear([gold.bright, gold.mid]), ...edge }),
                      rect(-7, -28, 8, 8, { fill: gold.light, ...edge }),
                  ]
                : [-14, -1, 10].map((a, i) => ellipse(a, -20 - (i % 2) * 3, 9, 9, { fill: linear(['#e8d4a0', '#b0905c']), ...edge })),
            circle(-6, -8, 9.5, { fill: '#7a5230', stroke: ink, strokeWidth: 1.4 }),
            circle(-6, -8, 5.6, { fill: '#d8b47c', stroke: ink, strokeWidth: 1 }),
            path('M-6 -17.5V1.5M-15.5 -8H3.5M-12.7 -14.7L0.7 -1.3M-12.7 -1.3L0.7 -14.7', { stroke: '#5a3a20', strokeWidth: 1.4 }),
        ],
        { flip },
    );

/** People who stand on [x, y], with or without a spear. */
export const people = (spots, look, { scale = 0.62, heading = 200, spear = true } = {}) =>
    spots
        .sort((a, b) => a[1] - b[1])
        .map(([x, y], i) => {
            const man = person(look, { handR: [9, -12, 12], weapon: [0.1, 1, 0] });
            return [
                groundShadow(x, y, 13 * scale),
                seen([man.parts, spear && polearm(man.handR, [0.08, 1, 0], { back: 30, ahead: 30, thick: 2.2 })].filter(Boolean), { x, y, scale, heading: heading + (i % 3) * 14, tilt: 12, line: 1.1 }),
            ];
        });

/** Leaves or petals that have fallen on the land. */
export function fallen(land, colours, count = 900, seed = 3) {
    const random = chance(seed);
    const flecks = colours.map(() => '');
    for (let i = 0; i < count; i++) {
        const [x, y, turn] = [random(0, 960), random(0, 1280), random(-2, 2)];
        const foot = land.lift(x, y);
        if (foot !== undefined && land.wet(x, y) > 4) flecks[i % colours.length] += `M${n(x - 2.6)} ${n(foot + turn * 0.5)}q2.6 ${n(-2.2 - turn * 0.4)} 5.2 0q-2.6 ${n(2.2 - turn * 0.4)} -5.2 0Z`;
    }
    return [0, flecks.map((d, i) => path(d, { fill: colours[i], opacity: 0.9 }))];
}

/** The light that a great fire throws on the land around (x, y). */
export const glare = (x, y, w, h, opacity = 0.6) =>
    !peace &&
    ellipse(x, y, w, h, {
        fill: radial([
            [0, '#ff9a3a', opacity],
            [0.5, '#ff7a2a', opacity * 0.55],
            [1, '#ff6a1c', 0],
        ]),
    });

/** Those who come home: farmers with their tools, women and children, on places [x, y]. */
export const folk = (spots, { scale = 0.56 } = {}) =>
    [...spots]
        .sort((a, b) => a[1] - b[1])
        .map(([x, y]) => {
            const who = Math.round(x * 7 + y * 3);
            const size = scale * (who % 4 === 3 ? 0.7 : 1);
            const tunic = ['#c8643c', '#e0b050', '#6a9a58', '#b8607c', '#5f8cb8'][who % 5];
            const step = who % 2 ? 6 : -6;
            const man = person({ tunic, hat: 'straw', hatColour: '#ecd48a', trousers: '#5a4c3c' }, { footR: [step, 1, 5], footL: [-step, 2, -5], handR: [9, -10, 12], handL: [8, -12, -12] });
            return [groundShadow(x, y, 12 * size), seen(man.parts, { x, y, scale: size, heading: (who % 2 ? 20 : 160) + (who % 3) * 14, tilt: 12, line: 1 })];
        });
