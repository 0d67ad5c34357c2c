import type { SerialLine } from '../../platform/Serial';

/** The speed may come as a text; without one it is 9600. */
export function serialLineOf(path: string | null | undefined, baudRate: unknown): SerialLine {
  return { path: path ?? '', baudRate: Number.parseInt(String(baudRate), 10) || 9600 };
}
