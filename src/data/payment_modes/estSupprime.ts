/** What the `configuration` of a mode says that the back office has deleted, or hasn't sent yet. */
export const SUPPRIME = 'supprimé';

/** Whether the mode is only there for the name of what was paid with it. It is off, and this register's alone. */
export const estSupprime = ({ configuration }: { readonly configuration?: unknown }): boolean =>
  configuration === SUPPRIME;
