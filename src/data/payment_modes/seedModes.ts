import { answerOr } from '../answerOr';
import { QL_DEFAULT_IDS } from '../QL_DEFAULT_IDS';
import { oneOf } from '../store/conditions';
import type { ObjectStore } from '../store/ObjectStore';
import type { NewRecord } from '../store/Stored';
import { createDefaultModePaiement, TYPES } from './createDefaultModePaiement';

/** Adds these modes, unless the register has one of their types already; within the caller's write if there is one. */
export function seedModes(realm: ObjectStore, modes: readonly NewRecord<'ModePaiement'>[]): void {
  const types = modes.map((mode) => mode.type);
  if (
    realm
      .all('ModePaiement')
      .where({ type: oneOf(types) })
      .exists()
  )
    return;
  const create = () => {
    for (const mode of modes) realm.create('ModePaiement', mode);
  };
  if (realm.isWriting) create();
  else realm.write(create);
}

/** Cash and card, the modes that a register sells with at first. */
export function modesDeVente(): NewRecord<'ModePaiement'>[] {
  return [
    createDefaultModePaiement(TYPES.ESPECES, 'Espèces', 1, null, QL_DEFAULT_IDS.modeEspeces),
    createDefaultModePaiement(TYPES.CARTE, 'Carte Bancaire', 2, null, QL_DEFAULT_IDS.modeCarte),
  ];
}

/**
 * Adds the system's two modes for tips when there is neither: one that was deleted alone stays deleted. Without them a
 * card's tip is charged and booked nowhere, so whatever may have taken them calls this.
 */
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
