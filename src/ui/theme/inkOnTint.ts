import type { Theme } from './ThemeContext';

/** For texts on the primary colour's own tint: at night the colour itself is too dark to be read there. */
export function inkOnTint({ colors, isDarkMode }: Pick<Theme, 'colors' | 'isDarkMode'>): string {
  return isDarkMode ? '#8AB6FF' : colors.primary;
}
