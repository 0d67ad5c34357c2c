import { useSyncExternalStore } from 'react';
import { followTypes } from '../followTypes';
import { loadRealmConfig } from '../loadRealmConfig';
import type { SettingKey } from './SETTINGS';

const follow = followTypes('Configuration');

/** The setting's text, null without one; the screen follows its changes. */
export function useSetting(cle: SettingKey): string | null {
  return useSyncExternalStore(follow, () => loadRealmConfig(cle));
}
