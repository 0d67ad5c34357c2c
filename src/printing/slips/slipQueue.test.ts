/*
 * Gives up a slip for another register, then restarts the app three times on the same data. The
 * loss must come back until `closeLost` was called for it, and `isUnsure` must hold only for the
 * failed print.
 */
import { expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { localPrints } from '../../mesh/relay/localPrints';
import { platform } from '../../platform/platform';
import { freshRegister } from '../../testing/freshRegister';
import '../printForOthers';
import { slipQueue } from './slipQueue';

test.each([
  ['couldn’t print', 'failed', true],
  ['never got', 'expired', false],
] as const)(
  'a slip that another register %s is told after each restart of the evening, until somebody has read of it',
  async (_, why, isUnsure) => {
    // Only the date is faked, so real timers still run.
    vi.useFakeTimers({ toFake: ['Date'] });
    const register = await freshRegister();
    const contexte = { table: '12', numero: null, plats: ['1x Steak'], imprimante: 'Cuisine' };
    const message = { type: 'PRINT_JOB', imprimanteId: 'cuisine' } as const;
    const job = { jobId: 'slip', targetDeviceId: 'BAR23456', kind: 'production', creeLe: 0 } as const;
    localPrints.giveUp({ ...job, contexte, message }, why);
    const told = slipQueue.takeLost();
    expect(told).toHaveLength(1);
    RealmService.close();
    // Still within the 12 hours for which the queue keeps a loss.
    vi.setSystemTime(Date.now() + 11 * 3_600_000);

    // Found but left unread, found and closed, then gone.
    for (const [expected, isRead] of [
      [1, false],
      [1, true],
      [0, false],
    ] as const) {
      // New module instances start with an empty queue, which must read the loss from storage.
      vi.resetModules();
      const next = {
        ...(await import('../../platform/platform')),
        ...(await import('../../data/RealmService')),
        ...(await import('./slipQueue')),
      };
      next.providePlatform(platform);
      await next.RealmService.init();
      await next.slipQueue.restore();
      const lost = next.slipQueue.takeLost();
      expect(lost).toMatchObject(Array(expected).fill({ contexte, isUnsure }));
      if (isRead) await next.slipQueue.closeLost(lost);
      next.RealmService.close();
    }
    // The first queue still remembers the loss and would write it again in the next case.
    await slipQueue.closeLost(told);
    await register.close();
    vi.useRealTimers();
  },
);
