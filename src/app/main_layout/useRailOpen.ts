import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useSetting } from '../../data/settings/useSetting';

/** Whether the sale screen's action rail is unfolded; the register remembers it. */
export function useRailOpen(): { railOpen: boolean; toggleRail: () => void } {
  const railOpen = useSetting('cashier_action_rail_open') === 'true';
  return { railOpen, toggleRail: () => saveRealmConfig('cashier_action_rail_open', !railOpen) };
}
