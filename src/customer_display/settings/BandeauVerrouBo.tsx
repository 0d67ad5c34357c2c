import { useTranslation } from '../../i18n/useTranslation';
import { Notice } from '../../ui/Notice';

/** Says that the back office decides this; with `explains` also what may still be changed here. */
export function BandeauVerrouBo({ explains = false }: { explains?: boolean }) {
  const { t } = useTranslation();
  const title = t('settings.afficheurSettings.boLock.bannerTitle');
  return (
    <Notice text={explains ? `${title}. ${t('settings.afficheurSettings.boLock.bannerSubtitle')}` : title} />
  );
}
