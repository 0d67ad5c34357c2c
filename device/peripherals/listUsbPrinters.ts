/*
 * Finds USB printers by reading the system's folder of USB device files, from each entry up to the
 * device that carries it. Entries that aren't printers are dropped, and a missing folder gives an
 * empty list.
 */
import { realpathSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { UsbPrinterCandidate } from '../../src/platform/UsbPrinters';
import { listSystemFolder, readSystemFile } from './systemFiles';

export type UsbPrinterFile = UsbPrinterCandidate & {
  /** The device file that prints. */ readonly path: string;
};

const PRINTER_CLASS = '07';

/** The system gives each USB printer a device file, below the device that knows its ids and names. */
export function listUsbPrinters(system = '/sys'): UsbPrinterFile[] {
  const folder = join(system, 'class/usbmisc');
  return listSystemFolder(folder).flatMap((name) => {
    // The entry's uevent holds one KEY=value a line; a name such as cdc-wdm0 doesn't match.
    const file = /^DEVNAME=(usb\/lp\d+)$/m.exec(readSystemFile(join(folder, name, 'uevent')))?.[1];
    if (!file || readSystemFile(join(folder, name, 'device/bInterfaceClass')) !== PRINTER_CLASS) return [];
    // The link must be resolved before going up: it leads to the interface, as in 1-2/1-2:1.0, and
    // the ids are one folder above, in 1-2.
    const device = dirname(realpathSync(join(folder, name, 'device')));
    const own = (property: string) => readSystemFile(join(device, property));
    // Ids are written in hexadecimal without a prefix: 04b8 becomes 1208.
    return [
      {
        path: `/dev/${file}`,
        vendorId: Number.parseInt(own('idVendor'), 16),
        productId: Number.parseInt(own('idProduct'), 16),
        productName: own('product'),
        manufacturerName: own('manufacturer'),
        hasClass7Interface: true,
      },
    ];
  });
}
