/*
 * Turns a terminal's answer to a refund into a negative payment on the ticket of the sale, then
 * announces the changed ticket and closes what was open for the refund. The payment and its count
 * are written together inside writeSurely. What follows runs only once that has resolved, so a
 * write that fails leaves the claim and the open refund as they were.
 */
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';
import { nexiPayments, refundSale } from '../../terminals/opi/nexiPayments';
import { terminalIdentifier } from '../../terminals/terminalIdentifier';
import { countPayments } from '../../tickets/copies/payments';
import { createPaiement } from '../../tickets/createPaiement';
import { receiptText } from '../../tickets/receiptText';
import { TicketService } from '../../tickets/TicketService';
import { openRefunds } from './openRefunds';
import { refundClaim } from './refundClaim';
import type { TpeRefundResult } from './TpeRefundResult';

/** Writes the refund down on its ticket, once. False when there is nothing to write; throws without the ticket. */
export async function storeRefund(ticketId: string, result: TpeRefundResult): Promise<boolean> {
  // An amount of 0 counts as nothing to write, just like a missing one.
  if (!ticketId || !result.success || !result.amountCents) return false;
  const realm = RealmService.getRealm();
  // Only a paiementId that is passed again lets a repeated call be recognised below; a fresh UUID
  // matches nothing stored.
  const id = result.paiementId ?? generateUUID();
  const now = new Date();
  const receiptClient = receiptText(result.receiptClient);
  const receiptMerchant = receiptText(result.receiptMerchant);
  const { transactionRef, transSeq, brandName, authorizedAmount } = result;
  const identifier = terminalIdentifier.of(result.terminalIdentifier, transSeq);
  // One of these is enough to keep a receipt; a text of blanks alone is none.
  const hasReceipt =
    receiptClient?.trim() || receiptMerchant?.trim() || transactionRef || identifier || brandName;
  await writeSurely(() => {
    const ticket = realm.find('Ticket', ticketId);
    if (!ticket) throw new Error('Ticket introuvable pour persister le remboursement.');
    // A refund already stored ends the write here, yet the steps after it still run, so a second
    // call finishes what a first one left open.
    if (realm.find('PaiementTicket', id)) return;
    const { modePaiementId = null } = result;
    const givenBack = ticket.paiements.find((paid) => paid.modePaiementId === modePaiementId);
    const recu = {
      id: generateUUID(),
      receiptClient,
      receiptMerchant,
      brandName,
      paymentSolutionReference: transactionRef,
      terminalIdentifier: identifier,
      authorizedAmount,
    };
    // The amount comes in cents and is stored negative whatever its sign: 1250 and -1250 both give
    // -12.5.
    const paiement = {
      id,
      montant: -Math.abs(result.amountCents) / 100,
      modePaiementId,
      typeMode: givenBack?.typeMode ?? null,
      typePaiement: 'retour',
      recusCB: hasReceipt ? [recu] : [],
    };
    ticket.paiements = [...ticket.paiements, createPaiement(realm, ticket, paiement, now)];
    // Who is away now hears of the corrected sale later.
    countPayments(realm, ticketId, [[id, 0]]);
  });
  tellOthers('[MultiCaisse] Erreur envoi événement remboursement:', 'TICKET_UPDATED', () =>
    TicketService._serializeTicketForSync(ticketId),
  );
  refundClaim.giveBack(ticketId);
  await openRefunds.end(ticketId);
  await nexiPayments.forget(refundSale.of(ticketId));
  return true;
}
