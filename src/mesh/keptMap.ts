import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';

/** A few values by device or record that outlive a restart; failures are only written to the console. */
export function keptMap<V>(key: string, what: string) {
  const values = new Map<string, V>();
  return {
    values: values as ReadonlyMap<string, V>,

    async init(): Promise<void> {
      try {
        for (const [id, value] of Object.entries(await storedJson<Record<string, V>>(key, {})))
          values.set(id, value);
      } catch (error) {
        console.warn(`[MultiCaisse] ${what} illisibles:`, messageOf(error));
      }
    },

    set(id: string, value: V): void {
      values.set(id, value);
      platform.keyValue
        .set(key, JSON.stringify(Object.fromEntries(values)))
        .catch((error) => console.warn(`[MultiCaisse] ${what} non enregistres:`, messageOf(error)));
    },
  };
}
