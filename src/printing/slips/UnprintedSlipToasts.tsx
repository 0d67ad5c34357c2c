import { useEffect } from 'react';
import { useToast } from '../../ui/toasts/useToast';
import { abandonedPrintText } from '../abandonedPrintText';
import { unprintedSlips } from './unprintedSlips';

/** Warns, until somebody has read it, that the kitchen or the bar didn't get an order. */
export function UnprintedSlipToasts() {
  const { showWarning } = useToast();
  useEffect(
    () =>
      unprintedSlips.on('unprinted', (slip) =>
        showWarning(abandonedPrintText('production', slip), undefined, {
          duration: 'persistent',
          survivesLogout: true,
        }),
      ),
    [showWarning],
  );
  return null;
}
