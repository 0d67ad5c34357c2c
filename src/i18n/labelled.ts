import { i18n } from './i18n';

/** "Modifier : Café", "Bearbeiten: Kaffee": French alone has a blank before the colon. */
export const labelled = (label: string, what = ''): string =>
  `${label}${i18n.language === 'fr' ? ' :' : ':'} ${what}`.trimEnd();
