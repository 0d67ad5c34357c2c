import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { ticketNumbers } from '../ticketNumbers';
import { EN_ATTENTE } from './EN_ATTENTE';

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
