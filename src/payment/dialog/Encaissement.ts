import { cartOperation } from '../../cart/operation/cartOperation';
import { retirerDuPanier } from '../../cart/operation/retirerDuPanier';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import type { ModeChoisi, PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { ticketStore } from '../../cart/ticketStore';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { errorText } from '../../data/errorText';
import { formatMontant } from '../../data/money/formatMontant';
import { estEspeces } from '../../data/payment_modes/estEspeces';
import { i18n } from '../../i18n/i18n';
import { isAtTerminal } from '../../terminals/cardPaymentWay';
import { DeviceDateError } from '../../tickets/DeviceDateError';
import { openPayments } from '../../tickets/orders/openOrder';
import { readTicket } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { createValeurPartagee } from '../../ui/createValeurPartagee';
import type { CardPayment, CardTaken } from '../card/CardPayment';
import { CardProgress } from '../card/CardProgress';
import { openCardPayment } from '../card/openCardPayment';
import { recallCardPayment } from '../card/recallCardPayment';
import { settleDoubt } from '../card/settleDoubt';
import { takeCard } from '../card/takeCard';
import { tipEntries } from '../card/tipEntries';
import type { Terminals } from '../card/useTerminals';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';
import { followOrders } from '../moves/followOrders';
import { joinOpenCart } from '../moves/joinOpenCart';
import { storeMoneyOnOrder } from '../moves/storeMoneyOnOrder';
import { partEncaissee } from '../separation/partEncaissee';
import type { SeparationContext } from '../separation/SeparationContext';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { estRegle } from './estRegle';
import { lireSaisie, MAX_TAP_REFUND, peutServir, type Saisie } from './lireSaisie';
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

/** From then on only the operator can tell, should the register end. */
async function noteDoubt(entries: readonly PaymentEntry[]): Promise<void> {
  paiementActions.setAVerifier(entries);
  await saveCart();
}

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
  /** Of card payments that the sale doesn't hold for good yet. */
  readonly #onStored: (() => Promise<void>)[] = [];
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
    const { paiements, aVerifier } = paiementStore.getSnapshot();
    if (aVerifier.length > 0) cartOperation.whenFree(() => this.#run(() => this.#settleDoubt()));
    else if (paiements.length > 0) {
      // The cart may have changed since they were taken, and with it the change.
      paiementActions.calculateTotals();
      if (estRegle(paiementStore.getSnapshot()))
        cartOperation.whenFree(() => this.#run(() => this.#finishIfPaid()));
    }
    // Whoever pays looks once more.
    this.#lookForCard().catch(() => {});
    const initial = modesProposes().find(({ id }) => id === initialPaymentMode?.id);
    if (initial) {
      this.select(initial);
      // Only the operator knows how many euros lie on the counter.
      if (!CurrencyConversionService.isForeignCurrencyPayment(initial))
        this.#autoPay = setTimeout(() => {
          if (this.mode()?.id === initial.id) void this.pay();
        }, AUTO_PAY_MS);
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
      if (paiementStore.getSnapshot().aVerifier.length > 0) return this.#settleDoubt();
      if (!(await this.#isStillDue())) return;
      const paiements = paiementStore.getSnapshot();
      const isDue = !estRegle(paiements);
      if (!isDue && paiements.paiements.length > 0) return this.#finish();
      // A card may have paid what is free by now, and a terminal that was asked may have taken its time.
      const isUnpaid = !(await this.#recallCard(isDue)) && (await this.#isStillDue());
      if (isUnpaid && !isDue) return this.#finish();
      if (isUnpaid) await this.#take();
      await this.#finishIfPaid();
    });

  /** No part can be paid before it is known whether a card has paid the whole: whoever wants to split finds that out here. */
  readonly split = async (onSeparer: () => void): Promise<void> => {
    const isKnown = await this.#run(async () => void (await this.#recallCard(false)));
    if (isKnown && this.#isOpen && !hasUnstoredMoney()) onSeparer();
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

  /** What a terminal is asked for: all that remains. The sale has the same name from one try to the next. */
  #payment(mode: ModeChoisi, tip = 0): CardPayment {
    const { separationContext: part, currentPendingTicketId } = this.demande;
    const saleId = currentPendingTicketId ?? ticketStore.getSnapshot().cartId;
    const partId = part?.items.map(({ itemId, quantity }) => [itemId, quantity]);
    const sale = partId ? `${saleId}/${JSON.stringify(partId)}` : `${saleId}`;
    return { mode, montant: paiementStore.getSnapshot().montantRestant, tip, sale };
  }

  /** Nobody waits for it who can pay at once: only a payment that is open at a terminal takes the cart. */
  async #lookForCard(): Promise<void> {
    const mode = this.mode();
    const open = mode && (await openCardPayment(this.#payment(mode).sale));
    // Who pays the same once more at a Yavin terminal reads what became of it; nobody does that with a part of another day.
    if (open && (open.nexi || open.yavin.isOfPart))
      cartOperation.whenFree(() => this.#run(async () => void (await this.#recallCard())));
  }

  /**
   * True when a card may have paid this sale while the register was down: that money counts first, and the operator reads
   * what became of it and sees what is left before anything else is taken.
   */
  async #recallCard(isPaidNext = true): Promise<boolean> {
    const mode = this.mode();
    // What this dialog has taken is known, though its note may not have gone yet.
    if (!mode || this.#onStored.length > 0) return false;
    const taken = await recallCardPayment(this.#payment(mode), this.card, noteDoubt, isPaidNext);
    const { showInfo } = this.demande;
    if (taken === 'unknown') await this.#settleDoubt();
    else if (taken === 'notCharged') showInfo(i18n.t('modals.encaissement.messages.cardNotCharged'));
    else if (taken && taken !== 'cancelled') {
      await this.#keep(taken);
      const { montant } = taken.entries[0]!;
      const text = montant < 0 ? 'cardHasRefunded' : 'cardHasPaid';
      showInfo(i18n.t(`modals.encaissement.messages.${text}`, { amount: formatMontant(Math.abs(montant)) }));
    }
    return taken !== null;
  }

  async #takeCard(way: NonNullable<Saisie['carte']>, mode: ModeChoisi, tip: number): Promise<void> {
    const { separationContext: part, currentPendingTicketId, terminals } = this.demande;
    // Else the card would be charged for a sale that can't be stored.
    try {
      TicketService.requireRightDate(part ? null : currentPendingTicketId);
    } catch (error) {
      return this.#tellFailure(error);
    }
    const payment = this.#payment(mode, tip);
    // An app can't be asked later what it did.
    if (!isAtTerminal(way) && !(await this.#canNote(payment))) return;
    const taken = await takeCard(way, payment, this.card, terminals, noteDoubt);
    if (taken === 'unknown') return this.#settleDoubt();
    if (paiementStore.getSnapshot().aVerifier.length > 0) paiementActions.setAVerifier([]);
    if (taken) await this.#keep(taken);
  }

  /** The card has paid: its money belongs to the sale, whatever happens to the register. */
  async #keep(taken: CardTaken): Promise<void> {
    for (const entry of taken.entries) paiementActions.addPaiement(entry);
    this.#startAnew();
    if (taken.onStored) this.#onStored.push(taken.onStored);
    void saveCart().then(
      () => this.#tellStored(),
      // The sale itself may still be stored.
      (error) => console.error('Paiement par carte non sauvegardé avec son panier:', error),
    );
    if (taken.mustSign) {
      const order = TicketService.getTicketById(this.demande.currentPendingTicketId ?? '');
      await this.card.sign(taken.entries[0]!, order?.numero ?? null);
    }
    this.card.hide();
  }

  /** False when it can't be noted: the app must not have the card then. */
  async #canNote({ mode: modePaiement, montant, tip }: CardPayment): Promise<boolean> {
    const payment = { modePaiement, montant, date: new Date() };
    try {
      await noteDoubt([payment, ...tipEntries('pourboire_tpe', tip)]);
      return true;
    } catch (error) {
      paiementActions.setAVerifier([]);
      this.#tellFailure(error);
      return false;
    }
  }

  /** Nothing else is paid before the operator has said what became of the payment. */
  async #settleDoubt(): Promise<void> {
    const wasMade = await settleDoubt(this.card);
    if (wasMade === null) return;
    if (wasMade) this.#startAnew();
    await this.#finishIfPaid();
  }

  #tellStored(): void {
    for (const onStored of this.#onStored.splice(0)) void onStored();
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
    const payment = { paiements, renduMonnaie, note: cart.note };
    try {
      if (part) await part.encaisser(payment);
      else {
        const { items, tax, subtotal, montantRemise, cartId, tableNumber } = cart;
        const sold = { items, total, tax, subtotal, montantRemise, cartId, tableNumber };
        // The cart may just have followed its order to another id.
        const id = cart.currentPendingTicketId ?? currentPendingTicketId;
        await TicketFinalizationService.finalizeTicket({ ...sold, ...payment, currentPendingTicketId: id });
      }
    } catch (error) {
      CustomerDisplayBroadcast.takeBackChange();
      return this.#tellFailure(error);
    }
    this.#tellStored();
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
