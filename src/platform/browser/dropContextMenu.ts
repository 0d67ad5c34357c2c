import { isTextField } from '../keys/isTextField';

/** A long press belongs to the register, not to the browser's menu. Text fields keep theirs, to paste. */
export function dropContextMenu(): void {
  addEventListener('contextmenu', (event) => {
    if (!isTextField(event.target as Element)) event.preventDefault();
  });
}
