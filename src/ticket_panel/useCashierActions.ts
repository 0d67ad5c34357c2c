import type { RemiseGlobale } from '../cart/CartTotals';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { useTranslation } from '../i18n/useTranslation';
import { onceAtATime } from '../platform/onceAtATime';
import { useOpenDrawer, useTellOutcome } from '../printing/useOpenDrawer';
import { useReprintLastTicket } from '../printing/useReprintLastTicket';
import { useStableActions } from '../ui/useStableActions';
import { printNote } from './cart_actions/printNote';

/** What a cashier does with one tap. Each action says itself how it went; all keep their identity. */
export function useCashierActions() {
  const { t } = useTranslation();
  const tell = useTellOutcome();
  const openDrawer = useOpenDrawer();
  const reprintLast = useReprintLastTicket();

  return useStableActions({
    openDrawer,

    reprintLast: () => onceAtATime('reprint', reprintLast),

    /** The bill of the open cart; an empty one has none. */
    printNote: () =>
      tell(
        printNote,
        'Erreur impression note (rail):',
        t('topBar.success.notePrinted'),
        t('topBar.errors.notePrintFailed'),
      ),

    applyRemise(remise?: RemiseGlobale | null): void {
      if (!remise) return;
      const { type, valeur, libelle } = remise;
      ticketActions.setRemiseGlobale({ type, valeur, libelle });
    },

    toggleOrderType(): void {
      const { orderType } = ticketStore.getSnapshot();
      ticketActions.setOrderType(orderType === 'takeAway' ? 'dineIn' : 'takeAway');
    },
  });
}
