import { RealmService } from '../data/RealmService';

/** Adds a payment mode, which is called like its id. */
export function addMode(id: string, type: string, actif = true): void {
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() =>
    realm.create('ModePaiement', {
      id,
      libelle: id,
      type,
      icone: 'card',
      actif,
      ordre: 0,
      dateCreation: now,
      dateModification: now,
    }),
  );
}
