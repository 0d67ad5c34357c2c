/*
 * Gives the nearest provider's toast functions, and throws where there is none.
 */
import { useContext } from 'react';
import { ToastContext, type Toasts } from './ToastContext';

export function useToast(): Toasts {
  const toasts = useContext(ToastContext);
  if (!toasts) throw new Error('useToast must be used within a ToastProvider');
  return toasts;
}
