/** What stands in the place of parts that the register doesn't have yet. Each text goes away with its part. */
export const backups = {
  'services.backup.noRoom':
    'Pas assez de place sur le disque de la caisse : il doit en rester pour les ventes.',
  'services.backup.volumeFull': "Il n'y a plus assez de place sur l'unité choisie.",
  'services.backup.broken': 'Le fichier de sauvegarde est incomplet ou endommagé.',
  'services.backup.unchanged':
    "La liaison avec le programme de la caisse a été coupée. Les données de la caisse n'ont pas changé.",
  'services.backup.restored': 'Sauvegarde du {{date}} restaurée.',
  'services.backup.invalid': 'Données de sauvegarde invalides',
  'services.backup.otherRecords_one': '{{count}} autre enregistrement',
  'services.backup.otherRecords_other': '{{count}} autres enregistrements',
  'services.backup.missing': "Certaines données n'ont pas pu être restaurées : {{missing}}.",
  'services.backup.moneyInCart':
    'La commande en cours contient un paiement. Terminez la vente avant de restaurer une sauvegarde.',
  'services.backup.restoring': 'Restauration de la sauvegarde… Cela peut prendre dix minutes.',
  'services.backup.replaces.title': 'Imprimantes',
  'services.backup.replaces.message':
    "Ces imprimantes appartiennent à une autre caisse : {{printers}}.\n\nCette caisse-ci la remplace-t-elle ? Répondez non si l'autre caisse est encore en service.",
  'services.backup.replaces.yes': 'Oui, elle la remplace',
  'services.backup.replaces.no': 'Non',
  'services.autoBackup.failed': 'La sauvegarde automatique a échoué : {{error}}',
  'services.autoBackup.noPassword':
    "Plus rien n'est sauvegardé dans le cloud : le mot de passe manque. Saisissez-le dans Paramètres › Système › Configuration des sauvegardes.",
  'services.backupSync.noAddress':
    "L'adresse du service de sauvegarde cloud n'est pas réglée. Faites appel à l'assistance.",
  'services.backupSync.unsafeAddress':
    "L'adresse du service de sauvegarde cloud doit commencer par « https: ».",
  'updateModal.errors.noAddress': "L'adresse des mises à jour n'est pas réglée.",
  'updateModal.errors.unsafeAddress': "L'adresse des mises à jour doit commencer par « https: ».",
  'updateModal.errors.wrongDigest':
    "Le fichier téléchargé n'est pas celui qui était attendu. Rien n'a été installé.",
} as const;
