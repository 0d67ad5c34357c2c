/*
 * Follows the sync service in two ways: useMeshReading with isAlone decides whether the banner
 * stands, and the event configurationBoChange raises a toast. The toasts don't depend on the
 * banner, as the effect is registered before the component may return null.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { estSansConcentrateur } from './diagnostic/MeshDiagnosticHelpers';
import { useMeshReading } from './diagnostic/useMeshReading';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';

const AMBER = '#B45309';

/**
 * While the mesh is switched off there is no warning, whatever the status says.
 */
const isAlone = () =>
  MultiCaisseSyncService.enabled && estSansConcentrateur(MultiCaisseSyncService.getMeshStatus());

/** Warns when the hub that links the registers can't be reached, and tells when the back office switches them together. */
export function MultiCaisseOfflineBanner() {
  const { t } = useTranslation();
  const { showInfo } = useToast();
  const { onPrimary } = useTheme().colors;
  // `on` returns the function that ends the listening, and the effect hands it to React as its
  // clean-up.
  useEffect(
    () =>
      MultiCaisseSyncService.on('configurationBoChange', ({ changement }) => {
        if (changement === 'active') showInfo(t('settings.multiCaisse.bo.toastActive'));
        if (changement === 'desactive') showInfo(t('settings.multiCaisse.bo.toastDesactive'));
      }),
    [t, showInfo],
  );
  // Comes after the other hooks, since React needs the same hooks in each render.
  if (!useMeshReading(isAlone)) return null;
  return (
    <View role="status" style={styles.banner}>
      <Icon name="warning-outline" size={20} color={onPrimary} />
      <Text variant="hint" color={onPrimary}>
        {t('settings.multiCaisse.meshBannerHubInjoignable')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.sm,
    backgroundColor: AMBER,
  },
});
