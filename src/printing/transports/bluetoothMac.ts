/** As in "AA:BB:CC:DD:EE:FF"; empty for what isn't a text. */
export function normalizeBluetoothMac(address: unknown): string {
  return typeof address === 'string' ? address.trim().replaceAll('-', ':').toUpperCase() : '';
}

export function isValidBluetoothMac(address: unknown): boolean {
  return /^([0-9A-F]{2}:){5}[0-9A-F]{2}$/.test(normalizeBluetoothMac(address));
}
