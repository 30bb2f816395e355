// The quiet south in the rain: four walled towns among terraces full of orange trees.

import { circle } from '../../lib/svg.mjs';
import { styles, tree } from '../buildings-parts.mjs';
import { blaze, cottage, court, field, folk, gatehouse, pavilion, stairs, wall, war } from './sights.mjs';

const town = { ...styles[1], stone: '#a8a08c', wall: '#ecdcb8' };

const orange = (x, y, size = 34) => [
    tree(x, y, size, { leaf: 'green' }),
    [[-0.2, -0.5], [0.12, -0.62], [0.24, -0.44], [-0.06, -0.38], [-0.02, -0.76]].map(([a, b]) => circle(x + a * size, y + b * size, size * 0.075, { fill: '#ff9a2a', stroke: '#8a3a0c', strokeWidth: 0.6 })),
];

/** A small town behind its wall; its gate stands on (x, y). */
const walled = (x, y, w, tiers = 2, style = town) => [
    court([[x - w / 2, y - w * 0.3], [x - w * 0.34, y - w * 0.42], [x + w * 0.34, y - w * 0.42], [x + w / 2, y - w * 0.3], [x + w / 2, y - w * 0.2], [x + w * 0.34, y], [x - w * 0.34, y], [x - w / 2, y - w * 0.2]]),
    wall([[x - w / 2, y - w * 0.3], [x - w * 0.34, y - w * 0.42], [x + w * 0.34, y - w * 0.42], [x + w / 2, y - w * 0.3]], style, { h: w * 0.09 }),
    pavilion(x, y - w * 0.2, w * 0.36, style, { tiers, h: w * 0.09, rise: w * 0.09 }),
    [[-0.3, -0.22], [0.3, -0.22], [-0.2, -0.12], [0.2, -0.12]].map(([a, b]) => cottage(x + a * w, y + b * w, w * 0.17, style)),
    wall([[x - w / 2, y - w * 0.2], [x - w * 0.34, y], [x + w * 0.34, y], [x + w / 2, y - w * 0.2]], style, { h: w * 0.13 }),
    gatehouse(x, y + 3, w * 0.34, style, { h: w * 0.17, tiers: 1 }),
];

export default {
    land: {
        colours: ['#5f9048', '#74a052', '#8fae60', '#8a7a5c'],
        patches: '#8fb458',
        hills: [{ kind: 'terrace', points: [[330, 470], [560, 470]], wide: 320, high: 128, steps: 5, top: '#7aa850', rock: '#a8804c', rough: 0.12 }],
    },
    beside: ['farm', 'copse', 'pond', 'shrine'],
    trees: { kinds: [{}, {}, { kind: 'bamboo' }], count: 420 },
    bare: [[100, 260, 720, 400], [40, 1020, 900, 260]],
    sights: (land) => {
        const top = land.lift(445, 460) ?? 370;
        const grove = [];
        for (let y = 380; y < 700; y += 15)
            for (let x = 120 + ((y / 15) % 2) * 22; x < 760; x += 44) {
                const foot = land.lift(x, y);
                if (foot !== undefined && land.slope(x, y) < 0.35 && land.trodden(x, y) > 60 && Math.hypot((x - 445) / 310, (y - 470) / 160) < 1 && Math.hypot((x - 445) / 140, (y - 460) / 44) > 1 && Math.abs(x - 445) > 34) grove.push([y, orange(x, foot, 30)]);
            }
        const water = { soil: '#93c0b8', grain: ['#9ac04c', '#5f9838'], rows: 5 };
        const paddies = [
            [1190, field([[40, 1160], [150, 1150], [160, 1210], [30, 1222]], water)],
            [1191, field([[164, 1150], [262, 1146], [270, 1204], [176, 1210]], water)],
            [1240, field([[600, 1206], [700, 1200], [716, 1262], [604, 1268]], water)],
            [1241, field([[716, 1200], [850, 1204], [880, 1262], [732, 1262]], water)],
            [1080, field([[330, 1040], [460, 1030], [470, 1086], [330, 1096]], water)],
            [1081, field([[476, 1030], [600, 1034], [612, 1090], [486, 1086]], water)],
        ];
        return [
            ...grove,
            [500, [stairs(445, top + 40, 626, 26), walled(445, top + 44, 210, 2)]], ...paddies,
            [1130, walled(150, 1130, 210, 2, { ...town, roof: '#7a6a5a', ridge: '#c8b890', pillar: '#7a3a24' })],
            [1262, walled(430, 1262, 280, 3, { ...town, roof: '#4a6c8a', ridge: '#c4d2d8' })],
            [1180, walled(800, 1180, 240, 2, { ...town, roof: '#a84a34', ridge: '#f0c98a' })],
            [1131, blaze([[112, 1096, 15], [186, 1104, 12]])],
            [1263, blaze([[360, 1214, 17], [506, 1218, 20]])],
            [1181, blaze([[760, 1142, 16], [846, 1148, 13]])],
            [1264, war('', folk([[300, 1064], [372, 1074], [560, 1070], [90, 1196], [216, 1184], [660, 1240], [790, 1238]]))],
        ];
    },
    sky: { wash: '#7f9cae', amount: 0.05, rim: 0.34 },
    dusk: '#c6d2d8',
    over: 'rain',
};
