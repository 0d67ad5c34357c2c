import type { Foreground } from '../Foreground';

/** Where there is no browser the register counts as always in front. */
const page = globalThis.document as Document | undefined;

export const browserForeground: Foreground = {
  get isActive() {
    return page?.visibilityState !== 'hidden';
  },
  onChange(listener) {
    const tell = () => listener(browserForeground.isActive);
    page?.addEventListener('visibilitychange', tell);
    return () => page?.removeEventListener('visibilitychange', tell);
  },
};
