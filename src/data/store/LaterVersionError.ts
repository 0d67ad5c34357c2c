/** The database file was stored by a later version of the register, which alone can read it. */
export class LaterVersionError extends Error {
  override readonly name = 'LaterVersionError';

  constructor(version: number, known: number) {
    super(`La base de données a la version ${version} ; ce logiciel ne connaît que la version ${known}.`);
  }
}
