// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { RealmService } from '../data/RealmService';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { AuthService } from '../operators/AuthService';
import { UserService } from '../operators/UserService';
import { PaiementProvider } from '../payment/PaiementProvider';
import { TicketFinalizationService } from '../payment/TicketFinalizationService';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { AroundScreen } from '../testing/AroundScreen';
import { addArticle } from '../testing/addArticle';
import { addMode } from '../testing/addMode';
import { drawnComponents } from '../testing/drawnComponents';
import { expectConsole } from '../testing/expectConsole';
import { findButton } from '../testing/findButton';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { saveOrder } from '../testing/saveOrder';
import { seedManager } from '../testing/seedManager';
import { writeSettings } from '../testing/writeSettings';
import { createValeurPartagee } from '../ui/createValeurPartagee';
import { CashierScreen } from './CashierScreen';
import { TicketProvider } from './start/TicketProvider';

const MERGE = /Souhaitez-vous ajouter les articles du panier en cours à la commande existante de la table 7/;
const SWITCH =
  /apportées à la table 5\. Voulez-vous envoyer le ticket en production avant de passer à la table 7/;

const cart = ticketStore.getSnapshot;
const lines = () => cart().items.map(({ article, quantity }) => [article.id, quantity]);
const owed = (table: string) =>
  TicketLoadingService.findPendingTicketsForTable(table).map(({ totalTTC }) => totalTTC);
const logOut = vi.fn();

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  resizeWindow(1280, 800);
  addArticle('cafe', 4);
  addArticle('the', 3);
  sell('cafe');
  await saveOrder('5');
  sell('the');
  await saveOrder('7');
});
afterEach(async () => {
  cleanup();
  await TicketFinalizationService.attendreImpressions();
  MultiCaisseSyncService.lockedTables.clear();
  MultiCaisseSyncService._emit('tableLockChange', { locked: null });
  forgetSale();
  logOut.mockClear();
  await register.close();
});

/** With an option, whose price stands apart in a stored line. */
function sell(id: string): void {
  const sousArticles = [{ libelle: 'LAIT', quantite: 1, prixUnitaire: 0.5 }];
  const prix = id === 'cafe' ? 4 : 3;
  ticketActions.addItem({ id, nom: id, prix, sousArticles });
}

function openSale(settings: Parameters<typeof writeSettings>[0] = {}): void {
  writeSettings(settings);
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <CashierScreen onAutoLogout={logOut} railOpen actif={createValeurPartagee(true)} />
        </PaiementProvider>
      </TicketProvider>
    </AroundScreen>,
  );
}

const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));
const pressTable = (table: string) =>
  act(
    async () => void fireEvent.click(screen.getByText(`Table ${table}`, { selector: '[role=button] > *' })),
  );
const question = () => screen.queryByRole('dialog')?.textContent;

test('a table opens as it was stored, in place of an order that was only looked at', async () => {
  openSale();
  await pressTable('5');
  act(() => sell('the'));
  await pressTable('5');
  await press('Annuler les modifications');
  expect(lines()).toEqual([['cafe', 1]]);
  await pressTable('7');
  expect(question()).toBeUndefined();
  expect(cart()).toMatchObject({ tableNumber: '7', total: 3.5 });
  MultiCaisseSyncService.lockedTables.set('5', { deviceId: 'B', deviceName: 'Bar', acquiredAt: 1 });
  act(() => MultiCaisseSyncService._emit('tableLockChange', { locked: null }));
  expect(screen.getByText('Bar')).toBeTruthy();
  await pressTable('5');
  expect(cart().tableNumber).toBe('7');
});

test.each([
  ['is sent to its table', 'Oui, envoyer en production', { 5: [9], cart: [['the', 1]] }],
  ['is dropped', 'Non, ignorer', { 5: [4.5], cart: [['the', 1]] }],
  ['stays open', 'Retour à la table', { 5: [4.5], cart: [['cafe', 2]] }],
])('a changed order %s before another table opens', async (_, answer, expected) => {
  openSale();
  await pressTable('5');
  act(() => ticketActions.updateQuantity('cafe', 2, null, null, 0, cart().items[0]!.itemId));
  await pressTable('7');
  expect(question()).toMatch(SWITCH);
  await press(answer);
  expect({ 5: owed('5'), cart: lines() }).toEqual(expected);
});

test('a comment written before the table is pressed goes along, and isn’t left there unsaved', async () => {
  openSale();
  act(() => ticketActions.setNote('Allergie noix'));
  await pressTable('7');
  expect(cart()).toMatchObject({ tableNumber: '7', note: 'Allergie noix' });
  await press('Désélectionner table');
  expect(question()).toContain('Retour à la table');
});

test('what has no table yet joins the order of the table that is pressed, if that is wished', async () => {
  openSale();
  act(() => sell('cafe'));
  await pressTable('7');
  expect(question()).toMatch(MERGE);
  expect(cart()).toMatchObject({ tableNumber: null, total: 4.5 });
  await press('Fusionner');
  expect(lines()).toEqual([
    ['cafe', 1],
    ['the', 1],
  ]);
  expect(cart().tableNumber).toBe('7');
});

test('an order that goes with its table to another register can’t be paid here any more', async () => {
  openSale();
  await pressTable('7');
  await press('Encaissement');
  expect(question()).toContain('Payer');
  const winner = { tableNumber: '7', deviceId: 'B', deviceName: 'Bar' };
  await act(async () => MultiCaisseSyncService._emit('tableLockDenied', winner));
  expect(question()).toMatch(/La table 7 est actuellement utilisée par Bar/);
});

test('a new cart begins with the usual order type; what is chosen for it stays', async () => {
  openSale();
  // As a takeaway is set up: its very first sale is one.
  act(() => writeSettings({ default_order_type: 'takeAway' }));
  expect(cart().orderType).toBe('takeAway');
  for (const [isOn, usual] of Object.entries({ false: 'dineIn', true: 'takeAway' })) {
    act(() => writeSettings({ takeaway_mode_enabled: isOn }));
    expect(cart().orderType).toBe(usual);
  }
  act(() => ticketActions.setOrderType('dineIn'));
  act(() => sell('cafe'));
  expect(cart().orderType).toBe('dineIn');
  await act(async () => ticketActions.clearCart());
  expect(cart().orderType).toBe('takeAway');
  await pressTable('7');
  expect(cart().orderType).toBe('dineIn');
  await act(async () => abandonnerPanier());
  // A free table, opened by mistake.
  act(() => {
    ticketActions.setTable('9');
    ticketActions.setOrderType('dineIn');
  });
  act(() => ticketActions.setTable(null));
  expect(cart().orderType).toBe('takeAway');
});

test('a phone saves and is paid from below the articles, then the next operator logs in; what is open outlives a turn of the device', async () => {
  resizeWindow(390, 844);
  openSale({ show_actions_on_articles: 'true', auto_logout_after_ticket: 'true' });
  const shown = () => screen.getByRole('tab', { selected: true }).textContent;
  await pressTable('7');
  act(() => sell('cafe'));
  expect(screen.getByRole('tab', { name: /Ticket/ }).textContent).toContain('2');

  await press('Désélectionner table');
  await press('Envoyer et quitter');
  expect(owed('7')).toEqual([8]);
  await vi.waitFor(() => expect(logOut).toHaveBeenCalledOnce());
  act(() => sell('cafe'));
  // The ticket behind the other tab has the same buttons.
  const pressFirst = (name: string) =>
    act(async () => void fireEvent.click(screen.getAllByText(name, { selector: '[role=button] > *' })[0]!));
  await pressFirst('Paiement');
  await vi.waitFor(() => expect(screen.getByText('Ticket finalisé')).toBeTruthy());
  expect(question()).toBeUndefined();
  await vi.waitFor(() => expect(logOut).toHaveBeenCalledTimes(2));

  act(() => sell('cafe'));
  await pressFirst('Mettre en attente');
  expect(shown()).toContain('Ticket');
  expect(question()).toBeUndefined();
  await press('Mettre en attente');
  resizeWindow(844, 390);
  expect(question()).toContain('Sélection de table');
});

test('what is tapped between the end of a sale and the log-out after it stands in nobody’s cart', async () => {
  addMode('Espèces', 'especes');
  const realm = RealmService.getRealm();
  realm.write(() => seedManager(realm));
  await AuthService.login(UserService.getUserById('chef')!);
  openSale({ auto_logout_after_ticket: 'true', auto_print_ticket: 'false' });
  act(() => sell('cafe'));
  await press('PaiementEspèces');
  // While the sale was being stored, and once its card has gone.
  act(() => sell('the'));
  await screen.findByText('Paiement finalisé !');
  const scan = (code: string) => {
    for (const key of [...code, 'Enter']) fireEvent.keyDown(document.body, { key });
    return act(async () => {});
  };
  await scan('42');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  await scan('43');
  act(() => sell('cafe'));
  expect(cart().itemCount).toBe(2);
  for (const code of ['42', '43']) await screen.findByText(new RegExp(`^« ${code} » n'est sur aucun ticket`));
  await vi.waitFor(() => expect(logOut).toHaveBeenCalledOnce());
  expect(cart().items).toEqual([]);
});

test('a scan begins the next sale at once, but leaves the change in view', async () => {
  addMode('Espèces', 'especes');
  const realm = RealmService.getRealm();
  realm.write(() => realm.createOrUpdate('Article', { id: 'the', codesBarre: ['42'] }));
  openSale({ auto_print_ticket: 'false' });
  const scan = () => {
    for (const key of ['4', '2', 'Enter']) fireEvent.keyDown(document.body, { key });
    return act(async () => {});
  };
  act(() => sell('cafe'));
  await press('PaiementEspèces');
  await screen.findByText('Paiement finalisé !');
  await scan();
  expect([question(), lines()]).toEqual([undefined, [['the', 1]]]);

  for (const name of ['Encaissement', '10', 'Payer']) await press(name);
  await screen.findByText('Paiement finalisé !');
  await scan();
  screen.getByText('Rendu de monnaie CHF 7.00');
  expect([question(), lines()]).toEqual([undefined, [['the', 1]]]);
});

test.each<[what: string, keys: string, sold: ReturnType<typeof lines>, unknown?: string]>([
  ['a number before a scan spoils it aloud', '1~42⏎', [], '142'],
  ['a code typed by hand, or by a scanner that pauses, is whole', '4~2~⏎', [['the', 1]]],
  ['what has begun like a code is no quantity', '42~', []],
])('on the keyboard of a PC, %s', async (_, keys, sold, unknown) => {
  expectConsole('ensureOfflineDefaultPaymentModes');
  const realm = RealmService.getRealm();
  realm.write(() => realm.createOrUpdate('Article', { id: 'the', codesBarre: ['42'] }));
  openSale();
  for (const key of keys) {
    if (key === '~') await act(() => new Promise((resolve) => setTimeout(resolve, 150)));
    else fireEvent.keyDown(document.body, { key: key === '⏎' ? 'Enter' : key });
  }
  if (unknown) await screen.findByText(unknown);
  await vi.waitFor(() => expect(lines()).toEqual(sold));
  expect(cart().numericInput).toBe('');
});

test('a tap on an article draws its count and its line, not the rest of the screen', () => {
  expectConsole('ensureOfflineDefaultPaymentModes');
  const realm = RealmService.getRealm();
  const look = { couleur: '', dateCreation: new Date() };
  realm.write(() => {
    realm.create('Ecran', {
      id: 'e',
      nomEcran: 'Carte',
      ecranVisible: true,
      idMenuKiosk: '1',
      ordre: 0,
      ...look,
    });
    for (const id of ['cafe', 'the']) {
      const place = { idEcranMenuKiosk: 'e', visibiliteBouton: true, ordre: 0, typeBouton: 1, idParent: '0' };
      realm.create('BoutonEcran', { id, idArticle: id, libelleBouton: `Un ${id}`, ...place, ...look });
    }
  });
  openSale();
  act(() => sell('cafe'));
  const drawn = drawnComponents(() => fireEvent.click(screen.getByText('Un the')));
  expect(drawn.filter((name) => ['ArticleCount', 'TicketLineRow'].includes(name)).sort()).toEqual([
    'ArticleCount',
    'TicketLineRow',
  ]);
  expect(drawn.length).toBeLessThan(20);
  for (const name of [
    'Sale',
    'TicketPanel',
    'CashierActionRail',
    'ScreenTabs',
    'OpenTablesList',
    'ArticleGrid',
    'ArticleButton',
    'TicketActionButtons',
  ])
    expect(drawn).not.toContain(name);
});
