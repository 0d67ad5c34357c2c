import type { ReactNode } from 'react';

type Props = {
  children?: ReactNode;
  /** Hears when the progress of a sync covers the children, and when it goes away. */
  onVisibilityChange?: (isVisible: boolean) => void;
};

/** Shows the progress of a catalogue sync above its children. There is no sync yet. */
export function SorvakProgrammationSyncHost({ children }: Props) {
  return children;
}
