/*
 * English texts for kitchen tickets, receipts and session summaries that did not print, and hints
 * for checking a printer by its kind of connection. The French object supplies the keys through a
 * type-only import.
 */
import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

/**
 * Most placeholders keep French names, such as “imprimante”, “plats” and “niveau”, but
 * alreadyThere uses “name”; translating one would leave it unfilled. The “lost” text states that
 * nothing was printed, whereas “unsure” leaves it open, so the two must not be merged. The check
 * texts begin in lower case, unlike the full sentences around them, and read as the continuation
 * of a sentence.
 */
export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': "{{imprimante}} doesn't answer",
  'printing.slips.more_one': '{{count}} more order',
  'printing.slips.more_other': '{{count}} more orders',
  'printing.slips.comesLater': 'Prints as soon as the printer answers.',
  'printing.slips.lost': 'Kitchen ticket not printed: {{imprimante}}',
  'printing.slips.unsure': 'Kitchen ticket perhaps not printed: {{imprimante}}',
  'printing.slips.sendAgain': 'Send the order to the kitchen again.',
  'printing.slips.callAgain': 'Call the course again.',
  'printing.slips.sayIt': 'Pass the order on in person.',
  'printing.kitchen.neverCalled': 'Ask the kitchen for: {{plats}}',
  'printing.kitchen.takenOff': 'No longer needed: {{plats}}',
  'printing.receiptFailed': "Ticket {{numero}} wasn't printed.",
  'printing.sessionFailed':
    "The summary of the cash session wasn't printed. To print it again: {{onglet}}, {{page}}.",
  'printing.callNotStored': "Table {{table}}: following course {{niveau}} couldn't be called.",
  'printing.check.ip':
    "check the address and the port, and that the printer is on and in the register's network.",
  'printing.check.com': 'check the port, the speed and the cable, and that the printer is on.',
  'printing.check.bt':
    'check that the printer is on and paired, and that it has a serial channel (rfcomm bind).',
  'printing.check.usb':
    "check that the printer is on and plugged in, and that the register's account is in the group “lp”.",
  'printing.check.builtIn': "check the printer's paper and cover.",
  'printing.alreadyThere': 'The printer “{{name}}” uses this connection already.',
};
