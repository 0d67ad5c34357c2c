// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { ticketActions } from '../../cart/ticketActions';
import { useMontants } from '../../cash_session/useMontants';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { deviceEvents } from '../../platform/deviceEvents';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { sellVente } from '../../testing/sellVente';
import { openLayer } from '../../ui/layers/openLayer';
import { inCatalogueQueue } from '../catalogueQueue';
import { persistBoSyncTierFromResponse } from '../client/deviceState';
import { SorvakSaleSyncService } from '../sales/SorvakSaleSyncService';
import { SeedingService } from '../seeding/SeedingService';
import { seedingRecord } from '../seeding/seedingRecord';
import { SorvakProgrammationSyncController } from './SorvakProgrammationSyncController';
import { SorvakProgrammationSyncHost } from './SorvakProgrammationSyncHost';
import { SYNC_COMPLETE_EVENT } from './SYNC_COMPLETE_EVENT';

expectConsole(
  '[ProgrammationSync] Operators left out: no manager could log in any more',
  '[SorvakProgrammationSyncHost] Error',
  '[SorvakProgrammationSyncHost] BackOfficeRefusal: non',
  '[SorvakProgrammationSyncHost] BackOfficeRefusal: article 401 inconnu',
);

const { requestSorvakProgrammationSync, requestPendingResyncIfQueued, isSyncActive } =
  SorvakProgrammationSyncController;
const CONTEXT = 'GET catalog/push-creates-context';
const pulls = () => running.office.heard.filter(({ request }) => request.startsWith('GET catalog/pull'));

let running: Awaited<ReturnType<typeof pairedRegister>>;
beforeEach(async () => {
  running = await pairedRegister();
  render(<SorvakProgrammationSyncHost />, { wrapper: AroundScreen });
});
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  ConfigAuthorityService.setCatalogLocked(false);
  ticketActions.clearCart();
  await running.close();
});

/** Holds back this request of the back office until the answer of this function is called. */
function hold(held: string): () => void {
  let release = () => {};
  const released = new Promise<undefined>((resolve) => (release = () => resolve(undefined)));
  running.office.fate = async (request) => (request === held ? released : undefined);
  return release;
}
/** An article that the back office has. */
const the = {
  ...{ libelle: 'THE', prix: 4, prixType: 'unique', typeArticle: 'normal', actif: true },
  dateCreation: '2024-01-01T00:00:00.000Z',
};
const heard = (wanted: string) => running.office.heard.filter(({ request }) => request === wanted).length;

test('whoever asks sees the window at once, and it stays until the catalogue is exchanged', async () => {
  const goOn = hold('GET resync-pending');
  let free = () => {};
  void inCatalogueQueue(() => new Promise<void>((resolve) => (free = resolve)));
  const completed = vi.fn();
  const stop = deviceEvents.on(SYNC_COMPLETE_EVENT, completed);
  const ends = Promise.all([requestSorvakProgrammationSync(), requestSorvakProgrammationSync()]);
  await screen.findByText('Mise à jour en cours');
  goOn();
  free();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.getByLabelText('Progression')).toBeTruthy();
  await screen.findByText('Caisse à jour !');
  await ends;
  expect([pulls().length, completed.mock.calls.length, isSyncActive()]).toEqual([1, 1, false]);
  fireEvent.click(screen.getByText('Retour à la caisse'));
  expect(screen.queryByRole('dialog')).toBeNull();
  stop();
});

test('the sales go out behind the window once it was closed, and hold up no other sync', async () => {
  sellVente({ id: 'slow', lignes: [] });
  const goOn = hold('POST sales/push-batch');
  await requestSorvakProgrammationSync();
  await waitFor(() => expect(heard('POST sales/push-batch')).toBeGreaterThan(0));
  fireEvent.click(await screen.findByText('Retour à la caisse'));
  expect([screen.queryByRole('dialog'), isSyncActive()]).toEqual([null, false]);

  await requestSorvakProgrammationSync();
  expect(pulls()).toHaveLength(2);
  fireEvent.click(await screen.findByText('Retour à la caisse'));
  goOn();
  await waitFor(() => expect([...running.office.house.sales.keys()]).toEqual(['slow']));
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(screen.queryByRole('dialog')).toBeNull();
});

test.each([
  ['by itself', () => {}],
  // The line to the back office opens with each pairing, and sends what is missing there.
  ['while its line sends the sales', () => SorvakSaleSyncService.pushUnsentTicketsAfterManualSync()],
])('the first sync, %s, says what was sent', async (_, beside) => {
  addArticle('a1', 3);
  addArticle('a2', 3);
  for (const id of ['s1', 's2', 's3']) sellVente({ id, lignes: [] });
  void beside();
  await requestSorvakProgrammationSync();
  await screen.findByText(
    '2 articles ont été envoyés au back-office. 3 tickets de vente ont été transmis au suivi.',
  );
});

test('an empty house is filled by one sync, which says so', async () => {
  addArticle('a1', 3);
  running.office.house.tier = 'full';
  const goOn = hold('GET resync-pending');
  await persistBoSyncTierFromResponse({ bo_sync_tier: 'full' });
  const synced = requestSorvakProgrammationSync();
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  goOn();
  await synced;
  await screen.findByText(/^1 article a été envoyé au back-office/);
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect([pulls().length, running.office.house.locked]).toEqual([1, true]);
});

test('what the back office refuses is said in place of "à jour"', async () => {
  running.office.house.write('article:a2', the);
  await requestSorvakProgrammationSync();
  fireEvent.click(await screen.findByText('Retour à la caisse'));
  addArticle('a1', 3);
  await requestSorvakProgrammationSync();
  await screen.findByText(/^Le back-office n'a pas repris 1 élément de cette caisse/);
  expect(screen.getByText('Terminé')).toBeTruthy();
});

test.each<[string, Fault, RegExp]>([
  [CONTEXT, 'request lost', /connexion au serveur a échoué/],
  ['GET catalog/pull', { status: 403, says: { error: 'non' } }, /n'est plus liée/],
  ['GET catalog/pull', { status: 400, says: { error: 'article 401 inconnu' } }, /erreur est survenue/],
])(
  'when "%s" fails with %j the window says what can be done, and it can be tried again',
  async (request, fault, text) => {
    running.office.fail(request, fault);
    await requestSorvakProgrammationSync();
    expect(await screen.findByText(text)).toBeTruthy();
    fireEvent.click(screen.getByText('Fermer'));
    await requestSorvakProgrammationSync();
    expect(await screen.findByText('Caisse à jour !')).toBeTruthy();
  },
);

const askedThere = () => requestSorvakProgrammationSync({ waitsForCart: true });
const sell = () => {
  ticketActions.addItem(addArticle('a1', 3));
  return ticketActions.clearCart;
};
const chooseTable = () => {
  ticketActions.setTable('4');
  return () => ticketActions.setTable(null);
};
const typeNumber = () => {
  ticketActions.setNumericInput('4');
  return ticketActions.clearNumericInput;
};
const countDrawer = () => {
  const { result, unmount } = renderHook(() => useMontants(['CHF']));
  act(() => result.current.saisir('CHF').onChangeValeur('5'));
  return unmount;
};

test.each<[string, () => Promise<unknown>, () => () => void]>([
  ['a sale', askedThere, sell],
  ['a sale on a restored register', SeedingService.resumePendingSeeding, sell],
  ['a table', askedThere, chooseTable],
  ['a number on the keypad', askedThere, typeNumber],
  ['the first count of the drawer', askedThere, countDrawer],
  ['a dialog', askedThere, () => openLayer('dialog', () => {}).close],
])('%s that is begun just before a sync isn’t covered', async (_, start, begin) => {
  running.office.house.write('article:a2', the);
  await seedingRecord.begin('adopt_bo', null);
  const letGo = hold('GET resync-pending');
  let free = () => {};
  void inCatalogueQueue(() => new Promise<void>((resolve) => (free = resolve)));
  const goOn = () => {
    letGo();
    free();
  };
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const done = start();
  for (let turn = 0; turn < 20; turn++) await new Promise(setImmediate);
  const end = begin();
  goOn();
  await vi.advanceTimersByTimeAsync(10_000);
  await inCatalogueQueue(() => {});
  expect([pulls().length, screen.queryByRole('dialog')]).toEqual([0, null]);
  end();
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  await done;
  await screen.findByText('Caisse à jour !');
  expect(pulls()).toHaveLength(1);
});

test('a sync doesn’t wait for the floor plan, which lies open between guests', async () => {
  const plan = openLayer('notice', () => {});
  await askedThere();
  await screen.findByText('Caisse à jour !');
  plan.close();
});

test('after a sync that failed, only somebody here starts another one for ten minutes', async () => {
  const { house } = running.office;
  house.tier = 'full';
  await requestSorvakProgrammationSync();
  fireEvent.click(await screen.findByText('Retour à la caisse'));
  house.resyncs = ['r1'];
  // As when the line opens again while the catalogue doesn't come.
  running.office.fate = (request) => {
    if (request !== 'GET catalog/pull') return undefined;
    void requestPendingResyncIfQueued();
    void SeedingService.resumePendingSeeding();
    return 'request lost';
  };
  await seedingRecord.begin('adopt_bo', null);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const before = pulls().length;
  await requestPendingResyncIfQueued();
  await vi.waitFor(() => fireEvent.click(screen.getByText('Fermer')));
  const settle = async () => {
    for (let turn = 0; turn < 200; turn++) await new Promise(setImmediate);
  };
  await settle();
  await vi.advanceTimersByTimeAsync(590_000);
  await settle();
  expect([pulls().length - before, screen.queryByRole('dialog')]).toEqual([1, null]);
  running.office.fate = () => undefined;
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await waitFor(() => expect(house.resyncs).toEqual([]));
});

test('what the back office asks for waits for the end of the sale, and only that is acknowledged', async () => {
  const { house } = running.office;
  house.tier = 'full';
  await requestSorvakProgrammationSync();
  house.resyncs = ['r1'];
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  ticketActions.addItem(addArticle('a1', 3));
  const before = pulls().length;
  const done = requestPendingResyncIfQueued();
  await vi.waitFor(() => expect(running.office.heard.at(-1)!.request).toBe('GET resync-pending'));
  expect(pulls().length).toBe(before);
  running.office.fate = (request) => {
    if (request === 'GET catalog/pull') house.resyncs = ['r1', 'r2'];
    return undefined;
  };
  ticketActions.clearCart();
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  await done;
  expect(pulls().length).toBe(before + 1);
  expect(house.resyncs).toEqual(['r2']);
});
