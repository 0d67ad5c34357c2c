/*
 * Lists the payment modes for searching and editing and shows, above them, chips for the mode that
 * a one-tap payment uses. The rows come from paymentLists.modes; pressing a row opens
 * ModePaiementDialog through the form callback, except for system modes, which get no press
 * handler. QuickPayment works beside that list: it keeps nothing in the mode records but stores
 * the chosen id under the setting quick_payment_mode_id and marks its chip from there.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useSetting } from '../../data/settings/useSetting';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { Chip } from '../../ui/Chip';
import { Icon } from '../../ui/Icon';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { ModePaiementService } from '../ModePaiementService';
import { ModePaiementDialog } from './ModePaiementDialog';
import { type ListedMode, paymentLists } from './paymentLists';
import { typeName } from './typeName';

/** The ways in which guests can pay. */
export function PaiementsSettings() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Modes that are switched off stay in this list, so that they can be opened and switched on
  // again. Its length also gives a new mode its place: with four modes listed, ordre is 5.
  const modes = useRemembered(paymentLists.modes);
  // When nothing is left here, the page leaves out the whole quick payment card instead of showing
  // one without chips.
  const offered = modes.filter(({ actif, isSystem }) => actif && !isSystem);

  // Runs once when the page appears. The void matters: React takes what an effect returns for its
  // cleanup function, so the call's own result must not get there.
  useEffect(() => void ModePaiementService.ensureOfflineDefaultPaymentModes(), []);

  return (
    <RecordListPage
      title={t('settings.payments.title')}
      subtitle={t('settings.payments.subtitle')}
      records={modes}
      addLabel={t('common.add')}
      search={{
        placeholder: t('settings.payments.searchPlaceholder'),
        texts: ({ libelle, type }) => [libelle, typeName(type, t)],
      }}
      empty={(isSearched) => ({
        icon: 'card-outline',
        title: t(`settings.payments.empty.${isSearched ? 'notFound' : 'noModes'}`),
      })}
      above={offered.length > 0 ? <QuickPayment modes={offered} /> : undefined}
      row={(mode, edit) => (
        <SettingsListRow
          leading={<Icon name={mode.icone} library={mode.library} size={20} color={colors.primary} />}
          title={mode.libelle}
          subtitle={typeName(mode.type, t)}
          value={(mode.type === 'especes_devise' && mode.devise) || undefined}
          badge={mode.isSystem ? t('settings.payments.status.system') : undefined}
          isInactive={!mode.actif}
          inactiveLabel={t('settings.payments.status.disabled')}
          accessibilityLabel={
            mode.isSystem
              ? mode.libelle
              : labelled(t('settings.payments.accessibility.editMode'), mode.libelle)
          }
          onPress={mode.isSystem ? undefined : edit}
        />
      )}
      form={(mode, close) => <ModePaiementDialog mode={mode} ordre={modes.length + 1} onClose={close} />}
    />
  );
}

/** Chooses the mode of the one-tap payment: this register's own affair, whoever manages the catalogue. */
function QuickPayment({ modes }: { modes: readonly ListedMode[] }) {
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  const { change } = useChange();
  // The setting wins over the service's own answer; || and not ?? makes an empty setting count as
  // none. The stored id isn't compared with the chips, so a mode that is no longer offered leaves
  // them all unselected.
  const chosen = useSetting('quick_payment_mode_id') || ModePaiementService.getQuickPaymentMode()?.id;

  // Marks no chip itself: the selection follows the setting, so a write that fails leaves the
  // former chip selected.
  const choose = ({ id, libelle }: ListedMode) =>
    change(() => saveRealmConfig('quick_payment_mode_id', id), {
      failure: t('settings.payments.errors.saveFailed'),
      log: 'Erreur setQuickPaymentMode:',
      onDone: () => showSuccess(t('settings.payments.success.quickPaymentSet', { mode: libelle })),
    });

  return (
    <TitledCard
      title={t('settings.payments.quickPayment.title')}
      description={t('settings.payments.quickPayment.description')}
    >
      <View style={styles.chips}>
        {modes.map((mode) => (
          <Chip
            key={mode.id}
            icon={mode.icone}
            library={mode.library}
            label={mode.libelle}
            accessibilityLabel={t('settings.payments.quickPayment.accessibility', { mode: mode.libelle })}
            selected={mode.id === chosen}
            onPress={() => choose(mode)}
          />
        ))}
      </View>
    </TitledCard>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
