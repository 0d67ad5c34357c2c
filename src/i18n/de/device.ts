import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

export const device: Translation<typeof fr> = {
  'device.openElsewhere': 'Die Kasse ist in einem anderen Fenster geöffnet',
  'device.takenOver': 'Die Kasse läuft jetzt in einem anderen Fenster',
  'device.oneWindow':
    'Die Kasse läuft immer nur in einem Fenster. Wenn Sie hier weitermachen, hält das andere an: Schliessen Sie dort zuerst eine laufende Zahlung ab.',
  'device.continueHere': 'Hier weitermachen',
  'device.startFailed': 'Die Kasse konnte nicht gestartet werden',
  'device.tryAgain': 'Nochmals versuchen',
};
