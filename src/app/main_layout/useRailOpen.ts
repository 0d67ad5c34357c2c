import { useSyncExternalStore } from 'react';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { followTypes } from '../../data/followTypes';
import { saveRealmConfig } from '../../data/saveRealmConfig';

const KEY = 'cashier_action_rail_open';
const FILING = {
  type: 'boolean',
  description: "Etat ouvert/replie du rail d'actions",
  categorie: 'affichage',
};

const followSettings = followTypes('Configuration');
const readOpen = () => ConfigurationManagerService.getConfiguration(KEY) === 'true';

/** Whether the sale screen's action rail is unfolded; the register remembers it. */
export function useRailOpen(): { railOpen: boolean; toggleRail: () => void } {
  const railOpen = useSyncExternalStore(followSettings, readOpen);
  return { railOpen, toggleRail: () => saveRealmConfig(KEY, !railOpen, FILING) };
}
