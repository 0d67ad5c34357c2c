import { useTranslation } from '../i18n/useTranslation';
import { GroupIndexSettings } from '../ui/settings/GroupIndexSettings';

/** Leads to the machines around the register. */
export function PeripheriquesSettings({ onNavigateToTpe }: { onNavigateToTpe: () => void }) {
  const { t } = useTranslation();
  return (
    <GroupIndexSettings
      title={t('settings.peripheriques.title')}
      subtitle={t('settings.peripheriques.subtitle')}
      notice={t('app.notYet.printers')}
      items={[
        {
          id: 'tpe',
          icon: 'card-outline',
          title: t('settings.peripheriques.tpe.title'),
          description: t('settings.peripheriques.tpe.description'),
          onPress: onNavigateToTpe,
        },
      ]}
    />
  );
}
