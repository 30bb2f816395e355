// What all soldiers share: their breath, their colours, an arrow and a fan.

import { add, cord, solid } from './figures.mjs';

export const breath = (frame) => Math.sin((frame / 4) * 2 * Math.PI);

// They are drawn as those on the left, in blue. On the right the game shows all that is blue in red, so nothing else may be blue.
export const blue = '#2f62c4',
    navy = '#1f3f86',
    pale = '#7ea6ee';
export const leather = '#6a4426',
    iron = '#87929a',
    bronzeGold = '#b5853f',
    ivory = '#e6decb';

export const arrowInFlight = (at) => [
    cord([add(at, [-34, -2, 0]), at], 1.4, '#d8c08a', { lift: 30 }),
    solid(
        [
            [...at, 1.8],
            [...add(at, [6, 0.5, 0]), 0.3],
        ],
        '#c6ced3',
        { lift: 31 },
    ),
    cord([add(at, [-66, -5, 0]), add(at, [-30, -2, 0])], 2, '#ffffff', { bare: true, opacity: 0.5, lift: 29 }),
];

export const fan = (hand, way) => {
    const spread = [-0.75, -0.5, -0.25, 0, 0.25, 0.5, 0.75];
    const [a, b] = way;
    return spread.map((turn, i) => {
        const [x, y] = [a * Math.cos(turn) - b * Math.sin(turn), a * Math.sin(turn) + b * Math.cos(turn)];
        const far = 22 / Math.hypot(a, b);
        return solid(
            [
                [...add(hand, [x * 5, y * 5, 0]), 1],
                [...add(hand, [x * far, y * far, (i - 3) * 0.4]), 2.8],
            ],
            i % 2 ? '#ffffff' : '#dfe7ee',
            { lift: 14 + i * 0.1 },
        );
    });
};
