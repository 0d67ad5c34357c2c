import { generateUUID } from '../generateUUID';
import { PACKS_FISCAUX } from '../PACKS_FISCAUX';
import type { ObjectStore } from '../store/ObjectStore';
import { createProfils } from '../taxes/seedProfils';
import { createTaxes } from '../taxes/seedTaxes';

/** The file may hold taxes already, so these get identifiers of their own. */
export function seedSwissTaxes(realm: ObjectStore): void {
  try {
    createTaxes(realm, PACKS_FISCAUX.CH, generateUUID);
    createProfils(realm, PACKS_FISCAUX.CH, generateUUID);
  } catch (error) {
    // A register can sell without them, and the settings can add them later.
    console.error("Erreur lors de l'initialisation des taxes:", error);
  }
}
