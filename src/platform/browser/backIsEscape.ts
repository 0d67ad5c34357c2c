const INSIDE = 'inside';

/**
 * The browser's back does what Escape does, and never leaves the register. The entry that it goes back from is made
 * when somebody first uses the page: browsers pass over those that a page makes on its own.
 */
export function backIsEscape(): void {
  const enter = () => {
    if (history.state !== INSIDE) history.pushState(INSIDE, '');
  };
  addEventListener('click', enter, true);
  addEventListener('keydown', enter, true);
  addEventListener('popstate', () => {
    if (history.state === INSIDE) return;
    history.forward();
    const key = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
    (document.activeElement ?? document.body).dispatchEvent(key);
  });
}
