/*
 * Defines what components can read from the theme, and the context that carries it. The context is
 * null by default, which is how `useTheme` notices that no provider stands above.
 */
import { createContext } from 'react';
import type { borderRadius } from './borderRadius';
import type { ThemeColors } from './colors';
import type { spacing } from './spacing';
import type { typography } from './typography';

export type Theme = {
  readonly colors: ThemeColors;
  readonly spacing: typeof spacing;
  readonly borderRadius: typeof borderRadius;
  readonly typography: typeof typography;
  readonly isDarkMode: boolean;
  readonly toggleTheme: () => Promise<void>;
  /** True until the stored mode has been read. */
  readonly isLoading: boolean;
};

export const ThemeContext = createContext<Theme | null>(null);
