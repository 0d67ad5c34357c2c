import { useState } from 'react';
import { answerOr } from '../data/answerOr';
import { logFailure } from '../data/logFailure';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { untilAborted } from '../platform/time/untilAborted';
import { attemptPayment } from './attemptPayment';
import { inCents } from './inCents';
import { NexiOpiService } from './NexiOpiService';
import { collectReceipts } from './opi/collectReceipts';
import { type NexiOpiConfig, readNexiOpiConfig } from './opi/readNexiOpiConfig';
import { TpeError } from './TpeError';
import type { TpePaymentHook } from './TpePaymentHook';

/** Card payments at a Nexi terminal, for as long as the payment dialog is open. */
export function useNexiOpi(): TpePaymentHook {
  const [hook] = useState(nexiPayments);
  return hook;
}

function nexiPayments(): TpePaymentHook {
  let wasReady = false;

  async function makeReady(cancelled: AbortSignal): Promise<void> {
    const step = <R>(work: Promise<R>) => untilAborted(cancelled, work);
    const succeeds = async (work: Promise<unknown>, failure: string) => {
      try {
        await step(work);
        return true;
      } catch (error) {
        cancelled.throwIfAborted();
        console.warn(failure, error);
        return false;
      }
    };
    await step(NexiOpiService.waitForAutoConnect());
    const isReady =
      (await step(NexiOpiService.isReady())) ||
      (NexiOpiService.isConnected && (await succeeds(NexiOpiService.login(), 'Nexi: login échoué:'))) ||
      (wasReady && (await succeeds(NexiOpiService.reconnect(), 'Nexi: reconnexion échouée:')));
    if (!isReady) {
      wasReady = false;
      const config = answerOr<NexiOpiConfig | null>(
        null,
        'Nexi: configuration illisible:',
        readNexiOpiConfig,
      );
      if (!config?.ipAddress) throw new TpeError('Adresse IP du PINpad Nexi non configurée');
      // Else it would keep the settings with which an earlier attempt failed.
      await step(NexiOpiService.disconnect());
      await step(NexiOpiService.initialize(config));
      await step(NexiOpiService.connect());
      await step(NexiOpiService.login());
    }
    wasReady = true;
  }

  return {
    startPayment: (amount, reference, type = 'purchase') =>
      attemptPayment(NexiOpiService, async (cancelled) => {
        if (!NexiOpiService.isAvailable()) throw new TpeError('TCP Socket non disponible');
        await makeReady(cancelled);
        cancelled.throwIfAborted();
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
          collecting.remove();
        }
      }),
    commitTransaction: async () => ({ success: true }),
    rollbackTransaction: async () => {},
    balance: () =>
      logFailure('Nexi: clôture échouée:', async () => {
        await makeReady(NexiOpiService.nextCancel);
        return NexiOpiService.balance();
      }),
    isAvailable: NexiOpiService.isAvailable(),
  };
}
