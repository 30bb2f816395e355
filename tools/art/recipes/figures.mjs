// Jointed figures: people and beasts made of round solids in space, so that one pose can be seen from every side.
//
// A figure's own axes: x forwards, y up, z to its right; it stands on y = 0. A person is about 95 units high.
// Builders return parts; `seen` draws them from a direction. Poses are plain numbers, so `tween` can go between them. People are
// in figures-people.mjs.

import { darker, lighter, mix } from '../lib/palette.mjs';
import { ellipse, group, linear, path, radial, tile } from '../lib/svg.mjs';
import { round } from './heroes-brush.mjs';

// ---- numbers ------------------------------------------------------------------------------------------------------

export const radians = (degrees) => (degrees * Math.PI) / 180;
export const add = (a, b) => a.map((value, i) => value + b[i]);
export const times = (a, factor) => a.map((value) => value * factor);
const minus = (a, b) => a.map((value, i) => value - b[i]);
const length = (a) => Math.hypot(...a);
export const towards = (a) => times(a, 1 / (length(a) || 1));
const dot = (a, b) => a.reduce((sum, value, i) => sum + value * b[i], 0);
export const cross = ([a, b, c], [x, y, z]) => [b * z - c * y, c * x - a * z, a * y - b * x];

export function between(a, b, share) {
    if (typeof a === 'number') return a + (b - a) * share;
    if (Array.isArray(a)) return a.map((value, i) => between(value, b[i], share));
    if (a && typeof a === 'object')
        return Object.fromEntries(Object.entries(a).map(([key, value]) => [key, between(value, b[key] ?? value, share)]));
    return share < 0.5 ? a : b;
}

/** The pose at `t`: keys are [time, pose] in order; each pose only says what differs from the first. */
export function tween(keys, t) {
    const full = keys.map(([time, pose]) => [time, { ...keys[0][1], ...pose }]);
    const next = full.findIndex(([time]) => time >= t);
    if (next <= 0) return full[next === 0 ? 0 : full.length - 1][1];
    const [[from, a], [to, b]] = [full[next - 1], full[next]];
    return between(a, b, (t - from) / (to - from));
}

/** Where the middle joint of a limb lies: from `root` to `end`, bending towards `pole`. Gives [joint, reachable end]. */
export function bend(root, end, upper, lower, pole) {
    const reach = (upper + lower) * 0.995;
    const line = minus(end, root);
    const far = Math.min(length(line), reach);
    const along = towards(line);
    const side = towards(minus(pole, times(along, dot(pole, along))));
    const foot = (upper * upper - lower * lower + far * far) / (2 * far || 1);
    const height = Math.sqrt(Math.max(0, upper * upper - foot * foot));
    return [add(add(root, times(along, foot)), times(side, height)), add(root, times(along, far))];
}

// ---- parts --------------------------------------------------------------------------------------------------------

/** The skin round balls [x, y, z, radius]. `lift` brings it forward, `pattern` is laid over it, `facing` hides it from behind. */
export const solid = (balls, colour, look = {}) => ({ balls, colour, ...look });

/** A cord, stick or string through points. */
export const cord = (points, width, colour, look = {}) => ({ cord: points, width, colour, ...look });

/** A flat shape with any outline. */
export const area = (points, colour, look = {}) => ({ area: points, colour, ...look });

/** A flat round plate with its normal along `axis`. */
export function disc(centre, axis, radius, colour, { thick = 1, lift, pattern, squash = 1, bare } = {}) {
    const normal = towards(axis);
    const one = towards(cross(normal, Math.abs(normal[1]) > 0.9 ? [1, 0, 0] : [0, 1, 0]));
    const other = cross(normal, one);
    const balls = Array.from({ length: 14 }, (_, i) => {
        const angle = (i / 14) * 2 * Math.PI;
        return [
            ...add(centre, add(times(one, Math.cos(angle) * radius), times(other, Math.sin(angle) * radius * squash))),
            thick,
        ];
    });
    return solid(balls, colour, { lift, pattern, bare });
}

/** Parts turned about the upright axis (degrees) and moved. */
export function moved(parts, by, turn = 0, scale = 1) {
    const [s, c] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
    const spot = ([x, y, z]) => add(times([x * c - z * s, y, x * s + z * c], scale), by);
    return parts
        .flat(Infinity)
        .filter(Boolean)
        .map((part) => ({
            ...part,
            balls: part.balls?.map(([x, y, z, r]) => [...spot([x, y, z]), r * scale]),
            cord: part.cord?.map(spot),
            area: part.area?.map(spot),
            width: part.width * scale,
            facing: part.facing && minus(spot(part.facing), by),
            lift: (part.lift ?? 0) * scale,
        }));
}

// ---- drawing ------------------------------------------------------------------------------------------------------

// Outline of circles [x, y, r] as the smallest convex shape round them.
function hull(circles, grow = 0) {
    const points = circles
        .flatMap(([x, y, r]) => {
            const size = Math.max(0.2, r + grow);
            return Array.from({ length: size > 5 ? 18 : 10 }, (_, i, angle = (i / (size > 5 ? 18 : 10)) * 2 * Math.PI) => [
                x + Math.cos(angle) * size,
                y + Math.sin(angle) * size,
            ]);
        })
        .sort((a, b) => a[0] - b[0] || a[1] - b[1]);
    const half = (list) =>
        list
            .reduce((line, p) => {
                for (let n = line.length; n > 1; n = line.length) {
                    const [a, b] = [line[n - 2], line[n - 1]];
                    if ((b[0] - a[0]) * (p[1] - a[1]) - (b[1] - a[1]) * (p[0] - a[0]) > 0) break;
                    line.pop();
                }
                line.push(p);
                return line;
            }, [])
            .slice(0, -1);
    return `M${[...half(points), ...half([...points].reverse())].map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}Z`;
}

const weaves = {
    scales: (look) =>
        tile(
            5,
            4.4,
            path('M0 0Q2.5 4 5 0M-2.5 2.2Q0 6.2 2.5 2.2Q5 6.2 7.5 2.2', {
                fill: 'none',
                stroke: '#000',
                strokeWidth: 0.8,
                opacity: 0.5,
            }),
            look,
        ),
    plates: (look) => tile(5, 6, path('M0 0.5H5M1 0V6', { fill: 'none', stroke: '#000', strokeWidth: 0.9, opacity: 0.45 }), look),
    stripes: (look) => tile(6, 6, path('M1 0V6', { fill: 'none', stroke: '#fff', strokeWidth: 1.4, opacity: 0.3 }), look),
    planks: (look) => tile(7, 40, path('M0.5 0V40', { fill: 'none', stroke: '#000', strokeWidth: 1, opacity: 0.5 }), look),
    cracks: (look) =>
        tile(
            34,
            30,
            path('M2 4L11 9L9 17L17 22M20 1L24 9L33 12M24 9L20 16M6 26L14 29', {
                fill: 'none',
                stroke: '#000',
                strokeWidth: 1.1,
                opacity: 0.32,
            }),
            look,
        ),
    bricks: (look) =>
        tile(
            9,
            9,
            path('M0 0.5H9M0 5H9M2 0.5V5M6.5 5V9', { fill: 'none', stroke: '#000', strokeWidth: 0.8, opacity: 0.35 }),
            look,
        ),
};

const weave = ({ pattern, grain = 0 }, [x, y], scale) => weaves[pattern]({ x, y, scale: Math.max(0.7, scale), turn: grain });

/** Where a spot of a figure lies in the picture, and how near it is to the viewer. `turn` lets it fall over, in the picture. */
export function viewFrom({ x, y, scale = 1, heading = 20, tilt = 12, turn = 0 }) {
    const [sr, cr] = [Math.sin(radians(turn)), Math.cos(radians(turn))];
    const [sh, ch, st, ct] = [
        Math.sin(radians(heading)),
        Math.cos(radians(heading)),
        Math.sin(radians(tilt)),
        Math.cos(radians(tilt)),
    ];
    return ([a, b, c]) => {
        const [right, near] = [a * ch - c * sh, a * sh + c * ch];
        const [out, down] = [right * scale, (near * st - b * ct) * scale];
        return [x + out * cr - down * sr, y + out * sr + down * cr, near * ct + b * st];
    };
}

/**
 * Draws parts as seen from a side: heading 0 looks to the right, 90 at the viewer, 180 to the left, 270 away.
 * `tilt` is how far the viewer looks down; (x, y) is where the figure stands; `line` the width of the dark outline.
 * Painted ones are as soft and round as the heroes of the portraits, for figures large enough to show it.
 */
export function seen(
    parts,
    { x, y, scale = 1, heading = 20, tilt = 12, turn = 0, line = 1.1, shade = true, painted = false } = {},
) {
    const view = viewFrom({ x, y, scale, heading, tilt, turn });
    const drawn = parts
        .flat(Infinity)
        .filter(Boolean)
        .map((part) => {
            const spots = (part.balls ?? part.cord ?? part.area).map(view);
            const depth = spots.reduce((sum, spot) => sum + spot[2], 0) / spots.length + (part.lift ?? 0);
            if (part.facing) {
                const origin = view([0, 0, 0]);
                if (view(part.facing)[2] - origin[2] < (part.edge ?? 0.25)) return null;
            }
            return { part, spots, depth };
        })
        .filter(Boolean)
        .sort((a, b) => a.depth - b.depth);

    return drawn.map(({ part, spots }) => {
        const { colour, opacity } = part;
        const edge = part.edgeColour ?? darker(colour, 0.72);
        if (part.cord) {
            const d = `M${spots.map(([a, b]) => `${a.toFixed(1)} ${b.toFixed(1)}`).join('L')}`;
            const look = { fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round', opacity };
            const width = part.width * scale;
            return [
                !part.bare && path(d, { ...look, stroke: edge, strokeWidth: width + 2 * line * 0.8 }),
                path(d, { ...look, stroke: colour, strokeWidth: width }),
            ];
        }
        if (part.area)
            return path(`M${spots.map(([a, b]) => `${a.toFixed(1)} ${b.toFixed(1)}`).join('L')}Z`, { fill: colour, opacity });
        const circles = spots.map(([a, b], i) => [a, b, part.balls[i][3] * scale]);
        const inner = (share, dx, dy) => circles.map(([a, b, r]) => [a + dx * r, b + dy * r, r * share]);
        const body = hull(circles);
        if (painted)
            return group(
                [
                    path(body, {
                        fill: linear([lighter(colour, 0.3), colour, darker(colour, 0.42)], 55),
                        stroke: part.bare ? undefined : mix(edge, '#1c1210', 0.6),
                        strokeWidth: line,
                        filter: part.flat ? undefined : round(1 + Math.min(4, Math.max(...circles.map(([, , r]) => r)) * 0.28)),
                    }),
                    part.pattern && path(body, { fill: weave(part, spots[0], scale) }),
                ],
                { opacity },
            );
        return group(
            [
                !part.bare && path(hull(circles, line), { fill: edge }),
                path(body, { fill: shade && !part.flat ? darker(colour, 0.3) : colour }),
                shade && !part.flat && path(hull(inner(0.8, -0.16, -0.18)), { fill: colour }),
                shade && !part.flat && path(hull(inner(0.36, -0.34, -0.4)), { fill: lighter(colour, 0.4), opacity: 0.5 }),
                part.pattern && path(body, { fill: weave(part, spots[0], scale) }),
            ],
            { opacity },
        );
    });
}

/** The shadow that a figure throws on the ground. */
export const groundShadow = (x, y, wide, { opacity = 0.42, flat = 0.3 } = {}) =>
    ellipse(x, y, wide, wide * flat, { fill: radial([[0, '#000', opacity], [0.6, '#000', opacity * 0.75], [1, '#000', 0]]) });

// ---- what they hold -----------------------------------------------------------------------------------------------

const steel = '#c6ced3';

/** A shaft through a hand, along `way`: `back` behind the hand, `ahead` before it, with a head of a kind. */
export function polearm(
    hand,
    way,
    { back = 30, ahead = 45, tip = 'spear', wood = '#7b4f2a', tassel, lift = 7, thick = 1.9, big = 1 } = {},
) {
    const w = towards(way);
    const at = (far, across = 0) =>
        add(
            add(hand, times(w, far > ahead ? ahead + (far - ahead) * big : far)),
            times(towards(cross(w, [0, 0, 1])), across * big),
        );
    const heads = {
        glaive: [
            solid(
                [[...at(ahead), 1.6], [...at(ahead + 7, 3), 4.4], [...at(ahead + 17, 3), 3.4], [...at(ahead + 25, -3), 0.4]],
                steel,
                { lift: lift + 1 },
            ),
        ],
        spear: [solid([[...at(ahead - 1), 1.4], [...at(ahead + 5), 2.8], [...at(ahead + 15), 0.3]], steel, { lift: lift + 1 })],
        hoe: [solid([[...at(ahead, 0), 1.4], [...at(ahead - 4, 12), 2.2]], '#7e868b', { lift: lift + 1 })],
        halberd: [
            solid([[...at(ahead - 1), 1.4], [...at(ahead + 5), 2.4], [...at(ahead + 17), 0.3]], steel, { lift: lift + 1 }),
            solid(
                [[...at(ahead + 5, -2), 1.2], [...at(ahead + 9, -8), 0.5], [...at(ahead - 3, -8), 0.5]],
                steel,
                { lift: lift + 1 },
            ),
        ],
        axe: [
            solid([[...at(ahead - 3, 0), 1.6], [...at(ahead + 4, 11), 1], [...at(ahead - 10, 11), 1]], steel, { lift: lift + 1 }),
        ],
        greatAxe: [1, -1].map((side) =>
            solid(
                [
                    [...at(ahead - 4, 0), 2], [...at(ahead + 7, 13 * side), 1], [...at(ahead - 4, 16 * side), 1.4],
                    [...at(ahead - 15, 13 * side), 1],
                ],
                steel,
                { lift: lift + 1 },
            ),
        ),
        none: [],
    };
    return [
        cord([at(-back), at(ahead)], thick, wood, { lift }),
        tassel &&
            solid([[...at(ahead - 1), 2.6], [...add(at(ahead - 4), [-1, -5, 0]), 1.4]], tassel, { lift: lift + 1.5 }),
        ...heads[tip],
    ];
}

/** A sword, broad or slender, out of the hand along `way`. */
export function sword(hand, way, { long = 34, broad = 2.3, lift = 7, hilt = '#c99a4a', curved = 0 } = {}) {
    const w = towards(way);
    const across = towards(cross(w, [0, 0, 1]));
    const at = (far, out = 0) => add(add(hand, times(w, far)), times(across, out));
    return [
        cord([at(-6), at(3)], 2.6, '#5b2a1c', { lift }),
        solid(
            [[...at(5), broad * 0.85], [...at(long * 0.65, curved * 0.4), broad], [...at(long, curved), 0.3]],
            steel,
            { lift: lift + 1 },
        ),
        cord([at(4, -4), at(4, 4)], 2.2, hilt, { lift: lift + 1.5 }),
    ];
}

/** A bow in the hand, drawn by `pull` towards the other hand; `arrow` shows one on the string. */
export function bow(hand, string, { aim = [1, 0, 0], size = 27, pull = 0, arrow = false, lift = 8 } = {}) {
    const a = towards(aim);
    const up = towards(cross([0, 0, 1], a));
    const bent = 6 + pull * 7;
    const limbs = Array.from({ length: 13 }, (_, i) => {
        const s = i / 6 - 1;
        return add(add(hand, times(up, s * (size - pull * 3))), times(a, -bent * s * s + (Math.abs(s) > 0.85 ? 2.5 : 0)));
    });
    const nock = pull > 0 ? string : add(hand, times(a, -bent));
    return [
        cord(limbs, 2.6, '#8d5527', { lift }),
        cord([limbs[1], nock, limbs[11]], 0.7, '#efe6d0', { lift: lift + 0.5, bare: true }),
        arrow && [
            cord([nock, add(nock, times(a, 36))], 1.2, '#d8c08a', { lift: lift + 1 }),
            solid([[...add(nock, times(a, 36)), 1.7], [...add(nock, times(a, 41)), 0.3]], steel, { lift: lift + 1 }),
            cord([nock, add(nock, times(a, 6))], 3, '#d24a35', { lift: lift + 1 }),
        ],
    ];
}

/** A round shield with a boss, or a tower shield, facing along `axis`. */
export function shield(centre, axis, { kind = 'round', size = 14, colour = '#a83a2a', rim = '#c99a4a', lift = 8 } = {}) {
    const a = towards(axis);
    if (kind === 'round')
        return [
            disc(centre, a, size, rim, { thick: 1.4, lift }),
            disc(add(centre, times(a, 1)), a, size - 2.6, colour, { thick: 1, lift: lift + 0.4, bare: true }),
            disc(add(centre, times(a, 1.6)), a, size * 0.55, rim, { thick: 0.6, lift: lift + 0.6, bare: true }),
            disc(add(centre, times(a, 1.8)), a, size * 0.42, colour, { thick: 0.6, lift: lift + 0.7, bare: true }),
            solid([[...add(centre, times(a, 3)), size * 0.22]], rim, { lift: lift + 1.2 }),
        ];
    const side = towards(cross(a, [0, 1, 0]));
    const corner = (out, high, far = 0) => add(add(add(centre, times(side, out)), [0, high, 0]), times(a, far));
    const plate = (w, h, far, r) =>
        [[-w, -h], [w, -h], [w, h], [-w, h], [0, h + 4]].map(([o, k]) => [...corner(o, k, far), r]);
    return [
        solid(plate(size * 0.62, size * 1.25, 0, 2), rim, { lift }),
        solid(plate(size * 0.62 - 2, size * 1.25 - 2, 1, 1.6), colour, { lift: lift + 0.5, bare: true }),
        solid([[...corner(0, 3, 2), size * 0.36]], rim, { lift: lift + 1 }),
        solid([[...corner(0, 3, 3), size * 0.2]], colour, { lift: lift + 1.2, bare: true }),
    ];
}

// ---- beasts -------------------------------------------------------------------------------------------------------

/**
 * A horse; feet as [x, y] offsets of fore right, fore left, hind right, hind left; `rise` lifts the forehand (degrees).
 * The rider's hip belongs at `saddle`.
 */
export function horse(
    { coat = '#7a4a2b', mane = '#2a1a12', cloth = '#a3322a', trim = '#d9b15a', armour },
    { feet = [[0, 0], [0, 0], [0, 0], [0, 0]], rise = 0, neck = 0, drop = 0, tail = 0 },
) {
    const [s, c] = [Math.sin(radians(rise)), Math.cos(radians(rise))];
    const spot = (x, y, z = 0) => [-20 + (x + 20) * c - (y - 48) * s, 48 + (x + 20) * s + (y - 48) * c - drop, z];
    const parts = [];
    const roots = [[18, 46, 6], [18, 46, -6], [-20, 47, 6.5], [-20, 47, -6.5]];
    roots.forEach(([x, y, z], i) => {
        const [dx, dy] = feet[i];
        const root = spot(x, y, z);
        const ground = [root[0] + dx + (i < 2 ? 1 : -2), 3 + dy, z];
        const [knee, hoof] = bend(root, ground, 22, 24, [i < 2 ? 1 : -1, 0.2, 0]);
        const shadeOf = z < 0 ? darker(coat, 0.25) : coat;
        parts.push(solid([[...root, i < 2 ? 6.5 : 8], [...knee, 3.6]], shadeOf, { lift: z < 0 ? -4 : 0 }));
        parts.push(solid([[...knee, 3.4], [...hoof, 2.5]], shadeOf, { lift: z < 0 ? -4 : 0 }));
        parts.push(solid([[...hoof, 3], [...add(hoof, [1.5, -2, 0]), 3.2]], '#221a15', { lift: z < 0 ? -3.5 : 0.5 }));
    });
    const high = radians(neck);
    const n = (far, out) => [
        far * Math.cos(radians(52) + high) - out * Math.sin(radians(52) + high),
        far * Math.sin(radians(52) + high) + out * Math.cos(radians(52) + high),
    ];
    const neckAt = (far, out = 0, z = 0) => spot(22 + n(far, out)[0], 52 + n(far, out)[1], z);
    const headWay = (far, out = 0, z = 0) => {
        const [a, b] = n(25, 0);
        return spot(22 + a + far * 0.86 - out * 0.5, 52 + b - far * 0.5 - out * 0.86, z);
    };
    parts.push(
        solid([[...spot(-31, 52), 3], [...spot(-40, 46 + tail), 4], [...spot(-44, 26 + tail * 1.6), 2]], mane, { lift: -1 }),
    );
    parts.push(solid([[...spot(17, 48), 12.5], [...spot(-2, 46), 12], [...spot(-20, 49), 12.5]], coat));
    parts.push(solid([[...spot(20, 52), 9.5], [...neckAt(24), 5.6]], coat, { lift: 1 }));
    parts.push(solid([[...neckAt(4, 8), 3], [...neckAt(27, 5), 2.8]], mane, { lift: 0.5 }));
    parts.push(solid([[...headWay(0), 6], [...headWay(14, 0.5), 3.7]], coat, { lift: 2 }));
    if (armour)
        parts.push(solid([[...headWay(1, -3), 3.6], [...headWay(11, -2.5), 2]], armour, { lift: 3 }));
    for (const z of [3, -3])
        parts.push(solid([[...headWay(-2, -5, z), 1.8], [...headWay(-3, -10, z), 0.6]], coat, { lift: z > 0 ? 3 : 0 }));
    parts.push(solid([[...headWay(4, -1, 5), 1.1]], '#120c0a', { lift: 8, flat: true, bare: true, facing: [0.2, 0, 1] }));
    parts.push(cord([headWay(9, -3, 3.5), headWay(9, 4, 3.5), headWay(-1, 5, 4), neckAt(6, -4, 8), spot(6, 62, 4)], 1, trim, {
        lift: 6,
        bare: true,
    }));
    // Saddle cloth over both sides, with a saddle on top.
    const clothOf = (z) =>
        solid(
            [[...spot(-11, 58, z * 0.5), 3], [...spot(8, 58, z * 0.5), 3], [...spot(-12, 40, z), 2.4], [...spot(9, 40, z), 2.4]],
            cloth,
            { lift: z > 0 ? 8 : -6, pattern: armour && 'plates' },
        );
    parts.push(clothOf(11.5), clothOf(-11.5));
    parts.push(cord([spot(-13, 38.5, 12), spot(10, 38.5, 12)], 2, trim, { lift: 10 }));
    if (armour)
        parts.push(solid(
            [[...spot(20, 54, 8), 3], [...spot(28, 44, 4), 3], [...spot(17, 40, 10), 3]],
            armour,
            { lift: 6, pattern: 'plates' },
        ));
    parts.push(solid([[...spot(-9, 60), 3], [...spot(6, 60), 3]], '#4a2c18', { lift: 3 }));
    return { parts, saddle: spot(-2, 63), spot };
}
