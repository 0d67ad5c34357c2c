/*
 * Starts a restaurant to try out: one to five registers, or one with a customer display, each as a
 * child process on its own data folder and address. The first run makes the data and marks its
 * folder; later runs find the mark and read the address from it. Unless the first register is
 * already running, the back office, machines, payment apps and exchange rates are started in this
 * process, and the registers learn of the services through their environment. It then stays until
 * all registers have ended and passes on their exit code.
 */
import { spawn } from 'node:child_process';
import { randomInt, randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { holdLock } from '../../device/holdLock';
import { startBackOffice } from '../back_office/startBackOffice';
import { startExchangeRates } from '../exchange_rates/startExchangeRates';
import { ownAddress } from '../ownNetwork';
import type { AppPayment } from '../payment_apps/startPaymentApps';
import type { Fate } from '../pin_pad/startPinPad';
import { joinRegisters } from './joinRegisters';
import { linkDisplay } from './linkDisplay';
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
    // An aborted wait rejects; the catch ends it early without an error, and the answer is still
    // 'paid'.
    await pause(GUEST_MS, undefined, { signal }).catch(() => {});
    return 'paid';
  },
};

async function tapCard({ amount, tip, isRefund }: AppPayment): Promise<'paid'> {
  // Amounts come in cents: 1250 is shown as 12.50.
  const francs = (cents: number) => (cents / 100).toFixed(2);
  const tipped = tip > 0 ? `, and a tip of ${francs(tip)}` : '';
  console.log(`── Payment app ──\nA card is tapped: ${isRefund ? '-' : ''}${francs(amount)}${tipped}\n`);
  await pause(GUEST_MS);
  return 'paid';
}

/**
 * An unknown option or a missing value makes parseArgs throw; the message is shown without a
 * stack, and nothing has been touched yet.
 */
function readOptions() {
  try {
    return parseArgs({
      options: {
        new: { type: 'boolean', default: false },
        data: { type: 'string', default: join(ROOT, 'data-demo') },
        port: { type: 'string', default: '8300' },
        dev: { type: 'boolean', default: false },
        registers: { type: 'string', default: '1' },
        display: { type: 'boolean', default: false },
      },
    }).values;
  } catch (error) {
    console.error((error as Error).message);
    process.exit(1);
  }
}

const values = readOptions();
const folder = resolve(values.data);
const markFile = join(folder, MARK);
/**
 * Text that is no number gives NaN, which makes `others` empty here and is refused by the range
 * check before anything is made.
 */
const count = Number(values.registers);
/** The second register's data and so on. */
const others = Array.from({ length: count - 1 }, (_, at) => `${folder}-${at + 2}`);
const display = `${folder}-display`;

/**
 * Tries to take the lock of the first register's folder: getting none means that a register holds
 * it. A lock that was got is released at once, or the register started later would find it taken.
 */
function isRunning(): boolean {
  const lock = holdLock(join(folder, 'lock'), 0);
  lock?.release();
  return !lock;
}

/**
 * Checks every folder before it removes the first, so that a refusal leaves all of them whole. A
 * folder counts as the demo's only with the mark in it.
 */
function removeOldDemo(): void {
  const old = [folder, ...others, display].filter(existsSync);
  const notOurs = old.find((each) => !existsSync(join(each, MARK)));
  if (notOurs) throw new Error(`${notOurs} isn't the demo's: it stays as it is`);
  if (old.includes(folder) && isRunning()) throw new Error('The demo is running. End it first');
  for (const each of old) rmSync(each, { recursive: true });
}

/**
 * Fills a temporary folder and renames it only when it is complete, mark included, so a run that
 * breaks off leaves no half-made demo under the real name. The temporary folder lies beside the
 * final one, which keeps the rename within one file system.
 */
async function makeDemo(): Promise<void> {
  // Called only when there is no mark, so a folder that exists here belongs to somebody else.
  if (existsSync(folder)) throw new Error(`${folder} isn't the demo's: it stays as it is`);
  const making = mkdtempSync(`${folder}-`);
  const host = ownAddress();
  await makeRestaurant(making, { host, weeks: 4 });
  writeFileSync(join(making, MARK), host);
  renameSync(making, folder);
}

function startRegister(data: string, address: string, env: NodeJS.ProcessEnv) {
  const start = ['--import', 'tsx', 'device/start.ts', '--data', data, '--address', address];
  const more = ['--port', values.port, ...(values.dev ? ['--dev'] : [])];
  // The script's path is relative, hence the working directory; the data folders are absolute
  // already and don't depend on it.
  return spawn(process.execPath, [...start, ...more], { cwd: ROOT, env, stdio: 'inherit' });
}

try {
  // Written as a negation so that NaN fails it too.
  if (!(count >= 1 && count <= 5)) throw new Error('The demo has one to five registers');
  if (values.display && count > 1) throw new Error("The demo's customer display goes with one register");
  if (values.new) removeOldDemo();
  if (!existsSync(markFile)) await makeDemo();
  // The address comes from the mark, even if this computer has another by now: the data was made
  // with it.
  const host = readFileSync(markFile, 'utf8');
  const env = { ...process.env };
  // Started twice, the register only tells its address again.
  if (!isRunning()) {
    const office = await startBackOffice({ file: join(folder, 'back-office'), houseId: randomUUID() });
    // Registers work together by its leave.
    if (count > 1) office.house.tier = 'full';
    // They belong to this house, also after the next start.
    office.save();
    // Needs the first register at rest, as its folder is copied and opened. The copies take the
    // mark along, so --new can remove them later. Folders that exist are left as they are.
    if (others.some((other) => !existsSync(other))) await joinRegisters(folder, others, office.house.id);
    const { paymentApps } = await startMachines({ host, ...told });
    paymentApps.guest = tapCard;
    env.QUILLORA_APPS_ADDRESS = paymentApps.address;
    env.QUILLORA_EXCHANGE_RATE_ADDRESS = (await startExchangeRates()).address;
    env.QUILLORA_BACK_OFFICE_ADDRESS = office.address;
    // A password given in the environment is kept; otherwise each start draws one of eight digits.
    env.QUILLORA_RESELLER_PASSWORD ??= String(randomInt(10_000_000, 100_000_000));
    console.log(`The reseller's password is ${env.QUILLORA_RESELLER_PASSWORD}.`);
    if (values.display && !existsSync(display)) {
      await linkDisplay(office, { register: folder, display });
      // Marked only after linking has succeeded; without the mark, --new would refuse to remove
      // the folder.
      writeFileSync(join(display, MARK), host);
    }
    console.log(`Its back office waits for a register with the code ${office.pairings.codeFor(office)}.`);
  }
  console.log(
    'Claire Rochat is the manager, PIN 4711. Luc 2580, Inês 1357, Marco 2468 and Anna 8642 work with her.',
  );
  if (count > 1)
    console.log('Open each register in a window of its own: they find each other within seconds.');
  const beside = (at: number) => host.replace(/\d+$/, (last) => String(Number(last) + at));
  if (values.display)
    console.log(`The device with its data in ${display} is the customer display of the other one.`);
  const registers = [folder, ...others, ...(values.display ? [display] : [])].map((data, at) =>
    startRegister(data, beside(at), env),
  );
  // A terminal tells all of them that it's over; the registers end first.
  for (const signal of ['SIGINT', 'SIGHUP'] as const) process.on(signal, () => {});
  // Unlike Ctrl+C in a terminal, SIGTERM may reach this process alone, so it is handed on.
  process.on('SIGTERM', () => {
    for (const register of registers) register.kill();
  });
  // A register ended by a signal has the code null, which counts as 0 here; otherwise the first
  // code that isn't 0 wins.
  const codes = await Promise.all(registers.map(async (register) => (await once(register, 'exit'))[0]));
  process.exit(codes.find(Boolean) ?? 0);
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}
