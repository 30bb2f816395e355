// Maps: the campaign's pages, the world, the towns, farm land and mines. Places come from the game's own tables, so roads and cities
// stay where the game puts them.

import { readFileSync } from 'node:fs';
import { lattice } from '../recipes/land-maps.mjs';
import { royal, styles } from '../recipes/buildings-parts.mjs';
import { cityLand } from '../recipes/city-lands.mjs';
import { bannersInPeace, page, pageInPeace, turns } from '../recipes/pages.mjs';
import { world } from '../recipes/pages/world.mjs';
import { townFar, townGround } from '../recipes/town-land.mjs';

const read = (file) => JSON.parse(readFileSync(new URL(`../../../data/tables/${file}`, import.meta.url), 'utf8'));
const numbers = (from, to) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

const pine = { kind: 'pine', leaf: 'dark' }, oak = {}, willow = { kind: 'willow' }, bamboo = { kind: 'bamboo' }, palm = { kind: 'palm', leaf: 'jungle' };

// The campaign's pages have a file each.
const pages = await Promise.all(numbers(0, 16).map(async (map) => (await import(`../recipes/pages/map_${map}.mjs`)).default));

const places = () => ({
    ...Object.fromEntries([1, 2, ...numbers(101, 112), ...numbers(201, 212), ...numbers(301, 312)].map((id) => { const { posX, posY } = read(`world/ct_${id}.json`); return [id, [posX * 2, posY * 2]]; })),
    ...Object.fromEntries(read('world/seige.json').map(({ id, posX, posY }) => [`s${id}`, [posX * 2, posY * 2]])),
    throne: [1078, 630], mine: [596, 682],
});

const built = [0, 2, 6, 8, 10, 19, 20, 21];
const towns = [
    { colours: ['#809a50', '#98a860', '#b0b074', '#8a8474'], trees: { kinds: [pine, pine, oak], count: 620 },
        streets: [[[680, 430], [640, 385], [560, 290], [549, 150], [545, -20]], [[-20, 330], [250, 350], [389, 334], [547, 276], [640, 230], [760, 180], [1000, 200], [1300, 190]], [[420, 470], [535, 459], [626, 396], [731, 376], [869, 328], [1000, 370], [1103, 390], [1300, 430]], [[389, 334], [210, 390], [140, 480], [170, 560]]],
        gates: [['cityWall', 640, 676, 0.8, { long: 1620 }], ['pagoda', 1170, 580, 1.2], ['camp', 446, 452, 0.78, { colour: styles[0].flag }], ['flag', 600, 350, 1.1, { colour: styles[0].flag }], ['flag', 480, 240, 1.1, { colour: styles[0].flag }]] },
    { colours: ['#7a9c54', '#90a860', '#aab274', '#80806a'], trees: { kinds: [bamboo, oak, pine, bamboo], count: 680 }, river: [[1170, 830], [1150, 650], [1180, 500], [1130, 350], [1150, 200], [1210, 60], [1190, -30]],
        streets: [[[715, 400], [690, 355], [600, 320], [540, 250], [520, 100], [510, -20]], [[-20, 430], [229, 399], [340, 360], [440, 410], [494, 431], [580, 400], [690, 355]], [[690, 355], [860, 335], [1000, 350], [1300, 320]], [[600, 320], [640, 180], [800, 180], [960, 190], [1300, 150]], [[229, 399], [200, 470], [250, 510]]],
        gates: [['bridge', 1146, 334, 0.62], ['bridge', 1166, 158, 0.62], ['pagoda', 1060, 580, 1.3], ['temple', 120, 640, 1.1], ['grove', 60, 80, 1.3, { kind: 'bamboo', size: 50 }], ['flag', 620, 420, 1.1, { colour: styles[1].flag }], ['flag', 400, 330, 1.1, { colour: styles[1].flag }]] },
    { colours: ['#7fa054', '#9cae62', '#b8b578', '#8a8068'], trees: { kinds: [willow, oak, { leaf: 'peach' }, willow], count: 600 }, river: [[1310, 350], [1190, 330], [1120, 250], [1100, 130], [1040, 40], [1020, -40]],
        streets: [[[650, 330], [645, 290], [570, 240], [540, 120], [530, -20]], [[-20, 330], [170, 320], [341, 378], [361, 238], [460, 220], [570, 240]], [[645, 290], [780, 290], [860, 370], [1010, 420], [1300, 430]], [[570, 240], [640, 130], [800, 110], [960, 90]]],
        gates: [['ship', 1140, 226, 0.8], ['ship', 1212, 316, 0.7], ['boats', 1076, 84, 0.9], ['ship', 1040, 6, 0.8], ['pagoda', 140, 610, 1.3], ['willows', 1200, 190, 1], ['hall', 1220, 90, 1], ['flag', 560, 330, 1.1, { colour: styles[2].flag }], ['flag', 740, 330, 1.1, { colour: styles[2].flag }]] },
];
// Where lords live who have moved to the great cities of their realm. Streets and plots are the same, or nobody would find his way.
const capitals = [
    { colours: ['#7c9a48', '#94ae54', '#b4bc70', '#9a9080'], trees: { kinds: [{ leaf: 'peach' }, pine, pine, { leaf: 'gold' }], count: 560 },
        water: [{ points: [[-30, 668], [400, 664], [880, 664], [1310, 668]], width: 24 }],
        gates: [['cityWall', 640, 690, 0.5, { long: 2608 }], ['bridge', 640, 664, 0.5], ['pagoda', 1170, 560, 1.3], ['pagoda', 352, 606, 1.2, { style: royal }]] },
    { colours: ['#5c9460', '#74a468', '#98b878', '#7c8c88'], trees: { kinds: [{ leaf: 'red' }, bamboo, { leaf: 'peach' }, pine], count: 700 },
        gates: [['bridge', 1146, 334, 0.62], ['bridge', 1166, 158, 0.62], ['temple', 610, 646, 1.25, { style: royal }], ['temple', 320, 672, 1.1], ['pagoda', 930, 664, 1.4]] },
    { colours: ['#90a860', '#b4b878', '#d0c494', '#a09478'], trees: { kinds: [palm, { leaf: 'gold' }, willow, palm], count: 520 },
        water: [{ points: [[-60, 708], [400, 702], [900, 704], [1340, 708]], width: 62 }],
        gates: [['ship', 190, 692, 0.9], ['ship', 350, 708, 0.6], ['boats', 520, 690, 0.8], ['ship', 730, 694, 1], ['ship', 960, 710, 0.6], ['ship', 1120, 690, 0.9], ['ship', 1140, 226, 0.8], ['boats', 1076, 84, 0.9], ['ship', 1040, 6, 0.8], ['hall', 1220, 90, 1, { style: royal }], ['pagoda', 100, 600, 1.4], ['pagoda', 806, 536, 1.2, { style: royal }]] },
];
const town = ({ kingdom, winter, stage, lights, isCapital }) => {
    const plots = built.map((id) => { const row = read(`castle/build_${id}.json`); return [row[`posX${kingdom}`] * 2, row[`posY${kingdom}`] * 2]; });
    const capital = isCapital && capitals[kingdom];
    return townGround({ ...towns[kingdom], ...capital, capital, kingdom, winter, stage, lights, plots, far: townFar(kingdom, winter, isCapital) });
};
const grounds = ([summer, winter, lights], look, place) => {
    const end = look ? `${place.kingdom}_${look}` : place.kingdom, quality = 76;
    return [
        [`${summer}_${end}.jpg`, town, { ...place, quality }],
        [`${winter}_${end}.jpg`, town, { ...place, winter: true, quality }],
        [`${lights}_${end}.webp`, town, { ...place, lights: true, quality: 60, alphaQuality: 95 }],
    ];
};

const farm = [[450, 455], [690, 455], [570, 398], [570, 512], [450, 341], [330, 512], [810, 398], [570, 284], [330, 398], [210, 455], [450, 569], [690, 569], [330, 284], [210, 341], [690, 341], [810, 512]];
const mine = [[446, 394], [692, 397], [568, 338], [570, 455], [452, 283], [327, 456], [818, 341], [565, 221], [326, 342], [207, 397], [448, 514], [691, 511], [332, 223], [210, 284], [693, 281], [812, 453]];
const local = [[430, 325], [652, 325], [546, 383], [537, 269], [428, 429], [321, 265], [769, 381], [545, 486], [314, 377], [206, 319], [427, 214], [654, 224], [311, 484], [206, 429], [655, 434], [767, 280]].map(([x, y]) => [x + 65, y + 50]);

// What lies round the castles of a city; `bg` are the plains.
const hill = (points, wide, high, kind = 'cliff') => ({ points, wide, high, kind });
const lands = {
    bg: {
        land: { colours: ['#7c9c4c', '#92aa56', '#b0b068', '#a08860'], patches: '#c0a45c',
            waters: [{ points: [[-30, 190], [120, 168], [300, 150], [480, 128], [700, 140], [840, 122], [1000, 140]], width: 34 }],
            hills: [hill([[20, 250], [60, 330]], 170, 60, 'terrace'), hill([[930, 260]], 150, 60, 'terrace'), hill([[960, 640], [860, 690]], 190, 64, 'terrace')] },
        trees: { kinds: [oak, { leaf: 'peach' }, willow, oak], count: 560 },
        sights: [['fields', 90, 500, 1.3], ['hut', 60, 430, 1], ['hut', 130, 420, 1], ['fields', 880, 560, 1.1], ['willows', 560, 112, 0.8]],
    },
    shore: {
        land: { colours: ['#8cb050', '#a4bc5c', '#c0c474', '#b09a74'], patches: '#d4c27c', water: ['#62b4c4', '#246c98'],
            waters: [{ points: [[-60, 90], [200, 84], [480, 66], [700, 76], [1020, 60]], width: 150 }, { points: [[960, 60], [940, 200], [1000, 300]], width: 90 }],
            hills: [hill([[0, 620], [90, 660]], 190, 66, 'terrace')] },
        trees: { kinds: [willow, oak, willow, { leaf: 'peach' }], count: 480 },
        sights: [['ship', 180, 130, 1.1], ['ship', 420, 120, 0.9], ['boats', 640, 128, 1], ['ship', 850, 110, 1.2], ['hut', 80, 230, 1], ['hut', 150, 214, 0.9], ['fields', 70, 440, 1.2]],
        sky: { wash: '#a8d4e8', amount: 0.06 },
    },
    snow: {
        land: { colours: ['#d3dee4', '#e6edef', '#f7f9f9', '#8f949c'], patches: '#dcd8cc', water: ['#bcdcea', '#8ab8d0'], sand: '#f2f6f8', dirt: '#c4ad8c', snow: 20,
            waters: [{ points: [[-30, 200], [200, 180], [420, 146], [640, 150], [1000, 120]], width: 26 }],
            hills: [hill([[-20, 300], [60, 420]], 170, 110, 'peak'), hill([[960, 300]], 150, 100, 'peak'), hill([[940, 680], [780, 700]], 190, 90, 'peak'), hill([[40, 690], [140, 700]], 190, 90, 'peak'), hill([[760, 120], [980, 170]], 120, 70, 'peak')] },
        trees: { kinds: [{ kind: 'pine', leaf: 'snow' }, { kind: 'pine', leaf: 'snow' }, { kind: 'bare' }], count: 520 },
        sights: [['watch', 884, 470, 1]],
        sky: { wash: '#8fb4d8', amount: 0.08 },
    },
    steppe: {
        land: { colours: ['#c2a85c', '#d2b96c', '#dfcc8c', '#b98a50'], patches: '#a8a45c', dirt: '#ead3a0',
            waters: [{ points: [[-30, 170], [200, 196], [420, 150], [700, 134], [1000, 160]], width: 26 }],
            hills: [hill([[-10, 330], [70, 420]], 180, 110), hill([[950, 250], [930, 330]], 130, 90), hill([[930, 660], [820, 710]], 200, 90), hill([[30, 690], [160, 720]], 190, 80)] },
        trees: { kinds: [pine, { leaf: 'gold' }, { kind: 'bare' }], count: 240, open: 0.5 },
        sights: [['camp', 880, 540, 0.9], ['camp', 120, 250, 0.8, { colour: '#e8dcc0' }]],
        sky: { wash: '#f0c878', amount: 0.08 },
    },
    mountains: {
        land: { colours: ['#7fa050', '#94ae5c', '#a9b86c', '#8c8f88'], patches: '#8aa65c',
            waters: [{ points: [[150, -30], [190, 90], [160, 190], [70, 240], [-40, 260]], width: 30 }],
            hills: [hill([[300, 150], [520, 130]], 140, 120, 'peak'), hill([[740, 160], [980, 190]], 160, 130, 'peak'), hill([[-10, 420], [60, 480]], 170, 130, 'peak'), hill([[950, 330]], 130, 120, 'peak'), hill([[940, 660], [800, 710]], 200, 120, 'peak'), hill([[20, 690], [180, 710]], 200, 110, 'peak')] },
        trees: { kinds: [pine, bamboo, pine, bamboo], count: 640, open: 0.34 },
        sights: [['temple', 886, 530, 0.9]],
        sky: { wash: '#a8c8c0', amount: 0.08 },
    },
    south: {
        land: { colours: ['#5f9a48', '#78ac50', '#98bc5c', '#8c9a8c'], patches: '#b4c04c', water: ['#6cc0b0', '#2c8088'], dirt: '#c89c68',
            waters: [{ points: [[-30, 160], [160, 190], [330, 150], [560, 140], [760, 160], [1000, 130]], width: 44 }],
            hills: [hill([[20, 270]], 100, 140, 'peak'), hill([[50, 400]], 96, 150, 'peak'), hill([[930, 300]], 96, 150, 'peak'), hill([[880, 600]], 110, 130, 'peak'), hill([[60, 620]], 150, 60, 'terrace'), hill([[160, 640]], 100, 140, 'peak')] },
        trees: { kinds: [palm, bamboo, { leaf: 'jungle' }, palm], count: 620, open: 0.34 },
        sights: [['boats', 520, 146, 0.8], ['hut', 120, 470, 1], ['fields', 890, 500, 1]],
        sky: { wash: '#f0e48c', amount: 0.07 },
    },
};
// The fields and silver mines round a city.
const fromTop = ([x, y]) => [x, 768 - y];
const lanes = [[[-5, 0.5], [5, 0.5]], [[0.5, -5], [0.5, 5]], [[-5, 2.5], [5, 2.5]], [[1.5, -5], [1.5, 0.5]]];
const yields = {
    farm: {
        spots: farm.map(fromTop), first: [570, 370, 120, 57, 57], lanes, seed: 21,
        land: { colours: ['#769a4a', '#8ca854', '#a8ac66', '#a08860'], patches: '#bca45c',
            waters: [{ points: [[-30, 150], [140, 136], [340, 118], [560, 104], [760, 118], [900, 100], [1060, 120]], width: 30 }],
            hills: [hill([[20, 330], [50, 420]], 150, 56, 'terrace'), hill([[1000, 330]], 150, 56, 'terrace'), hill([[60, 740], [300, 760]], 190, 64, 'terrace'), hill([[960, 720], [760, 760]], 190, 64, 'terrace')] },
        trees: { kinds: [oak, { leaf: 'peach' }, willow, oak, { leaf: 'gold' }], count: 560 },
        sights: [['mill', 812, 160, 1.1], ['mill', 330, 166, 1.1], ['fields', 570, 176, 0.9], ['pond', 690, 520, 1], ['ricks', 822, 512, 1.1], ['hut', 876, 498, 1], ['ricks', 190, 540, 1.1], ['hut', 134, 522, 1], ['pond', 190, 250, 1], ['orchard', 452, 566, 0.9], ['fields', 890, 400, 0.9], ['fields', 570, 620, 1.2], ['fields', 130, 590, 1.1], ['fields', 860, 600, 1.2]],
    },
    mine: {
        spots: mine.map(fromTop), first: [568, 430, 122, 57, 57], lanes, railed: true, seed: 22,
        land: { colours: ['#948458', '#ac9c6c', '#c0b084', '#8c8c90'], patches: '#8c9a54', dirt: '#b89c70',
            hills: [hill([[40, 130], [240, 110]], 170, 130, 'peak'), hill([[440, 100], [640, 110]], 150, 120, 'peak'), hill([[840, 110], [1000, 160]], 170, 130, 'peak'), hill([[20, 420]], 130, 100, 'peak'), hill([[1000, 440]], 130, 100, 'peak'), hill([[60, 730], [280, 760]], 180, 90), hill([[960, 720], [760, 760]], 180, 90)] },
        trees: { kinds: [pine, pine, { kind: 'bare' }, { leaf: 'gold' }], count: 420, open: 0.46 },
        sights: [['silverRock', 190, 262, 1], ['silverRock', 815, 240, 1], ['diggings', 570, 250, 1], ['diggings', 330, 244, 1], ['diggings', 690, 592, 1.1], ['diggings', 170, 604, 1.1], ['silverRock', 836, 570, 1], ['diggings', 930, 330, 1], ['diggings', 450, 634, 1.1], ['silverRock', 116, 506, 1]],
        sky: { wash: '#f0c890', amount: 0.07 },
    },
};
const spots = [[710, 10], [600, 70], [845, 70], [515, 120], [715, 120], [955, 120], [420, 165], [610, 165], [820, 165], [1040, 165], [515, 215], [715, 215], [955, 215], [420, 265], [610, 265], [845, 265], [1040, 265], [515, 315], [715, 315], [955, 315], [420, 365], [610, 365], [840, 380], [1040, 365], [515, 415], [715, 415], [930, 425], [420, 465], [610, 465], [845, 465], [1040, 465], [515, 515], [715, 515], [955, 515], [600, 565], [845, 565], [710, 615]].map(([x, y]) => [x + 68, 720 - y - 62]);

export const pictures = [
    ...pages.map((look, map) => [`map_${map}.webp`, page, { map, ...look, quality: 79 }]),
    ...pages.map((look, map) => [`map_won_${map}.webp`, pageInPeace, { map, ...look, quality: 79 }]),
    ...pages.map((look, map) => [`map_turns_${map}.png`, turns, { map, ...look, exact: true }]),
    ...[0, 1, 5, 9, 11, 14, 15].map((map) => [`map_banners_${map}.webp`, bannersInPeace, { map, ...pages[map], quality: 79 }]),
    ['world_bg.webp', () => world({ cities: places(), ways: read('world/worldRoads.json') }), { quality: 82 }],
    ...[0, 1, 2].flatMap((kingdom) => [0, 1, 2].flatMap((stage) => grounds(['city_background', 'city_winter', 'city_lights'], stage, { kingdom, stage }))),
    ...[0, 1, 2].flatMap((kingdom) => [1, 2].flatMap((stage) => grounds(['city_capital', 'city_capital_winter', 'city_capital_lights'], stage - 1, { kingdom, stage, isCapital: true }))),
    ...Object.entries(yields).map(([name, look]) => [`scene_${name}_bg.webp`, cityLand, { w: 1024, h: 768, quality: 82, ...look }]),
    ...Object.entries(lands).map(([name, look], seed) => [`scene_local_${name}.webp`, cityLand, { spots: local, seed: seed + 5, quality: 80, ...look }]),
    ['minefight_bg.webp', lattice, { w: 1280, h: 720, spots, colours: ['#8a8a5c', '#9c9670', '#b0a688', '#7e786c'], patches: '#a08e68', pad: '#a89a74', size: 40, trees: { kinds: [pine, { kind: 'bare' }, pine], count: 500, rocks: 170 }, features: [['range', 180, 190, 1.5, { snow: 0.3 }], ['range', 140, 420, 1.5, { snow: 0.3 }], ['range', 210, 640, 1.5, { snow: 0.3 }], ['cliff', 330, 90, 0.9], ['camp', 300, 330, 1.1], ['watch', 330, 540, 1.2], ['range', 1210, 200, 1.1], ['mountain', 1230, 480, 0.8], ['range', 1200, 690, 1]], sky: { rim: 0.36 }, seed: 14, quality: 82 }],
];
