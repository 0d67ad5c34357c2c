import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { BrowserContext, Page } from 'playwright-core';
import { test } from 'vitest';
import { ownAddress } from '../fakes/ownNetwork';
import type { RestaurantOptions } from '../fakes/restaurant/fillRestaurant';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { findChromium } from './findChromium';
import { launchChromium } from './launchChromium';
import { logIn } from './logIn';
import { lookFirst } from './lookFirst';
import { type RunningRegister, startRegister } from './startRegister';

export type Stage = {
  /** Empty at the beginning. */
  readonly dataFolder: string;
  readonly browser: BrowserContext;
  /** The register as its user starts it; port 0 takes a free one. */
  start(port?: number): Promise<RunningRegister>;
  /** Another program that serves a register, with its options. */
  run(...program: Parameters<typeof startRegister>): Promise<RunningRegister>;
  /** The same device with the pages of `e2e/pages`, in which a journey can call the product's own code. */
  startWithPages(port?: number): Promise<RunningRegister>;
  /** A register that holds the restaurant of `fakes/restaurant`, with its manager logged in. */
  openRestaurant(options?: RestaurantOptions): Promise<Page>;
};

const program = findChromium();
const lacking = 'No Chromium on the path; the variable CHROMIUM can name one';
if (!program && !process.env.CI) console.warn(`${lacking}. The journeys in the browser are skipped.`);

/** A test in a real browser against the running program, both ended after it. */
export function journey(name: string, play: (stage: Stage) => Promise<void>): void {
  test.skipIf(!program && !process.env.CI)(name, async () => {
    if (!program) throw new Error(lacking);
    const dataFolder = await mkdtemp(join(tmpdir(), 'quillora-journey-'));
    const running: RunningRegister[] = [];
    async function run(...start: Parameters<typeof startRegister>): Promise<RunningRegister> {
      const register = await startRegister(...start);
      running.push(register);
      return register;
    }

    // Pages that were left are kept for the way back, as in everybody's browser.
    const ignoreDefaultArgs = ['--disable-back-forward-cache'];
    const browser = await launchChromium({ ignoreDefaultArgs });
    try {
      const context = await browser.newContext({ locale: 'fr-CH' });
      lookFirst(context);
      const start = (port = 0) => run('device/start.ts', '--data', dataFolder, '--port', String(port));
      await play({
        dataFolder,
        browser: context,
        start,
        run,
        startWithPages: (port = 0) => run('e2e/pages/serve.ts', dataFolder, String(port)),
        async openRestaurant(options) {
          await makeRestaurant(dataFolder, options);
          // An address of its own, where its PIN pad finds it whatever else runs on this machine.
          const own = ['--data', dataFolder, '--address', ownAddress()];
          const [{ address }, page] = await Promise.all([
            run('device/start.ts', '--port', '0', ...own),
            context.newPage(),
          ]);
          await page.goto(address);
          await logIn(page);
          return page;
        },
      });
    } finally {
      await browser.close();
      await Promise.all(running.map((register) => register.end()));
      await rm(dataFolder, { recursive: true, force: true });
    }
  });
}
