/**
 * Describes the calls that the printers built into terminals offer, so that the rest of the
 * program can use them without knowing how they are carried out. Raw print data is handed over as
 * base64 text, while a NexGoReceipt carries named fields instead.
 */
type Operation = (...values: (string | number | boolean)[]) => Promise<unknown>;

/** The printer and the cash box of a Sunmi terminal. */
export type SunmiPrinter = {
  connect(): Promise<unknown>;
  getPrinterStatus(): Promise<number>;
  getPrinterInfo(): Promise<unknown>;
  sendRAWData(base64: string): Promise<unknown>;
  printerInit(): Promise<unknown>;
  setAlignment(alignment: number): Promise<unknown>;
  printText(text: string): Promise<unknown>;
  lineWrap(lines: number): Promise<unknown>;
  cutPaper(): Promise<unknown>;
  openCashBox(): Promise<unknown>;
} & Record<
  | 'printTextWithFont'
  | 'setFontSize'
  | 'printBarCode'
  | 'printQRCode'
  | 'printBitmap'
  | 'enterPrinterBuffer'
  | 'exitPrinterBuffer'
  | 'commitPrinterBuffer',
  Operation
>;

/**
 * Both calls may be missing even where the printer itself is present, so a caller has to check for
 * the one it needs.
 */
export type SmartPosPrinter = {
  checkConnection?(): Promise<unknown>;
  printFromEscposBase64?(base64: string): Promise<unknown>;
};

/**
 * Amounts and the date are texts, so they must be formatted before they get here; only quantity is
 * a number.
 */
export type NexGoReceipt = {
  readonly Name: string;
  readonly PaymentMethod: string;
  readonly Phone: string;
  readonly Amount: string;
  readonly TicketNumber: string;
  readonly Date: string;
  readonly Items: readonly {
    readonly name: string;
    readonly quantity: number;
    readonly price: string;
    readonly total: string;
  }[];
};

/** The printers inside terminals. Each is there on its own maker's hardware only. */
export type BuiltInPrinters = {
  /**
   * Present or absent as a whole, and independent of the others below.
   */
  readonly SunmiPrinter?: SunmiPrinter;
  readonly SmartPosPrinter?: SmartPosPrinter;
  readonly Nexgo?: { printEscposData?(base64: string): Promise<number | null | undefined> };
  readonly printNexGoReceipt?: (receipt: NexGoReceipt) => Promise<number | null | undefined>;
};
