/** Asks before a pairing to another business location wipes the register. There is no pairing yet. */
export function BlChangeWipeHost() {
  return null;
}
