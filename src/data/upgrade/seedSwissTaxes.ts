import { PACKS_FISCAUX } from '../PACKS_FISCAUX';
import { RealmService } from '../RealmService';
import type { ObjectStore } from '../store/ObjectStore';
import { createProfils } from '../taxes/createProfils';
import { createTaxes } from '../taxes/createTaxes';

/** The file may hold taxes already, so these get identifiers of their own. */
export function seedSwissTaxes(realm: ObjectStore): void {
  const newId = () => RealmService.generateUUID();
  try {
    createTaxes(realm, PACKS_FISCAUX.CH, newId);
    createProfils(realm, PACKS_FISCAUX.CH, newId);
  } catch (error) {
    // A register can sell without them, and the settings can add them later.
    console.error("Erreur lors de l'initialisation des taxes:", error);
  }
}
