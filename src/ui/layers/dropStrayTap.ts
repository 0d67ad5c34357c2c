const layerOf = ({ target }: Event) => (target as Element).closest('body > *');

/** Where the finger went down last, until it has made a click. */
let pressed: Element | null = null;
let start: Element | null = null;

globalThis.document?.addEventListener(
  'pointerdown',
  (event) => {
    pressed = layerOf(event);
  },
  true,
);

/**
 * A tap belongs to the layer that it began in. A long press opens a dialog under the finger: lifting it must not
 * press what has come there. Neither must the later taps of a double tap close the dialog that the first one has
 * opened, nor press what lay under the one that it has closed.
 */
export function dropStrayTap(event: MouseEvent): void {
  // A key has pressed the button: where the finger was before says nothing.
  if (event.detail === 0) return;
  const layer = layerOf(event);
  if (event.detail === 1) start = pressed ?? layer;
  pressed = null;
  if (layer === start) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
