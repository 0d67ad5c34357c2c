/*
 * Supplies the German wording for the moments when the register cannot start, cannot store, or is
 * already open in another window. The openElsewhere, takenOver, oneWindow and continueHere texts
 * cover the rule that one window runs at a time, and the reasons group explains individual
 * failures. Each key must match the French table, whose type is imported under the alias fr
 * because its own name is the one exported here.
 */
import type { device as fr } from '../fr/device';
import type { Translation } from '../TextKey';

/**
 * The wording steers what the operator does with the data, so its distinctions must survive an
 * edit. The diskFull and laterVersion texts say the data is intact, whereas damaged and
 * partlyDamaged ask the operator to delete nothing and call support. The cannotStore text promises
 * reconnection but not that the last change was kept, and therefore asks for a check. Two reasons
 * take a value: programme, spelled as in French, names the program that would not start, and
 * detail carries the text to pass on to support.
 */
export const device: Translation<typeof fr> = {
  'device.openElsewhere': 'Die Kasse ist in einem anderen Fenster geöffnet',
  'device.takenOver': 'Die Kasse läuft jetzt in einem anderen Fenster',
  'device.oneWindow':
    'Die Kasse läuft immer nur in einem Fenster. Wenn Sie hier weitermachen, hält das andere an: Schliessen Sie dort zuerst eine laufende Zahlung ab.',
  'device.continueHere': 'Hier weitermachen',
  'device.startFailed': 'Die Kasse konnte nicht gestartet werden',
  'device.reasons.unknownBrowser':
    'Die Kasse kennt diesen Browser nicht. Öffnen Sie die Adresse, die beim Start der Kasse angezeigt wurde.',
  'device.reasons.diskFull':
    'Die Festplatte dieses Geräts ist voll. Ihre Daten sind unversehrt: Schaffen Sie Platz und versuchen Sie es nochmals.',
  'device.reasons.laterVersion':
    'Die Daten wurden von einer neueren Version von Quillora gespeichert. Sie sind unversehrt: Installieren Sie die neuere Version.',
  'device.reasons.damaged':
    'Die Daten der Kasse sind beschädigt. Löschen Sie nichts und wenden Sie sich an den Support: Oft lassen sie sich retten.',
  'device.reasons.noFile': 'Diese Datei gibt es nicht mehr.',
  'device.reasons.noProgram':
    'Das Programm {{programme}} lässt sich nicht starten. Prüfen Sie, ob sein vollständiger Pfad stimmt und ob es ausführbar ist.',
  'device.reasons.noNetwork':
    'Keine Antwort. Prüfen Sie die Netzwerkverbindung und versuchen Sie es nochmals.',
  'device.reasons.away':
    'Das Programm der Kasse antwortet auf diesem Gerät nicht mehr. Prüfen Sie, ob es läuft, und versuchen Sie es nochmals.',
  'device.reasons.unexpected':
    'Versuchen Sie es nochmals. Wenn es wieder geschieht, geben Sie dies dem Support weiter: {{detail}}',
  'device.cannotStore':
    'Die Kasse kann im Moment nichts speichern. Sie verbindet sich von selbst wieder: Prüfen Sie dann, ob Ihre Änderung erhalten ist.',
  'device.partlyDamaged':
    'Ein Teil der Daten ist beschädigt: Frühere Verkäufe sind vielleicht nicht mehr lesbar. Löschen Sie nichts und wenden Sie sich an den Support.',
  'device.tryAgain': 'Nochmals versuchen',
};
