import { RealmService } from './RealmService';
import { writeSetting } from './writeSetting';

type Filing = { readonly type: string; readonly description: string; readonly categorie: string };

/** Writes one setting; `filing` says how a new row is filed. A failure reaches the caller. */
export function saveRealmConfig(cle: string, valeur: string | number | boolean, filing: Filing): void {
  const realm = RealmService.getRealm();
  realm.write(() => writeSetting(realm, cle, String(valeur), { id: `${cle}_${Date.now()}`, ...filing }));
}
