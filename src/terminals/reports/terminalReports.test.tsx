// @vitest-environment jsdom
import { readFile } from 'node:fs/promises';
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../../fakes/printer/startNetworkPrinter';
import { playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { RealmService } from '../../data/RealmService';
import type { NewRecord } from '../../data/store/Stored';
import { platform, providePlatform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPrinter } from '../../testing/addPrinter';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { readPrint } from '../../testing/readPrint';
import { writeSettings } from '../../testing/writeSettings';
import { WorldlineTimService } from '../WorldlineTimService';
import { getActionChipColor, getLevelIconName } from './logLook';
import { TpeBalanceReport } from './TpeBalanceReport';
import { TpeLogsReport } from './TpeLogsReport';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  vi.useFakeTimers({ now: new Date('2025-03-15T12:00'), toFake: ['Date'] });
});
afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  await register.close();
});

const tap = (name: string) => fireEvent.click(findButton(name));
function write<N extends 'ClotureTpe' | 'TpeLog'>(type: N, records: readonly NewRecord<N>[]): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (const record of records) realm.create(type, record);
  });
}

test('closings of the month are listed with their receipts, printed again, and joined by a new one', async () => {
  platform.worldlineTim = playWorldlineTerminal().sdk;
  writeSettings({ tim_terminal_id: '12345678' });
  const closing = { tpeModel: 'nexi_opi', success: true };
  write('ClotureTpe', [
    { ...closing, id: 'february', dateCreation: new Date('2025-02-28T23:00'), receiptClient: 'FEVRIER' },
    { ...closing, id: 'failed', dateCreation: new Date('2025-03-01T08:00'), success: false, error: 'Panne' },
    {
      ...closing,
      id: 'nexi',
      dateCreation: new Date('2025-03-14T23:05'),
      receiptClient: 'VISA : 3 x  45.50',
    },
  ]);
  render(<TpeBalanceReport />, { wrapper: AroundScreen });
  fireEvent.click(await screen.findByText('14.03.2025 23:05'));
  screen.getByText('Détail par marque');
  screen.getByText('VISA : 3 x  45.50', { normalizer: (text) => text });
  expect(screen.queryByText('Ticket commerçant')).toBeNull();
  fireEvent.click(screen.getByText('14.03.2025 23:05'));
  expect(screen.queryByText('Détail par marque')).toBeNull();
  screen.getByText('Panne');
  expect(screen.queryByText('28.02.2025 23:00')).toBeNull();

  tap('Réimprimer');
  await screen.findByText('Aucune imprimante de caisse configurée');
  await screen.findByText('Réimpression échouée');
  const printer = await startNetworkPrinter();
  addPrinter('caisse', printer);
  tap('Réimprimer');
  await screen.findByText('Ticket de clôture réimprimé');
  expect(readPrint((await printer.ended(1))[0]!)).toContain('VISA : 3 x  45.50');

  tap('Lancer la clôture');
  await screen.findByText('Clôture TPE effectuée avec succès et ticket imprimé');
  await screen.findByText('15.03.2025 12:00');
  await printer.stop();
});

test('the journal of the day opens entry by entry, and is saved where the register says', async () => {
  expectConsole('TpeLogService: Erreur export logs natifs');
  const entry = { level: 'info', source: 'service', action: 'commit', message: 'Commit réussi' };
  const day = 24 * 60 * 60 * 1000;
  write('TpeLog', [
    { ...entry, id: 'old', timestamp: new Date(Date.now() - 91 * day) },
    { ...entry, id: 'now', timestamp: new Date('2025-03-15T11:05:07'), details: '{"seq":58}' },
  ]);
  const shared = vi.fn(async () => {});
  providePlatform({ ...platform, share: shared });
  render(<TpeLogsReport />, { wrapper: AroundScreen });
  fireEvent.click(await screen.findByText('Commit réussi'));
  screen.getByText('{"seq":58}');
  screen.getByText('1 log applicatif');
  screen.getByText('15.03 11:05:07');

  tap('Exporter logs app');
  const toast = await screen.findByText(/^Fichier sauvegardé dans Downloads\/Quillora\/logs-tpe-app-/);
  const name = toast.textContent.split('/').at(-1)!;
  expect(platform.files.downloads).toMatch(/ownloads\/Quillora$/);
  expect(await readFile(`${platform.files.downloads}/${name}`, 'utf8')).toContain('Commit réussi');
  expect(shared).toHaveBeenCalled();
  tap('Exporter logs SDK');
  await screen.findByText('Module WorldlineTim non disponible.');

  tap('Purger');
  expect(RealmService.getReadable().all('TpeLog').count()).toBe(2);
  const { write: store } = platform.database;
  platform.database.write = () => {
    throw new Error('disk full');
  };
  tap('Purger');
  await screen.findByText('Erreur lors de la purge des logs');
  platform.database.write = store;
  tap('Purger');
  tap('Purger');
  await screen.findByText('1 anciens logs supprimés');
  await waitFor(() => screen.getByText('Commit réussi'));
  tap('Purger');
  tap('Purger');
  await screen.findByText('Aucun log de plus de 90 jours à supprimer');
});

test.each([
  ['error', 'commit', 'close-circle', 'danger'],
  ['warn', 'cancel', 'warning', 'danger'],
  ['info', 'commit', 'information-circle', 'success'],
  ['info', 'NexiOPI:commit', 'information-circle', 'default'],
])('%s of %s', (level, action, icon, chip) => {
  expect([getLevelIconName(level), getActionChipColor(action, level)]).toEqual([icon, chip]);
});
