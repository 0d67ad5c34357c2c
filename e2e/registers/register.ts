/*
 * Runs one register as a child process: it starts the services on the data folder named in its
 * arguments, then carries out the orders its parent sends and answers each under the same id. The
 * order of the start matters: the clock and timers are shifted first, the platform is provided
 * next, and the services are loaded after that.
 */
import './shiftTime';
import { createDevice } from '../../device/createDevice';
import { playDiscovery } from '../../fakes/playDiscovery';
import { ConfigurationManagerService } from '../../src/data/ConfigurationManagerService';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { cutTcp } from './cutTcp';
import type { Tap } from './operator';

/** One register without its screens, which does what its parent process says. */
export type Order =
  | { readonly play: Tap; readonly values: readonly [string, string, string, number] }
  | { readonly cut: string }
  | { readonly mend: string }
  /** `restore` brings back what it held at the last `backup`. */
  | { readonly database: 'backup' | 'restore' }
  /** It gets another number among the registers. */
  | { readonly renumber: number }
  | { readonly tell: 'held' | 'peers' | 'lostSlips' };

const [dataFolder = '', network = '', neighbourhood] = process.argv.slice(2);
const device = await createDevice({ dataFolder, peripherals: {}, own: { network } });
/**
 * Kept by name because the services and the orders `cut` and `mend` must work on the same wrapper.
 */
const tcp = cutTcp(device.platform.tcp);
const discovery = neighbourhood ? playDiscovery(neighbourhood, network) : device.platform.discovery;
providePlatform({ ...device.platform, tcp, discovery });
await RealmService.init();

// Services look at the machine as soon as they are loaded.
await import('../../src/app/start/otherMachines');
/**
 * Imported dynamically: a static import would be hoisted and run ahead of `providePlatform`.
 */
const { slipOutbox } = await import('../../src/printing/slips/slipOutbox');
const { slipQueue } = await import('../../src/printing/slips/slipQueue');
const { MultiCaisseSyncService } = await import('../../src/mesh/MultiCaisseSyncService');
const { CashSessionService } = await import('../../src/cash_session/CashSessionService');
const { BackupService } = await import('../../src/backup/BackupService');
const { held, lostSlips, play } = await import('./operator');
await slipQueue.restore();
await MultiCaisseSyncService.init();
await slipOutbox.send();
// A start on a folder whose session is still open goes on with that session.
if (!CashSessionService.getSessionOuverte())
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });

/**
 * Held in this process's memory alone: after a kill there is none, and `restore` then changes
 * nothing and answers null.
 */
let backup: Parameters<typeof BackupService.restoreBackupFromData>[0] | undefined;
async function keepOrRestore(what: 'backup' | 'restore'): Promise<unknown> {
  if (what === 'restore')
    return backup && BackupService.restoreBackupFromData(backup, { clearExisting: true });
  // The clone shares no object with the export, so later sales can't alter what was kept.
  backup = { data: structuredClone(BackupService.exportAllData(RealmService.getReadable())) };
  return null;
}

async function carryOut(order: Order): Promise<unknown> {
  if ('play' in order) return play(order.play, order.values);
  if ('cut' in order) return tcp.cut(order.cut);
  if ('mend' in order) return tcp.mend(order.mend);
  if ('database' in order) return keepOrRestore(order.database);
  if ('renumber' in order)
    return ConfigurationManagerService.updateConfiguration('code_caisse', String(order.renumber));
  if (order.tell === 'peers') return MultiCaisseSyncService.getMeshStatus().peerCount;
  return order.tell === 'held' ? held() : lostSlips();
}

// Orders aren't queued: one may begin while another still waits, and the id tells their answers
// apart.
process.on('message', async ({ id, order }: { id: number; order: Order }) => {
  try {
    // JSON drops a property that is undefined; null keeps `answer` in the message.
    process.send!({ id, answer: (await carryOut(order)) ?? null });
  } catch (error) {
    process.send!({ id, failure: String((error as Error).stack) });
  }
});
process.on('disconnect', () => process.exit());
// Sent last, when the start is over and the listener above can take orders.
process.send!({ id: 0 });
