// Buttons of windows: plain ones that the game writes on, and those with their own caption.

import { button, round, states } from '../recipes/buttons.mjs';

const two = (ending = 'webp') => ({ normal: `n.${ending}`, down: `t.${ending}` });
const three = { ...two(), off: 'd.webp' };

const captioned = (name, caption, holds, { endings = two(), face = 'red', w = 134 } = {}) =>
    states(`button_${name}_`, endings, button, { w, h: 60, size: 20, caption, holds, face, quality: 92 });

const kingdomWar = (name, holds, face) =>
    states(`btn_kindomfight_${name}_`, { normal: 'normal.png', down: 'down.png' }, round, { d: 74, holds, face });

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
    ...states('button_shengji_', two(), button, { w: 134, h: 60, size: 20, caption: 'Upgrade', symbol: 'upgrade', face: 'green', quality: 92 }),
    ['button_unshengji.png', button, { w: 134, h: 60, size: 20, caption: 'Upgrade', symbol: 'upgrade', state: 'off' }],
    ...captioned('buzheng', 'Formation', 'arrows', { face: 'blue' }),
    ...captioned('cku', 'Store house', 'chest', { face: 'blue' }),
    ...captioned('keji', 'Science', 'scroll', { face: 'blue' }),
    ...captioned('liangshi', 'Food', 'sheaf'),
    ...captioned('qianghua', 'Strengthen', 'hammering'),
    ...captioned('shengchan', 'Produce', 'building'),
    ...captioned('shengguan', 'Offices', 'wreath', { face: 'blue' }),
    ...captioned('weipai', 'Merchants', 'camel', { face: 'blue' }),
    ...captioned('xunlian', 'Train', 'soldier'),
    ...captioned('yibing', 'Free call', 'villagers', { face: 'green', endings: three }),
    ...captioned('zhengbing', 'Call up', 'soldiers'),
    ...captioned('zhengshou', 'Levy', 'levy'),
    ['button_tax_d.webp', button, { w: 134, h: 60, size: 20, caption: 'Levy', holds: 'levy', state: 'off' }],

    // the world and its battles
    ...captioned('gongji', 'Attack', 'swords', { endings: three }),
    ...captioned('enter', 'Join', 'gate'),
    ...captioned('fangqi', 'Give Up', 'surrender', { face: 'dark' }),
    ...captioned('gonglve', 'Records', 'book', { face: 'blue' }),
    ...captioned('jingru', 'Enter', 'gate', { endings: three }),
    ...captioned('liuyan', 'Message', 'quill', { face: 'blue' }),
    ...captioned('lqiangshou', 'Rush', 'sheaf', { face: 'green' }),
    ...captioned('qianxi', 'Move', 'horse', { endings: three, face: 'blue' }),
    ...captioned('qihao', 'Banner', 'standard', { face: 'brown' }),
    ...captioned('touzi', 'Invest', 'gold', { endings: three, face: 'green' }),
    ...captioned('xinjian', 'Write', 'letter', { face: 'blue' }),
    ...captioned('zhanl', 'Occupy', 'flag'),
    ['button_strongs_n.webp', button, { w: 134, h: 60, size: 20, caption: 'Power Up', holds: 'arm', face: 'green' }],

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
    ...kingdomWar('applylist', 'scroll', 'brown'),
    ...kingdomWar('join', 'swords', 'red'),
    ...kingdomWar('watch', 'spyglass', 'blue'),
    ...kingdomWar('reward', 'treasure', 'green'),
    ...kingdomWar('kinghistory', 'book', 'brown'),
    ...kingdomWar('kingtitle', 'crown', 'red'),
];
