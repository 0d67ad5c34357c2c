import type { ObjectStore } from '../data/store/ObjectStore';
import { somebodyCanManage } from './somebodyCanManage';
import { DEFAULT_MANAGER } from './UserInitializationService';

/**
 * Removes the manager without a PIN who was made for want of staff, once somebody else can manage. Runs inside the
 * caller's write transaction.
 */
export function dropDefaultManager(realm: ObjectStore): void {
  const manager = realm.find('Utilisateur', DEFAULT_MANAGER.id);
  if (!manager?.actif || manager.pin) return;
  manager.actif = false;
  if (somebodyCanManage(realm)) realm.delete(manager);
  else manager.actif = true;
}
