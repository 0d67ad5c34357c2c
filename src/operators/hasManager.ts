import type { ObjectStore } from '../data/store/ObjectStore';
import { mayManageOperators } from './mayManageOperators';

/** Whether somebody active may manage operators; a register without one can't be put right from within. */
export const hasManager = (realm: ObjectStore): boolean =>
  realm
    .all('Utilisateur')
    .where({ actif: true })
    .toArray()
    .some((utilisateur) => mayManageOperators(realm, utilisateur));
