/** Shows at the top of the screen how the registers are linked; nothing while they aren't, as for now. */
export function MeshStatusIndicator() {
  return null;
}
