// Shapes in the round: tubes, limbs, lumps, and what is worn over them. x goes to the right, y down, z towards the viewer.
// `solid-light.mjs` paints them.

export const add = (a, b, t = 1) => [a[0] + b[0] * t, a[1] + b[1] * t, a[2] + b[2] * t];
export const times = (a, t) => [a[0] * t, a[1] * t, a[2] * t];
export const dot = (a, b) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const cross = (a, b) => [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
export const unit = (a) => {
    const far = Math.hypot(...a) || 1;
    return [a[0] / far, a[1] / far, a[2] / far];
};

// ---- surfaces: functions of (u, v), each 0..1 ---------------------------------------------------------------------

/**
 * A tube through rings { at, wide, deep }: the middle and the two half axes, as vectors. u 0 is where `wide` ends, 0.25 where `deep`
 * does.
 * `swell` pushes the skin outwards.
 */
export function tube(rings, swell = () => 0) {
    const count = rings.length;
    const flat = rings.map(({ at, wide, deep }) => [...at, ...wide, ...deep]);
    const ring = new Float64Array(9);
    return (u, v) => {
        const place = Math.min(v, 1) * (count - 1),
            i = Math.min(count - 2, Math.floor(place)),
            t = place - i;
        const [a, b, c, d] = [flat[Math.max(0, i - 1)], flat[i], flat[i + 1], flat[Math.min(count - 1, i + 2)]];
        for (let k = 0; k < 9; k++)
            ring[k] =
                b[k] +
                0.5 * t * (c[k] - a[k] + t * (2 * a[k] - 5 * b[k] + 4 * c[k] - d[k] + t * (3 * (b[k] - c[k]) + d[k] - a[k])));
        const cos = Math.cos(u * 2 * Math.PI),
            sin = Math.sin(u * 2 * Math.PI);
        const x = ring[3] * cos + ring[6] * sin,
            y = ring[4] * cos + ring[7] * sin,
            z = ring[5] * cos + ring[8] * sin;
        const more = 1 + swell(u, v) / (Math.hypot(x, y, z) || 1);
        return [ring[0] + x * more, ring[1] + y * more, ring[2] + z * more];
    };
}

/** A limb along points with their radii; its skin doesn't twist. `front` says where u 0.25 is at its beginning. */
export function limb(points, radii, swell, front = [0, 0, 1]) {
    let deep = front;
    const rings = points.map((at, i) => {
        const way = unit(add(points[Math.min(points.length - 1, i + 1)], points[Math.max(0, i - 1)], -1));
        deep = unit(add(deep, way, -dot(deep, way)));
        const wide = cross(way, deep);
        return { at, wide: wide.map((value) => value * radii[i]), deep: deep.map((value) => value * radii[i]) };
    });
    return tube(rings, swell);
}

/** A round lump: the half axes as vectors. */
export const ball = (at, wide, high, deep) => (u, v) => {
    const ring = Math.sin(v * Math.PI),
        [a, b, c] = [Math.cos(u * 2 * Math.PI) * ring, -Math.cos(v * Math.PI), Math.sin(u * 2 * Math.PI) * ring];
    return [0, 1, 2].map((k) => at[k] + wide[k] * a + high[k] * b + deep[k] * c);
};

/** What is worn on a surface, that far from it. */
export const over = (surface, out) => (u, v) => {
    const at = surface(u, v),
        e = 0.004;
    const along = add(surface(u + e, v), surface(u - e, v), -1),
        down = v < 0.5 ? add(surface(u, v + e), at, -1) : add(at, surface(u, v - e), -1);
    return add(at, unit(cross(down, along)), typeof out === 'function' ? out(u, v) : out);
};

/**
 * A surface to be shown, or the part of it from u[0] to u[1] and v[0] to v[1]; an `unseen` one only throws its shadow.
 * `paint(pixel, u, v, x, y)` gives a pixel its colour (r, g, b), height, gloss and, if it is skin, blood. There u and v run from 0 to 1
 * over the part, and x and y measure it.
 */
export function skin(surface, paint, { u = [0, 1], v = [0, 1], nu = 40, nv = 24, unseen = false } = {}) {
    const points = new Float32Array((nu + 1) * (nv + 1) * 3),
        normals = new Float32Array(points.length);
    for (let j = 0, k = 0; j <= nv; j++)
        for (let i = 0; i <= nu; i++)
            for (const value of surface(u[0] + ((u[1] - u[0]) * i) / nu, v[0] + ((v[1] - v[0]) * j) / nv)) points[k++] = value;
    const closed = Math.abs(u[1] - u[0] - 1) < 1e-6;
    const point = (i, j) => {
        const k = (j * (nu + 1) + i) * 3;
        return [points[k], points[k + 1], points[k + 2]];
    };
    let around = 0,
        long = 0;
    for (let j = 0; j <= nv; j++)
        for (let i = 0; i <= nu; i++) {
            const [left, right] = closed ? [(i + nu - 1) % nu, (i + 1) % nu] : [Math.max(0, i - 1), Math.min(nu, i + 1)];
            const across = add(point(right, j), point(left, j), -1),
                down = add(point(i, Math.min(nv, j + 1)), point(i, Math.max(0, j - 1)), -1);
            normals.set(unit(cross(down, across)), (j * (nu + 1) + i) * 3);
            around += Math.hypot(...across) / 2 / (nv + 1);
            long += Math.hypot(...down) / 2 / (nu + 1);
        }
    return { points, normals, nu, nv, paint, around, long, unseen };
}
