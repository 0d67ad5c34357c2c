import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { cafeFrancais } from './cafeFrancais';
import { restaurantSuisse } from './restaurantSuisse';

export type Configurator = {
  /** For the installation setting `configuratorAddress`. */
  readonly address: string;
  /** What is served, by code; may be changed at any time. A text is sent as it is. */
  readonly files: Map<string, unknown>;
  close(): Promise<void>;
};

/** The service that hands a prepared configuration to whoever has its code: REST-2025 is Swiss, CAFE-2025 French. */
export async function startConfigurator(port = 0): Promise<Configurator> {
  const files = new Map<string, unknown>([
    ['REST-2025', restaurantSuisse],
    ['CAFE-2025', cafeFrancais],
  ]);
  const server = createServer((request, response) => {
    const [, code] = /^\/configurer\/configs\/([^/]+)\.json$/.exec(request.url ?? '') ?? [];
    const file = files.get(code ?? '');
    if (request.method !== 'GET' || file === undefined) return response.writeHead(404).end();
    response.writeHead(200, { 'Content-Type': 'application/json' });
    response.end(typeof file === 'string' ? file : JSON.stringify(file));
  });
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/configurer`,
    files,
    async close() {
      server.close();
      server.closeAllConnections();
      await once(server, 'close');
    },
  };
}
