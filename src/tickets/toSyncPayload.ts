/*
 * Turns a ticket that was read from the store into plain values that survive JSON: dates become
 * ISO texts, and the article, VAT rate and user are given by id alone. Lines carry their options
 * and infos, payments their card receipts, so the result is one nested tree. `writeSyncPayload`
 * takes the same shape apart again, and its types are derived from the one returned here. A field
 * renamed or dropped here has to be followed there.
 */
import type { TicketLu } from './readTicket';

/**
 * Null and undefined both give null, so a caller can add its own fallback with `??`. An invalid
 * date would throw in `toISOString`.
 */
const dateText = (date: Date | null) => date?.toISOString() ?? null;

/**
 * A whole ticket as registers hand it to each other. Its names, their order and what stands for a missing value are
 * what the others rely on; some names differ from those of the stored ticket.
 */
export function toSyncPayload(ticket: TicketLu) {
  // Taken once, so that all records without a date in this payload get the same one. Options,
  // infos, payments and receipts fall back to it; the ticket's own dates and a receipt's
  // `timestamp` stay null instead.
  const now = new Date().toISOString();
  // With `||` an empty text or a 0 counts as missing too: a `remise` of 0 goes out as null, an
  // empty `statut` as 'en_cours'. A payment's `sessionCaisseId` is passed on untouched, because
  // there an empty text says that it belongs to no session, while null says that none is named.
  // Mind the spelling: `codecaisse` leaves as `codeCaisse` and a line's `tauxTVA` as `tauxTva`,
  // but an option keeps `tauxTVA`.
  return {
    id: ticket.id,
    numero: ticket.numero || null,
    dateCreation: dateText(ticket.dateCreation),
    dateModification: dateText(ticket.dateModification),
    dateComptable: dateText(ticket.dateComptable),
    statut: ticket.statut || 'en_cours',
    totalHT: ticket.totalHT || 0,
    totalTVA: ticket.totalTVA || 0,
    totalTTC: ticket.totalTTC || 0,
    remise: ticket.remise || null,
    remiseType: ticket.remiseType || null,
    remiseValeur: ticket.remiseValeur || null,
    remiseLibelle: ticket.remiseLibelle || null,
    commentaire: ticket.commentaire || null,
    caissier: ticket.caissier || null,
    utilisateurId: ticket.utilisateur?.id ?? null,
    codeCaisse: ticket.codecaisse || 0,
    termine: ticket.termine || 0,
    table: ticket.table || null,
    quantitesImprimees: ticket.quantitesImprimees || null,
    annule: ticket.annule || false,
    motifAnnulation: ticket.motifAnnulation || null,
    dateAnnulation: dateText(ticket.dateAnnulation),
    niveauCourant: ticket.niveauCourant ?? 0,
    suitesAppelees: ticket.suitesAppelees || null,
    sessionCaisseId: ticket.sessionCaisseId || null,
    lignes: ticket.lignes.map((ligne) => ({
      id: ligne.id,
      articleId: ligne.article?.id ?? null,
      quantite: ligne.quantite || 0,
      quantiteEnAttente: ligne.quantiteEnAttente || 0,
      prixUnitaire: ligne.prixUnitaire || 0,
      prixTotal: ligne.prixTotal || 0,
      tvaId: ligne.tva?.id ?? null,
      tauxTva: ligne.tauxTVA || 0,
      montantTva: ligne.montantTVA || 0,
      remise: ligne.remise || null,
      ordre: ligne.ordre || 0,
      typeLigne: ligne.typeLigne || null,
      idLigneMere: ligne.idLigneMere || null,
      niveauSuite: ligne.niveauSuite || 0,
      commentaire: ligne.commentaire || null,
      sousArticles: ligne.sousArticles.map((option) => ({
        id: option.id,
        libelle: option.libelle || '',
        quantite: option.quantite || 0,
        prixUnitaire: option.prixUnitaire || 0,
        ordre: option.ordre || 0,
        numeroGroupe: option.numeroGroupe || 0,
        dateCreation: dateText(option.dateCreation) ?? now,
        articleId: option.articleId || null,
        tauxTVA: option.tauxTVA ?? 0,
        montantTVA: option.montantTVA ?? 0,
        montantTTC: option.montantTTC ?? 0,
      })),
      infos: ligne.infos.map((info) => ({
        id: info.id,
        texte: info.texte || '',
        ordre: info.ordre || 0,
        dateCreation: dateText(info.dateCreation) ?? now,
      })),
    })),
    paiements: ticket.paiements.map((paiement) => ({
      id: paiement.id,
      montant: paiement.montant || 0,
      date: dateText(paiement.date) ?? now,
      modePaiementId: paiement.modePaiementId || null,
      typePaiement: paiement.typePaiement || 'normal',
      montantDevise: paiement.montantDevise || null,
      devise: paiement.devise || null,
      tauxChange: paiement.tauxChange || null,
      renduDevise: paiement.renduDevise || null,
      renduCHF: paiement.renduCHF || null,
      sessionCaisseId: paiement.sessionCaisseId,
      typeMode: paiement.typeMode,
      recusCB: paiement.recusCB.map((recu) => ({
        id: recu.id,
        receiptClient: recu.receiptClient || null,
        receiptMerchant: recu.receiptMerchant || null,
        actionCode: recu.actionCode || null,
        timestamp: dateText(recu.timestamp),
        applicationLabel: recu.applicationLabel || null,
        brandName: recu.brandName || null,
        paymentSolutionReference: recu.paymentSolutionReference || null,
        terminalIdentifier: recu.terminalIdentifier || null,
        authorizedAmount: recu.authorizedAmount || null,
        tipAmount: recu.tipAmount || null,
        dateCreation: dateText(recu.dateCreation) ?? now,
      })),
    })),
  };
}

/**
 * `suivi` isn't set by `toSyncPayload`; `serializeTicket` adds it. Being optional and unknown, it
 * has to be checked by whoever reads it.
 */
export type TicketSyncPayload = ReturnType<typeof toSyncPayload> & {
  /** What registers know of it beyond its record: see `copies/notes`. Others leave it alone. */
  readonly suivi?: unknown;
};
