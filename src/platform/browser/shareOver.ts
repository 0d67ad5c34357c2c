/*
 * Reads the file into memory, offers it to the browser's share sheet, and falls back to a download
 * when the browser can't share it or refuses. Whoever closes the sheet gets no download either.
 */
import type { Files } from '../Files';
import type { Share } from '../Share';

/** A browser that can't share puts the file among its downloads. */
export function shareOver(files: Files): Share {
  return async ({ title, path, message }) => {
    const page = globalThis.document as Document | undefined;
    if (!page) throw new Error('There is nothing to share with');
    // The browser keeps a large one on the disk.
    const bytes = await new Response(await files.stream(path)).blob();
    // For "docs/a.pdf" this is "a.pdf"; without a slash, -1 + 1 keeps the whole path.
    const file = new File([bytes], path.slice(path.lastIndexOf('/') + 1));
    const content = { title, text: message, files: [file] };
    if (navigator.canShare?.(content)) {
      try {
        return await navigator.share(content);
      } catch (error) {
        if ((error as Error).name === 'AbortError') return;
        console.warn('The browser refused to share:', error);
      }
    }
    if (path.startsWith(files.downloads)) return;
    const link = page.createElement('a');
    link.href = URL.createObjectURL(file);
    link.download = file.name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  };
}
