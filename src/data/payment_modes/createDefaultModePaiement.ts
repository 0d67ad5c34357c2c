import { generateUUID } from '../generateUUID';
import type { NewRecord } from '../store/Stored';
import { ICONES } from './ICONES';
import { LIBRARIES } from './LIBRARIES';
import { TYPES } from './TYPES';

/** The values of a new mode, not yet stored. Only foreign cash has a currency of its own. */
export function createDefaultModePaiement(
  type: string,
  libelle: string,
  ordre = 0,
  devise: string | null = null,
  id: string | null = null,
): NewRecord<'ModePaiement'> {
  const now = new Date();
  return {
    id: id ?? generateUUID(),
    libelle,
    type,
    actif: true,
    ordre,
    icone: ICONES[type] ?? 'ellipsis-horizontal',
    library: LIBRARIES[type] ?? 'ionicons',
    devise: type === TYPES.ESPECES_DEVISE ? devise : null,
    configuration: null,
    dateCreation: now,
    dateModification: now,
  };
}
