/*
 * Italian messages for a register that is open in another window, can't start or can't store its
 * data. The texts under `device.reasons` explain a failure and mostly say what to do next. They
 * tell the user whether the data are intact, so a change of wording must keep that statement.
 */
import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

/**
 * `{{programme}}` and `{{detail}}` must keep these names. The lookup puts nothing in place of a
 * value it isn't given: without `programme` the text would read "Impossibile avviare il programma
 * ." and no longer say which program to check.
 */
export const device: Translation<typeof fr> = {
  'device.openElsewhere': "La cassa è aperta in un'altra finestra",
  'device.takenOver': "La cassa continua in un'altra finestra",
  'device.oneWindow':
    "La cassa funziona in una sola finestra alla volta. Continuando qui, l'altra si ferma: concludere prima lì un eventuale pagamento in corso.",
  'device.continueHere': 'Continua qui',
  'device.startFailed': 'Impossibile avviare la cassa',
  'device.reasons.unknownBrowser':
    "La cassa non conosce questo browser. Aprire l'indirizzo che ha mostrato all'avvio.",
  'device.reasons.diskFull':
    'Il disco di questa macchina è pieno. I dati sono intatti: liberare spazio, poi riprovare.',
  'device.reasons.laterVersion':
    'I dati sono stati salvati da una versione più recente di Quillora. Sono intatti: installare quella versione.',
  'device.reasons.damaged':
    "I dati della cassa sono danneggiati. Non eliminare nulla e contattare l'assistenza: spesso si possono recuperare.",
  'device.reasons.noFile': 'Questo file non esiste più.',
  'device.reasons.noProgram':
    'Impossibile avviare il programma {{programme}}. Verificare che il suo percorso completo sia giusto e che sia eseguibile.',
  'device.reasons.noNetwork': 'Nessuna risposta. Verificare la connessione alla rete e riprovare.',
  'device.reasons.away':
    'Il programma della cassa non risponde più su questa macchina. Verificare che sia avviato, poi riprovare.',
  'device.reasons.unexpected': "Riprovare. Se succede di nuovo, comunicare all'assistenza: {{detail}}",
  'device.cannotStore':
    'Al momento la cassa non può salvare nulla. Si ricollega da sola: verificare poi se la modifica è stata conservata.',
  'device.partlyDamaged':
    "Una parte dei dati è danneggiata: alcune vendite passate potrebbero essere illeggibili. Non eliminare nulla e contattare l'assistenza.",
  'device.tryAgain': 'Riprova',
};
