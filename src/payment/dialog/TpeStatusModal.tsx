/*
 * Draws one of three states of a card transaction, chosen by `mode`, and keeps no state of its
 * own: the caller drives it through props and decides when it is hidden. While processing it
 * offers a cancel button, on an error a close button, and on success neither, so the caller has to
 * hide it then. A `question` can appear in whichever state, with a no and a yes that go to
 * `onAnswer`. Texts that the caller leaves out or passes empty are replaced by translated
 * defaults.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  visible: boolean;
  /**
   * Decides the badge, the texts and the buttons. Left out, it counts as processing.
   */
  mode?: 'processing' | 'error' | 'success';
  /** What the terminal is doing; without it the state's usual text. */
  statusMessage?: string;
  /**
   * Shown while processing and on success; on an error the title takes its place. It is formatted
   * with the sign it has, as `isRefund` changes the wording but not the number.
   */
  amount?: number;
  /**
   * This and the other error texts have no effect unless `mode` is `error`. An empty title or
   * message gives the default text, while an empty code or hint leaves its line out.
   */
  errorTitle?: string;
  errorMessage?: string;
  errorCode?: string;
  /** Money goes back to the card. */
  isRefund?: boolean;
  /** What the operator must do about it. */
  errorHint?: string;
  /** Asks to end the transaction; the dialog stays until its caller hides it. */
  onCancel?: () => void;
  /** Only an error can be closed. */
  onClose?: () => void;
  /**
   * Greys out the cancel button without hiding it, for moments when the transaction can't be
   * ended.
   */
  cancelDisabled?: boolean;
  /** What the operator may answer without waiting for the terminal. */
  question?: string | null;
  /**
   * Gets true for yes and false for no. The question stays on screen after an answer until the
   * caller clears `question`.
   */
  onAnswer?: (isYes: boolean) => void;
};

/** Follows a transaction at a card terminal. */
export function TpeStatusModal({
  visible,
  mode = 'processing',
  statusMessage,
  amount = 0,
  isRefund = false,
  errorTitle,
  errorMessage,
  errorCode,
  errorHint,
  onCancel,
  onClose,
  cancelDisabled = false,
  question,
  onAnswer = () => {},
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const isError = mode === 'error';
  // One colour for the badge, its icon or spinner, and the error title. A new mode needs an entry
  // here, or `tone` would be undefined.
  const tone = { processing: colors.primary, error: colors.error, success: colors.success }[mode];
  // Gives the processing text for an error too, which does no harm: the box below reads
  // `errorMessage` in that state and never this value.
  const usualStatus =
    mode === 'success' ? t('tpeStatus.success.defaultStatus') : t('tpeStatus.processing.defaultStatus');
  // The ways out of the dialog are closed on purpose in the props: no close button, no closing on
  // request, and the backdrop works on an error alone. Otherwise a stray touch could hide a
  // transaction that is still running at the terminal.
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      share={0.9}
      showCloseButton={false}
      closeOnBackdrop={isError}
      closeOnRequest={false}
    >
      <View style={styles.content}>
        <View style={[styles.badge, { backgroundColor: tint(tone) }]}>
          {mode === 'processing' ? (
            <ActivityIndicator size={44} color={tone} />
          ) : (
            <Icon name={isError ? 'alert-circle' : 'checkmark-circle'} size={44} color={tone} />
          )}
        </View>
        {isError ? (
          <Text variant="h4" color={tone} style={styles.centred}>
            {errorTitle || t('tpeStatus.error.defaultTitle')}
          </Text>
        ) : (
          <Text style={styles.amount}>{formatMontant(amount, { position: 'prefixe' })}</Text>
        )}
        {mode === 'processing' ? (
          <Text variant="hint" color={colors.textSecondary}>
            {t(`tpeStatus.processing.${isRefund ? 'refundLabel' : 'currencyLabel'}`)}
          </Text>
        ) : null}
        <View role="status" style={[styles.box, { backgroundColor: colors.surfaceVariant }]}>
          <Text style={styles.centred}>
            {isError ? errorMessage || t('tpeStatus.error.defaultMessage') : statusMessage || usualStatus}
          </Text>
          {isError && errorHint ? <Text style={styles.centred}>{errorHint}</Text> : null}
          {isError && errorCode ? (
            <Text variant="hint" color={colors.textSecondary} style={[styles.centred, styles.code]}>
              {`${t('tpeStatus.error.codePrefix')} ${errorCode}`}
            </Text>
          ) : null}
        </View>
        {question ? (
          <>
            <Text style={styles.centred}>{question}</Text>
            <View style={styles.answers}>
              <Button
                size="lg"
                variant="surface"
                title={t('modals.encaissement.doubt.no')}
                onPress={() => onAnswer(false)}
                style={styles.answer}
              />
              <Button
                size="lg"
                title={t('modals.encaissement.doubt.yes')}
                onPress={() => onAnswer(true)}
                style={styles.answer}
              />
            </View>
          </>
        ) : null}
        {mode === 'processing' ? (
          <Button
            size="lg"
            variant="danger"
            icon="close-circle-outline"
            title={t(`tpeStatus.processing.${isRefund ? 'cancelRefundButton' : 'cancelButton'}`)}
            disabled={cancelDisabled}
            onPress={onCancel}
            style={styles.action}
          />
        ) : null}
        {isError ? (
          <Button
            size="lg"
            title={t('tpeStatus.error.closeButton')}
            onPress={onClose}
            style={styles.action}
          />
        ) : null}
      </View>
    </Dialog>
  );
}

/**
 * `answer` has `flex: 1` so that no and yes get equal widths, whatever the length of their
 * translations.
 */
const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing.snug, paddingTop: spacing.lg },
  badge: {
    width: 80,
    height: 80,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  amount: { fontSize: 32, lineHeight: 40, fontWeight: '700' },
  box: { alignSelf: 'stretch', gap: spacing.xs, padding: spacing.md, borderRadius: corners.card },
  centred: { textAlign: 'center' },
  code: { fontFamily: 'monospace' },
  action: { alignSelf: 'stretch' },
  answers: { alignSelf: 'stretch', flexDirection: 'row', gap: spacing.snug },
  answer: { flex: 1 },
});
