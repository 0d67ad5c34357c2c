import type { BadgeReader } from '../BadgeReader';
import type { Keys, KeyTaker } from '../Keys';
import { CodeCollector } from './CodeCollector';
import { isTextField } from './isTextField';
import { KeySorter, SAME_FRAME_MS } from './KeySorter';

const MODIFIERS = new Set(['Shift', 'CapsLock', 'Control', 'Alt', 'AltGraph', 'Meta', 'NumLock']);

/** Where there is no browser nobody types. */
const page = globalThis.document as Document | undefined;

const takers: KeyTaker[] = [];
const badgeListeners = new Set<(payload: string) => void>();
const codeListeners = new Set<(code: string) => void>();
const collector = new CodeCollector((code) => {
  // A PIN that somebody types fast.
  if (isTaken && code.length <= 6) return;
  for (const listener of codeListeners) queueMicrotask(() => listener(code));
});
let keyTime = 0;
/** Whether a PIN pad has taken the last character; the one that closes the pad may be followed by Enter. */
let isTaken = false;
let giveBackLater: ReturnType<typeof setTimeout> | undefined;

const sorter = new KeySorter({
  isInField: () => isTextField(page?.activeElement),
  // Called obsolete, yet the only way to type that heeds the field's greatest length and can be undone.
  type: (text) => page?.execCommand('insertText', false, text),
  take(key) {
    try {
      const isForPad = takers.at(-1)?.(key) ?? false;
      if (key !== 'Enter') isTaken = isForPad;
      // What is scanned under a PIN pad would leave unpaid, and nobody would know.
      const isOfCode = codeListeners.size > 0 && collector.collect(key, keyTime, takers.length > 0);
      return isForPad || isOfCode;
    } catch (error) {
      // A code whose article can't be read is still no press of a button.
      console.error(error);
      return true;
    }
  },
  badge(payload) {
    for (const listener of badgeListeners) queueMicrotask(() => listener(payload));
  },
});

function sort(event: KeyboardEvent): void {
  if (event.isComposing || MODIFIERS.has(event.key)) return;
  clearTimeout(giveBackLater);
  keyTime = event.timeStamp;
  // Some layouts need AltGr for ordinary characters, and report it as Ctrl and Alt.
  const isCommand = event.metaKey || ((event.ctrlKey || event.altKey) && !event.getModifierState('AltGraph'));
  if (isCommand) sorter.giveBack();
  else if (sorter.press(event.key, event.timeStamp)) {
    event.preventDefault();
    event.stopImmediatePropagation();
  }
  if (sorter.isHolding) giveBackLater = setTimeout(() => sorter.giveBack(), SAME_FRAME_MS);
}

// On the window and before anybody else, so that a key which isn't meant for a button never reaches one.
page?.defaultView?.addEventListener('keydown', sort, true);
page?.defaultView?.addEventListener('pointerdown', () => sorter.touch(), true);

/** Sorts every key that is typed on the page. */
export const pageKeys: { readonly keys: Keys; readonly badgeReader: BadgeReader } = {
  keys: {
    take(taker) {
      const own: KeyTaker = (key) => taker(key);
      takers.push(own);
      return () => {
        const place = takers.indexOf(own);
        if (place >= 0) takers.splice(place, 1);
      };
    },
    onCode(listener) {
      codeListeners.add(listener);
      return () => codeListeners.delete(listener);
    },
  },
  badgeReader: {
    async setEnabled(enabled, prefix) {
      sorter.expect(enabled ? prefix : null);
      return enabled && page !== undefined;
    },
    onFrame(listener) {
      badgeListeners.add(listener);
      return () => badgeListeners.delete(listener);
    },
  },
};
