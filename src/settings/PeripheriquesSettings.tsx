/*
 * Builds an index page of devices from a fixed list and hands each entry's press to the matching
 * callback of its props. The list is filtered by platform first and given its translated texts
 * afterwards.
 */
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { GroupIndexSettings } from '../ui/settings/GroupIndexSettings';

type Props = {
  onNavigateToImprimantes: () => void;
  onNavigateToAfficheur: () => void;
  onNavigateToTpe: () => void;
  onNavigateToBadgeDallas: () => void;
};

/** Leads to the machines around the register. */
export function PeripheriquesSettings(to: Props) {
  const { t } = useTranslation();
  // The text is the part of the translation key that differs from the id for the printers; "as
  // const" keeps it a literal, so the composed keys can be checked against the known ones.
  const entries = [
    { id: 'imprimantes', text: 'printers', icon: 'print-outline', onPress: to.onNavigateToImprimantes },
    { id: 'afficheur', text: 'afficheur', icon: 'tv-outline', onPress: to.onNavigateToAfficheur },
    { id: 'tpe', text: 'tpe', icon: 'card-outline', onPress: to.onNavigateToTpe },
    {
      id: 'badgeDallas',
      text: 'badgeDallas',
      icon: 'finger-print-outline',
      onPress: to.onNavigateToBadgeDallas,
    },
  ] as const;
  // Neither can be plugged into an iPad.
  const isThere = (id: string) => platform.os !== 'ios' || (id !== 'afficheur' && id !== 'badgeDallas');
  // On iOS two entries are left, imprimantes and tpe. The text is taken out before the rest of the
  // entry is passed on.
  return (
    <GroupIndexSettings
      title={t('settings.peripheriques.title')}
      subtitle={t('settings.peripheriques.subtitle')}
      items={entries
        .filter(({ id }) => isThere(id))
        .map(({ text, ...entry }) => ({
          ...entry,
          title: t(`settings.peripheriques.${text}.title`),
          description: t(`settings.peripheriques.${text}.description`),
        }))}
    />
  );
}
