/** What stands before and after the dash of a number such as "03-0042"; null for a text without one. */
export function partsOfNumero(numero: unknown): readonly [code: string, sequence: string] | null {
  const at = typeof numero === 'string' ? numero.indexOf('-') : -1;
  return at < 0 ? null : [(numero as string).slice(0, at), (numero as string).slice(at + 1)];
}
