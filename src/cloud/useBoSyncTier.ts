import { useCallback, useEffect, useState } from 'react';
import { type BoSyncTier, SorvakCloudService } from './SorvakCloudService';

/** As any screen last read it: the next one starts from there. */
let lastRead: BoSyncTier = 'none';

/** How much the register shares with the back office. A screen keeps what it read until it calls `refresh`. */
export function useBoSyncTier(): { tier: BoSyncTier; isFull: boolean; refresh: () => void } {
  const [tier, setTier] = useState(lastRead);
  const refresh = useCallback(async () => {
    lastRead = await SorvakCloudService.getBoSyncTier();
    setTier(lastRead);
  }, []);
  useEffect(() => {
    void refresh();
  }, [refresh]);
  return { tier, isFull: tier === 'full', refresh };
}
