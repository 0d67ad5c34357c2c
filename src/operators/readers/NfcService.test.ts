/*
 * Runs NfcService against a scripted card reader: the tests lay cards on it and check who receives
 * them, the listening screen or a read on demand. The service is shared by all tests and keeps its
 * listener, so each test ends by stopping it before the register closes. Reads and listeners start
 * asynchronously, hence the waiting before a card is laid.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ScriptedCardReader } from '../../../device/testing/ScriptedCardReader';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { until } from '../../testing/until';
import { NfcService } from './NfcService';

let cardReader: ScriptedCardReader;
let register: TestRegister;

beforeEach(async () => {
  cardReader = new ScriptedCardReader();
  register = await freshRegister({ cardReader });
});
afterEach(async () => {
  await NfcService.stopListening();
  await register.close();
});

function listener() {
  const cards: string[] = [];
  return { cards, hear: (id: string) => cards.push(id) };
}

test('each card reaches the screen that listened last, under one form of its id', async () => {
  const first = listener();
  const second = listener();
  expect(await NfcService.startListening(first.hear)).toBe(true);
  expect(await NfcService.startListening(second.hear)).toBe(true);
  // The bytes become two capital hex digits each, 04A10C. The lay without bytes after it must add
  // no entry.
  cardReader.lay(0x04, 0xa1, 0x0c);
  cardReader.lay();
  await vi.waitFor(() => expect(second.cards).toEqual(['04A10C']));
  expect(first.cards).toEqual([]);
});

test('a screen that closes while the reader starts leaves nothing behind', async () => {
  const closed = listener();
  // Deliberately not awaited: the stop has to come while the reader is still opening, then wait
  // for that opening and end it.
  const started = NfcService.startListening(closed.hear);
  await NfcService.stopListening();
  await started;
  await vi.waitFor(() => expect(cardReader.isHeard).toBe(false));
});

test('cards read on demand are for nobody else; the listener is back soon after the last one', async () => {
  const screen = listener();
  await NfcService.startListening(screen.hear);
  // The second read begins within the 500 ms pause after the first. When that pause runs out, the
  // newer read's signal is in place, so the listener must stay away.
  for (const card of [1, 3]) {
    const reading = NfcService.readTagOnce(`Approchez la carte ${card}`);
    await vi.waitFor(() => expect(cardReader.prompt).toBe(`Approchez la carte ${card}`));
    // Long enough for the listener to come back too early.
    if (card === 3) await new Promise((resolve) => setTimeout(resolve, 550));
    cardReader.lay(card);
    expect(await reading).toBe(`0${card}`);
  }
  // Laid during the pause, as if not yet taken away: the screen must end up with 02 alone.
  cardReader.lay(3);
  await vi.waitFor(() => expect(cardReader.isHeard).toBe(true));
  cardReader.lay(2);
  await vi.waitFor(() => expect(screen.cards).toEqual(['02']));
});

test('a read that is called off takes no card and gives the listener back at once', async () => {
  const screen = listener();
  await NfcService.startListening(screen.hear);
  // A listener that came back after a pause would never come.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const dialog = new AbortController();
  const reading = NfcService.readTagOnce(undefined, dialog.signal);
  dialog.abort();
  expect(await reading).toBeNull();
  // Not vi.waitFor, which moves a faked clock on at each check and would let the pause run out.
  await until(() => cardReader.isHeard);
  vi.useRealTimers();
  cardReader.lay(7);
  await vi.waitFor(() => expect(screen.cards).toEqual(['07']));
});

test('a reader that is switched off or missing is not available', async () => {
  expect(await NfcService.isAvailable()).toBe(true);
  cardReader.isSwitchedOn = false;
  expect(await NfcService.isAvailable()).toBe(false);

  await register.close();
  // Starts again without a card reader; from here on the service answers false or null instead of
  // throwing.
  register = await freshRegister();
  expect(await NfcService.isAvailable()).toBe(false);
  expect(await NfcService.startListening(() => {})).toBe(false);
  expect(await NfcService.readTagOnce()).toBeNull();
});
