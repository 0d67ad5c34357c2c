import { Emitter } from '../../platform/Emitter';
import type { ProfileValues } from '../profile/ProfileValues';

type PlainEvent =
  /** The register has another token: what is open with the former one opens anew. */
  | 'paired'
  | 'unpaired'
  /** The register shares more or less with the back office than before. */
  | 'tierChanged'
  /** The back office takes no sales before the register has erased those that it has. */
  | 'wipePending';

type CloudEvents = Record<PlainEvent, void> & {
  /** The register has read its profile, which may be the one that it has. */
  profileRead: ProfileValues;
  /** Its settings are those of another profile now. */
  profileApplied: ProfileValues;
  /** From now on the back office owns the catalogue: the two have to become one. */
  becameFull: { readonly virgin: boolean };
};

/** What happens to the register's link with the back office, for the services that act on it. */
export const cloudEvents = new Emitter<CloudEvents>();
