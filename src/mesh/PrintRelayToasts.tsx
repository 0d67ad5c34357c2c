/** Tells when another register couldn't print for this one. No register prints for another yet. */
export function PrintRelayToasts() {
  return null;
}
