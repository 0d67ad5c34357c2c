/*
 * Checks on the real key-value file that a slip passing from the relay's queue to the lost slips
 * is in the file after each write.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { platform } from '../../platform/platform';
import '../../printing/printForOthers';
import { slipQueue } from '../../printing/slips/slipQueue';
import { freshRegister } from '../../testing/freshRegister';
import { MultiCaisseSyncService } from '../MultiCaisseSyncService';

test('a slip that another register couldn’t print is found after a power cut, whenever that comes', async () => {
  const register = await freshRegister();
  const found: boolean[] = [];
  for (const name of ['set', 'setMany'] as const) {
    const write = platform.keyValue[name] as (...values: unknown[]) => Promise<void>;
    // Reads the file right after each real write, which is what a restart would find at that
    // moment.
    vi.spyOn(platform.keyValue, name).mockImplementation(async (...values: unknown[]) => {
      await write(...values);
      found.push(readFileSync(join(register.folder, 'key-values.json'), 'utf8').includes('1x Steak'));
    });
  }
  const { printRelay } = MultiCaisseSyncService;
  const { correlationId } = printRelay.sendPrintRequest({
    targetDeviceId: 'BAR',
    imprimanteId: 'cuisine',
    kind: 'production',
    content: 'slip',
    copies: 1,
    contexte: { table: '12', numero: null, plats: ['1x Steak'] },
  });
  // Without this wait, the failure's write would replace the waiting one under the same key, and
  // the queued job would never reach the disk.
  await printRelay.kept();
  printRelay.resolveAck(correlationId, false);
  const lost = slipQueue.takeLost();
  expect(lost).toHaveLength(1);
  await printRelay.kept();
  // At least two writes, so that the next check can't pass on an empty list.
  expect(found.length).toBeGreaterThan(1);
  expect(found).not.toContain(false);
  await slipQueue.closeLost(lost);
  await register.close();
});
