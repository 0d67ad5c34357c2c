/*
 * Stores the payments of a ticket along with their card receipts. A payment whose id is already
 * stored is deleted and created anew, after what the old record knows has been copied. Replacing a
 * whole list writes the new payments first and then deletes those former ones that weren't written
 * again.
 */
import { copyFields } from '../data/copyFields';
import { typeModeDe } from '../data/payment_modes/typeModeDe';
import type { PaiementTicket, Ticket } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { deletePaiements } from './emptyTicket';
import { paiementsEnregistres } from './paiementsEnregistres';
import type { PaiementData, RecuData } from './TicketData';
import { tiroir } from './tiroir/tiroir';

/**
 * Empty texts and amounts of 0 are stored as null, and a receipt without a date gets `now`.
 */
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

/** Writes a payment of this ticket, with its card receipts, inside the caller's write transaction. The drawer follows. */
export function createPaiement(
  realm: ObjectStore,
  ticket: Ticket,
  data: PaiementData,
  now: Date,
): PaiementTicket {
  let paiement: PaiementTicket | undefined;
  try {
    // `paiement` is set only once the write has succeeded, so the catch can tell a payment that
    // failed, which is thrown on, from a drawer that failed after it.
    tiroir.suivre(realm, [data.id], () => {
      paiement = writePaiement(realm, ticket, data, now);
    });
  } catch (error) {
    if (!paiement) throw error;
    // A drawer that can't be counted keeps no money from being stored.
    console.error('Rattachement du ticket a la session de caisse impossible:', error);
  }
  return paiement!;
}

function writePaiement(realm: ObjectStore, ticket: Ticket, data: PaiementData, now: Date): PaiementTicket {
  // Money stands on one ticket: this one has it from now on.
  const stored = realm.find('PaiementTicket', data.id);
  // Copied before the delete below, because the choice of session and the type of the payment mode
  // still draw on the old values.
  const former = stored && copyFields('PaiementTicket', stored);
  const sessionCaisseId = tiroir.sessionPour(realm, ticket, data, former);
  if (stored) {
    realm.delete(stored.recusCB);
    realm.delete(stored);
  }
  const modePaiementId = data.modePaiementId || null;
  // The old type holds only for the same mode. With no stored payment the left side is undefined,
  // which never equals null, so nothing is carried over.
  const known = former?.modePaiementId === modePaiementId ? former.typeMode : null;
  const paiement = realm.create('PaiementTicket', {
    id: data.id,
    montant: data.montant || 0,
    date: data.date || now,
    modePaiementId,
    ticketId: ticket.id,
    ticket,
    typePaiement: data.typePaiement || 'normal',
    montantDevise: data.montantDevise || null,
    devise: data.devise || null,
    tauxChange: data.tauxChange || null,
    renduDevise: data.renduDevise || null,
    renduCHF: data.renduCHF || null,
    sessionCaisseId,
    typeMode: typeModeDe(realm, { typeMode: data.typeMode ?? known, modePaiementId }) ?? null,
  });
  // Receipts come second because each one refers to the payment.
  if (data.recusCB?.length)
    paiement.recusCB = data.recusCB.map((recu) => createRecu(realm, paiement, recu, now));
  return paiement;
}

/** A ticket has these payments from now on, and no others. */
export function replacePaiements(
  realm: ObjectStore,
  ticket: Ticket,
  paiements: readonly PaiementData[],
  now: Date,
): void {
  // Read before the ticket gets its new list, or the former payments couldn't be told from the new
  // ones.
  const before = paiementsEnregistres(realm, ticket);
  ticket.paiements = paiements.map((paiement) => createPaiement(realm, ticket, paiement, now));
  // If A and B become B and C, the old record of B was already deleted when B was rewritten, so
  // only A is left to delete.
  deletePaiements(
    realm,
    before.filter(({ isValid }) => isValid),
  );
}
