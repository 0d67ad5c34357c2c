import { type ReactNode, useEffect, useMemo, useReducer } from 'react';
import { CatalogEditModeContext } from './CatalogEditModeContext';
import { catalogEditModeReducer, INITIAL_CATALOG_EDIT_STATE } from './catalogEditModeReducer';
import { useCatalogEditAccess } from './useCatalogEditAccess';

/** Lets everything on one sale screen share its edit mode, which starts switched off. */
export function CatalogEditModeProvider({ children }: { children?: ReactNode }) {
  const [state, dispatch] = useReducer(catalogEditModeReducer, INITIAL_CATALOG_EDIT_STATE);
  const mode = useMemo(() => ({ state, dispatch }), [state]);
  const { canEnter } = useCatalogEditAccess();
  // An operator without the right who takes over could neither sell nor find the way out.
  useEffect(() => {
    if (!canEnter) dispatch({ type: 'EXIT' });
  }, [canEnter]);
  return <CatalogEditModeContext value={mode}>{children}</CatalogEditModeContext>;
}
