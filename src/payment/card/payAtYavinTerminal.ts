/*
 * Pays or refunds at the Yavin terminal whose host is configured, and turns a success into entries
 * through yavinEntries. Any other end shows the operator a message and returns null or "unknown".
 * What decides between these is whether this try can have reached the card, and whether the
 * payment is a repeated one, whose earlier try may have charged it.
 */
import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { TpeLogService } from '../../terminals/TpeLogService';
import type { useYavinLocal } from '../../terminals/yavin/useYavinLocal';
import { YavinLocalApiService } from '../../terminals/yavin/YavinLocalApiService';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { newReference } from './newReference';
import { yavinEntries } from './yavinEntries';

/**
 * Takes a card at a Yavin terminal on the local network. Null when it wasn't charged, "unknown" when nobody knows:
 * the operator has then read why.
 */
export async function payAtYavinTerminal(
  payment: CardPayment,
  screen: CardProgress,
  terminal: ReturnType<typeof useYavinLocal>,
): Promise<CardTaken | 'unknown' | null> {
  const { t } = i18n;
  const { id, montant, tip, isRepeated } = payment;
  const host = YavinLocalApiService.getConfiguredHostFromRealm();
  if (!host) {
    screen.showError(t('modals.encaissement.errors.yavinHostMissing'));
    // Nothing is sent without a host, but that says nothing of an earlier try.
    return isRepeated ? 'unknown' : null;
  }
  const amount = Math.abs(montant);
  const type = montant < 0 ? 'REFUND' : 'PAYMENT';
  const reference = newReference();
  const abort = new AbortController();
  // The screen shows the total, while the terminal gets its parts: 20 with a tip of 2 is shown as
  // 22 and sent as 20 and 2.
  screen.follow({
    amount: amount + tip,
    isRefund: montant < 0,
    statusMessage: t('modals.encaissement.status.waitingYavin'),
    // Both sides have to be told: the signal ends the waiting here, and the call with the
    // payment's id ends it at the terminal. Nobody waits for that second call.
    cancel() {
      abort.abort();
      void terminal.abort(host, id);
    },
  });
  try {
    screen.say(t('modals.encaissement.status.presentCard'));
    const result = await terminal.startPayment(
      host,
      amount,
      reference,
      tip,
      type,
      id,
      abort.signal,
      screen.hide,
    );
    if (result.success && result.status === 'SUCCESS') {
      return { entries: yavinEntries(payment, result, reference) };
    }
    // A cancelled payment is still in doubt, since the abort may come too late to stop a card that
    // was already presented.
    if (result.userCancelled) {
      screen.refuse(
        t('modals.encaissement.errorTitles.transactionCancelled'),
        t('modals.encaissement.errors.yavinPaymentInterrupted'),
        { mayBeCharged: true },
      );
      return 'unknown';
    }
    // This try can't have charged anything, so only a repeated payment leaves a doubt.
    if (result.neverSent) {
      TpeLogService.error('yavin', result.error ?? '');
      screen.refuse(
        t('modals.encaissement.errorTitles.communicationError'),
        t('modals.tpeControl.errors.noAnswer'),
        { mayBeCharged: isRepeated },
      );
      return isRepeated ? 'unknown' : null;
    }
    const refused = type === 'REFUND' ? 'refundRefused' : 'paymentRefused';
    screen.refuse(
      t(`modals.encaissement.errorTitles.${result.answerLost ? 'communicationError' : refused}`),
      result.error || t('modals.encaissement.errors.yavinPaymentFailed'),
      { mayBeCharged: result.answerLost },
    );
    // The title, the warning on the screen and this value all follow answerLost; they have to
    // agree, or the operator would read something other than what the caller does.
    return result.answerLost ? 'unknown' : null;
  } catch (error) {
    const otherwise = messageOf(error, t('modals.encaissement.errors.yavinError'));
    screen.refuse(t('common.error'), errorText(error, otherwise));
    // An exception doesn't tell how far the payment got, so even a first try ends as "unknown"
    // here.
    return 'unknown';
  }
}
