import { REGISTER_EMPTIED_EVENT } from '../../data/REGISTER_EMPTIED_EVENT';
import { deviceEvents } from '../../platform/deviceEvents';
import { createTicketStore } from '../createTicketStore';
import type { ModeChoisi, PaymentEntry } from './PaymentEntry';
import { initialPaiements, type PaiementAction, paiementReducer } from './paiementReducer';

const store = createTicketStore(initialPaiements);

function dispatch(action: PaiementAction): void {
  const before = store.getSnapshot();
  const next = paiementReducer(before, action);
  if (next === before) return;
  store.publier(next);
  store.notifier();
}

/** The one list of payments being collected. A change is there for the next read, in the same event. */
export const paiementStore = { getSnapshot: store.getSnapshot, subscribe: store.subscribe };

/** Everything that is done to it. */
export const paiementActions = {
  setMontantTotal: (payload: number) => dispatch({ type: 'SET_MONTANT_TOTAL', payload }),
  addPaiement: (payload: PaymentEntry) => dispatch({ type: 'ADD_PAIEMENT', payload }),
  /** By its place in the list. */
  removePaiement: (payload: number) => dispatch({ type: 'REMOVE_PAIEMENT', payload }),
  setModePaiement: (payload: ModeChoisi) => dispatch({ type: 'SET_MODE_PAIEMENT', payload }),
  setMontantSaisi: (payload: string) => dispatch({ type: 'SET_MONTANT_SAISI', payload }),
  startPaiement: (payload: ModeChoisi) => dispatch({ type: 'START_PAIEMENT', payload }),
  cancelPaiement: () => dispatch({ type: 'CANCEL_PAIEMENT' }),
  /** Takes the typed amount, if it is one that this sale or refund can take. */
  validatePaiement: () => dispatch({ type: 'VALIDATE_PAIEMENT' }),
  setAVerifier: (payload: readonly PaymentEntry[]) => dispatch({ type: 'SET_A_VERIFIER', payload }),
  /** The total stays; whoever collects again sets it first. */
  resetPaiements: () => dispatch({ type: 'RESET_PAIEMENTS' }),
  loadPaiements: (payload?: readonly PaymentEntry[]) => dispatch({ type: 'LOAD_PAIEMENTS', payload }),
  /** Another register may have taken money for the same orders, or given some back: what was taken out here stays out. */
  followPaiements: (payload: Readonly<Record<'stored' | 'taken', readonly PaymentEntry[]>>) =>
    dispatch({ type: 'FOLLOW_PAIEMENTS', payload }),
  calculateTotals: () => dispatch({ type: 'CALCULATE_TOTALS' }),
};

// What its order held is stored nowhere now: nobody shall wait for that.
deviceEvents.on(REGISTER_EMPTIED_EVENT, paiementActions.resetPaiements);
