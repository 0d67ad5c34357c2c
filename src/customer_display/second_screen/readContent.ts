import { detectDeviceLanguage } from '../../i18n/detectDeviceLanguage';
import { isLanguage } from '../../i18n/Language';
import type { CustomerScreenParams } from '../../platform/CustomerDisplay';
import { fieldsOf, sanitizeContent, textField } from '../link/customerDisplayProtocol';

/**
 * What the window is told, made fit to be drawn: while the register restarts, another program may have its port. What is
 * missing looks like a house that nobody knows yet.
 */
export function readContent(told: unknown): CustomerScreenParams {
  const { theme, accentColor, logoPath, visuels, dureeVisuelMs, visuelsPendantVente, ...given } =
    fieldsOf(told);
  return {
    ...sanitizeContent(told),
    theme: theme === 'dark' ? theme : 'light',
    accentColor: textField(accentColor) ?? '#1968F1',
    logoPath: textField(logoPath),
    visuels: (Array.isArray(visuels) ? visuels : []).filter((address) => textField(address)),
    dureeVisuelMs: Number(dureeVisuelMs) || 0,
    visuelsPendantVente: visuelsPendantVente === true,
    currencySymbol: textField(given.currencySymbol) ?? '',
    language: isLanguage(given.language) ? given.language : detectDeviceLanguage(),
  };
}
