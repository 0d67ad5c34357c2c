/*
 * Shows whether the register is paired with the back office and offers the actions that fit that
 * state. sorvakSummary makes the main choice: null leads to the pairing button, a summary to
 * synchronising and perhaps to resending sales. The section starts nothing itself; presses go to
 * the callbacks of the parent, whose flags disable the buttons meanwhile.
 */
import { StyleSheet, View } from 'react-native';
import type { BoSyncTier, PairingSummary } from '../cloud/SorvakCloudService';
import { useTranslation } from '../i18n/useTranslation';
import { LabelWithHint } from '../ui/LabelWithHint';
import { corners } from '../ui/theme/corners';
import { useTheme } from '../ui/theme/useTheme';
import { ButtonRow } from './rows/ButtonRow';
import { ROW } from './rows/ROW';
import { SectionCard } from './SectionCard';

type Props = {
  /** Null on a register that isn't paired. */
  sorvakSummary: PairingSummary | null;
  /**
   * 'none' hides the button that resends sales, even on a paired register.
   */
  sorvakBoTier: BoSyncTier;
  /** It is being paired, or sends its sales. */
  sorvakBusy: boolean;
  /** How the sending went hasn't been read yet. */
  sorvakSyncModalVisible: boolean;
  onOpenPairModal: () => void;
  /**
   * A short press on the sync button; a long press on the same button calls onFullSync.
   */
  onSync: () => void;
  /** Fetches the catalogue anew, also what the register believes to have. */
  onFullSync: () => void;
  /**
   * Can be reached only when paired, with a tier other than 'none', and while neither of the two
   * flags is set.
   */
  onReplayAllSales: () => void;
};

/** Whose register this is in the back office, and what can be exchanged with it. */
export function SorvakCloudSection({ sorvakSummary, sorvakBoTier, sorvakBusy, ...props }: Props) {
  const { sorvakSyncModalVisible, onOpenPairModal, onSync, onFullSync, onReplayAllSales } = props;
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The flags block different buttons: sorvakBusy stops pairing and resending but not
  // synchronising, which only sorvakSyncModalVisible stops. useStatus is called inside this JSX
  // and is a hook, so it must run on each render and can't move into a conditional branch.
  return (
    <SectionCard title={t('settings.system.sections.cloud')}>
      <View style={styles.status}>
        <LabelWithHint
          label={t('settings.system.sections.cloud')}
          hint={useStatus(sorvakSummary)}
          style={styles.texts}
        />
        <View
          style={[styles.dot, { backgroundColor: sorvakSummary ? colors.success : colors.textSecondary }]}
        />
      </View>
      {sorvakSummary ? (
        <ButtonRow
          icon="sync-outline"
          title={t('settings.system.sync.button')}
          description={t('settings.system.sync.instructions')}
          disabled={sorvakSyncModalVisible}
          onPress={onSync}
          onLongPress={onFullSync}
        />
      ) : (
        <ButtonRow
          icon="link-outline"
          title={t('settings.system.pairingCode.button')}
          disabled={sorvakBusy}
          onPress={onOpenPairModal}
        />
      )}
      {sorvakSummary && sorvakBoTier !== 'none' ? (
        <ButtonRow
          icon="cloud-upload-outline"
          title={t('settings.system.resendSales.button')}
          disabled={sorvakBusy || sorvakSyncModalVisible}
          onPress={onReplayAllSales}
        />
      ) : null}
    </SectionCard>
  );
}

/**
 * Picks the most telling text available: the instructions for pairing without a summary, then
 * blName, then the device code, and last a general text saying that it is connected. An empty
 * blName counts as missing and falls through to the code.
 */
function useStatus(summary: PairingSummary | null): string {
  const { t } = useTranslation();
  if (!summary) return t('settings.system.pairingCode.instructions');
  if (summary.blName) return summary.blName;
  const code = summary.deviceCode;
  return code
    ? t('settings.system.pairingCode.label', { code: String(code) })
    : t('settings.system.pairingSuccess.connectedCloud');
}

const styles = StyleSheet.create({
  status: ROW,
  texts: { flex: 1, minWidth: 0 },
  dot: { width: 10, height: 10, borderRadius: corners.round },
});
