import { useSyncExternalStore } from 'react';
import { isOn } from './isOn';
import type { SwitchKey } from './meaningOf';
import { followSettings } from './useSetting';

/** Whether a switch is on; the screen follows its changes. */
export const useIsOn = (cle: SwitchKey): boolean => useSyncExternalStore(followSettings, () => isOn(cle));
