import { wait } from '../platform/time/wait';

const TEN_MINUTES = 600_000;

let rest: Promise<void> | null = null;

/** After a sync that failed, the sale isn't covered again at once by one that nobody here has asked for. */
export const syncRest = {
  /** Ends ten minutes after the last sync; null when that went well. */
  get: () => rest,

  /** Notes how the sync ends. */
  async after<R>(sync: Promise<R>): Promise<R> {
    try {
      const result = await sync;
      rest = null;
      return result;
    } catch (error) {
      rest = wait(TEN_MINUTES);
      throw error;
    }
  },
};
