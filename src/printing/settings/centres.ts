/*
 * Lists the production centres and writes what the form changes about one. The list hands out
 * plain copies, while a save or a deletion looks the row up again by its id. Both wait for the
 * write to end before they tell others, so a write that fails is not announced.
 */
import { RealmService } from '../../data/RealmService';
import { remembered } from '../../data/remembered';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';

/** What somebody fills in about a production centre. */
export type CentreForm = {
  readonly libelle: string;
  /**
   * Empty text means no printer: the list turns a stored null into it, and the event turns it back
   * into null.
   */
  readonly imprimanteId: string;
  /** Empty lines above each slip. */
  readonly espacementEntete: number;
  /** Copies of each slip. */
  readonly nombreTickets: number;
  readonly unArticleParBon: boolean;
  /**
   * A row without a value is listed as false.
   */
  readonly neParCumulerArticles: boolean;
  readonly imprimerQuantitesSousArticles: boolean;
  readonly imprimerNomCentre: boolean;
  readonly imprimerDateHeure: boolean;
  readonly imprimerNomVendeur: boolean;
  /**
   * A row without a value is listed as true.
   */
  readonly imprimerSeparateurPlats: boolean;
};

export type ListedCentre = CentreForm & { readonly id: string };

/** Also those that the back office has switched off. */
export const centres = remembered(['CentreProduction'], (realm) =>
  Array.from(
    realm.all('CentreProduction').sortBy('dateCreation'),
    (centre): ListedCentre => ({
      id: centre.id,
      libelle: centre.libelle,
      imprimanteId: centre.imprimanteId ?? '',
      espacementEntete: centre.espacementEntete,
      nombreTickets: centre.nombreTickets,
      unArticleParBon: centre.unArticleParBon,
      neParCumulerArticles: centre.neParCumulerArticles ?? false,
      imprimerQuantitesSousArticles: centre.imprimerQuantitesSousArticles,
      imprimerNomCentre: centre.imprimerNomCentre,
      imprimerDateHeure: centre.imprimerDateHeure,
      imprimerNomVendeur: centre.imprimerNomVendeur,
      imprimerSeparateurPlats: centre.imprimerSeparateurPlats ?? true,
    }),
  ),
);

/**
 * A null id makes a new centre, switched on; any other id changes that centre, and the save fails
 * if it is gone.
 */
export async function saveCentre(id: string | null, form: CentreForm): Promise<void> {
  const realm = RealmService.getRealm();
  const now = new Date();
  const saved = id ?? RealmService.generateUUID();
  const fields = { ...form, dateModification: now };
  await writeSurely(() => {
    // An update assigns just the form's fields and dateModification, so actif and dateCreation
    // stay as they were.
    if (id === null)
      realm.create('CentreProduction', { id: saved, ...fields, actif: true, dateCreation: now });
    else Object.assign(findCentre(id), fields);
  });
  // Other registers get it from the back office alone.
  const type = id === null ? 'CENTRE_PRODUCTION_CREATED' : 'CENTRE_PRODUCTION_UPDATED';
  tellOthers('[Centres] Échec émission event sync:', type, () => {
    // The form doesn't hold these three, so they are read back from the row.
    const { actif, dateCreation, dateModification } = findCentre(saved);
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
export async function deleteCentre(id: string): Promise<void> {
  await writeSurely(() => RealmService.getRealm().delete(findCentre(id)));
  tellOthers('[Centres] Event suppression non émis:', 'CENTRE_PRODUCTION_DELETED', () => ({ id }));
}

/**
 * Throws for an unknown id, so no caller has to handle a missing row.
 */
function findCentre(id: string) {
  const centre = RealmService.getRealm().find('CentreProduction', id);
  if (!centre) throw new Error(`The production centre ${id} is gone`);
  return centre;
}
