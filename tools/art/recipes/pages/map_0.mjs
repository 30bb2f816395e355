// The rising of the Yellow Turbans: a village burns beside ripe millet, and the prophet's altar stands among yellow flags.

import { darker, lighter } from '../../lib/palette.mjs';
import { ellipse, linear, path, radial, rect } from '../../lib/svg.mjs';
import { edge, plain, thatch } from '../buildings-parts.mjs';
import { banner, blaze, cottage, court, field, folk, gatehouse, pavilion, people, tents, turret, wall, war } from './sights.mjs';

const yellow = '#f0b81e';
const straw = { ...thatch, wall: '#c8a878', roof: '#c2964a', ridge: '#7a5628', trim: '#8a6228' };

const town = { ...plain, stone: '#a89a80' };

/** Three steps of rammed earth with a stair, and the prophet's great banner on top. */
const altar = (x, y) => {
    const tier = (wide, foot, h, colour) => [
        path(`M${x - wide / 2 - 8} ${foot}L${x - wide / 2} ${foot - h}H${x + wide / 2}L${x + wide / 2 + 8} ${foot}Z`, { fill: linear([lighter(colour, 0.14), darker(colour, 0.24)]), ...edge, strokeWidth: 1.5 }),
        path(`M${x - wide / 2} ${foot - h}L${x - wide / 2 + 20} ${foot - h - 16}H${x + wide / 2 - 20}L${x + wide / 2} ${foot - h}Z`, { fill: lighter(colour, 0.3), ...edge, strokeWidth: 1.5 }),
        path(`M${x - wide / 2 - 5} ${foot - h * 0.4}H${x + wide / 2 + 5}`, { stroke: darker(colour, 0.35), strokeWidth: 1.4, opacity: 0.7 }),
    ];
    return [
        tier(300, y, 34, '#b88a4e'),
        tier(206, y - 40, 32, '#c0945a'),
        tier(118, y - 78, 28, '#c89e66'),
        Array.from({ length: 13 }, (_, i) => rect(x - 24 + i * 0.5, y - 4 - i * 8.2, 48 - i, 8, { fill: i % 2 ? '#e2cda0' : '#d2b98a', ...edge })),
        [-138, -94, 94, 138].map((k) => banner(x + k, y - 40, 84, yellow)),
        [-72, 72].map((k) => banner(x + k, y - 78, 84, yellow)),
        banner(x, y - 112, 170, yellow, { wide: 84, long: 96 }),
        [-48, 48].map((k) => blaze([[x + k, y - 108, 15]])[0]),
    ];
};

export default {
    land: {
        colours: ['#a8a04a', '#c4ac50', '#d6bf70', '#9a8054'],
        patches: '#9aa850',
        tufts: '#a09038',
        path: 28,
        hills: [
            { kind: 'terrace', points: [[940, 1150], [900, 1160]], wide: 240, high: 70, steps: 3, top: '#b8b058', rock: '#a8804c' },
            { kind: 'terrace', points: [[20, 1130], [60, 1130]], wide: 300, high: 90, steps: 3, top: '#b8b058', rock: '#a8804c' },
        ],
        waters: [{ points: [[-30, 860], [180, 850], [400, 880], [600, 940], [780, 980], [1000, 990]], width: 44 }],
    },
    trees: { kinds: [{}, { leaf: 'gold' }, {}], count: 420 },
    beside: ['farm', 'copse', 'rocks'],
    bare: [[200, 1010, 560, 270], [400, 470, 540, 220], [640, 60, 320, 330], [20, 540, 420, 260], [500, 680, 440, 200]],
    sights: () => [
        [60, war(ellipse(804, 244, 190, 150, { fill: radial([[0, '#7a5a38', 0.55], [0.6, '#8a6840', 0.4], [1, '#a8844c', 0]]) }))],
        ...[[690, 150, 60], [800, 132, 66], [900, 170, 60], [716, 250, 66], [838, 262, 74], [912, 330, 58], [740, 350, 60]].map(([x, y, w], i) => [y, [cottage(x, y, w, straw, { burnt: i % 3 !== 1 }), i % 3 !== 1 && blaze([[x + w * (i % 2 ? 0.12 : -0.16), y - w * 0.46, w * (0.24 + (i % 4) * 0.07)]])]]),
        [100, banner(620, 130, 70, yellow)],
        [392, banner(816, 392, 80, yellow)],
        [664, altar(640, 660)],
        [665, war(people([[640, 548]], { tunic: '#e8c040', robe: 1, hat: 'scarf', hatColour: '#f0b81e', beard: 'full', cloak: '#c8901c' }, { scale: 0.8, heading: 270 }))],
        [720, war(people([[556, 700], [590, 716], [700, 706], [736, 718], [770, 700], [520, 716]], { tunic: '#8a6a44', hat: 'scarf', hatColour: '#f0b81e', sash: '#f0b81e' }, { heading: 60 }), folk([[556, 700], [590, 716], [700, 706], [736, 718], [770, 700], [520, 716]]))],
        // The town that has lost its lord.
        [1262, [
            court([[250, 1120], [320, 1076], [640, 1076], [710, 1120], [710, 1190], [640, 1256], [320, 1256], [250, 1190]]),
            wall([[250, 1120], [320, 1076], [640, 1076], [710, 1120]], town, { h: 24, broken: 0.3 }),
            pavilion(480, 1150, 130, town, { tiers: 2 }),
            [[330, 1140, 66], [630, 1140, 66], [300, 1190, 60], [400, 1200, 66], [560, 1200, 66], [660, 1190, 60]].map(([x, y, w], i) => [cottage(x, y, w, straw, { burnt: i === 1 || i === 2 }), (i === 1 || i === 2) && blaze([[x, y - w * 0.4, 26]])]),
            wall([[250, 1190], [320, 1256], [640, 1256], [710, 1190]], town, { h: 34, broken: 0.25 }),
            turret(250, 1200, 38, 50, town),
            turret(710, 1200, 38, 50, town),
            gatehouse(480, 1262, 130, town, { h: 48, tiers: 1 }),
        ]],
        [700, tents([[850, 590], [900, 640, 1.1], [830, 690, 1.1], [920, 710]], '#e0b030', 24)],
        [560, field([[40, 560], [220, 548], [250, 640], [30, 660]])],
        [561, field([[238, 548], [360, 544], [372, 630], [266, 640]], { soil: '#b98a34' })],
        [670, field([[28, 676], [252, 656], [280, 760], [20, 780]], { soil: '#b98a34' })],
        [671, field([[270, 654], [374, 644], [372, 744], [298, 758]])],
        [790, field([[560, 740], [720, 732], [760, 830], [560, 850]])],
        [791, field([[738, 732], [900, 726], [940, 800], [778, 828]], { soil: '#b98a34' })],
    ],
    sky: { wash: '#f0a030', amount: 0.06, rim: 0.36 },
};
