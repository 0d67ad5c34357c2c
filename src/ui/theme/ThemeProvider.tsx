/*
 * Holds the colour mode and offers it, with the matching palette and the fixed measures, to
 * everything below. It starts dark, reads the stored mode once after mounting and then ends the
 * loading state. A toggle changes the screen first and stores the mode afterwards; if storing
 * fails, that is logged and the new mode stays on screen.
 */
import { type ReactNode, useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { platform } from '../../platform/platform';
import { applyThemeToPage } from './applyThemeToPage';
import { borderRadius } from './borderRadius';
import { colors } from './colors';
import { spacing } from './spacing';
import { type Theme, ThemeContext } from './ThemeContext';
import { typography } from './typography';

const STORED_MODE = 'theme';

export function ThemeProvider({ children }: { children: ReactNode }) {
  const [isDarkMode, setIsDarkMode] = useState(true);
  const [isLoading, setIsLoading] = useState(true);

  useEffect(() => {
    void readStoredMode().then((mode) => {
      // Null, for nothing stored or a failed read, keeps the default; a stored text other than
      // 'dark' means light.
      if (mode !== null) setIsDarkMode(mode === 'dark');
      setIsLoading(false);
    });
  }, []);

  // Runs before the browser paints, so the page changes colour together with the components.
  useLayoutEffect(() => applyThemeToPage(isDarkMode ? 'dark' : 'light'), [isDarkMode]);

  const toggleTheme = useCallback(async () => {
    setIsDarkMode(!isDarkMode);
    try {
      // `isDarkMode` is still the mode before the toggle here: coming from dark, 'light' is
      // stored.
      await platform.keyValue.set(STORED_MODE, isDarkMode ? 'light' : 'dark');
    } catch (error) {
      console.error('Erreur lors de la sauvegarde du thème:', error);
    }
  }, [isDarkMode]);

  const theme = useMemo<Theme>(
    () => ({
      colors: isDarkMode ? colors.dark : colors.light,
      spacing,
      borderRadius,
      typography,
      isDarkMode,
      toggleTheme,
      isLoading,
    }),
    [isDarkMode, toggleTheme, isLoading],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}

/**
 * Turns a failed read into null instead of rejecting, so that the caller still gets to end the
 * loading state.
 */
async function readStoredMode(): Promise<string | null> {
  try {
    return await platform.keyValue.get(STORED_MODE);
  } catch (error) {
    console.error('Erreur lors du chargement du thème:', error);
    return null;
  }
}
