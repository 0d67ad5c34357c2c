import { answerOr } from '../answerOr';
import { QL_DEFAULT_IDS } from '../QL_DEFAULT_IDS';
import type { ObjectStore } from '../store/ObjectStore';
import { createDefaultModePaiement } from './createDefaultModePaiement';
import { seedModes } from './seedModes';
import { TYPES } from './TYPES';

/** Adds the system's two modes for tips when there is neither: one that was deleted alone stays deleted. */
export function initializeTipModes(handle: { getRealm(): ObjectStore }): void {
  const { modePourboireEspeces, modePourboireTpe } = QL_DEFAULT_IDS;
  answerOr(undefined, "Erreur lors de l'initialisation des modes pourboire:", () =>
    seedModes(handle.getRealm(), [
      createDefaultModePaiement(
        TYPES.POURBOIRE_ESPECES,
        'Pourboire Espèces',
        900,
        null,
        modePourboireEspeces,
      ),
      createDefaultModePaiement(TYPES.POURBOIRE_TPE, 'Pourboire TPE', 901, null, modePourboireTpe),
    ]),
  );
}
