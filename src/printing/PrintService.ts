/*
 * Takes finished print data to a printer over the connection that its record names, and answers
 * what is asked around that: whether a printer can be reached, whether its test page came out,
 * which ports and devices there are. Sending runs through `deliver`, which picks the transport
 * from `SEND` and lets its errors through; `sendToPrinter`, `openCashDrawer` and `testImprimante`
 * build on it and turn an error into `false`. The check of a connection goes past `deliver` and
 * uses the probes of the transports, so that nothing is printed. Nothing is remembered between
 * calls.
 */
import { answerOr } from '../data/answerOr';
import type { Imprimante } from '../data/records';
import type { BluetoothDevice } from '../platform/Bluetooth';
import { platform } from '../platform/platform';
import { wait } from '../platform/time/wait';
import type { UsbPrinterCandidate } from '../platform/UsbPrinters';
import { PrintFormatService } from './PrintFormatService';
import { isValidBluetoothMac, normalizeBluetoothMac } from './transports/bluetoothMac';
import { probeBluetoothPrinter, sendToPrinterBT } from './transports/bluetoothPrinter';
import { loadSerialPort } from './transports/loadSerialPort';
import { NotReachedError } from './transports/NotReachedError';
import {
  probeNetworkPrinter,
  sendToPrinterHTTP,
  sendToPrinterIP,
  sendToPrinterTCP,
} from './transports/networkPrinter';
import { ANDROID_PORTS, openingPorts } from './transports/openingPorts';
import { readyBluetooth } from './transports/readyBluetooth';
import { probeSerialPrinter, sendToPrinterCOM } from './transports/serialPrinter';
import { askUsbPrinter, printByUsb, sendToPrinterUSB } from './transports/usbPrinter';

/**
 * These two close the list of pulses below, so they are tried last.
 */
const { openDrawer, openDrawerPin5 } = PrintFormatService.getEscPosCommands();

/** Drawers differ in the pin and in the length of the pulse that opens them. */
const DRAWER_PULSES = [
  '\x1bp\x00\x19\xfa',
  '\x1bp\x01\x19\xfa',
  '\x1bp\x00\x32\xc8',
  '\x1bp\x01\x32\xc8',
  '\x1bp\x00\x64\x64',
  '\x1bp\x01\x64\x64',
  openDrawer,
  openDrawerPin5,
];

/**
 * A transport resolves once it is done and rejects with the reason. `onReached` may be left out,
 * and a transport may ignore it.
 */
type Send = (printer: Imprimante, content: string, onReached?: () => Promise<void>) => Promise<void>;

/**
 * The keys are the values of `typeConnexion`. A new kind of connection needs an entry here and a
 * case in `testFailure` and `testConnectivite`, which have their own switches.
 */
const SEND = new Map<string, Send>([
  ['IP', sendToPrinterIP],
  ['COM', sendToPrinterCOM],
  ['BT', sendToPrinterBT],
  ['USB', printByUsb],
]);

/**
 * Builds the text in blocks with empty lines between them. The state of the printer closes the
 * list whatever the connection, so callers pass just the checks that are special to theirs.
 */
function unreachable({ libelle }: Imprimante, reason: string, toCheck: readonly string[]): string {
  const checks = [...toCheck, "L'état de l'imprimante"].map((check) => `- ${check}`);
  return [
    `Impossible de se connecter à ${libelle}`,
    '',
    `Erreur: ${reason}`,
    '',
    'Vérifiez:',
    ...checks,
  ].join('\n');
}

/**
 * Words the failure of a test page for the log. Network and serial printers get the reason and a
 * list of things to check, the other kinds a single line.
 */
function testFailure(printer: Imprimante, reason: string): string {
  switch (printer.typeConnexion) {
    case 'IP':
      return unreachable(printer, reason, ["L'adresse IP", 'Le port', 'La connexion réseau']);
    case 'COM':
      return unreachable(printer, reason, [
        'Le port COM',
        'La vitesse de transmission',
        'Le câble de connexion',
      ]);
    case 'BT':
      return 'Echec envoi ticket test Bluetooth';
    case 'USB':
      return 'Echec envoi ticket test USB';
    default:
      return `Type de connexion non supporté: ${printer.typeConnexion}`;
  }
}

/** Takes ready bytes, one a character, to one printer. Printers built into the machine aren't reached here. */
export const PrintService = {
  /**
   * Fails with the reason: a `NotReachedError` when the printer surely got nothing. Only printers on the network tell
   * when they are reached, before they get anything.
   */
  async deliver(printer: Imprimante, content: string, onReached?: () => Promise<void>): Promise<true> {
    const send = SEND.get(printer.typeConnexion);
    // An unknown kind of connection counts as not reached, since no byte has left.
    // `openCashDrawer` therefore stops at its first pulse instead of going through all eight.
    if (!send) throw new NotReachedError(`Type de connexion non supporté: ${printer.typeConnexion}`);
    await send(printer, content, onReached);
    return true;
  },

  /** Tells whether the printer took the bytes; never throws. */
  sendToPrinter: (printer: Imprimante, content: string, onReached?: () => Promise<void>): Promise<boolean> =>
    answerOr(false, "Erreur lors de l'envoi:", () => PrintService.deliver(printer, content, onReached)),

  // The same as `sendToPrinter`, without a way to hear that the printer was reached.
  imprimerTicket: (printer: Imprimante, content: string): Promise<boolean> =>
    PrintService.sendToPrinter(printer, content),

  sendToPrinterIP,
  sendToPrinterTCP,
  sendToPrinterHTTP,
  sendToPrinterBT,
  sendToPrinterUSB,
  sendToPrinterCOM,

  /**
   * One pulse opens the drawer; the others are for when the printer didn't take it. One that can't be reached takes
   * none of them. Never throws.
   */
  async openCashDrawer(printer: Imprimante): Promise<boolean> {
    // The order matters: the first pulse that is delivered without an error ends the loop.
    // Delivered means that the transport took it, not that the drawer is seen to be open.
    for (const [at, pulse] of DRAWER_PULSES.entries()) {
      try {
        await PrintService.deliver(printer, pulse);
        // The answer comes 300 ms after the pulse has gone out, so whoever awaits it sends nothing
        // else to the printer in that time.
        await wait(300);
        return true;
      } catch (error) {
        console.warn(`Commande ${at + 1} échouée:`, error);
        // Another pulse can't help where there is no connection, and each would cost a further
        // attempt. Any other error lets the next pulse have its turn.
        if (error instanceof NotReachedError) return false;
      }
      await wait(200);
    }
    console.warn("Aucune commande d'ouverture du tiroir n'a fonctionné");
    return false;
  },

  /** Tells whether the printer can be reached; prints nothing and never throws. */
  async testConnectivite(printer: Imprimante): Promise<boolean> {
    // The `return await` in the cases below is needed: without the `await`, a probe that rejects
    // would leave this `try` and reach the caller.
    try {
      switch (printer.typeConnexion) {
        case 'IP':
          await probeNetworkPrinter(printer);
          return true;
        case 'BT':
          return await probeBluetoothPrinter(printer);
        case 'USB':
          // `askUsbPrinter` turns the address into the vendor and product ids that the callback
          // passes on.
          return await askUsbPrinter(printer.adresse, (printers, vendorId, productId) =>
            printers.checkUsbConnectivity(vendorId, productId),
          );
        case 'COM':
          return await probeSerialPrinter(printer);
        default:
          return false;
      }
    } catch (error) {
      console.warn('Imprimante injoignable:', error);
      return false;
    }
  },

  /** Prints a page that proves the printer; never throws. */
  async testImprimante(printer: Imprimante): Promise<boolean> {
    try {
      // The ticket is made inside the `try` as well, so a failure to build it also ends as `false`
      // with a line in the log.
      return await PrintService.deliver(printer, PrintFormatService.generateTestTicket(printer));
    } catch (error) {
      console.error("Erreur lors du test d'impression:", testFailure(printer, (error as Error).message));
      return false;
    }
  },

  async requestUsbPermission(address: string): Promise<boolean> {
    return answerOr(false, 'Accès USB refusé:', () =>
      askUsbPrinter(address, (printers, vendorId, productId) =>
        printers.requestUsbPermission(vendorId, productId),
      ),
    );
  },

  /** The serial ports that open. */
  async getAvailablePorts(): Promise<string[]> {
    const serial = loadSerialPort();
    // Without the serial module the list is empty, just as when no port opens; the warning alone
    // tells the two apart.
    if (serial) return openingPorts(serial, ANDROID_PORTS);
    console.warn('Module SerialPort non disponible pour la détection des ports');
    return [];
  },

  async getAvailableUsbDevices(): Promise<UsbPrinterCandidate[]> {
    const { usbPrinters } = platform;
    if (usbPrinters)
      return answerOr([], 'Détection USB:', async () => await usbPrinters.listUsbPrinterCandidates());
    console.warn('UsbPrinterModule non disponible pour la detection USB');
    return [];
  },

  async getBondedBluetoothDevices(): Promise<Required<BluetoothDevice>[]> {
    if (!platform.bluetooth) return [];
    return answerOr([], 'Liste appareils Bluetooth:', async () => {
      const bluetooth = await readyBluetooth();
      // A device without a name goes by its address, and one without an address gets an empty one,
      // so both fields are there for the caller.
      return (await bluetooth.list()).map(({ name, address = '' }) => ({ name: name || address, address }));
    });
  },

  normalizeBluetoothMac,
  isValidBluetoothMac,

  // Two digits for each character up to `\xff`: `\x1bp\x00` becomes `1b7000`. The padding keeps
  // `\x00` from shrinking to one digit, which would shift everything after it.
  stringToHex: (text: string): string =>
    Array.from(text, (character) => character.charCodeAt(0).toString(16).padStart(2, '0')).join(''),
};
