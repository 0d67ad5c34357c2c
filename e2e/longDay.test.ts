import { setTimeout } from 'node:timers/promises';
import { expect } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import { startMachines } from '../fakes/restaurant/startMachines';
import { journey } from './journey';
import { endSale } from './operator/endSale';
import { openTable } from './operator/openTable';
import { order } from './operator/order';
import { pay } from './operator/pay';
import { sendOrder } from './operator/sendOrder';
import { tap } from './operator/tap';
import { ticketOf } from './operator/ticketOf';

const SALES = 6;

journey('a register that sells for weeks keeps nothing of the sales that are done', async (stage) => {
  const host = ownAddress();
  const machines = await startMachines({ host, onPaper() {} });
  const page = await stage.openRestaurant({ host });
  const browser = await stage.browser.newCDPSession(page);
  await browser.send('Performance.enable');

  async function sell(): Promise<void> {
    await openTable(page, '4');
    await order(page, 'Boissons > Chaud > Café');
    await order(page, 'Boissons > Chaud > Croissant');
    await sendOrder(page);
    await openTable(page, '4');
    await tap(ticketOf(page), 'Encaissement');
    await pay(page, 'Espèces');
    await endSale(page);
    await tap(page, 'Plan de salle');
    await tap(page.getByRole('dialog', { name: 'Plan de salle' }), 'Fermer');
  }

  /** How many elements and listeners the page holds once everything that is unreachable has gone. */
  async function held(): Promise<readonly number[]> {
    await browser.send('HeapProfiler.collectGarbage');
    const { metrics } = await browser.send('Performance.getMetrics');
    return ['Nodes', 'JSEventListeners'].map((count) => metrics.find(({ name }) => name === count)!.value);
  }

  for (let i = 0; i < 3; i++) await sell();
  /**
   * The browser's engine may hold on to one element that was measured, such as the cart's lines; what the sales leave
   * behind grows with each of them.
   */
  async function grown(): Promise<number> {
    const before = await held();
    for (let i = 0; i < SALES; i++) await sell();
    const look = async () => Math.max(...(await held()).map((now, place) => now - before[place]!));
    let least = await look();
    // Some of the last sale may still be on its way to a printer.
    for (let second = 0; second < 10 && least >= SALES; second++) {
      await setTimeout(1000);
      least = Math.min(least, await look());
    }
    return least;
  }
  await expect.poll(grown, { timeout: 100_000 }).toBeLessThan(SALES);
  await machines.stop();
});
