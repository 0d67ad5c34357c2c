/*
 * Italian messages for slips, receipts and session summaries that weren't printed, with hints on
 * what to check for each kind of connection. The texts for the kitchen say what to do instead,
 * such as sending the order again or passing it on by voice.
 */
import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

/**
 * The placeholders have French names such as `imprimante`, `plats` and `niveau`; translating one
 * would leave a gap in the message. The texts under `printing.check` start in lower case, so they
 * read on from words before them. `more` needs a count: 1 gives "1 altro ordine", 2 gives "2 altri
 * ordini".
 */
export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': '{{imprimante}} non risponde',
  'printing.slips.more_one': '{{count}} altro ordine',
  'printing.slips.more_other': '{{count}} altri ordini',
  'printing.slips.comesLater': 'Verrà stampata appena la stampante risponde.',
  'printing.slips.lost': 'Comanda non stampata: {{imprimante}}',
  'printing.slips.unsure': 'Comanda forse non stampata: {{imprimante}}',
  'printing.slips.sendAgain': "Inviare di nuovo l'ordine in produzione.",
  'printing.slips.callAgain': 'Chiamare di nuovo la portata.',
  'printing.slips.sayIt': "Comunicare l'ordine a voce.",
  'printing.kitchen.neverCalled': 'Da chiedere in cucina: {{plats}}',
  'printing.kitchen.takenOff': 'Non preparare più: {{plats}}',
  'printing.receiptFailed': 'Lo scontrino {{numero}} non è stato stampato.',
  'printing.sessionFailed':
    'Il riepilogo della sessione non è stato stampato. Per ristamparlo: {{onglet}}, {{page}}.',
  'printing.callNotStored': 'Tavolo {{table}}: non è stato possibile chiamare la portata {{niveau}}.',
  'printing.check.ip':
    "verificare l'indirizzo e la porta, e che la stampante sia accesa e nella rete della cassa.",
  'printing.check.com': 'verificare la porta, la velocità e il cavo, e che la stampante sia accesa.',
  'printing.check.bt':
    'verificare che la stampante sia accesa e accoppiata, e che abbia un canale seriale (rfcomm bind).',
  'printing.check.usb':
    "verificare che la stampante sia accesa e collegata, e che l'account della cassa sia nel gruppo «lp».",
  'printing.check.builtIn': 'verificare la carta e il coperchio della stampante.',
  'printing.alreadyThere': 'La stampante «{{name}}» usa già questa connessione.',
};
