import type { BluetoothLine } from './listBluetoothLines';
import type { UsbPrinterFile } from './listUsbPrinters';

/** What hangs on the machine; what is missing here isn't there. */
export type Peripherals = {
  /** The device file behind the name of a serial line. */
  readonly serialFileOf?: (name: string) => string | undefined;
  readonly usbPrinters?: () => readonly UsbPrinterFile[];
  readonly bluetooth?: {
    state(): 'absent' | 'off' | 'on';
    switchOn(): Promise<void>;
    lines(): readonly BluetoothLine[];
  };
};
