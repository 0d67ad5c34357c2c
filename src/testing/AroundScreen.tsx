import type { ReactNode } from 'react';
import { LanguageProvider } from '../ui/language/LanguageProvider';
import { ThemeProvider } from '../ui/theme/ThemeProvider';
import { ToastProvider } from '../ui/toasts/ToastProvider';

// The test browser is American; the tests look for French texts.
Object.defineProperty(navigator, 'languages', { value: ['fr-CH'], configurable: true });

/** What a screen finds around it in the running register: language, theme and toasts. */
export function AroundScreen({ children }: { children: ReactNode }) {
  return (
    <LanguageProvider>
      <ThemeProvider>
        <ToastProvider>{children}</ToastProvider>
      </ThemeProvider>
    </LanguageProvider>
  );
}
