import { heroHead, soldierSheet, strikes } from '../recipes/soldiers.mjs';
import { heroes } from './heroes.mjs';

export const pictures = [[0, heroes[1]], ...Object.entries(heroes)].map(([id, look]) => [`fh_${id}.webp`, heroHead, { ...look, quality: 92 }]);

export const sheets = Object.fromEntries(Object.keys(strikes).map((kind) => [`sa_${kind}.plist`, soldierSheet(kind)]));
