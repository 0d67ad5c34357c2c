/** A finger that rests longer or moves further than this doesn't tap. */
const LONGEST_MS = 500;
const FURTHEST = 10;

/** Told as the browser tells of a single tap, so that everything that judges taps sees it. */
function click({ target, clientX, clientY }: PointerEvent): void {
  const { isConnected, dataset } = target as HTMLElement;
  const there = document.elementFromPoint(clientX, clientY);
  // Another finger's tap has closed what passes such taps on to the screen.
  const isPassedOn = !isConnected && dataset.passes !== undefined && !there?.closest('[data-level]');
  if (there !== target && !isPassedOn) return;
  const tap = { bubbles: true, cancelable: true, detail: 1, clientX, clientY };
  there?.dispatchEvent(new MouseEvent('click', tap));
}

/**
 * Browsers take fingers that are down at the same time for a gesture, and click nothing. Whoever types with two hands
 * puts the next one down before the last one is up, and means every tap, in the order in which they went down.
 */
export function tapWithEachFinger(): void {
  const down = new Map<number, PointerEvent>();
  let areSeveral = false;

  function press(finger: PointerEvent): void {
    if (finger.pointerType !== 'touch') return;
    areSeveral = !finger.isPrimary;
    if (finger.isPrimary) down.clear();
    down.set(finger.pointerId, finger);
  }

  function lift({ pointerId, timeStamp, clientX, clientY }: PointerEvent): void {
    const lifted = down.get(pointerId);
    if (!lifted) return;
    const way = Math.hypot(clientX - lifted.clientX, clientY - lifted.clientY);
    const isTap = (finger: PointerEvent) => timeStamp - finger.timeStamp <= LONGEST_MS;
    if (!areSeveral || way > FURTHEST || !isTap(lifted)) return void down.delete(pointerId);
    for (const [id, finger] of down) {
      down.delete(id);
      if (isTap(finger)) click(finger);
      if (finger === lifted) return;
    }
  }

  addEventListener('pointerdown', press, true);
  addEventListener('pointerup', lift, true);
  addEventListener('pointercancel', ({ pointerId }) => void down.delete(pointerId), true);
}
