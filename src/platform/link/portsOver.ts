/*
 * Passes the calls for serial lines, USB printers and Bluetooth on to the device, with arguments
 * and answers unchanged. `device()` is asked within each call, and nothing is kept between calls,
 * so the same three objects go on working once a lost link has been reopened.
 */
import type { Platform } from '../platform';
import type { DeviceApi } from './DeviceApi';

/** Serial lines, USB printers and Bluetooth devices. */
export function portsOver(
  device: () => DeviceApi,
): Required<Pick<Platform, 'serial' | 'usbPrinters' | 'bluetooth'>> {
  return {
    serial: {
      // The rest arguments take their types from `Platform`, so this layer follows when a
      // signature there changes.
      send: (...values) => device().serial.send(...values),
      opens: (line) => device().serial.opens(line),
    },
    usbPrinters: {
      listUsbPrinterCandidates: () => device().usbPrinters.listUsbPrinterCandidates(),
      requestUsbPermission: (...ids) => device().usbPrinters.requestUsbPermission(...ids),
      checkUsbConnectivity: (...ids) => device().usbPrinters.checkUsbConnectivity(...ids),
      printViaUsb: (...values) => device().usbPrinters.printViaUsb(...values),
    },
    bluetooth: {
      isPresent: () => device().bluetooth.isPresent(),
      isSwitchedOn: () => device().bluetooth.isSwitchedOn(),
      switchOn: () => device().bluetooth.switchOn(),
      list: () => device().bluetooth.list(),
      send: (...values) => device().bluetooth.send(...values),
      probe: (address) => device().bluetooth.probe(address),
    },
  };
}
