import { keptMap } from './keptMap';

const names = keptMap<string>('@quillora_multicaisse_noms', 'Noms des caisses');

/** What the other registers are called, also while they are off. */
export const registerNames = {
  init: names.init,

  /** Its device code for one that was never heard of. */
  nameOf: (deviceId: string): string => names.values.get(deviceId) ?? deviceId,

  /** True when no register of this name was that machine before. */
  note(deviceId: string | null, name: string | null): boolean {
    if (!deviceId || !name || names.values.get(deviceId) === name) return false;
    names.set(deviceId, name);
    return true;
  },
};
