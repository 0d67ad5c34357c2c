/*
 * Decides how the card money of a ticket goes back, and makes sure that an uncertain refund isn't
 * followed by a second one. refundTicket first settles what an earlier attempt left in
 * openRefunds, then takes the claim on the ticket and goes either to the tap app or to the
 * register's terminal. For the terminal, waysFor lists the possible ways, and giveBack tries them
 * in that order, moving on only after a clear refusal. The result is returned to the caller, who
 * stores it with persistRefundOnTicket; only a refund whose terminal was taken away meanwhile is
 * stored here.
 */
import { i18n } from '../../i18n/i18n';
import { readTpeModel } from '../../terminals/readTpeModel';
import { terminalModelOf } from '../../terminals/TERMINAL_MODELS';
import { TpeLogService } from '../../terminals/TpeLogService';
import { terminalErrorText } from '../../terminals/terminalErrorText';
import { terminalUse } from '../../terminals/terminalUse';
import { readTicket } from '../../tickets/readTicket';
import { bookFoundRefunds } from './bookFoundRefunds';
import { giveBack, type Way } from './giveBack';
import { type OpenRefund, openRefunds } from './openRefunds';
import { refundAtTerminal } from './refundAtTerminal';
import { refundAtYavin, type YavinRefund, yavinRefund } from './refundAtYavin';
import { refundClaim } from './refundClaim';
import { type Paiement, type RefundContext, refundContext } from './refundContext';
import { refundInTapApp } from './refundInTapApp';
import { reversalOf } from './reversalOf';
import { storeRefund } from './storeRefund';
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

/**
 * The refund part is what openRefunds keeps. It includes the Yavin request itself, so that the
 * very same request can be sent again after a lost answer.
 */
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
  // Keeps the stored record unchanged. With wasAsked, a failure before anything is sent still
  // counts as a lost answer, because the earlier request may have gone through.
  return { refund, wasAsked: true, run: (asking) => refundAtYavin(yavin, true, asking) };
}

/** The safest way first. */
function waysFor(ticket: RefundedTicket, context: RefundContext, open: OpenRefund | null): Way[] {
  const { id: ticketId } = ticket;
  const { amountCents, modePaiementId } = context;
  const model = readTpeModel();
  if (open?.yavin) {
    const again = yavinWayAgain(open, open.yavin);
    // A lost credit has nothing to fall back on, and at 0 cents nothing is left to give back. Only
    // a lost reversal with money still due may be followed by a credit, once the terminal has
    // refused it.
    const isOnlyWay = open.type === 'credit' || amountCents === 0;
    return isOnlyWay ? [again] : [again, yavinWay(yavinRefund(context), context)];
  }
  // The name identifies the payment to be reversed; without one only a credit is possible.
  const { isLast, name } = reversalOf(ticket, context, model);
  const { reversedBy, refunds } = terminalModelOf(model);
  TpeLogService.info(
    'refund',
    `Annulation ticket ${ticket.numero || ticketId}: remboursement ${amountCents} centimes (model=${model})`,
    {
      ticketId,
      paymentCount: context.basePayments.length + context.tipPayments.length,
      basePaymentCount: context.basePayments.length,
      tipPaymentCount: context.tipPayments.length,
      shouldTryReversalFirst: isLast,
      reversalTransSeq: reversedBy === 'sequence' ? name : null,
    },
  );
  if (refunds === 'yavin') {
    const credit = yavinWay(yavinRefund(context), context);
    if (!name) return [credit];
    TpeLogService.info(
      'refund',
      "Yavin: tentative reversal (même jour, transactionId d'origine) avant remboursement.",
      { ticketId },
    );
    // The order matters: giveBack reaches the credit only when the reversal was refused.
    return [yavinWay(yavinRefund(context, name), context), credit];
  }
  // Builds a way without sending anything; the terminal is addressed when giveBack calls run.
  const way = (type: 'credit' | 'reversal', transSeq: string | null): Way => ({
    refund: { type, amountCents, modePaiementId },
    run: (asking) => refundAtTerminal(model, refunds, { ticketId, type, amountCents, transSeq }, asking),
  });
  if (name) return [way('reversal', name), way('credit', null)];
  // The payment would qualify for a reversal, but its number is missing. The log tells why a
  // credit is made instead.
  if (isLast && reversedBy === 'sequence')
    TpeLogService.warn('refund', 'Reversal ignoré: transSeq introuvable, fallback credit.');
  return [way('credit', null)];
}

async function refundOnDevice(ticket: RefundedTicket, context: RefundContext, say: Say) {
  const { id: ticketId, numero } = ticket;
  const { basePayments, amountCents, modePaiementId, isOnDevice } = context;
  const name = numero || ticketId;
  // The app is given one payment to refund, so a split one ends here before anything is asked. The
  // failure has no answerLost, which lets refundTicket release its claim.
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
  // There is exactly one payment here: the caller found one made on the device, and more than one
  // was turned down above.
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
  const isYavin = terminalModelOf(readTpeModel()).refunds === 'yavin';
  say(t(isYavin ? 'services.tpeRefund.preparingYavin' : 'services.tpeRefund.connecting'));
  // Called between two ways, when the first was refused and another is left. It only writes the
  // log.
  const onRefused = (error = 'inconnu') =>
    TpeLogService.warn(
      'refund',
      isYavin
        ? `Yavin: reversal échoué, passage en remboursement (refund): ${error}`
        : `Reversal échoué, fallback credit: ${error}`,
    );
  // The ways are worked out inside, once the terminal is held. The signal goes on to giveBack,
  // which then neither sends a request nor starts another way after the terminal was taken away.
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

  /** Of these a terminal gives the money back, or has done so. */
  getRefundablePayments<P extends Paiement>({
    paiements,
  }: {
    readonly paiements: readonly P[];
  }): readonly P[] {
    const { basePayments, tipPayments } = refundContext(paiements);
    // Tips alone give an empty list; they go back only along with a base payment.
    return basePayments.length > 0 ? [...basePayments, ...tipPayments] : [];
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
    let context = refundContext(ticket.paiements);
    // Reads the context when it is called, so a failure after the ticket was read again reports
    // the new amount.
    const failure = (error: string, answerLost = false): TpeRefundResult => {
      const { amountCents, modePaiementId } = context;
      return { success: false, type: 'credit', amountCents, modePaiementId, error, answerLost };
    };
    try {
      let open = await openRefunds.find(ticket.id);
      const { refunds } = terminalModelOf(readTpeModel());
      // Applies to a refund without a known outcome at a terminal that can look it up. Yavin is
      // left out because it is asked the same request again instead.
      if (open && !open.result && !open.yavin && refunds !== 'yavin' && refunds.findLost) {
        // It may have been made.
        await terminalUse.run(refunds.findLost);
        await bookFoundRefunds();
        open = await openRefunds.find(ticket.id);
        // Booking may have added the refund to the stored ticket, so the payments handed in by the
        // caller can be out of date. They serve only when the ticket can't be found.
        context = refundContext(readTicket(ticket.id)?.paiements ?? ticket.paiements);
      }
      const { amountCents, basePayments } = context;
      // These checks depend on their order. A known result is returned as it is, an unknown one
      // stops everything, and 0 cents counts as nothing to do only without an open refund: an open
      // Yavin request still has to be asked about.
      if (open?.result) return open.result;
      if (open && !open.yavin) return failure(i18n.t('services.tpeRefund.outcomeUnknown'), true);
      if (!open && amountCents === 0) return { success: true, skipped: true, type: null, amountCents: 0 };
      // Taken after the early returns, so that none of them has to release it.
      await refundClaim.take(ticket.id);
      const result = basePayments.some(context.isOnDevice)
        ? await refundOnDevice(ticket, context, onStatus)
        : await refundAtRegister(ticket, context, open, onStatus);
      // After a lost answer the claim stays, since the money may be on its way; a clear refusal
      // frees the ticket for another try.
      if (!result.success && !result.answerLost) refundClaim.giveBack(ticket.id);
      return result;
    } catch (error) {
      // The terminal was busy, or was taken away while it had the refund.
      const open = await openRefunds.find(ticket.id).catch(() => null);
      if (open?.result) return open.result;
      if (!open) refundClaim.giveBack(ticket.id);
      // A record that is still open means that the request may have reached the terminal, so the
      // failure is reported as a lost answer.
      return failure(terminalErrorText(error), open !== null);
    }
  },

  persistRefundOnTicket: storeRefund,
};
