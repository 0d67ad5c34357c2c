type Options = {
  /** Says on the progress screen why the catalogue is fetched. */
  readonly introNote?: string;
};

/** Brings the register's catalogue and the back office's together. Only a paired register can, and none is yet. */
export async function requestSorvakProgrammationSync(_options: Options = {}): Promise<void> {
  throw new Error("Non pairé : associez d'abord la caisse dans Sorvak Cloud.");
}
