import { answerOr } from '../data/answerOr';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';

/** Sends the other registers a change that is stored already: a failure is only written to the console. */
export function tellOthers(failure: string, type: string, data: () => unknown): void {
  answerOr(null, failure, () => {
    const payload = data();
    if (payload) MultiCaisseSyncService.sendEvent(type, payload);
    return null;
  });
}
