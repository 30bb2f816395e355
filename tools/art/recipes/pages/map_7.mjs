// The great river at Xiakou: warships lie chained from bank to bank, and a bridge of boats leads past them.

import { path } from '../../lib/svg.mjs';
import { styles } from '../buildings-parts.mjs';
import { turret, war, warship } from './sights.mjs';

const rock = '#b0805a';
const fort = { ...styles[2], stone: '#a89c8c' };
const red = '#c23a2a';

/** Ships across the river from `left` to `right`, with a heavy chain before their hulls. */
const chained = (left, right, y, count, scale, sails) => {
    const step = (right - left) / count;
    const links = `M${left - 14} ${y - 16}${Array.from({ length: count }, (_, i) => `Q${left + step * (i + 0.5)} ${y + 46 * scale} ${left + step * (i + 1) + (i === count - 1 ? 14 : 0)} ${y - (i === count - 1 ? 16 : 4)}`).join('')}`;
    return [
        Array.from({ length: count }, (_, i) => warship(left + step * (i + 0.5), y + (i % 2) * 5, scale, { sail: sails[i % sails.length], trim: '#8e2a1e' })),
        war(path(links, { fill: 'none', stroke: '#1c1210', strokeWidth: 9 })),
        war(path(links, { fill: 'none', stroke: '#aab2b8', strokeWidth: 5, strokeDasharray: '9 4' })),
        turret(left - 22, y + 8, 34, 34, fort),
        turret(right + 22, y + 8, 34, 34, fort),
    ];
};

export default {
    land: {
        colours: ['#7f9c54', '#93a85e', '#aab270', rock],
        patches: '#b8a868',
        crossing: 'boats',
        waters: [
            { points: [[480, -60], [476, 200], [486, 500], [480, 800]], width: 290 },
            { points: [[190, 1030], [480, 1010], [770, 1030]], width: 330 },
            { points: [[480, 1000], [520, 1340]], width: 400 },
        ],
        hills: [
            { kind: 'cliff', points: [[-30, 880], [60, 880]], wide: 200, high: 90, rock },
            { kind: 'cliff', points: [[990, 880], [900, 880]], wide: 200, high: 90, rock },
            { kind: 'cliff', points: [[-20, 1250], [120, 1270]], wide: 240, high: 150, rock },
            { kind: 'cliff', points: [[980, 1250], [850, 1270]], wide: 240, high: 150, rock },
        ],
    },
    beside: ['farm', 'copse', 'pond', 'shrine'],
    trees: { kinds: [{}, { kind: 'pine', leaf: 'dark' }], count: 460 },
    sights: () => [
        [330, chained(352, 606, 330, 2, 0.8, ['#e0d2a8'])],
        [540, chained(352, 606, 540, 2, 0.8, [red])],
        [980, chained(90, 870, 976, 5, 1, ['#e0d2a8', red])],
        [1180, [310, 500, 660].map((x, i) => warship(x, [1130, 1250, 1140][i], 1.1, { sail: i === 1 ? red : '#e0d2a8', flip: i === 2 }))],
    ],
    sky: { wash: '#f8d890', amount: 0.06, rim: 0.34 },
};
