// The buildings of the towns by picture number and kingdom, their name plates, and the places on the maps.

import { building, groundwork, halfScaffold, levelTab, namePlate, protectedSign, ring, site, town } from '../recipes/buildings.mjs';
import { castle, estate } from '../recipes/castles.mjs';
import { farmCell, millWheel, mineCart, mineCell } from '../recipes/harvest.mjs';

const kingdoms = [0, 1, 2];
const numbers = (from, to) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
const names = { 0: 'Main Hall', 2: 'Barracks', 6: 'Armoury', 8: 'Academy', 10: 'Granary', 19: 'Workshop', 20: 'Farm', 21: 'Silver Mine' };

// How far each building rises over its first picture's upper edge, look by look; its name stands just above.
const roofs = {
    27: [-39, -8, -4, 7, 12], 1: [-19, -8, -6, 19, 27], 2: [-10, -7, -5, 1, 4], 3: [-3, 8, 21, 32, 38], 4: [-6, -4, -2, -1, 1],
    5: [-10, 0, 6, 10, 14], 6: [-18, -4, -2, 18, 21], 7: [-3, -1, 0, 17, 37], 8: [-17, -13, -11, 5, 8],
};

/** Their lamps and windows by night, alike in all kingdoms; sheets cut off what is dark. */
export const lights = [27, 1, 3, 5, 7, 8].flatMap((id) =>
    roofs[id].map((more, look) => [`city_iv_light${id}_${look}.png`, building, { id, kingdom: 0, look, more, lights: true }]),
);

export const pictures = [
    ...[25, 26].flatMap((id) => kingdoms.map((kingdom) => [`city_iv_build${id}_${kingdom}.png`, building, { id, kingdom, w: 172 }])),
    ...Object.entries(roofs).flatMap(([id, tops]) => kingdoms.flatMap((kingdom) => tops.flatMap((more, look) => {
        const end = look ? `${kingdom}_${look}` : kingdom, small = { 1: 0.96, 5: 0.96, 27: 0.78 }[id];
        return [
            [`city_iv_build${id}_${end}.png`, building, { id: +id, kingdom, look, more }],
            small && [`city_iv_build${id}_small_${end}.png`, building, { id: +id, kingdom, look, more, small }],
        ].filter(Boolean);
    }))),
    ...[27, 1, 3, 5, 7, 8].flatMap((id) => roofs[id].map((more, look) => [`city_iv_light${id}_${look}.png`, building, { id, kingdom: 0, look, more, lights: true }])),
    ...Object.entries(names).map(([id, name]) => [`build_${id}.png`, namePlate, { name }]),
    ['build_level.png', levelTab, {}],
    ...[0, 1].map((look) => [`building_site_${look}.png`, groundwork, { look }]),
    ['scaffold.png', halfScaffold, {}],

    ['city.png', town, {}],
    ...kingdoms.flatMap((kingdom) => [[`scene_town${kingdom}.png`, town, { kingdom }], [`scene_town${kingdom}_down.png`, town, { kingdom, closed: true }]]),
    ...kingdoms.flatMap((kingdom) => [1, 2].map((rank) => [`scene_town${kingdom}_${rank}.png`, town, { kingdom, rank }])),
    ['round_main_city.png', ring, { colour: '#ffd24a' }],
    ['round_same_city.png', ring, { colour: '#5ad07a' }],
    ['round_friend_city.png', ring, { colour: '#5aa8ff' }],
    ['round_other_city.png', ring, { colour: '#e0503a' }],
    ...numbers(0, 3).flatMap((kingdom) => numbers(0, 4).flatMap((size) => [0, 1].map((abroad) => [`castle_${kingdom}_${size}_${abroad}.png`, castle, { kingdom, size, abroad }]))),
    ...numbers(0, 4).flatMap((of) => [[`estate_${of}.png`, estate, { of }], [`estate_snow_${of}.png`, estate, { of, snow: true }]]),
    ['local_procted.png', protectedSign, {}],
    ['city_ca.png', site, { of: 'throne', w: 170, h: 140, scale: 0.86 }],
    ['minefight_enter.png', site, { of: 'mine' }],
    ...numbers(1, 10).map((of) => [`seige_city_${of}.png`, site, { of, w: 176 }]),

    ...numbers(1, 4).flatMap((rank) => [[`scene_farm${rank}.png`, farmCell, { rank }], [`scene_mine${rank}.png`, mineCell, { rank }]]),
    ['mine_cart.png', mineCart, {}],
    ['mill_wheel.png', millWheel, {}],
];
