/*
 * Gives the payment dialog one lasting set of card operations, all working on the shared
 * NexiOpiService. A payment makes the terminal ready, reports that through onReady, and gathers
 * the receipts printed while the request runs into the parsed answer. Commit and rollback send
 * nothing, and the balance makes the terminal ready in the same way first.
 */
import { useState } from 'react';
import { logFailure } from '../data/logFailure';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { attemptPayment } from './attemptPayment';
import { inCents } from './inCents';
import { NexiOpiService } from './NexiOpiService';
import { collectReceipts } from './opi/collectReceipts';
import { TpeError } from './TpeError';
import type { TpePaymentHook } from './TpePaymentHook';

/** Card payments at a Nexi terminal, for as long as the payment dialog is open. */
export function useNexiOpi(): TpePaymentHook {
  // Passed as a function, so React builds the object for the first render and keeps it;
  // isAvailable stays as it was then.
  const [hook] = useState(nexiPayments);
  return hook;
}

function nexiPayments(): TpePaymentHook {
  return {
    startPayment: (amount, reference, type = 'purchase', _tip = 0, _tipAllowed = false, onReady = () => {}) =>
      attemptPayment(NexiOpiService, async (cancelled) => {
        if (!NexiOpiService.isAvailable()) throw new TpeError('TCP Socket non disponible');
        await NexiOpiService.makeReady(cancelled);
        onReady();
        // Has to listen before the request goes out, since receipts arrive while the answer is
        // awaited.
        const collecting = collectReceipts(NexiOpiService);
        try {
          const answer = await NexiOpiService.startPayment(
            inCents(Math.abs(amount)),
            getDeviseActive().code,
            type,
            reference,
          );
          return { ...NexiOpiService.parseTransactionResult(answer), ...collecting.receipts };
        } finally {
          // Runs after a failure too; otherwise this collector would go on listening during the
          // next payment.
          collecting.remove();
        }
      }),
    commitTransaction: async () => ({ success: true }),
    rollbackTransaction: async () => {},
    balance: () =>
      logFailure('Nexi: clôture échouée:', async () => {
        // No attemptPayment hands over a signal here, so the service's next cancel is used.
        await NexiOpiService.makeReady(NexiOpiService.nextCancel);
        return NexiOpiService.balance();
      }),
    isAvailable: NexiOpiService.isAvailable(),
  };
}
