import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';

/** What the next write takes along, by its key. */
const waiting = new Map<string, string>();
let lastWrite: Promise<void> = Promise.resolve();

/** All at once: what goes from one list to another is in one of them, whenever the power is cut. */
async function writeWaiting(): Promise<void> {
  const texts = Object.fromEntries(waiting);
  waiting.clear();
  try {
    await platform.keyValue.setMany(texts);
  } catch (error) {
    console.warn('[MultiCaisse] Écriture de la file d impression impossible:', messageOf(error));
  }
}

/** Lists of prints that outlive a restart, each under a key of its own. Failures are only written to the console. */
export const printLists = {
  async read<J>(key: string): Promise<J[]> {
    try {
      return await storedJson<J[]>(key, []);
    } catch (error) {
      console.warn('[MultiCaisse] Lecture de la file d impression impossible:', messageOf(error));
      return [];
    }
  },

  /** Writes end in the order of the calls; the list is taken as it is now. */
  write(key: string, list: readonly unknown[]): Promise<void> {
    const isWaiting = waiting.size > 0;
    try {
      waiting.set(key, JSON.stringify(list));
    } catch (error) {
      console.warn('[MultiCaisse] File d impression non serialisable:', messageOf(error));
      return Promise.resolve();
    }
    if (!isWaiting) lastWrite = lastWrite.then(writeWaiting);
    return lastWrite;
  },
};
