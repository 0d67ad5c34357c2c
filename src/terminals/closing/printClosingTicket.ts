import { errorText } from '../../data/errorText';
import type { Imprimante } from '../../data/records';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { NexGoPrinterService } from '../../printing/built_in/NexGoPrinterService';
import { SmartPosPrinterService } from '../../printing/built_in/SmartPosPrinterService';
import { SunmiPrinterService } from '../../printing/built_in/SunmiPrinterService';
import { EscPosLogoService } from '../../printing/EscPosLogoService';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { PrintRelayService } from '../../printing/PrintRelayService';
import { PrintService } from '../../printing/PrintService';
import { foldToAscii } from './foldToAscii';
import { type Cloture, generateClosingTicket } from './generateClosingTicket';

/** Why it didn't print; null when it did. */
async function printHere(printer: Imprimante, ticket: string): Promise<string | null> {
  const { t } = i18n;
  switch (printer.modele) {
    case 'NEXGO': {
      if (!(await NexGoPrinterService.checkConnection())) return t('services.tpeBalance.nexgoNotConnected');
      const result = await NexGoPrinterService.printEscposData(
        await EscPosLogoService.buildPayloadBase64(ticket),
      );
      return result ? t('services.tpeBalance.nexgoPrintError', { result }) : null;
    }
    case 'SUNMI':
      if (!(await SunmiPrinterService.checkConnection())) return t('services.tpeBalance.sunmiNotConnected');
      await SunmiPrinterService.sendRAWData(btoa(foldToAscii(ticket)));
      return null;
    case 'SMARTPOS':
      if (!(await SmartPosPrinterService.checkConnection()))
        return t('services.tpeBalance.smartposNotConnected');
      await SmartPosPrinterService.printFromEscposBase64(await EscPosLogoService.buildPayloadBase64(ticket));
      return null;
    default:
      return (await PrintService.imprimerTicket(printer, foldToAscii(ticket)))
        ? null
        : t('services.tpeBalance.printFailed');
  }
}

async function print(cloture: Cloture): Promise<string | null> {
  const { t } = i18n;
  const printer = ImprimanteService.getImprimanteCaisse();
  if (!printer) return t('services.tpeBalance.noPrinter');
  const ticket = generateClosingTicket(cloture);
  if (!PrintRelayService.isRemote(printer, await PrintRelayService.getMyDeviceId()))
    return printHere(printer, ticket);
  const isSent = await PrintRelayService.print(printer, foldToAscii(ticket), { kind: 'report' });
  return isSent ? null : t('services.tpeBalance.relayUnavailable');
}

/** Prints a closing, new or stored, on the register's own printer; never throws. */
export async function printClosingTicket(
  cloture: Cloture,
): Promise<{ readonly success: boolean; readonly error: string | null }> {
  try {
    const error = await print(cloture);
    return { success: error === null, error };
  } catch (error) {
    return {
      success: false,
      error: errorText(error, messageOf(error, i18n.t('services.tpeBalance.printError'))),
    };
  }
}
