import { RealmService } from '../../data/RealmService';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';

const DELETED = '@quillora_multicaisse_imprimantes_supprimees';

const deleted = new Map<string, number>();

/** The printers that were deleted, and when: a register that was away would bring them back. */
export const deletedPrinters = {
  async init(): Promise<void> {
    try {
      const stored = await storedJson<Record<string, number>>(DELETED, {});
      for (const [id, time] of Object.entries(stored)) deleted.set(id, time);
    } catch (error) {
      console.warn('[MultiCaisse] Imprimantes supprimees illisibles:', messageOf(error));
    }
  },

  /** Milliseconds since 1970; null for a printer that was never deleted. */
  timeOf: (id: string): number | null => deleted.get(id) ?? null,

  /** Those that aren't here: the back office may have brought one back. */
  all(): Readonly<Record<string, number>> {
    const realm = RealmService.getReadable();
    return Object.fromEntries([...deleted].filter(([id]) => !realm.find('Imprimante', id)));
  },

  note(id: string, time: number): void {
    if ((deleted.get(id) ?? 0) >= time) return;
    deleted.set(id, time);
    platform.keyValue
      .set(DELETED, JSON.stringify(Object.fromEntries(deleted)))
      .catch((error) => console.warn('[MultiCaisse] Imprimante supprimee non notee:', messageOf(error)));
  },
};
