// Land with real heights, looked at from the south and above: hills hide what lies behind them, cliffs show their face, and
// rivers lie between banks. The light comes from the left.

import { clouds, halved, noise, ridges } from './land-pixels.mjs';
import { clamp, near, rgb, step } from './land.mjs';

const below = 220; // land in front of the picture, whose hills reach into it
const bank = 9; // how far water lies below the land

// How high a hill is where `t` runs from its edge (0) to its middle (1).
const shapes = {
    cliff: (t, x, y) => 0.56 * step(0, 0.2, t) + 0.44 * step(0.3, 0.46, t + (noise(x / 38, y / 38, 5) - 0.5) * 0.2),
    peak: (t, x, y) => t ** 1.15 * (0.72 + 0.56 * ridges(x / 74, y / 74, 8, 3, 0.12)),
    terrace: (t, x, y, { steps = 5 }) => {
        const at = t * steps,
            stair = Math.floor(at);
        return (stair + step(0, 0.3, at - stair)) / steps;
    },
};

/**
 * Land of w x h pixels. `colours`: low, mid, high ground and rock; `patches`: a second tint in spots; `snow`: from which height on.
 * What lies on it runs along points:
 *   hills    { points, wide, high, kind, steps, rough, rock, top } with a kind from `shapes`, and colours of their own
 *   waters   { points, width, gorge }; in a gorge they lie that far below their banks
 *   roads    { points, width, colour }
 *   ditches  { points, width }
 * `sea(x, y)` is above 0 where the sea lies.
 * `keep`: [x, y, width, height] boxes that stay level. No hill hides them or a road.
 * Gives { image, wet, trodden, lift, slope }: how far a spot is from water and from roads, where on the picture it is seen (nothing
 * if hidden), and how steep it is.
 */
export function relief({
    w,
    h,
    seed = 1,
    colours,
    patches,
    hills = [],
    waters = [],
    roads = [],
    keep = [],
    ditches = [],
    sea,
    water = ['#5fa3b4', '#2c6a8c'],
    sand = '#d6c391',
    dirt = '#cdb07c',
    snow,
}) {
    const deep = h + below;
    const flows = waters.map(({ points, width, gorge = 0 }) => ({ far: near(points, w, deep), width, gorge }));
    const ways = roads.map(({ points, width, colour }) => ({ far: near(points, w, deep), width, colour: rgb(colour ?? dirt) }));
    const cuts = ditches.map(({ points, width }) => ({ far: near(points, w, deep), width }));
    const cut = (x, y) => cuts.reduce((d, f) => Math.min(d, f.far(x, y) - f.width / 2), 1e9);
    const ragged = (x, y) => (clouds(x / 64, y / 64, seed + 4, 2) - 0.5) * 44 + (noise(x / 19, y / 19, seed + 4) - 0.5) * 12;
    const wet = (x, y) =>
        flows.reduce((d, f) => Math.min(d, f.far(x, y) - f.width / 2 + (f.gorge && ragged(x, y))), sea ? -sea(x, y) : 1e9);
    // How far water and the foot of its bank lie below the land: a little, or at the foot of a wall with a ledge.
    const sunk = (x, y, shore) => {
        const wall = flows.reduce((most, f) => (f.far(x, y) - f.width / 2 < 60 ? Math.max(most, f.gorge) : most), 0);
        return wall ? wall * (1 - 0.46 * step(0, 8, shore) - 0.54 * step(14, 21, shore)) : bank * (1 - step(-3, 4, shore));
    };
    const trodden = (x, y) => ways.reduce((d, way) => Math.min(d, way.far(x, y) - way.width / 2), 1e9);
    const level = (x, y) =>
        keep.reduce((rough, [a, b, wide, tall]) => {
            const d = Math.max(Math.abs(x - a - wide / 2) / (wide / 2), Math.abs(y - b - tall / 2) / (tall / 2));
            return d > 1.7 ? rough : rough * step(0.95, 1.7, d);
        }, 1);

    // How high land may be before it hides a road or a kept box behind it.
    const cell = 6,
        [columns, rows] = [Math.ceil(w / cell) + 1, Math.ceil(deep / cell) + 1];
    const open = new Float32Array(columns * rows);
    for (let c = 0; c < columns; c++)
        for (let r = 0, last = -1e4; r < rows; r++) {
            const [x, y] = [c * cell, r * cell];
            if (trodden(x, y) < 6 || keep.some(([a, b, wide, tall]) => x > a && x < a + wide && y > b && y < b + tall)) last = y;
            open[r * columns + c] = Math.min(400, y - last);
        }
    const across = (field, reach, gather) =>
        field.map((_, i) => {
            const c = i % columns,
                from = i - c;
            const found = [];
            for (let k = -reach; k <= reach; k++) found.push(field[from + clamp(c + k, 0, columns - 1)]);
            return gather(found);
        });
    const mean = (list) => list.reduce((sum, value) => sum + value, 0) / list.length;
    const least = across(open, 7, (list) => Math.min(...list));
    const free = across(across(least, 5, mean), 5, mean);
    const room = (x, y) => {
        const [c, r] = [Math.min(columns - 2, Math.floor(x / cell)), Math.min(rows - 2, Math.floor(y / cell))];
        const [fx, fy] = [x / cell - c, y / cell - r];
        const row = (i) => free[i * columns + c] * (1 - fx) + free[i * columns + c + 1] * fx;
        return row(r) * (1 - fy) + row(r + 1) * fy;
    };

    const high = new Float32Array(w * deep);
    const bulk = hills.map((hill) => {
        const points = hill.points.length > 1 ? hill.points : [hill.points[0], [hill.points[0][0] + 1, hill.points[0][1]]];
        return { kind: 'cliff', rough: 0.3, ...hill, far: near(points, w, deep) };
    });
    const owner = new Int16Array(w * deep).fill(-1);
    for (let y = 0; y < deep; y++)
        for (let x = 0; x < w; x++) {
            const shore = wet(x, y) + (noise(x / 15, y / 12, seed + 3) - 0.5) * 10;
            let value = 0;
            for (let i = 0; i < bulk.length; i++) {
                const { far, wide, high: top, kind, rough } = bulk[i];
                let d = far(x, y);
                if (d > wide * 0.75) continue;
                d += (clouds(x / (wide * 0.4 + 12), y / (wide * 0.34 + 10), seed + i, 3) - 0.5) * wide * rough;
                const t = 1 - d / (wide / 2);
                if (t <= 0) continue;
                const it = top * shapes[kind](Math.min(1, t), x, y, bulk[i]);
                if (it > value) {
                    value = it;
                    owner[y * w + x] = i;
                }
            }
            if (value > 0) {
                const path = trodden(x, y);
                value *= step(2, 26, path) * step(2, 30, shore) * level(x, y);
                const most = room(x, y);
                if (value > most * 0.4) value = most * Math.tanh(value / Math.max(1, most));
            }
            const soft = (clouds(x / 130, y / 90, seed + 9, 3) - 0.5) * 16 * step(0, 50, shore);
            high[y * w + x] =
                value + soft * Math.min(1, trodden(x, y) / 60 + 0.3) - sunk(x, y, shore) - 13 * (1 - step(-5, 1, cut(x, y)));
        }
    const heightAt = (x, y) => {
        const [cx, cy] = [clamp(x, 0, w - 1.001), clamp(y, 0, deep - 1.001)];
        const [c, r] = [Math.floor(cx), Math.floor(cy)];
        const [fx, fy, i] = [cx - c, cy - r, r * w + c];
        return (high[i] * (1 - fx) + high[i + 1] * fx) * (1 - fy) + (high[i + w] * (1 - fx) + high[i + w + 1] * fx) * fy;
    };

    // All that follows is painted twice as large, for smooth edges. First what is seen at each pixel: from the front to the back,
    // higher land hides what lies behind.
    const [wide, tall] = [w * 2, h * 2];
    const seen = new Float32Array(wide * tall);
    for (let c = 0; c < wide; c++) {
        let top = tall,
            before = deep * 2;
        for (let y = deep - 0.5; y >= 0 && top > 0; y -= 0.5) {
            const at = (y - heightAt(c / 2, y)) * 2;
            const from = Math.max(0, Math.ceil(at));
            for (let r = top - 1; r >= from; r--) seen[r * wide + c] = y + 0.5 * clamp((r - at) / Math.max(1, before - at));
            top = Math.min(top, from);
            before = at;
        }
    }

    const [low, mid, crown, stone] = colours.map(rgb);
    const patch = patches && rgb(patches),
        [shallow, depth] = water.map(rgb),
        beach = rgb(sand),
        [white, foam, dark, shine, earth] = [
            [247, 250, 252],
            [238, 242, 232],
            [28, 18, 16],
            [255, 246, 214],
            [112, 78, 46],
        ];
    for (const hill of bulk) [hill.stone, hill.grass] = [hill.rock ? rgb(hill.rock) : stone, hill.top && rgb(hill.top)];
    const data = new Float32Array(wide * tall * 3),
        face = new Float32Array(wide * tall); // how steep and bare what is seen there
    const tint = (at, to, share, shade = 1) => {
        for (let c = 0; c < 3; c++) data[at * 3 + c] += (to[c] * shade - data[at * 3 + c]) * share;
    };
    for (let r = 0; r < tall; r++)
        for (let c = 0; c < wide; c++) {
            const at = r * wide + c,
                x = c / 2,
                y = seen[at],
                z = heightAt(x, y);
            const shore = wet(x, y) + (noise(x / 15, y / 12, seed + 3) - 0.5) * 10;
            let light = 1;
            if (shore < 0) {
                tint(at, shallow, 1);
                tint(at, depth, step(0, 1, -shore / 42));
                light += (step(0.56, 0.64, noise(x / 60 + noise(x / 50, y / 24, 4) * 2, y / 13, seed + 7)) - 0.3) * 0.07;
                if (shore > -3) tint(at, foam, 0.7);
                else if (shore > -9 && shore < -6.6) tint(at, foam, 0.28);
            } else {
                const east = (heightAt(x + 3, y) - heightAt(x - 3, y)) / 6,
                    south = (heightAt(x, y + 3) - heightAt(x, y - 3)) / 6;
                const cover = clouds(x / 105, y / 76, seed + 31, 3);
                tint(at, low, 1);
                tint(at, mid, step(0.32, 0.48, cover));
                tint(at, crown, step(0.52, 0.68, cover));
                if (patch) tint(at, patch, step(0.52, 0.7, clouds(x / 84, y / 60, seed + 21, 4)) * 0.75);
                const hill = bulk[owner[Math.min(deep - 1, Math.round(y)) * w + Math.floor(x)]];
                if (hill?.grass) tint(at, hill.grass, step(4, 22, z) * 0.85);
                const edge = cut(x, y);
                if (edge < 9) tint(at, edge < -4 ? earth : beach, step(9, 5, edge));
                const bare = step(0.75, 1.1, Math.hypot(east, south) + (noise(x / 7, y / 7, seed + 2) - 0.5) * 0.35);
                face[at] = bare;
                if (bare > 0) {
                    // Facets in flat tones, dark cracks down the face and thin layers across it.
                    const facet = noise(x / 17, z / 70 + y / 150, seed + 12);
                    const crack = Math.abs(noise(x / 11 + noise(x / 30, z / 18, 2) * 1.4, z / 60 + y / 170, seed + 16) - 0.5);
                    const layer = Math.abs(((z / 19 + noise(x / 70, z / 60, seed + 14) * 2.4) % 1) - 0.5);
                    let k = facet > 0.6 ? 1.13 : facet < 0.38 ? 0.84 : 1;
                    if (crack < 0.022) k *= 0.55;
                    else if (layer < 0.06 && noise(x / 24, z / 9, 6) > 0.4) k *= 0.78;
                    tint(at, hill?.stone ?? stone, bare, k);
                }
                if (snow) tint(at, white, step(snow, snow + 24, z + (cover - 0.5) * 60) * (1 - bare * 0.75));
                if (z > -bank - 9)
                    for (const way of ways) {
                        const from = way.far(x, y),
                            e = from - way.width / 2 + (noise(x / 13, y / 10, seed + 13) - 0.5) * way.width * 0.36;
                        if (e < 0)
                            tint(
                                at,
                                way.colour,
                                0.94,
                                Math.abs(from - way.width * 0.2) < 1.4 && noise(x / 22, y / 22, 3) > 0.42 ? 0.86 : 1,
                            );
                        else if (e < 2.6) tint(at, dark, 0.3);
                    }
                if (shore < 9 && z > -bank - 4) tint(at, beach, step(9, 5, shore));
                // Light and shade in a few steps, as a brush lays them.
                const tone = clamp((0.74 + 0.66 * east - 0.2 * south) / Math.hypot(1, east, south), 0.12, 1.25);
                const whole = Math.floor(tone * 6);
                light = 0.5 + 0.74 * (((whole + step(0.7, 1, tone * 6 - whole)) / 6) * 0.7 + tone * 0.3);
            }
            // Shadows that hills throw to the right.
            for (let far = 6; far < 110; far += 8)
                if (heightAt(x - far, y + far * 0.24) > z + far * 0.86 + 5) {
                    light *= 0.72;
                    break;
                }
            // Ink along the ridges, where land ends before something that lies farther back.
            let gap = 0;
            if (z > 6)
                for (const [i, j] of [
                    [0, -1],
                    [0, -2],
                    [0, -3],
                    [-2, 0],
                    [2, 0],
                ])
                    if (r + j >= 0 && c + i >= 0 && c + i < wide) gap = Math.max(gap, y - seen[at + j * wide + i]);
            for (let k = 0; k < 3; k++) data[at * 3 + k] *= light;
            if (gap > 9) tint(at, dark, 0.85 * step(9, 16, gap));
        }
    // Grass hangs over the upper edge of a cliff in the light, its foot stands in ink.
    for (let r = 4; r < tall - 8; r++)
        for (let c = 0; c < wide; c++) {
            const at = r * wide + c;
            const [up, here, down] = [face[at - wide], face[at], face[at + wide]];
            if (up < 0.5 && here >= 0.5)
                for (const [k, colour, share] of [
                    [-4, shine, 0.2],
                    [-3, shine, 0.26],
                    [-2, shine, 0.3],
                    [-1, shine, 0.3],
                    [0, dark, 0.8],
                    [1, dark, 0.75],
                    [2, dark, 0.35],
                ])
                    tint(at + k * wide, colour, share);
            else if (here >= 0.5 && down < 0.5)
                for (let k = 0; k < 7; k++) tint(at + k * wide, dark, k < 2 ? 0.6 : 0.34 - k * 0.045);
        }

    const lift = (x, y) => {
        const top = Math.round(y - heightAt(x, y));
        return top >= 0 && top < h && Math.abs(seen[top * 2 * wide + clamp(Math.round(x * 2), 0, wide - 1)] - y) > 6
            ? undefined
            : top;
    };
    const slope = (x, y) => Math.hypot(heightAt(x + 4, y) - heightAt(x - 4, y), heightAt(x, y + 4) - heightAt(x, y - 4)) / 8;
    return { image: halved(data, w, h), wet: (x, y) => Math.min(wet(x, y), cut(x, y)), trodden, lift, slope };
}
