/*
 * Italian messages about making and restoring backups, about the backup in the cloud and about
 * downloaded updates. The French table is imported as a type alone, so it serves to check the keys
 * and isn't loaded from here. The lookup in `i18n` fills the placeholders and falls back to French
 * for a key that is missing.
 */
import type { backups as fr } from '../fr/backups';
import type { Translation } from '../TextKey';

/**
 * Placeholders keep the names they have in French, because a name without a value is replaced by
 * nothing. `otherRecords` exists in its two plural forms alone: a count of 1 gives "1 altro
 * elemento", 3 gives "3 altri elementi", and a lookup without a numeric count finds neither of
 * them.
 */
export const backups: Translation<typeof fr> = {
  'services.backup.noRoom': 'Spazio insufficiente sul disco della cassa: deve restarne per le vendite.',
  'services.backup.volumeFull': "Non c'è più spazio sufficiente sull'unità scelta.",
  'services.backup.broken': 'Il file del backup è incompleto o danneggiato.',
  'services.backup.unchanged':
    'Il collegamento con il programma della cassa si è interrotto. I dati della cassa non sono cambiati.',
  'services.backup.restored': 'Backup del {{date}} ripristinato.',
  'services.backup.invalid': 'Dati di backup non validi',
  'services.backup.otherRecords_one': '{{count}} altro elemento',
  'services.backup.otherRecords_other': '{{count}} altri elementi',
  'services.backup.missing': 'Mancano alcuni dati che non è stato possibile ripristinare: {{missing}}.',
  'services.backup.moneyInCart':
    "L'ordine in corso contiene un pagamento. Concludere la vendita prima di ripristinare un backup.",
  'services.backup.restoring': 'Ripristino del backup in corso… Può richiedere dieci minuti.',
  'services.backup.replaces.title': 'Stampanti',
  'services.backup.replaces.message':
    "Queste stampanti appartengono a un'altra cassa: {{printers}}.\n\nQuesta cassa la sostituisce? Rispondere no se l'altra è ancora in uso.",
  'services.backup.replaces.yes': 'Sì, la sostituisce',
  'services.backup.replaces.no': 'No',
  'services.autoBackup.failed': 'Il backup automatico non è riuscito: {{error}}',
  'services.autoBackup.noPassword':
    'Nel cloud non viene più salvato nulla: manca la password. Inserirla in Impostazioni › Sistema › Impostazioni dei backup.',
  'services.backupSync.noAddress':
    "L'indirizzo del backup nel cloud non è impostato. Contattare l'assistenza.",
  'services.backupSync.unsafeAddress': "L'indirizzo del backup nel cloud deve iniziare con «https:».",
  'updateModal.errors.noAddress': "L'indirizzo degli aggiornamenti non è impostato.",
  'updateModal.errors.unsafeAddress': "L'indirizzo degli aggiornamenti deve iniziare con «https:».",
  'updateModal.errors.wrongDigest': 'Il file scaricato non è quello previsto. Non è stato installato nulla.',
};
