import { platform } from '../platform/platform';
import { ticketEvents } from '../tickets/ticketEvents';

const DEVICE_CODE = '@quillora_device_code';
/** Without the letters and digits that people take for each other. */
const CODE_SIGNS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

let reading: Promise<string> | undefined;

function generateShortCode(): string {
  return Array.from({ length: 8 }, () => CODE_SIGNS[Math.floor(Math.random() * CODE_SIGNS.length)]).join('');
}

async function readDeviceCode(): Promise<string> {
  try {
    const stored = await platform.keyValue.get(DEVICE_CODE);
    if (stored) return stored;
    const made = generateShortCode();
    await platform.keyValue.set(DEVICE_CODE, made);
    return made;
  } catch (error) {
    console.error('Erreur lors de la récupération/génération du code appareil:', error);
    return generateShortCode();
  }
}

/** The copy of the sales that the cloud backup keeps. There is none yet: nothing is sent. */
export const BackupSyncService = {
  /** The name of this register among all others, made when first asked for. Never fails. */
  async getDeviceCode(): Promise<string> {
    reading ??= readDeviceCode();
    return reading;
  },

  /** Sends the sales that haven't been sent, a moment after the last call. */
  scheduleAutoSync(): void {},
};

ticketEvents.on('unsaved', () => BackupSyncService.scheduleAutoSync());
