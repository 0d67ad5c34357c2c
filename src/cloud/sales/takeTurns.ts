const last = new Map<string, Promise<unknown>>();

/** Nobody else works with any of these sales meanwhile: what was sent last must be what arrives last. */
export function takeTurns<R>(ids: readonly string[], work: () => Promise<R>): Promise<R> {
  const done = Promise.all(ids.map((id) => last.get(id))).then(work);
  const ended = done
    .catch(() => {})
    .then(() => {
      for (const id of ids) if (last.get(id) === ended) last.delete(id);
    });
  for (const id of ids) last.set(id, ended);
  return done;
}
