import { createContext } from 'react';

export type ToastOptions = {
  /** Milliseconds; "persistent" keeps the toast until it is closed. */
  readonly duration?: number | 'persistent';
  /** Concerns whoever works here next too. */
  readonly survivesLogout?: boolean;
  /** Somebody has read it and taken it away. */
  readonly onClose?: () => void;
};

/** Shows one more toast and returns its id; without a title, the kind's own title stands over the message. */
export type ShowToast = (message: string, title?: string, options?: ToastOptions) => string;

export type Edges = {
  readonly top: number;
  readonly right: number;
  /** What matters is at the top: toasts stand at the lower edge, unless a dialog is open. */
  readonly prefersBottom?: boolean;
  /** Buttons that a page has there all the same. */
  readonly bottom?: number;
};

export type Toasts = {
  readonly showSuccess: ShowToast;
  readonly showError: ShowToast;
  readonly showWarning: ShowToast;
  readonly showInfo: ShowToast;
  readonly removeToast: (id: string) => void;
  readonly clearAllToasts: () => void;
  /** Takes away what only concerned the operator who leaves. */
  readonly clearForNextOperator: () => void;
  /**
   * So much of the window's edges stays free of toasts, for what must be in reach there; of several wishes the
   * greatest holds. The returned function ends it.
   */
  readonly keepClear: (edges: Edges) => () => void;
  /** Toasts that stay long are drawn in here, until the returned function is called. */
  readonly lendRoom: (element: HTMLElement) => () => void;
};

export const ToastContext = createContext<Toasts | null>(null);
