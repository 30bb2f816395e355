// Hats, caps and cloths. Each says what hangs behind the head and what lies over it.

import { darker, lighter } from '../../lib/palette.mjs';
import { circle, ellipse, linear, path } from '../../lib/svg.mjs';
import { smooth, strands, stroke } from '../heroes-brush.mjs';
import { bun, hairCap, loose } from './hair.mjs';
import { band, dome, gem, streamer, tie, woven } from './ornaments.mjs';
import { inked, shine, volume } from './sitter.mjs';

export const hats = {
    // a cloth wound round the head, again and again
    turban(who) {
        const { w, cloth, at } = who;
        return {
            behind: tie(who),
            over: [
                dome(who, -20, w + 7, 50, woven(cloth, 0.3, 0.4, 40)),
                [[-26, -50, 12], [-14, -60, 11], [-50, -22, 13], [-36, -34, 14], [-20, -24, 13]].map(([left, right, wide], i) =>
                    path(
                        streamer(
                            [
                                at(-w - 5, left, 0),
                                at(-18, (left * 2 + right) / 3 - 3, 32),
                                at(16, (left + right * 2) / 3 - 2, 32),
                                at(w + 3, right, 4),
                            ],
                            [wide * 0.7, wide, wide, wide * 0.7],
                        ),
                        inked(linear([lighter(cloth, 0.32 - i * 0.03), darker(cloth, 0.12)], 80), 1, volume(2, 3, 0.3)),
                    ),
                ),
            ],
        };
    },
    // a cap of black gauze; with a plume's colour between two feathers
    gauze(who) {
        const { look, x0, xf, w, cloth, metal } = who;
        return {
            behind:
                look.plume &&
                [-1, 1].map((d) => {
                    const line = [[x0 + d * 30, -42], [x0 + d * 50, -68], [x0 + d * 74, -86]];
                    return [
                        stroke(line, 13, { press: 0.6, ends: 0.3 }),
                        stroke(line, 10, { colour: look.plume, press: 0.6, ends: 0.3 }),
                        stroke(line, 1.6, { colour: '#fff0d0' }),
                    ];
                }),
            over: [
                hairCap(who),
                path(
                    `M${x0 - 35} -34C${x0 - 38} -58 ${x0 - 30} -78 ${x0 - 16} -82C${x0 - 2} -86 ${x0 + 16} -84 ${x0 + 26} -76C${x0 + 36} -66 ${x0 + 40} -52 ${x0 + 38} -36C${x0 + 14} -28 ${x0 - 12} -27 ${x0 - 35} -34Z`,
                    inked(linear(['#4a4650', '#1c1a20', '#0c0a0e'], 30), 1.4, volume(5, 4, 0.4)),
                ),
                band(who, -39, -28, w + 2, w + 3, linear([lighter(cloth, 0.3), darker(cloth, 0.2)]), 6),
                path(
                    `M${xf - 11} -38C${xf - 12} -54 ${xf - 5} -58 ${xf} -66C${xf + 5} -58 ${xf + 12} -54 ${xf + 11} -38Z`,
                    inked(shine(metal), 1.1, volume(1.5, 3, 0.8)),
                ),
                gem(who, xf, -46, 3.2, look.jewel),
            ],
        };
    },
    scarf(who) {
        const { x0, w, cloth } = who;
        return {
            behind: tie(who),
            over: [
                dome(who, -24, w + 4, 42, woven(cloth, 0.35, 0.35, 40)),
                bun(who, -68, 8),
                band(who, -32, -21, w + 4, w + 4.5, linear([lighter(cloth, 0.25), darker(cloth, 0.15)])),
                strands(
                    [-26, -12, 4, 18].map((x) => [[[x0 + x, -30], [x0 + x * 0.8, -46], [x0 + x * 0.3, -62]], 1.6]),
                    { fill: darker(cloth, 0.5), opacity: 0.6 },
                ),
            ],
        };
    },
    official(who) {
        const { look, x0, xf, w, cloth, metal } = who;
        return {
            over: [
                hairCap(who),
                path(
                    `M${x0 - 32} -36C${x0 - 36} -54 ${x0 - 30} -62 ${x0 - 22} -62L${x0 - 16} -92C${x0 - 4} -98 ${x0 + 12} -96 ${x0 + 20} -90L${x0 + 25} -60C${x0 + 34} -58 ${x0 + 38} -50 ${x0 + 36} -38C${x0 + 14} -30 ${x0 - 12} -29 ${x0 - 32} -36Z`,
                    inked(woven(cloth, 0.25, 0.5), 1.4, volume(4, 4, 0.3)),
                ),
                stroke([[x0 - 22, -62], [x0 + 2, -56], [x0 + 25, -60]], 2.2, { ends: 0.7 }),
                path(`M${xf - 10} -62L${xf - 7} -88H${xf + 7}L${xf + 10} -62Z`, inked(shine(metal), 1)),
                gem(who, xf, -72, 3.4, look.jewel ?? '#2f9a72'),
                band(who, -37, -30, w + 1.5, w + 2, shine(metal, 10), 5),
            ],
        };
    },
    silk(who) {
        const { x0, xf, w, cloth } = who;
        return {
            behind: tie(who),
            over: [
                hairCap(who),
                path(
                    `M${x0 - 34} -34C${x0 - 44} -62 ${x0 - 36} -94 ${x0 - 6} -98C${x0 + 26} -100 ${x0 + 42} -70 ${x0 + 37} -36C${x0 + 14} -28 ${x0 - 12} -27 ${x0 - 34} -34Z`,
                    inked(woven(cloth, 0.45, 0.4), 1.5, volume(5, 4, 0.2)),
                ),
                strands(
                    [-26, -15, -3, 10, 22, 32].map((x) => [[[x0 + x, -36], [x0 + x * 1.15, -64], [x0 + x * 0.6, -95]], 2.6]),
                    { fill: darker(cloth, 0.55), opacity: 0.7 },
                ),
                band(who, -39, -29, w + 2, w + 2.5, linear([lighter(cloth, 0.3), darker(cloth, 0.3)]), 6),
                gem(who, xf, -30, 3.6, '#3aa27a'),
            ],
        };
    },
    scholar(who) {
        const { x0, w, cloth } = who;
        return {
            behind: tie(who),
            over: [
                hairCap(who),
                path(
                    `M${x0 - 31} -38L${x0 - 26} -74C${x0 - 12} -84 ${x0 + 16} -84 ${x0 + 28} -76L${x0 + 35} -40C${x0 + 12} -32 ${x0 - 12} -31 ${x0 - 31} -38Z`,
                    inked(woven(cloth, 0.3, 0.45), 1.4, volume(4, 4, 0.2)),
                ),
                stroke([[x0 - 25, -70], [x0 + 2, -62], [x0 + 28, -72]], 2, { opacity: 0.7 }),
                band(who, -40, -32, w + 1, w + 2, linear([lighter(cloth, 0.25), darker(cloth, 0.25)]), 5),
            ],
        };
    },
    mian(who) {
        const { x0, xf, w, metal } = who;
        return {
            over: [
                hairCap(who),
                path(
                    `M${x0 - 26} -38L${x0 - 24} -72H${x0 + 27}L${x0 + 30} -40C${x0 + 12} -32 ${x0 - 10} -31 ${x0 - 26} -38Z`,
                    inked(linear(['#3d322c', '#120d0c']), 1.3),
                ),
                band(who, -41, -32, w + 1, w + 2, shine(metal, 10), 5, volume(1.5, 3, 0.8)),
                gem(who, xf, -44, 4),
                path(`M${x0 - 50} -70L${x0 + 56} -70L${x0 + 50} -84L${x0 - 42} -84Z`, {
                    fill: linear(['#4a3b31', '#181110']),
                    stroke: metal.mid,
                    strokeWidth: 2.4,
                }),
                Array.from({ length: 9 }, (_, i) => {
                    const x = x0 - 44 + i * 12.2;
                    return [0, 1, 2, 3].map((k) =>
                        circle(x, -64 + k * 7, 1.9, inked(['#f6f1df', '#d6322c', '#5ab991', '#ffd766'][(k + i) % 4], 0.4)),
                    );
                }),
            ],
        };
    },
    fur(who) {
        const { look, w, cloth, at, random } = who;
        return {
            behind: loose(who, 54),
            over: [
                dome(who, -26, w + 4, 40, woven(cloth, 0.3, 0.4, 90)),
                strands(
                    Array.from({ length: 60 }, () => {
                        const a = random(-1.5, 1.5);
                        const [x, y] = at((w + 5) * Math.sin(a), -32 + 5 * Math.cos(a) + random(-6, 4), (w + 4) * Math.cos(a));
                        return [[[x, y - 5], [x + random(-3, 3), y + 2], [x + random(-5, 5), y + 9]], 5];
                    }),
                    { fill: look.furColour ?? '#e7d9bd' },
                ),
                strands(
                    Array.from({ length: 40 }, () => {
                        const a = random(-1.5, 1.5);
                        const [x, y] = at((w + 5) * Math.sin(a), -30 + 5 * Math.cos(a) + random(-6, 4), (w + 4) * Math.cos(a));
                        return [[[x, y - 4], [x + random(-2, 2), y + 5]], 1.4];
                    }),
                    { fill: '#6d5336', opacity: 0.8 },
                ),
            ],
        };
    },
    hood(who) {
        const { cloth } = who;
        return {
            behind: path(smooth([[-34, -50], [-56, 0], [-54, 60], [54, 60], [54, 0], [36, -50]]), { fill: darker(cloth, 0.6) }),
            over: [
                path(
                    `${smooth([
                        [-4, -74], [-38, -58], [-56, -10], [-60, 64], [-30, 78], [-38, 40], [-40, 0], [-30, -34],
                        [0, -50], [32, -36], [40, 0], [38, 40], [32, 78], [62, 62], [56, -10], [38, -60],
                    ])}`,
                    inked(woven(cloth, 0.25, 0.45), 1.5, volume(6, 5, 0.1)),
                ),
                strands(
                    [[[-30, -52], [-48, -6], [-48, 50]], [[30, -52], [48, -6], [48, 48]]].map((p) => [p, 2.6]),
                    { fill: darker(cloth, 0.6), opacity: 0.7 },
                ),
            ],
        };
    },
    straw(who) {
        const { x0 } = who;
        return {
            over: [
                hairCap(who),
                path(
                    `M${x0 - 84} -30C${x0 - 40} -48 ${x0 - 22} -82 ${x0} -84C${x0 + 22} -82 ${x0 + 40} -48 ${x0 + 84} -30C${x0 + 40} -16 ${x0 - 40} -16 ${x0 - 84} -30Z`,
                    inked(linear(['#f0d48c', '#cfa04e', '#8a5f2a']), 1.5, volume(5, 4, 0.2)),
                ),
                strands(
                    Array.from({ length: 23 }, (_, i) => {
                        const t = i / 11 - 1;
                        return [[[x0, -82], [x0 + t * 34, -50], [x0 + t * 78, -27 + (1 - t * t) * 6]], 1.5];
                    }),
                    { fill: '#6f4a1f', opacity: 0.7 },
                ),
                stroke([[x0 - 70, -29], [x0, -18], [x0 + 70, -29]], 1.4, { colour: '#6f4a1f' }),
            ],
        };
    },
    broad(who) {
        const { x0, w, cloth, metal } = who;
        return {
            over: [
                hairCap(who),
                path(
                    `M${x0 - 30} -38C${x0 - 30} -80 ${x0 + 30} -80 ${x0 + 34} -38Z`,
                    inked(woven(cloth, 0.3, 0.4), 1.4, volume(4, 4, 0.2)),
                ),
                ellipse(x0 + 2, -36, 66, 10, inked(linear([lighter(cloth, 0.25), darker(cloth, 0.3)]))),
                band(who, -48, -40, w - 3, w, shine(metal, 10), 3),
            ],
        };
    },
    cap(who) {
        const { w, cloth } = who;
        return {
            over: [
                hairCap(who),
                dome(who, -28, w + 2, 38, woven(cloth, 0.3, 0.4)),
                band(who, -36, -27, w + 2, w + 3, linear([lighter(cloth, 0.5), cloth])),
            ],
        };
    },
};
