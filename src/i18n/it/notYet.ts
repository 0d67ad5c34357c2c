import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

export const notYet: Translation<typeof fr> = {
  'notYet.action': 'Questa versione non può ancora farlo.',
  'notYet.tickets': 'Questa versione non tiene ancora un giornale degli scontrini.',
  'notYet.reports': 'Questa versione non crea ancora questo rapporto.',
  'notYet.pairing': 'Questa versione non può ancora essere associata al back office.',
};
