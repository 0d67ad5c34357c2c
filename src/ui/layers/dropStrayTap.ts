let start: Element | null = null;

/**
 * The later taps of a double tap go where the first one went, or nowhere: they must not close the dialog that the
 * first one has opened, nor press what lay under the one that it has closed.
 */
export function dropStrayTap(event: MouseEvent): void {
  const layer = (event.target as Element).closest('body > *');
  if (event.detail <= 1) start = layer;
  else if (layer !== start) {
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}
