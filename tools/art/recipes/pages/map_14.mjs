// A vision of Hefei: a walled city in the moonlight, and a horse that leaps over the gap of a broken bridge.

import { ellipse, line } from '../../lib/svg.mjs';
import { crossing } from '../bridges.mjs';
import { fire, styles } from '../buildings-parts.mjs';
import { banner, cottage, gatehouse, pavilion, turret, wall, war } from './sights.mjs';
import { archBridge, glow, rider } from './wonders.mjs';

const city = { ...styles[0], stone: '#9db0c4', roof: '#3f5f8c', ridge: '#c4d8ea', wall: '#cdd6de', pillar: '#34507c' };

export default {
    land: {
        colours: ['#4a686e', '#587880', '#6e8c94', '#6c7c8c'],
        patches: '#546f88',
        dirt: '#b8bcae',
        water: ['#7ca8c8', '#264a78'],
        sand: '#a4b0a8',
        crossing: (from, to) => crossing(from, to, from[1] > 1100 ? 'ford' : 'stone'),
        waters: [
            { points: [[-60, 842], [120, 852], [280, 846], [400, 880]], width: 74 },
            { points: [[400, 890], [470, 960], [480, 1110], [470, 1340]], width: 176 },
        ],
        roads: [{ points: [[642, 1022], [600, 1040]], width: 24 }, { points: [[194, 1022], [300, 1036], [356, 1044]], width: 24 }],
    },
    beside: ['copse', 'pond', 'shrine', 'rocks'],
    trees: { kinds: [{ kind: 'pine', leaf: 'blue' }, { leaf: 'blue' }], count: 420 },
    bare: [[20, 430, 920, 250], [200, 20, 560, 150], [340, 930, 280, 160]],
    sights: () => [
        [170, [pavilion(480, 164, 260, city, { tiers: 2, h: 26, rise: 26, glow: true }), pavilion(210, 160, 130, city, { tiers: 1, glow: true }), pavilion(750, 160, 130, city, { tiers: 1, glow: true })]],
        [660, [
            ...[[90, 520], [180, 500], [270, 524], [700, 500], [790, 524], [880, 506], [130, 580], [236, 584], [720, 580], [830, 588]].map(([x, y]) => cottage(x, y, 62, city)),
            wall([[18, 646], [942, 646]], city, { h: 62 }),
            [90, 260, 700, 870].map((x) => turret(x, 656, 50, 88, city, { glow: true })),
            gatehouse(480, 662, 268, city, { h: 104, tiers: 2, arch: 62, glow: true }),
            [[160, 596], [340, 560], [620, 560], [790, 596]].map(([x, y]) => banner(x, y, 84, '#4a86e0', { wide: 34, long: 56 })),
        ]],
        [664, [392, 568].map((x) => [glow(x, 636, 70, '#ffb45a', 0.7), line(x, 664, x, 642, { stroke: '#1c1210', strokeWidth: 5 }), fire(x, 644, 17, { smoke: false })])],
        [1080, [
            // the moon on the water
            glow(420, 912, 70, '#dfeaff', 0.6),
            ellipse(420, 912, 23, 15, { fill: '#fbfbf0' }),
            [[-4, 20, 34], [5, 27, 24], [-2, 34, 14]].map(([x, y, w]) => ellipse(420 + x, 912 + y, w, 2, { fill: '#f4f6ee', opacity: 0.7 })),
            archBridge(352, 608, 1086, { arches: 3, rise: 20, high: 46, colour: '#a4b0ba', gap: [0.36, 0.66] }),
            glow(486, 960, 80, '#dfeaff', 0.5),
            war(rider(486, 1000, 0.84, { shadow: false, heading: 178, coat: { coat: '#f0ece4', mane: '#c8c4bc', cloth: '#b03a28' }, look: { armour: '#d0a04a', shoulders: '#d0a04a', tunic: '#a8342a', cloak: '#c83d2b', hatColour: '#d8b060', plume: '#c83d2b' }, ride: { feet: [[24, 16], [28, 22], [-24, 6], [-30, 10]], rise: 12, neck: -4, tail: 12 }, pose: { lean: 16, weapon: [1, 0.5, 0] }, arm: { tip: 'none', ahead: 6, back: 10 } })),
        ]],
    ],
    sky: { wash: '#1c3466', amount: 0.16, rim: 0.55 },
};
