import { useSyncExternalStore } from 'react';
import { ConfigAuthorityService } from './ConfigAuthorityService';

/** True while the back office owns the catalogue. */
export function useCatalogLock(): boolean {
  return useSyncExternalStore(ConfigAuthorityService.subscribe, ConfigAuthorityService.isCatalogLocked);
}
