import { useMemo, useSyncExternalStore } from 'react';
import { i18n } from './i18n';

/** Gives a screen its texts and draws it again when the language changes. */
export function useTranslation() {
  const language = useSyncExternalStore(i18n.subscribe, () => i18n.language);
  // A new object for each language, so that memoised children that were handed `t` are drawn again too.
  return useMemo(() => ({ language, t: i18n.t.bind(null) as typeof i18n.t }), [language]);
}
