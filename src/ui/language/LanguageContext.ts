import { createContext } from 'react';
import type { LANGUAGES, Language } from '../../i18n/Language';

export type LanguageChoice = {
  readonly language: Language;
  /** True as long as nobody has chosen: the register then speaks its device's language. */
  readonly isAutoLanguage: boolean;
  /** True until the stored choice has been read. */
  readonly isLoading: boolean;
  readonly supportedLanguages: typeof LANGUAGES;
  /** Ignores a language that the register doesn't speak. */
  readonly setLanguage: (code: string) => Promise<void>;
  readonly resetToDeviceLanguage: () => Promise<void>;
};

export const LanguageContext = createContext<LanguageChoice | null>(null);
