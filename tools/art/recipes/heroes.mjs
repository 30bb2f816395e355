// People from head to foot. One drawing serves as portrait, half-length and full body; only the framing differs.
//
// Below the head (its middle at 0, 0): shoulders at y 84, belt at 216, feet at 566.

import { darker, gold, kingdoms, lighter, mix, qualities } from '../lib/palette.mjs';
import { rays } from '../lib/ornament.mjs';
import { mottled } from '../lib/surface.mjs';
import {
    blur,
    circle,
    clip,
    element,
    ellipse,
    filter,
    group,
    linear,
    path,
    picture,
    placed,
    radial,
    rect,
} from '../lib/svg.mjs';
import { held, weapon } from './equipment-weapons.mjs';
import { arrow, cloth, cuts, edge, metalOf, shine, stances, weaves } from './heroes-armour.mjs';
import { chance, ink, ribbon, round, smooth, strands, stroke } from './heroes-brush.mjs';
import { icon } from '../lib/icons.mjs';
import { lightFigure } from './figure-light.mjs';
import { head, ribbonLike, skinOf } from './heroes-heads.mjs';
import { cutting } from './land-pixels.mjs';

function hand(x, y, skin, { turn = 0, flip = false } = {}) {
    const [light, mid, dark] = skin;
    return placed(
        x,
        y,
        [
            path(
                smooth([
                    [-10, -9],
                    [0, -13],
                    [11, -9],
                    [13, 3],
                    [8, 13],
                    [-5, 14],
                    [-12, 6],
                ]),
                { fill: linear([light, mid, mix(mid, dark, 0.5)], 40), stroke: mix(dark, ink, 0.5), strokeWidth: 1.5 },
            ),
            strands(
                [-5, 0, 5].map((k) => [
                    [
                        [-9, k],
                        [0, k - 1.4],
                        [10, k],
                    ],
                    1.4,
                ]),
                { fill: mix(dark, ink, 0.3) },
            ),
        ],
        { turn, flip },
    );
}

/** The drawing in its own units. */
function figure(look) {
    const { woman, kingdom = 0, dress = 'armour', weave = 'plates', weapon: arm, item, seed = 1, big = 1 } = look;
    const family = look.kingdom === -1 ? null : kingdoms[kingdom];
    const colour = look.colour ?? mix(family?.mid ?? '#6d5a48', '#3a2a24', 0.22);
    const trim = look.trimColour ?? gold.mid;
    const metal = look.armourColour ? metalOf(look.armourColour) : metalOf(mix(colour, '#8b8f96', 0.35));
    const skin = skinOf(look);
    const random = chance(seed * 13 + 5);
    const armed = dress === 'armour' || dress === 'light';
    const bare = dress === 'bare';
    const gown = dress === 'robe' || dress === 'dress';
    const cut = armed ? look.cut : undefined;
    const W = (woman ? 60 : 80) * big,
        waist = (woman ? 38 : 54) * big * (look.fat ? 1.18 : 1),
        hips = (woman ? 56 : 62) * big;
    const folds = (list, tint = colour, opacity = 0.6) =>
        strands(
            list.map(([a, b, c, w = 4]) => [[a, b, c], w]),
            { fill: darker(tint, 0.62), opacity },
        );

    const cloakColour = look.cloak;
    const cloak = cloakColour && [
        path(
            smooth([
                [-W * 0.8, 70],
                [-W - 26, 130],
                [-W - 50, 300],
                [-W - 62, 500],
                [-40, 536],
                [50, 524],
                [W + 66, 508],
                [W + 46, 300],
                [W + 24, 130],
                [W * 0.8, 70],
            ]),
            { fill: cloth(cloakColour, 20), ...edge, filter: round(12, { shade: 0.5, light: 0.2 }) },
        ),
        folds(
            [-1, 1].flatMap((d) =>
                [0, 1, 2, 3].map((i) => [
                    [d * (W - 4 + i * 4), 130],
                    [d * (W + 8 + i * 9), 300],
                    [d * (W - 10 + i * 18), 510],
                    9,
                ]),
            ),
            cloakColour,
            0.5,
        ),
        path(
            ribbon(
                [
                    [-W - 62, 500],
                    [-40, 536],
                    [50, 524],
                    [W + 66, 508],
                ],
                [7, 8, 8, 7],
            ),
            { fill: trim, opacity: 0.85 },
        ),
    ];

    const trousers = look.trousers ?? darker(colour, 0.55),
        boots = look.boots ?? '#2e2320';
    const legs =
        !gown &&
        [-1, 1].map((d) => [
            path(
                ribbon(
                    [
                        [d * 26, 240],
                        [d * 40, 360],
                        [d * 44, 470],
                    ],
                    [58 * big, 54 * big, 40],
                ),
                { fill: cloth(trousers, 0), ...edge, filter: round(8) },
            ),
            path(
                smooth([
                    [d * 44 - 23, 430],
                    [d * 44 + 23, 430],
                    [d * 46 + 19, 520],
                    [d * 58 + 16, 556],
                    [d * 58 + 12, 568],
                    [d * 44 - 24, 568],
                    [d * 44 - 19, 520],
                ]),
                { fill: cloth(boots, 0), ...edge, filter: round(7) },
            ),
            path(
                ribbon(
                    [
                        [d * 44 - 24, 436],
                        [d * 44, 442],
                        [d * 44 + 24, 436],
                    ],
                    [11, 11, 11],
                ),
                { fill: armed ? shine(gold) : cloth(trim), ...edge },
            ),
            armed &&
                path(
                    smooth([
                        [d * 44 - 15, 446],
                        [d * 44 + 15, 446],
                        [d * 45 + 12, 516],
                        [d * 45 - 12, 516],
                    ]),
                    { fill: shine(metal), ...edge, filter: round(4) },
                ),
        ]);

    const low = gown ? 552 : 420;
    const flare = gown ? (woman ? 96 : 88) : 84 * big;
    const skirtShape = smooth([
        [-waist, 212],
        [-hips - 6, 262],
        [-flare - 4, low - 60],
        [-flare - 14, low],
        [-flare * 0.4, low + 12],
        [flare * 0.4, low + 9],
        [flare + 14, low - 2],
        [flare + 2, low - 60],
        [hips + 6, 262],
        [waist, 212],
    ]);
    const under = look.under ?? lighter(colour, 0.75);
    const skirtColour = bare ? trousers : colour;
    const skirt = [
        gown &&
            [-1, 1].map((d) =>
                path(
                    smooth([
                        [d * 20 - 22, 548],
                        [d * 26 + 18, 548],
                        [d * 34 + 18, 566],
                        [d * 20 - 22, 568],
                    ]),
                    { fill: boots, ...edge },
                ),
            ),
        path(skirtShape, { fill: cloth(skirtColour, 15), ...edge, filter: round(13, { shade: 0.5, light: 0.2 }) }),
        gown && look.pattern && path(skirtShape, { fill: weaves.clouds(look.pattern), opacity: 0.45 }),
        folds(
            [-0.9, -0.6, -0.3, 0.25, 0.5, 0.85].map((t) => [
                [t * waist, 236],
                [t * (hips + 16), (low + 240) / 2],
                [t * (flare + 8), low - 4],
                8,
            ]),
            skirtColour,
            0.45,
        ),
        gown &&
            path(
                smooth([
                    [-11, 214],
                    [15, 214],
                    [25, 380],
                    [32, 552],
                    [-24, 556],
                    [-15, 380],
                ]),
                { fill: cloth(under), ...edge, filter: round(5) },
            ),
        path(
            ribbon(
                [
                    [-flare - 14, low],
                    [-flare * 0.4, low + 12],
                    [flare * 0.4, low + 9],
                    [flare + 14, low - 2],
                ],
                [9, 9, 9, 9],
            ),
            { fill: trim, stroke: ink, strokeWidth: 1 },
        ),
    ];

    const torsoShape = smooth([
        [-24, 62],
        [-W + 8, 78],
        [-W - 2, 108],
        [-W + 10, 160],
        [-waist, 218],
        [waist, 218],
        [W - 10, 160],
        [W + 2, 108],
        [W - 8, 78],
        [26, 62],
        [2, 72],
    ]);
    const neck = [
        path(
            smooth([
                [-22, 30],
                [-20, 58],
                [-36, 76],
                [4, 96],
                [42, 76],
                [23, 60],
                [18, 38],
            ]),
            { fill: linear([mix(skin[1], skin[2], 0.55), skin[1]]), stroke: mix(skin[2], ink, 0.4), strokeWidth: 1.4 },
        ),
        woman &&
            stroke(
                [
                    [-8, 74],
                    [2, 84],
                    [16, 74],
                ],
                1.2,
                { colour: skin[2] },
            ),
    ];
    const chestSkin = bare && [
        path(torsoShape, { fill: linear([skin[0], skin[1], mix(skin[1], skin[2], 0.6)], 30), ...edge, filter: round(11) }),
        strands(
            [
                [
                    [
                        [-4, 100],
                        [-30, 132],
                        [-58, 122],
                    ],
                    3.4,
                ],
                [
                    [
                        [8, 100],
                        [32, 132],
                        [58, 122],
                    ],
                    3.4,
                ],
                [
                    [
                        [2, 96],
                        [3, 150],
                        [2, 210],
                    ],
                    2.4,
                ],
                [
                    [
                        [-28, 152],
                        [0, 157],
                        [28, 152],
                    ],
                    1.8,
                ],
                [
                    [
                        [-28, 178],
                        [0, 183],
                        [28, 178],
                    ],
                    1.8,
                ],
            ],
            { fill: skin[2], opacity: 0.85 },
        ),
        look.scars &&
            strands(
                [
                    [
                        [
                            [-50, 96],
                            [-30, 116],
                            [-14, 146],
                        ],
                        4,
                    ],
                    [
                        [
                            [20, 110],
                            [40, 140],
                            [48, 168],
                        ],
                        4,
                    ],
                    [
                        [
                            [-34, 164],
                            [-12, 172],
                            [10, 168],
                        ],
                        3.4,
                    ],
                ],
                { fill: '#a3392b' },
            ),
    ];
    const lapel = (d, tint, width = 15) =>
        path(
            ribbon(
                [
                    [d * 27 + 2, 58],
                    [d * 22 + 2, 84],
                    [-d * 12, 150],
                    [-d * 20, 214],
                ],
                [width, width, width, width * 0.8],
            ),
            { fill: cloth(tint), ...edge },
        );
    const torso = [
        !bare &&
            path(torsoShape, {
                fill: cloth(armed ? darker(colour, 0.2) : colour, 30),
                ...edge,
                filter: round(12, { shade: 0.5, light: 0.22 }),
            }),
        !bare && !armed && look.pattern && path(torsoShape, { fill: weaves.clouds(look.pattern), opacity: 0.45 }),
        chestSkin,
        !bare &&
            !armed &&
            folds([
                [[-W + 16, 110], [-40, 150], [-waist + 10, 206], 6],
                [[W - 16, 110], [44, 150], [waist - 10, 206], 6],
                [[-30, 170], [-20, 190], [-14, 210], 4],
            ]),
        !bare && [
            path(
                smooth([
                    [-25, 58],
                    [2, 128],
                    [29, 58],
                    [4, 74],
                ]),
                { fill: cloth(under), stroke: ink, strokeWidth: 1 },
            ),
            lapel(1, woman ? under : trim),
            lapel(-1, woman ? trim : trim),
        ],
    ];

    const breast = armed && [
        path(
            smooth([
                [-50 * big, 92],
                [-62 * big, 130],
                [-waist - 3, 206],
                [waist + 3, 206],
                [62 * big, 130],
                [50 * big, 92],
                [26, 104],
                [0, 110],
                [-26, 104],
            ]),
            { fill: weaves[weave](metal), ...edge, filter: round(11, { shade: 0.62, light: 0.3 }) },
        ),
        [-1, 1].map((d) =>
            path(
                ribbon(
                    [
                        [d * 46 * big, 66],
                        [d * 42 * big, 96],
                    ],
                    [17, 17],
                ),
                { fill: cloth(trim), ...edge },
            ),
        ),
        path(
            ribbon(
                [
                    [-50 * big, 93],
                    [-24, 105],
                    [0, 110],
                    [24, 105],
                    [50 * big, 93],
                ],
                [8, 8, 8, 8, 8],
            ),
            { fill: shine(gold), ...edge },
        ),
        cut && cuts[cut]({ W, waist, hips, colour, trim, metal }),
        dress === 'armour' &&
            !cut &&
            look.mirror !== false &&
            [-1, 1].map((d) => [
                circle(d * 30 * big, 142, 19, { fill: shine(gold), ...edge }),
                circle(d * 30 * big, 142, 14.5, {
                    fill: radial([metal.bright, metal.light, metal.mid, metal.dark], { cx: 0.35, cy: 0.3, r: 0.8 }),
                    stroke: ink,
                    strokeWidth: 1,
                }),
            ]),
    ];
    const tassets =
        armed &&
        [-1, 1]
            .map((d) =>
                path(
                    smooth([
                        [d * 5, 226],
                        [d * (waist + 6), 226],
                        [d * (hips + 20), 300],
                        [d * (hips + 24), 366],
                        [d * 38, 384],
                        [d * 12, 366],
                    ]),
                    { fill: weaves[weave](metal), ...edge, filter: round(9, { shade: 0.6, light: 0.3 }) },
                ),
            )
            .concat(
                path(
                    smooth([
                        [-17, 228],
                        [19, 228],
                        [23, 340],
                        [2, 362],
                        [-20, 340],
                    ]),
                    { fill: cloth(look.cloak ?? colour), ...edge, filter: round(5) },
                ),
            );
    const belt = [
        path(
            ribbon(
                [
                    [-waist - 5, 213],
                    [0, 222],
                    [waist + 5, 213],
                ],
                [20, 21, 20],
            ),
            { fill: cloth(look.sash ?? (armed ? '#4a2a1c' : trim)), ...edge },
        ),
        armed
            ? [
                  circle(1, 221, 18, { fill: shine(gold), ...edge, filter: round(3) }),
                  icon('tiger-head', 1, 221, 27, { fill: '#5b3208' }),
              ]
            : [
                  path(
                      ribbon(
                          [
                              [4, 224],
                              [10, 290],
                              [2, 350],
                          ],
                          [10, 13, 12],
                      ),
                      { fill: cloth(look.sash ?? trim), ...edge },
                  ),
                  path(
                      ribbon(
                          [
                              [0, 224],
                              [-8, 280],
                              [-4, 326],
                          ],
                          [9, 12, 11],
                      ),
                      { fill: cloth(darker(look.sash ?? trim, 0.15)), ...edge },
                  ),
                  circle(2, 222, 8, { fill: radial(['#d9f5e4', '#4aa27c', '#1d5740']), ...edge }),
              ],
    ];

    // arms: the one on the left of the picture holds the weapon, the other rests on the belt or holds something before the chest
    const polearm = arm && !['sword', 'sabre', 'bow', 'torch', 'whip'].includes(arm);
    const stance = arm ? stances[look.stance]?.(W) : undefined;
    const grip = stance?.grip ?? (polearm ? [-W - 38, 236] : arm ? [-W - 30, 262] : gown ? [-30, 236] : [-W - 16, 290]);
    const elbowA = stance?.elbowA ?? (gown && !arm ? [-W - 12, 190] : [-W - 28, 178]);
    const rest = stance?.rest ?? (item ? [34, 178] : gown ? [26, 240] : [waist + 12, 232]);
    const elbowB = stance?.elbowB ?? [W + (item || gown ? 18 : 34), 182];
    const sleeve = look.sleeve ?? (bare ? null : armed ? darker(colour, 0.12) : colour);
    const armOf = (shoulder, elbow, wrist, side, gown) => {
        const wide = gown ? [44, 50, 64, 70] : [42 * big, 40 * big, 34 * big, 25];
        const mid = [elbow[0] * 0.5 + wrist[0] * 0.5, elbow[1] * 0.5 + wrist[1] * 0.5];
        const end = gown ? [wrist[0] + (elbow[0] - wrist[0]) * 0.2, wrist[1] + (elbow[1] - wrist[1]) * 0.2] : wrist;
        return [
            sleeve
                ? path(ribbonLike([[shoulder[0] - side * 8, shoulder[1] - 14], shoulder, elbow, mid, end], [26, ...wide]), {
                      fill: cloth(sleeve, side < 0 ? 10 : 40),
                      ...edge,
                      filter: round(9),
                  })
                : path(
                      ribbonLike(
                          [[shoulder[0] - side * 8, shoulder[1] - 14], shoulder, elbow, mid, wrist],
                          [26, 44 * big, 40 * big, 32 * big, 22],
                      ),
                      { fill: linear([skin[0], skin[1], mix(skin[1], skin[2], 0.5)], 20), ...edge, filter: round(9) },
                  ),
            gown && [
                path(
                    smooth([
                        [end[0] - side * 4, end[1] - 26],
                        [end[0] + side * 26, end[1] - 10],
                        [end[0] + side * 30, end[1] + 86],
                        [end[0] + side * 6, end[1] + 104],
                        [end[0] - side * 12, end[1] + 40],
                    ]),
                    { fill: cloth(sleeve, 20), ...edge, filter: round(8) },
                ),
                folds([[[end[0] + side * 8, end[1]], [end[0] + side * 14, end[1] + 40], [end[0] + side * 12, end[1] + 90], 6]]),
                path(
                    ribbon(
                        [
                            [end[0] - side * 12, end[1] + 36],
                            [end[0] - side * 2, end[1] + 84],
                            [end[0] + side * 6, end[1] + 104],
                        ],
                        [7, 8, 7],
                    ),
                    { fill: trim, stroke: ink, strokeWidth: 1 },
                ),
            ],
            !gown &&
                folds(
                    [[[elbow[0] - side * 12, elbow[1] - 16], elbow, [elbow[0] + side * 10, elbow[1] + 10], 4]],
                    sleeve ?? skin[2],
                    0.5,
                ),
            !gown &&
                path(
                    ribbon(
                        [
                            [elbow[0] * 0.4 + wrist[0] * 0.6, elbow[1] * 0.4 + wrist[1] * 0.6],
                            [elbow[0] * 0.1 + wrist[0] * 0.9, elbow[1] * 0.1 + wrist[1] * 0.9],
                        ],
                        [35 * big, 28],
                    ),
                    { fill: armed ? shine(metal) : cloth('#6a3a22'), ...edge, filter: round(4) },
                ),
        ];
    };
    const shoulders = (d) =>
        (armed && !woman) || look.pauldrons
            ? [
                  path(
                      smooth([
                          [d * (W - 34), 68],
                          [d * (W + 2), 66],
                          [d * (W + 26), 92],
                          [d * (W + 30), 138],
                          [d * (W - 2), 148],
                          [d * (W - 24), 110],
                      ]),
                      { fill: weaves[weave](metal), ...edge, filter: round(8, { shade: 0.6, light: 0.35 }) },
                  ),
                  path(
                      ribbon(
                          [
                              [d * (W + 31), 136],
                              [d * (W + 4), 148],
                              [d * (W - 18), 130],
                          ],
                          [7, 8, 6],
                      ),
                      { fill: shine(gold), ...edge },
                  ),
                  look.beasts && [
                      circle(d * (W + 5), 94, 20, { fill: shine(gold), ...edge, filter: round(3) }),
                      icon('lion', d * (W + 5), 94, 31, { fill: '#5b3208', flip: d < 0 }),
                  ],
              ]
            : null;
    const fur = look.fur2 && [
        strands(
            Array.from({ length: 190 }, () => {
                const t = random(-1, 1);
                const y = 70 + Math.abs(t) * 26 + random(-8, 14);
                const x = t * (W + 14);
                return [
                    [
                        [x, y - 9],
                        [x + random(-4, 4), y + 4],
                        [x + random(-8, 8), y + 24],
                    ],
                    12,
                ];
            }).filter(([p]) => Math.abs(p[0][0] - 3) > 22),
            { fill: look.fur2 },
        ),
        strands(
            Array.from({ length: 70 }, () => {
                const t = random(-1, 1);
                const y = 72 + Math.abs(t) * 26 + random(-8, 18);
                const x = t * (W + 14);
                return [
                    [
                        [x, y - 8],
                        [x + random(-5, 5), y + 12],
                    ],
                    2.4,
                ];
            }).filter(([p]) => Math.abs(p[0][0] - 3) > 22),
            { fill: look.spots ?? darker(look.fur2, 0.5), opacity: 0.8 },
        ),
    ];
    const scarf = look.scarf && [
        path(
            smooth([
                [-44, 54],
                [0, 78],
                [48, 54],
                [52, 74],
                [4, 104],
                [-48, 74],
            ]),
            { fill: cloth(look.scarf), ...edge, filter: round(5) },
        ),
        folds([[[-40, 66], [0, 88], [44, 66], 4]], look.scarf),
    ];

    const hip = !polearm && arm && !['bow', 'torch'].includes(arm);
    const weaponAt =
        arm &&
        placed(
            grip[0],
            grip[1],
            weapon(arm, {
                long: stance?.long ?? (polearm ? 330 : arm === 'bow' ? 300 : 190),
                back: stance?.back ?? 326,
                ...look.weaponLook,
                hilt: look.weaponLook?.hilt ?? '#5b2a1c',
            }),
            { turn: stance ? stance.turn : hip ? 186 : polearm ? -1.5 : arm === 'bow' ? 8 : -8, flip: arm === 'bow' },
        );
    const second =
        look.second && placed(waist + 16, 236, weapon(look.second, { long: 190, back: 200, ...look.weaponLook }), { turn: 160 });
    const h = head(look);
    const shift = 2;
    // Without shoulder plates the upper arm comes out from behind the chest: the arm is drawn behind it, and its lower part again in front.
    const isHalfBare = cut === 'robe' || cut === 'strap'; // one shoulder has no plates
    const armA = armOf([-W + 10, 96], elbowA, grip, -1, gown),
        armB = armOf([W - 10, 96], elbowB, rest, 1, gown || cut === 'robe');
    const setIn = !(armed && !woman);
    const forearm = clip(rect(-400, 166, 800, 600));
    const inFront = (arm, isSetIn = setIn) => (isSetIn ? group(arm, { clipPath: forearm }) : arm);

    // of the chin, the arms and the belt
    const castShadows = group(
        [
            ellipse(13, 70, 42, 34),
            ellipse(-W + 4, 150, 15, 60),
            ellipse(waist + 2, 160, 20, 62),
            armed && ellipse(4, 240, waist + 8, 12),
        ].filter(Boolean),
        { fill: '#1a0c12', opacity: 0.5, filter: blur(9), clipPath: clip(path(torsoShape + (armed ? skirtShape : ''))) },
    );

    return [
        cloak,
        placed(shift, 0, h.behind, { scale: 1 }),
        look.onBack &&
            placed(
                W * 0.4,
                120,
                look.onBack === 'quiver'
                    ? [
                          rect(-14, -80, 28, 120, { rx: 6, fill: cloth('#7a3f22'), ...edge }),
                          [-8, 0, 8].map((x) => [
                              rect(x - 1.5, -118, 3, 50, { fill: '#d8c08a' }),
                              path(`M${x} -122l-6 10v18l6 -8l6 8v-18z`, { fill: '#e8e2d2', stroke: ink, strokeWidth: 0.9 }),
                          ]),
                      ]
                    : weapon(look.onBack, { long: 190 }),
                { turn: look.onBack === 'quiver' ? 24 : 205 },
            ),
        legs,
        second,
        skirt,
        setIn && [weaponAt, armA],
        (setIn || isHalfBare) && armB,
        neck,
        torso,
        tassets,
        breast,
        belt,
        castShadows,
        inFront(armB, setIn || isHalfBare),
        !isHalfBare && shoulders(1),
        look.stance === 'archer' && placed(...rest, arrow(), { turn: -52 }),
        item && held[item] && placed(item === 'zither' ? 0 : rest[0] + 2, item === 'zither' ? 206 : rest[1] - 8, held[item]()),
        hand(...rest, skin, { turn: item ? -10 : 40 }),
        !setIn && weaponAt,
        inFront(armA),
        shoulders(-1),
        look.stance === 'across' && hand(...rest, skin, { turn: 40 }),
        (arm || !gown) && hand(...grip, skin, { turn: arm ? 10 : 60 }),
        gown && !arm && hand(grip[0], grip[1], skin, { turn: -20 }),
        fur,
        scarf,
        group(h.front, { transform: `translate(${shift} 0)` }),
    ];
}

/** The figure seen through a window of w x h, its head at (x, y). */
export function framed(look, w, h, x, y, scale, turn = 0) {
    const [left, top] = [Math.max(0, Math.ceil(280 * scale - x)), Math.max(0, Math.ceil(270 * scale - y))];
    const margin = {
        left,
        top,
        right: Math.max(0, Math.ceil(290 * scale - (w - x))),
        bottom: Math.max(0, Math.ceil(690 * scale - (h - y))),
    };
    const who = placed(x + left, y + top, figure(look), { scale, turn });
    return cutting(0, 0, w, h, margin, who, (data, wide, high) =>
        lightFigure(data, wide, high, { x: x + left, y: y + top, scale, seed: look.seed }),
    );
}

/** The light of a portrait: rich colours, and a bright rim on the side away from the sun. */
export const stageLight = (colour, rich = 1.18) =>
    filter(
        [
            element('feColorMatrix', { in: 'SourceGraphic', type: 'saturate', values: rich, result: 'rich' }),
            element(
                'feComponentTransfer',
                { in: 'rich', result: 'clear' },
                ['feFuncR', 'feFuncG', 'feFuncB'].map((name) => element(name, { type: 'gamma', amplitude: 1.1, exponent: 1.26 })),
            ),
            element('feOffset', { in: 'SourceAlpha', dx: -2.4, dy: 1.2, result: 'moved' }),
            element('feGaussianBlur', { in: 'moved', stdDeviation: 0.7, result: 'inner' }),
            element('feFlood', { floodColor: mix(colour, '#fff2cc', 0.55), floodOpacity: 0.85 }),
            element('feComposite', { in2: 'SourceAlpha', operator: 'in' }),
            element('feComposite', { in2: 'inner', operator: 'out', result: 'rim' }),
            element(
                'feMerge',
                {},
                ['clear', 'rim'].map((name) => element('feMergeNode', { in: name })),
            ),
        ],
        0,
    );

const rankOf = ({ ground, stars = 3 }) => ({ bright: ground?.light, ...(ground ?? qualities[[1, 1, 1, 2, 4, 5][stars]]) });

const rankLight = (w, h, { seed = 1, stars }, rank) => [
    rect(0, 0, w, h, {
        fill: radial([mix(rank.light, '#c9b48c', 0.4), mix(rank.mid, '#4d3a2c', 0.5), mix(rank.deep, '#140a08', 0.3)], {
            cx: 0.4,
            cy: 0.32,
            r: 0.85,
        }),
    }),
    mottled((l) => rect(0, 0, w, h, l), '#fff4d8', { size: 42, seed, opacity: 0.35 }),
    rect(0, 0, w, h, {
        fill: radial(
            [
                [0, mix(rank.bright, '#fff4d8', 0.4), 0.75],
                [0.45, rank.light, 0.3],
                [0.7, '#0c0605', 0.1],
                [1, '#0c0605', 0.75],
            ],
            { cx: 0.56, cy: 0.36, r: 0.78 },
        ),
    }),
    stars === 5 && rays(w * 0.46, h * 0.42, h * 0.95, { count: 14, colour: rank.bright, opacity: 0.3 }),
];

const rankFrame = (w, h, rank) => [
    rect(1, 1, w - 2, h - 2, { fill: 'none', stroke: '#120a08', strokeWidth: 2 }),
    rect(2.8, 2.8, w - 5.6, h - 5.6, { fill: 'none', stroke: rank.light, strokeWidth: 1.4, opacity: 0.75 }),
];

/** A portrait of 96 x 96 on a `ground` in the colour of the hero's rank; `away` looks to the other side. */
export function portrait(look) {
    const rank = rankOf(look);
    const s = look.size ?? 96;
    const tall =
        {
            pheasant: 8,
            feathers: 9,
            helmet: 7,
            laced: 8,
            gauze: 6,
            turban: 2,
            winged: 7,
            mian: 5,
            silk: 5,
            official: 5,
            beast: 3,
            loops: 7,
            straw: 2,
            coronet: 6,
            lady: 3,
            bun: 3,
            ponytail: 5,
        }[look.hat] ?? 0;
    // only the tip of a plume would be seen
    const near = { ...look, near: true, plume: look.hat === 'gauze' ? look.plume : undefined };
    const nod = [-5, 4, -3, 6, 2, -6, 5][(look.seed ?? 1) % 7]; // nobody sits for a passport here
    const seen = framed(near, s, s, (46 * s) / 96, ((47 + tall * 0.9) * s) / 96, ((0.66 - tall * 0.009) * s) / 96, nod);
    const inLight = group(seen, { filter: stageLight(rank.bright) });
    const who = look.away ? group(inLight, { transform: `translate(${s} 0) scale(-1 1)` }) : inLight;
    return picture(s, s, [rankLight(s, s, look, rank), who, rankFrame(s, s, rank)]);
}

/** The same ground without anybody: a card on which the game puts the half-length. */
export function heroCard({ stars, w = 156, h = 170 }) {
    const rank = rankOf({ stars });
    return picture(w, h, [rankLight(w, h, { stars }, rank), rankFrame(w, h, rank)]);
}

/** From the head to the belt, cut straight below. */
export function halfLength(look) {
    const scale = 1.02 / Math.max(1, (look.big ?? 1) - 0.06);
    return picture(336, 470, group(framed(look, 336, 470, 170, 158, scale), { filter: stageLight(gold.light) }));
}

/** From head to foot, for the hero's own page. */
export function fullBody(look) {
    const who = group(framed(look, 270, 400, 140, 98, 0.505), { filter: stageLight(gold.light) });
    return picture(270, 400, [
        ellipse(140, 386, 84, 12, {
            fill: radial([
                [0, '#000', 0.5],
                [0.7, '#000', 0.3],
                [1, '#000', 0],
            ]),
        }),
        who,
    ]);
}

/** The same people in any frame: w x h with the head at (x, y). */
export const person = ({ w, h, x, y, scale, ...look }) =>
    picture(w, h, group(framed(look, w, h, x, y, scale), { filter: stageLight(gold.light) }));
