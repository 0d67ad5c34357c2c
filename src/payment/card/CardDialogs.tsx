/*
 * Draws what lies above the payment dialog while a card is charged. It holds no state of its own:
 * everything comes from the shared value `progress.shown`, and the buttons call methods of
 * CardProgress that change this value and so the next drawing. A payment that runs or has failed
 * appears in the status window. A question about a doubtful payment goes into that window while it
 * is there, and gets a dialog of its own otherwise. The request to sign and the cover for payment
 * apps are layers beside it.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { Modal } from '../../ui/Modal';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { TpeStatusModal } from '../dialog/TpeStatusModal';
import type { CardProgress } from './CardProgress';

/** Everything that a card payment shows above the payment dialog. */
export function CardDialogs({ progress }: { progress: CardProgress }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // `signature` and `doubt` are compared with null below, so the text itself decides nothing. In
  // CardProgress a promise waits behind each of them, which closing a dialog alone wouldn't
  // resolve; hence both refuse the backdrop and other requests to close.
  const { status, isCovered, signature, doubt } = useValeurPartagee(progress.shown);
  return (
    <>
      {status ? (
        <TpeStatusModal
          // A window of its own for the error: the second half of a double tap on "cancel" must not close it unread.
          key={status.mode}
          {...status}
          visible
          onCancel={progress.cancel}
          cancelDisabled={!status.cancel || status.isCancelling}
          onClose={progress.hide}
          question={doubt}
          onAnswer={progress.endDoubt}
        />
      ) : null}
      <ConfirmationDialog
        visible={signature !== null}
        title={t('modals.encaissement.signature.title')}
        message={signature ?? ''}
        icon="create-outline"
        iconColor={colors.warning}
        confirmText={t('common.ok')}
        showCancel={false}
        showCloseButton={false}
        closeOnBackdrop={false}
        closeOnRequest={false}
        onConfirm={progress.endSignature}
      />
      <ConfirmationDialog
        visible={doubt !== null && !status}
        title={t('modals.encaissement.doubt.title')}
        message={doubt ?? ''}
        iconColor={colors.warning}
        confirmText={t('modals.encaissement.doubt.yes')}
        cancelText={t('modals.encaissement.doubt.no')}
        showCloseButton={false}
        closeOnBackdrop={false}
        closeOnRequest={false}
        onConfirm={() => progress.endDoubt(true)}
        onCancel={() => progress.endDoubt(false)}
      />
      <Modal visible={isCovered}>
        <View style={styles.cover}>
          <ActivityIndicator size="large" color={colors.onPrimary} />
          <Text variant="h4" color={colors.onPrimary}>
            {t('modals.encaissement.status.paymentInProgress')}
          </Text>
        </View>
      </Modal>
    </>
  );
}

const styles = StyleSheet.create({
  cover: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.lg,
    backgroundColor: '#000000',
  },
});
