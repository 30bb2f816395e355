import { readFileSync } from 'node:fs';
import { iron, qualities } from '../lib/palette.mjs';
import { frames } from '../recipes/effects.mjs';
import { curtainIn, curtainOut, flyingStar, outcome, skillName, spurred, troopFlag, troopShadow, waitingArmy } from '../recipes/effects-war.mjs';

// Skills are called what the game's own table calls them.
const skills = Array.from({ length: 38 }, (_, id) => JSON.parse(readFileSync(new URL(`../../../data/tables/battle/sk_${id}.json`, import.meta.url), 'utf8')).name);

const outcomes = [['Dodge', qualities[1]], ['Block', iron], ['Critical!', qualities[4]], ['Counter', qualities[3]], ['Missed', iron]];

export const pictures = [
    ...outcomes.map(([words, colours], type) => [`ar_${type}.png`, outcome, { words, colours }]),
    ...skills.map((words, id) => [`sn_${id}.webp`, skillName, { words }]),
    // The game dyes both.
    ['flagBlue.png', troopFlag, {}],
    ['flagRed.png', troopFlag, { pointed: true }],
    ['troop_shadow.webp', troopShadow, {}],
    ['boostAnim.webp', spurred],
    ['battle_sys_wa_0.webp', waitingArmy, { side: 0 }],
    ['battle_sys_wa_1.webp', waitingArmy, { side: 1 }],
];

export const sheets = {
    'combat.plist': {
        frames: [...frames((n) => `Combat_${n}.png`, 1, 13, curtainIn), ...frames((n) => `Combat_Out_${n}.png`, 1, 11, curtainOut)],
        texture: 'combat.webp',
    },
    'starfly.plist': frames((n) => `star_${n}.png`, 1, 10, flyingStar),
};
