import { fireEvent } from '@testing-library/react';
import { findButton } from './findButton';

/** Drags a table of the floor plan so far to the right. */
export function dragTable(table: string, x: number): void {
  const button = findButton(table);
  const at = (clientX: number) => ({ clientX, clientY: 0, isPrimary: true, pointerId: 1, button: 0 });
  fireEvent.pointerDown(button, at(0));
  fireEvent.pointerMove(button, at(x / 2));
  fireEvent.pointerMove(button, at(x));
  fireEvent.pointerUp(button, at(x));
  fireEvent.click(button, { detail: 1 });
}
