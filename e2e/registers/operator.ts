import { paiementStore } from '../../src/cart/paiements/paiementStore';
import { ticketActions } from '../../src/cart/ticketActions';
import { ticketStore } from '../../src/cart/ticketStore';
import { QL_DEFAULT_IDS } from '../../src/data/QL_DEFAULT_IDS';
import { RealmService } from '../../src/data/RealmService';
import { TextError } from '../../src/i18n/TextError';
import { MultiCaisseSyncService } from '../../src/mesh/MultiCaisseSyncService';
import { SeparationNoteService } from '../../src/payment/SeparationNoteService';
import { TicketFinalizationService } from '../../src/payment/TicketFinalizationService';
import { TicketLoadingService } from '../../src/payment/TicketLoadingService';
import { slipQueue } from '../../src/printing/slips/slipQueue';
import { addArticle } from '../../src/testing/addArticle';
import type { Money } from '../../src/testing/apart/CountedNotes';
import { expectedCash, moneyOf } from '../../src/testing/apart/moneyOf';
import { forgetSale } from '../../src/testing/forgetSale';
import { saveOrder } from '../../src/testing/saveOrder';
import { TicketService } from '../../src/tickets/TicketService';

/** What a register holds, told to somebody outside. */
export type Held = {
  /** Every open order and every sale in one line; the same on each register that holds the same. */
  readonly tickets: readonly string[];
  /** By dish and bill, how many plates stand there; a bill is an order's id or a sale's number. */
  readonly plates: Readonly<Record<string, number>>;
  readonly payments: readonly string[];
  readonly money: Money;
  /** What the register expects in its drawer, beside what lay there at the opening. */
  readonly drawer: number;
};

const tickets = (termine: number) => RealmService.getReadable().all('Ticket').where({ termine }).toArray();

export function held(): Held {
  const plates: Record<string, number> = {};
  const payments: string[] = [];
  const lines = [...tickets(0), ...tickets(1)].flatMap((ticket) => {
    const { id, numero, termine, table, annule, totalTTC, lignes, paiements } = ticket;
    // An order without dishes and money is over, and may be remembered.
    if (termine === 0 && lignes.length + paiements.length === 0) return [];
    const own = new Map<string, number>();
    for (const { article, quantite } of lignes) own.set(article!.id, (own.get(article!.id) ?? 0) + quantite);
    const bill = termine === 1 ? numero : id;
    for (const [dish, quantity] of own)
      plates[`${dish} ${bill}`] = (plates[`${dish} ${bill}`] ?? 0) + quantity;
    payments.push(...paiements.map((paiement) => paiement.id));
    const dishes = [...own].map(([dish, quantity]) => `${quantity} ${dish}`).sort();
    return [
      [
        termine === 1 ? `sale ${numero}` : 'open',
        id,
        `table ${table}`,
        annule ? 'cancelled' : '',
        ...dishes,
        totalTTC,
      ].join(', '),
    ];
  });
  const realm = RealmService.getReadable();
  const money = { money: moneyOf(realm), drawer: expectedCash(realm) };
  return { tickets: lines.sort(), plates, payments: payments.sort(), ...money };
}

const cash = (montant: number) => [{ montant, modePaiementId: QL_DEFAULT_IDS.modeEspeces }];
const paiements = () => paiementStore.getSnapshot().paiements;
const sumOf = (all: readonly { montant: number }[]) => all.reduce((sum, { montant }) => sum + montant, 0);
const merging = { mergeIfDestinationOccupied: true };

const handed: (readonly [before: Money, now: Money])[] = [];

/** The operator handles money. It is stored before the first pause: nothing of other registers arrives in between. */
function handle<R>(work: () => R): R {
  const before = moneyOf(RealmService.getReadable());
  const answer = work();
  const now = moneyOf(RealmService.getReadable());
  const isChanged = (id: string) => String(before[id]) !== String(now[id]);
  const changed = (money: Money) => Object.fromEntries(Object.entries(money).filter(([id]) => isChanged(id)));
  handed.push([changed(before), changed(now)]);
  return answer;
}

/** False when the table has no order. */
function open(table: string): boolean {
  forgetSale();
  return TicketLoadingService.loadPendingTicketForTable(table) !== null;
}

/** What an operator does at a table. `choice` picks among what is there. */
const taps = {
  async order(table: string, _other: string, dish: string, choice: number) {
    open(table);
    const realm = RealmService.getReadable();
    const plats = realm.all('Famille').where({ libelle: 'Plats' }).first();
    // Made a minute ago: no other register has it yet.
    if (!realm.find('Article', dish)) addArticle(dish, 5, 'fixe', plats!.id);
    await ticketActions.addItem({ id: dish, nom: dish, prix: 5 }, 1 + (choice % 3));
    await saveOrder(table, paiements());
  },
  /** One plate less. */
  async takeOff(table: string, _other: string, _dish: string, choice: number) {
    if (!open(table)) return;
    const { items } = ticketStore.getSnapshot();
    const item = items[choice % items.length]!;
    if (items.length < 2 || item.quantity < 2) return;
    const { article, quantity, tauxTva, itemId } = item;
    ticketActions.updateQuantity(article.id, quantity - 1, tauxTva, null, 0, itemId);
    await saveOrder(table, paiements());
    return article.id;
  },
  async note(table: string, _other: string, _dish: string, choice: number) {
    if (!open(table)) return;
    const { items } = ticketStore.getSnapshot();
    // Only money may be left on a table.
    if (items.length === 0) return;
    const { article, tauxTva, itemId } = items[choice % items.length]!;
    ticketActions.setItemNote({ articleId: article.id, tauxTva, itemId, note: `note ${choice}` });
    await saveOrder(table, paiements());
  },
  async payAhead(table: string) {
    if (!open(table)) return;
    await handle(() => saveOrder(table, [...paiements(), ...cash(1)]));
  },
  /** The last payment of an order that isn't paid yet. */
  async giveBack(table: string) {
    if (open(table)) await handle(() => saveOrder(table, paiements().slice(0, -1)));
  },
  async sell(table: string) {
    if (!open(table)) return;
    const cart = ticketStore.getSnapshot();
    await handle(() =>
      TicketFinalizationService.finalizeTicket({
        ...cart,
        tableNumber: table,
        paiements: [...paiements(), ...cash(cart.total - sumOf(paiements()))],
      }),
    );
  },
  async split(table: string, _other: string, _dish: string, choice: number) {
    if (!open(table)) return;
    const source = await SeparationNoteService.ensurePendingSource();
    const { items } = SeparationNoteService.getRemainder(source);
    const item = items[choice % items.length];
    if (!item) return;
    const part = SeparationNoteService.preparePart(source, [item]);
    await handle(() => part.encaisser({ paiements: cash(part.total) }));
  },
  move: (table: string, other: string) =>
    TicketLoadingService.transferPendingTicketToTable({
      sourceTableNumber: table,
      destinationTableNumber: other,
      ...merging,
    }),
  async moveDish(table: string, other: string, _dish: string, choice: number) {
    const order = TicketLoadingService.findPendingTicketForTable(table);
    const items = order ? TicketLoadingService.convertTicketLinesToCartItems(order) : [];
    await TicketLoadingService.transferPendingTicketItemToTable({
      sourceTableNumber: table,
      destinationTableNumber: other,
      selectedItem: items[choice % items.length],
      ...merging,
    });
  },
  merge: (table: string) => TicketLoadingService.fusionnerTicketsDeTable(table),
  async cancel(_table: string, _other: string, _dish: string, choice: number) {
    const sales = tickets(1);
    const sale = sales[choice % sales.length];
    if (sale)
      await handle(() =>
        sale.annule ? TicketService.reactivateTicket(sale.id) : TicketService.cancelTicket(sale.id, 'proof'),
      );
  },
  /** What was booked as cash was paid by card, or the other way round. */
  async correct(_table: string, _other: string, _dish: string, choice: number) {
    const sales = tickets(1).filter(({ annule }) => !annule);
    const sale = sales[choice % sales.length];
    const paiement = sale?.paiements.find(({ montant }) => montant > 0);
    if (!paiement) return;
    const { modeCarte, modeEspeces } = QL_DEFAULT_IDS;
    const newModePaiementId = paiement.modePaiementId === modeCarte ? modeEspeces : modeCarte;
    const change = { ticketId: sale!.id, paiementId: paiement.id, newModePaiementId };
    await handle(() => TicketService.changeTicketPaymentMode(change));
  },
};

export type Tap = keyof typeof taps;
export const TAPS = Object.keys(taps) as Tap[];

export type Played = {
  readonly before: Held;
  readonly after: Held;
  readonly takenOff: string | null;
  /** The money that went through the operator's hands, by what was known of it before and after. */
  readonly handed: readonly (readonly [before: Money, now: Money])[];
};

/** Answers what the register held before and after; null when another register has the table. */
export async function play(
  tap: Tap,
  [table, other, dish, choice]: readonly [string, string, string, number],
): Promise<Played | null> {
  const places = [table, other];
  if (places.some((place) => MultiCaisseSyncService.isTableLocked(place).locked)) return null;
  for (const place of places) MultiCaisseSyncService.lockTable(place);
  const before = held();
  let takenOff: string | null = null;
  try {
    const answer = await taps[tap](table, other, dish, choice);
    if (typeof answer === 'string') takenOff = answer;
  } catch (error) {
    // The register tells its operator why not.
    if (!(error instanceof TextError)) throw error;
  } finally {
    forgetSale();
    for (const place of places) MultiCaisseSyncService.unlockTable(place);
  }
  return { before, after: held(), takenOff, handed: handed.splice(0) };
}

const told: string[] = [];

/** The dishes of slips that may never have come out: the operator reads of them on the screen. */
export function lostSlips(): string[] {
  told.push(...slipQueue.takeLost().flatMap(({ contexte }) => contexte.plats));
  return told;
}
