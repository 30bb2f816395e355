// Heads: what somebody looks like from the front, put together from the files in heads/.

import { beard } from './heads/beards.mjs';
import { eye, eyebrow } from './heads/eyes.mjs';
import { ear, face, marks, mouth, nose } from './heads/face.mjs';
import { hairCap, hairdos, locks } from './heads/hair.mjs';
import { hats } from './heads/hats.mjs';
import { helmets } from './heads/helmets.mjs';
import { sitter } from './heads/sitter.mjs';

const headgear = { ...hairdos, ...hats, ...helmets };

/** Draws a head; gives { behind, front }: what hangs behind the body, and all the rest. */
export function head(look) {
    const who = sitter(look);
    const { bald, hat = 'bun' } = look;
    const growth = beard(who, look.beard); // before the hair: both draw from the same chance
    const { behind = [], over } = headgear[bald ? 'bun' : hat](who);
    return {
        behind,
        front: [
            ear(who),
            face(who),
            hat === 'hood' && hairCap(who),
            marks(who),
            nose(who),
            mouth(who),
            [1, -1].map((d) => eye(d, who)),
            [1, -1].map((d) => eyebrow(d, who)),
            growth,
            !bald && over,
            who.woman && hat !== 'hood' && locks(who),
        ],
    };
}
