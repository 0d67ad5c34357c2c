/** A finger that rests longer or moves further than this doesn't tap. */
const LONGEST_MS = 500;
const FURTHEST = 10;

/** Told as the browser tells of a single tap, so that everything that judges taps sees it. */
function click({ target, pointerId, clientX, clientY }: PointerEvent): void {
  const tap = { bubbles: true, cancelable: true, detail: 1, pointerId, clientX, clientY };
  target!.dispatchEvent(new PointerEvent('click', tap));
}

/**
 * Browsers take fingers that are down at the same time for a gesture, and click nothing. Whoever types with two hands
 * puts the next one down before the last one is up, and means every tap, in the order in which they went down.
 */
export function tapWithEachFinger(): void {
  /** Those that have tapped or still may, in that order. */
  const fingers = new Map<number, { readonly down: PointerEvent; isUp: boolean }>();
  let areSeveral = false;

  function press(down: PointerEvent): void {
    if (down.pointerType !== 'touch') return;
    areSeveral = !down.isPrimary;
    const finger = { down, isUp: false };
    fingers.set(down.pointerId, finger);
    setTimeout(() => finger.isUp || end(down, false), LONGEST_MS);
  }

  function end({ pointerId, clientX, clientY }: PointerEvent, isUp: boolean): void {
    const ended = fingers.get(pointerId);
    if (!ended) return;
    const { target, clientX: x, clientY: y } = ended.down;
    const isCovered = (target as Element).closest('[inert]');
    if (isUp && !isCovered && Math.hypot(clientX - x, clientY - y) <= FURTHEST) ended.isUp = true;
    else fingers.delete(pointerId);
    for (const [id, { down, isUp: hasTapped }] of fingers) {
      if (!hasTapped) return;
      fingers.delete(id);
      if (areSeveral) click(down);
    }
  }

  addEventListener('pointerdown', press, true);
  addEventListener('pointerup', (event) => end(event, true), true);
  addEventListener('pointercancel', (event) => end(event, false), true);
}
