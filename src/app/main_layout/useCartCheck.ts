import { useCallback, useRef, useState } from 'react';
import { paiementActions } from '../../payment/collected/paiementStore';
import { successCard } from '../../payment/dialog/successCard';
import { useTicketActions } from '../../sale/cart/useTicketActions';
import { useTicketGetter } from '../../sale/cart/useTicketGetter';
import { cartOperation } from '../../sale/operation/cartOperation';

/** Holds a change of operator back until it is decided what becomes of a cart that isn't empty. */
export function useCartCheck() {
  const getCart = useTicketGetter();
  const { clearCart } = useTicketActions();
  const [pending, setPending] = useState<{ readonly action: () => void } | null>(null);
  /** Asked for while a payment runs. */
  const waiting = useRef<(() => void) | null>(null);

  function proceed(): void {
    setPending(null);
    pending?.action();
  }

  const runAfterCartCheck = useCallback(
    (action: () => void) => {
      waiting.current = action;
      cartOperation.whenFree(() => {
        const next = waiting.current;
        waiting.current = null;
        if (!next) return;
        // Its lines are sold, and leave the cart with it.
        successCard.close();
        if (getCart().hasItems) setPending({ action: next });
        else next();
      });
    },
    [getCart],
  );

  return {
    runAfterCartCheck,
    /** For `CartQuestion`. */
    question: {
      visible: pending !== null,
      onKeep: proceed,
      onClear() {
        // The cart is empty at once; a customer display that doesn't answer changes nothing.
        clearCart().catch(() => {});
        paiementActions.resetPaiements();
        proceed();
      },
      onCancel() {
        waiting.current = null;
        setPending(null);
      },
    },
  };
}
