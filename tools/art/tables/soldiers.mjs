import { heroHead, muster, sentry, soldierSheet, strikes } from '../recipes/soldiers.mjs';
import { captains, heroes } from './heroes.mjs';

export const pictures = [
    ...[[0, heroes[1]], ...Object.entries({ ...heroes, ...captains })].map(([id, look]) => [`fh_${id}.webp`, heroHead, { ...look, quality: 92 }]),
    // on the campaign's road
    ...Object.keys(strikes).map((kind) => [`sentry_${kind}.png`, sentry, { kind: Number(kind) }]),
    ['rebel.png', sentry, { kind: 1, rebel: true }],
    ['recruits.png', muster, {}],
];

export const sheets = Object.fromEntries([
    // In battles they are smaller than here.
    ...Object.keys(strikes).map((kind) => [`sa_${kind}.plist`, { frames: soldierSheet(kind), tolerance: 3 }]),
]);
