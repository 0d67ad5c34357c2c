import { ConfigAuthorityService } from '../ConfigAuthorityService';
import type { ObjectStore } from '../store/ObjectStore';

/** One tab of the sale screen. */
export type EcranCaisse = {
  readonly id: string;
  readonly nom: string;
  readonly couleur: string;
  readonly ordre: number;
};

/** The tabs of the sale screen in their order. Only the owner of a catalogue can hide some: the back office. */
export function readEcransCaisse(
  realm: ObjectStore,
  isLocked = ConfigAuthorityService.isCatalogLocked(),
): EcranCaisse[] {
  return realm
    .all('Ecran')
    .where(isLocked ? { ecranVisible: true } : {})
    .sortBy('ordre')
    .sortBy('id')
    .toArray()
    .map(({ id, nomEcran, couleur, ordre }) => ({ id, nom: nomEcran, couleur: couleur || '#000000', ordre }));
}
