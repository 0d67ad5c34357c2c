import { RealmService } from '../../../data/RealmService';
import { platform } from '../../../platform/platform';
import { ticketStore } from '../ticketStore';

/** Takes back the cart that was open when the register last ended. */
export async function loadSavedCart(): Promise<void> {
  try {
    const text = await platform.keyValue.get('currentTicket');
    // Its totals are rounded to what can be paid in the register's currency.
    await RealmService.whenReady();
    if (text) ticketStore.dispatch({ type: 'LOAD_TICKET', payload: JSON.parse(text) });
  } catch (error) {
    console.error('Erreur lors du chargement du ticket:', error);
  }
}
