import { useEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { deleteOrders } from '../../payment/moves/deleteOrders';
import { leftMoney, moneyQuestion } from '../../payment/moves/settleMoney';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { useToast } from '../../ui/toasts/useToast';

type Question = NonNullable<ReturnType<typeof moneyQuestion.get>>;

/** Asks what becomes of money whose dishes are gone, for whoever waits in `settleMoney`. */
export function LeftMoneyDialog() {
  const question = useSyncExternalStore(moneyQuestion.subscribe, moneyQuestion.get);
  // Whoever waits for the answer must not wait for ever.
  useEffect(() => () => moneyQuestion.get()?.answer('closed'), []);
  return question ? <Asked {...question} /> : null;
}

function Asked({ id, table, montant, answer }: Question) {
  const { t } = useTranslation();
  const { showError } = useToast();
  // Given back at another register, or the guests have ordered again there.
  const isOver = useRemembered(
    useMemo(() => remembered(['Ticket', 'LigneTicket', 'PaiementTicket'], () => !leftMoney(id)), [id]),
  );
  const isGivingBack = useRef(false);
  useEffect(() => {
    if (isOver && !isGivingBack.current) answer('changed');
  }, [isOver, answer]);

  /** Another register may have brought more money for it. */
  const isAsShown = () => leftMoney(id)?.montant === montant;
  async function giveBack(): Promise<void> {
    if (!isAsShown()) {
      answer('changed');
      return;
    }
    isGivingBack.current = true;
    const isDeleted = await deleteOrders([id]);
    isGivingBack.current = false;
    if (!isDeleted) showError(t('common.error'));
    answer(isDeleted ? 'givenBack' : 'closed');
  }
  return (
    <ConfirmationDialog
      visible
      // Also of the orders between which somebody chooses.
      level="question"
      title={t('ticket.dialogs.onlyMoney.title')}
      message={t(`ticket.dialogs.onlyMoney.${table ? 'table' : 'order'}`, { table: table ?? '', montant })}
      confirmText={t('ticket.dialogs.onlyMoney.confirm')}
      confirmButtonStyle="destructive"
      cancelText={t('ticket.dialogs.onlyMoney.cancel')}
      onConfirm={giveBack}
      onCancel={() => answer(isAsShown() ? 'kept' : 'changed')}
      onClose={() => !isGivingBack.current && answer('closed')}
    />
  );
}
