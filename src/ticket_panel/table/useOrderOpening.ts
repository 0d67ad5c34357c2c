import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import type { LignesRetirees } from '../../payment/TicketLoadingService';
import { useToast } from '../../ui/toasts/useToast';

/** Says what an order has lost when it comes into the cart: its articles were deleted from the catalogue. */
export function useOrderOpening() {
  const { t } = useTranslation();
  const { showWarning } = useToast();
  return {
    onLignesRetirees({ quantite: count, montant }: LignesRetirees): void {
      showWarning(
        t('ticket.components.pendingTickets.lignesRetirees', {
          count: Number(formatQuantite(count)),
          montant: formatMontant(montant),
        }),
      );
    },
  };
}
