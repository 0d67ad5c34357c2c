/** Warns when the register that the others depend on can't be reached. There is no link to other registers yet. */
export function MultiCaisseOfflineBanner() {
  return null;
}
