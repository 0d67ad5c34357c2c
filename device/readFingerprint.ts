import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, realpathSync } from 'node:fs';
import { join } from 'node:path';

type NetworkCard = { readonly address: string; readonly isWireless: boolean };

/**
 * Made of the system's own number, which is secret but copied with a disk image; of a network card's address, which
 * isn't copied but seen by everybody; and of the folder, since one machine may run several registers. `root` is where
 * the system's files are.
 */
export function readFingerprint(dataFolder: string, root = '/'): string | null {
  try {
    const machine = readFileSync(join(root, 'etc/machine-id'), 'utf8').trim();
    const [card] = readCards(join(root, 'sys/class/net'));
    if (!/^[0-9a-f]{32}$/.test(machine) || !card) return null;
    return createHash('sha256')
      .update([machine, card.address, realpathSync(dataFolder)].join('\n'))
      .digest('hex');
  } catch {
    return null;
  }
}

/** The machine's own cards, cables first. What hangs on USB may hang on another machine tomorrow. */
function readCards(folder: string): NetworkCard[] {
  return readdirSync(folder)
    .flatMap((name) => {
      const card = join(folder, name);
      const read = (file: string) => readFileSync(join(card, file), 'utf8').trim();
      try {
        const isOwn = !realpathSync(join(card, 'device')).includes('/usb');
        // 0: the address that the card was made with.
        const isPermanent = read('addr_assign_type') === '0' && !/^(00:){5}00$/.test(read('address'));
        const isWireless = readdirSync(card).includes('wireless');
        return isOwn && isPermanent ? [{ address: read('address'), isWireless }] : [];
      } catch {
        // Not a card but a bridge or the like, which has no device.
        return [];
      }
    })
    .sort((a, b) => Number(a.isWireless) - Number(b.isWireless) || (a.address < b.address ? -1 : 1));
}
