import type { CustomerDisplayReceiverState } from '../link/CustomerDisplayReceiverState';
import { INTROUVABLE_APRES_MS } from '../link/customerDisplayProtocol';

export type CustomerDisplayView = {
  readonly mode: 'non_lie' | 'repos' | 'ticket' | 'rendu';
  /** The register has been missing for so long that the display says so. */
  readonly introuvable: boolean;
};

/** Whether the guest is to pay now. Between the payment and its change there is a moment without anything due. */
export const isDue = (screen: CustomerDisplayReceiverState['screen']): boolean =>
  Boolean(screen?.highlightAmountDue && screen.amountDue > 0);

export function resolveDisplayView(
  { status, screen, attenteDepuis }: CustomerDisplayReceiverState,
  now: number,
): CustomerDisplayView {
  const view = (mode: CustomerDisplayView['mode']) => ({ mode, introuvable: false });
  if (status === 'non_lie') return view('non_lie');
  if (status === 'connecte' && screen) {
    if (screen.items.length > 0 || isDue(screen)) return view('ticket');
    if (screen.total > 0 && screen.amountPaid > 0) return view('rendu');
  }
  const isMissing =
    status === 'attente' && attenteDepuis !== null && now - attenteDepuis >= INTROUVABLE_APRES_MS;
  return { mode: 'repos', introuvable: isMissing };
}
