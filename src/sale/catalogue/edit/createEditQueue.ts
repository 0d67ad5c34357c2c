import { createQueue } from '../../../platform/createQueue';

/** After these the next edit would only fail in the same way. */
const ENDS_ALL = new Set([
  'catalog_edit_offline',
  'caisse_edit_forbidden',
  'caisse_edit_user_required',
  'caisse_edit_requires_full_tier',
]);

/**
 * Edits take their turn, since each is worked out from what the one before has left. When one finds the back office
 * out of reach, those that wait behind it end with it.
 */
export function createEditQueue() {
  const inTurn = createQueue();
  let count = 0;
  let ended = { upTo: 0, error: null as unknown };
  return {
    run<R>(edit: () => Promise<R>): Promise<R> {
      const place = ++count;
      return inTurn(async () => {
        if (place <= ended.upTo) throw ended.error;
        try {
          return await edit();
        } catch (error) {
          if (error instanceof Error && ENDS_ALL.has(error.message)) ended = { upTo: count, error };
          throw error;
        }
      });
    },
    /** Once all edits have ended, however they did. */
    whenDone: (work: () => Promise<void>) => void inTurn(work),
  };
}
