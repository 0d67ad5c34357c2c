export const printing = {
  'printing.slips.noAnswer': '{{imprimante}} ne répond pas',
  'printing.slips.comesLater': "S'imprimera dès que l'imprimante répond.",
  'printing.slips.lost': 'Bon non imprimé : {{imprimante}}',
  'printing.slips.unsure': 'Bon peut-être non imprimé : {{imprimante}}',
  'printing.slips.sendAgain': 'Envoyez la commande à nouveau en production.',
  'printing.slips.callAgain': 'Appelez la suite à nouveau.',
  'printing.slips.sayIt': 'Annoncez-le de vive voix.',
  'printing.receiptFailed': "Le ticket {{numero}} n'a pas été imprimé.",
  'printing.callNotStored':
    'Table {{table}} : la suite {{niveau}} est appelée en cuisine, mais pas enregistrée.',
} as const;
