import { useEffect, useState } from 'react';
import { answerOr } from '../../data/answerOr';
import { platform } from '../../platform/platform';
import { SORT_MODES, type SortMode } from './sortOrders';

const STORED_MODE = '@pending_tickets_sort';
const FAILURE = 'Erreur lors de la mémorisation du tri des tickets en attente:';

/** How the waiting orders stand, as it was last chosen on this register. */
export function useSortMode(): [SortMode, (mode: SortMode) => void] {
  const [mode, setMode] = useState<SortMode>('oldest');

  useEffect(() => {
    let isCurrent = true;
    void answerOr(null, FAILURE, async () => platform.keyValue.get(STORED_MODE)).then((stored) => {
      const known = SORT_MODES.find((candidate) => candidate === stored);
      if (known && isCurrent) setMode(known);
    });
    return () => {
      isCurrent = false;
    };
  }, []);

  return [
    mode,
    (chosen) => {
      setMode(chosen);
      void answerOr(undefined, FAILURE, async () => platform.keyValue.set(STORED_MODE, chosen));
    },
  ];
}
