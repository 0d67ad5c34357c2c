/**
 * Names the kinds of toast and derives their type from the values.
 */
export const TOAST_TYPES = { SUCCESS: 'success', ERROR: 'error', WARNING: 'warning', INFO: 'info' } as const;

export type ToastType = (typeof TOAST_TYPES)[keyof typeof TOAST_TYPES];
