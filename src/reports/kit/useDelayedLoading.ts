import { useLayoutEffect, useRef, useState } from 'react';

type Options = { readonly delai?: number; readonly minDuree?: number };

/** From then on something takes long: how far it is stands there, and what it replaces no more. */
export const LONG = { delai: 1000 };

/** Whether to show that something loads: not for what is over at once, and never for a mere blink. */
export function useDelayedLoading(loading: boolean, { delai = 200, minDuree = 400 }: Options = {}): boolean {
  const [isShown, setIsShown] = useState(false);
  const shownSince = useRef(0);
  // In time for a timer that is late: it must not cover the report that has just come.
  useLayoutEffect(() => {
    if (loading === isShown) return;
    const wait = loading ? delai : Math.max(0, minDuree - (Date.now() - shownSince.current));
    const timer = setTimeout(() => {
      if (loading) shownSince.current = Date.now();
      setIsShown(loading);
    }, wait);
    return () => clearTimeout(timer);
  }, [loading, isShown, delai, minDuree]);
  return isShown;
}
