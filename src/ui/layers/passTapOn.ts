import { tapGuard } from './tapGuard';

type Tap = { readonly clientX: number; readonly clientY: number };

/**
 * Once the layer that took this tap is gone, presses what it covered: the screen, but no other layer. `onlyEntry` leaves
 * out all but keys and articles.
 */
export function passTapOn({ clientX, clientY }: Tap, onlyEntry: boolean): void {
  setTimeout(() => {
    const target = document.elementFromPoint(clientX, clientY);
    if (!target || target.closest('[data-level]')) return;
    if (onlyEntry && !target.closest('[data-every-tap]')) return;
    tapGuard.passTo(target, { clientX, clientY });
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY }));
  });
}
