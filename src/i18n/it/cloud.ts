/*
 * Italian messages for pairing the register with the back office and for exchanging changes and
 * sales with it. Some report a failure, the others sum up what was applied, sent or refused. The
 * keys are checked against the French table by type, and `i18n` picks the plural form and fills in
 * the values.
 */
import type { cloud as fr } from '../fr/cloud';
import type { Translation } from '../TextKey';

/**
 * `pushFailed` has no plural forms, so a count of 3 first looks for `pushFailed_other` and then
 * takes the bare text: "3 elemento/i". That is why the text itself covers both numbers. Keys
 * ending in `_one` and `_other` have no bare text beside them: their lookup needs a numeric
 * `count`, or the key itself is shown.
 */
export const cloud: Translation<typeof fr> = {
  'services.sorvakCloud.notPaired': 'Cassa non associata: associarla prima a Sorvak Cloud.',
  'services.sorvakCloud.timeout': 'Tempo scaduto: il server di Sorvak Cloud non risponde.',
  'services.sorvakCloud.noAddress': "L'indirizzo del back office non è impostato. Contattare l'assistenza.",
  'services.sorvakCloud.unsafeAddress': "L'indirizzo del back office deve iniziare con «https:».",
  'services.sorvakCloud.noContext': 'Il back office non ha risposto come previsto. Riprovare più tardi.',
  'services.sorvakCloud.pushFailed': 'Invio non riuscito per {{count}} elemento/i.\n{{elements}}',
  'sorvakCloudPairing.codeRequired': 'Codice dispositivo richiesto.',
  'sorvakCloudPairing.refused': 'Associazione impossibile ({{status}})',
  'sorvakCloudPairing.unreadable': 'Risposta di associazione non valida.',
  'modals.sorvakSync.success.changesApplied':
    'Le ultime modifiche fatte nel back office (articoli, schermate, operatori ecc.) sono state applicate a questa cassa.',
  'modals.sorvakSync.success.upToDate':
    'Questa cassa era già aggiornata. Al momento non ci sono nuove modifiche.',
  'modals.sorvakSync.footer.mayClose': 'Le vendite partono anche senza questa finestra.',
  'modals.sorvakSync.success.articlesSent_one': '{{count}} articolo è stato inviato al back office.',
  'modals.sorvakSync.success.articlesSent_other': '{{count}} articoli sono stati inviati al back office.',
  'modals.sorvakSync.success.changesSent': 'Le modifiche di questa cassa sono state inviate al back office.',
  'modals.sorvakSync.success.refused_one':
    'Il back office non ha ripreso {{count}} elemento di questa cassa. Resta qui e sarà riproposto al prossimo aggiornamento.',
  'modals.sorvakSync.success.refused_other':
    'Il back office non ha ripreso {{count}} elementi di questa cassa. Restano qui e saranno riproposti al prossimo aggiornamento.',
  'modals.sorvakSync.success.salesFailed':
    'Alcune vendite non sono state trasmesse: si riproverà al prossimo aggiornamento.',
  'modals.sorvakSync.success.salesSent_one': '{{count}} scontrino di vendita è stato trasmesso.',
  'modals.sorvakSync.success.salesSent_other': '{{count}} scontrini di vendita sono stati trasmessi.',
};
