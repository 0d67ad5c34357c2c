import { formatMontant } from '../../data/money/formatMontant';
import { pendingTickets } from '../../tickets/orders/pendingTickets';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { createValeurPartagee } from '../../ui/createValeurPartagee';
import { tellOrderEnded } from './tellOrderEnded';

type LeftMoney = {
  readonly id: string;
  readonly table: string | null;
  /** How much was taken, and how: a card gets its money back in another way than cash. */
  readonly montant: string;
};

/** `changed`: something has happened to the order, or to its money, since the operator was asked. */
type Answer = 'givenBack' | 'kept' | 'changed' | 'closed';

/** What the operator is being asked. */
export const moneyQuestion = createValeurPartagee<
  (LeftMoney & { readonly answer: (answer: Answer) => void }) | null
>(null);

/** Null for an order with dishes, and for one without money. */
export function leftMoney(id: string): LeftMoney | null {
  const order = pendingTickets.findPendingTicketById(id) && readTicket(id);
  if (!order || order.lignes.length > 0 || order.paiements.length === 0) return null;
  const montant = paiementsDuTicket(order)
    .map(
      ({ montant, modePaiement }) =>
        `${formatMontant(montant)}${modePaiement?.libelle ? ` (${modePaiement.libelle})` : ''}`,
    )
    .join(' + ');
  return { id, table: order.table, montant };
}

function ask(left: LeftMoney): Promise<Answer> {
  moneyQuestion.get()?.answer('closed');
  return new Promise((resolve) => {
    const answer = (given: Answer) => {
      if (moneyQuestion.get()?.answer === answer) moneyQuestion.set(null);
      resolve(given);
    };
    moneyQuestion.set({ ...left, answer });
  });
}

/**
 * Paid, deleted or moved at another register, the dishes of an order may leave it with nothing but the money that was taken
 * for them here. Before other dishes meet that, the operator gives it back, or keeps it for the same guests. False when
 * neither was done.
 */
export async function settleMoney(ids: readonly string[]): Promise<boolean> {
  for (const id of ids)
    for (let left = leftMoney(id); left; left = leftMoney(id)) {
      const answer = await ask(left);
      if (answer === 'closed') return false;
      if (answer !== 'changed') break;
      if (!pendingTickets.findPendingTicketById(id)) {
        tellOrderEnded(id, left.table);
        return false;
      }
    }
  return true;
}
