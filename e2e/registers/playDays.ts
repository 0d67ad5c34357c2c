import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { createDevice } from '../../device/createDevice';
import { ownNetwork } from '../../fakes/ownNetwork';
import { printedText } from '../../fakes/printer/printedText';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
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
 * are cut, frames lost and processes killed. Some get other numbers, and one is restored from a backup. Afterwards all
 * must hold the same, and what a witness counted. Prints what is wrong. It needs a network of its own: `prove.ts` gives
 * it one.
 */
const { values } = parseArgs({
  options: {
    rounds: { type: 'string', default: '1' },
    steps: { type: 'string', default: '40' },
    seed: { type: 'string', default: String(Date.now() % 1_000_000) },
    registers: { type: 'string', default: '3' },
    /** Without cuts and kills. */
    calm: { type: 'boolean', default: false },
    /** For machines where the registers can't have a network of their own. */
    played: { type: 'boolean', default: false },
    /** The folder of another version of the program, which every second register runs. */
    beside: { type: 'string' },
  },
});
const TABLES = ['1', '2', '3', '4'];
const network = values.played ? ownNetwork() : '127.0.0';
const KITCHEN = { host: `${network}.9`, port: 9101 };
/** Minutes beside the right time; on every other day hours. */
const CLOCKS = [0, 7, -4, 12, -9].slice(0, Number(values.registers));
const clocksOf = (seed: number) => CLOCKS.map((minutes) => (seed % 2 === 0 ? minutes : minutes * 20));

async function makeHouse(folder: string, seed: number): Promise<House> {
  const folders = CLOCKS.map((_, at) => join(folder, `register-${at + 1}`)) as [string, ...string[]];
  const [first, ...others] = folders;
  await makeRestaurant(first, { host: KITCHEN.host });
  const device = await createDevice({ dataFolder: first, peripherals: {} });
  providePlatform(device.platform);
  await RealmService.init();
  // The others are made where they are ordered first.
  for (let dish = 0; dish < (CLOCKS.length + 1) * steps; dish += 2) addArticle(`plat-${dish}`, 5);
  const realm = RealmService.getRealm();
  realm.write(() => {
    // The kitchen's printer hangs on the first register: the others' slips go through it.
    for (const printer of realm.all('Imprimante').toArray())
      if (printer.port === KITCHEN.port) printer.ownerDeviceId = 'REGISTR1';
      else realm.delete(printer);
    const plats = realm.all('Famille').where({ libelle: 'Plats' }).first();
    for (const article of realm.all('Article').toArray())
      if (article.id.startsWith('plat-')) article.famille = plats;
  });
  RealmService.close();
  await device.platform.keyValue.set('@quillora_device_code', 'REGISTR1');
  await device.stop();
  await joinRegisters(first, others);
  const neighbourhood = values.played ? join(folder, 'network') : undefined;
  const versions = [undefined, values.beside && resolve(values.beside)];
  return new House(
    clocksOf(seed).map((minutes, at) => {
      const address = `${network}.${at + 2}`;
      return new RunningRegister(folders[at]!, address, minutes, neighbourhood, versions[at % 2]);
    }),
  );
}

const steps = Number(values.steps);

async function playRound(seed: number): Promise<string[]> {
  const luck = chance(seed);
  const folder = await mkdtemp(join(tmpdir(), 'registers-'));
  const house = await makeHouse(folder, seed);
  const cooked = new Set<string>();
  const kitchen = await startNetworkPrinter({
    ...KITCHEN,
    onJob(received) {
      for (const [dish] of printedText(received)
        .toLowerCase()
        .matchAll(/plat-\d+/g))
        cooked.add(dish);
    },
  });
  async function neverCooked(): Promise<string[]> {
    for (let seconds = 0; ; seconds++) {
      const lost = (await house.lostSlips()).join().toLowerCase();
      const missing = house.witness.dishes.filter((dish) => !cooked.has(dish) && !lost.includes(dish));
      if (missing.length === 0 || seconds === 60)
        return missing.map((dish) => `Never cooked: ${house.witness.historyOf(dish)}`);
      await pause(1000);
    }
  }
  const [third, restored] = [Math.floor(steps / 3), luck.pick(house.registers)];
  const anyone = () => luck.pick(house.registers);
  let [dish, cuts, kills, code] = [0, 0, 0, 10];
  try {
    await house.start();
    const before = await house.settle(60);
    if (before.length > 0) return before;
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
      if (step === third || step === 2 * third) {
        // What it hasn't told anybody would be gone.
        await house.mendAll();
        const differences = await house.settle(60);
        if (differences.length > 0) return differences;
        if (step === third) await restored.ask({ database: 'backup' });
        else {
          // It sells on before it hears of the others.
          for (const other of house.registers)
            if (other !== restored) await house.between('cut', restored, other);
          await restored.ask({ database: 'restore' });
        }
      }
      const [one, other] = [anyone(), anyone()];
      if (one !== other && luck.is(0.3)) {
        const how = luck.is(0.6) ? 'cut' : 'mend';
        if (how === 'cut') cuts++;
        await house.between(how, one, other);
      }
      if (luck.is(0.08)) {
        kills++;
        await Promise.all([house.tap(one, 'order', ['1', '2', `plat-${dish++}`, step]), one.kill()]);
        await one.start();
      }
      if (luck.is(0.05)) await one.ask({ renumber: ++code });
      if (luck.is(0.2)) await pause(luck.between(0, 1500));
    }
    await house.mendAll();
    const faults = await house.settle(60);
    console.error(`${house.summary}, ${cuts} cuts, ${kills} kills, ${code - 10} new numbers`);
    return [...faults, ...(await neverCooked())];
  } finally {
    await house.close();
    await kitchen.stop();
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
