import { writeSync } from 'node:fs';
import { createDevice } from '../../device/createDevice';
import { RealmService } from '../data/RealmService';
import { providePlatform } from '../platform/platform';

/** A register that sells until it is killed; it prints the id of each sale once that is stored. */
const [, , dataFolder, run] = process.argv as [string, string, string, string];
const { platform } = await createDevice({ dataFolder });
providePlatform(platform);
const realm = await RealmService.init();
const dateCreation = new Date();

for (let i = 0; ; i++) {
  const id = `${run}-${i}`;
  realm.write(() => {
    const ticket = realm.create('Ticket', {
      id,
      numero: id,
      dateCreation,
      statut: 'termine',
      totalHT: 10,
      totalTVA: 0,
      totalTTC: 10,
    });
    ticket.lignes = Array.from({ length: 10 }, (_, ordre) =>
      realm.create('LigneTicket', {
        id: `${id}-${ordre}`,
        ticket,
        quantite: 1,
        quantiteEnAttente: 0,
        prixUnitaire: 1,
        prixTotal: 1,
        tauxTVA: 0,
        montantTVA: 0,
        ordre,
        typeLigne: 'article',
        niveauSuite: 0,
        // Now and then a sale that goes to the device in several pieces.
        commentaire: i % 10 === 0 ? 'x'.repeat(300_000) : null,
      }),
    );
    ticket.paiements = [realm.create('PaiementTicket', { id, montant: 10, date: dateCreation, ticket })];
  });
  writeSync(1, `${id}\n`);
}
