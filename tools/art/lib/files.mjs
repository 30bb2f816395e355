// From a drawing to a file: renders it and encodes it by the ending of its name.

import { Resvg } from '@resvg/resvg-js';
import sharp from 'sharp';
import { extname } from 'node:path';

/** The drawing as pixels: { data (RGBA), width, height }. */
export function render(picture) {
    const image = new Resvg(picture.svg, { font: { loadSystemFonts: false } }).render();
    return withPlainColours({ data: image.pixels, width: image.width, height: image.height });
}

/** Where the drawing covers something, when it is only `width` pixels wide: its opacity there, row by row. */
export function silhouette(picture, width) {
    const { pixels } = new Resvg(picture.svg, { fitTo: { mode: 'width', value: width } }).render();
    return Array.from({ length: pixels.length / 4 }, (_, i) => pixels[4 * i + 3]);
}

// The renderer hands out colours multiplied by their opacity; files hold them plain.
function withPlainColours({ data, width, height }) {
    const plain = Buffer.from(data);
    for (let i = 0; i < plain.length; i += 4) {
        const alpha = plain[i + 3];
        if (alpha === 0 || alpha === 255) continue;
        for (let c = i; c < i + 3; c++) plain[c] = Math.min(255, Math.round((plain[c] * 255) / alpha));
    }
    return { data: plain, width, height };
}

// A picture that stretches gets a frame of one pixel round it. Black pixels in the frame's first row and column say which
// part stretches; the game never draws the frame.
function withMarkers({ data, width, height }, [left, top, right, bottom]) {
    const [w, h] = [width + 2, height + 2];
    const framed = Buffer.alloc(w * h * 4);
    for (let y = 0; y < height; y++) data.copy(framed, ((y + 1) * w + 1) * 4, y * width * 4, (y + 1) * width * 4);
    for (let x = 1 + left; x < w - 1 - right; x++) framed[x * 4 + 3] = 255;
    for (let y = 1 + top; y < h - 1 - bottom; y++) framed[y * w * 4 + 3] = 255;
    return { data: framed, width: w, height: h };
}

const image = ({ data, width, height }) => sharp(data, { raw: { width, height, channels: 4 } });

// A palette makes a file three times smaller; it is taken when nobody would see the difference: on average `tolerance` of 255.
async function png(pixels, exact, tolerance) {
    const full = await image(pixels).png({ compressionLevel: 9, adaptiveFiltering: true }).toBuffer();
    if (exact) return full;
    const small = await image(pixels).png({ palette: true, colours: 256, dither: 0.8, effort: 8 }).toBuffer();
    const seen = await sharp(small).ensureAlpha().raw().toBuffer();
    let sum = 0,
        visible = 0;
    for (let i = 0; i < seen.length; i += 4) {
        const alpha = pixels.data[i + 3];
        visible += alpha > 0;
        for (let c = 0; c < 3; c++) sum += (((seen[i + c] - pixels.data[i + c]) * alpha) / 255) ** 2;
        sum += (seen[i + 3] - alpha) ** 2;
    }
    return Math.sqrt(sum / Math.max(1, visible) / 4) < tolerance && small.length < full.length ? small : full;
}

/** The bytes of a file of that name. */
export function encode(name, pixels, { exact = false, quality = 88, alphaQuality = 95, tolerance = 2.5 } = {}) {
    switch (extname(name)) {
        case '.png':
            return png(pixels, exact, tolerance);
        case '.webp':
            return image(pixels).webp({ quality, alphaQuality, effort: 5, smartSubsample: true }).toBuffer();
        case '.jpg':
            return image(pixels).flatten().jpeg({ quality, mozjpeg: true }).toBuffer();
        default:
            throw new Error(`"${name}": pictures end in .png, .webp or .jpg`);
    }
}

/** Draws one row of a table: [file name, recipe, parameters]. */
export async function draw([name, recipe, parameters]) {
    const drawing = recipe(parameters ?? {});
    const pixels = render(drawing);
    if (drawing.stretch) return encode(name, withMarkers(pixels, drawing.stretch), { exact: true });
    return encode(name, pixels, parameters);
}
