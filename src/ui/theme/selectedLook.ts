import { inkOnTint } from './inkOnTint';
import type { Theme } from './ThemeContext';
import { tint } from './tint';

/** The one look of what is chosen: a tint and an edge, so that solid blue stays the next action's. */
export function selectedLook(theme: Pick<Theme, 'colors' | 'isDarkMode'>) {
  const { primary } = theme.colors;
  return { backgroundColor: tint(primary), borderColor: primary, ink: inkOnTint(theme) } as const;
}
