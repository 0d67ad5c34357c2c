/*
 * Drives a back office and a register, each in a process of its own, kills one of them at a chosen
 * request, starts it again and waits until both agree. The office reports a request as news and
 * holds it until it is told its fate, which lets a test pick the moment. The variable sold is what
 * both sides are measured against; it changes before the order goes out, so a death on the way
 * can't blur it.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { AskedProcess } from './AskedProcess';
import type { OfficeOrder } from './office';
import type { RegisterOrder } from './register';

/** Who dies, and what became of the request. */
const ENDS = ['request lost', 'half taken', 'answer lost', 'register dies'] as const;
type End = (typeof ENDS)[number];

const office = new AskedProcess('office.ts');
const register = new AskedProcess('register.ts');
const askOffice = <A>(order: OfficeOrder) => office.ask<A>(order);
const askRegister = <A>(order: RegisterOrder) => register.ask<A>(order);

let folder: string;
/**
 * The first start takes any free port; afterwards the number is kept, so that a restarted office
 * stands at the address the register knows.
 */
let port = '0';
/** What was sold, and whether it was cancelled since. */
let sold: Record<string, boolean>;

const startOffice = () => office.start(port, join(folder, 'office'));
const startRegister = () => register.start(join(folder, 'register'));

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'two-sides-'));
  sold = {};
  // Set before the office starts: a request that nobody decides on would wait for good.
  office.onNews = letLive;
  await startOffice();
  const address = (await askOffice<string>({ tell: 'address' }))!;
  port = new URL(address).port;
  // A forked process inherits the environment as it is at that moment, so this comes before the
  // register starts.
  process.env.QUILLORA_BACK_OFFICE_ADDRESS = address;
  await startRegister();
  await askRegister({ pair: (await askOffice<string>({ tell: 'code' }))! });
});
afterEach(async () => {
  await register.kill();
  await office.kill();
  await rm(folder, { recursive: true });
});

function letLive(news: unknown): void {
  void askOffice({ request: (news as { request: number }).request, fault: null });
}

/** One of both dies at the request of this number or name; null when there was none before all had arrived. */
async function dieAt(hit: number | string, end: End, act: () => Promise<unknown>): Promise<string | null> {
  let requests = 0;
  let fatal: string | null = null;
  office.onNews = async (news) => {
    const { request, name } = news as { request: number; name: string };
    // Counts from 0, so a hit of 2 means the third request, while a name hits at its first
    // appearance. After the fatal request the others live on.
    if (fatal || ![requests++, name].includes(hit)) return letLive(news);
    fatal = name;
    // The register is gone before the office may go on, so the request is carried out but its
    // answer reaches nobody.
    if (end === 'register dies') await register.kill();
    await askOffice({ request, fault: end === 'register dies' ? null : end });
  };
  await act();
  while (register.isRunning && office.isRunning && !(await haveAllArrived())) await pause(50);
  office.onNews = letLive;
  // A register that got no answer to its question whether batches are taken sends none until it starts anew.
  if (fatal === 'POST sales/push-batch') await register.kill();
  if (!office.isRunning) await startOffice();
  if (!register.isRunning) await startRegister();
  await askRegister({ connect: true });
  while (!(await haveAllArrived())) await pause(50);
  return fatal;
}

/** Both sides know it. */
async function haveAllArrived(): Promise<boolean> {
  // The office answers null while a wipe is unconfirmed. That differs from an empty record, so a
  // register without tickets isn't enough to end the wait.
  const [there, here] = [await askOffice({ tell: 'sales' }), await askRegister({ tell: 'sales' })];
  return isDeepStrictEqual([there, here], [sold, { held: Object.keys(sold).length, unsent: 0 }]);
}

async function sellOffline(): Promise<void> {
  // With three sold, the next are sale-4 to sale-6; after a wipe the numbers start at sale-1
  // again.
  const ids = [1, 2, 3].map((at) => `sale-${Object.keys(sold).length + at}`);
  for (const id of ids) sold[id] = false;
  await askRegister({ sell: ids });
  await askRegister({ connect: true });
}

async function cancelLast(): Promise<void> {
  const last = Object.keys(sold).at(-1)!;
  sold[last] = true;
  await askRegister({ cancel: last });
}

async function orderWipe(): Promise<void> {
  sold = {};
  await askOffice({ wipe: 'sales' });
  await askRegister({ connect: true });
}

test('whatever request either side dies at, every sale arrives, and as it was last', async () => {
  const fatal = new Set<string>();
  for (const end of ENDS) {
    // The number grows until the sales arrive with fewer requests than that, so the death moves on
    // by one request each time.
    for (let number = 0; ; number++) {
      const name = await dieAt(number, end, sellOffline);
      if (!name) break;
      fatal.add(name);
    }
    fatal.add((await dieAt(0, end, cancelLast))!);
  }
  expect([...fatal].sort()).toEqual([
    'GET config-update-pending',
    'GET wipe-pending',
    'POST sales/push',
    'POST sales/push-batch',
  ]);
});

test('whatever request of a wipe either side dies at, what was sold before is erased, and nothing later', async () => {
  for (const end of ENDS)
    for (const request of ['GET wipe-pending', 'POST wipe-ack']) {
      await sellOffline();
      while (!(await haveAllArrived())) await pause(50);
      expect(await dieAt(request, end, orderWipe)).toBe(request);
    }
});
