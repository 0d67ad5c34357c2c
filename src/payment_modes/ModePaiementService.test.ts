/*
 * Checks the payment modes against a real store that is opened anew for each test and closed after
 * it. The tests go through the service where its behaviour is in question, and put modes straight
 * into the store where they need a fixed id or a field of their own. They cover seeding, the
 * choice of the one-tap mode, the replacement of local modes by pulled ones, editing, ordering and
 * the choice of currencies. A fresh register already holds the two tip modes, so expectations on
 * the whole list have to reckon with them.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ModePaiementService } from './ModePaiementService';

const { createDefaultModePaiement, getQuickPaymentMode } = ModePaiementService;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Bypasses createModePaiement so that a test can fix the id. The order is 0 for each mode added
 * here, and sorting is stable, so these modes keep their order of creation in the lists. What is
 * in `more` wins over the usual values.
 */
function add(id: string, type: string, libelle = id, more = {}) {
  const realm = RealmService.getRealm();
  const mode = createDefaultModePaiement(type, libelle, 0, null, id);
  return realm.write(() => realm.create('ModePaiement', { ...mode, ...more }));
}
const ids = () => ModePaiementService.getAllModes().map((mode) => mode.id);

// With one tip mode left, init adds nothing; with both gone, it brings the two back.
test('a tip mode deleted alone stays deleted; both come back', async () => {
  const [cash, card] = ids();
  ModePaiementService.deleteModePaiement(cash!);
  await RealmService.init();
  expect(ids()).toEqual(['ql-default-mode-pourboire-tpe']);
  ModePaiementService.deleteModePaiement(card!);
  await RealmService.init();
  expect(ids()).toHaveLength(2);
});

test('cash and card come with the first sale, unless there is one or the back office brings them', async () => {
  // The stored token makes the register count as paired, so seeding returns early. The tip modes
  // exist all the same, but getActiveModes leaves them out.
  await platform.keyValue.set('@sorvak_cloud_jwt', 'token');
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  expect(ModePaiementService.getActiveModes()).toEqual([]);

  await platform.secure.remove('@sorvak_cloud_jwt');
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  const seeded = ModePaiementService.getActiveModes().map((mode) => [mode.id, mode.libelle, mode.icone]);
  expect(seeded).toEqual([
    ['ql-default-mode-especes', 'Espèces', 'cash'],
    ['ql-default-mode-carte', 'Carte Bancaire', 'card'],
  ]);
  // Card is still there, so seeding must not bring back the cash mode that was deleted on purpose.
  ModePaiementService.deleteModePaiement('ql-default-mode-especes');
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  expect(ModePaiementService.getActiveModes()).toHaveLength(1);
});

test('the one-tap mode is the chosen one as long as it can be used, else cash, else any', () => {
  // Tip modes are not usable for a sale, hence null although the store isn't empty.
  expect(getQuickPaymentMode()).toBeNull();
  add('card', 'carte');
  expect(getQuickPaymentMode()?.id).toBe('card');
  // Its type isn't cash, yet it counts as such for estEspeces and so goes before the older card.
  add('vouchers', 'autre', 'Bons ESPÈCES');
  expect(getQuickPaymentMode()?.id).toBe('vouchers');
  ModePaiementService.createModePaiement({ libelle: 'Espèces EUR', type: 'especes_devise', ordre: 0 });
  // The exact cash type beats both older modes, the vouchers and the foreign cash, whatever their
  // place.
  const cash = ModePaiementService.createModePaiement({ libelle: 'Liquide', type: 'especes' });
  expect(getQuickPaymentMode()?.id).toBe(cash.id);
  ModePaiementService.deleteModePaiement(cash.id);
  ModePaiementService.setQuickPaymentMode('card');
  expect(getQuickPaymentMode()?.id).toBe('card');
  // The setting still names the card, but an inactive mode is passed over.
  ModePaiementService.updateModePaiement('card', { libelle: 'Carte', type: 'carte', actif: false });
  expect(getQuickPaymentMode()?.id).toBe('vouchers');
  // A tip mode can be stored as the choice and is ignored when the mode is looked up.
  ModePaiementService.setQuickPaymentMode('ql-default-mode-pourboire-tpe');
  expect(getQuickPaymentMode()?.id).toBe('vouchers');
});

test('pulled modes take the place of the register’s own, with their payments', () => {
  const realm = RealmService.getRealm();
  for (const id of ['A', 'B']) add(id, 'especes');
  add('transfer', 'virement');
  add('euros', 'especes_devise', 'Euros', { devise: 'EUR' });
  add('dollars', 'especes_devise', 'Dollars', { devise: 'USD' });
  ModePaiementService.setQuickPaymentMode('A');
  const paiement = realm.write(() =>
    realm.create('PaiementTicket', { id: 'p', montant: 5, date: new Date(), modePaiementId: 'A' }),
  );

  // A shares its key with the pulled B and goes, while B itself stays because its id is among the
  // pulled ones. Transfers have no key, so the local one stays beside transfer2. Foreign cash is
  // told apart by currency: euros goes, dollars stays.
  ModePaiementService.removeLocalModesSupersededByPull([
    { id: 'B', type: 'especes' },
    { id: 'transfer2', type: 'virement' },
    { id: 'd', type: 'especes_devise', devise: 'EUR' },
  ]);
  expect(ids().filter((id) => !id.startsWith('ql-'))).toEqual(['B', 'transfer', 'dollars']);
  expect(paiement.modePaiementId).toBe('B');
  expect(ConfigurationManagerService.getConfiguration('quick_payment_mode_id')).toBe('B');

  // Two pulled modes share the cash key. The lowest id in sort order is kept, so the payment moves
  // from B to C although D is listed first.
  ModePaiementService.removeLocalModesSupersededByPull([
    { id: 'D', type: 'especes' },
    { id: 'C', type: 'especes' },
  ]);
  expect(paiement.modePaiementId).toBe('C');
});

test('an edited mode keeps what isn’t given; an order leaves a gap for a mode that is gone', () => {
  add('X', 'carte', 'X', { tpeEnabled: true, tpeType: 'worldline_tim' });
  add('Y', 'autre');
  const modes = () => Object.fromEntries(ModePaiementService.getActiveModes().map((mode) => [mode.id, mode]));
  // An empty icon counts as not given and leaves the card icon in place.
  ModePaiementService.updateModePaiement('X', { libelle: 'Carte', type: 'carte', icone: '' });
  expect(modes().X).toMatchObject({ libelle: 'Carte', icone: 'card', tpeEnabled: true });
  expect(ModePaiementService.getTpeType(modes().X)).toBe('worldline_tim');
  ModePaiementService.updateModePaiement('X', { libelle: 'Carte', type: 'carte', tpeEnabled: false });
  expect(ModePaiementService.getTpeType(modes().X)).toBeNull();

  // Positions count from 1 and the missing id uses up the 2.
  ModePaiementService.reorderModes(['X', 'gone', 'Y']);
  expect([modes().X!.ordre, modes().Y!.ordre]).toEqual([1, 3]);
});

test('a foreign-cash mode may take any active currency but the default one', async () => {
  ConfigurationManagerService.updateConfiguration('devise_defaut', 'EUR');
  DeviseService.forceInitializeDefaultDevises();
  DeviseService.createDevise({ code: 'USD', libelle: 'Dollar', symbole: '$' });
  DeviseService.createDevise({ code: 'GBP', libelle: 'Livre', symbole: '£', actif: false });
  // EUR is left out as the default and GBP as inactive; CHF comes from the default currencies.
  const devises = await ModePaiementService.getAvailableDevises();
  expect(devises.map((devise) => devise.code)).toEqual(['CHF', 'USD']);
});
