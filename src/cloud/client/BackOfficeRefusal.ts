/** The back office was asked and said no, or something that nobody can read. */
export class BackOfficeRefusal extends Error {
  override readonly name = 'BackOfficeRefusal';

  constructor(
    message: string,
    readonly status: number,
    readonly code = '',
  ) {
    super(message);
  }
}
