import { expect, test, vi } from 'vitest';
import { freshRegister } from '../../testing/freshRegister';
import type { MeshFrame } from '../transport/MeshFrame';
import { SalesComparison } from './SalesComparison';

test('registers compare once all that they asked for has come, or one has left them without an answer for long', async () => {
  const register = await freshRegister();
  const said: MeshFrame[] = [];
  const line = () => ({
    connected: true,
    sent: async () => true,
    send: (frame: MeshFrame) => said.push(frame) > 0,
  });
  const [silent, other] = [line(), line()];
  const comparison = new SalesComparison({
    getPeers: () => [silent, other],
    isConnecting: () => false,
    readTicket: () => null,
    isOfSameWipe: () => true,
  });
  comparison.asks(silent);
  comparison.answered(other);
  await comparison.proceed();
  expect(said).toEqual([]);

  // Eleven minutes exceed the ten that an unanswered question may hold the others up. Only Date is
  // faked, so real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 11 * 60_000 });
  await comparison.proceed();
  expect(said).toMatchObject([{ type: 'TICKETS', tickets: [], comparaison: { sommes: {} } }]);
  vi.useRealTimers();
  await register.close();
});
