// Text in pictures, always as outlines: what a picture says never depends on the fonts of a machine.

import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import opentype from 'opentype.js';
import { group, path, relief, shadow } from './svg.mjs';

const packaged = (name) => fileURLToPath(import.meta.resolve(`@fontsource/${name}.woff`));
const files = {
    title: () => fileURLToPath(new URL('../../../data/fonts/title.ttf', import.meta.url)), // the game's display face
    plain: () => packaged('lato/files/lato-latin-700-normal'), // small print
    brush: () => packaged('ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal'), // Chinese signs on seals and flags
};

const fonts = {};
function font(face) {
    if (!fonts[face]) {
        const { buffer, byteOffset, byteLength } = readFileSync(files[face]());
        fonts[face] = opentype.parse(buffer.slice(byteOffset, byteOffset + byteLength));
    }
    return fonts[face];
}

const outlines = ({ commands }) =>
    commands
        .map(
            ({ type, x1, y1, x2, y2, x, y }) =>
                type +
                [x1, y1, x2, y2, x, y]
                    .filter((value) => value !== undefined)
                    .map((value) => value.toFixed(2))
                    .join(' '),
        )
        .join('');

/** Width of a text in pixels. */
export const textWidth = (text, size, { face = 'title', spacing = 0 } = {}) =>
    font(face).getAdvanceWidth(text, size, { letterSpacing: spacing });

/**
 * A line of text whose middle stands at height y; x is its middle, or its left or right end by `align`. A text wider than
 * `fit` is set smaller. `outline`, `raised` and `drop` work as for icons.
 */
export function text(
    words,
    x,
    y,
    size,
    {
        fill = '#fff',
        face = 'title',
        align = 'middle',
        spacing = 0,
        fit,
        outline,
        outlineWidth = 2,
        raised = false,
        drop = false,
        opacity,
    } = {},
) {
    const type = font(face);
    const wide = textWidth(words, size, { face, spacing });
    if (fit && wide > fit) size *= fit / wide;
    const width = textWidth(words, size, { face, spacing });
    const left = x - { left: 0, middle: width / 2, right: width }[align];
    const middle = face === 'brush' ? 0.36 : 0.35; // half the height of a capital, or of a Chinese sign
    const d = outlines(type.getPath(words, left, y + size * middle, size, { letterSpacing: spacing }));
    return group(
        [
            outline && path(d, { fill: outline, stroke: outline, strokeWidth: outlineWidth * 2, strokeLinejoin: 'round' }),
            path(d, { fill, filter: raised ? relief(raised === true ? { size: 0.8, height: 2 } : raised) : undefined }),
        ],
        { filter: drop ? shadow(drop === true ? { dy: 1.5, blur: 1 } : drop) : undefined, opacity },
    );
}
