/*
 * Stores a ticket that arrives as a payload, the reverse of `toSyncPayload`. The ticket's record
 * comes first, since lines and payments hang on it; then its lines are deleted and created anew
 * with their options and infos, and its payments are handed to `replacePaiements`. Ids are
 * resolved to the records of this store on the way, and texts become dates again. One `now` serves
 * as the date wherever a required one is missing. Nothing here opens a transaction, so the caller
 * needs to have one.
 */
import type { FieldsOf, WholeRecord } from '../data/copyFields';
import { generateUUID } from '../data/generateUUID';
import type { LigneTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { replacePaiements } from './createPaiement';
import { deleteLignes } from './emptyTicket';
import type { PaiementData } from './TicketData';
import { sessionConnue } from './tiroir/passages';
import { AUCUNE_SESSION } from './tiroir/sessions';
import type { TicketSyncPayload } from './toSyncPayload';

type Ligne = TicketSyncPayload['lignes'][number];
type Option = Ligne['sousArticles'][number];
/** What a line may lack is its id and what hangs on it. */
type NewLine = Omit<Partial<Ligne>, 'sousArticles'> & {
  /**
   * Options may come without an id or a date: `createLigne` then generates the id and takes `now`.
   */
  readonly sousArticles?: readonly (Omit<Option, 'id' | 'dateCreation'> & Partial<Option>)[];
};
type Paiement = TicketSyncPayload['paiements'][number];
/** What each register counts and sends for itself. */
type OwnMark =
  'exporte' | 'dateExport' | 'sorvakSalePushedAt' | 'compteurImpressionsTicket' | 'compteurImpressionsNote';

/**
 * A missing or empty text gives null, which lets callers choose between `?? now` and leaving the
 * date empty.
 */
const dateOf = (text: string | null | undefined) => (text ? new Date(text) : null);

/** A stored ticket may hold a record of this id already, after a merge that wasn't heard of here. */
const freeId = (realm: ObjectStore, type: 'LigneTicket' | 'SousArticle' | 'InfosLigne', id?: string) =>
  id && !realm.find(type, id) ? id : generateUUID();

/**
 * Creates a line with all that hangs on it and links it to the ticket; `writeSyncPayload` puts the
 * returned lines into `ticket.lignes`. The id that comes with the data is kept only if no stored
 * line has it, so read the id from the result. A line without a type becomes an 'article'.
 */
export function createLigne(realm: ObjectStore, ticket: Ticket, data: NewLine, now: Date): LigneTicket {
  const ligne = realm.create('LigneTicket', {
    id: freeId(realm, 'LigneTicket', data.id),
    ticket,
    article: realm.find('Article', data.articleId ?? ''),
    quantite: data.quantite || 0,
    quantiteEnAttente: data.quantiteEnAttente || 0,
    prixUnitaire: data.prixUnitaire || 0,
    prixTotal: data.prixTotal || 0,
    tva: realm.find('TVA', data.tvaId ?? ''),
    tauxTVA: data.tauxTva || 0,
    montantTVA: data.montantTva || 0,
    remise: data.remise || null,
    ordre: data.ordre || 0,
    typeLigne: data.typeLigne || 'article',
    idLigneMere: data.idLigneMere || null,
    niveauSuite: data.niveauSuite || 0,
    commentaire: data.commentaire || null,
  } satisfies WholeRecord<'LigneTicket'>);
  // The options come after the line because each points back to it through `ligneTicket`.
  if (data.sousArticles?.length)
    ligne.sousArticles = data.sousArticles.map((option) =>
      realm.create('SousArticle', {
        id: freeId(realm, 'SousArticle', option.id),
        ligneTicket: ligne,
        libelle: option.libelle || '',
        quantite: option.quantite || 0,
        prixUnitaire: option.prixUnitaire || 0,
        ordre: option.ordre || 0,
        numeroGroupe: option.numeroGroupe || 0,
        dateCreation: dateOf(option.dateCreation) ?? now,
        articleId: option.articleId || null,
        tauxTVA: option.tauxTVA ?? 0,
        montantTVA: option.montantTVA ?? 0,
        montantTTC: option.montantTTC ?? 0,
      } satisfies WholeRecord<'SousArticle'>),
    );
  if (data.infos?.length)
    ligne.infos = data.infos.map((info) =>
      realm.create('InfosLigne', {
        id: freeId(realm, 'InfosLigne', info.id),
        ligneTicket: ligne,
        texte: info.texte || '',
        ordre: info.ordre || 0,
        dateCreation: dateOf(info.dateCreation) ?? now,
      }),
    );
  return ligne;
}

/**
 * The payment's own session wins, even an empty one, since `??` only replaces null and undefined;
 * `session` is the fallback. So a payment that names none gets the session known here for its id,
 * else the ticket's, else `AUCUNE_SESSION`. Without a type the sign decides: -5 is a 'retour', 5
 * is 'normal'.
 */
function toPaiementData(data: Paiement, session: string): PaiementData {
  return {
    ...data,
    sessionCaisseId: data.sessionCaisseId ?? session,
    date: dateOf(data.date),
    typePaiement: data.typePaiement || (data.montant < 0 ? 'retour' : 'normal'),
    recusCB: data.recusCB?.map((recu) => ({
      ...recu,
      timestamp: dateOf(recu.timestamp),
      dateCreation: dateOf(recu.dateCreation),
    })),
  };
}

/**
 * A payment that another register has taken counts in the session that it names there, or in none. Older registers don't
 * name it, and leave one that is known here as it is.
 */
export const toPaiementsData = (
  realm: ObjectStore,
  { paiements, sessionCaisseId }: TicketSyncPayload,
): PaiementData[] =>
  paiements.map((paiement) =>
    toPaiementData(paiement, sessionConnue(realm, paiement.id) ?? sessionCaisseId ?? AUCUNE_SESSION),
  );

/**
 * Writes a ticket as another register has it, inside the caller's write transaction. Without a list of lines or
 * payments those that are stored here stay.
 */
export function writeSyncPayload(realm: ObjectStore, data: TicketSyncPayload, now: Date): Ticket {
  // The fields of `OwnMark` are left out of this object on purpose of its type, which excludes
  // them. `utilisateur` is named only when an id came along; otherwise the spread adds nothing.
  const ticket = realm.createOrUpdate('Ticket', {
    id: data.id,
    numero: data.numero || '',
    dateCreation: dateOf(data.dateCreation) ?? now,
    dateModification: dateOf(data.dateModification) ?? now,
    dateComptable: dateOf(data.dateComptable),
    statut: data.statut || 'en_cours',
    totalHT: data.totalHT || 0,
    totalTVA: data.totalTVA || 0,
    totalTTC: data.totalTTC || 0,
    remise: data.remise || null,
    remiseType: data.remiseType || null,
    remiseValeur: data.remiseValeur || null,
    remiseLibelle: data.remiseLibelle || null,
    commentaire: data.commentaire || null,
    caissier: data.caissier || null,
    codecaisse: data.codeCaisse || 0,
    termine: data.termine || 0,
    table: data.table || null,
    quantitesImprimees: data.quantitesImprimees || null,
    annule: data.annule || false,
    motifAnnulation: data.motifAnnulation || null,
    dateAnnulation: dateOf(data.dateAnnulation),
    niveauCourant: data.niveauCourant ?? 0,
    suitesAppelees: data.suitesAppelees || null,
    sessionCaisseId: data.sessionCaisseId ?? null,
    ...(data.utilisateurId && { utilisateur: realm.find('Utilisateur', data.utilisateurId) }),
  } satisfies Omit<FieldsOf<'Ticket'>, OwnMark>);
  // An empty list is still a list: it removes all lines, while a missing one leaves them alone.
  if (Array.isArray(data.lignes)) {
    // This has to come before the new lines are created: `freeId` would find the ids of lines that
    // are still stored taken, and give returning ones new ids.
    deleteLignes(realm, ticket);
    ticket.lignes = data.lignes.map((ligne) => createLigne(realm, ticket, ligne, now));
  }
  // `toPaiementsData` runs before `replacePaiements` is entered, so it can still look up the
  // sessions of the payments stored until now.
  if (Array.isArray(data.paiements)) replacePaiements(realm, ticket, toPaiementsData(realm, data), now);
  return ticket;
}
