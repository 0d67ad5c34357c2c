import { InitializationService } from '../data/InitializationService';
import { RealmService } from '../data/RealmService';

/** Whatever fills the register anew would delete them, and the operators with them. */
export function hasArticlesOrSales(): boolean {
  return RealmService.getRealm().all('Article').exists() || InitializationService.isDeviseLocked();
}
