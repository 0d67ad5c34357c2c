import { useContext } from 'react';
import { CatalogEditModeContext } from './CatalogEditModeContext';

/** The edit mode of the sale screen around; always off where there is none. */
export function useCatalogEditMode() {
  return useContext(CatalogEditModeContext);
}
