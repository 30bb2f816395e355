// Mouths, from a thin line to a shout.

import { lighter, mix } from '../../lib/palette.mjs';
import { clip, group, path } from '../../lib/svg.mjs';

const line = '#45150f',
    throat = '#4a0f0c';

// Half its width, how high its corners are (left and right), how far it stands open, how thick the lips are, how far he smiles,
// and which teeth are seen.
const mouths = {
    calm: [9, 0.4, 0.4, 0, 1, 0],
    thin: [10, -0.4, -0.4, 0, 0.45, 0],
    full: [9.5, 0.4, 0.4, 0, 1.7, 0],
    smile: [11.5, 2.6, 2.6, 0, 0.95, 1.6],
    smirk: [10.5, -0.8, 4.2, 0, 0.9, 0.8],
    grin: [14, 4, 4, 6, 0.8, 2.6, 'upper'],
    gap: [13, 3.6, 3.6, 6.4, 0.9, 2.4, 'gap'],
    laugh: [13.5, 4.6, 4.6, 12, 0.8, 3.2, 'upper'],
    shout: [11.5, -1.6, -1.6, 14, 1, 0, 'both'],
    clenched: [12, -2.6, -2.6, 6, 0.8, 0, 'clenched'],
    snarl: [12, -2.8, 2, 5, 0.8, 0, 'upper'],
    roar: [14, -1, -1, 19, 1, 0, 'both'], // seen from afar, as the next one
    wince: [14.5, -3.4, -3.4, 10, 0.8, 0, 'clenched'],
    frown: [10.5, -3.4, -3.4, 0, 0.8, 0],
    agape: [6.5, -0.6, -0.6, 7, 1, 0, 'upper'],
    pursed: [5.4, -1, -1, 0, 1.1, 0],
    rosebud: [6.8, 0.6, 0.6, 0, 1.35, 0.3],
};

export function mouthOf({ mouth, woman }) {
    const [half, left, right, open, lips, smile, teeth] = mouths[mouth ?? (woman ? 'rosebud' : 'calm')];
    const wide = woman ? 0.86 : 1;
    return { half: half * wide, left, right, open: open * wide, lips: woman ? Math.max(1.1, lips) : lips, smile, teeth };
}

function teethOf({ half, open, teeth }, { skinShape, skinPen }) {
    const [high, low] = [33.6 + open * 0.16, 31 + open * 0.82];
    const row = (points, fill) => path(skinShape(points), { fill });
    const slits = (places, from, to) =>
        places.map((x) => skinPen([[x, from], [x * 0.98, to]], 0.9, { colour: '#7c5040', ends: 0.8 }));
    const upper = row([[-half, 28], [half, 28], [half - 1, high], [0, 34.4 + open * 0.3], [1 - half, high]], '#fff8ea');
    switch (teeth) {
        case 'upper':
            return [upper, slits([-6, -2, 2, 6], 30, 34)];
        case 'both':
            return [upper, row([[2 - half, 50], [half - 2, 50], [half - 3, low], [0, low + 0.6], [3 - half, low]], '#efe2cc')];
        case 'gap':
            return [upper, slits([-5, 5], 30, 35), row([[-1.5, 28], [1.7, 28], [1.5, 38], [-1.3, 38]], throat)];
        case 'clenched':
            return [
                row([[-half, 28], [half, 28], [half, 44], [-half, 44]], '#fff4e2'),
                slits([-9, -5.4, -1.8, 1.8, 5.4, 9], 29, 42),
                skinPen([[-half, 33.4], [0, 33.6], [half, 33.4]], 1.2, { colour: '#5a2c20', ends: 0.8 }),
            ];
    }
}

const tongue = (half, y, open) => [
    [-half * 0.6, y + open + 4], [-half * 0.4, y + open * 0.72], [0, y + open * 0.66], [half * 0.4, y + open * 0.72],
    [half * 0.6, y + open + 4],
];

export function mouth(who) {
    const { look, woman, skinShape, skinPen, skin: { light, mid, dark } } = who;
    const { half, left, right, lips, smile } = who.mouth,
        open = look.speaks ? (who.mouth.open > 4 ? who.mouth.open * 0.3 : 5) : who.mouth.open;
    const red = look.lips ?? (woman ? '#c8403c' : mix(mid, '#98382e', 0.5)),
        opacity = woman || look.lips ? 1 : 0.85;
    const top = 33 - smile * 0.3,
        y = top + (left + right) * 0.22, // a smiling mouth hangs in its middle
        inner = top + (y - top) * 0.7;
    const [from, to] = [[-half, top - left], [half, top - right]];
    // the line of the upper lip, and that of the lower one, from corner to corner
    const upper = [[-half * 0.5, inner - 0.5], [0, y], [half * 0.5, inner - 0.5]],
        lower = [[half * 0.6, y + open * 0.8], [0, y + open], [-half * 0.6, y + open * 0.8]];
    const thick = 2.2 * lips,
        low = y + open * 0.8 + thick * 1.45;
    const hole = skinShape([from, ...upper, to, ...lower]);
    return [
        path(
            skinShape([
                from, [-half * 0.42, inner - thick - 0.6], [0, y - thick * 0.72], [half * 0.42, inner - thick - 0.6], to,
                ...upper.toReversed(),
            ]),
            { fill: mix(red, dark, woman ? 0.08 : 0.25), opacity },
        ),
        path(
            skinShape([from, ...lower.toReversed(), to, [half * 0.6, low], [0, y + open + thick * 1.7], [-half * 0.6, low]]),
            { fill: lighter(red, 0.08), opacity },
        ),
        skinPen([[-half * 0.4, y + open + thick * 0.8], [-1, y + open + thick]], thick * 0.55, {
            colour: mix(light, '#ffffff', 0.4),
            opacity: woman ? 0.6 : 0.4,
        }),
        open > 0 && [
            path(hole, { fill: throat }),
            group(
                [open > 8 && path(skinShape(tongue(half, top, open)), { fill: '#c8504a' }), teethOf(who.mouth, who)],
                { clipPath: clip(path(hole)) },
            ),
            skinPen([to, ...lower, from], 1.3, { colour: line, ends: 0.5 }),
        ],
        skinPen([from, ...upper, to], woman ? 1.3 : 2, { colour: line, ends: 0.35 }),
        [from, to].map(([x, corner]) =>
            skinPen([[x * 0.94, corner + 0.4], [x * 1.1, corner - (smile ? 1.4 : -0.8)]], 1.7, {
                colour: '#5c2418',
                opacity: woman ? 0.5 : 0.85,
                ends: 0.5,
            }),
        ),
    ];
}
