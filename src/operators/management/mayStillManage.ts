import { i18n } from '../../i18n/i18n';
import type { Messages } from '../../ui/useMessageDialog';
import { AuthService } from '../AuthService';

/**
 * Asked before every change, as the right may have been taken away since the page was opened: nobody gives it back
 * to themselves. Whoever has lost it is told so.
 */
export function mayStillManage({ showError }: Messages): boolean {
  const isAllowed = AuthService.hasPermission('UTILISATEURS_GERER');
  if (!isAllowed) showError(i18n.t('access.refused.message'));
  return isAllowed;
}
