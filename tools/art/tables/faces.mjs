// The thirty emoticons of the chat, in the order of data/tables/player/face.json. The first is also the picker's button.

import { face } from '../recipes/faces.mjs';

const faces = {
    smile: { look: 'dots', mouth: 'smile' },
    laugh: { look: 'tight', mouth: 'grin', extra: 'tears' },
    grin: { look: 'happy', mouth: 'grin' },
    wink: { look: 'wink', mouth: 'side' },
    love: { look: 'love', mouth: 'grin' },
    kiss: { look: 'shut', mouth: 'kiss', extra: 'heart' },
    cool: { look: 'shades', mouth: 'side' },
    shy: { look: 'happy', mouth: 'smile', extra: 'blush' },
    surprised: { look: 'wide', mouth: 'round', extra: 'shock' },
    sad: { look: 'dots', mouth: 'frown', brow: 'sad' },
    cry: { look: 'shut', mouth: 'wail', brow: 'sad', extra: 'tears' },
    angry: { look: 'dots', mouth: 'frown', brow: 'angry', extra: 'anger' },
    furious: { look: 'tight', mouth: 'teeth', skin: 'red', extra: 'steam' },
    sleepy: { look: 'shut', mouth: 'round', extra: 'sleep' },
    sick: { look: 'up', mouth: 'wail', skin: 'pale' },
    dizzy: { look: 'crosses', mouth: 'wave' },
    scared: { look: 'wide', mouth: 'wave', brow: 'sad', skin: 'cold' },
    think: { look: 'up', mouth: 'side', brow: 'one', extra: 'question' },
    sweat: { look: 'dots', mouth: 'wave', extra: 'sweat' },
    silent: { look: 'dots', mouth: 'flat' },
    tongue: { look: 'dots', mouth: 'tongue' },
    evil: { look: 'dots', mouth: 'grin', brow: 'angry', skin: 'dusk', extra: 'horns' },
    cheers: { look: 'happy', mouth: 'grin', extra: 'cup' },
    thumb: { look: 'happy', mouth: 'smile', extra: 'thumb' },
    fist: { look: 'dots', mouth: 'teeth', brow: 'angry', extra: 'fist' },
    salute: { look: 'shut', mouth: 'smile', extra: 'hand' },
    rose: { look: 'happy', mouth: 'smile', extra: ['rose', 'blush'] },
    heart: { look: 'happy', mouth: 'smile', extra: 'bigHeart' },
    fire: { look: 'dots', mouth: 'teeth', brow: 'angry', extra: 'fire' },
    crown: { look: 'stars', mouth: 'side', extra: 'crown' },
};

export const pictures = Object.values(faces).map((parameters, i) => [`face_${String(i + 1).padStart(2, '0')}.png`, face, parameters]);
