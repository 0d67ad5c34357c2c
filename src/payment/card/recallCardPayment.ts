import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { i18n } from '../../i18n/i18n';
import { cardPaymentWay, isAtTerminal } from '../../terminals/cardPaymentWay';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { nexiPayments } from '../../terminals/opi/nexiPayments';
import { terminalUse } from '../../terminals/terminalUse';
import { YavinLocalApiService } from '../../terminals/yavin/YavinLocalApiService';
import { yavinPayments } from '../../terminals/yavin/yavinPayments';
import { modesProposes } from '../dialog/modesProposes';
import type { CardPayment, CardTaken } from './CardPayment';
import type { CardProgress } from './CardProgress';
import { openCardPayment } from './openCardPayment';
import { takenAtTerminal } from './payAtTerminal';

type NoteDoubt = (entries: readonly PaymentEntry[]) => Promise<void>;

/** Whatever is tapped now, it was a card that may have paid. */
function cardMode({ mode }: CardPayment): CardPayment['mode'] {
  const atTerminal = (other: CardPayment['mode']) => isAtTerminal(cardPaymentWay(other));
  return atTerminal(mode) ? mode : (modesProposes().find(atTerminal) ?? mode);
}

/**
 * Finds out whether a card has paid this sale already, while nobody heard of it. Null when nobody has to ask, "unknown"
 * when only the operator can tell, "notCharged" when none did, "cancelled" when the operator has ended the one that went on.
 * `isPaidNext` tells that the sale is about to be paid in the mode given.
 */
export async function recallCardPayment(
  payment: CardPayment,
  screen: CardProgress,
  noteDoubt: NoteDoubt,
  isPaidNext = true,
): Promise<CardTaken | 'unknown' | 'notCharged' | 'cancelled' | null> {
  const open = await openCardPayment(payment.sale);
  if (!open) return null;
  const mode = cardMode(payment);
  if (open.yavin) {
    const { idempotentUuid, amount, isRefund, isOfPart } = open.yavin;
    // Asked for the same again, this terminal answers with the payment that it holds.
    if (isPaidNext && !isOfPart && cardPaymentWay(payment.mode) === 'yavin_local') return null;
    const montant = (isRefund ? -amount : amount) / 100;
    await noteDoubt([
      { modePaiement: mode, montant, date: new Date(), zaziveDorIdempotentUuid: idempotentUuid },
    ]);
    await yavinPayments.close(idempotentUuid);
    // The guest may still stand there, card in hand.
    void YavinLocalApiService.abort(YavinLocalApiService.getConfiguredHostFromRealm(), idempotentUuid);
    return 'unknown';
  }

  const { amountCents, requestType } = open.nexi;
  const isRefund = requestType !== 'CardPayment';
  const montant = (isRefund ? -amountCents : amountCents) / 100;
  let isCancelled = false;
  screen.follow({
    amount: amountCents / 100,
    isRefund,
    statusMessage: i18n.t('modals.encaissement.status.askingOfEarlier'),
    cancel() {
      isCancelled = true;
      return NexiOpiService.cancel();
    },
  });
  const found = await terminalUse.run(() => NexiOpiService.recall(open.nexi.sale)).catch(() => open.nexi);
  screen.hide();
  if (!found) return isCancelled ? 'cancelled' : 'notCharged';
  if (found.answer) {
    const result = { ...NexiOpiService.parseTransactionResult(found.answer), askedBefore: amountCents };
    return takenAtTerminal({ ...payment, mode, montant, tip: 0 }, result, 'nexi_opi');
  }
  await nexiPayments.beginDoubt(found);
  await noteDoubt([{ modePaiement: mode, montant, date: new Date() }]);
  return 'unknown';
}
