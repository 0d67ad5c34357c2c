import { getTextColor, hexToRgba, normalizeHexColor } from '../../ui/colors/tileColors';
import type { Theme } from '../../ui/theme/ThemeContext';
import type { LevelTile } from './layoutReads';

const NO_COLOR = '#007AFF';

/** How the editor draws a button: its colour as a stripe on a tint, or on the background that it has. */
export function boutonLook(tile: LevelTile, { colors, isDarkMode }: Theme, opacity: number) {
  const accent = normalizeHexColor(tile.couleur || NO_COLOR);
  const own = tile.type === 'article' && tile.couleurFond ? normalizeHexColor(tile.couleurFond) : null;
  const isWhiteOnWhite = tile.couleur === '#FFFFFF' && !isDarkMode;
  return {
    stripe: isWhiteOnWhite ? colors.border : accent,
    edge: isWhiteOnWhite ? colors.border : 'transparent',
    background: own ?? hexToRgba(accent, opacity),
    ink: own ? getTextColor(own) : colors.text,
  };
}
