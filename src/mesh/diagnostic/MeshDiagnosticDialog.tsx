/*
 * Shows in a dialog how this register is linked to the others, and lets the user test the links.
 * `useMeshReading` supplies the state of the mesh with the time it was read, and `useLinkTest`
 * keeps the results of a test apart from it. Both meet in the rows, matched by device id: one row
 * for the hub if there is one, otherwise one per register. `HubRow` and `RegisterRow` turn a state
 * into icon, colour and text, and `Row` draws these.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { MultiCaisseSyncService } from '../MultiCaisseSyncService';
import type { MeshHealth, TestLiaison } from '../topology/MeshHealth';
import { CLES_RESULTAT_TEST, minutesDepuis, resumerDiagnostic } from './MeshDiagnosticHelpers';
import { useMeshReading } from './useMeshReading';

/** A hub that names no device. */
const HUB = 'concentrateur';

/**
 * Keyed by device id, or by `HUB` for a result without one. The dialog looks up the hub's row with
 * the same fallback, so both places have to change together.
 */
type Results = ReadonlyMap<string, TestLiaison['resultat']>;

/**
 * Takes the time along with the state, so that the minutes shown fit the moment of the reading. It
 * stands outside the component and therefore stays the same function from one render to the next.
 */
const readHealth = () => ({ health: MultiCaisseSyncService.getMeshHealth(), readAt: Date.now() });

/** Tests every link once; what comes after the dialog has closed is lost with it. */
function useLinkTest() {
  const [results, setResults] = useState<Results>(new Map());
  const [isTesting, setIsTesting] = useState(false);
  // Catches its own failure, so the button can call it without handling a rejection. A failed test
  // leaves the earlier results on screen and writes a warning to the console.
  async function test(): Promise<void> {
    setIsTesting(true);
    try {
      const tested = await MultiCaisseSyncService.testerLiaisons();
      // Replaces the whole map: a link missing from the new test loses its old result instead of
      // keeping a stale one.
      setResults(new Map(tested.map(({ deviceId, resultat }) => [deviceId ?? HUB, resultat])));
    } catch (error) {
      console.warn('[Maillage] Test des liaisons impossible:', messageOf(error));
    } finally {
      setIsTesting(false);
    }
  }
  return { results, isTesting, test };
}

/** How each other register is linked, or the hub that links them. Drawn only while it is open. */
export function MeshDiagnosticDialog({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Until there is a reading, `health` is null. The 0 for `readAt` then does no harm, because no
  // register row is drawn that would count minutes from it.
  const { health, readAt } = useMeshReading(readHealth, isOpen) ?? { health: null, readAt: 0 };
  const { results, isTesting, test } = useLinkTest();
  const { cle, count } = resumerDiagnostic(health);
  // True without a reading as well as without any link; the test button is disabled then, as there
  // is nothing to test.
  const isEmpty = !health?.concentrateur && !health?.caisses.length;
  return (
    <Dialog
      visible={isOpen}
      onClose={onClose}
      title={t('settings.multiCaisse.diagnostic.titre')}
      closeLabel={t('settings.multiCaisse.diagnostic.fermer')}
      width={520}
      share={0.92}
      actions={
        <>
          <Button variant="outline" title={t('settings.multiCaisse.diagnostic.fermer')} onPress={onClose} />
          <Button
            icon="pulse-outline"
            title={t('settings.multiCaisse.diagnostic.tester')}
            disabled={isEmpty}
            loading={isTesting}
            loadingTitle={t('settings.multiCaisse.diagnostic.testEnCours')}
            onPress={test}
          />
        </>
      }
    >
      <Text color={colors.textSecondary} style={styles.summary}>
        {cle === 'resumeIncomplet'
          ? t('settings.multiCaisse.diagnostic.resumeIncomplet', { count })
          : t(`settings.multiCaisse.diagnostic.${cle}`)}
      </Text>
      {health?.concentrateur ? (
        <HubRow hub={health.concentrateur} result={results.get(health.concentrateur.deviceId ?? HUB)} />
      ) : (
        health?.caisses.map((caisse) => (
          <RegisterRow
            key={caisse.deviceId}
            caisse={caisse}
            now={readAt}
            result={results.get(caisse.deviceId)}
          />
        ))
      )}
    </Dialog>
  );
}

type Result = TestLiaison['resultat'] | undefined;

/**
 * `text` first holds the end of a translation key, `as const` so that the key can be type-checked,
 * and is replaced by the translated text when the state is handed to `Row`.
 */
function HubRow({ hub, result }: { hub: NonNullable<MeshHealth['concentrateur']>; result: Result }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const state = hub.relie
    ? { icon: 'checkmark-circle', color: colors.success, text: 'etatConcentrateurRelie' as const }
    : { icon: 'warning-outline', color: colors.error, text: 'etatConcentrateurInjoignable' as const };
  return (
    <Row
      name={hub.nom ?? t('settings.multiCaisse.diagnostic.concentrateur')}
      state={{ ...state, text: t(`settings.multiCaisse.diagnostic.${state.text}`) }}
      ip={hub.ip}
      result={result}
    />
  );
}

type Caisse = MeshHealth['caisses'][number];

function RegisterRow({ caisse, now, result }: { caisse: Caisse; now: number; result: Result }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { nom, ip, etat, depuis, vuePar, refus } = caisse;
  // Counted up to the time of the reading, not to the time of drawing, so a render in between
  // doesn't change the figure.
  const minutes = minutesDepuis(depuis, now);
  // Functions rather than ready objects, so that just the text of the current state is translated.
  // Under one minute, an unreachable register gets a text without a number instead of "0 minutes".
  const states = {
    reliee: () => ({
      icon: 'checkmark-circle',
      color: colors.success,
      text: t('settings.multiCaisse.diagnostic.etatReliee'),
    }),
    connexion: () => ({
      icon: 'sync-outline',
      color: colors.textSecondary,
      text: t('settings.multiCaisse.diagnostic.etatConnexion'),
    }),
    injoignable: () => ({
      icon: 'warning-outline',
      color: colors.warning,
      text:
        minutes < 1
          ? t('settings.multiCaisse.diagnostic.etatInjoignableRecent')
          : t('settings.multiCaisse.diagnostic.etatInjoignable', { count: minutes }),
    }),
  };
  // A refusal outranks `etat`: the row gives its reason as advice, and a test result is left out
  // so that it can't contradict this.
  if (refus) {
    const text = t('settings.multiCaisse.diagnostic.resultatRefusee');
    const state = { icon: 'warning-outline', color: colors.warning, text };
    const reason = t(`settings.multiCaisse.diagnostic.refus.${refus}`);
    return <Row name={nom} state={state} ip={ip} advice={[reason]} result={undefined} />;
  }
  // Advice is given for an unreachable register alone. If no other register sees it, `vuePar` is
  // empty and the first entry is false, which `Row` filters out; the hint about the Wi-Fi stays.
  const advice =
    etat === 'injoignable'
      ? [
          vuePar.length > 0 && t('settings.multiCaisse.diagnostic.vuePar', { noms: vuePar.join(', ') }),
          t('settings.multiCaisse.diagnostic.conseilWifi'),
        ]
      : [];
  return <Row name={nom} state={states[etat]()} ip={ip} advice={advice} result={result} />;
}

type RowProps = {
  name: string;
  state: { icon: string; color: string; text: string };
  ip: string | null;
  /**
   * May hold false, so that callers can write a condition in the list. The texts also serve as
   * React keys and must therefore differ within one row.
   */
  advice?: readonly (string | false)[];
  result: Result;
};

function Row({ name, state, ip, advice = [], result }: RowProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Needs an entry for every result a test can give, since it is indexed with the result directly.
  // An unknown address is grey and not red, as it isn't shown as a failed link.
  const resultColors = {
    joignable: colors.success,
    delai_depasse: colors.error,
    refusee: colors.error,
    adresse_inconnue: colors.textSecondary,
  };
  return (
    <View style={[styles.row, { borderColor: colors.borderLight }]}>
      <View style={styles.line}>
        <Text variant="row" numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Icon name={state.icon} size={18} color={state.color} />
        <Text variant="hint" color={state.color}>
          {state.text}
        </Text>
      </View>
      <Text variant="hint" color={colors.textSecondary}>
        {ip ?? t('settings.multiCaisse.diagnostic.adresseInconnue')}
      </Text>
      {advice.filter(Boolean).map((text) => (
        <Text key={String(text)} variant="hint" color={colors.textSecondary}>
          {text}
        </Text>
      ))}
      {result ? (
        <Text variant="hint" color={resultColors[result]}>
          {t(`settings.multiCaisse.diagnostic.${CLES_RESULTAT_TEST[result]}`)}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { paddingBottom: spacing.snug },
  row: { gap: spacing.xs, paddingVertical: spacing.snug, borderTopWidth: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flex: 1 },
});
