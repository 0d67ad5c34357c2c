/*
 * Builds a nested copy of one stored ticket, found by its id: its own fields, then its lines with
 * article, VAT, options and infos, then its payments with their card receipts. Each linked record
 * is copied by a step of its own, so a new link has to be added both to the types and to
 * readTicket.
 */
import { copyFields, type FieldsOf } from '../data/copyFields';
import { RealmService } from '../data/RealmService';

/**
 * The family is reduced to its id, null when the article has none.
 */
type ArticleLu = FieldsOf<'Article'> & { readonly familleId: string | null };

export type LigneLue = FieldsOf<'LigneTicket'> & {
  /** As the catalogue has it now; null once it is deleted there. */
  readonly article: ArticleLu | null;
  readonly tva: FieldsOf<'TVA'> | null;
  readonly sousArticles: readonly FieldsOf<'SousArticle'>[];
  readonly infos: readonly FieldsOf<'InfosLigne'>[];
};

export type PaiementLu = FieldsOf<'PaiementTicket'> & { readonly recusCB: readonly FieldsOf<'RecuCB'>[] };

export type TicketLu = FieldsOf<'Ticket'> & {
  /**
   * Only these three fields of the user go along with the ticket.
   */
  readonly utilisateur: Pick<FieldsOf<'Utilisateur'>, 'id' | 'nom' | 'prenom'> | null;
  readonly lignes: readonly LigneLue[];
  readonly paiements: readonly PaiementLu[];
};

/** A copy of a stored ticket with everything that belongs to it; null when there is none with this id. */
export function readTicket(id: string): TicketLu | null {
  const ticket = RealmService.getReadable().find('Ticket', id);
  if (!ticket) return null;
  const { utilisateur } = ticket;
  // The copied fields are spread first, so the links named after them win over a field of the same
  // name.
  return {
    ...copyFields('Ticket', ticket),
    utilisateur: utilisateur && { id: utilisateur.id, nom: utilisateur.nom, prenom: utilisateur.prenom },
    lignes: ticket.lignes.map((ligne) => {
      const { article, tva } = ligne;
      return {
        ...copyFields('LigneTicket', ligne),
        article: article && { ...copyFields('Article', article), familleId: article.famille?.id ?? null },
        tva: tva && copyFields('TVA', tva),
        sousArticles: ligne.sousArticles.map((option) => copyFields('SousArticle', option)),
        infos: ligne.infos.map((info) => copyFields('InfosLigne', info)),
      };
    }),
    paiements: ticket.paiements.map((paiement) => ({
      ...copyFields('PaiementTicket', paiement),
      recusCB: paiement.recusCB.map((recu) => copyFields('RecuCB', recu)),
    })),
  };
}
