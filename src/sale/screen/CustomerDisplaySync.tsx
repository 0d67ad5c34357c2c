import { useEffect } from 'react';
import { usePaiement } from '../../cart/paiements/usePaiement';
import { shallowEqual } from '../../cart/shallowEqual';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { welcomeContent } from '../../customer_display/welcomeContent';
import { exactAmount } from '../../data/money/roundToStep';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { successCard } from '../../payment/dialog/successCard';
import { partEncaissee } from '../../payment/separation/partEncaissee';
import type { ValeurPartagee } from '../../ui/createValeurPartagee';
import { useValeurPartagee } from '../../ui/useValeurPartagee';

/** Another object after each change of the display's lines. */
const displayLines = remembered(['AfficheurClient'], () => ({}));

/** Lets the customer follow the cart, or the part of its bill that is being paid, and the payment. Draws nothing. */
export function CustomerDisplaySync({ encaisseVisible }: { encaisseVisible: ValeurPartagee<boolean> }) {
  const { t } = useTranslation();
  const cart = useTicketSelector(({ items, total }) => ({ items, total }), shallowEqual);
  const part = useValeurPartagee(partEncaissee);
  const { items, total } = part ?? cart;
  const { montantPaye, renduMonnaie } = usePaiement();
  const lines = useRemembered(displayLines);
  const vente = useValeurPartagee(successCard);
  const highlightAmountDue = useValeurPartagee(encaisseVisible) || part !== null;

  // biome-ignore lint/correctness/useExhaustiveDependencies: the welcome follows new lines at once, and what is left of a split bill the card of its part
  useEffect(() => {
    // The guest reads what was sold, and the change, as long as the operator does.
    if (vente) return;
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
  }, [items, total, montantPaye, renduMonnaie, highlightAmountDue, vente, lines, t]);

  // Whoever logs out leaves no bill in view.
  useEffect(() => () => CustomerDisplayBroadcast.updateContent(welcomeContent()), []);
  return null;
}
