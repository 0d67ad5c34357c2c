/*
 * Compares cart and order by turning both into the same kind of text. The stored lines first pass
 * through ligneEnPanier, so one function describes both sides.
 */
import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import { cleDeLigne } from '../../cart/lines/cleDeLigne';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { exactAmount } from '../../data/money/roundToStep';
import type { TicketLu } from '../readTicket';
import { ligneEnPanier } from './ligneEnPanier';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';

function contentOf(
  items: readonly CartItem[],
  remise: RemiseGlobale | null,
  note: string | null,
  paiements: readonly { readonly id?: string }[],
): string {
  const lines = items.map((item) => [cleDeLigne(item), exactAmount(item.quantity), exactAmount(item.total)]);
  // Sorting makes the order of lines irrelevant, while payments must match in sequence. An empty
  // note equals none, and the discount's label is ignored. A payment without an id becomes null,
  // so it can't match a recorded one.
  return JSON.stringify([
    lines.map((line) => JSON.stringify(line)).sort(),
    remise && [remise.type, remise.valeur],
    note || null,
    paiements.map(({ id }) => id ?? null),
  ]);
}

/** Whether the order stands on the cart's table and holds exactly what is in it, kitchen notes, prices and money included. */
export function isCartStored(order: TicketLu): boolean {
  const { items, remiseGlobale, note, tableNumber, absorbedTicketIds } = ticketStore.getSnapshot();
  // A cart that has absorbed other tickets never counts as stored, whatever it holds.
  return (
    absorbedTicketIds.length === 0 &&
    order.table === tableNumber &&
    contentOf(items, remiseGlobale, note, paiementStore.getSnapshot().paiements) ===
      contentOf(
        order.lignes.map(ligneEnPanier),
        remiseGlobaleDuTicket(order),
        order.commentaire,
        order.paiements,
      )
  );
}
