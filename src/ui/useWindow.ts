import { useSyncExternalStore } from 'react';
import { windowOf } from './window/windowOf';

let last = windowOf(0, 0);

/** The browser's own size: the on-screen keyboard covers it and must not turn a tablet into a phone. */
function current() {
  const { innerWidth: width, innerHeight: height } = window;
  if (width !== last.width || height !== last.height) last = windowOf(width, height);
  return last;
}

function subscribe(listener: () => void) {
  window.addEventListener('resize', listener);
  return () => window.removeEventListener('resize', listener);
}

/** The size of the window and what layouts make of it; a screen is drawn again when it changes. */
export function useWindow() {
  return useSyncExternalStore(subscribe, current);
}
