/** What has come where something was tapped takes no tap for this long: nobody can have aimed at it yet. */
const REST_MS = 500;
/** So far beside a button a finger may make the second tap. */
const SPREAD = 16;
/** But so far from the first one, on a wide button, it is another tap: no finger trembles by a centimetre. */
const FAR = 45;

/** By the clock that dates taps: one that waited for a busy register was aimed at what lay there before. */
export const now = () => new Event('now').timeStamp;

type Point = { readonly clientX: number; readonly clientY: number };

const layerOf = (target: EventTarget | null) => (target as Element).closest('body > *');
const buttonOf = (target: EventTarget | null) =>
  (target as Element).closest<HTMLElement>('[role=button], button, [data-touchable]');

/** A click that stands for one of several fingers names none: it goes to the button on which that went down. */
const fingerOf = (event: MouseEvent) => (event as Partial<PointerEvent>).pointerId ?? 0;

/** Where a finger went down last, until it has made a click. */
let pressed: { readonly finger: number; readonly layer: Element | null; readonly time: number } | null = null;
/** Where the present double tap began. */
let start: Element | null = null;

/** The last tap that counted. */
let last: {
  readonly layer: Element | null;
  readonly button: HTMLElement | null;
  readonly meaning: string | undefined;
  readonly point: Point;
  readonly place: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>;
} | null = null;
/** When another button has taken the place of the one that was tapped, if it is known. */
let replaced = 0;
let layersChanged = Number.NEGATIVE_INFINITY;

const isLast = (button: HTMLElement | null) =>
  button === last?.button && button?.dataset.meaning === last?.meaning;

const watching = globalThis.MutationObserver
  ? new MutationObserver(() => {
      if (last?.button?.isConnected && isLast(last.button)) return;
      replaced = now();
      watching?.disconnect();
    })
  : null;

function count(target: EventTarget | null, { clientX: x, clientY: y }: Point): void {
  const button = buttonOf(target);
  const place = button?.getBoundingClientRect() ?? { left: x, right: x, top: y, bottom: y };
  const point = { clientX: x, clientY: y };
  last = { layer: layerOf(target), button, meaning: button?.dataset.meaning, point, place };
  replaced = now();
  watching?.disconnect();
  if (button)
    watching?.observe(document.body, { childList: true, subtree: true, attributeFilter: ['data-meaning'] });
}

function wasAimedAtSomethingElse({ target, clientX: x, clientY: y }: MouseEvent, time: number): boolean {
  const button = buttonOf(target);
  const far = button?.dataset.everyTap === 'closeBy' ? SPREAD : FAR;
  if (!last || Math.hypot(x - last.point.clientX, y - last.point.clientY) > far) return false;
  const { left, right, top, bottom } = last.place;
  if (x < left - SPREAD || x > right + SPREAD || y < top - SPREAD || y > bottom + SPREAD) return false;
  if (layerOf(target) !== last.layer) return time - layersChanged < REST_MS;
  const isBeside = x < left || x > right || y < top || y > bottom;
  if (isBeside || isLast(button) || button?.dataset.everyTap !== undefined) return false;
  return time - replaced < REST_MS;
}

/**
 * A tap belongs to what it was aimed at. A long press opens a dialog under the finger: lifting it must not press what has
 * come there. Neither must the later taps of a double tap press what the first one has opened, uncovered, or put in the
 * place of its button.
 */
function dropStrayTap(event: MouseEvent): void {
  // A key has pressed the button, or the program: where the finger was before says nothing.
  if (event.detail === 0) return;
  const layer = layerOf(event.target);
  const from = pressed?.finger === fingerOf(event) ? pressed : { layer, time: event.timeStamp };
  pressed = null;
  if (event.detail === 1) start = from.layer;
  if (layer === start && !wasAimedAtSomethingElse(event, from.time)) {
    count(event.target, event);
    return;
  }
  event.preventDefault();
  event.stopImmediatePropagation();
}

if (globalThis.document) {
  const press = (event: PointerEvent) => {
    pressed = { finger: fingerOf(event), layer: layerOf(event.target), time: event.timeStamp };
  };
  document.addEventListener('pointerdown', press, true);
  document.addEventListener('click', dropStrayTap, true);
}

/** Something has come to lie over the screen, or has gone. */
export function layersHaveChanged(): void {
  layersChanged = now();
}

/** The last tap was for a notice that goes with it: the next one there isn't meant for what that has covered. */
export function wasForNotice(): void {
  if (last) last = { ...last, layer: null };
  layersHaveChanged();
}
