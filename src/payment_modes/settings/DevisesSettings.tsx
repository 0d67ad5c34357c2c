/*
 * Lists the currencies with their rates, opens a dialog to edit one, and holds the switches for
 * automatic rate updates and for printing a total in euros. The list comes from the store through
 * a remembered query, while the state of the updates is read asynchronously into the page and read
 * again after a change to it. The parts about online rates appear just where the installation
 * names an exchange rate service. Changes run through useChange, which is given the texts for a
 * failure and what to do once they are done.
 */
import { useEffect, useState } from 'react';
import { formatDateTime } from '../../data/dates/dateTexts';
import { DeviseService } from '../../data/money/DeviseService';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useIsOn } from '../../data/settings/useIsOn';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Button } from '../../ui/Button';
import { SwitchRow } from '../../ui/SwitchRow';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Text } from '../../ui/Text';
import { TitledCard } from '../../ui/TitledCard';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { DeviseDialog } from './DeviseDialog';
import { formatTaux } from './formatTaux';
import { type ListedDevise, paymentLists } from './paymentLists';

/**
 * Taken off the service once, so they are called without it as `this`; updateExchangeRates is
 * handed on as a plain function.
 */
const { isAutoSyncEnabled, setAutoSyncEnabled, getLastExchangeRateUpdate, updateExchangeRates } =
  DeviseService;

/** The currencies that guests pay in, and what they are worth. */
export function DevisesSettings() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Stands between a tap on a row and the dialog, so that an edit starts just when the catalogue
  // may be changed.
  const { guardWrite } = useCatalogGuard();
  const { showSuccess } = useToast();
  // Kept apart from the other changes: its isRunning disables the refresh button and sets its
  // label, which flipping a switch on this page shouldn't do.
  const refresh = useChange();
  const { change } = useChange();
  const devises = useRemembered(paymentLists.devises);
  const printsEuros = useIsOn('print_total_ttc_eur_enabled');
  const [search, setSearch] = useState('');
  // The currency whose dialog is open, null while there is none.
  const [edited, setEdited] = useState<ListedDevise | null>(null);
  // Undefined until the first reading is done; the switch shows as off until then.
  const [sync, setSync] = useState<{ readonly isOn: boolean; readonly last: Date | null }>();

  // Both values are awaited before the state is set, so the switch and the date of the last update
  // change together.
  const readSync = async () =>
    setSync({ isOn: await isAutoSyncEnabled(), last: await getLastExchangeRateUpdate() });
  // biome-ignore lint/correctness/useExhaustiveDependencies: as the page opens
  useEffect(() => {
    // Fills in the default currencies just when there are none at all, so existing ones and their
    // rates aren't touched by opening the page.
    if (devises.length === 0) DeviseService.forceInitializeDefaultDevises();
    void readSync();
  }, []);

  /** Not every installation names one. */
  const hasService = Boolean(platform.settings.exchangeRateAddress);

  // Fetches the rates now, whether or not automatic updates are on. The rows aren't refreshed by
  // hand, as they follow the stored currencies.
  const updateRates = () =>
    refresh.change(updateExchangeRates, {
      failure: t('settings.devisesSettings.errors.updateFailed'),
      log: 'Erreur lors de la mise à jour:',
      onDone: () => {
        // The date of the last update has moved, and the page holds its own copy of it.
        void readSync();
        showSuccess(t('settings.devisesSettings.success.ratesUpdated'));
      },
    });

  // Reads the choice back after storing it, because the setter may return without having stored
  // it. If true was asked for and false is read, the error makes the change fail, and the user
  // sees the failure text instead of a success.
  async function storeSync(isOn: boolean): Promise<void> {
    await setAutoSyncEnabled(isOn);
    if ((await isAutoSyncEnabled()) !== isOn) throw new Error('The choice was not stored');
  }

  // The switch shows `sync.isOn` and not the tap itself. It moves once the choice is stored and
  // readSync has run, and stays where it was if storing fails.
  const switchSync = (isOn: boolean) =>
    change(() => storeSync(isOn), {
      failure: t('settings.devisesSettings.errors.syncFailed'),
      log: "Erreur lors de la configuration de l'auto-sync:",
      onDone: () => {
        void readSync();
        // The key is put together from the choice: syncEnabled or syncDisabled.
        showSuccess(t(`settings.devisesSettings.success.sync${isOn ? 'Enabled' : 'Disabled'}`));
      },
    });

  // Needs no reading back into the page, unlike the automatic updates: useIsOn supplies the value
  // of this setting.
  const switchPrinting = (isOn: boolean) =>
    change(() => saveRealmConfig('print_total_ttc_eur_enabled', isOn), {
      failure: t('settings.devisesSettings.errors.printSaveFailed'),
      log: "Erreur lors de la mise à jour de l'option double devise:",
      onDone: () => showSuccess(t(`settings.devisesSettings.success.print${isOn ? 'Enabled' : 'Disabled'}`)),
    });

  // The search looks at name, code and symbol, and inactive currencies stay in the list with a
  // label, so that they can be switched on again. A rate is the worth of one unit in the active
  // currency: with a rate of 2, ten units are worth twenty. The dialog is mounted just while a
  // currency is being edited, so its form starts afresh from the row that was tapped.
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.devisesSettings.title')}
            subtitle={t('settings.devisesSettings.subtitle')}
            showCatalogLock
            rightAction={
              hasService ? (
                <Button
                  size="sm"
                  variant="surface"
                  icon="refresh"
                  title={t(`settings.devisesSettings.refreshBtn.${refresh.isRunning ? 'loading' : 'idle'}`)}
                  disabled={refresh.isRunning}
                  onPress={updateRates}
                />
              ) : undefined
            }
          />
        }
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('settings.devisesSettings.search.placeholder')}
        empty={{
          icon: 'cash-outline',
          title: t(`settings.devisesSettings.empty.${search.trim() ? 'filtered' : 'empty'}`),
        }}
        below={
          <>
            {hasService ? (
              <TitledCard title={t('settings.devisesSettings.autoSync.sectionTitle')}>
                <SwitchRow
                  label={t('settings.devisesSettings.autoSync.label')}
                  description={t('settings.devisesSettings.autoSync.description')}
                  value={sync?.isOn ?? false}
                  onValueChange={switchSync}
                />
                {sync?.last ? (
                  <Text variant="hint" color={colors.textSecondary}>
                    {t('settings.devisesSettings.autoSync.lastUpdate', { date: formatDateTime(sync.last) })}
                  </Text>
                ) : null}
              </TitledCard>
            ) : null}
            <TitledCard title={t('settings.devisesSettings.printing.sectionTitle')}>
              <SwitchRow
                label={t('settings.devisesSettings.printing.label')}
                description={t('settings.devisesSettings.printing.description')}
                value={printsEuros}
                onValueChange={switchPrinting}
              />
            </TitledCard>
          </>
        }
      >
        {devises
          .filter(({ libelle, code, symbole }) => matchesSearch(search, libelle, code, symbole))
          .map((devise) => (
            <SettingsListRow
              key={devise.id}
              title={devise.libelle}
              subtitle={`1 ${devise.code} = ${formatTaux(devise.tauxChange)} ${getDeviseActive().symbole}`}
              value={devise.symbole}
              isInactive={!devise.actif}
              inactiveLabel={t('settings.devisesSettings.card.inactive')}
              accessibilityLabel={labelled(
                t('settings.devisesSettings.card.editAccessibility'),
                devise.libelle,
              )}
              onPress={() => guardWrite(() => setEdited(devise))}
            />
          ))}
      </SettingsListPage>
      {edited ? <DeviseDialog devise={edited} onClose={() => setEdited(null)} /> : null}
    </>
  );
}
