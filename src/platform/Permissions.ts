/** What the machine's operator lets the register do. */
export interface Permissions {
  /** Android's API level, by which the names of the permissions go; null on a machine that asks nobody. */
  readonly apiLevel: number | null;
  /** Asks for all of them together, and answers those that were refused. */
  request(names: readonly string[]): Promise<readonly string[]>;
}
