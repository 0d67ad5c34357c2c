/** The named colours of tiles. */
export const DEFAULT_COLORS = {
  NEUTRAL: '#2D4469',
  BLUE: '#1968F1',
  MINT: '#00C7BE',
  GREEN: '#34C759',
  ORANGE: '#FF9500',
  YELLOW: '#FFCC00',
  RED: '#9D0800',
  PINK: '#FF2D55',
  LIGHTPINK: '#FE94DA',
  PURPLE: '#AF52DE',
  INDIGO: '#5856D6',
  BROWN: '#A2845E',
  WHITE: '#FFFFFF',
  TEAL: '#00C7BE',
} as const;

/** "#abc" says the same as "#aabbcc". */
const inPairs = (color: string) => (color.length === 4 ? color.replace(/[^#]/g, '$&$&') : color);

function channels(color: string): number[] {
  return [1, 3, 5].map((start) => Number.parseInt(inPairs(color).slice(start, start + 2), 16));
}

/** Stored colours may lack their "#", or be empty. */
export function normalizeHexColor(color: string | null | undefined): string {
  if (!color) return DEFAULT_COLORS.NEUTRAL;
  return color.startsWith('#') ? color : `#${color}`;
}

export function hexToRgba(color: string, alpha = 0.1): string {
  return color.startsWith('#') ? `rgba(${channels(color).join(', ')}, ${alpha})` : color;
}

/** The colour with its opacity as a fourth pair of digits. */
export function addOpacity(color: string, opacity = 0.1): string {
  if (!color.startsWith('#')) return color;
  return (
    inPairs(color) +
    Math.round(opacity * 255)
      .toString(16)
      .padStart(2, '0')
  );
}

/** How bright a colour looks, from 0 to 1. */
export function getLuminance(color: string): number {
  if (!color.startsWith('#')) return 0.5;
  const [r = 0, g = 0, b = 0] = channels(color);
  return (0.299 * r + 0.587 * g + 0.114 * b) / 255;
}

export function getTextColor(background: string): string {
  return getLuminance(background) > 0.5 ? '#000000' : '#FFFFFF';
}

/** A darker or lighter shade of the colour, for texts on its own tint. */
export function inkOfColor(color: string, isDarkMode: boolean): string {
  const [towards, part] = isDarkMode ? [255, 0.25] : [0, 0.45];
  return `rgb(${channels(color)
    .map((channel) => Math.round(channel + (towards - channel) * part))
    .join(', ')})`;
}

export function isValidHexColor(value: unknown): boolean {
  return typeof value === 'string' && /^#([\da-f]{3}|[\da-f]{6})$/i.test(value);
}
