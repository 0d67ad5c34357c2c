/*
 * Shows the menu of the VAT settings: two entries navigate, and the third replaces all taxes and
 * profiles after a question. The replacement passes the catalogue guard twice, first to open the
 * question and again once it is confirmed. Only then does the change run, with a toast when it is
 * done and a failure text otherwise.
 */
import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { GroupIndexSettings } from '../../ui/settings/GroupIndexSettings';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { forceInitializeAll } from './forceInitializeAll';

type Props = { onNavigateToTaxes: () => void; onNavigateToProfilsTaxe: () => void };

/** Leads to the rates of VAT and to the profiles that choose among them, and can replace both by the Swiss ones. */
export function TVASettings({ onNavigateToTaxes, onNavigateToProfilsTaxe }: Props) {
  const { t } = useTranslation();
  // Wraps the write itself and not just the question, so the guard is asked again if the
  // catalogue's state changed while the question was open.
  const { guardWrite } = useCatalogGuard();
  const { showSuccess } = useToast();
  const { change } = useChange();
  // The question is mounted only while this is true.
  const [asks, setAsks] = useState(false);

  // The id is also part of the translation keys: "init" reads
  // `settings.tvaSettings.menu.init.title` and its description. A new id therefore needs both
  // texts.
  const entry = (id: 'taxes' | 'profils' | 'init', icon: string, onPress: () => void) => ({
    id,
    icon,
    title: t(`settings.tvaSettings.menu.${id}.title`),
    description: t(`settings.tvaSettings.menu.${id}.description`),
    onPress,
  });

  const replace = () =>
    change(forceInitializeAll, {
      // Success is announced from here and not after the call to `change`, so a failed replacement
      // doesn't show it.
      onDone: () => showSuccess(t('settings.tvaSettings.initSuccess')),
      failure: t('settings.tvaSettings.initError'),
      log: "Erreur lors de l'initialisation:",
    });

  return (
    <>
      <GroupIndexSettings
        title={t('settings.tvaSettings.title')}
        subtitle={t('settings.tvaSettings.subtitle')}
        showCatalogLock
        items={[
          entry('taxes', 'calculator-outline', onNavigateToTaxes),
          entry('profils', 'layers-outline', onNavigateToProfilsTaxe),
          entry('init', 'refresh-outline', () => guardWrite(() => setAsks(true))),
        ]}
      />
      {asks ? (
        <ConfirmationDialog
          visible
          title={t('settings.tvaSettings.menu.init.title')}
          message={t('settings.tvaSettings.initQuestion')}
          confirmText={t('settings.tvaSettings.initConfirm')}
          confirmButtonStyle="destructive"
          onConfirm={() => guardWrite(replace)}
          onClose={() => setAsks(false)}
        />
      ) : null}
    </>
  );
}
