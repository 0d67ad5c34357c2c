/*
 * Shows a card with a single row, whose description carries the version that UpdateService
 * reports. The row gets no onPress, so it is there only to be read.
 */
import { UpdateService } from '../backup/UpdateService';
import { useTranslation } from '../i18n/useTranslation';
import { ButtonRow } from './rows/ButtonRow';
import { SectionCard } from './SectionCard';

/** Says which version runs. */
export function AboutSection() {
  const { t } = useTranslation();
  return (
    <SectionCard title={t('settings.system.sections.about')}>
      <ButtonRow
        icon="information-circle-outline"
        title={t('settings.system.about')}
        description={t('settings.system.version', { version: UpdateService.getCurrentVersion() })}
      />
    </SectionCard>
  );
}
