// @vitest-environment jsdom
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { platform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import type { Theme } from './ThemeContext';
import { ThemeProvider } from './ThemeProvider';
import { useTheme } from './useTheme';

let register: TestRegister;
/**
 * Set by `Screen` at each render, so that tests can reach the theme from outside the tree. Read it
 * afresh after a change: an older `toggleTheme` still starts from the older mode.
 */
let theme: Theme;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  cleanup();
  await register.close();
});

function Screen() {
  theme = useTheme();
  return <Text>{theme.colors.background}</Text>;
}

/**
 * Mounts a new provider, whose state begins at its defaults, and waits until the stored mode has
 * been read.
 */
async function start() {
  cleanup();
  render(<Screen />, { wrapper: ThemeProvider });
  await waitFor(() => expect(theme.isLoading).toBe(false));
}

test('a register starts dark, and the chosen mode survives a restart', async () => {
  await start();
  expect(screen.getByText('#060B14')).toBeTruthy();
  // Starting alone stores nothing; only a toggle writes the mode.
  expect(await platform.keyValue.get('theme')).toBeNull();

  await act(() => theme.toggleTheme());
  expect(screen.getByText('#F3F5F9')).toBeTruthy();

  // The new provider begins dark again, so light can only have come from the store.
  await register.restart();
  await start();
  expect(theme.isDarkMode).toBe(false);
  await act(() => theme.toggleTheme());
  expect(await platform.keyValue.get('theme')).toBe('dark');
});
