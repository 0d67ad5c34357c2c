import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import { VISUALS_FOLDER } from '../src/platform/link/addresses';

const KINDS: Record<string, string> = { jpg: 'image/jpeg', png: 'image/png', webp: 'image/webp' };

/** Gives out a picture for guests, and no other file. It is named after what it holds: a browser needs it only once. */
export async function serveVisual(dataFolder: string, name: string, response: ServerResponse): Promise<void> {
  const [, kind] = /^[\da-fA-F]{64}\.(jpg|png|webp)$/.exec(name) ?? [];
  const path = join(dataFolder, 'documents', VISUALS_FOLDER, name);
  const picture = kind && (await readFile(path).catch(() => null));
  if (!picture) return void response.writeHead(404).end();
  response.writeHead(200, {
    'Content-Type': KINDS[kind],
    'Cache-Control': 'private, max-age=31536000, immutable',
  });
  response.end(picture);
}
