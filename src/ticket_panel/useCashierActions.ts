import type { RemiseGlobale } from '../cart/CartTotals';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { useTranslation } from '../i18n/useTranslation';
import { useReprintLastTicket } from '../printing/useReprintLastTicket';
import { useToast } from '../ui/toasts/useToast';
import { useStableActions } from '../ui/useStableActions';
import { atTheRegister, type Outcome } from './cart_actions/atTheRegister';
import { onceAtATime } from './cart_actions/onceAtATime';

/** What a cashier does with one tap. Each action says itself how it went; all keep their identity. */
export function useCashierActions() {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const reprintLast = useReprintLastTicket();

  async function tell(work: () => Promise<Outcome>, log: string, done: string, failed: string) {
    try {
      const outcome = await work();
      if (outcome === 'done') showSuccess(done);
      else if (outcome === 'failed') showError(failed);
      else if (outcome === 'noPrinter') showError(t('topBar.errors.noPrinterConfigured'));
    } catch (error) {
      console.error(log, error);
      showError(failed);
    }
  }

  return useStableActions({
    openDrawer: () =>
      tell(
        atTheRegister.openDrawer,
        'Erreur ouverture tiroir (rail):',
        t('topBar.success.cashDrawerOpened'),
        t('topBar.errors.cashDrawerFailed'),
      ),

    reprintLast: () => onceAtATime('reprint', reprintLast),

    /** The bill of the open cart; an empty one has none. */
    printNote: () =>
      tell(
        atTheRegister.printNote,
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
