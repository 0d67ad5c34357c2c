/*
 * Reads one closed session from the store and hands it out as a copy, together with its funds and
 * movements.
 */
import { useMemo } from 'react';
import { answerOr } from '../../data/answerOr';
import { copyFields } from '../../data/copyFields';
import { remembered } from '../../data/remembered';
import type { Stored } from '../../data/store/Stored';
import { useRemembered } from '../../data/useRemembered';

/**
 * The two lists come after the spread, so they win over fields of the same name.
 */
const copySession = (session: Stored<'SessionCaisse'>) => ({
  ...copyFields('SessionCaisse', session),
  fonds: session.fonds.map((fond) => copyFields('FondDevise', fond)),
  mouvements: session.mouvements.map((mouvement) => copyFields('MouvementCaisse', mouvement)),
});

export type SessionFermee = ReturnType<typeof copySession>;

/** A closed cash session with its funds and movements; null when it can't be read. */
export function useSessionFermee(id: string): SessionFermee | null {
  // The question encloses `id`, so it is made anew when the id changes and kept otherwise.
  const question = useMemo(
    () =>
      remembered(['SessionCaisse', 'FondDevise', 'MouvementCaisse'], (realm) =>
        answerOr(null, 'Session de caisse illisible:', () => {
          // A session that isn't found is passed on as it is, without a copy.
          const session = realm.find('SessionCaisse', id);
          return session && copySession(session);
        }),
      ),
    [id],
  );
  return useRemembered(question);
}
