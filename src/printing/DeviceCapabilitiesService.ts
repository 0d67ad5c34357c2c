/*
 * Gathers what this register can print on and posts it to the back office. Declaring first
 * collects the device code, ports, USB printers and own printer records, then gets the
 * authorization headers, and sends only when both succeeded. The helpers above the service only
 * reshape values they are given, so that reading the hardware and the database stays in the
 * service. A failure on the way to the back office comes back to the caller as a value, not as an
 * exception.
 */
import { appManifest } from '../appManifest';
import { BackupSyncService } from '../backup/BackupSyncService';
import { askBackOffice, refusal } from '../cloud/client/askBackOffice';
import { getAuthHeaders } from '../cloud/client/deviceToken';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import type { Imprimante } from '../data/records';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import type { UsbPrinterCandidate } from '../platform/UsbPrinters';
import { collectProvisionablePrinters } from './built_in/imprimantesIntegrees';
import { ImprimanteService } from './ImprimanteService';
import { modelOf } from './PRINTER_MODELS';
import { PrintService } from './PrintService';
import { SerialCommunicationService } from './SerialCommunicationService';

/**
 * Compared with a connection type in upper case, so entries here must be in upper case too.
 */
const OWN_CONNECTIONS = ['COM', 'INTERNAL'];

type OwnedPrinter = Pick<Imprimante, 'id' | 'libelle' | 'modele' | 'typeConnexion' | 'ownerDeviceId'>;

/**
 * An unknown model counts as not built in, as modelOf then answers EPSON, which has no `inside`.
 */
const isBuiltIn = ({ modele }: Pick<Imprimante, 'modele'>) =>
  modelOf(modele.toUpperCase()).inside !== undefined;

/** Texts without blanks around them; empty ones and repeats are left out. */
export function uniqTrimmed(values: unknown): string[] {
  if (!Array.isArray(values)) return [];
  // Trimming comes before the Set, so that [' COM1', 'COM1', null] becomes ['COM1']; null turns
  // into an empty text and is filtered out.
  return [...new Set(values.map((value) => String(value ?? '').trim()))].filter(Boolean);
}

/** What this register's own printers are called. */
export function collectInternalPrinterLabels(printers: Iterable<OwnedPrinter>, deviceCode: string): string[] {
  // An empty label gives way to the model in upper case, then to the id. Unlike in uniqTrimmed,
  // two printers of the same name are both listed.
  return [...printers]
    .filter((printer) => printer.ownerDeviceId === deviceCode)
    .filter((printer) => isBuiltIn(printer) || OWN_CONNECTIONS.includes(printer.typeConnexion.toUpperCase()))
    .map(({ libelle, modele, id }) => (libelle || modele.toUpperCase() || id).trim())
    .filter(Boolean);
}

type RawCapabilities = {
  readonly deviceCode: string;
  readonly ports: readonly string[];
  readonly builtinModels: readonly string[];
  readonly platform: string;
  readonly appVersion: string;
  readonly usbDevices: readonly UsbPrinterCandidate[];
};

export function buildCapabilitiesPayload(raw: RawCapabilities) {
  // Compared below exactly as written: 'Android' with a capital would not count as able to take
  // cards.
  const system = String(raw.platform ?? '').trim();
  return {
    device_code: String(raw.deviceCode ?? '').trim(),
    available_ports: uniqTrimmed(raw.ports),
    available_usb_devices: Array.isArray(raw.usbDevices) ? raw.usbDevices : [],
    builtin_printer_models: uniqTrimmed(raw.builtinModels),
    platform: system,
    app_version: String(raw.appVersion ?? '').trim(),
    tpe_capable: system === 'android' || system === 'ios',
  };
}

/**
 * The payload's type follows from collectCapabilities, so a field added there is known here too.
 */
type Declaration =
  | {
      readonly ok: true;
      readonly payload: Awaited<ReturnType<typeof DeviceCapabilitiesService.collectCapabilities>>;
    }
  | { readonly ok: false; readonly error: string };

/** Tells the back office what hangs on this register. Nothing here throws. */
export const DeviceCapabilitiesService = {
  async collectCapabilities() {
    const deviceCode = await BackupSyncService.getDeviceCode();
    const ports = await SerialCommunicationService.getAvailablePorts();
    const usbDevices = await PrintService.getAvailableUsbDevices();
    // Read last: a printer may be deleted while the ports are tried.
    const own = ImprimanteService.getAllImprimantes().filter(
      ({ ownerDeviceId }) => ownerDeviceId === deviceCode,
    );
    return {
      ...buildCapabilitiesPayload({
        deviceCode,
        ports,
        builtinModels: own.filter(isBuiltIn).map(({ modele }) => modele.toUpperCase()),
        platform: platform.os,
        appVersion: appManifest.version,
        usbDevices,
      }),
      internal_printers: collectInternalPrinterLabels(own, deviceCode),
      internal_printers_provision: collectProvisionablePrinters(own, deviceCode),
      assigned_config: ConfigurationManagerService.getConfiguration('assigned_config_name') || null,
    };
  },

  async declareCapabilities(): Promise<Declaration> {
    try {
      const payload = await DeviceCapabilitiesService.collectCapabilities();
      // A register that isn't paired fails here, before anything is sent.
      const headers = await getAuthHeaders();
      const path = '/api/quillora-device/declare-capabilities';
      const answer = await askBackOffice(path, { method: 'POST', headers, body: payload });
      if (answer.accepted) return { ok: true, payload };
      // Thrown into the catch below, so that a refusal is logged and answered like a broken
      // connection.
      throw refusal(answer, 'declare-capabilities');
    } catch (error) {
      console.warn('[Capacites]', error);
      return { ok: false, error: messageOf(error, String(error)) };
    }
  },
};
