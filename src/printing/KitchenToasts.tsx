import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { onKitchenNotice } from './kitchenNotices';

const ROUTINE = { duration: 10_000, survivesLogout: true } as const;

/** Says what somebody has to go and tell the kitchen. */
export function KitchenToasts() {
  const { t } = useTranslation();
  const { showWarning } = useToast();

  useEffect(
    () =>
      onKitchenNotice(({ why, what, order, isRoutine }) => {
        const text = t(`printing.kitchen.${why}`, { plats: what.join(', ') });
        // First, as the end isn't read where there is little room.
        showWarning(`${order} · ${text}`, undefined, isRoutine ? ROUTINE : UNTIL_READ);
      }),
    [t, showWarning],
  );
  return null;
}
