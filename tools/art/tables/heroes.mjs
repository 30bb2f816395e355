// The sixty heroes by their ids: portrait, half-length and full body from one look each. Words of a look: recipes/heroes*.mjs.

import { fullBody, halfLength, heroCard, portrait, worn } from '../recipes/heroes.mjs';

const [wei, shu, wu, free] = [0, 1, 2, -1];
const grey = '#a8a296', white = '#eee9dc';
const silver = { armourColour: '#aab4bd' };
const scholar = { dress: 'robe' };

export const heroes = {
    1: { stars: 2, kingdom: wei, hat: 'laced', metal: { bright: '#dfeaf5', light: '#8fa9c6', mid: '#506e92', dark: '#283c58' }, cord: '#2f5aa0', weapon: 'sabre', weave: 'scales', skin: 'ruddy', jaw: 1.22, fat: 1, long: -3, nose: 1.5, scar: true, beard: 'short', brow: 'thick', eyes: 'sharp', mood: 1, turn: 0.2, big: 1.08 },
    2: { stars: 2, kingdom: shu, hat: 'turban', hatColour: '#8a6a3a', dress: 'light', weapon: 'sword', skin: 'dark', age: 2.2, gaunt: true, nose: 1.3, hair: '#77716a', beard: 'full', eyes: 'kind', brow: 'bushy', turn: 0.36, colour: '#5d7a48', away: true },
    3: { stars: 2, kingdom: wu, hat: 'bun', hair: '#2c2522', temples: '#c4bfb6', beardColour: '#8c857c', browColour: '#4a423d', weapon: 'sabre', cloak: '#a32a20', age: 1.9, gaunt: true, beard: 'wise', eyes: 'narrow', colour: '#7a3a30' },
    4: { stars: 2, kingdom: wei, woman: true, hat: 'lady', eyes: 'sad', brow: 'worried', long: 3, jaw: 0.92, turn: 0.42, away: true, dress: 'dress', colour: '#9cc4e4', trimColour: '#3f6ea5', item: 'zither', pattern: '#ffffff', flower: '#f4f0ff' },
    5: { stars: 2, kingdom: shu, ...scholar, hat: 'cap', hatColour: '#2f7444', fat: 1.6, jaw: 1.2, eyes: 'kind', mood: 1, beard: 'thin', colour: '#3f9a5a', trimColour: '#e6b74a', pattern: '#e9d27a', item: 'pouch' },
    6: { stars: 2, kingdom: wu, woman: true, hat: 'buns', hatColour: '#c8372a', dress: 'dress', colour: '#f5ece4', trimColour: '#c8372a', item: 'disc', pattern: '#e88f88', mood: 1, fat: 0.6, turn: 0.16 },
    7: { stars: 3, kingdom: wei, height: 1.14, ...scholar, hat: 'official', hatColour: '#27406b', long: 5, skin: 'dark', jaw: 1.16, nose: 1.4, brow: 'bushy', turn: 0.2, beard: 'sage', age: 1.6, colour: '#3d5e92', trimColour: '#c7a45a', item: 'scroll' },
    8: { stars: 3, kingdom: shu, ...scholar, hat: 'scholar', hatColour: '#2b4a35', eyes: 'sharp', brow: 'thin', beard: 'thin', jaw: 0.85, skin: 'pale', colour: '#4c7a56', item: 'book' },
    9: { stars: 3, kingdom: wu, ...scholar, hat: 'official', hatColour: '#5a1813', age: 2.6, hair: white, beard: 'sage', brow: 'fierce', mood: -1, colour: '#a8342a', trimColour: '#2e2320', item: 'scroll' },
    10: { stars: 3, kingdom: wei, hat: 'turban', hatColour: '#e9e4d6', weapon: 'axe', age: 1.6, jaw: 1.14, beard: 'short', brow: 'thick', eyes: 'narrow', turn: 0.18, colour: '#34578c', armourColour: '#60748c', cloak: '#2c4a80' },
    11: { stars: 3, kingdom: shu, hat: 'scarf', hatColour: '#a87c48', weapon: 'spear', fur2: '#cdb48c', skin: 'tan', beard: 'short', gaunt: true, brow: 'thick', turn: 0.4, away: true, dress: 'light', colour: '#4f8050', weaponLook: { tassel: '#c8372a' } },
    12: { stars: 3, kingdom: wu, hat: 'feathers', dress: 'bare', weapon: 'sabre', second: 'axe', skin: 'ruddy', mood: 2, beard: 'curled', scarf: '#c8372a', trousers: '#8c2a20', sash: '#e0a83a', paint: '#2a4a6a' },
    13: { stars: 3, kingdom: wei, stance: 'pommel', hat: 'laced', metal: { bright: '#f3e0b0', light: '#c9a060', mid: '#a8803f', dark: '#573a17' }, cord: '#23457c', plume: '#23457c', big: 1.14, jaw: 1.2, fat: 1.3, age: 1.9, nose: 1.3, eyes: 'calm', brow: 'bushy', weapon: 'sabre', beard: 'wise', skin: 'fair', turn: 0.16, cloak: '#23457c', beasts: true },
    14: { stars: 3, kingdom: free, hat: 'helmet', metal: { bright: '#ffffff', light: '#e2e6ea', mid: '#b0b8c0', dark: '#6b747e' }, plume: '#f4f0e6', tall: 58, weapon: 'bow', onBack: 'quiver', colour: '#e6e2d6', armourColour: '#c3cad0', cloak: '#f2efe6', beard: 'curled', eyes: 'sharp', brow: 'raised', gaunt: true, skin: 'ruddy', away: true },
    15: { stars: 3, kingdom: shu, hat: 'band', hatColour: '#3a7a3c', skin: 'dark', big: 1.18, jaw: 1.2, weapon: 'glaive', beard: 'wild', brow: 'thick', eyes: 'round', dress: 'light', colour: '#3e5a36', armourColour: '#5c5a48' },
    16: { stars: 3, kingdom: wu, hat: 'band', hatColour: '#8a2a20', mane: 34, weapon: 'whip', age: 2.5, hair: '#b4aea2', browColour: '#d8d2c6', skin: 'ruddy', beard: 'full', brow: 'fierce', nose: 1.4, jaw: 1.12, scar: true, colour: '#8a3226', armourColour: '#8a6a48' },
    17: { stars: 3, kingdom: wei, ...scholar, hat: 'official', hatColour: '#1d2c4a', skin: 'fair', beard: 'wise', eyes: 'kind', jaw: 0.92, turn: 0.4, away: true, colour: '#6f9ac8', trimColour: '#e8dcb8', item: 'pouch', pattern: '#dcecff' },
    18: { stars: 3, kingdom: shu, woman: true, hat: 'ponytail', hatColour: '#3c9a50', dress: 'dress', skin: 'tan', colour: '#6aa86c', trimColour: '#8a5a2a', item: 'tools', hair: '#4a2c18' },
    19: { stars: 3, kingdom: wu, ...scholar, hat: 'broad', hatColour: '#4a2a22', eyes: 'kind', beard: 'goatee', mood: 1, fat: 0.6, colour: '#b8604a', trimColour: '#f0e0c0', item: 'scroll' },
    20: { stars: 4, kingdom: wei, hat: 'band', hatColour: '#2f66b4', mane: 62, wide: 8, weapon: 'bow', onBack: 'quiver', cloak: '#2f66b4', skin: 'tan', gaunt: true, long: 3, jaw: 0.92, beard: 'goatee', brow: 'fierce', eyes: 'sharp', turn: 0.4, colour: '#2c4f8a', armourColour: '#7088a8', away: true },
    21: { stars: 4, kingdom: shu, hat: 'helmet', weapon: 'bow', onBack: 'quiver', age: 2.8, hair: white, beard: 'sage', brow: 'bushy', eyes: 'sharp', skin: 'ruddy', colour: '#a87a2a', armourColour: '#c99a3c', cloak: '#2f7a45', plume: '#e8b03c' },
    22: { stars: 4, kingdom: wu, woman: true, hat: 'ponytail', hatColour: '#c8372a', dress: 'light', weapon: 'bow', onBack: 'quiver', brow: 'raised', colour: '#c43a2c', armourColour: '#b0563c', cloak: '#e0604a' },
    23: { stars: 4, kingdom: wei, hat: 'gauze', hatColour: '#5a86c0', plume: '#b8783c', weapon: 'spear', skin: 'fair', eyes: 'narrow', brow: 'thin', beard: 'thin', jaw: 0.88, long: 2, mood: 1, turn: 0.34, colour: '#5a86c0', cloak: '#e4ecf6', weaponLook: { tassel: '#3a6fc0' } },
    24: { stars: 4, kingdom: shu, hat: 'beast', fur: '#e9c46a', maneColour: '#fffaf0', weapon: 'spear', skin: 'fair', eyes: 'sharp', fur2: '#f6f2e8', ...silver, colour: '#dfe6e2', cloak: '#3c9a50', weaponLook: { tassel: '#e8e2d2' } },
    25: { stars: 4, kingdom: wu, hat: 'coronet', weapon: 'ji', second: 'ji', beard: 'short', brow: 'thick', jaw: 1.16, turn: 0.2, nose: 1.2, colour: '#a03a2c', cloak: '#6a1f18', weaponLook: { long: 220 }, onBack: 'quiver' },
    26: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', hatColour: '#6f7f5c', age: 2.9, hair: white, beard: 'sage', brow: 'bushy', eyes: 'kind', mood: 1, skin: 'ruddy', colour: '#c9c4a2', trimColour: '#5c6f48', item: 'gourd' },
    27: { stars: 4, kingdom: wei, dress: 'bare', bald: true, big: 1.26, fat: 1.5, jaw: 1.3, weapon: 'mace', skin: 'ruddy', brow: 'thick', eyes: 'round', beard: 'short', trousers: '#24467e', sash: '#3a6fc0', scarf: '#8a6a48' },
    28: { stars: 4, kingdom: shu, hat: 'wild', band: true, hatColour: '#5c2a1c', skin: 'red', weapon: 'sabre', brow: 'fierce', eyes: 'round', beard: 'short', colour: '#4c5a34', armourColour: '#7a5a40' },
    29: { stars: 4, kingdom: wu, hat: 'band', hatColour: '#d0392a', skin: 'fair', dress: 'light', weapon: 'sword', brow: 'raised', mood: 1, sash: '#d0392a', scarf: '#d0392a', colour: '#6d3a34', mane: 30 },
    30: { stars: 4, kingdom: wei, hat: 'bun', patch: -1, weapon: 'spear', skin: 'ruddy', age: 1.7, jaw: 1.14, nose: 1.2, beard: 'full', brow: 'fierce', eyes: 'sharp', mood: -1, turn: 0.22, colour: '#263f6c', cloak: '#1c3564', beasts: true, weaponLook: { tassel: '#2f66b4' } },
    31: { stars: 4, kingdom: shu, stance: 'guard', hat: 'scarf', hatColour: '#2b2624', skin: 'dark', weapon: 'serpent', beard: 'wild', brow: 'fierce', eyes: 'round', jaw: 1.22, fat: 0.8, big: 1.14, mood: 2, colour: '#2f3a34', armourColour: '#4a5650', cloak: '#1d5a34' },
    32: { stars: 4, kingdom: wu, hat: 'coronet', weapon: 'sword', item: 'book', skin: 'fair', beard: 'thin', eyes: 'kind', mood: 1, turn: 0.4, away: true, cloak: '#f4efe6', colour: '#b04a3a', dress: 'light' },
    33: { stars: 4, kingdom: wei, ...scholar, hat: 'loose', skin: 'pale', eyes: 'narrow', mood: 1, jaw: 0.85, colour: '#8fb4dc', trimColour: '#27406b', item: 'cup', mane: 86, pattern: '#ffffff' },
    34: { stars: 4, kingdom: shu, ...scholar, hat: 'straw', skin: 'dark', nose: 1.7, fat: 0.8, brow: 'bushy', eyes: 'round', beard: 'short', colour: '#7a7a50', trimColour: '#4a3a24', item: 'gourd' },
    35: { stars: 4, kingdom: wu, hat: 'scholar', hatColour: '#f0e6d4', skin: 'fair', jaw: 0.88, eyes: 'kind', dress: 'light', weapon: 'torch', item: 'scroll', colour: '#d88a5c', armourColour: '#c99a5c', cloak: '#c8372a' },
    36: { stars: 5, kingdom: wei, height: 1.13, hat: 'wild', band: true, hatColour: '#3a6fc0', big: 1.24, jaw: 1.28, skin: 'ruddy', weapon: 'ji', second: 'ji', brow: 'fierce', eyes: 'sharp', beard: 'wild', dress: 'bare', fur2: '#dc9a3e', spots: '#2a160c', trousers: '#1f3358', weaponLook: { long: 230 } },
    37: { stars: 5, kingdom: shu, stance: 'guard', mirrored: false, hat: 'scarf', hatColour: '#2f7a45', skin: 'red', long: 3, weapon: 'glaive', beard: 'long', brow: 'fierce', eyes: 'sharp', liner: '#7a1812', browColour: '#0e0a0a', colour: '#2b7a44', armourColour: '#5c8a5c', cloak: '#2b6a3c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    38: { stars: 5, kingdom: wu, hat: 'bun', dress: 'bare', scars: true, scar: true, big: 1.14, weapon: 'sword', jaw: 1.14, beard: 'short', brow: 'thick', skin: 'tan', trousers: '#7a241c', sash: '#c8372a', cloak: '#7c1f18', weaponLook: { long: 240 } },
    39: { stars: 5, kingdom: wei, stance: 'pommel', hat: 'gauze', hatColour: '#2a57a8', skin: 'tan', eyes: 'sharp', doubt: -1, mood: 1, temples: '#b8b2aa', lips: '#8a3a30', brow: 'thick', beard: 'sage', age: 1.9, gaunt: true, weapon: 'sword', colour: '#1f2c48', armourColour: '#3c4f72', cloak: '#2a57a8', beasts: true, trimColour: '#e0b040', weaponLook: { jewel: '#3a8fe0' } },
    40: { stars: 5, kingdom: shu, hat: 'coronet', ears: true, skin: 'fair', eyes: 'kind', brow: 'thick', beard: 'full', jaw: 1.06, turn: 0.2, mood: 1, weapon: 'sword', second: 'sword', colour: '#3f9a5a', armourColour: '#c7a24c', cloak: '#2f8a48', trimColour: '#f0cc60' },
    41: { stars: 5, kingdom: wu, hat: 'mian', iris: '#2fae7c', beard: 'full', brow: 'thick', hair: '#33203a', beardColour: '#6a3a78', browColour: '#4c2c58', jaw: 1.12, skin: 'fair', dress: 'robe', colour: '#b5281e', trimColour: '#f0c040', pattern: '#f7cf62', item: 'scroll' },
    42: { stars: 5, kingdom: wei, hat: 'helmet', metal: { bright: '#dfeaf5', light: '#7f9cc4', mid: '#3f6298', dark: '#1c335c' }, plume: '#3a7fe0', tall: 56, weapon: 'ji', skin: 'dark', age: 1.6, gaunt: true, long: 2, beard: 'wise', brow: 'fierce', eyes: 'sharp', mood: -1, colour: '#2c4f8a', cloak: '#1f3f78', beasts: true, weaponLook: { tassel: '#3a7fe0' } },
    43: { stars: 5, kingdom: shu, hat: 'winged', metal: { bright: '#ffffff', light: '#e6edf0', mid: '#b2c0c8', dark: '#6a7a84' }, plume: '#ffffff', skin: 'fair', jaw: 0.94, mood: 0, turn: 0.38, eyes: 'sharp', iris: '#3f7fb4', brow: 'fierce', weapon: 'spear', ...silver, colour: '#dfe8ea', cloak: '#f3f4ee', trimColour: '#5ab07a', beasts: true, weaponLook: { tassel: '#e8e2d2' } },
    44: { stars: 5, kingdom: wu, hat: 'beast', stripes: true, fur: '#e69a34', skin: 'fair', mood: 2, brow: 'raised', weapon: 'spear', colour: '#b83428', armourColour: '#d08a34', cloak: '#c8281c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    45: { stars: 5, kingdom: wei, ...scholar, hat: 'official', hatColour: '#15181f', iris: '#c99a2c', eyes: 'sharp', brow: 'fierce', beard: 'wise', hair: '#4a4a50', age: 2, skin: 'pale', colour: '#262a38', trimColour: '#5f86c4', pattern: '#5a6a90', item: 'scroll' },
    46: { stars: 5, kingdom: shu, ...scholar, hat: 'silk', hatColour: '#4f8a80', skin: 'fair', eyes: 'kind', beard: 'wise', colour: '#ece6d6', trimColour: '#2c3a38', pattern: '#6fa69a', item: 'fan' },
    47: { stars: 5, kingdom: wu, hat: 'coronet', skin: 'fair', jaw: 0.86, turn: 0.42, away: true, eyes: 'sharp', brow: 'thin', item: 'zither', dress: 'robe', colour: '#d24a38', trimColour: '#f4dca0', pattern: '#ffd9a0', cloak: '#f4efe6' },
    48: { stars: 2, kingdom: free, hat: 'beast', fur: '#dba848', dots: true, maneColour: '#f2e2bc', big: 1.2, jaw: 1.3, fat: 0.6, skin: 'ruddy', nose: 1.6, weapon: 'sabre', beard: 'short', hair: '#54301c', brow: 'fierce', eyes: 'round', turn: 0.2, fur2: '#d8a850', spots: '#3a2210', colour: '#5c4638' },
    49: { stars: 3, kingdom: free, ...scholar, hat: 'scarf', hatColour: '#e6b422', age: 2.1, hair: '#7a7468', beard: 'sage', eyes: 'round', colour: '#e0ac2c', trimColour: '#7a4a14', weapon: 'staff', pattern: '#8a5a14' },
    50: { stars: 3, kingdom: free, hat: 'winged', weapon: 'spear', skin: 'tan', beard: 'curled', brow: 'raised', mood: -1, nose: 1.2, long: 3, turn: 0.42, colour: '#a8762a', armourColour: '#d8a83c', cloak: '#e6b83c', jaw: 1.1, weaponLook: { tassel: '#e6b83c' }, away: true },
    51: { stars: 3, kingdom: free, hat: 'beast', fur: '#8a9098', maneColour: '#d6dade', weapon: 'trident', beard: 'full', brow: 'fierce', skin: 'dark', colour: '#4a4f58', fur2: '#9aa0a6' },
    52: { stars: 4, kingdom: free, hat: 'laced', metal: { bright: '#aab0b8', light: '#5a6068', mid: '#3a4048', dark: '#16191d' }, cord: '#c0c4c8', trim: { bright: '#f0f0f0', light: '#c0c4c8', mid: '#888e94', dark: '#50565c' }, weapon: 'spear', skin: 'fair', gaunt: true, age: 1.6, eyes: 'narrow', mood: -1, colour: '#2a2c32', armourColour: '#3c4148', cloak: '#1c1d22', beard: 'stubble', weaponLook: { tassel: '#3a3c42' } },
    53: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', hatColour: '#5a4638', beard: 'goatee', brow: 'worried', colour: '#8a7458', trimColour: '#3a2c22', item: 'book', scarf: '#a8906a' },
    54: { stars: 4, kingdom: free, hat: 'fur', hatColour: '#e8e2d4', furColour: '#ffffff', weapon: 'sabre', skin: 'pale', beard: 'full', brow: 'fierce', colour: '#e4ded0', armourColour: '#8c8c90', cloak: '#c8c2b4', scarf: '#f4f0e6' },
    55: { stars: 4, kingdom: free, hat: 'feathers', skin: 'dark', big: 1.18, fat: 1.1, jaw: 1.24, dress: 'bare', beard: 'wild', eyes: 'round', weapon: 'axe', fur2: '#c8843a', spots: '#3a1c0c', paint: '#e8dcc0', trousers: '#8a4a1c', sash: '#2f8f78' },
    56: { stars: 4, kingdom: free, woman: true, hat: 'feathers', skin: 'tan', hair: '#a8321c', browColour: '#6a1c10', dress: 'light', brow: 'raised', weapon: 'spear', paint: '#c8372a', colour: '#c8601c', armourColour: '#b07a34', fur2: '#e0a850', wide: 10, mane: 110, weaponLook: { tassel: '#e0602a' } },
    57: { stars: 4, kingdom: free, ...scholar, hat: 'hood', hatColour: '#5a4670', age: 2.5, hair: grey, beard: 'thin', eyes: 'narrow', mood: 1, skin: 'pale', colour: '#4c3c5c', trimColour: '#a88a4a', item: 'scroll' },
    58: { stars: 5, kingdom: free, woman: true, hat: 'loops', dress: 'dress', colour: '#f0a8bc', trimColour: '#b04a8a', pattern: '#fff0f6', item: 'disc', forehead: true, flower: '#ffd0e0', mane: 120 },
    59: { stars: 5, kingdom: free, ...scholar, hat: 'loose', patch: 1, age: 2.9, hair: white, beard: 'sage', brow: 'bushy', mood: 2, skin: 'ruddy', colour: '#6a8f9c', trimColour: '#e8e2cc', pattern: '#d6ecec', weapon: 'staff', item: 'peach', mane: 90, wide: 8 },
    60: { stars: 5, kingdom: free, stance: 'guard', height: 1.04, hat: 'pheasant', skin: 'fair', brow: 'fierce', eyes: 'sharp', liner: '#b3201c', iris: '#c8641c', mood: -1, jaw: 1.1, long: 2, big: 1.08, weapon: 'halberd', colour: '#7d2520', armourColour: '#c08a2c', cloak: '#9a1c1c', beasts: true, weave: 'scales', weaponLook: { tassel: '#c8281c' } },
};
for (const [id, look] of Object.entries(heroes)) look.seed = Number(id);

// Who leads the troops of armies on the road, by the faces of CAPTAINS in tools/tables/make_heroes.py. Only their heads are seen.
const yellow = '#e6b422';
const irons = { bright: '#dfe4e6', light: '#a0a8ae', mid: '#68727a', dark: '#363e46' };
const blackened = { bright: '#9aa0a8', light: '#5f666e', mid: '#343a42', dark: '#181c22' };
const camp = { deep: '#2a1410', mid: '#7c4632', light: '#c99a78' };
const farmer = { dress: 'light', colour: '#8a7048', armourColour: '#7a5a3c' };
export const captains = {
    // the Yellow Turbans' rabble, zealots, raiders and preachers
    81: { ...farmer, hat: 'turban', hatColour: yellow, skin: 'tan', beard: 'stubble', brow: 'worried', gaunt: true, weapon: 'sabre' },
    82: { ...farmer, hat: 'band', hatColour: yellow, skin: 'ruddy', beard: 'wild', brow: 'fierce', eyes: 'round', mood: 2, turn: 0.2, weapon: 'spear' },
    83: { ...farmer, hat: 'wild', band: true, hatColour: yellow, skin: 'dark', beard: 'stubble', brow: 'thick', scar: true, nose: 1.4, weapon: 'axe', away: true },
    84: { dress: 'robe', hat: 'hood', hatColour: yellow, beard: 'thin', age: 2, eyes: 'narrow', colour: '#b88a2c', trimColour: '#6a4a1c', weapon: 'staff' },
    // those of all other armies
    85: { hat: 'laced', metal: irons, cord: '#7a2a1e', skin: 'fair', beard: 'stubble', brow: 'thick', jaw: 1.08, colour: '#5c5650', weapon: 'spear' },
    86: { hat: 'fur', hatColour: '#7a5f42', skin: 'tan', beard: 'thin', eyes: 'sharp', gaunt: true, turn: 0.4, colour: '#6a5a40', dress: 'light', weapon: 'bow', onBack: 'quiver' },
    87: { hat: 'helmet', metal: blackened, plume: '#a8281c', beard: 'curled', brow: 'fierce', skin: 'tan', colour: '#33343a', weapon: 'spear', away: true },
    88: { hat: 'laced', metal: { mid: '#9a7438' }, cord: '#4a2a1c', fat: 1.4, jaw: 1.22, nose: 1.5, beard: 'full', brow: 'thick', skin: 'ruddy', colour: '#6a3a28', weapon: 'sabre' },
    89: { hat: 'turban', hatColour: '#6a5c54', age: 2.6, hair: '#a8a196', beard: 'short', brow: 'bushy', patch: 1, skin: 'dark', gaunt: true, colour: '#5a5048', weapon: 'sword' },
    90: { hat: 'scarf', hatColour: '#5c6c7c', skin: 'ruddy', long: 3, jaw: 0.94, beard: 'wise', brow: 'raised', eyes: 'sharp', dress: 'light', colour: '#7a5a48', weapon: 'sword', away: true },
    91: { bald: true, skin: 'tan', jaw: 1.26, fat: 1, beard: 'curled', brow: 'fierce', nose: 1.5, scar: true, turn: 0.18, colour: '#4c4238', weapon: 'mace' },
    92: { ...scholar, hat: 'official', hatColour: '#3a3038', skin: 'pale', gaunt: true, beard: 'thin', brow: 'thin', eyes: 'narrow', mood: 1, colour: '#6a5a6c', trimColour: '#c8a860' },
    93: { ...scholar, hat: 'scholar', hatColour: '#54483c', age: 2.8, hair: '#d8d2c6', beard: 'sage', brow: 'bushy', eyes: 'kind', turn: 0.38, colour: '#8c8068', trimColour: '#3c3428', away: true },
    94: { woman: true, hat: 'ponytail', hatColour: '#6a4a7a', dress: 'dress', brow: 'raised', skin: 'tan', colour: '#a88ab0', trimColour: '#54345c' },
    95: { hat: 'broad', hatColour: '#3f342c', skin: 'ruddy', beard: 'short', nose: 1.4, eyes: 'sharp', dress: 'light', colour: '#5c4c3c', weapon: 'sabre' },
    96: { hat: 'wild', hair: '#4a2416', skin: 'ruddy', beard: 'full', brow: 'fierce', eyes: 'round', jaw: 1.18, mood: -1, dress: 'light', colour: '#5a3a2c', weapon: 'axe' },
    97: { hat: 'fur', hatColour: '#4a3c34', furColour: '#9a8a78', skin: 'dark', beard: 'wise', eyes: 'narrow', nose: 1.3, fur2: '#a08a70', colour: '#54463a', weapon: 'spear', away: true },
    98: { hat: 'helmet', metal: { bright: '#f0dcb0', light: '#b8935c', mid: '#80602f', dark: '#463418' }, age: 2.6, hair: '#cfc9bc', beard: 'goatee', brow: 'bushy', skin: 'fair', gaunt: true, colour: '#5a4630', weapon: 'sword' },
    99: { hat: 'feathers', skin: 'dark', jaw: 1.16, paint: '#e8dcc0', beard: 'stubble', brow: 'thick', nose: 1.5, mood: 2, dress: 'bare', fur2: '#a87a44', weapon: 'axe' },
    100: { ...scholar, hat: 'cap', hatColour: '#7a4a2c', fat: 1.8, jaw: 1.24, skin: 'ruddy', eyes: 'kind', mood: 1, beard: 'thin', colour: '#8a6a4c', trimColour: '#4a3020' },
    // more Yellow Turbans
    101: { ...farmer, hat: 'scarf', hatColour: yellow, skin: 'fair', jaw: 0.88, eyes: 'round', brow: 'worried', weapon: 'spear', away: true },
    102: { ...farmer, hat: 'turban', hatColour: '#d8a020', age: 2.7, hair: '#b8b2a6', skin: 'dark', gaunt: true, beard: 'sage', brow: 'bushy', weapon: 'spear' },
    103: { woman: true, hat: 'buns', hatColour: yellow, flower: yellow, dress: 'dress', skin: 'tan', brow: 'raised', colour: '#c89a34', trimColour: '#7a4a14' },
    104: { ...farmer, hat: 'straw', skin: 'ruddy', beard: 'short', nose: 1.6, eyes: 'sharp', mood: 1, scarf: yellow, weapon: 'sabre' },
    105: { ...farmer, hat: 'scarf', hatColour: '#d8a020', skin: 'tan', fat: 1.2, jaw: 1.3, beard: 'curled', brow: 'fierce', turn: 0.16, scar: true, weapon: 'axe' },
    // and more scholars
    106: { ...scholar, hat: 'gauze', hatColour: '#7a2a24', skin: 'fair', jaw: 0.9, eyes: 'round', brow: 'raised', mood: -1, turn: 0.2, colour: '#7c4a44', trimColour: '#d8c090', away: true },
    // the giant of Hulao
    108: { hat: 'beast', fur: '#6f5a48', maneColour: '#4a3a30', height: 1.14, big: 1.3, jaw: 1.34, skin: 'ruddy', nose: 1.6, scar: true, beard: 'wild', brow: 'fierce', eyes: 'round', mood: -1, turn: 0.16, fur2: '#5a4638', colour: '#4a3428', weapon: 'axe' },
    107: { ...scholar, hat: 'hood', hatColour: '#5a6458', age: 2.2, skin: 'dark', gaunt: true, beard: 'wise', brow: 'thick', eyes: 'sharp', colour: '#4c564c', trimColour: '#b8a468' },
};
for (const [id, look] of Object.entries(captains)) Object.assign(look, { seed: 100 + Number(id), ground: camp, kingdom: free });

export const pictures = [
    ['general_0.webp', portrait, { ...heroes[14], quality: 92 }],
    ...Object.entries(heroes).flatMap(([id, look]) => [
        [`general_${id}.webp`, portrait, { ...look, quality: 92 }],
        [`general_re${id}.webp`, halfLength, { ...look, quality: 88 }],
        [`sa_${id}.webp`, fullBody, { ...look, quality: 88 }],
        ...['armour', 'cloak'].map((piece) => [`${piece}_on_${id}.webp`, worn, { ...look, piece, quality: 84 }]),
    ]),
    ...[2, 3, 4, 5].map((stars) => [`hero_card_${stars}.webp`, heroCard, { stars, quality: 90 }]),
    ...Object.entries(captains).map(([id, look]) => [`general_${id}.webp`, portrait, { ...look, quality: 92 }]),
];
