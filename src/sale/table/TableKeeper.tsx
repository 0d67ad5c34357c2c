/*
 * Shows only dialogs; the table itself is held by useHeldTable. That hook calls back with the
 * table, the other device, the outcome and the money concerned, which become one message. Its
 * second callback has a payment in doubt settled, and the card dialogs rendered here show the
 * progress of that.
 */
import { useEffect, useState } from 'react';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { tableHeldMessage } from '../../mesh/tableHeldMessage';
import { CardDialogs } from '../../payment/card/CardDialogs';
import { CardProgress } from '../../payment/card/CardProgress';
import { settleDoubt } from '../../payment/card/settleDoubt';
import { useToast } from '../../ui/toasts/useToast';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useHeldTable } from './useHeldTable';

/**
 * The keys are the outcomes that useHeldTable reports, so a new outcome needs a text here.
 */
const MESSAGES = {
  vide: 'ticket.components.pendingTickets.lockedError.message',
  conserve: 'ticket.components.pendingTickets.lockedErrorConserve',
  enAttente: 'ticket.components.pendingTickets.lockedErrorEnAttente',
  echec: 'ticket.components.pendingTickets.lockedErrorEchec',
} as const;

/** Holds the cart's table among the registers, and says so when another one has won it. */
export function TableKeeper() {
  const { t } = useTranslation();
  const { showMessage, messageDialog } = useMessageDialog();
  const { showError } = useToast();
  // Made once and kept across renders, as the dialogs and settleDoubt must share the same
  // progress.
  const [payment] = useState(() => new CardProgress(showError));
  useEffect(() => () => payment.leave(), [payment]);
  useHeldTable(
    (table, device, sort, montant) => {
      const money = { montant: formatMontant(montant) };
      // The sentence about money is added only if there is some.
      const texts = [
        t(MESSAGES[sort], { table, device }),
        ...(montant === 0 ? [] : [t('ticket.components.pendingTickets.lockedErrorMoney', money)]),
      ];
      showMessage(tableHeldMessage(t('cashier.dialogs.tableLocked.title'), texts.join(' ')));
    },
    () => settleDoubt(payment),
  );
  return (
    <>
      <CardDialogs progress={payment} />
      {messageDialog}
    </>
  );
}
