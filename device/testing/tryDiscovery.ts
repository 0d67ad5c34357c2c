/*
 * Runs three devices in one process, each with a loopback address and data folder of its own. The
 * first searches while the second announces, withdraws and announces anew, and the third announces
 * and stops. What is heard gathers in one shared list, and a step waits for its messages before
 * the next begins, so that the printed result tells the steps apart.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Announcement } from '../../src/platform/Discovery';
import { createDevice } from '../createDevice';

/** Three machines announce themselves, one changes what it says, one leaves. Prints what the first one heard. */
const folder = mkdtempSync(join(tmpdir(), 'discovery-'));
const machine = (number: number) =>
  createDevice({
    dataFolder: join(folder, String(number)),
    peripherals: {},
    own: { network: `127.0.0.${number}` },
  });
const announcement = (number: number, place: string): Announcement => ({
  name: `Quillora R${number}`,
  type: 'quillora',
  port: 8300 + number,
  txt: { role: 'peer', codecaisse: '', place },
});

const [first, second, third] = await Promise.all([2, 3, 4].map(machine));
const heard: string[] = [];
const listen = () =>
  first!.platform.discovery.search('quillora', {
    found: ({ name, port, addresses, txt }) =>
      heard.push([name, port, addresses, JSON.stringify(txt)].join(' ')),
    gone: (name) => heard.push(`${name} left`),
  });
async function until(number: number): Promise<string[]> {
  while (heard.length < number) await pause(20);
  // Empties the list, so that the next wait counts from zero; sorted, as two machines may be heard
  // in either order.
  return heard.splice(0).sort();
}

const end = listen();
const withdraw = await second!.platform.discovery.announce(announcement(3, 'bar'));
await third!.platform.discovery.announce(announcement(4, 'hall'));
const came = await until(2);
await withdraw();
await second!.platform.discovery.announce(announcement(3, 'terrace'));
const changed = await until(2);
await third!.stop();
const left = await until(1);
end();
// A search begun late has to hear of the second machine too, which announced itself before.
listen();
const askedAgain = await until(1);

console.log(JSON.stringify({ came, changed, left, askedAgain }));
await Promise.all([first!.stop(), second!.stop()]);
rmSync(folder, { recursive: true });
