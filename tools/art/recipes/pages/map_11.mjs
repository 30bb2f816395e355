// The jungle of the south: great falls into the river Lu, elephants in its ford, and the stockade of the Silver Pit.

import { thatch, tree } from '../buildings-parts.mjs';
import { haze } from '../land.mjs';
import { banner, lookout, palisade, pavilion } from './sights.mjs';
import { ferns, wallAt, warElephant, waterfall } from './wonders.mjs';

const gorge = 190,
    wading = '#3f9c98';
const hut = { ...thatch, roof: '#c8a050', ridge: '#8a6228', pillar: '#7a4a26', wall: '#c09a60' };
const grove = (spots) => [...spots].sort((a, b) => a[1] - b[1]).map(([x, y, s]) => tree(x, y, s, { kind: 'palm', leaf: 'jungle' }));

export default {
    land: {
        colours: ['#4f8f42', '#5fa04a', '#7ab058', '#7c8a68'],
        patches: '#8cba56',
        dirt: '#c8a468',
        path: 22,
        water: ['#6cc4b4', '#2f8a8c'],
        waters: [{ points: [[-80, 240], [200, 232], [480, 222], [760, 232], [1040, 244]], width: 290, gorge }],
    },
    beside: ['copse', 'pond', 'farm', 'rocks'],
    trees: { kinds: [{ kind: 'palm', leaf: 'jungle' }, { leaf: 'jungle' }, { kind: 'bamboo' }, { kind: 'palm', leaf: 'jungle' }], count: 760, size: 44, open: 0.2 },
    bare: [[100, 350, 760, 80], [230, 670, 480, 290], [330, 1170, 300, 110]],
    sights: (land) => {
        const fall = (x, w, seed) => {
            const [top, foot] = wallAt(land, x, 40, gorge);
            return waterfall(x, top, w, foot - top, { seed });
        };
        return [
            [0, ferns(land, 900, ['#2f6a34', '#93c25e'], 7)],
            [300, [fall(480, 190, 1), fall(330, 54, 2), fall(640, 60, 3), fall(130, 34, 4), fall(838, 40, 5), haze(480, 300, 620, 90, { colour: '#ffffff', opacity: 0.55 })]],
            [420, [warElephant(230, 372, 0.9, { wading }), warElephant(500, 380, 1, { frame: 2, wading }), warElephant(760, 370, 0.9, { frame: 1, wading })]],
            [930, [
                palisade([[262, 770], [350, 712], [590, 712], [678, 770]], { h: 30, colour: '#c4a24c', gap: 8 }),
                lookout(300, 776, 100, { roof: '#c8a050' }),
                lookout(640, 776, 100, { roof: '#c8a050' }),
                pavilion(470, 846, 170, hut, { tiers: 2, h: 30, rise: 34 }),
                pavilion(342, 862, 84, hut, { tiers: 1, h: 24, rise: 26 }),
                pavilion(598, 862, 84, hut, { tiers: 1, h: 24, rise: 26 }),
                banner(392, 872, 84, '#c8503c'),
                banner(548, 872, 84, '#c8503c'),
                palisade([[258, 850], [330, 906], [420, 918]], { h: 34, colour: '#c4a24c', gap: 8 }),
                palisade([[520, 918], [610, 906], [682, 850]], { h: 34, colour: '#c4a24c', gap: 8 }),
                warElephant(470, 922, 0.66),
            ]],
            [1262, [warElephant(410, 1270, 0.7, { frame: 1 }), warElephant(540, 1274, 0.7, { flip: true })]],
            [1270, grove([[70, 1220, 80], [120, 1262, 96], [860, 1220, 84], [906, 1262, 96], [40, 1274, 90], [210, 1270, 80], [740, 1268, 88], [286, 1250, 70], [660, 1254, 74]])],
        ];
    },
    sky: { wash: '#2f6a3c', amount: 0.08, rim: 0.42 },
};
