import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

export const device: Translation<typeof fr> = {
  'device.openElsewhere': "La cassa è aperta in un'altra finestra",
  'device.takenOver': "La cassa continua in un'altra finestra",
  'device.oneWindow':
    "Solo una finestra alla volta può usarla. Se continua qui, l'altra si ferma: concluda prima lì un eventuale pagamento in corso.",
  'device.continueHere': 'Continua qui',
  'device.startFailed': 'La cassa non è riuscita ad avviarsi',
  'device.tryAgain': 'Riprova',
};
