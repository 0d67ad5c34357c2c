import { useCallback, useState } from 'react';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useIsOn } from '../../data/settings/useIsOn';

const KEY = 'cashier_action_rail_open';

/** Whether the sale screen's action rail is unfolded; the register remembers it. */
export function useRailOpen(): { railOpen: boolean; toggleRail: () => void } {
  const stored = useIsOn(KEY);
  /** What was wished while it couldn't be stored. */
  const [unstored, setUnstored] = useState<boolean | null>(null);
  const railOpen = unstored ?? stored;
  const toggleRail = useCallback(() => {
    try {
      saveRealmConfig(KEY, !railOpen);
      setUnstored(null);
    } catch (error) {
      console.error("État du rail d'actions non enregistré:", error);
      setUnstored(!railOpen);
    }
  }, [railOpen]);
  return { railOpen, toggleRail };
}
