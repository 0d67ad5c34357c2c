/*
 * Supplies the German wording for pairing the register with Sorvak Cloud, for failures in talking
 * to the back office, and for the summary shown after a synchronisation. The key set comes from
 * the French table through its type, so a missing or surplus key is a compile error. The wording
 * itself is typed as plain string, so the compiler does not compare the placeholders here with the
 * French ones. Callers' arguments are typed from the French text, which makes its placeholder
 * names the ones to copy.
 */
import type { cloud as fr } from '../fr/cloud';
import type { Translation } from '../TextKey';

/**
 * Singular and plural are whole sentences because more than the noun can change. For articlesSent,
 * 1 gives "1 Artikel wurde" and 5 gives "5 Artikel wurden": the noun stays and the verb moves. For
 * refused, the second sentence changes too, from "Es bleibt hier" to "Sie bleiben hier". The
 * pushFailed key also shows a count but has no _one or _other form, so its single text covers both
 * numbers with "Element(e)"; its elements value starts on a new line after the \n.
 */
export const cloud: Translation<typeof fr> = {
  'services.sorvakCloud.notPaired': 'Nicht verknüpft: Verknüpfen Sie die Kasse zuerst mit Sorvak Cloud.',
  'services.sorvakCloud.timeout': 'Zeit abgelaufen: Der Server von Sorvak Cloud antwortet nicht.',
  'services.sorvakCloud.noAddress':
    'Die Adresse des Backoffice ist nicht eingestellt. Wenden Sie sich an den Support.',
  'services.sorvakCloud.unsafeAddress': 'Die Adresse des Backoffice muss mit «https:» beginnen.',
  'services.sorvakCloud.noContext':
    'Das Backoffice hat nicht wie erwartet geantwortet. Versuchen Sie es später nochmals.',
  'services.sorvakCloud.pushFailed': 'Senden fehlgeschlagen für {{count}} Element(e).\n{{elements}}',
  'sorvakCloudPairing.codeRequired': 'Gerätecode erforderlich.',
  'sorvakCloudPairing.refused': 'Verknüpfung nicht möglich ({{status}})',
  'sorvakCloudPairing.unreadable': 'Ungültige Antwort beim Verknüpfen.',
  'modals.sorvakSync.success.changesApplied':
    'Die letzten Änderungen aus dem Backoffice (Artikel, Tastenseiten, Benutzer usw.) wurden auf diese Kasse übernommen.',
  'modals.sorvakSync.success.upToDate':
    'Diese Kasse war schon auf dem neusten Stand. Im Moment gibt es keine neuen Änderungen.',
  'modals.sorvakSync.footer.mayClose': 'Die Verkäufe werden auch ohne dieses Fenster gesendet.',
  'modals.sorvakSync.success.articlesSent_one': '{{count}} Artikel wurde an das Backoffice gesendet.',
  'modals.sorvakSync.success.articlesSent_other': '{{count}} Artikel wurden an das Backoffice gesendet.',
  'modals.sorvakSync.success.changesSent': 'Die Änderungen dieser Kasse wurden an das Backoffice gesendet.',
  'modals.sorvakSync.success.refused_one':
    'Das Backoffice hat {{count}} Element dieser Kasse nicht übernommen. Es bleibt hier und wird bei der nächsten Aktualisierung nochmals angeboten.',
  'modals.sorvakSync.success.refused_other':
    'Das Backoffice hat {{count}} Elemente dieser Kasse nicht übernommen. Sie bleiben hier und werden bei der nächsten Aktualisierung nochmals angeboten.',
  'modals.sorvakSync.success.salesFailed':
    'Einige Verkäufe wurden nicht übermittelt: Bei der nächsten Aktualisierung wird es erneut versucht.',
  'modals.sorvakSync.success.salesSent_one': '{{count}} Verkaufsbon wurde übermittelt.',
  'modals.sorvakSync.success.salesSent_other': '{{count}} Verkaufsbons wurden übermittelt.',
};
