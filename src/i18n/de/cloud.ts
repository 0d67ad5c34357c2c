import type { cloud as fr } from '../fr/cloud';
import type { Translation } from '../TextKey';

export const cloud: Translation<typeof fr> = {
  'services.sorvakCloud.notPaired': 'Nicht gekoppelt: Koppeln Sie die Kasse zuerst mit Sorvak Cloud.',
  'services.sorvakCloud.timeout': 'Zeit abgelaufen: Der Server von Sorvak Cloud antwortet nicht.',
  'services.sorvakCloud.noAddress': 'Die Adresse des Back-Office ist nicht eingestellt.',
  'services.sorvakCloud.unsafeAddress': 'Die Adresse des Back-Office muss mit «https:» beginnen.',
  'services.sorvakCloud.noContext':
    'Das Back-Office sagt nicht, wie es um seine Programmierung steht. Versuchen Sie es später nochmals.',
  'services.sorvakCloud.pushFailed': 'Senden fehlgeschlagen für {{count}} Element(e).\n{{elements}}',
  'sorvakCloudPairing.codeRequired': 'Gerätecode erforderlich.',
  'sorvakCloudPairing.refused': 'Koppeln nicht möglich ({{status}})',
  'sorvakCloudPairing.unreadable': 'Ungültige Antwort beim Koppeln.',
  'modals.sorvakSync.success.changesApplied':
    'Die letzten Änderungen aus der Verwaltung (Artikel, Seiten, Benutzer usw.) wurden auf diese Kasse übernommen.',
  'modals.sorvakSync.success.upToDate':
    'Diese Kasse war schon auf dem neusten Stand. Im Moment gibt es keine neuen Änderungen.',
  'modals.sorvakSync.success.salesFailed':
    'Einige Verkäufe wurden nicht übermittelt: Bei der nächsten Aktualisierung wird es erneut versucht.',
  'modals.sorvakSync.success.salesSent_one': '{{count}} Verkaufsbon wurde übermittelt.',
  'modals.sorvakSync.success.salesSent_other': '{{count}} Verkaufsbons wurden übermittelt.',
};
