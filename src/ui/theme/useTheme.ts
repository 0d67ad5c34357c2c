/*
 * Reads the current theme and throws outside a `ThemeProvider`, so callers need no null check.
 */
import { useContext } from 'react';
import { type Theme, ThemeContext } from './ThemeContext';

export function useTheme(): Theme {
  const theme = useContext(ThemeContext);
  if (!theme) throw new Error('useTheme must be used within a ThemeProvider');
  return theme;
}
