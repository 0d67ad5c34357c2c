import { expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { freshRegister } from '../../testing/freshRegister';
import { slipQueue } from './slipQueue';

test('a slip that may be lost is told after each restart, until somebody has read of it', async () => {
  const register = await freshRegister();
  const contexte = { table: '12', numero: null, plats: ['1x Steak'] };
  slipQueue.failedElsewhere({ imprimanteId: 'cuisine', imprimante: 'Cuisine', contexte });
  expect(slipQueue.takeLost()).toHaveLength(1);
  RealmService.close();

  for (const [expected, isRead] of [
    [1, false],
    [1, true],
    [0, false],
  ] as const) {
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
    expect(lost).toMatchObject(Array(expected).fill({ contexte, isUnsure: true }));
    if (isRead) await next.slipQueue.closeLost(lost);
    next.RealmService.close();
  }
  await register.close();
});
