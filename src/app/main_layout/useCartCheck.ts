import { useCallback, useRef, useState } from 'react';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { cartOperation } from '../../cart/operation/cartOperation';
import { useMayEmptyCart } from '../../cart/operation/useMayEmptyCart';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketGetter } from '../../cart/useTicketGetter';

/** Holds a change of operator back until it is decided what becomes of a cart that isn't empty. */
export function useCartCheck() {
  const getCart = useTicketGetter();
  const mayEmptyCart = useMayEmptyCart();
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
        const { hasItems, tableNumber } = getCart();
        if (hasItems) {
          setPending({ action: next });
          return;
        }
        // Nobody else could open it, here or at another register.
        if (hasUnstoredMoney()) ticketActions.setTable(null);
        else if (tableNumber !== null) abandonnerPanier();
        next();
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
