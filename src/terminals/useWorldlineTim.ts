/*
 * Gives the payment dialog one lasting set of card operations on the shared WorldlineTimService.
 * Payments and the balance both go through makeReady, which reconnects a terminal that was ready
 * before or else brings it up from the beginning, and stops waiting when the cancel signal fires.
 * A payment then goes out in cents, and its parsed result is settled later by commitTransaction or
 * rollbackTransaction.
 */
import { useState } from 'react';
import { answerOr } from '../data/answerOr';
import { logFailure } from '../data/logFailure';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { platform } from '../platform/platform';
import { untilAborted } from '../platform/time/untilAborted';
import { attemptPayment } from './attemptPayment';
import { inCents } from './inCents';
import { TpeError } from './TpeError';
import type { TpePaymentHook } from './TpePaymentHook';
import { readTimSettings } from './tim/readTimSettings';
import { WorldlineTimService } from './WorldlineTimService';

/** Card payments at a Worldline terminal, for as long as the payment dialog is open. */
export function useWorldlineTim(): TpePaymentHook {
  const [hook] = useState(worldlinePayments);
  return hook;
}

/**
 * Settings that can't be read count as an empty object, so the flags taken from it are then
 * undefined.
 */
const settings = () =>
  answerOr<Partial<ReturnType<typeof readTimSettings>>>({}, 'TIM: configuration illisible:', readTimSettings);

function worldlinePayments(): TpePaymentHook {
  // Tells a connection that was lost from one that was never made. It lives as long as the hook's
  // object does.
  let wasReady = false;

  async function makeReady(cancelled: AbortSignal): Promise<void> {
    // Ends the waiting on a cancel, not the work itself, which may still finish in the background.
    const step = <R>(work: Promise<R>) => untilAborted(cancelled, work);
    const isReady = await step(WorldlineTimService.isReady());
    // Initialized, once ready, but without a connection: a reconnection is enough, and the four
    // steps below are spared.
    if (isReady && !WorldlineTimService.isConnected && wasReady) {
      try {
        await step(WorldlineTimService.reconnect());
        return;
      } catch (error) {
        // A cancel lands here too. Without this line it would be logged as a failed reconnection,
        // and the terminal would be brought up for a payment that nobody wants any more.
        cancelled.throwIfAborted();
        console.error('TIM: reconnexion échouée:', error);
        // If the steps below fail as well, the next call goes straight to them instead of trying
        // to reconnect again.
        wasReady = false;
      }
    }
    // Each step builds on the one before. A failure leaves wasReady as it is, so a terminal that
    // was never up isn't taken for one.
    if (!isReady || !WorldlineTimService.isConnected) {
      await step(WorldlineTimService.initialize(settings()));
      await step(WorldlineTimService.connect());
      await step(WorldlineTimService.login());
      await step(WorldlineTimService.activate());
    }
    wasReady = true;
  }

  return {
    startPayment: (amount, _reference, type = 'purchase', tip = 0, tipAllowed, onReady = () => {}) =>
      attemptPayment(WorldlineTimService, async (cancelled) => {
        if (platform.os !== 'android') {
          throw new TpeError('Worldline TIM disponible uniquement sur Android');
        }
        if (!WorldlineTimService.isAvailable()) throw new TpeError('Module Worldline TIM non disponible');
        await makeReady(cancelled);
        // The last point where a cancel can keep the payment from being sent; from here on the
        // terminal decides the outcome.
        cancelled.throwIfAborted();
        onReady();
        // Read anew for each payment, as they may have changed since initialize. The caller's
        // tipAllowed comes first, and because of ?? an explicit false holds against a setting of
        // true.
        const allowed = settings();
        const raw = await WorldlineTimService.startPayment(
          inCents(Math.abs(amount)),
          getDeviseActive().code,
          type,
          inCents(Math.abs(tip)),
          allowed.dccAllowed,
          tipAllowed ?? allowed.tipAllowed,
        );
        return WorldlineTimService.parseTransactionResult(raw);
      }),
    // A failed commit is logged and still reaches the caller, who must not take the payment for
    // settled; a failed rollback is logged and ends there.
    commitTransaction: () => logFailure('TIM: commit échoué:', () => WorldlineTimService.commit()),
    rollbackTransaction: () =>
      answerOr(undefined, 'TIM: rollback échoué:', async () => {
        await WorldlineTimService.rollback();
      }),
    balance: () =>
      logFailure('TIM: clôture échouée:', async () => {
        await makeReady(WorldlineTimService.nextCancel);
        return WorldlineTimService.balance();
      }),
    isAvailable: WorldlineTimService.isAvailable(),
  };
}
