import { writeSync } from 'node:fs';
import { createDevice } from '../../device/createDevice';
import { RealmService } from '../data/RealmService';
import { providePlatform } from '../platform/platform';
import { writeSale } from './writeSale';

/** A register that sells until it is killed; it prints the id of each sale once that is stored. */
const [, , dataFolder, run] = process.argv as [string, string, string, string];
const { platform } = await createDevice({ dataFolder });
providePlatform(platform);
const realm = await RealmService.init();

for (let i = 0; ; i++) {
  const id = `${run}-${i}`;
  realm.write(() => {
    const ticket = writeSale(realm, {
      id,
      lines: 10,
      // Now and then a sale that goes to the device in several pieces.
      commentaire: () => (i % 10 === 0 ? 'x'.repeat(300_000) : null),
    });
    ticket.paiements = [realm.create('PaiementTicket', { id, montant: 10, date: new Date(), ticket })];
  });
  writeSync(1, `${id}\n`);
}
