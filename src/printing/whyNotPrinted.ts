import { i18n } from '../i18n/i18n';
import { ImprimanteService } from './ImprimanteService';

/** For whoever asked for a print at the register's own printer, and got none. */
export const whyNotPrinted = (failure: string): string =>
  ImprimanteService.getImprimanteCaisse() ? failure : i18n.t('topBar.errors.noPrinterConfigured');
