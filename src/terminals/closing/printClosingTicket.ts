/*
 * Sends a closing's ticket to the register's own printer and tells how it went. A printer that
 * belongs to another device is reached through the relay; otherwise the ticket goes to the one
 * built into this device or to an ordinary one. The inner functions answer null for success and a
 * text to show for failure, which printClosingTicket turns into its result, along with anything
 * thrown.
 */
import { errorText } from '../../data/errorText';
import type { Imprimante } from '../../data/records';
import { i18n } from '../../i18n/i18n';
import { messageOf } from '../../platform/messageOf';
import { EscPosLogoService } from '../../printing/EscPosLogoService';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { modelOf } from '../../printing/PRINTER_MODELS';
import { PrintRelayService } from '../../printing/PrintRelayService';
import { PrintService } from '../../printing/PrintService';
import { foldToAscii } from './foldToAscii';
import { type Cloture, generateClosingTicket } from './generateClosingTicket';

type BuiltIn = 'nexgo' | 'sunmi' | 'smartpos';

/** Why it didn't print; null when it did. */
async function printHere(printer: Imprimante, ticket: string): Promise<string | null> {
  const { t } = i18n;
  const { text, inside } = modelOf(printer.modele);
  if (!inside)
    return (await PrintService.imprimerTicket(printer, foldToAscii(ticket)))
      ? null
      : t('services.tpeBalance.printFailed');
  // The key is put together from the model's text: "sunmi" gives sunmiNotConnected. Another
  // built-in printer needs its name in BuiltIn and a translation of that form.
  if (!(await inside.isThere())) return t(`services.tpeBalance.${text as BuiltIn}NotConnected`);
  // btoa throws on characters above U+00FF, such as "€", so the ticket is folded before it; "€"
  // becomes "EUR".
  const result = await inside.print(
    inside.foldsClosings ? btoa(foldToAscii(ticket)) : await EscPosLogoService.buildPayloadBase64(ticket),
  );
  // Any truthy result is an error code, shown in the text; 0 means printed.
  return result ? t('services.tpeBalance.nexgoPrintError', { result }) : null;
}

async function print(cloture: Cloture): Promise<string | null> {
  const { t } = i18n;
  const printer = ImprimanteService.getImprimanteCaisse();
  // Checked first, as both the relay and the local way need a printer.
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
