import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': "{{imprimante}} doesn't answer",
  'printing.slips.comesLater': 'Prints as soon as the printer answers.',
  'printing.slips.lost': 'Kitchen ticket not printed: {{imprimante}}',
  'printing.slips.unsure': 'Kitchen ticket perhaps not printed: {{imprimante}}',
  'printing.slips.sendAgain': 'Send the order to the kitchen again.',
  'printing.slips.callAgain': 'Call the course again.',
  'printing.slips.sayIt': 'Tell them in person.',
  'printing.receiptFailed': "Ticket {{numero}} wasn't printed.",
  'printing.callNotStored':
    "Table {{table}}: following course {{niveau}} is called in the kitchen, but wasn't stored.",
};
