import { useCallback } from 'react';
import { loadRealmConfig } from '../../data/loadRealmConfig';

/** So long the operator sees that the ticket is done. */
const PAUSE_MS = 300;

/** To be called after each ticket that was stored or paid: logs the operator out if the register is set up so. */
export function useAutoLogout(logOut: () => void): () => void {
  return useCallback(() => {
    try {
      if (loadRealmConfig('auto_logout_after_ticket') === 'true') setTimeout(logOut, PAUSE_MS);
    } catch (error) {
      console.error('Auto-logout après ticket — lecture config:', error);
    }
  }, [logOut]);
}
