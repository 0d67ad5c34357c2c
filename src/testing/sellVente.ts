/*
 * Builds a complete ticket from the few values a test cares about and stores it in one write
 * transaction. Ids, payment dates and the finished state are filled in, while amounts are taken
 * over without being checked against each other.
 */
import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import type { LigneData, PaiementData, TicketData } from '../tickets/TicketData';
import { writeTicket } from '../tickets/writeTicket';

/**
 * Lines and payments come without ids, an article is just its id, and marques lists one card brand
 * for each card receipt.
 */
type Values = Omit<TicketData, 'lignes' | 'paiements'> & {
  readonly lignes?: readonly (Omit<LigneData, 'id' | 'article'> & { readonly article?: string })[];
  readonly paiements?: readonly (Omit<PaiementData, 'id' | 'recusCB'> & { readonly marques?: string[] })[];
  readonly annule?: boolean;
};

/** Stores a finished sale of register 3 just as it is given, and answers its id. */
export function sellVente({ lignes = [], paiements = [], annule, ...values }: Values): string {
  const realm = RealmService.getRealm();
  // Payments without a date get this moment plus their place in milliseconds, so the third is 2 ms
  // after the first and their order can be told.
  const now = new Date();
  return realm.write(() => {
    const ticket = writeTicket(
      realm,
      {
        codecaisse: 3,
        termine: 1,
        ...values,
        id: values.id ?? generateUUID(),
        lignes: lignes.map(({ article, ...ligne }) => ({
          ...ligne,
          id: generateUUID(),
          article: { id: article ?? '' },
        })),
        paiements: paiements.map(({ marques = [], ...paiement }, place) => ({
          date: new Date(now.getTime() + place),
          ...paiement,
          id: generateUUID(),
          recusCB: marques.map((brandName) => ({ id: generateUUID(), brandName })),
        })),
      },
      now,
    );
    // Set on the stored record, still inside the transaction, so a cancelled ticket is never seen
    // as a valid one.
    if (annule) ticket.annule = true;
    return ticket.id;
  });
}
