// The sixty heroes by their ids: portrait, half-length and full body from one look each. Words of a look: recipes/heroes*.mjs.

import { fullBody, halfLength, portrait } from '../recipes/heroes.mjs';

const [wei, shu, wu, free] = [0, 1, 2, -1];
const grey = '#a8a296', white = '#eee9dc';
const silver = { armourColour: '#aab4bd' };
const scholar = { dress: 'robe' };

export const heroes = {
    1: { stars: 2, kingdom: wei, hat: 'helmet', metal: { bright: '#dfeaf5', light: '#8fa9c6', mid: '#506e92', dark: '#283c58' }, weapon: 'sabre', weave: 'scales', jaw: 1.16, fat: 0.6, beard: 'short', brow: 'thick', big: 1.08 },
    2: { stars: 2, kingdom: shu, hat: 'scarf', hatColour: '#8a6a3a', dress: 'light', weapon: 'sword', skin: 'ruddy', age: 2.2, hair: '#6f6a62', beard: 'full', colour: '#5d7a48' },
    3: { stars: 2, kingdom: wu, hat: 'bun', hair: '#4c4541', browColour: '#5a5450', weapon: 'sabre', cloak: '#a32a20', age: 1.9, beard: 'goatee', colour: '#7a3a30' },
    4: { stars: 2, kingdom: wei, woman: true, hat: 'lady', dress: 'dress', colour: '#9cc4e4', trimColour: '#3f6ea5', item: 'zither', pattern: '#ffffff', flower: '#f4f0ff' },
    5: { stars: 2, kingdom: shu, ...scholar, hat: 'cap', hatColour: '#2f7444', fat: 1.6, jaw: 1.2, eyes: 'kind', mood: 1, beard: 'thin', colour: '#3f9a5a', trimColour: '#e6b74a', pattern: '#e9d27a', item: 'pouch' },
    6: { stars: 2, kingdom: wu, woman: true, hat: 'buns', hatColour: '#c8372a', dress: 'dress', colour: '#f5ece4', trimColour: '#c8372a', item: 'disc', pattern: '#e88f88', mood: 1 },
    7: { stars: 3, kingdom: wei, ...scholar, hat: 'official', hatColour: '#27406b', long: 5, beard: 'sage', age: 1.6, colour: '#3d5e92', trimColour: '#c7a45a', item: 'scroll' },
    8: { stars: 3, kingdom: shu, ...scholar, hat: 'scholar', hatColour: '#2b4a35', eyes: 'sharp', brow: 'thin', beard: 'thin', jaw: 0.85, skin: 'pale', colour: '#4c7a56', item: 'book' },
    9: { stars: 3, kingdom: wu, ...scholar, hat: 'official', hatColour: '#5a1813', age: 2.6, hair: white, beard: 'sage', brow: 'fierce', mood: -1, colour: '#a8342a', trimColour: '#2e2320', item: 'scroll' },
    10: { stars: 3, kingdom: wei, hat: 'scarf', hatColour: '#e9e4d6', weapon: 'axe', beard: 'goatee', brow: 'thick', colour: '#34578c', armourColour: '#60748c', cloak: '#2c4a80' },
    11: { stars: 3, kingdom: shu, hat: 'fur', hatColour: '#7a5a38', weapon: 'spear', fur2: '#cdb48c', skin: 'fair', dress: 'light', colour: '#4f8050', weaponLook: { tassel: '#c8372a' } },
    12: { stars: 3, kingdom: wu, hat: 'feathers', dress: 'bare', weapon: 'sabre', second: 'axe', skin: 'ruddy', mood: 2, beard: 'curled', scarf: '#c8372a', trousers: '#8c2a20', sash: '#e0a83a', paint: '#2a4a6a' },
    13: { stars: 3, kingdom: wei, hat: 'winged', metal: { bright: '#e6edf2', light: '#9fb0c0', mid: '#5f7388', dark: '#2f3f50' }, big: 1.14, jaw: 1.18, weapon: 'sabre', beard: 'full', cloak: '#23457c', beasts: true },
    14: { stars: 3, kingdom: free, hat: 'helmet', metal: { bright: '#ffffff', light: '#e2e6ea', mid: '#b0b8c0', dark: '#6b747e' }, plume: '#f4f0e6', weapon: 'bow', onBack: 'quiver', colour: '#e6e2d6', armourColour: '#c3cad0', cloak: '#f2efe6', beard: 'curled', eyes: 'sharp', skin: 'fair' },
    15: { stars: 3, kingdom: shu, hat: 'band', hatColour: '#3a7a3c', skin: 'dark', big: 1.18, jaw: 1.2, weapon: 'glaive', beard: 'wild', brow: 'thick', eyes: 'round', dress: 'light', colour: '#3e5a36', armourColour: '#5c5a48' },
    16: { stars: 3, kingdom: wu, hat: 'helmet', metal: { bright: '#f3d489', light: '#c9984c', mid: '#94692c', dark: '#573a17' }, weapon: 'whip', age: 2.3, hair: grey, beard: 'full', scar: true, colour: '#8a3226', armourColour: '#8a6a48' },
    17: { stars: 3, kingdom: wei, ...scholar, hat: 'official', hatColour: '#1d2c4a', skin: 'fair', beard: 'wise', eyes: 'kind', colour: '#6f9ac8', trimColour: '#e8dcb8', item: 'pouch', pattern: '#dcecff' },
    18: { stars: 3, kingdom: shu, woman: true, hat: 'ponytail', hatColour: '#3c9a50', dress: 'dress', skin: 'tan', colour: '#6aa86c', trimColour: '#8a5a2a', item: 'tools', hair: '#4a2c18' },
    19: { stars: 3, kingdom: wu, ...scholar, hat: 'broad', hatColour: '#4a2a22', eyes: 'kind', beard: 'goatee', mood: 1, fat: 0.6, colour: '#b8604a', trimColour: '#f0e0c0', item: 'scroll' },
    20: { stars: 4, kingdom: wei, hat: 'winged', weapon: 'bow', onBack: 'quiver', cloak: '#2f66b4', beard: 'curled', brow: 'fierce', eyes: 'sharp', colour: '#2c4f8a', armourColour: '#7088a8' },
    21: { stars: 4, kingdom: shu, hat: 'helmet', weapon: 'bow', onBack: 'quiver', age: 2.8, hair: white, beard: 'sage', brow: 'bushy', eyes: 'sharp', skin: 'ruddy', colour: '#a87a2a', armourColour: '#c99a3c', cloak: '#2f7a45', plume: '#e8b03c' },
    22: { stars: 4, kingdom: wu, woman: true, hat: 'ponytail', hatColour: '#c8372a', dress: 'light', weapon: 'bow', onBack: 'quiver', brow: 'raised', colour: '#c43a2c', armourColour: '#b0563c', cloak: '#e0604a' },
    23: { stars: 4, kingdom: wei, hat: 'helmet', metal: { bright: '#ffffff', light: '#d4e2f2', mid: '#93b0d2', dark: '#4a668c' }, plume: '#5f9ae0', tall: 62, weapon: 'spear', skin: 'fair', eyes: 'sharp', brow: 'thin', beard: 'curled', colour: '#5a86c0', cloak: '#e4ecf6', weaponLook: { tassel: '#3a6fc0' } },
    24: { stars: 4, kingdom: shu, hat: 'beast', fur: '#e9c46a', maneColour: '#fffaf0', weapon: 'spear', skin: 'fair', eyes: 'sharp', fur2: '#f6f2e8', ...silver, colour: '#dfe6e2', cloak: '#3c9a50', weaponLook: { tassel: '#e8e2d2' } },
    25: { stars: 4, kingdom: wu, hat: 'coronet', weapon: 'ji', second: 'ji', beard: 'goatee', brow: 'thick', jaw: 1.08, colour: '#a03a2c', cloak: '#6a1f18', weaponLook: { long: 220 }, onBack: 'quiver' },
    26: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', hatColour: '#6f7f5c', age: 2.9, hair: white, beard: 'sage', brow: 'bushy', eyes: 'kind', mood: 1, skin: 'ruddy', colour: '#c9c4a2', trimColour: '#5c6f48', item: 'gourd' },
    27: { stars: 4, kingdom: wei, dress: 'bare', bald: true, big: 1.26, fat: 1.5, jaw: 1.3, weapon: 'mace', skin: 'ruddy', brow: 'thick', eyes: 'round', beard: 'short', trousers: '#24467e', sash: '#3a6fc0', scarf: '#8a6a48' },
    28: { stars: 4, kingdom: shu, hat: 'wild', band: true, hatColour: '#5c2a1c', skin: 'red', weapon: 'sabre', brow: 'fierce', eyes: 'round', beard: 'short', colour: '#4c5a34', armourColour: '#7a5a40' },
    29: { stars: 4, kingdom: wu, hat: 'band', hatColour: '#d0392a', skin: 'fair', dress: 'light', weapon: 'sword', brow: 'raised', mood: 1, sash: '#d0392a', scarf: '#d0392a', colour: '#6d3a34', mane: 30 },
    30: { stars: 4, kingdom: wei, hat: 'helmet', metal: { bright: '#d6dde6', light: '#8492a4', mid: '#4c5a6c', dark: '#232c38' }, plume: '#2f66b4', patch: -1, weapon: 'spear', beard: 'full', brow: 'fierce', colour: '#263f6c', cloak: '#1c3564', beasts: true, weaponLook: { tassel: '#2f66b4' } },
    31: { stars: 4, kingdom: shu, hat: 'scarf', hatColour: '#2b2624', skin: 'dark', weapon: 'serpent', beard: 'wild', brow: 'fierce', eyes: 'round', jaw: 1.22, fat: 0.8, big: 1.14, mood: 2, colour: '#2f3a34', armourColour: '#4a5650', cloak: '#1d5a34' },
    32: { stars: 4, kingdom: wu, hat: 'coronet', weapon: 'sword', item: 'book', skin: 'fair', beard: 'thin', eyes: 'sharp', cloak: '#f4efe6', colour: '#b04a3a', dress: 'light' },
    33: { stars: 4, kingdom: wei, ...scholar, hat: 'loose', skin: 'pale', eyes: 'narrow', mood: 1, jaw: 0.85, colour: '#8fb4dc', trimColour: '#27406b', item: 'cup', mane: 86, pattern: '#ffffff' },
    34: { stars: 4, kingdom: shu, ...scholar, hat: 'straw', skin: 'dark', nose: 1.7, fat: 0.8, brow: 'bushy', eyes: 'round', beard: 'short', colour: '#7a7a50', trimColour: '#4a3a24', item: 'gourd' },
    35: { stars: 4, kingdom: wu, hat: 'scholar', hatColour: '#f0e6d4', skin: 'fair', jaw: 0.88, eyes: 'kind', dress: 'light', weapon: 'torch', item: 'scroll', colour: '#d88a5c', armourColour: '#c99a5c', cloak: '#c8372a' },
    36: { stars: 5, kingdom: wei, hat: 'wild', band: true, hatColour: '#3a6fc0', big: 1.24, jaw: 1.28, skin: 'ruddy', weapon: 'ji', second: 'ji', brow: 'fierce', eyes: 'sharp', beard: 'wild', dress: 'bare', fur2: '#dc9a3e', spots: '#2a160c', trousers: '#1f3358', weaponLook: { long: 230 } },
    37: { stars: 5, kingdom: shu, hat: 'scarf', hatColour: '#2f7a45', skin: 'red', long: 3, weapon: 'glaive', beard: 'long', brow: 'thick', eyes: 'narrow', colour: '#2b7a44', armourColour: '#5c8a5c', cloak: '#2b6a3c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    38: { stars: 5, kingdom: wu, hat: 'bun', dress: 'bare', scars: true, scar: true, big: 1.14, weapon: 'sword', jaw: 1.14, beard: 'short', brow: 'thick', skin: 'tan', trousers: '#7a241c', sash: '#c8372a', cloak: '#7c1f18', weaponLook: { long: 240 } },
    39: { stars: 5, kingdom: wei, hat: 'coronet', skin: 'fair', eyes: 'narrow', brow: 'thick', beard: 'wise', age: 1.6, weapon: 'sword', colour: '#1f2c48', armourColour: '#3c4f72', cloak: '#2a57a8', beasts: true, trimColour: '#e0b040', weaponLook: { jewel: '#3a8fe0' } },
    40: { stars: 5, kingdom: shu, hat: 'coronet', ears: true, skin: 'fair', eyes: 'kind', beard: 'thin', mood: 1, weapon: 'sword', second: 'sword', colour: '#3f9a5a', armourColour: '#c7a24c', cloak: '#2f8a48', trimColour: '#f0cc60' },
    41: { stars: 5, kingdom: wu, hat: 'mian', iris: '#2fae7c', beard: 'goatee', hair: '#33203a', beardColour: '#6a3a78', browColour: '#4c2c58', jaw: 1.12, skin: 'fair', dress: 'robe', colour: '#b5281e', trimColour: '#f0c040', pattern: '#f7cf62', item: 'scroll' },
    42: { stars: 5, kingdom: wei, hat: 'helmet', metal: { bright: '#dfeaf5', light: '#7f9cc4', mid: '#3f6298', dark: '#1c335c' }, plume: '#3a7fe0', tall: 56, weapon: 'ji', beard: 'goatee', brow: 'fierce', eyes: 'sharp', colour: '#2c4f8a', cloak: '#1f3f78', beasts: true, weaponLook: { tassel: '#3a7fe0' } },
    43: { stars: 5, kingdom: shu, hat: 'winged', metal: { bright: '#ffffff', light: '#e6edf0', mid: '#b2c0c8', dark: '#6a7a84' }, plume: '#ffffff', skin: 'fair', eyes: 'sharp', weapon: 'spear', ...silver, colour: '#dfe8ea', cloak: '#f3f4ee', trimColour: '#5ab07a', beasts: true, weaponLook: { tassel: '#e8e2d2' } },
    44: { stars: 5, kingdom: wu, hat: 'beast', stripes: true, fur: '#e69a34', skin: 'fair', mood: 2, brow: 'raised', weapon: 'spear', colour: '#b83428', armourColour: '#d08a34', cloak: '#c8281c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    45: { stars: 5, kingdom: wei, ...scholar, hat: 'official', hatColour: '#15181f', iris: '#c99a2c', eyes: 'sharp', brow: 'fierce', beard: 'wise', hair: '#4a4a50', age: 2, skin: 'pale', colour: '#262a38', trimColour: '#5f86c4', pattern: '#5a6a90', item: 'scroll' },
    46: { stars: 5, kingdom: shu, ...scholar, hat: 'silk', hatColour: '#4f8a80', skin: 'fair', eyes: 'kind', beard: 'wise', colour: '#ece6d6', trimColour: '#2c3a38', pattern: '#6fa69a', item: 'fan' },
    47: { stars: 5, kingdom: wu, hat: 'coronet', skin: 'fair', jaw: 0.9, eyes: 'sharp', brow: 'thin', item: 'zither', dress: 'robe', colour: '#d24a38', trimColour: '#f4dca0', pattern: '#ffd9a0', cloak: '#f4efe6' },
    48: { stars: 2, kingdom: free, hat: 'helmet', metal: { bright: '#e6ebec', light: '#a5aeb4', mid: '#69737c', dark: '#363d45' }, big: 1.2, jaw: 1.24, weapon: 'sabre', beard: 'full', brow: 'fierce', fur2: '#d8a850', spots: '#3a2210', colour: '#5c4638' },
    49: { stars: 3, kingdom: free, ...scholar, hat: 'scarf', hatColour: '#e6b422', age: 2.1, hair: '#7a7468', beard: 'sage', eyes: 'round', colour: '#e0ac2c', trimColour: '#7a4a14', weapon: 'staff', pattern: '#8a5a14' },
    50: { stars: 3, kingdom: free, hat: 'winged', weapon: 'spear', beard: 'curled', brow: 'raised', mood: -1, colour: '#a8762a', armourColour: '#d8a83c', cloak: '#e6b83c', jaw: 1.1, weaponLook: { tassel: '#e6b83c' } },
    51: { stars: 3, kingdom: free, hat: 'beast', fur: '#8a9098', maneColour: '#d6dade', weapon: 'trident', beard: 'full', brow: 'fierce', skin: 'dark', colour: '#4a4f58', fur2: '#9aa0a6' },
    52: { stars: 4, kingdom: free, hat: 'helmet', metal: { bright: '#aab0b8', light: '#5a6068', mid: '#2f343a', dark: '#16191d' }, trim: { bright: '#f0f0f0', light: '#c0c4c8', mid: '#888e94', dark: '#50565c' }, weapon: 'spear', eyes: 'narrow', mood: -1, colour: '#2a2c32', armourColour: '#3c4148', cloak: '#1c1d22', beard: 'stubble', weaponLook: { tassel: '#3a3c42' } },
    53: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', hatColour: '#5a4638', beard: 'goatee', brow: 'worried', colour: '#8a7458', trimColour: '#3a2c22', item: 'book', scarf: '#a8906a' },
    54: { stars: 4, kingdom: free, hat: 'fur', hatColour: '#e8e2d4', furColour: '#ffffff', weapon: 'sabre', skin: 'pale', beard: 'full', brow: 'fierce', colour: '#e4ded0', armourColour: '#8c8c90', cloak: '#c8c2b4', scarf: '#f4f0e6' },
    55: { stars: 4, kingdom: free, hat: 'feathers', skin: 'dark', big: 1.18, fat: 1.1, jaw: 1.24, dress: 'bare', beard: 'wild', eyes: 'round', weapon: 'axe', fur2: '#c8843a', spots: '#3a1c0c', paint: '#e8dcc0', trousers: '#8a4a1c', sash: '#2f8f78' },
    56: { stars: 4, kingdom: free, woman: true, hat: 'feathers', skin: 'tan', hair: '#a8321c', browColour: '#6a1c10', dress: 'light', brow: 'raised', weapon: 'spear', paint: '#c8372a', colour: '#c8601c', armourColour: '#b07a34', fur2: '#e0a850', wide: 10, mane: 110, weaponLook: { tassel: '#e0602a' } },
    57: { stars: 4, kingdom: free, ...scholar, hat: 'hood', hatColour: '#5a4670', age: 2.5, hair: grey, beard: 'thin', eyes: 'narrow', mood: 1, skin: 'pale', colour: '#4c3c5c', trimColour: '#a88a4a', item: 'scroll' },
    58: { stars: 5, kingdom: free, woman: true, hat: 'loops', dress: 'dress', colour: '#f0a8bc', trimColour: '#b04a8a', pattern: '#fff0f6', item: 'disc', forehead: true, flower: '#ffd0e0', mane: 120 },
    59: { stars: 5, kingdom: free, ...scholar, hat: 'loose', patch: 1, age: 2.9, hair: white, beard: 'sage', brow: 'bushy', mood: 2, skin: 'ruddy', colour: '#6a8f9c', trimColour: '#e8e2cc', pattern: '#d6ecec', weapon: 'staff', item: 'peach', mane: 90, wide: 8 },
    60: { stars: 5, kingdom: free, hat: 'pheasant', skin: 'fair', brow: 'fierce', eyes: 'sharp', jaw: 1.05, big: 1.08, weapon: 'halberd', colour: '#7d2520', armourColour: '#c08a2c', cloak: '#9a1c1c', beasts: true, weave: 'scales', weaponLook: { tassel: '#c8281c' } },
};
for (const [id, look] of Object.entries(heroes)) look.seed = Number(id);

export const pictures = [
    ['general_0.webp', portrait, { ...heroes[14], quality: 92 }],
    ...Object.entries(heroes).flatMap(([id, look]) => [
        [`general_${id}.webp`, portrait, { ...look, quality: 92 }],
        [`general_re${id}.webp`, halfLength, { ...look, quality: 88 }],
        [`sa_${id}.webp`, fullBody, { ...look, quality: 88 }],
    ]),
];
