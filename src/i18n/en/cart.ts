/*
 * English messages for holding and resuming an order; the placeholder “nom” keeps its French
 * spelling, since placeholders match by name.
 */
import type { cart as fr } from '../fr/cart';
import type { Translation } from '../TextKey';

export const cart: Translation<typeof fr> = {
  'ticket.hold.emptyCart': 'An empty order cannot be put on hold',
  'ticket.hold.held': 'Ticket put on hold',
  'ticket.hold.resumed': 'Ticket resumed',
  'ticket.entry.noLongerSold': '“{{nom}}” is no longer sold.',
};
