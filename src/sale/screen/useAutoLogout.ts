import { useCallback } from 'react';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { cartOperation } from '../../cart/operation/cartOperation';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { isOn } from '../../data/settings/isOn';
import { AuthService } from '../../operators/AuthService';

/** So long the operator sees that the ticket is done. */
const PAUSE_MS = 300;

/** To be called after each ticket that was stored or paid: logs the operator out if the register is set up so. */
export function useAutoLogout(logOut: () => void): () => void {
  return useCallback(() => {
    try {
      if (!isOn('auto_logout_after_ticket')) return;
      const seller = AuthService.getCurrentUser()?.id;
      const end = () => {
        // The next operator may have come with a badge, which ends the sale too.
        if (AuthService.getCurrentUser()?.id !== seller) return;
        // What was tapped since the sale ended would be paid by the next operator's guest.
        if (!hasUnstoredMoney()) abandonnerPanier();
        logOut();
      };
      setTimeout(() => cartOperation.whenFree(end), PAUSE_MS);
    } catch (error) {
      console.error('Auto-logout après ticket — lecture config:', error);
    }
  }, [logOut]);
}
