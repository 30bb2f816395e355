// Dresses a skeleton: every garment is a surface that follows the body or what is worn below it.

import { icon } from '../lib/icons.mjs';
import { darker, gold, jade, kingdoms, lighter, mix } from '../lib/palette.mjs';
import { on } from './heroes-body.mjs';
import { skinOf } from './heads/sitter.mjs';
import { ahead, arm, bell, between, bracer, front, handOf, leg, muscles, scarred, torso, wideSleeve } from './heroes-limbs.mjs';
import { bareSkin, bordered, fabric, golden, leather, metallic, pelt, plated, printed } from './heroes-stuff.mjs';
import { add, ball, limb, over, skin, times, tube, unit } from './solid.mjs';

const metalOf = (colour) => ({ light: lighter(colour, 0.34), mid: colour, dark: darker(colour, 0.5) });

// Colours and stuffs of a look, chosen once.
function wardrobe(look) {
    const { kingdom = 0, dress = 'armour', weave = 'plates' } = look;
    const family = kingdom === -1 ? null : kingdoms[kingdom];
    const colour = look.colour ?? mix(family?.mid ?? '#6d5a48', '#3a2a24', 0.22),
        trim = look.trimColour ?? gold.mid;
    const metal = metalOf(look.armourColour ?? mix(colour, '#8b8f96', 0.35));
    const armed = dress === 'armour' || dress === 'light',
        bare = dress === 'bare';
    const pattern = look.pattern ?? (armed ? lighter(colour, 0.3) : undefined);
    return {
        armed,
        bare,
        gown: dress === 'robe' || dress === 'dress',
        colour,
        trim,
        metal,
        under: lighter(colour, armed ? 0.4 : 0.75),
        trousers: look.trousers ?? darker(colour, 0.45),
        boots: '#3a2a24',
        sash: look.sash ?? (armed ? '#4a2a1c' : trim),
        cloth: fabric(colour, { pattern }),
        sleeves: fabric(colour, { pattern, lining: darker(colour, 0.3) }), // one looks into them
        edging: fabric(trim),
        armour: plated(weave, metal),
        steel: metallic(metal),
        flesh: bareSkin(skinOf(look)),
    };
}

/** Somebody with all that he wears, as skins. */
export function dressed(body, look) {
    const wear = wardrobe(look);
    const { build: b, sides } = body,
        { seed = 1 } = look;
    const trunk = torso(body);
    const swing = (seed % 2 ? 1 : -1) * (16 + (seed % 5) * 5); // where the wind blows, and how strongly
    const knee = (sides[0].knee[1] + sides[1].knee[1]) / 2;
    const low = wear.gown ? b.long - 6 : knee + (wear.bare ? -40 : [-34, -12, 8, -22, 30][seed % 5]);
    const below = skirt(body, low, wear.gown, swing, seed);
    return [
        neck(body, wear.flesh),
        chestOf(trunk, look, wear),
        sides.map((side) => leg(body, side, wear, low - risen(side))),
        sides.filter(({ up }) => up).map((side) => footrest(body, side, look)),
        wear.gown
            ? skin(below, robe(wear, swing, seed), { nu: 150, nv: 60 })
            : skin(below, bordered(fabric(wear.bare ? wear.trousers : wear.colour), wear.edging, [0, 0, 0, 9]), {
                  nu: 120,
                  nv: 36,
              }),
        (wear.armed || look.isArmoured) && armour(body, look, wear, wear.bare ? muscles(trunk) : trunk, below),
        belt(body, wear, trunk, swing),
        sides.map((side) => armOf(body, side, wear)),
        look.cloak && cloak(body, look, wear.edging, swing * 1.5),
        look.fur2 && mantle(body, look),
        look.scarf && scarf(body, look.scarf),
    ]
        .flat(Infinity)
        .filter(Boolean);
}

// How much higher a hem hangs over a leg that he has put up.
const risen = ({ up }) => up * 0.55;

// What he has put his foot on: a drum or a stone.
function footrest({ build: b }, { ankle, toes, up }, { footrest: kind = 'stone', seed = 1 }) {
    const top = add(add(ankle, toes, 16 * b.foot), [0, 27, 0]);
    if (kind === 'stone') {
        const lump = ball(add(top, [0, up * 0.5, 0]), [66, 0, 0], [0, up * 0.54, 0], [0, 0, 54]);
        const rough = over(lump, (u, v) => 7 * Math.sin(u * 25 + seed + 3 * Math.sin(v * 7)) * Math.sin(v * Math.PI));
        return skin(rough, leather('#8b877c'), { nu: 40, nv: 24 });
    }
    const ring = (down, r) => ({ at: add(top, [0, down, 0]), wide: [r, 0, 0], deep: [0, 0, r] });
    const barrel = tube([ring(0, 52), ring(up * 0.25, 59), ring(up * 0.5, 61), ring(up * 0.75, 59), ring(up, 52)]);
    return [
        skin(barrel, bordered(leather('#9c2f22'), golden, [0, 9, 0, 9]), { nu: 40, nv: 16 }),
        skin(tube([ring(0, 0.5), ring(-1, 26), ring(0, 52)]), leather('#d9c49a'), { nu: 30, nv: 6 }),
    ];
}

// ---- above the belt -----------------------------------------------------------------------------------------------

// The neck, and the shadow that the head throws on it.
const neck = ({ build: { neck: r }, chest }, flesh) => [
    skin(limb([0, 0, chest.at[0]].map((x, i) => [x, [22, 46, 74][i], -3]), [r + 1.5, r, r + 1]), flesh, { nu: 24, nv: 10 }),
    skin(ball([0, -4, 2], [42, 0, 0], [0, 52, 0], [0, 0, 40]), flesh, { unseen: true, nu: 20, nv: 14 }),
];

function chestOf(trunk, { scars, woman, seed = 1 }, wear) {
    if (wear.bare) return skin(muscles(trunk), scars ? scarred(wear.flesh) : wear.flesh, { nu: 72, nv: 60 });
    // a gown gathers above the belt; below it, the skirt hides the hips however they are tilted
    const gathers = (u, v) => 2.6 * Math.abs(Math.sin(u * 24 + v * 7 + seed)) * bell(v, 0.6, 0.1);
    const gathered = over(trunk, (u, v) => gathers(u, v) - 70 * Math.max(0, v - 0.8));
    return skin(wear.gown ? gathered : trunk, crossed(wear, woman), { nu: 110, nv: 70 });
}

// One side of the front laid over the other.
function crossed({ cloth, edging, under, armed, colour }, woman) {
    const inner = fabric(under),
        outer = armed ? fabric(darker(colour, 0.2)) : cloth,
        band = woman ? 0.15 : 0.17;
    return (pixel, u, v, x, y) => {
        const slope = 0.42 - (v / 0.68) * 0.8;
        const near = front(u) - slope,
            far = -front(u) - slope;
        const isEdge = (near > 0 && near < band) || (near < 0 && far > 0 && far < band),
            isInside = near < 0 && far < 0;
        if (ahead(u) < 0 || v > 0.72 || !(isEdge || isInside)) return outer(pixel, u, v, x, y);
        (isEdge ? edging : inner)(pixel, u, v, x, y);
        pixel.height += 1.6;
    };
}

function armOf(body, side, wear) {
    const { armed, bare, gown, colour, under, flesh } = wear;
    const sleeve = fabric(gown ? under : armed ? darker(colour, 0.12) : colour);
    return [
        skin(arm(body, side, !bare), bare ? flesh : sleeve, { nu: 26, nv: 40 }),
        gown
            ? skin(wideSleeve(body, side), bordered(wear.sleeves, wear.edging, [0, 0, 0, 8]), { nu: 48, nv: 36 })
            : bracer(body, side, armed ? wear.steel : leather('#6a3a22')),
        handOf(side, flesh),
    ];
}

function belt({ hips }, { armed, bare, gown, sash }, trunk, swing) {
    const high = armed ? [0.665, 0.735] : [0.665, 0.765];
    const band = skin(over(trunk, 8), armed ? bordered(leather(sash), golden, [0, 2.5, 0, 2.5]) : fabric(sash), {
        v: high,
        nu: 50,
        nv: 6,
    });
    const middle = over(trunk, 12)(0.25, 0.7);
    const clasp = () => {
        const shape = ball(middle, times(hips.across, 17), times(hips.down, 16), times(hips.ahead, 7));
        return skin(shape, printed(golden, 64, icon('tiger-head', 32, 32, 46, { fill: '#5b3208' })), {
            u: [0, 0.5],
            nu: 24,
            nv: 16,
        });
    };
    if (armed) return [band, clasp()];
    const knot = add(middle, hips.across, gown ? 4 : 22);
    const end = (aside, long, colour) =>
        skin(strip(add(knot, [aside, 0, 2]), long, swing * 0.7), bordered(fabric(colour), golden, [0, 0, 0, 4]), {
            nu: 8,
            nv: 20,
        });
    return [
        band,
        end(-7, 118, darker(sash, 0.1)),
        end(8, 92, darker(sash, 0.25)),
        bare ? clasp() : skin(ball(knot, [9, 0, 0], [0, 9, 0], [0, 0, 6]), metallic(jade), { nu: 16, nv: 10 }),
    ];
}

// A strip of cloth that hangs from a point.
const strip = (at, long, sway) => (u, v) => [
    at[0] + (0.5 - u) * 15 * (1 + v * 0.5) + sway * v * v + 3 * Math.sin(v * 6),
    at[1] + long * v,
    at[2] + 4 * Math.sin(v * 7 + u * 2) + 5 * v,
];

function mantle({ build: b, chest }, { fur2, spots }) {
    const rings = [
        [56, 28, 26],
        [64, 54, 38],
        [78, b.shoulder + b.arm * 0.7, 50],
        [102, b.shoulder + b.arm * 1.5, 58],
        [126, b.shoulder + b.arm * 1.4, 60],
    ].map(([y, wide, deep]) => ({ at: [chest.at[0], y, -3], wide: times(chest.across, wide), deep: times(chest.ahead, deep) }));
    const collar = tube(rings);
    const ragged = (u, v) => add(collar(u, v), [0, v * v * 16 * Math.abs(Math.sin(u * 44 + Math.sin(u * 19))), 0]);
    return skin(ragged, pelt(fur2, spots), { nu: 70, nv: 18 });
}

function scarf({ chest }, colour) {
    const rings = [
        [52, 30],
        [58, 43],
        [68, 52],
        [78, 50],
    ].map(([y, r]) => ({ at: [chest.at[0], y, -2], wide: [r, 0, 0], deep: [0, 6, r] }));
    return skin(
        tube(rings, (u, v) => 3 * Math.sin(u * 19 + v * 8)),
        fabric(colour),
        { nu: 44, nv: 14 },
    );
}

// ---- what hangs ---------------------------------------------------------------------------------------------------

// How far a skirt stands off all round at height y, and round which middle: it lies on the hips and on the legs.
function skirtRow({ build: b, hips, sides }, y, angles) {
    const legs = sides.map(({ hip, knee, ankle }) => {
        const isThigh = y < knee[1];
        const [from, to] = isThigh ? [hip, knee] : [knee, ankle];
        const t = Math.min(1, Math.max(0, (y - from[1]) / (to[1] - from[1])));
        const [r0, r1] = isThigh ? [b.thigh, b.thigh * 0.74] : [b.thigh * 0.74, b.calf * 0.9];
        return [...between(from, to, t), r0 + (r1 - r0) * t + 7];
    });
    const onLegs = Math.min(1, Math.max(0, (y - hips.at[1]) / 60)),
        onHips = Math.min(1, (y - hips.at[1] + 44) / 44);
    const middle = add(
        between(hips.at, between(legs[0], legs[1], 0.5), onLegs * 0.7),
        hips.ahead,
        (b.belly - 34) * 0.35 * (1 - onLegs),
    );
    const reach = angles.map((angle) => {
        const [dx, dz] = [Math.cos(angle), Math.sin(angle)];
        let far = 1 / Math.hypot(dx / (b.waist + (b.hip - b.waist) * onHips), dz / (b.belly + 3 * onHips));
        for (let t = 0; onLegs && t <= 1; t += 1 / 6) {
            const [x, , z, r] = legs[0].map((value, k) => value + (legs[1][k] - value) * t);
            const [ax, az] = [x - middle[0], z - middle[2]];
            const near = ax * dx + az * dz,
                rest = r * r - (ax * ax + az * az - near * near);
            if (rest > 0) far = Math.max(far, (near + Math.sqrt(rest)) * onLegs);
        }
        return far;
    });
    return { middle, reach };
}

// A skirt from the belt down to `low`; below the widest place of the body it hangs freely, in folds.
function skirt(body, low, isLong, swing, seed) {
    const { build: b, hips, sides } = body;
    const top = hips.at[1] - 44,
        rows = 28,
        cols = 72,
        pleats = isLong ? 11 : 9,
        wind = swing * (isLong ? 1.5 : 0.9),
        lift = isLong ? 12 : 0; // the shoes look out in front
    const flare = ((low - top) / rows) * (isLong ? (b.bust ? 0.2 : 0.13) : 0.2);
    const angles = Array.from({ length: cols }, (_, i) => (i / cols) * 2 * Math.PI);
    const grid = [];
    for (let j = 0; j <= rows; j++) {
        const { middle, reach } = skirtRow(body, top + ((low - top) * j) / rows, angles);
        const above = grid[j - 1]?.reach;
        const hanging = reach.map((far, i) =>
            Math.max(far, above ? above[i] + flare * (0.35 + 0.65 * Math.abs(front(i / cols))) : 0),
        );
        grid.push({ middle, reach: hanging });
    }
    const soft = (reach, i) => {
        const at = (k) => reach[(i + k + cols) % cols];
        return Math.max(at(0), (at(-2) + 2 * at(-1) + 3 * at(0) + 2 * at(1) + at(2)) / 9);
    };
    return (u, v) => {
        const place = Math.min(1, Math.max(0, v)) * rows,
            j = Math.min(rows - 1, Math.floor(place)),
            t = place - j;
        const column = (((u % 1) + 1) % 1) * cols,
            i = Math.floor(column);
        const [above, under] = [grid[j], grid[j + 1]].map(({ reach }) => {
            const [a, c] = [soft(reach, i), soft(reach, i + 1)];
            return a + (c - a) * (column - i);
        });
        const angle = u * 2 * Math.PI;
        const warp =
            0.018 * Math.sin(angle * 3 + seed) + 0.012 * Math.sin(angle * 5 + seed * 2) + v * 0.02 * Math.sin(angle + seed);
        const pleat = (Math.abs(Math.cos(Math.PI * pleats * (u + warp))) ** 0.8 - 0.62) * (1 + 0.5 * Math.cos(angle * 2 + seed));
        const fold = (pleat + 0.5 * Math.cos(angle * 3 + seed)) * v ** 0.8 * (low - top) * 0.045;
        const radius = above + (under - above) * t + 7 - 3 * v + Math.max(0, wind * Math.cos(angle)) * v * v + fold;
        const [x, , z] = between(grid[j].middle, grid[j + 1].middle, t);
        const tilt = (1 - v) * hips.across[1] * Math.cos(angle) * radius;
        const hem = v * v * (3 * Math.cos(angle * 2 + seed) - lift * bell(Math.sin(angle), 1, 0.5));
        const rise = sides.reduce((sum, side) => sum + risen(side) * bell(Math.cos(angle), side.d * 0.8, 0.7), 0);
        return [x + Math.cos(angle) * radius, top + (low - top - rise * v) * v + tilt + hem, z + Math.sin(angle) * radius];
    };
}

// A long robe: one side laid over the other, or open over what is worn below.
function robe({ cloth, edging, under, trim }, swing, seed) {
    const isClosed = seed % 3 === 0;
    const inner = fabric(seed % 3 === 1 ? under : mix(trim, under, 0.25));
    return (pixel, u, v, x, y) => {
        const off = u - 0.25 + swing * 0.0012 * v;
        const edge = isClosed ? off - 0.05 + v * v * 0.13 : Math.abs(off) - 0.016 - 0.045 * v;
        const isHem = v > 0.965;
        if (pixel.inside) cloth(pixel, u, v, x, y);
        else if (isHem || (edge > 0 && edge < 0.02)) edging(pixel, u, v, x, y);
        else (edge < 0 && !isClosed ? inner : cloth)(pixel, u, v, x, y);
        if (isClosed && edge > 0 && edge < 0.2) pixel.height += 2.5;
    };
}

// From the shoulders, blown to one side. A wide one is seen on both sides.
function cloak({ build: b, chest }, { cloak: colour, isCloakWide, seed = 1 }, edging, swing) {
    const low = b.long - 34,
        more = isCloakWide ? 1 : 0;
    const shape = (u, v) => {
        const s = u * 2 - 1,
            aside = s * ((b.shoulder + 10 + 14 * more) * (1 - 0.12 * v) + v * (34 + 62 * more + 0.45 * Math.abs(swing)));
        const [x, y, z] = on(
            chest,
            s * (b.shoulder + 8 + 10 * more),
            -12 - 4 * more + Math.abs(s) ** 3 * 14,
            -26 + 26 * Math.abs(s) ** 4,
        );
        const fold = Math.abs(Math.cos(s * 7.5 + seed + v * 0.5)) * 2 - 1 + 0.6 * Math.cos(s * 4 + seed * 2);
        const lifted = Math.abs(swing) * Math.max(0, s * Math.sign(swing)) ** 2;
        const far = x * (1 - v) + (aside + swing * v ** 1.4 * 1.1) * v + 6 * v * Math.sin(v * 5 + s * 3 + seed);
        const room = 190; // beyond it there may be words
        return [
            Math.sign(far) * (Math.min(room, Math.abs(far)) + 0.35 * Math.max(0, Math.abs(far) - room)),
            y + (low - y) * v - lifted * v * v * 0.9 + 5 * v * fold,
            z * (1 - v) - (46 + 20 * v) * v + fold * 11 * v ** 0.7 - 10 * Math.sin(v * Math.PI),
        ];
    };
    const stuff = fabric(colour, { lining: more ? lighter(colour, 0.1) : mix(colour, '#5a2a20', 0.4) });
    return skin(shape, bordered(stuff, edging, [0, 0, 0, 8]), { nu: 90, nv: 44 });
}

// ---- armour -------------------------------------------------------------------------------------------------------

function armour(body, look, wear, trunk, below) {
    const { armour: plates, metal } = wear;
    const breast = over(trunk, 6),
        neckline = (u) => 0.215 + 0.1 * bell(front(u), 0, 0.4) + 0.12 * Math.abs(front(u)) ** 8;
    const strap = (u) =>
        skin(over(trunk, 5), bordered(leather('#6a3a22'), golden, [2, 0, 2, 0]), {
            u: [u - 0.035, u + 0.035],
            v: [0.14, 0.33],
            nu: 6,
            nv: 10,
        });
    const emblem = () => {
        const { across, down, ahead: out } = body.chest;
        const shape = ball(over(trunk, 9)(0.25, 0.47), times(across, 31), times(down, 31), times(out, 7));
        return skin(shape, printed(golden, 96, icon('lion', 48, 48, 62, { fill: metal.dark })), { u: [0, 0.5], nu: 30, nv: 24 });
    };
    return [
        skin((u, v) => breast(u, neckline(u) * (1 - v) + 0.7 * v), bordered(plates, golden, [0, 5, 0, 0]), { nu: 90, nv: 40 }),
        [0.14, 0.36].map(strap),
        thighPlates(look, wear, below),
        !look.fur2 && (look.cut ?? 'disc') === 'disc' && emblem(),
        look.cut === 'strap' && bandolier(trunk),
        look.cut === 'robe' && halfRobe(body, wear, trunk, below),
        body.sides
            .filter((side, i) => !look.woman && (look.cut !== 'robe' || i === body.armed))
            .map((side) => shoulderPlates(body.build, side, look.beasts, wear)),
    ];
}

// Plates that hang over the skirt, with a strip of cloth between them. Who is armoured lightly has them at his sides only.
function thighPlates({ dress, cloak: colour }, wear, below) {
    const share = wear.gown ? 0.5 : 1; // of a long gown they cover the upper half
    const plate = (u, v, out) =>
        skin(over(below, out), bordered(wear.armour, golden, [4, 0, 4, 5]), {
            u,
            v: v.map((one) => one * share),
            nu: 26,
            nv: 26,
        });
    if (dress === 'light') return [plate([0.37, 0.6], [0.16, 0.62], 7), plate([-0.1, 0.13], [0.16, 0.62], 7)];
    return [
        plate([0.28, 0.47], [0.16, 0.8], 7),
        plate([0.03, 0.22], [0.16, 0.8], 7),
        plate([0.5, 0.68], [0.16, 0.72], 5),
        plate([-0.18, 0], [0.16, 0.72], 5),
        skin(over(below, 4), bordered(fabric(colour ?? wear.colour), golden, [3, 0, 3, 5]), {
            u: [0.215, 0.285],
            v: [0.16 * share, 0.92 * share],
            nu: 10,
            nv: 26,
        }),
    ];
}

const bandolier = (trunk) => {
    const worn = over(trunk, 9);
    const shape = (u, v) => worn(0.1 + v * 0.3, 0.2 + v * 0.48 + (u - 0.5) * 0.07);
    return skin(shape, bordered(leather('#6a3a22'), golden, [2, 0, 2, 0]), { nu: 6, nv: 30 });
};

// Half a robe over the armour, on the side without a weapon.
function halfRobe({ armed }, { cloth, edging }, trunk, below) {
    const u = armed ? [0.24, 0.78] : [-0.28, 0.26];
    const edges = (hem) => (armed ? [9, 0, 0, hem] : [0, 0, 9, hem]);
    return [
        skin(over(trunk, 11), bordered(cloth, edging, edges(0)), { u, v: [0.14, 0.7], nu: 44, nv: 30 }),
        skin(over(below, 12), bordered(cloth, edging, edges(9)), { u, v: [0.14, 1], nu: 60, nv: 30 }),
    ];
}

// A cap on the shoulder, and rows of plates that come out from under it.
function shoulderPlates(b, { d, shoulder, elbow, fold }, hasBeast, { armour: plates, steel }) {
    const r = b.arm * 1.34 + 5,
        down = unit(add(elbow, shoulder, -1)),
        back = unit(add([-d * 0.5, -0.9, 0], down, -0.6));
    const row = (k) => {
        const from = add(shoulder, down, k * 15 - 4);
        const shape = limb([from, add(from, down, 11), add(from, down, 24)], [r - 2, r + 1, r + 4 - k], undefined, fold);
        return skin(shape, bordered(plates, golden, [0, 0, 0, 4.5]), { nu: 36, nv: 10 });
    };
    const points = [...[0.86, 0.7, 0.36].map((far) => add(shoulder, back, far * r)), shoulder, add(shoulder, down, 14)];
    const cap = limb(points, [0.12 * r, 0.56 * r, 0.92 * r, r + 2, r + 6], undefined, fold);
    const beast = () =>
        skin(
            ball(add(shoulder, [d * 8, -2, r + 1]), [18, 0, 0], [0, 18, 0], [0, 0, 8]),
            printed(golden, 64, icon('lion', 32, 32, 46, { fill: '#5b3208', flip: d < 0 })),
            { u: [0, 0.5], nu: 22, nv: 16 },
        );
    return [
        row(2),
        row(1),
        skin(cap, bordered(hasBeast ? steel : plates, golden, [0, 0, 0, 4.5]), { nu: 40, nv: 20 }),
        hasBeast && beast(),
    ];
}
