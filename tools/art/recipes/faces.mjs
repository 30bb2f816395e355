// Emoticons of the chat: a warrior's round face, put together from eyes, brows, a mouth and what is added.

import { icon } from '../lib/icons.mjs';
import { circle, ellipse, group, linear, mirrored, path, picture, radial, rect } from '../lib/svg.mjs';
import { text } from '../lib/text.mjs';

const ink = '#40200c';
const stroke = { fill: 'none', stroke: ink, strokeWidth: 5, strokeLinecap: 'round', strokeLinejoin: 'round' };

// In a box of 100; what stands on both sides is drawn for the right side.
const eyes = {
    dots: () => mirrored(50, ellipse(66, 52, 5.5, 7.5, { fill: ink })),
    happy: () => mirrored(50, path('M57 55C60 45 73 45 76 55', stroke)),
    shut: () => mirrored(50, path('M57 51C60 59 73 59 76 51', stroke)),
    tight: () => mirrored(50, path('M75 45L60 52L75 59', stroke)),
    wide: () =>
        mirrored(50, [circle(67, 51, 11, { fill: '#fff', stroke: ink, strokeWidth: 3 }), circle(67, 52, 4.5, { fill: ink })]),
    up: () => mirrored(50, [circle(67, 51, 11, { fill: '#fff', stroke: ink, strokeWidth: 3 }), circle(68, 45, 5, { fill: ink })]),
    wink: () => [ellipse(34, 52, 5.5, 7.5, { fill: ink }), path('M57 53C60 46 73 46 76 53', stroke)],
    love: () => mirrored(50, icon('hearts', 67, 51, 26, { fill: '#e0281c' })),
    stars: () => mirrored(50, icon('round-star', 67, 51, 28, { fill: '#fff', outline: '#b3540c', outlineWidth: 2 })),
    coins: () =>
        mirrored(50, [
            circle(67, 51, 11.5, { fill: '#ffe27a', stroke: '#8a4d08', strokeWidth: 3 }),
            rect(63.5, 47.5, 7, 7, { fill: '#8a4d08' }),
        ]),
    crosses: () => mirrored(50, path('M60 45L74 59M74 45L60 59', stroke)),
    shades: () => [
        path('M20 45H80', { ...stroke, strokeWidth: 5 }),
        mirrored(50, path('M53 45H80C80 62 56 66 53 45Z', { fill: '#14100e', stroke: '#000', strokeWidth: 2 })),
        path('M26 49L33 57', { stroke: '#fff', strokeWidth: 2.5, opacity: 0.6 }),
    ],
};
const brows = {
    angry: () => mirrored(50, path('M56 44L76 35', stroke)),
    sad: () => mirrored(50, path('M57 35L75 41', stroke)),
    high: () => mirrored(50, path('M57 35C62 29 71 29 76 34', stroke)),
    one: () => [path('M24 42L42 42', stroke), path('M57 35C62 28 71 28 76 33', stroke)],
};
const mouths = {
    smile: () => path('M34 69C42 80 58 80 66 69', stroke),
    grin: () => [
        path('M30 66H70C70 90 30 90 30 66Z', { fill: '#7d1410', stroke: ink, strokeWidth: 4, strokeLinejoin: 'round' }),
        path('M33 68H67V73C56 75 44 75 33 73Z', { fill: '#fff' }),
    ],
    teeth: () => [
        rect(32, 67, 36, 14, { rx: 5, fill: '#fff', stroke: ink, strokeWidth: 4 }),
        path('M41 68V80M50 68V80M59 68V80M33 74H67', { stroke: ink, strokeWidth: 2 }),
    ],
    round: () => ellipse(50, 76, 8, 10, { fill: '#7d1410', stroke: ink, strokeWidth: 4 }),
    flat: () => path('M36 74H64', stroke),
    frown: () => path('M35 79C42 69 58 69 65 79', stroke),
    wail: () =>
        path('M32 84C34 64 66 64 68 84C58 79 42 79 32 84Z', {
            fill: '#7d1410',
            stroke: ink,
            strokeWidth: 4,
            strokeLinejoin: 'round',
        }),
    wave: () => path('M32 75C37 68 42 68 46 75C50 82 55 82 59 75C62 70 66 70 69 73', stroke),
    kiss: () => path('M46 68C56 68 56 75 49 75C57 75 57 83 46 83', stroke),
    tongue: () => [
        path('M32 68C42 76 58 76 68 68', stroke),
        path('M48 74H64C65 92 48 92 48 74Z', { fill: '#f0685c', stroke: ink, strokeWidth: 3.5 }),
    ],
    side: () => path('M40 76C50 78 60 75 66 69', stroke),
};
const extras = {
    tears: () =>
        mirrored(50, path('M67 60C60 76 60 88 67 88C74 88 74 76 67 60Z', { fill: '#7ecbf5', stroke: '#1e5c8a', strokeWidth: 2 })),
    sweat: () => path('M82 28C74 42 76 50 83 50C90 50 91 42 82 28Z', { fill: '#9ed9f7', stroke: '#1e5c8a', strokeWidth: 2.5 }),
    blush: () => mirrored(50, ellipse(76, 65, 8, 5, { fill: '#f0533c', opacity: 0.55 })),
    sleep: () => text('Zz', 80, 22, 34, { fill: '#fff', outline: '#23405e', outlineWidth: 3 }),
    anger: () => icon('mark-cross', 80, 25, 24, { fill: '#e0281c', outline: '#fff', outlineWidth: 2, turn: 20 }),
    question: () => text('?', 84, 24, 44, { fill: '#fff', outline: '#23405e', outlineWidth: 3 }),
    shock: () => text('!', 84, 24, 44, { fill: '#ffe27a', outline: '#8a1a10', outlineWidth: 3 }),
    heart: () => icon('hearts', 82, 72, 30, { fill: '#e0281c', outline: '#fff', outlineWidth: 2 }),
    cup: () => icon('beer-stein', 80, 74, 40, { fill: '#ffd766', outline: '#3a1c08', outlineWidth: 2.5 }),
    thumb: () => icon('thumb-up', 80, 72, 42, { fill: '#ffd766', outline: '#3a1c08', outlineWidth: 2.5 }),
    fist: () => icon('fist', 80, 74, 40, { fill: '#ffd766', outline: '#3a1c08', outlineWidth: 2.5 }),
    hand: () => icon('hand', 82, 70, 40, { fill: '#ffd766', outline: '#3a1c08', outlineWidth: 2.5 }),
    rose: () => icon('rose', 80, 70, 46, { fill: '#f0284a', outline: '#3a0612', outlineWidth: 2.5 }),
    bigHeart: () => icon('hearts', 50, 78, 56, { fill: '#f0281c', outline: '#fff', outlineWidth: 3 }),
    steam: () => mirrored(50, icon('steam-blast', 88, 24, 30, { fill: '#fff', outline: '#5a2a20', outlineWidth: 2 })),
    horns: () =>
        mirrored(
            50,
            path('M64 24C74 22 80 14 80 3C92 16 90 32 78 38Z', { fill: '#c4301c', stroke: '#3a0b06', strokeWidth: 2.5 }),
        ),
    fire: () => icon('small-fire', 50, 17, 46, { fill: linear(['#ffe27a', '#e0281c']), outline: '#5a0b06', outlineWidth: 2 }),
    crown: () => icon('crown', 50, 20, 46, { fill: linear(['#fff4bd', '#dba02b']), outline: '#3a1c08', outlineWidth: 2.5 }),
};

const skins = {
    usual: ['#ffe79a', '#fdc04a', '#d9812a'],
    red: ['#ffb39a', '#ee5a3c', '#a3200f'],
    pale: ['#f4f6ea', '#c6d5c0', '#87a08c'],
    dusk: ['#d9b2f0', '#9a5cc4', '#55267c'],
    cold: ['#dcf1fb', '#8fc4e6', '#4a82b0'],
};

export function face({ size = 58, look = 'dots', brow, mouth = 'smile', extra = [], skin = 'usual' }) {
    return picture(
        size,
        size,
        group(
            [
                circle(50, 15, 11, { fill: '#1d120d' }),
                rect(40, 20, 20, 7, { rx: 3, fill: '#c4301c', stroke: '#3a0b06', strokeWidth: 2 }),
                circle(50, 58, 40, { fill: '#3a1c08' }),
                circle(50, 58, 37, { fill: radial(skins[skin], { cx: 0.4, cy: 0.3, r: 0.8 }) }),
                path('M14 49C20 18 80 18 86 49C74 33 62 30 50 30C38 30 26 33 14 49Z', { fill: '#1d120d' }),
                eyes[look](),
                brow && brows[brow](),
                mouths[mouth](),
                [extra].flat().map((name) => extras[name]()),
            ],
            { transform: `scale(${size / 100})` },
        ),
    );
}
