/** What the machine says of itself; empty texts where it says nothing. */
export type DeviceInformation = {
  readonly brand: string;
  readonly model: string;
  readonly osName: string;
  readonly osVersion: string;
  /** As in "Europe/Zurich". */
  readonly timeZone: string;
  /** Stays the same as long as the register's data folder does. */
  readonly id: string;
  /**
   * Tells this machine, and the register's place on it, from all others, also after its data was lost; null where
   * that isn't sure. Whoever knows it gets the register's pairing: it is a key, and no log may show it.
   */
  readonly fingerprint: string | null;
};
