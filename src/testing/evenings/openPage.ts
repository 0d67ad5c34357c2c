/*
 * Opens the register's page inside the test process, and closes it so that another can follow on
 * the same data folder. `openPage` drops the cached modules, loads them anew, starts a device and
 * opens the database, then hands out all exports in one object. `settled` tells when file and
 * network work has died down, which `close` needs before and after it moves the faked clock.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { vi } from 'vitest';

/**
 * Imports at the head of the file would be shared by all pages; these run after `vi.resetModules`
 * and give each page its own state.
 */
const load = async () => ({
  ...(await import('../../../device/createDevice')),
  ...(await import('../../cart/operation/abandonnerPanier')),
  ...(await import('../../cart/operation/cartOperation')),
  ...(await import('../../cart/paiements/hasUnstoredMoney')),
  ...(await import('../../cart/paiements/paiementStore')),
  ...(await import('../../cart/ticketActions')),
  ...(await import('../../cart/ticketStore')),
  ...(await import('../../cash_session/CashSessionService')),
  ...(await import('../../data/RealmService')),
  ...(await import('../../i18n/i18n')),
  ...(await import('../../operators/AuthService')),
  ...(await import('../../operators/UserService')),
  ...(await import('../../payment/card/useTerminals')),
  ...(await import('../../payment/dialog/Encaissement')),
  ...(await import('../../payment/moves/followOrders')),
  ...(await import('../../payment/moves/ordersOfCart')),
  ...(await import('../../payment/SeparationNoteService')),
  ...(await import('../../payment/TicketLoadingService')),
  ...(await import('../../payment_modes/ModePaiementService')),
  ...(await import('../../platform/platform')),
  ...(await import('../../sale/start/startCart')),
  ...(await import('../../sale/table/quitterTablePerdue')),
  ...(await import('../../terminals/closing/TpeBalanceService')),
  ...(await import('../../terminals/NexiOpiService')),
  ...(await import('../../terminals/openPaymentEvents')),
  ...(await import('../../terminals/TERMINAL_MODELS')),
  ...(await import('../../ticket_panel/operation/enregistrerPanier')),
  ...(await import('../../ui/layers/topLayer')),
  ...(await import('../addArticle')),
  ...(await import('../addMode')),
  ...(await import('../sellElsewhere')),
  ...(await import('../writeSettings')),
});

/**
 * Needs the real `setImmediate`: under a faked one `settled` would never get on.
 */
const nextRound = () => new Promise((resolve) => setImmediate(resolve));
const isUnderWay = (name: string) =>
  /^(FSReq|CloseReq|TCPConnect|ShutdownWrap|WriteWrap|GetAddrInfo)/.test(name);

/** Resolves once nothing goes on any more but what waits for the clock or for somebody. */
export async function settled(): Promise<void> {
  // Five calm rounds in a row are needed, as one finished request may start the next. A file read
  // seen after four calm rounds sets the count back to 0.
  for (let calm = 0; calm < 5; ) {
    await nextRound();
    calm = process.getActiveResourcesInfo().some(isUnderWay) ? 0 : calm + 1;
  }
}

/** The register's page as a reload opens it: with modules of its own, on the data that the last one has left. */
export async function openPage(dataFolder: string, network: string) {
  vi.resetModules();
  // Frames go through `setTimeout`, so they follow the faked clock and `close` can clear them.
  globalThis.requestAnimationFrame = (draw) => setTimeout(draw, 16) as never;
  const own = await load();
  const device = await own.createDevice({
    dataFolder,
    own: { network: `${network}.1` },
    peripherals: {},
    volumes: async () => [],
  });
  own.providePlatform(device.platform);
  await own.RealmService.init();
  // A hook can only be called while a component renders, so an empty one is rendered once to get
  // at its result.
  let terminals!: ReturnType<typeof own.useTerminals>;
  renderToStaticMarkup(
    createElement(() => {
      terminals = own.useTerminals();
      return null;
    }),
  );
  return {
    ...own,
    terminals,
    async close() {
      own.RealmService.close();
      await device.stop();
      await settled();
      // The requests that this has ended notice it within a second; what else waits there never comes.
      vi.advanceTimersByTime(1000);
      await settled();
      // Clearing the timers also puts the faked clock back to where it started. The time is kept
      // and set again, or the next page would open earlier than the last one closed.
      const now = Date.now();
      vi.clearAllTimers();
      vi.setSystemTime(now);
    },
  };
}

export type Page = Awaited<ReturnType<typeof openPage>>;
