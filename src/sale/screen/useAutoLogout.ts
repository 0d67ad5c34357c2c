import { useCallback, useState } from 'react';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { cartOperation } from '../../cart/operation/cartOperation';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { isOn } from '../../data/settings/isOn';
import { AuthService } from '../../operators/AuthService';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { onceRead } from '../../payment/dialog/successCard';

/** So long the operator sees that the ticket is done. */
const PAUSE_MS = 300;

/** Logs the operator out after each ticket that was stored or paid, if the register is set up so. */
export function useAutoLogout(logOut: () => void): {
  /** To be called after each such ticket. */
  readonly onTicketSaved: () => void;
  /** The next sale is another operator's: the screen takes no taps of this one any more. */
  readonly isLeaving: boolean;
} {
  const operator = useCurrentOperator()?.id;
  const [leaving, setLeaving] = useState<string>();
  const onTicketSaved = useCallback(() => {
    try {
      if (!isOn('auto_logout_after_ticket')) return;
      const seller = AuthService.getCurrentUser()?.id;
      setLeaving(seller);
      const end = () => {
        setLeaving(undefined);
        // The next operator may have come with a badge, which ends the sale too.
        if (AuthService.getCurrentUser()?.id !== seller) return;
        // What was tapped while the ticket was being stored would be paid by the next operator's guest.
        if (!hasUnstoredMoney()) abandonnerPanier();
        logOut();
      };
      onceRead(() => setTimeout(() => cartOperation.whenFree(end), PAUSE_MS));
    } catch (error) {
      console.error('Auto-logout après ticket — lecture config:', error);
    }
  }, [logOut]);
  return { onTicketSaved, isLeaving: leaving !== undefined && leaving === operator };
}
