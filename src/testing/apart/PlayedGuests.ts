import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { PlayedRegister } from './PlayedRegister';

type Amounts = Map<string, number>;

const EXACT = 0.02;
const add = (amounts: Amounts, name: string, amount: number) =>
  amounts.set(name, (amounts.get(name) ?? 0) + amount);
/** Tips pay nothing of a bill. */
const sumOf = (payments: readonly Pick<PaymentEntry, 'montant' | 'typePaiement'>[]) =>
  payments.reduce((sum, { montant, typePaiement }) => sum + (typePaiement === 'pourboire' ? 0 : montant), 0);

type Ticket = PlayedRegister['open'][number];

const dishesOf = ({ lignes }: Pick<Ticket, 'lignes'>) =>
  lignes.map(({ sousArticles, quantite }) => [sousArticles[0]!.libelle!, quantite] as const);

/**
 * The guests of a house. They know what they have ordered and paid, and look at what each register had heard of it when
 * it asked them for money. Dishes go by the names of their options.
 */
export class PlayedGuests {
  readonly faults: string[] = [];
  readonly #ordered: Amounts = new Map();
  readonly #sentBack = new Set<string>();
  /** Whoever shares an order is one party: each dish leads to another one of its party, the last one to itself. */
  readonly #party = new Map<string, string>();
  /** For which dish each payment was given. */
  readonly #paidFor = new Map<string, string>();
  /** Money that lies in a cart, or on an order or a sale, by the ids of its payments. */
  readonly #given = new Map<string, string>();
  readonly #givenBack = new Set<string>();
  /** What each register has once had on an order. */
  readonly #known = new Map<PlayedRegister, Set<string>>();
  readonly #sales = new Set<string>();
  /** A dish for which a card has paid something while the register lost its power. */
  readonly #lostAnswers = new Map<PlayedRegister, string>();

  orders(dish: string, quantity: number): void {
    this.#ordered.set(dish, quantity);
    this.#party.set(dish, dish);
  }

  /** They don't want these any more, or some of them. */
  sendBack({ cart }: PlayedRegister): void {
    for (const { article } of cart.items) this.#sentBack.add(article.sousArticles?.[0]?.libelle ?? '');
  }

  /** One at a time, and before anything else was paid. */
  canLoseAnswer(at: PlayedRegister): boolean {
    return !this.#lostAnswers.has(at) && at.own.paiementStore.getSnapshot().paiements.length === 0;
  }

  loseAnswer(at: PlayedRegister): void {
    const [dish] = this.#inCart(at).keys();
    this.#lostAnswers.set(at, dish!);
  }

  sayPaid(at: PlayedRegister): void {
    if (!this.#lostAnswers.delete(at)) this.faults.push(`Register ${at.code} counts a card twice`);
  }

  /** Looks at all that is taken at this register. Returns the function that ends it. */
  follow(at: PlayedRegister): () => void {
    this.#known.set(at, new Set());
    const { paiementStore } = at.own;
    let before = paiementStore.getSnapshot();
    at.screen.onCard = (amount) => this.#asked(at, amount, before.paiements);
    return paiementStore.subscribe(() => {
      const now = paiementStore.getSnapshot();
      const taken = at.own
        .unstoredPayments(now.paiements)
        .filter(({ id }) => !before.paiements.some((paiement) => paiement.id === id));
      if (taken.some(({ modePaiement }) => modePaiement?.id === 'cash'))
        this.#asked(at, before.montantRestant, before.paiements);
      for (const { id, montant } of taken) this.#given.set(id!, `${montant} at register ${at.code}`);
      const [dish] = this.#inCart(at).keys();
      if (dish) for (const { id } of taken) this.#paidFor.set(id!, dish);
      before = now;
    });
  }

  /** Somebody has done something here, or this register has heard of it. */
  look(at: PlayedRegister): void {
    const known = this.#known.get(at)!;
    for (const order of at.open) {
      const dishes = dishesOf(order).map(([dish]) => dish);
      for (const dish of dishes) known.add(dish);
      this.#sitTogether(dishes);
    }
    this.#sitTogether([...this.#inCart(at).keys()]);
    for (const sale of at.sales) {
      if (this.#sales.has(sale.numero!)) continue;
      this.#sales.add(sale.numero!);
      this.#checkSale(at, sale);
    }
  }

  /** The one who pays takes money back. */
  takeBack(ids: readonly string[]): void {
    for (const id of ids) {
      this.#given.delete(id);
      this.#givenBack.add(id);
    }
  }

  /** It may pay for whatever is ordered next. */
  leaveMoney(ids: readonly string[]): void {
    for (const id of ids) this.#paidFor.delete(id);
  }

  /** Whoever stood here goes home. */
  leave({ code, own, cart, screen }: PlayedRegister): void {
    const isOpen = !screen.isFree || cart.hasItems || own.cartOperation.isRunning();
    if (isOpen) this.faults.push(`Nobody can end what is open at register ${code}`);
    if (own.paiementStore.getSnapshot().paiements.length > 0)
      this.faults.push(`Register ${code} keeps money for the next guest`);
  }

  /** What is wrong once all registers hold the same and nobody has anything open. */
  check(at: PlayedRegister): void {
    const [open, sold] = [at.open, at.sales].map((tickets) => {
      const dishes: Amounts = new Map();
      for (const [dish, quantity] of tickets.flatMap(dishesOf)) add(dishes, dish, quantity);
      return dishes;
    }) as [Amounts, Amounts];
    const told = new Set(at.own.soldTwice().flatMap(({ numeros }) => numeros));
    const isTold = (dish: string) =>
      at.sales.some((sale) => told.has(sale.numero!) && dishesOf(sale).some(([name]) => name === dish));
    for (const [dish, ordered] of this.#ordered) {
      const [due, paid] = [open.get(dish) ?? 0, sold.get(dish) ?? 0];
      if (due > Math.max(0, ordered - paid) + EXACT)
        this.faults.push(`${dish}: ${ordered} ordered, ${paid} paid, and ${due} due again`);
      if (due + paid < ordered - EXACT && !this.#sentBack.has(dish))
        this.faults.push(`${dish}: ${ordered} ordered, ${paid} paid, and only ${due} due`);
      if (paid > ordered + EXACT && !isTold(dish))
        this.faults.push(`${dish}: ${ordered} ordered, ${paid} paid, and nobody is told`);
    }
    for (const [id, taken] of this.#given)
      if (!at.realm.find('PaiementTicket', id)) this.faults.push(`Money is gone that was taken: ${taken}`);
    for (const { paiements } of at.open)
      for (const { id, montant } of paiements)
        if (this.#givenBack.has(id)) this.faults.push(`${montant} that were given back pay once more`);
  }

  #inCart({ own, cart }: PlayedRegister): Amounts {
    const dishes: Amounts = new Map();
    for (const { article, quantity } of (own.partEncaissee.get() ?? cart).items)
      add(dishes, article.sousArticles?.[0]?.libelle ?? '', quantity);
    return dishes;
  }

  #partyOf(dish: string): string {
    const next = this.#party.get(dish) ?? dish;
    return next === dish ? dish : this.#partyOf(next);
  }

  #sitTogether([first, ...others]: readonly string[]): void {
    if (first) for (const other of others) this.#party.set(this.#partyOf(other), this.#partyOf(first));
  }

  /** What this register could know to be due for what it asks money for. */
  #due(at: PlayedRegister, paiements: readonly PaymentEntry[]): number {
    const { own, cart, open } = at;
    const part = own.partEncaissee.get();
    const [asked, here] = [this.#inCart(at), new Map<string, number>()];
    for (const [dish, quantity] of open.flatMap(dishesOf)) add(here, dish, quantity);
    let due = 0;
    for (const { article, total } of (part ?? cart).items) {
      const dish = article.sousArticles?.[0]?.libelle ?? '';
      const left = this.#known.get(at)!.has(dish) ? (here.get(dish) ?? 0) / asked.get(dish)! : 1;
      due += total * Math.min(1, left);
    }
    const { retires } = own.paiementStore.getSnapshot();
    const stored = part
      ? []
      : open
          .filter((order) => dishesOf(order).some(([dish]) => asked.has(dish)))
          .flatMap((order) => order.paiements.filter(({ id }) => !retires.includes(id)));
    return due - sumOf(stored) - sumOf(own.unstoredPayments(paiements));
  }

  #asked(at: PlayedRegister, amount: number, paiements: readonly PaymentEntry[]): void {
    const due = Math.max(0, this.#due(at, paiements));
    if (amount > due + EXACT)
      this.faults.push(`Register ${at.code} asks for ${amount.toFixed(2)} where ${due.toFixed(2)} is due`);
  }

  #checkSale(at: PlayedRegister, sale: Ticket): void {
    const sold: Amounts = new Map();
    for (const [dish, quantity] of at.sales.flatMap(dishesOf)) add(sold, dish, quantity);
    for (const [dish] of dishesOf(sale))
      if (sold.get(dish)! > this.#ordered.get(dish)! + EXACT)
        this.faults.push(`Register ${at.code} sells ${dish} again in ${sale.numero}`);
    const dish = this.#lostAnswers.get(at);
    if (dish && sale.codecaisse === at.code && dishesOf(sale).some(([name]) => name === dish))
      this.faults.push(`Register ${at.code} forgets in ${sale.numero} that a card has paid for ${dish}`);
    const paid = sumOf(sale.paiements);
    if (Math.abs(paid - sale.totalTTC) > EXACT)
      this.faults.push(`Sale ${sale.numero} costs ${sale.totalTTC} and was paid with ${paid}`);
    const parties = new Set(dishesOf(sale).map(([dish]) => this.#partyOf(dish)));
    for (const { id, montant } of sale.paiements) {
      const dish = this.#paidFor.get(id);
      if (dish && !parties.has(this.#partyOf(dish)))
        this.faults.push(`${montant} of other guests pay for sale ${sale.numero} at register ${at.code}`);
    }
  }
}
