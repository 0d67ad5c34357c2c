/*
 * Puts the settings screen behind a dynamic import, run when it is first shown or prepared.
 */
import { createLazyScreen } from './createLazyScreen';

export const LazySettingsScreen = createLazyScreen(
  async () => (await import('../../settings/SettingsScreen')).SettingsScreen,
  'main.tabs.settings',
);
