// Money, chests and bags.

import { grey, lacquer, qualities, silver } from '../lib/palette.mjs';
import { bagPicture, chestPicture, heapPicture, ingotPicture } from '../recipes/treasure.mjs';

const [white, blue, green, yellow, red, purple] = qualities;

export const pictures = [
    ['jin.webp', ingotPicture, { w: 40, h: 32 }],
    ['yin.webp', ingotPicture, { w: 40, h: 32, metal: silver }],
    ['icon_gem.png', ingotPicture, { w: 40, h: 32 }],
    ...[85, 115, 125, 135, 150, 165].map((h, i) => [`iron_${i + 1}.png`, heapPicture, { h: h - 6, level: i + 1 }]),

    ['active_gift_disable.jpg', chestPicture, { size: 96, colours: grey(white), ground: true, open: true, empty: true, quality: 93 }],
    ...Object.entries({ white, blue, green, yellow, red, purple }).map(([name, colours]) =>
        [`active_gift_${name}.jpg`, chestPicture, { size: 96, colours, ground: true, quality: 93 }]),
    ['onlinereward_close.png', chestPicture, { size: 78, colours: lacquer }],
    ['onlinereward_open1.png', chestPicture, { size: 78, colours: lacquer, open: true }],
    ['guide_close_box.png', chestPicture, { size: 260, colours: red }],
    ['guide_open_box.png', chestPicture, { size: 260, colours: red, open: true, lit: true, shine: true }],
    ['sys_rd.png', bagPicture, { size: 78, colours: red }],
];
