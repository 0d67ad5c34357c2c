/*
 * Turns content into a stream of slices and puts such a stream together again.
 */
import type { Bytes } from './DeviceApi';

const SLICE = 256 * 1024;

/** Long content crosses to the device in slices, so that it never has to fit into one message. */
export function sliced(content: string | Uint8Array): Bytes {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content;
  let at = 0;
  return new ReadableStream({
    pull(controller) {
      if (at >= bytes.length) return controller.close();
      // 600 KiB leave as 256, 256 and 88 KiB. The slices share the memory of the content, so it
      // must stay unchanged until all are read.
      controller.enqueue(bytes.subarray(at, at + SLICE));
      at += SLICE;
    },
  });
}

export async function gathered(content: Bytes): Promise<Uint8Array> {
  const slices: Uint8Array[] = [];
  const reader = content.getReader();
  for (let next = await reader.read(); !next.done; next = await reader.read()) slices.push(next.value);
  // A single slice is returned without a copy; no slices give an empty array.
  if (slices.length === 1) return slices[0]!;

  const bytes = new Uint8Array(slices.reduce((total, slice) => total + slice.length, 0));
  let at = 0;
  for (const slice of slices) {
    bytes.set(slice, at);
    at += slice.length;
  }
  return bytes;
}
