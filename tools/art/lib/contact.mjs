// Contact sheets: pictures side by side with their names, to look at what was drawn.

import { mkdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import sharp from 'sharp';
import { render } from './files.mjs';
import { picture, rect, tile } from './svg.mjs';
import { text } from './text.mjs';

const PAGE = { width: 1200, height: 960 };
const LARGEST = { width: 390, height: 260 }; // larger pictures are shown smaller

async function page(file, items) {
    const bottom = Math.max(...items.map((item) => item.y + item.height)) + 30;
    const { data, width, height } = render(
        picture(PAGE.width, bottom, [
            rect(0, 0, PAGE.width, bottom, {
                fill: tile(24, 24, [
                    rect(0, 0, 24, 24, { fill: '#5d6663' }),
                    rect(0, 0, 12, 12, { fill: '#69726f' }),
                    rect(12, 12, 12, 12, { fill: '#69726f' }),
                ]),
            }),
            items.map(({ label, x, y, cell, height: tall }) =>
                text(label, x + cell / 2, y + tall + 10, 13, { face: 'plain', fit: cell, outline: '#1b1f1e', outlineWidth: 1.5 }),
            ),
        ]),
    );
    await sharp(data, { raw: { width, height, channels: 4 } })
        .composite(
            items.map(({ data: input, x, y, cell, width: wide }) => ({ input, left: Math.round(x + (cell - wide) / 2), top: y })),
        )
        .png()
        .toFile(file);
}

/** Writes <folder>/<group>-1.png and so on from picture files. */
export async function contactSheets(folder, group, files) {
    mkdirSync(folder, { recursive: true });
    let [items, x, y, row, pages] = [[], 12, 12, 0, 0];
    const finish = async () => {
        if (items.length) await page(join(folder, `${group}-${++pages}.png`), items);
    };
    for (const file of files) {
        const { data, info } = await sharp(file)
            .resize({ ...LARGEST, fit: 'inside', withoutEnlargement: true })
            .png()
            .toBuffer({ resolveWithObject: true });
        const cell = Math.max(info.width, 74);
        if (x + cell > PAGE.width - 12) [x, y, row] = [12, y + row + 28, 0];
        if (y + info.height > PAGE.height - 30) {
            await finish();
            [items, x, y, row] = [[], 12, 12, 0];
        }
        items.push({ data, label: basename(file), x, y, cell, width: info.width, height: info.height });
        x += cell + 12;
        row = Math.max(row, info.height);
    }
    await finish();
}
