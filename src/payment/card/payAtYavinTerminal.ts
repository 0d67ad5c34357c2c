import { errorText } from '../../data/errorText';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { inCents } from '../../terminals/inCents';
import { TpeLogService } from '../../terminals/TpeLogService';
import type { useYavinLocal } from '../../terminals/yavin/useYavinLocal';
import { YavinLocalApiService } from '../../terminals/yavin/YavinLocalApiService';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { newReference } from './newReference';
import type { payAtTerminal } from './payAtTerminal';
import { yavinEntries } from './yavinEntries';

/**
 * Takes a card at a Yavin terminal on the local network. Null when it wasn't charged, "unknown" when only the operator
 * can tell.
 */
export async function payAtYavinTerminal(
  payment: CardPayment,
  screen: CardProgress,
  terminal: ReturnType<typeof useYavinLocal>,
  noteDoubt: Parameters<typeof payAtTerminal>[5],
): Promise<CardTaken | 'unknown' | null> {
  const { t } = i18n;
  const host = YavinLocalApiService.getConfiguredHostFromRealm();
  if (!host) {
    screen.showError(t('modals.encaissement.errors.yavinHostMissing'));
    return null;
  }
  const { mode, montant, tip, sale } = payment;
  const amount = Math.abs(montant);
  const type = montant < 0 ? 'REFUND' : 'PAYMENT';
  const reference = newReference();
  const abort = new AbortController();
  let key: string | null = null;
  screen.follow({
    amount: amount + tip,
    isRefund: montant < 0,
    statusMessage: t('modals.encaissement.status.waitingYavin'),
    cancel() {
      abort.abort();
      if (key) void terminal.abort(host, key);
    },
  });
  try {
    const { idempotentUuid, isNew, amount: cents } = await terminal.idempotentUuidFor(sale, amount, type);
    if (cents > inCents(amount)) {
      // Should the terminal never have had the earlier try, asking again would charge more than the sale costs now.
      const earlier = { modePaiement: mode, montant: (Math.sign(montant) * cents) / 100, date: new Date() };
      await noteDoubt([{ ...earlier, zaziveDorIdempotentUuid: idempotentUuid }]);
      await yavinPayments.close(idempotentUuid);
      return 'unknown';
    }
    key = idempotentUuid;
    screen.say(t('modals.encaissement.status.presentCard'));
    const result = await terminal.startPayment(
      host,
      cents / 100,
      reference,
      tip,
      type,
      key,
      abort.signal,
      screen.hide,
    );
    if (result.success && result.status === 'SUCCESS') {
      // The card may have been charged at an earlier try already, with the tip of that time.
      const asked = isNew ? payment : { ...payment, tip: 0 };
      return { entries: yavinEntries(asked, result, reference, cents) };
    }
    if (result.userCancelled) {
      screen.refuse(
        t('modals.encaissement.errorTitles.transactionCancelled'),
        t('modals.encaissement.errors.yavinPaymentInterrupted'),
        { mayBeCharged: true },
      );
    } else if (result.neverSent) {
      if (isNew) await yavinPayments.close(key);
      TpeLogService.error('yavin', result.error ?? '');
      screen.refuse(
        t('modals.encaissement.errorTitles.communicationError'),
        t('modals.tpeControl.errors.noAnswer'),
        { mayBeCharged: !isNew },
      );
    } else {
      const refused = type === 'REFUND' ? 'refundRefused' : 'paymentRefused';
      screen.refuse(
        t(`modals.encaissement.errorTitles.${result.answerLost ? 'communicationError' : refused}`),
        result.error || t('modals.encaissement.errors.yavinPaymentFailed'),
        { mayBeCharged: result.answerLost },
      );
    }
  } catch (error) {
    const otherwise = messageOf(error, t('modals.encaissement.errors.yavinError'));
    screen.refuse(t('common.error'), errorText(error, otherwise));
  }
  return null;
}
