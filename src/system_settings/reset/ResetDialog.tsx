/*
 * Guards a deletion with two dialogs: the first explains it and shows a code, the second asks for
 * that code to be typed. Moving on only changes local state; onConfirm is called once DataService
 * accepts the entry. The caller does the work, reports it through running, and takes the dialog
 * away at the end. Closing starts everything over, as step, code and entry live only while this is
 * drawn.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DataService } from '../../data/DataService';
import { useTranslation } from '../../i18n/useTranslation';
import { CodeField } from '../../ui/CodeField';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Step = { readonly title: string; readonly description: string };

type Props = {
  /** What will be deleted; then once more, before the code is typed. */
  steps: readonly [Step, Step];
  tone: 'warning' | 'error';
  /**
   * Label of the last button only; the first step has a general "continue".
   */
  confirm: string;
  /** On the button while it is being done; null before. */
  running: string | null;
  /**
   * Called after a valid code, not after the first step.
   */
  onConfirm: () => void;
  onClose: () => void;
};

/** Asks twice, the second time for a code: nobody deletes everything by two taps. Draw it only while it is open. */
export function ResetDialog({ steps, tone, confirm, running, onConfirm, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The function itself is passed, so React calls it on mount and the code stays the same through
  // later renders.
  const [shown] = useState(DataService.generateResetCode);
  const [isSecond, setIsSecond] = useState(false);
  const [code, setCode] = useState('');
  const [isWrong, setIsWrong] = useState(false);
  const { title, description } = steps[isSecond ? 1 : 0];
  const icon = <Icon name="warning-outline" size={24} color={colors[tone]} />;

  function submit(): void {
    if (DataService.validateResetCode(code)) onConfirm();
    else setIsWrong(true);
  }

  // Doesn't look at running, because work can only start from the second step.
  if (!isSecond) {
    return (
      <Dialog
        visible
        width={450}
        icon={icon}
        title={title}
        onClose={onClose}
        actions={
          <AnswerButtons
            cancel={t('common.cancel')}
            onCancel={onClose}
            variant="danger"
            confirm={t('common.continue')}
            onConfirm={() => setIsSecond(true)}
          />
        }
      >
        <View style={styles.content}>
          <Text>{description}</Text>
          <Text variant="hint" color={colors.textSecondary}>
            {t('settings.system.dialogs.resetData.codeLabel')}
          </Text>
          <Text selectable style={styles.code}>
            {shown}
          </Text>
        </View>
      </Dialog>
    );
  }
  // Its own key makes React mount a new dialog instead of turning the first one into it. While
  // running is set, the backdrop, the close button and onClose are all turned off, so the dialog
  // stays until the work has ended.
  return (
    <Dialog
      key="second"
      visible
      width={450}
      icon={icon}
      title={title}
      closeOnBackdrop={running === null}
      showCloseButton={running === null}
      onClose={running === null ? onClose : undefined}
      actions={
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onClose}
          variant="danger"
          confirm={confirm}
          running={running ?? false}
          onConfirm={submit}
        />
      }
    >
      <View style={styles.content}>
        <Text>{description}</Text>
        <Text variant="hint" color={colors.textSecondary}>
          {t('settings.system.dialogs.resetData.confirmCodeLabel')}
        </Text>
        <CodeField
          label={t('settings.system.dialogs.resetData.confirmCodeLabel')}
          groups={[6]}
          isNumeric
          isWrong={isWrong}
          disabled={running !== null}
          value={code}
          onChange={(text) => {
            // Non-digits go before the cut to six: "12 59 31 4" becomes 1259314, then 125931.
            // Cutting first would leave only 1259.
            setCode(text.replace(/\D/g, '').slice(0, 6));
            // The complaint concerns the entry submitted before, so the first edit removes it.
            setIsWrong(false);
          }}
        />
        {isWrong ? (
          <Text role="alert" color={colors.error}>
            {t('settings.system.dialogs.resetData.invalidCode')}
          </Text>
        ) : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.snug },
  code: {
    fontFamily: 'monospace',
    fontSize: 32,
    lineHeight: 40,
    letterSpacing: 6,
    textAlign: 'center',
  },
});
