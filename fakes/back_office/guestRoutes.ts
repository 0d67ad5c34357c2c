/*
 * Tells devices what to show their guests, and gives out the pictures. The content lists each
 * picture with its hash, size and a URL; `pictureOf` takes the name from such a request and
 * answers with the bytes.
 */
import { createHash } from 'node:crypto';
import type { Answer, Routes } from './Exchange';
import type { House } from './House';

/** What guests see, for registers and displays. */
export const guestRoutes: Routes = {
  'GET customer-display-content': ({ device: { house }, address }) => {
    if (!house.guestContent) return { status: 403, body: { error: 'Aucun contenu' } };
    // `looks` is spread into the answer last, so its members win over those of the content.
    const { looks, pictures = {}, ...content } = house.guestContent;
    const visuels = Object.entries(pictures).map(([name, { type, bytes }], ordre) => ({
      id: name,
      ordre,
      sha256: createHash('sha256').update(bytes).digest('hex'),
      content_type: type,
      octets: bytes.length,
      url: `${address}/pictures/${name}`,
    }));
    return { body: { ...content, ...looks, visuels } };
  },
};

export function pictureOf({ guestContent }: House, request: string): Answer {
  const picture = guestContent?.pictures?.[request.slice('GET /pictures/'.length)];
  return picture ? { body: picture.bytes } : { status: 404, body: {} };
}
