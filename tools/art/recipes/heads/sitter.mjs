// Who sits for the drawing of a head: his measures, his colours, and where a spot of the head is seen once it is turned.
//
// A head is laid out from the front (x to its left, y down, about 100 high from crown to chin, its middle at 0, 0) with a depth
// for every spot, and then turned a little to the side: so every feature sits right however it is shaped.

import { gold } from '../../lib/palette.mjs';
import { linear } from '../../lib/svg.mjs';
import { chance, ink, round, smooth, stroke } from '../heroes-brush.mjs';
import { mouthOf } from './mouth.mjs';
import { carving, headOf, jawOf, tipOf } from './relief.mjs';

const skins = {
    fair: ['#fbe3cc', '#efc3a0', '#b9785a'],
    tan: ['#f3cda4', '#dea273', '#955a3c'],
    dark: ['#cf9a6c', '#a66a43', '#5d3420'],
    red: ['#e58a66', '#c2492f', '#6b1c14'],
    pale: ['#f9eee0', '#e8cdb4', '#b08a72'],
    ruddy: ['#f5bb93', '#d9825a', '#8a432c'],
    lady: ['#fff0e2', '#f8d5bf', '#cf9380'],
};
export const skinOf = (look) => skins[look.skin ?? (look.woman ? 'lady' : 'tan')];

const depth = (x, y) => 34 * Math.sqrt(Math.max(0, 1 - (x / 42) ** 2)) * (1 - Math.max(0, -y - 20) / 70);

export function sitter(look) {
    const { woman, age = 1, fat = 0, hair = '#1d1614', turn = 0.3 } = look; // turn: the sine of the angle
    const ahead = Math.sqrt(1 - turn * turn);
    const at = (x, y, z = depth(x, y)) => [x * ahead + z * turn - 6, y];
    const turned = (points) => points.map((point) => at(...point));
    const [light, mid, dark] = skinOf(look);
    const mouth = mouthOf(look);
    const who = {
        look,
        turn,
        ahead,
        mouth,
        noseEnd: tipOf(look),
        apart: headOf(look).apart,
        woman,
        age,
        fat,
        w: (woman ? 33 : 35) + fat * 3, // half as wide as the face
        chin: (woman ? 47 : 50) + (look.long ?? 0) * 0.6 + headOf(look).long + mouth.open * 0.34,
        x0: at(0, 0, 4)[0], // the middle of the crown
        xf: at(0, -30, 36)[0], // and of the forehead
        skin: { light, mid, dark },
        hair,
        beardColour: look.beardColour ?? hair,
        cloth: look.hatColour ?? '#6a2d22',
        metal: look.metal ?? gold,
        random: chance((look.seed ?? 1) * 7 + 3),
        at,
        turned,
        shape: (points) => smooth(turned(points)),
        pen: (points, width, more) => stroke(turned(points), width, more),
    };
    who.relief = carving(who);
    // beards grow from whatever jaw there is
    who.broad = jawOf(who);
    who.onJaw = (x, y) => at(x * who.broad, y + (who.chin - 50) * 0.85);
    const onSkin = (points) => points.map(([x, y]) => at(x, y, depth(x, y) + who.relief(x, y)));
    who.skinShape = (points) => smooth(onSkin(points));
    who.skinPen = (points, width, more) => stroke(onSkin(points), width, more);
    return who;
}

// ---- paints -------------------------------------------------------------------------------------------------------

export const volume = (size, height, shine = 0.2) => round(size, { shade: 0.1 * height, light: 0.1 + shine * 0.4, hard: 4 });
export const shine = ({ bright, light, mid, dark }, angle = 30) => linear([bright, light, mid, dark], angle);
export const inked = (fill, width = 1.4, filter) => ({ fill, stroke: ink, strokeWidth: width, filter });
