// Small painted things for buttons and tabs. Each is drawn in a box of 100 by 100 and must be known at 36 pixels: few large
// parts, light from the upper left in three tones, ink round them.

import { bronze, gold, jade } from '../lib/palette.mjs';
import { icon } from '../lib/icons.mjs';
import { circle, clip, element, ellipse, filter, group, linear, mirrored, path, picture, placed, rect, shadow, star } from '../lib/svg.mjs';

// What they are made of, from the light to the shade.
const steel = ['#f6fafc', '#b3c2cd', '#6a7b8a'];
const brass = [gold.bright, gold.light, '#c98a24'];
const copper = [bronze.bright, bronze.light, bronze.mid];
const timber = ['#d9a566', '#a8713a', '#6b4220'];
const red = ['#ff8a68', '#dc4128', '#96200f'];
const blue = ['#9fd0fa', '#4a8fd4', '#23508c'];
const green = [jade.bright, jade.light, jade.mid];
const paper = ['#fff8e0', '#f0dcae', '#c4a068'];
const white = ['#ffffff', '#e6ecf0', '#a3b4c2'];
const hide = ['#d08a50', '#93522a', '#5a2c12'];
const leaf = ['#c4f09a', '#6cb84c', '#2f7434'];
const skin = ['#ffdcb4', '#eeb280', '#b8744a'];
const glaze = ['#f0b078', '#b86a38', '#74381a'];
const straw = ['#fff0a0', '#f2c648', '#b8801c'];
const night = '#2a140c';

const ink = '#140905';
const inked = { stroke: ink, strokeWidth: 8, strokeLinejoin: 'round', strokeLinecap: 'round', 'paint-order': 'stroke' };

/** A material on a shape; `angle` is where its shade lies, 0 to the right, 90 below. */
const of = ([light, mid, dark], angle = 50) => ({
    fill: linear([[0, light], [0.3, light], [0.42, mid], [0.66, mid], [0.78, dark], [1, dark]], angle),
    ...inked,
});
const drawn = (d, colour = ink, strokeWidth = 4, look = {}) =>
    path(d, { fill: 'none', stroke: colour, strokeWidth, strokeLinecap: 'round', strokeLinejoin: 'round', ...look });
const gleam = (d, strokeWidth = 4) => drawn(d, '#fff', strokeWidth, { opacity: 0.8 });

// Upright round (0, 0), the point up.
const sword = () => [
    path('M0 -62L8 -50V22H-8V-50Z', { fill: steel[0], ...inked }),
    path('M0 -62L8 -50V22H0Z', { fill: steel[2] }),
    path('M-4 28H4V46H-4Z', of(red, 0)),
    path('M-17 19H17L14 29H-14Z', of(brass, 70)),
    circle(0, 50, 6, of(brass)),
];
const spear = (length) => [
    rect(-3.5, -14, 7, length, of(timber, 0)),
    path('M-4 -12L-11 10L-4 6L0 13L4 6L11 10L4 -12Z', of(red, 20)),
    path('M0 -60L13 -28L6 -20V-10H-6V-20L-13 -28Z', { fill: steel[0], ...inked }),
    path('M0 -60L13 -28L6 -20V-10H0Z', { fill: steel[2] }),
];
const arrow = () => [
    rect(-3, -34, 6, 76, of(timber, 0)),
    path('M0 -58L12 -34L0 -39L-12 -34Z', of(steel, 0)),
    path('M-4 24L-13 34V54L0 44L13 54V34L4 24Z', of(red, 20)),
];
const bust = (coat) => [
    path('M6 97C6 76 20 66 42 66C64 66 78 76 78 97Z', of(coat, 30)),
    path('M22 36H62V56C62 68 52 74 42 74C32 74 22 68 22 56Z', of(skin, 20)),
    drawn('M34 53V57M50 53V57', ink, 6),
];
const warrior = () => [
    bust(blue),
    path('M16 44C16 22 28 14 42 14C56 14 68 22 68 44V60L58 58V46H26V58L16 60Z', of(steel, 20)),
    path('M42 16C36 8 40 0 48 -2C52 4 50 12 42 16Z', of(red, 20)),
];
const villager = () => [bust(hide), path('M42 10C54 24 72 34 82 42C66 52 18 52 2 42C12 34 30 24 42 10Z', of(straw, 20))];
const hammer = () => [
    rect(-5, -14, 10, 66, { rx: 3, ...of(timber, 0) }),
    rect(-26, -36, 52, 26, { rx: 5, ...of(steel, 70) }),
];
const anvil = () => path('M4 44H74C86 44 92 41 97 36V56C86 64 74 66 66 69V78H80V95H20V78H36V69C20 66 6 60 4 44Z', of(['#d3dde4', '#8795a1', '#4a5661'], 60));
const crest = 'M50 4L92 16V50C88 74 70 90 50 97C30 90 12 74 8 50V16Z';
const cog = (r, teeth, material) => {
    const corners = Array.from({ length: teeth * 4 }, (_, i) => {
        const turn = ((i - 1.5 + [0.22, 0, 0, -0.22][i % 4]) / teeth) * (Math.PI / 2);
        const far = i % 4 === 1 || i % 4 === 2 ? r : r * 0.76;
        return `${(far * Math.sin(turn)).toFixed(1)} ${(-far * Math.cos(turn)).toFixed(1)}`;
    });
    return [
        path(`M${corners.join('L')}Z`, of(material)),
        circle(0, 0, r * 0.54, { fill: 'none', stroke: material[2], strokeWidth: r * 0.09 }),
        circle(0, 0, r * 0.3, { fill: night, stroke: ink, strokeWidth: 4 }),
    ];
};

const things = {
    helmet: () => [
        path('M50 12C56 -6 84 -4 94 14C101 28 98 46 92 56C88 38 76 26 56 24Z', of(white, 30)),
        path('M26 58H74V88H26Z', { fill: night, ...inked }),
        mirrored(50, path('M12 58C10 74 14 88 24 96L40 98C34 86 33 72 36 60Z', of(copper, 20))),
        path('M12 56C12 30 28 15 50 14C72 15 88 30 88 56Z', of(steel, 20)),
        drawn('M50 16V48M32 22C27 30 25 40 25 50M68 22C73 30 75 40 75 50', '#4c5b68', 3),
        path('M7 53C22 44 78 44 93 53V68C78 59 22 59 7 68Z', of(brass, 20)),
        circle(50, 54, 6, of(red)),
        path('M44 16L50 1L56 16Z', of(brass, 0)),
    ],
    armour: () => [
        mirrored(50, [path('M24 66H50V90L14 97Z', of(copper, 30)), drawn('M38 70L33 92M19 82L50 77', '#6b4416', 3)]),
        path('M36 12C42 22 58 22 64 12L80 24C74 38 74 50 77 66H23C26 50 26 38 20 24Z', of(steel, 30)),
        drawn('M50 22V56', '#4c5b68', 3),
        circle(50, 40, 11, of(brass)),
        mirrored(50, [path('M36 9L25 26C21 36 19 42 15 52L1 43C0 22 12 9 36 9Z', of(copper, 40)), drawn('M6 29L22 36M14 17L28 23', '#6b4416', 3)]),
        rect(21, 58, 58, 11, { rx: 3, ...of(red, 20) }),
    ],
    jug: () => [
        drawn('M62 34C86 28 94 50 78 64', ink, 15),
        drawn('M62 34C86 28 94 50 78 64', glaze[1], 7),
        path('M38 30C40 46 16 52 16 74C16 90 30 96 48 96C66 96 80 90 80 74C80 52 56 46 58 30Z', of(glaze, 25)),
        path('M48 52L65 70L48 88L31 70Z', { fill: red[1], stroke: paper[0], strokeWidth: 5 }),
        path('M28 34L36 12C40 4 56 4 60 12L68 34C56 28 40 28 28 34Z', of(red, 25)),
        drawn('M36 24C43 21 53 21 60 24', brass[1], 5),
        gleam('M24 70C25 64 28 61 32 58', 5),
    ],
    stall: () => [
        rect(14, 36, 72, 56, { fill: night, ...inked }),
        rect(14, 36, 7, 56, { fill: timber[0] }),
        rect(79, 36, 7, 56, { fill: timber[2] }),
        circle(34, 62, 9, of(['#ffd49a', '#f08c3a', '#b4521a'])),
        circle(52, 60, 10, of(straw)),
        circle(69, 62, 9, of(white)),
        rect(8, 68, 84, 27, { rx: 3, ...of(timber, 80) }),
        drawn('M12 82H88', timber[2], 3),
        path('M20 8H80L97 38C97 52 80 52 79 42C79 52 60 52 60 42C60 52 40 52 40 42C40 52 21 52 21 42C20 52 3 52 3 38Z', { fill: paper[0], ...inked }),
        path('M20 8H32L21 42C20 52 3 52 3 38Z', { fill: red[1] }),
        path('M44 8H56L60 42C60 52 40 52 40 42Z', { fill: red[1] }),
        path('M68 8H80L97 38C97 52 80 52 79 42Z', { fill: red[2] }),
    ],
    scroll: () => [
        path('M20 18H74V86H20Z', of(paper, 20)),
        drawn('M32 34V70M44 34V62M56 34V70', '#8a5a34', 5),
        rect(10, 8, 74, 14, { rx: 7, ...of(red, 80) }),
        rect(10, 82, 74, 14, { rx: 7, ...of(red, 80) }),
        path('M96 14C74 20 56 40 48 68L55 73C78 68 96 46 96 14Z', of(white, 40)),
        drawn('M86 28C70 42 56 62 42 88', ink, 4),
    ],
    swords: () => [placed(50, 52, sword(), { turn: 45, scale: 0.94 }), placed(50, 52, sword(), { turn: -45, scale: 0.94 })],
    axe: () =>
        placed(
            42,
            54,
            [
                rect(-5, -48, 10, 104, { rx: 3, ...of(timber, 0) }),
                path('M-4 -36L-22 -25L-4 -14Z', of(steel, 60)),
                path('M-8 -40H10C20 -42 28 -50 33 -58C52 -38 52 -8 33 12C28 2 20 -8 10 -10H-8Z', of(steel, 60)),
                path('M33 -58C52 -38 52 -8 33 12C41 -10 41 -36 33 -58Z', { fill: '#fff' }),
                rect(-7, -4, 14, 10, of(red, 0)),
                rect(-6, 44, 12, 12, { rx: 3, ...of(brass, 0) }),
            ],
            { turn: 32 },
        ),
    flag: () => [
        placed(
            78,
            56,
            [
                path('M2 -42C-14 -52 -26 -32 -44 -42C-54 -47 -64 -46 -74 -40L-62 -20L-74 4C-62 0 -54 2 -44 6C-28 12 -14 -8 2 4Z', of(red, 40)),
                circle(-30, -18, 11, { fill: brass[1], stroke: '#6c1408', strokeWidth: 4 }),
                rect(-2, -46, 8, 94, of(timber, 0)),
                path('M2 -62L11 -45H-7Z', of(brass, 0)),
            ],
            { turn: 12, scale: 0.88 },
        ),
    ],
    cog: () => placed(50, 50, [cog(48, 8, steel), circle(0, 0, 17, { fill: 'none', stroke: brass[1], strokeWidth: 6 })]),
    cogs: () => [placed(66, 64, cog(35, 8, copper)), placed(30, 30, cog(30, 8, steel))],
    map: () => [
        path('M8 14L36 8L66 16L93 8V84L66 92L36 84L8 92Z', { fill: paper[1], ...inked }),
        path('M8 62C24 54 32 70 46 66C62 62 62 50 93 56V84L66 92L36 84L8 92Z', { fill: blue[1] }),
        path('M14 50L28 24L37 38L44 28L56 50Z', { fill: green[2], stroke: '#1c4a36', strokeWidth: 3, strokeLinejoin: 'round' }),
        path('M28 24L37 38L32 50H22Z', { fill: green[1] }),
        path('M36 8L66 16V92L36 84Z', { fill: '#5a3410', opacity: 0.18 }),
        drawn('M70 24L84 38M84 24L70 38', red[1], 7),
        drawn('M64 46L60 54M54 62L46 74M40 78L30 78', '#6c1408', 5),
    ],
    spears: () => [
        placed(18, 68, spear(44), { turn: -14, scale: 0.9 }),
        placed(82, 62, spear(50), { turn: 14, scale: 0.9 }),
        placed(50, 60, spear(52), { scale: 1.05 }),
    ],
    treasure: () => [
        path('M14 48L20 14C34 4 66 4 80 14L86 48Z', of(red, 40)),
        path('M25 46L29 20C40 13 60 13 71 20L75 46Z', { fill: night }),
        [[30, 44], [70, 44], [50, 38]].map(([x, y]) => circle(x, y, 14, of(brass))),
        path('M8 48H92L88 94H12Z', of(red, 30)),
        mirrored(50, path('M20 48H32L33 94H23Z', { fill: brass[1] })),
        path('M6 46H94V57H6Z', of(brass, 80)),
        rect(40, 50, 20, 22, { rx: 4, ...of(brass) }),
        circle(50, 60, 4, { fill: ink }),
    ],
    popper: () => [
        drawn('M48 46C46 30 56 26 50 8M58 54C72 56 74 42 92 46', ink, 13),
        drawn('M48 46C46 30 56 26 50 8', blue[0], 6),
        drawn('M58 54C72 56 74 42 92 46', green[1], 6),
        path('M34 38C46 42 58 54 64 68L8 94Z', of(brass, 40)),
        path('M27 52L48 76L36 81L20 65Z', { fill: red[1] }),
        path('M34 38C46 42 58 54 64 68C52 66 38 52 34 38Z', { fill: night, stroke: ink, strokeWidth: 3 }),
        [[74, 24, white], [26, 20, straw], [84, 70, straw], [92, 10, blue]].map(([x, y, material]) => circle(x, y, 7, of(material))),
    ],
    calendar: () => [
        rect(10, 16, 80, 78, { rx: 6, ...of(paper, 40) }),
        path('M10 38V22Q10 16 16 16H84Q90 16 90 22V38Z', of(red, 20)),
        [0, 1, 2].flatMap((row) =>
            [0, 1, 2, 3].map((column) =>
                rect(18 + column * 17, 46 + row * 15, 12, 10, { fill: row === 1 && column === 2 ? red[1] : '#b89460' }),
            ),
        ),
        [30, 70].map((x) => rect(x - 5, 6, 10, 20, { rx: 5, ...of(brass, 0) })),
    ],
    gift: () => [
        rect(14, 46, 72, 48, { rx: 3, ...of(straw, 25) }),
        rect(42, 46, 16, 48, { fill: red[1] }),
        path('M50 30C36 2 12 8 20 24C24 32 38 32 50 32C62 32 76 32 80 24C88 8 64 2 50 30Z', of(red, 30)),
        path('M46 27C36 12 24 14 28 22C32 27 40 27 46 27ZM54 27C64 12 76 14 72 22C68 27 60 27 54 27Z', { fill: '#6c1408' }),
        rect(8, 30, 84, 19, { rx: 3, ...of(straw, 25) }),
        rect(41, 30, 18, 19, { fill: red[0] }),
    ],
    bubble: () => [
        path('M50 10C78 10 96 24 96 42C96 60 78 72 54 73C52 84 42 92 30 95C36 88 38 80 37 72C16 68 4 57 4 42C4 24 22 10 50 10Z', of(paper, 50)),
        [28, 50, 72].map((x) => circle(x, 42, 6.5, { fill: '#8a5a34' })),
    ],
    // two people talking
    talk: () => [
        path('M58 34H86Q95 34 95 43V68Q95 77 86 77H84L88 94L68 77H52Z', of(blue, 40)),
        path('M14 8H66Q76 8 76 18V46Q76 56 66 56H40L20 74L24 56H14Q4 56 4 46V18Q4 8 14 8Z', of(paper, 40)),
        drawn('M18 24H62M18 39H50', '#8a5a34', 6),
    ],
    reels: () => [
        drawn('M86 58V30', ink, 14),
        drawn('M86 58V30', steel[1], 6),
        circle(87, 24, 9, of(red)),
        rect(6, 14, 74, 78, { rx: 8, ...of(copper, 30) }),
        rect(13, 32, 60, 36, { fill: ink }),
        [0, 1, 2].map((n) => [rect(16 + n * 19, 35, 16, 30, { fill: paper[0] }), circle(24 + n * 19, 50, 6, { fill: [red, straw, blue][n][1] })]),
        rect(22, 76, 42, 8, { rx: 3, fill: red[1] }),
    ],
    arm: () => [
        icon('biceps', 50, 50, 104, { fill: linear(skin, 60), outline: ink, outlineWidth: 4, raised: { size: 4, height: 5, shine: 0.2 } }),
    ],
    // what a blow leaves in the air
    spark: () => [
        icon('star-swirl', 50, 50, 112, { fill: linear(blue.slice(0, 2), 60), outline: ink, outlineWidth: 4 }),
        path('M50 25L58 42L77 44L63 56L67 75L50 65L33 75L37 56L23 44L42 42Z', of(brass, 50)),
    ],
    fan: () => [
        [-62, -37, -12, 13, 38].map((turn) =>
            placed(42, 72, path('M-5 -16C-17 -40 -14 -62 0 -70C14 -62 17 -40 5 -16Z', of(white, 10)), { turn: turn + 24 }),
        ),
        [-62, -37, -12, 13, 38].map((turn) => placed(42, 72, drawn('M0 -20V-52', '#7f94a6', 3), { turn: turn + 24 })),
        placed(42, 72, [path('M-15 -22C-8 -30 8 -30 15 -22L6 4H-6Z', of(blue, 20)), rect(-5, 0, 10, 30, { rx: 4, ...of(timber, 0) })], { turn: 12 }),
    ],
    drum: () => [
        path('M10 46C10 62 12 78 16 84C30 98 70 98 84 84C88 78 90 62 90 46Z', of(red, 15)),
        [24, 42, 60, 77].map((x) => circle(x, 66 + (x > 30 && x < 70 ? 5 : 1), 4, { fill: brass[1] })),
        ellipse(50, 46, 42, 17, of(brass, 20)),
        ellipse(50, 44, 35, 12.5, { fill: paper[0] }),
        [['M6 8L46 42', 46, 42], ['M94 8L56 40', 56, 40]].map(([stick, x, y]) => [drawn(stick, ink, 14), drawn(stick, timber[0], 6.5), circle(x, y, 6, of(white))]),
    ],
    arrows: () => [40, -40, 0].map((turn) => placed(50, 52, arrow(), { turn, scale: 0.86 })),
    sheaf: () => [
        path('M40 58L22 92H78L60 58Z', of(straw, 20)),
        drawn('M44 70L36 90M50 68V90M56 70L64 90', straw[2], 3.5),
        [-46, 46, -23, 23, 0].map((turn) =>
            placed(50, 64, path('M-3 0L-9 -28C-12 -42 -8 -56 0 -64C8 -56 12 -42 9 -28L3 0Z', of(straw, 10)), { turn }),
        ),
        [-46, 46, -23, 23, 0].map((turn) => placed(50, 64, drawn('M-6 -46L0 -40L6 -46M-7 -33L0 -27L7 -33', straw[2], 3.5), { turn })),
        rect(35, 56, 30, 13, { rx: 4, ...of(red, 20) }),
    ],
    chest: () => [
        path('M8 50C8 24 16 10 30 10H70C84 10 92 24 92 50Z', of(timber, 30)),
        path('M8 48H92L88 92H12Z', of(timber, 30)),
        mirrored(50, path('M18 48C18 26 22 14 30 10H41C33 16 30 28 30 48L32 92H22Z', { fill: brass[1], stroke: ink, strokeWidth: 3 })),
        path('M6 45H94V56H6Z', of(brass, 80)),
        rect(38, 42, 24, 27, { rx: 5, ...of(brass) }),
        circle(50, 54, 5, { fill: ink }),
        rect(47.5, 54, 5, 10, { fill: ink }),
    ],

    // what the sciences are about
    forge: () => [anvil(), placed(46, 26, sword(), { turn: 72, scale: 0.7 })],
    hammering: () => [
        anvil(),
        [[10, 26], [20, 10], [38, 4]].map(([x, y]) => circle(x, y, 5, of(brass))),
        placed(58, 24, hammer(), { turn: -120, scale: 0.86 }),
    ],
    mustering: () => [
        [10, 27, 62, 79, 94].map((x, n) => placed(x, 78, spear(40), { scale: 0.55 + (n % 2) * 0.06 })),
        rect(40, 6, 8, 92, of(timber, 0)),
        path('M48 12C62 4 74 18 96 10L86 28L96 46C74 52 62 38 48 46Z', of(blue, 40)),
        circle(67, 28, 7, { fill: brass[1] }),
    ],
    punch: () => [
        star(50, 50, 54, { points: 9, inner: 0.68 }, of(straw)),
        icon('fist', 50, 51, 62, { fill: linear(skin, 60), outline: ink, outlineWidth: 3 }),
    ],
    jerkin: () => [
        path('M26 8L38 5C40 24 60 24 62 5L74 8C72 26 76 36 86 42L80 95H20L14 42C24 36 28 26 26 8Z', of(hide, 30)),
        drawn('M50 24V92', '#4a220c', 4),
        drawn('M42 32L58 40M58 32L42 40M42 50L58 58M58 50L42 58', paper[1], 3.5),
        rect(17, 68, 66, 11, { fill: hide[2], stroke: ink, strokeWidth: 3 }),
        rect(42, 65, 16, 17, { rx: 3, ...of(brass) }),
        mirrored(50, [46, 58].map((y) => circle(27, y, 3.5, { fill: brass[1] }))),
    ],
    mail: () => [
        path('M30 9L40 6C44 18 56 18 60 6L70 9L97 32L84 52L75 45L80 94H20L25 45L16 52L3 32Z', of(steel, 30)),
        [28, 41, 54, 80].map((y) =>
            drawn(`M${y < 40 ? 17 : 28} ${y}${'q5.5 9 11 0'.repeat(y < 40 ? 6 : 4)}`, '#4c5b68', 3.5),
        ),
        drawn('M36 8C42 22 58 22 64 8', brass[1], 6),
        path('M23 62H77L78 73H22Z', { fill: hide[1], stroke: ink, strokeWidth: 3 }),
        rect(42, 59, 16, 17, { rx: 3, ...of(brass) }),
    ],
    shield: () => [
        path(crest, of(steel, 45)),
        path(crest, { fill: 'none', stroke: brass[1], strokeWidth: 9 }),
        [[28, 28], [72, 28], [50, 80]].map(([x, y]) => circle(x, y, 4, { fill: ink })),
        circle(50, 48, 15, of(brass)),
    ],
    deflected: () => [
        placed(26, 26, things.shield(), { scale: 0.74 }),
        placed(22, 22, arrow(), { turn: 135, scale: 0.62 }),
        star(46, 46, 17, { points: 7, inner: 0.5 }, of(straw)),
    ],
    clash: () => [star(50, 38, 38, { points: 9, inner: 0.55 }, of(straw)), ...things.swords()],
    // a mind that sees more than two eyes do
    mind: () => [
        path('M50 3C80 3 88 26 86 50C84 78 68 97 50 97C32 97 16 78 14 50C12 26 20 3 50 3Z', of(brass, 20)),
        drawn('M24 54C30 60 38 60 43 54M57 54C62 60 70 60 76 54M50 52V68M40 80C46 84 54 84 60 80', '#6c420a', 5),
        path('M26 30C38 12 62 12 74 30C62 46 38 46 26 30Z', { fill: white[0], stroke: ink, strokeWidth: 4 }),
        circle(50, 30, 9, { fill: blue[1], stroke: ink, strokeWidth: 3 }),
    ],
    tent: () => [
        path('M50 4H78L70 11L78 18H50Z', of(red, 20)),
        drawn('M50 6V24', ink, 10),
        drawn('M50 6V24', timber[0], 4),
        path('M14 50H86L92 95H8Z', of(['#f0dcae', '#d0ac70', '#94713c'], 20)),
        path('M50 50L66 95H34Z', { fill: night }),
        path('M50 20C60 34 78 44 97 50L93 62H7L3 50C22 44 40 34 50 20Z', of(paper, 20)),
        path('M3 50H97L93 62H7Z', { fill: red[1] }),
    ],
    mill: () => [
        path('M12 46H60V88H12Z', of(paper, 20)),
        path('M2 48L20 14H52L70 48Z', of(blue, 30)),
        rect(22, 60, 14, 28, { fill: night }),
        circle(68, 62, 26, { fill: 'none', stroke: ink, strokeWidth: 15 }),
        [0, 45, 90, 135].map((turn) => placed(68, 62, [drawn('M-30 0H30', ink, 11), drawn('M-30 0H30', timber[1], 5)], { turn })),
        circle(68, 62, 26, { fill: 'none', stroke: timber[0], strokeWidth: 7 }),
        circle(68, 62, 6, of(brass)),
        path('M2 84C14 76 22 92 34 84C46 76 54 92 66 84C78 76 86 92 98 84V98H2Z', of(blue, 90)),
    ],
    // ore on its way to the light
    cart: () => [
        [[28, 40, 14], [70, 40, 14], [50, 30, 17], [40, 44, 12], [60, 45, 12]].map(([x, y, r]) =>
            star(x, y, r, { points: 6, inner: 0.86, turn: x }, of(white)),
        ),
        path('M6 46H94L84 82H16Z', of(timber, 40)),
        drawn('M13 64H87', timber[2], 4),
        mirrored(50, path('M18 48H30L33 82H24Z', { fill: steel[2] })),
        path('M4 42H96V53H4Z', of(steel, 80)),
        [30, 70].map((x) => [circle(x, 85, 12, of(steel)), circle(x, 85, 4, { fill: ink })]),
    ],
    pick: () => [
        [[74, 80, 17], [50, 86, 12], [88, 62, 10]].map(([x, y, r]) => star(x, y, r, { points: 6, inner: 0.86, turn: x }, of(white))),
        placed(
            44,
            44,
            [rect(-5, -30, 10, 90, of(timber, 0)), path('M-50 -6C-34 -36 34 -36 50 -6C30 -22 -30 -22 -50 -6Z', of(steel, 80)), rect(-9, -32, 18, 15, of(brass))],
            { turn: 40 },
        ),
    ],
    scales: () => [
        [ink, brass[1]].map((colour, n) => [
            drawn('M50 12V84', colour, 15 - 7 * n),
            drawn('M16 24H84', colour, 14 - 7 * n),
            drawn('M18 26L6 56M18 26L32 56M82 26L68 56M82 26L94 56', colour, 8 - 5 * n),
        ]),
        circle(50, 12, 8, of(brass)),
        path('M28 95C28 84 40 82 50 82C60 82 72 84 72 95Z', of(brass, 20)),
        [19, 81].map((x) => [circle(x, 52, 8, of(white)), path(`M${x - 18} 56H${x + 18}C${x + 14} 74 ${x - 14} 74 ${x - 18} 56Z`, of(brass, 20))]),
    ],
    rice: () => [
        drawn('M46 34L88 4M56 38L97 16', ink, 12),
        drawn('M46 34L88 4M56 38L97 16', red[1], 5.5),
        path('M12 50C14 22 86 22 88 50Z', of(white, 30)),
        drawn('M32 40L38 37M48 34L54 36M62 43L68 40M44 45L50 44', white[2], 3.5),
        path('M5 48H95C94 74 78 88 66 90V96H34V90C22 88 6 74 5 48Z', of(['#ffffff', '#dbe8f2', '#93aec4'], 30)),
        drawn('M11 60C22 70 30 58 40 66C50 74 58 60 70 66C78 70 84 64 89 60', blue[2], 5),
    ],
    granary: () => [
        path('M16 44H72V90C62 97 26 97 16 90Z', of(paper, 10)),
        path('M34 60H54V94H34Z', { fill: timber[1], stroke: ink, strokeWidth: 4 }),
        path('M44 3L88 44C74 58 14 58 0 44Z', of(blue, 10)),
        drawn('M44 8L26 50M44 8L62 50', blue[2], 3.5),
        path('M66 96C56 80 66 68 72 64L70 54H88L86 64C94 68 104 82 94 96Z', of(straw, 30)),
        drawn('M72 65H86', red[1], 5),
    ],
    strongroom: () => [
        path('M10 95V42C10 -6 90 -6 90 42V95Z', of(timber, 20)),
        drawn('M30 14V94M70 14V94', timber[2], 4),
        drawn('M50 8V94', ink, 5),
        [30, 70].map((y) => [path(`M8 ${y}H92V${y + 12}H8Z`, of(steel, 80)), [18, 36, 64, 82].map((x) => circle(x, y + 6, 3, { fill: ink }))]),
        rect(36, 46, 28, 22, { rx: 4, ...of(brass) }),
        circle(50, 57, 5, { fill: ink }),
    ],
    'yin-yang': () => [
        circle(50, 50, 46, { fill: white[0], ...inked }),
        path('M50 4A46 46 0 0 1 50 96A23 23 0 0 1 50 50A23 23 0 0 0 50 4Z', { fill: '#2a3440' }),
        circle(50, 27, 7, { fill: '#2a3440' }),
        circle(50, 73, 7, { fill: white[0] }),
        circle(50, 50, 44, { fill: 'none', stroke: brass[1], strokeWidth: 6 }),
    ],
    target: () => [
        drawn('M24 60L12 96M76 60L88 96', ink, 14),
        drawn('M24 60L12 96M76 60L88 96', timber[1], 6),
        circle(50, 48, 42, of(white)),
        [[33, red[1]], [22, white[0]], [11, red[1]]].map(([r, fill]) => circle(50, 48, r, { fill })),
        placed(68, 30, arrow(), { turn: -135, scale: 0.62 }),
    ],
    herbs: () => [
        [-34, 34, 0].map((turn) =>
            placed(
                50,
                78,
                [
                    drawn('M0 16V-40', ink, 11),
                    drawn('M0 16V-40', jade.mid, 5),
                    path('M0 -78C16 -58 16 -38 0 -24C-16 -38 -16 -58 0 -78Z', of(leaf, 20)),
                    drawn('M0 -68V-30', jade.dark, 3),
                ],
                { turn },
            ),
        ),
        mirrored(50, path('M46 72C30 72 20 62 16 50C32 48 44 58 46 72Z', of(leaf, 50))),
        rect(38, 74, 24, 11, { rx: 4, ...of(red, 20) }),
    ],
    book: () => [
        path('M4 24H96V92H58L50 97L42 92H4Z', of(red, 40)),
        path('M50 22C38 8 20 10 10 15V82C22 77 40 77 50 89C60 77 78 77 90 82V15C80 10 62 8 50 22Z', of(paper, 20)),
        drawn('M50 24V86', '#8a5a34', 4),
        mirrored(50, drawn('M20 28C28 26 34 27 40 32M20 42C28 40 34 41 40 46M20 56C28 54 34 55 40 60', '#8a5a34', 4)),
    ],

    // what the town works at
    hall: () => [
        rect(18, 46, 64, 42, of(paper, 30)),
        [20, 42, 58, 80].map((x) => rect(x - 3.5, 48, 7, 40, { fill: red[2] })),
        rect(45, 60, 10, 28, { fill: night }),
        path('M2 46C18 42 26 28 30 14H70C74 28 82 42 98 46L92 56H8Z', of(blue, 30)),
        drawn('M42 20L38 50M58 20L62 50', blue[2], 3.5),
        rect(24, 8, 52, 9, { rx: 4, ...of(brass, 80) }),
        rect(8, 86, 84, 10, of(white, 80)),
    ],
    building: () => [placed(50, 50, cog(46, 8, copper)), placed(54, 46, hammer(), { turn: 45 })],
    levy: () => [
        group(icon('receive-money', 50, 46, 106, { fill: linear(skin, 60), outline: ink, outlineWidth: 4 }), { clipPath: clip(rect(-10, 52, 120, 60)) }),
        [[30, 34], [58, 14], [74, 42]].map(([x, y]) => [circle(x, y, 13, of(brass)), rect(x - 4, y - 4, 8, 8, { fill: '#6c420a' })]),
    ],
    soldier: () => [placed(84, 62, spear(60), { scale: 0.86 }), warrior()],
    soldiers: () => [placed(38, 2, warrior(), { scale: 0.78 }), placed(-4, 18, warrior(), { scale: 0.82 })],
    villagers: () => [placed(38, 2, villager(), { scale: 0.78 }), placed(-4, 18, villager(), { scale: 0.82 })],
    wreath: () => [icon('laurel-crown', 50, 50, 106, { fill: linear(brass, 60), outline: ink, outlineWidth: 4 })],
    gold: () =>
        [[50, 36], [26, 72], [74, 72]].map(([x, y]) =>
            placed(x, y, [
                ellipse(0, -6, 15, 12, of(brass, 30)),
                path('M-28 -14C-18 -10 -14 -4 -10 -2H10C14 -4 18 -10 28 -14C29 8 16 18 0 18C-16 18 -29 8 -28 -14Z', of(brass, 60)),
            ]),
        ),
    heart: () => [
        path('M50 93C10 62 0 42 7 25C15 5 40 8 50 26C60 8 85 5 93 25C100 42 90 62 50 93Z', of(red, 50)),
        gleam('M20 38C20 28 26 23 33 23', 7),
    ],
    swirl: () => [icon('magic-swirl', 50, 50, 110, { fill: linear(['#ffffff', jade.bright, jade.light], 60), outline: ink, outlineWidth: 2 })],
    camel: () => [
        icon('camel', 50, 50, 108, { fill: linear(['#f4cf94', '#d09a58', '#9a6430'], 60), outline: ink, outlineWidth: 4 }),
        path('M28 32H46V58H28Z', { fill: red[1], stroke: brass[1], strokeWidth: 4 }),
    ],
    letter: () => [
        rect(4, 18, 92, 66, { rx: 5, ...of(paper, 40) }),
        drawn('M6 80L40 50M94 80L60 50', '#a8834e', 4),
        drawn('M6 22L50 58L94 22', '#7a5430', 6),
        circle(50, 56, 13, of(red)),
    ],
    'opened-letter': () => [
        path('M4 42L50 8L96 42V92H4Z', of(paper, 40)),
        rect(16, 22, 68, 50, { fill: white[0], stroke: ink, strokeWidth: 3 }),
        drawn('M28 36H72M28 48H60', '#a8834e', 5),
        path('M4 42L50 68L96 42V87Q96 92 91 92H9Q4 92 4 87Z', of(paper, 40)),
    ],
    // what is called out in the streets
    herald: () => [
        path('M20 44H62V94L41 80L20 94Z', of(blue, 30)),
        path('M2 30H58C74 30 84 20 96 6V70C84 56 74 46 58 46H2Z', of(brass, 80)),
    ],

    // what armies do outside
    gate: () => [
        path('M4 40H30V96H4ZM70 40H96V96H70Z', of(white, 30)),
        path('M26 46H74V96H26Z', of(white, 30)),
        path('M34 96V70C34 52 66 52 66 70V96Z', { fill: night, stroke: ink, strokeWidth: 4 }),
        path('M66 66L78 72V98L66 96Z', of(red, 30)),
        path('M34 66L22 72V98L34 96Z', of(red, 30)),
        path('M4 42C16 38 24 28 26 14H74C76 28 84 38 96 42L90 50H10Z', of(blue, 30)),
        rect(22, 7, 56, 9, { rx: 4, ...of(brass, 80) }),
    ],
    horse: () => [icon('horse-head', 50, 50, 108, { fill: linear(['#e8b47c', '#b0703c', '#7a4420'], 60), outline: ink, outlineWidth: 4 })],
    surrender: () => [
        path('M24 12C40 4 56 22 94 12L82 26L94 36L80 44L92 58C60 64 40 50 24 60Z', of(white, 40)),
        rect(14, 8, 9, 90, of(timber, 0)),
    ],
    standard: () => [
        rect(45, 2, 9, 96, of(timber, 0)),
        path('M20 16H80V72L65 64L50 76L35 64L20 72Z', of(red, 30)),
        circle(50, 40, 13, { fill: brass[1], stroke: '#6c1408', strokeWidth: 4 }),
        rect(12, 10, 76, 9, { rx: 4, ...of(brass, 80) }),
    ],
    quill: () => [
        path('M96 4C66 10 44 32 36 66L44 72C74 66 94 40 96 4Z', of(white, 40)),
        drawn('M84 20C64 36 48 56 38 80', ink, 4),
        path('M14 70H58L66 96H6Z', of(blue, 30)),
        rect(18, 62, 36, 11, { rx: 4, ...of(brass, 80) }),
    ],
    spyglass: () =>
        placed(
            50,
            50,
            [
                rect(-52, -9, 34, 18, of(brass, 90)),
                rect(-22, -13, 36, 26, of(hide, 90)),
                rect(10, -18, 40, 36, { rx: 4, ...of(brass, 90) }),
                ellipse(50, 0, 7, 18, { fill: blue[0], stroke: ink, strokeWidth: 4 }),
            ],
            { turn: -35 },
        ),
    crown: () => [
        path('M10 82L4 26L30 48L50 12L70 48L96 26L90 82Z', of(brass, 40)),
        rect(8, 76, 84, 15, { rx: 4, ...of(brass, 20) }),
        [[50, 62, red], [28, 66, blue], [72, 66, blue]].map(([x, y, gem]) => circle(x, y, 7, of(gem))),
        [[4, 24], [50, 10], [96, 24]].map(([x, y]) => circle(x, y, 6, of(brass))),
    ],
    drop: () => [
        path('M50 3C62 28 84 44 84 64C84 84 68 97 50 97C32 97 16 84 16 64C16 44 38 28 50 3Z', of(['#ffffff', '#c4e2fc', '#74aee6'], 50)),
        gleam('M30 66C31 76 36 82 43 84', 7),
    ],
};

const dimmed = (light, pale) =>
    filter([
        element('feColorMatrix', { type: 'saturate', values: pale ? 0.1 : 1 }),
        element('feComponentTransfer', {}, ['R', 'G', 'B'].map((of) => element(`feFunc${of}`, { type: 'linear', slope: light }))),
    ]);

/** A thing centred on (x, y); `light` below 1 darkens it, and a `pale` one has lost its colours. */
export function thing(name, x, y, size, { light = 1, pale = false } = {}) {
    if (!things[name]) throw new Error(`there is no thing "${name}"`);
    const body = placed(x - size / 2, y - size / 2, things[name](), { scale: size / 100 });
    return group(group(body, { filter: light < 1 || pale ? dimmed(light, pale) : undefined }), {
        filter: shadow({ dy: 1, blur: 1, opacity: 0.6 }),
    });
}

/** A thing by itself. */
export const alone = ({ w, h = w, holds, size, ...look }) => picture(w, h, thing(holds, w / 2, h / 2, size, look));
