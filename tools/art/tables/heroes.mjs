// The heroes by their ids: portrait, half-length and full body from one look each. Words of a look: recipes/heroes*.mjs.

import { fullBody, halfLength, heroCard, lids, moves, portrait, worn } from '../recipes/heroes.mjs';

const [wei, shu, wu, free] = [0, 1, 2, -1];
const grey = '#a8a296', white = '#eee9dc';
const silver = { armourColour: '#aab4bd' };
const scholar = { dress: 'robe' };

export const heroes = {
    1: { stars: 2, kingdom: wei, hat: 'laced', metal: { bright: '#dfeaf5', light: '#8fa9c6', mid: '#506e92', dark: '#283c58' }, cord: '#2f5aa0', weapon: 'sabre', weave: 'scales', skin: 'ruddy', head: 'square', nose: 'broken', eyes: 'sharp', brow: 'thick', mouth: 'grin', scar: 'cheek', jaw: 1.22, fat: 1, long: -3, beard: 'short', turn: 0.2, big: 1.08 },
    2: { stars: 2, kingdom: shu, hat: 'turban', hatColour: '#8a6a3a', dress: 'light', weapon: 'sword', skin: 'dark', head: 'bony', nose: 'bulb', eyes: 'weary', brow: 'bushy', mouth: 'thin', marks: ['age'], age: 2.2, gaunt: true, hair: '#77716a', beard: 'full', turn: 0.36, colour: '#5d7a48', away: true },
    3: { stars: 2, kingdom: wu, hat: 'bun', head: 'long', nose: 'thin', eyes: 'hooded', brow: 'flat', mouth: 'smirk', turn: 0.43, gaze: [-2, 0], hair: '#2c2522', temples: '#c4bfb6', beardColour: '#8c857c', browColour: '#4a423d', weapon: 'sabre', cloak: '#a32a20', age: 1.9, gaunt: true, beard: 'wise', colour: '#7a3a30' },
    4: { stars: 2, kingdom: wei, woman: true, hat: 'lady', head: 'long', nose: 'fine', eyes: 'sad', brow: 'worried', mouth: 'full', gaze: [1, 1.6], long: 3, jaw: 0.92, turn: 0.42, away: true, dress: 'dress', colour: '#9cc4e4', trimColour: '#3f6ea5', item: 'zither', pattern: '#ffffff', flower: '#f4f0ff' },
    5: { stars: 2, kingdom: shu, ...scholar, hat: 'cap', head: 'round', nose: 'bulb', eyes: 'merry', brow: 'raised', mouth: 'smile', double: true, gaze: [-1.4, 0], hatColour: '#2f7444', fat: 1.6, jaw: 1.2, beard: 'thin', colour: '#3f9a5a', trimColour: '#e6b74a', pattern: '#e9d27a', item: 'pouch' },
    6: { stars: 2, kingdom: wu, woman: true, hat: 'buns', head: 'round', nose: 'small', eyes: 'doe', brow: 'raised', mouth: 'smile', gaze: [-1.6, 0], hatColour: '#c8372a', dress: 'dress', colour: '#f5ece4', trimColour: '#c8372a', item: 'disc', pattern: '#e88f88', fat: 0.6, turn: 0.16 },
    7: { stars: 3, kingdom: wei, height: 1.11, ...scholar, hat: 'official', hatColour: '#27406b', long: 5, skin: 'dark', head: 'long', nose: 'hooked', eyes: 'sharp', brow: 'bushy', mouth: 'thin', jaw: 1.16, turn: 0.2, beard: 'sage', age: 1.6, colour: '#3d5e92', trimColour: '#c7a45a', item: 'scroll' },
    8: { stars: 3, kingdom: shu, ...scholar, hat: 'scholar', hatColour: '#2b4a35', beard: 'thin', jaw: 0.85, skin: 'pale', head: 'wedge', nose: 'thin', eyes: 'narrow', brow: 'wing', mouth: 'smirk', turn: 0.43, marks: ['mole'], gaze: [-2.4, 0], colour: '#4c7a56', item: 'book' },
    9: { stars: 3, kingdom: wu, ...scholar, hat: 'official', head: 'heavy', nose: 'eagle', eyes: 'glare', brow: 'fierce', mouth: 'frown', marks: ['age'], hatColour: '#5a1813', age: 2.6, hair: white, beard: 'sage', colour: '#a8342a', trimColour: '#2e2320', item: 'scroll' },
    10: { stars: 3, kingdom: wei, hat: 'turban', head: 'square', nose: 'straight', eyes: 'narrow', brow: 'stern', mouth: 'thin', cleft: true, hatColour: '#e9e4d6', weapon: 'axe', age: 1.6, jaw: 1.14, beard: 'short', turn: 0.18, colour: '#34578c', armourColour: '#60748c', cloak: '#2c4a80' },
    11: { stars: 3, kingdom: shu, hat: 'scarf', hatColour: '#a87c48', weapon: 'spear', fur2: '#cdb48c', skin: 'tan', head: 'oval', nose: 'snub', eyes: 'small', brow: 'flat', mouth: 'calm', beard: 'short', gaunt: true, turn: 0.4, away: true, dress: 'light', colour: '#4f8050', weaponLook: { tassel: '#c8372a' } },
    12: { stars: 3, kingdom: wu, hat: 'feathers', dress: 'bare', weapon: 'sabre', second: 'axe', skin: 'ruddy', head: 'bony', nose: 'broken', eyes: 'merry', brow: 'raised', mouth: 'gap', scar: 'brow', beard: 'curled', scarf: '#c8372a', trousers: '#8c2a20', sash: '#e0a83a', paint: '#2a4a6a' },
    13: { stars: 3, kingdom: wei, stance: 'pommel', hat: 'laced', metal: { bright: '#f3e0b0', light: '#c9a060', mid: '#a8803f', dark: '#573a17' }, cord: '#23457c', plume: '#23457c', big: 1.14, jaw: 1.2, fat: 1.3, age: 1.9, weapon: 'sabre', beard: 'wise', skin: 'fair', head: 'heavy', nose: 'broad', eyes: 'hooded', brow: 'bushy', mouth: 'frown', double: true, turn: 0.16, cloak: '#23457c', beasts: true },
    14: { stars: 3, kingdom: free, hat: 'helmet', metal: { bright: '#ffffff', light: '#e2e6ea', mid: '#b0b8c0', dark: '#6b747e' }, plume: '#f4f0e6', tall: 38, weapon: 'bow', onBack: 'quiver', colour: '#e6e2d6', armourColour: '#c3cad0', cloak: '#f2efe6', beard: 'curled', gaunt: true, skin: 'ruddy', head: 'long', nose: 'eagle', eyes: 'hooded', brow: 'arched', mouth: 'smirk', gaze: [-1.6, 0.6], away: true },
    15: { stars: 3, kingdom: shu, hat: 'band', hatColour: '#3a7a3c', skin: 'dark', head: 'long', nose: 'broad', eyes: 'round', brow: 'raised', mouth: 'gap', big: 1.18, jaw: 1.2, weapon: 'glaive', beard: 'wild', dress: 'light', colour: '#3e5a36', armourColour: '#5c5a48' },
    16: { stars: 3, kingdom: wu, hat: 'band', hatColour: '#8a2a20', mane: 34, weapon: 'whip', age: 2.5, hair: '#b4aea2', browColour: '#d8d2c6', skin: 'ruddy', head: 'square', nose: 'bulb', eyes: 'glare', brow: 'fierce', mouth: 'clenched', scar: ['eye', 'lip'], beard: 'full', jaw: 1.12, colour: '#8a3226', armourColour: '#8a6a48' },
    17: { stars: 3, kingdom: wei, ...scholar, hat: 'official', hatColour: '#1d2c4a', skin: 'fair', head: 'oval', nose: 'fine', eyes: 'hooded', brow: 'thin', mouth: 'pursed', beard: 'wise', jaw: 0.92, turn: 0.4, away: true, colour: '#6f9ac8', trimColour: '#e8dcb8', item: 'pouch', pattern: '#dcecff' },
    18: { stars: 3, kingdom: shu, woman: true, hat: 'ponytail', hatColour: '#3c9a50', dress: 'dress', skin: 'tan', head: 'oval', nose: 'thin', eyes: 'calm', brow: 'thick', mouth: 'smirk', doubt: -1, marks: ['freckles'], colour: '#6aa86c', trimColour: '#8a5a2a', item: 'tools', hair: '#4a2c18' },
    19: { stars: 3, kingdom: wu, ...scholar, hat: 'broad', head: 'round', nose: 'straight', eyes: 'kind', brow: 'worried', mouth: 'smile', hatColour: '#4a2a22', beard: 'goatee', fat: 0.6, colour: '#b8604a', trimColour: '#f0e0c0', item: 'scroll' },
    20: { stars: 4, kingdom: wei, hat: 'band', hatColour: '#2f66b4', mane: 62, wide: 8, weapon: 'bow', onBack: 'quiver', cloak: '#2f66b4', skin: 'tan', head: 'wedge', nose: 'eagle', eyes: 'sharp', brow: 'fierce', mouth: 'smirk', gaunt: true, long: 3, jaw: 0.92, beard: 'goatee', turn: 0.4, colour: '#2c4f8a', armourColour: '#7088a8', away: true },
    21: { stars: 4, kingdom: shu, hat: 'helmet', weapon: 'bow', onBack: 'quiver', age: 2.8, hair: white, beard: 'sage', skin: 'ruddy', head: 'square', nose: 'hooked', eyes: 'sharp', brow: 'bushy', mouth: 'thin', doubt: 1, marks: ['age'], colour: '#a87a2a', armourColour: '#c99a3c', cloak: '#2f7a45', plume: '#e8b03c' },
    22: { stars: 4, kingdom: wu, woman: true, hat: 'ponytail', head: 'square', nose: 'fine', eyes: 'fox', brow: 'wing', mouth: 'smirk', gaze: [-2, 0], hatColour: '#c8372a', dress: 'light', weapon: 'bow', onBack: 'quiver', colour: '#c43a2c', armourColour: '#b0563c', cloak: '#e0604a' },
    23: { stars: 4, kingdom: wei, hat: 'gauze', hatColour: '#5a86c0', plume: '#b8783c', weapon: 'spear', skin: 'fair', head: 'wedge', nose: 'thin', eyes: 'hooded', brow: 'thin', mouth: 'smile', beard: 'thin', jaw: 0.88, long: 2, turn: 0.34, colour: '#5a86c0', cloak: '#e4ecf6', weaponLook: { tassel: '#3a6fc0' } },
    24: { stars: 4, kingdom: shu, hat: 'beast', fur: '#e9c46a', maneColour: '#fffaf0', weapon: 'spear', skin: 'fair', head: 'oval', nose: 'straight', eyes: 'sharp', brow: 'wing', mouth: 'full', cleft: true, gaze: [-1.8, 0.4], fur2: '#f6f2e8', ...silver, colour: '#dfe6e2', cloak: '#3c9a50', weaponLook: { tassel: '#e8e2d2' } },
    25: { stars: 4, kingdom: wu, hat: 'coronet', head: 'square', nose: 'broad', eyes: 'calm', brow: 'thick', mouth: 'smile', cleft: true, weapon: 'ji', second: 'ji', beard: 'short', jaw: 1.16, turn: 0.2, colour: '#a03a2c', cloak: '#6a1f18', weaponLook: { long: 220 }, onBack: 'quiver' },
    26: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', hatColour: '#6f7f5c', age: 2.9, hair: white, beard: 'sage', skin: 'ruddy', head: 'long', nose: 'bulb', eyes: 'weary', brow: 'worried', mouth: 'smile', marks: ['tired', 'age'], colour: '#c9c4a2', trimColour: '#5c6f48', item: 'gourd' },
    27: { stars: 4, kingdom: wei, dress: 'bare', bald: true, big: 1.26, fat: 1.5, jaw: 1.3, weapon: 'mace', skin: 'ruddy', head: 'heavy', nose: 'broken', eyes: 'round', brow: 'thick', mouth: 'agape', ears: 'large', beard: 'short', trousers: '#24467e', sash: '#3a6fc0', scarf: '#8a6a48' },
    28: { stars: 4, kingdom: shu, hat: 'wild', band: true, hatColour: '#5c2a1c', skin: 'red', head: 'bony', nose: 'hooked', eyes: 'glare', brow: 'fierce', mouth: 'snarl', weapon: 'sabre', beard: 'short', colour: '#4c5a34', armourColour: '#7a5a40' },
    29: { stars: 4, kingdom: wu, hat: 'band', hatColour: '#d0392a', skin: 'fair', head: 'heart', nose: 'straight', eyes: 'sharp', brow: 'raised', mouth: 'smirk', scar: 'brow', dress: 'light', weapon: 'sword', sash: '#d0392a', scarf: '#d0392a', colour: '#6d3a34', mane: 30 },
    30: { stars: 4, kingdom: wei, hat: 'bun', patch: -1, weapon: 'spear', skin: 'ruddy', head: 'square', nose: 'broken', eyes: 'glare', brow: 'fierce', mouth: 'clenched', scar: 'cross', age: 1.7, jaw: 1.14, beard: 'full', turn: 0.22, colour: '#263f6c', cloak: '#1c3564', beasts: true, weaponLook: { tassel: '#2f66b4' } },
    31: { stars: 4, kingdom: shu, stance: 'guard', hat: 'scarf', hatColour: '#2b2624', skin: 'dark', head: 'heavy', nose: 'bulb', eyes: 'round', brow: 'fierce', mouth: 'shout', weapon: 'serpent', beard: 'wild', jaw: 1.22, fat: 0.8, big: 1.14, colour: '#2f3a34', armourColour: '#4a5650', cloak: '#1d5a34' },
    32: { stars: 4, kingdom: wu, hat: 'coronet', weapon: 'sword', item: 'book', skin: 'fair', head: 'square', nose: 'straight', eyes: 'kind', brow: 'raised', mouth: 'smile', beard: 'thin', turn: 0.4, away: true, cloak: '#f4efe6', colour: '#b04a3a', dress: 'light' },
    33: { stars: 4, kingdom: wei, ...scholar, hat: 'loose', skin: 'pale', head: 'heart', nose: 'fine', eyes: 'dreamy', brow: 'arched', mouth: 'smile', gaze: [-2, 0], jaw: 0.85, colour: '#8fb4dc', trimColour: '#27406b', item: 'cup', mane: 86, pattern: '#ffffff' },
    34: { stars: 4, kingdom: shu, ...scholar, hat: 'straw', skin: 'dark', head: 'heavy', nose: 'bulb', eyes: 'small', brow: 'bushy', mouth: 'gap', ears: 'large', marks: ['pox', 'mole', 'red nose'], fat: 0.8, beard: 'short', colour: '#7a7a50', trimColour: '#4a3a24', item: 'gourd' },
    35: { stars: 4, kingdom: wu, hat: 'scholar', hatColour: '#f0e6d4', skin: 'fair', head: 'heart', nose: 'straight', eyes: 'calm', brow: 'calm', mouth: 'calm', jaw: 0.88, dress: 'light', weapon: 'torch', item: 'scroll', colour: '#d88a5c', armourColour: '#c99a5c', cloak: '#c8372a' },
    36: { stars: 5, kingdom: wei, height: 1.09, hat: 'wild', band: true, hatColour: '#3a6fc0', big: 1.24, jaw: 1.28, skin: 'ruddy', head: 'heavy', nose: 'broken', eyes: 'glare', brow: 'thick', mouth: 'clenched', scar: 'claws', weapon: 'ji', second: 'ji', beard: 'wild', dress: 'bare', fur2: '#dc9a3e', spots: '#2a160c', trousers: '#1f3358', weaponLook: { long: 230 } },
    37: { stars: 5, kingdom: shu, stance: 'guard', mirrored: false, hat: 'scarf', hatColour: '#2f7a45', skin: 'red', head: 'long', nose: 'straight', eyes: 'narrow', brow: 'fierce', mouth: 'frown', long: 3, weapon: 'glaive', beard: 'long', liner: '#7a1812', browColour: '#0e0a0a', colour: '#2b7a44', armourColour: '#5c8a5c', cloak: '#2b6a3c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    38: { stars: 5, kingdom: wu, hat: 'bun', dress: 'bare', scars: true, big: 1.14, weapon: 'sword', jaw: 1.14, beard: 'short', skin: 'tan', head: 'square', nose: 'broken', eyes: 'weary', brow: 'flat', mouth: 'calm', scar: ['eye', 'cross', 'lip'], trousers: '#7a241c', sash: '#c8372a', cloak: '#7c1f18', weaponLook: { long: 240 } },
    39: { stars: 5, kingdom: wei, stance: 'pommel', hat: 'gauze', hatColour: '#2a57a8', skin: 'tan', head: 'bony', nose: 'hooked', eyes: 'narrow', brow: 'thick', mouth: 'smirk', doubt: -1, gaze: [-2.4, 0], temples: '#b8b2aa', lips: '#8a3a30', beard: 'sage', age: 1.9, gaunt: true, weapon: 'sword', colour: '#1f2c48', armourColour: '#3c4f72', cloak: '#2a57a8', beasts: true, trimColour: '#e0b040', weaponLook: { jewel: '#3a8fe0' } },
    40: { stars: 5, kingdom: shu, hat: 'coronet', skin: 'fair', head: 'oval', nose: 'bulb', eyes: 'kind', brow: 'worried', mouth: 'smile', ears: 'long', beard: 'full', jaw: 1.06, turn: 0.2, weapon: 'sword', second: 'sword', colour: '#3f9a5a', armourColour: '#c7a24c', cloak: '#2f8a48', trimColour: '#f0cc60' },
    41: { stars: 5, kingdom: wu, hat: 'mian', iris: '#2fae7c', beard: 'full', hair: '#33203a', beardColour: '#6a3a78', browColour: '#4c2c58', jaw: 1.12, skin: 'fair', head: 'square', nose: 'straight', eyes: 'calm', brow: 'thick', mouth: 'smirk', dress: 'robe', colour: '#b5281e', trimColour: '#f0c040', pattern: '#f7cf62', item: 'scroll' },
    42: { stars: 5, kingdom: wei, hat: 'helmet', metal: { bright: '#dfeaf5', light: '#7f9cc4', mid: '#3f6298', dark: '#1c335c' }, plume: '#3a7fe0', tall: 36, weapon: 'ji', skin: 'dark', head: 'bony', nose: 'eagle', eyes: 'glare', brow: 'stern', mouth: 'thin', age: 1.6, gaunt: true, long: 2, beard: 'wise', colour: '#2c4f8a', cloak: '#1f3f78', beasts: true, weaponLook: { tassel: '#3a7fe0' } },
    43: { stars: 5, kingdom: shu, hat: 'winged', metal: { bright: '#ffffff', light: '#e6edf0', mid: '#b2c0c8', dark: '#6a7a84' }, plume: '#ffffff', skin: 'fair', head: 'oval', nose: 'straight', eyes: 'sharp', brow: 'stern', mouth: 'calm', cleft: true, jaw: 0.94, turn: 0.38, iris: '#3f7fb4', weapon: 'spear', ...silver, colour: '#dfe8ea', cloak: '#f3f4ee', trimColour: '#5ab07a', beasts: true, weaponLook: { tassel: '#e8e2d2' } },
    44: { stars: 5, kingdom: wu, hat: 'beast', stripes: true, fur: '#e69a34', skin: 'fair', head: 'square', nose: 'straight', eyes: 'merry', brow: 'raised', mouth: 'laugh', gaze: [-1, 0], weapon: 'spear', colour: '#b83428', armourColour: '#d08a34', cloak: '#c8281c', beasts: true, weaponLook: { tassel: '#c8372a' } },
    45: { stars: 5, kingdom: wei, ...scholar, hat: 'official', hatColour: '#15181f', iris: '#c99a2c', beard: 'wise', hair: '#4a4a50', age: 2, skin: 'pale', head: 'long', nose: 'hooked', eyes: 'hooded', brow: 'wing', mouth: 'thin', turn: 0.43, gaze: [-2.6, 0], colour: '#262a38', trimColour: '#5f86c4', pattern: '#5a6a90', item: 'scroll' },
    46: { stars: 5, kingdom: shu, ...scholar, hat: 'silk', hatColour: '#4f8a80', skin: 'fair', head: 'oval', nose: 'thin', eyes: 'kind', brow: 'calm', mouth: 'smile', beard: 'wise', colour: '#ece6d6', trimColour: '#2c3a38', pattern: '#6fa69a', item: 'fan' },
    47: { stars: 5, kingdom: wu, hat: 'coronet', skin: 'fair', head: 'heart', nose: 'fine', eyes: 'dreamy', brow: 'wing', mouth: 'full', gaze: [2.6, 0], jaw: 0.86, turn: 0.42, away: true, item: 'zither', dress: 'robe', colour: '#d24a38', trimColour: '#f4dca0', pattern: '#ffd9a0', cloak: '#f4efe6' },
    48: { stars: 2, kingdom: free, hat: 'beast', fur: '#dba848', dots: true, maneColour: '#f2e2bc', big: 1.2, jaw: 1.3, fat: 0.6, skin: 'ruddy', head: 'heavy', nose: 'broad', eyes: 'small', brow: 'worried', mouth: 'agape', ears: 'large', gaze: [2.4, -1], weapon: 'sabre', beard: 'short', hair: '#54301c', turn: 0.2, fur2: '#d8a850', spots: '#3a2210', colour: '#5c4638' },
    49: { stars: 3, kingdom: free, ...scholar, hat: 'scarf', head: 'long', sits: [50, 45, 0.49], nose: 'thin', eyes: 'round', brow: 'arched', mouth: 'agape', gaze: [0, -2], hatColour: '#e6b422', age: 2.1, hair: '#7a7468', beard: 'sage', colour: '#e0ac2c', trimColour: '#7a4a14', weapon: 'staff', pattern: '#8a5a14' },
    50: { stars: 3, kingdom: free, hat: 'winged', weapon: 'spear', skin: 'tan', head: 'long', nose: 'eagle', eyes: 'hooded', brow: 'raised', mouth: 'frown', gaze: [2.4, 0.8], beard: 'curled', long: 3, turn: 0.42, colour: '#a8762a', armourColour: '#d8a83c', cloak: '#e6b83c', jaw: 1.1, weaponLook: { tassel: '#e6b83c' }, away: true },
    51: { stars: 3, kingdom: free, hat: 'beast', fur: '#8a9098', maneColour: '#d6dade', weapon: 'trident', beard: 'full', skin: 'dark', head: 'square', nose: 'broken', eyes: 'glare', brow: 'fierce', mouth: 'snarl', colour: '#4a4f58', fur2: '#9aa0a6' },
    52: { stars: 4, kingdom: free, hat: 'laced', metal: { bright: '#aab0b8', light: '#5a6068', mid: '#3a4048', dark: '#16191d' }, cord: '#c0c4c8', trim: { bright: '#f0f0f0', light: '#c0c4c8', mid: '#888e94', dark: '#50565c' }, weapon: 'spear', skin: 'fair', head: 'bony', nose: 'straight', eyes: 'narrow', brow: 'flat', mouth: 'thin', gaunt: true, age: 1.6, colour: '#2a2c32', armourColour: '#3c4148', cloak: '#1c1d22', beard: 'stubble', weaponLook: { tassel: '#3a3c42' } },
    53: { stars: 3, kingdom: free, ...scholar, hat: 'scholar', head: 'long', nose: 'bulb', eyes: 'sad', brow: 'worried', mouth: 'frown', turn: 0.43, gaze: [1.4, 1], hatColour: '#5a4638', beard: 'goatee', colour: '#8a7458', trimColour: '#3a2c22', item: 'book', scarf: '#a8906a' },
    54: { stars: 4, kingdom: free, hat: 'fur', hatColour: '#e8e2d4', furColour: '#ffffff', weapon: 'sabre', skin: 'pale', head: 'square', nose: 'eagle', eyes: 'weary', brow: 'stern', mouth: 'thin', marks: ['tired'], scar: 'cheek', beard: 'full', colour: '#e4ded0', armourColour: '#8c8c90', cloak: '#c8c2b4', scarf: '#f4f0e6' },
    55: { stars: 4, kingdom: free, hat: 'feathers', skin: 'dark', head: 'round', nose: 'broad', eyes: 'merry', brow: 'thick', mouth: 'laugh', double: true, big: 1.18, fat: 1.1, jaw: 1.24, dress: 'bare', beard: 'wild', weapon: 'axe', fur2: '#c8843a', spots: '#3a1c0c', paint: '#e8dcc0', trousers: '#8a4a1c', sash: '#2f8f78' },
    56: { stars: 4, kingdom: free, woman: true, hat: 'feathers', skin: 'tan', head: 'bony', nose: 'straight', eyes: 'fox', brow: 'wing', mouth: 'grin', hair: '#a8321c', browColour: '#6a1c10', dress: 'light', weapon: 'spear', paint: '#c8372a', colour: '#c8601c', armourColour: '#b07a34', fur2: '#e0a850', wide: 10, mane: 110, weaponLook: { tassel: '#e0602a' } },
    57: { stars: 4, kingdom: free, ...scholar, hat: 'hood', hatColour: '#5a4670', age: 2.5, hair: grey, beard: 'thin', skin: 'pale', head: 'wedge', nose: 'hooked', eyes: 'narrow', brow: 'thin', mouth: 'smirk', turn: 0.43, marks: ['mole', 'age'], gaze: [-2.4, 0.4], colour: '#4c3c5c', trimColour: '#a88a4a', item: 'scroll' },
    58: { stars: 5, kingdom: free, woman: true, hat: 'loops', head: 'heart', nose: 'small', eyes: 'dreamy', brow: 'lady', mouth: 'rosebud', dress: 'dress', colour: '#f0a8bc', trimColour: '#b04a8a', pattern: '#fff0f6', item: 'disc', forehead: true, flower: '#ffd0e0', mane: 120 },
    59: { stars: 5, kingdom: free, ...scholar, hat: 'loose', patch: 1, age: 2.9, hair: white, beard: 'sage', skin: 'ruddy', head: 'round', nose: 'bulb', eyes: 'merry', brow: 'bushy', mouth: 'gap', marks: ['red nose', 'age'], gaze: [-1.4, 0], colour: '#6a8f9c', trimColour: '#e8e2cc', pattern: '#d6ecec', weapon: 'staff', item: 'peach', mane: 90, wide: 8 },
    60: { stars: 5, kingdom: free, stance: 'guard', height: 1.04, hat: 'pheasant', skin: 'fair', head: 'wedge', nose: 'eagle', eyes: 'glare', brow: 'wing', mouth: 'snarl', turn: 0.43, gaze: [-1.8, 0.2], liner: '#b3201c', iris: '#c8641c', jaw: 1.1, long: 2, big: 1.08, weapon: 'halberd', colour: '#7d2520', armourColour: '#c08a2c', cloak: '#9a1c1c', beasts: true, weave: 'scales', weaponLook: { tassel: '#c8281c' } },
    61: { stars: 3, kingdom: shu, hat: 'bun', skin: 'fair', head: 'wedge', nose: 'straight', eyes: 'calm', brow: 'stern', mouth: 'smile', jaw: 0.94, turn: 0.36, beard: 'thin', weapon: 'sword', colour: '#2f6b42', armourColour: '#b89a5c', cloak: '#e6dcc0' },
};

// How they stand where more of them is seen than their heads. Neighbours in the tavern, where they are sorted by their arts, differ.
const drum = { footrest: 'drum' };
const stands = {
    // might
    1: { stance: 'resting' }, 2: { stance: 'watchful' }, 3: { stance: 'striding' }, 13: { stance: 'folded' }, 14: { stance: 'aiming' },
    15: { stance: 'easy' }, 16: { stance: 'striding' }, 20: { stance: 'reaching' }, 21: { stance: 'aiming' }, 22: { stance: 'lowered' },
    27: { stance: 'folded' }, 28: { stance: 'resting' }, 29: { stance: 'easy' }, 36: { stance: 'braced' }, 38: { stance: 'planted' },
    48: { stance: 'resting', ...drum }, 51: { stance: 'charging' }, 52: { stance: 'folded' }, 55: { stance: 'resting', ...drum },
    61: { stance: 'watchful' },
    // skill
    10: { stance: 'easy' }, 11: { stance: 'charging' }, 12: { stance: 'resting' }, 23: { stance: 'propped' }, 24: { stance: 'perched' },
    25: { stance: 'braced' }, 30: { stance: 'folded' }, 31: { stance: 'charging' }, 32: { stance: 'reading', rests: 'hilt' },
    37: { stance: 'proud' }, 42: { stance: 'perched' }, 43: { stance: 'charging' }, 44: { stance: 'easy' }, 50: { stance: 'proud' },
    54: { stance: 'watchful' }, 56: { stance: 'propped' }, 60: { stance: 'perched', ...drum },
    // strategy
    7: { stance: 'pondering' }, 8: { stance: 'offering' }, 9: { stance: 'sleeved', item: undefined }, 33: { stance: 'dancing' },
    34: { stance: 'offering' }, 35: { stance: 'lighting' }, 45: { stance: 'sleeved', item: undefined },
    46: { stance: 'strolling' }, 47: { stance: 'playing' }, 49: { stance: 'preaching' }, 53: { stance: 'reading', rests: 'behind' },
    57: { stance: 'pondering' }, 59: { stance: 'preaching' },
    // support
    4: { stance: 'playing' }, 5: { stance: 'offering' }, 6: { stance: 'coy' }, 17: { stance: 'strolling' }, 18: { stance: 'reading', rests: 'hip' },
    19: { stance: 'sleeved', item: undefined }, 26: { stance: 'pondering' }, 39: { stance: 'scheming' }, 40: { stance: 'saluting' },
    41: { stance: 'strolling' }, 58: { stance: 'dancing' },
};
// Whose arms reach so far that he speaks from a little farther away, or beside the middle: [where his head is, how large he is].
const busts = {
    10: [184, 0.9], 12: [184, 0.87], 14: [184, 1], 20: [161, 1], 21: [156, 0.95], 25: [175, 0.89], 30: [158, 1], 33: [184, 0.99],
    35: [181, 1], 36: [164, 1], 37: [182, 1], 42: [164, 1], 43: [170, 0.96], 49: [162, 0.88], 52: [178, 1], 55: [184, 0.95],
    59: [162, 0.88], 60: [161, 0.94],
};
for (const [id, look] of Object.entries(heroes))
    Object.assign(look, { seed: Number(id), stands: stands[id], bust: busts[id] });

// Who leads the troops of armies on the road, by the faces of CAPTAINS in tools/tables/make_heroes.py. Only their heads are seen.
const yellow = '#e6b422';
const irons = { bright: '#dfe4e6', light: '#a0a8ae', mid: '#68727a', dark: '#363e46' };
const blackened = { bright: '#9aa0a8', light: '#5f666e', mid: '#343a42', dark: '#181c22' };
const camp = { deep: '#2a1410', mid: '#7c4632', light: '#c99a78' };
const farmer = { dress: 'light', colour: '#8a7048', armourColour: '#7a5a3c' };
export const captains = {
    // the Yellow Turbans' rabble, zealots, raiders and preachers
    81: { ...farmer, hat: 'turban', hatColour: yellow, skin: 'tan', head: 'long', nose: 'snub', eyes: 'sad', brow: 'worried', mouth: 'agape', beard: 'stubble', gaunt: true, weapon: 'sabre' },
    82: { ...farmer, hat: 'band', hatColour: yellow, skin: 'ruddy', head: 'round', nose: 'bulb', eyes: 'round', brow: 'fierce', mouth: 'shout', beard: 'wild', turn: 0.2, weapon: 'spear' },
    83: { ...farmer, hat: 'wild', band: true, hatColour: yellow, skin: 'dark', head: 'heavy', nose: 'broken', eyes: 'small', brow: 'thick', mouth: 'snarl', scar: 'cross', beard: 'stubble', weapon: 'axe', away: true },
    84: { dress: 'robe', hat: 'hood', head: 'wedge', nose: 'hooked', eyes: 'hooded', brow: 'thin', mouth: 'smirk', marks: ['mole'], gaze: [2.6, 0], hatColour: yellow, beard: 'thin', age: 2, colour: '#b88a2c', trimColour: '#6a4a1c', weapon: 'staff' },
    // those of all other armies
    85: { hat: 'laced', metal: irons, cord: '#7a2a1e', skin: 'fair', head: 'square', nose: 'straight', eyes: 'calm', brow: 'flat', mouth: 'thin', beard: 'stubble', jaw: 1.08, colour: '#5c5650', weapon: 'spear' },
    86: { hat: 'fur', hatColour: '#7a5f42', skin: 'tan', head: 'bony', nose: 'eagle', eyes: 'narrow', brow: 'stern', mouth: 'calm', beard: 'thin', gaunt: true, turn: 0.4, colour: '#6a5a40', dress: 'light', weapon: 'bow', onBack: 'quiver' },
    87: { hat: 'helmet', metal: blackened, plume: '#a8281c', beard: 'curled', skin: 'tan', head: 'wedge', nose: 'straight', eyes: 'glare', brow: 'fierce', mouth: 'frown', colour: '#33343a', weapon: 'spear', away: true },
    88: { hat: 'laced', metal: { mid: '#9a7438' }, cord: '#4a2a1c', fat: 1.4, jaw: 1.22, beard: 'full', skin: 'ruddy', head: 'heavy', nose: 'bulb', eyes: 'small', brow: 'thick', mouth: 'clenched', double: true, marks: ['red nose'], colour: '#6a3a28', weapon: 'sabre' },
    89: { hat: 'turban', hatColour: '#6a5c54', age: 2.6, hair: '#a8a196', beard: 'short', patch: 1, skin: 'dark', head: 'bony', nose: 'broken', eyes: 'weary', brow: 'bushy', mouth: 'thin', scar: 'lip', gaunt: true, colour: '#5a5048', weapon: 'sword' },
    90: { hat: 'scarf', hatColour: '#5c6c7c', skin: 'ruddy', head: 'long', nose: 'eagle', eyes: 'hooded', brow: 'raised', mouth: 'smirk', long: 3, jaw: 0.94, beard: 'wise', dress: 'light', colour: '#7a5a48', weapon: 'sword', away: true },
    91: { bald: true, skin: 'tan', head: 'heavy', nose: 'broken', eyes: 'glare', brow: 'fierce', mouth: 'snarl', ears: 'small', scar: 'eye', jaw: 1.26, fat: 1, beard: 'curled', turn: 0.18, colour: '#4c4238', weapon: 'mace' },
    92: { ...scholar, hat: 'official', hatColour: '#3a3038', skin: 'pale', head: 'heart', nose: 'thin', eyes: 'narrow', brow: 'thin', mouth: 'smirk', marks: ['mole'], gaze: [-2.4, 0], gaunt: true, beard: 'thin', colour: '#6a5a6c', trimColour: '#c8a860' },
    93: { ...scholar, hat: 'scholar', head: 'long', nose: 'bulb', eyes: 'kind', brow: 'bushy', mouth: 'smile', marks: ['age'], hatColour: '#54483c', age: 2.8, hair: '#d8d2c6', beard: 'sage', turn: 0.38, colour: '#8c8068', trimColour: '#3c3428', away: true },
    94: { woman: true, hat: 'ponytail', hatColour: '#6a4a7a', dress: 'dress', skin: 'tan', head: 'oval', nose: 'fine', eyes: 'fox', brow: 'raised', mouth: 'smirk', marks: ['mole'], colour: '#a88ab0', trimColour: '#54345c' },
    95: { hat: 'broad', hatColour: '#3f342c', skin: 'ruddy', head: 'square', nose: 'hooked', eyes: 'narrow', brow: 'thick', mouth: 'smirk', scar: 'brow', gaze: [-2.4, 0], beard: 'short', dress: 'light', colour: '#5c4c3c', weapon: 'sabre' },
    96: { hat: 'wild', hair: '#4a2416', skin: 'ruddy', head: 'heavy', nose: 'snub', eyes: 'round', brow: 'fierce', mouth: 'snarl', marks: ['freckles'], beard: 'full', jaw: 1.18, dress: 'light', colour: '#5a3a2c', weapon: 'axe' },
    97: { hat: 'fur', hatColour: '#4a3c34', furColour: '#9a8a78', skin: 'dark', head: 'bony', nose: 'broad', eyes: 'narrow', brow: 'flat', mouth: 'frown', beard: 'wise', fur2: '#a08a70', colour: '#54463a', weapon: 'spear', away: true },
    98: { hat: 'helmet', metal: { bright: '#f0dcb0', light: '#b8935c', mid: '#80602f', dark: '#463418' }, age: 2.6, hair: '#cfc9bc', beard: 'goatee', skin: 'fair', head: 'long', nose: 'hooked', eyes: 'weary', brow: 'bushy', mouth: 'frown', marks: ['red nose', 'age'], gaunt: true, colour: '#5a4630', weapon: 'sword' },
    99: { hat: 'feathers', skin: 'dark', head: 'square', nose: 'broad', eyes: 'round', brow: 'thick', mouth: 'grin', jaw: 1.16, paint: '#e8dcc0', beard: 'stubble', dress: 'bare', fur2: '#a87a44', weapon: 'axe' },
    100: { ...scholar, hat: 'cap', hatColour: '#7a4a2c', fat: 1.8, jaw: 1.24, skin: 'ruddy', head: 'heavy', nose: 'bulb', eyes: 'small', brow: 'raised', mouth: 'grin', double: true, marks: ['red nose'], beard: 'thin', colour: '#8a6a4c', trimColour: '#4a3020' },
    // more Yellow Turbans
    101: { ...farmer, hat: 'scarf', hatColour: yellow, skin: 'fair', head: 'heart', nose: 'snub', eyes: 'round', brow: 'worried', mouth: 'agape', marks: ['freckles'], jaw: 0.88, weapon: 'spear', away: true },
    102: { ...farmer, hat: 'turban', hatColour: '#d8a020', age: 2.7, hair: '#b8b2a6', skin: 'dark', head: 'bony', nose: 'hooked', eyes: 'glare', brow: 'bushy', mouth: 'gap', marks: ['age'], gaunt: true, beard: 'sage', weapon: 'spear' },
    103: { woman: true, hat: 'buns', hatColour: yellow, flower: yellow, dress: 'dress', skin: 'tan', head: 'round', nose: 'small', eyes: 'fox', brow: 'raised', mouth: 'grin', colour: '#c89a34', trimColour: '#7a4a14' },
    104: { ...farmer, hat: 'straw', skin: 'ruddy', head: 'square', nose: 'bulb', eyes: 'merry', brow: 'thick', mouth: 'gap', marks: ['red nose'], beard: 'short', scarf: yellow, weapon: 'sabre' },
    105: { ...farmer, hat: 'scarf', hatColour: '#d8a020', skin: 'tan', head: 'heavy', nose: 'broken', eyes: 'small', brow: 'fierce', mouth: 'clenched', double: true, scar: 'cheek', fat: 1.2, jaw: 1.3, beard: 'curled', turn: 0.16, weapon: 'axe' },
    // and more scholars
    106: { ...scholar, hat: 'gauze', hatColour: '#7a2a24', skin: 'fair', head: 'oval', nose: 'thin', eyes: 'hooded', brow: 'raised', mouth: 'frown', jaw: 0.9, turn: 0.2, colour: '#7c4a44', trimColour: '#d8c090', away: true },
    // the giant of Hulao
    108: { hat: 'beast', fur: '#6f5a48', maneColour: '#4a3a30', height: 1.14, big: 1.3, jaw: 1.34, skin: 'ruddy', head: 'heavy', nose: 'broken', eyes: 'glare', brow: 'fierce', mouth: 'shout', scar: ['claws', 'lip'], ears: 'small', beard: 'wild', turn: 0.16, fur2: '#5a4638', colour: '#4a3428', weapon: 'axe' },
    107: { ...scholar, hat: 'hood', hatColour: '#5a6458', age: 2.2, skin: 'dark', head: 'bony', nose: 'eagle', eyes: 'sharp', brow: 'stern', mouth: 'thin', marks: ['tired'], gaunt: true, beard: 'wise', colour: '#4c564c', trimColour: '#b8a468' },
};
for (const [id, look] of Object.entries(captains)) Object.assign(look, { seed: 100 + Number(id), ground: camp, kingdom: free });

export const pictures = [
    ['general_0.webp', portrait, { ...heroes[14], quality: 92 }],
    ...Object.entries(heroes).flatMap(([id, look]) => [
        [`general_${id}.webp`, portrait, { ...look, quality: 92 }],
        [`general_re${id}.webp`, halfLength, { ...look, quality: 88 }],
        [`general_re${id}_moves.webp`, moves, { ...look, quality: 88 }],
        [`sa_${id}.webp`, fullBody, { ...look, quality: 88 }],
        [`sa_${id}_lids.webp`, lids, { ...look, quality: 88 }],
        ...['armour', 'cloak'].map((piece) => [`${piece}_on_${id}.webp`, worn, { ...look, piece, quality: 84 }]),
    ]),
    ...[2, 3, 4, 5].map((stars) => [`hero_card_${stars}.webp`, heroCard, { stars, quality: 90 }]),
    ...Object.entries(captains).map(([id, look]) => [`general_${id}.webp`, portrait, { ...look, quality: 92 }]),
];
