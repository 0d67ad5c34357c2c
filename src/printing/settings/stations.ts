/*
 * Lists, saves and deletes prep stations, which are the 'CentreProduction' rows that centres.ts
 * works on too. Reading gives plain copies, oldest first; writing finds the row by its id within
 * the write. Others are told once the write is done, with values read back from the row.
 */
import { RealmService } from '../../data/RealmService';
import { remembered } from '../../data/remembered';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';

/** What somebody fills in about a prep station. */
export type StationForm = {
  readonly libelle: string;
  /**
   * Empty text when no printer is chosen; the event sends null in its place.
   */
  readonly imprimanteId: string;
  /** Empty lines above each slip. */
  readonly espacementEntete: number;
  /** Copies of each slip. */
  readonly nombreTickets: number;
  readonly unArticleParBon: boolean;
  /**
   * Listed as false where the row has no value.
   */
  readonly neParCumulerArticles: boolean;
  readonly imprimerQuantitesSousArticles: boolean;
  readonly imprimerNomCentre: boolean;
  readonly imprimerDateHeure: boolean;
  readonly imprimerNomVendeur: boolean;
  /**
   * Listed as true where the row has no value.
   */
  readonly imprimerSeparateurPlats: boolean;
};

export type ListedStation = StationForm & { readonly id: string };

/** Also those that the back office has switched off. */
export const stations = remembered(['CentreProduction'], (realm) =>
  Array.from(
    realm.all('CentreProduction').sortBy('dateCreation'),
    (station): ListedStation => ({
      id: station.id,
      libelle: station.libelle,
      imprimanteId: station.imprimanteId ?? '',
      espacementEntete: station.espacementEntete,
      nombreTickets: station.nombreTickets,
      unArticleParBon: station.unArticleParBon,
      neParCumulerArticles: station.neParCumulerArticles ?? false,
      imprimerQuantitesSousArticles: station.imprimerQuantitesSousArticles,
      imprimerNomCentre: station.imprimerNomCentre,
      imprimerDateHeure: station.imprimerDateHeure,
      imprimerNomVendeur: station.imprimerNomVendeur,
      imprimerSeparateurPlats: station.imprimerSeparateurPlats ?? true,
    }),
  ),
);

export async function saveStation(id: string | null, form: StationForm): Promise<void> {
  const realm = RealmService.getRealm();
  const now = new Date();
  // Settled before the write, so that the row and the event carry the same id.
  const saved = id ?? RealmService.generateUUID();
  const fields = { ...form, dateModification: now };
  await writeSurely(() => {
    // Only a null id creates. A station that was deleted while its form was open is not made
    // again: findStation throws.
    if (id === null)
      realm.create('CentreProduction', { id: saved, ...fields, actif: true, dateCreation: now });
    else Object.assign(findStation(id), fields);
  });
  // Other registers get it from the back office alone.
  const type = id === null ? 'CENTRE_PRODUCTION_CREATED' : 'CENTRE_PRODUCTION_UPDATED';
  tellOthers('[Centres] Échec émission event sync:', type, () => {
    const { actif, dateCreation, dateModification } = findStation(saved);
    // The printer's id has to come after the form's fields, or the empty text would replace the
    // null.
    return {
      id: saved,
      ...form,
      imprimanteId: form.imprimanteId || null,
      actif,
      dateCreation,
      dateModification,
    };
  });
}

/** The families that name it keep its id: their articles are no longer printed there. */
export async function deleteStation(id: string): Promise<void> {
  // Deleting one that is already gone throws too, and no event follows if the write fails.
  await writeSurely(() => RealmService.getRealm().delete(findStation(id)));
  tellOthers('[Centres] Event suppression non émis:', 'CENTRE_PRODUCTION_DELETED', () => ({ id }));
}

/**
 * Gives the row itself and not a copy: what saveStation assigns to it is stored, so that has to
 * happen within a write.
 */
function findStation(id: string) {
  const station = RealmService.getRealm().find('CentreProduction', id);
  if (!station) throw new Error(`The prep station ${id} is gone`);
  return station;
}
