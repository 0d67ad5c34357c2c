/*
 * Stores a ticket from plain data, together with its lines, the options of each line and its
 * payments. The id decides the path: a ticket already stored first loses its old lines and is then
 * changed in place, an unknown id gets a new record full of defaults. Either way the new lines are
 * then hung on the ticket, each built before its options because these refer back to it, and the
 * payments are replaced last. One moment, handed in by the caller, dates what is written.
 */
import type { WholeRecord } from '../data/copyFields';
import { AccountingDateService } from '../data/dates/AccountingDateService';
import { dateOfChange } from '../data/dates/dateOfChange';
import { generateUUID } from '../data/generateUUID';
import { exactAmount } from '../data/money/roundToStep';
import type { LigneTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { replacePaiements } from './createPaiement';
import { deleteLignes } from './emptyTicket';
import type { LigneData, OptionData, TicketData } from './TicketData';
import { ticketNumbers } from './ticketNumbers';

/**
 * An absent, empty or zero table gives null; 12 gives '12'.
 */
const tableText = (table: TicketData['table']) => (table ? String(table) : null);

/**
 * Fills in what the data leaves out. Where the test is for undefined (codecaisse, remise,
 * termine), a null in the data is stored as null; the members with || turn null and empty text
 * into their default as well.
 */
function createTicket(realm: ObjectStore, id: string, data: TicketData, now: Date): Ticket {
  const dateCreation = data.dateCreation || now;
  // Undefined becomes 1 while 0 stays 0, which changeTicket later tests to see whether the ticket
  // turns into a sale. A null is stored as it is, though the number is then drawn for 1.
  const codecaisse = data.codecaisse === undefined ? 1 : data.codecaisse;
  return realm.create('Ticket', {
    id,
    numero: data.numero || ticketNumbers.generateTicketNumber(codecaisse ?? 1, realm),
    dateCreation,
    dateModification: data.dateModification || null,
    dateComptable: data.dateComptable || AccountingDateService.getAccountingDate(dateCreation),
    statut: data.statut || 'finalise',
    totalHT: data.totalHT || 0,
    totalTVA: data.totalTVA || 0,
    totalTTC: data.totalTTC || 0,
    remise: data.remise === undefined ? 0 : data.remise,
    remiseType: data.remiseType || null,
    remiseValeur: data.remiseValeur || null,
    remiseLibelle: data.remiseLibelle || null,
    commentaire: data.commentaire || null,
    caissier: data.caissier || 'Vendeur',
    utilisateur: realm.find('Utilisateur', data.utilisateurId ?? ''),
    codecaisse,
    termine: data.termine === undefined ? 0 : data.termine,
    table: tableText(data.table),
    exporte: false,
    compteurImpressionsTicket: data.compteurImpressionsTicket ?? 0,
    compteurImpressionsNote: data.compteurImpressionsNote ?? 0,
    niveauCourant: data.niveauCourant ?? 0,
    suitesAppelees: data.suitesAppelees,
    sessionCaisseId: data.sessionCaisseId,
  });
}

/** The store leaves members alone that are undefined. */
function changeTicket(realm: ObjectStore, ticket: Ticket, data: TicketData, now: Date): Ticket {
  const { getAccountingDate } = AccountingDateService;
  // Only a step from exactly 0 to a value above 0 counts, such as 0 to 2: the ticket then draws a
  // number for 2 unless the data brings one. A step from 1 to 2, or data without codecaisse, keeps
  // the stored number.
  const becomesSale = ticket.codecaisse === 0 && (data.codecaisse ?? 0) > 0;
  // Serves the accounting date alone. A ticket that becomes a sale is accounted for at the moment
  // of the change, however long ago it was opened.
  const dated = becomesSale ? now : data.dateCreation || ticket.dateCreation;
  // Members handled differently when the data lacks them: the three totals fall to 0, so a caller
  // must send them each time, while remise and the print counters keep their stored values. For
  // statut and caissier null or empty text also means no change. A dateComptable of null is passed
  // on as null; only undefined has it worked out anew.
  return realm.createOrUpdate('Ticket', {
    id: ticket.id,
    numero:
      data.numero ||
      (becomesSale ? ticketNumbers.generateTicketNumber(data.codecaisse!, realm) : ticket.numero),
    dateModification:
      data.dateModification || dateOfChange(ticket.dateModification ?? ticket.dateCreation, now),
    dateCreation: becomesSale ? data.dateCreation || now : undefined,
    dateComptable: data.dateComptable === undefined ? getAccountingDate(dated) : data.dateComptable,
    statut: data.statut || undefined,
    totalHT: data.totalHT || 0,
    totalTVA: data.totalTVA || 0,
    totalTTC: data.totalTTC || 0,
    remise: data.remise === undefined ? ticket.remise || 0 : data.remise,
    remiseType: data.remiseType,
    remiseValeur: data.remiseValeur,
    remiseLibelle: data.remiseLibelle,
    commentaire: data.commentaire,
    codecaisse: data.codecaisse,
    termine: data.termine,
    compteurImpressionsTicket:
      data.compteurImpressionsTicket === undefined
        ? (ticket.compteurImpressionsTicket ?? 0)
        : data.compteurImpressionsTicket,
    compteurImpressionsNote:
      data.compteurImpressionsNote === undefined
        ? (ticket.compteurImpressionsNote ?? 0)
        : data.compteurImpressionsNote,
    caissier: data.caissier || undefined,
    utilisateur:
      data.utilisateurId === undefined ? undefined : realm.find('Utilisateur', data.utilisateurId ?? ''),
    // A ticket keeps its table until it is moved to another one.
    table: tableText(data.table) ?? undefined,
    niveauCourant: data.niveauCourant ?? ticket.niveauCourant ?? 0,
  });
}

/**
 * The place counts from 0 and orders the options whenever the data gives no ordre or 0. A quantity
 * of 0 or none is stored as 1.
 */
function createOption(
  realm: ObjectStore,
  ligneTicket: LigneTicket,
  option: OptionData,
  place: number,
  dateCreation: Date,
) {
  return realm.create('SousArticle', {
    id: generateUUID(),
    ligneTicket,
    libelle: option.libelle || '',
    quantite: option.quantite || 1,
    prixUnitaire: option.prixUnitaire || 0,
    ordre: option.ordre || place,
    numeroGroupe: 0,
    dateCreation,
    articleId: option.articleId || null,
    tauxTVA: option.tauxTVA ?? 0,
    montantTVA: option.montantTVA ?? 0,
    montantTTC: option.montantTTC ?? 0,
  } satisfies WholeRecord<'SousArticle'>);
}

function createLigne(realm: ObjectStore, ticket: Ticket, data: LigneData, place: number, now: Date) {
  const article = realm.find('Article', data.article.id);
  const quantite = data.quantite || 0;
  // The first price that is neither null nor undefined wins, so a customPrice of 0 makes the line
  // free even if the article costs 5. The article's own price counts only when the data names
  // none.
  const prixUnitaire = data.customPrice ?? data.price ?? data.prixUnitaire ?? article?.prix ?? 0;
  // A total in the data is taken as it is, even if it differs from quantity times price. Without
  // one, 3 at 2.5 hands 7.5 to exactAmount.
  const ligne = realm.create('LigneTicket', {
    id: data.id,
    ticket,
    article,
    quantite,
    quantiteEnAttente: data.quantiteEnAttente || 0,
    prixUnitaire,
    prixTotal: data.prixTotal ?? exactAmount(quantite * prixUnitaire),
    tva: data.tva?.id ? realm.find('TVA', data.tva.id) : null,
    tauxTVA: data.tauxTVA ?? 0,
    montantTVA: data.montantTVA || 0,
    remise: data.remise || 0,
    ordre: data.ordre || place,
    typeLigne: data.typeLigne || 'article',
    idLigneMere: null,
    niveauSuite: data.niveauSuite || 0,
    commentaire: data.commentaire || null,
  } satisfies WholeRecord<'LigneTicket'>);
  // The line must exist first, as each option points to it. With no options the member isn't
  // assigned at all.
  if (data.sousArticles?.length)
    ligne.sousArticles = data.sousArticles.map((option, j) => createOption(realm, ligne, option, j, now));
  return ligne;
}

/**
 * Writes a ticket with all that belongs to it inside the caller's write transaction. What was stored under its id
 * before is replaced, except for its marks: what the kitchen was told, courses called, cancellation, exports.
 */
export function writeTicket(
  realm: ObjectStore,
  data: TicketData & { readonly id: string },
  now: Date,
): Ticket {
  const { id } = data;
  const stored = realm.find('Ticket', id);
  // Lines are created under the ids in the data, which may be those of the lines stored before, so
  // the old ones have to go first.
  if (stored) deleteLignes(realm, stored);
  const ticket = stored ? changeTicket(realm, stored, data, now) : createTicket(realm, id, data, now);
  // The data is the whole truth about the lines: a ticket written without lignes ends up with
  // none. The index is the place a line gets if it has no ordre.
  ticket.lignes = (data.lignes ?? []).map((ligne, i) => createLigne(realm, ticket, ligne, i, now));
  replacePaiements(realm, ticket, data.paiements ?? [], now);
  return ticket;
}
