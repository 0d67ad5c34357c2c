/*
 * Prints the most recent ticket again that isn't on hold, from whichever register it came. The
 * three ways to fail each get their own message: no ticket at all, a print that answers false, and
 * an error thrown on the way.
 */
import { errorText } from '../data/errorText';
import { RealmService } from '../data/RealmService';
import { isNot } from '../data/store/conditions';
import { useTranslation } from '../i18n/useTranslation';
import { EN_ATTENTE } from '../tickets/orders/pendingTickets';
import { useToast } from '../ui/toasts/useToast';
import { TicketPrintService } from './TicketPrintService';
import { whyNotPrinted } from './whyNotPrinted';

/** Gives the function that prints the newest sale once more and says how that went. */
export function useReprintLastTicket(): () => Promise<void> {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  return async () => {
    try {
      // The ticket is looked up at each call, not when the hook renders, so a sale made since then
      // is found.
      const ticket = RealmService.getReadable()
        .all('Ticket')
        .where({ codecaisse: isNot(EN_ATTENTE.codecaisse) })
        .sortBy('dateCreation', 'descending')
        .first();
      if (!ticket) showError(t('topBar.errors.noTicketToReprint'));
      else if (await TicketPrintService.printTicket(ticket))
        showSuccess(t('topBar.success.lastTicketReprinted'));
      else showError(whyNotPrinted(t('topBar.errors.reprintFailed')));
    } catch (error) {
      console.error('Erreur réimpression dernier ticket:', error);
      showError(errorText(error, t('topBar.errors.reprintError')));
    }
  };
}
