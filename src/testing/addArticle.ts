import { RealmService } from '../data/RealmService';

/** Puts an article into the catalogue, or changes its price there, and gives it as a button does. */
export function addArticle(id: string, prix: number, prixType = 'fixe', famille = '') {
  const realm = RealmService.getRealm();
  const now = new Date();
  realm.write(() =>
    realm.createOrUpdate('Article', {
      id,
      libelle: id,
      prix,
      prixType,
      typeArticle: 'article',
      actif: true,
      dateCreation: now,
      dateModification: now,
      famille: realm.find('Famille', famille),
    }),
  );
  return { id, nom: id, prix };
}
