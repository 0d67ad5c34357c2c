/*
 * Passes print operations to the native Sunmi module and keeps the connection to it. Each
 * operation goes through `#call`, which connects first if `isConnected` is false and runs the
 * native method under `logFailure`. `connect` shares one running attempt among its callers, and
 * `checkConnection` uses it again when a printer that was connected stops answering.
 */
import { logFailure } from '../../data/logFailure';
import type { SunmiPrinter } from '../../platform/BuiltInPrinters';
import { platform } from '../../platform/platform';

export const PrintAlign = { LEFT: 0, CENTER: 1, RIGHT: 2 };

class SunmiPrinterServiceClass {
  isConnected = false;
  /** As the printer last told. */
  printerInfo: unknown = null;
  /**
   * Set while an attempt runs and null otherwise.
   */
  #connecting: Promise<boolean> | null = null;

  get #printer(): SunmiPrinter | undefined {
    return platform.os === 'android' ? platform.builtInPrinters.SunmiPrinter : undefined;
  }

  /** Everybody who asks meanwhile waits for the same attempt. */
  connect(): Promise<boolean> {
    // `#connect` catches what the native call throws, so a failed attempt resolves to false;
    // clearing the field afterwards lets the next caller try anew.
    this.#connecting ??= this.#connect().finally(() => {
      this.#connecting = null;
    });
    return this.#connecting;
  }

  async #connect(): Promise<boolean> {
    // Reset first, so that a failed attempt doesn't leave the state of an earlier connection
    // behind.
    this.isConnected = false;
    const printer = this.#printer;
    if (!printer) {
      // On other platforms the module is expected to be absent, so the warning is for Android
      // alone; it lists modules with similar names to help find a wrong one.
      if (platform.os === 'android')
        console.warn(
          'Module natif SunmiPrinter non trouvé dans NativeModules !',
          Object.keys(platform.builtInPrinters).filter((name) => /sunmi|print/i.test(name)),
        );
      return false;
    }
    try {
      await printer.connect();
      this.isConnected = true;
    } catch (error) {
      console.warn('Connexion échouée:', error);
    }
    return this.isConnected;
  }

  /** A printer that answers is connected, whatever it complains about. Never throws. */
  async checkConnection(): Promise<boolean> {
    const printer = this.#printer;
    if (!printer) this.isConnected = false;
    if (!printer) return false;
    if (!this.isConnected) return this.connect();
    try {
      await printer.getPrinterStatus();
      return true;
    } catch (error) {
      console.warn('getPrinterStatus échoué, tentative reconnexion...', error);
      // A failed status query may mean a lost connection, so the answer is that of a new attempt.
      return this.connect();
    }
  }

  async #call<O extends keyof SunmiPrinter>(
    operation: O,
    ...values: Parameters<SunmiPrinter[O]>
  ): Promise<unknown> {
    // The outcome isn't looked at: the operation is tried even after a failed attempt, and a
    // missing module throws below.
    if (!this.isConnected) await this.connect();
    return logFailure(`Sunmi ${operation}:`, async () => {
      const printer = this.#printer;
      if (!printer) throw new Error('Module natif SunmiPrinter indisponible');
      return (printer[operation] as (...values: unknown[]) => Promise<unknown>)(...values);
    });
  }

  async getPrinterInfo(): Promise<unknown> {
    this.printerInfo = await this.#call('getPrinterInfo');
    return this.printerInfo;
  }

  /**
   * Arrow functions keep `this`, so these can be handed on as plain callbacks.
   */
  sendRAWData = (base64: string) => this.#call('sendRAWData', base64);
  printEscposData = (base64: string) => this.#call('sendRAWData', base64);
  printerInit = () => this.#call('printerInit');
  setAlignment = (alignment: number) => this.#call('setAlignment', alignment);
  printText = (text: string) => this.#call('printText', text);
  lineWrap = (lines = 3) => this.#call('lineWrap', lines);
  cutPaper = () => this.#call('cutPaper');
  openCashBox = () => this.#call('openCashBox');
  /**
   * Private methods are in place before fields are initialised, so `#passing` can already be
   * called here.
   */
  printTextWithFont = this.#passing('printTextWithFont');
  setFontSize = this.#passing('setFontSize');
  printBarCode = this.#passing('printBarCode');
  printQRCode = this.#passing('printQRCode');
  printBitmap = this.#passing('printBitmap');
  enterPrinterBuffer = this.#passing('enterPrinterBuffer');
  exitPrinterBuffer = this.#passing('exitPrinterBuffer');
  commitPrinterBuffer = this.#passing('commitPrinterBuffer');

  /**
   * Takes the parameter types from the native operation, so a changed signature there shows up at
   * the callers.
   */
  #passing<O extends keyof SunmiPrinter>(operation: O) {
    return (...values: Parameters<SunmiPrinter[O]>) => this.#call(operation, ...values);
  }
}

/** The printer and the cash box of Sunmi terminals. */
export const SunmiPrinterService = new SunmiPrinterServiceClass();
