export type UsbPrinterCandidate = {
  readonly vendorId: number;
  readonly productId: number;
  readonly productName: string;
  readonly manufacturerName: string;
  /** Whether the device says of itself that it is a printer. */
  readonly hasClass7Interface: boolean;
};

/** The receipt printers on the machine's USB sockets. */
export interface UsbPrinters {
  listUsbPrinterCandidates(): Promise<UsbPrinterCandidate[]>;
  /** Whether the register may use the printer; some machines ask their operator first. */
  requestUsbPermission(vendorId: number, productId: number): Promise<boolean>;
  checkUsbConnectivity(vendorId: number, productId: number): Promise<boolean>;
  /** True when the printer has taken all bytes. */
  printViaUsb(vendorId: number, productId: number, base64: string): Promise<boolean>;
}
