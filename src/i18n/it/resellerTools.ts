/*
 * Italian texts of the dialog in which a reseller enters a password and then gives a range of
 * receipts a new date. They cover the form, the question before the change and the messages after
 * it. The French table serves as the type that the keys are checked against.
 */
import type { resellerTools as fr } from '../fr/resellerTools';
import type { Translation } from '../TextKey';

/**
 * The description promises that the time of day is kept, while the question warns that the date is
 * lost; both hold, so a new wording must not blur the two. The question has plural forms: 1 takes
 * `message_one`, 0 and 2 take `message_other`, which also says that receipts of all registers are
 * meant. The success message carries two numbers, `tickets` and `payments`, and neither is called
 * `count`. No plural form is chosen for it, so 3 and 4 give "3 scontrino/i e 4 pagamento/i". A
 * range may begin and end with the same number.
 */
export const resellerTools: Translation<typeof fr> = {
  'modals.resellerTools.close': 'Chiudi',
  'modals.resellerTools.buttons.cancel': 'Annulla',
  'modals.resellerTools.buttons.validate': 'Conferma',
  'modals.resellerTools.buttons.close2': 'Chiudi',
  'modals.resellerTools.resellerPassword.title': 'Opzioni rivenditori',
  'modals.resellerTools.resellerPassword.description':
    'Accesso riservato ai rivenditori. Inserire la password.',
  'modals.resellerTools.resellerPassword.label': 'Password',
  'modals.resellerTools.resellerPassword.placeholder': 'Inserire la password',
  'modals.resellerTools.resellerOptions.title': 'Opzioni rivenditori',
  'modals.resellerTools.resellerOptions.updateDates.title': 'Modifica le date degli scontrini',
  'modals.resellerTools.resellerOptions.updateDates.description':
    "Permette di correggere la data degli scontrini se l'orologio della cassa era impostato in modo errato. L'orario originale verrà conservato.",
  'modals.resellerTools.resellerOptions.updateDates.labelStart': 'Numero del primo scontrino',
  'modals.resellerTools.resellerOptions.updateDates.labelEnd': "Numero dell'ultimo scontrino",
  'modals.resellerTools.resellerOptions.updateDates.placeholderStart': 'Es: 1',
  'modals.resellerTools.resellerOptions.updateDates.placeholderEnd': 'Es: 10',
  'modals.resellerTools.resellerOptions.updateDates.newDate': 'Nuova data',
  'modals.resellerTools.resellerOptions.updateDates.apply': 'Applica le modifiche',
  'modals.resellerTools.resellerOptions.updateDates.applying': 'Aggiornamento in corso...',
  'modals.resellerTools.resellerOptions.updateDates.warning':
    'Attenzione: questa operazione modifica definitivamente i dati. Eseguire un backup prima di procedere.',
  'modals.resellerTools.dialogs.question.title': 'Modificare la data di questi scontrini?',
  'modals.resellerTools.dialogs.question.message_one':
    '{{count}} scontrino avrà la data {{date}}. La data originale andrà persa.',
  'modals.resellerTools.dialogs.question.message_other':
    '{{count}} scontrini, di tutte le casse, avranno la data {{date}}. Le date originali andranno perse.',
  'modals.resellerTools.dialogs.updateSuccess.title': 'Successo',
  'modals.resellerTools.dialogs.updateSuccess.message':
    '{{tickets}} scontrino/i e {{payments}} pagamento/i sono stati aggiornati.',
  'modals.resellerTools.dialogs.invalidNumbers.message': 'Inserire numeri di scontrino validi.',
  'modals.resellerTools.dialogs.invalidRange.message':
    "Il primo numero deve essere inferiore o uguale all'ultimo.",
  'modals.resellerTools.dialogs.updateError.message':
    "Si è verificato un errore durante l'aggiornamento delle date.",
  'modals.resellerTools.dialogs.wrongPassword.message': 'Password errata.',
  'modals.resellerTools.dialogs.confirm': 'OK',
};
