/** Asks whether the register takes over the back office's catalogue. Nothing needs the answer yet. */
export function SeedingChoiceHost() {
  return null;
}
