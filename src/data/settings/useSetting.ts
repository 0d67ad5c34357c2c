import { useSyncExternalStore } from 'react';
import { followTypes } from '../followTypes';
import type { TextSettingKey } from './meaningOf';
import { readSetting } from './readSetting';

export const followSettings = followTypes('Configuration');

/** What the setting means, whether it is stored or not; the screen follows its changes. */
export function useSetting(cle: TextSettingKey): string {
  return useSyncExternalStore(followSettings, () => readSetting(cle));
}
