/*
 * Draws the guest's view from what the register last told, and redraws when that changes. Theme,
 * language and currency are taken out of the content and applied around the view; the rest is
 * passed on as the state of a receiver that is connected.
 */
import { useLayoutEffect, useMemo, useSyncExternalStore } from 'react';
import { i18n } from '../../i18n/i18n';
import { isLanguage } from '../../i18n/Language';
import { applyThemeToPage } from '../../ui/theme/applyThemeToPage';
import { borderRadius } from '../../ui/theme/borderRadius';
import { colors } from '../../ui/theme/colors';
import { spacing } from '../../ui/theme/spacing';
import { type Theme, ThemeContext } from '../../ui/theme/ThemeContext';
import { typography } from '../../ui/theme/typography';
import type { CustomerDisplayReceiverState } from '../link/CustomerDisplayReceiverState';
import { GuestView } from '../views/GuestView';
import type { RegisterContents } from './followRegister';

/** The whole window on the second monitor. */
export function SecondScreen({ contents }: { contents: RegisterContents }) {
  // React compares what get returns by identity, so it must give the same object until the content
  // changes; a new one at each call would render without end.
  const shown = useSyncExternalStore(contents.subscribe, contents.get);
  const { theme: mode, accentColor, language, currencySymbol, ...screen } = shown;

  useLayoutEffect(() => applyThemeToPage(mode), [mode]);
  useLayoutEffect(() => {
    // An unknown language leaves the texts in the current one.
    if (!isLanguage(language)) return;
    i18n
      .changeLanguage(language)
      .catch((error) => console.warn('[i18n] The texts could not be fetched:', error));
  }, [language]);
  // Kept per mode, so that a new bill doesn't hand a new object to everything that reads the
  // theme.
  const theme = useMemo<Theme>(
    () => ({
      colors: colors[mode],
      spacing,
      borderRadius,
      typography,
      isDarkMode: mode === 'dark',
      // The mode comes from the register, so switching it here does nothing.
      toggleTheme: async () => {},
      isLoading: false,
    }),
    [mode],
  );
  // The welcome texts travel in this snapshot, which is why the same fields of contenu below are
  // null.
  const snapshot: CustomerDisplayReceiverState = {
    status: 'connecte',
    link: null,
    screen,
    welcomeMessage: screen.welcomeMessage,
    welcomeSub: screen.welcomeSub,
    currencySymbol,
    attenteDepuis: null,
  };
  return (
    <ThemeContext value={theme}>
      <GuestView
        snapshot={snapshot}
        now={0}
        contenu={{
          theme: mode,
          couleurAccent: accentColor,
          messageBienvenue: null,
          messageAttente: null,
          dureeVisuelMs: screen.dureeVisuelMs,
          visuelsPendantVente: screen.visuelsPendantVente,
        }}
        visuels={screen.visuels}
      />
    </ThemeContext>
  );
}
