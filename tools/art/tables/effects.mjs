import { iron, lacquer, qualities, undyed } from '../lib/palette.mjs';
import { amount, aura, building, burning, camp, ember, finger, fire, frames, gift, glare, glitter, grown, hopping, jackpot, mine, openNow, opening, pearl, pulling, raindrop, recording, reelPicture, ring, running, skyLantern, snowflake, spark, sparkle, strengthened, tapped, warCall, workshop } from '../recipes/effects.mjs';
import { wavingFlag } from '../recipes/effects-war.mjs';
import { marked } from '../recipes/effects-marks.mjs';

const range = (count, make) => Array.from({ length: count }, (_, i) => make(i));
const button = { width: 182, height: 92, w: 154, h: 64 };      // lights round buttons of about 150 x 60

// The workshop gives at most this many wares at a time.
const MOST_WARES = 10;

export const pictures = [
    ...frames((n) => `btn_showlight_${n}.png`, 1, 6, running, { ...button, lights: 2 }),
    ...frames((n) => `plot_btn_${n}.png`, 1, 5, running, { ...button, lights: 1, ramp: 'ice', tail: 0.6 }),
    ...frames((n) => `effect_qianghua_${n}.png`, 1, 12, burning, { ...button, height: 100, reach: 12 }),
    ...frames((n) => `marget${n}.png`, 1, 6, running, { width: 304, height: 124, w: 274, h: 94, thick: 4, lights: 2 }),
    ...frames((n) => `active_light_${n}.png`, 0, 3, running, { width: 124, height: 124, w: 98, h: 98, r: 8, thick: 4, lights: 4, tail: 0.7 }),
    ...frames((n) => `click_point${n}.png`, 1, 4, tapped),
    ...frames((n) => `ball_${n}.png`, 0, 9, pearl),
    ...frames((n) => `finger_${n}.png`, 1, 12, finger),
    ...frames((n) => `talk000${n}.png`, 1, 11, hopping),
    ...frames((n) => `recording_000${n}.png`, 1, 10, recording),
    ...frames((n) => `cj_effect${n}.webp`, 1, 11, jackpot),
    ...frames((n) => `building_upgrade${n}.png`, 1, 9, building),
    ...[['15', 0.45], ['24', 0.75], ['3', 1]].map(([name, power]) => [`better_usegold_anim${name}.png`, glare, { power }]),
    ['city_arrow1.png', hopping, { w: 42, h: 50, t: 0 }],
    ['city_arrow2.png', hopping, { w: 42, h: 50, t: 0.5 }],
    // The game dyes them in the colours of a kingdom.
    ['local_flag1.png', wavingFlag, { phase: 0, colours: undyed }],
    ['local_flag2.png', wavingFlag, { phase: 1, colours: undyed }],
    ...[0, 1].map((phase) => [`home_flag${phase + 1}.png`, wavingFlag, { phase, colours: undyed, scale: 1.7 }]),
    ['now_bg.png', openNow, { t: 0, frame: 0 }], // shown until now_1 to now_13 play
    ['workshop_give_anim1.png', workshop, { moment: 0 }],
    ['workshop_give_anim2.png', workshop, { moment: 1 }],
    ...range(MOST_WARES, (i) => [`workshop_give_anim3_${i + 1}.png`, workshop, { amount: i + 1 }]),
    ...range(MOST_WARES, (i) => [`font_workshop_give${i + 1}.png`, amount, { words: `+${i + 1}` }]),
    // Textures of rain.plist, snow.plist, star.plist, embers.plist and lanterns.plist.
    ['particle_rain.png', raindrop],
    ['particle_snow.png', snowflake],
    ['particle_star.png', spark],
    ['particle_ember.png', ember],
    ['particle_lantern.png', skyLantern],
];

const reels = [['gold', lacquer], ['silver', qualities[1]], ['sword', iron], ['dragon', qualities[5]], ['orders', qualities[3]], ['merit', qualities[4]], ['horse', qualities[2]], ['prestige', qualities[2]]];

export const sheets = {
    'activity_special.plist': frames((n) => `activity_special_${n}.png`, 1, 10, sparkle, { size: 90 }),
    'giftAction.plist': [
        ...frames((n) => `action_gf_${n}.png`, 1, 8, gift),
        ...frames((n) => `LBGS000${n}.png`, 1, 14, aura, { width: 84, height: 84, x: 31, y: 55, radius: 52 }),
    ],
    'cjImage.plist': reels.map(([what, colours], i) => [`cj_${i + 1}.png`, reelPicture, { what, colours }]),
    'nextArmy.plist': [0, 1, 2].flatMap((type) => frames((n) => `cur_item_${type}_${n}.png`, 1, 16, marked, { type })),
    'currentItem.plist': frames((n) => `sdkp_${n}.png`, 1, 19, glitter, { width: 300, height: 280 }),
    'Enhance.plist': frames((n) => `enhance_${n}.png`, 1, 7, strengthened),
    'purple.plist': frames((n) => `purple_${n}.png`, 1, 30, running, { width: 108, height: 108, w: 77, h: 77, r: 7, ramp: 'violet', lights: 2, laps: 2 }),
    'War.plist': frames((n) => `War-${n}.png`, 1, 20, warCall),
    'attack_animation.plist': frames((n) => `attack_animation_${n}.png`, 1, 20, burning, { width: 176, height: 104, w: 134, h: 60, reach: 16 }),
    'upgrade.plist': frames((n) => `upgrade_${n}.png`, 1, 30, grown),
    // Not circle.png: that is the bullet of numbered paragraphs.
    'circle.plist': {
        frames: [
            ...frames((n) => `circle_${n}.png`, 0, 9, ring, { size: 176, radius: 56, dx: 3, dy: 9 }),
            ...frames((n) => `circle_big_${n}.png`, 0, 9, ring, { size: 336, radius: 130, dx: 3, dy: 9 }),
        ],
        texture: 'circle_rings.png',
    },
    'fire.plist': [
        ...frames((n) => `fire_${n}.png`, 1, 14, fire),
        ...frames((n) => `now_${n}.png`, 1, 13, openNow),
    ],
    'mineFightResource.plist': [
        ...range(5, (i) => [`minefight_info_${i + 1}.png`, mine, { level: i + 1 }]),
        ...range(3, (i) => [`minefight_info_0${i}.png`, camp, { kingdom: i }]),
    ],
    'boxopen.plist': frames((n) => `boxopen_${n}.png`, 1, 22, opening),
    'choujiangld.plist': frames((n) => `choujiangld_${n}.png`, 1, 20, pulling),
};
