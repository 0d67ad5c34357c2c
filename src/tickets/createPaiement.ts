import type { PaiementTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import type { PaiementData, RecuData } from './TicketData';

function createRecu(realm: ObjectStore, paiement: PaiementTicket, data: RecuData, now: Date) {
  return realm.create('RecuCB', {
    id: data.id,
    paiementId: paiement.id,
    paiement,
    receiptClient: data.receiptClient || null,
    receiptMerchant: data.receiptMerchant || null,
    actionCode: data.actionCode || null,
    timestamp: data.timestamp || null,
    applicationLabel: data.applicationLabel || null,
    brandName: data.brandName || null,
    paymentSolutionReference: data.paymentSolutionReference || null,
    terminalIdentifier: data.terminalIdentifier || null,
    authorizedAmount: data.authorizedAmount || null,
    tipAmount: data.tipAmount || null,
    dateCreation: data.dateCreation || now,
  });
}

/** Writes a payment of this ticket, with its card receipts, inside the caller's write transaction. */
export function createPaiement(
  realm: ObjectStore,
  ticket: Ticket,
  data: PaiementData,
  now: Date,
): PaiementTicket {
  // Money stands on one ticket: this one has it from now on.
  const former = realm.find('PaiementTicket', data.id);
  if (former) {
    realm.delete(former.recusCB);
    realm.delete(former);
  }
  const paiement = realm.create('PaiementTicket', {
    id: data.id,
    montant: data.montant || 0,
    date: data.date || now,
    modePaiementId: data.modePaiementId || null,
    ticketId: ticket.id,
    ticket,
    typePaiement: data.typePaiement || 'normal',
    montantDevise: data.montantDevise || null,
    devise: data.devise || null,
    tauxChange: data.tauxChange || null,
    renduDevise: data.renduDevise || null,
    renduCHF: data.renduCHF || null,
  });
  if (data.recusCB?.length)
    paiement.recusCB = data.recusCB.map((recu) => createRecu(realm, paiement, recu, now));
  return paiement;
}
