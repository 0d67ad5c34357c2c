/*
 * Starts the register from the command line: checks the options, takes the lock of the data
 * folder, prepares the page and serves it. The lock decides between two ways. Whoever gets it
 * serves and writes the addresses to a file; whoever doesn't prints the addresses from that file
 * and ends. A signal stops the register before the lock is released, so that the next start finds
 * the folder free.
 */
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import sirv from 'sirv';
import { buildPage } from './buildPage';
import { defaultDataFolder } from './defaultDataFolder';
import { holdLock } from './holdLock';
import { keepRunning } from './keepRunning';
import { readInstallationSettings } from './readInstallationSettings';
import { type ServeOptions, serveRegister } from './serveRegister';

const ROOT = join(import.meta.dirname, '..');

async function start(): Promise<void> {
  const { values } = parseArgs({
    options: {
      data: { type: 'string' },
      port: { type: 'string', default: '8300' },
      address: { type: 'string' },
      dev: { type: 'boolean', default: false },
    },
  });
  const { address = '127.0.0.1' } = values;
  const port = Number(values.port);
  if (!/^127(\.\d{1,3}){3}$/.test(address))
    throw new Error(`The register is for this machine alone: its address begins with "127.", not ${address}`);
  if (!Number.isInteger(port) || port < 0 || port > 65535)
    throw new Error(`${values.port} is no port number`);

  // What the register stores is readable by this account alone.
  const usualMask = process.umask(0o077);
  const dataFolder = resolve(values.data ?? defaultDataFolder());
  mkdirSync(dataFolder, { recursive: true });
  const lock = holdLock(join(dataFolder, 'lock'), 0);
  const addressFile = join(dataFolder, 'address');
  if (!lock) {
    // The holder of the lock writes this file only once it is serving, so a missing or empty one
    // means that it isn't ready yet.
    const addresses = existsSync(addressFile) && readFileSync(addressFile, 'utf8');
    if (!addresses) throw new Error(`A register is already starting on ${dataFolder}`);
    return tellAddresses(addresses, dataFolder);
  }
  // Addresses from an earlier run must go before the page is built, or a second start would print
  // them meanwhile.
  rmSync(addressFile, { force: true });
  // The built page belongs to the program, not to the data, so its files get the account's usual
  // rights. The strict mask returns before anything more is stored.
  process.umask(usualMask);
  const page = values.dev ? pageFromSources(dataFolder) : builtPage();
  process.umask(0o077);
  readInstallationSettings(dataFolder);

  const register = await serveRegister({
    dataFolder,
    downloads: join(homedir(), 'Downloads'),
    address,
    port,
    // Registers that share a machine have an address each, and meet there.
    network: values.address,
    ...page,
  }).catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error;
    const command = `npm run ${process.env.npm_lifecycle_event ?? 'start'} --`;
    const next = address.replace(/\d+$/, (last) => String((Number(last) % 254) + 1));
    throw new Error(`Port ${port} of ${address} is taken.
By another register? Then this one needs an address of its own: ${command} --address ${next}
By another program? Then choose another port: ${command} --port ${port + 10}`);
  });
  const addresses = `${register.address}\n${register.guestAddress}`;
  tellAddresses(addresses, dataFolder);
  console.log('Ctrl+C ends it.');
  try {
    writeFileSync(addressFile, addresses);
  } catch (error) {
    // On a full disk the register still runs; only a second start can't tell where.
    console.error(error);
  }
  keepRunning();

  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.once(signal, async () => {
      // Must finish before the lock is released, or another start could open the same data while
      // this one still uses it.
      await register.stop();
      lock.release();
      process.exit();
    });
}

function tellAddresses(addresses: string, dataFolder: string): void {
  const [address, guestAddress] = addresses.split('\n');
  console.log(`\nQuillora is running. Open it in a browser on this machine:\n\n  ${address}\n`);
  console.log(`On a second monitor, guests see what they buy with this one:\n\n  ${guestAddress}\n`);
  console.log(`Its data is in ${dataFolder}.`);
}

function builtPage(): Pick<ServeOptions, 'page'> {
  buildPage(ROOT);
  // Read anew each time: another register on a newer copy of the program may build the page again.
  const files = sirv(join(ROOT, 'dist'), { etag: true, dev: true });
  return { page: () => files };
}

/** Each change of the sources shows at once. */
function pageFromSources(dataFolder: string): Pick<ServeOptions, 'page' | 'scripts'> {
  // Vite is imported only when this page is asked for. Its hot reload listens for upgrades on the
  // same server, which is why serveRegister leaves unknown paths alone when there is a second
  // listener.
  return {
    async page(server) {
      const { createServer } = await import('vite');
      const vite = await createServer({
        root: ROOT,
        server: {
          middlewareMode: true,
          hmr: { server },
          // It gives out every file below, and there lie the data and the keys of this register and the demo's.
          fs: { deny: ['.env*', '*.{crt,pem}', '**/.git/**', `${dataFolder}/**`, `${ROOT}/data*/**`] },
        },
      });
      return vite.middlewares;
    },
    scripts: "'unsafe-inline' blob:",
  };
}

start().catch((error: Error) => {
  // Shows the message without its stack, as most errors here are meant for the person who started
  // the program.
  console.error(error.message);
  process.exit(1);
});
