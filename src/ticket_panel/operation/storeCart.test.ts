/*
 * Runs the two panel operations that end a cart, storing it for later and paying it in one tap,
 * against a fresh test register with the real cart and payment stores. Toasts and the date
 * callback are mocks, and the production print is stubbed. Each test fills the cart, starts an
 * operation and reads the outcome from the tickets, the cart and the payments. Since those stores
 * and mocks belong to modules and outlive a test, the hooks reset them around each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { RealmService } from '../../data/RealmService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { TicketService } from '../../tickets/TicketService';
import type { Toasts } from '../../ui/toasts/ToastContext';
import { effectuerPaiementRapide } from './effectuerPaiementRapide';
import { enregistrerPanier } from './enregistrerPanier';

const cart = ticketStore.getSnapshot;
const lines = () => cart().items.map(({ article, quantity, total }) => [article.id, quantity, total]);
const tickets = () => TicketService.getAllTickets();

const toast = { showSuccess: vi.fn(), showError: vi.fn() };
const onDateError = vi.fn();
/**
 * Goes through cartOperation because enregistrerPanier must run inside one. The options come last
 * in the spread, so a test can turn tables off or pass onOpenTableModal.
 */
const save = (options = {}) =>
  cartOperation.run(() =>
    enregistrerPanier({
      tableManagementEnabled: true,
      toast: toast as unknown as Toasts,
      onDateError,
      ...options,
    }),
  );

function add(id: string, prix: number, quantity = 1): void {
  ticketStore.dispatch({
    type: 'ADD_ITEM',
    payload: { article: { id, nom: id, prix }, quantity, tauxTva: 8.1 },
  });
}

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // The cache sits on the service itself and not in the register, so a fresh register alone
  // wouldn't clear it.
  TicketService._lastTicketDateCache = null;
  vi.spyOn(ProductionPrintService, 'printProductionTickets').mockResolvedValue();
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
});
afterEach(async () => {
  // Resetting clears the calls and behaviour of the mocks made once above; restoring gives the
  // spied print method back.
  vi.resetAllMocks();
  vi.restoreAllMocks();
  forgetSale();
  await register.close();
});

test('an order is stored once on its table, with the money taken and without change; what comes meanwhile stays', async () => {
  add('cafe', 4.2, 2);
  ticketActions.setTable('12A');
  // With 5 to pay, the 8 in cash is more than is due; the order must still keep the payment as 8.
  paiementActions.setMontantTotal(5);
  paiementActions.addPaiement({ montant: 8, modePaiementId: 'cash' });

  // Not awaited, so the second save meets the first one under way and gets undefined instead of
  // storing the cart twice.
  const saving = save();
  expect(await save()).toBeUndefined();
  // These come while the order is being stored: it keeps its two coffees for 8.40, and the third
  // coffee and the tea remain as lines of one unit.
  add('cafe', 4.2);
  add('the', 3);
  ticketActions.setNumericInput('4');
  expect(await saving).toBe(true);

  const [order, ...others] = tickets();
  expect(others).toEqual([]);
  expect(order).toMatchObject({ table: '12A', codecaisse: 0, totalTTC: 8.4 });
  expect(order!.paiements.map(({ montant }) => montant)).toEqual([8]);
  expect(toast.showSuccess).toHaveBeenCalledWith('Ticket mis en attente avec succès !', 'Succès');
  expect(lines()).toEqual([
    ['cafe', 1, 4.2],
    ['the', 1, 3],
  ]);
  expect(cart()).toMatchObject({ tableNumber: null, currentPendingTicketId: null, numericInput: '4' });
  expect(paiementStore.getSnapshot().paiements).toEqual([]);
});

test('an order is saved although its toast fails; a refused one leaves the cart as it was', async () => {
  expectConsole(
    'Erreur lors de la finalisation du ticket',
    'Erreur lors de la sauvegarde du ticket',
    "Erreur après l'enregistrement du ticket",
  );
  addArticle('cafe', 4.2);
  add('cafe', 4.2);
  const onOpenTableModal = vi.fn();
  // Tables are on and the cart has neither a table nor a waiting order, so the table is asked for
  // and nothing is stored.
  expect(await save({ onOpenTableModal })).toBe(false);
  expect(onOpenTableModal).toHaveBeenCalledOnce();
  expect(tickets()).toEqual([]);

  // A last ticket three hours ahead makes the clock stand back. Tables are off from here on, so
  // that a missing table doesn't end the save.
  TicketService._lastTicketDateCache = new Date(Date.now() + 3 * 3600_000);
  expect(await save({ tableManagementEnabled: false })).toBe(false);
  expect(onDateError).toHaveBeenCalledOnce();
  TicketService._lastTicketDateCache = null;

  const { write } = platform.database;
  // Puts the real write back before it throws, so just one write fails and the later saves work
  // again.
  platform.database.write = () => {
    platform.database.write = write;
    throw new Error('disk full');
  };
  expect(await save({ tableManagementEnabled: false })).toBe(false);
  // Once in the whole test so far: neither the missing table nor the clock has shown an error
  // toast.
  expect(toast.showError).toHaveBeenCalledExactlyOnceWith('Erreur lors de la sauvegarde du ticket', 'Erreur');
  expect(lines()).toEqual([['cafe', 1, 4.2]]);

  // The toast throws only after the order is stored, so the save still counts: it gives true and
  // the cart is emptied.
  toast.showSuccess.mockImplementation(() => {
    throw new Error('no room');
  });
  expect(await save({ tableManagementEnabled: false })).toBe(true);
  expect(cart().hasItems).toBe(false);
  expect(tickets()).toHaveLength(1);

  // What has waited without a table needs none at a register with tables either.
  TicketLoadingService.loadPendingTicketWithoutTable(tickets()[0]!.id);
  // The loaded order has a pending id, so needsTable is false even with tables on. It is stored
  // onto itself, which leaves one ticket.
  toast.showSuccess.mockReset();
  expect(await save({ onOpenTableModal })).toBe(true);
  expect(tickets()).toMatchObject([{ table: null }]);
});

test('one tap pays the cart in cash; a terminal or money already taken need the payment dialog', async () => {
  expect(await effectuerPaiementRapide()).toBeNull();
  add('cafe', 4.2);
  // 2 of the 4.20 is already taken, so the choice goes to the dialog, with no mode proposed.
  paiementActions.addPaiement({ montant: 2 });
  expect(await effectuerPaiementRapide()).toEqual({ issue: 'dialogue', mode: null });
  paiementActions.resetPaiements();

  const [card] = ModePaiementService.getActiveModes().filter(({ type }) => type !== 'especes');
  // The same mode is first given a terminal and then turned into foreign cash; either way the
  // dialog opens with it.
  RealmService.getRealm().write(() => Object.assign(card!, { tpeEnabled: true }));
  ModePaiementService.setQuickPaymentMode(card!.id);
  expect(await effectuerPaiementRapide()).toMatchObject({ issue: 'dialogue', mode: { id: card!.id } });
  RealmService.getRealm().write(() =>
    Object.assign(card!, { tpeEnabled: false, type: 'especes_devise', devise: 'EUR' }),
  );
  expect(await effectuerPaiementRapide()).toMatchObject({ issue: 'dialogue', mode: { id: card!.id } });
  ConfigurationManagerService.updateConfiguration('quick_payment_mode_id', '');

  // The register went down while a card was read for this very cart: it may have paid.
  paiementActions.setAVerifier([{ montant: 3 }]);
  expect(await effectuerPaiementRapide()).toMatchObject({ issue: 'dialogue' });
  paiementActions.setAVerifier([]);

  // Again not awaited: the second tap gives null, and the tea added meanwhile waits for the next
  // payment.
  const paying = effectuerPaiementRapide();
  expect(await effectuerPaiementRapide()).toBeNull();
  add('the', 3);
  expect(await paying).toEqual({ issue: 'paye' });
  expect(lines()).toEqual([['the', 1, 3]]);
  expect(await effectuerPaiementRapide()).toEqual({ issue: 'paye' });
  // The later sale comes first.
  expect(tickets().map(({ totalTTC, termine }) => [totalTTC, termine])).toEqual([
    [3, 1],
    [4.2, 1],
  ]);
});
