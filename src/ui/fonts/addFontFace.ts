/** Makes a font file known under a face name; the browser reads the file when a text first needs it. */
export function addFontFace(name: string, url: string, unicodeRange = 'U+0-10FFFF'): void {
  if (typeof FontFace === 'undefined') return;
  document.fonts.add(new FontFace(name, `url(${url})`, { unicodeRange, display: 'block' }));
}
