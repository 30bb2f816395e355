// A vision of the plain of Wuzhang: a great star falls on a height where seven lamps burn, and below it waits the other army.

import { styles, tree } from '../buildings-parts.mjs';
import { banner, palisade, tents } from './sights.mjs';
import { fallingStar, starAltar, woodenOx, zither } from './wonders.mjs';

export default {
    land: {
        colours: ['#a88a48', '#b89852', '#c8ab68', '#b48452'],
        patches: '#b0743c',
        dirt: '#dcc694',
        hills: [{ kind: 'cliff', points: [[440, 640], [530, 640]], wide: 580, high: 150, rough: 0.14, top: '#9a9a54' }],
    },
    beside: ['copse', 'rocks', 'farm', 'pond'],
    trees: { kinds: [{ leaf: 'autumn' }, { leaf: 'gold' }, { leaf: 'red' }], count: 560 },
    bare: [[200, 380, 560, 480], [140, 930, 680, 110]],
    sights: (land) => {
        const up = (x, y) => land.lift(x, y) ?? y - 120;
        const camp = [[330, 540], [390, 500], [620, 500], [680, 540], [290, 600], [716, 600], [318, 668], [690, 668]];
        return [
            [900, [
                tents(camp.map(([x, y], i) => [x, up(x, y), 1 + (i % 2) * 0.1]), styles[1].flag, 24),
                [[356, 640], [620, 640]].map(([x, y]) => banner(x, up(x, y), 96, styles[1].flag)),
                [[548, 478, 30], [588, 472, 36], [632, 474, 32], [672, 478, 36]].map(([x, y, s], i) => tree(x, y, s, { leaf: ['gold', 'autumn', 'red'][i % 3] })),
                starAltar(484, up(484, 690), 290),
                zither(484, up(484, 742), 1.35),
            ]],
            [902, [[430, 792], [500, 802], [570, 800]].map(([x, y]) => woodenOx(x, y, 0.8))],
        [901, fallingStar([950, 10], [560, 318], 1.5)],
            [1030, [
                tents([[190, 990], [270, 970, 1.1], [350, 992], [430, 972, 1.1], [520, 990], [600, 970, 1.1], [680, 992], [760, 974, 1.1]], styles[0].flag, 24),
                palisade([[150, 1020], [420, 1030]], { h: 20 }),
                palisade([[530, 1030], [800, 1020]], { h: 20 }),
                banner(476, 1020, 90, styles[0].flag),
            ]],
        ];
    },
    sky: { wash: '#4a2a5c', amount: 0.16, rim: 0.52 },
};
