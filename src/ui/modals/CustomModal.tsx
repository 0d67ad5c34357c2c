/*
 * Passes its props on to a `Dialog` of width 600, whose close button needs a title as well as
 * `showCloseButton`.
 */
import type { ReactNode } from 'react';
import { Dialog } from '../Dialog';

type Props = {
  visible: boolean;
  onClose: () => void;
  title?: string;
  showCloseButton?: boolean;
  children?: ReactNode;
};

/** A whole screen in a dialog's frame. */
export function CustomModal({ title, showCloseButton = true, ...props }: Props) {
  return <Dialog {...props} title={title} width={600} showCloseButton={Boolean(title) && showCloseButton} />;
}
