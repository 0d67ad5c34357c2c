import type { TypeName, Types } from './schemas';

export type Index<N extends TypeName> = {
  readonly on: readonly (keyof Types[N] & string)[];
  /** What is looked at in each record of a range: it needn't be fetched for that. */
  readonly with?: readonly (keyof Types[N] & string)[];
  /**
   * Of a million records, about how many share the first value, the first two, and so on. Without it SQLite takes
   * any single value for a rare one, and would rather go through all paid tickets than through those of a day.
   */
  readonly alike?: readonly number[];
  /** SQLite would go through all first values to find a second one, and here there are too many of them. */
  readonly isWholeOnly?: true;
};

/**
 * What is looked up often, beside ids, links and the elements of lists, which are always quick to find.
 * Texts listed here are codes: they sort by their characters and not as people read names.
 */
export const indexes: { readonly [N in TypeName]?: readonly Index<N>[] } = {
  Ticket: [
    { on: ['codecaisse', 'termine', 'table'], alike: [200_000, 50_000, 20] },
    { on: ['dateCreation'], with: ['codecaisse', 'numero', 'caissier'] },
    { on: ['dateComptable'] },
    { on: ['numero'] },
    { on: ['statut', 'dateCreation'], alike: [200_000, 1] },
    { on: ['sessionCaisseId'], alike: [200] },
    // Few have one, and whoever looks for them needn't go through all tickets.
    { on: ['commentaire'], with: ['codecaisse', 'dateCreation'] },
    // Few are false: those whose copy hasn't reached the cloud.
    { on: ['exporte'], alike: [100] },
    // Those that the back office lacks have none, and neither have the sales of other registers.
    { on: ['sorvakSalePushedAt', 'codecaisse'], alike: [200_000, 100], isWholeOnly: true },
  ],
  PaiementTicket: [
    { on: ['ticketId'] },
    { on: ['modePaiementId', 'date'], alike: [200_000, 1] },
    { on: ['date'] },
    { on: ['sessionCaisseId'], alike: [200] },
  ],
  SuiviTicket: [{ on: ['dateModification'] }],
  PassageEspeces: [{ on: ['orderId'] }],
  RecuCB: [{ on: ['paiementId'] }, { on: ['paymentSolutionReference'] }, { on: ['terminalIdentifier'] }],
  SessionCaisse: [{ on: ['statut'] }],
  TpeLog: [{ on: ['timestamp'] }],
  Configuration: [{ on: ['cle'] }],
  BoutonEcran: [{ on: ['idEcranMenuKiosk'] }, { on: ['idParent'] }, { on: ['idArticle'] }],
};
