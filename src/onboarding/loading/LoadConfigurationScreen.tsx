/*
 * Puts the cards for the three sources into one scrolling column and gives them the same loads
 * object, so that a load started in one card is seen by the others. The code card and the
 * instructions depend on a configurator address, the cloud card on an answer that arrives after
 * mounting; the local card is drawn in either case. Questions, results and the model choice appear
 * through the dialogs of that shared object.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { BackupSyncService } from '../../backup/BackupSyncService';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useKeyboardHeight } from '../../ui/window/useKeyboardHeight';
import { CloudBackupCard } from './CloudBackupCard';
import { ConfigCodeCard } from './ConfigCodeCard';
import { LocalBackupCard } from './LocalBackupCard';
import { useLoads } from './useLoads';

type Props = {
  /** The register holds what was loaded. */
  onNavigateToCashier?: () => void;
  /**
   * Without it, the back arrow is still drawn but a press does nothing.
   */
  onNavigateBack?: () => void;
};

/** Fills the register with a prepared configuration, or with a backup of this one or another. */
export function LoadConfigurationScreen({ onNavigateToCashier, onNavigateBack }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const keyboard = useKeyboardHeight();
  // Called once for the whole screen: a call per card would give each its own running state and
  // let two loads overlap.
  const loads = useLoads(onNavigateToCashier);
  // Starts as false, so the cloud card is added when the answer comes and never has to be taken
  // away again.
  const [offersCloud, setOffersCloud] = useState(false);
  const url = platform.settings.configuratorAddress;

  useEffect(() => {
    void BackupSyncService.mayLoadFromCloud().then(setOffersCloud);
  }, []);

  // Taps are handled while the keyboard is open, so a button works without closing it first. The
  // bottom padding grows with the keyboard: at a height of 300 it is 340, which lets the last card
  // scroll clear of it.
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <View style={[styles.header, { backgroundColor: colors.surface, borderColor: colors.border }]}>
        <IconButton icon="arrow-back" label={t('common.back')} onPress={() => onNavigateBack?.()} />
        <Text variant="h3" role="heading">
          {t('loadConfig.title')}
        </Text>
      </View>
      <ScrollView
        contentContainerStyle={[styles.column, { paddingBottom: 40 + keyboard }]}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
      >
        {url ? <ConfigCodeCard loads={loads} /> : null}
        <LocalBackupCard loads={loads} />
        {offersCloud ? <CloudBackupCard loads={loads} /> : null}
        {url ? (
          <TitledCard title={t('loadConfig.info.title')}>
            <Text selectable>{t('loadConfig.info.steps', { url })}</Text>
          </TitledCard>
        ) : null}
      </ScrollView>
      {loads.loadDialogs}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 64,
    paddingHorizontal: spacing.md,
    borderBottomWidth: 1,
  },
  column: {
    width: '100%',
    maxWidth: 720,
    marginHorizontal: 'auto',
    gap: spacing.md,
    padding: spacing.md,
  },
});
