import { readFileSync } from 'node:fs';
import { barb, ground } from '../recipes/slots.mjs';
import { fallenMan, garbs, heroHead, heroHeadMoves, muster, sentry, soldierSheet, strikes, troops } from '../recipes/soldiers.mjs';
import { blessing, leftArms, lostBanner, rollingShield, strayHorse, tornFlag } from '../recipes/traces.mjs';
import { captains, heroes } from './heroes.mjs';

const tableOf = (kind) => JSON.parse(readFileSync(new URL(`../../../data/tables/battle/sa_${kind}.json`, import.meta.url)));
const men = Object.fromEntries(Object.keys(strikes).map((kind) => [kind, tableOf(kind).men])); // where they stand

// Their captains and men as armies of the campaign dress them.
const looksOf = (kind) =>
    tableOf(kind).garbed ? Object.fromEntries(Object.keys(garbs).map((garb) => [`sa_${kind}_${garb}.webp`, { garb }])) : {};

export const pictures = [
    ...[[0, heroes[1]], ...Object.entries({ ...heroes, ...captains })].flatMap(([id, look]) => [
        [`fh_${id}.webp`, heroHead, { ...look, quality: 92 }],
        [`fh_${id}_moves.webp`, heroHeadMoves, { ...look, quality: 88 }],
    ]),
    // on the campaign's road
    ...Object.keys(strikes).map((kind) => [`sentry_${kind}.png`, sentry, { kind: Number(kind) }]),
    ['rebel.png', sentry, { kind: 1, rebel: true }],
    ['recruits.png', muster, {}],
    // in battles
    ['blessing.png', blessing, {}],
    ['torn.png', tornFlag, {}],
    ...['sword', 'spear', 'axe', 'bow', 'shield'].map((what) => [`left_${what}.png`, leftArms, { what }]),
    ...Object.entries({ sword: 1, spear: 2, axe: 11, bow: 4, shield: 5 }).map(([what, kind]) => [`fallen_${what}.png`, fallenMan, { kind }]),
    ['rolling.png', rollingShield, {}],
    ['banner.png', lostBanner, {}],
];

export const sheets = Object.fromEntries([
    // In battles they are smaller than here.
    ...Object.keys(strikes).map((kind) => [
        `sa_${kind}.plist`,
        { frames: soldierSheet(kind), tolerance: 4.5, looks: looksOf(kind), quality: 70, alphaQuality: 50 },
    ]),
    // Where heroes are lined up: who stands there, and on what.
    [
        'lineup.plist',
        {
            frames: [
                ...troops(men),
                ['place.png', ground, {}],
                ['place_chosen.png', ground, { colour: '#ffd870', strong: 1 }],
                ['place_here.png', ground, { colour: '#8dff9a', strong: 1 }],
                ['place_glow.png', ground, { glows: true }],
                ['blow.png', barb, {}],
            ],
            tolerance: 5,
        },
    ],
    [
        'traces.plist',
        {
            frames: [
                ...[0, 1, 2, 3].map((frame) => [`stray_${frame}.png`, strayHorse, { frame }]),
            ],
            tolerance: 3,
        },
    ],
]);
