import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import type { AfficheurClient } from '../data/records';
import { remembered } from '../data/remembered';

const active = remembered(['AfficheurClient'], (realm) =>
  realm.all('AfficheurClient').where({ isActif: true }).first(),
);

/** The register's own customer display, as it is set up. */
export const AfficheurService = {
  /** Null when none is active. */
  getAfficheurClient(): AfficheurClient | null {
    if (!RealmService.isReady()) return null;
    return answerOr(null, "Erreur lors de la récupération de l'afficheur client:", () => active());
  },
};
