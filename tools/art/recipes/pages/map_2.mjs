// Chang'an in the snow: the emperor's palace stands open and looted above cliffs of yellow earth. He himself flees along the upper edge
// with what is left of his court, the riders behind him; below, the river has frozen round a ship.

import { royal } from '../buildings-parts.mjs';
import { blaze, cart, cottage, folk, gatehouse, pavilion, people, smoke, stairs, wall, war, warship } from './sights.mjs';
import { herd, iceFisher, icicles, porters, rider, snowLion, stateCoach } from './wonders.mjs';

const earth = '#c99a5c';
const palace = { ...royal, stone: '#b9a88c' };
const homes = { ...royal, roof: '#8a7a6a', ridge: '#c8beb0', pillar: '#6a4a34', wall: '#cbb592' };

const abbey = { ...royal, roof: '#4f6a62', ridge: '#d8c890', pillar: '#8a3a2c', wall: '#e6d2a4', stone: '#a89c8a' };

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
    bare: [[440, 380, 500, 390], [300, 1180, 120, 100], [20, 20, 920, 110], [20, 270, 350, 140], [20, 900, 430, 150], [440, 1060, 520, 70]],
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

        // the flight, and who is after it; one day he comes home
        [110, stateCoach(640, 108, 0.78)],
        [112, war([
            porters([[560, 106], [524, 112], [486, 104], [446, 111], [410, 103], [372, 110]], 0.5, { tunics: ['#a83228', '#3f5f8a', '#c89a3c'] }),
            people([[808, 84], [846, 96], [880, 82]], { tunic: '#8a2a1c', armour: '#c8a04c', hat: 'helmet', hatColour: '#d8b45c' }, { scale: 0.52, heading: 20 }),
            [[60, 82, 0], [128, 108, 1], [196, 80, 0], [254, 114, 1]].map(([x, y, way]) =>
                rider(x, y, 0.58, { heading: 8, ride: { feet: way ? [[16, 10], [20, 16], [-14, 4], [-20, 8]] : [[-6, 12], [4, 14], [8, 6], [14, 2]], rise: 5, neck: -6, tail: 12 } }),
            ),
        ], folk([[480, 108], [516, 100], [548, 112], [820, 92], [852, 104], [888, 94]]))],

        // monks have taken in whoever came
        [386, [
            pavilion(190, 384, 84, abbey, { tiers: 5, h: 13, rise: 12, shrink: 0.88, snow: true }),
            cottage(80, 384, 62, abbey, { snow: true }),
            cottage(300, 386, 62, abbey, { snow: true }),
            wall([[30, 398], [160, 398]], abbey, { h: 12, thick: 5, snow: true }),
            wall([[220, 398], [350, 398]], abbey, { h: 12, thick: 5, snow: true }),
        ]],
        [402, folk([[176, 412], [204, 416], [232, 408]], { scale: 0.46 })],

        // what the looters have left of a village
        [1000, [
            cottage(70, 968, 60, homes, { snow: true, burnt: true }),
            cottage(160, 956, 54, homes, { snow: true, burnt: true }),
            blaze([[84, 948, 22], [150, 938, 18]]),
            cottage(400, 962, 58, homes, { snow: true }),
        ]],
        [1030, [snowLion(236, 1020, 0.9), folk([[196, 1026], [276, 1030], [300, 1016]], { scale: 0.42 })]],

        // their riders have fallen
        [910, war(herd([[668, 912, 0.56], [736, 902, 0.52], [800, 914, 0.58]], ['#8a5230', '#3f302c', '#d8c8a8']))],

        // on the ice
        [1112, [
            warship(560, 1110, 0.66, { furled: true }),
            icicles([[510, 1092], [610, 1092]], 12, 3),
        ]],
        [1116, [iceFisher(424, 1112, 0.8), iceFisher(700, 1090, 0.84, '#4f6f8a'), iceFisher(838, 1094, 0.8, '#8a3a2c'), iceFisher(176, 1084, 0.8, '#5f7a4c')]],
    ],
    sky: { wash: '#8fb4d8', amount: 0.08, rim: 0.3 },
    over: 'snow',
};
