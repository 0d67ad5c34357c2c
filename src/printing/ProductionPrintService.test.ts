/*
 * Checks what the kitchen and the bar read on paper, from a stored order to the bytes that arrive
 * at fake network printers. Most tests store the order with `order`, which also prints what is
 * new, then compare the slips with `expectTold` and the quantities that count as told with `sent`.
 * Printers that are off, power cuts and lost devices are played through to see that a dish is
 * neither forgotten nor told twice. Register, printers and order are made anew for each test, but
 * services such as `slipQueue` are shared, so the clean-up resets the mocks, the timers and the
 * switches that tests change.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { SuiteService } from '../cart/courses/SuiteService';
import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import type { CentreProduction } from '../data/records';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { readPrint } from '../testing/readPrint';
import { readSlip } from '../testing/readSlip';
import { writeSettings } from '../testing/writeSettings';
import { ligneEnPanier } from '../tickets/orders/ligneEnPanier';
import { readSent } from '../tickets/sent/sentQuantities';
import { slipsUnderWay } from '../tickets/sent/slipsUnderWay';
import { TicketService } from '../tickets/TicketService';
import { PrintRelayService } from './PrintRelayService';
import { PrintService } from './PrintService';
import { ProductionPrintService } from './ProductionPrintService';
import type { ProductionItem } from './slips/ProductionItem';
import { slipQueue } from './slips/slipQueue';

// Named once for the whole file, as many tests turn the bar off or lose a slip. Messages that
// belong to a single test are named inside it.
expectConsole(
  "Bon en attente de l'imprimante bar",
  "Bon pour l'imprimante bar abandonné",
  "Bon pour l'imprimante cuisine abandonné",
);

const { printProductionTickets, printSuiteCall } = ProductionPrintService;
const { printTableTransferNotice, printItemTransferNotice } = ProductionPrintService;

type Printer = Awaited<ReturnType<typeof startNetworkPrinter>>;

let register: TestRegister;
let cuisine: Printer;
let bar: Printer;
let ticketId: string;
/**
 * Set by `hurry` alone, and kept here so that `afterEach` can stop it, also when a test fails.
 */
let clock: ReturnType<typeof setInterval> | undefined;
beforeEach(async () => {
  // Months count from 0, so this is 12 March 2025, 10:05, as the slips below print it. Just `Date`
  // is faked: timeouts stay real unless a test calls `hurry`.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 12, 10, 5) });
  register = await freshRegister();
  [cuisine, bar] = await Promise.all([startNetworkPrinter(), startNetworkPrinter()]);
  // The service outlives the register of a test, so what it has cached about earlier tickets is
  // dropped before the first order is saved.
  TicketService._lastTicketDateCache = null;
  // The name serves as the id too, by which stations and tests find the printer. With 24
  // characters to a line, the rules in the snapshots are 24 signs long.
  addPrinter('cuisine', cuisine, { largeurCaracteres: 24 });
  addPrinter('bar', bar, { largeurCaracteres: 24 });
  station('cuisine');
  station('bar');
  article('burger', ['cuisine']);
  article('frites', ['cuisine']);
  article('biere', ['bar']);
  // The one dish that two stations make. Tests use it to see what happens when one of them has its
  // slip and the other hasn't.
  article('menu', ['cuisine', 'bar']);
  ticketId = await TicketService.saveTicket({ codecaisse: 0, table: '12', caissier: 'Anne' });
});
afterEach(async () => {
  // Has to come before the real timers are back, since the interval moves fake ones.
  clearInterval(clock);
  vi.useRealTimers();
  vi.restoreAllMocks();
  MultiCaisseSyncService.enabled = false;
  await register.close();
  await Promise.all([cuisine.stop(), bar.stop()]);
});

/**
 * Asked for at each use and not kept, because some tests restart the register or lose its device
 * halfway.
 */
const realm = () => RealmService.getRealm();

/** A station that wants as little on its slips as can be. */
function station(id: string, values: Partial<CentreProduction> = {}): void {
  // Calling this again for the same id overwrites the station: whatever isn't in `values` goes
  // back to the defaults here, the printer of the same name included.
  const now = new Date();
  const no = { imprimerQuantitesSousArticles: false, imprimerNomCentre: false, imprimerDateHeure: false };
  const plain = { ...no, imprimerNomVendeur: false, imprimerSeparateurPlats: false };
  realm().write(() =>
    realm().createOrUpdate('CentreProduction', {
      id,
      libelle: id,
      imprimanteId: id,
      espacementEntete: 0,
      unArticleParBon: false,
      neParCumulerArticles: false,
      nombreTickets: 1,
      actif: true,
      dateCreation: now,
      dateModification: now,
      ...plain,
      ...values,
    }),
  );
}

/**
 * Each dish gets a category of its own, with the same id. A test can thus send one dish to another
 * station without touching the others.
 */
function article(id: string, centresProduction: readonly string[], libelleProduction?: string): void {
  realm().write(() =>
    realm().create('Article', {
      id,
      libelle: id,
      prix: 1,
      prixType: 'fixe',
      typeArticle: 'article',
      actif: true,
      dateCreation: new Date(),
      libelleProduction,
      famille: realm().create('Famille', { id, libelle: id, centresProduction }),
    }),
  );
}

const dish = (id: string, quantity = 1, more: Partial<ProductionItem> = {}): ProductionItem => ({
  article: { id, nom: id },
  quantity,
  ...more,
});

/** Stores the order with these dishes, and tells the kitchen what it doesn't know. */
async function order(...items: readonly ProductionItem[]): Promise<void> {
  // The items are the whole order, not an addition to it. The lines get new ids at each call, so
  // what was told before can't be recognised by the id of a line.
  const lignes = items.map(
    ({ article: { sousArticles, ...sold }, quantity, niveauSuite, commentaire }, at) => ({
      ...{
        id: `${ticketId}-${at}-${generateUUID()}`,
        article: sold,
        quantite: quantity,
        niveauSuite,
        commentaire,
      },
      sousArticles: sousArticles?.map(({ libelle, quantite }) => ({ libelle, quantite })),
    }),
  );
  // Saved first, because printing is handed nothing but the id.
  await TicketService.saveTicket({ id: ticketId, lignes });
  await printProductionTickets({ id: ticketId });
}
const sent = () => readSent(TicketService.getTicketById(ticketId)!.quantitesImprimees);

/** Waits for the slips of a printer, each told by its dishes and notes; what comes too late counts for the next ones. */
async function expectTold({ jobs }: Printer, ...slips: readonly string[]): Promise<void> {
  // The whole list is compared, so a slip too many fails as well. Without any slips this passes at
  // once if nothing has come yet; a late one then shows up in the next call for that printer.
  await vi.waitFor(() => expect(jobs.map(readSlip)).toEqual(slips));
  // Empties the printer's own array, to which it goes on adding.
  jobs.length = 0;
}

test('the kitchen hears of each dish once, whatever is added, taken off or noted', async () => {
  const plain = (quantity: number) => dish('burger', quantity);
  const noted = (commentaire: string) => dish('burger', 1, { commentaire });
  await order(plain(1));
  await expectTold(cuisine, '1x BURGER');
  // One plain burger is known already, so just the one with the note is printed.
  await order(plain(1), noted('Sans oignon'));
  await expectTold(cuisine, '1x BURGER, * SANS OIGNON');
  await order(plain(2), noted('Sans oignon'));
  await expectTold(cuisine, '1x BURGER');
  await order(plain(2), noted('Sans oignon'));
  await expectTold(cuisine);
  // Two plain burgers and the one without onions count under one key: notes don't split the
  // quantity.
  expect(sent()).toEqual({ 'burger_0.0': 3 });

  // Taking a burger off lowers the count and prints nothing. Without that, the second plain burger
  // of the next order would be held for one already told.
  await order(plain(1), noted('Sans oignon'));
  expect(sent()).toEqual({ 'burger_0.0': 2 });
  // Two slips come of this: the burger whose note changed is announced as a modification, the one
  // that came back and the chips as new. The quantity 2 / 3 is printed as 0.67.
  await order(plain(2), noted('Allergie arachides'), dish('frites', 2 / 3));
  await expectTold(
    cuisine,
    '!!! MODIFICATION !!!, 1x BURGER, * ALLERGIE ARACHIDES',
    '1x BURGER, 0.67x FRITES',
  );
});

/** Lets the seconds that a printer is given pass in no time. */
function hurry(): void {
  // Goes on from the present fake time, so the date of the test doesn't jump.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.now() });
  // `setInterval` isn't among the faked functions, so it fires in real time: every 10 ms the fake
  // clock moves on 200 ms, about twenty times as fast.
  clock = setInterval(() => vi.advanceTimersByTime(200), 10);
}

test('a slip whose printer is off holds up no other, counts as told, and comes out by itself, also after a restart', async () => {
  hurry();
  const items = [dish('biere', 2), dish('menu'), dish('burger')];
  await bar.stop();
  await order(...items);
  await expectTold(cuisine, '1x MENU, 1x BURGER');
  // The beers and the bar's half of the menu aren't on paper yet, but their slip is waiting. If
  // they didn't count, the next order would print them a second time.
  expect(sent()).toEqual({ 'burger_0.0': 1, 'biere_0.0': 2, 'menu_0.0': 1 });
  const contexte = { table: '12', numero: '00-0001', plats: ['2x biere', '1x menu'] };
  await vi.waitFor(() => expect(slipQueue.waiting).toMatchObject([{ imprimante: 'bar', contexte }]));

  await register.restart();
  await slipQueue.restore();
  // Just the third beer is new to the queue, which has its earlier slip back from before the
  // restart.
  await order(...items, dish('biere'));
  // Handed the stopped printer, so that the new one takes its place and the register's record of
  // it still holds.
  bar = await startNetworkPrinter(bar);
  // The older slip comes first, and the later beer isn't merged into it.
  await expectTold(bar, '2x BIERE, 1x MENU', '1x BIERE');
  await vi.waitFor(() => expect(slipQueue.waiting).toEqual([]));
  await expectTold(cuisine);
  expect(slipQueue.takeLost()).toEqual([]);
});

test('a slip leaves its order only when it is on the disk with the others that wait for its printer', async () => {
  hurry();
  await bar.stop();
  await order(dish('biere'));
  await vi.waitFor(() => expect(slipQueue.waiting).toHaveLength(1));
  const onDisk: string[] = [];
  realm()
    .all('BonProduction')
    .listen(({ deleted }) => {
      // Reads the file at the very moment the slip is deleted from the order. If the queue were
      // written after that, a power cut in between would lose the slip from both places.
      if (deleted.length > 0) onDisk.push(readFileSync(join(register.folder, 'key-values.json'), 'utf8'));
    });
  // Two of the three beers are new, hence `2x biere` in the file.
  await order(dish('biere', 3));
  expect(onDisk).toEqual([expect.stringContaining('2x biere')]);
});

test('a slip that waited for half an hour is given up, and its station alone is told again', async () => {
  hurry();
  await bar.stop();
  await order(dish('menu'));
  await expectTold(cuisine, '1x MENU');
  vi.setSystemTime(Date.now() + 30 * 60_000);
  // The kitchen has its menu, yet the dish no longer counts as told: it does so only while neither
  // of its stations misses it.
  await vi.waitFor(() => expect(sent()).toEqual({}));
  const lost = slipQueue.takeLost();
  // The printer was never reached, so the slip surely didn't come out.
  expect(lost).toMatchObject([{ imprimante: 'bar', isUnsure: false }]);

  bar = await startNetworkPrinter(bar);
  await order(dish('menu'));
  await expectTold(bar, '1x MENU');
  // Once the bar has printed the menu, the slip that was given up isn't missed any more.
  expect(lost.filter((slip) => slipQueue.isLost(slip))).toEqual([]);
  // The count was empty, yet the kitchen gets no second menu: which stations have had the dish is
  // known apart from it.
  await expectTold(cuisine);
  expect(sent()).toEqual({ 'menu_0.0': 1 });
});

test.each<[string, string, (beer: ProductionItem) => Promise<unknown>]>([
  [
    'changed',
    '!!! MODIFICATION !!!, * A SUIVRE 1 *, 1x BIERE, * FRAPPEE',
    (beer) => order(beer, dish('menu')),
  ],
  ['called', '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x BIERE', () => printSuiteCall(ticketId, 1)],
])(
  'a dish that was %s while its slip waited keeps that slip, and isn’t told anew',
  async (_, slip, change) => {
    hurry();
    await bar.stop();
    const beer = dish('biere', 1, { niveauSuite: 1 });
    await order(beer);
    await order(beer, dish('menu'));
    // Twenty minutes pass, then the change, then ten more. The two slips have now waited for half
    // an hour, but the newer slip about the beer has waited for just ten minutes.
    vi.setSystemTime(Date.now() + 20 * 60_000);
    await change({ ...beer, commentaire: 'Frappée' });
    vi.setSystemTime(Date.now() + 10 * 60_000);
    await vi.waitFor(() => expect(sent()).toEqual({ 'biere_0.0': 1 }));
    // The menu is given up. The beer's slip stays, since a modification or a call without the slip
    // it refers to would tell the bar nothing.
    expect(slipQueue.takeLost()).toMatchObject([{ contexte: { plats: ['1x menu'] } }]);
    bar = await startNetworkPrinter(bar);
    await expectTold(bar, '* A SUIVRE 1 *, 1x BIERE', slip);
  },
);

test('after a power cut comes out by itself what surely hadn’t yet', async () => {
  // A promise that never settles plays the power cut: the job is under way and no end of it is
  // ever heard.
  const isCut = vi.fn(() => new Promise<never>(() => {}));
  const send = vi.spyOn(PrintService, 'deliver').mockImplementation(async ({ id }, _content, onReached) => {
    // The kitchen's printer is reached before the cut and may have printed, while the bar's surely
    // got nothing. That alone decides what happens after the restart.
    if (id === 'cuisine') await onReached?.();
    return isCut();
  });
  await order(dish('burger'), dish('biere'));
  // Both jobs have to be under way before the restart, or one of them would be cut before it
  // began.
  await vi.waitFor(() => expect(isCut).toHaveBeenCalledTimes(2));
  await register.restart();
  send.mockRestore();
  await slipQueue.restore();
  // The burger is handed to the operator as unsure, because printing it again could have it made
  // twice. The beer needs nobody and is printed below.
  expect(slipQueue.takeLost()).toMatchObject([{ contexte: { plats: ['1x burger'] }, isUnsure: true }]);
  await expectTold(bar, '1x BIERE');
  await expectTold(cuisine);
});

test('a dish whose slip broke off because the device went is told anew once that is back', async () => {
  expectConsole(
    'Impression pour le centre cuisine impossible',
    'Écriture de la file d impression impossible',
  );
  // The printer is reached, then the device goes, then the job fails. At that point the order
  // can't be corrected in the store.
  const send = vi.spyOn(PrintService, 'deliver').mockImplementation(async (_printer, _content, onReached) => {
    await onReached?.();
    await register.loseDevice();
    throw new Error('The device is gone');
  });
  await order(dish('burger'));
  await vi.waitFor(() => expect(slipQueue.takeLost()).toMatchObject([{ imprimante: 'cuisine' }]));
  send.mockRestore();
  await RealmService.init();
  // The burger still counted as told when the device went. With the store back, that is taken
  // back, and only then does printing again bring a slip.
  await vi.waitFor(() => expect(sent()).toEqual({}));
  await printProductionTickets({ id: ticketId });
  await expectTold(cuisine, '1x BURGER');
});

/** The printer takes the bytes, but its end isn't known. */
function failAt(id: string) {
  // Taken before the spy is set, as the mock would otherwise call itself.
  const send = PrintRelayService._sendOnce;
  return vi
    .spyOn(PrintRelayService, '_sendOnce')
    .mockImplementation(async (printer, ...job) => printer.id !== id && send(printer, ...job));
}

/** Returns the order that the dish is on now. */
async function moveOne(): Promise<string> {
  // The notice of the move is silenced, so that the bar and the kitchen get nothing but the slips
  // the tests count.
  vi.spyOn(ProductionPrintService, 'printItemTransferNotice').mockResolvedValue();
  // Takes one piece of the first line to table 13: of two beers, one stays on table 12.
  const moved = await TicketLoadingService.transferPendingTicketItemToTable({
    sourceTableNumber: '12',
    destinationTableNumber: '13',
    selectedItem: ligneEnPanier(TicketService.getTicketById(ticketId)!.lignes[0]!),
    mergeIfDestinationOccupied: true,
  });
  return moved.success ? moved.destinationTicketId : '';
}

test('a dish that moves while one of its printers fails is told the other one only once', async () => {
  expectConsole('Impression pour le centre bar impossible');
  const failing = failAt('bar');
  await order(dish('menu'));
  await expectTold(cuisine, '1x MENU');
  // The kitchen has printed and the bar hasn't, so the menu as a whole isn't told.
  await vi.waitFor(() => expect(sent()).toEqual({}));

  const id = await moveOne();
  failing.mockRestore();
  // What the kitchen has had goes along with the dish to its new order, so only the bar prints
  // there.
  await printProductionTickets({ id });
  await expectTold(bar, '1x MENU');
  await expectTold(cuisine);
});

test.each<[string, () => Promise<unknown>]>([
  ['is sent again', () => printProductionTickets({ id: ticketId })],
  ['moves as well', moveOne],
])('of two dishes on a lost slip, one moves: the other is missed until it %s', async (_, goOn) => {
  expectConsole('Impression pour le centre bar impossible');
  const failing = failAt('bar');
  await order(dish('biere', 2), dish('burger'));
  await vi.waitFor(() => expect(sent()).toEqual({ 'burger_0.0': 1 }));
  const lost = slipQueue.takeLost().at(-1)!;
  failing.mockRestore();
  const id = await moveOne();
  await expectTold(bar, '1x BIERE');
  // Waits until the slips of the new order are over, so that the check below doesn't run before
  // the lost slip could have been updated.
  await slipsUnderWay.ended(id);
  // One of the two beers has come out at table 13. The slip stays lost until the second has too,
  // whichever order that one is on by then.
  expect(slipQueue.isLost(lost)).toBe(true);
  await goOn();
  await expectTold(bar, '1x BIERE');
  await vi.waitFor(() => expect(slipQueue.isLost(lost)).toBe(false));
});

test('what has come out of a lost slip isn’t missed after a restart either', async () => {
  expectConsole('Impression pour le centre bar impossible');
  const failing = failAt('bar');
  // The two beers differ in their note, so they are two lines of the order, and the move below
  // takes the plain one.
  await order(dish('biere'), dish('biere', 1, { commentaire: 'Frappée' }));
  await vi.waitFor(() => expect(sent()).toEqual({}));
  failing.mockRestore();
  expect(slipQueue.takeLost()).toHaveLength(1);
  const id = await moveOne();
  await expectTold(bar, '1x BIERE');
  await slipsUnderWay.ended(id);
  await register.restart();
  await slipQueue.restore();
  expect(slipQueue.takeLost()).toEqual([]);
});

test('of several slips, those that the printer took count', async () => {
  expectConsole('Impression pour le centre cuisine impossible');
  // Three burgers, one to a slip and two copies of each, make six prints.
  station('cuisine', { unArticleParBon: true, neParCumulerArticles: true, nombreTickets: 2 });
  const send = PrintRelayService._sendOnce;
  let jobs = 0;
  // The fifth print is refused, which is the first copy for the third burger. Its second copy
  // isn't sent either, so four arrive.
  vi.spyOn(PrintRelayService, '_sendOnce').mockImplementation(async (...job) => ++jobs !== 5 && send(...job));
  await order(dish('burger', 3));
  await expectTold(cuisine, ...Array(4).fill('1x BURGER'));
  // Two burgers have both their copies and count. The third is printed anew below, again in two
  // copies.
  await vi.waitFor(() => expect(sent()).toEqual({ 'burger_0.0': 2 }));
  await order(dish('burger', 3));
  await expectTold(cuisine, ...Array(2).fill('1x BURGER'));
});

test('a number that no kitchen makes piece by piece comes on one slip: the page would stand still over the others', async () => {
  station('cuisine', { unArticleParBon: true, neParCumulerArticles: true });
  // The station wants one slip for each piece, as in the test before, where three burgers came on
  // three slips. A thousand come on one.
  await order(dish('burger', 1000));
  await expectTold(cuisine, '1000x BURGER');
});

test('a dish whose printer was deleted is named, and made once its station has another one', async () => {
  expectConsole("Bon pour l'imprimante bar (Imprimante non trouvée) abandonné");
  // No printer has this id, so the slip is lost at once instead of waiting, while the kitchen's
  // burger goes its way.
  station('bar', { imprimanteId: 'gone' });
  await order(dish('biere'), dish('burger'));
  await expectTold(cuisine, '1x BURGER');
  await vi.waitFor(() => expect(sent()).toEqual({ 'burger_0.0': 1 }));
  const lost = { imprimante: 'bar (Imprimante non trouvée)', contexte: { plats: ['1x biere'] } };
  expect(slipQueue.takeLost().at(-1)).toMatchObject(lost);
  // Back to the defaults, so the station prints on the bar's printer again.
  station('bar');
  await order(dish('biere'), dish('burger'));
  await expectTold(bar, '1x BIERE');
  await expectTold(cuisine);
});

test('what waits for another register is on its way, and who has no printer needs none', async () => {
  expectConsole('Centre bar sans imprimante');
  MultiCaisseSyncService.enabled = true;
  const request = vi.spyOn(MultiCaisseSyncService, 'sendPrintRequest');
  // The request couldn't leave yet. It counts as on its way all the same.
  request.mockReturnValue({ correlationId: 1, sent: false });
  realm().write(() => {
    // A printer with another owner is reached through that register, not from here.
    realm().find('Imprimante', 'cuisine')!.ownerDeviceId = 'THEIRS22';
  });
  // Unlike a printer that was deleted, none at all is a choice: nothing is lost, and the dish
  // counts as told.
  station('bar', { imprimanteId: null });
  await order(dish('menu'), dish('biere'));
  expect(request).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      contexte: expect.objectContaining({ imprimante: 'cuisine', table: '12', numero: '00-0001' }),
    }),
  );
  expect(sent()).toEqual({ 'menu_0.0': 1, 'biere_0.0': 1 });
});

test('a slip tells what the station wants to know', async () => {
  const all = { imprimerQuantitesSousArticles: true, imprimerNomCentre: true, imprimerDateHeure: true };
  station('cuisine', {
    ...all,
    imprimerNomVendeur: true,
    imprimerSeparateurPlats: true,
    espacementEntete: 1,
  });
  article('soupe', ['cuisine'], 'Potée 汤');
  // Turns on the floor plan, from which the slip takes the room, and gives course 1 a name. Course
  // 2 has none and is printed with its number.
  writeSettings({ plan_salle_active: 'true', niveaux_suite_libelles: '{"1":"Entrées"}' });
  realm().write(() => {
    for (const id of ['Bar', 'Véranda'])
      realm().create('Salle', {
        id,
        nom: id,
        ordre: 0,
        actif: true,
        largeur: 9,
        hauteur: 9,
        dateCreation: new Date(),
      });
    const place = { forme: 'carre', x: 0, y: 0, largeur: 1, hauteur: 1, ordre: 0, dateCreation: new Date() };
    // The code has a space in front and the order says `12`, yet the table is found. It lies in
    // the second of the two rooms.
    realm().create('ElementPlan', { ...place, id: 't', type: 'table', codeTable: ' 12', salleId: 'Véranda' });
  });
  // Two sauces to a burger and two burgers make the 4x SAUCE on the slip. A part without a label
  // leaves no line.
  const sousArticles = [{ libelle: 'SAUCE', quantite: 2 }, { libelle: '' }];
  // Given out of order on purpose: the slip puts the dishes without a course first, then course 1,
  // then course 2.
  await order(
    dish('frites', 1, { niveauSuite: 2 }),
    { article: { id: 'burger', nom: 'Burger', sousArticles }, quantity: 2, commentaire: 'bien cuit' },
    dish('soupe', 1, { niveauSuite: 1 }),
  );
  // Accents are dropped, as in Veranda and POTEE, and the Chinese character goes out in GBK. The
  // soup shows its production label instead of its id.
  expect(readPrint((await cuisine.ended(1))[0]!)).toMatchInlineSnapshot(`
    "<reset>
    <><h>CUISINE<1></b><
    ========================
    <12/03/2025 10:05
    <Anne
    <#00-0001
    ------------------------
    <><big>TABLE 12<1>
    Veranda
    <------------------------
    <------------------------
    <><h>* EN DIRECT *
    <1></b><<<h>2x BURGER<1></b>
    <reset><<b>* BIEN CUIT</b>
    <  <reset><<wide>- 4x SAUCE<1>
    ************************
    <------------------------
    <><h>* ENTREES (A SUIVRE) *
    <1></b><<<h>1x POTEE <gbk>ÌÀ</gbk><1></b>
    ************************
    <------------------------
    <><h>* A SUIVRE 2 *
    <1></b><<<h>1x FRITES<1></b>
    ************************



    <cut>"
  `);
});

test('a sale without a table has no course to wait for', async () => {
  const pizza = dish('burger', 1, { niveauSuite: 1 });
  ticketId = await TicketService.saveTicket({ codecaisse: 0 });
  await order(pizza, dish('frites'));
  // The pizza's course gives no heading here, but still puts it after the dish without one.
  await expectTold(cuisine, '1x FRITES, 1x BURGER');
});

test('a course is called from every station that has dishes of it', async () => {
  const ligne = { quantite: 2, tauxTVA: 0 };
  // Stored without being printed, so the slips below come from the calls alone.
  await TicketService.saveTicket({
    id: ticketId,
    lignes: [
      { ...ligne, id: 'a', article: { id: 'burger' }, niveauSuite: 1 },
      { ...ligne, id: 'b', article: { id: 'biere' }, niveauSuite: 1 },
      { ...ligne, id: 'c', article: { id: 'frites' } },
    ],
  });
  // No dish is in course 3, and the order `gone` doesn't exist: neither call prints or throws.
  await printSuiteCall(ticketId, 3);
  await printSuiteCall('gone', 1);
  expect(cuisine.jobs).toEqual([]);
  await printSuiteCall(ticketId, 1);
  await expectTold(bar, '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 2x BIERE');
  expect(readPrint((await cuisine.ended(1))[0]!)).toMatchInlineSnapshot(`
    "<reset><><h>!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!
    <1></b><========================
    <#00-0001
    ------------------------
    <><big>TABLE 12<1>
    <------------------------
    <<h>2x BURGER<1></b>



    <cut>"
  `);
  // A call doesn't tell a dish: the quantities stay empty, so the dishes would still be printed as
  // new.
  expect(sent()).toEqual({});
});

test('a call that one station has missed is repeated there, and only there', async () => {
  expectConsole('Impression pour le centre bar impossible');
  await order(dish('biere', 1, { niveauSuite: 1 }), dish('burger', 1, { niveauSuite: 1 }));
  await expectTold(cuisine, '* A SUIVRE 1 *, 1x BURGER');
  await expectTold(bar, '* A SUIVRE 1 *, 1x BIERE');
  const failing = failAt('bar');
  // The call rejects because of the bar, but the kitchen has had its slip by then, as the next
  // line shows.
  await expect(printSuiteCall(ticketId, 1)).rejects.toThrow("n'a pas pris le bon");
  await expectTold(cuisine, '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x BURGER');
  failing.mockRestore();
  // The same call again goes to the bar alone; a second slip in the kitchen would look like a
  // second call.
  await printSuiteCall(ticketId, 1);
  await expectTold(bar, '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x BIERE');
  await expectTold(cuisine);
});

test('who has a dish on paper hears of it, though its category has another prep station meanwhile', async () => {
  const burger = dish('burger', 2, { niveauSuite: 1 });
  await order(burger);
  await expectTold(cuisine, '* A SUIVRE 1 *, 2x BURGER');
  realm().write(() => {
    // From here on new burgers belong to the bar, while the two on paper are still the kitchen's.
    realm().find('Famille', 'burger')!.centresProduction = ['bar'];
  });
  await order({ ...burger, commentaire: 'Saignant' }, dish('burger'));
  // The changed note goes to the station that has the dish on paper, the additional burger to the
  // one that its category names now.
  await expectTold(cuisine, '!!! MODIFICATION !!!, * A SUIVRE 1 *, 2x BURGER, * SAIGNANT');
  await expectTold(bar, '1x BURGER');

  await printSuiteCall(ticketId, 1);
  await expectTold(cuisine, '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 2x BURGER, * SAIGNANT');
  // The bar's burger is in no course, so the call doesn't concern it.
  await expectTold(bar);

  const tables = { sourceTableNumber: '12', destinationTableNumber: '13' };
  await TicketLoadingService.transferPendingTicketToTable(tables);
  // Each of the two stations has a burger of this table, so both get the notice of the move.
  await Promise.all([cuisine.ended(1), bar.ended(1)]);
});

test.each([
  ['is still in use', true],
  ['was switched off', false],
])('what a station misses that %s is made by the one that its category has meanwhile', async (_, actif) => {
  hurry();
  await bar.stop();
  await order(dish('biere', 2));
  station('bar', { actif });
  realm().write(() => {
    realm().find('Famille', 'biere')!.centresProduction = ['cuisine'];
  });
  const more = [dish('biere', 2), dish('burger')];
  // The beers still wait for the bar's printer, so the kitchen isn't given them yet, though their
  // category is already its own. Otherwise they could be made twice.
  await order(...more);
  await expectTold(cuisine, '1x BURGER');
  vi.setSystemTime(Date.now() + 30 * 60_000);
  // After half an hour the bar's slip is given up, and the beers are free to be told to another
  // station.
  await vi.waitFor(() => expect(sent()).toEqual({ 'burger_0.0': 1 }));
  const lost = slipQueue.takeLost().at(-1)!;
  await order(...more);
  await expectTold(cuisine, '2x BIERE');
  // The lost slip is settled by the beers' coming out, even at a station other than the one that
  // missed them.
  expect(slipQueue.isLost(lost)).toBe(false);
  await order(...more);
  await expectTold(cuisine);
});

test('a call that has waited for half an hour is none: the course can be called again', async () => {
  hurry();
  await order(dish('biere', 1, { niveauSuite: 1 }));
  await expectTold(bar, '* A SUIVRE 1 *, 1x BIERE');
  await bar.stop();
  // Not awaited, so that the next check runs while the printer is still being tried.
  const call = printSuiteCall(ticketId, 1);
  // Nobody calls it again while its printer is tried, at whichever register, nor after a power cut.
  expect(SuiteService.getNextSuiteToCall(ticketId)).toBeNull();
  // `false` means that the call waits for its printer; when it comes out at once, as further down,
  // the answer is `true`.
  expect(await call).toBe(false);
  vi.setSystemTime(Date.now() + 30 * 60_000);
  // With the slip given up, the course no longer counts as called, which is what lets it be called
  // again.
  await vi.waitFor(() => expect(SuiteService.getSuitesAppelees(ticketId)).toEqual({}));
  const lost = slipQueue.takeLost().at(-1)!;
  bar = await startNetworkPrinter(bar);
  expect(await printSuiteCall(ticketId, 1)).toBe(true);
  expect(slipQueue.isLost(lost)).toBe(false);
  await expectTold(bar, '!!! DEMANDE SUITE 1 - A SUIVRE 1 !!!, 1x BIERE');
});

test('whoever prepares a dish hears that it has moved', async () => {
  article('soupe', ['cuisine'], 'Potée 汤');
  const tables = { sourceTableNumber: '12', destinationTableNumber: 'Été' };
  // The burger is made in the kitchen, so only its printer gets the notice. `merged` brings the
  // line about the merger.
  await printTableTransferNotice({ ...tables, ticketId, merged: true, items: [dish('burger')] });
  expect(readPrint((await cuisine.ended(1))[0]!)).toMatchInlineSnapshot(`
    "<reset><>************************
    <<b>    TRANSFERT TABLE</b>
    ************************
    <Date: 12/03/2025 10:05
    Ticket: 00-0001
    <><big>Table 12 > Ete<1>
    <Action: Fusion avec ticket existant

    ------------------------



    <cut>"
  `);
  // Both dishes are the kitchen's and share one notice. No `ticketId` is given, so the line with
  // the ticket is missing.
  await printItemTransferNotice({ ...tables, items: [dish('soupe', 2), dish('frites')] });
  expect(readPrint((await cuisine.ended(2))[1]!)).toMatchInlineSnapshot(`
    "<reset><>************************
    <<b>  TRANSFERT D'ARTICLES</b>
    ************************
    <Date: 12/03/2025 10:05
    <><big>Table 12 > Ete<1>
    <
    - 2x Potee <gbk>ÌÀ</gbk>
    - 1x frites

    ------------------------



    <cut>"
  `);
  expect(bar.jobs).toEqual([]);

  // Without dishes there is no station to tell, so neither notice is printed and the count stays
  // at two.
  await printTableTransferNotice({ ...tables, ticketId });
  await printItemTransferNotice({ ...tables });
  expect(cuisine.jobs).toHaveLength(2);
});

test('a station that was given a senseless number of copies doesn’t print without end', async () => {
  station('cuisine', { nombreTickets: 1e9 });
  const prints = vi.spyOn(PrintRelayService, '_sendOnce').mockResolvedValue(true);
  await order(dish('burger'));
  // Copies stop at 99, however many the station asks for.
  await vi.waitFor(() => expect(prints).toHaveBeenCalledTimes(99));
  // An empty queue shows that no further copies are still to come after the 99.
  await vi.waitFor(() => expect(slipQueue.waiting).toEqual([]));
});
