import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

/** The maker's app store, which offers one version. */
export async function startAppStore({ port = 0, version = '99.1.0' } = {}) {
  const content = Buffer.from(`Quillora ${version}`);
  const store = {
    /** For the installation setting `appStoreAddress`. */
    address: '',
    /** What the manifest says besides, or in place of, the version and its package. */
    manifest: {} as Record<string, unknown>,
    /** Said of the package in place of giving it. */
    refusal: null as number | null,
    /** The package never ends, and comes little by little. */
    trickles: false,
    async close(): Promise<void> {
      server.close();
      server.closeAllConnections();
      if (server.listening) await once(server, 'close');
    },
  };
  const server = createServer((request, response) => {
    if (request.url?.startsWith('/api/v2/apps/quillora/latest?channel=stable&t=')) {
      const sha256 = createHash('sha256').update(content).digest('hex');
      const manifest = { version, downloadUrl: `${store.address}/package`, sha256, ...store.manifest };
      response.end(JSON.stringify(manifest));
    } else if (store.trickles && request.method === 'GET') {
      const drops = setInterval(() => response.write(' '), 10);
      response.on('close', () => clearInterval(drops));
    } else if (request.url === '/package' && !store.refusal) response.end(content);
    else response.writeHead(store.refusal ?? 404).end();
  });
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');
  store.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return store;
}
