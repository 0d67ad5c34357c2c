import { mainButton } from './mainButton';

/** An on-screen keyboard must only come up when somebody touches a field; who has a mouse has a real one. */
const hasKeyboard = () => globalThis.matchMedia?.('(any-pointer: fine)').matches ?? false;

/** Puts the focus of a dialog that has just opened into its first field, else on its main button. */
export function startInside(panel: unknown, actions: unknown): void {
  const dialog = panel as HTMLElement;
  if (dialog.contains(document.activeElement)) return;
  const field = dialog.querySelector<HTMLElement>('input:not([readonly]), textarea:not([readonly])');
  const start = hasKeyboard() && field ? field : mainButton(actions);
  start?.focus({ preventScroll: true });
}
