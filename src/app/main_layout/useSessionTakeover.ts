import { useSyncExternalStore } from 'react';
import { CashSessionService } from '../../cash_session/CashSessionService';
import { resoudreAffichageTiroir } from '../../cash_session/resoudreAffichageTiroir';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { followTypes } from '../../data/followTypes';
import { useWindow } from '../../ui/useWindow';

const followSessions = followTypes('SessionCaisse');

/** Whether a cash session must be opened before anything is sold. */
export function useSessionTakeover(): boolean {
  const { isTablet } = useWindow();
  const session = useSyncExternalStore(followSessions, CashSessionService.getSessionOuverte);
  const mode = ConfigurationManagerService.getConfiguration('cash_drawer_mode');
  return resoudreAffichageTiroir({ mode, isTablet, sessionOuverte: session !== null }).takeover;
}
