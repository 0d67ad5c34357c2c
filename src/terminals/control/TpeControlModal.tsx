/*
 * Draws the dialog from which a payment terminal is watched and steered. The hook holds the state
 * and does the work; here it is only decided what is shown and what may be pressed. The reading
 * picks the chip, the details and the buttons on offer, while `busy` locks them. A button hands
 * its name to `run`, and the outcome comes back from the hook as a new reading, a receipt or a
 * list of brands.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { terminalModelOf } from '../TERMINAL_MODELS';
import type { TerminalChipState } from '../TerminalChipState';
import { TerminalDetails } from './TerminalDetails';
import { TerminalPanel } from './TerminalPanel';
import { type ControlAction, useTerminalControl } from './useTerminalControl';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** As the setting `tpe_model` names it. */
  tpeModel?: string;
  /** Hears the state whenever the dialog has read it. */
  onStatusChange?: (state: TerminalChipState | null) => void;
};

/**
 * By state, which also ends the translation key of the chip's text. A new state needs an entry
 * here and a text there.
 */
const CHIPS = {
  pret: { color: '#2ecc71', icon: 'checkmark-circle' },
  connecte: { color: '#27ae60', icon: 'link' },
  deconnecte: { color: '#e74c3c', icon: 'close-circle' },
  inconnu: { color: '#f39c12', icon: 'help-circle' },
} as const;

/** Shows how the payment terminal stands, and steers it. */
export function TpeControlModal({ visible, onClose, tpeModel = 'worldline_tim', onStatusChange }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { reading, busy, mayHang, liveText, receipt, brands, run } = useTerminalControl({
    visible,
    tpeModel,
    onStatusChange,
  });
  // No reading yet counts as 'inconnu' and gets a chip. A reading whose state is null stays null:
  // then there is neither a chip nor a button to activate.
  const state = reading ? reading.state : 'inconnu';
  // A terminal that is connected but not ready counts as on too: it can be closed and switched
  // off.
  const isOn = state === 'pret' || state === 'connecte';
  const chip = state && CHIPS[state];

  // The name gives both the label and the action, so the two can't drift apart. Unless told
  // otherwise a button is locked while anything runs; `deactivate` and `balance` pass rules of
  // their own.
  const action = (name: ControlAction, icon: string, { isMain = false, enabled = !busy } = {}) => (
    <Button
      variant={isMain ? 'primary' : 'surface'}
      icon={icon}
      title={t(`modals.tpeControl.buttons.${name}`)}
      disabled={!enabled}
      onPress={() => run(name)}
      style={styles.action}
    />
  );

  // The buttons at the end follow the state. Switching off is offered when the terminal is on, and
  // also when it is disconnected but in use, as otherwise an attempt that hangs could not be
  // ended. It stays locked while an action runs, except when `mayHang` says that a closing has
  // outlasted its usual time. Otherwise the same place offers to activate. A closing needs a
  // terminal that is on and nothing running; reprint and brands also need a model that
  // `tellsMore`.
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      closeLabel={t('modals.tpeControl.close')}
      icon={<Icon name="hardware-chip" size={24} color={colors.primary} />}
      title={t('modals.tpeControl.title')}
      width={460}
      share={0.94}
      actions={
        <View style={styles.footer}>
          <Text role="status" variant="hint" color={colors.textSecondary} style={styles.hint}>
            {t(`modals.tpeControl.footer.${busy ? 'busy' : 'ready'}`)}
          </Text>
          <Button
            variant="surface"
            icon="refresh"
            title={t('modals.tpeControl.buttons.refresh')}
            disabled={busy !== null}
            onPress={() => run('refresh')}
          />
        </View>
      }
    >
      <View style={styles.content}>
        <Text variant="hint" color={colors.textSecondary}>
          {t('modals.tpeControl.subtitle')}
        </Text>
        <View style={styles.row}>
          <Text variant="row" style={styles.model}>
            {tpeModel}
          </Text>
          {busy ? <ActivityIndicator color={colors.primary} /> : null}
          {chip ? (
            <View style={[styles.chip, { backgroundColor: tint(chip.color) }]}>
              <Icon name={chip.icon} size={18} color={chip.color} />
              <Text variant="hint">{t(`modals.tpeControl.status.${state}`)}</Text>
            </View>
          ) : null}
        </View>
        <TerminalPanel>
          <TerminalDetails reading={reading} />
        </TerminalPanel>
        <TerminalPanel title={t('modals.tpeControl.terminalScreen.title')}>
          <Text role="status" numberOfLines={3}>
            {liveText || t('modals.tpeControl.terminalScreen.waiting')}
          </Text>
        </TerminalPanel>
        {receipt ? (
          <TerminalPanel title={t('modals.tpeControl.reprintResult.title')}>
            <Text variant="hint" style={styles.receipt}>
              {receipt}
            </Text>
          </TerminalPanel>
        ) : null}
        {brands ? (
          <TerminalPanel title={t('modals.tpeControl.cardCircuitsResult.title')}>
            <Text>{brands}</Text>
          </TerminalPanel>
        ) : null}
        <View style={styles.actions}>
          {isOn || reading?.isInUse
            ? action('deactivate', 'power-outline', { enabled: !busy || mayHang })
            : state && action('activate', 'power', { isMain: true })}
          {action('balance', 'document-text-outline', { enabled: isOn && !busy })}
          {isOn && terminalModelOf(tpeModel).tellsMore ? (
            <>
              {action('reprint', 'receipt-outline')}
              {action('cardCircuits', 'card-outline')}
            </>
          ) : null}
        </View>
      </View>
    </Dialog>
  );
}

/**
 * A basis of 45% that may grow puts two buttons in a row, as a third would need 135%; one left
 * over fills its row. The fixed-width font keeps the columns of a receipt aligned.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.snug },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  model: { flex: 1 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.xs,
    borderRadius: corners.round,
  },
  receipt: { fontFamily: 'monospace' },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  action: { flexGrow: 1, flexBasis: '45%', minWidth: 'auto', paddingHorizontal: spacing.sm },
  footer: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  hint: { flex: 1 },
});
