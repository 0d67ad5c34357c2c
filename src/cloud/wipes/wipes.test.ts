import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { House } from '../../../fakes/back_office/House';
import { cartOperation } from '../../cart/operation/cartOperation';
import { ticketActions } from '../../cart/ticketActions';
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { RealmService } from '../../data/RealmService';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { forgetSale } from '../../testing/forgetSale';
import { pairedRegister, reachBackOffice } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { ticketNumbers } from '../../tickets/ticketNumbers';
import { getCatalogVersions, setCatalogVersions } from '../client/catalogMaps';
import { persistBoSyncTierFromResponse } from '../client/deviceState';
import { SorvakCloudService } from '../SorvakCloudService';
import { SorvakProgrammationSyncController } from '../sync/SorvakProgrammationSyncController';
import { getLocalSalesEpoch } from './BoWipeEpochs';
import { BoWipeService } from './BoWipeService';

expectConsole('[BoWipe]', '[ProgrammationSync] Operators left out');

let running: Awaited<ReturnType<typeof pairedRegister>>;
const applied = vi.fn();
let stop: () => void;
const sync = vi.spyOn(SorvakProgrammationSyncController, 'requestSorvakProgrammationSync');
beforeEach(async () => {
  running = await pairedRegister();
  addArticle('a1', 3);
  sellVente({ id: 'sale', lignes: [] });
  nextNumber();
  applied.mockReset();
  sync.mockReset().mockResolvedValue();
  stop = BoWipeService.on('applied', ({ full }) => applied(full));
});
afterEach(async () => {
  stop();
  forgetSale();
  await running.close();
});

const count = (type: 'Ticket' | 'Article') => RealmService.getRealm().all(type).count();
const left = () => ({ sales: count('Ticket'), articles: count('Article') });
const nextNumber = () => RealmService.getRealm().write(() => ticketNumbers.generateTicketNumber(3));
/** What the back office believes that the register has carried out. */
const acknowledged = () => [...running.office.house.wiped.values()][0]!;
const order = (wipes: Partial<{ sales: number; full: number }>) =>
  Object.assign(running.office.house.wipes, wipes);
/** As a register that has carried out these. */
const know = (sales: string, full: string) =>
  writeSettings({ bo_wipe_sales_epoch_applied: sales, bo_wipe_full_epoch_applied: full });

test('a register that is new takes over what the back office has recorded, and erases nothing', async () => {
  order({ sales: 4, full: 1 });
  Object.assign(acknowledged(), { sales: 4, full: 1 });
  // One row may be missing after a restore.
  for (const known of [{}, { bo_wipe_sales_epoch_applied: '4' }]) {
    const realm = RealmService.getRealm();
    realm.write(() =>
      realm.delete([...realm.all('Configuration')].filter(({ cle }) => cle.startsWith('bo_wipe_'))),
    );
    writeSettings(known);
    expect(await BoWipeService.checkPending()).toBe(false);
    expect([getLocalSalesEpoch(), loadRealmConfig('bo_wipe_full_epoch_applied')]).toEqual([4, '1']);
  }
  expect(left()).toEqual({ sales: 1, articles: 1 });
  expect(running.office.heard.some(({ request }) => request === 'POST wipe-ack')).toBe(false);
});

test.each([
  ['the sales', { sales: 5 }, { sales: 0, articles: 1 }, { sales: 5, full: 1 }, { 'article:a1': 1 }],
  ['everything', { full: 2 }, { sales: 0, articles: 0 }, { sales: 4, full: 2 }, {}],
])(
  'an order to erase %s is carried out at once when nobody is selling',
  async (_, wipes, rest, done, versions) => {
    await persistBoSyncTierFromResponse({ bo_sync_tier: 'full' });
    await setCatalogVersions({ 'article:a1': 1 });
    know('4', '1');
    order({ sales: 4, full: 1, ...wipes });
    expect(await BoWipeService.checkPending()).toBe(true);
    expect(left()).toEqual(rest);
    expect(nextNumber()).toBe('03-0001');
    expect(acknowledged()).toEqual(done);
    const isFull = rest.articles === 0;
    expect(applied.mock.calls).toEqual([[isFull]]);
    expect(sync).toHaveBeenCalledTimes(isFull ? 1 : 0);
    expect(await getCatalogVersions()).toEqual(versions);
    expect(await BoWipeService.checkPending()).toBe(false);
  },
);

test('an order waits for the end of the sale, and of a refund with its empty cart', async () => {
  know('0', '0');
  ticketActions.addItem({ id: 'a1', nom: 'a1', prix: 3 });
  order({ sales: 1 });
  expect(await BoWipeService.checkPending()).toBe(true);
  let endRefund = () => {};
  void cartOperation.run(() => new Promise<void>((resolve) => (endRefund = resolve)));
  forgetSale();
  await new Promise((resolve) => setTimeout(resolve, 3200));
  expect([left().sales, BoWipeService.hasPending()]).toEqual([1, true]);
  endRefund();
  await vi.waitFor(() => expect(left().sales).toBe(0), 5000);
  expect(BoWipeService.hasPending()).toBe(false);
}, 12_000);

test.each(['HTML page', { says: {} }, { status: 500, says: {} }, 'request lost'] as const)(
  'after %j nothing is erased, neither now nor with the next good answer',
  async (fault) => {
    running.office.fail('GET wipe-pending', fault);
    await expect(BoWipeService.checkPending()).rejects.toThrow();
    order({ sales: 3 });
    Object.assign(acknowledged(), { sales: 3 });
    expect(await BoWipeService.checkPending()).toBe(false);
    expect(left().sales).toBe(1);
  },
);

test('what the back office did not hear of is told again, and an order outlives a restart', async () => {
  know('0', '0');
  order({ sales: 1 });
  running.office.fail('POST wipe-ack', 'request lost');
  await BoWipeService.checkPending();
  expect([left().sales, acknowledged()]).toEqual([0, { sales: 0, full: 0 }]);
  expect(await BoWipeService.checkPending()).toBe(false);
  expect(acknowledged()).toEqual({ sales: 1, full: 0 });

  sellVente({ id: 'later' });
  ticketActions.addItem({ id: 'a1', nom: 'a1', prix: 3 });
  order({ sales: 2 });
  await BoWipeService.checkPending();
  await running.register.restart();
  reachBackOffice(running.office);
  forgetSale();
  expect(await BoWipeService.applyIfIdle()).toBe(true);
  expect(left().sales).toBe(0);
});

/** The house owns a catalogue. */
function furnish(): void {
  const { house } = running.office;
  house.tier = 'full';
  const the = { id: 'a2', libelle: 'THE', prix: 4, prixType: 'unique', typeArticle: 'normal', actif: true };
  house.write('article:a2', { ...the, dateCreation: '2024-01-01T00:00:00.000Z' });
}

test('a catalogue that is erased just after a sync has failed is fetched at once: nothing can be sold', async () => {
  sync.mockReset();
  furnish();
  running.office.fail('GET catalog/pull', 'request lost');
  const failing = SorvakProgrammationSyncController.requestSorvakProgrammationSync();
  await expect(failing).rejects.toThrow('Network');
  order({ full: 1 });
  await BoWipeService.checkPending();
  await vi.waitFor(() => expect(RealmService.getRealm().find('Article', 'a2')).not.toBeNull());
  await vi.waitFor(() => expect(SorvakProgrammationSyncController.isSyncActive()).toBe(false));
});

test('a catalogue that is erased while a sync runs is fetched anew', async () => {
  sync.mockReset();
  const { office } = running;
  furnish();
  office.house.resyncs = ['r1'];
  office.fate = async (request): Promise<undefined> => {
    if (request !== 'POST resync-ack' || office.house.wipes.full > 0) return;
    order({ full: 1 });
    await BoWipeService.checkPending();
    expect(left()).toEqual({ sales: 0, articles: 0 });
  };
  await SorvakProgrammationSyncController.requestSorvakProgrammationSync();
  await vi.waitFor(() => {
    expect([left().articles, SorvakProgrammationSyncController.isSyncActive()]).toEqual([1, false]);
  });
});

test.each(['GET wipe-pending', 'POST wipe-ack'])(
  'an answer to "%s" that comes when the register has another pairing changes nothing',
  async (request) => {
    const { office } = running;
    know('0', '0');
    order({ sales: 4 });
    const other = new House('house-2');
    const token = office.pairings.tokenFor({ house: other });
    office.fate = async (heard): Promise<undefined> => {
      if (heard !== request) return;
      await SorvakCloudService.setJwt(token);
      know('0', '0');
      sellVente({ id: 'new house', lignes: [] });
      writeSettings({ bo_wipe_ack_pending: '1' });
    };
    await BoWipeService.checkPending().catch(() => {});
    expect(RealmService.getRealm().find('Ticket', 'new house')).not.toBeNull();
    expect([getLocalSalesEpoch(), loadRealmConfig('bo_wipe_ack_pending')]).toEqual([0, '1']);
    expect([...other.wiped.values()]).toEqual([{ sales: 0, full: 0 }]);
  },
);
