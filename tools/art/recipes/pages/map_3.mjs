// The ferries of the great river: reeds, boats at their jetties, and a temple on its hill above the southern bank.

import { styles, tree } from '../buildings-parts.mjs';
import { blaze, cottage, fallen, field, folk, gatehouse, pavilion, reeds, stairs, war, warship } from './sights.mjs';

const temple = { ...styles[2], stone: '#b4ab98' };
const homes = { ...styles[2], roof: '#5c6468', ridge: '#b8b4a4', pillar: '#6a4a34' };

export default {
    land: {
        colours: ['#7da354', '#93b25e', '#b0bd74', '#94876c'],
        patches: '#bcb56c',
        water: ['#6fb0bc', '#2f7494'],
        crossing: 'ferry',
        waters: [{ points: [[-40, 590], [170, 550], [420, 520], [700, 610], [820, 690], [1000, 720]], width: 150 }],
        hills: [
            { kind: 'cliff', points: [[750, 1120], [880, 1110]], wide: 300, high: 170, top: '#8cae5c', rock: '#a89478', rough: 0.2 },
            { kind: 'cliff', points: [[950, 1190], [1000, 1200]], wide: 130, high: 60, top: '#8cae5c', rock: '#a89478' },
        ],
    },
    trees: { kinds: [{ kind: 'willow' }, {}, { leaf: 'peach' }], count: 520 },
    beside: ['copse', 'farm', 'pond', 'rocks'],
    bare: [[690, 900, 190, 360], [280, 600, 240, 150], [40, 1060, 500, 220]],
    sights: (land) => {
        const top = land.lift(784, 1090) ?? 940;
        const paddy = { soil: '#9cc8bc', grain: ['#8fb848', '#5f9238'], rows: 6 };
        const wood = [];
        for (let y = 960; y < 1240; y += 22)
            for (let x = 600 + (y % 3) * 9; x < 950; x += 34) {
                const foot = land.lift(x, y);
                if (foot < 1250 && Math.abs(x - 784) > 52 + (y < 1090 ? 46 : 0) && land.trodden(x, y) > 24) wood.push([y, tree(x, foot, 36 + ((x + y) % 5) * 3, { kind: (x + y) % 3 ? 'pine' : 'round', leaf: (x + y) % 3 ? 'dark' : 'green' })]);
            }
        return [
            fallen(land, ['#f6b8c8', '#fbe0e6'], 700),
            ...wood,
            [1240, [
                stairs(784, top + 2, 1236),
                pavilion(784, top + 6, 160, temple, { tiers: 4, h: 26, rise: 24, shrink: 0.84 }),
                gatehouse(784, 1246, 110, temple, { h: 34, tiers: 1, arch: 34 }),
            ]],
            [1110, field([[40, 1090], [230, 1076], [250, 1150], [30, 1168]], paddy)],
            [1111, field([[246, 1075], [420, 1080], [450, 1150], [266, 1150]], paddy)],
            [1200, field([[26, 1182], [254, 1164], [280, 1250], [20, 1262]], paddy)],
            [1201, field([[272, 1164], [456, 1164], [480, 1240], [296, 1250]], paddy)],
            [564, warship(430, 530, 1.1)],
            [600, warship(640, 608, 1.1, { flip: true, sail: '#d8e0d0', trim: '#3f74a0' })],
            [700, warship(880, 706, 0.9)],
            ...[[300, 690, 56], [372, 660, 50], [420, 710, 60], [70, 690, 50]].map(([x, y, w], i) => [y, [cottage(x, y, w, homes, { burnt: i !== 1 }), i !== 1 && blaze([[x + 6, y - w * 0.46, w * 0.3]])]]),
            [740, war('', folk([[262, 706], [340, 724], [380, 738], [110, 706], [466, 728]]))],
            [660, reeds([[20, 660, 180], [330, 596, 160], [470, 640, 120]])],
            [500, reeds([[20, 520, 160], [280, 468, 150], [560, 500, 160], [760, 570, 200]])],
        ];
    },
    sky: { wash: '#f4e0a0', amount: 0.08, rim: 0.3 },
};
