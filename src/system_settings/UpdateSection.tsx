/*
 * Shows the running version and a button that looks for a newer one. The check itself runs in the
 * parent, which passes isCheckingUpdate back; while it is true, the title changes to the loading
 * text and the row is shown as running.
 */
import { UpdateService } from '../backup/UpdateService';
import { useTranslation } from '../i18n/useTranslation';
import { ButtonRow } from './rows/ButtonRow';
import { SectionCard } from './SectionCard';

type Props = { isCheckingUpdate: boolean; onCheck: () => void };

/** Says which version runs, and looks for a newer one. */
export function UpdateSection({ isCheckingUpdate, onCheck }: Props) {
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.updates')}>
      <ButtonRow
        icon="cloud-download-outline"
        title={t(
          isCheckingUpdate ? 'settings.system.checkUpdates.loading' : 'settings.system.checkUpdates.title',
        )}
        description={t('settings.system.version', { version: UpdateService.getCurrentVersion() })}
        isRunning={isCheckingUpdate}
        onPress={onCheck}
      />
    </SectionCard>
  );
}
