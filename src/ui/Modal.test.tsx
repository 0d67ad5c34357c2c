// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Pressable, Text, TextInput } from 'react-native';
import { afterEach, expect, test } from 'vitest';
import type { Level } from './layers/LEVELS';
import { Modal } from './Modal';

afterEach(cleanup);

/** A layer that a press closes, opened by a button of the same name. */
function Layer({ name, level }: { name: string; level: Level }) {
  // The button and the layer are siblings, so a Layer placed inside another Modal takes its
  // surroundings from that one.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Pressable role="button" aria-label={`open ${name}`} onPress={() => setIsOpen(true)} />
      <Modal visible={isOpen} level={level} onRequestClose={() => setIsOpen(false)}>
        <Text onPress={() => setIsOpen(false)}>{name}</Text>
      </Modal>
    </>
  );
}

/**
 * A sent click moves no focus, so the opener is focused first, as the place to return to. The
 * click also lands beneath an open layer, which lets a test open a lower one afterwards.
 */
function open(name: string) {
  const opener = screen.getByLabelText(`open ${name}`);
  opener.focus();
  fireEvent.click(opener);
}
const goBack = () => fireEvent.keyDown(document.activeElement!, { key: 'Escape' });
/**
 * The names are listed from the lowest level to the highest, so the result doesn't depend on the
 * order of opening. The openers bear their names as labels, not as text, and aren't found.
 */
const onScreen = () => ['dialog', 'confirmation', 'question'].filter((name) => screen.queryByText(name));
/**
 * Inert holds for everything inside an element, so the ancestors are searched too.
 */
const canBeUsed = (element: HTMLElement) => element.closest('[inert]') === null;

test('the back action closes the top layer only, whatever was opened last', () => {
  render(
    <>
      <Layer name="question" level="question" />
      <Layer name="dialog" level="dialog" />
      <Layer name="confirmation" level="confirmation" />
    </>,
  );
  // The highest level is opened first, so that going by the order of opening would put the wrong
  // layer on top.
  open('question');
  open('dialog');
  open('confirmation');
  expect(canBeUsed(screen.getByText('question'))).toBe(true);
  expect(canBeUsed(screen.getByText('confirmation'))).toBe(false);

  goBack();
  expect(onScreen()).toEqual(['dialog', 'confirmation']);
  expect(canBeUsed(screen.getByText('confirmation'))).toBe(true);
  expect(canBeUsed(screen.getByText('dialog'))).toBe(false);

  // A key held down is still one answer.
  fireEvent.keyDown(document.activeElement!, { key: 'Escape', repeat: true });
  // Had the repeated key closed the confirmation, this one would close the dialog too and leave
  // nothing.
  goBack();
  expect(onScreen()).toEqual(['dialog']);
  goBack();
  expect(onScreen()).toEqual([]);
  expect(canBeUsed(screen.getByLabelText('open dialog'))).toBe(true);
});

test('the focus enters the top layer and returns to where it was', () => {
  render(
    <>
      <Layer name="dialog" level="dialog" />
      <Modal visible onRequestClose={() => {}}>
        <TextInput aria-label="amount" autoFocus />
        <Layer name="confirmation" level="confirmation" />
      </Modal>
    </>,
  );
  expect(document.activeElement).toBe(screen.getByLabelText('amount'));
  open('confirmation');
  expect(document.activeElement!.contains(screen.getByText('confirmation'))).toBe(true);
  goBack();
  // Back to the button that opened the layer, not to the field that had the focus at the start.
  expect(document.activeElement).toBe(screen.getByLabelText('open confirmation'));
});

// By itself a dialog ranks below a question. Modal lifts it to the level around it, and among
// equals the later one lies on top; without that it would be inert.
test('what is opened from a question lies above it', () => {
  render(
    <Modal visible level="question">
      <Layer name="dialog" level="dialog" />
    </Modal>,
  );
  open('dialog');
  expect(canBeUsed(screen.getByText('dialog'))).toBe(true);
});

test('nothing takes a tap half a second after it has come where something else was tapped', () => {
  render(<Layer name="dialog" level="dialog" />);
  /** So many milliseconds from now. */
  function tap(element: HTMLElement, later: number, clientX = 100): void {
    // A detail of 1 makes it a pointer's tap; fireEvent.click leaves it at 0, which passes as a
    // key or a program.
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX });
    // An event's own time can't be assigned, so it is defined anew on this one. That spares the
    // test any real waiting.
    Object.defineProperty(click, 'timeStamp', { value: click.timeStamp + later });
    fireEvent(element, click);
  }
  const opener = screen.getByLabelText('open dialog');
  // There is no layout in jsdom and every box measures zero. This one is 200 wide, with the usual
  // tap at 100 in its middle.
  opener.getBoundingClientRect = () => ({ left: 0, right: 200, top: 0, bottom: 50 }) as DOMRect;
  tap(opener, 0);
  tap(screen.getByText('dialog'), 400);
  expect(onScreen()).toEqual(['dialog']);
  tap(screen.getByText('dialog'), 600);
  expect(onScreen()).toEqual([]);
  // Closing a layer is a change as well: what it uncovers takes no tap 400 ms later either.
  tap(opener, 400);
  expect(onScreen()).toEqual([]);
  // A key, or a program, aims by itself.
  fireEvent.click(opener);
  expect(onScreen()).toEqual(['dialog']);

  // No finger trembles that far on a wide button: whoever taps there at once means what has come.
  goBack();
  // The 600 gets past the wait that going back has just started. The tap at 130 is then 30 away
  // from this one and is dropped, while the one at 160 is 60 away and counts, though both come
  // after only 300 ms.
  tap(opener, 600);
  tap(screen.getByText('dialog'), 300, 130);
  expect(onScreen()).toEqual(['dialog']);
  tap(screen.getByText('dialog'), 300, 160);
  expect(onScreen()).toEqual([]);
});
