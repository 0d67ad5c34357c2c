import type { Theme } from '../../ui/theme/ThemeContext';
import type { EtatTable } from './EtatTable';

/** By `palier`: the longer the guests are there, the stronger the colour. */
const STRENGTHS = [0.35, 0.55, 0.75, 1];

/** The colour of a table that is taken, and the ink that can be read on it; null where a free one shows through. */
export function tableFill(
  etat: EtatTable | undefined,
  { colors, isDarkMode }: Pick<Theme, 'colors' | 'isDarkMode'>,
) {
  if (!etat?.occupee) return { backgroundColor: 'transparent', opacity: 1, ink: null };
  if (etat.noteImprimee)
    return isDarkMode
      ? { backgroundColor: '#7A4E00', opacity: 1, ink: colors.onPrimary }
      : { backgroundColor: '#FFE7B8', opacity: 1, ink: '#5A3A00' };
  const opacity = STRENGTHS[etat.palier]!;
  return {
    backgroundColor: colors.primary,
    opacity,
    ink: isDarkMode || opacity === 1 ? colors.onPrimary : colors.text,
  };
}
