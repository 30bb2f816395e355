// The sciences by their ids (data/tables/heroes/sc_<id>.json): combat red, formations blue, support green.

import { qualities } from '../lib/palette.mjs';
import { science } from '../recipes/equipment-wares.mjs';

const [formation, support, combat] = [qualities[1], qualities[2], qualities[4]];

// Places of a formation, front row first, from the upper wing down. The front is on the right, as on its screen.
const form = (...rows) => ({ colours: formation, places: rows.flatMap((row, r) => [...row].flatMap((mark, c) => (mark === 'x' ? [[2 - r, c]] : []))) });

const sciences = [
    { symbol: 'sword-smithing', colours: combat },
    form('.x.', 'xxx', '.x.'),
    { symbol: 'rally-the-troops', colours: combat },
    form('x..', 'xx.', '.xx'),
    { symbol: 'punch-blast', colours: combat },
    form('xxx', '.x.', '.x.'),
    { symbol: 'leather-armor', colours: combat },
    { symbol: 'checked-shield', colours: combat },
    form('.xx', 'x.x', 'x..'),
    { symbol: 'treasure-map', second: 'feather', colours: combat },
    form('.x.', 'x.x', 'x.x'),
    { symbol: 'third-eye', colours: combat },
    form('x..', 'xxx', '..x'),
    { symbol: 'barracks-tent', second: 'black-flag', colours: combat },
    form('x.x', '.x.', 'x.x'),
    form('x.x', 'x.x', '.x.'),
    { symbol: 'water-mill', colours: support },
    { symbol: 'gold-mine', colours: support },
    { symbol: 'scales', colours: support },
    { symbol: 'bowl-of-rice', colours: support },
    { symbol: 'granary', colours: support },
    { symbol: 'closed-doors', colours: support },
    { symbol: 'anvil-impact', colours: combat },
    { symbol: 'scale-mail', colours: combat },
    { symbol: 'sword-clash', colours: combat },
    { symbol: 'shield-reflect', colours: combat },
    { symbol: 'yin-yang', colours: combat },
    { symbol: 'round-helmet', second: 'snowflake-1', colours: combat },
    { symbol: 'archery-target', second: 'crossed-swords', colours: support },
    { symbol: 'herbs-bundle', second: 'healing', colours: support },
    { symbol: 'open-book', second: 'quill', colours: support },
];

export const pictures = sciences.map((look, id) => [`science_${id}.webp`, science, { ...look, quality: 88 }]);
