// The sciences by their ids (data/tables/heroes/sc_<id>.json): combat red, formations blue, support green.

import { qualities } from '../lib/palette.mjs';
import { science } from '../recipes/equipment-wares.mjs';

const [formation, support, combat] = [qualities[1], qualities[2], qualities[4]];

// Places of a formation, front row first, from the upper wing down. The front is on the right, as on its screen.
const form = (...rows) => ({ colours: formation, places: rows.flatMap((row, r) => [...row].flatMap((mark, c) => (mark === 'x' ? [[2 - r, c]] : []))) });

const sciences = [
    { holds: 'forge', colours: combat },
    form('.x.', 'xxx', '.x.'),
    { holds: 'mustering', colours: combat },
    form('x..', 'xx.', '.xx'),
    { holds: 'punch', colours: combat },
    form('xxx', '.x.', '.x.'),
    { holds: 'jerkin', colours: combat },
    { holds: 'shield', colours: combat },
    form('.xx', 'x.x', 'x..'),
    { holds: 'map', second: 'feather', colours: combat },
    form('.x.', 'x.x', 'x.x'),
    { holds: 'mind', colours: combat },
    form('x..', 'xxx', '..x'),
    { holds: 'tent', second: 'black-flag', colours: combat },
    form('x.x', '.x.', 'x.x'),
    form('x.x', 'x.x', '.x.'),
    { holds: 'mill', colours: support },
    { holds: 'cart', colours: support },
    { holds: 'scales', colours: support },
    { holds: 'rice', colours: support },
    { holds: 'granary', colours: support },
    { holds: 'strongroom', colours: support },
    { holds: 'hammering', colours: combat },
    { holds: 'mail', colours: combat },
    { holds: 'clash', colours: combat },
    { holds: 'deflected', colours: combat },
    { holds: 'yin-yang', colours: combat },
    { holds: 'helmet', second: 'snowflake-1', colours: combat },
    { holds: 'target', second: 'crossed-swords', colours: support },
    { holds: 'herbs', second: 'healing', colours: support },
    { holds: 'book', second: 'quill', colours: support },
];

export const pictures = sciences.map((look, id) => [`science_${id}.webp`, science, { ...look, quality: 88 }]);
