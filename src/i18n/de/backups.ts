/*
 * Supplies the German wording for saving and restoring backups, for the automatic and cloud
 * backups, and for errors met while fetching an update. The French table is imported as a type
 * only, so it sets which keys must exist here without being loaded at run time through this
 * import. Keys are full paths, and their prefixes differ within this one table: services.backup,
 * services.autoBackup, services.backupSync and updateModal.errors sit side by side, so a text is
 * best found by searching for its whole key.
 */
import type { backups as fr } from '../fr/backups';
import type { Translation } from '../TextKey';

/**
 * Some texts quote others and must change with them. The replaces.message text tells the operator
 * to answer "Nein", which is the wording of replaces.no. The autoBackup.noPassword text spells out
 * a menu path ending in "Einstellungen der Datensicherung", which is
 * settings.system.backupConfig.title in the system settings table. The otherRecords pair is looked
 * up without its suffix and with a count: 1 gives "1 weiterer Eintrag", 3 gives "3 weitere
 * Einträge".
 */
export const backups: Translation<typeof fr> = {
  'services.backup.noRoom':
    'Auf der Festplatte der Kasse ist zu wenig Platz: Für die Verkäufe muss etwas frei bleiben.',
  'services.backup.volumeFull': 'Auf dem gewählten Laufwerk ist nicht mehr genug Platz.',
  'services.backup.broken': 'Die Datei der Datensicherung ist unvollständig oder beschädigt.',
  'services.backup.unchanged':
    'Die Verbindung zum Programm der Kasse wurde unterbrochen. Die Daten der Kasse sind unverändert.',
  'services.backup.restored': 'Datensicherung vom {{date}} wiederhergestellt.',
  'services.backup.invalid': 'Ungültige Datensicherung',
  'services.backup.otherRecords_one': '{{count}} weiterer Eintrag',
  'services.backup.otherRecords_other': '{{count}} weitere Einträge',
  'services.backup.missing':
    'Einige Daten fehlen, weil sie sich nicht wiederherstellen liessen: {{missing}}.',
  'services.backup.moneyInCart':
    'Die laufende Bestellung enthält eine Zahlung. Schliessen Sie den Verkauf ab, bevor Sie eine Datensicherung wiederherstellen.',
  'services.backup.restoring': 'Datensicherung wird wiederhergestellt … Das kann zehn Minuten dauern.',
  'services.backup.replaces.title': 'Drucker',
  'services.backup.replaces.message':
    'Diese Drucker gehören einer anderen Kasse: {{printers}}.\n\nErsetzt diese Kasse sie? Antworten Sie mit Nein, wenn die andere noch in Betrieb ist.',
  'services.backup.replaces.yes': 'Ja, sie ersetzt sie',
  'services.backup.replaces.no': 'Nein',
  'services.autoBackup.failed': 'Die automatische Datensicherung ist fehlgeschlagen: {{error}}',
  'services.autoBackup.noPassword':
    'In die Cloud wird nichts mehr gesichert: Das Passwort fehlt. Geben Sie es unter Einstellungen › System › Einstellungen der Datensicherung ein.',
  'services.backupSync.noAddress':
    'Die Adresse der Datensicherung in der Cloud ist nicht eingestellt. Wenden Sie sich an den Support.',
  'services.backupSync.unsafeAddress':
    'Die Adresse der Datensicherung in der Cloud muss mit «https:» beginnen.',
  'updateModal.errors.noAddress': 'Die Adresse der Updates ist nicht eingestellt.',
  'updateModal.errors.unsafeAddress': 'Die Adresse der Updates muss mit «https:» beginnen.',
  'updateModal.errors.wrongDigest':
    'Die heruntergeladene Datei ist nicht die erwartete. Es wurde nichts installiert.',
};
