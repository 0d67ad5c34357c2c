/*
 * Measures how long a tap on an article takes to reach the operator's own screen, the second
 * screen of the same register and a display linked to it. Two registers are started on prepared
 * folders, with a back office that links them, and three pages are opened in one browser. Each
 * guest page notes by itself what it shows and when, while the operator's page notes the moment of
 * each tap. The two records are matched by the quantity on show once the taps are over.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { createDevice } from '../device/createDevice';
import { launchChromium } from '../e2e/launchChromium';
import { logIn } from '../e2e/logIn';
import { order } from '../e2e/operator/order';
import { startRegister } from '../e2e/startRegister';
import { startBackOffice } from '../fakes/back_office/startBackOffice';
import { ownNetwork } from '../fakes/ownNetwork';
import { linkDisplay } from '../fakes/restaurant/linkDisplay';
import { makeRestaurant } from '../fakes/restaurant/makeRestaurant';
import { AfficheurService } from '../src/customer_display/AfficheurService';
import { RealmService } from '../src/data/RealmService';
import { providePlatform } from '../src/platform/platform';
import { reportTimes } from './reportTimes';

/** How soon the operator and the guest see a tap, with all three kinds of displays. */
const TAPS = 60;
/** A linked display is sent no more than ten contents a second. */
const REST = 250;

type Seen = { readonly at: number; readonly text: string };
/**
 * Exists for the type checker alone. The array itself is put on the global object of each guest
 * page by watch, and is read there by the function passed to evaluate.
 */
declare const seen: Seen[];

const folder = await mkdtemp(join(tmpdir(), 'bench-'));
const folders = { register: join(folder, 'register'), display: join(folder, 'display') };
await makeRestaurant(folders.register);
const device = await createDevice({ peripherals: {}, dataFolder: folders.register });
providePlatform(device.platform);
await RealmService.init();
// Nothing hangs on that line: the register does all the same for it.
AfficheurService.createAfficheur({ modele: 'VFD', isActif: true });
// Store and device let go of the folder before linkDisplay and the started register use it.
RealmService.close();
await device.stop();

const office = await startBackOffice();
await linkDisplay(office, folders);
// Set before either register is started, as a process gets its environment at the start.
process.env.QUILLORA_BACK_OFFICE_ADDRESS = office.address;
const network = ownNetwork();
/**
 * Gives each register a host number of its own within the network. Port 0 lets the system choose a
 * free one.
 */
const start = (data: string, number: number) =>
  startRegister('device/start.ts', '--data', data, '--address', `${network}.${number}`, '--port', '0');
const register = await start(folders.register, 1);
const display = await start(folders.display, 2);
const browser = await launchChromium();

async function open(address: string): Promise<Page> {
  const context = await browser.newContext({ locale: 'fr-CH', viewport: { width: 1280, height: 800 } });
  const page = await context.newPage();
  await page.goto(address);
  return page;
}

/** Notes when the page has drawn what has changed. */
async function watch(page: Page): Promise<void> {
  // The text is read when the change happens, but the time is taken in the next animation frame,
  // when the browser is about to draw it.
  await page.evaluate(() => {
    const seen: Seen[] = [];
    Object.assign(globalThis, { seen });
    new MutationObserver(() => {
      const text = document.getElementById('root')!.textContent;
      requestAnimationFrame(() => seen.push({ at: Date.now(), text }));
    }).observe(document.body, { subtree: true, childList: true, characterData: true });
  });
}

try {
  const [page, second, linked] = await Promise.all(
    [register.address, register.guestAddress, display.address].map(open),
  );
  await logIn(page!);
  await order(page!, 'Boissons > Chaud > Café');
  // Both guest pages have to show the first coffee before they are watched, so that what is noted
  // comes from the taps.
  for (const guest of [second!, linked!]) await guest.getByText('Total').waitFor();
  await Promise.all([second!, linked!].map(watch));

  const coffee = page!.getByRole('button', { name: /^Café( |$)/i }).first();
  const taps: { readonly at: number; readonly drawn: number }[] = [];
  for (let tap = 0; tap < TAPS; tap++) {
    taps.push(
      await coffee.evaluate(async (button: HTMLElement) => {
        // Two clocks are used on purpose: Date.now can be compared with the times noted in the
        // other pages, while performance.now starts anew in each page but is finer for the stretch
        // up to the next frame.
        const at = Date.now();
        const begun = performance.now();
        button.click();
        await new Promise((drawn) => requestAnimationFrame(drawn));
        return { at, drawn: (performance.now() - begun) / 1000 };
      }),
    );
    // At 250 ms there are at most four taps a second, well under the ten contents a linked display
    // is sent, so no tap has to be merged with the next.
    await pause(REST);
  }
  reportTimes(
    'a tap to the next frame (aim: 16 ms)',
    taps.map(({ drawn }) => drawn),
  );
  for (const [name, guest] of [
    ['until the second screen shows it (aim: 50 ms)', second!],
    ['until a linked display shows it (aim: 150 ms)', linked!],
  ] as const) {
    const shown = await guest.evaluate(() => seen);
    // The first tap makes two coffees, so tap 0 looks for a text that starts with 2× and tap 59
    // for one with 61×. The search takes the earliest match, which is the first time the guest
    // could see that quantity.
    const times = taps.map(({ at }, tap) => {
      // One has been ordered before.
      const found = shown.find(({ text }) => text.startsWith(`${tap + 2}×`));
      if (!found) throw new Error(`The guest never saw tap ${tap + 1}`);
      return (found.at - at) / 1000;
    });
    reportTimes(name, times);
  }
} finally {
  await browser.close();
  // The servers are ended before their folders are removed, and the browser before the servers it
  // is connected to.
  await Promise.all([register.end(), display.end(), office.close()]);
  await rm(folder, { recursive: true });
}
