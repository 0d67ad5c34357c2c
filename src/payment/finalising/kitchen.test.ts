/*
 * Checks that each save or payment sends the kitchen only what it doesn't know yet. Most tests
 * save an order, open it again, change it and save once more, and compare the slips. The order
 * itself remembers what was sent, in `quantitesImprimees`, so the steps build on one another and
 * can't be reordered.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { SuiteService } from '../../cart/courses/SuiteService';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { reopenSale } from '../../journal/actions/reopenSale';
import { addArticle } from '../../testing/addArticle';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { startKitchen } from '../../testing/startKitchen';
import { writeSettings } from '../../testing/writeSettings';
import { readTicket } from '../../tickets/readTicket';
import { TicketFinalizationService } from '../TicketFinalizationService';
import { TicketLoadingService } from '../TicketLoadingService';

const { addItem, setItemNote, updateQuantity, removeItem, setNote, changeItemSuite } = ticketActions;
const cart = ticketStore.getSnapshot;

let register: TestRegister;
let cuisine: Awaited<ReturnType<typeof startKitchen>>;
const slips = () => cuisine.slips();
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  cuisine = await startKitchen();
});
afterEach(async () => {
  await register.close();
  await cuisine.stop();
});

const dish = (id: string) => addArticle(id, 10, 'fixe', 'cuisine');

/**
 * Returns the new slips together with the quantities that the order now counts as sent, keyed by
 * article and VAT rate, such as `burger_8.1`. An order without any reads as an empty object.
 */
async function save(table: string | null): Promise<readonly [string[], unknown]> {
  const id = await saveOrder(table);
  return [await slips(), JSON.parse(readTicket(id)!.quantitesImprimees ?? '{}')];
}
const open = (table: string) => TicketLoadingService.loadPendingTicketForTable(table);

test('what the kitchen was told follows the order', async () => {
  addItem(dish('burger'), 3, null, { tauxTva: 8.1 });
  expect(await save('1')).toEqual([['3x BURGER'], { 'burger_8.1': 3 }]);
  open('1');
  updateQuantity('burger', 2, 8.1);
  // Going down to 2 prints nothing but lowers the count. That is why going back to 3 asks for one
  // burger, and not for none.
  expect(await save('1')).toEqual([[], { 'burger_8.1': 2 }]);
  open('1');
  updateQuantity('burger', 3, 8.1);
  expect(await save('1')).toEqual([['1x BURGER'], { 'burger_8.1': 3 }]);
  open('1');
  // Changes the VAT rate alone. The count has to move to the new key with it, or three burgers
  // would look like new ones.
  const items = cart().items.map((item) => ({ ...item, tauxTva: 2.6 }));
  ticketStore.dispatch({ type: 'UPDATE_ITEMS_TVA', payload: { items } });
  expect(await save('1')).toEqual([[], { 'burger_2.6': 3 }]);

  // Deleted while another dish was sent, it is ordered again.
  open('1');
  removeItem('burger', 2.6);
  addItem(dish('soupe'), 1, null, { tauxTva: 8.1 });
  // The burger's count must go with its line. If a 3 were left behind, the burger ordered next
  // would seem to be made already.
  expect(await save('1')).toEqual([['1x SOUPE'], { 'soupe_8.1': 1 }]);
  open('1');
  addItem(dish('burger'), 1, null, { tauxTva: 8.1 });
  expect(await save('1')).toEqual([['1x BURGER'], { 'soupe_8.1': 1, 'burger_8.1': 1 }]);
});

test('notes that change reach the kitchen, those of a dish and that of the order', async () => {
  addItem(dish('salade'), 1, null, { tauxTva: 8.1 });
  setNote('Anniversaire');
  expect((await save('1'))[0]).toEqual(['* ANNIVERSAIRE, 1x SALADE']);
  open('1');
  setItemNote({ itemId: cart().items[0]!.itemId, note: 'Allergie arachides' });
  expect((await save('1'))[0]).toEqual([
    '!!! MODIFICATION !!!, * ANNIVERSAIRE, 1x SALADE, * ALLERGIE ARACHIDES',
  ]);
  open('1');
  setNote('Allergie noix');
  addItem(dish('soupe'), 1, null, { tauxTva: 8.1 });
  // The changed comment gets a slip of its own, without the salad, which is made already. Soupe
  // follows as an ordinary order that carries the new comment.
  expect((await save('1'))[0]).toEqual([
    '!!! MODIFICATION !!!, * ALLERGIE NOIX',
    '* ALLERGIE NOIX, 1x SOUPE',
  ]);
  open('1');
  expect((await save('1'))[0]).toEqual([]);
  open('1');
  setNote(null);
  // A comment that is removed has to be withdrawn by name, since the kitchen still has it on
  // paper. The save after that says nothing more.
  expect((await save('1'))[0]).toEqual(['!!! MODIFICATION !!!, * PLUS VALABLE : ALLERGIE NOIX']);
  open('1');
  expect((await save('1'))[0]).toEqual([]);
});

test('a dish ordered after its course was called is made at once', async () => {
  addItem(dish('steak'), 1, null, { tauxTva: 8.1 });
  changeItemSuite({ itemId: cart().items[0]!.itemId, niveau: 1 });
  const id = await saveOrder('1');
  await slips();
  await SuiteService.recordSuiteAppelee(id, 1);
  open('1');
  addItem(dish('frites'), 1, null, { tauxTva: 8.1 });
  // Course 1 has been called already, so frites is made without waiting, and its slip has no
  // course heading.
  changeItemSuite({ itemId: cart().items.find(({ article }) => article.id === 'frites')!.itemId, niveau: 1 });
  expect((await save('1'))[0]).toEqual(['1x FRITES']);
});

test('a sale that is opened again to change its payment has no dish made twice', async () => {
  writeSettings({ auto_print_ticket: 'false' });
  const sell = () => TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [] });
  addItem(dish('steak'), 2, null, { tauxTva: 8.1 });
  const { id } = await sell();
  expect(await slips()).toEqual(['2x STEAK']);
  await reopenSale(id);
  addItem(dish('soupe'), 1, null, { tauxTva: 8.1 });
  // The sale opened again still knows its two steaks as sent, so only soupe is new. That knowledge
  // must end with forgetSale: the same dish for the next guest is printed.
  await sell();
  expect(await slips()).toEqual(['1x SOUPE']);
  // The next guest's is another one.
  forgetSale();
  addItem(dish('steak'), 1, null, { tauxTva: 8.1 });
  await sell();
  expect(await slips()).toEqual(['1x STEAK']);
});

test('the bill of two tables that became one has no dish made again, though one has a note', async () => {
  writeSettings({ auto_print_ticket: 'false' });
  const steak = dish('steak');
  addItem(steak, 1, null, { tauxTva: 8.1 });
  await saveOrder('1');
  addItem(steak, 1, null, { tauxTva: 8.1 });
  setItemNote({ itemId: cart().items[0]!.itemId, note: 'Allergie noix' });
  // Added after the note was set on the first steak, so table 2 brings one with a note and one
  // without into the order of table 1.
  addItem(steak, 1, null, { tauxTva: 8.1 });
  await saveOrder('2');
  await TicketLoadingService.transferPendingTicketToTable({
    sourceTableNumber: '2',
    destinationTableNumber: '1',
    mergeIfDestinationOccupied: true,
  });
  await slips();
  open('1');
  await TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [] });
  // Other slips may come out on payment, but none that names a steak: all three were sent before
  // the tables were joined.
  expect((await slips()).join()).not.toContain('STEAK');
});
