import { remembered } from '../remembered';

/** Every currency, in order of creation. */
export const devises = remembered(['Devise'], (realm) => realm.all('Devise').toArray());
