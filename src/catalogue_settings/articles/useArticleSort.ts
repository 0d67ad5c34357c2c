import { useEffect, useState } from 'react';
import { answerOr } from '../../data/answerOr';
import { platform } from '../../platform/platform';
import type { SortMode } from './articleRows';

const STORED_MODE = '@quillora_articles_sort_mode';
const isSortMode = (stored: unknown): stored is SortMode => stored === 'byFamily' || stored === 'byAlpha';

/** How the list of articles stands, as it was last chosen on this register. */
export function useArticleSort(): [SortMode, (mode: SortMode) => void] {
  const [mode, setMode] = useState<SortMode>('byFamily');

  useEffect(() => {
    let isCurrent = true;
    void answerOr(null, 'Erreur lecture préférence tri articles:', async () =>
      platform.keyValue.get(STORED_MODE),
    ).then((stored) => {
      if (isCurrent && isSortMode(stored)) setMode(stored);
    });
    return () => {
      isCurrent = false;
    };
  }, []);

  return [
    mode,
    (chosen) => {
      setMode(chosen);
      void answerOr(undefined, 'Erreur écriture préférence tri articles:', async () =>
        platform.keyValue.set(STORED_MODE, chosen),
      );
    },
  ];
}
