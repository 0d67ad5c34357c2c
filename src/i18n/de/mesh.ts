/*
 * Supplies the German wording for linking several registers: connection banners, the diagnostic
 * panel, back office control, first synchronisation, server wipe, relayed printing, and warnings
 * about orders paid or changed on another register. The French table's type fixes the key set, so
 * both halves of a plural pair are required even where German needs no difference:
 * etatInjoignable_one and _other are identical because "Min." does not change. Several sentences
 * exist twice, once for a banner or indicator and once under diagnostic, such as
 * meshBannerIncomplet and resumeIncomplet; an edit to one leaves the other as it was.
 */
import type { mesh as fr } from '../fr/mesh';
import type { Translation } from '../TextKey';

/**
 * In expiredProduction and expiredAutre, details touches the word before it, so its value must
 * bring its own leading space or punctuation; an empty value gives "Küchenbon nicht gedruckt: Der
 * Drucker …". The three texts detailsTableTicket, detailsTable and detailsTicket start with no
 * separator: table 5 and numero 42 give "Tisch 5, Bon 42". Placeholders such as imprimante,
 * numero, premier and montant keep their French spelling because callers pass values by those
 * names. The word meshSecret in refus.secret is an identifier and stays untranslated. The \n in
 * masterDesc and slaveDesc separates the role from its access rights.
 */
export const mesh: Translation<typeof fr> = {
  'settings.multiCaisse.title': 'Kassenverbund',
  'settings.multiCaisse.subtitle': 'Synchronisierung zwischen den Kassen',
  'settings.multiCaisse.offlineBanner':
    'Offline: Synchronisierung pausiert. Die Verkäufe werden synchronisiert, sobald das Netzwerk wieder da ist.',
  'settings.multiCaisse.meshBannerMaille_one': 'Mit {{count}} Kasse verbunden',
  'settings.multiCaisse.meshBannerMaille_other': 'Mit {{count}} Kassen verbunden',
  'settings.multiCaisse.meshBannerEtoile': 'Mit der Zentrale verbunden',
  'settings.multiCaisse.meshIndicatorSeule': 'Einzelne Kasse',
  'settings.multiCaisse.meshBannerHubInjoignable': 'Zentrale nicht erreichbar: Kasse verkauft eigenständig',
  'settings.multiCaisse.meshBannerIncomplet_one': 'Verbund unvollständig: {{count}} Kasse nicht erreichbar',
  'settings.multiCaisse.meshBannerIncomplet_other':
    'Verbund unvollständig: {{count}} Kassen nicht erreichbar',
  'settings.multiCaisse.meshIndicatorConnexion': 'Verbindung zu den anderen Kassen wird aufgebaut',
  'settings.multiCaisse.diagnostic.titre': 'Status des Kassenverbunds',
  'settings.multiCaisse.diagnostic.fermer': 'Schliessen',
  'settings.multiCaisse.diagnostic.resumeSeule': 'Keine andere Kasse gefunden',
  'settings.multiCaisse.diagnostic.resumeConcentrateurRelie': 'Mit der Zentrale verbunden',
  'settings.multiCaisse.diagnostic.resumeConcentrateurInjoignable':
    'Zentrale nicht erreichbar: Kasse verkauft eigenständig',
  'settings.multiCaisse.diagnostic.resumeIncomplet_one':
    'Verbund unvollständig: {{count}} Kasse nicht erreichbar',
  'settings.multiCaisse.diagnostic.resumeIncomplet_other':
    'Verbund unvollständig: {{count}} Kassen nicht erreichbar',
  'settings.multiCaisse.diagnostic.resumeConnexion': 'Verbindung zu den anderen Kassen wird aufgebaut',
  'settings.multiCaisse.diagnostic.resumeToutesReliees': 'Alle Kassen sind verbunden',
  'settings.multiCaisse.diagnostic.etatReliee': 'Verbunden',
  'settings.multiCaisse.diagnostic.etatConnexion': 'Wird verbunden',
  'settings.multiCaisse.diagnostic.etatInjoignableRecent': 'Nicht erreichbar',
  'settings.multiCaisse.diagnostic.etatInjoignable_one': 'Seit {{count}} Min. nicht erreichbar',
  'settings.multiCaisse.diagnostic.etatInjoignable_other': 'Seit {{count}} Min. nicht erreichbar',
  'settings.multiCaisse.diagnostic.etatConcentrateurRelie': 'Verbunden',
  'settings.multiCaisse.diagnostic.etatConcentrateurInjoignable': 'Nicht erreichbar',
  'settings.multiCaisse.diagnostic.concentrateur': 'Zentrale',
  'settings.multiCaisse.diagnostic.adresseInconnue': 'Adresse unbekannt',
  'settings.multiCaisse.diagnostic.vuePar': 'Sichtbar für {{noms}}',
  'settings.multiCaisse.diagnostic.conseilWifi':
    'Prüfen Sie, ob beide Kassen im selben Netzwerk sind (Kabel oder WLAN).',
  'settings.multiCaisse.diagnostic.refus.code':
    'Zwei Kassen haben denselben Kassencode: Ändern Sie einen davon.',
  'settings.multiCaisse.diagnostic.refus.secret':
    'Die beiden Kassen haben nicht dasselbe Geheimnis (meshSecret).',
  'settings.multiCaisse.diagnostic.refus.bl': 'Die beiden Kassen gehören nicht zum selben Betrieb.',
  'settings.multiCaisse.diagnostic.refus.devise': 'Die beiden Kassen haben nicht dieselbe Währung.',
  'settings.multiCaisse.diagnostic.tester': 'Verbindungen testen',
  'settings.multiCaisse.diagnostic.testEnCours': 'Test läuft',
  'settings.multiCaisse.diagnostic.resultatJoignable': 'Erreichbar',
  'settings.multiCaisse.diagnostic.resultatDelaiDepasse': 'Keine Antwort',
  'settings.multiCaisse.diagnostic.resultatRefusee': 'Verbindung abgelehnt',
  'settings.multiCaisse.diagnostic.resultatAdresseInconnue': 'Test nicht möglich (Adresse unbekannt)',
  'settings.multiCaisse.bo.etatTitre': 'Status',
  'settings.multiCaisse.bo.actif': 'Ein',
  'settings.multiCaisse.bo.desactive': 'Aus',
  'settings.multiCaisse.bo.indisponible': 'Nicht verfügbar',
  'settings.multiCaisse.bo.boCompletRequis': 'Der Kassenverbund setzt das komplette Backoffice voraus.',
  'settings.multiCaisse.bo.gereParBo': 'Vom Backoffice verwaltet (Konfiguration «{{nom}}»)',
  'settings.multiCaisse.bo.gereParBoSansNom': 'Vom Backoffice verwaltet',
  'settings.multiCaisse.bo.concentrateur': 'Zentrale',
  'settings.multiCaisse.bo.decouverteAuto': 'Automatische Suche',
  'settings.multiCaisse.bo.toastActive': 'Kassenverbund vom Backoffice eingeschaltet',
  'settings.multiCaisse.bo.toastDesactive': 'Kassenverbund vom Backoffice ausgeschaltet',
  'settings.multiCaisse.server.discovered': 'Gefundene Kassen',
  'settings.multiCaisse.server.hubBadge': 'Zentrale',
  'settings.multiCaisse.server.noPeers': 'Noch keine Kasse gefunden.',
  'settings.multiCaisse.role.title': 'Rolle dieser Kasse',
  'settings.multiCaisse.role.masterLabel': 'Hauptkasse',
  'settings.multiCaisse.role.masterDesc': 'Führende Kasse\nVoller Zugriff',
  'settings.multiCaisse.role.slaveLabel': 'Nebenkasse',
  'settings.multiCaisse.role.slaveDesc': 'Zusätzliche Kasse\nNur Kassieren',
  'settings.multiCaisse.status.title': 'Status',
  'settings.multiCaisse.sync.title': 'Erste Synchronisierung',
  'settings.multiCaisse.sync.descMaster':
    'Sendet alle Daten dieser Kasse an den Server. Die anderen Kassen können sie danach herunterladen.',
  'settings.multiCaisse.sync.descSlave':
    'Lädt alle Daten vom Server herunter. Achtung: Die Daten dieser Kasse werden ersetzt.',
  'settings.multiCaisse.sync.loading': 'Synchronisierung läuft...',
  'settings.multiCaisse.sync.actionMaster': 'Daten an den Server senden',
  'settings.multiCaisse.sync.actionSlave': 'Vom Server herunterladen',
  'settings.multiCaisse.sync.successMaster': 'Daten an den Server gesendet',
  'settings.multiCaisse.sync.successSlave': 'Daten heruntergeladen und übernommen',
  'settings.multiCaisse.sync.confirmTitle': 'Synchronisierung bestätigen',
  'settings.multiCaisse.sync.confirmMsgMaster': 'Alle Daten dieser Kasse an den Server senden?',
  'settings.multiCaisse.sync.confirmMsgSlave':
    'Alle Daten vom Server herunterladen? Die Daten dieser Kasse werden ersetzt.',
  'settings.multiCaisse.sync.confirmMaster': 'Senden',
  'settings.multiCaisse.sync.confirmSlave': 'Herunterladen',
  'settings.multiCaisse.maintenance.title': 'Serverwartung',
  'settings.multiCaisse.maintenance.description':
    'Löscht alle Daten auf dem Server (Artikel, Bons, Einstellungen usw.). Nützlich für einen Neuanfang, bevor die Hauptkasse erneut sendet.',
  'settings.multiCaisse.maintenance.loading': 'Wird gelöscht...',
  'settings.multiCaisse.maintenance.action': 'Serverdaten löschen',
  'settings.multiCaisse.maintenance.success': 'Serverdaten gelöscht',
  'settings.multiCaisse.maintenance.confirmTitle': 'Serverdaten löschen',
  'settings.multiCaisse.maintenance.confirmMsg':
    'Alle Daten auf dem Server werden gelöscht (Artikel, Bons, Einstellungen usw.). Das kann nicht rückgängig gemacht werden. Fortfahren?',
  'settings.multiCaisse.maintenance.confirm': 'Löschen',
  'settings.multiCaisse.printRelay.printedOn': 'Auf {{device}} gedruckt',
  'settings.multiCaisse.printRelay.queuedOffline': '{{device}} ist offline: wird später gedruckt',
  'settings.multiCaisse.printRelay.failed': 'Druck über die andere Kasse fehlgeschlagen',
  'settings.multiCaisse.printRelay.timeout': 'Die andere Kasse antwortet nicht',
  'settings.multiCaisse.printRelay.noServer':
    'Druck über die andere Kasse nicht möglich: Server nicht verbunden',
  'settings.multiCaisse.printRelay.expiredProduction':
    'Küchenbon nicht gedruckt{{details}}: Der Drucker {{imprimante}} war nicht erreichbar.',
  'settings.multiCaisse.printRelay.expiredAutre':
    'Druck abgebrochen{{details}}: Der Drucker {{imprimante}} war nicht erreichbar.',
  'settings.multiCaisse.printRelay.detailsTableTicket': 'Tisch {{table}}, Bon {{numero}}',
  'settings.multiCaisse.printRelay.detailsTable': 'Tisch {{table}}',
  'settings.multiCaisse.printRelay.detailsTicket': 'Bon {{numero}}',
  'settings.multiCaisse.soldTwice.table': 'Tisch {{table}} zweimal kassiert: {{premier}} und {{second}}',
  'settings.multiCaisse.soldTwice.order': 'Bestellung zweimal kassiert: {{premier}} und {{second}}',
  'settings.multiCaisse.soldTwice.advice': 'Erstatten Sie einen der beiden Verkäufe unter den Bons.',
  'settings.multiCaisse.soldElsewhere.table': 'Tisch {{table}} ist kassiert: {{device}}, Bon {{numero}}',
  'settings.multiCaisse.soldElsewhere.order': 'Bestellung ist kassiert: {{device}}, Bon {{numero}}',
  'settings.multiCaisse.orderGone.table': 'Die Bestellung von Tisch {{table}} wurde gelöscht oder umgebucht',
  'settings.multiCaisse.orderGone.order': 'Die Bestellung wurde gelöscht oder umgebucht',
  'settings.multiCaisse.orderGone.money':
    '{{montant}} sind schon kassiert und bleiben auf dieser Bestellung. Öffnen Sie sie, um das Geld zurückzugeben.',
  'settings.multiCaisse.meshService.notificationTitle': 'Kassenverbund aktiv',
  'settings.multiCaisse.meshService.notificationText':
    'Diese Kasse bleibt für die anderen Kassen im Netzwerk erreichbar.',
  'settings.multiCaisse.outbox.overflow':
    'Offline-Warteschlange: {{count}} Verkäufe warten auf den Versand. Bitte Netzwerkverbindung prüfen.',
  'settings.multiCaisse.outbox.persistenceFailure':
    'Offline-Warteschlange: Speichern fehlgeschlagen. Wartende Verkäufe sind bei einem Neustart der Kasse nicht mehr geschützt.',
};
