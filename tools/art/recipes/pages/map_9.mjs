// The bend of the Yellow River: a camp whose walls of sand have frozen to ice in one night, and the herds of the western riders.

import { ellipse, radial } from '../../lib/svg.mjs';
import { plain } from '../buildings-parts.mjs';
import { banner, blaze, gatehouse, pavilion, tents, turret, wall, war } from './sights.mjs';
import { herd, icicles, rider } from './wonders.mjs';

const ice = { ...plain, stone: '#b4d6e8', roof: '#7d93a8', ridge: '#f4fafd', wall: '#dfe6e4', pillar: '#56698a' };
const coats = ['#8a5230', '#3f302c', '#d8c8a8', '#a87440', '#5c4034'];
const front = [[508, 400], [602, 486], [808, 486], [902, 400]],
    back = [[508, 300], [602, 222], [808, 222], [902, 300]];
const upper = (points, h) => points.map(([x, y]) => [x, y - h]);

export default {
    land: {
        colours: ['#c6ae6a', '#d2bc7a', '#dfce98', '#b98a56'],
        patches: '#aea45e',
        water: ['#d9b068', '#a8783a'],
        sand: '#ead9a8',
        crossing: 'boats',
        snow: 64,
        waters: [{ points: [[440, -60], [418, 120], [412, 300], [432, 440], [500, 570], [640, 636], [800, 640], [1020, 610]], width: 92 }],
        hills: [
            { kind: 'peak', points: [[60, 1275], [250, 1290]], wide: 250, high: 170 },
            { kind: 'peak', points: [[820, 1290], [980, 1270]], wide: 240, high: 160 },
        ],
    },
    beside: ['rocks', 'copse', 'farm', 'rocks'],
    trees: { kinds: [{ kind: 'bare' }, { kind: 'pine', leaf: 'dark' }], count: 200, open: 0.56 },
    bare: [[440, 690, 170, 120], [470, 60, 470, 500], [260, 1000, 560, 200]],
    sights: () => [
        [482, [
            ellipse(705, 360, 262, 190, { fill: radial([[0, '#f4fafc', 0.95], [0.72, '#e6f0f4', 0.85], [1, '#e6f0f4', 0]]) }),
            wall(back, ice, { h: 36, snow: true }),
            icicles(upper(back, 36), 20, 3),
            turret(602, 230, 44, 62, ice, { snow: true }),
            turret(808, 230, 44, 62, ice, { snow: true }),
            pavilion(705, 306, 132, ice, { tiers: 3, h: 26, rise: 26, snow: true }),
            tents([[566, 306, 1], [846, 306, 1], [600, 344, 1.1], [812, 344, 1.1], [570, 376, 1], [842, 376, 1], [634, 386, 1], [778, 386, 1]], '#4a78b8', 24),
            wall(front, ice, { h: 62, snow: true }),
            icicles(upper(front, 60), 46, 5),
            turret(508, 412, 56, 108, ice, { snow: true }),
            turret(902, 412, 56, 108, ice, { snow: true }),
            icicles([[480, 306], [536, 306]], 40, 2),
            icicles([[874, 306], [930, 306]], 40, 4),
            gatehouse(705, 502, 184, ice, { h: 80, tiers: 1, snow: true }),
            icicles([[616, 426], [794, 426]], 38, 9),
            banner(596, 512, 90, '#3a6fc0'),
            banner(814, 512, 90, '#3a6fc0'),
        ]],
        // the riders' own camp, of felt
        [780, [tents([[494, 760, 1], [560, 744, 1.1], [540, 792, 1.1]], '#e4dcc8', 26), blaze([[500, 796, 14]]), banner(590, 786, 70, '#8a3a2a')]],
        [1090, herd([[352, 1062, 0.66], [426, 1038, 0.6], [520, 1048, 0.64], [596, 1030, 0.58], [690, 1046, 0.62], [770, 1036, 0.56], [850, 1058, 0.6], [452, 1090, 0.74], [560, 1084, 0.72], [650, 1098, 0.76], [748, 1082, 0.7], [834, 1092, 0.7], [384, 1126, 0.8], [500, 1136, 0.84], [716, 1142, 0.82]], coats)],
        [1190, war(rider(600, 1196, 1.05, { coat: { coat: '#f2ede2', mane: '#cfc8ba', cloth: '#5a7c9c' }, look: { tunic: '#e8e4dc', armour: '#d4dce2', shoulders: '#d4dce2', hatColour: '#e4eaee', plume: '#ffffff', cloak: '#f4f0e8' }, ride: { feet: [[18, 10], [22, 16], [-14, 4], [-20, 8]], rise: 8, neck: -4, tail: 12 }, pose: { weapon: [1, 0.2, 0], lean: 10 } }))],
        [1200, herd([[452, 1204, 0.94]], coats)],
    ],
    sky: { wash: '#ffe2a0', amount: 0.08, rim: 0.34 },
};
