import { Emitter } from '../platform/Emitter';
import { answerOr } from './answerOr';
import type { ChangeType } from './ChangeType';

type Change = { readonly type: ChangeType; readonly data: unknown };

const events = new Emitter<{ change: Change }>();

/** Hears each change that is told to the other registers; returns the function that ends it. */
export const onTellOthers = (listener: (change: Change) => void) => events.on('change', listener);

/**
 * Sends the other registers a change that is stored already: a failure is only written to the console. Their network
 * carries tickets and printers, and drops all else of the catalogue, which each register gets from the back office.
 */
export function tellOthers(failure: string, type: ChangeType, data: () => unknown): void {
  answerOr(null, failure, () => {
    const payload = data();
    if (payload) events.emit('change', { type, data: payload });
    return null;
  });
}
