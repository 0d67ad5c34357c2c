import { useLayoutEffect, useState } from 'react';
import type { EcranCaisse } from '../../data/preload/readEcransCaisse';
import { createValeurPartagee, type ValeurPartagee } from '../../ui/createValeurPartagee';

/** Which screen the catalogue shows: the first one until another is chosen, and again when that one is gone. */
export function useEcranSelectionne(ecrans: readonly EcranCaisse[]): ValeurPartagee<string | null> {
  const [selected] = useState(() => createValeurPartagee<string | null>(null));
  useLayoutEffect(() => {
    selected.set((id) => (ecrans.some((ecran) => ecran.id === id) ? id : (ecrans[0]?.id ?? id)));
  }, [selected, ecrans]);
  return selected;
}
