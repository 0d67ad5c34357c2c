import type { TypeName, Types } from './schemas';

/**
 * What is looked up often, beside ids, links and the elements of lists, which are always quick to find.
 * Texts listed here are codes: they sort by their characters and not as people read names.
 */
export const indexes: {
  readonly [N in TypeName]?: readonly (readonly (keyof Types[N] & string)[])[];
} = {
  Ticket: [
    ['codecaisse', 'termine', 'table'],
    ['dateCreation'],
    ['dateComptable'],
    ['numero'],
    ['statut'],
    ['sessionCaisseId'],
  ],
  PaiementTicket: [['ticketId'], ['modePaiementId'], ['date']],
  RecuCB: [['paiementId']],
  Configuration: [['cle']],
  BoutonEcran: [['idEcranMenuKiosk'], ['idParent'], ['idArticle']],
};
