import { BackupSyncService } from '../backup/BackupSyncService';
import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import type { Imprimante } from '../data/records';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import type { PrintJobKind } from '../mesh/PrintRequest';
import { messageOf } from '../platform/messageOf';
import { EscPosLogoService } from './EscPosLogoService';
import { modelOf } from './PRINTER_MODELS';
import { PrintService } from './PrintService';
import { NotReachedError } from './transports/NotReachedError';
import { wholeCopies } from './wholeCopies';

type Printer = Imprimante | null | undefined;

export type PrintOptions = {
  /** "ticket" unless given. */
  readonly kind?: PrintJobKind;
  readonly copies?: number;
  /** What the operator is told of the job should another register never print it, such as the table. */
  readonly contexte?: Readonly<Record<string, unknown>>;
  /** For a job that may be handed over a second time. */
  readonly jobId?: string;
};

/** A job that another register hands to this one. */
export type RelayedJob = {
  readonly imprimanteId: string;
  readonly kind: PrintJobKind;
  readonly content: string;
  readonly copies?: number;
};

/** Every print and every opening of a drawer: here, or at the register that the printer hangs on. */
export const PrintRelayService = {
  /** This register's device code, by which printers name their owner. */
  getMyDeviceId: (): Promise<string> => BackupSyncService.getDeviceCode(),

  isRemote(printer: Printer, deviceId: string): boolean {
    return Boolean(printer?.ownerDeviceId && deviceId && printer.ownerDeviceId !== deviceId);
  },

  /** Whether another register prints for this one; what doesn't leave at once then waits for it. */
  async isRelayed(printer: Imprimante): Promise<boolean> {
    const deviceId = await PrintRelayService.getMyDeviceId();
    return MultiCaisseSyncService.enabled && PrintRelayService.isRemote(printer, deviceId);
  },

  /**
   * For a printer of another register, true says only that the job has left; it may still print later after a false.
   * A printer inside this terminal that isn't ready throws.
   */
  async print(
    printer: Printer,
    content: string,
    { kind = 'ticket', copies, contexte, jobId }: PrintOptions = {},
  ): Promise<boolean> {
    if (!printer) return false;
    if (await PrintRelayService.isRelayed(printer))
      return MultiCaisseSyncService.sendPrintRequest({
        targetDeviceId: printer.ownerDeviceId ?? '',
        imprimanteId: printer.id,
        kind,
        content,
        copies: wholeCopies(copies),
        contexte: { imprimante: printer.libelle || null, ...contexte },
        ...(jobId && { jobId }),
      }).sent;
    return PrintRelayService.executeLocalPrint(printer, content, copies, {
      includeLogo: PrintRelayService.veutLogo(kind),
    });
  },

  /** Whether the logo stands above such a print. */
  veutLogo: (kind: PrintJobKind): boolean => kind === 'ticket' || kind === 'note',

  /**
   * True when every copy was printed. A copy that fails with an error is the last one. `begin` ends before the printer
   * gets anything, and isn't called for one on the network that can't be reached.
   */
  async executeLocalPrint(
    printer: Imprimante,
    content: string,
    copies = 1,
    { includeLogo = false, begin = async () => {} } = {},
  ): Promise<boolean> {
    if (printer.typeConnexion !== 'IP') await begin();
    let isPrinted = true;
    for (let copy = wholeCopies(copies); copy > 0; copy--)
      isPrinted =
        (await PrintRelayService._sendOnce(printer, content, includeLogo, (reached, bytes) =>
          PrintService.sendToPrinter(reached, bytes, begin),
        )) && isPrinted;
    return isPrinted;
  },

  /** A printer inside this terminal that isn't ready throws, any other one as `viaPort` does. */
  async _sendOnce(
    printer: Imprimante,
    content: string,
    withLogo = false,
    viaPort = PrintService.imprimerTicket,
  ): Promise<boolean> {
    const { inside } = modelOf(printer.modele);
    if (!inside)
      return viaPort(printer, withLogo ? await EscPosLogoService.prependToContent(content) : content);
    if (!(await inside.isThere())) throw new NotReachedError(inside.notThere);
    return (await inside.print(await EscPosLogoService.buildPayloadBase64(content, withLogo))) === 0;
  },

  async openDrawer(printer: Printer): Promise<boolean> {
    if (!printer) return false;
    if (await PrintRelayService.isRelayed(printer))
      return MultiCaisseSyncService.sendPrintRequest({
        targetDeviceId: printer.ownerDeviceId ?? '',
        imprimanteId: printer.id,
        kind: 'drawer',
        content: 'DRAWER',
        copies: 1,
      }).sent;
    return PrintRelayService._openLocalDrawer(printer);
  },

  async _openLocalDrawer(printer: Imprimante): Promise<boolean> {
    const open = modelOf(printer.modele).inside?.openDrawer;
    if (!open) return PrintService.openCashDrawer(printer);
    return answerOr(false, 'Erreur ouverture tiroir Sunmi:', async () => {
      await open();
      return true;
    });
  },

  /** Prints here, whoever the printer belongs to; never throws. */
  async handleIncomingPrintJob(
    { imprimanteId, kind, content, copies }: RelayedJob,
    begin?: () => Promise<void>,
  ): Promise<{ success: boolean; error?: string }> {
    try {
      const printer = RealmService.getReadable().find('Imprimante', imprimanteId);
      if (!printer) return { success: false, error: `Imprimante ${imprimanteId} introuvable sur ce device` };
      if (kind === 'drawer') return { success: await PrintRelayService._openLocalDrawer(printer) };
      const includeLogo = PrintRelayService.veutLogo(kind);
      return {
        success: await PrintRelayService.executeLocalPrint(printer, content, copies, { includeLogo, begin }),
      };
    } catch (error) {
      return { success: false, error: messageOf(error, 'Erreur impression locale') };
    }
  },
};
