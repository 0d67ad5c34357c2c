/**
 * French texts for a register that is open in another window, cannot start, or cannot store data.
 * The English table is typed from this object, so a key added, renamed or removed here has to be
 * followed there. “as const” keeps each text as a literal type and makes the properties read-only
 * to the compiler. Placeholders are part of the text: “programme” takes the program that can't be
 * started, “detail” what the user passes on to support. cannotStore promises neither that the last
 * change was kept nor that it was lost, and asks the user to check.
 */
export const device = {
  'device.openElsewhere': 'La caisse est ouverte dans une autre fenêtre',
  'device.takenOver': 'La caisse continue dans une autre fenêtre',
  'device.oneWindow':
    "Une seule fenêtre à la fois peut s'en servir. Si vous continuez ici, l'autre s'arrête : terminez-y d'abord tout paiement en cours.",
  'device.continueHere': 'Continuer ici',
  'device.startFailed': "La caisse n'a pas pu démarrer",
  'device.reasons.unknownBrowser':
    "Ce navigateur n'est pas connu de la caisse. Ouvrez l'adresse qu'elle a affichée à son démarrage.",
  'device.reasons.diskFull':
    'Le disque de cette machine est plein. Vos données sont intactes : libérez de la place, puis réessayez.',
  'device.reasons.laterVersion':
    'Les données ont été enregistrées par une version plus récente de Quillora. Elles sont intactes : installez cette version plus récente.',
  'device.reasons.damaged':
    "Les données de la caisse sont endommagées. N'effacez rien et faites appel à l'assistance : elles peuvent souvent être récupérées.",
  'device.reasons.noFile': "Ce fichier n'existe plus.",
  'device.reasons.noProgram':
    "Le programme {{programme}} ne peut pas être lancé. Vérifiez que son chemin complet est juste, et qu'il est exécutable.",
  'device.reasons.noNetwork': 'Pas de réponse. Vérifiez la connexion au réseau, puis réessayez.',
  'device.reasons.away':
    "Le programme de la caisse ne répond plus sur cette machine. Vérifiez qu'il est démarré, puis réessayez.",
  'device.reasons.unexpected': "Réessayez. Si cela se répète, transmettez ceci à l'assistance : {{detail}}",
  'device.cannotStore':
    "La caisse ne peut rien enregistrer pour l'instant. Elle se reconnecte d'elle-même : vérifiez ensuite si votre modification a été gardée.",
  'device.partlyDamaged':
    "Une partie des données est endommagée : d'anciennes ventes peuvent être illisibles. N'effacez rien et faites appel à l'assistance.",
  'device.tryAgain': 'Réessayer',
} as const;
