// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { i18n } from '../../i18n/i18n';
import { platform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { LanguageProvider } from './LanguageProvider';
import { useLanguage } from './useLanguage';

let register: TestRegister;

beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Mounts the hook under the provider for a device of this language and waits until the stored
 * choice has been read. What it returns is a function, because `result.current` is replaced at
 * each render and must be read late.
 */
async function start(device: string) {
  // Configurable, so that the next case can define it again; otherwise the second definition would
  // throw.
  Object.defineProperty(navigator, 'languages', { value: [device], configurable: true });
  const { result } = renderHook(useLanguage, { wrapper: LanguageProvider });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  return () => [result.current.language, result.current.isAutoLanguage, i18n.language];
}

test.each([
  ['a language that it speaks', 'it-CH', null, 'it', true],
  ['a language that it doesn’t speak', 'es-ES', null, 'fr', true],
  ['a chosen language', 'fr-CH', 'de', 'de', false],
  ['a choice that it doesn’t know', 'en-GB', 'es', 'en', true],
])('the register starts in %s', async (_, device, stored, language, isAuto) => {
  // Must come before `start`, as the provider reads the store only when it is mounted.
  if (stored) await platform.keyValue.set('@language', stored);
  const state = await start(device);
  expect(state()).toEqual([language, isAuto, language]);
  // Falling back leaves the store alone: 'es' is still there while the register speaks 'en'.
  expect(await platform.keyValue.get('@language')).toBe(stored);
});

test('a choice holds until the device’s language is wanted again', async () => {
  const { result } = renderHook(useLanguage, { wrapper: LanguageProvider });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  await act(() => result.current.setLanguage('de'));
  // Ignored without an error, so the language and the stored choice both stay 'de'.
  await act(() => result.current.setLanguage('es'));
  expect([i18n.language, await platform.keyValue.get('@language')]).toEqual(['de', 'de']);
  await act(() => result.current.resetToDeviceLanguage());
  expect([result.current.isAutoLanguage, await platform.keyValue.get('@language')]).toEqual([true, null]);
});
