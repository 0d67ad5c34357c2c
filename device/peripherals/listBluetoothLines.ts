import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { listSystemFolder, readSystemFile } from './systemFiles';

export type BluetoothLine = {
  readonly address: string;
  /** The device file of the serial channel to it. */
  readonly path: string;
  readonly isConnected: () => boolean;
};

/** Whoever sets the machine up gives a paired device such a channel. */
export function listBluetoothLines(system = '/sys'): BluetoothLine[] {
  const folder = join(system, 'class/tty');
  return listSystemFolder(folder)
    .filter((name) => /^rfcomm\d+$/.test(name))
    .map((name) => ({
      address: readSystemFile(join(folder, name, 'address')).toUpperCase(),
      path: `/dev/${name}`,
      // The system hangs the channel below the connection as long as there is one.
      isConnected: () => existsSync(join(folder, name, 'device')),
    }));
}
