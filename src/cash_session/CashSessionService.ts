import { answerOr } from '../data/answerOr';
import type { SessionCaisse } from '../data/records';
import { remembered } from '../data/remembered';

const ouverte = remembered(['SessionCaisse'], (realm) =>
  realm.all('SessionCaisse').where({ statut: 'ouverte' }).first(),
);

/** The cash drawer's sessions, from the opening count to the closing count. */
export const CashSessionService = {
  getSessionOuverte(): SessionCaisse | null {
    return answerOr(null, 'Erreur lors de la lecture de la session de caisse:', () => ouverte());
  },
};
