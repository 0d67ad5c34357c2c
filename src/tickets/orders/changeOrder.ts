import type { RemiseGlobale } from '../../cart/CartTotals';
import { computeCartTotals } from '../../cart/computeCartTotals';
import { dateOfChange } from '../../data/dates/dateOfChange';
import { generateUUID } from '../../data/generateUUID';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { saveSeparationConvives } from '../convives';
import { ticketNumbers } from '../ticketNumbers';
import { EN_ATTENTE } from './pendingTickets';

/**
 * An order without lines for what moves from another order to a free table, inside the caller's write transaction. A
 * discount in percent holds for both; an amount is granted once and stays where it is.
 */
export function createOrderOnTable(source: Ticket, table: string, now: Date): Ticket {
  const realm = RealmService.getRealm();
  const hasPercentage = source.remiseType === 'pourcentage';
  return realm.create('Ticket', {
    id: generateUUID(),
    numero: ticketNumbers.generateTicketNumber(0, realm),
    dateCreation: now,
    dateModification: now,
    dateComptable: source.dateComptable ?? now,
    statut: source.statut || 'en_cours',
    totalHT: 0,
    totalTVA: 0,
    totalTTC: 0,
    remise: 0,
    remiseType: hasPercentage ? source.remiseType : null,
    remiseValeur: hasPercentage ? source.remiseValeur : null,
    remiseLibelle: hasPercentage ? source.remiseLibelle : null,
    commentaire: source.commentaire,
    caissier: source.caissier,
    utilisateur: source.utilisateur,
    ...EN_ATTENTE,
    table,
    quantitesImprimees: '{}',
    // The dishes that move were called with the others of their course.
    suitesAppelees: source.suitesAppelees,
    annule: false,
    exporte: false,
    dateExport: null,
    compteurImpressionsTicket: 0,
    compteurImpressionsNote: 0,
  });
}

/** The order's totals with this discount on the whole of it, inside the caller's write transaction. */
export function recountOrder(ticket: Ticket, remiseGlobale: RemiseGlobale | null): void {
  const lines = ticket.lignes.map(({ prixTotal, montantTVA, tauxTVA }) => ({
    total: prixTotal,
    montantTva: montantTVA,
    tauxTva: tauxTVA,
  }));
  const { total, tax, subtotal, montantRemise } = computeCartTotals(lines, remiseGlobale);
  ticket.totalTTC = total;
  ticket.totalTVA = tax;
  ticket.totalHT = subtotal;
  ticket.remise = arrondiDevise(montantRemise);
  ticket.remiseType = remiseGlobale?.type ?? null;
  ticket.remiseValeur = remiseGlobale?.valeur ?? null;
  ticket.remiseLibelle = remiseGlobale?.libelle ?? null;
}

/** The order has changed: whoever got it before gets it again. Inside the caller's write transaction. */
export function touchOrder(ticket: Ticket, now: Date): void {
  ticket.dateModification = dateOfChange(ticket.dateModification ?? ticket.dateCreation, now);
  ticket.exporte = false;
  ticket.dateExport = null;
}

/** Ends an order that holds nothing any more, inside the caller's write transaction. */
export function deleteOrder(order: Ticket): void {
  saveSeparationConvives(order.id, null);
  RealmService.getRealm().delete(order);
}
