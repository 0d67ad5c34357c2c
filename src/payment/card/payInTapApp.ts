/*
 * Takes or refunds a card through the payment app on this device and makes entries of its answer.
 * The screen is covered and the customer display paused while the app is at work; the inner
 * finally block ends both before the answer is read, so messages appear on an uncovered screen.
 */
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { i18n } from '../../i18n/i18n';
import type { useWorldlinePayment } from '../../terminals/apps/useWorldlinePayment';
import { amountTaken } from './amountTaken';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { newReference } from './newReference';
import { terminalTip } from './terminalTip';

/** Takes a card that is tapped on this very device. Null when it wasn't charged, "unknown" when the app didn't say. */
export async function payInTapApp(
  payment: CardPayment,
  screen: CardProgress,
  app: ReturnType<typeof useWorldlinePayment>,
): Promise<CardTaken | 'unknown' | null> {
  const { t } = i18n;
  const { mode, montant, tip } = payment;
  const isRefund = montant < 0;
  try {
    // Outside the inner try: if covering fails, the app isn't asked and there is nothing to undo.
    // The pause is inside it, so a pause that fails is still followed by a resume.
    await screen.cover(true);
    let response: Awaited<ReturnType<typeof app.startPayment>>;
    try {
      await CustomerDisplayBroadcast.pause();
      // The app gets positive amounts: a montant of -15 becomes a refund of 15, for which no tip
      // is passed. A tip of 0 is passed as null.
      response = isRefund
        ? await app.startRefund(-montant, newReference('REFUND'))
        : await app.startPayment(montant, newReference(), tip || null);
    } finally {
      await CustomerDisplayBroadcast.resume();
      await screen.cover(false);
    }
    if (response.result !== 'WPI_RESULT_SUCCESS') {
      // Returned without a message of its own, since a refusal would claim more than is known.
      if (response.answerLost) return 'unknown';
      screen.showError(response.remark || t('modals.encaissement.errors.cardPaymentFailed'));
      return null;
    }
    // The tip entry is separate from the tipAmount kept on the card's entry. With no tip typed, a
    // tipAmount of 150 cents gives a tip of 1.5; a typed tip of 2 wins over it. A part payment
    // gets none.
    const taken = amountTaken(montant, { cents: response.authorizedAmount });
    // An answer without a receipt leaves both undefined, and they are stored as null.
    const { client, merchant } = response.receipt?.formatted ?? {};
    return {
      entries: [
        {
          id: payment.id,
          modePaiement: mode,
          montant: taken.montant,
          date: new Date(),
          receiptClient: client ?? null,
          receiptMerchant: merchant ?? null,
          actionCode: response.actionCode,
          timestamp: response.timestamp,
          applicationLabel: response.applicationLabel,
          brandName: response.brandName,
          paymentSolutionReference: response.paymentSolutionReference,
          terminalIdentifier: response.terminalIdentifier,
          authorizedAmount: response.authorizedAmount,
          tipAmount: isRefund ? undefined : response.tipAmount,
        },
        ...(taken.isPart ? [] : terminalTip(payment, response.tipAmount)),
      ],
    };
  } catch (error) {
    console.error('Paiement sans contact échoué:', error);
    screen.showError(t('modals.encaissement.errors.cardPaymentError'));
    return null;
  }
}
