import { browserForeground } from './browserForeground';

let wanted = false;
let lock: Promise<WakeLockSentinel | undefined> | undefined;

/** The browser drops the lock whenever the page is hidden, so it is asked for again when the page comes back. */
export function keepAwake(on: boolean): void {
  wanted = on;
  hold();
}

function hold(): void {
  void lock?.then((held) => held?.release());
  lock = wanted ? globalThis.navigator?.wakeLock?.request('screen').catch(() => undefined) : undefined;
}

browserForeground.onChange((isActive) => {
  if (isActive && wanted) hold();
});
