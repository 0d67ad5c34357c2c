import { existsSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { listBluetoothLines } from './listBluetoothLines';
import { listUsbPrinters } from './listUsbPrinters';
import type { Peripherals } from './Peripherals';
import { listSystemFolder, readSystemFile } from './systemFiles';

const SWITCHES = '/sys/class/rfkill';

/** As the system takes it: no device in particular (four bytes), Bluetooth, change all, on. */
const BLUETOOTH_ON = Uint8Array.of(0, 0, 0, 0, 2, 3, 0, 0);

/** What Linux tells of the machine itself. */
export const machinePeripherals: Peripherals = {
  /** Only lines with hardware behind them have a `device` here; the system's own consoles have none. */
  serialFileOf(path) {
    const name = /^\/dev\/(tty[A-Z]+\d+)$/.exec(path)?.[1];
    return name && existsSync(`/sys/class/tty/${name}/device`) ? path : undefined;
  },
  usbPrinters: listUsbPrinters,
  bluetooth: {
    state() {
      if (!listSystemFolder('/sys/class/bluetooth').some((name) => /^hci\d+$/.test(name))) return 'absent';
      const isOff = listSystemFolder(SWITCHES).some((name) => {
        const own = (property: string) => readSystemFile(join(SWITCHES, name, property));
        return own('type') === 'bluetooth' && (own('soft') === '1' || own('hard') === '1');
      });
      return isOff ? 'off' : 'on';
    },
    switchOn: () => writeFile('/dev/rfkill', BLUETOOTH_ON),
    lines: listBluetoothLines,
  },
};
