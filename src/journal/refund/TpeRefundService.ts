import { errorText } from '../../data/errorText';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';
import { i18n } from '../../i18n/i18n';
import { readTpeModel } from '../../terminals/readTpeModel';
import { TpeLogService } from '../../terminals/TpeLogService';
import { terminalIdentifier } from '../../terminals/terminalIdentifier';
import { terminalUse } from '../../terminals/terminalUse';
import { countPayments } from '../../tickets/copies/payments';
import { createPaiement } from '../../tickets/createPaiement';
import { receiptText } from '../../tickets/receiptText';
import { TicketService } from '../../tickets/TicketService';
import { giveBack, type Way } from './giveBack';
import { type OpenRefund, openRefunds } from './openRefunds';
import { refundAtTerminal } from './refundAtTerminal';
import { refundAtYavin, type YavinRefund, yavinRefund } from './refundAtYavin';
import { refundClaim } from './refundClaim';
import { type Paiement, type RefundContext, refundContext } from './refundContext';
import { refundInTapApp } from './refundInTapApp';
import { reversalOf } from './reversalOf';
import type { TpeRefundResult } from './TpeRefundResult';

type RefundedTicket = {
  readonly id: string;
  readonly numero: string | null;
  readonly codecaisse?: number | null;
  readonly paiements: readonly Paiement[];
};

type Say = (status: string) => void;

const SEVERAL_TERMINALS =
  'Ce ticket combine plusieurs paiements TPE (TapOnMobile et/ou terminal physique) : remboursement automatique non supporté pour ce cas, à traiter manuellement.';

function yavinWay(yavin: YavinRefund, context: RefundContext): Way {
  const { amountCents, modePaiementId } = context;
  const type = yavin.transactionType === 'REVERSAL' ? 'reversal' : 'credit';
  return {
    refund: { type, amountCents, modePaiementId, yavin },
    run: (asking) => refundAtYavin(yavin, false, asking),
  };
}

/** A terminal that has answered nothing is asked the same once more. */
function yavinWayAgain(refund: OpenRefund, yavin: YavinRefund): Way {
  return { refund, wasAsked: true, run: (asking) => refundAtYavin(yavin, true, asking) };
}

/** The safest way first. */
function waysFor(ticket: RefundedTicket, context: RefundContext, open: OpenRefund | null): Way[] {
  const { id: ticketId } = ticket;
  const { amountCents, modePaiementId } = context;
  const model = readTpeModel();
  if (open?.yavin) {
    const again = yavinWayAgain(open, open.yavin);
    const isOnlyWay = open.type === 'credit' || amountCents === 0;
    return isOnlyWay ? [again] : [again, yavinWay(yavinRefund(context), context)];
  }
  const { isLast, name } = reversalOf(ticket, context, model);
  TpeLogService.info(
    'refund',
    `Annulation ticket ${ticket.numero || ticketId}: remboursement ${amountCents} centimes (model=${model})`,
    {
      ticketId,
      paymentCount: context.basePayments.length + context.tipPayments.length,
      basePaymentCount: context.basePayments.length,
      tipPaymentCount: context.tipPayments.length,
      shouldTryReversalFirst: isLast,
      reversalTransSeq: model === 'worldline_tim' ? name : null,
    },
  );
  if (model === 'yavin_local') {
    const credit = yavinWay(yavinRefund(context), context);
    if (!name) return [credit];
    TpeLogService.info(
      'refund',
      "Yavin: tentative reversal (même jour, transactionId d'origine) avant remboursement.",
      { ticketId },
    );
    return [yavinWay(yavinRefund(context, name), context), credit];
  }
  const way = (type: 'credit' | 'reversal', transSeq: string | null): Way => ({
    refund: { type, amountCents, modePaiementId },
    run: (asking) => refundAtTerminal({ model, type, amountCents, transSeq }, asking),
  });
  if (name) return [way('reversal', name), way('credit', null)];
  if (isLast && model === 'worldline_tim')
    TpeLogService.warn('refund', 'Reversal ignoré: transSeq introuvable, fallback credit.');
  return [way('credit', null)];
}

async function refundOnDevice(ticket: RefundedTicket, context: RefundContext, say: Say) {
  const { id: ticketId, numero } = ticket;
  const { basePayments, amountCents, modePaiementId, isOnDevice } = context;
  const name = numero || ticketId;
  if (basePayments.length > 1) {
    const onDevice = basePayments.filter(isOnDevice).length;
    TpeLogService.warn(
      'refund',
      `Ticket ${name}: remboursement TapOnMobile automatique impossible (paiement TPE scinde : ${basePayments.length} paiement(s) dont ${onDevice} TapOnMobile).`,
      { ticketId },
    );
    return {
      success: false,
      type: 'credit',
      amountCents,
      modePaiementId,
      error: SEVERAL_TERMINALS,
    } as const;
  }
  TpeLogService.info(
    'refund',
    `Annulation ticket ${name}: remboursement TapOnMobile ${amountCents} centimes`,
    { ticketId },
  );
  const run: Way['run'] = (asking) => refundInTapApp(basePayments[0]!, amountCents, asking);
  return giveBack(ticketId, [{ refund: { type: 'credit', amountCents, modePaiementId }, run }], say);
}

async function refundAtRegister(
  ticket: RefundedTicket,
  context: RefundContext,
  open: OpenRefund | null,
  say: Say,
): Promise<TpeRefundResult> {
  const { t } = i18n;
  const isYavin = readTpeModel() === 'yavin_local';
  say(t(isYavin ? 'services.tpeRefund.preparingYavin' : 'services.tpeRefund.connecting'));
  const onRefused = (error = 'inconnu') =>
    TpeLogService.warn(
      'refund',
      isYavin
        ? `Yavin: reversal échoué, passage en remboursement (refund): ${error}`
        : `Reversal échoué, fallback credit: ${error}`,
    );
  return terminalUse.run(async (takenAway) => {
    const ways = waysFor(ticket, context, open);
    const result = await giveBack(ticket.id, ways, say, { takenAway, onRefused });
    // Whoever asked for it was told long ago that nobody knows.
    if (takenAway.aborted) await TpeRefundService.persistRefundOnTicket(ticket.id, result);
    return result;
  });
}

/** Gives the card money of a ticket back where it was taken, and writes it down on the ticket. */
export const TpeRefundService = {
  hasRefundableTpePayment({ paiements }: Pick<RefundedTicket, 'paiements'>): boolean {
    return refundContext(paiements).amountCents > 0;
  },

  /** With the tips, without what went back before. */
  getRefundableAmountCents({ paiements }: Pick<RefundedTicket, 'paiements'>): number {
    return refundContext(paiements).amountCents;
  },

  /**
   * Never fails: a failure is a result too. A refund that isn't written down yet is answered again, and one of which
   * nobody knows the outcome is never followed by another.
   */
  async refundTicket(
    ticket: RefundedTicket,
    { onStatus = () => {} }: { readonly onStatus?: Say } = {},
  ): Promise<TpeRefundResult> {
    const context = refundContext(ticket.paiements);
    const { amountCents, modePaiementId, basePayments } = context;
    const failure = (error: string, answerLost = false): TpeRefundResult => {
      return { success: false, type: 'credit', amountCents, modePaiementId, error, answerLost };
    };
    try {
      const open = await openRefunds.find(ticket.id);
      if (open?.result) return open.result;
      if (open && !open.yavin) return failure(i18n.t('services.tpeRefund.outcomeUnknown'), true);
      if (!open && amountCents === 0) return { success: true, skipped: true, type: null, amountCents: 0 };
      await refundClaim.take(ticket.id);
      const result = basePayments.some(context.isOnDevice)
        ? await refundOnDevice(ticket, context, onStatus)
        : await refundAtRegister(ticket, context, open, onStatus);
      if (!result.success && !result.answerLost) refundClaim.giveBack(ticket.id);
      return result;
    } catch (error) {
      // The terminal was busy, or was taken away while it had the refund.
      const open = await openRefunds.find(ticket.id).catch(() => null);
      if (open?.result) return open.result;
      if (!open) refundClaim.giveBack(ticket.id);
      return failure(errorText(error), open !== null);
    }
  },

  /** Writes the refund down on its ticket, once. False when there is nothing to write; throws without the ticket. */
  async persistRefundOnTicket(ticketId: string, result: TpeRefundResult): Promise<boolean> {
    if (!ticketId || !result.success || !result.amountCents) return false;
    const realm = RealmService.getRealm();
    const id = result.paiementId ?? generateUUID();
    const now = new Date();
    const receiptClient = receiptText(result.receiptClient);
    const receiptMerchant = receiptText(result.receiptMerchant);
    const { transactionRef, transSeq, brandName, authorizedAmount } = result;
    const identifier = terminalIdentifier.of(result.terminalIdentifier, transSeq);
    const hasReceipt =
      receiptClient?.trim() || receiptMerchant?.trim() || transactionRef || identifier || brandName;
    await writeSurely(() => {
      const ticket = realm.find('Ticket', ticketId);
      if (!ticket) throw new Error('Ticket introuvable pour persister le remboursement.');
      if (realm.find('PaiementTicket', id)) return;
      const recu = {
        id: generateUUID(),
        receiptClient,
        receiptMerchant,
        brandName,
        paymentSolutionReference: transactionRef,
        terminalIdentifier: identifier,
        authorizedAmount,
      };
      const paiement = {
        id,
        montant: -Math.abs(result.amountCents) / 100,
        modePaiementId: result.modePaiementId ?? null,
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
    return true;
  },
};
