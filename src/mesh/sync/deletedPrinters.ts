import { RealmService } from '../../data/RealmService';
import { keptMap } from '../keptMap';

const deleted = keptMap<number>('@quillora_multicaisse_imprimantes_supprimees', 'Imprimantes supprimees');

/** The printers that were deleted, and when: a register that was away would bring them back. */
export const deletedPrinters = {
  init: deleted.init,

  /** Milliseconds since 1970; null for a printer that was never deleted. */
  timeOf: (id: string): number | null => deleted.values.get(id) ?? null,

  /** Those that aren't here: the back office may have brought one back. */
  all(): Readonly<Record<string, number>> {
    const realm = RealmService.getReadable();
    return Object.fromEntries([...deleted.values].filter(([id]) => !realm.find('Imprimante', id)));
  },

  note(id: string, time: number): void {
    if ((deleted.values.get(id) ?? 0) < time) deleted.set(id, time);
  },
};
