import { frames } from '../recipes/effects.mjs';
import { arrowFlight, arrowHail, axeFlight, axeHit, blow, chargeUp, cry, cut, dizzy, dragon, dragonShadow, dust, fireBird, fireBurst, healing, moonCut, moonFlight, morale, parry, plates, rocksBurst, rocksFall, surge, thrust, thunder, ward, whirlwind } from '../recipes/effects-battle.mjs';
import { blows } from '../recipes/effects-blows.mjs';
import { blaze, boulder, cracks, crater, flood, mote, puddle, puff, scorch, shieldOfLight, skyBolt, stuckArrow, tracks, wave } from '../recipes/effects-field.mjs';

// Frames count from 0; the tables of skills, states and effects name them.
const sheet = (file, prefix, count, recipe, parameters) =>
    [`${file}.plist`, { frames: frames((n) => `${prefix}_${n}.png`, 0, count - 1, recipe, parameters), texture: `${file}.png` }];

const skill = (model, count, recipe) => sheet(`sk_${model}`, `sk${model}`, count, recipe);
const flight = (model, count, recipe) => sheet(`fly_sk_${model}`, `fly_sk${model}`, count, recipe);
const state = (type, count, recipe) => sheet(`tsa_${type}`, `tsa${type}`, count, recipe);

export const sheets = Object.fromEntries([
    skill(0, 7, rocksBurst), flight(0, 15, rocksFall),
    skill(1, 6, cut),
    skill(2, 1, cry),
    skill(3, 6, thrust),
    skill(4, 8, whirlwind),
    skill(5, 8, surge),
    skill(7, 6, moonCut), flight(7, 4, moonFlight),
    skill(10, 12, thunder),
    skill(12, 9, dragon), sheet('b_sk_12', 'b_sk12', 6, dragonShadow),
    skill(13, 7, fireBurst), flight(13, 6, fireBird),
    skill(14, 6, axeHit), flight(14, 1, axeFlight),
    skill(19, 6, arrowHail), flight(19, 4, arrowFlight),
    skill(21, 1, cry),
    state(0, 8, dizzy), state(1, 8, morale), state(2, 6, plates), state(3, 6, ward),
    sheet('ae_1', 'ae1', 6, blow),
    [
        'blows.plist',
        {
            frames: Object.entries(blows).flatMap(([arms, recipe]) => frames((n) => `blow_${arms}_${n}.png`, 0, 4, recipe)),
            texture: 'blows.webp',
            quality: 84,
        },
    ],
    ['clash.plist', [...frames((n) => `dust_${n}.png`, 0, 5, dust), ...frames((n) => `parry_${n}.png`, 0, 4, parry)]],
    [
        'events.plist',
        [
            ...frames((n) => `blaze_${n}.png`, 0, 5, blaze),
            ...frames((n) => `flood_${n}.png`, 0, 3, flood),
            ...frames((n) => `skybolt_${n}.png`, 0, 2, skyBolt),
            ...[0, 1, 2].map((n) => [`puff_${n}.png`, puff, { seed: n }]),
            ['wave.png', wave, {}],
            ['leaf.png', mote, { what: 'leaf' }],
            ['glint.png', mote, { what: 'glint' }],
            ['wall_of_light.png', shieldOfLight, {}],
            ...[-24, -6, 14].map((turn, n) => [`stuck_${n}.png`, stuckArrow, { turn }]),
            ...Object.entries({ boulder, scorch, puddle, cracks, crater, tracks }).map(([name, recipe]) => [`${name}.png`, recipe, {}]),
        ],
    ],
    sheet('blood_recover_0', 'blood_recover', 9, healing),
    sheet('xuli', 'xuli', 6, chargeUp),
]);
