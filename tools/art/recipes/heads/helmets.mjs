// Helmets, and headdresses of warriors: feathers and the heads of beasts.

import { darker, gold, lighter } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path } from '../../lib/svg.mjs';
import { ink, smooth, strands, stroke } from '../heroes-brush.mjs';
import { bun, hairCap, loose } from './hair.mjs';
import { band, coronet, dome, gem, hoop, streamer, woven } from './ornaments.mjs';
import { inked, shine, volume } from './sitter.mjs';

const plume = ({ x0 }, colour, height) => [
    path(
        streamer(
            [
                [x0, -88], [x0 - 8, -88 - height * 0.7], [x0 - 26, -88 - height * 0.8], [x0 - 44, -88 - height * 0.2],
                [x0 - 50, -66],
            ],
            [3, 15, 17, 12, 1],
        ),
        inked(woven(colour, 0.3, 0.4, 90), 1, volume(3, 3)),
    ),
    strands(
        Array.from({ length: 9 }, (_, i) => [
            [
                [x0 - 3, -92 - i], [x0 - (12 + i * 0.6), -90 - height * (0.5 + i * 0.05)],
                [x0 - (24 + i * 2.4), -86 - height * (0.5 + i * 0.035)], [x0 - (38 + i * 1.4), -82 + i * 2],
            ],
            1.2,
        ]),
        { fill: darker(colour, 0.45), opacity: 0.7 },
    ),
];

// Two long feathers that bow to the sides; on a portrait they stay near the head.
const longFeathers = ({ look, x0 }) =>
    [-1, 1].map((d) => {
        const line = (
            look.near
                ? [[7, -70], [22, -88], [46, -86], [62, -58], [60, -18]]
                : [[6, -78], [24, -106], [58, -120], [98, -110], [122, -76]]
        ).map(([x, y]) => [x0 + d * x, y]);
        const wide = look.near ? 1.7 : 1.35;
        const barb = (_, i) => {
            const t = (i / 16) * 3.98;
            const k = Math.floor(t),
                f = t - k;
            const [a, b] = [line[k], line[k + 1]];
            const [x, y] = [a[0] + (b[0] - a[0]) * f, a[1] + (b[1] - a[1]) * f - Math.sin(f * Math.PI) * 4];
            return [[[x - d * 3, y + 3], [x, y], [x + d * 2, y - 4]], 2];
        };
        return [
            stroke(line, 7 * wide, { colour: '#6d2a14', press: 0.5, steps: 10 }),
            stroke(line, 4 * wide, { colour: '#e8963a', press: 0.5, steps: 10 }),
            strands(Array.from({ length: 16 }, barb), { fill: '#3b150c' }),
        ];
    });

const cheekGuards = ({ w, shape }, colour) => {
    const steel = { bright: lighter(colour, 0.5), light: colour, mid: darker(colour, 0.25), dark: darker(colour, 0.55) };
    return [
        [[-w - 4, -16, -2], [-w - 9, 4, -4], [-w - 12, 34, -6], [-w - 2, 40, -2], [-w + 4, 14, 3], [-w + 4, -14, 4]],
        [[w - 2, -16, 8], [w + 2, 4, 4], [w + 8, 32, 0], [w + 2, 38, 2], [w - 3, 16, 10]],
    ].map((points) => path(shape(points), inked(shine(steel, 60), 1.4, volume(3, 3))));
};

// Small plates laced in rows, as soldiers' helmets are, down over the neck.
const rowsOfPlates = (who, colour) => {
    const rows = 5;
    const row = (i) => {
        const a = (i / rows) * 1.28;
        return [-22 - Math.sin(a) * 50, (who.w + 6) * Math.cos(a)];
    };
    return Array.from({ length: rows }, (_, k) => rows - 1 - k).map((i) => {
        const [[y0, r0], [y1, r1]] = [row(i + 1), row(i)];
        const [high, low] = [hoop(who, y0, r0), hoop(who, y1 + 3, r1)];
        return [
            band(who, y0, y1 + 3, r0, r1, woven(colour, 0.45, 0.45), 6, volume(1.6, 3, 0.6)),
            high.slice(1, -1).map((top, j) => stroke([top, low[j + 1]], 1.7, { opacity: 0.75, ends: 0.7 })),
        ];
    });
};

// ---- the head of a lion, a tiger or a leopard ---------------------------------------------------------------------

const beastEars = ({ x0 }, fur) =>
    [-1, 1].map((d) => [
        path(smooth([[x0 + d * 18, -66], [x0 + d * 26, -86], [x0 + d * 38, -76], [x0 + d * 36, -56]]), inked(fur, 1.3)),
        path(smooth([[x0 + d * 23, -66], [x0 + d * 27, -78], [x0 + d * 34, -72], [x0 + d * 32, -60]]), { fill: '#7c3524' }),
    ]);

const dots = ({ w, at }) =>
    Array.from({ length: 26 }, (_, i) => {
        const a = -1.35 + (2.7 * ((i * 5) % 13)) / 12;
        const y = -32 - Math.floor(i / 7) * 10 - (i % 2) * 3;
        const [x] = at((w + 2 - Math.floor(i / 7) * 4) * Math.sin(a), y, 30 * Math.cos(a));
        return ellipse(x, y, 2.8, 2.2, { fill: 'none', stroke: '#3a2010', strokeWidth: 1.7 });
    });

const stripes = ({ xf }) =>
    strands(
        [-1, 1].flatMap((d) =>
            [0, 1, 2].map((i) => [
                [[xf + d * (6 + i), -70 + i * 9], [xf + d * (20 - i), -66 + i * 9], [xf + d * (34 - i), -54 + i * 10]],
                4.4,
            ]),
        ),
        { fill: '#26130c' },
    );

const mane = ({ x0, w, random }, colour) =>
    strands(
        Array.from({ length: 34 }, (_, i) => {
            const a = -1.25 + 2.5 * (i / 33);
            return [
                [
                    [x0 + Math.sin(a) * (w + 2), -24 - Math.cos(a) * 4], [x0 + Math.sin(a) * (w + 10), -16],
                    [x0 + Math.sin(a) * (w + 13), -4 + random(0, 6)],
                ],
                3.4,
            ];
        }).filter(([p]) => Math.abs(p[0][0] - x0) > 22),
        { fill: colour },
    );

const beastFace = ({ xf }, fur) => [
    ellipse(xf, -41, 13, 10, inked(lighter(fur, 0.3), 1.2, volume(3, 3))),
    path(smooth([[xf - 5, -47], [xf, -50], [xf + 5, -47], [xf, -42]]), { fill: '#2a1512' }),
    [-1, 1].map((d) => [
        ellipse(xf + d * 14, -54, 4.6, 3.4, inked('#ffd65e')),
        circle(xf + d * 13.5, -54, 1.6, { fill: ink }),
        stroke([[xf + d * 6, -56], [xf + d * 14, -61], [xf + d * 22, -58]], 3.4),
        path(`M${xf + d * 9} -36l${d * 5} 1l${-d * 2.5} 10z`, inked('#fff8e6', 0.8)),
    ]),
];

// -------------------------------------------------------------------------------------------------------------------

export const helmets = {
    laced(who) {
        const { look, x0, w } = who;
        const plate = look.metal?.mid ?? '#7d868c';
        return {
            behind: [
                look.plume && plume(who, look.plume, look.tall ?? 24),
                path(
                    smooth([[-40, -24], [-56, 22], [-52, 50], [46, 50], [50, 22], [34, -24]]),
                    inked(darker(plate, 0.6)),
                ),
            ],
            over: [
                rowsOfPlates(who, plate),
                ellipse(x0, -73, 12, 6, inked(look.cord ?? '#8a3a24', 1.2, volume(2, 3))),
                cheekGuards(who, plate),
                band(who, -27, -17, w + 6.5, w + 7, linear([lighter(look.cord ?? '#8a3a24', 0.25), look.cord ?? '#8a3a24'])),
            ],
        };
    },
    helmet(who) {
        const { look, x0, xf, w, metal } = who;
        return {
            behind: [
                look.plume && plume(who, look.plume, look.tall ?? 40),
                path(
                    smooth([[-38, -20], [-50, 30], [-44, 52], [40, 52], [46, 26], [34, -20]]),
                    inked(darker(metal.dark, 0.35)),
                ),
            ],
            over: [
                dome(who, -22, w + 5, 52, shine(metal, 40)),
                strands(
                    [-24, -8, 12, 26].map((x) => [[[x0 + x * 1.1, -26], [x0 + x, -50], [x0 + x * 0.25, -72]], 1.8]),
                    { fill: ink, opacity: 0.45 },
                ),
                cheekGuards(who, metal.mid),
                band(who, -30, -19, w + 6, w + 6.5, shine(look.trim ?? gold, 20), 6, volume(1.5, 3, 0.8)),
                path(
                    `M${xf - 9} -25C${xf - 11} -38 ${xf - 3} -42 ${xf} -54C${xf + 3} -42 ${xf + 11} -38 ${xf + 9} -25Z`,
                    inked(shine(look.trim ?? gold), 1.2, volume(1.5, 3, 0.8)),
                ),
                gem(who, xf, -31, 3.2, look.jewel),
                path(
                    `M${x0 - 6} -72C${x0 - 5} -84 ${x0 - 2} -88 ${x0} -98C${x0 + 2} -88 ${x0 + 5} -84 ${x0 + 6} -72Z`,
                    inked(shine(look.trim ?? gold), 1.1),
                ),
            ],
        };
    },
    winged(who) {
        const { look, x0 } = who;
        const base = helmets.helmet(who);
        return {
            behind: base.behind,
            over: [
                [-1, 1].map((d) =>
                    path(
                        smooth([
                            [x0 + d * 34, -28], [x0 + d * 46, -58], [x0 + d * 66, -84], [x0 + d * 58, -56],
                            [x0 + d * 62, -50], [x0 + d * 52, -38], [x0 + d * 54, -32], [x0 + d * 40, -20],
                        ]),
                        inked(shine(look.trim ?? gold, 20), 1.3, volume(2, 3, 0.6)),
                    ),
                ),
                base.over,
            ],
        };
    },
    beast(who) {
        const { look, w } = who,
            fur = look.fur ?? '#d99a3c';
        return {
            behind: look.plume && plume(who, look.plume, 30),
            over: [
                dome(who, -20, w + 6, 54, woven(fur, 0.35, 0.4, 90)),
                beastEars(who, fur),
                look.dots && dots(who),
                look.stripes && stripes(who),
                mane(who, look.maneColour ?? '#f6ead0'),
                beastFace(who, fur),
            ],
        };
    },
    pheasant(who) {
        const { x0, xf, w, metal, hair, random } = who;
        return {
            behind: [
                longFeathers(who),
                strands(
                    Array.from({ length: 46 }, (_, i) => {
                        const t = i / 45;
                        const [x, y] = [-44 + t * 84, 62 + Math.sin(t * Math.PI) * 26 + random(-10, 14)];
                        return [
                            [
                                [x0 + x * 0.6, -44], [x0 + x * 1.12, -6], [x0 + x * 1.25 - 6, y * 0.6],
                                [x0 + x * 1.1 - 26 - random(0, 12), y],
                            ],
                            random(7, 12),
                        ];
                    }),
                    { fill: linear([lighter(hair, 0.14), hair, ink], 0) },
                ),
            ],
            over: [
                hairCap(who),
                bun(who, -62, 11),
                coronet(who),
                band(who, -33, -24, w + 2.5, w + 2.5, shine(metal, 10), 6, volume(1.5, 3, 0.8)),
                gem(who, xf, -25, 4.2),
            ],
        };
    },
    feathers(who) {
        const { x0, xf, w, metal } = who;
        return {
            behind: [
                loose(who, 60, 6),
                Array.from({ length: 9 }, (_, i) => {
                    const a = ((-60 + i * 15) * Math.PI) / 180;
                    const tip = [x0 + Math.sin(a) * 92, -30 - Math.cos(a) * 84];
                    const colour = ['#c8372a', '#f0b03c', '#2f8f78'][i % 3];
                    return [
                        stroke([[x0 + Math.sin(a) * 26, -40], tip], 17, { colour: ink, press: 0.62 }),
                        stroke([[x0 + Math.sin(a) * 26, -40], tip], 14, { colour, press: 0.62 }),
                        stroke([[x0 + Math.sin(a) * 30, -44], tip], 1.6, { colour: lighter(colour, 0.6) }),
                    ];
                }),
            ],
            over: [
                hairCap(who),
                band(who, -37, -25, w + 2.5, w + 3, shine(metal, 10), 6, volume(1.5, 3, 0.8)),
                gem(who, xf, -26, 4, '#2f9a72'),
            ],
        };
    },
};
