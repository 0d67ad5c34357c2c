import { slugDeviceCode } from '../built_in/imprimantesIntegrees';
import { modelOf, type PrinterModel } from '../PRINTER_MODELS';
import { normalizeBluetoothMac } from '../transports/bluetoothMac';
import type { ListedImprimante } from './serializeRealmImprimante';

export type ConnectionType = 'IP' | 'COM' | 'BT' | 'USB';

/** What somebody fills in about a printer. */
export type PrinterForm = {
  readonly libelle: string;
  readonly modele: string;
  readonly largeurCaracteres: number;
  readonly typeConnexion: string;
  readonly adresse: string;
  /** A TCP port, or the speed of a serial line. */
  readonly port: number;
};

export const NEW_PRINTER: PrinterForm = {
  libelle: '',
  modele: 'EPSON',
  largeurCaracteres: 42,
  typeConnexion: 'IP',
  adresse: '',
  port: 9100,
};

export const PORTS = { IP: 9100, COM: 9600, BT: 0, USB: 0 } as const;

/** Inside the terminal: nothing is to be said about its connection. */
export const isBuiltIn = ({ modele }: Pick<PrinterForm, 'modele'>): boolean =>
  modelOf(modele).inside !== undefined;

/** Also one that was stored as another model's, with the connection that it had inside. */
export const isIntegratedPrinter = (printer: Pick<PrinterForm, 'modele' | 'typeConnexion'>): boolean =>
  isBuiltIn(printer) || modelOf(printer.typeConnexion).inside !== undefined;

const ADDRESSES = new Map([
  ['IP', /^\s*[^\s:/]+\s*$/],
  ['COM', /^(\/dev\/|COM\d)/],
  ['USB', /^\s*\d+:\d+\s*$/],
]);

/** What was typed for another kind of connection is no address. */
export const hasAddress = ({ typeConnexion, adresse }: PrinterForm): boolean =>
  (ADDRESSES.get(typeConnexion) ?? /\S/).test(adresse);

/** Digits and dots are a network address only as four numbers; anything else may be the printer's name. */
export function isNetworkAddress(adresse: string): boolean {
  const text = adresse.trim();
  if (!/^[\d.]+$/.test(text)) return true;
  const numbers = text.split('.');
  return numbers.length === 4 && numbers.every((number) => /^\d{1,3}$/.test(number) && Number(number) <= 255);
}

export const getDefaultLargeur = (modele: string): number => modelOf(modele).width;

/** One that isn't built in any more is looked for on the network first. */
function takenOut(form: PrinterForm): PrinterForm {
  if (isBuiltIn(form) || !isIntegratedPrinter(form)) return form;
  return { ...form, typeConnexion: 'IP', adresse: '', port: PORTS.IP };
}

export function formOf(printer: ListedImprimante): PrinterForm {
  const { libelle, modele, largeurCaracteres, typeConnexion, adresse } = printer;
  const port = printer.port || (typeConnexion === 'COM' ? PORTS.COM : PORTS.IP);
  return takenOut({ libelle, modele, largeurCaracteres, typeConnexion, adresse, port });
}

/** Another model has another width. */
export const withModel = (form: PrinterForm, modele: PrinterModel): PrinterForm =>
  takenOut({ ...form, modele, largeurCaracteres: getDefaultLargeur(modele) });

type Connection = Pick<PrinterForm, 'modele' | 'typeConnexion' | 'adresse' | 'port'>;

/** How the printer is reached, as it is stored. What hangs on a register's own sockets belongs to that register. */
export function connectionOf(form: Connection, deviceCode: string | null) {
  const { modele, typeConnexion, adresse, port } = form;
  if (isBuiltIn(form))
    return { typeConnexion: modele, adresse: 'service_integre', port: 0, ownerDeviceId: deviceCode };
  const isShared = typeConnexion === 'IP' || typeConnexion === 'BT';
  return {
    typeConnexion,
    adresse: typeConnexion === 'BT' ? normalizeBluetoothMac(adresse) : adresse,
    port,
    ownerDeviceId: isShared ? null : deviceCode,
  };
}

/**
 * A printer that two registers set up has one id on both; null when it needs one of its own. The same text stands for
 * the same connection: a register has one serial printer.
 */
export function buildStableImprimanteId(form: Connection, deviceCode: string | null): string | null {
  const { typeConnexion, modele, adresse, port } = form;
  const slug = slugDeviceCode(deviceCode || 'unknown');
  if (isBuiltIn(form)) return `printer-internal-${slug}-${modele.toLowerCase()}`;
  switch (typeConnexion) {
    case 'COM':
      return `printer-internal-${slug}-com`;
    case 'IP':
      return `printer-ip-${adresse.trim().toLowerCase()}-${port || PORTS.IP}`;
    case 'BT':
      return `printer-bt-${normalizeBluetoothMac(adresse).toLowerCase()}`;
    case 'USB':
      return `printer-usb-${slug}-${adresse.replace(':', '-')}`;
    default:
      return null;
  }
}
