import { answerOr } from '../data/answerOr';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { remembered } from '../data/remembered';

const hasTable = remembered(['Salle', 'ElementPlan'], (realm) => {
  const salles = new Set(
    realm
      .all('Salle')
      .where({ actif: true })
      .toArray()
      .map(({ id }) => id),
  );
  return realm
    .all('ElementPlan')
    .where({ type: 'table' })
    .toArray()
    .some(({ salleId, codeTable }) => Boolean(codeTable) && salles.has(salleId));
});

/** The rooms with their tables. */
export const FloorPlanService = {
  isActive(): boolean {
    return ConfigurationManagerService.getConfiguration('plan_salle_active') === 'true';
  },

  aAuMoinsUneTable(): boolean {
    return answerOr(false, 'Erreur lors de la lecture du plan de salle:', () => hasTable());
  },
};
