import { Emitter } from '../../platform/Emitter';

type PlainEvent =
  /** The register has another token: what is open with the former one opens anew. */
  | 'paired'
  | 'unpaired'
  /** The register shares more or less with the back office than before. */
  | 'tierChanged'
  /** The back office gave the register its code. */
  | 'codeCaisseChanged';

type CloudEvents = Record<PlainEvent, void> & {
  /** From now on the back office owns the catalogue: the two have to become one. */
  becameFull: { readonly virgin: boolean };
};

/** What happens to the register's link with the back office, for the services that act on it. */
export const cloudEvents = new Emitter<CloudEvents>();
