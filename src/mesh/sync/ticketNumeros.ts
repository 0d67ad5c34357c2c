import { twoDigits } from '../../data/dates/twoDigits';
import { partsOfNumero } from '../../tickets/partsOfNumero';

const wholeNumber = (value: unknown): number | null => {
  const number = Number.parseInt(String(value ?? ''), 10);
  return Number.isNaN(number) ? null : number;
};

/** More sales than a register makes in its life: whoever counted up to a higher number would stand still. */
const HIGHEST = 9_999_999;

const sequenceIn = (numero: unknown): number | null => wholeNumber(partsOfNumero(numero)?.[1]);

/** Whether no register can have given this number. */
export function isImpossible(numero: unknown): boolean {
  const sequence = sequenceIn(numero);
  return sequence !== null && (sequence < 0 || sequence > HIGHEST);
}

/** 42 of "03-0042". */
export const numeroVersSequence = (numero: unknown): number | null =>
  isImpossible(numero) ? null : sequenceIn(numero);

/** "03" of "03-0042". */
export const numeroVersPrefixe = (numero: unknown): string | null => partsOfNumero(numero)?.[0] || null;

export const normaliserCodeCaisse = (code: unknown): number | null => wholeNumber(code);

/** What the numbers of this register's sales begin with. */
export const prefixeDeCode = (code: number | null): string | null => (code === null ? null : twoDigits(code));
