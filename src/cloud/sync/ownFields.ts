/** What each register chooses or finds out itself about a printer that all share. */
export const OWN_FIELDS: readonly string[] = ['isImprimanteCaisse', 'statutConnexion', 'dateTestConnexion'];

/** A row as registers and the back office share it. */
export const withoutOwnFields = (row: Readonly<Record<string, unknown>>): Record<string, unknown> =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !OWN_FIELDS.includes(name)));
