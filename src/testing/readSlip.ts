import { readPrint } from './readPrint';

/** What a slip tells the kitchen, on one line: banners, notes, courses and dishes. */
export const readSlip = (job: string): string =>
  readPrint(job)
    .split('\n')
    .filter((line) => /<h>\d|\* [A-Z]|!!!/.test(line))
    .map((line) => line.replaceAll(/<[^>]*>/g, '').replaceAll('<', ''))
    .join(', ');
