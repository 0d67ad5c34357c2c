/*
 * Hands print data in base64 to the native module on Android; the check turns a failure into
 * false, whereas printing lets it reach the caller.
 */
import { platform } from '../../platform/platform';

/** The printer of Worldline SmartPOS terminals. */
export const SmartPosPrinterService = {
  /** Never throws. */
  async checkConnection(): Promise<boolean> {
    const printer = platform.builtInPrinters.SmartPosPrinter;
    if (platform.os !== 'android' || !printer?.checkConnection) return false;
    try {
      // Whatever the module answers, a call that doesn't reject counts as connected.
      await printer.checkConnection();
      return true;
    } catch {
      return false;
    }
  },

  async printFromEscposBase64(base64: string): Promise<true> {
    if (platform.os !== 'android') throw new Error('SmartPOS: Android uniquement');
    const printer = platform.builtInPrinters.SmartPosPrinter;
    if (!printer?.printFromEscposBase64) throw new Error('Module natif SmartPosPrinter indisponible');
    await printer.printFromEscposBase64(base64);
    return true;
  },
};
