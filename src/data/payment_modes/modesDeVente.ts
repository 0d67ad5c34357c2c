import { QL_DEFAULT_IDS } from '../QL_DEFAULT_IDS';
import type { NewRecord } from '../store/Stored';
import { createDefaultModePaiement } from './createDefaultModePaiement';
import { TYPES } from './TYPES';

/** Cash and card, the modes that a register sells with at first. */
export function modesDeVente(): NewRecord<'ModePaiement'>[] {
  return [
    createDefaultModePaiement(TYPES.ESPECES, 'Espèces', 1, null, QL_DEFAULT_IDS.modeEspeces),
    createDefaultModePaiement(TYPES.CARTE, 'Carte Bancaire', 2, null, QL_DEFAULT_IDS.modeCarte),
  ];
}
