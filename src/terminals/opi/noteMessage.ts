import { TpeLogService } from '../TpeLogService';

/** Notes the beginning of a message that was sent or read on one of the two channels. */
export function noteMessage(direction: 'tx0' | 'rx0' | 'tx1' | 'rx1', xml: string): void {
  TpeLogService.info(`NexiOPI:${direction}`, maskCardNumbers(xml).slice(0, 500));
}

/** As cards have them, with what follows in the track of a magnetic stripe. */
const CARD_NUMBER = /(?<!\d)((?:2[2-7]|[3-6]\d)\d{11,17})(?!\d)(?:[=D^][^"<]*)?/g;

/** The last digit of a card number is a check on the others. */
function isCardNumber(digits: string): boolean {
  const sum = Array.from(digits, Number)
    .reverse()
    .reduce(
      (total, digit, place) => total + (place % 2 ? (digit * 2 > 9 ? digit * 2 - 9 : digit * 2) : digit),
      0,
    );
  return sum % 10 === 0;
}

/** Leaves of each card what may be kept: the first six digits and the last four. */
export function maskCardNumbers(text: string): string {
  return text.replace(CARD_NUMBER, (found, digits: string) =>
    isCardNumber(digits) ? digits.slice(0, 6) + '*'.repeat(digits.length - 10) + digits.slice(-4) : found,
  );
}
