import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { createDevice } from '../../device/createDevice';
import { joinRegisters } from '../../fakes/restaurant/joinRegisters';
import { makeRestaurant } from '../../fakes/restaurant/makeRestaurant';
import { chance } from '../../fakes/restaurant/sales/chance';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { addArticle } from '../../src/testing/addArticle';
import { House, RunningRegister } from './House';
import { TAPS } from './operator';

/**
 * Registers that order, move, merge, split, pay and cancel, also at the same tables and at the same time, while links
 * are cut, frames lost and processes killed. Afterwards all must hold the same, and what a witness counted. Prints what
 * is wrong; run it by `npm run prove`.
 */
const { values } = parseArgs({
  options: {
    rounds: { type: 'string', default: '1' },
    steps: { type: 'string', default: '40' },
    seed: { type: 'string', default: String(Date.now() % 1_000_000) },
    /** Without cuts and kills. */
    calm: { type: 'boolean', default: false },
    /** For machines where the registers can't have a network of their own. */
    played: { type: 'boolean', default: false },
  },
});
const TABLES = ['1', '2', '3', '4'];
const CLOCKS = [0, 7, -4];

async function makeHouse(folder: string): Promise<House> {
  const folders = CLOCKS.map((_, at) => join(folder, `register-${at + 1}`)) as [string, ...string[]];
  const [first, ...others] = folders;
  await makeRestaurant(first);
  const device = await createDevice({ dataFolder: first, peripherals: {} });
  providePlatform(device.platform);
  await RealmService.init();
  RealmService.getRealm().write(() => RealmService.getRealm().deleteAll('Imprimante', 'CentreProduction'));
  for (let dish = 0; dish < 3 * steps; dish++) addArticle(`plat-${dish}`, 5);
  RealmService.close();
  await device.stop();
  await joinRegisters(first, others);
  const neighbourhood = values.played ? join(folder, 'network') : undefined;
  return new House(
    folders.map((data, at) => new RunningRegister(data, `127.0.0.${at + 2}`, CLOCKS[at]!, neighbourhood)),
  );
}

const steps = Number(values.steps);

async function playRound(seed: number): Promise<string[]> {
  const luck = chance(seed);
  const folder = await mkdtemp(join(tmpdir(), 'registers-'));
  const house = await makeHouse(folder);
  const anyone = () => luck.pick(house.registers);
  let dish = 0;
  try {
    await house.start();
    const faults = await house.settle(60);
    if (faults.length > 0) return faults;
    for (let step = 0; step < steps; step++) {
      await Promise.all(
        house.registers
          .filter(() => luck.is(0.7))
          .map((register) =>
            house.tap(register, luck.is(0.4) ? 'order' : luck.pick(TAPS), [
              luck.pick(TABLES),
              luck.pick(TABLES),
              `plat-${dish++}`,
              luck.between(0, 999),
            ]),
          ),
      );
      if (values.calm) continue;
      const [one, other] = [anyone(), anyone()];
      if (one !== other && luck.is(0.3)) await house.between(luck.is(0.6) ? 'cut' : 'mend', one, other);
      if (luck.is(0.05)) {
        await Promise.all([house.tap(one, 'order', ['1', '2', `plat-${dish++}`, step]), one.kill()]);
        await one.start();
      }
      if (luck.is(0.2)) await pause(luck.between(0, 1500));
    }
    await house.mendAll();
    return await house.settle(60);
  } finally {
    await house.close();
    await rm(folder, { recursive: true, force: true });
  }
}

let faults: string[] = [];
const first = Number(values.seed);
for (let round = 0; round < Number(values.rounds) && faults.length === 0; round++) {
  const begin = performance.now();
  faults = await playRound(first + round);
  const seconds = ((performance.now() - begin) / 1000).toFixed(0);
  console.error(
    `Seed ${first + round}, ${seconds} s: ${faults.length === 0 ? 'all hold the same' : faults.join('\n')}`,
  );
}
console.log(JSON.stringify(faults));
process.exit();
