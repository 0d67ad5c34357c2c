/*
 * Supplies the German wording for the system settings: appearance and till layout, order types,
 * backups, updates, cloud pairing, resending sales, and the dialogs that delete data. Keys come
 * from the French table's type and texts are plain strings, so the compiler catches a forgotten
 * key but not a misspelt placeholder. The spelling is Swiss, with ss where Germany writes ß, as in
 * "Schliessen" and "Grösse", and with « » as quotation marks. Some wordings recur under separate
 * keys, such as storage.detecting and backupManager.detecting, or empty and noBackups, and each
 * copy must be edited on its own.
 */
import type { systemSettings as fr } from '../fr/systemSettings';
import type { Translation } from '../TextKey';

/**
 * Error texts name their value differently: backupManager uses error, while backupConfig.saveError
 * and the autoBackup dialogs use message, so a text copied between groups needs its placeholder
 * renamed. The code format SSMMTT appears in confirmCodeLabel and invalidCode, and QL-XXXX-XXXX in
 * both pairingCode.description and pairingCode.instructions; each pair must stay in step. In
 * resendSales.partial, sent 8, total 10 and failed 2 give "Erneut gesendete Bons: 8/10,
 * fehlgeschlagen: 2." The deleteSales texts promise that articles and product groups remain,
 * whereas the resetData texts announce that everything goes, a difference the operator relies on
 * before confirming.
 */
export const systemSettings: Translation<typeof fr> = {
  'settings.system.title': 'Systemeinstellungen',
  'settings.system.subtitle': 'Allgemeine Einstellungen der App',
  'settings.system.sections.appearance': 'Darstellung',
  'settings.system.sections.display': 'Anzeige',
  'settings.system.sections.features': 'Funktionen',
  'settings.system.sections.backups': 'Datensicherungen',
  'settings.system.sections.reset': 'Zurücksetzen',
  'settings.system.sections.updates': 'Updates',
  'settings.system.sections.cloud': 'Sorvak Cloud',
  'settings.system.sections.about': 'Über diese App',
  'settings.system.theme.light': 'Heller Modus',
  'settings.system.theme.dark': 'Dunkler Modus',
  'settings.system.ticketPosition.label': 'Position des Bons',
  'settings.system.ticketPosition.left': 'Bon links',
  'settings.system.ticketPosition.right': 'Bon rechts',
  'settings.system.actionRail.label': 'Schnellzugriffe',
  'settings.system.actionRail.description': 'Leiste mit den Schnellzugriffen der Kasse anpassen (Tablet).',
  'settings.system.grid.title': 'Raster der Kasse',
  'settings.system.grid.columns': 'Anzahl Spalten für Artikeltasten und Seiten',
  'settings.system.grid.rows': 'Anzahl Zeilen für die Seiten',
  'settings.system.buttonHeight.label': 'Höhe der Artikeltasten',
  'settings.system.buttonHeight.normal': 'Normal',
  'settings.system.buttonHeight.x2': 'X2',
  'settings.system.buttonHeight.x3': 'X3',
  'settings.system.fontSize.label': 'Schriftgrösse der Tasten',
  'settings.system.fontSize.small': 'Klein',
  'settings.system.fontSize.large': 'Gross',
  'settings.system.fontSize.xlarge': 'Sehr gross',
  'settings.system.showPriceOnButtons.label': 'Preis auf den Artikeltasten anzeigen',
  'settings.system.showPriceOnButtons.description':
    'Schalten Sie diese Option aus, wenn Sie auf der Kasse übersichtlichere Tasten wünschen.',
  'settings.system.tableManagement': 'Tischverwaltung',
  'settings.system.suitesManagement': 'Verwaltung der Gänge',
  'settings.system.takeawayMode': 'Verkauf zum Mitnehmen',
  'settings.system.forceProfile.label': 'Bestellart auf den ganzen Bon anwenden',
  'settings.system.forceProfile.description':
    'Wenn eingeschaltet, gilt die aktuelle Bestellart (vor Ort/zum Mitnehmen) für alle Artikel des Bons, auch für bereits erfasste. Wenn ausgeschaltet, behalten die Artikel die MWST der Bestellart, mit der sie erfasst wurden.',
  'settings.system.forceProfile.force': 'Ganzer Bon',
  'settings.system.forceProfile.mixed': 'Gemischt',
  'settings.system.defaultOrderType.label': 'Standard-Bestellart',
  'settings.system.defaultOrderType.description':
    'Bestellart beim Öffnen der Kasse und nach jedem abgeschlossenen Bon.',
  'settings.system.autoSelectDineInOnTable.label': 'Bei Tischwahl automatisch «Vor Ort»',
  'settings.system.autoSelectDineInOnTable.description':
    'Wechselt automatisch zu «Vor Ort», sobald ein Tisch ausgewählt wird.',
  'settings.system.quickActions.label': 'Schnellaktionen unter «Artikel»',
  'settings.system.quickActions.description':
    'Wenn eingeschaltet, erscheinen auf dem Handy die Aktionstasten (an die Produktion senden, kassieren) direkt unter «Artikel», ohne Wechsel zu «Bon».',
  'settings.system.compactMode.label': 'Kompakte Kasse',
  'settings.system.compactMode.description':
    'Zeigt auf dem Handy Bon und Artikel zusammen an (ohne Reiter), mit einer Taste zum Vergrössern des Bons. Ohne Wirkung auf Tablets.',
  'settings.system.autoLogoutAfterTicket.label': 'Nach jedem Bon automatisch abmelden',
  'settings.system.autoLogoutAfterTicket.description':
    'Wenn eingeschaltet, wird der Benutzer nach jedem kassierten oder offen gelassenen Bon automatisch abgemeldet. Praktisch, wenn sich mehrere Servicemitarbeitende eine Kasse teilen.',
  'settings.system.backupConfig.title': 'Einstellungen der Datensicherung',
  'settings.system.backupConfig.subtitle': 'Lokal oder Cloud, Synchronisierung, automatische Datensicherung',
  'settings.system.backupConfig.errorCloud':
    'Bitte geben Sie ein Passwort ein, um die Datensicherung in der Cloud zu aktivieren',
  'settings.system.backupConfig.saveSuccess': 'Einstellungen gespeichert',
  'settings.system.backupConfig.saveError': 'Die Einstellungen konnten nicht gespeichert werden: {{message}}',
  'settings.system.manualBackup.title': 'Manuelle lokale Datensicherung',
  'settings.system.manualBackup.description':
    'Erstellt sofort eine Datensicherung auf dem gewählten lokalen Laufwerk',
  'settings.system.manualBackup.loading': 'Lokale Datensicherung läuft...',
  'settings.system.deleteAllSales.title': 'Alle Verkäufe löschen',
  'settings.system.deleteAllSales.description': 'Löscht alle kassierten und offenen Bons',
  'settings.system.resetData.title': 'Alle Daten zurücksetzen',
  'settings.system.resetData.description': 'Löscht alle Daten und kehrt zum Startbildschirm zurück',
  'settings.system.boManaged.title': 'Vom Backoffice verwaltet',
  'settings.system.boManaged.description':
    'Das Löschen der Verkäufe und das Zurücksetzen werden im Backoffice gestartet, für alle Kassen des Betriebs.',
  'settings.system.boManaged.pending':
    'Das Backoffice hat eine Löschung angefordert: Sie wird ausgeführt, sobald der aktuelle Bon abgeschlossen ist.',
  'settings.system.checkUpdates.title': 'Nach Updates suchen',
  'settings.system.checkUpdates.loading': 'Wird geprüft...',
  'settings.system.version': 'Aktuelle Version: {{version}}',
  'settings.system.about': 'Über diese App',
  'settings.system.upToDate.title': 'App ist auf dem neusten Stand',
  'settings.system.upToDate.message': 'Sie verwenden die neuste verfügbare Version ({{version}}).',
  'settings.system.updateError':
    'Die Suche nach Updates ist fehlgeschlagen. Bitte versuchen Sie es später nochmals.',
  'settings.system.pairingCode.title': 'Code fehlt',
  'settings.system.pairingCode.description':
    'Geben Sie den Gerätecode (z. B. QL-XXXX-XXXX) ein, der im Backoffice erstellt wurde.',
  'settings.system.pairingCode.label': 'Code: {{code}}',
  'settings.system.pairingCode.button': 'Kasse verknüpfen',
  'settings.system.pairingCode.instructions':
    'Öffnen Sie das Eingabefenster und geben Sie den Gerätecode (QL-XXXX-XXXX) ein, der im Backoffice für diesen Betrieb erstellt wurde.',
  'settings.system.pairingSuccess.title': 'Verknüpft',
  'settings.system.pairingSuccess.message':
    'Die Kasse ist mit Sorvak Cloud verknüpft. Sie können jetzt die Programmierung synchronisieren.',
  'settings.system.pairingSuccess.connectedCloud': 'Kasse mit der Cloud verknüpft.',
  'settings.system.pairingError.title': 'Verknüpfung',
  'settings.system.pairingError.message': 'Verknüpfung fehlgeschlagen.',
  'settings.system.sync.title': 'Synchronisierung',
  'settings.system.sync.error': 'Fehler bei der Synchronisierung.',
  'settings.system.sync.success': 'Synchronisierung abgeschlossen',
  'settings.system.sync.fullCatalogTitle': 'Vollständige Synchronisierung des Katalogs',
  'settings.system.sync.fullCatalogError': 'Fehler bei der Synchronisierung.',
  'settings.system.sync.button': 'Programmierung synchronisieren',
  'settings.system.sync.instructions':
    'Lange drücken: Katalog vollständig neu synchronisieren (nach einem Server-Reset).',
  'settings.system.resendSales.button': 'Alle Verkäufe erneut senden',
  'settings.system.resendSales.preparing': 'Vorbereitung…',
  'settings.system.resendSales.sending': 'Verkäufe werden übermittelt…',
  'settings.system.resendSales.noTickets': 'Keine Bons zu senden',
  'settings.system.resendSales.noTicketsResent': 'Keine Bons zu senden.',
  'settings.system.resendSales.partial':
    'Erneut gesendete Bons: {{sent}}/{{total}}, fehlgeschlagen: {{failed}}.',
  'settings.system.resendSales.complete': 'Erneut gesendete Bons: {{sent}}/{{total}}.',
  'settings.system.resendSales.progress': 'Bons: {{done}} / {{total}}',
  'settings.system.resendSales.failed': 'Die Verkäufe konnten nicht erneut gesendet werden.',
  'settings.system.resendSales.notShared':
    'Das Backoffice erhält die Verkäufe dieser Kasse nicht. Schalten Sie dort zuerst die Verkaufsauswertung ein.',
  'settings.system.resendSales.done': 'Fertig',
  'settings.system.storage.internal': 'Interner Speicher',
  'settings.system.storage.detecting': 'Laufwerke werden gesucht...',
  'settings.system.storage.readonly': 'Schreibgeschützt',
  'settings.system.storage.noAccess':
    'Zugriff auf den Speicher verweigert. Erlauben Sie den Zugriff, damit der USB-Stick erkannt wird.',
  'settings.system.storage.noWriteAccess': 'Bitte wählen Sie ein Laufwerk mit Schreibzugriff',
  'settings.system.backupManager.title': 'Datensicherungen verwalten',
  'settings.system.backupManager.device': 'Laufwerk für die Datensicherung',
  'settings.system.backupManager.default': 'Standard',
  'settings.system.backupManager.detecting': 'Laufwerke werden gesucht...',
  'settings.system.backupManager.readOnly': 'Schreibgeschützt',
  'settings.system.backupManager.empty': 'Keine Datensicherungen vorhanden',
  'settings.system.backupManager.noBackups': 'Keine Datensicherungen vorhanden',
  'settings.system.backupManager.restore': 'Wiederherstellen',
  'settings.system.backupManager.restoring': 'Wird wiederhergestellt...',
  'settings.system.backupManager.share': 'Teilen',
  'settings.system.backupManager.createdLocalSuccess':
    'Lokale Datensicherung erstellt\n\nDatei: {{filename}}\nGrösse: {{size}}',
  'settings.system.backupManager.createdWithFallback':
    'Datensicherung im internen Speicher abgelegt ({{filename}}): Das gewählte Laufwerk war nicht verfügbar.',
  'settings.system.backupManager.createdOnDevice':
    'Datensicherung erstellt\n\nLaufwerk: {{device}}\nDatei: {{filename}}\nGrösse: {{size}}',
  'settings.system.backupManager.errorCreateLocal':
    'Die manuelle lokale Datensicherung konnte nicht erstellt werden.',
  'settings.system.backupManager.errorCreate': 'Fehler beim Erstellen der Datensicherung: {{error}}',
  'settings.system.backupManager.restoredSuccess':
    'Datensicherung wiederhergestellt\n\nDatum der Datensicherung: {{date}}\n\nBitte starten Sie die App neu, um die Änderungen zu sehen.',
  'settings.system.backupManager.errorRestore': 'Fehler beim Wiederherstellen: {{error}}',
  'settings.system.backupManager.errorShare': 'Fehler beim Teilen: {{error}}',
  'settings.system.backupManager.deletedSuccess': 'Datensicherung gelöscht',
  'settings.system.backupManager.errorDelete': 'Fehler beim Löschen: {{error}}',
  'settings.system.backupManager.errorLoad': 'Fehler beim Laden der Datensicherungen',
  'settings.system.backupManager.syncCloudSuccess': '✅ Mit der Cloud synchronisiert',
  'settings.system.backupManager.syncCloudFailed': '⚠️ Synchronisierung mit der Cloud fehlgeschlagen',
  'settings.system.backupManager.syncCloudFailedDetail':
    '⚠️ Synchronisierung mit der Cloud fehlgeschlagen: {{error}}',
  'settings.system.backupManager.confirmRestore.title': 'Datensicherung wiederherstellen',
  'settings.system.backupManager.confirmRestore.message':
    'Möchten Sie diese Datensicherung wirklich wiederherstellen?\n\nAlle aktuellen Daten werden durch die Daten der Datensicherung ersetzt.\n\nDatei: {{filename}}\nDatum: {{date}}',
  'settings.system.backupManager.confirmDelete.title': 'Datensicherung löschen',
  'settings.system.backupManager.confirmDelete.message':
    'Möchten Sie diese Datensicherung wirklich löschen?\n\nDas kann nicht rückgängig gemacht werden.\n\nDatei: {{filename}}',
  'settings.system.backupManager.confirmShare.title': 'Datensicherung teilen',
  'settings.system.backupManager.confirmShare.message':
    'Möchten Sie diese Datensicherung teilen?\n\nDatei: {{filename}}\nGrösse: {{size}}',
  'settings.system.qrCode.title': 'QR-Code scannen',
  'settings.system.qrCode.description':
    'Scannen Sie diesen Code mit dem Handy, um das Dashboard direkt zu öffnen',
  'settings.system.qrCode.loading': 'Wird geladen...',
  'settings.system.qrCode.close': 'Schliessen',
  'settings.system.dialogs.resetData.title': 'Daten zurücksetzen',
  'settings.system.dialogs.resetData.description':
    'Damit werden ALLE Daten der App gelöscht und Sie kehren zum Startbildschirm zurück.',
  'settings.system.dialogs.resetData.codeLabel': 'Bestätigungscode:',
  'settings.system.dialogs.resetData.confirmTitle': 'Zurücksetzen bestätigen',
  'settings.system.dialogs.resetData.confirmDescription':
    'Das kann nicht rückgängig gemacht werden. Alle Ihre Daten werden endgültig gelöscht.',
  'settings.system.dialogs.resetData.confirmCodeLabel': 'Bestätigungscode (Format SSMMTT):',
  'settings.system.dialogs.resetData.invalidCode': 'Ungültiger Bestätigungscode. Erwartetes Format: SSMMTT.',
  'settings.system.dialogs.resetData.resetting': 'Wird zurückgesetzt...',
  'settings.system.dialogs.resetData.confirm': 'Bestätigen',
  'settings.system.dialogs.resetData.error': 'Die Daten konnten nicht zurückgesetzt werden',
  'settings.system.dialogs.deleteSales.title': 'Alle Verkäufe löschen',
  'settings.system.dialogs.deleteSales.description':
    'Damit werden ALLE kassierten und offenen Bons gelöscht. Artikel, Warengruppen und andere Daten bleiben erhalten.',
  'settings.system.dialogs.deleteSales.confirmDescription':
    'Damit werden alle kassierten und offenen Bons endgültig gelöscht. Artikel, Warengruppen und andere Daten bleiben erhalten.',
  'settings.system.dialogs.deleteSales.deleting': 'Wird gelöscht...',
  'settings.system.dialogs.deleteSales.confirm': 'Löschen',
  'settings.system.dialogs.deleteSales.success': 'Alle Verkäufe wurden gelöscht',
  'settings.system.dialogs.deleteSales.error': 'Die Verkäufe konnten nicht gelöscht werden',
  'settings.system.dialogs.autoBackup.enabledTitle': 'Automatische Datensicherung eingeschaltet',
  'settings.system.dialogs.autoBackup.enabledMessage':
    'Die Datensicherungen werden automatisch im gewählten Abstand erstellt.',
  'settings.system.dialogs.autoBackup.disabledTitle': 'Automatische Datensicherung ausgeschaltet',
  'settings.system.dialogs.autoBackup.disabledMessage':
    'Die automatischen Datensicherungen wurden ausgeschaltet.',
  'settings.system.dialogs.autoBackup.configError':
    'Die Einstellungen konnten nicht geändert werden: {{message}}',
  'settings.system.dialogs.autoBackup.intervalError': 'Der Abstand konnte nicht geändert werden: {{message}}',
  'settings.system.dialogs.cannotOpenBrowser': 'Der Browser konnte nicht geöffnet werden',
  'settings.system.dialogs.cannotOpenDashboard': 'Das Dashboard konnte nicht geöffnet werden: {{message}}',
  'settings.system.language.label': 'Sprache',
  'settings.system.environments.dev': 'Entwicklung',
  'settings.system.environments.prod': 'Produktion',
  'settings.system.autoFinalizeDelay.label': 'Automatisch schliessen nach',
  'settings.system.autoFinalizeDelay.description':
    'Zeit, nach der sich die Zahlungsbestätigung von selbst schliesst.',
  'settings.system.autoFinalizeKeepOpenOnChange.label': 'Bei Rückgeld offen lassen',
  'settings.system.autoFinalizeKeepOpenOnChange.description':
    'Schaltet das automatische Schliessen aus, wenn Rückgeld zu geben ist. Die Bestätigung muss dann von Hand geschlossen werden.',
  'settings.system.boWipe.salesApplied': 'Die Verkäufe wurden vom Backoffice aus gelöscht.',
  'settings.system.boWipe.fullApplied':
    'Die Verkäufe und die Programmierung wurden vom Backoffice aus gelöscht.',
};
