import { InitializationService } from './InitializationService';
import { RealmService } from './RealmService';

/** Whatever fills the register anew would delete them, and the operators with them. */
export function hasArticlesOrSales(): boolean {
  return RealmService.getRealm().all('Article').exists() || InitializationService.isDeviseLocked();
}
