import { cp, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, vi } from 'vitest';
import type { Ticket } from '../../data/records';
import type { Encaissement } from '../../payment/dialog/Encaissement';
import type { SeparationContext } from '../../payment/separation/SeparationContext';
import { acts, offered, type Step } from './acts';
import { openPage, type Page, settled } from './openPage';
import { type Fate, type Reader, readers } from './readers';

export type Kind = keyof typeof readers;

/** Each guest orders another one. */
export const DISHES = Array.from({ length: 60 }, (_, place) => `dish ${place}`);
const PRICE = 5;
const TIP = 0.5;

type Guest = {
  /** Those of others, too, once their orders have become one. */
  readonly dishes: readonly string[];
  readonly price: number;
  /** What their cards were really charged, by the payment's id. */
  readonly charges: Map<string, number>;
  /** The payments of which the cashier couldn't see whether they were made. */
  readonly guessed: Set<string>;
  /** When they stood at the register: by that, a sentence tells whose sale it is about. */
  readonly times: Set<string>;
  /** What somebody read about their sale. */
  readonly sentences: string[];
  /** Their dishes aren't all on the order on which they were. */
  hasMoved: boolean;
};

const SLICE_MS = 500;
/** Its number, on the orders of this one that it has sold. */
const OTHER_REGISTER = 2;

/** Guests, a cashier and a terminal, who do what comes to their mind before a real register. */
export class CardEvening {
  page!: Page;
  reader!: Reader;
  dialog: Encaissement | null = null;
  /** Ends what the guest at the terminal does. */
  atPad: ((fate: Fate) => void) | null = null;
  /** Charges the card that was asked for last. */
  charge = () => {};
  isPadHere = true;
  guest: Guest | null = null;
  lastTable = 0;
  /** What terminals have shown, by the payment's id. */
  readonly asked = new Map<string, number>();

  readonly #story: string[] = [];
  readonly #guests: Guest[] = [];
  /** The payments that the terminal has told of later. */
  readonly #told = new Set<string>();
  /** Those of them that the register knew of before the last tap. */
  #known: ReadonlySet<string> = new Set();
  #isChargedTwice = false;
  #leaveDialog = () => {};

  private constructor(
    readonly kind: Kind,
    readonly folder: string,
    readonly network: string,
  ) {}

  /** Null when all went well; else what was wrong, and what led there. */
  static async play(
    kind: Kind,
    template: string,
    network: string,
    steps: readonly Step[],
  ): Promise<{ readonly fault: Error; readonly done: readonly Step[] } | null> {
    const folder = await mkdtemp(join(tmpdir(), 'evening-'));
    await cp(template, folder, { recursive: true });
    const evening = new CardEvening(kind, folder, network);
    evening.reader = await readers[kind](evening);
    const done: Step[] = [];
    try {
      await evening.open();
      for (const step of steps) await evening.#take(step, done);
      await evening.#end();
      return null;
    } catch (error) {
      const fault = error as Error;
      fault.message += evening.#story.map((line) => `\n  ${line}`).join('');
      return { fault, done };
    } finally {
      await evening.page.close();
      await evening.reader.close();
      await rm(folder, { recursive: true, force: true });
    }
  }

  /** What the cart doesn't know yet, by its id. */
  get doubtId() {
    return this.page.paiementStore.getSnapshot().aVerifier[0]?.id;
  }
  get cart() {
    return this.page.ticketStore.getSnapshot();
  }
  get shown() {
    return this.dialog?.card.shown.get();
  }
  /** Whether it shows what became of its last payment. */
  get isPadFree() {
    return this.isPadHere && !this.atPad;
  }
  /** Orders that wait, here or in the cart, for somebody to pay. */
  get orders() {
    const orders = this.page.RealmService.getReadable().all('Ticket').where({ termine: 0 }).toArray();
    return orders.filter(({ lignes }) => lignes.length > 0);
  }
  get tables() {
    return this.orders.filter(({ table }) => table);
  }
  get isBusy() {
    return this.page.cartOperation.isRunning();
  }

  /** As a reload does. */
  async open(): Promise<void> {
    this.dialog = null;
    await this.page?.close();
    this.page = await openPage(this.folder, this.network);
    await settled();
    this.reader.connect();
    this.page.openPaymentEvents.on('told', ({ id }) => this.#told.add(id));
    this.page.startCart();
    await this.pass(SLICE_MS);
  }

  /** A terminal shows this much, below zero when money goes back, and waits for a card. */
  askGuest(shown: number, aborted?: AbortSignal): Promise<Fate> {
    const guest = this.guest!;
    const id = this.doubtId!;
    const { total } = this.cart;
    // Of what was paid for a part too much, the guest has the change.
    const given = this.#tickets(guest)
      .flatMap(({ termine, paiements }) => (termine === 1 ? paiements : []))
      .filter(({ montant }) => montant > 0 === total > 0);
    const due = Math.abs(given.reduce((sum, { montant }) => sum + montant, total));
    this.asked.set(id, shown);
    this.charge = () => {
      const { charges } = guest;
      charges.set(id, (charges.get(id) ?? 0) + shown);
      const elsewhere = this.#elsewhere(guest);
      const isStoredThere = (payment: string) =>
        elsewhere.some(({ paiements }) => paiements.some((paiement) => paiement.id === payment));
      // It may have been for dishes that were sold elsewhere since: the cashier reads of it, and decides.
      const isLeftToCashier = (cost: number) =>
        (elsewhere.length > 0 || guest.hasMoved) && this.#isRead(guest, cost);
      const costs = [...charges].filter(
        ([each, cost]) => !(this.#isExcused(guest, each) || isStoredThere(each) || isLeftToCashier(cost)),
      );
      const sum = costs.reduce((all, [, cost]) => all + cost, 0);
      this.#isChargedTwice ||= Math.abs(sum) > due + charges.size * TIP;
    };
    return new Promise((resolve) => {
      const decide = (fate: Fate) => {
        this.atPad = null;
        resolve(fate);
      };
      this.atPad = decide;
      aborted?.addEventListener('abort', () => this.atPad === decide && decide('refused'));
    });
  }

  tell(line: string): void {
    this.#story.push(line);
  }

  hear = (text: string): void => {
    this.tell(`    « ${text} »`);
    for (const guest of this.#guests)
      if ([...guest.times].some((time) => text.includes(time))) guest.sentences.push(text);
  };

  /** Time goes by, and whoever waited for it goes on. */
  async pass(ms: number): Promise<void> {
    for (let passed = 0; passed < ms; passed += SLICE_MS) {
      vi.advanceTimersByTime(SLICE_MS);
      await settled();
      this.#look();
    }
  }

  /** A guest comes to the counter with the first dish, or brings one back. */
  serve(sign = 1): void {
    if (!this.guest) {
      const place = this.#guests.length % DISHES.length;
      this.guest = {
        dishes: [DISHES[place]!],
        // A terminal that tells later names the amount; else one guest's payment could pass for another's.
        price: sign * (this.reader.tellsLater ? PRICE + place / 10 : PRICE),
        charges: new Map(),
        guessed: new Set(),
        times: new Set(),
        sentences: [],
        hasMoved: false,
      };
      this.#guests.push(this.guest);
    }
    const { dishes, price } = this.guest;
    const dish = dishes[0]!;
    this.page.ticketActions.addItem({ id: dish, nom: dish, prix: price });
  }

  /** Whose order this is. */
  guestOf({ lignes }: Pick<Ticket, 'lignes'>): Guest {
    return this.#guests.find(({ dishes }) => lignes.some(({ article }) => dishes.includes(article!.id)))!;
  }

  /** They sit at one table now, and what one of them pays is for all. */
  seatTogether(guest: Guest, other: Guest): void {
    const seated = this.#guests.filter(({ dishes }) => [guest.dishes, other.dishes].includes(dishes));
    const all: Guest = {
      ...guest,
      dishes: [...guest.dishes, ...other.dishes],
      charges: new Map([...guest.charges, ...other.charges]),
      guessed: new Set([...guest.guessed, ...other.guessed]),
      times: new Set([...guest.times, ...other.times]),
      sentences: [...guest.sentences, ...other.sentences],
      hasMoved: true,
    };
    for (const each of seated) Object.assign(each, all);
  }

  /** Half of the bill, for one of two guests; or the cashier reads why not. */
  async openPart(): Promise<void> {
    const { SeparationNoteService: separation, cartOperation } = this.page;
    try {
      const id = await cartOperation.run(() => separation.ensurePendingSource());
      const half = separation.buildConviveParts(separation.getRemainder(id!).items, 2)[0]!.items;
      this.openDialog(separation.preparePart(id!, half));
    } catch (error) {
      this.hear((error as Error).message);
    }
  }

  /** Out of a part nobody goes before it is known whether a card has paid it. */
  leaveDialog(): void {
    const { dialog } = this;
    if (dialog!.demande.separationContext) void dialog!.goOnceKnown(() => this.closeDialog());
    else this.closeDialog();
  }

  openDialog(part: SeparationContext | null = null): void {
    const { page } = this;
    page.paiementActions.setMontantTotal(this.cart.total);
    const dialog = new page.Encaissement();
    const close = () => this.closeDialog();
    // A page that was left says nothing to anybody.
    const hear = (text: string) => this.dialog === dialog && this.hear(text);
    dialog.demande = {
      terminals: page.terminals,
      separationContext: part,
      get currentPendingTicketId() {
        return page.ticketStore.getSnapshot().currentPendingTicketId;
      },
      showError: hear,
      showInfo: hear,
      onClose: close,
      onValidate: close,
    };
    let last = '';
    dialog.card.shown.subscribe(() => {
      const { status, doubt } = dialog.card.shown.get();
      const error = status?.mode === 'error' ? `${status.errorTitle}: ${status.errorMessage}` : '';
      const text = doubt ?? error;
      if (text && text !== last) hear(text);
      last = text;
    });
    this.dialog = dialog;
    page.topLayer.set({} as HTMLElement);
    this.#leaveDialog = dialog.open();
  }

  closeDialog(): void {
    this.dialog = null;
    this.#leaveDialog();
    this.page.topLayer.set(undefined);
  }

  async pay(mode: string, withTip = false): Promise<void> {
    const dialog = this.dialog!;
    const before = this.#visible();
    dialog.select({ id: mode });
    if (withTip) dialog.enter(this.page.paiementStore.getSnapshot().montantRestant + TIP);
    void dialog.pay();
    await this.pass(SLICE_MS);
    expect(this.#visible(), 'a tap on "Payer" does nothing, and nobody says why').not.toBe(before);
  }

  #visible(): string {
    const { dialog, shown, asked, cart } = this;
    const { paiements } = this.page.paiementStore.getSnapshot();
    return JSON.stringify([!dialog, shown, asked.size, cart.items, paiements, this.#story.length]);
  }

  #look(): void {
    expect(this.#isChargedTwice, 'a card is charged twice').toBe(false);
    const [{ guest }, known] = [this, this.#known];
    this.#known = new Set(this.#told);
    guest?.times.add(new Date().toTimeString().slice(0, 5));
    if (!guest || this.cart.hasItems || this.isBusy) return;
    // The guest has paid, or has left.
    this.guest = null;
    // Else the cashier reads of it there, or with the next card.
    if (this.#elsewhere(guest).length === 0) this.#check(guest, (id) => known.has(id));
  }

  readonly #isRead = ({ sentences }: Guest, amount: number) =>
    sentences.some((text) => text.includes(Math.abs(amount).toFixed(2)));

  /** Where no terminal tells later, whoever had to guess may have been wrong. */
  readonly #isExcused = ({ guessed }: Guest, id: string) => !this.reader.tellsLater && guessed.has(id);

  /** Of an order that was sold elsewhere, the money that was taken here may be all that is left. */
  #tickets({ dishes, charges }: Guest) {
    const tickets = this.page.RealmService.getReadable().all('Ticket').toArray();
    return tickets.filter(
      ({ lignes, paiements }) =>
        lignes.some(({ article }) => dishes.includes(article!.id)) ||
        paiements.some(({ id }) => charges.has(id)),
    );
  }

  /** What the guest has at other tables, or another register has sold. */
  #elsewhere(guest: Guest) {
    return this.#tickets(guest).filter(
      ({ id, termine, codecaisse }) =>
        codecaisse === OTHER_REGISTER || (termine === 0 && !this.page.isInCart(id)),
    );
  }

  /** Each payment that was charged is booked, and no other one, or somebody was told. */
  #check(guest: Guest, isKnown = (_id: string) => true): void {
    const { dishes, charges } = guest;
    const paid = this.#tickets(guest)
      .flatMap(({ paiements }) => paiements)
      .filter(({ modePaiementId }) => modePaiementId !== 'Espèces');
    const booked = new Map<string, number>();
    let card = '';
    for (const { id, montant, modePaiementId } of paid) {
      // A tip follows its payment.
      if (Object.hasOwn(readers, modePaiementId!)) card = id;
      booked.set(card, (booked.get(card) ?? 0) + montant);
    }
    for (const id of new Set([...charges.keys(), ...booked.keys()].filter(isKnown))) {
      const [charged = 0, counted = 0] = [charges.get(id), booked.get(id)];
      if (this.#isRead(guest, charged || counted) || this.#isExcused(guest, id)) continue;
      const words = `booked for ${dishes}, whose card was charged ${charged}, and nobody was told`;
      expect(counted, words).toBeCloseTo(charged);
    }
  }

  /** False when it can't be done now. */
  async #take([chosen, other]: Step, done: Step[] = []): Promise<boolean> {
    const can = offered(this);
    const name = typeof chosen === 'number' ? can[chosen % can.length]! : chosen;
    if (!can.includes(name)) return false;
    done.push([name, other]);
    this.tell(acts[name]!.words);
    await acts[name]!.act(this, other === 1);
    await settled();
    this.#look();
    return true;
  }

  /** The terminal is there again, and everybody pays who hasn't. */
  async #end(): Promise<void> {
    this.tell('The evening ends:');
    await this.#take(['padComesBack', 0]);
    do await this.#payUp();
    while (await this.#take(['takeUp', 0]));
    // The next guest's payment brings to light what the terminal still has to tell.
    this.serve();
    await this.#payUp();
    await this.pass(10_000);
    for (const guest of this.#guests) this.#check(guest);
  }

  /** Taps whatever leads on, and loses patience with what takes a minute. */
  async #payUp(): Promise<void> {
    for (let [taps, waits] = [0, 0]; this.guest; ) {
      const next = ['guestPays', 'read', 'answer', 'openDialog', 'payByCard'].find((name) =>
        acts[name]!.can(this),
      );
      const isPatient = !next && ++waits % 10 > 0;
      if (!isPatient) expect(++taps, 'nobody gets on here').toBeLessThan(15);
      await this.#take([next ?? (isPatient ? 'wait' : 'cancel'), 0]);
      await this.pass(1000);
    }
  }
}
