import { ConfigAuthorityService } from '../../cloud/ConfigAuthorityService';
import type { ObjectStore } from '../store/ObjectStore';
import type { EcranCaisse } from './EcranCaisse';

/** The tabs of the sale screen in their order. Only the owner of a catalogue can hide some: the back office. */
export function readEcransCaisse(realm: ObjectStore): EcranCaisse[] {
  return realm
    .all('Ecran')
    .where(ConfigAuthorityService.isCatalogLocked() ? { ecranVisible: true } : {})
    .sortBy('ordre')
    .sortBy('id')
    .toArray()
    .map(({ id, nomEcran, couleur, ordre }) => ({ id, nom: nomEcran, couleur: couleur || '#000000', ordre }));
}
