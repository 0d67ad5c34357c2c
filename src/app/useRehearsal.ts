import { useEffect, useRef } from 'react';
import { rehearseSale } from '../payment/rehearseSale';
import type { AppScreen } from './AppScreen';

/** By then the operators are on the screen, and nobody has typed a PIN. */
const PAUSE_MS = 300;

/** Has the first sale after a start prepared while nobody waits for it. */
export function useRehearsal(screen: AppScreen | null): void {
  const isOver = useRef(false);
  useEffect(() => {
    if (screen !== 'login' || isOver.current) return;
    const timer = setTimeout(() => {
      isOver.current = true;
      try {
        rehearseSale();
      } catch (error) {
        console.warn('[app] The first sale could not be prepared:', error);
      }
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [screen]);
}
