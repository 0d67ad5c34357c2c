/*
 * Turns stored tickets into plain `Vente` objects that no longer depend on the store. `copyVentes`
 * sets up the caches and returns the function that copies one ticket; everything copied through it
 * shares articles, operators, payment modes, and equal lines and payments. Since a cached copy is
 * not renewed, each report needs its own copier. Shared objects must not be changed, as many sales
 * may point to them.
 */
import type { Article, LigneTicket, PaiementTicket, Ticket, Utilisateur } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estRenduAnnule } from '../../tickets/estRenduAnnule';
import { getOrMake } from './getOrMake';
import type { ArticleDeVente, LigneDeVente, PaiementDeVente, Vente } from './Vente';

/**
 * One shared empty list, which saves memory and also serves as a mark: `ligne` and `paiement`
 * compare with it by identity to see that there was nothing to copy.
 */
const NONE: readonly never[] = [];

/** Registers hold the payments of a sale in the order in which they heard of them. */
const byTime = (a: PaiementTicket, b: PaiementTicket) =>
  a.date.getTime() - b.date.getTime() || (a.id < b.id ? -1 : 1);

/** Copies each of these records once, however many sales lead to it. */
function once<R extends { readonly id: string }, C>(copy: (record: R) => C): (record: R | null) => C | null {
  const copies = new Map<string, C>();
  return (record) => record && getOrMake(copies, record.id, () => copy(record));
}

const orNone = <R, C>(records: readonly R[], copy: (record: R) => C) =>
  records.length > 0 ? records.map(copy) : NONE;

/** Copies the sales of one report. */
export function copyVentes(realm: ObjectStore): (ticket: Ticket) => Vente {
  const article = once(
    ({ id, libelle, famille }: Article): ArticleDeVente => ({
      id,
      libelle,
      famille: famille && { id: famille.id, libelle: famille.libelle },
    }),
  );
  const utilisateur = once(({ id, nom, prenom }: Utilisateur) => ({ id, nom, prenom }));
  const modes = new Map<string, PaiementDeVente['mode']>();
  // A mode that is not found is kept as null, and `getOrMake` accepts null as known, so it is not
  // searched for again.
  const mode = (id: string | null) =>
    id
      ? getOrMake(modes, id, () => {
          const found = realm.find('ModePaiement', id);
          return found && { libelle: found.libelle, type: found.type };
        })
      : null;

  // A year of a large house has some millions of lines, and few that differ.
  const lignes = new Map<string, LigneDeVente>();
  const ligne = (record: LigneTicket): LigneDeVente => {
    const { id, quantite, prixUnitaire, prixTotal, remise, tauxTVA } = record;
    const sold = article(record.article);
    const sousArticles = orNone(record.sousArticles, ({ montantTTC, tauxTVA }) => ({ montantTTC, tauxTVA }));
    const copy = { id, article: sold, quantite, prixUnitaire, prixTotal, remise, tauxTVA, sousArticles };
    // Lines without an article need their own id, and sub-articles are not part of the key below,
    // so neither kind is shared.
    if (!sold || sousArticles !== NONE) return copy;
    // Every copied value but the id must be in the key, or different lines would merge. Article
    // a1, 2 at 3.5, total 7, no discount, rate 10 gives "a1,2,3.5,7,,10"; a discount of 0 would
    // give another key than null.
    const values = [sold.id, quantite, prixUnitaire, prixTotal, remise, tauxTVA];
    return getOrMake(lignes, values.join(), () => copy);
  };
  const paiements = new Map<string, PaiementDeVente>();
  const paiement = (record: PaiementTicket): PaiementDeVente => {
    const { montant, typePaiement, modePaiementId, devise, montantDevise } = record;
    const recusCB = orNone(record.recusCB, ({ brandName }) => ({ brandName }));
    const copy = { montant, typePaiement, mode: mode(modePaiementId), devise, montantDevise, recusCB };
    // Card receipts are missing from the key, so a payment that has some keeps its own copy.
    if (recusCB !== NONE) return copy;
    const values = [montant, typePaiement, modePaiementId, devise, montantDevise];
    return getOrMake(paiements, values.join(), () => copy);
  };
  return (ticket) => ({
    id: ticket.id,
    dateCreation: ticket.dateCreation,
    annule: ticket.annule === true,
    totalTTC: ticket.totalTTC,
    remise: ticket.remise,
    caissier: ticket.caissier,
    utilisateur: utilisateur(ticket.utilisateur),
    lignes: orNone(ticket.lignes, ligne),
    paiements: orNone(ticket.paiements.filter((record) => !estRenduAnnule(record)).sort(byTime), paiement),
  });
}
