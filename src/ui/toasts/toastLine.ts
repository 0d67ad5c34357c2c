import type { ToastType } from './TOAST_TYPES';

export type Toast = {
  readonly id: string;
  readonly type: ToastType;
  readonly title: string;
  readonly message: string;
  /** Milliseconds on the screen; "persistent" stays until it is closed. */
  readonly duration: number | 'persistent';
  readonly survivesLogout?: boolean | undefined;
  readonly onClose?: (() => void) | undefined;
};

/** The toasts on the screen and those that wait for a place there, oldest first. */
export type ToastLine = { readonly shown: readonly Toast[]; readonly waiting: readonly Toast[] };

export const EMPTY_LINE: ToastLine = { shown: [], waiting: [] };
const PLACES = 3;

/** Over the window it would lie on the next sale for so long. */
const LONG_MS = 10_000;
export const isLong = ({ duration }: Toast) => duration === 'persistent' || duration >= LONG_MS;

/**
 * Good news makes room for newer toasts; errors and warnings keep their time, so that they can be read. A text that
 * is there already doesn't wait to be shown again.
 */
export function withToast({ shown, waiting }: ToastLine, toast: Toast): ToastLine {
  if (shown.length < PLACES) return { shown: [...shown, toast], waiting };
  const dispensable = shown.find((toast) => !isLong(toast) && isGoodNews(toast.type));
  if (dispensable) return { shown: [...shown.filter((other) => other !== dispensable), toast], waiting };
  if (
    [...shown, ...waiting].some((other) => other.title === toast.title && other.message === toast.message)
  ) {
    return { shown, waiting };
  }
  // It comes back as soon as there is room again.
  const patient = shown.find(isLong);
  if (!patient) return { shown, waiting: [...waiting, toast] };
  return { shown: [...shown.filter((other) => other !== patient), toast], waiting: [patient, ...waiting] };
}

export function withoutToast({ shown, waiting }: ToastLine, id: string): ToastLine {
  const left = [...shown.filter((toast) => toast.id !== id), ...waiting.filter((toast) => toast.id !== id)];
  return { shown: left.slice(0, PLACES), waiting: left.slice(PLACES) };
}

/** Whoever goes on has read of the success, and its toast may lie on what is pressed next. */
export function afterPress(line: ToastLine): ToastLine {
  const successes = line.shown.filter(
    ({ type, duration }) => type === 'success' && duration !== 'persistent',
  );
  return successes.reduce((left, { id }) => withoutToast(left, id), line);
}

/** What the next operator still has to know. */
export function afterLogout({ shown, waiting }: ToastLine): ToastLine {
  const left = [...shown, ...waiting].filter(
    ({ duration, survivesLogout }) => duration === 'persistent' || survivesLogout,
  );
  return { shown: left.slice(0, PLACES), waiting: left.slice(PLACES) };
}

function isGoodNews(type: ToastType): boolean {
  return type === 'success' || type === 'info';
}
