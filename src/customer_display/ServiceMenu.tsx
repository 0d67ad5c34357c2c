/*
 * Draws the dialog that shows a display's code and link status, offers an update check, and
 * unpairs the display on a second press. Status and link come in with the snapshot from the
 * caller, so the dialog changes as its props do. Unpairing stops the receiver, clears the pairing
 * and then calls onUnpaired; when clearing fails, the receiver starts again and the caller isn't
 * told.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useUpdateCheck } from '../backup/useUpdateCheck';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { errorText } from '../data/errorText';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { Dialog } from '../ui/Dialog';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useMessageDialog } from '../ui/useMessageDialog';
import { useOneAtATime } from '../ui/useOneAtATime';
import { CustomerDisplayReceiverService } from './CustomerDisplayReceiverService';
import type { CustomerDisplayReceiverState } from './link/CustomerDisplayReceiverState';

type Props = {
  snapshot: CustomerDisplayReceiverState;
  deviceCode: string | null;
  onClose: () => void;
  onUnpaired: () => void;
};

/** For whoever services the display: which one it is, whether it has its register, and the way out. */
export function ServiceMenu({ snapshot: { status, link }, deviceCode, onClose, onUnpaired }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { showError } = useToast();
  // The first press only sets this, which changes the button's look and title; the next one runs
  // unpair. It stays set while the dialog is mounted, so after a failed attempt a single press
  // tries again.
  const [isArmed, setIsArmed] = useState(false);
  const { run, isRunning } = useOneAtATime();
  const { showMessage, messageDialog } = useMessageDialog();
  const update = useUpdateCheck({ showMessage });

  const unpair = () =>
    run(async () => {
      // Stops first, so that the receiver no longer works with a pairing that is about to go. The
      // catch below has to undo this.
      CustomerDisplayReceiverService.stop();
      try {
        await SorvakCloudService.clearPairing();
      } catch (error) {
        showError(errorText(error));
        // Takes up again what stop() ended, because onUnpaired isn't reached and the display stays
        // in service. Not awaited, so the error is shown and the action ends without waiting for
        // the start.
        void CustomerDisplayReceiverService.start();
        return;
      }
      onUnpaired();
    });

  // Builds the three texts on each render and picks one by status. Without a link or a caisseName
  // the connected text gets an empty name.
  const state = {
    connecte: t('customerDisplay.statusConnecte', { nom: link?.caisseName ?? '' }),
    attente: t('customerDisplay.statusAttente'),
    non_lie: t('customerDisplay.statusNonLie'),
  }[status];
  return (
    <Dialog
      visible
      title={t('customerDisplay.menuTitle')}
      onClose={onClose}
      actions={
        <>
          <Button
            size="lg"
            variant={isArmed ? 'danger' : 'outline'}
            title={t(isArmed ? 'customerDisplay.unpairConfirm' : 'customerDisplay.unpair')}
            loading={isRunning}
            onPress={isArmed ? unpair : () => setIsArmed(true)}
            style={styles.button}
          />
          <Button
            size="lg"
            variant="surface"
            title={t('customerDisplay.close')}
            disabled={isRunning}
            onPress={onClose}
            style={styles.button}
          />
        </>
      }
    >
      <View style={styles.rows}>
        {[
          [t('customerDisplay.menuDevice'), deviceCode ?? '-'],
          [t('customerDisplay.menuStatus'), state],
        ].map(([name, value]) => (
          <View key={name} style={styles.row}>
            <Text color={colors.textSecondary}>{name}</Text>
            <Text variant="row">{value}</Text>
          </View>
        ))}
        <Text variant="hint" color={colors.textSecondary}>
          {t('customerDisplay.localNetworkHelp')}
        </Text>
        <Button
          variant="surface"
          icon="cloud-download-outline"
          title={t('settings.system.checkUpdates.title')}
          loading={update.isChecking}
          onPress={update.check}
        />
        {messageDialog}
        {update.updateDialog}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.md },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
  button: { flex: 1 },
});
