/*
 * Creates the smallest ticket that still has lines, for tests that need many or large sales
 * quickly. The whole total counts as untaxed.
 */
import type { Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';

type Sale = {
  readonly id: string;
  readonly lines: number;
  /**
   * Called once for each line, with places from 0 to lines - 1.
   */
  readonly total?: number;
  /** Of the line with this place. */
  readonly commentaire?: (ordre: number) => string | null;
};

/** A bare ticket with its lines, inside a write transaction. */
export function writeSale(
  realm: ObjectStore,
  { id, lines, total = 10, commentaire = () => null }: Sale,
): Ticket {
  const ticket = realm.create('Ticket', {
    id,
    numero: id,
    dateCreation: new Date(),
    statut: 'termine',
    totalHT: total,
    totalTVA: 0,
    totalTTC: total,
  });
  // The ticket has to exist first, as each line points back to it. Line prices stay at 1 whatever
  // the total is.
  ticket.lignes = Array.from({ length: lines }, (_, ordre) =>
    realm.create('LigneTicket', {
      id: `${id}-${ordre}`,
      ticket,
      quantite: 1,
      quantiteEnAttente: 0,
      prixUnitaire: 1,
      prixTotal: 1,
      tauxTVA: 0,
      montantTVA: 0,
      ordre,
      typeLigne: 'article',
      niveauSuite: 0,
      commentaire: commentaire(ordre),
    }),
  );
  return ticket;
}
