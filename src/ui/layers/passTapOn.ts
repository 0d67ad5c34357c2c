import { tapGuard } from './tapGuard';

type Tap = { readonly clientX: number; readonly clientY: number };

/** Once the layer that took this tap is gone, presses what it covered: the screen, but no other layer. */
export function passTapOn({ clientX, clientY }: Tap): void {
  setTimeout(() => {
    const target = document.elementFromPoint(clientX, clientY);
    if (!target || target.closest('[data-level]')) return;
    tapGuard.passTo(target, { clientX, clientY });
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY }));
  });
}
