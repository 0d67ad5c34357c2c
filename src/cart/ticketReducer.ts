/*
 * Works out the next cart state from the present one and an action. The functions in ./lines
 * produce new lists of lines, and the helpers here decide what goes with them: changed stamps the
 * time, recounted also derives the totals, and withoutLines also handles a cart that has become
 * empty. An action that alters lines, prices or the global discount needs recounted, or the stored
 * totals no longer fit. The clock and generateUUID are read here, so equal calls can differ in
 * times and ids.
 */
import { generateUUID } from '../data/generateUUID';
import { buildCartSignature } from './buildCartSignature';
import type { CartItem } from './CartItem';
import { computeCartTotals } from './computeCartTotals';
import { ajouterLigne } from './lines/ajouterLigne';
import { byCourse } from './lines/byCourse';
import { changerQuantite } from './lines/changerQuantite';
import { remiserUnites } from './lines/remiserUnites';
import { retirerLigne } from './lines/retirerLigne';
import type { LineReference, TicketAction } from './TicketAction';
import { initialState, type TicketState } from './TicketState';

const now = () => new Date().toISOString();

/** The changed state, to be saved. */
function changed(state: TicketState, changes: Partial<TicketState>): TicketState {
  // The time comes last, so it replaces a lastUpdated that the changes bring along.
  return { ...state, ...changes, lastUpdated: now() };
}

/** The changed state with the totals of its lines and discount. */
function recounted(state: TicketState, changes: Partial<TicketState>): TicketState {
  const next = changed(state, changes);
  // Counted from the merged state, so new lines and a new discount both take effect, and the
  // result overrides totals found in the changes.
  return { ...next, ...computeCartTotals(next.items, next.remiseGlobale) };
}

/**
 * The next guest must not get a card payment that a terminal tells of later, nor, where no table keeps the guests apart, the
 * discount of an emptied cart or what the kitchen made of a reopened sale. The note stays, in view: it may be written before
 * the first article.
 */
function withoutLines(state: TicketState, items: readonly CartItem[]): TicketState {
  if (items.length > 0) return recounted(state, { items });
  const isOver = state.tableNumber === null;
  // Without a cartId, the next addition starts a new one. Spreading false adds nothing, so at a
  // table the discount and copies stay.
  return recounted(state, { items, cartId: null, ...(isOver && { remiseGlobale: null, copies: {} }) });
}

function changeLines(
  { items }: TicketState,
  { itemId, articleId, tauxTva }: LineReference,
  changes: Partial<CartItem>,
): CartItem[] {
  // An id decides alone. Without one, each line with this article and rate is meant, and a missing
  // rate counts as 0.
  const isMeant = (item: CartItem) =>
    itemId ? item.itemId === itemId : item.article.id === articleId && (item.tauxTva ?? 0) === (tauxTva ?? 0);
  return items.map((item) => (isMeant(item) ? { ...item, ...changes } : item));
}

/**
 * 12 becomes '12' and 0 becomes '0', while null, undefined and empty text all become null.
 */
const tableAsText = (table: string | number | null | undefined) => String(table ?? '') || null;

/** The cart after an action. The state given stays as it is. */
export function ticketReducer(state: TicketState, { type, payload }: TicketAction): TicketState {
  switch (type) {
    case 'ADD_ITEM':
      return recounted(state, {
        items: ajouterLigne(state.items, payload, state.niveauCourant),
        cartId: state.cartId ?? generateUUID(),
      });

    case 'SET_NIVEAU_COURANT':
      // Affects additions from now on; lines already in the cart keep their course, and
      // lastUpdated stays as it is.
      return { ...state, niveauCourant: payload.niveau ?? 0 };

    case 'CHANGE_ITEM_SUITE': {
      const items = changeLines(state, payload, { niveauSuite: payload.niveau ?? 0 });
      // A line with a new course may belong elsewhere in the list, so it is sorted again.
      return { ...state, items: byCourse(items) };
    }

    case 'SET_ITEM_NOTE':
      return changed(state, { items: changeLines(state, payload, { commentaire: payload.note }) });

    case 'REMOVE_ITEM':
      // The cart need not be empty after its last line is removed, since units on hold stay.
      return withoutLines(state, retirerLigne(state.items, payload));

    case 'UPDATE_QUANTITY':
      return withoutLines(state, changerQuantite(state.items, payload));

    case 'DISCOUNT_UNITS':
      return recounted(state, { items: remiserUnites(state.items, payload) });

    case 'CLEAR_CART':
      // Starts from initialState, so a field added to the state later is also reset unless it is
      // named here.
      return changed(initialState, { orderType: state.orderType, tableNumber: state.tableNumber });

    case 'SET_ORDER_TYPE':
      return changed(state, { orderType: payload.orderType });

    case 'SET_TABLE': {
      const tableNumber = tableAsText(payload.tableNumber);
      // Compared after conversion to text, so 12 after '12' is no change. A cart with lines takes
      // its discount and note along to the new table.
      const isOther = tableNumber !== state.tableNumber && state.items.length === 0;
      return changed(state, {
        tableNumber,
        // A course belongs to the guests of a table.
        ...((isOther || tableNumber === null) && { niveauCourant: 0 }),
        ...(isOther && { remiseGlobale: null, note: null, montantRemise: 0 }),
      });
    }

    case 'SET_CURRENT_PENDING_TICKET_ID':
      return changed(state, { currentPendingTicketId: payload.ticketId });

    case 'SET_TICKET_STATUS':
      return changed(state, { status: payload.status });

    case 'LOAD_TICKET':
      // The fields after the payload override it, which fills gaps and empties the numeric input.
      // Whatever the payload lacks comes from initialState, not from the cart before.
      return recounted(initialState, {
        ...payload,
        items: payload.items ?? [],
        tableNumber: tableAsText(payload.tableNumber),
        remiseGlobale: payload.remiseGlobale ?? null,
        note: payload.note ?? null,
        numericInput: '',
        niveauCourant: payload.niveauCourant ?? 0,
        cartId: payload.cartId ?? generateUUID(),
      });

    case 'LOAD_TICKET_ITEMS': {
      const { items, remiseGlobale = null, note = null, niveauCourant, setBaseline } = payload;
      // Unlike LOAD_TICKET this builds on the present state, so the table and order type remain,
      // but the cart gets a new id. The baseline is a signature of the lines, discount and note as
      // loaded.
      return recounted(state, {
        items,
        absorbedTicketIds: payload.absorbedTicketIds ?? [],
        copies: payload.copies ?? {},
        remiseGlobale,
        note,
        niveauCourant: niveauCourant ?? 0,
        cartBaseline: setBaseline ? buildCartSignature(items, remiseGlobale, note) : null,
        cartId: generateUUID(),
      });
    }

    case 'SAVE_TICKET':
      // The payload comes after these values and so wins; they only clear what it leaves out.
      return changed(state, {
        montantRemise: 0,
        totauxParTva: new Map(),
        tauxTvaMapping: new Map(),
        isTicketMixte: false,
        ...payload,
      });

    case 'HOLD_TICKET':
      return changed(state, { status: 'hold', lastHoldTime: now() });

    case 'RESUME_TICKET':
      return changed(state, { status: 'active' });

    case 'SET_NUMERIC_INPUT':
      return changed(state, { numericInput: payload });

    case 'CLEAR_NUMERIC_INPUT':
      return changed(state, { numericInput: '' });

    case 'SAVE_HOLD_QUANTITIES':
      // Records the present quantity as the least that a later change or removal can leave: 2 on
      // hold stay 2.
      return changed(state, {
        items: state.items.map((item) => ({ ...item, quantityOnHold: item.quantity })),
      });

    case 'UPDATE_ITEMS_TVA':
      return recounted(state, { items: payload.items });

    case 'SET_REMISE_GLOBALE':
      return recounted(state, { remiseGlobale: payload.remiseGlobale ?? null });

    case 'SET_NOTE':
      return changed(state, { note: payload.note });

    case 'FOLLOW_ORDER':
      // The payload is merged whole, and the totals are then counted from the resulting lines and
      // discount.
      return recounted(state, payload);

    case 'SET_COPIES':
      return changed(state, { copies: payload.copies });

    default:
      // The same object, so a comparison by identity sees no change.
      return state;
  }
}
