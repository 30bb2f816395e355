// Sheets: many frames in one texture, with the property list that names them.

import { createHash } from 'node:crypto';
import { encode, render } from './files.mjs';

const LARGEST = 2048;
const GAP = 2;

// The part of a frame that is not empty in any of its looks; frames keep their common canvas through "offset" and "sourceSize".
function trim(looks) {
    const [{ width, height }] = looks;
    let [left, top, right, bottom] = [width, height, 0, 0];
    for (let y = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
            if (!looks.some(({ data }) => data[(y * width + x) * 4 + 3])) continue;
            left = Math.min(left, x);
            right = Math.max(right, x + 1);
            top = Math.min(top, y);
            bottom = y + 1;
        }
    }
    if (right === 0) [left, top, right, bottom] = [0, 0, 1, 1]; // an empty frame still needs a place
    const [w, h] = [right - left, bottom - top];
    const cuts = looks.map(({ data }) => {
        const cut = Buffer.alloc(w * h * 4);
        for (let y = 0; y < h; y++)
            data.copy(cut, y * w * 4, ((top + y) * width + left) * 4, ((top + y) * width + right) * 4);
        return cut;
    });
    return { cuts, width: w, height: h, left, top, fullWidth: width, fullHeight: height };
}

// Rows of falling height, as wide as `width` allows.
function shelves(parts, width) {
    let [x, y, row, used] = [0, 0, 0, 0];
    const places = parts.map((part) => {
        if (x + part.width > width) [x, y, row] = [0, y + row + GAP, 0];
        const place = { x, y };
        x += part.width + GAP;
        used = Math.max(used, x - GAP);
        row = Math.max(row, part.height);
        return place;
    });
    return { places, width: used, height: y + row };
}

function pack(parts) {
    const widest = Math.max(...parts.map((part) => part.width));
    const tries = [];
    for (let width = widest; width <= LARGEST; width += 16) {
        const attempt = shelves(parts, width);
        if (attempt.height <= LARGEST) tries.push(attempt);
    }
    if (!tries.length) throw new Error(`the frames need more than ${LARGEST} x ${LARGEST} pixels: draw fewer or smaller ones`);
    const cost = ({ width, height }) => width * height + 40 * Math.abs(width - height);
    return tries.reduce((best, attempt) => (cost(attempt) < cost(best) ? attempt : best));
}

const entry = (key, value) => `<key>${key}</key><string>${value}</string>`;

function propertyList(frames, texture, size) {
    const lines = frames.map(({ name, place, part }) => {
        const offset = [part.left + part.width / 2 - part.fullWidth / 2, part.fullHeight / 2 - part.top - part.height / 2];
        return (
            `<key>${name}</key><dict>` +
            entry('frame', `{{${place.x},${place.y}},{${part.width},${part.height}}}`) +
            entry('offset', `{${offset}}`) +
            '<key>rotated</key><false/>' +
            entry('sourceColorRect', `{{${part.left},${part.top}},{${part.width},${part.height}}}`) +
            entry('sourceSize', `{${part.fullWidth},${part.fullHeight}}`) +
            '</dict>'
        );
    });
    return `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
<key>frames</key><dict>
${lines.join('\n')}
</dict>
<key>metadata</key><dict><key>format</key><integer>2</integer>${entry('size', `{${size}}`)}${entry('textureFileName', texture)}</dict>
</dict></plist>
`;
}

/**
 * Draws the rows of a sheet; gives its files as [name, bytes]. Frames that look alike share one place. `looks` are further textures
 * with everything in the same places: by their names, what the recipes are told besides.
 */
export async function drawSheet(name, rows, { texture = name.replace('.plist', '.png'), looks = {}, ...form } = {}) {
    const textures = Object.entries({ [texture]: {}, ...looks });
    const places = new Map();
    const frames = rows.map(([frame, recipe, parameters]) => {
        const part = trim(textures.map(([, look]) => render(recipe({ ...parameters, ...look }))));
        const hash = createHash('sha1').update(`${part.width} `);
        part.cuts.forEach((cut) => hash.update(cut));
        const key = hash.digest('hex');
        if (!places.has(key)) places.set(key, part);
        return { name: frame, part, key };
    });
    const parts = [...places].sort(([, a], [, b]) => b.height - a.height || b.width - a.width);
    const packed = pack(parts.map(([, part]) => part));
    const { width, height } = packed;
    const sheets = textures.map(() => Buffer.alloc(width * height * 4));
    parts.forEach(([key, part], i) => {
        const place = packed.places[i];
        sheets.forEach((pixels, look) => {
            for (let y = 0; y < part.height; y++)
                part.cuts[look].copy(
                    pixels,
                    ((place.y + y) * width + place.x) * 4,
                    y * part.width * 4,
                    (y + 1) * part.width * 4,
                );
        });
        places.set(key, place);
    });
    const list = propertyList(
        frames.map((frame) => ({ ...frame, place: places.get(frame.key) })),
        texture,
        [width, height],
    );
    const encoded = textures.map(async ([file], i) => [file, await encode(file, { data: sheets[i], width, height }, form)]);
    return [[name, Buffer.from(list)], ...(await Promise.all(encoded))];
}
