import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';

const NAMES = '@quillora_multicaisse_noms';

const names = new Map<string, string>();

/** What the other registers are called, also while they are off. */
export const registerNames = {
  async init(): Promise<void> {
    try {
      const stored = await storedJson<Record<string, string>>(NAMES, {});
      for (const [id, name] of Object.entries(stored)) names.set(id, name);
    } catch (error) {
      console.warn('[MultiCaisse] Noms des caisses illisibles:', messageOf(error));
    }
  },

  /** Its device code for one that was never heard of. */
  nameOf: (deviceId: string): string => names.get(deviceId) ?? deviceId,

  note(deviceId: string | null, name: string | null): void {
    if (!deviceId || !name || names.get(deviceId) === name) return;
    names.set(deviceId, name);
    platform.keyValue
      .set(NAMES, JSON.stringify(Object.fromEntries(names)))
      .catch((error) => console.warn('[MultiCaisse] Nom de caisse non note:', messageOf(error)));
  },
};
