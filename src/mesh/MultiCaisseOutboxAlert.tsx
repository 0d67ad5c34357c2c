/** Warns when changes for the other registers can't be kept. There is no link to them yet. */
export function MultiCaisseOutboxAlert() {
  return null;
}
