import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { holdLock } from '../../device/holdLock';
import { ownAddress } from '../ownNetwork';
import type { AppPayment } from '../payment_apps/startPaymentApps';
import type { Fate } from '../pin_pad/startPinPad';
import { makeRestaurant } from './makeRestaurant';
import { startMachines } from './startMachines';

const ROOT = join(import.meta.dirname, '../..');
/** Lies in a folder that this command has made, and says where the demo's machines are. */
const MARK = 'demo-address';

const GUEST_MS = 2000;

/** What the restaurant's machines print and take, for whoever watches. */
const told: Omit<Parameters<typeof startMachines>[0], 'host'> = {
  onPaper(printer, text) {
    if (text) console.log(`── ${printer} ──\n${text}\n`);
  },
  async guest({ amount, currency }, signal): Promise<Fate> {
    console.log(`── PIN pad ──\nA card is held to it: ${currency} ${amount}\n`);
    await pause(GUEST_MS, undefined, { signal }).catch(() => {});
    return 'paid';
  },
};

async function tapCard({ amount, tip, isRefund }: AppPayment): Promise<'paid'> {
  const francs = (cents: number) => (cents / 100).toFixed(2);
  const tipped = tip > 0 ? `, and a tip of ${francs(tip)}` : '';
  console.log(`── Payment app ──\nA card is tapped: ${isRefund ? '-' : ''}${francs(amount)}${tipped}\n`);
  await pause(GUEST_MS);
  return 'paid';
}

const { values } = parseArgs({
  options: {
    new: { type: 'boolean', default: false },
    data: { type: 'string', default: join(ROOT, 'data-demo') },
    port: { type: 'string', default: '8300' },
    dev: { type: 'boolean', default: false },
  },
});
const folder = resolve(values.data);
const markFile = join(folder, MARK);

function isRunning(): boolean {
  const lock = holdLock(join(folder, 'lock'), 0);
  lock?.release();
  return !lock;
}

function removeOldDemo(): void {
  if (!existsSync(folder)) return;
  if (!existsSync(markFile)) throw new Error(`${folder} isn't the demo's: it stays as it is`);
  if (isRunning()) throw new Error('The demo is running. End it first');
  rmSync(folder, { recursive: true });
}

async function makeDemo(): Promise<void> {
  if (existsSync(folder)) throw new Error(`${folder} isn't the demo's: it stays as it is`);
  const making = mkdtempSync(`${folder}-`);
  const host = ownAddress();
  await makeRestaurant(making, { host, weeks: 4 });
  writeFileSync(join(making, MARK), host);
  renameSync(making, folder);
}

try {
  if (values.new) removeOldDemo();
  if (!existsSync(markFile)) await makeDemo();
  const host = readFileSync(markFile, 'utf8');
  const env = { ...process.env };
  // Started twice, the register only tells its address again.
  if (!isRunning()) {
    const { paymentApps } = await startMachines({ host, ...told });
    paymentApps.guest = tapCard;
    env.QUILLORA_APPS_ADDRESS = paymentApps.address;
  }
  console.log(
    'Claire Rochat is the manager, PIN 4711. Luc 2580, Inês 1357, Marco 2468 and Anna 8642 work with her.',
  );
  const start = ['--import', 'tsx', 'device/start.ts', '--data', folder, '--address', host];
  const more = ['--port', values.port, ...(values.dev ? ['--dev'] : [])];
  const register = spawn(process.execPath, [...start, ...more], { cwd: ROOT, env, stdio: 'inherit' });
  // A terminal tells both of them that it's over; the register ends first.
  for (const signal of ['SIGINT', 'SIGHUP'] as const) process.on(signal, () => {});
  process.on('SIGTERM', () => register.kill());
  register.on('exit', (code) => process.exit(code ?? 0));
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}
