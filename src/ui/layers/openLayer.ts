import { pageKeys } from '../../platform/keys/pageKeys';
import { LEVELS, type Level } from './LEVELS';
import { pageElement } from './pageElement';
import { layersHaveChanged } from './tapGuard';
import { topLayer } from './topLayer';

type Layer = { readonly element: HTMLElement; readonly level: Level; readonly onBack: () => void };

/** From the lowest to the top one. */
let layers: readonly Layer[] = [];
/** Where the focus was in each layer when another one covered it; the screen itself has no layer. */
const heldFocus = new Map<Layer | undefined, HTMLElement>();

/** Covers everything below with a new layer; returns its element and the function that ends it. */
export function openLayer(level: Level, onBack: () => void): { element: HTMLElement; close: () => void } {
  const layer: Layer = { element: pageElement(level), level, onBack };
  const above = layers.findIndex((other) => LEVELS[other.level] > LEVELS[level]);
  change(above < 0 ? [...layers, layer] : layers.toSpliced(above, 0, layer));
  // What is covered, the scanner of the sale for one, gets no keys.
  const giveKeysBack = pageKeys.keys.take(() => false);
  return {
    element: layer.element,
    close: () => {
      giveKeysBack();
      change(layers.filter((other) => other !== layer));
      heldFocus.delete(layer);
      layer.element.remove();
    },
  };
}

function change(next: readonly Layer[]): void {
  const before = layers.at(-1);
  const top = next.at(-1);
  layers = next;
  if (document.activeElement instanceof HTMLElement) heldFocus.set(before, document.activeElement);
  for (const element of document.body.children) {
    const level = LEVELS[(element as HTMLElement).dataset.level as Level];
    const reachable = !top || element === top.element || level > LEVELS[top.level];
    element.toggleAttribute('inert', !reachable);
  }
  if (top === before) return;
  topLayer.set(top?.element);
  layersHaveChanged();

  const held = heldFocus.get(top);
  (held?.isConnected ? held : top?.element)?.focus();
  if (top) document.addEventListener('keydown', goBack, true);
  else document.removeEventListener('keydown', goBack, true);
}

/** Escape is the system's back action: it reaches the top layer and nothing else. */
function goBack(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.isComposing) return;
  event.preventDefault();
  event.stopPropagation();
  if (!event.repeat) layers.at(-1)?.onBack();
}
