import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

export const notYet: Translation<typeof fr> = {
  'notYet.action': 'Questa versione non può ancora farlo.',
  'notYet.tickets': 'Questa versione non tiene ancora un giornale degli scontrini.',
  'notYet.reports': 'Questa versione non crea ancora rapporti.',
  'notYet.terminal': 'Questa versione non funziona ancora con i terminali POS.',
  'notYet.pendingTickets':
    "Questa versione non mostra ancora l'elenco degli scontrini in sospeso. Aprire un tavolo con il suo numero o dai tavoli aperti.",
  'notYet.floorPlan': 'Questa versione non mostra ancora la mappa dei tavoli.',
  'notYet.pairing': 'Questa versione non può ancora essere associata al back office.',
};
