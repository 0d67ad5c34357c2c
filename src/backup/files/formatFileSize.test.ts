/*
 * Checks the rounding at unit borders and that sizes beyond GB stay in GB.
 */
import { expect, test } from 'vitest';
import { formatFileSize } from './formatFileSize';

test.each([
  [0, '0 Bytes'],
  [1023, '1023 Bytes'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [1024 ** 2 - 1, '1024 KB'],
  [1024 ** 2, '1 MB'],
  [5 * 1024 ** 4, '5120 GB'],
])('%i bytes', (bytes, text) => expect(formatFileSize(bytes)).toBe(text));
