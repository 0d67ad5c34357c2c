import { generateUUID } from '../generateUUID';
import type { NewRecord } from '../store/Stored';
import { MODE_TYPES } from './MODE_TYPES';

/** The kinds of payment mode. Those that begin with "pourboire" are the system's own, for tips. */
export const TYPES = {
  ESPECES: 'especes',
  ESPECES_DEVISE: 'especes_devise',
  CARTE: 'carte',
  CHEQUE: 'cheque',
  VIREMENT: 'virement',
  AUTRE: 'autre',
  POURBOIRE_ESPECES: 'pourboire_especes',
  POURBOIRE_TPE: 'pourboire_tpe',
} as const satisfies Readonly<Record<string, keyof typeof MODE_TYPES>>;

const ofEach = (what: 'icone' | 'library'): Readonly<Record<string, string>> =>
  Object.fromEntries(Object.entries(MODE_TYPES).map(([type, mode]) => [type, mode[what]]));

/** The icon of a mode of each type when none is chosen. */
export const ICONES = ofEach('icone');
/** The icon set that the icon of each type belongs to. */
export const LIBRARIES = ofEach('library');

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
