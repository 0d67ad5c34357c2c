import { NexGoPrinterService } from './built_in/NexGoPrinterService';
import { SmartPosPrinterService } from './built_in/SmartPosPrinterService';
import { PrintAlign, SunmiPrinterService } from './built_in/SunmiPrinterService';

/** A printer inside the terminal on which the register runs. */
type Inside = {
  readonly isThere: () => Promise<boolean>;
  readonly notThere: string;
  /** Takes ESC/POS in base 64; answers 0, or what went wrong. */
  readonly print: (base64: string) => Promise<number>;
  readonly printTestPage: () => Promise<unknown>;
  /** Not with every terminal can a drawer be opened in a way of its own. */
  readonly openDrawer?: () => Promise<unknown>;
  /** Prints the closings of card terminals in plain letters. */
  readonly foldsClosings?: true;
};

type Model = {
  /** What its texts are called by. */
  readonly text: 'escpos' | 'nexgo' | 'sunmi' | 'smartpos';
  /** In characters. */
  readonly width: number;
  readonly cuts: boolean;
  /** Whether a drawer can hang on it. */
  readonly hasDrawer: boolean;
  readonly inside?: Inside;
};

async function printSunmiPage(): Promise<void> {
  await SunmiPrinterService.printerInit();
  await SunmiPrinterService.setAlignment(PrintAlign.CENTER);
  for (const text of ['=== TEST SUNMI ===', 'Imprimante Sunmi', 'Test réussi !'])
    await SunmiPrinterService.printText(text);
  await SunmiPrinterService.lineWrap(4);
  // Not every Sunmi terminal has a knife.
  await SunmiPrinterService.cutPaper().catch(() => {});
}

async function printNexGoPage(): Promise<void> {
  const code = await NexGoPrinterService.printReceipt({
    Name: 'Test NexGo',
    PaymentMethod: 'TEST',
    Phone: '',
    Amount: '0.00',
    TicketNumber: 'TEST-001',
    Date: new Date().toISOString(),
    Items: [{ name: "Test d'impression", quantity: 1, price: '0.00', total: '0.00' }],
  });
  if (code !== 0) throw new Error(`NexGo: ${code}`);
}

/** Every model that can be chosen, and all that tells it from the others. */
export const PRINTER_MODELS = {
  /** Any ESC/POS printer that is reached over its connection. */
  EPSON: { text: 'escpos', width: 42, cuts: true, hasDrawer: true },
  NEXGO: {
    text: 'nexgo',
    width: 32,
    cuts: false,
    hasDrawer: false,
    inside: {
      isThere: () => NexGoPrinterService.checkConnection(),
      notThere: 'Imprimante NexGo non connectée',
      print: (base64) => NexGoPrinterService.printEscposData(base64),
      printTestPage: printNexGoPage,
    },
  },
  SUNMI: {
    text: 'sunmi',
    width: 42,
    cuts: true,
    hasDrawer: true,
    inside: {
      isThere: () => SunmiPrinterService.checkConnection(),
      notThere: 'Imprimante Sunmi non connectée',
      print: (base64) => SunmiPrinterService.sendRAWData(base64).then(() => 0),
      printTestPage: printSunmiPage,
      openDrawer: () => SunmiPrinterService.openCashBox(),
      foldsClosings: true,
    },
  },
  SMARTPOS: {
    text: 'smartpos',
    width: 32,
    cuts: false,
    hasDrawer: false,
    inside: {
      isThere: () => SmartPosPrinterService.checkConnection(),
      notThere: 'Imprimante SmartPOS (Worldline) non connectée',
      print: (base64) => SmartPosPrinterService.printFromEscposBase64(base64).then(() => 0),
      printTestPage: () =>
        SmartPosPrinterService.printFromEscposBase64(
          btoa(['=== TEST SMARTPOS ===', 'Worldline SmartPOS API', 'Test reussi !'].join('\n')),
        ),
    },
  },
} as const satisfies Readonly<Record<string, Model>>;

export type PrinterModel = keyof typeof PRINTER_MODELS;

/** One that isn't known is like most: any ESC/POS printer. */
export const modelOf = (modele: string | null | undefined): Model =>
  Object.hasOwn(PRINTER_MODELS, modele ?? '') ? PRINTER_MODELS[modele as PrinterModel] : PRINTER_MODELS.EPSON;
