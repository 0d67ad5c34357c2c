import { RealmService } from '../../data/RealmService';
import { remembered } from '../../data/remembered';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';

/** What somebody fills in about a family of articles. */
export type FamilleForm = {
  /** None before it is stored for the first time. */
  readonly id: string | null;
  readonly libelle: string;
  /** Empty: no profile, and so no VAT. */
  readonly profilTaxeId: string;
  /** Who prepares its articles; also those that are switched off, which the form doesn't offer. */
  readonly centresProduction: readonly string[];
};

export const familleLists = {
  familles: remembered(['Famille', 'ProfilTaxe'], (realm) =>
    Array.from(realm.all('Famille').sortBy('libelle'), ({ id, libelle, profilTaxe, centresProduction }) => ({
      id,
      libelle,
      profilTaxeId: profilTaxe?.id ?? '',
      profil: profilTaxe?.nom ?? null,
      centresProduction: [...centresProduction],
    })),
  ),
  stations: remembered(['CentreProduction'], (realm) =>
    Array.from(realm.all('CentreProduction').where({ actif: true }).sortBy('libelle'), ({ id, libelle }) => ({
      id,
      libelle,
    })),
  ),
};

export async function saveFamille({ id, libelle, profilTaxeId, centresProduction }: FamilleForm) {
  const realm = RealmService.getRealm();
  const saved = id ?? RealmService.generateUUID();
  await writeSurely(() => {
    const profilTaxe = realm.find('ProfilTaxe', profilTaxeId);
    const fields = { libelle, profilTaxe, centresProduction };
    if (id === null) realm.create('Famille', { id: saved, ...fields });
    else Object.assign(findFamille(id), fields);
  });
  // Other registers get it from the back office alone.
  tellOthers('[Familles] Event sync non émis:', id === null ? 'FAMILLE_CREATED' : 'FAMILLE_UPDATED', () => ({
    id: saved,
    libelle,
    profilTaxeId: profilTaxeId || null,
    centresProduction: [...centresProduction],
  }));
}

/** Its articles stay, without a family. */
export async function deleteFamille(id: string): Promise<void> {
  await writeSurely(() => RealmService.getRealm().delete(findFamille(id)));
  tellOthers('[Familles] Event suppression non émis:', 'FAMILLE_DELETED', () => ({ id }));
}

export function countArticlesOf(id: string): number {
  return RealmService.getReadable().all('Article').where({ famille: { id } }).count();
}

function findFamille(id: string) {
  const famille = RealmService.getRealm().find('Famille', id);
  if (!famille) throw new Error(`The family ${id} is gone`);
  return famille;
}
