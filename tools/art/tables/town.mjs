import { frames } from '../recipes/effects.mjs';
import { barrow, brazier, carriers, farmer, guardsman, hawker, lanterns, mason, neighbours, patrol, shopkeeper, smith, sparring, speaker } from '../recipes/town.mjs';

// name, frames, scene, what it needs. The three prefixes stand for Wei, Shu and Wu.
const scenes = [
    ['Orc_stone', 10, mason, { kingdom: 0 }],
    ['Orc_juming', 8, neighbours, { kingdom: 0 }],
    ['Orc_jiaomai', 20, hawker, { kingdom: 0 }],
    ['Orc_fire', 30, brazier, { kingdom: 0 }],
    ['Orc_shouwei', 8, guardsman, { kingdom: 0 }],
    ['Orc_munong', 8, farmer, { kingdom: 0 }],
    ['Hum_door_light', 10, lanterns, { kingdom: 1, count: 2 }],
    ['Hum_light', 10, lanterns, { kingdom: 1 }],
    ['Hum_jiaomai', 14, hawker, { kingdom: 1 }],
    ['Hum_fire', 10, smith, { kingdom: 1 }],
    ['Hum_shoper', 10, shopkeeper, { kingdom: 1 }],
    ['Hum_shouwei', 8, guardsman, { kingdom: 1 }],
    ['Hum_sanbing', 10, sparring, { kingdom: 1 }],
    ['Hum_munong', 7, farmer, { kingdom: 1 }],
    ['Hum_yanjiang', 10, speaker, { kingdom: 1 }],
    ['Ne_light', 12, lanterns, { kingdom: 2 }],
    ['Ne_jiaomai', 21, hawker, { kingdom: 2 }],
    ['Ne_Stone', 12, carriers, { kingdom: 2 }],
    ['Ne_Shoper', 8, shopkeeper, { kingdom: 2 }],
    ['Ne_shouwei', 8, guardsman, { kingdom: 2 }],
    ['Ne_wunong', 32, farmer, { kingdom: 2, long: true }],
    ['Ne_yanjiang', 12, speaker, { kingdom: 2 }],
];

// Walkers look where their road leads on the town's map: 0 right, 90 down, 180 left, 270 up.
const walkers = [
    ...Object.entries({ R: 0, R_D: 38, D: 90, L_D: 142, L: 180, L_U: 218, U: 270, R_U: 322 })
        .map(([way, heading]) => [`Orc_xunluo_${way}`, 8, patrol, { kingdom: 0, heading }]),
    ['Ne_xunluo_down', 7, patrol, { kingdom: 2, heading: 84 }],
    ['Ne_xunluo_up', 7, patrol, { kingdom: 2, heading: 264 }],
    ['Hum_tuiche_E', 11, barrow, { kingdom: 1, heading: 37 }],
    ['Hum_tuiche_U', 11, barrow, { kingdom: 1, heading: 316 }],
    ['Hum_tuiche_W', 11, barrow, { kingdom: 1, heading: 229 }],
];

const rows = (list) => list.flatMap(([name, count, recipe, parameters]) => frames((n) => `${name}_${n}.png`, 1, count, recipe, parameters));

export const sheets = { 'cityAction.plist': rows(scenes), 'now.plist': rows(walkers) };
