import type { cart as fr } from '../fr/cart';
import type { Translation } from '../TextKey';

export const cart: Translation<typeof fr> = {
  'ticket.hold.emptyCart': 'An empty ticket cannot be left pending',
  'ticket.hold.held': 'Ticket left pending',
  'ticket.hold.resumed': 'Ticket resumed',
};
