import { act } from '@testing-library/react';

/** Gives the test's window another size, as turning a tablet or dragging a frame would. */
export function resizeWindow(width: number, height: number): void {
  act(() => {
    Object.assign(window, { innerWidth: width, innerHeight: height });
    window.dispatchEvent(new Event('resize'));
  });
}
