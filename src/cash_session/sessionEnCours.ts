import { copyFields } from '../data/copyFields';
import { remembered } from '../data/remembered';
import { CashSessionService } from './CashSessionService';

/** The open session as it stands, for the screens that show it; null when none is open. */
export const sessionEnCours = remembered(['SessionCaisse', 'FondDevise', 'MouvementCaisse'], () => {
  const session = CashSessionService.getSessionOuverte();
  if (!session) return null;
  return {
    ...copyFields('SessionCaisse', session),
    fonds: session.fonds.map((fond) => copyFields('FondDevise', fond)),
    mouvements: session.mouvements.map((mouvement) => copyFields('MouvementCaisse', mouvement)),
  };
});
