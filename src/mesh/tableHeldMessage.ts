import { i18n } from '../i18n/i18n';
import type { Message } from '../ui/useMessageDialog';

/** Says that another register has the table. */
export const tableHeldMessage = (title: string, message: string): Message => ({
  title,
  message,
  icon: 'lock-closed',
  iconColor: '#FF3B30',
  confirmText: i18n.t('common.ok'),
  showCancel: false,
});
