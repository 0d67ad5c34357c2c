/*
 * Stores an active IP printer in the test's Realm and returns the stored record.
 */
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';

/** Gives a test's register a printer with 48 columns at this address. */
export function addPrinter(
  id: string,
  { host, port }: { readonly host: string; readonly port: number },
  values: Partial<Imprimante> = {},
): Imprimante {
  const realm = RealmService.getRealm();
  const now = new Date();
  // `values` is spread last and wins over the defaults: `addPrepStation` passes
  // `largeurCaracteres: 24`, which replaces the 48 here.
  return realm.write(() =>
    realm.create('Imprimante', {
      id,
      libelle: id,
      modele: 'EPSON',
      largeurCaracteres: 48,
      typeConnexion: 'IP',
      adresse: host,
      port,
      actif: true,
      dateCreation: now,
      dateModification: now,
      ...values,
    }),
  );
}
