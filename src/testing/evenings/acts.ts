/*
 * Lists the moves that an evening at the till can consist of, each with a text, a weight, a test
 * of whether it can happen now and the deed itself. They all work on one shared `CardEvening`,
 * which carries the page, the cart, the dialog, the guests and the terminal. `can` has to hold
 * before `act` is called, because the deeds read with `!` what it has just found to be there.
 * `offered` repeats the name of each possible move by its weight, so an even draw from its list is
 * a weighted one. Some deeds also check the register with `expect` while they run.
 */
import { expect } from 'vitest';
import type { Ticket } from '../../data/records';
import type { CardEvening } from './CardEvening';
import type { Fate } from './readers';

/** What somebody does, by its name or as one of all that can be done then, and whether they do it the other way. */
export type Step = readonly [act: string | number, other: number];

type Act = {
  readonly words: string;
  /** 4 unless given. */
  readonly often?: number;
  readonly can: (at: CardEvening) => boolean;
  readonly act: (at: CardEvening, other: boolean) => unknown;
};

/**
 * A status or an open question covers the dialog's buttons. Those states have moves of their own:
 * `cancel`, `read` and `answer`.
 */
const isOpen = ({ dialog, shown, isBusy }: CardEvening) =>
  dialog !== null && !isBusy && !shown?.status && !shown?.doubt;
const isAtCart = ({ dialog, isBusy }: CardEvening) => dialog === null && !isBusy;
/**
 * Answers the payment that waits at the terminal with one fixed fate. It does not ask for
 * `isBusy`, so a guest can act while the register is still at work.
 */
const guest = (words: string, fate: Fate, often = 2): Act => ({
  words,
  often,
  can: ({ atPad }) => atPad !== null,
  act: ({ atPad }) => atPad!(fate),
});

const othersThanOpen = ({ orders, page }: CardEvening) => orders.filter(({ id }) => !page.isInCart(id));

/** With the table that is open here, or else with one that waits. */
const elsewhere = (words: string, act: (at: CardEvening, order: Ticket, other: boolean) => unknown): Act => ({
  words: `at another register, ${words}`,
  often: 1,
  can: ({ tables }) => tables.length > 0,
  act(at, other) {
    // With no order open this is null and matches no table, so the first one is taken; `can` has
    // made sure that there is one.
    const { currentPendingTicketId } = at.cart;
    return act(at, at.tables.find(({ id }) => id === currentPendingTicketId) ?? at.tables[0]!, other);
  },
});

/**
 * Moves an order to a fresh table, or onto another occupied one if `joins` is set and there is a
 * second. With `lastTable` at 4 and nobody to join, the order goes to table 5, and that number
 * stays used up even if the transfer fails.
 */
async function moveTable(at: CardEvening, order: Ticket, joins: boolean): Promise<void> {
  const other = joins && at.tables.find(({ id }) => id !== order.id);
  // Both guests are looked up before the transfer, which can change the orders that they are found
  // by.
  const [guest, neighbour] = [at.guestOf(order), other && at.guestOf(other)];
  const { success } = await at.page.TicketLoadingService.transferPendingTicketToTable({
    sourceTableNumber: order.table,
    destinationTableNumber: other ? other.table : ++at.lastTable,
    mergeIfDestinationOccupied: true,
  });
  // After a refused transfer the guests stay apart, and a move to a free table leaves nobody to
  // join.
  if (success && neighbour) at.seatTogether(guest, neighbour);
}

/** Everything that guests, the cashier and the network can do. */
export const acts: Readonly<Record<string, Act>> = {
  serve: {
    words: 'a dish is ordered',
    // Counts lines, not pieces: with two in the cart another dish can still come, with three none.
    can: (at) => isAtCart(at) && at.cart.items.length < 3,
    act: (at) => at.serve(),
  },
  bringBack: {
    words: 'a guest brings a dish back, and gets the money on a card',
    often: 1,
    can: (at) => isAtCart(at) && !at.cart.hasItems,
    act: (at) => at.serve(-1),
  },
  leave: {
    words: 'the guest leaves, and the cart is emptied',
    often: 1,
    // An order that was on hold is not thrown away like this, only a cart that was never stored.
    can: (at) => isAtCart(at) && at.cart.hasItems && at.cart.currentPendingTicketId === null,
    act({ page, hear }) {
      // If the page names a reason against it, the cashier hears that reason and the cart stays as
      // it is.
      const why = page.whyNotEmpty();
      if (why) hear(page.i18n.t(why));
      else page.abandonnerPanier();
    },
  },
  takeOff: {
    words: 'a dish is taken off',
    often: 1,
    // From a quantity of 2 upwards a piece can go at any time, since the line remains. The last
    // piece goes only from a cart that is no stored order and has no money on it.
    can: (at) =>
      isAtCart(at) &&
      at.cart.hasItems &&
      (at.cart.items[0]!.quantity > 1 || (at.cart.currentPendingTicketId === null && !at.page.hasMoney())),
    act: ({ page, cart }) => {
      const { article, quantity, itemId } = cart.items[0]!;
      page.ticketActions.updateQuantity(article.id, quantity - 1, null, null, 0, itemId);
    },
  },
  openDialog: {
    words: 'the cashier opens the payment dialog',
    can: (at) => isAtCart(at) && at.cart.hasItems,
    act: (at) => at.openDialog(),
  },
  openPart: {
    words: 'one of two guests pays their half',
    can: (at) => isAtCart(at) && at.cart.currentPendingTicketId !== null && at.cart.total > 1,
    act: (at) => at.openPart(),
  },
  closeDialog: {
    words: 'the cashier closes the payment dialog',
    often: 1,
    can: isOpen,
    act: (at) => at.leaveDialog(),
  },
  payByCard: {
    words: 'the cashier taps Carte, Payer',
    can: isOpen,
    act: (at, withTip) => at.pay(at.kind, withTip),
  },
  payInCash: {
    words: 'the cashier taps Espèces, Payer',
    often: 1,
    can: isOpen,
    act: (at) => at.pay('Espèces'),
  },
  cancel: {
    words: 'the cashier taps Annuler le paiement',
    can: ({ shown }) => Boolean(shown?.status?.cancel && !shown.status.isCancelling),
    // Nobody waits for the cancelling to end, so other moves can fall into the middle of it.
    act: ({ dialog }) => void dialog!.card.cancel(),
  },
  read: {
    words: 'the cashier reads the error, and closes it',
    can: ({ shown }) => shown?.status?.mode === 'error',
    act: ({ dialog }) => dialog!.card.hide(),
  },
  answer: {
    words: 'the cashier says whether the card was charged',
    can: ({ shown }) => Boolean(shown?.doubt),
    // With the terminal free, the cashier answers by what was really charged. With it still
    // occupied they can only guess, and the payment is noted as guessed.
    async act(at, guess) {
      const { atPad, isPadFree, asked } = at;
      const id = at.doubtId!;
      // The sign is dropped: a refund asked as -12.5 must show up in the question as 12.50.
      if (asked.has(id))
        expect(at.shown!.doubt, 'the cashier is asked of another amount than the terminal shows').toContain(
          Math.abs(asked.get(id)!).toFixed(2),
        );
      const { charges, guessed } = at.guest!;
      if (!isPadFree) guessed.add(id);
      const wasMade = isPadFree ? charges.has(id) : guess;
      at.tell(`    ${wasMade ? 'Oui' : 'Non'}${isPadFree ? '' : ', as a guess'}`);
      at.dialog!.card.endDoubt(wasMade);
      await at.pass(1000);
      // `atPad` was read before the answer. After a yes, whoever waited at the terminal must still
      // be the one waiting, and if nobody did, no new payment may have begun.
      if (wasMade) expect(at.atPad, 'a guest is sent away whose payment counts').toBe(atPad);
    },
  },
  hold: {
    words: 'the order is put on hold',
    often: 1,
    can: (at) => isAtCart(at) && at.cart.hasItems,
    async act(at) {
      const { page } = at;
      // Errors reach the cashier through `hear`, and messages of success are dropped. The cast
      // lets these two methods stand for the whole toast.
      const toast = { showError: at.hear, showSuccess: () => '' } as never;
      const isHeld = await page.cartOperation.run(() =>
        page.enregistrerPanier({ tableManagementEnabled: false, toast, onDateError: () => {} }),
      );
      // If the order was not held, its guest stays with the cart.
      if (isHeld) at.guest = null;
    },
  },
  takeUp: {
    words: 'an order on hold is opened again',
    can: (at) => isAtCart(at) && !at.cart.hasItems && at.orders.length > 0,
    act(at, isLast) {
      const { id, table, lignes } = at.orders.at(isLast ? -1 : 0)!;
      const { TicketLoadingService } = at.page;
      // The guest is recognised by the lines of the order, so that the cart and `guest` belong
      // together again.
      at.guest = at.guestOf({ lignes });
      if (table) TicketLoadingService.loadPendingTicketForTable(table, { ticketId: id });
      else TicketLoadingService.loadPendingTicketWithoutTable(id);
    },
  },
  joinHere: {
    words: 'an order that waits joins the one in the cart',
    often: 1,
    can: (at) => isAtCart(at) && at.cart.hasItems && othersThanOpen(at).length > 0,
    act(at) {
      const order = othersThanOpen(at)[0]!;
      // The guests are joined first, while the waiting order still stands by itself.
      at.seatTogether(at.guest!, at.guestOf(order));
      at.page.TicketLoadingService.mergeCartWithPendingTicket(order.id);
    },
  },
  sit: {
    words: 'a table is chosen, or left',
    can: (at) => isAtCart(at) && at.cart.currentPendingTicketId === null,
    // Toggles: a cart with a table loses it, one without gets the next unused number.
    act: (at) => at.page.ticketActions.setTable(at.cart.tableNumber ? null : ++at.lastTable),
  },
  loseTable: {
    words: 'another register has taken the table at the same time, and wins it',
    often: 1,
    can: (at) => isAtCart(at) && at.cart.tableNumber !== null && !at.page.hasDoubtfulPayment(),
    act: ({ page, cart }) =>
      page.cartOperation.run(async () => {
        await page.followOrders();
        await page.quitterTablePerdue(cart.tableNumber!);
      }),
  },
  moveElsewhere: elsewhere('the table moves, or joins another one', moveTable),
  splitElsewhere: elsewhere('a dish moves to another table', async (at, { id, table, lignes }) => {
    // Marks the guest before the transfer, while the order still has the lines that identify them.
    at.guestOf({ lignes }).hasMoved = true;
    const { TicketLoadingService } = at.page;
    const [selectedItem] = TicketLoadingService.convertTicketLinesToCartItems({ id });
    await TicketLoadingService.transferPendingTicketItemToTable({
      sourceTableNumber: table,
      destinationTableNumber: ++at.lastTable,
      selectedItem,
    });
  }),
  sellElsewhere: elsewhere('the order is paid, or half of it', ({ page }, { id }, isHalf) =>
    page.sellElsewhere(id, isHalf ? 0.5 : 1),
  ),
  changeCashier: {
    words: 'another cashier logs in',
    often: 1,
    can: (at) => isAtCart(at) && !at.page.hasDoubtfulPayment(),
    async act({ page }) {
      // Ann and Bob take turns; if nobody is logged in, Ann comes.
      const id = page.AuthService.getCurrentUser()?.id === 'Ann' ? 'Bob' : 'Ann';
      await page.AuthService.logout();
      await page.AuthService.login(page.UserService.getUserById(id)!);
    },
  },
  closeDrawer: {
    words: 'the drawer is closed, or opened',
    often: 1,
    can: isAtCart,
    act: ({ page: { CashSessionService } }) =>
      CashSessionService.getSessionOuverte()
        ? CashSessionService.fermerSession({ comptages: {} })
        : CashSessionService.ouvrirSession({ fondsParDevise: {} }),
  },
  closeDay: {
    words: "the terminal's day is closed",
    often: 1,
    can: isAtCart,
    async act(at) {
      let isOver = false;
      // Not awaited, because the closing may wait for a clock that moves only when `pass` moves
      // it. The loop below therefore steps on by a second until it is over.
      void at.page.TpeBalanceService.runBalanceAndPersistAndPrint().then(() => {
        isOver = true;
      });
      while (!isOver) await at.pass(1000);
    },
  },
  reload: { words: 'the page is reloaded', often: 1, can: () => true, act: (at) => at.open() },
  wait: {
    words: 'some time passes',
    can: () => true,
    async act(at, long) {
      await at.pass(long ? 45_000 : 8000);
      // Only after the long wait, with a free terminal that reports later what became of a
      // payment, must no question be left.
      if (long && at.isPadFree && at.reader.tellsLater)
        expect(at.shown?.doubt ?? null, 'the cashier is asked what the terminal could tell').toBeNull();
    },
  },
  guestPays: guest('the guest pays', 'paid'),
  guestRefuses: guest('the guest takes the card back', 'refused', 1),
  loseAnswer: guest('the guest pays, and the line breaks', 'answer lost'),
  loseRequest: guest('the line breaks, and nothing is charged', 'request lost'),
  staySilent: guest('the guest pays, and the terminal says nothing', 'silence'),
  padLeaves: {
    words: 'the terminal goes off the network',
    often: 3,
    can: ({ isPadHere, reader }) => isPadHere && reader.leave !== undefined,
    async act(at) {
      // The flag falls before the terminal leaves and rises only after it is back, so it does not
      // promise a terminal that is still on its way.
      at.isPadHere = false;
      await at.reader.leave!();
    },
  },
  padComesBack: {
    words: 'the terminal is back',
    can: ({ isPadHere }) => !isPadHere,
    async act(at) {
      // Relies on each reader that has `leave` having `comeBack` too, which the type does not
      // enforce.
      await at.reader.comeBack!();
      at.isPadHere = true;
    },
  },
  takeSpare: {
    words: 'another terminal takes its place',
    // `isPadHere` stays false with the spare in use, so the first terminal can still come back.
    can: ({ isPadHere, reader }) => !isPadHere && reader.takeSpare !== undefined,
    act: ({ reader }) => reader.takeSpare!(),
  },
};

/** The names of what can be done now, as often as it happens. */
export const offered = (at: CardEvening): string[] =>
  Object.entries(acts).flatMap(([name, { can, often = 4 }]) => (can(at) ? Array(often).fill(name) : []));
