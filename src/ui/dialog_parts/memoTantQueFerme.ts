import { type ComponentType, memo } from 'react';

/** Spares a closed dialog the drawings of the screen that holds it; an open one follows each of them. */
export function memoTantQueFerme<P extends { readonly visible?: boolean | undefined }>(
  dialog: ComponentType<P>,
) {
  return memo(dialog, (before, after) => !before.visible && !after.visible);
}
