/*
 * Passes the given settings to the configuration service one after the other; keys left out aren't
 * touched.
 */
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import type { SettingKey } from '../data/settings/SETTINGS';

/** Gives a test's register these settings. */
export function writeSettings(values: { readonly [K in SettingKey]?: string }): void {
  for (const cle of Object.keys(values) as SettingKey[]) {
    ConfigurationManagerService.updateConfiguration(cle, values[cle]!);
  }
}
