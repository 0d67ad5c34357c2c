/** Numbers whose decimals stand behind this sign, and whose thousands may be set apart by the other one. */
const amountWith = (decimal: string, other: string) =>
  new RegExp(
    `^([-+]?(?:\\d+(?:['’\\s${other}]\\d{3}(?!\\d))*)?)(?:${decimal}(\\d*))?(e[-+]?\\d+)?\\D*$`,
    'i',
  );
const AMOUNTS = { '.': amountWith('\\.', ','), ',': amountWith(',', '.') };

/**
 * The number that a typed amount begins with: "1'200", "1 200,50" and "4.50 CHF". A single point or comma separates the
 * decimals, of both the last one. `NaN` where it begins with none, or where digits are left behind it.
 */
export function readAmount(typed: string): number {
  const text = typed.trim();
  const last = text.match(/(?:\d|^[-+]?)[.,](?!.*\d[.,])/s)?.[0].at(-1) === ',' ? ',' : '.';
  const [, whole = '', decimals = '', exponent = ''] = AMOUNTS[last].exec(text) ?? [];
  return Number.parseFloat(`${whole.replace(/[^-+\d]/g, '')}.${decimals}${exponent}`);
}
