// Heads: what somebody looks like from the front, put together from the files in heads/.

import { beard } from './heads/beards.mjs';
import { eye, eyebrow } from './heads/eyes.mjs';
import { ear, marks, nostrils } from './heads/face.mjs';
import { hairCap, hairdos, locks } from './heads/hair.mjs';
import { hats } from './heads/hats.mjs';
import { helmets } from './heads/helmets.mjs';
import { mouth } from './heads/mouth.mjs';
import { sitter } from './heads/sitter.mjs';
import { skin } from './heads/skin.mjs';

const headgear = { ...hairdos, ...hats, ...helmets };

/** Draws a head; gives { behind, front }: what hangs behind the body, and all the rest. */
export function head(look) {
    const who = sitter(look);
    const { bald, hat = 'bun' } = look;
    const growth = beard(who, look.beard); // before the hair: both draw from the same chance
    const { behind = [], over } = headgear[bald ? 'bun' : hat](who);
    return {
        behind,
        // only when it is asked for: the skin takes a while
        get front() {
            return [
                ear(who),
                skin(who),
                hat === 'hood' && hairCap(who),
                marks(who),
                nostrils(who),
                mouth(who),
                [1, -1].map((d) => eye(d, who)),
                [1, -1].map((d) => eyebrow(d, who)),
                growth,
                !bald && over,
                who.woman && hat !== 'hood' && locks(who),
            ];
        },
    };
}
