/** Bytes for a database of this size, in a buffer that is larger by what some months of sales may add. */
export function withRoom(size: number): Uint8Array<ArrayBuffer> {
  return new Uint8Array(new ArrayBuffer(Math.ceil(size * 1.125)), 0, size);
}
