/*
 * Drives the cart through its actions as a sale would, on a fresh register with a real database,
 * and reads the result from the shared store. Tests that need saving, loading or the customer
 * display also call startCart, which connects these to the store until the function it returns is
 * called. The store outlives each test, so it is emptied by hand afterwards. Saving and the
 * display work with pauses, which is why those tests mostly move a fake clock forward.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AfficheurDisplayService } from '../customer_display/AfficheurDisplayService';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { QL_DEFAULT_IDS } from '../data/QL_DEFAULT_IDS';
import { RealmService } from '../data/RealmService';
import { ProfilTaxeService } from '../data/taxes/ProfilTaxeService';
import { TaxeService } from '../data/taxes/TaxeService';
import { ConfigurationService } from '../onboarding/import/ConfigurationService';
import { platform } from '../platform/platform';
import { startCart } from '../sale/start/startCart';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ticketActions } from './ticketActions';
import { ticketStore } from './ticketStore';

const { addItem, clearCart, setOrderType, updateQuantity } = ticketActions;
const cart = ticketStore.getSnapshot;

let register: TestRegister;
/**
 * Stays set after a test, so a later test that starts no cart calls the same function once more:
 * ending twice must do no harm.
 */
let endCart = () => {};
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // The listeners end before the store is emptied; otherwise they would take the emptying for a
  // change of the cart and save it.
  endCart();
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  ticketStore.setForceProfile(false);
  await register.close();
});

/** Dishes are taxed by the way they are eaten, drinks always at the reduced rate, wine at the full one, gifts not at all. */
async function openRestaurant(pays: 'CH' | 'FR' = 'CH'): Promise<void> {
  ConfigurationManagerService.updateConfiguration('pays', pays);
  // The families below look their tax profiles up by id, so these must be stored first.
  await TaxeService.initializeDefaultTaxes(pays);
  await ProfilTaxeService.initializeDefaultProfils(pays);
  const realm = RealmService.getRealm();
  realm.write(() => {
    const famille = (id: string, profil: string | null, niveauSuiteDefaut: number | null = null) =>
      realm.create('Famille', {
        id,
        libelle: id,
        centresProduction: [],
        profilTaxe: profil === null ? null : realm.find('ProfilTaxe', profil),
        niveauSuiteDefaut,
      });
    const plats = famille('plats', QL_DEFAULT_IDS.profilNormal);
    const boissons = famille('boissons', QL_DEFAULT_IDS.profilTauxReduit, 0);
    const vins = famille('vins', QL_DEFAULT_IDS.profilTauxPlein);
    const cadeaux = famille('cadeaux', null);
    const article = (id: string, prix: number, of: typeof plats, prixType = 'unique') =>
      realm.create('Article', {
        id,
        libelle: id.toUpperCase(),
        prix,
        prixType,
        typeArticle: 'normal',
        famille: of,
        actif: true,
        codesBarre: [],
        dateCreation: new Date(),
      });
    article('burger', 18.5, plats);
    article('tartare', 24, plats);
    article('cafe', 4.5, boissons);
    article('vin', 12, vins);
    article('bon', 50, cadeaux);
    article('divers', 0, plats, 'ouvert');
  });
}

describe('an article', () => {
  beforeEach(() => openRestaurant());

  it('is sold as the catalogue has it now, at the rate of its family', () => {
    // The catalogue's price of 4.5 wins over the 4 that is passed, while the given name stays
    // beside the catalogue's label. An article that the catalogue lacks keeps its own price and
    // gets the full rate.
    expect(addItem({ id: 'cafe', nom: 'Café', prix: 4 })).toBe(true);
    expect(addItem({ id: 'bon', nom: 'Bon' })).toBe(true);
    expect(addItem({ id: 'gone', nom: 'Parti', prix: 2 })).toBe(true);
    expect(addItem(RealmService.getRealm().find('Article', 'burger')!)).toBe(true);
    expect(cart().items).toMatchObject([
      { article: { libelle: 'CAFE', nom: 'Café' }, total: 4.5, tauxTva: 2.6, niveauSuite: 0 },
      { total: 50, tauxTva: 0 },
      { article: { libelle: 'Parti' }, total: 2, tauxTva: 8.1 },
      { article: { nom: 'BURGER' }, total: 18.5, tauxTva: 8.1 },
    ]);
  });

  it('takes a rate that was changed a moment ago; the lines before keep theirs', () => {
    addItem({ id: 'burger' });
    TaxeService.updateTaxe(QL_DEFAULT_IDS.taxeTauxPlein, { taux: 8.5 });
    addItem({ id: 'tartare' });
    expect(cart().items.map(({ tauxTva }) => tauxTva)).toEqual([8.1, 8.5]);
  });

  it('keeps the typed price of a sale that is opened again', () => {
    // The catalogue has an open price of 0 for this one; the 3 must survive being looked up there.
    addItem({ id: 'divers', prix: 3 }, 1, null, { tauxTva: 8.1, remiseDirecte: 0 });
    expect(cart().total).toBe(3);
  });

  it('is reported as refused when it could not be added', () => {
    const error = expectConsole("Erreur lors de l'ajout de l'article");
    expect(addItem(null as never)).toBe(false);
    expect(cart().hasItems).toBe(false);
    expect(error).toHaveLength(1);
  });
});

describe('the order type', () => {
  const rates = () => cart().items.map(({ tauxTva }) => tauxTva);

  it('counts for the lines that follow', async () => {
    await openRestaurant();
    // The same burger makes two lines, since the second has another rate; the first isn't touched
    // by the change of order type.
    addItem({ id: 'burger' });
    setOrderType('takeAway');
    addItem({ id: 'burger' });
    expect(rates()).toEqual([8.1, 2.6]);
  });

  // The rates stand in the order in which the lines are added: burger, wine, coffee, voucher and
  // the unknown article. Only the first and the last follow the order type.
  it.each([
    ['CH', [8.1, 8.1, 2.7, 0, 8.1], [2.7, 8.1, 2.7, 0, 2.7]],
    ['FR', [10, 20, 2.7, 0, 10], [2.7, 20, 2.7, 0, 2.7]],
  ] as const)(
    'rates each line of the whole ticket anew when the register says so, in %s',
    async (pays, onSite, takeAway) => {
      await openRestaurant(pays);
      // Set before the start, because the setting is read there; the next reading comes a second
      // later, too late for the checks below.
      ConfigurationManagerService.updateConfiguration('force_profile_on_ticket', 'true');
      endCart = startCart();
      TaxeService.updateTaxe(QL_DEFAULT_IDS.taxeTauxReduit, { taux: 2.7 });
      for (const id of ['burger', 'vin', 'cafe', 'bon']) addItem({ id });
      // The line takes the rate of an unknown article, but its supplement belongs to the wines and
      // is taxed as they are.
      addItem({ id: 'gone', prix: 10, sousArticles: [{ familleId: 'vins', prixUnitaire: 2 }] });
      expect(rates()).toEqual(onSite);

      const { total } = cart();
      setOrderType('takeAway');
      expect(rates()).toEqual(takeAway);
      expect(cart().total).toBe(total);
      const vin = takeAway[1];
      // Prices include the tax, so a line holds price * rate / (100 + rate). In Switzerland that
      // is 33 * 2.7 / 102.7 = 0.87 for burger, coffee and unknown article, and 14 * 8.1 / 108.1 =
      // 1.05 for the wine and the supplement, about 1.92 together.
      expect(cart().tax).toBeCloseTo(((18.5 + 4.5 + 10) * 2.7) / 102.7 + ((12 + 2) * vin) / (100 + vin), 8);
      setOrderType('dineIn');
      expect(rates()).toEqual(onSite);
    },
  );
});

describe('the saved cart', () => {
  /** As it is saved once the present event has ended. */
  const savedCart = async () => {
    // The save was queued as a microtask before this one, so it has handed its text to the device
    // when the reading begins.
    await Promise.resolve();
    return platform.keyValue.get('currentTicket');
  };
  const article = { id: 'cafe', prix: 4.5 };

  beforeEach(() => {
    endCart = startCart();
    // Only the timers are faked: microtasks and promises go on by themselves, and the immediate
    // save depends on them.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  });

  it('is written once, a moment after the last change', async () => {
    const set = vi.spyOn(platform.keyValue, 'set');
    addItem(article);
    vi.advanceTimersByTime(100);
    addItem(article);
    vi.advanceTimersByTime(150);
    addItem(article);
    // The changes come at 0, 100 and 250 ms, and each starts the pause of 400 ms again. The one
    // write is therefore due at 650 ms, not at 400.
    vi.advanceTimersByTime(399);
    expect(set).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(set).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(5000);
    expect(set).toHaveBeenCalledOnce();
    expect(JSON.parse((await savedCart())!)).toMatchObject({ items: [{ quantity: 3, total: 13.5 }] });
  });

  it('is empty at once when the cart is, but not while its only line is replaced', async () => {
    addItem(article);
    vi.advanceTimersByTime(400);
    // Emptying queues an immediate save, but it reads the cart only at the end of the event, when
    // the new line is already in.
    clearCart();
    addItem(article);
    expect(JSON.parse((await savedCart())!)).toMatchObject({ items: [{ quantity: 1 }] });

    // No timer is moved on here, so the empty cart can only come from the immediate save.
    clearCart();
    expect(JSON.parse((await savedCart())!)).toMatchObject({ items: [] });
  });

  it('comes back after a restart with the total of its lines', async () => {
    addItem(article, 2);
    ticketActions.setTable('07');
    vi.advanceTimersByTime(400);
    endCart();
    vi.useRealTimers();
    // A false total is slipped into the saved text: the cart must come back with 2 * 4.5 = 9,
    // counted from its lines, and not with 1.
    await platform.keyValue.set('currentTicket', (await savedCart())!.replace('{', '{"total":1,'));
    await register.restart();
    // Empties the store in memory, so that what is found afterwards was read from the device.
    ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });

    endCart = startCart();
    await vi.waitFor(() => expect(cart()).toMatchObject({ total: 9, itemCount: 2, tableNumber: '07' }));
  });

  it('is written when the device is back', async () => {
    addItem(article);
    vi.advanceTimersByTime(400);
    const error = expectConsole('Erreur lors de la sauvegarde du ticket');
    // The immediate save of the emptied cart fails, and the device still holds the coffee. The
    // retry after a second has to replace it, or a paid cart would return at the next start.
    const set = vi.spyOn(platform.keyValue, 'set').mockRejectedValue(new Error('The device is gone'));
    clearCart();
    await vi.waitFor(() => expect(error).toHaveLength(1));
    set.mockRestore();
    vi.advanceTimersByTime(1000);
    expect(JSON.parse((await savedCart())!)).toMatchObject({ items: [] });
  });

  it('is rounded as its currency asks, though it is read before the database is open', async () => {
    vi.useRealTimers();
    const saved = { items: [{ total: 9.6 }], remiseGlobale: { type: 'pourcentage', valeur: 5, libelle: '' } };
    await platform.keyValue.set('currentTicket', JSON.stringify(saved));
    ConfigurationManagerService.updateConfiguration('devise_defaut', 'EUR');
    endCart();
    RealmService.close();
    endCart = startCart();
    // Leaves time to read the saved cart while the database is still closed; the currency can be
    // known only after the opening that follows.
    await new Promise((resolve) => setTimeout(resolve, 20));
    await RealmService.init();
    // 9.6 less 5 % is 9.12, which stands in euros; rounded to five centimes it would be 9.10.
    await vi.waitFor(() => expect(cart().total).toBe(9.12));
  });

  it('does not outlive the data that it was sold from', async () => {
    addItem(article, 2);
    ticketActions.setTable('12');
    await ConfigurationService.createNewConfiguration({ pays: 'FR' });
    expect(cart()).toMatchObject({ items: [], total: 0, tableNumber: null });
    expect(JSON.parse((await savedCart())!)).toMatchObject({ items: [] });
  });

  it('leaves an empty cart when it cannot be read', async () => {
    endCart();
    vi.useRealTimers();
    const error = expectConsole('Erreur lors du chargement du ticket');
    // The text breaks off in the middle, so parsing it fails; that is reported once and the cart
    // stays usable.
    await platform.keyValue.set('currentTicket', '{"items":');
    endCart = startCart();
    await vi.waitFor(() => expect(error).toHaveLength(1));
    expect(cart()).toMatchObject({ hasItems: false, total: 0 });
  });
});

it('shows the customer each article, then the total', () => {
  expectConsole("Erreur lors de l'envoi série");
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() =>
    realm.create('AfficheurClient', {
      id: 'afficheur',
      nom: 'Afficheur',
      modele: 'VFD',
      port: '',
      baudRate: 9600,
      isActif: true,
      messageBienvenue: '',
      messageAttente: '',
      dateCreation: now,
      dateModification: now,
    }),
  );
  const shown = vi.spyOn(AfficheurDisplayService, 'displayArticle');
  const total = vi.spyOn(AfficheurDisplayService, 'displayTotal');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  endCart = startCart();

  addItem({ id: 'cafe', nom: 'Café', prix: 4.5 }, 2);
  addItem({ id: 'the', nom: 'Thé', prix: 4 });
  vi.advanceTimersByTime(0);
  expect(shown).toHaveBeenLastCalledWith(expect.objectContaining({ nom: 'Thé', prix: 4 }), 1);
  vi.advanceTimersByTime(2999);
  expect(total).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  // 2 * 4.5 + 4 = 13, with the number of lines, 2, and not the three pieces. It comes 3000 ms
  // after the last change.
  expect(total).toHaveBeenLastCalledWith(13, 2);

  addItem({ id: 'divers', prix: 0 }, 1, 5);
  addItem({ id: 'divers', prix: 0 }, 1, 6);
  // Two lines hold the same article at 5 and at 6; the price and the line's id pick the second,
  // and the display must show its 6.
  updateQuantity('divers', 2, 8.1, 6, 0, cart().items.at(-1)!.itemId);
  vi.advanceTimersByTime(0);
  expect(shown).toHaveBeenLastCalledWith(expect.objectContaining({ prix: 6 }), 2);

  updateQuantity('the', 0, 8.1);
  // Taking a line out shows the total without waiting, as the clock hasn't moved: 2 * 4.5 + 5 + 2
  // * 6 = 26 on three lines.
  expect(total).toHaveBeenLastCalledWith(26, 3);
});
