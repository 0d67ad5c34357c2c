import { platform } from '../../platform/platform';
import type { Serial } from '../../platform/Serial';

let isMissingSaid = false;

/** The machine's serial lines, or false when it has none. */
export function loadSerialPort(): Serial | false {
  if (platform.serial) return platform.serial;
  if (!isMissingSaid) console.warn('SerialPort non disponible:', 'cette machine ne donne pas de ports série');
  isMissingSaid = true;
  return false;
}
