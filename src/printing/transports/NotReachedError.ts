import { messageOf } from '../../platform/messageOf';
import { wasNotOpened } from '../../platform/notOpened';

/** No connection to the printer came about: it surely has printed nothing. */
export class NotReachedError extends Error {}

/** The failure of a device's line, with what the line is called before its reason. */
export function lineFailure(line: string, error: unknown): Error {
  const message = `${line}: ${messageOf(error)}`;
  return wasNotOpened(error) ? new NotReachedError(message) : new Error(message);
}
