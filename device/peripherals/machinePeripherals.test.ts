/*
 * Checks how devices of the machine are recognised. The printers are read from a small imitation
 * of the system's folders, with the same links between them; the serial names are put to the real
 * machine's lookup, which must refuse them by their form.
 */
import { mkdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '../testing/temporaryFolder';
import { listUsbPrinters } from './listUsbPrinters';
import { machinePeripherals } from './machinePeripherals';

test('USB printers are known by the device that carries them', () => {
  const system = temporaryFolder();
  const write = (folder: string, files: Record<string, string>) => {
    mkdirSync(join(system, folder), { recursive: true });
    // The line break at the end is there as in the system's own files; the reader has to trim it.
    for (const [name, content] of Object.entries(files))
      writeFileSync(join(system, folder, name), `${content}\n`);
  };
  write('devices/usb1/1-2', {
    idVendor: '04b8',
    idProduct: '0202',
    product: 'Receipts',
    manufacturer: 'Maker',
  });
  write('devices/usb1/1-2/1-2:1.0', { bInterfaceClass: '07' });
  write('class/usbmisc/lp1', { uevent: 'MAJOR=180\nMINOR=1\nDEVNAME=usb/lp1' });
  // The link counts from its own folder, so three steps up lead to the root of the imitation.
  symlinkSync('../../../devices/usb1/1-2/1-2:1.0', join(system, 'class/usbmisc/lp1/device'));
  // This shares the folder with the printer but has another kind of name, so it must not be
  // listed.
  write('class/usbmisc/cdc-wdm0', { uevent: 'DEVNAME=cdc-wdm0' });

  expect(listUsbPrinters(system)).toEqual([
    {
      path: '/dev/usb/lp1',
      vendorId: 1208,
      productId: 514,
      productName: 'Receipts',
      manufacturerName: 'Maker',
      hasClass7Interface: true,
    },
  ]);
  expect(listUsbPrinters(join(system, 'nowhere'))).toEqual([]);
});

test('no other file passes for a serial line', () => {
  // Each fails the pattern before any file is looked for. The one that begins with /dev/ttyS0
  // fails because the pattern must match to the end.
  const names = [
    '/etc/passwd',
    '/dev/tty1',
    '/dev/ptmx',
    '/dev/pts/0',
    '/dev/ttyS0/../../etc/passwd',
    'COM1',
  ];
  for (const name of names) expect(machinePeripherals.serialFileOf?.(name)).toBeUndefined();
});
