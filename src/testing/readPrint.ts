/*
 * Decodes the hexadecimal job of a receipt printer and swaps its control sequences for short
 * marks, so that a test can compare plain text.
 */
import { CHINESE_OFF, CHINESE_ON } from '../printing/chineseMode';
import { escPosCommands } from '../printing/escPosCommands';

const { reset, alignLeft, alignCenter, bold, boldOff, fontSize1, fontSize2, fontSize3, fontSize4 } =
  escPosCommands;
const { doubleHeightBold, smallFont, normalFont, cutPartial } = escPosCommands;

/**
 * The order counts: each entry is replaced in the text that the entries above it have left.
 */
const MARKS: readonly (readonly [command: string, mark: string])[] = [
  [reset, '<reset>'],
  [alignLeft, '<'],
  [alignCenter, '<>'],
  [bold, '<b>'],
  [boldOff, '</b>'],
  [fontSize1, '<1>'],
  [fontSize2, '<tall>'],
  [fontSize3, '<wide>'],
  [fontSize4, '<big>'],
  [doubleHeightBold, '<h>'],
  [smallFont, '<s>'],
  [normalFont, '</s>'],
  [cutPartial, '<cut>'],
  [CHINESE_ON, '<gbk>'],
  [CHINESE_OFF, '</gbk>'],
];

/** What a printer received, in hexadecimal, with a mark in place of each command: nothing is left out. */
export function readPrint(job: string): string {
  // Latin-1 turns each byte into exactly one character, so command bytes stay findable as strings;
  // UTF-8 would merge or replace bytes from 0x80 up.
  const text = Buffer.from(job, 'hex').toString('latin1');
  return MARKS.reduce((read, [command, mark]) => read.replaceAll(command, mark), text);
}
