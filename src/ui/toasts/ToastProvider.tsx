/*
 * Keeps a line of toasts in state and gives the components below it the functions that change it.
 * A new toast goes through withToast into the line, ToastStack draws the line through a portal
 * into an element of its own, and closing a card leads back to removeToast. Changes are handed to
 * setLine as functions of the current line, so that several calls in one event build on each
 * other. The edges to keep clear and the lent room are kept beside the line and reach the stack
 * with it.
 */
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from '../../i18n/useTranslation';
import { pageElement } from '../layers/pageElement';
import { TOAST_TYPES, type ToastType } from './TOAST_TYPES';
import { type Edges, type ShowToast, ToastContext, type Toasts } from './ToastContext';
import { ToastStack } from './ToastStack';
import { afterLogout, afterPress, EMPTY_LINE, withoutToast, withToast } from './toastLine';

/**
 * The titles are translation keys, looked up when a toast is raised: one already on the screen
 * keeps its language.
 */
const KINDS = {
  success: { title: 'common.success', duration: 4000 },
  error: { title: 'common.error', duration: 6000 },
  warning: { title: 'common.warning', duration: 5000 },
  info: { title: 'common.info', duration: 4000 },
} as const;

export function ToastProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [line, setLine] = useState(EMPTY_LINE);
  const [wishes, setWishes] = useState<readonly Edges[]>([]);
  const [room, setRoom] = useState<HTMLElement | null>(null);
  const [layer, setLayer] = useState<HTMLElement>();
  // A ref, since counting needs no render. The numbers only grow, and ToastStack sorts by them.
  const count = useRef(0);

  useLayoutEffect(() => {
    const element = pageElement('toast');
    setLayer(element);
    return () => element.remove();
  }, []);

  useEffect(() => {
    const press = () => setLine(afterPress);
    // Listening in the capture phase runs before the pressed control's own handler, so a success
    // raised by that handler isn't taken away by the same press.
    window.addEventListener('click', press, true);
    return () => window.removeEventListener('click', press, true);
  }, []);

  // The functions stay the same until the language function changes. ToastRoom has lendRoom among
  // its effect's dependencies and would otherwise lend its room again with every toast.
  const toasts = useMemo<Toasts>(() => {
    const show =
      (type: ToastType): ShowToast =>
      (message, title = '', options = {}) => {
        count.current += 1;
        const id = `toast-${count.current}`;
        // A duration of 0 counts as none given and falls back to the kind's own.
        const duration = options.duration || KINDS[type].duration;
        const { survivesLogout, onClose } = options;
        const said = { title: title || t(KINDS[type].title), message };
        const toast = { id, type, ...said, duration, survivesLogout, onClose };
        setLine((current) => withToast(current, toast));
        return id;
      };
    return {
      showSuccess: show(TOAST_TYPES.SUCCESS),
      showError: show(TOAST_TYPES.ERROR),
      showWarning: show(TOAST_TYPES.WARNING),
      showInfo: show(TOAST_TYPES.INFO),
      removeToast: (id) => setLine((current) => withoutToast(current, id)),
      clearAllToasts: () => setLine(EMPTY_LINE),
      clearForNextOperator: () => setLine(afterLogout),
      keepClear(edges) {
        setWishes((others) => [...others, edges]);
        // Compared by identity, so a caller ends its own wish and not an equal one from elsewhere.
        return () => setWishes((others) => others.filter((other) => other !== edges));
      },
      lendRoom(element) {
        setRoom(element);
        // If another element has been lent since, ending the older loan leaves the newer one in
        // place.
        return () => setRoom((latest) => (latest === element ? null : latest));
      },
    };
  }, [t]);

  // Each edge is taken by itself: wishes of top 68, right 0 and top 40, right 96 give 68 and 96.
  // The leading 0 is the result without wishes, where Math.max alone would give -Infinity.
  const clear = useMemo(
    () => ({
      top: Math.max(0, ...wishes.map(({ top }) => top)),
      right: Math.max(0, ...wishes.map(({ right }) => right)),
      bottom: Math.max(0, ...wishes.map(({ bottom = 0 }) => bottom)),
      prefersBottom: wishes.some(({ prefersBottom }) => prefersBottom),
    }),
    [wishes],
  );
  return (
    <ToastContext value={toasts}>
      {children}
      {layer &&
        createPortal(<ToastStack {...line} clear={clear} room={room} onClose={toasts.removeToast} />, layer)}
    </ToastContext>
  );
}
