let last: Promise<unknown> = Promise.resolve();

/** Backups and restores run one after the other: none may read what another one is about to replace. */
export function inTurn<R>(work: () => Promise<R>): Promise<R> {
  const done = last.then(work, work);
  last = done.catch(() => {});
  return done;
}
