import { RealmService } from './RealmService';
import { CommitUnknownError } from './store/CommitUnknownError';

/**
 * One write transaction, or a rebuild, done at once. Only when the device's answer is lost does this wait, until it is known
 * whether the changes were stored; it fails when they weren't. For what nobody may have to guess or make twice.
 */
export async function writeSurely<R>(work: () => R, how: 'write' | 'rebuild' = 'write'): Promise<R> {
  let result: { readonly value: R } | undefined;
  try {
    RealmService.getRealm()[how](() => {
      result = { value: work() };
    });
  } catch (error) {
    if (!(await wasStored(error))) throw error;
  }
  return result!.value;
}

/** The same for what takes minutes, and lets the page draw between its steps. */
export async function rebuildSurely<R>(work: () => Generator<unknown, R>): Promise<R> {
  let result: { readonly value: R } | undefined;
  try {
    await RealmService.getRealm().rebuildInSteps(function* () {
      result = { value: yield* work() };
    });
  } catch (error) {
    if (!(await wasStored(error))) throw error;
  }
  return result!.value;
}

/** Whether the changes of a write that failed were stored all the same; known at once unless the answer was lost. */
export function wasStored(error: unknown): false | Promise<boolean> {
  return error instanceof CommitUnknownError && error.outcome.then((outcome) => outcome === 'stored');
}
