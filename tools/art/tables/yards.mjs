// What grows round the houses of the three kingdoms' towns.

import { yardThing } from '../recipes/yards.mjs';

const numbers = (count) => Array.from({ length: count }, (_, i) => i);
const [things, grades] = [12, 5];
const shining = [0, 1, 2, 3, 6, 9, 11]; // by night, alike in all kingdoms

export const sheets = {
    'yards.plist': numbers(grades).flatMap((grade) => [
        ...numbers(3).flatMap((kingdom) => numbers(things).map((thing) => [`yard_${kingdom}_${thing}_${grade}.png`, yardThing, { kingdom, thing, grade }])),
        ...shining.map((thing) => [`yard_light_${thing}_${grade}.png`, yardThing, { thing, grade, lights: true }]),
    ]),
};
