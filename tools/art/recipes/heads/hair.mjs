// Hair, and how it is worn when no hat covers it. Each way to wear it says what hangs behind the head and what lies over it.

import { darker, lighter } from '../../lib/palette.mjs';
import { ellipse, linear, path } from '../../lib/svg.mjs';
import { smooth, strands, stroke } from '../heroes-brush.mjs';
import { band, coronet, flower, gem, pin } from './ornaments.mjs';
import { inked, volume } from './sitter.mjs';

const temples = ({ look, w, at }) =>
    strands(
        [-1, 1].flatMap((d) =>
            Array.from({ length: 9 }, (_, i) => {
                const x = d * (d < 0 ? w + 1 : w - 3);
                return [[at(x, 2 - i * 2, 4), at(x * 0.98, -18 - i * 1.5, 6), at(x * (0.82 - i * 0.03), -42 - i, 8)], 2.2];
            }),
        ),
        { fill: look.temples },
    );

/** Hair combed to the crown. */
export function hairCap(who) {
    const { look, woman, hair, w, at, shape } = who;
    const line = look.bald ? -40 : woman ? -27 : -31;
    const cap = shape([
        [-w - 1.5, 4, -5], [-w - 4, -18, -6], [-w + 1, -42, -4], [-14, -57, 2], [10, -58, 6], [w - 4, -44, 4], [w, -18, 8],
        [w - 3, -6, 11], [w - 5, -20, 14], [23, line + 4], [8, line - 3], [-8, line - 3], [-25, line + 3], [-w + 4, -16, 6],
    ]);
    // A lock runs from the brow (0) to the crown (1). None is as long or as wide as its neighbour: it is hair, no comb.
    const uneven = (i) => Math.abs(Math.sin(i * 2.3));
    const lock = (x, from, to, width) => {
        const brow = line - 3 + (x / w) ** 4 * 24;
        const place = (t) => at(x * (1 - 0.75 * t ** 1.6), brow + (-56 - brow) * t - 9 * Math.sin(Math.PI * t), 4 + 12 * Math.sin(Math.PI * t));
        return [[0, 1, 2, 3].map((i) => place(from + ((to - from) * i) / 3)), width];
    };
    const row = (count, each) => Array.from({ length: count }, (_, i) => each(-w + 4 + (2 * w - 10) * (i / (count - 1)), uneven(i)));
    const shadows = row(10, (x, odd) => lock(x, 0.04 + 0.2 * odd, 1, 1.2 + 2 * odd)),
        gleams = row(15, (x, odd) => lock(x - 3, 0.3 - 0.14 * odd, 0.6 + 0.2 * odd, 4.8 * (1 - ((x + 8) / (w * 1.25)) ** 2)));
    return [
        path(cap, inked(hair, 1.6, volume(4, 3, 0.35))),
        strands(gleams, { fill: lighter(hair, 0.26), opacity: 0.6 }),
        strands(shadows, { fill: darker(hair, 0.4), opacity: 0.7 }),
        look.temples && temples(who),
    ];
}

export const bun = ({ x0: x, hair }, y = -64, r = 11) => [
    ellipse(x, y, r, r * 0.95, { fill: hair, filter: volume(3, 3, 0.4) }),
    strands(
        [0, 1, 2, 3].map((i) => [[[x - r + 3, y + 5 - i * 4], [x, y - 1 - i * 3], [x + r - 3, y + 5 - i * 4]], 1.2]),
        { fill: lighter(hair, 0.25) },
    ),
];

/** Hair that hangs down behind, so long and so much wider than the head. */
export const loose = ({ hair, random }, length, wide = 0) => [
    path(
        smooth([
            [-30, -40], [-46 - wide, 0], [-50 - wide, 50], [-44 - wide, length], [-16, length + 8], [20, length + 6],
            [44 + wide, length - 4], [48 + wide, 46], [44 + wide, 0], [30, -40],
        ]),
        { fill: hair, filter: volume(6, 3, 0.3) },
    ),
    strands(
        Array.from({ length: 18 }, (_, i) => {
            const x = (i / 17 - 0.5) * 62 * 1.35;
            return [[[x * 0.8, -20], [x * 1.1 + random(-3, 3), length * 0.4], [x + random(-4, 4), length - 4]], 1.6];
        }),
        { fill: lighter(hair, 0.22), opacity: 0.8 },
    ),
];

/** A lady's locks before her ears. */
export const locks = ({ hair, w, at }) =>
    strands(
        [
            ...[0, 1].map((i) => [[at(-w + 2, -20, 4), at(-w - 2, 8, 0), at(-w + 1 + i * 2, 40 + i * 8, 2)], 4]),
            ...[0, 1].map((i) => [[at(w - 4, -20, 12), at(w - 2, 6, 10), at(w - 4 - i, 34 + i * 8, 10)], 4]),
        ],
        { fill: hair },
    );

export const hairdos = {
    bun(who) {
        const { x0, metal } = who;
        const hairpin = stroke([[x0 - 24, -62], [x0 + 24, -65]], 3, { colour: metal.light, ends: 0.6 });
        return { over: [hairCap(who), bun(who), hairpin] };
    },
    coronet: (who) => ({ over: [hairCap(who), bun(who, -62, 12), coronet(who)] }),
    loose: (who) => ({ behind: loose(who, who.look.mane ?? 70, who.look.wide), over: [hairCap(who)] }),
    wild(who) {
        const { look, x0, w, cloth, hair, random } = who;
        return {
            behind: strands(
                Array.from({ length: 60 }, (_, i) => {
                    const a = -2.1 + 4.2 * (i / 59);
                    const l = random(44, 62);
                    return [
                        [
                            [x0 + Math.sin(a) * 24, -24 - Math.cos(a) * 24],
                            [x0 + Math.sin(a) * 44, -26 - Math.cos(a) * 36],
                            [x0 + Math.sin(a) * l, -20 - Math.cos(a) * l * 0.8],
                        ],
                        9,
                    ];
                }),
                { fill: hair },
            ),
            over: [hairCap(who), look.band && band(who, -34, -26, w + 2, w + 2, cloth)],
        };
    },
    band(who) {
        const { look, xf, w, cloth } = who;
        return {
            behind: loose(who, look.mane ?? 40),
            over: [
                hairCap(who),
                bun(who, -62, 10),
                band(who, -33, -25, w + 2.5, w + 2.5, linear([lighter(cloth, 0.2), darker(cloth, 0.2)])),
                gem(who, xf, -24, 3.4),
            ],
        };
    },
    lady(who) {
        const { look, x0, xf, hair } = who;
        return {
            behind: loose(who, look.mane ?? 92),
            over: [
                hairCap(who),
                bun(who, -70, 17),
                ellipse(x0 - 20, -58, 12, 10, { fill: hair, filter: volume(3, 3, 0.4) }),
                ellipse(x0 + 21, -59, 12, 10, { fill: hair, filter: volume(3, 3, 0.4) }),
                pin(who, -1, -60),
                pin(who, 1, -62),
                flower(x0 - 15, -50, 9, look.flower ?? '#e0526a'),
                gem(who, xf, -31, 2.4),
            ],
        };
    },
    loops(who) {
        const { look, x0, hair } = who;
        return {
            behind: loose(who, look.mane ?? 92),
            over: [
                [-1, 1].map((d) =>
                    path(
                        `M${x0 + d * 4} -54C${x0 + d * 6} -104 ${x0 + d * 44} -108 ${x0 + d * 40} -76C${x0 + d * 38} -60 ${x0 + d * 24} -54 ${x0 + d * 20} -52`,
                        { fill: 'none', stroke: hair, strokeWidth: 9, strokeLinecap: 'round' },
                    ),
                ),
                hairCap(who),
                coronet(who),
                pin(who, -1, -58, 20),
                pin(who, 1, -60, 20),
                flower(x0 + 18, -50, 8, look.flower ?? '#f6c2d0'),
            ],
        };
    },
    buns(who) {
        const { look, x0, cloth, hair } = who;
        return {
            behind: loose(who, look.mane ?? 70),
            over: [
                [-1, 1].map((d) => [
                    ellipse(x0 + d * 27, -60, 14, 13, { fill: hair, filter: volume(3, 3, 0.4) }),
                    path(`M${x0 + d * 16} -50q${d * 14} 8 ${d * 26} -4`, { fill: 'none', stroke: cloth, strokeWidth: 4 }),
                ]),
                hairCap(who),
                flower(x0 - 26, -48, 7, look.flower ?? '#e0526a'),
            ],
        };
    },
    ponytail(who) {
        const { x0, xf, w, cloth, hair } = who;
        return {
            behind: path(
                smooth([
                    [x0 - 6, -72], [x0 - 40, -78], [x0 - 66, -40], [x0 - 64, 20], [x0 - 78, 60], [x0 - 46, 36],
                    [x0 - 40, -20], [x0 - 18, -50],
                ]),
                inked(hair, 1, volume(5, 4, 0.4)),
            ),
            over: [
                hairCap(who),
                bun(who, -62, 10),
                coronet(who),
                band(who, -32, -26, w + 2, w + 2, linear([lighter(cloth, 0.3), darker(cloth, 0.2)])),
                gem(who, xf, -25, 3),
            ],
        };
    },
};
