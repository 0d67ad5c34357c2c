/*
 * Draws a round badge for the state of the links between registers and opens the diagnostic dialog
 * when it is pressed. readBadge condenses status and health of the sync service into a state and a
 * number, and useMeshReading hands these to the component. The state is the key to both the look
 * and the spoken label, so a new one needs an entry in LOOKS and in labels.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { MeshDiagnosticDialog } from './diagnostic/MeshDiagnosticDialog';
import { deduireEtatPastille, nbInjoignables } from './diagnostic/MeshDiagnosticHelpers';
import { useMeshReading } from './diagnostic/useMeshReading';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';

/**
 * An entry without a background stands on the theme's surface colour, with ordinary text colour as
 * ink. The opacity applies to the icon alone and is 1 where none is given.
 */
const LOOKS = {
  degrade: { icon: 'warning-outline', background: '#DC2626' },
  incomplet: { icon: 'warning-outline', background: '#B45309' },
  connexion: { icon: 'sync-outline', opacity: 0.7 },
  maillage: { icon: 'git-network-outline' },
  etoile: { icon: 'server-outline' },
  seule: { icon: 'git-network-outline', opacity: 0.6 },
} as const;

/**
 * Health is asked for only while the mesh is enabled; otherwise etatGlobal goes in as null.
 */
function readBadge() {
  const { enabled } = MultiCaisseSyncService;
  const { peerCount, ...status } = MultiCaisseSyncService.getMeshStatus();
  const health = enabled ? MultiCaisseSyncService.getMeshHealth() : null;
  const etat = deduireEtatPastille({ enabled, peerCount, ...status, etatGlobal: health?.etatGlobal ?? null });
  // Two states carry a number. With a peerCount of 3, 'maillage' gives 3, while 'etoile' finds no
  // entry and gives null, which hides the number. A count of 0 stays 0 and is shown.
  const count = { incomplet: nbInjoignables(health), maillage: peerCount }[etat as 'maillage'] ?? null;
  return { etat, count };
}

/**
 * Shows at the top of the screen how the registers are linked, and opens what is known of each. A phone has no room for
 * the badge beside what stands there otherwise.
 */
export function MeshStatusIndicator({ inPlaceOf = null }: { inPlaceOf?: ReactNode }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const badge = useMeshReading(readBadge);
  // Without a reading or a state the place goes to inPlaceOf, by default null.
  if (!badge?.etat) return inPlaceOf;
  const { etat, count } = badge;
  const look: { icon: string; background?: string; opacity?: number } = LOOKS[etat];
  const ink = look.background ? colors.onPrimary : colors.text;
  // Functions, so that only the label of the present state is translated.
  const labels = {
    degrade: () => t('settings.multiCaisse.meshBannerHubInjoignable'),
    incomplet: () => t('settings.multiCaisse.meshBannerIncomplet', { count: count ?? 0 }),
    connexion: () => t('settings.multiCaisse.meshIndicatorConnexion'),
    maillage: () => t('settings.multiCaisse.meshBannerMaille', { count: count ?? 0 }),
    etoile: () => t('settings.multiCaisse.meshBannerEtoile'),
    seule: () => t('settings.multiCaisse.meshIndicatorSeule'),
  };
  // The dialog is mounted only while it is open, so its hooks don't run behind a closed one.
  return (
    <>
      <Touchable
        aria-label={labels[etat]()}
        onPress={() => setIsOpen(true)}
        hitSlop={spacing.xs}
        style={[styles.badge, { backgroundColor: look.background ?? colors.surfaceVariant }]}
      >
        <Icon name={look.icon} size={20} color={ink} style={{ opacity: look.opacity ?? 1 }} />
        {count === null ? null : (
          <Text variant="badge" color={ink}>
            {count}
          </Text>
        )}
      </Touchable>
      {isOpen ? <MeshDiagnosticDialog isOpen onClose={() => setIsOpen(false)} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minWidth: 40,
    height: 36,
    paddingHorizontal: spacing.sm,
    borderRadius: corners.round,
  },
});
