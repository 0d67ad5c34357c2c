import { useSyncExternalStore } from 'react';
import type { Remembered } from './remembered';

/**
 * What the database holds, drawn again after each commit that changes it. A question that depends on an id is
 * made once for each: `useRemembered(useMemo(() => remembered(['Ticket'], (realm) => …), [id]))`. It answers with
 * copies, never with records: one that was deleted throws when it is drawn.
 */
export function useRemembered<V>(question: Remembered<V>): V {
  return useSyncExternalStore(question.subscribe, question);
}
