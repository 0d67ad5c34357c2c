import type {
  CatalogEditRequest,
  CatalogEditState,
  CatalogMoveSource,
  PendingEdit,
} from './CatalogEditState';

export type CatalogEditAction =
  /** Draws an edit as done, in place of what was drawn of it before. */
  | { readonly type: 'PENDING_SET'; readonly opId: string; readonly edits: readonly PendingEdit[] }
  | { readonly type: 'ENTER' | 'EXIT' | 'CANCEL_MOVE' }
  | { readonly type: 'REQUEST'; readonly request: CatalogEditRequest }
  /** Does nothing once another one has taken its place. */
  | { readonly type: 'CLEAR_REQUEST'; readonly request: CatalogEditRequest | null }
  | { readonly type: 'START_MOVE'; readonly source: CatalogMoveSource };

export const INITIAL_CATALOG_EDIT_STATE: CatalogEditState = {
  active: false,
  moveSource: null,
  request: null,
  pending: [],
};

const NOTHING_ASKED = { moveSource: null, request: null } as const;

/** The edit mode after an action; the same state when nothing changes. Edits outlive the mode, gestures don't. */
export function catalogEditModeReducer(state: CatalogEditState, action: CatalogEditAction): CatalogEditState {
  const { pending } = state;
  switch (action.type) {
    case 'PENDING_SET': {
      const { opId } = action;
      const others = pending.filter((op) => op.opId !== opId);
      const before = pending.findIndex((op) => op.opId === opId);
      // It stays before the edits that were made after it: what they change counts.
      const place = before < 0 ? others.length : before;
      return {
        ...state,
        pending: others.toSpliced(place, 0, ...action.edits.map((edit) => ({ ...edit, opId }))),
      };
    }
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
      return state.request === action.request ? { ...state, request: null } : state;
    case 'START_MOVE':
      return { ...state, moveSource: action.source, request: null };
    case 'CANCEL_MOVE':
      return { ...state, moveSource: null };
    default:
      return state;
  }
}
