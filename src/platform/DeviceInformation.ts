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
};
