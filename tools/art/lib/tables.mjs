// Finds what there is to draw: every file in tables/ is a group.
//
// A group exports `pictures`, rows of [file name, recipe, parameters], and may export `sheets`: { 'name.plist': rows }, or
// { 'name.plist': { frames: rows, texture: 'name.webp', quality: 80 } }; other settings: `encode` in files.mjs.

import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const home = new URL('../tables/', import.meta.url);

export async function loadGroup(group) {
    const { pictures = [], sheets = {} } = await import(new URL(`${group}.mjs`, home));
    return {
        pictures,
        sheets: Object.entries(sheets).map(([name, sheet]) =>
            Array.isArray(sheet) ? [name, sheet] : [name, sheet.frames, sheet],
        ),
    };
}

/** All jobs: { group, kind, index, name, folder }, one a picture or sheet. No two may write the same name. */
export async function allJobs() {
    const groups = readdirSync(fileURLToPath(home))
        .filter((file) => file.endsWith('.mjs'))
        .sort()
        .map((file) => file.slice(0, -4));
    const jobs = [];
    for (const group of groups) {
        const { pictures, sheets } = await loadGroup(group).catch((error) => {
            console.error(`tables/${group}.mjs is left out: ${error.message}`);
            process.exitCode = 1;
            return { pictures: [], sheets: [] };
        });
        pictures.forEach(([name], index) => jobs.push({ group, kind: 'pictures', index, name, folder: `pictures/${group}` }));
        sheets.forEach(([name], index) => jobs.push({ group, kind: 'sheets', index, name, folder: 'sheets' }));
    }
    const seen = new Map();
    for (const { name, group } of jobs) {
        if (seen.has(name)) throw new Error(`"${name}" is drawn twice: in ${seen.get(name)} and ${group}`);
        seen.set(name, group);
    }
    return jobs;
}
