import { answerOr } from '../data/answerOr';
import { platform } from '../platform/platform';
import { wait } from '../platform/time/wait';
import { bytesOf } from './bytesOf';
import { loadSerialPort } from './transports/loadSerialPort';
import { ANDROID_PORTS, openingPorts } from './transports/openingPorts';
import { serialLineOf } from './transports/serialLineOf';

export type SerialTarget = { readonly port: string; readonly baudRate?: number | string | null };

const COM_PORTS = ANDROID_PORTS.filter((name) => name.startsWith('COM'));
const IOS_PORTS = [
  '/dev/tty.usbserial',
  '/dev/tty.usbmodem',
  '/dev/cu.usbserial',
  '/dev/cu.usbmodem',
  ...COM_PORTS,
];

/** Whatever hangs on a serial line and is no printer, such as a display of two lines. Nothing here throws. */
export const SerialCommunicationService = {
  loadSerialPort,

  /** True even when nothing arrived: a display that is missing must not hold up a sale. */
  async sendData({ port, baudRate }: SerialTarget, frame: string): Promise<boolean> {
    const serial = loadSerialPort();
    const isSent =
      serial &&
      (await answerOr(false, "Erreur lors de l'envoi série:", async () => {
        await serial.send(serialLineOf(port, baudRate), bytesOf(frame));
        return true;
      }));
    return isSent || SerialCommunicationService.simulateSendData();
  },

  /** What a send that can't be made answers. */
  async simulateSendData(_target?: SerialTarget, _frame?: string): Promise<true> {
    await wait(500);
    return true;
  },

  async testConnection(path: string, baudRate: number | string = 9600): Promise<boolean> {
    const serial = loadSerialPort();
    return serial !== false && serial.opens(serialLineOf(path, baudRate)).catch(() => false);
  },

  /** The ports that open; without serial ports on this machine, names to choose from. */
  async getAvailablePorts(): Promise<string[]> {
    const serial = loadSerialPort();
    if (!serial) return SerialCommunicationService.getSimulatedPorts();
    return openingPorts(serial, platform.os === 'android' ? ANDROID_PORTS : IOS_PORTS);
  },

  getSimulatedPorts: (): string[] =>
    platform.os === 'android'
      ? ['/dev/ttyS0', '/dev/ttyS1', '/dev/ttyS3', '/dev/ttyS4', 'COM1', 'COM2']
      : ['COM1', 'COM2', 'COM3', '/dev/tty.usbserial'],
};
