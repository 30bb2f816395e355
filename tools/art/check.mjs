// Is every picture there that the game asks for, and of a size that fits? Compares list.tsv with data/.
//
//   node tools/art/check.mjs            prints what is missing or odd; fails when anything is
//   node tools/art/check.mjs --names    the same with every name in place of a summary

import { readdirSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';

const data = fileURLToPath(new URL('../../data/', import.meta.url));
const files = new Map(
    readdirSync(data, { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile())
        .map((entry) => [entry.name, join(entry.parentPath ?? entry.path, entry.name)]),
);

// Frames of all sheets: name -> [width, height] of their canvas.
const frames = new Map();
for (const [name, path] of files) {
    if (extname(name) !== '.plist') continue;
    const frame = /<key>([^<]+\.png)<\/key><dict>(?:(?!<\/dict>).)*<key>sourceSize<\/key><string>\{(\d+),(\d+)\}/gs;
    for (const [, key, width, height] of readFileSync(path, 'utf8').matchAll(frame)) frames.set(key, [+width, +height]);
}

async function sizeOf(name) {
    if (!files.has(name)) return frames.get(name);
    const { width, height } = await sharp(files.get(name)).metadata();
    return [width, height];
}

function fits([width, height], rule) {
    const [, sign, w, h] = rule.match(/^(~|<=|>=|)(\d+)x(\d+)$/);
    const near = (value, wish) => Math.abs(value - wish) <= Math.max(6, wish * 0.25);
    switch (sign) {
        case '~':
            return near(width, +w) && near(height, +h);
        case '<=':
            return width <= +w && height <= +h;
        case '>=':
            return width >= +w && height >= +h;
        default:
            return width === +w && height === +h;
    }
}

// The first row and column must hold a run of black that ends in a clear pixel.
async function hasMarkers(path) {
    const {
        data: pixels,
        info: { width, height },
    } = await sharp(path).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
    const marked = (length, offset) => {
        const at = (i) => pixels.readUInt32LE(offset(i) * 4);
        let i = 0;
        while (i < length && at(i) !== 0xff000000) i++;
        while (i < length && at(i) !== 0) i++;
        return i > 0 && i < length;
    };
    return marked(width, (x) => x) && marked(height, (y) => y * width);
}

async function fault(name, kind, rule) {
    if (['sheet', 'particle', 'font'].includes(kind)) return files.has(name) ? '' : 'missing';
    const size = await sizeOf(name);
    if (!size) return 'missing';
    if (kind === 'stretched' && !(await hasMarkers(files.get(name)))) return 'has no markers';
    return !rule || fits(size, rule) ? '' : `is ${size.join('x')}, not ${rule}`;
}

// Heroes and goods come from the tables: whoever adds one there needs its pictures too.
const ids = (folder, start) =>
    readdirSync(join(data, 'tables', folder)).filter((file) => file.startsWith(start) && /_\d+\.json$/.test(file));
const fromTables = [
    ...ids('heroes', 'gen_').flatMap((file) => {
        const { headId } = JSON.parse(readFileSync(join(data, 'tables/heroes', file), 'utf8'));
        return [`general_${headId}.webp`, `general_re${headId}.webp`, `sa_${headId}.webp`];
    }),
    ...ids('equipment', 'eq_').map((file) => `equip_${file.match(/\d+/)[0]}.png`),
];

const rows = readFileSync(new URL('list.tsv', import.meta.url), 'utf8')
    .split('\n')
    .filter((line) => line && !line.startsWith('#'))
    .map((line) => line.split('\t'));
const listed = new Set(rows.map(([name]) => name));
for (const name of new Set(fromTables)) if (!listed.has(name)) rows.push([name, 'picture', '']);

const faults = [];
for (const [name, kind, rule] of rows) {
    const text = await fault(name, kind, rule);
    if (text) faults.push({ name, text });
}

const missing = faults.filter(({ text }) => text === 'missing').map(({ name }) => name);
for (const { name, text } of faults) if (text !== 'missing') console.log(`${name} ${text}`);
if (process.argv.includes('--names')) missing.forEach((name) => console.log(`${name} is missing`));
else if (missing.length) {
    const families = Map.groupBy?.(missing, (name) => name.replace(/-?\d+/g, '#')) ?? new Map([['all', missing]]);
    for (const [family, names] of families)
        console.log(`missing: ${names.length > 1 ? `${family} (${names.length})` : names[0]}`);
}
console.log(`${rows.length - faults.length} of ${rows.length} names are in order`);
process.exitCode = faults.length ? 1 : 0;
