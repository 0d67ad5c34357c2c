import { schemas } from '../../data/schema/schemas';
import type { ObjectStore } from '../../data/store/ObjectStore';

/**
 * Deletes every record but the settings with these keys, and with the default currency all exchange rates, which
 * are relative to it. Runs inside the caller's write transaction.
 */
export function emptyRegister(realm: ObjectStore, kept: readonly string[]): void {
  const spared = kept.includes('devise_defaut') ? ['Configuration', 'Devise'] : ['Configuration'];
  realm.deleteAll(...schemas.map(({ name }) => name).filter((name) => !spared.includes(name)));
  realm.delete(
    realm
      .all('Configuration')
      .toArray()
      .filter(({ cle }) => !kept.includes(cle)),
  );
}
