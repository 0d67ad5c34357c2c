/** The link with the back office. */
export const cloud = {
  'services.sorvakCloud.notPaired': "Non pairé : associez d'abord la caisse dans Sorvak Cloud.",
  'services.sorvakCloud.timeout': 'Delai depasse : le serveur Sorvak Cloud ne repond pas.',
  'services.sorvakCloud.noAddress': "L'adresse du back-office n'est pas réglée. Faites appel à l'assistance.",
  'services.sorvakCloud.unsafeAddress': "L'adresse du back-office doit commencer par « https: ».",
  'services.sorvakCloud.noContext': "Le back-office n'a pas répondu comme prévu. Réessayez plus tard.",
  'services.sorvakCloud.pushFailed': "Échec de l'envoi pour {{count}} élément(s).\n{{elements}}",
  'sorvakCloudPairing.codeRequired': 'Code appareil requis.',
  'sorvakCloudPairing.refused': 'Pairing impossible ({{status}})',
  'sorvakCloudPairing.unreadable': 'Réponse pairing invalide.',
  'modals.sorvakSync.success.changesApplied':
    'Les derniers changements effectués depuis la gestion (articles, écrans, utilisateurs, etc.) ont été appliqués sur cette caisse.',
  'modals.sorvakSync.success.upToDate':
    'Cette caisse était déjà à jour. Aucun nouveau changement à récupérer pour le moment.',
  'modals.sorvakSync.footer.mayClose': 'Les ventes partent aussi sans cette fenêtre.',
  'modals.sorvakSync.success.articlesSent_one': '{{count}} article a été envoyé au back-office.',
  'modals.sorvakSync.success.articlesSent_other': '{{count}} articles ont été envoyés au back-office.',
  'modals.sorvakSync.success.changesSent':
    'Les modifications de cette caisse ont été envoyées au back-office.',
  'modals.sorvakSync.success.refused_one':
    "Le back-office n'a pas repris {{count}} élément de cette caisse. Il reste ici et sera proposé à nouveau à la prochaine mise à jour.",
  'modals.sorvakSync.success.refused_other':
    "Le back-office n'a pas repris {{count}} éléments de cette caisse. Ils restent ici et seront proposés à nouveau à la prochaine mise à jour.",
  'modals.sorvakSync.success.salesFailed':
    "Certaines ventes n'ont pas été transmises : une nouvelle tentative se fera à la prochaine mise à jour.",
  'modals.sorvakSync.success.salesSent_one': '{{count}} ticket de vente a été transmis au suivi.',
  'modals.sorvakSync.success.salesSent_other': '{{count}} tickets de vente ont été transmis au suivi.',
} as const;
