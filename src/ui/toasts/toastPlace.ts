import type { Edges } from './ToastContext';

type Box = { readonly top: number; readonly bottom: number; readonly left: number; readonly right: number };
type Size = { readonly width: number; readonly height: number };
type Place = { top?: number; bottom?: number; left: number; right: number };

const GAP = 10;
/** A toast can be read from this width, and needs this height. */
const LEAST = { width: 200, height: 64 };
/** On a phone most have three lines, and a gap. */
const USUAL_HEIGHT = 120;
/** The heading of a dialog ends in its close control. */
const CLOSE_CONTROL = 60;

/**
 * Where toasts stand, and how many at once: at the top, or the bottom where a page asks for it, and where a dialog is
 * open beside, above or below it. A dialog that leaves no such room lends one of them its heading, too.
 */
export function toastPlace(window: Size, clear: Edges, dialog?: Box): { place: Place; most: number } {
  const all = (place: Partial<Place>, height = window.height) => ({
    place: { left: GAP, right: GAP, ...place },
    most: Math.min(3, Math.max(1, Math.floor(height / USUAL_HEIGHT))),
  });
  if (!dialog) {
    const height = clear.prefersBottom
      ? { bottom: (clear.bottom ?? 0) + GAP }
      : { top: Math.max(30, clear.top + GAP) };
    return all({ ...height, right: clear.right + GAP });
  }
  if (window.width - dialog.right >= LEAST.width + 2 * GAP) return all({ top: 30, left: dialog.right + GAP });
  if (dialog.top >= LEAST.height + GAP) return all({ top: GAP }, dialog.top);
  const below = window.height - dialog.bottom;
  if (below >= LEAST.height + GAP) return all({ bottom: GAP }, below);
  const right = window.width - dialog.right + CLOSE_CONTROL;
  return { place: { top: Math.min(GAP, dialog.top), left: dialog.left, right }, most: 1 };
}
