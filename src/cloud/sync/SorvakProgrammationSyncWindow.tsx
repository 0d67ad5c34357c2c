/*
 * Draws one dialog with two faces, chosen by whether `sync.outcome` is there yet. Without an
 * outcome it shows the intro note, the bar, the current phase and the detail; with one it shows an
 * icon, a title and a closing text. It keeps no state: what it shows comes from its props, and
 * both ways of closing only call `onClose`. Errors are put into words by `failureText`.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { TextError } from '../../i18n/TextError';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { ProgressBar } from '../../ui/ProgressBar';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { ShownSync } from './SorvakProgrammationSyncScreen';
import { SYNC_FAILURE_TEXTS, syncFailure } from './syncFailure';

type Props = {
  /**
   * Its `phase` becomes part of a text key, so a new phase also needs an entry under
   * `modals.sorvakSync.phases`.
   */
  sync: ShownSync;
  /** How far it is, in words. */
  detail?: string;
  onClose: () => void;
};

/** Shows over a settings page how far the sales are that go to the back office. They go on when it is closed. */
export function SorvakProgrammationSyncWindow({ sync, detail, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { outcome, introNote, phase, percent } = sync;
  // Looks for the member and not for its value: a success with an empty text still counts as done
  // and gets the default detail. Without an outcome this is undefined, but then the branch that
  // reads it isn't drawn.
  const isDone = outcome && 'success' in outcome;

  function failureText(error: unknown): string {
    const failure = syncFailure(error);
    // An error's own message is shown only if it is a `TextError` that `syncFailure` puts under
    // 'other'. A plain `Error` under 'other' gets the general text for that kind, so its raw
    // message stays off the screen.
    return failure === 'other' && error instanceof TextError ? error.message : t(SYNC_FAILURE_TEXTS[failure]);
  }

  return (
    <Dialog
      visible
      width={440}
      title={t('modals.sorvakSync.title')}
      showCloseButton={false}
      onClose={onClose}
      actions={
        <Button
          size="lg"
          title={t('modals.sorvakSync.buttons.close')}
          onPress={onClose}
          style={styles.button}
        />
      }
    >
      {outcome ? (
        <View style={styles.outcome}>
          <Icon
            name={isDone ? 'checkmark-circle-outline' : 'alert-circle-outline'}
            size={48}
            color={isDone ? colors.success : colors.error}
          />
          <Text variant="title">
            {t(isDone ? 'modals.sorvakSync.success.title' : 'modals.sorvakSync.error.titleModal')}
          </Text>
          <Text style={styles.text}>
            {isDone
              ? outcome.success || t('modals.sorvakSync.success.defaultDetail')
              : failureText((outcome as { error: unknown }).error)}
          </Text>
        </View>
      ) : (
        <View style={styles.running}>
          {introNote ? <Text variant="row">{introNote}</Text> : null}
          <Text color={colors.textSecondary}>{t('modals.sorvakSync.progress.intro')}</Text>
          <ProgressBar percent={percent} label={t('modals.sorvakSync.progress.label')} />
          <View style={styles.phase}>
            <ActivityIndicator size="small" color={colors.primary} />
            <Text variant="row">{t(`modals.sorvakSync.phases.${phase}`)}</Text>
          </View>
          {detail ? <Text variant="row">{detail}</Text> : null}
          <Text variant="hint" color={colors.textSecondary}>
            {t('modals.sorvakSync.footer.mayClose')}
          </Text>
        </View>
      )}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  outcome: { alignItems: 'center', gap: spacing.snug },
  running: { gap: spacing.md },
  phase: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  text: { textAlign: 'center' },
  button: { flex: 1 },
});
