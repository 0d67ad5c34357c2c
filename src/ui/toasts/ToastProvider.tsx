import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { pageElement } from '../layers/pageElement';
import { TOAST_TYPES, type ToastType } from './TOAST_TYPES';
import { ToastCard } from './ToastCard';
import { type Edges, type ShowToast, ToastContext, type Toasts } from './ToastContext';
import { EMPTY_LINE, withoutToast, withToast } from './toastLine';

const KINDS = {
  success: { title: 'common.success', duration: 4000 },
  error: { title: 'common.error', duration: 6000 },
  warning: { title: 'common.warning', duration: 5000 },
  info: { title: 'common.info', duration: 4000 },
} as const;

const WHOLE_WINDOW: Edges = { top: 0, right: 0 };

export function ToastProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [line, setLine] = useState(EMPTY_LINE);
  const [clear, setClear] = useState(WHOLE_WINDOW);
  const [layer, setLayer] = useState<HTMLElement>();
  const count = useRef(0);

  useLayoutEffect(() => {
    const element = pageElement('toast');
    setLayer(element);
    return () => element.remove();
  }, []);

  const toasts = useMemo<Toasts>(() => {
    const show =
      (type: ToastType): ShowToast =>
      (message, title = '', options = {}) => {
        count.current += 1;
        const id = `toast-${count.current}`;
        const duration = options.duration || KINDS[type].duration;
        const toast = { id, type, title: title || t(KINDS[type].title), message, duration };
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
      keepClear(edges) {
        setClear(edges);
        return () => setClear(WHOLE_WINDOW);
      },
    };
  }, [t]);

  return (
    <ToastContext value={toasts}>
      {children}
      {layer &&
        createPortal(
          <View style={[styles.stack, { top: Math.max(30, clear.top + 10), right: clear.right + 10 }]}>
            {line.shown.map((toast) => (
              <ToastCard key={toast.id} toast={toast} onClose={toasts.removeToast} />
            ))}
          </View>,
          layer,
        )}
    </ToastContext>
  );
}

const styles = StyleSheet.create({
  stack: {
    position: 'absolute',
    left: 10,
    alignItems: 'flex-end',
    gap: 8,
    pointerEvents: 'box-none',
  },
});
