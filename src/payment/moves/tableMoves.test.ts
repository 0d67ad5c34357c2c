/*
 * Exercises the moves of stored orders and single lines between tables against a real store, with
 * only printing and table locks replaced. The cart is the way in: items, notes and discounts are
 * put into it, `saveOrder` stores them as an order, and the moves then work on what is stored.
 * Results are read back from the store, from the reopened cart, from the events sent to other
 * registers and from the transfer notices. The cart is shared by all steps of a test, so it has to
 * be empty before a new order is started, and `tap` sees to that after looking at a table.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CartItem } from '../../cart/CartItem';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { getItemKey } from '../../printing/slips/ProductionItem';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { readTicket } from '../../tickets/readTicket';
import { TicketLoadingService } from '../TicketLoadingService';

const { loadPendingTicketForTable, fusionnerTicketsDeTable } = TicketLoadingService;
const { transferPendingTicketToTable, transferPendingTicketItemToTable } = TicketLoadingService;
const { addItem, setNote, setRemiseGlobale } = ticketActions;
const cash = (montant: number) => [{ montant, modePaiement: { id: 'cash' } }];
const bacon = { libelle: 'BACON', prixUnitaire: 1.5, quantite: 1 };
/**
 * The rate is part of the kitchen's key for a dish, as in `burger_8.1`, so items whose keys are
 * checked are added with it.
 */
const vat = { tauxTva: 8.1 };

let register: TestRegister;
/**
 * This spy has no stub of its own: calls are recorded and still reach the real method.
 */
const sendEvent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
const isTableLocked = vi.spyOn(MultiCaisseSyncService, 'isTableLocked');
const tableNotice = vi.spyOn(ProductionPrintService, 'printTableTransferNotice');
const itemNotice = vi.spyOn(ProductionPrintService, 'printItemTransferNotice');
beforeEach(async () => {
  register = await freshRegister();
  // Loading an empty payload clears the cart, which lives outside the register and would otherwise
  // carry lines over from the test before.
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  vi.spyOn(ProductionPrintService, 'printProductionTickets').mockResolvedValue();
  // The reset drops recorded calls and also whatever answer a test has set, such as the rejection
  // for missing paper, so a resolved answer must be given again right after it.
  tableNotice.mockReset().mockResolvedValue();
  itemNotice.mockReset().mockResolvedValue();
  isTableLocked.mockReset().mockReturnValue({ locked: false });
});
afterEach(() => register.close());

/**
 * The order of the list matters below: the newest order comes first, so the one saved first is at
 * the end.
 */
const orders = () => TicketLoadingService.loadAllPendingTickets().map(({ id }) => id);
const sent = (id: string) => JSON.parse(readTicket(id)!.quantitesImprimees ?? '{}');

/** As the slips do: the kitchen was told of everything. */
function tellKitchen(id: string, quantities: Record<string, number>): void {
  // Only the id and this one field are given; the order's lines, total and table stay as they were
  // saved.
  RealmService.getRealm().write(() =>
    RealmService.getRealm().createOrUpdate('Ticket', { id, quantitesImprimees: JSON.stringify(quantities) }),
  );
}

/** The line at this place in the cart of a table that was opened. */
function tap(table: string, place = 0): CartItem {
  // A move expects the line in the form the cart gives it, so the table is really opened. The cart
  // is emptied afterwards, or the next `addItem` would add to this order instead of starting
  // another.
  loadPendingTicketForTable(table);
  const [item] = ticketStore.getSnapshot().items.slice(place);
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  return item!;
}

test('dishes move one by one: both tables owe what is on them, and the kitchen makes none twice', async () => {
  const burger = addArticle('burger', 10);
  addItem(burger, 1, null, vat);
  addItem({ ...burger, sousArticles: [bacon] }, 2, null, vat);
  const five = await saveOrder('5');
  addItem(burger, 1, null, vat);
  const six = await saveOrder('6');
  // Two burgers with bacon share one line, yet their key ends in 1: the quantity in it is the
  // bacon of a single burger. How many burgers were sent is the value stored under the key.
  const [plain, withBacon] = ['burger_8.1', 'burger_8.1_sous_BACON_1'];
  tellKitchen(five, { [plain]: 1, [withBacon]: 2 });
  tellKitchen(six, { [plain]: 1 });

  // Place 1 is the line with bacon. The destination is given as a number here, and the notice
  // below shows it turned into text.
  const move = { sourceTableNumber: '5', destinationTableNumber: 6, selectedItem: tap('5', 1) };
  expect(await transferPendingTicketItemToTable(move)).toEqual({
    success: false,
    requiresMergeConfirmation: true,
    sourceTicketId: five,
    destinationTicketId: six,
  });
  // Still the 10 of its own burger: asking for confirmation has written nothing.
  expect(readTicket(six)!.totalTTC).toBe(10);

  // Saving the two orders has sent events too; they are dropped so that only those of the move are
  // counted.
  sendEvent.mockClear();
  const confirmed = { ...move, mergeIfDestinationOccupied: true };
  const done = { success: true, destinationTicketId: six, sourceTicketDeleted: false };
  expect(await transferPendingTicketItemToTable(confirmed)).toEqual(done);
  expect(sendEvent.mock.calls.map(([type, data]) => [type, (data as { id: string }).id])).toEqual([
    ['TICKET_UPDATED', five],
    ['TICKET_UPDATED', six],
  ]);
  // Called once although the move was requested twice, since the request that ended in a question
  // returns before any notice. The quantity is the single unit that moved, not the two on the
  // line.
  expect(itemNotice).toHaveBeenCalledExactlyOnceWith({
    items: [{ article: { id: 'burger', nom: 'burger' }, quantity: 1, centres: [] }],
    sourceTableNumber: '5',
    destinationTableNumber: '6',
  });
  for (const [table, id] of [
    ['5', five],
    ['6', six],
  ] as const) {
    loadPendingTicketForTable(table);
    // Table 5 had 10 + 2 × 11.50 = 33 and gives away 11.50; table 6 had 10 and receives it. Both
    // end at 21.50.
    expect(ticketStore.getSnapshot().total).toBe(21.5);
    expect(sent(id)).toEqual({ [plain]: 1, [withBacon]: 1 });
    // Saved again, the cart has nothing new for the kitchen.
    const { items } = ticketStore.getSnapshot();
    expect(Object.fromEntries(items.map((item) => [getItemKey(item), item.quantity]))).toEqual(sent(id));
  }

  // The line was stored again meanwhile: its id is another one.
  await transferPendingTicketItemToTable({
    ...confirmed,
    selectedItem: { ...tap('5', 1), itemId: 'gone' },
  });
  // The second burger with bacon has left, so the plain one remains alone at 10. Table 6 now has
  // 10 + 23 = 33, with 2 × 1.50 = 3 for the bacon, found without a matching line id.
  expect(readTicket(five)).toMatchObject({ totalTTC: 10, lignes: [{ sousArticles: [] }] });
  expect(readTicket(six)).toMatchObject({
    totalTTC: 33,
    lignes: [{ quantite: 1 }, { quantite: 2, sousArticles: [{ montantTTC: 3 }] }],
  });
  expect(sent(six)).toEqual({ [plain]: 1, [withBacon]: 2 });
});

test('a discount in percent holds on both tables; an amount, the note and the money follow the last dish', async () => {
  // The direct discount is for the whole line, not per bottle: 3 × 8.35 − 1 = 24.05.
  addItem(addArticle('vin', 8.35), 3, null, { ...vat, remiseDirecte: 1 });
  setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Club' });
  await saveOrder('1');
  const tables = { sourceTableNumber: '1', destinationTableNumber: '2' };
  const moved = await transferPendingTicketItemToTable({ ...tables, selectedItem: tap('1') });
  const destination = moved.success ? moved.destinationTicketId : '';
  // 24.05 in thirds can't be paid: 8.00 and 16.05, less 10 %.
  expect(readTicket(destination)).toMatchObject({ totalTTC: 7.2, remise: 0.8, remiseLibelle: 'Club' });
  // The source is the older order, hence index 1. Ten percent off 16.05 leaves 14.445, which is
  // stored as 14.45.
  expect(readTicket(orders()[1]!)).toMatchObject({ totalTTC: 14.45, remiseValeur: 10 });

  addItem(addArticle('fondue', 30), 1, null, vat);
  setRemiseGlobale({ type: 'montant', valeur: 5, libelle: 'Bon' });
  setNote('Sans ail');
  const source = await saveOrder('3', cash(10));
  sendEvent.mockClear();
  const emptied = await transferPendingTicketItemToTable({
    sourceTableNumber: '3',
    destinationTableNumber: '4',
    selectedItem: tap('3'),
  });
  // The only line has left, so the source order is deleted rather than kept empty, and other
  // registers hear of the deletion before the creation.
  expect(emptied).toMatchObject({ success: true, sourceTicketDeleted: true });
  expect(sendEvent.mock.calls.map(([type]) => type)).toEqual(['TICKET_DELETED', 'TICKET_CREATED']);
  expect(readTicket(source)).toBeNull();
  loadPendingTicketForTable('4');
  // 30 less the amount of 5. The 10 already paid doesn't lower the cart's total; it is found among
  // the payments of the new order.
  expect(ticketStore.getSnapshot()).toMatchObject({ total: 25, note: 'Sans ail' });
  expect(readTicket(orders()[0]!)).toMatchObject({ table: '4', paiements: [{ montant: 10 }] });
});

test('a line only joins one that the cart itself would join', async () => {
  const steak = addArticle('steak', 30);
  addItem(steak, 1, null, vat);
  ticketActions.setItemNote({ articleId: 'steak', tauxTva: 8.1, note: 'Saignant' });
  await saveOrder('1');
  addItem(steak, 1, null, vat);
  const destination = await saveOrder('2');
  await transferPendingTicketItemToTable({
    sourceTableNumber: '1',
    destinationTableNumber: '2',
    selectedItem: tap('1'),
    mergeIfDestinationOccupied: true,
  });
  // Same article, price and rate, but the remark differs, so the units stay on two lines instead
  // of becoming one of 2.
  expect(readTicket(destination)!.lignes).toMatchObject([
    { quantite: 1, commentaire: null },
    { quantite: 1, commentaire: 'Saignant' },
  ]);
});

test('a whole order moves to a free table, or into the order of another one, with its money', async () => {
  expectConsole('⚠️ Notification centres de production (transfert) échouée');
  const cafe = addArticle('cafe', 4);
  addItem(cafe, 2, null, vat);
  const moving = await saveOrder('5', cash(3));
  tellKitchen(moving, { 'cafe_8.1': 2 });
  // The leading space is deliberate: table names are trimmed before the order is looked up.
  const toEight = { sourceTableNumber: ' 5', destinationTableNumber: '8' };
  expect(await transferPendingTicketToTable(toEight)).toMatchObject({ merged: false, ticketId: moving });
  expect(readTicket(moving)!.table).toBe('8');

  addItem(cafe, 1, null, vat);
  setRemiseGlobale({ type: 'pourcentage', valeur: 50, libelle: 'Amis' });
  const host = await saveOrder('9');
  tellKitchen(host, { 'cafe_8.1': 1 });
  const toNine = { sourceTableNumber: '8', destinationTableNumber: '9' };
  expect(await transferPendingTicketToTable(toNine)).toMatchObject({ requiresMergeConfirmation: true });
  // The reset also forgets the notice of the move to table 8, so the first recorded call below is
  // the one of the merge. Its rejection ends as the expected console warning, and the move still
  // reports success.
  tableNotice.mockReset().mockRejectedValue(new Error('no paper'));
  const answer = await transferPendingTicketToTable({ ...toNine, mergeIfDestinationOccupied: true });
  expect(answer).toEqual({
    success: true,
    merged: true,
    ticketId: host,
    sourceTicketId: moving,
    destinationTicketId: host,
  });
  expect(tableNotice.mock.calls[0]![0]).toMatchObject({ ticketId: host, items: [{ quantity: 2 }] });
  expect(orders()).toEqual([host]);
  // Three coffees at 4 make 12, and the host's 50 % now covers the two that arrived as well: 6
  // off, 6 to pay. The 3 paid at the old table come along.
  expect(readTicket(host)).toMatchObject({ totalTTC: 6, remise: 6, paiements: [{ montant: 3 }] });
  expect(sent(host)).toEqual({ 'cafe_8.1': 3 });
});

test('the orders that registers took on one table apart from each other become the oldest one', async () => {
  const ids: string[] = [];
  for (const [name, note] of [
    ['the', 'Fenêtre'],
    ['cafe', 'Fenêtre '],
    ['eau', 'Allergie'],
  ] as const) {
    addItem(addArticle(name, 4));
    setNote(note);
    ids.push(await saveOrder('4'));
  }
  const [b, a, c] = ids as [string, string, string];
  const realm = RealmService.getRealm();
  const noon = new Date('2025-03-12T12:00:00Z');
  // Two orders share one creation time, so age can't decide between them; the smaller id in text
  // order does.
  const [kept] = [a, b].toSorted() as [string];
  // The two older orders agree on course 1, while the third has another value for it and a course
  // 2 of its own. The merged order keeps `t1` for course 1 and gains `t3` for course 2.
  const suites = { [a]: '{"1":"t1"}', [b]: '{"1":"t1"}', [c]: '{"1":"t2","2":"t3"}' };
  realm.write(() => {
    for (const id of [a, b]) realm.createOrUpdate('Ticket', { id, dateCreation: noon });
    for (const id of ids) realm.createOrUpdate('Ticket', { id, suitesAppelees: suites[id] });
  });

  isTableLocked.mockReturnValue({ locked: true, deviceName: 'Bar' });
  expect(await fusionnerTicketsDeTable('4')).toEqual({
    success: false,
    error: 'table_verrouillee',
    deviceName: 'Bar',
  });
  isTableLocked.mockReturnValue({ locked: false });
  expect(await fusionnerTicketsDeTable('4')).toMatchObject({ success: true, ticketId: kept });
  expect(orders()).toEqual([kept]);
  // The two window notes differ only by a trailing space and are written once. The water belongs
  // to the newest order, so its line comes last, and the lines are numbered anew from 0.
  expect(readTicket(kept)).toMatchObject({
    totalTTC: 12,
    commentaire: 'Fenêtre / Allergie',
    suitesAppelees: '{"1":"t1","2":"t3"}',
    lignes: [{ ordre: 0 }, { ordre: 1 }, { article: { id: 'eau' }, ordre: 2 }],
  });
  // With a single order left there is nothing to merge, which counts as success with an empty
  // list, not as a refusal.
  expect(await fusionnerTicketsDeTable('4')).toEqual({ success: true, ticketId: kept, fusionnes: [] });
});

test('what can’t move stays where it is, and the operator reads why', async () => {
  const cafe = addArticle('cafe', 4);
  addItem(cafe, 2);
  await saveOrder('1');
  const selectedItem = tap('1');
  for (const _ of [1, 2]) {
    addItem(cafe);
    await saveOrder('2');
  }
  isTableLocked.mockImplementation((table) => ({ locked: table === '7', deviceName: 'Bar' }));
  const held = 'La table 7 est en cours de modification sur Bar. Réessayez quand elle sera libérée.';
  const move = { sourceTableNumber: '1', destinationTableNumber: '3', selectedItem };
  // Each change replaces one side of an otherwise valid move. The first is refused by comparing
  // the trimmed names, before locks or orders are looked at; the others come from the checks on
  // locks and on the number of orders at the source.
  for (const [change, error] of [
    [{ destinationTableNumber: ' 1' }, 'La table destination doit être différente'],
    [{ destinationTableNumber: '7' }, held],
    [{ sourceTableNumber: '9' }, 'Aucun ticket en attente trouvé pour la table 9'],
    [{ sourceTableNumber: '2' }, expect.stringContaining('La table 2 porte plusieurs commandes')],
  ] as const) {
    expect(await transferPendingTicketToTable({ ...move, ...change })).toEqual({ success: false, error });
    expect(await transferPendingTicketItemToTable({ ...move, ...change })).toEqual({ success: false, error });
  }
  // Zero is refused as a number before the order is read. Three is a valid number, but the line
  // has only 2, so no line matches.
  for (const [quantityToTransfer, error] of [
    [0, 'Quantité de transfert invalide'],
    [3, 'Article introuvable dans le ticket source'],
  ] as const)
    expect(await transferPendingTicketItemToTable({ ...move, quantityToTransfer })).toEqual({
      success: false,
      error,
    });
  // The oldest order is the last one listed: still 2 × 4 on table 1 after all the refusals.
  expect(readTicket(orders().at(-1)!)).toMatchObject({ table: '1', totalTTC: 8 });
});

test('what a table owes stays the same, however often its order is opened and saved', async () => {
  addItem(addArticle('menu', 14), 3, null, { ...vat, remiseDirecte: 1 });
  await saveOrder('1');
  for (const destinationTableNumber of ['2', '3'])
    await transferPendingTicketItemToTable({
      sourceTableNumber: '1',
      destinationTableNumber,
      selectedItem: tap('1'),
    });
  // The line is worth 42 − 1 = 41, and a third of that, about 13.67, can't be paid exactly. Table
  // 3 was given 13.70, and a second round of opening and saving shows that storing the share
  // doesn't shift it.
  for (const _ of [1, 2]) {
    loadPendingTicketForTable('3');
    expect(ticketStore.getSnapshot().total).toBe(13.7);
    await saveOrder('3');
  }
});
