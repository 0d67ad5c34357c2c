import { answerOr } from '../data/answerOr';
import type { Imprimante } from '../data/records';
import { ImprimanteService } from './ImprimanteService';
import { PrintRelayService } from './PrintRelayService';
import {
  generateMerchantReceiptContent,
  type MerchantReceipts,
} from './receipts/generateMerchantReceiptContent';
import { generateProvisionalNoteContent } from './receipts/generateProvisionalNoteContent';
import { generateTicketContent } from './receipts/generateTicketContent';
import { printCounter } from './receipts/printCounter';
import type { ProvisionalNote, TicketAImprimer } from './receipts/TicketAImprimer';

type Counter = ReturnType<typeof printCounter>;

/** Prints on the register's own printer. A null text leaves nothing to print. */
async function printHere(
  failure: string,
  kind: 'ticket' | 'note',
  textFor: (imprimante: Imprimante) => string | null,
  counter?: Counter,
): Promise<boolean> {
  const isPrinted = await answerOr(false, failure, async () => {
    const imprimante = ImprimanteService.getImprimanteCaisse();
    if (!imprimante) {
      console.warn('Aucune imprimante de caisse configurée');
      return false;
    }
    const text = textFor(imprimante);
    return text !== null && (await PrintRelayService.print(imprimante, text, { kind }));
  });
  if (isPrinted) await counter?.keep();
  return isPrinted;
}

/**
 * The prints for the customer, and the merchant's copies of card receipts. Each answer tells whether it was printed,
 * or has left for the register that owns the printer; nothing here throws.
 */
export const TicketPrintService = {
  async printTicket(ticket: TicketAImprimer): Promise<boolean> {
    const counter = printCounter(ticket, 'compteurImpressionsTicket');
    const textFor = (imprimante: Imprimante) => generateTicketContent(ticket, imprimante, counter.next);
    return printHere("Erreur lors de l'impression du ticket:", 'ticket', textFor, counter);
  },

  /** The bill of an open cart or table. */
  async printProvisionalNote(note: ProvisionalNote): Promise<boolean> {
    const counter = printCounter(note, 'compteurImpressionsNote');
    const textFor = (imprimante: Imprimante) =>
      generateProvisionalNoteContent(note, imprimante, counter.next);
    return printHere("Erreur lors de l'impression de la note provisoire:", 'note', textFor, counter);
  },

  /** False when there is no such receipt. */
  async printMerchantReceipt(ticket: MerchantReceipts): Promise<boolean> {
    return printHere("Erreur lors de l'impression du reçu commerçant CB:", 'note', (imprimante) =>
      generateMerchantReceiptContent(ticket, imprimante),
    );
  },
};
