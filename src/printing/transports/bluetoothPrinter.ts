import type { Imprimante } from '../../data/records';
import { platform } from '../../platform/platform';
import { bytesOf } from '../bytesOf';
import { isValidBluetoothMac, normalizeBluetoothMac } from './bluetoothMac';
import { readyBluetooth } from './readyBluetooth';

type BluetoothPrinter = Pick<Imprimante, 'adresse'>;

export async function sendToPrinterBT({ adresse }: BluetoothPrinter, content: string): Promise<void> {
  if (!platform.bluetooth) throw new Error('Module Bluetooth Classic non disponible');
  if (!isValidBluetoothMac(adresse)) throw new Error('Adresse MAC Bluetooth invalide');
  const bluetooth = await readyBluetooth();
  try {
    await bluetooth.send(normalizeBluetoothMac(adresse), bytesOf(content));
  } catch (error) {
    throw new Error(`Erreur Bluetooth: ${(error as Error).message}`);
  }
}

export async function probeBluetoothPrinter({ adresse }: BluetoothPrinter): Promise<boolean> {
  if (!platform.bluetooth || !isValidBluetoothMac(adresse)) return false;
  const bluetooth = await readyBluetooth();
  await bluetooth.probe(normalizeBluetoothMac(adresse));
  return true;
}
