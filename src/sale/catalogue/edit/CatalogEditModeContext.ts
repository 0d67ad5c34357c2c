/*
 * Shares the edit mode's state and its dispatch. Outside a provider, readers get the initial state
 * and dispatching does nothing.
 */
import { createContext } from 'react';
import type { CatalogEditState } from './CatalogEditState';
import { type CatalogEditAction, INITIAL_CATALOG_EDIT_STATE } from './catalogEditModeReducer';

export type CatalogEditMode = {
  readonly state: CatalogEditState;
  readonly dispatch: (action: CatalogEditAction) => void;
};

export const CatalogEditModeContext = createContext<CatalogEditMode>({
  state: INITIAL_CATALOG_EDIT_STATE,
  dispatch() {},
});
