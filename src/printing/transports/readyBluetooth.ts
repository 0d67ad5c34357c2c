/*
 * Gets Bluetooth ready for use: permission first, then presence, then power, stopping with an
 * error at the first that is missing. The user may be asked on the way.
 */
import type { Bluetooth } from '../../platform/Bluetooth';
import { platform } from '../../platform/platform';

const REFUSED =
  'Permission Bluetooth refusée. Autorisez « Appareils à proximité » / Bluetooth pour cette application.';

async function mayUse({ permission }: Bluetooth): Promise<boolean> {
  // A platform without a permission object has nothing to ask for.
  if (!permission) return true;
  try {
    return (
      (await permission.isGranted()) ||
      (await permission.request({
        title: 'Bluetooth',
        message: 'Quillora a besoin du Bluetooth pour lister les imprimantes appairées et imprimer.',
        accept: 'OK',
        refuse: 'Refuser',
      }))
    );
  } catch (error) {
    // A failed request counts as a refusal, so the caller sees one kind of error.
    console.warn('Permission Bluetooth Android:', error);
    return false;
  }
}

/** The machine's Bluetooth, allowed and switched on; fails with what is missing. */
export async function readyBluetooth(): Promise<Bluetooth> {
  const { bluetooth } = platform;
  if (!bluetooth) throw new Error('Module Bluetooth Classic non disponible');
  if (!(await mayUse(bluetooth))) throw new Error(REFUSED);
  if (!(await bluetooth.isPresent())) throw new Error('Bluetooth non disponible sur cet appareil');
  if (await bluetooth.isSwitchedOn()) return bluetooth;
  // Its failure is swallowed because the next check decides anyway.
  if (platform.os === 'android') await bluetooth.switchOn().catch(() => {});
  if (!(await bluetooth.isSwitchedOn())) throw new Error('Bluetooth desactive');
  return bluetooth;
}
