/*
 * Shows an address as a QR code and as selectable text, in a dialog. The address comes in from the
 * parent and may be null while it is being found out: the white card then holds a loading
 * indicator and the line below it a waiting text. Once a string arrives, the next render encodes
 * it into a data URL, so the picture needs no file and no request. The component keeps no state of
 * its own, and closing is left to the parent.
 */
import encodeQR from 'qr';
import { Image, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';

/** The dashboard's address for a phone. */
export function DashboardQr({ url, onClose }: { url: string | null; onClose: () => void }) {
  const { t } = useTranslation();
  // `visible` is constantly true, so the dialog stays open for as long as the parent renders it.
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.backupConfig.qr.title')}
      width={420}
      actions={<Button title={t('modals.backupConfig.qr.close')} onPress={onClose} style={styles.close} />}
    >
      <View style={styles.content}>
        <Text style={styles.centred}>{t('modals.backupConfig.qr.description')}</Text>
        <View style={styles.card}>
          {url ? (
            <Image
              source={{ uri: encodeQR(url, 'data-url', { scale: 8 }) }}
              aria-label={url}
              style={styles.code}
            />
          ) : (
            <LoadingIndicator label={t('modals.backupConfig.qr.loading')} />
          )}
        </View>
        <Text variant="hint" selectable style={[styles.centred, styles.address]}>
          {url ?? t('modals.backupConfig.qr.loadingUrl')}
        </Text>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing.md },
  centred: { textAlign: 'center' },
  card: { padding: spacing.snug, borderRadius: corners.card, backgroundColor: '#FFFFFF' },
  code: { width: 250, height: 250 },
  address: { fontFamily: 'monospace' },
  close: { flex: 1 },
});
