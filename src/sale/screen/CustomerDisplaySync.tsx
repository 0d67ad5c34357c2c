import { useEffect } from 'react';
import { usePaiement } from '../../cart/paiements/usePaiement';
import { shallowEqual } from '../../cart/shallowEqual';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { welcomeContent } from '../../customer_display/welcomeContent';
import { exactAmount } from '../../data/money/roundToStep';
import { useTranslation } from '../../i18n/useTranslation';
import { partEncaissee } from '../../payment/separation/partEncaissee';
import type { ValeurPartagee } from '../../ui/createValeurPartagee';
import { useValeurPartagee } from '../../ui/useValeurPartagee';

/** Lets the customer follow the cart, or the part of its bill that is being paid, and the payment. Draws nothing. */
export function CustomerDisplaySync({ encaisseVisible }: { encaisseVisible: ValeurPartagee<boolean> }) {
  const { t } = useTranslation();
  const cart = useTicketSelector(({ items, total }) => ({ items, total }), shallowEqual);
  const part = useValeurPartagee(partEncaissee);
  const { items, total } = part ?? cart;
  const { montantPaye, renduMonnaie } = usePaiement();
  const highlightAmountDue = useValeurPartagee(encaisseVisible) || part !== null;

  useEffect(() => {
    CustomerDisplayBroadcast.updateContent({
      items: items.map(({ article, quantity, total: amount }) => ({
        libelle: article.libelle || article.nom || '',
        quantity: quantity || 1,
        total: amount,
      })),
      total,
      amountPaid: montantPaye,
      change: renduMonnaie,
      ...(items.length === 0 && welcomeContent(t)),
      highlightAmountDue,
      amountDue: Math.max(0, exactAmount(total - montantPaye)),
    });
  }, [items, total, montantPaye, renduMonnaie, highlightAmountDue, t]);

  // Whoever logs out leaves no bill in view.
  useEffect(() => () => CustomerDisplayBroadcast.updateContent(welcomeContent()), []);
  return null;
}
