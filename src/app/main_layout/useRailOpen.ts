import { loadRealmConfig } from '../../data/loadRealmConfig';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useSetting } from '../../data/settings/useSetting';

const KEY = 'cashier_action_rail_open';

const toggleRail = () => saveRealmConfig(KEY, loadRealmConfig(KEY) !== 'true');

/** Whether the sale screen's action rail is unfolded; the register remembers it. */
export function useRailOpen(): { railOpen: boolean; toggleRail: () => void } {
  return { railOpen: useSetting(KEY) === 'true', toggleRail };
}
