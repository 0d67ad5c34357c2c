/*
 * Lists likely serial port names and finds which of them open on this machine.
 */
import type { Serial } from '../../platform/Serial';

/**
 * Both ends are included: 0 to 4 gives five names.
 */
const numbered = (name: string, from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, at) => `${name}${from + at}`);

export const ANDROID_PORTS = [
  ...numbered('/dev/ttyS', 0, 4),
  ...numbered('/dev/ttyUSB', 0, 3),
  ...numbered('/dev/ttyACM', 0, 2),
  ...numbered('COM', 1, 8),
];

/** Those of the names that open, asked one after the other. */
export async function openingPorts(serial: Serial, names: readonly string[]): Promise<string[]> {
  const opening: string[] = [];
  // A port that fails counts as closed, so the search goes on.
  for (const path of names)
    if (await serial.opens({ path, baudRate: 9600 }).catch(() => false)) opening.push(path);
  return opening;
}
