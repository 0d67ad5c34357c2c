/*
 * Starts the device for the data folder and port given on the command line, with Vite compiling
 * the pages as they are asked for, then prints the register's address and the guests' address, one
 * a line.
 */
import { join } from 'node:path';
import { createServer } from 'vite';
import { serveRegister } from '../../device/serveRegister';

const [dataFolder = '', port] = process.argv.slice(2);

/** The device with pages made for the journeys, which never reload by themselves. */
const register = await serveRegister({
  dataFolder,
  address: '127.0.0.1',
  port: Number(port),
  async page() {
    const root = join(import.meta.dirname, '../..');
    const vite = await createServer({
      root,
      cacheDir: join(root, 'node_modules/.vite-journeys'),
      server: { middlewareMode: true, hmr: false, ws: false, watch: null },
    });
    return vite.middlewares;
  },
});
console.log(`${register.address}\n${register.guestAddress}`);
