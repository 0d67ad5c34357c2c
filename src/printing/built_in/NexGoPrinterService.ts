/*
 * Prints on the terminal's built-in printer through the native functions in
 * `platform.builtInPrinters`, either from ready print data in base64 or from a structured receipt.
 * A sale passes through `formatTicketForReceipt`, which fills gaps and turns amounts into text,
 * and then through `printReceipt`. The native functions are looked up at each call: a missing one
 * throws, whereas a result code other than 0 is returned, so callers have to look at both.
 * `isConnected` remembers the last check and doesn't hold back a print.
 */
import type { NexGoReceipt } from '../../platform/BuiltInPrinters';
import { platform } from '../../platform/platform';

const RESULTS: Record<number, string> = {
  0: 'Success',
  [-1]: 'Unknown error',
  [-2]: 'Service not connected',
  [-3]: 'Invalid parameters',
  [-4]: 'Printer not ready',
  [-5]: 'Print failed',
};

/**
 * Null and undefined count as 0, hence "Success"; a code without a text, such as -9, gives
 * "Unknown error code: -9".
 */
export function nexGoResultText(code: number | null | undefined): string {
  return RESULTS[code ?? 0] ?? `Unknown error code: ${code}`;
}

/** What a receipt takes from a sale. */
export type NexGoTicket = {
  readonly numero?: string | null;
  readonly caissier?: string | null;
  readonly totalTTC?: number | null;
  readonly dateCreation?: Date | string | null;
  readonly paiements?: Iterable<{ readonly type?: string | null }>;
  readonly lignes?: Iterable<{
    readonly libelle?: string | null;
    readonly nom?: string | null;
    readonly quantity?: number | null;
    readonly prix?: number | null;
  }>;
};

class NexGoPrinterServiceClass {
  isConnected = false;

  /** Never throws. */
  async checkConnection(): Promise<boolean> {
    // The printer itself isn't asked: this tells whether the native receipt function exists on
    // Android.
    this.isConnected = platform.os === 'android' && Boolean(platform.builtInPrinters.printNexGoReceipt);
    return this.isConnected;
  }

  /** The printer's result code, 0 for success; see `nexGoResultText`. */
  async printEscposData(base64: string): Promise<number> {
    const { Nexgo } = platform.builtInPrinters;
    if (!Nexgo) throw new Error('NexGo module not available');
    if (!Nexgo.printEscposData) throw new Error('printEscposData method not available in NexGo module');
    // An empty answer from the module counts as 0, which is success.
    return (await Nexgo.printEscposData(base64)) || 0;
  }

  async printReceipt(receipt: NexGoReceipt): Promise<number> {
    const print = platform.builtInPrinters.printNexGoReceipt;
    if (!print) throw new Error('NexGo printReceipt module not available');
    return (await print(receipt)) || 0;
  }

  async printTicket(ticket: NexGoTicket): Promise<number> {
    // The answer isn't looked at, because `printReceipt` throws by itself when the native function
    // is missing.
    if (!this.isConnected) await this.checkConnection();
    return this.printReceipt(this.formatTicketForReceipt(ticket));
  }

  /**
   * A line with `prix` 2.5 and `quantity` 3 gets price "2.50" and total "7.50"; without a quantity
   * it counts as one piece.
   */
  formatTicketForReceipt(ticket: NexGoTicket): NexGoReceipt {
    // The first payment alone names the method, even when several were made.
    const [payment] = ticket.paiements ?? [];
    const date = ticket.dateCreation ?? new Date();
    // `toISOString` throws on an invalid date, so the time is tested first and an unreadable date
    // is printed as it came.
    const time = new Date(date).getTime();
    return {
      Name: ticket.caissier || `Ticket ${ticket.numero ?? ''}`,
      PaymentMethod: payment?.type || 'CASH',
      Phone: '',
      Amount: (ticket.totalTTC ?? 0).toFixed(2),
      TicketNumber: ticket.numero ?? '',
      Date: Number.isNaN(time) ? String(date) : new Date(time).toISOString(),
      Items: Array.from(ticket.lignes ?? [], ({ libelle, nom, quantity, prix }) => ({
        name: libelle || nom || '',
        quantity: quantity || 1,
        price: (prix ?? 0).toFixed(2),
        total: ((prix ?? 0) * (quantity || 1)).toFixed(2),
      })),
    };
  }
}

/** The printer of NexGo terminals. */
export const NexGoPrinterService = new NexGoPrinterServiceClass();
