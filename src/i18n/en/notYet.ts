import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

export const notYet: Translation<typeof fr> = {
  'notYet.sale': "This version can't take payments yet.",
  'notYet.cart_one': 'Order: {{count}} item, {{total}}',
  'notYet.cart_other': 'Order: {{count}} items, {{total}}',
  'notYet.tickets': "This version doesn't keep a ticket journal yet.",
  'notYet.reports': "This version doesn't make reports yet.",
  'notYet.cashSession': "A float is required before selling, but this version can't take one yet.",
  'notYet.terminal': "This version doesn't talk to payment terminals yet.",
};
