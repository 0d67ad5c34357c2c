import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { hasDoubtfulPayment, hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import type { ModeChoisi, PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { errorText } from '../../data/errorText';
import { generateUUID } from '../../data/generateUUID';
import { formatMontant } from '../../data/money/formatMontant';
import { estEspeces } from '../../data/payment_modes/estEspeces';
import { i18n } from '../../i18n/i18n';
import { type CardWay, cardPaymentWay, isAtTerminal } from '../../terminals/cardPaymentWay';
import { TERMINAL_MODELS } from '../../terminals/TERMINAL_MODELS';
import { DeviceDateError } from '../../tickets/DeviceDateError';
import { openPayments } from '../../tickets/orders/openOrder';
import { readTicket } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { createValeurPartagee } from '../../ui/createValeurPartagee';
import type { CardPayment, CardTaken } from '../card/CardPayment';
import { CardProgress } from '../card/CardProgress';
import { keepCard } from '../card/keepCard';
import { entriesAsked, noteDoubt } from '../card/noteDoubt';
import { settleDoubt } from '../card/settleDoubt';
import { takeCard } from '../card/takeCard';
import type { Terminals } from '../card/useTerminals';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';
import type { Finalisation } from '../finalising/Finalisation';
import { followOrders } from '../moves/followOrders';
import { joinOpenCart } from '../moves/joinOpenCart';
import { storeMoneyOnOrder } from '../moves/storeMoneyOnOrder';
import { partEncaissee } from '../separation/partEncaissee';
import type { SeparationContext } from '../separation/SeparationContext';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { estRegle } from './estRegle';
import { lireSaisie, MAX_TAP_REFUND, peutServir } from './lireSaisie';
import { manualEntries } from './manualEntries';
import { modesProposes } from './modesProposes';
import { showSuccess } from './successCard';

/** The operator sees the dialog before it pays by itself. */
const AUTO_PAY_MS = 300;

/** What the dialog is shown for. */
export type Demande = {
  readonly currentPendingTicketId?: string | null | undefined;
  readonly initialPaymentMode?: Pick<ModeChoisi, 'id'> | null | undefined;
  readonly separationContext?: SeparationContext | null | undefined;
  readonly onDateError?: (() => void) | undefined;
  readonly terminals: Terminals;
  readonly showError: (message: string) => unknown;
  readonly showInfo: (message: string) => unknown;
  /** Goes back to the sale, or to the choice of a part. */
  readonly onClose: () => void;
  /** The sale is stored, and its cart empty: what comes next can begin. */
  readonly onValidate: () => void;
};

type Etat = {
  readonly modeId: string | null;
  /** Null as long as the amount is what remains. */
  readonly saisi: { readonly modeId: string; readonly montant: number } | null;
  /** What is given too much is a tip, and not change. */
  readonly enPourboire: boolean;
};

/**
 * One opening of the payment dialog: takes payments until nothing remains, then stores the sale, once. It works on the
 * payments and the cart as they are at the tap, and never on what was last drawn.
 */
export class Encaissement {
  readonly etat = createValeurPartagee<Etat>({
    modeId: null,
    saisi: null,
    enPourboire: false,
  });
  /** Kept up to date by the dialog. */
  demande!: Demande;
  readonly card = new CardProgress((message) => this.demande.showError(message));
  #isOpen = false;
  #autoPay: ReturnType<typeof setTimeout> | undefined;

  /** Returns the function that ends it. */
  open(): () => void {
    const { separationContext: part, initialPaymentMode } = this.demande;
    this.#isOpen = true;
    partEncaissee.set(part ?? null);
    if (part) {
      // Money that is there already was taken for this part, while its dialog had gone.
      if (!hasUnstoredMoney()) paiementActions.resetPaiements();
      paiementActions.setMontantTotal(part.total);
    }
    if (!hasDoubtfulPayment() && paiementStore.getSnapshot().paiements.length > 0) {
      // The cart may have changed since they were taken, and with it the change.
      paiementActions.calculateTotals();
      if (estRegle(paiementStore.getSnapshot()))
        cartOperation.whenFree(() => this.#run(() => this.#finishIfPaid()));
    }
    const initial = modesProposes().find(({ id }) => id === initialPaymentMode?.id);
    if (initial) {
      this.select(initial);
      // Only the operator knows how many euros lie on the counter.
      if (!CurrencyConversionService.isForeignCurrencyPayment(initial))
        this.#autoPay = setTimeout(() => {
          if (this.mode()?.id === initial.id) void this.pay();
        }, AUTO_PAY_MS);
    }
    if (hasDoubtfulPayment()) {
      if (this.#isRepeated()) this.#tell('cardAskedAgain', paiementStore.getSnapshot().aVerifier[0]!.montant);
      else cartOperation.whenFree(() => this.#run(() => this.#settleDoubt()));
    }
    return () => {
      this.#isOpen = false;
      partEncaissee.set(null);
      clearTimeout(this.#autoPay);
      this.card.leave();
    };
  }

  /** The selected mode, else the first that can serve; null when there is none. */
  mode(): ModeChoisi | null {
    const modes = modesProposes();
    const { modeId } = this.etat.get();
    const paiements = paiementStore.getSnapshot();
    return (
      modes.find(({ id }) => id === modeId) ??
      modes.find((mode) => peutServir(mode, paiements)) ??
      modes[0] ??
      null
    );
  }

  readonly select = ({ id: modeId }: Pick<ModeChoisi, 'id'>): void => {
    this.etat.set((etat) => ({ ...etat, modeId, saisi: null, enPourboire: false }));
  };

  /** In the currency of the selected mode. */
  readonly enter = (montant: number): void => {
    const modeId = this.mode()?.id;
    if (modeId) this.etat.set((etat) => ({ ...etat, saisi: { modeId, montant } }));
  };

  readonly keepAsTip = (enPourboire: boolean): void => {
    this.etat.set((etat) => ({ ...etat, enPourboire }));
  };

  readonly remove = (place: number): Promise<unknown> =>
    this.#run(async () => {
      paiementActions.removePaiement(place);
      this.#startAnew();
      await this.#finishIfPaid();
    });

  /** Takes the amount with the selected mode. When nothing remains afterwards, the sale is stored. */
  readonly pay = (): Promise<unknown> =>
    this.#run(async () => {
      if (hasDoubtfulPayment() && !this.#isRepeated()) return this.#settleDoubt();
      if (!(await this.#isStillDue())) return;
      if (estRegle(paiementStore.getSnapshot())) return this.#finish();
      await this.#take();
      await this.#finishIfPaid();
    });

  /** No other part can be paid before it is known whether a card has paid: whoever wants to go there finds that out here. */
  readonly goOnceKnown = async (go: () => void): Promise<void> => {
    const isKnown = await this.#run(() => this.#settleDoubt());
    if (isKnown && this.#isOpen && !hasUnstoredMoney()) go();
  };

  /** One thing at a time, and nothing once the dialog is closed. True when it was done. */
  #run(step: () => Promise<void>): Promise<boolean | undefined> {
    return cartOperation.run(async () => {
      if (!this.#isOpen) return false;
      clearTimeout(this.#autoPay);
      try {
        await step();
        return true;
      } catch (error) {
        console.error("Erreur lors de l'encaissement:", error);
        this.#tellFailure(error);
        return false;
      }
    });
  }

  /** What was typed and chosen held for what remained before. */
  #startAnew(): void {
    this.etat.set((etat) => ({ ...etat, saisi: null, enPourboire: false }));
  }

  async #take(): Promise<void> {
    const paiements = paiementStore.getSnapshot();
    const mode = this.mode();
    if (!mode) return void this.demande.showError(i18n.t('modals.encaissement.errors.selectPaymentMode'));
    const { saisi, enPourboire } = this.etat.get();
    const saisie = lireSaisie(mode, paiements, saisi?.modeId === mode.id ? saisi.montant : null);
    if (!peutServir(mode, paiements)) {
      if (saisie.carte)
        this.demande.showError(
          i18n.t('modals.encaissement.errors.tapOnMobileRefundNotAllowed', { max: MAX_TAP_REFUND }),
        );
      return;
    }
    if (saisie.carte) return this.#takeCard(saisie.carte, mode, saisie.excedent);
    paiementActions.startPaiement(mode);
    if (saisie.montant > 0) {
      for (const entry of manualEntries(mode, saisie, paiements, enPourboire))
        paiementActions.addPaiement(entry);
      if (!saisie.conversion && estEspeces(mode)) void TicketFinalizationService._openDrawerForCashPayment();
    } else {
      paiementActions.setMontantSaisi(String(saisie.montant));
      paiementActions.validatePaiement();
    }
    this.#startAnew();
  }

  /**
   * Another register may have sold or changed the order meanwhile, or taken money for it. False when something else is due
   * now: nothing is taken or stored before the operator has seen that.
   */
  async #isStillDue(): Promise<boolean> {
    const { separationContext: part } = this.demande;
    try {
      if (!part) return await this.#followOrders();
      if (!part.isDue()) return await this.#leavePart();
      // The cart behind it may have lost its table meanwhile, and with it what its payments are for.
      const before = paiementStore.getSnapshot().montantRestant;
      paiementActions.setMontantTotal(part.total);
      return this.#isAsShown(before);
    } catch (error) {
      // What was taken for an order that is over couldn't be stored: it stays here.
      this.#tellFailure(error);
      return false;
    }
  }

  async #followOrders(): Promise<boolean> {
    const { showError, onClose } = this.demande;
    const before = paiementStore.getSnapshot().montantRestant;
    await followOrders();
    const { hasItems, currentPendingTicketId } = ticketStore.getSnapshot();
    if (!hasItems) {
      // Of an order that has left the cart the operator knows why.
      if (currentPendingTicketId) showError(i18n.t('modals.encaissement.errors.nothingDue'));
      onClose();
      return false;
    }
    return this.#isAsShown(before);
  }

  /** False when something else is due than the operator has seen, who then reads how much. */
  #isAsShown(before: number): boolean {
    const { montantRestant: due, montantTotal } = paiementStore.getSnapshot();
    if (due === before) return true;
    this.#startAnew();
    const text = due * montantTotal < 0 ? 'toGiveBack' : 'totalChanged';
    this.demande.showError(
      i18n.t(`modals.encaissement.errors.${text}`, { amount: formatMontant(Math.abs(due)) }),
    );
    return false;
  }

  /** What was taken for a part that isn't due any more stays on its order. */
  async #leavePart(): Promise<false> {
    const { showError, onClose } = this.demande;
    const { montantPaye } = paiementStore.getSnapshot();
    await storeMoneyOnOrder();
    joinOpenCart();
    const rest = readTicket(ticketStore.getSnapshot().currentPendingTicketId ?? '');
    // Of an order that has left the cart the operator knows why.
    if (rest) {
      openPayments(rest);
      const amount = formatMontant(montantPaye);
      showError(
        montantPaye
          ? i18n.t('modals.encaissement.errors.partMoneyStays', { amount })
          : i18n.t('modals.encaissement.errors.partChanged'),
      );
    }
    onClose();
    return false;
  }

  /** Whether the next tap asks the terminal for the very payment whose answer was lost: it answers with that. */
  #isRepeated(): boolean {
    const { aVerifier, montantRestant: due } = paiementStore.getSnapshot();
    const [doubt] = aVerifier;
    const way = cardPaymentWay(this.mode());
    if (!doubt || !isAtTerminal(way) || doubt.askedAt !== way) return false;
    const host = TERMINAL_MODELS[way].recall.repeatsAt?.();
    if (host === undefined || (doubt.askedHost ?? host) !== host) return false;
    if (doubt.isDenied) return doubt.montant === due;
    // Should the terminal never have heard of it, it would charge more than the sale costs now.
    return doubt.montant < 0 === due < 0 && Math.abs(doubt.montant) <= Math.abs(due);
  }

  async #takeCard(way: CardWay, mode: ModeChoisi, tip: number): Promise<void> {
    const { separationContext: part, currentPendingTicketId, terminals } = this.demande;
    // Else the card would be charged for a sale that can't be stored.
    try {
      TicketService.requireRightDate(part ? null : currentPendingTicketId);
    } catch (error) {
      return this.#tellFailure(error);
    }
    const { aVerifier, montantRestant } = paiementStore.getSnapshot();
    const [doubt, tipThen] = this.#isRepeated() ? aVerifier : [];
    const payment: CardPayment = doubt
      ? { id: doubt.id!, mode, montant: doubt.montant, tip: tipThen?.montant ?? 0, isRepeated: true }
      : { id: generateUUID(), mode, montant: montantRestant, tip };
    if (!hasDoubtfulPayment() && !(await this.#canNote(payment, way))) return;
    const taken = await takeCard(way, payment, this.card, terminals);
    if (taken !== 'unknown') return this.#keep(taken, { id: payment.id, askedAt: way });
    // Who has an error to read finds out with the next tap.
    if (this.card.shown.get().status?.mode !== 'error') await this.#settleDoubt();
  }

  async #keep(taken: CardTaken | null, asked: Pick<PaymentEntry, 'id' | 'askedAt'>): Promise<void> {
    keepCard(taken?.entries ?? [], asked);
    if (!taken) return;
    this.#startAnew();
    if (taken.mustSign) {
      const order = TicketService.getTicketById(this.demande.currentPendingTicketId ?? '');
      await this.card.sign(taken.entries[0]!, order?.numero ?? null);
    }
    this.card.hide();
  }

  /** False when it can't be noted: nobody must be asked for it then. */
  async #canNote(payment: CardPayment, way: CardWay): Promise<boolean> {
    try {
      await noteDoubt(entriesAsked(payment, way));
      return true;
    } catch (error) {
      paiementActions.setAVerifier([]);
      this.#tellFailure(error);
      return false;
    }
  }

  /** Nothing else is paid before it is known what became of the payment, and nothing ends before the operator knows. */
  async #settleDoubt(): Promise<void> {
    const settled = await settleDoubt(this.card);
    if (!settled) return;
    const { wasMade, montant, isTold } = settled;
    if (wasMade) this.#startAnew();
    if (!isTold) return this.#finishIfPaid();
    this.#tell(wasMade ? (montant < 0 ? 'cardHasRefunded' : 'cardHasPaid') : 'cardNotCharged', montant);
  }

  #tell(
    text: 'cardAskedAgain' | 'cardHasPaid' | 'cardHasRefunded' | 'cardNotCharged',
    montant: number,
  ): void {
    const amount = formatMontant(Math.abs(montant));
    this.demande.showInfo(i18n.t(`modals.encaissement.messages.${text}`, { amount }));
  }

  #tellFailure(error: unknown): void {
    const { onDateError, showError } = this.demande;
    if (error instanceof DeviceDateError && onDateError) onDateError();
    else showError(errorText(error, i18n.t('modals.encaissement.errors.finalizationFailed')));
  }

  async #finishIfPaid(): Promise<void> {
    if (!this.#isOpen || paiementStore.getSnapshot().paiements.length === 0) return;
    if ((await this.#isStillDue()) && estRegle(paiementStore.getSnapshot())) await this.#finish();
  }

  async #finish(): Promise<void> {
    const { separationContext: part, currentPendingTicketId } = this.demande;
    const { paiements, montantTotal, renduMonnaie: trop, totalPourboires } = paiementStore.getSnapshot();
    const renduMonnaie = montantTotal < 0 ? 0 : trop;
    const cart = ticketStore.getSnapshot();
    const { total } = part ?? cart;
    CustomerDisplayBroadcast.updateContent({
      items: [],
      total,
      amountPaid: total,
      change: renduMonnaie,
      highlightAmountDue: false,
      amountDue: 0,
    });
    const payment = { paiements, renduMonnaie, note: cart.note } satisfies Partial<Finalisation>;
    try {
      if (part) await part.encaisser(payment);
      else {
        const { items, tax, subtotal, montantRemise, cartId, tableNumber } = cart;
        await TicketFinalizationService.finalizeTicket({
          ...payment,
          items,
          total,
          tax,
          subtotal,
          montantRemise,
          cartId,
          tableNumber,
          // The cart may just have followed its order to another id.
          currentPendingTicketId: cart.currentPendingTicketId ?? currentPendingTicketId,
        });
      }
    } catch (error) {
      CustomerDisplayBroadcast.takeBackChange();
      return this.#tellFailure(error);
    }
    if (part) {
      // Without its payments, the guest would read that the part is due again.
      partEncaissee.set(null);
      paiementActions.resetPaiements();
    } else retirerDuPanier(cart);
    showSuccess(montantTotal, renduMonnaie, totalPourboires);
    if (!this.#isOpen) return;
    this.#isOpen = false;
    this.demande.onValidate();
  }
}
