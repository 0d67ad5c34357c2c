/*
 * Supplies the German wording for printing trouble: kitchen slips that are late, lost or
 * uncertain, receipts and session summaries that did not print, and checks to make for each kind
 * of printer connection. What happened and what to do next are separate texts, so lost and unsure
 * state the outcome while sendAgain, callAgain and sayIt each give one instruction. Both sets have
 * to read well as sentences of their own.
 */
import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

/**
 * The sessionFailed text receives its menu location through onglet and page, so it contains no
 * menu names that could go stale. The more pair depends on count: 1 gives "1 weitere Bestellung",
 * 4 gives "4 weitere Bestellungen". In the check group, "rfcomm bind" and the group name "lp" are
 * system terms the operator must find literally, so they are not translated.
 */
export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': '{{imprimante}} antwortet nicht',
  'printing.slips.more_one': '{{count}} weitere Bestellung',
  'printing.slips.more_other': '{{count}} weitere Bestellungen',
  'printing.slips.comesLater': 'Wird gedruckt, sobald der Drucker antwortet.',
  'printing.slips.lost': 'Küchenbon nicht gedruckt: {{imprimante}}',
  'printing.slips.unsure': 'Küchenbon vielleicht nicht gedruckt: {{imprimante}}',
  'printing.slips.sendAgain': 'Senden Sie die Bestellung erneut an die Produktion.',
  'printing.slips.callAgain': 'Rufen Sie den Gang erneut ab.',
  'printing.slips.sayIt': 'Geben Sie die Bestellung mündlich weiter.',
  'printing.kitchen.neverCalled': 'In der Küche abrufen: {{plats}}',
  'printing.kitchen.takenOff': 'Nicht mehr zubereiten: {{plats}}',
  'printing.receiptFailed': 'Der Bon {{numero}} wurde nicht gedruckt.',
  'printing.sessionFailed':
    'Die Zusammenfassung der Kassensitzung wurde nicht gedruckt. Nochmals drucken: {{onglet}}, {{page}}.',
  'printing.callNotStored': 'Tisch {{table}}: Gang {{niveau}} konnte nicht abgerufen werden.',
  'printing.check.ip':
    'Prüfen Sie Adresse und Port, und ob der Drucker eingeschaltet und im Netz der Kasse ist.',
  'printing.check.com': 'Prüfen Sie Port, Geschwindigkeit und Kabel, und ob der Drucker eingeschaltet ist.',
  'printing.check.bt':
    'Prüfen Sie, ob der Drucker eingeschaltet und gekoppelt ist und einen seriellen Kanal hat (rfcomm bind).',
  'printing.check.usb':
    'Prüfen Sie, ob der Drucker eingeschaltet und angeschlossen ist und das Konto der Kasse zur Gruppe «lp» gehört.',
  'printing.check.builtIn': 'Prüfen Sie Papier und Deckel des Druckers.',
  'printing.alreadyThere': 'Der Drucker «{{name}}» benutzt diese Verbindung bereits.',
};
