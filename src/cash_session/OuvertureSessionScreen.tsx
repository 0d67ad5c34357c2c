import { useTranslation } from '../i18n/useTranslation';
import { NotYet } from '../ui/NotYet';

/** Will ask for the drawer's opening amount, where nothing may be sold without one. */
export function OuvertureSessionScreen() {
  const { t } = useTranslation();
  return <NotYet icon="wallet-outline" text={t('notYet.cashSession')} />;
}
