// The game's colours. Recipes take them from here, so that a change of mood is a change in one place.

export const lacquer = { night: '#140a08', deep: '#24110d', dark: '#3a1a13', mid: '#5a261a', red: '#8e2f1d', bright: '#c4472a' };
export const wood = { deep: '#1f130b', dark: '#33200f', mid: '#5a3a1d', light: '#8a6034' };
// The ground of windows and rows: cool, so that gold, red and faces glow on it.
export const silk = { night: '#0a1218', deep: '#111f29', dark: '#1c303d', mid: '#2a4555', light: '#3a596c' };
export const bronze = { deep: '#2b1c0c', dark: '#573a17', mid: '#94692c', light: '#c9984c', bright: '#f3d489' };
export const gold = { deep: '#5e3708', dark: '#99620f', mid: '#dba02b', light: '#ffd766', bright: '#fff4bd' };
export const silver = { deep: '#2b333b', dark: '#5f6f7c', mid: '#a2b2bd', light: '#dfe8ec', bright: '#ffffff' };
export const iron = { deep: '#1b1f24', dark: '#363d45', mid: '#69737c', light: '#a5aeb4', bright: '#e6ebec' };
export const parchment = { dark: '#a8844e', mid: '#cdb07a', light: '#e6d1a0', bright: '#f5e8c6' };
export const jade = { deep: '#0f3228', dark: '#1c5643', mid: '#3a8f6c', light: '#7fcba1', bright: '#d2f5dd' };
export const ink = { black: '#110d0b', soft: '#2e2520', wash: '#6b5c4c' };
export const sky = { deep: '#0e2138', dark: '#1e4164', mid: '#4a7ea6', light: '#9cc3d8', bright: '#e4f1f2' };

// The three kingdoms by their number: Wei, Shu, Wu.
export const kingdoms = [
    { name: 'Wei', sign: '魏', deep: '#0d2145', dark: '#1d4180', mid: '#3a6fc0', light: '#8db9ee', bright: '#dcecff' },
    { name: 'Shu', sign: '蜀', deep: '#0d3019', dark: '#1c5f31', mid: '#3c9a50', light: '#93d795', bright: '#e0f8da' },
    { name: 'Wu', sign: '吴', deep: '#430e0b', dark: '#851d15', mid: '#c83d2b', light: '#f39a7c', bright: '#ffe4d6' },
];

// Cloth that the game dyes itself.
export const undyed = { name: 'undyed', deep: '#6b655c', dark: '#b9b2a6', mid: '#fffaf0', light: '#ffffff', bright: '#ffffff' };

// Qualities of heroes and equipment, 0 to 5: white, blue, green, yellow, red, purple.
export const qualities = [
    { name: 'white', deep: '#2c2e30', dark: '#5f6366', mid: '#a3a8a9', light: '#dfe2df', bright: '#ffffff' },
    { name: 'blue', deep: '#0c2344', dark: '#1b4a86', mid: '#3b80cc', light: '#8cc4f5', bright: '#e0f2ff' },
    { name: 'green', deep: '#0c3016', dark: '#1c6430', mid: '#3ea352', light: '#97dd94', bright: '#e4fadc' },
    { name: 'yellow', deep: '#4a2f04', dark: '#8f6209', mid: '#d9a41f', light: '#ffdc6b', bright: '#fff7cd' },
    { name: 'red', deep: '#450c0a', dark: '#8a1a15', mid: '#cf3a2c', light: '#f8957b', bright: '#ffe6da' },
    { name: 'purple', deep: '#2c0d47', dark: '#5a2290', mid: '#9449cc', light: '#cf9df2', bright: '#f6e7ff' },
];

/** The colour between two "#rrggbb" colours; `share` 0 gives the first, 1 the second. */
export function mix(one, other, share) {
    const part = (colour, at) => parseInt(colour.slice(at, at + 2), 16);
    return (
        '#' +
        [1, 3, 5]
            .map((at) => Math.round(part(one, at) + (part(other, at) - part(one, at)) * share))
            .map((value) => value.toString(16).padStart(2, '0'))
            .join('')
    );
}

export const darker = (colour, share = 0.3) => mix(colour, '#000000', share);
export const lighter = (colour, share = 0.3) => mix(colour, '#ffffff', share);
export const greyed = (colour, share = 0.8) => {
    const [r, g, b] = [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16));
    const grey = Math.round(0.3 * r + 0.55 * g + 0.15 * b)
        .toString(16)
        .padStart(2, '0');
    return mix(colour, `#${grey}${grey}${grey}`, share);
};

/** The same family of colours without its colour, for disabled looks. */
export const grey = (family) =>
    Object.fromEntries(Object.entries(family).map(([key, value]) => [key, value[0] === '#' ? greyed(value) : value]));
