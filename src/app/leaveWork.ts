import { AuthService } from '../operators/AuthService';
import { ticketActions } from '../sale/cart/ticketActions';

/** Empties the cart and logs the operator out. A customer display that doesn't answer stops neither. */
export async function leaveWork(): Promise<void> {
  await ticketActions.clearCart().catch(() => {});
  await AuthService.logout();
}
