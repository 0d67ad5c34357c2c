import { useCallback, useRef, useState } from 'react';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { useMayEmptyCart } from '../../cart/operation/useMayEmptyCart';
import { whenPaymentAllows } from '../../cart/operation/whenPaymentAllows';
import { hasDoubtfulPayment, hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketGetter } from '../../cart/useTicketGetter';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';

/** Holds a change of operator back until it is decided what becomes of a cart that isn't empty. */
export function useCartCheck() {
  const getCart = useTicketGetter();
  const mayEmptyCart = useMayEmptyCart();
  const { t } = useTranslation();
  const { showError } = useToast();
  const [pending, setPending] = useState<{ readonly action: () => void } | null>(null);
  /** Asked for while a payment runs, or is in doubt. */
  const waiting = useRef<(() => void) | null>(null);

  function proceed(): void {
    setPending(null);
    pending?.action();
  }

  const check = useCallback(() => {
    const next = waiting.current;
    waiting.current = null;
    if (!next) return;
    const { hasItems, tableNumber } = getCart();
    if (hasItems) {
      setPending({ action: next });
      return;
    }
    // Nobody else could open it, here or at another register.
    if (hasUnstoredMoney()) ticketActions.setTable(null);
    else if (tableNumber !== null) abandonnerPanier();
    next();
  }, [getCart]);

  const runAfterCartCheck = useCallback(
    (action: () => void) => {
      waiting.current = action;
      // The next operator knows nothing of a guest whose card may have paid.
      const isKnown = () => !waiting.current || !hasDoubtfulPayment();
      whenPaymentAllows(isKnown, check, () => showError(t('ticket.toast.cartHasDoubt')));
    },
    [check, showError, t],
  );

  return {
    runAfterCartCheck,
    /** For `CartQuestion`. */
    question: {
      visible: pending !== null,
      onKeep: proceed,
      onClear() {
        if (!mayEmptyCart()) return;
        abandonnerPanier();
        proceed();
      },
      onCancel() {
        waiting.current = null;
        setPending(null);
      },
    },
  };
}
