/*
 * Prints to serial printers through one shared queue, and probes them outside it.
 */
import type { Imprimante } from '../../data/records';
import { createQueue } from '../../platform/createQueue';
import { bytesOf } from '../bytesOf';
import { loadSerialPort } from './loadSerialPort';
import { lineFailure, NotReachedError } from './NotReachedError';
import { serialLineOf } from './serialLineOf';

type SerialPrinter = Pick<Imprimante, 'adresse' | 'port'>;

/** Printers on serial lines print one after the other, whatever line they are on. */
const inTurn = createQueue();

export function sendToPrinterCOM({ adresse, port }: SerialPrinter, content: string): Promise<void> {
  // Only the queued call reaches the port, so a direct call to send could overlap another print.
  return inTurn(() => send({ adresse, port }, content));
}

async function send({ adresse, port }: SerialPrinter, content: string): Promise<void> {
  const serial = loadSerialPort();
  // Thrown before anything is written, which tells callers that no paper came out.
  if (!serial) throw new NotReachedError('Module SerialPort non disponible');
  try {
    await serial.send(serialLineOf(adresse, port), bytesOf(`${content}\0\0`));
  } catch (error) {
    throw lineFailure('Erreur port série', error);
  }
}

export async function probeSerialPrinter({ adresse, port }: SerialPrinter): Promise<boolean> {
  const serial = loadSerialPort();
  // Without serial lines the answer is false; otherwise opening the port decides, and its failure
  // may reject.
  return serial !== false && serial.opens(serialLineOf(adresse, port));
}
