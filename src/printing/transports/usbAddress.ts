import type { UsbPrinterCandidate } from '../../platform/UsbPrinters';

export type UsbIds = Pick<UsbPrinterCandidate, 'vendorId' | 'productId'>;

/** Reads an address such as "1208:514". */
export function parseUsbAddress(address: string | null | undefined): UsbIds | null {
  const ids = /^\s*(\d+):(\d+)\s*$/.exec(address ?? '');
  return ids && { vendorId: Number(ids[1]), productId: Number(ids[2]) };
}

/** The printer at this address, else one of the same maker: a printer may change its product id with its settings. */
export function resolveUsbPrinterCandidate<C extends UsbPrinterCandidate>(
  candidates: readonly C[],
  address: string | null | undefined,
): C | null {
  const wanted = parseUsbAddress(address);
  if (!wanted) return null;
  const sameMaker = candidates.filter(({ vendorId }) => vendorId === wanted.vendorId);
  return (
    sameMaker.find(({ productId }) => productId === wanted.productId) ??
    sameMaker.find(({ hasClass7Interface }) => hasClass7Interface) ??
    null
  );
}
