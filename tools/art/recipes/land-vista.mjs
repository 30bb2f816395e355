// Land seen from the ground: sky, ridges one behind the other in the mist, and a wide field in front.

import { pixels, clouds, noise, ridges } from './land-pixels.mjs';
import { clamp, rgb, step } from './land.mjs';

const blend = (a, b, t) => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t];

/**
 * Sky and land of w x h. `sky`: three colours from top to horizon; `sun`: { x, y, colour, size }; `ridge`: from far to near { y, tall, colour,
 * size, sharp }, y being its foot; `field`: { y, far, near, patch }, or with `water` a surface with waves; `mist` lies before every ridge.
 */
export function vista({ w, h, seed = 1, sky, sun, cloud = '#ffffff', cover = 0.5, ridge = [], field, mist, stars = 0, glow }) {
    const [top, middle, low] = sky.map(rgb),
        white = rgb(cloud),
        fog = rgb(mist ?? sky[2]);
    const layers = ridge
        .map((r, i) => {
            const line = new Float32Array(w);
            for (let x = 0; x < w; x++)
                line[x] =
                    r.y -
                    r.tall *
                        (r.sharp === 0
                            ? clouds(x / r.size, i * 7, seed + i * 5, 3)
                            : ridges(x / r.size, i * 9.7 + 0.5, seed + i * 5, 5) * 0.72 +
                              clouds(x / r.size / 1.7, i * 3.1, seed + i, 2) * 0.45);
            return { ...r, line, colour: rgb(r.colour) };
        })
        .reverse();
    const data = Buffer.alloc(w * h * 4);
    const [far, near, patch] = field ? [rgb(field.far), rgb(field.near), rgb(field.patch ?? field.near)] : [];
    const light = sun && rgb(sun.colour);
    const slope = (layer, x, y) => {
        const s = layer.size,
            deep = y - layer.line[x];
        const a = ridges((x / s) * 1.9, (y / s) * 1.25 + 3, seed + 50, 4),
            b = ridges(((x + 2.2) / s) * 1.9, ((y + 1.6) / s) * 1.25 + 3, seed + 50, 4);
        const face = layer.line[Math.min(w - 1, x + 3)] - layer.line[Math.max(0, x - 3)];
        const k =
            (1 + clamp((a - b) * 5.5, -0.4, 0.4) - clamp(face * 0.03, -0.2, 0.22) * clamp(1.3 - deep / (layer.tall * 0.6))) *
            (deep < 1.8 ? 0.66 : 1);
        return blend(
            layer.colour.map((c) => c * k),
            fog,
            step(0.1, 1, deep / Math.max(20, layer.y - layer.line[x])) * (layer.fog ?? 0.8),
        );
    };
    const heaven = (x, y) => {
        const t = y / (field?.y ?? h);
        let colour = t < 0.6 ? blend(top, middle, t / 0.6) : blend(middle, low, (t - 0.6) / 0.4);
        if (sun) {
            const d = Math.hypot(x - sun.x, y - sun.y);
            colour = blend(colour, light, clamp(1 - d / (sun.size * 7)) ** 2 * 0.8);
            if (d < sun.size) colour = blend(colour, blend(light, [255, 255, 255], 0.6), clamp(sun.size - d));
        }
        // Clouds drift on a ceiling that comes down to the horizon; the sun, or the zenith, lights the side that faces it.
        const reach = 1 / (1.14 - t),
            u = ((x - w / 2) * reach) / 330,
            v = reach * 1.5,
            bend = clouds(u * 0.9 + 5, v * 1.3, seed + 72, 2) * 1.5;
        const [du, dv] = sun ? [clamp((sun.x - x) / w, -1, 1) * 0.12, 0.06] : [-0.05, -0.1];
        const c = clouds(u + bend, v * 1.25 + bend * 0.7, seed + 70, 5),
            beside = clouds(u + bend + du, (v + dv) * 1.25 + bend * 0.7, seed + 70, 4);
        const k = step(0.92 - cover * 0.7, 1.12 - cover * 0.7, c * 1.25);
        const lit = clamp((c - beside) * 3.2 + (1 - k) * 0.2, -0.34, 0.3);
        colour = blend(
            colour,
            blend(white, lit < 0 ? middle : (light ?? white), Math.abs(lit) * 1.5).map((v) => v * (0.9 + lit * 0.6)),
            k * 0.88 * (1 - 0.5 * t ** 3),
        );
        return stars && noise(x * 1.1, y * 1.1, seed + 90) > 0.985 - stars * 0.02 && k < 0.2
            ? blend(colour, [255, 255, 240], 0.8)
            : colour;
    };
    for (let y = 0; y < h; y++)
        for (let x = 0; x < w; x++) {
            let colour;
            if (field && y >= field.y) {
                const t = (y - field.y) / (h - field.y),
                    z = 1 / (t + 0.045);
                const u = ((x - w / 2) * z) / 90,
                    v = z * 2.6;
                colour = blend(far, near, t ** 0.7);
                if (field.water) {
                    const wave = noise(u * 3 + noise(u, v * 3, 3) * 2, v * 16, seed + 4) - 0.5;
                    const k = 1 + wave * 0.4;
                    colour = blend(colour, low, clamp((1 - t) * 0.35)).map((c) => c * k);
                    if (wave > 0.26) colour = blend(colour, light ?? white, (wave - 0.26) * 2);
                    if (sun)
                        colour = blend(
                            colour,
                            light,
                            clamp(0.75 - Math.abs(x - sun.x) / (26 + t * 130)) * clamp(0.35 + wave * 2.4),
                        );
                } else {
                    const soil = clouds(u * 0.7, v * 1.5, seed + 30, 4),
                        rough = noise(x / (3 + t * 9), Math.log(t + 0.03) * 46, seed + 31) - 0.5,
                        blade = noise(x / 1.6, y / 2.4, seed + 33) - 0.5,
                        relief = clouds(u * 1.6 + 0.07, v * 3.4 + 0.07, seed + 35, 3) - clouds(u * 1.6, v * 3.4, seed + 35, 3);
                    colour = blend(colour, patch, step(0.46, 0.66, soil) * 0.8);
                    const k = 1 + relief * 1.6 + rough * 0.13 + blade * 0.17;
                    colour = colour.map((c) => c * k);
                    colour = blend(colour, fog, clamp(1 - t * 7) * 0.55);
                }
            } else {
                // From the nearest ridge that hides everything behind it to the front; a line covers its pixel by parts.
                const covers = (l) => y > l.line[x] - 0.7 && (!field || y <= l.y + 40);
                let i = layers.findIndex((l) => covers(l) && y > l.line[x] + 0.7);
                if (i < 0) {
                    colour = heaven(x, y);
                    i = layers.length;
                } else colour = slope(layers[i], x, y);
                while (i-- > 0)
                    if (covers(layers[i]))
                        colour = blend(colour, slope(layers[i], x, y), clamp((y - layers[i].line[x] + 0.7) / 1.4));
            }
            if (glow) {
                const d = Math.hypot((x - glow.x) / glow.wide, (y - glow.y) / glow.high);
                if (d < 1) colour = blend(colour, rgb(glow.colour), (1 - d) ** 1.6 * 0.75);
            }
            const i = (y * w + x) * 4;
            data[i] = clamp(colour[0], 0, 255);
            data[i + 1] = clamp(colour[1], 0, 255);
            data[i + 2] = clamp(colour[2], 0, 255);
            data[i + 3] = 255;
        }
    return pixels(0, 0, w, h, data);
}
