/*
 * Shows the waiting picture with the translated start-up text; holds no state.
 */
import { useTranslation } from '../i18n/useTranslation';
import { WaitingPicture } from '../ui/brand/WaitingPicture';

export function LoadingScreen() {
  const { t } = useTranslation();
  return <WaitingPicture text={t('app.starting')} />;
}
