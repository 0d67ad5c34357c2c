import type { Theme } from './ThemeContext';

/** The primary colour for texts on its own tint or on a page: the colour itself is too weak to be read there. */
export function inkOnTint({ isDarkMode }: Pick<Theme, 'isDarkMode'>): string {
  return isDarkMode ? '#8AB6FF' : '#1257D6';
}
