import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';

/** Stands where the first screen is still to be made. */
export function AddEcranButton({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  return <Button icon="add" title={t('modals.addEcran.titleAdd')} onPress={onPress} />;
}
