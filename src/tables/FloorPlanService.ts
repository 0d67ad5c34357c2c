import { answerOr } from '../data/answerOr';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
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

const codeKey = (code: string | null | undefined) => (code ?? '').trim().toLowerCase();

/** The rooms with their tables. */
export const FloorPlanService = {
  isActive(): boolean {
    return ConfigurationManagerService.getConfiguration('plan_salle_active') === 'true';
  },

  aAuMoinsUneTable(): boolean {
    return answerOr(false, 'Erreur lors de la lecture du plan de salle:', () => hasTable());
  },

  /** Null when there is only one room to look for the table in. */
  getSalleNomPourTable(code: string | null | undefined): string | null {
    return answerOr(null, 'Erreur lors de la lecture du plan de salle:', () => {
      const wanted = codeKey(code);
      if (!wanted || !FloorPlanService.isActive()) return null;
      const realm = RealmService.getReadable();
      const salles = realm.all('Salle').where({ actif: true }).toArray();
      if (salles.length < 2) return null;
      const table = realm
        .all('ElementPlan')
        .where({ type: 'table' })
        .sortBy('ordre')
        .toArray()
        .find(({ codeTable }) => codeKey(codeTable) === wanted);
      return salles.find(({ id }) => id === table?.salleId)?.nom ?? null;
    });
  },
};
