// Buttons of windows: plain ones that the game writes on, and those with their own caption.

import { button, round, states } from '../recipes/buttons.mjs';

const two = (ending = 'webp') => ({ normal: `n.${ending}`, down: `t.${ending}` });
const three = { ...two(), off: 'd.webp' };

const captioned = (name, caption, symbol, { endings = two(), face = 'red', w = 134 } = {}) =>
    states(`button_${name}_`, endings, button, { w, h: 60, size: 20, caption, symbol, face, quality: 92 });

const kingdomWar = (name, symbol, face) =>
    states(`btn_kindomfight_${name}_`, { normal: 'normal.png', down: 'down.png' }, round, { d: 74, symbol, face });

export const pictures = [
    // the game writes their captions
    ...states('btn_3_', { normal: 'n.png', down: 't.png' }, button, { face: 'red' }),
    ['btn_3_d.png', button, { face: 'red', state: 'down' }],
    ['dis_btn_3_n.png', button, { face: 'red', state: 'off' }],
    ...states('btn_2_', { normal: 'n.png', down: 't.png', off: 'n_disable.png' }, button, { face: 'blue' }),
    ['btn_2_d.png', button, { face: 'blue', state: 'down' }],
    ...states('btn_green_', { normal: 'n.png', down: 't.png' }, button, { face: 'green' }),
    ...states('btn_5_', { normal: 'n.png', down: 't.png' }, button, { w: 300, h: 74, face: 'dark' }),
    ...states('btn_6_', { normal: 'n.png', down: 't.png' }, button, { w: 270, h: 66, face: 'brown' }),
    ...states('btn_next_', { normal: 'n.png', down: 't.png' }, button, { w: 270, h: 66, face: 'green' }),
    ...states('choujiang_btn-', { normal: 'A.webp', down: 'B.webp' }, button, { w: 150, h: 58, face: 'green' }),
    ['recuit_btn_yellow_d.png', button, { face: ['#d9a648', '#94621c', '#4f310a'] }],
    ['recuit_btn_blue_d.png', button, { face: 'blue' }],
    ['recuit_btn_green_d.png', button, { face: 'green' }],

    // the panel of a building
    ...captioned('shengji', 'Upgrade', 'upgrade', { face: 'green' }),
    ['button_unshengji.png', button, { w: 134, h: 60, size: 20, caption: 'Upgrade', symbol: 'upgrade', state: 'off' }],
    ...captioned('buzheng', 'Formation', 'arrow-cluster', { face: 'blue' }),
    ...captioned('cku', 'Store house', 'locked-chest', { face: 'blue' }),
    ...captioned('keji', 'Science', 'scroll-unfurled', { face: 'blue' }),
    ...captioned('liangshi', 'Food', 'grain-bundle'),
    ...captioned('qianghua', 'Strengthen', 'anvil-impact'),
    ...captioned('shengchan', 'Produce', 'gear-hammer'),
    ...captioned('shengguan', 'Offices', 'laurel-crown', { face: 'blue' }),
    ...captioned('weipai', 'Merchants', 'camel', { face: 'blue' }),
    ...captioned('xunlian', 'Train', 'swordman'),
    ...captioned('yibing', 'Free call', 'meeple-group', { face: 'green', endings: three }),
    ...captioned('zhengbing', 'Call up', 'meeple-army'),
    ...captioned('zhengshou', 'Levy', 'receive-money'),
    ['button_tax_d.webp', button, { w: 134, h: 60, size: 20, caption: 'Levy', symbol: 'receive-money', state: 'off' }],

    // the world and its battles
    ...captioned('gongji', 'Attack', 'crossed-swords', { endings: three }),
    ...captioned('enter', 'Join', 'open-gate'),
    ...captioned('fangqi', 'Give Up', 'tattered-banner', { face: 'dark' }),
    ...captioned('gonglve', 'Records', 'open-book', { face: 'blue' }),
    ...captioned('jingru', 'Enter', 'medieval-gate', { endings: three }),
    ...captioned('liuyan', 'Message', 'quill-ink', { face: 'blue' }),
    ...captioned('lqiangshou', 'Rush', 'grain', { face: 'green' }),
    ...captioned('qianxi', 'Move', 'horse-head', { endings: three, face: 'blue' }),
    ...captioned('qihao', 'Banner', 'vertical-banner', { face: 'brown' }),
    ...captioned('touzi', 'Invest', 'coins', { endings: three, face: 'green' }),
    ...captioned('xinjian', 'Write', 'envelope', { face: 'blue' }),
    ...captioned('zhanl', 'Occupy', 'flying-flag'),
    ['button_strongs_n.webp', button, { w: 134, h: 60, size: 20, caption: 'Power Up', symbol: 'biceps', face: 'green' }],

    // round ones
    ...states('btn_close_', two('png'), round, { d: 54, symbol: 'mark-cross' }),
    ...states('btn_closebyteam_', { normal: 't.png', down: 'n.png' }, round, { d: 34, symbol: 'mark-cross' }),
    ...states('back_btn_', { normal: 'a.png', down: 'b.png' }, round, { d: 54, symbol: 'mark-back', face: 'brown' }),
    ...states('btn_back', { normal: '.webp', down: '2.webp' }, round, { d: 92, symbol: 'mark-back', face: 'brown' }),
    ...states('btn_help_', { normal: 'n.png', down: 't.png', off: 'c.png' }, round, { d: 48, symbol: 'mark-question', face: 'blue', symbolSize: 0.5 }),
    ...states('btn_buyjunling_', { normal: 'normal.png', down: 'down.png' }, round, { d: 30, symbol: 'mark-plus', face: 'green' }),
    ...states('choujiang_Add-', { normal: 'A.webp', down: 'B.webp' }, round, { d: 40, symbol: 'mark-plus', face: 'green' }),
    ...states('btn_cd_', two('png'), round, { d: 46, symbol: 'hourglass', face: 'green', symbolSize: 0.58 }),
    ...states('btn_playSound_', { normal: '1.png', down: '2.png' }, round, { d: 34, symbol: 'sound-on', face: 'green' }),
    ...states('btn_record_', { normal: '1.png', down: '2.png' }, round, { d: 84, symbol: 'old-microphone', face: 'green' }),
    ...states('question_', two('png'), round, { d: 40, symbol: 'mark-chevron', face: 'brown' }),
    ['voice_stop_btn.png', round, { d: 46, symbol: 'sound-off', face: 'brown', symbolSize: 0.6 }],
    ['voice_all_btn.png', round, { d: 46, symbol: 'sound-on', face: 'brown', symbolSize: 0.6 }],
    ['warn_add.png', round, { d: 44, symbol: 'mark-plus', face: 'green' }],

    // kingdom war
    ...kingdomWar('applylist', 'wax-tablet', 'brown'),
    ...kingdomWar('join', 'crossed-swords', 'red'),
    ...kingdomWar('watch', 'spyglass', 'blue'),
    ...kingdomWar('reward', 'open-treasure-chest', 'green'),
    ...kingdomWar('kinghistory', 'black-book', 'brown'),
    ...kingdomWar('kingtitle', 'crown', 'red'),
];
