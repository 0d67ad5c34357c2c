/*
 * Prints text on the USB printer that an address such as "1208:514" names. The address is read
 * into vendor and product id and handed, with the platform's USB module, to a callback that does
 * the actual work. A printer that isn't there is a plain false at that level, becomes an error in
 * `printByUsb`, and is logged and turned back into false by `sendToPrinterUSB`.
 */
import type { Imprimante } from '../../data/records';
import { platform } from '../../platform/platform';
import type { UsbPrinters } from '../../platform/UsbPrinters';
import { lineFailure, NotReachedError } from './NotReachedError';
import { parseUsbAddress, type UsbIds } from './usbAddress';

type Ask = (printers: UsbPrinters, vendorId: number, productId: number) => Promise<boolean>;

/** False, after a line in the console, when there is no such printer. */
export async function askUsbPrinter(address: string | null | undefined, ask: Ask): Promise<boolean> {
  if (!platform.usbPrinters) {
    console.warn('UsbPrinterModule non disponible');
    return false;
  }
  const ids: UsbIds | null = parseUsbAddress(address);
  if (!ids) {
    console.warn('Adresse USB invalide:', address);
    return false;
  }
  return ask(platform.usbPrinters, ids.vendorId, ids.productId);
}

type UsbPrinter = Pick<Imprimante, 'adresse'>;

/** Fails with the reason. */
export async function printByUsb({ adresse }: UsbPrinter, content: string): Promise<void> {
  // `btoa` takes only characters up to U+00FF. It runs inside the async `askUsbPrinter`, so what
  // it throws arrives as a rejection and is wrapped below like a failure of the printer.
  const isPrinted = await askUsbPrinter(adresse, (printers, vendorId, productId) =>
    printers.printViaUsb(vendorId, productId, btoa(content)),
  ).catch((error) => {
    throw lineFailure('Erreur envoi USB', error);
  });
  if (!isPrinted) throw new NotReachedError(`Aucune imprimante USB ${adresse}`);
}

export async function sendToPrinterUSB(printer: UsbPrinter, content: string): Promise<boolean> {
  try {
    await printByUsb(printer, content);
    return true;
  } catch (error) {
    console.error('Erreur envoi USB:', error);
    return false;
  }
}
