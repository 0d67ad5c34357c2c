import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { CashSessionService } from './CashSessionService';

const estOuverte = remembered(['SessionCaisse'], () => CashSessionService.getSessionOuverte() !== null);

/** Whether a cash session is open on this register. */
export function useSessionOuverte(): boolean {
  return useRemembered(estOuverte);
}
