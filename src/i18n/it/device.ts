import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

export const device: Translation<typeof fr> = {
  'device.openElsewhere': "La cassa è aperta in un'altra finestra",
  'device.takenOver': "La cassa continua in un'altra finestra",
  'device.oneWindow':
    "La cassa funziona in una sola finestra alla volta. Continuando qui, l'altra si ferma: concludere prima lì un eventuale pagamento in corso.",
  'device.continueHere': 'Continua qui',
  'device.startFailed': 'Impossibile avviare la cassa',
  'device.tryAgain': 'Riprova',
};
