/** How the register and its Nexi terminal reach each other. */
export type NexiOpiConfig = {
  readonly ipAddress: string;
  /** Where the terminal takes requests. */
  readonly port: number;
  /** Where the register hears what the terminal wants shown or printed. */
  readonly port1: number;
  /** The register's name at the terminal. */
  readonly workstationId: string;
};
