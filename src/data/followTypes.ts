import { RealmService } from './RealmService';
import type { TypeName } from './schema/schemas';

/**
 * For `useSyncExternalStore`: tells a screen of every commit that touches records of these types, also one that
 * opens while the device is away.
 */
export function followTypes(...types: readonly TypeName[]): (listener: () => void) => () => void {
  return (listener) => {
    try {
      const realm = RealmService.getReadable();
      const ends = types.map((type) => realm.all(type).listen(listener));
      return () => {
        for (const end of ends) end();
      };
    } catch (error) {
      console.error(`Suivi impossible de ${types.join(', ')}:`, error);
      return () => {};
    }
  };
}
