/** A finger that rests longer or moves further than this doesn't tap. */
const LONGEST_MS = 500;
const FURTHEST = 10;

type Finger = {
  readonly down: Touch;
  /** The page, or the dialog over it. */
  readonly layer: Element | null;
  /** Null as long as it still may. */
  hasTapped: boolean | null;
};

/** Told as the browser tells of a single tap, so that everything that judges taps sees it. */
function click({ down: { target, clientX, clientY }, layer }: Finger): void {
  const isThere = (target as Element).isConnected;
  // The tap before may have put what this one means in its place, such as the payment.
  const meant = isThere ? (target as Element) : document.elementFromPoint(clientX, clientY);
  const tap = { bubbles: true, cancelable: true, detail: 1, clientX, clientY };
  if (layer?.contains(meant)) meant?.dispatchEvent(new MouseEvent('click', tap));
}

/**
 * Browsers take fingers that are down at the same time for a gesture, and click nothing. Whoever types with two hands
 * puts the next one down before the last one is up, and means every tap, in the order in which they went down.
 */
export function tapWithEachFinger(): void {
  /** In that order. */
  const fingers: Finger[] = [];
  let areSeveral = false;

  async function tapInOrder(): Promise<void> {
    while (fingers.length > 0 && fingers[0]!.hasTapped !== null) {
      const finger = fingers.shift()!;
      const isCovered = () => finger.layer?.matches('[inert]');
      const wasCovered = isCovered();
      if (finger.hasTapped && areSeveral) click(finger);
      // The screen follows each tap before the next one: what that means may depend on it.
      await null;
      // Below a dialog that it has opened, nobody means what they have tapped there.
      if (isCovered() && !wasCovered) for (const later of fingers) later.hasTapped &&= false;
    }
  }

  function press({ touches, changedTouches }: TouchEvent): void {
    areSeveral = touches.length > 1;
    for (const down of changedTouches) {
      const layer = (down.target as Element).closest('body > *');
      const finger: Finger = { down, layer, hasTapped: null };
      fingers.push(finger);
      // Once another finger's tap has taken it away, the window hears nothing of it.
      down.target.addEventListener('touchend', lift as EventListener, { once: true, passive: true });
      setTimeout(() => {
        finger.hasTapped ??= false;
        void tapInOrder();
      }, LONGEST_MS);
    }
  }

  function lift({ type, changedTouches }: TouchEvent): void {
    let isNews = false;
    for (const { identifier, clientX, clientY } of changedTouches) {
      const finger = fingers.find(
        ({ down, hasTapped }) => hasTapped === null && down.identifier === identifier,
      );
      if (!finger) continue;
      isNews = true;
      const { target, clientX: x, clientY: y } = finger.down;
      const isCovered = (target as Element).closest('[inert]') !== null;
      finger.hasTapped =
        type === 'touchend' && !isCovered && Math.hypot(clientX - x, clientY - y) <= FURTHEST;
    }
    if (isNews) void tapInOrder();
  }

  // Not those of pointers: when one finger moves, the browser calls off all of them.
  const quietly = { capture: true, passive: true };
  addEventListener('touchstart', press, quietly);
  addEventListener('touchend', lift, quietly);
  addEventListener('touchcancel', lift, quietly);
}
