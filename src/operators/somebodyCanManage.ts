/*
 * Looks for one active operator who both has a way to log in and passes mayManageOperators; with
 * no active operator the answer is false.
 */
import type { Utilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { mayManageOperators } from './mayManageOperators';
import { UNREADABLE_PIN } from './UNREADABLE_PIN';

/**
 * An unreadable PIN lets nobody in, but a card or a badge still does; an empty id counts as none.
 */
const canLogIn = ({ pin, nfcCardId, dallasBadgeId }: Utilisateur) =>
  pin !== UNREADABLE_PIN || Boolean(nfcCardId || dallasBadgeId);

/** Whether a manager is active whom the register would let in. */
export const somebodyCanManage = (realm: ObjectStore): boolean =>
  realm
    .all('Utilisateur')
    .where({ actif: true })
    .toArray()
    .some((utilisateur) => canLogIn(utilisateur) && mayManageOperators(realm, utilisateur));
