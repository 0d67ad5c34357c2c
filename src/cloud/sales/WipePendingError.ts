/** The back office takes no sales: those that the register has are to be erased first. */
export class WipePendingError extends Error {
  override readonly name = 'WipePendingError';
  readonly code = 'wipe_pending';

  constructor() {
    super('Effacement demande par le back-office en attente sur cette caisse.');
  }
}
