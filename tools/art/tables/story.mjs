// Scenes and people outside the heroes' list: battlefields, story, tutorial, kingdoms, events, merchants, advisers.

import { kingdoms } from '../lib/palette.mjs';
import { styles } from '../recipes/buildings-parts.mjs';
import { moves, person, portrait } from '../recipes/heroes.mjs';
import { fieldFromAbove } from '../recipes/land-fields.mjs';
import { place } from '../recipes/places.mjs';
import { bank, besideField, closedLids, edges, emptyThrone, gameName, gateLeaf, gateWall, hanging, kingdom, lesson, lineup, littleFlag, mapTable, merchant, provinces, reachingArm, scene, silk, standard, standing, tavern, tent, throneHall, troupe, windowCurtain } from '../recipes/story.mjs';
import { captains, heroes } from './heroes.mjs';

const day = ['#5f93b8', '#a4c6d2', '#f2e6c4'], dusk = ['#3c3a62', '#b86a5a', '#ffc27a'], dawn = ['#41608c', '#d89a86', '#ffe0a0'], night = ['#0c1630', '#1e3050', '#4a5f7c'];
const hills = (y, one, two, three) => [{ y: y + 4, tall: 150, size: 260, colour: one }, { y: y + 8, tall: 92, size: 170, colour: two }, { y: y + 14, tall: 44, size: 120, colour: three, fog: 0.45 }];
const field = (seed, y, sky, ridge, ground, more) => ({ seed, sky, ridge, field: { y, ...ground }, cloud: sky === dusk || sky === dawn ? '#ffd8b8' : undefined, ...more });
const calm = { quality: 82 };

// Battlefields: the troops stand below the horizon, so what is large stands there or at the edges. The game pitches the camps.
const grass = { far: '#a8b070', near: '#6f8444', patch: '#a89a5c' }, steppe = { far: '#d0b878', near: '#a07f48', patch: '#b89c5c' }, snow = { far: '#c0cadc', near: '#8294b4', patch: '#a4b0c4' }, ash = { far: '#8a6a58', near: '#4c3a34', patch: '#6c4638' };
const canvas = '#c8b48c';
const blue = '#3a6fc0', red = '#c8372a';
const pine = { kind: 'pine', leaf: 'dark' }, greens = ['#8ab04c', '#a4c05c', '#74a044'];
const wallOf = (stone, roof) => ({ ...styles[0], stone, roof });
const stronghold = wallOf('#8c6440', '#b8862c'), greyWall = wallOf('#94988c', '#4c5458'), blackWall = wallOf('#645450', '#342c30'), snowWall = wallOf('#a8a8b0', '#e8ecf0'), goldWall = wallOf('#c0a47c', '#586c54');
const road = (aside, bend, far = -450, colour) => ['tracks', 480, 660, 1, { to: [aside, far], bend, colour }];
const row = (places, what, size, look) => places.map((x, i) => [what, x, 216 + (i % 2) * 10, size, look]);
const silverMine = { light: { sun: '#ffe8b8', blades: '#3a3020', mist: '#ece4d8' }, land: field(41, 196, ['#5c7c9c', '#a8bcc8', '#f4e4c4'], [{ y: 200, tall: 184, size: 110, colour: '#8c94a0' }, { y: 208, tall: 120, size: 80, colour: '#7c7c80' }], { far: '#b8aa90', near: '#7c6c54', patch: '#948c80' }), things: [['cliff', 70, 224, 2.2, { h: 74, colour: '#8c8888' }], ['cliff', 890, 226, 2.3, { h: 78, colour: '#8c8888' }], ['silver', 250, 240, 1.5], ['silver', 480, 230, 1.2], ['silver', 720, 242, 1.6], ['hut', 380, 226, 1.2], ['watch', 610, 224, 1.2], ['smoke', 384, 196, 0.6, { colour: '#8c8880' }], road(0, 60, -420), ['turf', 0, 232, 1, { seed: 11, h: 400, leaf: '#86784c', stone: '#b4b0ac' }], ['rock', 22, 640, 2.2, { colour: '#94908c' }], ['rock', 944, 640, 2, { colour: '#94908c' }]] };
const battlefields = {
    'bg_0.webp': { light: {}, land: field(2, 190, day, hills(186, '#8ba4ac', '#7d9678', '#5f7e4c'), grass), things: [['tracks', 470, 660, 1, { to: [285, -462], bend: -60 }], ['turf', 0, 200, 1, { seed: 3, flower: '#f2dc7a' }], ['town', 760, 196, 0.8], ['grove', 120, 214, 1.2], ['grove', 880, 220, 1.2, { kind: 'pine', leaf: 'dark' }], ['flags', 330, 204, 0.7], ['smoke', 905, 186, 0.9, { colour: '#6c6a68' }]] },
    'bg_1.webp': { light: { sun: '#ffd890', blades: '#3c2c18', shade: '#2c1a2c', mist: '#ffd8a8' }, land: field(5, 190, dusk, hills(186, '#8a6a78', '#7c5a54', '#5f4a38'), steppe, { sun: { x: 660, y: 128, size: 22, colour: '#ffd890' } }), things: [['tracks', 500, 660, 1, { to: [-170, -456], bend: 70 }], ['turf', 0, 200, 1, { seed: 4, leaf: '#94803c', arrows: 3 }], ['camp', 170, 206, 0.9, { colour: canvas }], ['camp', 830, 206, 0.9, { colour: canvas }], ['watch', 330, 202, 0.8], ['smoke', 60, 190, 1, { colour: '#3c3038' }], ['smoke', 905, 190, 0.9, { way: -1, colour: '#3c3038' }], ['granary', 26, 600, 1.8]] },
    'bg_2.webp': { light: { sun: '#dce8f8', blades: false, scrub: '#8090a8', shade: '#3c5474', mist: '#e8f0fa' }, land: field(9, 190, ['#8fa9bf', '#c6d4dc', '#eef2f2'], hills(186, '#aebcc8', '#9aa8b2', '#84929a'), snow), things: [['tracks', 450, 660, 1, { to: [110, -460], bend: 50, colour: '#5a6c84' }], ['turf', 0, 200, 1, { seed: 5, leaf: '#8c9484', stone: '#a8b0b8' }], ['grove', 130, 214, 1.2, { kind: 'pine', leaf: 'snow' }], ['grove', 820, 216, 1.3, { kind: 'pine', leaf: 'snow' }], ['walls', 560, 198, 0.9, { style: styles[0] }], ['smoke', 470, 186, 0.9, { colour: '#6c7480' }], ['grove', 18, 624, 2, { kind: 'pine', leaf: 'snow' }]], weather: 'snow' },
    'bg_3.webp': { light: { sun: '#ff9a4a', blades: '#0a1210', shade: '#060a14', mist: '#5c6c8c', strong: 0.8 }, land: field(13, 190, night, hills(186, '#2a3c58', '#22324a', '#1a2836'), { far: '#4c5c5c', near: '#2c3a38', patch: '#4a4a3c' }, { sun: { x: 250, y: 74, size: 24, colour: '#fff4d0' }, cloud: '#44587c', stars: 1, cover: 0.4 }), things: [['tracks', 490, 660, 1, { to: [240, -454], bend: -50, colour: '#10141c' }], ['turf', 0, 200, 1, { seed: 6, leaf: '#2c3c30', stone: '#4c545c', arrows: 4 }], ['camp', 740, 206, 1, { colour: canvas }], ['burning', 150, 206, 1.2], ['fire', 470, 204, 0.6], ['smoke', 150, 180, 1.1, { colour: '#5a5660' }], ['fire', 66, 480, 1.1], ['fire', 894, 480, 1.1]] },
    'bg_4.webp': { light: { sun: '#fff0c0', blades: '#2c4a2c' }, land: field(47, 190, ['#7fa8b8', '#bcd4d4', '#f6ecd0'], hills(180, '#93aeb0', '#7f9c88', '#62825a'), { far: '#a4b878', near: '#6c8a48', patch: '#b0a870' }), things: [['stream', 480, 186, 1], ['ship', 250, 210, 0.9], ['ship', 640, 204, 0.7], ['boats', 800, 212, 0.8], ['tracks', 480, 660, 1, { to: [-120, -430], bend: 50 }], ['turf', 0, 226, 1, { seed: 12, h: 400, flower: '#f4f0ff' }], ['willows', 110, 236, 1.2], ['willows', 880, 238, 1.1], ['willows', 946, 640, 1.9]] },
    'bg_5.webp': { light: { sun: '#ffe8b0', blades: '#4a3a20', mist: '#f4e2c0' }, land: field(53, 190, ['#6f9ab8', '#b8ccd0', '#f4e4c0'], [{ y: 194, tall: 178, size: 120, colour: '#b08c68' }, { y: 200, tall: 120, size: 90, colour: '#9a7450' }], { far: '#c8ac78', near: '#94784a', patch: '#a88858' }), things: [['cityWall', 480, 208, 0.62, { style: { ...styles[0], stone: '#b09a7c', roof: '#5c5248' }, long: 620, gap: 155 }], ['cliff', 70, 222, 1.7, { h: 66, colour: '#a87c54' }], ['cliff', 890, 224, 1.8, { h: 62, colour: '#a87c54' }], ['tracks', 480, 660, 1, { to: [0, -452], bend: 30 }], ['turf', 0, 216, 1, { seed: 13, leaf: '#8c7c44', stone: '#a89480' }], ['flags', 330, 224, 0.7], ['rock', 30, 622, 1.5, { colour: '#a08468' }]] },
    'bg_6.webp': { light: { sun: '#ffe09a', blades: '#5a4420', mist: '#fbe8c8' }, land: field(59, 190, ['#7f9ab0', '#c8ccc0', '#ffe8c0'], hills(186, '#a89a94', '#b08a5c', '#a87c3c'), { far: '#c8b070', near: '#8f7c40', patch: '#b8883c' }), things: [['tracks', 460, 660, 1, { to: [200, -456], bend: 60 }], ['turf', 0, 200, 1, { seed: 14, leaf: '#a08a3c', flower: '#e87a3c' }], ...[40, 150, 250, 720, 830, 930].map((x, i) => ['grove', x, 206 + (i % 2) * 8, 1.1, { leaf: i % 3 === 1 ? 'green' : 'gold' }]), ['pagoda', 340, 214, 0.8, { style: styles[1] }], ['grove', 8, 640, 2.1, { leaf: 'gold' }], ['grove', 958, 640, 2.1, { leaf: 'gold' }]] },
    'bg_7.webp': { light: { sun: '#f4ffc0', blades: '#14381c', mist: '#e4f4dc' }, land: field(67, 190, ['#5c9aa8', '#a8d0c4', '#eef4cc'], [{ y: 190, tall: 180, size: 150, colour: '#7ca894' }, { y: 196, tall: 110, size: 100, colour: '#558a5c' }, { y: 204, tall: 50, size: 80, colour: '#3f7440', fog: 0.45 }], { far: '#94b45c', near: '#4c7c34', patch: '#8a8a48' }), things: [['tracks', 500, 660, 1, { to: [-200, -456], bend: -50 }], ['turf', 0, 200, 1, { seed: 15, leaf: '#3c7a34', flower: '#ff7aa0' }], ...[50, 140, 236, 700, 800, 910].map((x, i) => ['grove', x, 208 + (i % 2) * 8, 1.2, { kind: i % 3 ? 'palm' : 'round', leaf: 'jungle' }]), ['watch', 610, 212, 0.9, { colour: '#a8843c' }], ['hut', 380, 208, 0.9], ['grove', 10, 640, 2.1, { kind: 'palm', leaf: 'jungle' }], ['grove', 954, 640, 2.1, { kind: 'palm', leaf: 'jungle' }]] },
    'bg_8.webp': { light: { sun: '#fff0a8', blades: '#5c4c18', mist: '#fbf0d0' }, land: field(73, 190, ['#5f93b8', '#a4c6d2', '#f6ecc8'], hills(186, '#8ba4ac', '#8f9c6c', '#7c8a44'), { far: '#dcc070', near: '#a08c40', patch: '#8a9a4c' }), things: [['fields', 190, 240, 0.86], ['fields', 300, 236, 0.78], ['fields', 680, 238, 0.82], ['tracks', 470, 660, 1, { to: [60, -456], bend: -60 }], ['turf', 0, 206, 1, { seed: 16, leaf: '#b89a34', flower: '#f08a3c' }], ['burning', 820, 212, 1], ['hut', 900, 216, 1.1], ['burning', 70, 214, 1], ['smoke', 826, 186, 1, { colour: '#4c443c' }], ['smoke', 76, 186, 1, { colour: '#4c443c' }], ['hut', 410, 204, 0.8]] },
    // The places of the campaign's first chapters.
    // Zhuo: a village in blossom
    'bg_9.webp': { light: { blades: '#3a5a24' }, land: field(81, 196, day, hills(192, '#8fb0b4', '#8aa878', '#6f9450'), { far: '#b4c47c', near: '#64883c', patch: '#9ab05c' }), things: [road(-210, 90), ['turf', 0, 206, 1, { seed: 21, flower: '#ffb8c8' }], ['fields', 330, 246, 0.9, { colours: greens }], ['fields', 600, 250, 1, { colours: greens }], ...row([40, 150, 260, 690, 790, 920], 'grove', 1.35, { leaf: 'peach' }), ['hut', 420, 214, 1.5], ['hut', 520, 208, 1.2], ['hut', 210, 226, 1.7], ['smoke', 424, 184, 0.5, { colour: '#c8c4bc' }], ['grove', 12, 640, 2.4, { leaf: 'peach' }]] },
    // Julu: dry land, and the altars of the turbans
    'bg_10.webp': { light: { sun: '#fff0a0', blades: '#6a5420', shade: '#4a3010', mist: '#f8e4a8' }, land: field(85, 186, ['#c8a860', '#e4cc8c', '#fff0c0'], hills(182, '#c8a878', '#b08c58', '#947040'), { far: '#e4c884', near: '#b48c4c', patch: '#cca060' }, { cloud: '#fff0c8' }), things: [road(190, -80), ['turf', 0, 196, 1, { seed: 22, leaf: '#a88c3c', stone: '#c0a478' }], ...row([90, 340, 850], 'grove', 1.3, { kind: 'bare' }), ['temple', 480, 226, 1.5], ['flags', 360, 214, 1.1], ['flags', 600, 214, 1.1], ['watch', 180, 216, 1.3], ['watch', 770, 214, 1.2], ['hut', 250, 214, 1.1], ['rock', 944, 640, 2, { colour: '#b89468' }]] },
    // Guangzong: the rebels' stronghold burns at dusk
    'bg_11.webp': { light: { sun: '#ffb060', blades: '#2c1a14', shade: '#2a1220', mist: '#ffb888' }, land: field(88, 192, ['#4a2c4c', '#c0583c', '#ffb85c'], hills(188, '#84506a', '#6c3c4c', '#4c2c34'), { far: '#c88c5c', near: '#6c4634', patch: '#94583c' }, { sun: { x: 250, y: 150, size: 30, colour: '#ffd070' }, cloud: '#ff9a6c' }), things: [road(30, 60), ['turf', 0, 202, 1, { seed: 23, leaf: '#6c5030', stone: '#8a6c60', arrows: 8 }], ['cityWall', 520, 212, 0.8, { style: stronghold, long: 760, gap: 152 }], ['smoke', 340, 140, 1.2, { colour: '#2a1c20' }], ['fire', 340, 160, 1], ['smoke', 700, 150, 1.3, { colour: '#2a1c20' }], ['fire', 700, 164, 1.2], ['burning', 60, 226, 1.6], ['flags', 430, 150, 0.9], ['flags', 610, 150, 0.9]] },
    // Sishui Pass: a wall between cliffs, and the river before it
    'bg_12.webp': { light: { sun: '#f4ecd0', blades: '#34402c', mist: '#e4ecec' }, land: field(91, 186, ['#6f8ca0', '#a8bcc4', '#e4e8e0'], [{ y: 190, tall: 184, size: 150, colour: '#7c8c94' }, { y: 198, tall: 130, size: 90, colour: '#6c7c74' }], { far: '#a4ac84', near: '#68744c', patch: '#948c6c' }), things: [['cityWall', 480, 192, 0.7, { style: greyWall, long: 560, gap: 140 }], ['cliff', 110, 214, 2.3, { h: 76, colour: '#84887c' }], ['cliff', 850, 216, 2.4, { h: 80, colour: '#84887c' }], ['stream', 480, 204, 1, { tall: 44, bank: '#78845c' }], road(0, 40, -400), ['turf', 0, 250, 1, { seed: 24, h: 380, stone: '#9ca09c' }], ['grove', 20, 640, 2.2, pine]] },
    // Hulao Pass: the greatest gate of all
    'bg_13.webp': { light: { sun: '#ffd08c', blades: '#3c2418', shade: '#2c1818', mist: '#f0c8a0' }, land: field(94, 196, ['#5c3c44', '#a8685c', '#f0b888'], [{ y: 200, tall: 196, size: 110, colour: '#7c4c48' }, { y: 206, tall: 150, size: 80, colour: '#643c38' }], { far: '#c09470', near: '#7c5840', patch: '#9c6c4c' }, { cloud: '#f0a888' }), things: [['cityWall', 480, 218, 1.22, { style: blackWall, long: 560, gap: 140 }], ['cliff', 60, 226, 2.4, { h: 92, colour: '#7c5444' }], ['cliff', 900, 228, 2.5, { h: 92, colour: '#7c5444' }], road(0, 24, -430), ['turf', 0, 216, 1, { seed: 25, leaf: '#84683c', stone: '#9c8070', arrows: 5 }], ['flags', 300, 226, 1.1, { colour: '#2c2830' }], ['flags', 660, 226, 1.1, { colour: '#2c2830' }]] },
    // Xingyang: woods in autumn, good for an ambush
    'bg_14.webp': { light: { sun: '#ffd890', blades: '#6a3418', mist: '#f8dcb8' }, land: field(97, 200, ['#7c94ac', '#ccc4b4', '#ffe4b8'], [{ y: 198, tall: 110, size: 240, colour: '#a89088' }, { y: 204, tall: 84, size: 150, colour: '#b0784c' }, { y: 210, tall: 56, size: 100, colour: '#a05c34', fog: 0.4 }], { far: '#d0a464', near: '#8c6434', patch: '#b87038' }), things: [road(240, 80), ['turf', 0, 214, 1, { seed: 26, leaf: '#a0742c', flower: '#e0602c' }], ...row([20, 100, 180, 260, 340, 640, 720, 800, 880, 950], 'grove', 1.6, { leaf: 'autumn' }), ...row([60, 220, 760, 920], 'grove', 1.5, { leaf: 'red' }), ['grove', 10, 642, 2.6, { leaf: 'autumn' }], ['grove', 956, 642, 2.5, { leaf: 'red' }]] },
    // Mengjin: the ferry over the yellow river
    'bg_15.webp': { light: { sun: '#fff0c0', blades: '#5c5028', mist: '#f0e4c0' }, land: field(103, 176, ['#8098a4', '#c4ccc0', '#f8ecc8'], hills(172, '#a8aca0', '#a09c78', '#94885c').slice(0, 2), { far: '#ccb480', near: '#94784c', patch: '#b0945c' }), things: [['stream', 480, 178, 1.04, { tall: 66, colours: ['#e8d8a8', '#ccac6c', '#a08044'], bank: '#8c7444' }], ['ship', 200, 214, 1.5], ['ship', 420, 202, 1.1], ['ship', 740, 222, 1.8], ['boats', 590, 212, 1], road(-60, 50, -404), ['turf', 0, 250, 1, { seed: 27, h: 380, leaf: '#9c8c44', stone: '#b0a080' }], ['willows', 50, 262, 1.5], ['granary', 900, 268, 1.1, { burns: false }], ['willows', 10, 644, 2.2]] },
    // Luoyang: the capital burns
    'bg_16.webp': { light: { sun: '#ff9a50', blades: '#1c1412', shade: '#140c10', mist: '#c87850', strong: 0.9 }, land: field(107, 196, ['#2c2024', '#74382c', '#e87838'], [{ y: 200, tall: 90, size: 200, colour: '#5c3430' }], { far: '#8c6450', near: '#443430', patch: '#5c4038' }, { cloud: '#5c3c38', cover: 0.8, glow: { x: 480, y: 190, wide: 420, high: 130, colour: '#ff8a38' } }), things: [['palace', 480, 232, 1.7, { burnt: true }], ['palace', 210, 224, 1.1, { burnt: true }], ['palace', 760, 226, 1.2, { burnt: true }], ['cityWall', 480, 220, 0.56, { style: greyWall, long: 1760, gap: 220 }], ...[120, 330, 640, 880].map((x) => ['smoke', x, 150, 1.5, { colour: '#181214' }]), road(20, 40, -420), ['turf', 0, 222, 1, { seed: 28, leaf: '#5c4834', stone: '#74645c', arrows: 10 }]] },
    // Mei Castle: full granaries on a winter's plain
    'bg_17.webp': { light: { sun: '#d8e4f8', blades: false, scrub: '#8494b0', shade: '#34486c', mist: '#e8ecf8' }, land: field(109, 190, ['#8c9cc0', '#d0c8d4', '#ffe8d8'], hills(186, '#c0c4d4', '#a8b0c4', '#9098ac'), { far: '#c0cadc', near: '#8294b4', patch: '#a0acc4' }, { cloud: '#fff0ec' }), things: [['cityWall', 300, 206, 0.95, { style: snowWall, long: 480, gap: 120 }], ['pagoda', 300, 150, 1.2, { style: snowWall }], ['granary', 590, 214, 0.9, { burns: false }], ['granary', 680, 220, 1, { burns: false }], road(-130, 50, -430, '#6c7890'), ['turf', 0, 206, 1, { seed: 29, leaf: '#a0a098', stone: '#b8c0cc' }], ...row([790, 900, 60], 'grove', 1.5, { kind: 'pine', leaf: 'snow' }), ['grove', 950, 640, 2.4, { kind: 'pine', leaf: 'snow' }]] },
    // Xinfeng: canyons of loess
    'bg_18.webp': { light: { sun: '#fff0d8', blades: false, scrub: '#8490a4', shade: '#445470', mist: '#f0ece4' }, land: field(113, 200, ['#5c90b4', '#a8c8cc', '#f8e8c0'], [{ y: 204, tall: 150, size: 70, colour: '#cc9c5c' }, { y: 210, tall: 96, size: 60, colour: '#b88448' }], { far: '#d8d4d0', near: '#98a0b0', patch: '#b8a488' }), things: [...[[40, 236, 2.6], [220, 224, 1.5], [730, 224, 1.6], [920, 238, 2.7]].map(([x, y, size]) => ['cliff', x, y, size, { h: 84, colour: '#c89454' }]), ['hut', 420, 220, 1.2], ['hut', 560, 222, 1.3], ['grove', 490, 218, 1, { kind: 'pine', leaf: 'snow' }], road(-30, 90, -424, '#7c7880'), ['turf', 0, 220, 1, { seed: 30, leaf: '#a09c90', stone: '#c4c0bc' }], ['rock', 20, 640, 2.4, { colour: '#c08c50' }]] },
    // Chang'an: walls to the end of the world
    'bg_19.webp': { light: { sun: '#ffe8d0', blades: false, scrub: '#8088a8', shade: '#3c4870', mist: '#f4e8e8' }, land: field(117, 190, ['#4c6c9c', '#c09ca0', '#ffd898'], hills(186, '#9c8ca0', '#8c8484', '#7c7c64').slice(0, 2), { far: '#d0ccd8', near: '#8c94b4', patch: '#a8acc4' }, { sun: { x: 700, y: 110, size: 26, colour: '#fff0b0' }, cloud: '#ffd0b0' }), things: [['pagoda', 260, 186, 1.7, { style: styles[0] }], ['pagoda', 700, 186, 1.5, { style: styles[0] }], ['hall', 380, 156, 1.2, { style: styles[0], tiers: 1 }], ['hall', 580, 156, 1.2, { style: styles[0], tiers: 1 }], ['cityWall', 480, 212, 0.92, { style: goldWall, long: 1300, gap: 163 }], road(0, 30, -430, '#6c7890'), ['turf', 0, 216, 1, { seed: 31, leaf: '#a0a098', stone: '#b8c0cc' }], ...row([70, 890], 'grove', 1.5, { kind: 'pine', leaf: 'snow' })] },
    // Niuzhu: rocks over the great river
    'bg_20.webp': { light: { sun: '#fff4b8', blades: '#28502c', mist: '#e0f0ec' }, land: field(121, 170, ['#5c98b8', '#a0ccd4', '#e8f4e4'], [{ y: 172, tall: 140, size: 130, colour: '#84a8b0' }, { y: 176, tall: 90, size: 90, colour: '#6c9488' }], { far: '#bccc7c', near: '#64923c', patch: '#a8a45c' }), things: [['stream', 480, 172, 1.04, { tall: 80, colours: ['#e0f0f0', '#84c0cc', '#38809c'] }], ['cliff', 800, 236, 2.4, { h: 90, colour: '#8c9884' }], ['grove', 800, 160, 1, pine], ['ship', 160, 210, 1.7], ['ship', 340, 200, 1.2], ['ship', 520, 226, 2], ['boats', 640, 206, 1], road(150, -50, -396), ['turf', 0, 258, 1, { seed: 32, h: 370, leaf: '#4c7c44' }], ['crane', 90, 290, 1.3], ['willows', 950, 640, 2]] },
    // Moling: lakes and willows
    'bg_21.webp': { light: { sun: '#ecffdc', blades: '#1c4c34', mist: '#e8f8f0' }, land: field(127, 196, ['#88b4b8', '#c4e0d8', '#f4fce8'], [{ y: 194, tall: 120, size: 170, colour: '#a0c0bc' }, { y: 200, tall: 70, size: 130, colour: '#80ac98', fog: 0.9 }], { far: '#a8c884', near: '#548444', patch: '#84a45c' }), things: [['stream', 480, 196, 1.04, { tall: 26, colours: ['#f0fcf8', '#a8d8d4', '#6cacb0'] }], road(-170, 70, -420), ['turf', 0, 226, 1, { seed: 33, leaf: '#448444', flower: '#ffffff' }], ['pagoda', 610, 216, 1.7, { style: styles[2], tiers: 3 }], ...row([50, 190, 300, 740, 900], 'willows', 1.6, {}), ['willows', 14, 644, 2.4]] },
    // Shenting: a temple in the bamboo
    'bg_22.webp': { light: { sun: '#f0ffb8', blades: '#1c4018', mist: '#dcecd0' }, land: field(131, 196, ['#6ca0a0', '#b0d0b8', '#ecf4c8'], [{ y: 200, tall: 170, size: 140, colour: '#88ac94' }, { y: 206, tall: 110, size: 90, colour: '#5c8c64' }], { far: '#a0b868', near: '#507c38', patch: '#7c944c' }), things: [['temple', 520, 220, 2], road(60, -60, -420), ['turf', 0, 216, 1, { seed: 34, leaf: '#3c7a34', flower: '#f4e07a' }], ...row([20, 90, 170, 250, 330, 690, 770, 850, 930], 'grove', 1.7, { kind: 'bamboo' }), ['grove', 8, 644, 2.6, { kind: 'bamboo' }], ['grove', 956, 644, 2.6, { kind: 'bamboo' }]] },
// the silver mines, and the war for them
    'bg_23.webp': silverMine, 'mfbg_0.webp': silverMine,
};

// Between teams; the defenders come from the upper right corner.
const broad = {}, charred = { kind: 'bare' }, golden = { leaf: 'gold' };
const fromGate = [[480, 108], [470, 160], [560, 240], [520, 360], [380, 450], [300, 560], [310, 680]];
const behindWall = (style) => [
    ...[30, 200, 330, 640, 770, 930].map((x, i) => ['hall', x, 62 + (i % 2) * 8, 0.8, { style, tiers: i % 3 === 1 ? 1 : 0 }]),
    ['cityWall', 480, 110, 0.72, { style, long: 1400, gap: 175 }],
];
const fieldsFromAbove = {
    'battle_sys_bg00.webp': { seed: 21, colours: ['#7f9a50', '#96a860', '#b0b074', '#8a8474'], patches: '#a8a45c', tone: '#b89a68', road: [[-30, 420], [130, 400], [300, 440], [450, 380], [560, 260], [740, 220], [990, 240]], trees: { from: 0.1, kinds: [broad, broad, pine] }, turf: { seed: 7, flower: '#f2dc7a' },
        waters: [{ points: [[-20, 190], [90, 160], [190, 80], [230, -30]], width: 38 }], things: [['hut', 52, 66, 1], ['fields', 130, 60, 0.9], ['watch', 296, 70, 0.9], ['camp', 740, 606, 1.1, { colour: blue }]] },
    'battle_sys_bg01.webp': { seed: 24, top: 110, colours: ['#84984e', '#9ca45c', '#b8b078', '#948468'], patches: '#b0a05c', tone: '#b0905e', road: fromGate, trees: { from: 0.02, kinds: [broad, charred, broad, pine], size: 40 }, turf: { seed: 8, leaf: '#74843c', arrows: 3 },
        things: [...behindWall({ ...styles[0], stone: '#a8987c', roof: '#5c4a40' }), ['burning', 64, 176, 1], ['smoke', 64, 140, 0.8, { colour: '#3c3038' }], ['camp', 700, 606, 1.1, { colour: blue }], ['fire', 770, 612, 0.6]], light: { wash: '#ff9a4a', amount: 0.1, rim: 0.5 } },
    'battle_sys_bg02.webp': { seed: 28, top: 110, colours: ['#7fa054', '#98ac60', '#b4b478', '#8a8474'], patches: '#a8aa62', tone: '#c0a478', road: fromGate, trees: { from: 0.02, kinds: [broad, { leaf: 'peach' }, broad] }, turf: { seed: 9, flower: '#f4b8c4' },
        things: [...behindWall(styles[2]), ['granary', 60, 180, 0.8], ['camp', 730, 606, 1.1, { colour: blue }]] },
    'battle_sys_bg03.webp': { seed: 33, colours: ['#74844a', '#8c9458', '#aca470', '#8c8070'], patches: '#6a5c40', tone: '#b0906a', road: [[250, 120], [300, 200], [430, 290], [440, 400], [560, 480], [640, 680]], trees: { from: 0.02, kinds: [charred, broad, broad], size: 46 }, stones: 60, turf: { seed: 10, leaf: '#74803c', stone: '#a0968a', arrows: 8 },
        things: [['palace', 226, 116, 0.95, { burnt: true }], ['smoke', 250, 40, 0.9, { colour: '#2c2420' }], ['burning', 62, 130, 1.2], ['smoke', 66, 94, 0.8, { colour: '#2c2420' }], ['burning', 350, 60, 0.8], ['burning', 740, 606, 1.2], ['smoke', 746, 570, 0.8, { colour: '#3c3430' }], ['flags', 640, 60, 0.9, { colour: red }]], light: { wash: '#ff8a3a', amount: 0.08, rim: 0.5 } },
};

// Where the campaign's hosts stand, by the number of their battlefield.
const march = [[-30, 420], [130, 400], [300, 440], [450, 380], [560, 260], [740, 220], [990, 240]];
const hostFields = {
    1: { seed: 41, colours: ['#b8944c', '#c8a860', '#d8bc7c', '#98846c'], patches: '#b08848', tone: '#8f6c44', road: march, trees: { from: 0.06, kinds: [charred, golden] }, stones: 60, turf: { seed: 31, leaf: '#94803c', arrows: 3 },
        things: [['camp', 90, 80, 1.2, { colour: red }], ['watch', 230, 60, 0.9], ['granary', 800, 600, 1]], light: { wash: '#ff8a4a', amount: 0.14, rim: 0.5 } },
    3: { seed: 44, colours: ['#5c7450', '#688058', '#788c68', '#7c8480'], patches: '#64705c', tone: '#7c7464', road: march, trees: { from: 0.02, kinds: [pine, pine, charred] }, turf: { seed: 32, leaf: '#3c4c38' },
        things: [['camp', 80, 90, 1.2, { colour: red }], ['fire', 170, 70, 0.8], ['fire', 700, 600, 0.8], ['camp', 780, 606, 1.1, { colour: blue }]], light: { wash: '#16245c', amount: 0.4, rim: 0.6 } },
    5: { seed: 47, colours: ['#c4a468', '#d0b47c', '#dcc490', '#a89478'], patches: '#b89058', tone: '#a07c50', road: march, trees: { from: 0.3, kinds: [charred, golden] }, stones: 90, turf: { seed: 33, leaf: '#9c8c4c', stone: '#a89480' },
        things: [['cliff', 90, 130, 1.8, { h: 60, colour: '#b48c60' }], ['cliff', 250, 70, 1.2, { h: 54, colour: '#a87c54' }], ['cliff', 880, 610, 1.7, { h: 60, colour: '#b48c60' }]], light: { wash: '#ffd08a', amount: 0.08, rim: 0.42 } },
    6: { seed: 51, colours: ['#b0984c', '#bca85c', '#c8b470', '#94846c'], patches: '#b89040', tone: '#a08050', road: march, trees: { from: 0.02, kinds: [{ leaf: 'autumn' }, golden, { leaf: 'red' }] }, turf: { seed: 34, leaf: '#a08a3c', flower: '#e87a3c' },
        things: [['pagoda', 120, 100, 1, { style: styles[1] }], ['camp', 740, 606, 1.1, { colour: blue }]] },
    11: { seed: 54, colours: ['#8c6c4c', '#a08058', '#b0906c', '#7c6c60'], patches: '#5c4034', tone: '#7c5840', road: march, trees: { from: 0.06, kinds: [charred] }, stones: 60, turf: { seed: 35, leaf: '#6c5030', arrows: 8 },
        things: [['burning', 70, 90, 1.4], ['smoke', 74, 50, 1, { colour: '#2a1c20' }], ['burning', 210, 60, 1.1], ['flags', 300, 50, 0.9, { colour: '#e8b82a' }], ['burning', 800, 604, 1.2]], light: { wash: '#ff6a2a', amount: 0.16, rim: 0.55 } },
    16: { seed: 57, colours: ['#6c5c50', '#7c6c5c', '#8c7c6c', '#6c6460'], patches: '#443834', tone: '#8c7864', road: march, trees: { from: 0.1, kinds: [charred] }, stones: 80, turf: { seed: 36, leaf: '#5c4834', stone: '#74645c', arrows: 8 },
        things: [['palace', 130, 120, 1, { burnt: true }], ['smoke', 150, 50, 1, { colour: '#181214' }], ['burning', 290, 60, 1], ['burning', 780, 606, 1.2], ['smoke', 786, 570, 0.8, { colour: '#181214' }]], light: { wash: '#ff7a3a', amount: 0.12, rim: 0.6 } },
    19: { seed: 61, colours: ['#b4c0d4', '#c4cede', '#d8dfe9', '#98a2b4'], patches: '#a4b0c8', tone: '#8c94a8', road: march, trees: { from: 0.02, kinds: [{ kind: 'pine', leaf: 'snow' }] }, turf: { seed: 37, leaf: '#98a09c', stone: '#b0b8c4' },
        things: [['cityWall', 60, 84, 0.7, { style: snowWall, long: 420, gap: 140 }], ['camp', 740, 606, 1.1, { colour: blue }]], light: { wash: '#8ca0d0', amount: 0.08, rim: 0.42 } },
    22: { seed: 64, colours: ['#5c8c44', '#6c9c4c', '#84ac60', '#78847c'], patches: '#7c9c50', tone: '#a89468', road: march, trees: { from: 0.02, kinds: [{ leaf: 'jungle' }, { kind: 'palm', leaf: 'jungle' }, broad] }, turf: { seed: 38, flower: '#f4f0ff' },
        things: [['temple', 130, 110, 1.1], ['camp', 740, 606, 1.1, { colour: blue }]] },
};

// People who are no heroes.
const lin = { woman: true, hat: 'buns', head: 'oval', nose: 'fine', eyes: 'calm', brow: 'arched', mouth: 'smile', gaze: [-1, 0], hatColour: '#4a86b8', dress: 'dress', colour: '#8fc4d8', trimColour: '#e8b85a', pattern: '#ffffff', item: 'scroll', flower: '#ffd0dc', seed: 71 };
const advisers = [
    { kingdom: 0, dress: 'robe', hat: 'official', hatColour: '#1d2c4a', beard: 'wise', skin: 'fair', head: 'long', nose: 'hooked', eyes: 'hooded', brow: 'raised', mouth: 'thin', colour: '#3d6cae', trimColour: '#e0c070', seed: 81, stars: 2, item: 'scroll' },
    { kingdom: 1, dress: 'robe', hat: 'silk', hatColour: '#3f7a58', beard: 'goatee', skin: 'fair', head: 'round', nose: 'bulb', eyes: 'kind', brow: 'worried', mouth: 'smile', colour: '#4f9a62', trimColour: '#e8d890', seed: 82, stars: 3, item: 'fan' },
    { kingdom: 2, dress: 'robe', hat: 'scholar', hatColour: '#6a1f18', beard: 'thin', skin: 'fair', head: 'wedge', nose: 'thin', eyes: 'sharp', brow: 'wing', mouth: 'smirk', marks: ['mole'], colour: '#c0483a', trimColour: '#f4d8a0', seed: 83, stars: 4, item: 'book' },
];
const lords = [
    { kingdom: 0, hat: 'winged', skin: 'fair', head: 'square', nose: 'straight', eyes: 'sharp', brow: 'thick', mouth: 'smirk', doubt: 1, cleft: true, jaw: 0.95, weapon: 'sword', colour: '#2c4f8a', armourColour: '#7f9cc4', cloak: '#2a57a8', beasts: true, metal: { bright: '#eaf3ff', light: '#9fbce0', mid: '#5c82b4', dark: '#2c4870' }, seed: 91 },
    { kingdom: 1, hat: 'coronet', skin: 'fair', head: 'oval', nose: 'straight', eyes: 'kind', brow: 'raised', mouth: 'smirk', doubt: -1, jaw: 0.95, weapon: 'sword', colour: '#3c8a50', armourColour: '#c7a24c', cloak: '#2f8a48', beasts: true, seed: 92 },
    { kingdom: 2, hat: 'helmet', metal: { bright: '#fff0c0', light: '#e8b85c', mid: '#b8803a', dark: '#5e3a16' }, plume: '#d8402c', skin: 'fair', head: 'heart', nose: 'eagle', eyes: 'sharp', brow: 'fierce', mouth: 'smirk', doubt: 1, jaw: 0.95, weapon: 'sword', colour: '#a8342a', armourColour: '#d08a4c', cloak: '#c83d2b', beasts: true, seed: 93 },
];
// Over the arena, where lords of all kingdoms meet, none of their banners flies.
const arenas = { deep: '#3a1c08', dark: '#6e4212', mid: '#b07a24', light: '#e0b050', bright: '#fff0c4', sign: '武' };

const half = { w: 336, h: 470, x: 166, y: 158, scale: 1.02, quality: 86 };

const horseDealers = [
    [{ dress: 'light', hat: 'scarf', hatColour: '#8a5a34', beard: 'short', skin: 'ruddy', head: 'square', nose: 'broken', eyes: 'merry', brow: 'thick', mouth: 'gap', marks: ['red nose'], colour: '#8a6a48', armourColour: '#7a5a3c', seed: 61 }, { coat: '#8a5a34', mane: '#4a2c18', shaggy: true }],
    [{ dress: 'light', hat: 'fur', hatColour: '#7a5a38', beard: 'curled', skin: 'tan', head: 'bony', nose: 'eagle', eyes: 'narrow', brow: 'flat', mouth: 'smirk', colour: '#4f6f8a', armourColour: '#7a6248', fur2: '#cdb48c', seed: 62 }, { coat: '#c9a46a', mane: '#5a3c22', harness: '#27508a' }],
    [{ dress: 'robe', hat: 'broad', hatColour: '#a8622a', beard: 'full', skin: 'dark', head: 'round', nose: 'broad', eyes: 'merry', brow: 'raised', mouth: 'grin', double: true, colour: '#c8883a', trimColour: '#7a2a1c', pattern: '#ffe0a0', seed: 63 }, { coat: '#3a3436', mane: '#121012', mark: 'star', harness: '#d9a41f' }],
    [{ dress: 'robe', hat: 'official', head: 'long', nose: 'hooked', eyes: 'hooded', brow: 'bushy', mouth: 'thin', marks: ['age'], hatColour: '#2a1c2e', beard: 'sage', hair: '#d8d2c4', age: 2.3, colour: '#7434a8', trimColour: '#ffd766', pattern: '#e0b8ff', seed: 64 }, { coat: '#b02a1c', mane: '#ff7a2a', flame: true, harness: '#e0a82c' }],
];
const cloakSellers = [
    [{ woman: true, dress: 'dress', hat: 'buns', head: 'round', nose: 'snub', eyes: 'lady', brow: 'raised', mouth: 'smile', marks: ['freckles'], hatColour: '#8a7a5a', colour: '#b8a480', trimColour: '#7a5a3a', seed: 65 }, ['#9a9486', '#35543c', '#7a5a3c']],
    [{ dress: 'light', hat: 'fur', hatColour: '#5a4634', furColour: '#a89a88', beard: 'wild', skin: 'ruddy', head: 'heavy', nose: 'bulb', eyes: 'small', brow: 'thick', mouth: 'grin', marks: ['red nose'], colour: '#5c5248', fur2: '#a9aeb2', seed: 66 }, ['#6f747a', '#5a3a24', '#8a6a48']],
    [{ dress: 'robe', hat: 'cap', hatColour: '#2a6a8a', beard: 'thin', skin: 'tan', head: 'round', nose: 'thin', eyes: 'merry', brow: 'arched', mouth: 'smile', fat: 1, colour: '#3a8fa8', trimColour: '#ffd766', pattern: '#bff0ff', seed: 67 }, ['#c2342a', '#3a8fc0', '#d9a41f']],
    [{ woman: true, dress: 'dress', hat: 'loops', head: 'oval', nose: 'fine', eyes: 'fox', brow: 'wing', mouth: 'smirk', marks: ['mole'], colour: '#c2607a', trimColour: '#ffd766', pattern: '#ffe0ea', seed: 68 }, ['#7434a8', '#a81c34', '#4c2a8a']],
];

export const pictures = [
    ['camp.png', besideField, { w: 210, h: 170, things: [['camp', 88, 108, 1.9, { colour: blue }], ['flag', 172, 152, 1.7, { colour: blue }]] }],
    ['mist.webp', bank, {}],
    ['victors.png', standard, {}],
    ['standards.png', besideField, { w: 150, h: 130, things: [['flags', 66, 122, 2, { colour: blue }]] }],
    ...Object.entries(battlefields).map(([name, look]) => [name, scene, { ...look, ...calm }]),
    // where heroes are lined up for them
    ...Object.entries(battlefields)
        .filter(([name]) => name.startsWith('bg_'))
        .map(([name, look]) => [name.replace('bg_', 'lineup_'), lineup, { ...look, ...calm }]),
    ...Object.entries(fieldsFromAbove).map(([name, look]) => [name, fieldFromAbove, { ...look, ...calm }]),
    ...Object.entries(hostFields).map(([land, look]) => [`host_field_${land}.webp`, fieldFromAbove, { ...look, quality: 78 }]),
    ['union_background.jpg', scene, {
        land: field(61, 400, ['#34548c', '#e88858', '#ffdc90'], [{ y: 404, tall: 150, size: 300, colour: '#7c6f8c' }, { y: 412, tall: 104, size: 200, colour: '#75606c' }, { y: 424, tall: 60, size: 140, colour: '#6a5a48', fog: 0.5 }], { far: '#e0b870', near: '#7c6030', patch: '#b08c50' }, { sun: { x: 480, y: 282, size: 46, colour: '#fff0b8' }, cloud: '#ffd8b0', cover: 0.5, glow: { x: 480, y: 300, wide: 420, high: 210, colour: '#ffd488' } }),
        things: [['cityWall', 463, 446, 0.78, { style: styles[2], long: 1260 }], ['tracks', 480, 660, 1, { to: [0, -212], bend: 0, colour: '#6a4a28' }], ['turf', 0, 560, 1, { seed: 42, h: 80, leaf: '#94803c' }]],
        hosts: [[424, 474, -424, { size: 24, rows: 8, flag: blue, colour: '#2c4a84', lean: 7 }], [536, 474, 424, { size: 24, rows: 8, flag: red, colour: '#8a2c24', lean: 7, seed: 2 }]],
        beams: 0.16, sky: { rim: 0.5 }, quality: 84,
    }],
    ['union_heroes_left.webp', troupe, { w: 480, h: 480, people: [[heroes[43], 306, 236, 0.74], [heroes[37], 172, 170, 1]], quality: 84 }],
    ['union_heroes_right.webp', troupe, { w: 480, h: 480, people: [[heroes[22], 210, 250, 0.72], [{ ...heroes[60], stance: 'calm' }, 350, 170, 1]], quality: 84 }],
    ['union_title.png', gameName, { w: 520, h: 152, words: 'Tarroquin', size: 104 }],

    // the opening story: the part farthest away, and those before it
    ...[0, 1, 2].map((k) => [`plot_banner_${k}.webp`, standing, { k, quality: 86 }]),
    ['plot_lantern.webp', hanging, {}],
    ['plot_bg_01.jpg', provinces, { quality: 82 }],
    ['plot_hall.webp', throneHall, { people: [
        [{ dress: 'robe', hat: 'mian', skin: 'fair', head: 'heart', nose: 'small', eyes: 'doe', brow: 'worried', mouth: 'agape', jaw: 0.85, colour: '#d9a02c', trimColour: '#c8372a', pattern: '#fff0b0', seed: 311 }, 484, 262, 0.4],
    ], quality: 84 }],
    ['plot_court.webp', troupe, { pillars: [20, 940], people: [
        [{ dress: 'robe', hat: 'official', head: 'bony', nose: 'hooked', eyes: 'narrow', brow: 'thin', mouth: 'smirk', marks: ['age'], hatColour: '#2a1c2e', beard: 'sage', hair: '#d8d2c4', age: 2.3, colour: '#7434a8', trimColour: '#ffd766', pattern: '#e0b8ff', seed: 312 }, 300, 262, 0.74],
        [{ dress: 'robe', hat: 'official', hatColour: '#14241c', skin: 'fair', head: 'round', nose: 'snub', eyes: 'hooded', brow: 'thin', mouth: 'smirk', gaze: [-2.4, 0], fat: 1, colour: '#2f6a58', trimColour: '#ffd766', pattern: '#bfe8c8', seed: 313, item: 'scroll' }, 120, 286, 0.86],
        [{ dress: 'robe', hat: 'official', hatColour: '#3a1410', skin: 'tan', head: 'long', nose: 'eagle', eyes: 'sharp', brow: 'raised', mouth: 'frown', beard: 'thin', colour: '#a8342a', trimColour: '#ffd766', pattern: '#ffd0a0', seed: 314, flipped: true }, 664, 262, 0.74],
    ], quality: 84 }],
    ['plot_courtier.webp', troupe, { people: [
        [{ dress: 'robe', hat: 'official', hatColour: '#1d2c4a', skin: 'ruddy', head: 'heavy', nose: 'bulb', eyes: 'merry', brow: 'arched', mouth: 'grin', double: true, beard: 'goatee', fat: 1, colour: '#3d5c9e', trimColour: '#ffd766', pattern: '#c0d4ff', seed: 315, item: 'fan', flipped: true }, 838, 286, 0.86],
    ], quality: 84 }],
    ['plot_curtain.webp', windowCurtain, {}],
    ['plot_hand.webp', reachingArm, {}],
    ['plot_flag.webp', littleFlag, {}],
    ['plot_bg_02.jpg', tent, { quality: 82 }],
    ['plot_table.webp', mapTable, { quality: 84 }],
    ['plot_council.webp', troupe, { h: 400, people: [[heroes[39], 300, 136, 0.92], [heroes[40], 650, 138, 0.92], [heroes[44], 480, 114, 0.95], [{ ...heroes[31], stance: 'calm' }, 140, 162, 1], [heroes[14], 812, 160, 0.98]], quality: 85 }],
    ['plot_bg_03.jpg', scene, { land: field(71, 330, ['#0a1430', '#1c2e54', '#566a8c'], [{ y: 334, tall: 170, size: 260, colour: '#22365a' }, { y: 340, tall: 90, size: 170, colour: '#182a44' }], { water: true, far: '#4a648c', near: '#0c1a34' }, { sun: { x: 560, y: 110, size: 44, colour: '#fff6d8' }, cloud: '#3c527c', stars: 1, cover: 0.45 }), sky: { wash: '#101c40', amount: 0.12 }, quality: 85 }],
    ['plot_ship.webp', besideField, { w: 150, h: 130, things: [['ship', 70, 112, 1.3]] }],
    ['plot_bg_04.jpg', scene, { land: field(131, 420, ['#f0a870', '#ffd8a0', '#fff6d8'], hills(416, '#e8b890', '#d0a070', '#a88858'), { far: '#e8cc88', near: '#a88c50', patch: '#c0a05c' }, { sun: { x: 480, y: 300, size: 40, colour: '#fffbe8' }, cloud: '#fff0d0' }), things: [['tracks', 480, 660, 1, { to: [0, -220], bend: 30 }], ['fields', 350, 490, 1], ['fields', 620, 494, 1], ['town', 480, 452, 1.5], ['grove', 330, 460, 1.4, { leaf: 'peach' }], ['grove', 640, 462, 1.4, { leaf: 'peach' }]], quality: 84 }],
    ['plot_wall.webp', gateWall, { quality: 82 }],
    ['plot_gate.webp', gateLeaf, { quality: 86 }],
    ['plot_guards.webp', troupe, { h: 400, people: [[{ ...heroes[1], seed: 301 }, 150, 90, 0.86], [{ ...heroes[3], seed: 302 }, 812, 90, 0.86]], quality: 84 }],
    ['arena_ring.webp', scene, { w: 540, h: 316, land: field(103, 118, dusk, hills(116, '#8a6a78', '#7c5a54', '#5f4a38'), steppe), hosts: [[0, 172, 540, { size: 27, rows: 4, flag: '#c83d2b', colour: '#3a2a22' }]],
        banners: [[34, 236, 190, arenas, 1], [506, 236, 190, arenas, -1]], people: [[{ ...captains[87], weapon: 'spear', away: false }, 168, 74, 0.335], [{ ...captains[91], flipped: true }, 372, 74, 0.335]], sky: { rim: 0.7 }, quality: 82 }],
    ['fight_curtain.webp', silk, { quality: 80 }],
    ['fight_edges.webp', edges, { quality: 90 }],
    ['tavern.webp', tavern, { people: [[{ ...captains[95], weapon: undefined }, 286, 368, 0.76], [captains[94], 458, 376, 0.7], [{ ...captains[88], weapon: undefined }, 636, 364, 0.78], [{ ...captains[93], flipped: true }, 806, 366, 0.76]], quality: 80 }],

    // the other places behind the castle's windows
    ...Object.entries({
        levy: { people: [[captains[92], 706, 330, 0.8]], veils: [[220, 90, 260, 90, 0.4]] },
        offices: { dim: 0.2, veils: [[330, 40, 330, 60, 0.8]] },
        workshop: { dim: 0.2 },
        food: { dim: 0.25, veils: [[470, 270, 440, 180, 0.5]] },
        smith: { veils: [[780, 290, 190, 280, 0.3]] },
        market: { dim: 0.2 },
        science: { dim: 0.2 },
        quests: {},
        training: { dim: 0.25, veils: [[740, 290, 230, 280, 0.85], [350, 170, 120, 130, 0.9]] },
        store: { dim: 0.25 },
        legion: { dim: 0.2 },
        mail: { dim: 0.25 },
        war: {},
    }).map(([of, look]) => [`place_${of}.webp`, place, { of, ...look, quality: 80 }]),
    ...['ranks', 'yields', 'siege', 'lands'].map((of, n) => [`pid_${n + 1}.webp`, lesson, { of, quality: 84 }]),

    // the three kingdoms
    ['country_lord_0.webp', kingdom, { k: 0, look: heroes[39], quality: 88 }],
    ['country_0.webp', scene, { w: 260, h: 350, land: field(81, 250, day, hills(246, '#93a6ba', '#8a9a80', '#77885c'), { far: '#c0b87c', near: '#8a8a50' }), things: [['town', 200, 262, 0.8, { style: styles[0] }]], quality: 86 }],
    ['country_lord_1.webp', kingdom, { k: 1, look: heroes[40], quality: 88 }],
    ['country_1.webp', scene, { w: 260, h: 350, land: field(85, 250, ['#6f9a94', '#b4cfb8', '#f0ecc8'], [{ y: 254, tall: 210, size: 130, colour: '#7c9c90' }, { y: 258, tall: 130, size: 100, colour: '#5f8468' }], { far: '#94a868', near: '#567a44' }), things: [['pagoda', 206, 262, 0.9, { style: styles[1] }]], quality: 86 }],
    ['country_lord_2.webp', kingdom, { k: 2, look: heroes[41], quality: 88 }],
    ['country_2.webp', scene, { w: 260, h: 350, land: field(88, 236, dawn, [{ y: 240, tall: 90, size: 160, colour: '#8c86a0' }], { water: true, far: '#d8a890', near: '#3c6a88' }, { sun: { x: 196, y: 150, size: 20, colour: '#fff0c0' } }), things: [['ship', 206, 268, 1]], quality: 86 }],
    ...[0, 1, 2].flatMap((k) => [[`guide_head_${k}.png`, portrait, { ...advisers[k], size: 130 }], [`guide_head_big_${k}.png`, person, { ...lords[k], ...half, scale: k === 2 ? 0.97 : half.scale }]]),
    // where everybody else has a hero's portrait: new lords
    ...lords.map((look, k) => [`general_${71 + k}.webp`, portrait, { stars: 3, ...look, quality: 92 }]),
    ['kingcompetition_kingimage.webp', emptyThrone, { quality: 88 }],

    // people at the side of windows
    ['guide_people.png', person, { ...lin, ...half }],
    ['activity_npc.png', person, { ...lin, colour: '#e88f9c', hatColour: '#c8372a', trimColour: '#ffd766', hat: 'lady', item: 'disc', seed: 72, w: 264, h: 372, x: 130, y: 120, scale: 0.82 }],
    ['main_target_girl.png', person, { ...lin, item: undefined, w: 100, h: 108, x: 48, y: 52, scale: 0.5 }],
    ...horseDealers.map(([look, horse], n) => [`appoint_horsecouper${n + 1}.png`, merchant, { look, horse }]),
    ...cloakSellers.map(([look, cloak], n) => [`appoint_manteau${n + 1}.png`, merchant, { look, cloak }]),

    // timed events, 320 x 220
    ...Object.entries({
        1001: { land: field(91, 120, dusk, hills(118, '#8a6a78', '#7c5a54', '#5f4a38'), steppe), things: [['cityWall', 160, 136, 0.6, { style: styles[0], long: 700 }], ['fire', 80, 100, 0.6], ['fire', 236, 98, 0.6]], hosts: [[0, 186, 320, { size: 24, rows: 3, colour: '#5a2a20' }]], banners: [[60, 214, 110, 2, 1], [210, 214, 110, 2, 1]] },
        1002: { land: field(94, 150, dawn, hills(146, '#7c86a0', '#75866c', '#5c7448'), steppe, { sun: { x: 160, y: 90, size: 22, colour: '#fff0b8' } }), things: [['palace', 160, 168, 1]], people: [[heroes[44], 62, 96, 0.5], [heroes[42], 262, 96, 0.5]] },
        1003: { land: field(97, 140, day, hills(136, '#93a9ae', '#86986c', '#68824a'), grass), banners: [[20, 216, 190, 0, 1], [126, 216, 190, 1, 1], [232, 216, 190, 2, 1]], people: [[heroes[39], 64, 122, 0.5], [heroes[41], 266, 122, 0.5], [{ ...heroes[40], stance: 'calm', second: undefined }, 164, 116, 0.56]] },
        1004: { land: field(99, 130, ['#6c7f92', '#b0b8b8', '#e8dcc0'], [{ y: 134, tall: 110, size: 130, colour: '#8a8c90' }, { y: 140, tall: 60, size: 90, colour: '#7a766c' }], { far: '#b0a080', near: '#7c6c50' }), things: [['silver', 160, 206, 1.5], ['flag', 40, 200, 1.5, { colour: kingdoms[0].mid }], ['flag', 280, 200, 1.5, { colour: kingdoms[2].mid }]] },
        arena: { land: field(103, 118, dusk, hills(116, '#8a6a78', '#7c5a54', '#5f4a38'), steppe), hosts: [[0, 150, 320, { size: 22, rows: 3, flag: '#c83d2b', colour: '#3a2a22' }]], banners: [[22, 214, 170, arenas, 1], [298, 214, 170, arenas, -1]], people: [[{ ...captains[87], weapon: 'spear', away: false }, 104, 92, 0.46], [{ ...captains[91], flipped: true }, 218, 92, 0.46]] },
        hosts: { land: field(107, 120, ['#2a2440', '#8a3a34', '#f0a060'], hills(118, '#5c3c4c', '#4c3438', '#3c2c28'), ash), things: [['camp', 44, 150, 1.2, { colour: red, flag: red }], ['camp', 276, 150, 1.2, { colour: red, flag: red }], ['fire', 160, 132, 0.8]], hosts: [[0, 190, 320, { size: 24, rows: 3, flag: '#c83d2b', colour: '#2a1a1c' }]], people: [[heroes[44], 160, 108, 0.62]] },
        food: { land: field(109, 120, day, hills(118, '#93a9ae', '#86986c', '#68824a'), grass), things: [['fields', 46, 140, 1], ['fields', 270, 138, 1], ['town', 160, 150, 0.62, { style: styles[1] }], ['granary', 92, 202, 1.5, { burns: false }], ['granary', 226, 206, 1.5, { burns: false }]] },
    }).map(([id, look]) => [`activity_${id}.webp`, scene, { w: 320, h: 220, frame: true, ...look, quality: 84 }]),
];

// Those who are seen from near blink, and those who have something to say speak.
for (const [name, recipe, look] of [...pictures]) {
    const stem = name.replace(/\..*/, '');
    if (recipe === troupe) pictures.push([`${stem}_lids.webp`, closedLids, look]);
    if (recipe === person && stem.startsWith('guide_')) pictures.push([`${stem}_moves.webp`, moves, look]);
}
