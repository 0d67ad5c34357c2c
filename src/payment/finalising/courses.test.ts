/*
 * Checks which slips reach the kitchen's printer, and what somebody has to tell the kitchen in
 * person, while orders are saved, called, moved, split, paid and deleted. The tests drive the real
 * cart and services against a fresh register and a test kitchen. Reading the slips also uses them
 * up, so a bare `await slips()` clears the ground for the next expectation. The cart is shared
 * state: saving an order leaves it empty for the next one, while after a payment forgetSale has to
 * do that.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { copyFields } from '../../data/copyFields';
import { RealmService } from '../../data/RealmService';
import { reopenSale } from '../../journal/actions/reopenSale';
import { MultiCaisseEventApplier } from '../../mesh/MultiCaisseEventApplier';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { localPrints } from '../../mesh/relay/localPrints';
import { printLists } from '../../mesh/relay/printLists';
import '../../printing/printForOthers';
import { type KitchenNotice, onKitchenNotice } from '../../printing/kitchenNotices';
import { PrintRelayService } from '../../printing/PrintRelayService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { slipOutbox } from '../../printing/slips/slipOutbox';
import { slipQueue } from '../../printing/slips/slipQueue';
import { NotReachedError } from '../../printing/transports/NotReachedError';
import { addArticle } from '../../testing/addArticle';
import { addStation } from '../../testing/addStation';
import { expectConsole } from '../../testing/expectConsole';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { startKitchen } from '../../testing/startKitchen';
import { writeSettings } from '../../testing/writeSettings';
import { supprimerCommande } from '../../ticket_panel/line/supprimerCommande';
import { serializeTicket } from '../../tickets/serializeTicket';
import { TicketService } from '../../tickets/TicketService';
import { saveChangedCart } from '../moves/saveChangedCart';
import { SeparationNoteService } from '../SeparationNoteService';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { TicketLoadingService } from '../TicketLoadingService';

/**
 * The function itself, not its result: each `cart()` reads the cart as it is at that moment.
 */
const cart = ticketStore.getSnapshot;

let register: TestRegister;
let cuisine: Awaited<ReturnType<typeof startKitchen>>;
const slips = () => cuisine.slips();
/**
 * Without an implementation of its own the spy lets the sending through; only whileOff makes it
 * fail.
 */
const prints = vi.spyOn(PrintRelayService, '_sendOnce');
beforeEach(async () => {
  // Declared further down, which is fine as this runs only once the whole module has been
  // evaluated.
  toTell = [];
  register = await freshRegister();
  forgetSale();
  writeSettings({ auto_print_ticket: 'false' });
  cuisine = await startKitchen();
  for (const id of ['soupe', 'steak', 'glace']) addArticle(id, 9, 'fixe', 'cuisine');
  // A move also announces itself to the kitchen. With both notices stubbed, the slips hold only
  // dishes and calls, and a test can look at what the notices were given.
  vi.spyOn(ProductionPrintService, 'printTableTransferNotice').mockResolvedValue();
  vi.spyOn(ProductionPrintService, 'printItemTransferNotice').mockResolvedValue();
});
afterEach(async () => {
  await register.close();
  await cuisine.stop();
});

/**
 * The id doubles as the name, so 'soupe' comes out as SOUPE on a slip. At a table, `niveau` 0 is
 * made at once, while 1 and 2 are courses that wait to be called.
 */
function add(id: string, niveau: number, quantity = 1): void {
  const article = { id, nom: id, prix: 9 };
  ticketStore.dispatch({
    type: 'ADD_ITEM',
    payload: { article, quantity, tauxTva: 8.1, niveauSuiteDefaut: niveau },
  });
}
const move = (id: string, niveau: number) =>
  ticketActions.changeItemSuite({
    itemId: cart().items.find(({ article }) => article.id === id)!.itemId,
    niveau,
  });
const open = (table: string) => TicketLoadingService.loadPendingTicketForTable(table);
/**
 * Leaves `caisseId` out, so this is a payment; the test that counts `bons` passes 0 to store an
 * order that is paid later.
 */
const pay = () => TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [] });
const call = ProductionPrintService.printSuiteCall;
/** One guest pays one of the dishes on the first line. */
async function payOne(id: string): Promise<void> {
  const [line] = SeparationNoteService.getRemainder(id).items;
  // Quantity and total have to change together: of a line of 3 for 27, one piece for 9 is paid, as
  // `add` prices every dish at 9.
  const part = SeparationNoteService.preparePart(id, [{ ...line!, quantity: 1, total: 9 }]);
  await part.encaisser({ paiements: [], renduMonnaie: 0, note: null });
}

/** What somebody has to go and tell the kitchen. */
let toTell: KitchenNotice[];
// Subscribed once for all tests. The callback looks `toTell` up at each notice and so fills the
// array that beforeEach has just put there.
onKitchenNotice((notice) => toTell.push(notice));

test.each([0, 1])('a dish that waited and moves to course %s is made, as 1 was called', async (niveau) => {
  add('soupe', 1);
  add('steak', 2);
  const id = await saveOrder('1');
  expect(await slips()).toEqual(['* A SUIVRE 1 *, 1x SOUPE, * A SUIVRE 2 *, 1x STEAK']);
  await call(id, 1);
  expect(await slips()).toEqual(['!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x SOUPE']);
  open('1');
  // Course 0 doesn't wait and course 1 has been called already, so either move means that steak,
  // announced for course 2, has to be made now. Both give the same slip.
  move('steak', niveau);
  await saveOrder('1');
  expect(await slips()).toEqual(['!!! MODIFICATION !!!, * EN DIRECT *, 1x STEAK']);
  open('1');
  // Saving without a change sends nothing: the slip above has been recorded with the order.
  await saveOrder('1');
  expect(await slips()).toEqual([]);
  await moveDish('1', '2');
  // Table 2 had no order before. The one that the move creates has to know that course 1 was
  // called, or the dish would count as waiting again.
  expect(open('2')!.suitesAppelees).toContain('{"1":');
});

type Tables = { sourceTableNumber: string; destinationTableNumber: string; mergeIfDestinationOccupied: true };

test.each<[string, (tables: Tables, id: string) => Promise<unknown>]>([
  ['a table', (tables) => TicketLoadingService.transferPendingTicketToTable(tables)],
  [
    'a dish',
    (tables) =>
      TicketLoadingService.transferPendingTicketItemToTable({ ...tables, selectedItem: cart().items[0] }),
  ],
  [
    'a cart',
    (_, id) => {
      // The cart is table 2's order, opened before the payment. It takes in the order of table 1
      // and is then saved there.
      TicketLoadingService.mergeCartWithPendingTicket(id);
      return saveOrder('1');
    },
  ],
])('%s that joins an order whose course was called is made, with what was paid', async (_what, join) => {
  add('soupe', 1);
  const id = await saveOrder('1');
  await call(id, 1);
  add('glace', 1, 2);
  const joining = await saveOrder('2');
  await slips();
  open('2');
  // One glace of two is paid before the orders join, yet the slip below asks for 2: a piece that
  // is paid but was never called still has to be made.
  await payOne(joining);
  const tables = { sourceTableNumber: '2', destinationTableNumber: '1' };
  await join({ ...tables, mergeIfDestinationOccupied: true }, id);
  expect(await slips()).toEqual(['!!! MODIFICATION !!!, * EN DIRECT *, 2x GLACE']);
  open('1');
  await saveOrder('1');
  expect(await slips()).toEqual([]);
});

test('paying calls nothing, and what was never sent is made at once', async () => {
  add('soupe', 0);
  add('glace', 1);
  await saveOrder('1');
  await slips();
  open('1');
  move('glace', 0);
  add('steak', 2);
  await pay();
  // The kitchen knows glace as a dish that waits, and paying doesn't send its move to 0. Steak has
  // never been on a slip, so it is made now, without a heading for its course 2.
  expect(await slips()).toEqual(['1x STEAK']);
});

test('a sale that is opened again can still have its courses called', async () => {
  add('soupe', 0);
  add('glace', 1);
  await saveOrder('1');
  open('1');
  const sale = await pay();
  forgetSale();
  await slips();
  await reopenSale(sale.id);
  const id = await saveOrder('1');
  expect(await slips()).toEqual([]);
  // The call goes to the order that was just saved, not to the id of the sale. It names glace
  // alone, since soupe was on course 0 and went out with the first slip.
  await call(id, 1);
  expect(await slips()).toEqual(['!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x GLACE']);
});

test('a call names what was paid meanwhile, and nothing twice, where it was announced', async () => {
  add('steak', 1, 3);
  const id = await saveOrder('1');
  addStation('bar');
  const realm = RealmService.getRealm();
  realm.write(() => {
    // From here on the category belongs to another station. The call must still come out in the
    // kitchen, because that is where the steaks were announced.
    realm.find('Famille', 'cuisine')!.centresProduction = ['bar'];
  });
  open('1');
  await slips();
  await payOne(id);
  expect(await slips()).toEqual([]);
  // Two steaks are left on the order and one has been paid, so the call names 3. The second call
  // of the same course finds nothing more to ask for.
  await call(id, 1);
  expect(await slips()).toEqual(['!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 3x STEAK']);
  await ProductionPrintService.printSuiteCall(id, 1);
  expect(await slips()).toEqual([]);
});

test.each(['its table', 'all that was left there'])(
  'whoever is yet to make what was paid hears that %s has moved',
  async (what) => {
    add('soupe', 1);
    add('steak', 2);
    // Pays the only soupe, so steak is all that is left on the order. Moving that one dish then
    // empties the table.
    await payOne(await saveOrder('1'));
    await slips();
    const tables = { sourceTableNumber: '1', destinationTableNumber: '2' };
    if (what === 'its table') await TicketLoadingService.transferPendingTicketToTable(tables);
    else await moveDish('1', '2');
    const { printTableTransferNotice, printItemTransferNotice } = ProductionPrintService;
    // Steak is what moves, and soupe is paid but still uncalled. The notice has to list both, in
    // this order, or the kitchen would take soupe to the old table.
    expect(
      what === 'its table' ? printTableTransferNotice : printItemTransferNotice,
    ).toHaveBeenLastCalledWith(
      expect.objectContaining({
        items: ['steak', 'soupe'].map((id) =>
          expect.objectContaining({ article: expect.objectContaining({ nom: id }), centres: ['cuisine'] }),
        ),
      }),
    );
  },
);

test('a dish that was made without a table isn’t called at one', async () => {
  add('soupe', 1);
  const id = await saveOrder(null);
  expect(await slips()).toEqual(['1x SOUPE']);
  TicketLoadingService.loadPendingTicketWithoutTable(id);
  add('steak', 1);
  await saveOrder('1');
  expect(await slips()).toEqual(['* A SUIVRE 1 *, 1x STEAK']);
  // Both dishes are on course 1 of the same order by now, but soupe was made at once while there
  // was no table. The call may only name steak.
  await call(id, 1);
  expect(await slips()).toEqual(['!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x STEAK']);
});

/** What comes out of the kitchen's printer that was off meanwhile. */
async function whileOff(evening: () => Promise<unknown>): Promise<string[]> {
  expectConsole("Bon en attente de l'imprimante cuisine");
  // Only the timeouts are faked. The interval below stays real and moves them on by 200 ms every
  // 10 ms, so the waits between attempts pass about twenty times as fast.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const clock = setInterval(() => vi.advanceTimersByTime(200), 10);
  prints.mockRejectedValue(new NotReachedError('off'));
  await evening();
  prints.mockReset();
  prints.mockClear();
  // The interval has to keep running until the queue is empty, because the next attempts hang on
  // the faked timeouts. Reading the slips before that would miss some.
  await vi.waitFor(() => expect(slipQueue.waiting).toEqual([]));
  clearInterval(clock);
  vi.useRealTimers();
  return slips();
}

/** One of the dishes on the first line of a table's order. */
async function moveDish(sourceTableNumber: string, destinationTableNumber: string): Promise<void> {
  open(sourceTableNumber);
  const tables = { sourceTableNumber, destinationTableNumber };
  await TicketLoadingService.transferPendingTicketItemToTable({ ...tables, selectedItem: cart().items[0] });
  // The order opened for the move would otherwise stay in the cart and mix with the dishes that a
  // test adds next.
  forgetSale();
}

test('what was taken off while the printer was off isn’t made; what was paid or has moved is', async () => {
  const printed = await whileOff(async () => {
    add('soupe', 0, 2);
    await saveOrder('1');
    // Makes sure that the slip has reached the printer's queue, so that the change below has to
    // alter a slip that waits there.
    await vi.waitFor(() => expect(slipQueue.waiting).toHaveLength(1));
    open('1');
    ticketActions.updateQuantity('soupe', 1, 8.1);
    await saveOrder('1');
    open('1');
    // Back from 1 to 2 asks for one more piece. When the last change takes one off again, 1x soupe
    // must be left in all.
    ticketActions.updateQuantity('soupe', 2, 8.1);
    await saveOrder('1');
    add('steak', 0, 2);
    // Deleting the order takes its slip out of the queue: none of these two steaks shows up below.
    await TicketService.deleteTicket(await saveOrder('2'));
    add('glace', 0, 2);
    await saveOrder('3');
    open('3');
    await pay();
    forgetSale();
    add('steak', 0, 3);
    await saveOrder('4');
    // One of three steaks goes to table 5 and is deleted there, so the slip written for table 4
    // must come down to 3 - 1 = 2.
    await moveDish('4', '5');
    open('5');
    ticketActions.updateQuantity('steak', 0, 8.1);
    await TicketService.deleteTicket(cart().currentPendingTicketId!);
    open('1');
    ticketActions.updateQuantity('soupe', 1, 8.1);
    await saveOrder('1');
    // All that was taken off could still be taken off a waiting slip, so nobody has to go to the
    // kitchen.
    expect(toTell).toEqual([]);
    expect(slipQueue.waiting.map(({ contexte }) => contexte.plats.join())).toEqual([
      '1x soupe',
      '2x glace',
      '2x steak',
    ]);
  });
  expect(printed).toEqual(['1x SOUPE', '2x GLACE', '2x STEAK']);
});

test('a dish that is taken off leaves the slips of those beside it alone', async () => {
  add('soupe', 0, 2);
  await saveOrder('4');
  add('steak', 1, 3);
  const id = await saveOrder('1');
  open('1');
  ticketActions.updateQuantity('steak', 2, 8.1);
  await saveOrder('1');
  await slips();
  const printed = await whileOff(async () => {
    await call(id, 1);
    await moveDish('4', '5');
    open('4');
    ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: 'SANS SEL' });
    await saveOrder('4');
    open('5');
    // Takes off the soupe that went to table 5. The slip that waits is about the one still at
    // table 4, and must keep its 1x.
    await TicketService.deleteTicket(cart().currentPendingTicketId!);
    open('1');
    // Nothing has changed here, so the call for 2x STEAK must wait on untouched.
    await saveOrder('1');
  });
  expect(printed).toEqual([
    '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 2x STEAK',
    '!!! MODIFICATION !!!, 1x SOUPE, * SANS SEL',
  ]);
});

test('a dish whose slip is lost is made for the table that it has moved to, though the other one has paid', async () => {
  expectConsole("Bon pour l'imprimante cuisine abandonné");
  const printed = await whileOff(async () => {
    add('soupe', 0, 2);
    await saveOrder('4');
    await moveDish('4', '5');
    open('4');
    await pay();
    forgetSale();
    // Half an hour later the queue gives the slip up instead of trying on, which empties it
    // although the printer is still off.
    const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 30 * 60_000);
    await vi.waitFor(() => expect(slipQueue.waiting).toEqual([]));
    later.mockRestore();
  });
  expect(printed).toEqual([]);
  open('5');
  // The lost slip no longer counts as sent, so saving table 5 asks for its dish again. It asks for
  // 1, not 2: the other piece was paid at table 4.
  await saveOrder('5');
  expect(await slips()).toEqual(['1x SOUPE']);
});

test.each(['with its printer’s', 'with its order'])(
  'a dish that was taken off right before a power cut isn’t made after it; its slip was kept %s',
  async (place) => {
    const QUEUE = '@quillora_production_print_queue';
    const kept: object[] = [];
    // Copies each slip as it is stored with the order, since the record is deleted once the slip
    // has been handed on.
    const end = RealmService.getRealm()
      .all('BonProduction')
      .listen(({ inserted }) => kept.push(...inserted.map((slip) => copyFields('BonProduction', slip))));
    const printed = await whileOff(async () => {
      add('soupe', 0, 2);
      await saveOrder('1');
      end();
      await vi.waitFor(() => expect(slipQueue.waiting).toHaveLength(1));
      const before = await printLists.read(QUEUE);
      open('1');
      ticketActions.updateQuantity('soupe', 1, 8.1);
      await saveOrder('1');
      const isWithOrder = place === 'with its order';
      // Puts back what the disk held before the change: the slip for 2, either in the printer's
      // queue or, with that queue empty, beside the order. After the restart it must still shrink
      // to 1.
      await printLists.write(QUEUE, isWithOrder ? [] : before);
      const realm = RealmService.getRealm();
      if (isWithOrder) realm.write(() => realm.create('BonProduction', { ...kept[0], id: 'kept' } as never));
      await register.restart();
      await slipQueue.restore();
      await slipOutbox.send();
    });
    expect(printed).toEqual(['1x SOUPE']);
  },
);

test('a slip that a power cut kept from its printer’s queue isn’t printed the next morning: somebody is told', async () => {
  expectConsole("Bon pour l'imprimante cuisine abandonné");
  const realm = RealmService.getRealm();
  const slip = { imprimanteId: 'cuisine', imprimante: 'cuisine', content: '1x SOUPE', copies: 1 };
  const contenu = JSON.stringify({ ...slip, contexte: { table: '1', numero: null, plats: ['1x soupe'] } });
  // Twelve hours old: too late to be cooked, so the slip has to end among the lost ones, with its
  // table and dishes for whoever is told.
  const dateCreation = new Date(Date.now() - 12 * 60 * 60_000);
  realm.write(() => realm.create('BonProduction', { id: 'evening', contenu, dateCreation }));
  await slipOutbox.send();
  expect(await slips()).toEqual([]);
  expect(slipQueue.takeLost().at(-1)).toMatchObject({ contexte: { table: '1', plats: ['1x soupe'] } });
});

test('a slip is printed once, also when the disk refuses to forget it', async () => {
  expectConsole('Bons transmis, mais encore en attente');
  const realm = RealmService.getRealm();
  const end = realm.all('BonProduction').listen(({ inserted }) => {
    if (inserted.length === 0) return;
    end();
    // The slip has just been stored, so the next write is the one that would delete it. Only that
    // one fails, as the listener has ended and the mock works once.
    vi.spyOn(realm, 'write').mockImplementationOnce(() => {
      throw new Error('The disk is full');
    });
  });
  add('soupe', 0);
  await saveOrder('1');
  expect(await slips()).toEqual(['1x SOUPE']);
  add('steak', 0);
  await saveOrder('2');
  expect(await slips()).toEqual(['1x STEAK']);
  // The second order clears both records, and the first slip isn't printed again on the way.
  expect(realm.all('BonProduction').count()).toBe(0);
});

test('what was taken off leaves the slips that wait for another register, too', async () => {
  MultiCaisseSyncService.enabled = true;
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.createOrUpdate('Imprimante', { id: 'cuisine', ownerDeviceId: 'THEIRS22' });
    // Each piece has a slip of its own.
    const pieces = { unArticleParBon: true, neParCumulerArticles: true };
    realm.createOrUpdate('CentreProduction', { id: 'cuisine', ...pieces });
  });
  const request = vi.spyOn(MultiCaisseSyncService, 'sendPrintRequest');
  request.mockReturnValue({ correlationId: 1, sent: false });
  // Taken once, so that `jobs()` gives the same times whenever it is called. Each request is 1 ms
  // younger than the one before it, which makes its age its index.
  const creeLe = Date.now();
  const jobs = () =>
    request.mock.calls.map(([{ kind, contexte, ...message }], at) => ({
      ...{
        jobId: String(at),
        targetDeviceId: 'THEIRS22',
        kind,
        creeLe: creeLe + at,
        contexte: contexte ?? null,
      },
      message: { type: 'PRINT_JOB' as const, ...message },
    }));
  const waiting = () =>
    localPrints.renew(jobs()).map(({ message }) => /\dx [A-Z]+/.exec(String(message.content))?.[0]);
  add('soupe', 0, 3);
  await saveOrder('1');
  add('glace', 0);
  await saveOrder('2');
  await TicketFinalizationService.attendreImpressions();
  expect(waiting()).toEqual(['1x SOUPE', '1x SOUPE', '1x SOUPE', '1x GLACE']);
  open('1');
  ticketActions.updateQuantity('soupe', 2, 8.1);
  await saveOrder('1');
  open('2');
  await TicketService.deleteTicket(cart().currentPendingTicketId!);
  expect(waiting()).toEqual(['1x SOUPE', '1x SOUPE']);

  // Whoever changes a dish still wants it.
  open('1');
  ticketActions.setItemNote({ itemId: cart().items[0]!.itemId, note: 'SANS SEL' });
  await saveOrder('1');
  await TicketFinalizationService.attendreImpressions();
  const all = jobs();
  // Requests 0 to 2 are the first soupes, 3 is glace, and 4 and 5 are the two soupes with the
  // note. The new slips renew the older ones of the same dish, so all soupes count from 5 and
  // glace stays at 3.
  expect(all.map((job) => localPrints.wantedSince(job, all) - creeLe)).toEqual([5, 5, 5, 3, 5, 5]);
  MultiCaisseSyncService.enabled = false;
  request.mockRestore();
});

test.each<[string, () => Promise<unknown>]>([
  ['the order is sent', () => saveOrder('1')],
  ['the bill is paid', pay],
  ['dishes or the table move', saveChangedCart],
  ['the bill is split', SeparationNoteService.ensurePendingSource],
])('a dish that is taken off right before %s isn’t made in vain', async (_what, goOn) => {
  add('soupe', 0, 2);
  add('glace', 1);
  await saveOrder('1');
  await slips();
  open('1');
  ticketActions.updateQuantity('soupe', 1, 8.1);
  move('glace', 2);
  // Changing the cart tells nobody yet. The notice comes with the step that follows, and names
  // only soupe: glace was merely waiting, so its move to course 2 takes nothing off.
  expect(toTell).toEqual([]);
  await goOn();
  expect(toTell).toEqual([{ why: 'takenOff', what: ['1x SOUPE'], order: 'Table 1' }]);
});

test.each([
  ['comment', 'Conti, 21:30', 'Conti, 21:30'],
  ['number on the kitchen’s slip', null, 'Ticket 00-0001'],
])('of an order without a table, somebody tells the kitchen the %s', async (_, note, order) => {
  // Without a table the notice needs another name for the order: its comment or, where that is
  // null, the ticket number.
  add('soupe', 0, 2);
  ticketActions.setNote(note);
  const id = await saveOrder(null);
  await slips();
  TicketLoadingService.loadPendingTicketWithoutTable(id);
  ticketActions.updateQuantity('soupe', 1, 8.1);
  await pay();
  expect(toTell).toEqual([{ why: 'takenOff', what: ['1x SOUPE'], order }]);
});

test('whoever sends an order learns whether a slip was made', async () => {
  const save = () => TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [], caisseId: 0 });
  ticketActions.setTable('1');
  add('soupe', 0, 2);
  expect(await save()).toMatchObject({ bons: 1 });
  await slips();
  forgetSale();
  // Has no prep station, so the order is stored without a slip.
  addArticle('eau', 4);
  add('eau', 0);
  expect(await save()).toMatchObject({ bons: 0 });
});

test('of two dishes that wait, one is paid and the other deleted with its table: the kitchen is asked for the first', async () => {
  add('steak', 1, 2);
  const id = await saveOrder('1');
  await slips();
  open('1');
  await payOne(id);
  await supprimerCommande();
  // The unpaid steak went with the order and is no longer wanted. The paid one is still owed to
  // the guest, but with the order gone nobody can call its course any more.
  expect(toTell).toEqual([
    { why: 'takenOff', what: ['1x STEAK'], order: 'Table 1' },
    { why: 'neverCalled', what: ['1x STEAK'], order: 'Table 1' },
  ]);
});

test('a dish that is moved to a later course waits there, and its call names it', async () => {
  add('soupe', 0);
  add('steak', 0);
  const id = await saveOrder('1');
  await slips();
  open('1');
  move('steak', 1);
  await saveOrder('1');
  expect(await slips()).toEqual(['!!! MODIFICATION !!!, * A SUIVRE 1 *, 1x STEAK']);
  await call(id, 1);
  expect(await slips()).toEqual(['!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x STEAK']);
});

test('a dish that came from another register is made, though its category and prep station aren’t here yet', async () => {
  add('soupe', 0);
  const id = await saveOrder('1');
  await slips();
  // The round trip through JSON leaves plain data, as if it had come from another register, and
  // independent of the records deleted below.
  const told = JSON.parse(JSON.stringify(serializeTicket(id)));
  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.deleteAll('LigneTicket', 'Ticket', 'SuiviTicket', 'Article', 'Famille', 'CentreProduction');
    MultiCaisseEventApplier.applyEvent(realm, 'TICKET_UPDATED', told, {});
  });
  open('1');
  ticketActions.updateQuantity('soupe', 3, 8.1);
  await saveOrder('1');
  // The order arrived with one soupe already sent, so 3 - 1 = 2 are asked for, even though the
  // article, its category and its station were deleted here.
  expect(await slips()).toEqual(['2x SOUPE']);
});
