import type {
  CatalogEditRequest,
  CatalogEditState,
  CatalogMoveSource,
  CatalogPendingOp,
} from './CatalogEditState';

export type CatalogEditAction =
  | { readonly type: 'BUMP'; readonly articleIds?: readonly string[] | null }
  | { readonly type: 'PENDING_ADD'; readonly entry: CatalogPendingOp }
  | { readonly type: 'PENDING_REMOVE' | 'PENDING_CONFIRM'; readonly opId: string }
  | { readonly type: 'PENDING_PURGE_CONFIRMED' | 'ENTER' | 'EXIT' | 'CANCEL_MOVE' }
  | { readonly type: 'REQUEST'; readonly request: CatalogEditRequest }
  | { readonly type: 'CLEAR_REQUEST'; readonly onlyKind?: CatalogEditRequest['kind'] }
  | { readonly type: 'START_MOVE'; readonly source: CatalogMoveSource };

export const INITIAL_CATALOG_EDIT_STATE: CatalogEditState = {
  active: false,
  moveSource: null,
  request: null,
  version: 0,
  bumpArticleIds: null,
  pending: [],
};

const NOTHING_ASKED = { moveSource: null, request: null, bumpArticleIds: null } as const;

/** The edit mode after an action; the same state when nothing changes. Edits outlive the mode, gestures don't. */
export function catalogEditModeReducer(state: CatalogEditState, action: CatalogEditAction): CatalogEditState {
  const { pending } = state;
  switch (action.type) {
    case 'BUMP':
      return { ...state, version: state.version + 1, bumpArticleIds: action.articleIds ?? null };
    case 'PENDING_ADD':
      return { ...state, pending: [...pending, action.entry] };
    case 'PENDING_REMOVE':
      return { ...state, pending: pending.filter(({ opId }) => opId !== action.opId) };
    case 'PENDING_CONFIRM':
      return {
        ...state,
        pending: pending.map((entry) => (entry.opId === action.opId ? { ...entry, confirmed: true } : entry)),
      };
    case 'PENDING_PURGE_CONFIRMED':
      if (!pending.some(({ confirmed }) => confirmed)) return state;
      return { ...state, pending: pending.filter(({ confirmed }) => !confirmed) };
    case 'ENTER':
      return { ...state, ...NOTHING_ASKED, active: true };
    default:
      return state.active ? answerGesture(state, action) : state;
  }
}

function answerGesture(state: CatalogEditState, action: CatalogEditAction): CatalogEditState {
  switch (action.type) {
    case 'EXIT':
      return { ...state, ...NOTHING_ASKED, active: false };
    case 'REQUEST': {
      const { request } = action;
      const endsMove = request.kind === 'buttonMenu' || request.kind === 'ecranMenu';
      return { ...state, request, moveSource: endsMove ? null : state.moveSource };
    }
    case 'CLEAR_REQUEST':
      if (action.onlyKind && state.request?.kind !== action.onlyKind) return state;
      return { ...state, request: null };
    case 'START_MOVE':
      return { ...state, moveSource: action.source, request: null };
    case 'CANCEL_MOVE':
      return { ...state, moveSource: null };
    default:
      return state;
  }
}
