/*
 * Prints to and probes Bluetooth printers, checking the address before the radio is touched.
 */
import type { Imprimante } from '../../data/records';
import { platform } from '../../platform/platform';
import { bytesOf } from '../bytesOf';
import { isValidBluetoothMac, normalizeBluetoothMac } from './bluetoothMac';
import { lineFailure, NotReachedError } from './NotReachedError';
import { readyBluetooth } from './readyBluetooth';

type BluetoothPrinter = Pick<Imprimante, 'adresse'>;

export async function sendToPrinterBT({ adresse }: BluetoothPrinter, content: string): Promise<void> {
  if (!isValidBluetoothMac(adresse)) throw new NotReachedError('Adresse MAC Bluetooth invalide');
  // Nothing has been sent yet, so any failure here counts as not reached.
  const bluetooth = await readyBluetooth().catch((error: Error) => {
    throw new NotReachedError(error.message);
  });
  try {
    await bluetooth.send(normalizeBluetoothMac(adresse), bytesOf(content));
  } catch (error) {
    throw lineFailure('Erreur Bluetooth', error);
  }
}

export async function probeBluetoothPrinter({ adresse }: BluetoothPrinter): Promise<boolean> {
  // Tested first, so that a hopeless probe neither asks for permission nor switches Bluetooth on.
  // Later failures reject instead of giving false.
  if (!platform.bluetooth || !isValidBluetoothMac(adresse)) return false;
  const bluetooth = await readyBluetooth();
  await bluetooth.probe(normalizeBluetoothMac(adresse));
  return true;
}
