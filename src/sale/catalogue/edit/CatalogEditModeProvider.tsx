import { type ReactNode, useMemo, useReducer } from 'react';
import { CatalogEditModeContext } from './CatalogEditModeContext';
import { catalogEditModeReducer, INITIAL_CATALOG_EDIT_STATE } from './catalogEditModeReducer';

/** Lets everything on one sale screen share its edit mode, which starts switched off. */
export function CatalogEditModeProvider({ children }: { children?: ReactNode }) {
  const [state, dispatch] = useReducer(catalogEditModeReducer, INITIAL_CATALOG_EDIT_STATE);
  const mode = useMemo(() => ({ state, dispatch }), [state]);
  return <CatalogEditModeContext value={mode}>{children}</CatalogEditModeContext>;
}
