/*
 * Draws the whole guest display from a snapshot of the register's state. `resolveDisplayView`
 * turns snapshot and time into a mode, and the mode decides what is drawn: the link code, the
 * welcome, the bill or the change. Sizes, colours and the amount writer are gathered in one `look`
 * that is handed to the views. Pictures fill the window while nothing is sold, or stand beside the
 * bill if there is room and nothing is due. The component holds no state of the sale itself.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { addOpacity } from '../../ui/colors/tileColors';
import { Text } from '../../ui/Text';
import { BALANCED } from '../../ui/theme/BALANCED';
import { fonts } from '../../ui/theme/fonts';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import type { CustomerDisplayBoContent } from '../content/CustomerDisplayBoContent';
import type { CustomerDisplayReceiverState } from '../link/CustomerDisplayReceiverState';
import { formatMontantAfficheur } from '../link/customerDisplayProtocol';
import { ChangeView } from './ChangeView';
import { couleursAfficheur } from './couleursAfficheur';
import { displaySizes } from './displaySizes';
import type { GuestLook } from './GuestLook';
import { placeVisuelsPendantVente } from './placeVisuelsPendantVente';
import { isDue, resolveDisplayView } from './resolveDisplayView';
import { Slides } from './Slides';
import { TicketView } from './TicketView';
import { useReduceMotion } from './useReduceMotion';
import { useSlides } from './useSlides';
import { WelcomeBand, WelcomeView } from './WelcomeView';

type Props = {
  snapshot: CustomerDisplayReceiverState;
  /**
   * Compared with the start of the wait in the snapshot, so the caller has to pass newer values
   * for a missing register to be noticed.
   */
  now: number;
  /** What was chosen for the guest's eyes; null leaves the look to the register. */
  contenu: Omit<CustomerDisplayBoContent, 'configId' | 'rev' | 'visuels'> | null;
  /** The addresses of the pictures. */
  visuels: readonly string[];
  /**
   * Shown only while no register is linked; without it that view has just its two texts.
   */
  deviceCode?: string | null;
};

/**
 * The widest the content gets, without and with pictures beside it.
 */
const PANEL = 820;
const PANEL_WITH_VISUALS = 1200;

/** All that a guest sees, without any control in sight. */
export function GuestView({ snapshot, now, contenu, visuels, deviceCode }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height } = useWindow();
  const reduceMotion = useReduceMotion();
  const { screen, link, currencySymbol } = snapshot;
  // `introuvable` comes apart from the mode: the idle view stays and merely gains a notice.
  const { mode, introuvable } = resolveDisplayView(snapshot, now);

  const hasVisuals = visuels.length > 0;
  // Pictures share the window only with an open bill. As soon as an amount is due they go, so that
  // it has the panel to itself. Window size and the house's setting have the last word in
  // `placeVisuelsPendantVente`.
  const isBeside =
    mode === 'ticket' &&
    !isDue(screen) &&
    hasVisuals &&
    placeVisuelsPendantVente({
      largeur: width,
      hauteur: height,
      visuelsPendantVente: contenu?.visuelsPendantVente,
    });
  const isSlideshow = mode === 'repos' && hasVisuals;
  // Called on every render, also when no pictures show, because hooks must keep their order;
  // `isShown` tells it which case holds. It has to stay above the early return below.
  const step = useSlides({
    isShown: isSlideshow || isBeside,
    isBeside,
    count: visuels.length,
    dureeVisuelMs: contenu?.dureeVisuelMs,
  });

  // Taken apart so that the memo below depends on two plain values. A new `contenu` object with
  // the same theme and accent then keeps the same look.
  const { theme, couleurAccent = null } = contenu ?? {};
  const look = useMemo<GuestLook>(() => {
    const sizes = displaySizes(width, height);
    // Without a theme the first argument is null, and the colours derive from the register's own
    // theme.
    return {
      couleurs: couleursAfficheur(theme ? { theme, couleurAccent } : null, colors),
      sizes,
      width: Math.min(width - 2 * sizes.gap, PANEL),
      reduceMotion,
      // Binds the currency of the snapshot, so a change of currency makes a new look.
      montant: (amount) => formatMontantAfficheur(amount, currencySymbol),
    };
  }, [width, height, theme, couleurAccent, colors, reduceMotion, currencySymbol]);
  const { couleurs, sizes } = look;

  const slides = <Slides visuels={visuels} step={step} reduceMotion={reduceMotion} />;
  // `??` passes over null and undefined only. A line that was deliberately left empty therefore
  // stays empty, and doesn't fall back to the register's text or the default greeting.
  const welcome = {
    message: contenu?.messageBienvenue ?? snapshot.welcomeMessage ?? t('customerDisplay.welcomeDefault'),
    sub: contenu?.messageAttente ?? snapshot.welcomeSub,
    missing: introuvable ? t('customerDisplay.caisseNotFound', { nom: link?.caisseName ?? '' }) : null,
  };
  // The pictures take the whole window here, without padding or panel, and the welcome lies over
  // them as a band.
  if (isSlideshow)
    return (
      <View style={[styles.window, { backgroundColor: couleurs.fond }]}>
        {slides}
        <WelcomeBand {...welcome} sizes={sizes} />
      </View>
    );

  // The modes exclude each other, so one of the four views fills the panel. The checks on `screen`
  // are for the types, as the mode alone doesn't prove to the compiler that there is content.
  return (
    <View
      style={[styles.window, { backgroundColor: couleurs.fond, padding: sizes.gap }, glow(couleurs.accent)]}
    >
      <View style={[styles.panel, { maxWidth: isBeside ? PANEL_WITH_VISUALS : PANEL, gap: sizes.gap }]}>
        {mode === 'non_lie' ? <NotLinked deviceCode={deviceCode} look={look} /> : null}
        {mode === 'repos' ? <WelcomeView {...welcome} look={look} /> : null}
        {mode === 'rendu' && screen ? <ChangeView screen={screen} look={look} /> : null}
        {mode === 'ticket' && screen ? (
          <View style={styles.ticket}>
            <TicketView screen={screen} look={look} />
          </View>
        ) : null}
        {isBeside ? <View style={[styles.beside, { borderRadius: sizes.gap }]}>{slides}</View> : null}
      </View>
    </View>
  );
}

/** A breath of the house's colour from below. */
const glow = (accent: string): object => ({
  backgroundImage: `radial-gradient(130% 100% at 50% 120%, ${addOpacity(accent, 0.35)}, ${addOpacity(accent, 0.1)} 60%, transparent)`,
});

/** How the display gets its register. */
function NotLinked({ deviceCode, look }: { deviceCode: string | null | undefined; look: GuestLook }) {
  const { t } = useTranslation();
  const { couleurs, sizes } = look;
  // Smaller than the usual greeting, as this text is longer: a welcome size of 80 gives 60 percent
  // of it, 48.
  const title = Math.round(sizes.welcome * 0.6);
  return (
    <View style={[styles.notLinked, { gap: sizes.gap }]}>
      <Text
        style={[styles.centred, { fontSize: title, fontFamily: fonts.kanit.semiBold, color: couleurs.texte }]}
      >
        {t('customerDisplay.waitingLink')}
      </Text>
      <Text style={[styles.centred, { fontSize: sizes.line, color: couleurs.texteSecondaire }]}>
        {t('customerDisplay.waitingLinkSub')}
      </Text>
      {deviceCode ? (
        <Text style={[styles.code, { fontSize: sizes.total, color: couleurs.texte }]}>{deviceCode}</Text>
      ) : null}
    </View>
  );
}

/**
 * With pictures beside it, the bill gets two parts of the row and the pictures one. `minWidth: 0`
 * lets the bill shrink to its share, so that a long article name can't push the pictures out.
 */
const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', overflow: 'hidden' },
  panel: { flex: 1, width: '100%', minHeight: 0, flexDirection: 'row' },
  ticket: { flex: 2, minWidth: 0 },
  beside: { flex: 1, overflow: 'hidden' },
  notLinked: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  centred: { ...BALANCED, textAlign: 'center' },
  code: { letterSpacing: 4, fontFamily: fonts.kanit.medium },
});
