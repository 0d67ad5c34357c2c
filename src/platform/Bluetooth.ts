export type BluetoothDevice = { readonly name?: string; readonly address?: string };

/** Paired devices that take bytes, such as printers. Addresses are like "AA:BB:CC:DD:EE:FF". */
export interface Bluetooth {
  /** Only on machines that ask their operator before an app may come near the devices. */
  readonly permission?: {
    isGranted(): Promise<boolean>;
    request(question: {
      readonly title: string;
      readonly message: string;
      readonly accept: string;
      readonly refuse: string;
    }): Promise<boolean>;
  };
  isPresent(): Promise<boolean>;
  isSwitchedOn(): Promise<boolean>;
  /** Asks the machine; it may refuse. */
  switchOn(): Promise<void>;
  list(): Promise<BluetoothDevice[]>;
  /** Connects, sends the bytes, gives the device time to take them and disconnects. */
  send(address: string, bytes: Uint8Array): Promise<void>;
  /** Connects and disconnects; fails when the device doesn't answer. */
  probe(address: string): Promise<void>;
}
