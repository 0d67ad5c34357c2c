// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Pressable, Text, TextInput } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { DallasBadgeService } from './DallasBadgeService';
import { parseBadgePayload } from './parseBadgePayload';

let register: TestRegister;
let heard: string[];
/**
 * They look heard up when called, so they fill the array of the test that is running.
 */
const handlers = {
  onBadge: (id: string) => heard.push(id),
  onRemoved: () => heard.push('removed'),
};

beforeEach(async () => {
  register = await freshRegister();
  heard = [];
  DallasBadgeService.startListening(handlers);
});
afterEach(async () => {
  // The service is one object for all tests here, so the handlers would otherwise outlast their
  // test.
  DallasBadgeService.stopListening();
  cleanup();
  await register.close();
});

/**
 * The settings are written first, as init reads them when it is called; its answer tells whether
 * the reader is armed.
 */
function configure(settings: Parameters<typeof writeSettings>[0]) {
  writeSettings(settings);
  return DallasBadgeService.init();
}

/** As a reader does it: at once, whatever has the focus. Answers the keys that were left to the page. */
async function type(text: string) {
  const left: string[] = [];
  for (const key of [...text, 'Enter']) {
    // fireEvent answers false when the key's default was prevented, so left collects just the keys
    // that were not taken as part of a frame.
    if (fireEvent.keyDown(document.activeElement!, { key })) left.push(key);
  }
  await Promise.resolve();
  return left.join('');
}

test('a frame is a badge, and neither a text nor a press', async () => {
  const pay = vi.fn();
  render(
    <>
      <TextInput aria-label="Nom" />
      <Pressable role="button" onPress={pay}>
        <Text>Payer</Text>
      </Pressable>
    </>,
  );
  // The prefix is set in small letters and yet matches ABC, since the service raises tokens to
  // capitals.
  expect(await configure({ dallas_badge_enabled: 'true', dallas_badge_prefix: 'abc' })).toBe(true);
  for (const element of [screen.getByLabelText('Nom'), screen.getByRole('button')]) {
    element.focus();
    // Even Enter is taken; left to the page, it could press the focused button.
    expect(await type('ABC1f09')).toBe('');
  }
  expect(heard).toEqual(['1F09', '1F09']);
  expect(pay).not.toHaveBeenCalled();

  screen.getByLabelText('Nom').focus();
  // X doesn't begin the prefix, so the whole text, Enter included, stays with the field.
  expect(await type('XBC1f09')).toBe('XBC1f09Enter');
  expect(await configure({ dallas_badge_enabled: 'false' })).toBe(false);
  expect(await type('ABC1f09')).toBe('ABC1f09Enter');
  expect(heard).toHaveLength(2);
});

// A switch set to "TRUE" is not on. The prefix "ab-c" is invalid because of its hyphen, so QLB
// applies and 7 is the id. With "off1" as the token for removal, OFF is an ordinary badge id and
// OFF1 is the removal.
test.each([
  [{ dallas_badge_enabled: 'TRUE' }, 'QLB7', []],
  [{ dallas_badge_enabled: 'true', dallas_badge_prefix: 'ab-c' }, 'QLB7', ['7']],
  [{ dallas_badge_enabled: 'true', dallas_badge_off_token: '' }, 'QLBoff', ['removed']],
  [{ dallas_badge_enabled: 'true', dallas_badge_off_token: 'off1' }, 'QLBOFF', ['OFF']],
  [{ dallas_badge_enabled: 'true', dallas_badge_off_token: 'off1' }, 'QLBOFF1', ['removed']],
])('with %j the frame %s gives %j', async (settings, frame, expected) => {
  await configure(settings);
  await type(frame);
  expect(heard).toEqual(expected);
});

test('a payload without anything but blanks is none', () => {
  expect(parseBadgePayload(' ab12 ')).toEqual({ type: 'badge', id: 'AB12' });
  expect(parseBadgePayload('  ')).toEqual({ type: 'invalid' });
});

test('a badge read on demand is for nobody else, from its coming to its going', async () => {
  await configure({ dallas_badge_enabled: 'true' });
  const reading = DallasBadgeService.readOnce();
  // A removal while the read is waiting neither ends it nor reaches the listener.
  await type('QLBOFF');
  await type('QLB1F09');
  expect(await reading).toBe('1F09');
  // This is the badge just read on demand going away: nobody hears of it, but it clears the mark,
  // so that badge 22 is heard again.
  await type('QLBOFF');
  expect(heard).toEqual([]);
  await type('QLB22');
  await type('QLBOFF');
  expect(heard).toEqual(['22', 'removed']);
});

test('a read ends in time or when it is called off, and the next badge is again for whoever listens', async () => {
  await configure({ dallas_badge_enabled: 'true' });
  const first = DallasBadgeService.readOnce(10);
  // The second call joins the read under way, so the 10 ms of the first count and its own default
  // of 20 seconds doesn't.
  expect(DallasBadgeService.readOnce()).toBe(first);
  expect(await first).toBeNull();

  const dialog = new AbortController();
  // Leaves the time at 20 seconds, so the null below comes from the abort and not from the clock.
  const second = DallasBadgeService.readOnce(undefined, dialog.signal);
  dialog.abort();
  expect(await second).toBeNull();
  // No badge came during either read, so none is marked as read on demand and 22 goes straight to
  // the listener.
  await type('QLB22');
  expect(heard).toEqual(['22']);
});
