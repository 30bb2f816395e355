// What leads a road over water, from bank to bank.

import { darker, lighter } from '../lib/palette.mjs';
import { circle, ellipse, linear, path, placed } from '../lib/svg.mjs';
import { edge, rock } from './buildings-parts.mjs';
import { between, ink, ribbon } from './heroes-brush.mjs';

const looks = {
    planks: { deck: '#b98a54', rail: '#7a5230', high: 6 },
    boats: { deck: '#c29a62', rail: '#7a5230', high: 2 },
    stone: { deck: '#b9b2a0', rail: '#8f8878', high: 16 },
};

/** A bridge ("planks", "stone" or planks over "boats"), a "ferry" or a "ford" from one bank to the other, as [y, shapes]. */
export function crossing(from, to, kind = 'planks', width = 30) {
    const far = Math.hypot(to[0] - from[0], to[1] - from[1]) || 1;
    const [dx, dy] = [(to[0] - from[0]) / far, (to[1] - from[1]) / far];
    const lowest = Math.max(from[1], to[1]);
    if (kind === 'ford')
        return [
            lowest,
            [
                path(ribbon([from, between(from, to, 0.5), to], [width, width * 1.3, width]), { fill: '#d9c99c', opacity: 0.6 }),
                Array.from({ length: Math.ceil(far / 13) * 2 }, (_, i) => {
                    const side = i % 2 ? 1 : -1,
                        t = (i + 0.5) / (Math.ceil(far / 13) * 2);
                    const [x, y] = between(from, to, t);
                    return [
                        ellipse(x - dy * side * 13, y + dx * side * 13 + 1, 10, 4, { fill: '#eef4ee', opacity: 0.7 }),
                        rock(x - dy * side * 13, y + dx * side * 13, 13, 9, { colour: '#a39c8c' }),
                    ];
                }),
            ],
        ];
    if (kind === 'ferry') {
        const jetty = (one, other) => crossing(one, other, 'planks', width * 0.8)[1];
        const raft = between(from, to, 0.56);
        return [
            lowest,
            [
                path(ribbon([from, to], [1.6, 1.6]), { fill: ink, opacity: 0.7 }),
                jetty(from, between(from, to, 0.24)),
                jetty(between(from, to, 0.78), to),
                placed(raft[0], raft[1], [
                    ellipse(0, 11, 36, 8, { fill: '#0c1a24', opacity: 0.35 }),
                    path('M-34 -6L-28 10H28L34 -6Z', { fill: linear(['#a8713e', '#6a4224']), ...edge }),
                    path('M-34 -6L-24 -16H24L34 -6Z', { fill: '#cfa066', ...edge }),
                    path('M-20 -15L-26 -7M-8 -15L-10 -7M6 -15L7 -7M19 -15L24 -7', { stroke: '#7a5230', strokeWidth: 1 }),
                    path('M18 -10V-46', { stroke: ink, strokeWidth: 2.6 }),
                    path('M12 -10V-24Q12 -29 16 -29T20 -24V-10Z', { fill: '#3f6a8c', ...edge }),
                    circle(16, -32, 4, { fill: '#e8c49a', ...edge }),
                    path('M8 -32L16 -40L24 -32Z', { fill: '#e0c068', ...edge }),
                ]),
            ],
        ];
    }
    const { deck, rail, high } = looks[kind];
    const [a, b] = [
        [from[0] - dx * 12, from[1] - dy * 12],
        [to[0] + dx * 12, to[1] + dy * 12],
    ];
    // The deck swells in the middle; its sides are found across the road.
    const at = (t, side, up = 0) => {
        const [x, y] = between(a, b, t);
        return [x - dy * side * (width / 2), y + dx * side * (width / 2) * 0.9 - Math.sin(Math.PI * t) * high - up];
    };
    const steps = Array.from({ length: 13 }, (_, i) => i / 12);
    const d = (points) => `M${points.map(([x, y]) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}`;
    const strip = (one, other) => `${d([...one, ...[...other].reverse()])}Z`;
    const front = dx >= 0 ? 1 : -1; // the side towards the viewer
    const boards = Math.round(far / 7);
    const railing = (side) => [
        path(d(steps.map((t) => at(t, side, 8))), { fill: 'none', stroke: ink, strokeWidth: 4.2, strokeLinecap: 'round' }),
        path(d(steps.map((t) => at(t, side, 8))), {
            fill: 'none',
            stroke: lighter(rail, 0.15),
            strokeWidth: 2.2,
            strokeLinecap: 'round',
        }),
        steps
            .filter((_, i) => i % 2 === 0)
            .map((t) => path(d([at(t, side, -1), at(t, side, 11)]), { stroke: ink, strokeWidth: 4.4, strokeLinecap: 'round' })),
        steps
            .filter((_, i) => i % 2 === 0)
            .map((t) => path(d([at(t, side, -1), at(t, side, 11)]), { stroke: rail, strokeWidth: 2.4, strokeLinecap: 'round' })),
    ];
    const ground = (t, side) => {
        const [x, y] = between(a, b, t);
        return [x - dy * side * (width / 2), y + dx * side * (width / 2) * 0.9 + 10];
    };
    return [
        lowest,
        [
            path(
                strip(
                    steps.map((t) => ground(t, -1.1)),
                    steps.map((t) => ground(t, 1.3)),
                ),
                { fill: '#0c1a24', opacity: 0.3 },
            ),
            kind === 'stone'
                ? path(
                      strip(
                          steps.map((t) => at(t, front)),
                          steps.map((t) => ground(t, front)),
                      ),
                      {
                          fill: linear([rail, darker(rail, 0.45)]),
                          ...edge,
                      },
                  )
                : kind === 'boats'
                  ? Array.from({ length: Math.max(2, Math.round(far / 30)) }, (_, i, all = Math.max(2, Math.round(far / 30))) => {
                        const [x, y] = between(from, to, (i + 0.5) / all);
                        return placed(x, y + 4, [
                            path('M-9 -24Q-12 0 -8 18Q0 30 8 18Q12 0 9 -24Q0 -30 -9 -24Z', {
                                fill: linear(['#a8683a', '#5a3218']),
                                ...edge,
                                strokeWidth: 1.3,
                            }),
                            path('M-5 14Q0 22 5 14V4H-5Z', { fill: '#3a2014', ...edge }),
                        ]);
                    })
                  : steps
                        .slice(1, -1)
                        .filter((_, i) => i % 3 === 1)
                        .map((t) => path(d([at(t, front), ground(t, front)]), { stroke: darker(rail, 0.4), strokeWidth: 5 })),
            railing(-front),
            path(
                strip(
                    steps.map((t) => at(t, -1)),
                    steps.map((t) => at(t, 1)),
                ),
                { fill: linear([lighter(deck, 0.2), deck]), ...edge },
            ),
            path(Array.from({ length: boards - 1 }, (_, i) => d([at((i + 1) / boards, -1), at((i + 1) / boards, 1)])).join(''), {
                stroke: darker(deck, 0.4),
                strokeWidth: 1,
                opacity: 0.8,
            }),
            railing(front),
        ],
    ];
}
