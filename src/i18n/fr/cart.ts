/**
 * French messages for held orders; the English table takes its keys from here.
 */
export const cart = {
  'ticket.hold.emptyCart': 'Impossible de mettre en attente un panier vide',
  'ticket.hold.held': 'Ticket mis en attente',
  'ticket.hold.resumed': 'Ticket repris',
  'ticket.entry.noLongerSold': "« {{nom}} » n'est plus en vente.",
} as const;
