import { heroHead, soldierSheet } from '../recipes/soldiers.mjs';
import { heroes } from './heroes.mjs';

// How many frames the strike of each kind has; sa_<kind>.json in the tables counts on them.
const strikes = { 1: 6, 2: 6, 3: 7, 4: 7, 5: 6, 6: 7, 7: 6, 8: 6, 9: 6, 10: 7, 11: 6, 12: 8, 13: 6 };

export const pictures = [[0, heroes[1]], ...Object.entries(heroes)].map(([id, look]) => [`fh_${id}.webp`, heroHead, { ...look, quality: 92 }]);

export const sheets = Object.fromEntries(Object.entries(strikes).map(([kind, count]) => [`sa_${kind}.plist`, soldierSheet(kind, count)]));
