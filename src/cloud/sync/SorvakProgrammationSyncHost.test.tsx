// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Fault } from '../../../fakes/back_office/startBackOffice';
import { ticketActions } from '../../cart/ticketActions';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { deviceEvents } from '../../platform/deviceEvents';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { pairedRegister } from '../../testing/pairedRegister';
import { inCatalogueQueue } from '../catalogueQueue';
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

test('the window opens when the sync’s turn comes, stays until it has ended, and tells what it brought', async () => {
  let goOn = () => {};
  void inCatalogueQueue(() => new Promise<void>((resolve) => (goOn = resolve)));
  running.office.delay = 50;
  const completed = vi.fn();
  const stop = deviceEvents.on(SYNC_COMPLETE_EVENT, completed);
  const ends = Promise.all([requestSorvakProgrammationSync(), requestSorvakProgrammationSync()]);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect([isSyncActive(), screen.queryByRole('dialog')]).toEqual([true, null]);

  goOn();
  await screen.findByText('Mise à jour en cours');
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.getByLabelText('Progression')).toBeTruthy();
  await screen.findByText('Caisse à jour !');
  await ends;
  expect([pulls().length, completed.mock.calls.length, isSyncActive()]).toEqual([1, 1, false]);
  fireEvent.click(screen.getByText('Retour à la caisse'));
  expect(screen.queryByRole('dialog')).toBeNull();
  stop();
});

test.each<[string, Fault, RegExp]>([
  [CONTEXT, 'request lost', /connexion au serveur a échoué/],
  ['GET catalog/pull', { status: 403, says: { error: 'non' } }, /n'est plus liée/],
  ['GET catalog/pull', { status: 400, says: { error: 'article 401 inconnu' } }, /erreur est survenue/],
])('when "%s" fails with %j the window says what can be done', async (request, fault, text) => {
  running.office.fail(request, fault);
  await requestSorvakProgrammationSync();
  expect(await screen.findByText(text)).toBeTruthy();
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
