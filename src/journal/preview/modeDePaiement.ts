import { remembered } from '../../data/remembered';
import type { ModeDePaiement } from './PreviewTicket';

const modes = remembered(
  ['ModePaiement'],
  (realm): ReadonlyMap<string, ModeDePaiement> =>
    new Map(
      realm
        .all('ModePaiement')
        .toArray()
        .map(({ id, libelle, icone, library }) => [id, { id, libelle, icone, library }]),
    ),
);

/** The mode with this id; also one that is no longer offered. */
export const modeDePaiement = (id: string | null) => modes().get(id ?? '') ?? null;
