import { useSyncExternalStore } from 'react';

/** What is left of the window above an on-screen keyboard; a zoomed page shows less of itself without one. */
function current(): number {
  const visible = window.visualViewport;
  return visible ? Math.max(0, Math.round(window.innerHeight - visible.height * visible.scale)) : 0;
}

function subscribe(listener: () => void) {
  window.visualViewport?.addEventListener('resize', listener);
  return () => window.visualViewport?.removeEventListener('resize', listener);
}

/** How much of the window the on-screen keyboard covers. */
export function useKeyboardHeight(): number {
  return useSyncExternalStore(subscribe, current);
}
