const SHORT = 64;

/**
 * Reads short plain texts, such as ids, letter by letter. What a browser's own decoder answers lies outside the script's
 * memory, where each text is looked at by itself whenever the page clears up: with a year of sales it stood still for that.
 */
export class QuickTextDecoder extends TextDecoder {
  override decode(bytes: Uint8Array): string {
    if (bytes.length > SHORT) return super.decode(bytes);
    let bits = 0;
    for (let i = 0; i < bytes.length; i++) bits |= bytes[i]!;
    // Spread, they would take three times as long.
    return bits < 128 ? String.fromCharCode.apply(null, bytes as unknown as number[]) : super.decode(bytes);
  }
}
