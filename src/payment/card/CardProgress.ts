import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { formatMontant } from '../../data/money/formatMontant';
import { i18n } from '../../i18n/i18n';
import { TicketPrintService } from '../../printing/TicketPrintService';
import { createValeurPartagee } from '../../ui/createValeurPartagee';

/** How a payment at a terminal stands. */
type TerminalStatus = {
  readonly mode: 'processing' | 'error';
  readonly amount: number;
  readonly isRefund?: boolean;
  readonly statusMessage: string;
  /** Asks the terminal to stop; null once it can't any more. */
  readonly cancel: (() => unknown) | null;
  readonly isCancelling?: boolean;
  readonly errorTitle?: string;
  readonly errorMessage?: string;
  readonly errorCode?: string;
  readonly errorHint?: string;
};

type Shown = {
  readonly status: TerminalStatus | null;
  /** A payment app is about to come to the front, or has just left. */
  readonly isCovered: boolean;
  /** What the operator reads while the guest signs. */
  readonly signature: string | null;
  /** What the operator is asked of a payment, who may know before the terminal says so. */
  readonly doubt: string | null;
};

const nextFrame = () => new Promise((drawn) => requestAnimationFrame(drawn));

/** What the operator sees of a card payment, and can do to it, while it runs. */
export class CardProgress {
  readonly shown = createValeurPartagee<Shown>({
    status: null,
    isCovered: false,
    signature: null,
    doubt: null,
  });
  #signed = () => {};
  #answered = (_wasMade: boolean | null) => {};
  #isGone = false;

  constructor(readonly showError: (message: string) => unknown) {}

  follow(status: Pick<TerminalStatus, 'amount' | 'isRefund' | 'statusMessage' | 'cancel'>): void {
    this.#set({ status: { mode: 'processing', ...status } });
  }

  /** Does nothing once the status is hidden. */
  say(statusMessage: string): void {
    this.#change({ statusMessage });
  }

  /** The card is charged: from now on only the register can still fail. */
  lock(statusMessage: string): void {
    this.#change({ statusMessage, cancel: null });
  }

  readonly hide = (): void => this.#set({ status: null });

  /** Stays until the operator closes it, who must look at the terminal when the card may have been charged. */
  refuse(
    errorTitle: string,
    errorMessage: string,
    { errorCode, mayBeCharged }: { errorCode?: string | null; mayBeCharged?: boolean } = {},
  ): void {
    const status = { mode: 'error', amount: 0, statusMessage: '', cancel: null } as const;
    const errorHint = mayBeCharged ? i18n.t('modals.encaissement.errors.checkTerminal') : '';
    this.#set({ status: { ...status, errorTitle, errorMessage, errorHint, errorCode: errorCode ?? '' } });
  }

  /** The payment's own outcome tells whether the terminal could still stop. */
  readonly cancel = async (): Promise<void> => {
    const { cancel, isCancelling } = this.shown.get().status ?? {};
    if (!cancel || isCancelling) return;
    this.#change({ statusMessage: i18n.t('modals.encaissement.status.cancelling'), isCancelling: true });
    try {
      await cancel();
    } catch (error) {
      console.error('Annulation du paiement échouée:', error);
    }
    this.#change({ isCancelling: false });
  };

  /** Hides the register behind a payment app; resolves once that is drawn. */
  async cover(isCovered: boolean): Promise<void> {
    this.#set({ isCovered });
    if (!isCovered) return;
    await nextFrame();
    await nextFrame();
  }

  /** Prints the merchant's receipt, and resolves when the guest has signed it or nobody can say so any more. */
  async sign(payment: PaymentEntry, numero: string | null): Promise<void> {
    this.say(i18n.t('modals.encaissement.status.signatureRequired'));
    const isPrinted = await TicketPrintService.printMerchantReceipt({ numero, paiements: [payment] });
    if (this.#isGone) return;
    const signed = new Promise<void>((resolve) => {
      this.#signed = resolve;
    });
    const signature = i18n.t(
      `modals.encaissement.signature.${isPrinted ? 'messagePrinted' : 'messagePrintFailed'}`,
    );
    this.#set({ status: null, signature });
    await signed;
  }

  readonly endSignature = (): void => {
    this.#set({ signature: null });
    this.#signed();
  };

  /**
   * Whether a payment of this much was made; null when the dialog has gone before anybody could say so. Asked together with
   * the status, as long as that is shown.
   */
  async askWhetherMade(montant: number): Promise<boolean | null> {
    if (this.#isGone) return null;
    const answered = new Promise<boolean | null>((resolve) => {
      this.#answered = resolve;
    });
    const doubt = i18n.t(`modals.encaissement.doubt.${montant < 0 ? 'messageRefund' : 'message'}`, {
      amount: formatMontant(Math.abs(montant)),
    });
    this.#set({ doubt });
    return answered;
  }

  readonly endDoubt = (wasMade: boolean | null): void => {
    this.#set({ doubt: null });
    this.#answered(wasMade);
  };

  /** The dialog has gone, perhaps in the middle of a payment. */
  leave(): void {
    this.#isGone = true;
    this.endDoubt(null);
    this.endSignature();
  }

  #change(change: Partial<TerminalStatus>): void {
    this.shown.set((shown) => (shown.status ? { ...shown, status: { ...shown.status, ...change } } : shown));
  }

  #set(change: Partial<Shown>): void {
    this.shown.set((shown) => ({ ...shown, ...change }));
  }
}
