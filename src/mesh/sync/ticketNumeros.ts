import { twoDigits } from '../../data/dates/twoDigits';

const wholeNumber = (value: unknown): number | null => {
  const number = Number.parseInt(String(value ?? ''), 10);
  return Number.isNaN(number) ? null : number;
};

const split = (numero: unknown): readonly [string, string] | null => {
  const at = typeof numero === 'string' ? numero.indexOf('-') : -1;
  return at < 0 ? null : [(numero as string).slice(0, at), (numero as string).slice(at + 1)];
};

/** 42 of "03-0042". */
export const numeroVersSequence = (numero: unknown): number | null => wholeNumber(split(numero)?.[1]);

/** "03" of "03-0042". */
export const numeroVersPrefixe = (numero: unknown): string | null => split(numero)?.[0] || null;

export const normaliserCodeCaisse = (code: unknown): number | null => wholeNumber(code);

/** What the numbers of this register's sales begin with. */
export const prefixeDeCode = (code: number | null): string | null => (code === null ? null : twoDigits(code));
