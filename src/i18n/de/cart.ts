/*
 * Gives the German messages for holding and resuming an order and for an article that is no longer
 * sold.
 */
import type { cart as fr } from '../fr/cart';
import type { Translation } from '../TextKey';

/**
 * The placeholder nom keeps its French name, because callers pass values under the names found in
 * the French text; with nom set to Tee the last message reads "«Tee» wird nicht mehr verkauft."
 */
export const cart: Translation<typeof fr> = {
  'ticket.hold.emptyCart': 'Eine leere Bestellung kann nicht offen bleiben',
  'ticket.hold.held': 'Der Bon bleibt offen',
  'ticket.hold.resumed': 'Bon wieder aufgenommen',
  'ticket.entry.noLongerSold': '«{{nom}}» wird nicht mehr verkauft.',
};
