/*
 * Italian messages for orders put on hold and resumed; `{{nom}}` stays French because placeholders
 * are filled by name.
 */
import type { cart as fr } from '../fr/cart';
import type { Translation } from '../TextKey';

export const cart: Translation<typeof fr> = {
  'ticket.hold.emptyCart': 'Impossibile lasciare in sospeso un ordine vuoto',
  'ticket.hold.held': 'Scontrino lasciato in sospeso',
  'ticket.hold.resumed': 'Scontrino ripreso',
  'ticket.entry.noLongerSold': '«{{nom}}» non è più in vendita.',
};
