/*
 * Compares the cart with the order stored under the open ticket, and works the set of ids out
 * again only when the cart's lines or the stored ones change.
 */
import { useMemo } from 'react';
import type { CartItem } from '../../cart/CartItem';
import { lignesEnPlus } from '../../cart/lines/lignesEnPlus';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { ligneEnPanier } from '../../tickets/orders/ligneEnPanier';
import { readTicket } from '../../tickets/readTicket';

/**
 * Without a ticket, or when none is found, the cart is compared with an empty order.
 */
const linesOf = (ticketId: string | null) =>
  remembered(['Ticket', 'LigneTicket'], () => readTicket(ticketId ?? '')?.lignes.map(ligneEnPanier) ?? []);

/** The lines of the cart, by their ids, of which its stored order doesn't hold everything yet. */
export function useUnsentLines(items: readonly CartItem[]): ReadonlySet<string> {
  const ticketId = useTicketSelector(({ currentPendingTicketId }) => currentPendingTicketId);
  // One remembered reader is kept per ticket; without the memo each render would make another.
  const stored = useRemembered(useMemo(() => linesOf(ticketId), [ticketId]));
  return useMemo(() => new Set(lignesEnPlus(items, stored).map(({ itemId }) => itemId)), [items, stored]);
}
