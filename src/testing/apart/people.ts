/*
 * Simulates people at a played register as a table of acts, each pairing a condition with what is
 * then done. `offered` asks each condition and gives the names that hold now; `asOftenAsPeople`
 * repeats such names by weight, so that an even draw from its result prefers the frequent ones. An
 * act gets one number, `y`, from which it derives a table, a button, an amount or a dish. Some
 * acts press buttons by their text, others call the panel or the register's services directly.
 * Serving and taking back tell `guests` before they touch the cart.
 */
import type { PlayedRegister } from './PlayedRegister';
import { pick, taps } from './taps';

/**
 * `can` need not give a boolean: whatever is truthy counts as offered. It has to hold right before
 * `act` runs, since several acts use `!` on what it found.
 */
type Act = {
  /** Whether the screen offers it now. */
  readonly can: (at: PlayedRegister) => unknown;
  /** `y` chooses among what is there. */
  readonly act: (at: PlayedRegister, y: number) => unknown;
};

const TABLES = ['1', '2'] as const;
const vat = { tauxTva: 8.1 };
const PAY = /^(Payer|Finaliser)$/;
const OTHER_ORDERS = /^(Table|En attente)$/;

const isFree = ({ screen, own }: PlayedRegister) => screen.isFree && !own.cartOperation.isRunning();
const hasDishes = (at: PlayedRegister) => isFree(at) && at.cart.hasItems;
/**
 * Finds nothing while the screen is free, so an act built on this is never offered together with
 * one that needs `isFree`.
 */
const sees = (name: string | RegExp) => (at: PlayedRegister) => !at.screen.isFree && at.screen.find(name);
/**
 * Only the first name decides whether the act is offered. The later ones are handed on in their
 * order and needn't be on the screen yet.
 */
const press = (...names: readonly (string | RegExp)[]): Act => ({
  can: sees(names[0]!),
  act: ({ screen }) => screen.press(...names),
});
/** Presses one of the buttons with such a text. */
const choose = (at: PlayedRegister, name: RegExp, y: number) => {
  // Without a match `pick` gives undefined, and nothing is clicked.
  const found = at.screen.buttons().filter(({ textContent }) => name.test(textContent));
  pick(found, y)?.click();
};
/** Something about the dishes that they are served. */
const change = (name: string): Act => ({
  can: hasDishes,
  // One number serves as two: 13 picks the dish by 13 and the variant by 2, so both vary
  // independently.
  act: (at, y) => taps[name]!(at, y, Math.floor(y / 5)),
});

/** At others another register works. Most people sit where somebody was served already. */
function tablesToTake({ own, open, screen }: PlayedRegister, y = 0): readonly string[] {
  if (!screen.hasTables) return [];
  // `served` is a part of `free` and is used only when it has tables, so the result is empty only
  // if `free` is. That lets `can` ask with the default `y` of 0 and still hold for any other `y`.
  const free = TABLES.filter((table) => !own.MultiCaisseSyncService.isTableLocked(table).locked);
  const served = free.filter((table) => open.some((order) => order.table === table));
  return served.length > 0 && y % 5 ? served : free;
}
/** It may ask which of several orders is meant: nobody waits for the answer here. */
const openTable: Act['act'] = (at, y) => {
  // The remainder by 5 has chosen the list already, so the quotient chooses within it: 13 leaves
  // 3, which prefers served tables, and then takes place 2, wrapped to the list's length.
  at.screen.panel.current!.openTable(pick(tablesToTake(at, y), Math.floor(y / 5))!);
};

/**
 * Counts on while the module stays loaded, across registers too; starting again would give a dish
 * name twice. The `served` in `tablesToTake` is another variable.
 */
let served = 0;

/** What people do before a register, and leave half done. */
export const people: Readonly<Record<string, Act>> = {
  sit: {
    can: (at) => isFree(at) && !at.cart.hasItems && !at.cart.tableNumber && tablesToTake(at).length > 0,
    act: openTable,
  },
  join: { can: (at) => hasDishes(at) && tablesToTake(at).length > 0, act: openTable },
  /** Any order that waits; with dishes in the cart already, both become one. */
  takeUp: {
    can: (at) =>
      isFree(at) &&
      at.screen.find(OTHER_ORDERS) &&
      at.open.some(({ table }) => !at.own.MultiCaisseSyncService.isTableLocked(table ?? '').locked),
    async act(at, y) {
      await at.screen.press(OTHER_ORDERS);
      // Takes a button with an amount such as 12.50 in its text, unless the text also has
      // "Caisse". If there is none, the list just stays open.
      choose(at, /^(?!.*Caisse).*\d\.\d\d/, y);
    },
  },
  /** Each dish has a name that nothing else has. */
  serve: {
    can: isFree,
    // The article is the same each time; only the name in `sousArticles` tells one serving from
    // another. `guests` hears the same name and quantity as the cart: a `y` of 5 orders three.
    act({ own, guests }, y) {
      const quantity = 1 + (y % 3);
      const libelle = `PLAT ${served++}`;
      guests.orders(libelle, quantity);
      const sousArticles = [{ libelle, quantite: 1, prixUnitaire: 0 }];
      own.ticketActions.addItem({ id: 'cafe', nom: 'x', prix: 4, sousArticles }, quantity, null, vat);
    },
  },
  send: { can: hasDishes, act: ({ screen }) => screen.panel.current!.saveTicket() },
  nameTable: {
    can: ({ own }) => own.topLayer.get()?.textContent.includes('Sélection de table'),
    act: ({ screen }, y) => screen.press(TABLES[y % TABLES.length]!, 'Confirmer'),
  },
  leave: {
    can: (at) => isFree(at) && at.cart.tableNumber,
    act: ({ screen }) => screen.panel.current!.deselectTable(),
  },
  discard: {
    can: sees('Annuler les modifications'),
    // `guests` comes first, because the press may take away the dishes it is told about.
    act(at) {
      at.guests.sendBack(at);
      return at.screen.press('Annuler les modifications');
    },
  },
  move: {
    can: (at) => isFree(at) && at.cart.tableNumber && at.cart.currentPendingTicketId,
    act: ({ screen }, y) =>
      screen.press('Actions', 'Transfert de table', TABLES[y % TABLES.length]!, 'Transférer'),
  },
  moveDish: {
    can: (at) => isFree(at) && at.cart.tableNumber && at.cart.hasItems,
    act: ({ screen }, y) =>
      screen.press(/^Modifier l'article/, 'Transférer', TABLES[y % TABLES.length]!, 'Transférer'),
  },
  deleteOrder: {
    can: (at) => isFree(at) && at.cart.currentPendingTicketId,
    act(at) {
      at.guests.sendBack(at);
      return at.own.supprimerCommande();
    },
  },
  takeOff: {
    // With more than one in the cart, taking one off doesn't leave it empty.
    can: (at) => isFree(at) && at.cart.itemCount > 1,
    act(at, y) {
      at.guests.sendBack(at);
      const { article, quantity, itemId } = pick(at.cart.items, y)!;
      at.own.ticketActions.updateQuantity(article.id, quantity - 1, null, null, 0, itemId);
    },
  },
  offer: change('offer'),
  discount: change('discount'),
  note: change('note'),
  takeAway: change('takeAway'),

  pay: { can: hasDishes, act: ({ screen }) => screen.panel.current!.openPayment() },
  payAtOnce: { can: hasDishes, act: ({ screen }) => screen.panel.current!.payQuickly() },
  payAll: press(PAY),
  payTwice: {
    can: sees(PAY),
    // Both clicks go to the same element with nothing awaited between them, so the second arrives
    // before any asynchronous work of the first is done.
    act({ screen }) {
      const button = screen.find(PAY);
      button?.click();
      button?.click();
    },
  },
  payPart: {
    can: sees(/^CHF/),
    // Pays between 1 and 9: a `y` of 13 leaves 4 and enters 5.
    act: ({ screen }, y) => screen.press(/^CHF/, String(1 + (y % 9)), 'Confirmer', PAY),
  },
  payTooMuch: press('100', PAY),
  payByCard: { can: sees('terminal'), act: ({ screen }) => screen.press('terminal', PAY) },
  guestHasCard: {
    can: ({ screen }) => screen.guest,
    // Every fourth number declines the card: 8 does, 9 pays.
    act: ({ screen }, y) => screen.guest!(y % 4 ? 'paid' : { declined: 'DECLINED_GENERIC' }),
  },
  /** The register loses its power while a card pays a part. */
  loseAnswer: {
    // The payment in doubt is for 1, so the total has to be higher for it to be only a part.
    can: (at) => hasDishes(at) && at.cart.total > 1 && at.guests.canLoseAnswer(at),
    act(at) {
      at.guests.loseAnswer(at);
      // If no way to pay was chosen yet, the payment counts as one by card at the terminal.
      const mode = at.own.paiementStore.getSnapshot().modePaiementActuel ?? { id: 'terminal', type: 'carte' };
      at.own.paiementActions.setAVerifier([{ id: crypto.randomUUID(), montant: 1, modePaiement: mode }]);
    },
  },
  /** The terminal tells them. */
  sayPaid: {
    can: sees('Oui'),
    act(at) {
      at.guests.sayPaid(at);
      return at.screen.press('Oui');
    },
  },
  giveBack: press('Supprimer ce paiement', 'Supprimer'),
  /** Of an order that has nothing else any more. */
  giveAllBack: press('Argent rendu'),
  /** They order once more. */
  keepMoney: press('Garder'),

  split: press('Séparer la note'),
  shareAlike: press('Par convives'),
  divide: press("Diviser l'article", /^Diviser en/),
  choose: { can: sees('Payer le reste'), act: (at, y) => choose(at, /\d\.\d\d$/, y) },
  payChosen: press(/^(Encaisser|Payer la part)/),
  payRest: press('Payer le reste'),
  hold: press('Remettre en attente'),

  back: press(/^(Fermer|Annuler|Retour à la table)$/),
  agree: press(/^(OK|Fusionner|Tout fusionner|Envoyer et quitter|Confirmer)$/),
};

/** What the screen offers now. */
export const offered = (at: PlayedRegister): string[] =>
  Object.keys(people).filter((name) => people[name]!.can(at));

/** What they do more often than the rest. */
const OFTEN: Readonly<Record<string, number>> = {
  ...{ sit: 8, takeUp: 2, serve: 2, pay: 12, send: 3, agree: 4, move: 2, moveDish: 2, offer: 3 },
  ...{ payAll: 5, payPart: 4, payTooMuch: 2, payByCard: 2, guestHasCard: 2 },
  ...{ split: 14, divide: 4, choose: 12, payChosen: 30, payRest: 4 },
};

/**
 * A name without a weight stays once. From `sit` and `back` come nine entries, eight of them
 * `sit`, so an even draw takes it eight times out of nine.
 */
export const asOftenAsPeople = (names: readonly string[]): string[] =>
  names.flatMap((name) => Array<string>(OFTEN[name] ?? 1).fill(name));
