/*
 * Feeds written key sequences to a KeySorter with a clock of its own and compares where each key
 * ends up. The outlets and the keys that the sorter lets through write to one log, which joins
 * neighbours of the same destination, so a result like "field:AAB badge:7" shows both the order
 * and the split. No timers run: the pauses and the giving back are played by hand.
 */
import { expect, test } from 'vitest';
import { KeySorter } from './KeySorter';

type Place = 'field' | 'scanner' | 'button';

/**
 * Types the keys and writes down where each went. "~" is a pause as people make it, "⏎" is Enter, "⇥" is Tab;
 * all other keys follow each other as a reader types them.
 */
function type(keys: string, place: Place, prefix: string | null = 'ABC'): string {
  const log: [where: string, what: string][] = [];
  const note = (where: string, what: string) => {
    const last = log.at(-1);
    if (last?.[0] === where) last[1] += what;
    else log.push([where, what]);
  };
  let scanned = '';
  const sorter = new KeySorter({
    isInField: () => place === 'field',
    type: (text) => note('field', text),
    take(key) {
      if (place !== 'scanner') return false;
      // A code is over with its Enter. In "7610⏎~~~⏎" the second one comes 610 ms later, finds
      // nothing scanned, and so reaches the button.
      if (key !== 'Enter') scanned += key;
      else if (!scanned) return false;
      else scanned = '';
      note('scanner', key === 'Enter' ? '⏎' : key);
      return true;
    },
    badge: (payload) => note('badge', payload),
  });
  sorter.expect(prefix);
  let time = 1_000;
  for (const key of keys) {
    // 10 ms stays within SAME_FRAME_MS and 200 ms exceeds it.
    time += key === '~' ? 200 : 10;
    if (key === '~') {
      // On the page a timer does this once no key has followed for SAME_FRAME_MS.
      sorter.giveBack();
      continue;
    }
    const name = { '⏎': 'Enter', '⇥': 'Tab' }[key] ?? key;
    // What the sorter doesn't claim goes to whatever has the focus. It releases held characters
    // before it returns, so they stand in the log ahead of this key.
    if (!sorter.press(name, time)) note(place === 'field' ? 'field' : 'button', key);
  }
  sorter.giveBack();
  return log.map((entry) => entry.join(':')).join(' ');
}

// In "AABABC7⏎" the second A pushes out the first, and the third pushes out "AB", so "ABC7" is
// held when Enter comes and "7" is the payload. In "7610⏎" on a button the digits pass, but Enter
// is swallowed, because it closely follows a code even though nobody took that.
test.each<[what: string, keys: string, place: Place, went: string]>([
  ['a badge shown while a field has the focus', 'ABC1f09⏎', 'field', 'badge:1f09'],
  ['a badge shown on the sale tab', 'ABC1f09⏎', 'scanner', 'badge:1f09'],
  ['a badge shown while a button has the focus', 'ABC1f09⏎', 'button', 'badge:1f09'],
  ['a badge typed with caps lock on', 'abc1F09⏎', 'field', 'badge:1F09'],
  ['a reader that ends its frames with two line ends', 'ABC1f09⏎⏎', 'button', 'badge:1f09'],
  ['the same keys with another first letter', 'XBC1f09⏎', 'field', 'field:XBC1f09⏎'],
  ['a word that begins like a frame', 'ABsinthe', 'field', 'field:ABsinthe'],
  ['a frame behind letters that begin like one', 'AABABC7⏎', 'field', 'field:AAB badge:7'],
  ['a person who types the prefix', 'A~B~C~1~⏎', 'field', 'field:ABC1⏎'],
  ['a pause inside a frame', 'ABC1~23⏎', 'field', 'field:ABC123⏎'],
  ['a prefix without an id', 'ABC⏎', 'field', 'field:ABC⏎'],
  ['a scan', '7610⏎', 'scanner', 'scanner:7610⏎'],
  ['a scan with a blank in it', 'A 1⏎', 'scanner', 'scanner:A 1⏎'],
  ['a scan that begins like a frame', 'AB12⏎', 'scanner', 'scanner:AB12⏎'],
  ['a scanner that ends its codes with two line ends', '7610⏎⏎', 'scanner', 'scanner:7610⏎'],
  ['a scan where nobody takes it', '7610⏎', 'button', 'button:7610'],
  ['Enter on a button', '~⏎', 'button', 'button:⏎'],
  ['Enter on a button, long after a scan', '7610⏎~~~⏎', 'scanner', 'scanner:7610⏎ button:⏎'],
  ['Enter on the button that Tab led to, after digits', '47~⇥~⏎', 'scanner', 'scanner:47 button:⇥⏎'],
])('%s', (_, keys, place, went) => {
  expect(type(keys, place)).toBe(went);
});

test('without a reader every key is typed', () => {
  expect(type('ABC1f09⏎', 'field', null)).toBe('field:ABC1f09⏎');
});
