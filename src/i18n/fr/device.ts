export const device = {
  'device.openElsewhere': 'La caisse est ouverte dans une autre fenêtre',
  'device.takenOver': 'La caisse continue dans une autre fenêtre',
  'device.oneWindow':
    "Une seule fenêtre à la fois peut s'en servir. Si vous continuez ici, l'autre s'arrête : terminez-y d'abord un paiement en cours.",
  'device.continueHere': 'Continuer ici',
  'device.startFailed': "La caisse n'a pas pu démarrer",
  'device.tryAgain': 'Réessayer',
} as const;
