// Reward icons by their numbers, and the wares of the workshop.

import { rewardIcon, ware } from '../recipes/equipment-wares.mjs';

export const pictures = [
    ...['gold', 'silver', 'food', 'soldiers', 'prestige', 'orders', 'merit', 'gear'].map((of, n) => [`rwd_${n}.png`, rewardIcon, { of }]),
    ...['secret', 'silver', 'food'].map((of, n) => [`trade_${n}.png`, rewardIcon, { of, w: 96 }]), // of the food market, by row
    ...['silk', 'porcelain', 'tea', 'rouge'].map((of, n) => [`sys_btn_wares${n + 1}_normal.png`, ware, { of }]),
];
