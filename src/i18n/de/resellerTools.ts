/*
 * Supplies the German wording for the reseller tools: the password prompt, the form that changes
 * the date of a range of receipts, and the dialogs that confirm, refuse or report that change. The
 * form's description says the original time of day is kept, while the confirmation says the
 * original date is lost. Both statements belong together, since only the date part is described as
 * replaced.
 */
import type { resellerTools as fr } from '../fr/resellerTools';
import type { Translation } from '../TextKey';

/**
 * The question.message pair takes a count and a date: 1 gives "1 Bon erhält das Datum …", while 12
 * gives "12 Bons, von allen Kassen, erhalten das Datum …", so the plural alone mentions that
 * receipts of all registers are included. The updateSuccess.message text holds two independent
 * numbers, and a plural form follows a single count, so it writes both endings: 3 tickets and 4
 * payments give "3 Bon(s) und 4 Zahlung(en) wurden aktualisiert." The keys close and
 * buttons.close2 share a wording but are separate entries, so changing one does not change the
 * other.
 */
export const resellerTools: Translation<typeof fr> = {
  'modals.resellerTools.close': 'Schliessen',
  'modals.resellerTools.buttons.cancel': 'Abbrechen',
  'modals.resellerTools.buttons.validate': 'Bestätigen',
  'modals.resellerTools.buttons.close2': 'Schliessen',
  'modals.resellerTools.resellerPassword.title': 'Händleroptionen',
  'modals.resellerTools.resellerPassword.description': 'Zugang nur für Händler. Bitte Passwort eingeben.',
  'modals.resellerTools.resellerPassword.label': 'Passwort',
  'modals.resellerTools.resellerPassword.placeholder': 'Passwort eingeben',
  'modals.resellerTools.resellerOptions.title': 'Händleroptionen',
  'modals.resellerTools.resellerOptions.updateDates.title': 'Datum von Bons ändern',
  'modals.resellerTools.resellerOptions.updateDates.description':
    'Korrigiert das Datum von Bons, wenn die Uhr der Kasse falsch eingestellt war. Die ursprüngliche Uhrzeit wird beibehalten.',
  'modals.resellerTools.resellerOptions.updateDates.labelStart': 'Nummer des ersten Bons',
  'modals.resellerTools.resellerOptions.updateDates.labelEnd': 'Nummer des letzten Bons',
  'modals.resellerTools.resellerOptions.updateDates.placeholderStart': 'Z.B.: 1',
  'modals.resellerTools.resellerOptions.updateDates.placeholderEnd': 'Z.B.: 10',
  'modals.resellerTools.resellerOptions.updateDates.newDate': 'Neues Datum',
  'modals.resellerTools.resellerOptions.updateDates.apply': 'Änderungen anwenden',
  'modals.resellerTools.resellerOptions.updateDates.applying': 'Aktualisierung läuft...',
  'modals.resellerTools.resellerOptions.updateDates.warning':
    'Achtung: Diese Aktion ändert die Daten dauerhaft. Stellen Sie sicher, dass Sie Ihre Daten vor dem Fortfahren sichern.',
  'modals.resellerTools.dialogs.question.title': 'Datum dieser Bons ändern?',
  'modals.resellerTools.dialogs.question.message_one':
    '{{count}} Bon erhält das Datum {{date}}. Sein ursprüngliches Datum geht verloren.',
  'modals.resellerTools.dialogs.question.message_other':
    '{{count}} Bons, von allen Kassen, erhalten das Datum {{date}}. Das ursprüngliche Datum jedes Bons geht verloren.',
  'modals.resellerTools.dialogs.updateSuccess.title': 'Erfolg',
  'modals.resellerTools.dialogs.updateSuccess.message':
    '{{tickets}} Bon(s) und {{payments}} Zahlung(en) wurden aktualisiert.',
  'modals.resellerTools.dialogs.invalidNumbers.message': 'Bitte gültige Bonnummern eingeben.',
  'modals.resellerTools.dialogs.invalidRange.message':
    'Die erste Nummer darf nicht grösser sein als die letzte.',
  'modals.resellerTools.dialogs.updateError.message':
    'Beim Aktualisieren der Daten ist ein Fehler aufgetreten.',
  'modals.resellerTools.dialogs.wrongPassword.message': 'Falsches Passwort.',
  'modals.resellerTools.dialogs.confirm': 'OK',
};
