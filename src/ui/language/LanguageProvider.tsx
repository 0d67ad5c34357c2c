/*
 * Reads the stored choice once when mounted, switches i18n to it or else to the device's language,
 * and gives the state and two operations to all below through the context. The language itself
 * comes from `useTranslation`; only whether it is automatic and whether it is still loading are
 * kept here. Failures are logged and go no further, so a broken store doesn't keep the register
 * from starting.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { detectDeviceLanguage } from '../../i18n/detectDeviceLanguage';
import { i18n } from '../../i18n/i18n';
import { isLanguage, LANGUAGES } from '../../i18n/Language';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { LanguageContext } from './LanguageContext';

const STORED_CHOICE = '@language';

/** Keeps the choice between the device's language and one of the register's own. */
export function LanguageProvider({ children }: { children: ReactNode }) {
  const { language } = useTranslation();
  const [isAutoLanguage, setIsAutoLanguage] = useState(true);
  const [isLoading, setIsLoading] = useState(true);

  useEffect(() => {
    document.documentElement.lang = language;
  }, [language]);

  useEffect(() => {
    async function loadLanguage() {
      // A register that can't read anything says so in the device's language.
      const stored = await platform.keyValue.get(STORED_CHOICE).catch((error) => {
        console.error('Erreur lors du chargement de la langue:', error);
        return null;
      });
      // An unknown code counts as no choice: a stored 'es' gives null, and the device's language
      // is used.
      const chosen = isLanguage(stored) ? stored : null;
      setIsAutoLanguage(!chosen);
      await i18n.changeLanguage(chosen ?? detectDeviceLanguage());
    }
    // `orTell` swallows what fails, so the loading ends in either case.
    void orTell('Erreur lors du chargement de la langue:', loadLanguage).then(() => setIsLoading(false));
  }, []);

  const operations = useMemo(
    () => ({
      async setLanguage(code: string) {
        if (!isLanguage(code)) return;
        setIsAutoLanguage(false);
        await orTell('Erreur lors de la sauvegarde de la langue:', async () => {
          // Switched before it is saved: if only the saving fails, the choice still holds until
          // the provider is mounted again.
          await i18n.changeLanguage(code);
          await platform.keyValue.set(STORED_CHOICE, code);
        });
      },
      async resetToDeviceLanguage() {
        await orTell('Erreur lors de la réinitialisation de la langue:', async () => {
          // Removed first: if that fails, the two steps after it are skipped, and the state still
          // agrees with what is stored.
          await platform.keyValue.remove(STORED_CHOICE);
          setIsAutoLanguage(true);
          await i18n.changeLanguage(detectDeviceLanguage());
        });
      },
    }),
    [],
  );

  const choice = useMemo(
    () => ({ language, isAutoLanguage, isLoading, supportedLanguages: LANGUAGES, ...operations }),
    [language, isAutoLanguage, isLoading, operations],
  );
  return <LanguageContext value={choice}>{children}</LanguageContext>;
}

/**
 * The promise is fulfilled even when the work has failed, so a caller can't tell the difference.
 */
async function orTell(message: string, work: () => Promise<void>): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.error(message, error);
  }
}
