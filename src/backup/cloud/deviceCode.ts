import { logFailure } from '../../data/logFailure';
import { platform } from '../../platform/platform';

const DEVICE_CODE = '@quillora_device_code';
/** Without the letters and digits that people take for each other. */
const CODE_SIGNS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

let reading: Promise<string> | undefined;

/** The code opens the register's copy in the cloud: nobody may guess it. */
export function generateShortCode(): string {
  const drawn = crypto.getRandomValues(new Uint8Array(8));
  return Array.from(drawn, (number) => CODE_SIGNS[number % CODE_SIGNS.length]).join('');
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

/** The name of this register among all others, made when first asked for. Never fails. */
export function getDeviceCode(): Promise<string> {
  reading ??= readDeviceCode();
  return reading;
}

/** Takes over the name of a register that this one replaces. */
export function setDeviceCode(code: string): Promise<void> {
  return logFailure('Erreur lors de la sauvegarde du code appareil:', async () => {
    const name = code.trim();
    if (!name) return;
    await platform.keyValue.set(DEVICE_CODE, name);
    reading = Promise.resolve(name);
  });
}
