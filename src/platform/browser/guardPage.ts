/** The register itself loads the page anew, and asks nobody. */
let isRestarting = false;

export function restart(): void {
  isRestarting = true;
  globalThis.location?.reload();
}

/**
 * While this answers true the keys that reload the page do nothing, and the browser asks before the page is left.
 * Returns the function that ends it.
 */
export function guardPage(isBusy: () => boolean): () => void {
  const ask = (event: Event) => {
    if (!isRestarting && isBusy()) event.preventDefault();
  };
  const blockReload = (event: KeyboardEvent) => {
    const isReload = event.key === 'F5' || ((event.ctrlKey || event.metaKey) && /^r$/i.test(event.key));
    if (isReload) ask(event);
  };
  const page = globalThis.window as Window | undefined;
  page?.addEventListener('beforeunload', ask);
  page?.addEventListener('keydown', blockReload, true);
  return () => {
    page?.removeEventListener('beforeunload', ask);
    page?.removeEventListener('keydown', blockReload, true);
  };
}
