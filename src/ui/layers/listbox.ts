import type { KeyboardEvent } from 'react';

/** Spread on the view around options, it makes a list whose options the arrow keys walk through. */
export const listbox: object = {
  role: 'listbox',
  onKeyDown(event: KeyboardEvent<HTMLElement>): void {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const options = [...event.currentTarget.querySelectorAll<HTMLElement>('[role=option]')];
    const at = options.indexOf(document.activeElement as HTMLElement);
    options[(at + step + options.length) % options.length]?.focus();
  },
};
