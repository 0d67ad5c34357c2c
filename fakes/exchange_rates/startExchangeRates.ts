/*
 * Serves a fixed table of exchange rates over HTTP, converted to whichever of its currencies the
 * path asks for.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

/** What one franc buys. */
const PER_FRANC: Readonly<Record<string, number>> = {
  CHF: 1,
  EUR: 1.0684,
  USD: 1.2521,
  GBP: 0.9287,
  JPY: 171.3,
};

/** The public service that says what currencies are worth. */
export async function startExchangeRates({ port = 0 } = {}) {
  const server = createServer((request, response) => {
    // Another path ends in the same 404 as an unknown currency, since neither finds a rate.
    const base = /^\/v4\/latest\/([A-Z]{3})$/.exec(request.url ?? '')?.[1] ?? '';
    const own = PER_FRANC[base];
    if (own === undefined) {
      response.writeHead(404).end();
      return;
    }
    // Dividing by the base's own units turns rates per franc into rates per base: for EUR, CHF is
    // 1 / 1.0684, about 0.936, and EUR itself is exactly 1.
    const rates = Object.entries(PER_FRANC).map(([code, units]) => [code, units / own]);
    response.end(JSON.stringify({ base, rates: Object.fromEntries(rates) }));
  });
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  return {
    /** For the installation setting `exchangeRateAddress`. */
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async close(): Promise<void> {
      server.close();
      // Connections kept alive would otherwise hold the server open.
      server.closeAllConnections();
      if (server.listening) await once(server, 'close');
    },
  };
}
