import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': '{{imprimante}} antwortet nicht',
  'printing.slips.comesLater': 'Wird gedruckt, sobald der Drucker antwortet.',
  'printing.slips.lost': 'Küchenbon nicht gedruckt: {{imprimante}}',
  'printing.slips.unsure': 'Küchenbon vielleicht nicht gedruckt: {{imprimante}}',
  'printing.slips.sendAgain': 'Senden Sie die Bestellung erneut an die Produktion.',
  'printing.slips.callAgain': 'Rufen Sie den Gang erneut ab.',
  'printing.slips.sayIt': 'Sagen Sie es persönlich weiter.',
  'printing.receiptFailed': 'Der Bon {{numero}} wurde nicht gedruckt.',
  'printing.callNotStored':
    'Tisch {{table}}: Folgegang {{niveau}} ist in der Küche abgerufen, aber nicht gespeichert.',
};
