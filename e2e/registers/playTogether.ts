import { join } from 'node:path';
import { canRunAlone, runAlone, runHere } from '../../device/testing/runAlone';

const PROGRAM = join(import.meta.dirname, 'playDays.ts');

/**
 * Plays days of several registers, as `playDays.ts` tells, and answers what was wrong afterwards. They find each other by
 * the network's own discovery; where they can't have a network, that is played.
 */
export const playTogether = (...options: string[]): Promise<unknown> =>
  canRunAlone() ? runAlone(PROGRAM, ...options) : runHere(PROGRAM, '--played', ...options);
