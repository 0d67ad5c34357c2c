import type { printing as fr } from '../fr/printing';
import type { Translation } from '../TextKey';

export const printing: Translation<typeof fr> = {
  'printing.slips.noAnswer': '{{imprimante}} non risponde',
  'printing.slips.comesLater': 'Verrà stampata appena la stampante risponde.',
  'printing.slips.lost': 'Comanda non stampata: {{imprimante}}',
  'printing.slips.unsure': 'Comanda forse non stampata: {{imprimante}}',
  'printing.slips.sendAgain': "Inviate di nuovo l'ordine in produzione.",
  'printing.slips.callAgain': 'Chiamate di nuovo la portata.',
  'printing.slips.sayIt': 'Comunicatela a voce.',
  'printing.receiptFailed': 'Lo scontrino {{numero}} non è stato stampato.',
  'printing.callNotStored': 'Tavolo {{table}}: il seguito {{niveau}} è chiamato in cucina, ma non salvato.',
};
