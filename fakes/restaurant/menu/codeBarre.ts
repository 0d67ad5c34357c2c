/** The barcode of the house's nth packaged good, with the check digit that scanners ask for. */
export function codeBarre(n: number): [string] {
  const digits = `20000${String(n).padStart(7, '0')}`;
  const sum = [...digits].reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 3 : 1), 0);
  return [`${digits}${(10 - (sum % 10)) % 10}`];
}
