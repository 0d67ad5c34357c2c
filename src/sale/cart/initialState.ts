/*
 * The cart as the store first holds it: empty, dine-in, without a table. While lastUpdated is
 * null, keepCartSaved writes nothing to storage.
 */
import type { TicketState } from './TicketState';

export const initialState: TicketState = {
  items: [],
  orderType: 'dineIn',
  tableNumber: null,
  currentPendingTicketId: null,
  status: 'active',
  subtotal: 0,
  tax: 0,
  total: 0,
  hasReductions: false,
  lastUpdated: null,
  numericInput: '',
  lastHoldTime: null,
  totauxParTva: new Map(),
  tauxTvaMapping: new Map(),
  isTicketMixte: false,
  remiseGlobale: null,
  note: null,
  montantRemise: 0,
  niveauCourant: 0,
  cartBaseline: null,
};
