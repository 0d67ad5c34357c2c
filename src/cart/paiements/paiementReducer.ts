import { generateUUID } from '../../data/generateUUID';
import { exactAmount } from '../../data/money/roundToStep';
import { buildPaiementsSignature } from '../buildCartSignature';
import type { ModeChoisi, PaymentEntry } from './PaymentEntry';

export const PAIEMENT_ACTIONS = {
  SET_MONTANT_TOTAL: 'SET_MONTANT_TOTAL',
  ADD_PAIEMENT: 'ADD_PAIEMENT',
  REMOVE_PAIEMENT: 'REMOVE_PAIEMENT',
  SET_MODE_PAIEMENT: 'SET_MODE_PAIEMENT',
  SET_MONTANT_SAISI: 'SET_MONTANT_SAISI',
  START_PAIEMENT: 'START_PAIEMENT',
  CANCEL_PAIEMENT: 'CANCEL_PAIEMENT',
  VALIDATE_PAIEMENT: 'VALIDATE_PAIEMENT',
  SET_A_VERIFIER: 'SET_A_VERIFIER',
  RESET_PAIEMENTS: 'RESET_PAIEMENTS',
  LOAD_PAIEMENTS: 'LOAD_PAIEMENTS',
  FOLLOW_PAIEMENTS: 'FOLLOW_PAIEMENTS',
  CALCULATE_TOTALS: 'CALCULATE_TOTALS',
} as const;

type Payloads = {
  SET_MONTANT_TOTAL: number;
  ADD_PAIEMENT: PaymentEntry;
  REMOVE_PAIEMENT: number;
  SET_MODE_PAIEMENT: ModeChoisi;
  SET_MONTANT_SAISI: string;
  START_PAIEMENT: ModeChoisi;
  SET_A_VERIFIER: readonly PaymentEntry[];
  LOAD_PAIEMENTS: readonly PaymentEntry[] | undefined;
  /** What the orders of the cart hold now, and what only the cart does. */
  FOLLOW_PAIEMENTS: { readonly stored: readonly PaymentEntry[]; readonly taken: readonly PaymentEntry[] };
};

export type PaiementAction = {
  [T in keyof typeof PAIEMENT_ACTIONS]: T extends keyof Payloads
    ? { readonly type: T; readonly payload: Payloads[T] }
    : { readonly type: T; readonly payload?: undefined };
}[keyof typeof PAIEMENT_ACTIONS];

/** The payments collected for the sale in progress, and what they add up to. */
export type PaiementState = {
  /** The signature of the payments that were loaded with a ticket: later changes are measured against it. */
  readonly paiementsBaseline: string;
  readonly paiements: readonly PaymentEntry[];
  /** The ids of those that were taken out of the list since it was loaded. */
  readonly retires: readonly string[];
  /**
   * One payment, perhaps with its tip, that a terminal or an app was asked for and hasn't answered. The cart keeps it until
   * the terminal or the operator has said whether it was made: nothing leaves the cart before.
   */
  readonly aVerifier: readonly PaymentEntry[];
  /** Negative for a refund. */
  readonly montantTotal: number;
  /** Without the tips. */
  readonly montantPaye: number;
  /** Below zero once more was paid than is due. */
  readonly montantRestant: number;
  readonly renduMonnaie: number;
  readonly totalPourboires: number;
  readonly isPaiementEnCours: boolean;
  readonly modePaiementActuel: ModeChoisi | null;
  readonly montantSaisi: string;
};

export const initialPaiements: PaiementState = {
  paiementsBaseline: buildPaiementsSignature([]),
  paiements: [],
  retires: [],
  aVerifier: [],
  montantTotal: 0,
  montantPaye: 0,
  montantRestant: 0,
  renduMonnaie: 0,
  totalPourboires: 0,
  isPaiementEnCours: false,
  modePaiementActuel: null,
  montantSaisi: '',
};

/** Tips pay nothing of the bill, and no change is due on them. */
export function calculateTotalsFromPaiements(paiements: readonly PaymentEntry[], montantTotal: number) {
  const sum = (isTip: boolean) =>
    exactAmount(
      paiements
        .filter(({ typePaiement }) => (typePaiement === 'pourboire') === isTip)
        .reduce((total, { montant }) => total + montant, 0),
    );
  const montantPaye = sum(false);
  return {
    montantPaye,
    montantRestant: exactAmount(montantTotal - montantPaye),
    renduMonnaie: Math.max(0, exactAmount(montantPaye - montantTotal)),
    totalPourboires: sum(true),
  };
}

function recounted(state: PaiementState, changes: Partial<PaiementState>): PaiementState {
  const next = { ...state, ...changes };
  return { ...next, ...calculateTotalsFromPaiements(next.paiements, next.montantTotal) };
}

/** A refund takes only negative amounts, a sale both. */
function validated(state: PaiementState): PaiementState {
  const montant = Number.parseFloat(state.montantSaisi) || 0;
  if (montant === 0 || (montant > 0 && state.montantTotal < 0)) return state;
  const entry: PaymentEntry = {
    id: generateUUID(),
    modePaiement: state.modePaiementActuel,
    montant,
    date: new Date(),
  };
  return recounted(state, {
    paiements: [...state.paiements, entry],
    isPaiementEnCours: false,
    montantSaisi: '',
  });
}

/** The payments after an operation. The state given stays as it is. */
export function paiementReducer(state: PaiementState, { type, payload }: PaiementAction): PaiementState {
  switch (type) {
    case 'SET_MONTANT_TOTAL':
      return {
        ...state,
        montantTotal: payload,
        montantRestant: exactAmount(payload - state.montantPaye),
      };
    case 'ADD_PAIEMENT':
      return recounted(state, {
        paiements: [...state.paiements, { ...payload, id: payload.id ?? generateUUID() }],
        isPaiementEnCours: false,
        montantSaisi: '',
      });
    case 'REMOVE_PAIEMENT':
      return recounted(state, {
        paiements: state.paiements.filter((_, place) => place !== payload),
        retires: [...state.retires, state.paiements[payload]?.id ?? ''],
      });
    case 'SET_MODE_PAIEMENT':
      return { ...state, modePaiementActuel: payload };
    case 'SET_MONTANT_SAISI':
      return { ...state, montantSaisi: payload };
    case 'START_PAIEMENT':
      return { ...state, isPaiementEnCours: true, modePaiementActuel: payload, montantSaisi: '' };
    case 'CANCEL_PAIEMENT':
      return { ...state, isPaiementEnCours: false, modePaiementActuel: null, montantSaisi: '' };
    case 'VALIDATE_PAIEMENT':
      return validated(state);
    case 'RESET_PAIEMENTS':
      return {
        ...initialPaiements,
        montantTotal: state.montantTotal,
        aVerifier: state.aVerifier.filter(({ isDenied }) => !isDenied),
      };
    case 'SET_A_VERIFIER':
      return { ...state, aVerifier: payload };
    case 'LOAD_PAIEMENTS':
      return recounted(state, {
        paiements: payload ?? [],
        retires: [],
        paiementsBaseline: buildPaiementsSignature(payload),
        isPaiementEnCours: false,
        modePaiementActuel: null,
        montantSaisi: '',
      });
    case 'FOLLOW_PAIEMENTS': {
      const { stored, taken } = payload;
      const isKept = ({ id }: PaymentEntry) => !id || !state.retires.includes(id);
      return recounted(state, {
        paiements: [...stored.filter(isKept), ...taken],
        paiementsBaseline: buildPaiementsSignature(stored),
      });
    }
    case 'CALCULATE_TOTALS':
      return recounted(state, {});
    default:
      return state;
  }
}
