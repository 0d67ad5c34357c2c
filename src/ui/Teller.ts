/** Tells the operator how a change ended: the toasts, or the messages of `useMessageDialog`. */
export type Teller = {
  readonly showError: (text: string) => unknown;
  readonly showSuccess: (text: string) => unknown;
};
