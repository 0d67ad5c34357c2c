/*
 * Shows whether the back office lets this register work with others and, once it does, how the
 * links are and which other registers are discovered. The back office state is loaded on mount and
 * again at each configurationBoChange. The two further cards are mounted only while that state is
 * 'actif', so their periodic reads start and stop with it. The status card derives its text
 * through the diagnostic helpers and opens the dialog on a press.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { Text } from '../../ui/Text';
import { TitledCard } from '../../ui/TitledCard';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { MultiCaisseSyncService } from '../MultiCaisseSyncService';
import { MultiCaisseDiscoveryService } from '../transport/MultiCaisseDiscoveryService';
import { MeshDiagnosticDialog } from './MeshDiagnosticDialog';
import { deduireEtatTopologie, nbInjoignables } from './MeshDiagnosticHelpers';
import { useMeshReading } from './useMeshReading';

/**
 * Discovery is read a little more often than the 5000 ms that useMeshReading takes by default.
 */
const LOOK_MS = 4000;

type EtatBo = Awaited<ReturnType<typeof MultiCaisseSyncService.getEtatConfigurationBo>> & {
  readonly deviceId: string | null;
};

/** What the back office says of this register's work with others; null until it is read. */
function useEtatBo(): EtatBo | null {
  const [etat, setEtat] = useState<EtatBo | null>(null);
  useEffect(() => {
    async function load(): Promise<void> {
      try {
        // Both reads have to succeed: if either rejects, the state from before stays, which is
        // null at first, and the console alone tells of it.
        const [bo, { deviceId }] = await Promise.all([
          MultiCaisseSyncService.getEtatConfigurationBo(),
          MultiCaisseSyncService.getSettings(),
        ]);
        setEtat({ ...bo, deviceId });
      } catch (error) {
        console.error('Erreur chargement etat multi-caisse:', error);
      }
    }
    // The effect itself can't be async, as React takes what it returns for the cleanup; load
    // catches its own errors, so the promise can be dropped.
    void load();
    // What on() returns ends the subscription and serves as the effect's cleanup.
    return MultiCaisseSyncService.on('configurationBoChange', load);
  }, []);
  return etat;
}

/** Whether and how this register works with others. The back office decides it; here it is only read. */
export function MultiCaisseSettings() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const etatBo = useEtatBo();
  // Also false while nothing is loaded yet, so the live cards wait for the first answer. Being a
  // const, it also narrows etatBo to non-null where DiscoveredCard gets its deviceId.
  const isActive = etatBo?.etat === 'actif';
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        title={t('settings.multiCaisse.title')}
        subtitle={t('settings.multiCaisse.subtitle')}
      />
      <ScrollView contentContainerStyle={styles.cards}>
        <TitledCard title={t('settings.multiCaisse.bo.etatTitre')}>
          {etatBo ? <Decision {...etatBo} /> : null}
        </TitledCard>
        {isActive ? <StatusCard /> : null}
        {isActive ? <DiscoveredCard deviceId={etatBo.deviceId} /> : null}
      </ScrollView>
    </View>
  );
}

function Decision({ etat, serverIp, nomConfiguration }: EtatBo) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // An empty name counts as none, too, and picks the text without a name. For 'indisponible' the
  // hint below shows another text instead.
  const managed = nomConfiguration
    ? t('settings.multiCaisse.bo.gereParBo', { nom: nomConfiguration })
    : t('settings.multiCaisse.bo.gereParBoSansNom');
  return (
    <>
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text variant="row">{t(`settings.multiCaisse.bo.${etat}`)}</Text>
          <Text variant="hint" color={colors.textSecondary}>
            {etat === 'indisponible' ? t('settings.multiCaisse.bo.boCompletRequis') : managed}
          </Text>
        </View>
        <Dot isGood={etat === 'actif'} />
      </View>
      {etat === 'actif' ? (
        <View style={styles.row}>
          <Text variant="row" style={styles.texts}>
            {t('settings.multiCaisse.bo.concentrateur')}
          </Text>
          <Text color={colors.textSecondary}>{serverIp ?? t('settings.multiCaisse.bo.decouverteAuto')}</Text>
        </View>
      ) : null}
    </>
  );
}

function Dot({ isGood }: { isGood: boolean }) {
  const { colors } = useTheme();
  return <View style={[styles.dot, { backgroundColor: isGood ? colors.success : colors.textSecondary }]} />;
}

/**
 * Stands outside the component as it needs nothing from it; useMeshReading calls it at each read,
 * so health and status are taken together.
 */
function readStatus() {
  const health = MultiCaisseSyncService.getMeshHealth();
  const { peerCount, ...status } = MultiCaisseSyncService.getMeshStatus();
  const etat = deduireEtatTopologie({ ...status, etatGlobal: health.etatGlobal });
  // The count has two meanings: linked peers for 'maillage', registers out of reach for the rest.
  // With 2 peers linked and 1 out of reach the state is 'incomplet' and the count 1. Only the
  // texts of these two states use it.
  return { etat, count: etat === 'maillage' ? peerCount : nbInjoignables(health) };
}

function StatusCard() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The dialog is mounted only while this is true, so its own state begins anew at each opening.
  const [isOpen, setIsOpen] = useState(false);
  const status = useMeshReading(readStatus);
  // Null until the first read, which useMeshReading does in an effect and so after the first
  // render.
  if (!status) return null;
  const { etat, count } = status;
  // Functions, so that just the text of the current state is translated. There has to be one for
  // each EtatTopologie, or texts[etat] fails the type check.
  const texts = {
    incomplet: () => t('settings.multiCaisse.meshBannerIncomplet', { count }),
    connexion: () => t('settings.multiCaisse.meshIndicatorConnexion'),
    maillage: () => t('settings.multiCaisse.meshBannerMaille', { count }),
    etoile: () => t('settings.multiCaisse.meshBannerEtoile'),
    hubInjoignable: () => t('settings.multiCaisse.meshBannerHubInjoignable'),
    horsLigne: () => t('settings.multiCaisse.offlineBanner'),
  };
  const isGood = etat === 'maillage' || etat === 'etoile';
  return (
    <TitledCard title={t('settings.multiCaisse.status.title')}>
      <Touchable
        aria-label={texts[etat]()}
        onPress={() => setIsOpen(true)}
        style={[styles.badge, { backgroundColor: colors.surfaceVariant }]}
      >
        <Dot isGood={isGood} />
        <Text color={isGood ? colors.success : colors.textSecondary} style={styles.texts}>
          {texts[etat]()}
        </Text>
      </Touchable>
      {isOpen ? <MeshDiagnosticDialog isOpen onClose={() => setIsOpen(false)} /> : null}
    </TitledCard>
  );
}

function DiscoveredCard({ deviceId }: { deviceId: string | null }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // pairedBl is taken from the service at each read, not once at mounting, so a change of it
  // counts from the next read on.
  const found = useMeshReading(
    () => MultiCaisseDiscoveryService.getServices({ pairedBl: MultiCaisseSyncService.pairedBl }),
    true,
    LOOK_MS,
  );
  // Leaves this register itself out of the list. Before the first read found is null, which shows
  // the text for no peers.
  const others = (found ?? []).filter((service) => service.deviceId !== deviceId);
  // A service without a deviceName goes by its ip, and one without an id has its name as key.
  // filter(Boolean) drops the false that a role other than 'hub' yields, so no separator is left
  // hanging.
  return (
    <TitledCard title={t('settings.multiCaisse.server.discovered')}>
      {others.length === 0 ? (
        <Text variant="hint" color={colors.textSecondary}>
          {t('settings.multiCaisse.server.noPeers')}
        </Text>
      ) : null}
      {others.map(({ deviceId: id, deviceName, name, ip, role }) => (
        <View key={id ?? name}>
          <Text variant="row">
            {[deviceName ?? ip, role === 'hub' && t('settings.multiCaisse.server.hubBadge')]
              .filter(Boolean)
              .join(' · ')}
          </Text>
          <Text variant="hint" color={colors.textSecondary}>
            {ip}
          </Text>
        </View>
      ))}
    </TitledCard>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  cards: { gap: spacing.snug, padding: spacing.md, width: '100%', maxWidth: 720 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  texts: { flex: 1 },
  dot: { width: 10, height: 10, borderRadius: corners.round },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 48,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: corners.control,
  },
});
