/*
 * Reads the screens for the tabs and reads them anew when the catalogue lock changes.
 */
import { useMemo } from 'react';
import type { EcranCaisse } from '../../data/preload/readEcransCaisse';
import { readEcransCaisse } from '../../data/preload/readEcransCaisse';
import { remembered } from '../../data/remembered';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useRemembered } from '../../data/useRemembered';

/** The screens that the sale shows as tabs. */
export function useEcrans(): readonly EcranCaisse[] {
  // Part of the memo's key: without useMemo, each render would hand useRemembered a new reader.
  const isLocked = useCatalogLock();
  return useRemembered(
    useMemo(() => remembered(['Ecran'], (realm) => readEcransCaisse(realm, isLocked)), [isLocked]),
  );
}
