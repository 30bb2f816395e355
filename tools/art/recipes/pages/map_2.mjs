// Chang'an in the snow: the emperor's palace stands open and looted above cliffs of yellow earth.

import { royal } from '../buildings-parts.mjs';
import { blaze, cart, cottage, gatehouse, pavilion, smoke, stairs, wall } from './sights.mjs';

const earth = '#c99a5c';
const palace = { ...royal, stone: '#b9a88c' };
const homes = { ...royal, roof: '#8a7a6a', ridge: '#c8beb0', pillar: '#6a4a34', wall: '#cbb592' };

export default {
    land: {
        colours: ['#cfdadf', '#e3eaec', '#f6f8f8', earth],
        patches: '#dccfb4',
        tufts: '#b0a888',
        dirt: '#c7aa82',
        water: ['#b4d4e2', '#7fb0c8'],
        sand: '#eef4f6',
        crossing: 'stone',
        hills: [
            { kind: 'cliff', points: [[520, 660], [960, 650]], wide: 280, high: 110, rock: earth, top: '#eef2f2', rough: 0.18 },
            { kind: 'terrace', points: [[-10, 560], [190, 600]], wide: 300, high: 120, rock: earth, top: '#eef2f2' },
            { kind: 'terrace', points: [[-10, 1200], [220, 1230]], wide: 250, high: 100, rock: earth, top: '#eef2f2' },
            { kind: 'terrace', points: [[980, 1230], [640, 1260]], wide: 300, high: 120, rock: earth, top: '#eef2f2' },
        ],
        waters: [{ points: [[-30, 1070], [200, 1090], [420, 1110], [640, 1090], [1000, 1110]], width: 40 }],
    },
    trees: { kinds: [{ kind: 'pine', leaf: 'snow' }, { kind: 'bare' }, { kind: 'pine', leaf: 'snow' }], count: 460 },
    bare: [[440, 380, 500, 390], [300, 1180, 120, 100]],
    sights: () => [
        [700, [
            wall([[480, 560], [570, 512], [850, 512], [940, 560]], palace, { h: 24, snow: true }),
            pavilion(706, 556, 260, palace, { tiers: 2, h: 42, rise: 34, snow: true }),
            smoke(600, 480, 150, { opacity: 0.7 }),
            smoke(820, 470, 170, { opacity: 0.7 }),
            blaze([[596, 478, 34], [808, 468, 46], [540, 530, 26], [896, 532, 30]])[0],
            pavilion(540, 584, 100, palace, { tiers: 2, h: 20, rise: 18, snow: true }),
            pavilion(884, 584, 100, palace, { tiers: 2, h: 20, rise: 18, snow: true }),
            wall([[470, 600], [940, 600]], palace, { h: 30, snow: true, broken: 0.3 }),
            stairs(706, 604, 790, 44),
            gatehouse(706, 606, 160, palace, { h: 46, tiers: 1, snow: true }),
        ]],
        ...[[620, 806], [770, 812, 1], [410, 600, 1], [330, 700]].map(([x, y, flip]) => [y, cart(x, y, { flip })]),
        ...[[300, 1220, 50], [370, 1250, 56], [420, 1200, 46]].map(([x, y, w]) => [y, cottage(x, y, w, homes, { snow: true })]),
    ],
    sky: { wash: '#8fb4d8', amount: 0.08, rim: 0.3 },
    over: 'snow',
};
