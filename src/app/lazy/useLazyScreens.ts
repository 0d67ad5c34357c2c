import { useEffect } from 'react';
import { LazyReportsScreen } from './LazyReportsScreen';
import { LazySettingsScreen } from './LazySettingsScreen';

/** By then the sale is on the screen. */
const PAUSE_MS = 1000;

/** Fetches the screens that nobody has opened yet: when somebody does, the device may be away. */
export function useLazyScreens(): void {
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const screen of [LazyReportsScreen, LazySettingsScreen]) {
        screen.prepare().catch((error) => console.warn('[app] A screen could not be fetched yet:', error));
      }
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, []);
}
