import { errorText } from '../data/errorText';
import { saveRealmConfig } from '../data/saveRealmConfig';
import { useTranslation } from '../i18n/useTranslation';
import { useChange } from '../ui/useChange';

/** Stores one setting at once. When that fails it says so, and the control shows what still holds. */
export function useSaveSetting(): (...setting: Parameters<typeof saveRealmConfig>) => void {
  const { t } = useTranslation();
  const { change } = useChange();
  return (cle, valeur) =>
    void change(() => saveRealmConfig(cle, valeur), {
      failure: (error) => t('settings.system.backupConfig.saveError', { message: errorText(error) }),
      log: `Erreur lors de la sauvegarde de ${cle}:`,
    });
}
