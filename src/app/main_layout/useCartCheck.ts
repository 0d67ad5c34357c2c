import { useCallback, useState } from 'react';
import { useTicketActions } from '../../sale/cart/useTicketActions';
import { useTicketGetter } from '../../sale/cart/useTicketGetter';

/** Holds a change of operator back until it is decided what becomes of a cart that isn't empty. */
export function useCartCheck() {
  const getCart = useTicketGetter();
  const { clearCart } = useTicketActions();
  const [pending, setPending] = useState<{ readonly action: () => void } | null>(null);

  function proceed(): void {
    setPending(null);
    pending?.action();
  }

  const runAfterCartCheck = useCallback(
    (action: () => void) => {
      if (getCart().hasItems) setPending({ action });
      else action();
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
        proceed();
      },
      onCancel: () => setPending(null),
    },
  };
}
