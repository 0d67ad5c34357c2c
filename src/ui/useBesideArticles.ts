import { useSetting } from '../data/settings/useSetting';
import type { DialogProps } from './Dialog';
import { useWindow } from './useWindow';

/** Where a notice lies over the ticket: the articles of the next sale stay free. */
export function useBesideArticles(): Pick<DialogProps, 'atTop' | 'side' | 'share'> {
  const { isWide } = useWindow();
  const isLeft = useSetting('ticket_position') === 'left';
  return isWide ? { atTop: true, side: isLeft ? 'left' : 'right', share: 0.4 } : { atTop: true, share: 0.9 };
}
