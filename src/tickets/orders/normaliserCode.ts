/** By which orders and tables find each other: T2 is t2. */
export function normaliserCode(code: string | null | undefined): string {
  return (code ?? '').trim().toLowerCase();
}
