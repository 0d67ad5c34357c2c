import { printHere } from './printHere';
import {
  generateMerchantReceiptContent,
  type MerchantReceipts,
} from './receipts/generateMerchantReceiptContent';
import { generateProvisionalNoteContent } from './receipts/generateProvisionalNoteContent';
import { generateTicketContent } from './receipts/generateTicketContent';
import { printCounter } from './receipts/printCounter';
import type { ProvisionalNote, TicketAImprimer } from './receipts/TicketAImprimer';

async function printCounted(counter: ReturnType<typeof printCounter>, job: Parameters<typeof printHere>[0]) {
  const isPrinted = await printHere(job);
  if (isPrinted) await counter.keep();
  return isPrinted;
}

/**
 * The prints for the customer, and the merchant's copies of card receipts. Each answer tells whether it was printed,
 * or has left for the register that owns the printer; nothing here throws.
 */
export const TicketPrintService = {
  async printTicket(ticket: TicketAImprimer): Promise<boolean> {
    const counter = printCounter(ticket, 'compteurImpressionsTicket');
    return printCounted(counter, {
      kind: 'ticket',
      textFor: (imprimante) => generateTicketContent(ticket, imprimante, counter.next),
      failure: "Erreur lors de l'impression du ticket:",
    });
  },

  /** The bill of an open cart or table. */
  async printProvisionalNote(note: ProvisionalNote): Promise<boolean> {
    const counter = printCounter(note, 'compteurImpressionsNote');
    return printCounted(counter, {
      kind: 'note',
      textFor: (imprimante) => generateProvisionalNoteContent(note, imprimante, counter.next),
      failure: "Erreur lors de l'impression de la note provisoire:",
    });
  },

  /** False when there is no such receipt. */
  async printMerchantReceipt(ticket: MerchantReceipts): Promise<boolean> {
    return printHere({
      kind: 'note',
      textFor: (imprimante) => generateMerchantReceiptContent(ticket, imprimante),
      failure: "Erreur lors de l'impression du reçu commerçant CB:",
    });
  },
};
