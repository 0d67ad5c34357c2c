import { useSyncExternalStore } from 'react';
import { followTypes } from '../followTypes';
import { readSetting } from './readSetting';
import type { SettingKey } from './SETTINGS';

const follow = followTypes('Configuration');

/** What the setting means, whether it is stored or not; the screen follows its changes. */
export function useSetting(cle: SettingKey): string {
  return useSyncExternalStore(follow, () => readSetting(cle));
}
