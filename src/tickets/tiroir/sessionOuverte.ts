import { remembered } from '../../data/remembered';

/** At most one session is open on a register. */
export const sessionOuverte = remembered(['SessionCaisse'], (realm) =>
  realm.all('SessionCaisse').where({ statut: 'ouverte' }).first(),
);
