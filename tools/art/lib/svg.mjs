// The small language that recipes are written in: shapes, paints and filters as SVG text.
//
// Shapes return text, so a drawing is an array of them, nested as deeply as you like. Paints and filters return
// "url(#id)" to use as an attribute; what they stand for is collected here until `picture` closes the drawing.
// That is why a recipe draws in one go, without awaiting anything.

const definitions = new Map();

function define(make) {
    const text = make('@');
    if (!definitions.has(text)) definitions.set(text, `d${definitions.size}`);
    return `url(#${definitions.get(text)})`;
}

const flat = (content) => (Array.isArray(content) ? content.flat(Infinity).filter(Boolean).join('') : (content ?? ''));
const number = (value) => (typeof value === 'number' ? +value.toFixed(2) : value);

// strokeWidth -> stroke-width, but viewBox and its like stay as they are
const attributeName = (name) =>
    name.replace(/^(stroke|fill|clip|stop|flood)([A-Z])/, (_, head, next) => `${head}-${next.toLowerCase()}`);

const attributes = (values) =>
    Object.entries(values)
        .filter(([, value]) => value !== undefined && value !== null)
        .map(([name, value]) => ` ${attributeName(name)}="${number(value)}"`)
        .join('');

export const element = (name, values, content) => `<${name}${attributes(values)}>${flat(content)}</${name}>`;

/**
 * Closes a drawing. `stretch` is for pictures that the game stretches: the widths of the left, top, right and bottom
 * parts that keep their size; the marker frame is added when the file is written.
 */
export function picture(width, height, content, { stretch } = {}) {
    const inner = flat(content);
    const defs = [...definitions].map(([text, id]) => text.replace('@', id)).join('');
    definitions.clear();
    const svg =
        `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" ` +
        `viewBox="0 0 ${width} ${height}"><defs>${defs}</defs>${inner}</svg>`;
    return { width, height, svg, stretch };
}

// ---- shapes -------------------------------------------------------------------------------------------------------

export const rect = (x, y, width, height, look = {}) => element('rect', { x, y, width, height, ...look });
export const circle = (cx, cy, r, look = {}) => element('circle', { cx, cy, r, ...look });
export const ellipse = (cx, cy, rx, ry, look = {}) => element('ellipse', { cx, cy, rx, ry, ...look });
export const path = (d, look = {}) => element('path', { d, ...look });
export const line = (x1, y1, x2, y2, look = {}) => element('line', { x1, y1, x2, y2, ...look });
export const group = (content, look = {}) => element('g', look, content);

export const polygon = (points, look = {}) => path(`M${points.map(([x, y]) => `${number(x)} ${number(y)}`).join('L')}Z`, look);

/** A box with slanted corners. */
export function chamfered(x, y, w, h, cut, look = {}) {
    return polygon(
        [
            [x + cut, y],
            [x + w - cut, y],
            [x + w, y + cut],
            [x + w, y + h - cut],
            [x + w - cut, y + h],
            [x + cut, y + h],
            [x, y + h - cut],
            [x, y + cut],
        ],
        look,
    );
}

/** A regular star or, with `inner` 1, a polygon; the first point is on top. */
export function star(cx, cy, r, { points = 5, inner = 0.42, turn = 0 } = {}, look = {}) {
    const corners = Array.from({ length: points * 2 }, (_, i) => {
        const angle = (i / points) * Math.PI - Math.PI / 2 + (turn * Math.PI) / 180;
        const far = i % 2 ? r * inner : r;
        return [cx + Math.cos(angle) * far, cy + Math.sin(angle) * far];
    });
    return polygon(corners, look);
}

/** Content moved to (x, y), then turned (degrees) and scaled about that point. */
export function placed(x, y, content, { turn = 0, scale = 1, flip = false, ...look } = {}) {
    const steps = [`translate(${number(x)} ${number(y)})`];
    if (turn) steps.push(`rotate(${number(turn)})`);
    if (scale !== 1 || flip) steps.push(`scale(${flip ? -scale : scale} ${scale})`);
    return group(content, { transform: steps.join(' '), ...look });
}

/** The picture mirrored about x = `axis`, besides itself. */
export const mirrored = (axis, content) => [content, group(content, { transform: `translate(${2 * axis} 0) scale(-1 1)` })];

// ---- paints -------------------------------------------------------------------------------------------------------

// Stops are colours at even distances, or pairs [place 0..1, colour, opacity].
const stops = (list) =>
    list
        .map((stop, i) => {
            const [offset, colour, opacity] = Array.isArray(stop) ? stop : [i / (list.length - 1), stop];
            return element('stop', { offset, stopColor: colour, stopOpacity: opacity });
        })
        .join('');

/** Colours along a line across the shape: `angle` 90 runs from top to bottom, 0 from left to right. */
export function linear(colours, angle = 90) {
    const [dx, dy] = [Math.cos((angle * Math.PI) / 180) / 2, Math.sin((angle * Math.PI) / 180) / 2];
    return define((id) =>
        element('linearGradient', { id, x1: 0.5 - dx, y1: 0.5 - dy, x2: 0.5 + dx, y2: 0.5 + dy }, stops(colours)),
    );
}

export const radial = (colours, { cx = 0.5, cy = 0.5, r = 0.5 } = {}) =>
    define((id) => element('radialGradient', { id, cx, cy, r }, stops(colours)));

/** A repeating pattern of the given cell size. */
export const tile = (width, height, content, { turn = 0, scale = 1, x = 0, y = 0 } = {}) =>
    define((id) =>
        element(
            'pattern',
            {
                id,
                x,
                y,
                width,
                height,
                patternUnits: 'userSpaceOnUse',
                patternTransform: `rotate(${turn}) scale(${scale})`,
            },
            content,
        ),
    );

export const clip = (shape) => define((id) => element('clipPath', { id }, shape));
export const mask = (content) =>
    define((id) => element('mask', { id, maskUnits: 'userSpaceOnUse', x: -2000, y: -2000, width: 6000, height: 6000 }, content));

// ---- filters ------------------------------------------------------------------------------------------------------

/** A filter made of filter elements; `room` is how far it may reach beyond the shape, in shares of its size. */
export const filter = (steps, room = 0.25) =>
    define((id) =>
        element(
            'filter',
            {
                id,
                x: -room,
                y: -room,
                width: 1 + 2 * room,
                height: 1 + 2 * room,
                'color-interpolation-filters': 'sRGB',
            },
            steps,
        ),
    );

export const blur = (amount) => filter(element('feGaussianBlur', { stdDeviation: amount }), 0.6);

export const shadow = ({ dx = 0, dy = 2, blur: soft = 2, colour = '#000', opacity = 0.6 } = {}) =>
    filter(element('feDropShadow', { dx, dy, stdDeviation: soft, floodColor: colour, floodOpacity: opacity }), 0.4);

export const glow = (colour, size = 4, strength = 2) =>
    filter(
        [
            element('feGaussianBlur', { in: 'SourceAlpha', stdDeviation: size, result: 'soft' }),
            element('feFlood', { floodColor: colour }),
            element('feComposite', { in2: 'soft', operator: 'in' }),
            element('feComponentTransfer', { result: 'light' }, element('feFuncA', { type: 'linear', slope: strength })),
            element('feMerge', {}, [element('feMergeNode', { in: 'light' }), element('feMergeNode', { in: 'SourceGraphic' })]),
        ],
        0.6,
    );

/**
 * Makes a flat shape stand out of the picture (or sink into it, with a negative height): lit from the upper left, with a
 * shine along its edges. `size` is the width of the slope in pixels.
 */
export const relief = ({ size = 1.5, height = 3, shine = 0.7, light = '#fff1cf', hard = 16 } = {}) =>
    filter([
        element('feGaussianBlur', { in: 'SourceAlpha', stdDeviation: size, result: 'hill' }),
        element(
            'feDiffuseLighting',
            { in: 'hill', surfaceScale: height, diffuseConstant: 1.3, 'lighting-color': '#fff', result: 'shade' },
            element('feDistantLight', { azimuth: 240, elevation: 50 }),
        ),
        element('feComposite', { in: 'SourceGraphic', in2: 'shade', operator: 'arithmetic', k1: 1, result: 'lit' }),
        element(
            'feSpecularLighting',
            {
                in: 'hill',
                surfaceScale: height,
                specularConstant: shine,
                specularExponent: hard,
                'lighting-color': light,
                result: 'gleam',
            },
            element('feDistantLight', { azimuth: 240, elevation: 42 }),
        ),
        element('feComposite', { in: 'gleam', in2: 'SourceAlpha', operator: 'in', result: 'gleam' }),
        element('feComposite', { in: 'lit', in2: 'gleam', operator: 'arithmetic', k2: 1, k3: 1, result: 'sum' }),
        element('feComposite', { in: 'sum', in2: 'SourceAlpha', operator: 'in' }),
    ]);

/** A soft dark edge inside the shape, as if it lay lower than what is round it. */
export const hollow = ({ dx = 0, dy = 2, blur: soft = 3, colour = '#000', opacity = 0.7 } = {}) =>
    filter(
        [
            element(
                'feComponentTransfer',
                { in: 'SourceAlpha', result: 'outside' },
                element('feFuncA', { type: 'table', tableValues: '1 0' }),
            ),
            element('feGaussianBlur', { in: 'outside', stdDeviation: soft }),
            element('feOffset', { dx, dy, result: 'dark' }),
            element('feFlood', { floodColor: colour, floodOpacity: opacity }),
            element('feComposite', { in2: 'dark', operator: 'in' }),
            element('feComposite', { in2: 'SourceAlpha', operator: 'in', result: 'edge' }),
            element('feMerge', {}, [element('feMergeNode', { in: 'SourceGraphic' }), element('feMergeNode', { in: 'edge' })]),
        ],
        0.05,
    );
