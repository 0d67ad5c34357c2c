/*
 * Joins the stored switches and choices of the register's functions with the ways to change them.
 * Values are read from the store at each render and changes go back through save, so nothing is
 * held here. The mode of the cash drawer is the exception among the changes, as it is checked
 * against the open session first.
 */
import { CashSessionService } from '../cash_session/CashSessionService';
import { peutChangerModeTiroir } from '../data/settings/peutChangerModeTiroir';
import { useIsOn } from '../data/settings/useIsOn';
import { useSetting } from '../data/settings/useSetting';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { useSaveSetting } from './useSaveSetting';

/**
 * A stored value other than 'takeAway' is read as 'dineIn', so the page has one of the two chosen
 * in any case.
 */
type OrderType = 'dineIn' | 'takeAway';
export type CashDrawerMode = 'desactive' | 'facultatif' | 'obligatoire';

/** Which functions the register has, as stored now, and the ways to change that. */
export function useFeaturesSettings() {
  const { t } = useTranslation();
  const { showError } = useToast();
  // The object below calls hooks for its values, so none of them may be put behind a condition:
  // React needs the same order at each render.
  const save = useSaveSetting();
  return {
    tableManagementEnabled: useIsOn('table_management_enabled'),
    takeawayModeEnabled: useIsOn('takeaway_mode_enabled'),
    forceProfileOnTicket: useIsOn('force_profile_on_ticket'),
    defaultOrderType: (useSetting('default_order_type') === 'takeAway' ? 'takeAway' : 'dineIn') as OrderType,
    autoSelectDineInOnTable: useIsOn('auto_select_dine_in_on_table'),
    showActionsOnArticles: useIsOn('show_actions_on_articles'),
    compactModeEnabled: useIsOn('cashier_compact_mode'),
    autoLogoutAfterTicket: useIsOn('auto_logout_after_ticket'),
    autoFinalizeDelay: Number.parseInt(useSetting('auto_finalize_delay'), 10),
    autoFinalizeKeepOpenOnChange: useIsOn('auto_finalize_keep_open_on_change'),
    cashDrawerMode: useSetting('cash_drawer_mode'),

    saveTableManagement: (on: boolean) => save('table_management_enabled', on),
    saveTakeawayMode: (on: boolean) => save('takeaway_mode_enabled', on),
    saveForceProfile: (on: boolean) => save('force_profile_on_ticket', on),
    saveDefaultOrderType: (type: OrderType) => save('default_order_type', type),
    saveAutoSelectDineInOnTable: (on: boolean) => save('auto_select_dine_in_on_table', on),
    saveShowActionsOnArticles: (on: boolean) => save('show_actions_on_articles', on),
    saveCompactMode: (on: boolean) => save('cashier_compact_mode', on),
    saveAutoLogoutAfterTicket: (on: boolean) => save('auto_logout_after_ticket', on),
    // Stored as text and parsed above as a whole number.
    saveAutoFinalizeDelay: (seconds: number) => save('auto_finalize_delay', seconds),
    saveAutoFinalizeKeepOpenOnChange: (on: boolean) => save('auto_finalize_keep_open_on_change', on),

    /** Refused while an open cash session could then no longer be closed. */
    changerCashDrawerMode(mode: CashDrawerMode): void {
      // The session is looked up at the moment of the choice, so one opened after the last render
      // counts, too. While it is open, 'desactive' is refused and the stored mode stays, whereas
      // 'facultatif' goes through.
      if (peutChangerModeTiroir(mode, CashSessionService.getSessionOuverte() !== null)) {
        save('cash_drawer_mode', mode);
      } else showError(t('cashSession.settings.fermerAvantDesactiver'));
    },
  };
}
