// A vision of Changban: one rider holds a bridge in the mist, and behind him dust rises as if an army hid in the wood.

import { placed } from '../../lib/svg.mjs';
import { haze } from '../land.mjs';
import { war } from './sights.mjs';
import { archBridge, dust, lantern, rider } from './wonders.mjs';

const ghost = { look: { tunic: '#8fb0d0', armour: '#b8d0e6', shoulders: '#b8d0e6', hatColour: '#d0e2f0', cloak: '#7c9cc8', skin: '#cfe0ee' }, coat: { coat: '#a8c4dc', mane: '#d8e8f4', cloth: '#7c9cc8', trim: '#e8f2fa' } };
const charge = { feet: [[18, 10], [22, 16], [-14, 4], [-20, 8]], rise: 6, neck: -6, tail: 12 };

export default {
    land: {
        colours: ['#64847e', '#74948c', '#8caaa2', '#7c8c94'],
        patches: '#7c9aa0',
        dirt: '#c6c6b4',
        water: ['#7cb0c8', '#34648c'],
        sand: '#b4c0b0',
        crossing: () => [0, ''],
        waters: [{ points: [[560, -60], [510, 150], [476, 360], [476, 660], [470, 900], [500, 1100], [470, 1340]], width: 208 }],
    },
    beside: ['copse', 'shrine', 'rocks', 'pond'],
    trees: { kinds: [{ kind: 'pine', leaf: 'blue' }, { leaf: 'blue' }, { kind: 'pine', leaf: 'dark' }], count: 620, size: 40 },
    bare: [[340, 560, 280, 200], [620, 200, 320, 250]],
    sights: () => [
        [735, [
            archBridge(352, 600, 734, {
                arches: 3,
                rise: 26,
                high: 52,
                colour: '#a9b2b8',
                who: war(rider(478, 654, 1.12, { shadow: false, ride: { neck: 6, feet: [[6, 10], [0, 0], [0, 0], [0, 0]] }, pose: { weapon: [1, 0.7, 0], lean: -2 }, look: { tunic: '#1f1c22', armour: '#3c3a42', shoulders: '#5a4a3c', hat: 'scarf', hatColour: '#a8281c', beard: 7, cloak: '#8e2418' }, arm: { ahead: 74, thick: 3 } })),
            }),
        ]],
        ...[[690, 270, 0.74], [806, 236, 0.68], [880, 330, 0.74], [740, 392, 0.84], [868, 446, 0.86]].map(([x, y, s]) => [y, war([dust(x + 44 * s, y, 40 * s, '#d8d2bc'), placed(0, 0, rider(x, y, s, { ...ghost, ride: charge, pose: { weapon: [1, 0.12, 0], lean: 14 } }), { opacity: 0.8 })])]),
        ...[[660, 160, 70], [790, 120, 90], [900, 190, 80], [700, 470, 70], [840, 500, 80]].map(([x, y, r]) => [y + 30, war(dust(x, y, r, '#d6cfb8'))]),
        ...[[480, 770, 460], [480, 60, 620], [640, 560, 420], [120, 830, 420], [250, 1010, 460], [140, 1190, 440], [800, 560, 380]].map(([x, y, w]) => [y + 90, haze(x, y, w, 90, { colour: '#dfeaf2', opacity: 0.62 })]),
        ...[[430, 120], [520, 200], [450, 330], [500, 450], [430, 540], [520, 830], [440, 900], [530, 1000], [460, 1130], [520, 1210], [420, 1240]].map(([x, y], i) => [y + 10, lantern(x, y, 0.8 + (i % 3) * 0.16, { afloat: true })]),
        ...[[90, 900, 1], [210, 860, 1.2], [300, 960, 0.9], [120, 1080, 1.2], [260, 1120, 1], [330, 1230, 1.1], [70, 1210, 1]].map(([x, y, s]) => [y + 60, lantern(x, y, s)]),
    ],
    sky: { wash: '#4a7cb8', amount: 0.18, rim: 0.5 },
};
