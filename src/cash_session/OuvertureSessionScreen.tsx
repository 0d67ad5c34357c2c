/*
 * Collects the opening amount of each controlled currency and opens a cash session with them. The
 * currencies are read once, useMontants holds what is entered for them, and each
 * SaisieMontantDevise edits its own share through the props that saisir returns. The button hands
 * all counts together to CashSessionService, by way of useChange, which reports progress and
 * failure. The caller hears of it through onSessionOuverte only when the change succeeded.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { useOpenDrawer } from '../printing/useOpenDrawer';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useChange } from '../ui/useChange';
import { CashSessionService } from './CashSessionService';
import { SaisieMontantDevise } from './SaisieMontantDevise';
import { useMontants } from './useMontants';
import { visiblement } from './visiblement';

type Props = {
  /** Also called when the open session has already put another screen in this one's place. */
  onSessionOuverte?: () => void;
  /** Without it there is no way around opening a session. */
  onAnnuler?: () => void;
};

/** Asks what lies in the drawer, and opens a cash session with it. */
export function OuvertureSessionScreen({ onSessionOuverte, onAnnuler }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The initialiser runs only when the screen mounts, so the list stays the same until it closes.
  // A currency whose control is switched on or off meanwhile can't add or remove an entry under
  // the user's hands.
  const [devises] = useState(() => CashSessionService.getDevisesControlees().map(({ code }) => code));
  // One hook holds the entries of all currencies, so that a single amount that can't be paid in
  // notes and coins blocks the opening as a whole.
  const { comptages, sontPayables, saisir } = useMontants(devises);
  const { change, isRunning } = useChange();
  const openDrawer = useOpenDrawer();

  // The session gets the counts as they were in the render that the tap came from. When nobody is
  // signed in, or the user has no name, the cashier is stored as null and the session opens all
  // the same. A failure shows its text and leaves the screen with its entries, ready for another
  // try.
  const ouvrir = () =>
    change(
      () =>
        visiblement(() =>
          CashSessionService.ouvrirSession({
            fondsParDevise: comptages,
            caissier: AuthService.getCurrentUser()?.nom ?? null,
          }),
        ),
      {
        onDone: () => onSessionOuverte?.(),
        failure: t('cashSession.ouverture.erreur'),
        log: 'Ouverture de la session de caisse impossible:',
      },
    );

  // The footer lies outside the scroll view, so the opening button stays in reach however many
  // currencies there are. With no currency at all it is disabled, as there would be nothing to
  // open with. Cancelling is blocked while the change runs.
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={[styles.heading, { maxWidth: widthFor(devises.length) }]}>
          <View style={styles.texts}>
            <Text role="heading" variant="h4">
              {t('cashSession.ouverture.titre')}
            </Text>
            <Text variant="hint" color={colors.textSecondary}>
              {t('cashSession.ouverture.aucuneSession')}
            </Text>
          </View>
          <Button
            variant="surface"
            icon="cash-outline"
            title={t('cashSession.gestion.ouvrirTiroir')}
            onPress={openDrawer}
          />
          {onAnnuler ? (
            <Button
              variant="surface"
              title={t('cashSession.ouverture.annuler')}
              disabled={isRunning}
              onPress={onAnnuler}
            />
          ) : null}
        </View>
        <View style={styles.entries}>
          {devises.map((code) => (
            <SaisieMontantDevise key={code} {...saisir(code)} />
          ))}
        </View>
      </ScrollView>
      <View style={[styles.footer, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        <Button
          size="lg"
          title={t('cashSession.ouverture.ouvrirBouton')}
          disabled={devises.length === 0 || !sontPayables}
          loading={isRunning}
          loadingTitle={t('cashSession.ouverture.ouvertureEnCours')}
          onPress={ouvrir}
          style={[styles.open, { maxWidth: widthFor(devises.length) }]}
        />
      </View>
    </View>
  );
}

/** As wide as the entries side by side. */
const widthFor = (entries: number) => (entries > 1 ? 2 * 480 + spacing.lg : 480);

/**
 * With flexGrow the content is at least as tall as the scroll view, so a short form sits in the
 * middle and a tall one scrolls.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, minHeight: 0 },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  heading: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
  entries: {
    width: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: spacing.lg,
    rowGap: spacing.md,
  },
  footer: {
    alignItems: 'center',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderTopWidth: 1,
  },
  open: { width: '100%' },
});
