import type { TypeName } from '../data/schema/schemas';

/** Of their records there are many, and they lead to the others. */
export const SALES_TABLES: readonly TypeName[] = [
  'Ticket',
  'LigneTicket',
  'PaiementTicket',
  'SousArticle',
  'InfosLigne',
  'RecuCB',
  'SuiviTicket',
];
