import type { ObjectStore } from '../data/store/ObjectStore';
import { TextError } from '../i18n/TextError';
import { hasManager } from './hasManager';

/** Does the work inside the caller's write transaction, and refuses it when it takes the last manager away. */
export function keepManager<R>(realm: ObjectStore, work: () => R): R {
  const hadManager = hasManager(realm);
  const result = work();
  if (hadManager && !hasManager(realm)) throw new TextError('users.errors.lastManager');
  return result;
}
