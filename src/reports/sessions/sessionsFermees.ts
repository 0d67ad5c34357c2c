import { answerOr } from '../../data/answerOr';
import { remembered } from '../../data/remembered';

/** The ids of the closed cash sessions, the last one first. */
export const sessionsFermees = remembered(['SessionCaisse'], (realm) =>
  answerOr([], 'Sessions de caisse illisibles:', () =>
    realm
      .all('SessionCaisse')
      .where({ statut: 'fermee' })
      .sortBy('dateFermeture', 'descending')
      .toArray()
      .map(({ id }) => id),
  ),
);
