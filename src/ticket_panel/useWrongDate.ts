/*
 * Builds the function that opens the wrong-date warning. At each call it runs the date check again
 * to learn when the last ticket was sold, and shows that beside the present time. An operator with
 * the permission to change the configuration also gets a button that confirms the date; its
 * outcome is told in a toast.
 */
import { formatDate, formatDateTime } from '../data/dates/dateTexts';
import { errorText } from '../data/errorText';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { DeviceDateError } from '../tickets/DeviceDateError';
import { TicketService } from '../tickets/TicketService';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import type { Message } from '../ui/useMessageDialog';

function lastTicketDate(): Date | null {
  try {
    // The last ticket's date travels on the error this throws. Null therefore means that the check
    // passed or failed for another reason, and the dialog then offers neither the dates nor the
    // confirmation.
    TicketService.requireRightDate();
    return null;
  } catch (error) {
    return error instanceof DeviceDateError ? error.lastTicketDate : null;
  }
}

/** Says that nothing can be sold at this date. Whoever sets up the register may say that it is the right one. */
export function useWrongDate(showMessage: (message: Message) => void): () => void {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, showInfo } = useToast();

  async function confirm(): Promise<void> {
    try {
      await TicketService.confirmDate();
      showInfo(t('ticket.dialogs.wrongDate.confirmed'));
    } catch (error) {
      showError(errorText(error));
    }
  }

  return () => {
    // Read once per opening, so the message and the confirm button name the same moment.
    const now = new Date();
    const last = lastTicketDate();
    const understood = t('ticket.dialogs.wrongDate.confirm');
    const dates =
      last && t('ticket.dialogs.wrongDate.dates', { now: formatDateTime(now), last: formatDateTime(last) });
    showMessage({
      title: t('ticket.dialogs.wrongDate.title'),
      message: [t('ticket.dialogs.wrongDate.message'), dates].filter(Boolean).join('\n\n'),
      icon: 'warning-outline',
      iconColor: colors.error,
      ...(last && AuthService.hasPermission('CONFIGURATION_MODIFIER')
        ? {
            confirmText: t('ticket.dialogs.wrongDate.isRight', { date: formatDate(now) }),
            confirmButtonStyle: 'secondary',
            onConfirm: confirm,
            cancelText: understood,
          }
        : { confirmText: understood, showCancel: false }),
    });
  };
}
