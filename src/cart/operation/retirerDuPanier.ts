import type { Cart } from '../Cart';
import { lignesEnPlus } from '../lines/lignesEnPlus';
import { ticketActions } from '../ticketActions';
import { ticketStore } from '../ticketStore';
import { abandonnerPanier } from './abandonnerPanier';

/** Ends a cart that was stored. What was added to it meanwhile stays: as a cart of its own, without a table. */
export function retirerDuPanier(enregistre: Cart): void {
  const { items, numericInput } = ticketStore.getSnapshot();
  const restantes = items === enregistre.items ? [] : lignesEnPlus(items, enregistre.items);
  abandonnerPanier();
  // It is for the next article already.
  if (numericInput !== enregistre.numericInput) ticketActions.setNumericInput(numericInput);
  if (restantes.length > 0)
    ticketStore.dispatch({ type: 'LOAD_TICKET_ITEMS', payload: { items: restantes } });
}
