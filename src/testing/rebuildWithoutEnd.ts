import { writeSync } from 'node:fs';
import { createDevice } from '../../device/createDevice';
import { RealmService } from '../data/RealmService';
import { providePlatform } from '../platform/platform';
import { writeSale } from './writeSale';

/** A register that replaces all its sales until it is killed; it prints the number of each run once that is stored. */
const [, , dataFolder, first] = process.argv as [string, string, string, string];
const { platform } = await createDevice({ dataFolder });
providePlatform(platform);
const realm = await RealmService.init();

for (let run = Number(first); ; run++) {
  await realm.rebuildInSteps(function* () {
    realm.deleteAll('Ticket', 'LigneTicket');
    for (let i = 0; i < 20; i++) {
      writeSale(realm, { id: `${run}-${i}`, lines: 5, total: run, commentaire: () => 'x'.repeat(2000) });
      // What concerns whole tables is committed to the copy by itself.
      if (i % 7 === 0) realm.deleteAll('TpeLog');
      yield;
    }
  });
  writeSync(1, `${run}\n`);
}
