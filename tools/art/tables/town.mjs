import { frames } from '../recipes/effects.mjs';
import { barrow, brazier, carriers, cranes, farmer, guardsman, hawker, hearth, lanterns, mason, neighbours, onMap, patrol, shopkeeper, smith, sparring, speaker, wayfarers } from '../recipes/town.mjs';
import { lights } from './buildings.mjs';

// name, frames, scene, what it needs, and how far from its place on the map: some places are the middle of a building,
// before which they stand. The three prefixes stand for Wei, Shu and Wu.
const scenes = [
    ['Orc_stone', 10, mason, { kingdom: 0 }, [15, 64]],
    ['Orc_juming', 8, neighbours, { kingdom: 0 }, [0, 6]],
    ['Orc_jiaomai', 20, hawker, { kingdom: 0 }, [0, 8]],
    ['Orc_fire', 30, brazier, { kingdom: 0 }, [-14, 8]],
    ['Orc_shouwei', 8, guardsman, { kingdom: 0 }],
    ['Orc_munong', 8, farmer, { kingdom: 0 }, [-40, 28]],
    ['Hum_door_light', 10, lanterns, { kingdom: 1, count: 2 }, [0, 4]],
    ['Hum_light', 10, lanterns, { kingdom: 1 }, [32, 66]],
    ['Hum_jiaomai', 14, hawker, { kingdom: 1 }, [0, 12]],
    ['Hum_fire', 10, smith, { kingdom: 1 }, [12, 34]],
    ['Hum_shoper', 10, shopkeeper, { kingdom: 1 }, [0, 2]],
    ['Hum_shouwei', 8, guardsman, { kingdom: 1 }],
    ['Hum_sanbing', 10, sparring, { kingdom: 1 }, [0, 12]],
    ['Hum_munong', 7, farmer, { kingdom: 1 }, [-12, 18]],
    ['Hum_yanjiang', 10, speaker, { kingdom: 1 }, [45, 28]],
    ['Ne_light', 12, lanterns, { kingdom: 2 }, [0, 4]],
    ['Ne_jiaomai', 21, hawker, { kingdom: 2 }, [0, 22]],
    ['Ne_Stone', 12, carriers, { kingdom: 2 }, [0, 36]],
    ['Ne_Shoper', 8, shopkeeper, { kingdom: 2 }, [0, 6]],
    ['Ne_shouwei', 8, guardsman, { kingdom: 2 }],
    ['Ne_wunong', 32, farmer, { kingdom: 2, long: true }, [-15, 6]],
    ['Ne_yanjiang', 12, speaker, { kingdom: 2 }, [-6, 42]],
];

// Walkers look where their road leads on the town's map: 0 right, 90 down, 180 left, 270 up. Their feet reach as far as
// their pace asks, so that they don't slide.
const ways = { R: [15, 10], R_D: [45, 10], D: [90, 13], L_D: [151, 16], L: [195, 10], L_U: [219, 11], U: [270, 13], R_U: [331, 14] };
const walkers = [
    ...Object.entries(ways).map(([way, [heading, reach]]) => [`Orc_xunluo_${way}`, 8, patrol, { kingdom: 0, heading, reach }]),
    ['cranes', 8, cranes, {}],
    ['Ne_xunluo_down', 7, patrol, { kingdom: 2, heading: 84, reach: 15 }],
    ['Ne_xunluo_up', 7, patrol, { kingdom: 2, heading: 264, reach: 15 }],
    ['Hum_tuiche_E', 11, barrow, { kingdom: 1, heading: 37, reach: 11 }],
    ['Hum_tuiche_U', 11, barrow, { kingdom: 1, heading: 316, reach: 16 }],
    ['Hum_tuiche_W', 11, barrow, { kingdom: 1, heading: 229, reach: 16 }],
];

// On the campaign's maps, in peace. They are seen from the side, from the front or from behind.
const views = [['side', 12, 10], ['front', 90, 14], ['back', 270, 14]];
const travellers = views.flatMap(([view, heading, reach]) => [
    [`family_${view}`, 8, wayfarers, { who: 'family', heading, reach }, undefined, 1],
    [`porter_${view}`, 8, wayfarers, { who: 'porter', heading, reach }, undefined, 1],
    [`barrow_${view}`, 8, barrow, { kingdom: 1, heading, reach }, undefined, 1],
]);
const farmers = [['farmer', 8, farmer, { kingdom: 1 }, undefined, 1]];

const rows = (list) =>
    list.flatMap(([name, count, recipe, parameters, by, scale]) => frames((n) => `${name}_${n}.png`, 1, count, onMap(recipe, by, scale), parameters));

export const sheets = { 'cityAction.plist': [...rows(scenes), ...lights, ...frames((n) => `Town_smoke_${n}.png`, 1, 12, hearth)], 'now.plist': rows([...walkers, ...travellers, ...farmers]) };
