const LENGTH_BYTES = 4;
const LONGEST_MESSAGE = 8 * 1024 * 1024;

/** A message as it travels: the number of its bytes, then its text in UTF-8. */
export function frameMessage(xml: string): Uint8Array {
  const text = new TextEncoder().encode(xml);
  const frame = new Uint8Array(LENGTH_BYTES + text.length);
  new DataView(frame.buffer).setUint32(0, text.length);
  frame.set(text, LENGTH_BYTES);
  return frame;
}

/** The whole messages among these bytes, and what is left of a message that hasn't come whole. */
export function extractMessages(bytes: Uint8Array): { messages: string[]; remaining: Uint8Array } {
  const messages: string[] = [];
  let at = 0;
  while (bytes.length - at >= LENGTH_BYTES) {
    const end = at + LENGTH_BYTES + announcedLength(bytes, at);
    if (end > bytes.length) break;
    if (end > at + LENGTH_BYTES) {
      messages.push(new TextDecoder().decode(bytes.subarray(at + LENGTH_BYTES, end)));
    }
    at = end;
  }
  return { messages, remaining: bytes.slice(at) };
}

/** How long the message is that begins here; 0 as long as it doesn't say. */
function announcedLength(bytes: Uint8Array, at = 0): number {
  if (bytes.length - at < LENGTH_BYTES) return 0;
  return new DataView(bytes.buffer, bytes.byteOffset + at).getUint32(0);
}

/** Whether a message has begun that no terminal sends: waiting for its end would fill the memory. */
export function isTooLong(bytes: Uint8Array): boolean {
  return announcedLength(bytes) > LONGEST_MESSAGE;
}

export function joined(first: Uint8Array, second: Uint8Array): Uint8Array {
  const both = new Uint8Array(first.length + second.length);
  both.set(first);
  both.set(second, first.length);
  return both;
}
