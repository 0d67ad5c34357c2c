const TEN_MINUTES = 600_000;

let rest: Promise<void> | null = null;
let wake = () => {};

/** After a sync that failed, the sale isn't covered again at once by one that nobody here has asked for. */
export const syncRest = {
  /** Ends ten minutes after the last sync; null when that went well. */
  get: () => rest,

  /** Whoever waits goes on: somebody here has asked for it after all, or there is nothing to sell until then. */
  end(): void {
    rest = null;
    wake();
  },

  /** Notes how the sync ends. */
  async after<R>(sync: Promise<R>): Promise<R> {
    const [ended] = await Promise.allSettled([sync]);
    syncRest.end();
    if (ended.status === 'rejected')
      rest = new Promise((resolve) => {
        wake = resolve;
        setTimeout(resolve, TEN_MINUTES);
      });
    return sync;
  },
};
