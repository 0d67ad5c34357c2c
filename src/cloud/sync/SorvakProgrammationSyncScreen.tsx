import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { TextError } from '../../i18n/TextError';
import type { TextKey } from '../../i18n/TextKey';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Icon } from '../../ui/Icon';
import { ProgressBar } from '../../ui/ProgressBar';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { SyncPhase } from './SyncProgressReport';
import { SYNC_FAILURE_TEXTS, syncFailure } from './syncFailure';

export type ShownSync = {
  /** Why the register interrupts the sale. */
  readonly introNote: string;
  readonly phase: SyncPhase;
  /** From 0 to 100. */
  readonly percent: number;
  /** The rest goes on without the window. */
  readonly mayClose?: boolean;
  /** After a partial success the back office still lacks something that stands here. */
  readonly outcome?: { readonly success: string; readonly isPartly?: boolean } | { readonly error: unknown };
};

type Props = { readonly sync: ShownSync; readonly onClose: () => void };

const STEPS = [
  { title: 'modals.sorvakSync.steps.connection', phases: ['auth'] },
  { title: 'modals.sorvakSync.steps.sending', phases: ['export', 'push'] },
  { title: 'modals.sorvakSync.steps.receiving', phases: ['pull'] },
  { title: 'modals.sorvakSync.steps.updating', phases: ['import', 'finalize', 'sorvak_sales'] },
] as const satisfies readonly { title: TextKey; phases: readonly SyncPhase[] }[];

/** Takes the whole screen while the register and the back office compare their catalogues. */
export function SorvakProgrammationSyncScreen({ sync, onClose }: Props) {
  const { colors } = useTheme();
  return (
    <ScrollView
      style={{ flex: 1, backgroundColor: colors.background }}
      contentContainerStyle={styles.page}
      role="dialog"
      aria-modal
    >
      <View style={styles.column}>
        {sync.outcome ? (
          <SyncOutcome outcome={sync.outcome} onClose={onClose} />
        ) : (
          <Running {...sync} onClose={onClose} />
        )}
      </View>
    </ScrollView>
  );
}

function Running({ introNote, phase, percent, mayClose, onClose }: ShownSync & Pick<Props, 'onClose'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const isAt = ({ phases }: (typeof STEPS)[number]) => (phases as readonly SyncPhase[]).includes(phase);
  const current = mayClose ? STEPS.length : STEPS.findIndex(isAt);
  return (
    <>
      <Text variant="h3" role="heading" style={styles.centred}>
        {t('modals.sorvakSync.screen.title')}
      </Text>
      <Text color={colors.textSecondary} style={styles.centred}>
        {introNote || t('modals.sorvakSync.screen.subtitle')}
      </Text>
      <View style={styles.progress}>
        <Text variant="row">{t('modals.sorvakSync.progress.label')}</Text>
        <Text variant="row">{`${percent} %`}</Text>
      </View>
      <ProgressBar percent={percent} label={t('modals.sorvakSync.progress.label')} />
      <View style={[styles.steps, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        {STEPS.map(({ title }, step) => (
          <View key={title} style={styles.step}>
            <View style={styles.mark}>
              {step === current ? (
                <ActivityIndicator size="small" color={colors.primary} />
              ) : (
                <Icon
                  name={step < current ? 'checkmark-circle' : 'ellipse-outline'}
                  size={24}
                  color={step < current ? colors.success : colors.textTertiary}
                />
              )}
            </View>
            <Text
              variant="row"
              color={step > current ? colors.textSecondary : undefined}
              style={styles.title}
            >
              {t(title)}
            </Text>
            {step <= current ? (
              <Text variant="hint" color={colors.textSecondary}>
                {t(`modals.sorvakSync.stepBadge.${step < current ? 'done' : 'inProgress'}`)}
              </Text>
            ) : null}
          </View>
        ))}
      </View>
      <Text variant="hint" color={colors.textSecondary} style={styles.centred}>
        {t(`modals.sorvakSync.footer.${mayClose ? 'mayClose' : 'doNotLeave'}`)}
      </Text>
      {mayClose ? (
        <Button size="lg" title={t('modals.sorvakSync.buttons.backToCaisse')} onPress={onClose} />
      ) : null}
    </>
  );
}

function SyncOutcome({
  outcome,
  onClose,
}: {
  outcome: NonNullable<ShownSync['outcome']>;
  onClose: () => void;
}) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const isDone = 'success' in outcome;
  const message = isDone
    ? t('modals.sorvakSync.success.detailScreen')
    : t(SYNC_FAILURE_TEXTS[syncFailure(outcome.error)]);
  const isTold = !isDone && outcome.error instanceof TextError && syncFailure(outcome.error) === 'other';
  const doneTitle = isDone && outcome.isPartly ? 'phases.done' : 'success.titleScreen';
  const detail = isDone ? outcome.success : isTold ? (outcome.error as Error).message : '';
  return (
    <>
      <Icon
        name={isDone ? 'checkmark-circle-outline' : 'alert-circle-outline'}
        size={64}
        color={isDone ? colors.success : colors.error}
        style={styles.icon}
      />
      <Text variant="h3" role="heading" style={styles.centred}>
        {t(`modals.sorvakSync.${isDone ? doneTitle : 'error.titleScreen'}`)}
      </Text>
      <Text style={styles.centred}>{message}</Text>
      {detail ? (
        <View style={[styles.steps, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
          <Text color={colors.textSecondary}>{detail}</Text>
        </View>
      ) : null}
      <Button
        size="lg"
        variant={isDone ? 'primary' : 'surface'}
        title={t(`modals.sorvakSync.buttons.${isDone ? 'backToCaisse' : 'close'}`)}
        onPress={onClose}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  column: { width: '100%', maxWidth: 520, gap: spacing.md },
  centred: { textAlign: 'center' },
  icon: { alignSelf: 'center' },
  progress: { flexDirection: 'row', justifyContent: 'space-between', marginTop: spacing.md },
  steps: { padding: spacing.md, gap: spacing.md, borderRadius: corners.panel, borderWidth: 1 },
  step: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  mark: { width: 24, alignItems: 'center' },
  title: { flex: 1 },
});
