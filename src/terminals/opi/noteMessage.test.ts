import { expect, test } from 'vitest';
import { maskCardNumbers } from './noteMessage';

test.each([
  ['<CardPAN>4111111111111111</CardPAN>', '<CardPAN>411111******1111</CardPAN>'],
  ['Track2="5555555555554444=29121010000012300001"', 'Track2="555555******4444"'],
  ['Track2="5555555555554444D2912101123F"', 'Track2="555555******4444"'],
  ['<T>%B378282246310005^ROCHAT/CLAIRE ^2912101</T>', '<T>%B378282*****0005</T>'],
  // What looks alike and isn't: a reference, a time, and a number that is masked already.
  ['TrxReferenceNumber="4111111111111112"', 'TrxReferenceNumber="4111111111111112"'],
  ['TimeStamp="20251217140505"', 'TimeStamp="20251217140505"'],
  ['MaskedCardNumber="XXXXXXXXXXXX1111"', 'MaskedCardNumber="XXXXXXXXXXXX1111"'],
])('of %s the journal keeps %s', (message, noted) => {
  expect(maskCardNumbers(message)).toBe(noted);
});
