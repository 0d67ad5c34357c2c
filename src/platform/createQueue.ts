/** Runs works one after the other, in the order in which they came. One that fails keeps nothing from the next. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return function inTurn<R>(work: () => R | Promise<R>): Promise<R> {
    const done = last.then(work);
    last = done.catch(() => {});
    return done;
  };
}
