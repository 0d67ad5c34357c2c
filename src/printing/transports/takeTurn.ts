import { untilAborted } from '../../platform/time/untilAborted';
import { NotReachedError } from './NotReachedError';

/** Resolves once the last connection to a target has closed, with whether the target was reached. */
const lastOf = new Map<string, Promise<boolean>>();

/**
 * Many printers take one connection at a time, so that the next one waits until the last one has closed. The answer is
 * the function that ends this turn. Who has waited for a printer that couldn't be reached needn't try it once more.
 */
export async function takeTurn(target: string, signal: AbortSignal): Promise<(wasReached?: boolean) => void> {
  let end = (_wasReached?: boolean): void => {};
  const own = new Promise<boolean | undefined>((resolve) => {
    end = resolve;
  });
  const before = lastOf.get(target) ?? Promise.resolve(true);
  const last = before.then(async (wasReached) => (await own) ?? wasReached);
  lastOf.set(target, last);
  void last.then(() => {
    if (lastOf.get(target) === last) lastOf.delete(target);
  });
  try {
    if (await untilAborted(signal, before)) return end;
  } catch (error) {
    end();
    throw new NotReachedError((error as Error).message);
  }
  end(false);
  throw new NotReachedError("L'imprimante ne répond pas");
}

/** Resolves once every connection that is open or waits now has closed. */
export async function allTurnsEnded(): Promise<void> {
  await Promise.all(lastOf.values());
}
