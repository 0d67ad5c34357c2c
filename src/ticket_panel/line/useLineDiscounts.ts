import type { CartItem } from '../../cart/CartItem';
import { ticketActions } from '../../cart/ticketActions';
import { formatQuantite } from '../../data/formatQuantite';
import { arrondiDevise, getDeviseActive } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { prixSansRemise } from '../discount/prixSansRemise';

/** Both ways to charge less for a line. Each says how it went. */
export function useLineDiscounts({ itemId, quantity, total, remise }: CartItem) {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  return {
    applyOffer(count: number): void {
      // What was given back to the guest can't be given back for more than it is worth.
      const free = total < 0 ? (total / quantity) * count : Number.POSITIVE_INFINITY;
      if (!ticketActions.remiserUnites({ itemId, quantity: count, remise: free }))
        showError(t('ticket.toast.offerError'));
      else if (count >= quantity) showSuccess(t('ticket.toast.itemOffered'));
      else showSuccess(t('ticket.toast.itemsOffered', { count: Number(formatQuantite(count)) }));
    },

    /** In place of the discount that the line has; rounded, so that what is left can be paid. */
    applyDiscount(amount: number, type: 'percentage' | 'amount', value: number): void {
      const base = prixSansRemise({ total, remise });
      const accordee = exactAmount(base - arrondiDevise(Math.max(0, base - amount)));
      if (!ticketActions.remiserUnites({ itemId, quantity, remise: accordee }))
        showError(t('ticket.toast.discountError'));
      else if (type === 'percentage') showSuccess(t('ticket.toast.discountPercentage', { value }));
      else
        showSuccess(
          t('ticket.toast.discountAmount', {
            value: accordee.toFixed(2),
            devise: getDeviseActive().symbole,
          }),
        );
    },
  };
}
