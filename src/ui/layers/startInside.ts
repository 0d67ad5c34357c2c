import { hasKeyboard } from './hasKeyboard';
import { mainButton } from './mainButton';

/** Puts the focus of a dialog that has just opened into its first field, else on its main button. */
export function startInside(panel: unknown, actions: unknown): void {
  const dialog = panel as HTMLElement;
  if (dialog.contains(document.activeElement)) return;
  const field = dialog.querySelector<HTMLElement>('input:not([readonly]), textarea:not([readonly])');
  const start = hasKeyboard() && field ? field : mainButton(actions);
  start?.focus({ preventScroll: true });
}
