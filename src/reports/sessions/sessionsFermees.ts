import { copyFields } from '../../data/copyFields';
import { remembered } from '../../data/remembered';

/** The closed cash sessions, the last one first, with their funds and movements. */
export const sessionsFermees = remembered(['SessionCaisse', 'FondDevise', 'MouvementCaisse'], (realm) =>
  realm
    .all('SessionCaisse')
    .where({ statut: 'fermee' })
    .sortBy('dateFermeture', 'descending')
    .toArray()
    .map((session) => ({
      ...copyFields('SessionCaisse', session),
      fonds: session.fonds.map((fond) => copyFields('FondDevise', fond)),
      mouvements: session.mouvements.map((mouvement) => copyFields('MouvementCaisse', mouvement)),
    })),
);

export type SessionFermee = ReturnType<typeof sessionsFermees>[number];
